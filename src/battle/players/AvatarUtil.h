#pragma once

#include <memory>
#include <string_view>

#include "engine/Assets.h"

namespace AssetBundles {
class AssetBundleLoadAssetOperation;
enum class VariantNames : int;
}  // namespace AssetBundles

/// What the building of avatars needs: their bundles, which go together, and the search through a model's nodes.
class AvatarUtil {
public:
    static std::shared_ptr<AssetBundles::AssetBundleLoadAssetOperation> GetAvatarAssetBundle(
        std::string_view assetBundleName, std::string_view assetName, engine::AssetType type);
    /// All that were ever loaded, with everything made from them.
    static void ForceUnloadAvatarAssetBundles();
    /// How fine textures are; only sd and hd count.
    static void SetAvatarDetail(AssetBundles::VariantNames variantName);
    /// The first of that name, itself included, parents before their children.
    static engine::SceneObject* FindAllChild(engine::SceneObject* tr, std::string_view name);
    /// By the name of a copy, too.
    static engine::SceneObject* FindAllChildAndClone(engine::SceneObject* tr, std::string_view name);
    /// Whether two files hold the same; a file that can't be read is like no other.
    static bool FileCompare(const std::string& file1, const std::string& file2);
};
