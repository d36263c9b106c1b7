#pragma once

#include <map>
#include <memory>
#include <set>

#include "ui/ISpriteCollection.h"

namespace AssetBundles {
class AssetBundleLoadAssetOperation;
}

namespace Tavro::UI {

/// Sprites that are cut out of materials, which come from a bundle when they are asked for:
///   { "kind": "Data", "class": "SpriteCollection", "materials": ["banner_0"],
///     "sprites": { "banner_spring": { "material": 0, "size": [640, 200] } } }
class SpriteCollection : public engine::Asset, public ISpriteCollection {
public:
    SpriteCollection(std::string name, const std::string& description);
    ~SpriteCollection() override;

    using Keys = std::set<std::string, std::less<>>;
    void LoadAsync(const std::string& assetBundleName, const Keys& keys);
    /// By the owner, each frame until IsLoadDone.
    void UpdateLogic();
    bool IsLoadDone() const;
    /// A material goes with the last of its sprites; as long as it stays, no sprite of it comes back.
    void Unload(const Keys& unloadKeys);
    void UnloadAll();

    std::vector<std::string> GetKeys() const override;
    bool ContainsSprite(std::string_view key) const override { return sprites.contains(key); }
    bool GetSpriteAndMaterial(std::string_view key, engine::SpritePtr& sp, engine::MaterialPtr& mat) const override;

private:
    struct SpriteInfo {
        std::string Key;
        engine::Vec2 Size;
        std::size_t MaterialIndex;
        std::string Look;
    };
    struct SpriteBody {
        std::size_t MaterialIndex;
        engine::SpritePtr SpriteValue;
    };
    /// Empty, on its way or there.
    struct MaterialBody {
        std::shared_ptr<AssetBundles::AssetBundleLoadAssetOperation> Operation;
        engine::MaterialPtr MaterialValue;
        bool IsEmpty() const { return !Operation && !MaterialValue; }
        /// Lets go of the bundle when there was a load.
        void EndLoad();
    };

    std::vector<SpriteInfo> spriteInfos;
    std::vector<std::string> materialInfos;
    std::map<std::string, SpriteBody, std::less<>> sprites;
    std::vector<MaterialBody> materials;
};

}  // namespace Tavro::UI
