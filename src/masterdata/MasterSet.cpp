#include "masterdata/MasterSet.h"

#include <array>

#include "app/AssetBundleManager.h"
#include "engine/Strings.h"

namespace Quon {

namespace {
constexpr const char* BundleName = "master";
/// The checksums of the bundle's sheets begin with these.
constexpr std::array<std::uint8_t, 4> PreCrc{};
}  // namespace

MasterSet::MasterSet(std::vector<Info> singleInfos, std::vector<Info> groupInfos,
                     InvalidMasterCallback invalidMasterCallback)
    : accessorManager(std::make_unique<BinarySheet::AccessorManager>(singleInfos.size())),
      groupAccessorManager(std::make_unique<BinarySheet::GroupAccessorManager>()),
      singleInfos(std::move(singleInfos)),
      groupInfos(std::move(groupInfos)),
      invalidMasterCallback(std::move(invalidMasterCallback)) {
    std::vector<AssetBundles::AssetContainerNode> nodes;
    AddContainerNodes(this->singleInfos, nodes);
    AddContainerNodes(this->groupInfos, nodes);
    if (!nodes.empty()) operations = AssetBundles::AssetBundleManager::LoadAssetContainerAsync(std::move(nodes));
}

MasterSet::~MasterSet() { Dispose(); }

std::string MasterSet::MakeAssetName(const std::string& name) {
    return engine::FormatText("Assets/AssetBundle/master/{0}.bin.bytes", name);
}

void MasterSet::AddContainerNodes(const std::vector<Info>& infos,
                                  std::vector<AssetBundles::AssetContainerNode>& nodes) {
    for (const Info& info : infos)
        nodes.push_back({BundleName, MakeAssetName(info.Name), engine::IsA<engine::BytesAsset>});
}

void MasterSet::Update() {
    if (!operations || !operations->IsDone()) return;
    RegisterSheets();
    operations->Dispose();
    operations.reset();
}

void MasterSet::RegisterSheets() {
    const auto eachSheet = [this](std::vector<Info>& infos, auto take) {
        for (const Info& info : std::exchange(infos, {})) {
            const std::string assetName = MakeAssetName(info.Name);
            // The sheet goes on using the asset's own bytes.
            if (const auto asset = operations->GetAsset<engine::BytesAsset>(BundleName, assetName))
                take(info, assetName, BinarySheet::SheetFile(asset, &asset->bytes));
        }
    };
    eachSheet(singleInfos, [this](const Info& info, const std::string& assetName, BinarySheet::SheetFile binary) {
        const auto accessor = BinarySheet::AccessorManager::CreateAccessorInstance(std::move(binary), *info.Type);
        if (!accessor->DeepValidation(PreCrc) && invalidMasterCallback) invalidMasterCallback(assetName);
        accessorManager->RegisterAccessor(info.ID, accessor);
    });
    eachSheet(groupInfos, [this](const Info& info, const std::string&, BinarySheet::SheetFile binary) {
        groupAccessorManager->LoadBinarySheet(info.ID, std::move(binary), *info.Type, 1);
    });
}

void MasterSet::Dispose() {
    accessorManager.reset();
    groupAccessorManager.reset();
    if (operations) operations->Dispose();
    operations.reset();
    singleInfos.clear();
    groupInfos.clear();
    invalidMasterCallback = {};
}

}  // namespace Quon
