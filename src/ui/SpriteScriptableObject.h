#pragma once

#include <map>

#include "ui/ISpriteCollection.h"

/// A fixed table of sprites that comes with its asset:
///   { "kind": "Data", "class": "SpriteScriptableObject", "sprites": ["icon_sword", "icon_item_*"], "material":
///   "IconAtlas", "size": [100, 100] }
/// A name that ends with "*" stands for all that begin like it. "sizes": {"icon_large_*": [300, 300]} holds for such.
/// "words": {"text_1": "Draw"} says what can be read on a picture, "looks": {"icon_sword": "🗡", "icon_item_*":
/// "📦"} what is seen.
class SpriteScriptableObject : public engine::Asset, public Tavro::UI::ISpriteCollection {
public:
    SpriteScriptableObject(std::string name, const std::string& description);

    std::vector<std::string> GetKeys() const override;
    bool ContainsSprite(std::string_view key) const override { return GetSprite(key) != nullptr; }
    bool GetSpriteAndMaterial(std::string_view key, engine::SpritePtr& sp, engine::MaterialPtr& mat) const override;
    /// None for a key that is not in the table.
    engine::SpritePtr GetSprite(std::string_view key) const;
    engine::MaterialPtr GetMaterial(std::string_view key) const { return ContainsSprite(key) ? material : nullptr; }

private:
    engine::SpritePtr MakeSprite(std::string_view key, engine::Vec2 keySize) const;
    mutable std::map<std::string, engine::SpritePtr, std::less<>> sprites;
    struct Prefix { std::string text; engine::Vec2 size; };
    std::vector<Prefix> prefixes;  // the longest first
    std::map<std::string, std::string, std::less<>> words, looks;
    engine::MaterialPtr material;
    engine::Vec2 size{100, 100};
};
