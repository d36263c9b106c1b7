#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Assets.h"

namespace engine {
class SceneOperation;
}

namespace AssetBundles {

class AssetBundleVirtualStorage;
using StoragePtr = std::shared_ptr<AssetBundleVirtualStorage>;

/// What every request to the bundle store returns: ask IsDone each frame, or `co_await engine::Until(operation)`. It
/// never releases a bundle; that is the caller's part.
class AssetBundleLoadOperation {
public:
    AssetBundleLoadOperation() = default;
    AssetBundleLoadOperation(const AssetBundleLoadOperation&) = delete;
    virtual ~AssetBundleLoadOperation() = default;

    /// One step, by the storage; false once it needs no more of them.
    virtual bool Update() = 0;
    virtual bool IsDone() const = 0;
    virtual float Progress() const = 0;
    /// Lets go of everything; afterwards it is never done. Twice is once.
    virtual void Dispose() = 0;
};

/// One asset of a bundle.
class AssetBundleLoadAssetOperation : public AssetBundleLoadOperation {
public:
    /// None while it is not done, when the bundle does not hold it, and when it is no T.
    template <class T>
    std::shared_ptr<T> GetAsset() const {
        return std::dynamic_pointer_cast<T>(LoadedAsset());
    }
    PROPERTY(std::string, AssetBundleName)

protected:
    virtual engine::AssetPtr LoadedAsset() const = 0;
};

/// A scene of a bundle.
class AssetBundleLoadLevelBaseOperation : public AssetBundleLoadOperation {
public:
    AssetBundleLoadLevelBaseOperation(std::string assetBundleName, std::string levelName, bool isAdditive) {
        SetAssetBundleName(std::move(assetBundleName));
        SetLevelName(std::move(levelName));
        SetIsAdditive(isAdditive);
    }
    PROPERTY(std::string, AssetBundleName)
    PROPERTY(std::string, LevelName)
    PROPERTY(bool, IsAdditive, false)
};

class AssetBundleLoadAssetFromVsOperation final : public AssetBundleLoadAssetOperation {
public:
    AssetBundleLoadAssetFromVsOperation(StoragePtr virtualStorage, std::string assetBundleName, std::string assetName,
                                        engine::AssetType type);
    bool Update() override;
    bool IsDone() const override;
    float Progress() const override;
    void Dispose() override;

private:
    engine::AssetPtr LoadedAsset() const override;
    StoragePtr virtualStorage;
    std::string assetName;
    engine::AssetType type;
    engine::AssetRequestPtr request;
    bool isNone = false;  // the bundle was looked at: it does not have the asset, or can't be opened
};

class AssetBundleLoadLevelOperation final : public AssetBundleLoadLevelBaseOperation {
public:
    AssetBundleLoadLevelOperation(StoragePtr virtualStorage, std::string assetBundleName, std::string levelName,
                                  bool isAdditive);
    bool Update() override;
    bool IsDone() const override;
    float Progress() const override;
    void Dispose() override;

private:
    StoragePtr virtualStorage;
    std::shared_ptr<engine::SceneOperation> operation;
    bool isNone = false;
};

/// One request of a container load.
struct AssetContainerNode {
    std::string AssetBundleName, AssetName;
    engine::AssetType Type = nullptr;

    std::string ConcatKey() const { return GetConcatKey(AssetBundleName, AssetName); }
    static std::string GetConcatKey(std::string_view assetBundleName, std::string_view assetName) {
        return std::string(assetBundleName).append(":").append(assetName);
    }
};

/// Several assets together, a few at a time.
class AssetBundleLoadAssetContainerOperation final : public AssetBundleLoadOperation {
public:
    static constexpr std::size_t ThreadMax = 8;

    /// Throws std::invalid_argument when two nodes ask for the same asset.
    AssetBundleLoadAssetContainerOperation(StoragePtr virtualStorage, std::vector<AssetContainerNode> nodes);
    bool Update() override;
    bool IsDone() const override { return isFinished; }
    float Progress() const override { return 1; }
    /// Releases the bundles, too, also those that are still being loaded.
    void Dispose() override;

    template <class T>
    std::shared_ptr<T> GetAsset(std::string_view assetBundleName, std::string_view assetName) const {
        const auto found = loadOperations.find(AssetContainerNode::GetConcatKey(assetBundleName, assetName));
        return found != loadOperations.end() && found->second && found->second->IsDone()
                   ? found->second->template GetAsset<T>()
                   : nullptr;
    }

private:
    void ThrowOperation();
    StoragePtr virtualStorage;
    std::vector<AssetContainerNode> nodes;
    std::map<std::string, std::shared_ptr<AssetBundleLoadAssetOperation>, std::less<>> loadOperations;
    std::vector<std::shared_ptr<AssetBundleLoadAssetOperation>> pending;
    std::size_t index = 0;
    bool isFinished = false;
};

}  // namespace AssetBundles
