#include <algorithm>
#include <climits>
#include <filesystem>

#include "app/AppDelegator.h"
#include "app/AssetBundleSmartDownloadOperation.h"
#include "app/AssetBundleVirtualStorage.h"
#include "app/Config.h"
#include "app/VersionController.h"
#include "engine/Crypto.h"
#include "engine/Log.h"
#include "engine/Storage.h"
#include "engine/Strings.h"
#include "framework/SimpleThreadPool.h"
#include "framework/XorFileStream.h"
#include "webapi/WebApiError.h"

namespace AssetBundles {

// --- one file

bool AssetBundleVirtualFileDetail::LoadAsync() {
    if (request) return true;
    if (!FileInfo || FileInfo->CipherMode == 0) {
        request = engine::BundleRequest::Open(fullPath);
    } else {
        // Without a sound key the stream does not open, and the bundle counts as damaged.
        const auto key = AssetBundleFileInfo::StringToByte(FileInfo->CipherSalt);
        request = engine::BundleRequest::Open(std::make_unique<Tavro::Experimental::XorFileStream>(key, fullPath));
    }
    return false;
}

void AssetBundleVirtualFileDetail::Unload(bool unloadAllLoadedObjects) {
    if (const auto bundle = AssetBundleValue()) bundle->Close(unloadAllLoadedObjects);
    request = nullptr;
}

void AssetBundleVirtualFileDetail::ForceUnload(bool unloadAllLoadedObjects) {
    referencedCounter = 0;
    Unload(unloadAllLoadedObjects);
}

void AssetBundleVirtualFileDetail::Forget() {
    ForceUnload(true);
    SetIsExists(false);
    if (!IsUnnessary()) FileInfo->StateStoreLocalStorage();
}

int AssetBundleVirtualFileDetail::Release(bool unloadAllLoadedObjects) {
    if (referencedCounter == 1) Unload(unloadAllLoadedObjects);
    return --referencedCounter;
}

// --- variants

std::string AssetBundleVirtualStorage::RemapVariantName(std::string_view name) const {
    const auto variants = variantsByBase.find(name.substr(0, name.find('.')));
    if (variants == variantsByBase.end()) return std::string(name);
    const auto rank = [this](const Variant& variant) {
        return std::ranges::find(ActiveVariants, variant.suffix) - ActiveVariants.begin();
    };
    return std::string(std::ranges::min_element(variants->second, {}, rank)->name);
}

std::vector<std::string> AssetBundleVirtualStorage::MakeVariantNames(std::string_view name) {
    std::vector<std::string> codes;
    const auto dot = name.find('.');
    if (dot == name.npos) return codes;
    for (std::string_view rest = name.substr(dot + 1); !rest.empty();
         rest.remove_prefix(std::min(rest.size(), VariantLength)))
        codes.emplace_back(rest.substr(0, VariantLength));
    return codes;
}

bool AssetBundleVirtualStorage::IsVariantName(std::string_view name, std::string_view code) {
    const auto codes = MakeVariantNames(name);
    return std::ranges::find(codes, code) != codes.end();
}

void AssetBundleVirtualStorage::UnloadVariantAssetbundleOptional(std::string_view code, bool unloadAllLoadedObjects,
                                                                 bool unloadAllLoadedObjectsForDependencies) {
    std::vector<std::string> dependents;
    for (const auto& [name, detail] : fileDetails) {
        const auto recorded = dependencies.find(name);
        if (recorded != dependencies.end() && !detail->IsDownloadingOrLoading() &&
            std::ranges::any_of(
                recorded->second, [&](const std::string& needed) { return IsVariantName(needed, code); }))
            dependents.push_back(name);
    }
    for (const std::string& name : dependents) {
        GetFileDetail(name)->ResetRef();
        UnloadAssetBundleOptional(name, unloadAllLoadedObjects, unloadAllLoadedObjectsForDependencies);
    }
}

// --- opening

void AssetBundleVirtualStorage::LoadAssetBundle(std::string_view name) {
    if (manifest && !LoadAssetBundleInternal(name)) LoadDependencies(name);
}

bool AssetBundleVirtualStorage::LoadAssetBundleInternal(std::string_view name) {
    auto* detail = GetFileDetail(name);
    std::error_code error;
    const bool wasUnderRepair = detail && IsUnderRepair(name);
    if (wasUnderRepair || FetchIfDamaged(name))  // it opens when it has come
        return detail->AddRef(), wasUnderRepair && dependencies.contains(name);
    if (!detail || (!detail->IsAlreadyRequested() &&
                    (detail->IsDownloading() || !std::filesystem::exists(detail->FullPath(), error)))) {
        if (toldMissing.emplace(name).second)
            engine::LogWarning("a load waits for ever: there is no bundle " + std::string(name));
        return true;
    }
    const bool wasRequested = detail->LoadAsync();
    detail->AddRef();
    return wasRequested;
}

void AssetBundleVirtualStorage::LoadDependencies(std::string_view name) {
    const auto listed = manifest->GetAllDependencies(name);
    if (listed.empty()) return;
    std::vector<std::string> needed;
    for (const std::string_view stored : listed) {
        std::string mapped = RemapVariantName(stored);
        if (!GetFileDetail(mapped)) std::ranges::replace(mapped, ':', '.');  // the manifest writes some names so
        needed.push_back(std::move(mapped));
    }
    for (const std::string& dependency : needed) LoadAssetBundleInternal(dependency);
    dependencies.insert_or_assign(std::string(name), std::move(needed));
}

void AssetBundleVirtualStorage::ReleaseBundle(std::string_view asked, bool force, bool unloadAllLoadedObjects,
                                              bool unloadAllLoadedObjectsForDependencies) {
    const std::string name = RemapVariantName(asked);
    UnloadAssetBundleInternal(name, force, unloadAllLoadedObjects);
    const auto recorded = dependencies.extract(name);
    if (!recorded) return;
    for (const std::string& needed : recorded.mapped())
        UnloadAssetBundleInternal(needed, force, unloadAllLoadedObjectsForDependencies);
}

void AssetBundleVirtualStorage::UnloadAssetBundleInternal(std::string_view name, bool force,
                                                          bool unloadAllLoadedObjects) {
    auto* detail = GetFileDetail(name);
    if (!detail || detail->ReferencedCounter() <= 0) return;
    if (force) detail->ForceUnload(unloadAllLoadedObjects);
    else detail->Release(unloadAllLoadedObjects);
}

bool AssetBundleVirtualStorage::IsAssetBundleOpened(std::string_view name, bool includedDependencies) const {
    const auto* detail = GetFileDetail(name);
    if (!detail || !detail->AssetBundleValue()) return false;
    const auto recorded = includedDependencies ? dependencies.find(name) : dependencies.end();
    return recorded == dependencies.end() || std::ranges::all_of(recorded->second, [this](const std::string& needed) {
               return IsAssetBundleOpened(needed, false);
           });
}

AssetBundleVirtualFileDetail* AssetBundleVirtualStorage::GetLoadedAssetBundle(std::string_view name) const {
    return IsAssetBundleOpened(name, true) ? GetFileDetail(name) : nullptr;
}

// --- what has gone bad on the disk

struct AssetBundleVirtualStorage::Repair {
    std::string name;
    std::shared_ptr<const Tavro::Vintage::SimpleThreadPool::Task> judging;  // large files take their time
    std::shared_ptr<bool> isDamaged = std::make_shared<bool>(false);
    bool hasBegun = false;
    std::shared_ptr<AssetBundleSmartDownloadOperation> download;
};

bool AssetBundleVirtualStorage::IsUnderRepair(std::string_view name) const {
    return std::ranges::any_of(repairs, [name](const auto& repair) { return repair->name == name; });
}

namespace {
bool IsDamaged(const std::string& path, const std::string& hash) {
    const auto bytes = engine::ReadFile(path);
    return !bytes || !engine::EqualsIgnoreCase(engine::ToHex(engine::Md5(*bytes)), hash);
}
}  // namespace

const AssetBundleVirtualFileDetail* AssetBundleVirtualStorage::JudgeOnce(std::string_view name) {
    const auto* detail = GetFileDetail(name);
    if (!detail || !detail->FileInfo || !detail->IsExists()) return nullptr;
    if (!detail->IsAlreadyRequested() && detail->IsGone()) return detail;
    if (!judged.emplace(name).second) return nullptr;
    const std::string& hash = detail->FileInfo->Hash;
    return hash.empty() || hash == nullHash ? nullptr : detail;
}

bool AssetBundleVirtualStorage::DiscardIfDamaged(std::string_view name) {
    const auto* detail = JudgeOnce(name);
    return detail && IsDamaged(detail->FullPath(), detail->FileInfo->Hash) && DiscardDamaged(name);
}

bool AssetBundleVirtualStorage::DiscardDamaged(std::string_view name) {
    engine::LogWarning("the stored file " + std::string(name) + " is damaged or gone, and is fetched again");
    return DiscardFile(name);
}

bool AssetBundleVirtualStorage::FetchIfDamaged(std::string_view name) {
    const auto* detail = JudgeOnce(name);
    if (!detail) return false;
    const auto repair = std::make_shared<Repair>(Repair{.name = std::string(name)});
    repair->judging = threadPool->AddTask([path = detail->FullPath(), hash = detail->FileInfo->Hash,
                                           isDamaged = repair->isDamaged] { *isDamaged = IsDamaged(path, hash); });
    repairs.push_back(repair);
    return true;
}

void AssetBundleVirtualStorage::StepRepairs() {
    std::erase_if(repairs, [this](const std::shared_ptr<Repair>& repair) {
        auto* detail = GetFileDetail(repair->name);
        if (repair->judging && !repair->judging->IsDone()) return false;
        if (std::exchange(repair->judging, nullptr) && *repair->isDamaged && detail && detail->IsExists()) {
            const int loads = detail->ReferencedCounter();  // they go on waiting
            *repair->isDamaged = DiscardDamaged(repair->name);
            detail->Await(loads);
        }
        if (*repair->isDamaged && !IsFetched(repair)) return false;
        if (detail) detail->LoadIfAwaited();
        return true;
    });
}

bool AssetBundleVirtualStorage::IsFetched(const std::shared_ptr<Repair>& repair) {
    if (!std::exchange(repair->hasBegun, true)) {
        const std::span name(&repair->name, 1);
        SelectAssetBundleStoreToLocalStorageDirect(name);
        repair->download = SyncDownload(downloadTimeout, name);
    }
    if (!repair->download) return true;
    if (repair->download->IsDone()) {
        const auto* detail = GetFileDetail(repair->name);
        if (!detail || detail->IsExists()) return true;
        repair->hasBegun = false;  // it failed, or a newer list came
        return false;
    }
    if (repair->download->Error().empty()) return false;
    AppDelegator* app = AppDelegator::Instance();
    Ostravins::VersionController::RetryDownload(engine::Bind(app, [app] {
        // What else is new comes on the way through the title.
        const auto* config = app->ConfigInstance();
        if (config->CurrentVersion().Numbers() != config->PrevVersion().Numbers())
            Ostravins::WebApi::WebApiError::JumpToTitle();
    }));
    return false;
}

bool AssetBundleVirtualStorage::IsLost(std::string_view name) {
    const auto isLost = [this](std::string_view bundle) {
        const auto* detail = GetFileDetail(bundle);
        if (!detail || !detail->IsOpenFailed()) return false;
        // The server's list may still bring the key.
        return !detail->FileInfo || detail->FileInfo->CipherMode == 0 || !detail->FileInfo->CipherSalt.empty();
    };
    const auto recorded = dependencies.find(name);
    return isLost(name) || (recorded != dependencies.end() && std::ranges::any_of(recorded->second, isLost));
}

// --- loading

std::shared_ptr<AssetBundleLoadAssetOperation> AssetBundleVirtualStorage::LoadAssetAsync(
    std::string_view assetBundleName, std::string_view assetName, engine::AssetType type) {
    const std::string name = RemapVariantName(assetBundleName);
    LoadAssetBundle(name);
    return Add(
        std::make_shared<AssetBundleLoadAssetFromVsOperation>(shared_from_this(), name, std::string(assetName), type));
}

std::shared_ptr<AssetBundleLoadLevelBaseOperation> AssetBundleVirtualStorage::LoadLevelAsync(
    std::string_view assetBundleName, std::string_view levelName, bool isAdditive) {
    const std::string name = RemapVariantName(assetBundleName);
    LoadAssetBundle(name);
    return Add(
        std::make_shared<AssetBundleLoadLevelOperation>(shared_from_this(), name, std::string(levelName), isAdditive));
}

std::shared_ptr<AssetBundleLoadAssetContainerOperation> AssetBundleVirtualStorage::LoadAssetContainerAsync(
    std::vector<AssetContainerNode> nodes) {
    return Add(std::make_shared<AssetBundleLoadAssetContainerOperation>(shared_from_this(), std::move(nodes)));
}

}  // namespace AssetBundles
