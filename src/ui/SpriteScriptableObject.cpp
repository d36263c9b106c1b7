/*
 * Holds named sprites that share one material, made from a JSON description. Plain keys become
 * sprites at once; keys ending in an asterisk become prefixes, from which GetSprite makes a sprite
 * at the first request and keeps it. So a name gets the same sprite again, and GetKeys lists the
 * names made so far, not those a prefix could still answer.
 */
#include "ui/SpriteScriptableObject.h"

#include <algorithm>

#include <nlohmann/json.hpp>

#include "engine/Look.h"

REGISTER_DATA_ASSET(SpriteScriptableObject)

SpriteScriptableObject::SpriteScriptableObject(std::string name, const std::string& description)
    : Asset(std::move(name)) {
    const auto about = nlohmann::json::parse(description);
    const auto toSize = [](const std::array<float, 2>& given) { return engine::Vec2{given[0], given[1]}; };
    size = toSize(about.value("size", std::array<float, 2>{100, 100}));
    const auto add = [this](const std::string& key, engine::Vec2 keySize) {
        if (key.ends_with('*')) prefixes.push_back({key.substr(0, key.size() - 1), keySize});
        else sprites.emplace(key, MakeSprite(key, keySize));
    };
    // Words and looks are read before the keys are added, because MakeSprite uses both.
    words = about.value("words", words);
    const auto given = about.value("looks", nlohmann::json::object());
    for (const auto& [key, look] : given.items()) looks.emplace(key, look.dump());
    const auto sizes = about.value("sizes", nlohmann::json::object());
    for (const auto& [key, given] : sizes.items()) add(key, toSize(given));
    // Comes after the sizes: emplace keeps the first entry, so a key named in both keeps its own
    // size.
    for (const auto& entry : about.value("sprites", nlohmann::json::array())) add(entry.get<std::string>(), size);
    // Longest first, so the closest prefix wins: icon_big_1 meets icon_big_ before icon_. Equal
    // texts keep their order, so the one from sizes comes first there too.
    std::ranges::stable_sort(prefixes, std::greater(), [](const Prefix& prefix) { return prefix.text.size(); });
    material = std::make_shared<engine::Material>(about.value("material", Name()));
}

std::vector<std::string> SpriteScriptableObject::GetKeys() const {
    std::vector<std::string> keys;
    for (const auto& [key, sprite] : sprites) keys.push_back(key);
    return keys;
}

engine::SpritePtr SpriteScriptableObject::MakeSprite(std::string_view key, engine::Vec2 keySize) const {
    const auto said = words.find(key);
    return std::make_shared<engine::Sprite>(
        said == words.end() ? std::string(key) : said->second, keySize, engine::Look::Choose(looks, key));
}

engine::SpritePtr SpriteScriptableObject::GetSprite(std::string_view key) const {
    if (const auto found = sprites.find(key); found != sprites.end()) return found->second;
    const auto prefix =
        std::ranges::find_if(prefixes, [key](const Prefix& known) { return key.starts_with(known.text); });
    // A lone asterisk leaves an empty prefix that fits every name, so an empty key has to be
    // refused separately.
    if (key.empty() || prefix == prefixes.end()) return nullptr;
    return sprites.emplace(key, MakeSprite(key, prefix->size)).first->second;
}

bool SpriteScriptableObject::GetSpriteAndMaterial(std::string_view key, engine::SpritePtr& sp,
                                                  engine::MaterialPtr& mat) const {
    sp = GetSprite(key);
    mat = sp ? material : nullptr;
    return sp != nullptr;
}
