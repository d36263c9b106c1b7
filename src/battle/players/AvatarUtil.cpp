#include "battle/players/AvatarUtil.h"

#include <set>
#include <string>

#include "app/AssetBundleManager.h"
#include "engine/SceneObject.h"

using AssetBundles::AssetBundleManager, AssetBundles::VariantNames;

namespace {

VariantNames oldvariantName = VariantNames::sd;
std::set<std::string, std::less<>> usedAssetBundleNames;

}  // namespace

std::shared_ptr<AssetBundles::AssetBundleLoadAssetOperation> AvatarUtil::GetAvatarAssetBundle(
    std::string_view assetBundleName, std::string_view assetName, engine::AssetType type) {
    usedAssetBundleNames.emplace(assetBundleName);
    return AssetBundleManager::LoadAssetAsync(assetBundleName, assetName, type);
}

void AvatarUtil::ForceUnloadAvatarAssetBundles() {
    for (const std::string& name : usedAssetBundleNames)
        AssetBundleManager::ForceUnloadAssetBundleOptional(name, true, true);
}

void AvatarUtil::SetAvatarDetail(VariantNames variantName) {
    if ((variantName != VariantNames::sd && variantName != VariantNames::hd) || variantName == oldvariantName) return;
    AssetBundles::AssetBundleVariantsManager::SetVariant(variantName, false, false);
    oldvariantName = variantName;
}

engine::SceneObject* AvatarUtil::FindAllChild(engine::SceneObject* tr, std::string_view name) {
    if (!tr || tr->Name() == name) return tr;
    for (std::size_t i = 0; i < tr->ChildCount(); ++i)
        if (engine::SceneObject* found = FindAllChild(tr->Child(i), name)) return found;
    return nullptr;
}
