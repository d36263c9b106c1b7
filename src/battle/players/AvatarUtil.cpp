#include "battle/players/AvatarUtil.h"

#include <set>
#include <string>

#include "app/AssetBundleManager.h"
#include "engine/SceneObject.h"
#include "engine/Storage.h"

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

engine::SceneObject* AvatarUtil::FindAllChildAndClone(engine::SceneObject* tr, std::string_view name) {
    constexpr std::string_view copy = "(Clone)";
    if (name.ends_with(copy)) name.remove_suffix(copy.size());
    return FindAllChild(tr, name);
}

bool AvatarUtil::FileCompare(const std::string& file1, const std::string& file2) {
    if (file1 == file2) return true;
    const auto one = engine::ReadFile(file1), other = engine::ReadFile(file2);
    return one && other && *one == *other;
}
