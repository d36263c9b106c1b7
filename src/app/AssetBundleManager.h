#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "app/AssetBundleLoadOperation.h"
#include "engine/Component.h"

namespace AssetBundles {

/// The way to the bundle store. Whoever loads releases once for each load, when he no longer needs the bundle.
///
///   loading = AssetBundles::AssetBundleManager::LoadAssetAsync("icon", "icon_item",
///   engine::IsA<SpriteScriptableObject>);
class AssetBundleManager : public engine::Component {
public:
    using AssetContainerNode = AssetBundles::AssetContainerNode;
    static constexpr std::string_view ManifestHeaderBinFileName = "manifestheader.bin.bytes";

    // --- loading; from when the application root is Ready
    static std::shared_ptr<AssetBundleLoadAssetOperation> LoadAssetAsync(
        std::string_view assetBundleName, std::string_view assetName, engine::AssetType type = nullptr);
    static std::shared_ptr<AssetBundleLoadLevelBaseOperation> LoadLevelAsync(
        std::string_view assetBundleName, std::string_view levelName, bool isAdditive);
    static std::shared_ptr<AssetBundleLoadAssetContainerOperation> LoadAssetContainerAsync(
        std::vector<AssetContainerNode> nodes);

    // --- releasing one reference; what was loaded stays unless the flags say otherwise
    static void UnloadAssetBundle(std::string_view assetBundleName);
    static void UnloadAssetBundleOptional(std::string_view assetBundleName, bool unloadAllLoadedObjects,
                                          bool unloadAllLoadedObjectsForDependencies);
    /// Closes it whatever its references.
    static void ForceUnloadAssetBundleOptional(std::string_view assetBundleName, bool unloadAllLoadedObjects,
                                               bool unloadAllLoadedObjectsForDependencies);

    // --- the store as a whole
    /// Opens the store below `rootDir` and looks through what is there; a former one is closed.
    static AssetBundleVirtualStorage* Initialize(const std::string& rootDir, const std::string& serverUrl,
                                                 int downloadStreamBufferSize, bool hasVersion, bool forceNoCompressed);
    static bool LoadManifest();
    /// Ends downloads, closes every bundle and deletes all files. False when some of them are still there.
    static bool ClearCache(const std::string& rootDir);
    static bool IsCached(std::string_view assetBundleName);
    static std::vector<std::string> GetAllAssetBundleNames();
    /// Where a stored file, such as a movie, lies; empty when there is none.
    static std::string GetNakeidFileFullPath(std::string_view name, std::string_view orgPath);

    /// None before Initialize.
    static AssetBundleVirtualStorage* VirtualStorage() { return virtualStorage.get(); }
    static void SetVirtualStorage(StoragePtr value);

    static bool HiDetailAssetBundle() { return hiDetailAssetBundle && !forceLowDetailAssetBundle; }
    static void SetHiDetailAssetBundle(bool value) { hiDetailAssetBundle = value; }
    static bool RawHiDetailAssetBundle() { return hiDetailAssetBundle; }
    static void SetForceLowDetailAssetBundle(bool value) { forceLowDetailAssetBundle = value; }
    static bool IsSingleManifest() { return true; }
    static std::string ManifestName() { return std::string(ManifestHeaderBinFileName); }
    static std::string GetStreamingAssetsPath();
    static std::string GetDevelopmentLocalAssetBundleServerUrl() { return {}; }

    void OnFrame();
    void OnDestroy();

private:
    static StoragePtr virtualStorage;
    static inline bool hiDetailAssetBundle = false, forceLowDetailAssetBundle = false;
};

/// Preferred forms of bundles that come in several.
enum class VariantNames : int { sd, hd, jp, en };

class AssetBundleVariantsManager {
public:
    /// True when another form of the same group was active; bundles that depend on it are released.
    static bool SetVariant(VariantNames variant, bool unloadAllLoadedObjects,
                           bool unloadAllLoadedObjectsForDependencies);
    static void DeleteVariant(VariantNames variant);
};

}  // namespace AssetBundles
