#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "masterdata/AccessorManager.h"

namespace AssetBundles {
class AssetBundleLoadAssetContainerOperation;
struct AssetContainerNode;
}  // namespace AssetBundles

namespace Quon {

/// One sheet to load.
struct MasterSetInfo {
    std::uint32_t ID;  // the sheet is registered under it; a group's id for a sheet of a group
    std::string Name;  // may begin with a folder
    const BinarySheet::RowType* Type;
};

/// One loading of sheets from the bundle "master". Its owner steps it until it is done.
class MasterSet {
public:
    using Info = MasterSetInfo;
    using InvalidMasterCallback = std::function<void(const std::string& assetName)>;

    /// The callback hears of each sheet that is damaged; such a sheet is registered all the same.
    explicit MasterSet(std::vector<Info> singleInfos, std::vector<Info> groupInfos = {},
                       InvalidMasterCallback invalidMasterCallback = {});
    ~MasterSet();

    /// None once disposed.
    BinarySheet::AccessorManager* AccessorManager() const { return accessorManager.get(); }
    BinarySheet::GroupAccessorManager* GroupAccessorManager() const { return groupAccessorManager.get(); }
    bool IsDone() const { return accessorManager && groupAccessorManager && !operations; }
    void Update();
    /// Accessors taken from it stay usable.
    void Dispose();

    static std::string MakeAssetName(const std::string& name);
    static void AddContainerNodes(const std::vector<Info>& infos, std::vector<AssetBundles::AssetContainerNode>& nodes);

private:
    void RegisterSheets();

    std::unique_ptr<BinarySheet::AccessorManager> accessorManager;
    std::unique_ptr<BinarySheet::GroupAccessorManager> groupAccessorManager;
    std::shared_ptr<AssetBundles::AssetBundleLoadAssetContainerOperation> operations;
    std::vector<Info> singleInfos, groupInfos;
    InvalidMasterCallback invalidMasterCallback;
};

}  // namespace Quon
