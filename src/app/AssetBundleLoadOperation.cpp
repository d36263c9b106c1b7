#include "app/AssetBundleLoadOperation.h"

#include <set>
#include <stdexcept>

#include "app/AssetBundleVirtualStorage.h"
#include "engine/World.h"

namespace AssetBundles {

// --- an asset

AssetBundleLoadAssetFromVsOperation::AssetBundleLoadAssetFromVsOperation(
    StoragePtr virtualStorage, std::string assetBundleName, std::string assetName, engine::AssetType type)
    : virtualStorage(std::move(virtualStorage)), assetName(std::move(assetName)), type(type) {
    SetAssetBundleName(std::move(assetBundleName));
    Update();
}

bool AssetBundleLoadAssetFromVsOperation::Update() {
    if (!virtualStorage || isNone) return false;
    if (!request) {
        if (const auto* detail = virtualStorage->GetLoadedAssetBundle(AssetBundleName()))
            request = detail->AssetBundleValue()->LoadAsync(assetName);
        else isNone = virtualStorage->IsLost(AssetBundleName());
        return !isNone;
    }
    if (!request->IsDone()) return true;
    isNone = !request->Result();
    return false;
}

bool AssetBundleLoadAssetFromVsOperation::IsDone() const {
    if (isNone) return virtualStorage != nullptr;
    return request && request->IsDone() && request->Result() &&
           virtualStorage->IsAssetBundleOpened(AssetBundleName(), true);
}

float AssetBundleLoadAssetFromVsOperation::Progress() const { return request ? request->Progress() : 0; }

void AssetBundleLoadAssetFromVsOperation::Dispose() {
    request = nullptr;
    virtualStorage = nullptr;
}

engine::AssetPtr AssetBundleLoadAssetFromVsOperation::LoadedAsset() const {
    const engine::AssetPtr asset = request && request->IsDone() ? request->Result() : nullptr;
    return asset && type && !type(*asset) ? nullptr : asset;
}

// --- a scene

AssetBundleLoadLevelOperation::AssetBundleLoadLevelOperation(StoragePtr virtualStorage, std::string assetBundleName,
                                                             std::string levelName, bool isAdditive)
    : AssetBundleLoadLevelBaseOperation(std::move(assetBundleName), std::move(levelName), isAdditive),
      virtualStorage(std::move(virtualStorage)) {}

bool AssetBundleLoadLevelOperation::Update() {
    if (operation || !virtualStorage) return false;
    if (!virtualStorage->GetLoadedAssetBundle(AssetBundleName()))
        return !(isNone = virtualStorage->IsLost(AssetBundleName()));
    operation = engine::World::Get().LoadScene(LevelName(), IsAdditive());
    return false;
}

bool AssetBundleLoadLevelOperation::IsDone() const {
    if (isNone) return virtualStorage != nullptr;
    return operation && operation->IsDone() && virtualStorage->IsAssetBundleOpened(AssetBundleName(), true) &&
           engine::World::Get().IsLoaded(LevelName());
}

float AssetBundleLoadLevelOperation::Progress() const { return operation ? operation->Progress() : 0; }

void AssetBundleLoadLevelOperation::Dispose() {
    operation = nullptr;
    virtualStorage = nullptr;
}

// --- several assets

AssetBundleLoadAssetContainerOperation::AssetBundleLoadAssetContainerOperation(StoragePtr virtualStorage,
                                                                               std::vector<AssetContainerNode> nodes)
    : virtualStorage(std::move(virtualStorage)), nodes(std::move(nodes)) {
    // Found here, it fails the caller and not, frame by frame, the steps of all other operations.
    std::set<std::string> keys;
    for (const AssetContainerNode& node : this->nodes)
        if (!keys.insert(node.ConcatKey()).second)
            throw std::invalid_argument("a container load names an asset twice: " + node.ConcatKey());
    ThrowOperation();
}

bool AssetBundleLoadAssetContainerOperation::Update() {
    if (!isFinished && virtualStorage) ThrowOperation();
    return !isFinished && virtualStorage;
}

void AssetBundleLoadAssetContainerOperation::ThrowOperation() {
    std::erase_if(pending, [](const auto& operation) { return operation->IsDone(); });
    for (; pending.size() < ThreadMax && index < nodes.size(); ++index) {
        const AssetContainerNode& node = nodes[index];
        pending.push_back(virtualStorage->LoadAssetAsync(node.AssetBundleName, node.AssetName, node.Type));
        loadOperations.emplace(node.ConcatKey(), pending.back());
    }
    isFinished = pending.empty();
}

void AssetBundleLoadAssetContainerOperation::Dispose() {
    for (std::size_t i = 0; virtualStorage && i < index; ++i)
        virtualStorage->UnloadAssetBundleOptional(nodes[i].AssetBundleName, false, false);
    loadOperations.clear();
    pending.clear();
    virtualStorage = nullptr;
}

}  // namespace AssetBundles
