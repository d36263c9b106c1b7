/*
 * Keeps a list of known sprites and loads the materials behind them on demand. LoadAsync starts
 * the loads, UpdateLogic polls them and makes the sprites once a material is there, and Unload
 * drops sprites and then the materials that none of the rest uses. The materials list runs
 * parallel to materialInfos, and a sprite's MaterialIndex points into both.
 */
#include "ui/SpriteCollection.h"

#include <nlohmann/json.hpp>

#include "app/AssetBundleManager.h"
#include "engine/Log.h"

namespace Tavro::UI {

using AssetBundles::AssetBundleManager;

REGISTER_DATA_ASSET(SpriteCollection)

SpriteCollection::SpriteCollection(std::string name, const std::string& description) : Asset(std::move(name)) {
    const auto about = nlohmann::json::parse(description);
    materialInfos = about.value("materials", std::vector<std::string>());
    // Needs a variable of its own: items() merely refers to the object, and a temporary would be
    // gone before the loop ran.
    const auto sprites = about.value("sprites", nlohmann::json::object());
    for (const auto& [key, info] : sprites.items()) {
        const auto size = info.value("size", std::vector<float>{100, 100});
        spriteInfos.push_back({key,
                               {size.at(0), size.at(1)},
                               info.value("material", std::size_t(0)),
                               info.contains("look") ? info["look"].dump() : ""});
        // A missing material entry means 0, so a sprite in a description without materials throws
        // here too. Later code indexes materials without a check and relies on this one.
        if (spriteInfos.back().MaterialIndex >= materialInfos.size())
            throw std::runtime_error(key + " has no material");
    }
    materials.resize(materialInfos.size());
}

SpriteCollection::~SpriteCollection() { UnloadAll(); }

void SpriteCollection::LoadAsync(const std::string& assetBundleName, const Keys& keys) {
    for (const SpriteInfo& info : spriteInfos) {
        MaterialBody& body = materials[info.MaterialIndex];
        // Two keys on one material start one load: after the first, the slot is no longer empty.
        if (keys.contains(info.Key) && body.IsEmpty())
            body.Operation = AssetBundleManager::LoadAssetAsync(
                assetBundleName, materialInfos[info.MaterialIndex], engine::IsA<engine::Material>);
    }
}

void SpriteCollection::MaterialBody::EndLoad() {
    if (!Operation) return;
    AssetBundleManager::UnloadAssetBundle(Operation->AssetBundleName());
    Operation->Dispose();
    Operation = nullptr;
}

void SpriteCollection::UpdateLogic() {
    for (std::size_t i = 0; i < materials.size(); ++i) {
        MaterialBody& body = materials[i];
        if (!body.Operation || !body.Operation->IsDone()) continue;
        // The asset is taken before EndLoad disposes of the operation.
        body.MaterialValue = body.Operation->GetAsset<engine::Material>();
        body.EndLoad();
        // A load that failed leaves the slot empty: it counts as done, and may be asked for again.
        if (!body.MaterialValue) {
            engine::LogWarning("the sprites of " + materialInfos[i] + " are missing");
            continue;
        }
        // Makes the sprites of the whole material, also those whose keys were not asked for.
        for (const SpriteInfo& info : spriteInfos)
            if (info.MaterialIndex == i && !sprites.contains(info.Key))
                sprites[info.Key] = {i, std::make_shared<engine::Sprite>(info.Key, info.Size, info.Look)};
    }
}

bool SpriteCollection::IsLoadDone() const {
    for (const MaterialBody& body : materials)
        if (body.Operation) return false;
    return true;
}

void SpriteCollection::Unload(const Keys& unloadKeys) {
    std::set<std::size_t> used;
    for (auto it = sprites.begin(); it != sprites.end();) {
        if (unloadKeys.contains(it->first)) it = sprites.erase(it);
        else used.insert(it++->second.MaterialIndex);
    }
    for (std::size_t i = 0; i < materials.size(); ++i) {
        // A material still on its way has no sprites yet, so it counts as unused and its load ends
        // below.
        if (used.contains(i)) continue;
        materials[i].EndLoad();
        materials[i].MaterialValue = nullptr;
    }
}

void SpriteCollection::UnloadAll() {
    sprites.clear();
    // With no sprites left, no material counts as used, so an empty key set is enough to release
    // them all.
    Unload({});
}

// Lists the described keys, loaded or not, unlike ContainsSprite.
std::vector<std::string> SpriteCollection::GetKeys() const {
    std::vector<std::string> keys;
    for (const SpriteInfo& info : spriteInfos) keys.push_back(info.Key);
    return keys;
}

bool SpriteCollection::GetSpriteAndMaterial(std::string_view key, engine::SpritePtr& sp,
                                            engine::MaterialPtr& mat) const {
    const auto found = sprites.find(key);
    sp = found == sprites.end() ? nullptr : found->second.SpriteValue;
    mat = found == sprites.end() ? nullptr : materials[found->second.MaterialIndex].MaterialValue;
    return found != sprites.end();
}

}  // namespace Tavro::UI
