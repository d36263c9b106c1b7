#include "app/AssetLoadManager.h"

#include <algorithm>
#include <functional>

#include "app/AssetBundleManager.h"

using AssetBundles::AssetBundleManager;

// --- one load

bool AssetLoadNode::IsDone() const {
    // One that found nothing stays done when that is taken; otherwise every later screen would wait for it.
    return isTaken || (request && request->IsDone()) || (operation && operation->IsDone());
}

engine::AssetPtr AssetLoadNode::Get(std::uint32_t priority) {
    if (!isTaken && IsDone()) {
        thisObject = request ? request->Result() : operation->GetAsset<engine::Asset>();
        request = nullptr;
        operation = nullptr;
        isTaken = true;
    }
    SetLruPriority(priority);
    SetIsUnused(false);
    return thisObject;
}

void AssetLoadNode::Destroy() {
    request = nullptr;
    operation = nullptr;
    if (IsAssetBundle()) AssetBundleManager::UnloadAssetBundleOptional(assetBundleName, true, true);
    thisObject = nullptr;
}

// --- all of them

AssetLoadNode* AssetLoadManager::LoadAsyncFromResources(const std::string& path, bool isFullPath) {
    auto found = loadRequestDict.find(path);
    if (found == loadRequestDict.end())
        found = loadRequestDict
                    .emplace(path, AssetLoadNode(engine::Resources::LoadAsync(MakeKeyForResources(path, isFullPath))))
                    .first;
    return &found->second;
}

AssetLoadNode* AssetLoadManager::LoadAsyncFromAssetBundle(const std::string& assetbundleName,
                                                          const std::string& assetName, engine::AssetType type) {
    const std::string key = MakeKeyForAssetBundle(assetbundleName, assetName);
    auto found = loadRequestDict.find(key);
    if (found == loadRequestDict.end())
        found = loadRequestDict
                    .emplace(key, AssetLoadNode(AssetBundleManager::LoadAssetAsync(assetbundleName, assetName, type),
                                                assetbundleName))
                    .first;
    return &found->second;
}

bool AssetLoadManager::IsFinish() const {
    return std::ranges::all_of(loadRequestDict, [](const auto& entry) { return entry.second.IsDone(); });
}

engine::AssetPtr AssetLoadManager::Take(std::string_view key) {
    const auto found = loadRequestDict.find(key);
    return found != loadRequestDict.end() && found->second.IsDone() ? found->second.Get(++lruPriority) : nullptr;
}

int AssetLoadManager::UnloadResources(std::string_view path, bool, bool forceDestroy) {
    return Unload(path, forceDestroy);
}

int AssetLoadManager::UnloadAssetBundle(std::string_view assetbundleName, std::string_view assetName,
                                        bool forceDestroy) {
    return Unload(MakeKeyForAssetBundle(assetbundleName, assetName), forceDestroy);
}

int AssetLoadManager::Unload(std::string_view key, bool forceDestroy) {
    const auto found = loadRequestDict.find(key);
    if (found == loadRequestDict.end()) return 0;
    if (!found->second.IsDone()) return 1;
    if (forceDestroy || MemoryModeValue() == MemoryMode::Low) {
        found->second.Destroy();
        loadRequestDict.erase(found);
    } else {
        found->second.SetUnused();
    }
    return 0;
}

template <class Chosen>
int AssetLoadManager::DestroyAll(Chosen isChosen) {
    int destroyed = 0;
    for (auto at = loadRequestDict.begin(); at != loadRequestDict.end();) {
        if (!isChosen(at->second)) {
            ++at;
            continue;
        }
        at->second.Destroy();
        at = loadRequestDict.erase(at);
        ++destroyed;
    }
    return destroyed;
}

AssetLoadManager::~AssetLoadManager() {
    DestroyAll([](const AssetLoadNode&) { return true; });
}

int AssetLoadManager::Purge() { return DestroyAll(std::mem_fn(&AssetLoadNode::IsUnused)); }

int AssetLoadManager::UnloadAll() {
    DestroyAll(std::mem_fn(&AssetLoadNode::IsDone));
    return static_cast<int>(loadRequestDict.size());
}

std::string AssetLoadManager::MakeKeyForResources(std::string_view path, bool isFullPath) {
    return std::string(isFullPath ? "" : uiResourceFolder).append(path);
}

std::string AssetLoadManager::MakeKeyForAssetBundle(std::string_view assetbundleName, std::string_view assetName) {
    return std::string(assetbundleName).append("/").append(assetName);
}
