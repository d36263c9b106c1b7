#include "app/AssetBundleManager.h"

#include <algorithm>

#include "app/AssetBundleVirtualStorage.h"
#include "engine/Log.h"
#include "engine/SceneObject.h"
#include "engine/Storage.h"

namespace AssetBundles {

StoragePtr AssetBundleManager::virtualStorage;

namespace {

AssetBundleVirtualStorage& Storage() {
    if (auto* storage = AssetBundleManager::VirtualStorage()) return *storage;
    throw std::logic_error("the bundle store was used before a server was applied");
}

engine::Ref<AssetBundleManager>& Stepper() {
    static engine::Ref<AssetBundleManager> manager;
    return manager;
}

}  // namespace

// --- loading and releasing

std::shared_ptr<AssetBundleLoadAssetOperation> AssetBundleManager::LoadAssetAsync(
    std::string_view assetBundleName, std::string_view assetName, engine::AssetType type) {
    return Storage().LoadAssetAsync(assetBundleName, assetName, type);
}

std::shared_ptr<AssetBundleLoadLevelBaseOperation> AssetBundleManager::LoadLevelAsync(
    std::string_view assetBundleName, std::string_view levelName, bool isAdditive) {
    return Storage().LoadLevelAsync(assetBundleName, levelName, isAdditive);
}

std::shared_ptr<AssetBundleLoadAssetContainerOperation> AssetBundleManager::LoadAssetContainerAsync(
    std::vector<AssetContainerNode> nodes) {
    return Storage().LoadAssetContainerAsync(std::move(nodes));
}

void AssetBundleManager::UnloadAssetBundle(std::string_view assetBundleName) {
    UnloadAssetBundleOptional(assetBundleName, false, false);
}

void AssetBundleManager::UnloadAssetBundleOptional(std::string_view assetBundleName, bool unloadAllLoadedObjects,
                                                   bool unloadAllLoadedObjectsForDependencies) {
    if (virtualStorage)
        virtualStorage->UnloadAssetBundleOptional(
            assetBundleName, unloadAllLoadedObjects, unloadAllLoadedObjectsForDependencies);
}

void AssetBundleManager::ForceUnloadAssetBundleOptional(std::string_view assetBundleName, bool unloadAllLoadedObjects,
                                                        bool unloadAllLoadedObjectsForDependencies) {
    if (!virtualStorage) return;
    virtualStorage->ForceUnloadAssetBundleOptional(
        assetBundleName, unloadAllLoadedObjects, unloadAllLoadedObjectsForDependencies);
}

// --- the store as a whole

AssetBundleVirtualStorage* AssetBundleManager::Initialize(const std::string& rootDir, const std::string& serverUrl,
                                                          int downloadStreamBufferSize, bool hasVersion,
                                                          bool forceNoCompressed) {
    if (!Stepper()) {
        auto* object = engine::SceneObject::Make("AssetBundleManager");
        Stepper() = object->Add<AssetBundleManager>();
        object->KeepAcrossScenes();
    }
    using Option = AssetBundleVirtualStorage::Option;
    const std::string platform = Utility::GetPlatformWithDetailName();
    std::string address = serverUrl.empty() ? GetStreamingAssetsPath() : serverUrl;
    if (!address.ends_with('/')) address += '/';
    SetVirtualStorage(std::make_shared<AssetBundleVirtualStorage>(
        rootDir, platform, std::move(address), platform + "/", downloadStreamBufferSize,
        (hasVersion ? Option::HasVersion : Option::None) |
            (forceNoCompressed ? Option::ForceNoCompressed : Option::None)));
    int unnessaryCount = 0;
    if (virtualStorage->RefreshFromPhysicalStorage(unnessaryCount) < 0)
        engine::LogWarning("some files of the bundle store cannot be read");
    return VirtualStorage();
}

void AssetBundleManager::SetVirtualStorage(StoragePtr value) {
    // What loads from the old one would otherwise go on behind the new one's back.
    if (virtualStorage && virtualStorage != value) virtualStorage->Dispose();
    virtualStorage = std::move(value);
}

bool AssetBundleManager::LoadManifest() {
    AssetBundleVirtualStorage& storage = Storage();
    const auto* detail = storage.GetFileDetail(ManifestHeaderBinFileName);
    if (!detail || !detail->FileInfo || detail->FileInfo->StateValue != AssetBundleFileInfo::State::StoreLocalStorage)
        return false;
    auto bytes = engine::ReadFile(detail->FullPath());
    if (!bytes || bytes->empty()) return false;
    std::unique_ptr<IAssetBundleManifest> manifest;
    engine::Guard(
        "bundle manifest", [&] { manifest = std::make_unique<AssetBundleSingleManifest>(std::move(*bytes)); });
    const bool isRead = manifest != nullptr;
    storage.SetAssetBundleManifestObject(std::move(manifest));
    return isRead;
}

bool AssetBundleManager::ClearCache(const std::string& rootDir) {
    // A download would store its file into the cleared folder, and hold back the records.
    if (virtualStorage) virtualStorage->EndDownloads();
    const std::string detailed = Utility::GetPlatformWithDetailName(), plain = Utility::GetPlatformName();
    bool isCleared = AssetBundleVirtualStorage::ClearCache(rootDir, detailed);
    if (plain != detailed) isCleared = AssetBundleVirtualStorage::ClearCache(rootDir, plain) && isCleared;
    if (virtualStorage) {
        virtualStorage->ForgetGoneFiles();
        virtualStorage->ApplyClearCache();
    }
    return isCleared;
}

bool AssetBundleManager::IsCached(std::string_view assetBundleName) {
    const auto* detail = virtualStorage ? virtualStorage->GetFileDetail(assetBundleName) : nullptr;
    return detail && detail->IsExists() && !detail->IsUnnessary();
}

std::vector<std::string> AssetBundleManager::GetAllAssetBundleNames() { return Storage().GetAllAssetBundleNames(true); }

std::string AssetBundleManager::GetNakeidFileFullPath(std::string_view name, std::string_view) {
    return IsCached(name) ? Storage().GetFileDetail(name)->FullPath() : std::string();
}

std::string AssetBundleManager::GetStreamingAssetsPath() {
    return "file://" + engine::ProgramFolder() + "/data/streaming";
}

void AssetBundleManager::OnFrame() {
    if (virtualStorage) virtualStorage->Update();
}

void AssetBundleManager::OnDestroy() { SetVirtualStorage(nullptr); }

// --- variants

namespace {

constexpr std::array<std::array<VariantNames, 2>, 2> variantTable{
    {{VariantNames::sd, VariantNames::hd}, {VariantNames::jp, VariantNames::en}}};

std::string CodeOf(VariantNames variant) {
    constexpr std::array codes{"sd", "hd", "jp", "en"};
    return codes.at(static_cast<std::size_t>(variant));
}

/// The active one of the variant's group; past the end when there is none.
std::vector<std::string>::iterator FindActive(std::vector<std::string>& active, VariantNames variant) {
    return std::ranges::find_if(active, [&](const std::string& code) {
        return std::ranges::any_of(variantTable, [&](const auto& group) {
            return std::ranges::find(group, variant) != group.end() &&
                   std::ranges::find(group, code, CodeOf) != group.end();
        });
    });
}

}  // namespace

bool AssetBundleVariantsManager::SetVariant(VariantNames variant, bool unloadAllLoadedObjects,
                                            bool unloadAllLoadedObjectsForDependencies) {
    auto* storage = AssetBundleManager::VirtualStorage();
    if (!storage) return false;
    const std::string code = CodeOf(variant);
    const auto active = FindActive(storage->ActiveVariants, variant);
    if (active == storage->ActiveVariants.end()) return storage->ActiveVariants.push_back(code), false;
    if (*active == code) return false;
    storage->UnloadVariantAssetbundleOptional(*active, unloadAllLoadedObjects, unloadAllLoadedObjectsForDependencies);
    *active = code;
    return true;
}

void AssetBundleVariantsManager::DeleteVariant(VariantNames variant) {
    auto* storage = AssetBundleManager::VirtualStorage();
    if (!storage) return;
    const auto active = FindActive(storage->ActiveVariants, variant);
    if (active != storage->ActiveVariants.end()) storage->ActiveVariants.erase(active);
}

}  // namespace AssetBundles
