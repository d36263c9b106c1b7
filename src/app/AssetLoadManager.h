#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "app/AssetBundleLoadOperation.h"

/// One load of an AssetLoadManager.
class AssetLoadNode {
public:
    explicit AssetLoadNode(engine::AssetRequestPtr request) : request(std::move(request)) {}
    AssetLoadNode(std::shared_ptr<AssetBundles::AssetBundleLoadAssetOperation> operation, std::string assetBundleName)
        : operation(std::move(operation)), assetBundleName(std::move(assetBundleName)) {}

    bool IsDone() const;
    /// None when the load found nothing.
    engine::AssetPtr Get(std::uint32_t lruPriority);
    void Destroy();
    void SetUnused() { SetIsUnused(true); }
    bool IsAssetBundle() const { return !assetBundleName.empty(); }
    PROPERTY(std::uint32_t, LruPriority, 0)
    PROPERTY(bool, IsUnused, false)

private:
    engine::AssetRequestPtr request;
    std::shared_ptr<AssetBundles::AssetBundleLoadAssetOperation> operation;
    std::string assetBundleName;
    engine::AssetPtr thisObject;
    bool isTaken = false;
};

/// The templates of the town's screens, loaded once for all who ask. A screen starts its loads, waits for IsFinish,
/// takes what it needs by key, and gives everything back when it closes.
class AssetLoadManager {
public:
    enum class MemoryMode : int {
        Low,  // what is given back goes at once
        Rich  // it stays until a purge, so that a screen opens quickly again
    };

    explicit AssetLoadManager(MemoryMode memoryMode) { SetMemoryModeValue(memoryMode); }
    /// Whoever is called away from the town gives nothing back himself.
    ~AssetLoadManager();
    AssetLoadManager(const AssetLoadManager&) = delete;

    /// The path lies below "UI/Home/" unless it is a full one. The key is the path as given.
    AssetLoadNode* LoadAsyncFromResources(const std::string& path, bool isFullPath = false);
    AssetLoadNode* LoadAsyncFromAssetBundle(const std::string& assetbundleName, const std::string& assetName,
                                            engine::AssetType type);
    bool IsFinish() const;

    template <class T = engine::Template>
    std::shared_ptr<T> GetResource(std::string_view key) {
        return std::dynamic_pointer_cast<T>(Take(key));
    }
    template <class T = engine::Template>
    std::shared_ptr<T> GetResource(std::string_view assetbundleName, std::string_view assetName) {
        return GetResource<T>(MakeKeyForAssetBundle(assetbundleName, assetName));
    }

    /// These give back; 1 while it is still loading, and nothing changes then.
    int UnloadResources(std::string_view path, bool isFullPath = false, bool forceDestroy = false);
    int UnloadAssetBundle(std::string_view assetbundleName, std::string_view assetName, bool forceDestroy = false);
    int Unload(std::string_view key, bool forceDestroy);
    /// Destroys what was given back; how many.
    int Purge();
    /// Destroys all that is loaded; how many are still loading and stay.
    int UnloadAll();
    void UpdateLoading() {}

    static std::string MakeKeyForResources(std::string_view path, bool isFullPath);
    static std::string MakeKeyForAssetBundle(std::string_view assetbundleName, std::string_view assetName);
    PROPERTY(MemoryMode, MemoryModeValue, MemoryMode::Low)

private:
    static constexpr std::string_view uiResourceFolder = "UI/Home/";
    engine::AssetPtr Take(std::string_view key);
    template <class Chosen>
    int DestroyAll(Chosen isChosen);
    std::map<std::string, AssetLoadNode, std::less<>> loadRequestDict;
    std::uint32_t lruPriority = 0;
};
