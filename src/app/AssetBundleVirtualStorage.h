#pragma once

#include <algorithm>
#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "app/AssetBundleFileInfo.h"
#include "app/AssetBundleLoadOperation.h"
#include "app/AssetBundleManifest.h"

namespace Tavro::Vintage {
class SimpleThreadPool;
}

namespace AssetBundles {

class AssetBundleSmartDownloadOperation;

/// One file of the store, and the bundle in it while it is open.
class AssetBundleVirtualFileDetail {
public:
    explicit AssetBundleVirtualFileDetail(std::string fullPath) : fullPath(std::move(fullPath)) {}
    ~AssetBundleVirtualFileDetail() { Unload(false); }
    AssetBundleVirtualFileDetail(const AssetBundleVirtualFileDetail&) = delete;

    /// None for a local file that nobody needs.
    std::optional<AssetBundleFileInfo> FileInfo;
    const std::string& FullPath() const { return fullPath; }
    PROPERTY(bool, IsExists, false)       // present on the device
    PROPERTY(bool, IsUnnessary, false)    // to be deleted
    PROPERTY(bool, IsDownloading, false)  // a download has taken it

public:
    /// Begins to open the bundle; true when that was asked before.
    bool LoadAsync();
    /// The same for a file that has come while loads wait for it, whoever has fetched it.
    void LoadIfAwaited() {
        if (IsExists() && referencedCounter > 0) LoadAsync();
    }
    void Unload(bool unloadAllLoadedObjects);
    void ForceUnload(bool unloadAllLoadedObjects);
    /// Its file was deleted, and is to come again.
    void Forget();
    int AddRef() { return ++referencedCounter; }
    int Release(bool unloadAllLoadedObjects);
    int ResetRef() { return referencedCounter = 1; }
    /// Takes over the loads that wait for another record of the same bundle.
    void Await(int loads) { referencedCounter = std::max(referencedCounter, loads); }
    int ReferencedCounter() const { return referencedCounter; }

    /// None until it is open.
    std::shared_ptr<engine::Bundle> AssetBundleValue() const { return request ? request->Result() : nullptr; }
    bool IsAlreadyRequested() const { return request != nullptr; }
    bool IsDownloadingOrLoading() const { return IsDownloading() || (request && !request->IsDone()); }
    /// Somebody else has deleted the file, as phones do that run full.
    bool IsGone() const {
        std::error_code error;
        return IsExists() && !std::filesystem::exists(fullPath, error) && !error;
    }
    /// It was opened, and is no bundle.
    bool IsOpenFailed() const { return request && request->IsDone() && !request->Result(); }
    float Progress() const { return request ? request->Progress() : 0; }

private:
    std::string fullPath;
    std::shared_ptr<engine::BundleRequest> request;
    int referencedCounter = 0;
};

/// The store's picture of its files: what is on the device, what the server lists, what is to be downloaded or deleted,
/// and which bundles are open. The files' names carry their records, so a scan is enough to know them all.
class AssetBundleVirtualStorage : public std::enable_shared_from_this<AssetBundleVirtualStorage> {
public:
    enum class Option : std::uint8_t {
        None = 0,
        HasVersion = 1,        // download addresses carry group and version; stored files have exactly their size
        ForceNoCompressed = 2  // downloads are never decoded
    };
    friend Option operator|(Option a, Option b) { return Option(std::uint8_t(a) | std::uint8_t(b)); }
    static constexpr std::string_view nullHash = "00000000000000000000000000000000";
    static constexpr std::size_t VariantLength = 2;

    AssetBundleVirtualStorage(const std::string& rootDir, const std::string& platformWithDetailName,
                              std::string baseDownloadingURL1, std::string baseDownloadingURL2,
                              int downloadStreamBufferSize, Option options);
    ~AssetBundleVirtualStorage();
    AssetBundleVirtualStorage(const AssetBundleVirtualStorage&) = delete;
    /// Ends every operation, closes every bundle and forgets the files. Twice is once.
    void Dispose();
    /// Stops the decoder's worker.
    void Destroy();

    const std::string& RootDir() const { return LocalRootDir; }

    // --- local names and addresses
    static std::string MakeFilename(std::string_view name, const AssetBundleFileInfo& fileInfo);
    std::string MakeLocalStorageFullPath(std::string_view name, const AssetBundleFileInfo& fileInfo) const;
    /// The name of the bundle in a stored file; empty for a file that is none of the store's.
    static std::string CreateFileInfo(std::string_view fullPath, std::string_view detail, std::string_view cipherSalt,
                                      std::string_view cipherIV, AssetBundleFileInfo& fileInfo);
    std::string GetAssetBundleBaseDownloadingURL(std::string_view name) const;

    // --- records
    /// Looks through the local folder. Returns how many files it recorded, -1 when some of them could not be read.
    int RefreshFromPhysicalStorage(int& unnessaryCount);
    /// Merges the server's list. Returns how many records are new or replaced.
    int RefreshFromAssetBundleFileInfos(const AssetBundleFileInfos& fileInfos, int& unnessaryCount);
    int UpdateFileInfo(const std::string& name, const AssetBundleFileInfo& fileInfo);
    /// By name, or by its path where it is an unneeded file.
    AssetBundleVirtualFileDetail* GetFileDetail(std::string_view name) const;
    std::vector<std::string> GetAllAssetBundleNames(bool includeVariant) const;

    // --- what is wanted on the device
    bool SelectAssetBundleStoreToLocalStorageDirect(std::span<const std::string> bundleNames);
    bool SelectedAssetBundleStoreToStorage(std::span<const std::string> bundleNames);
    bool AllAssetBundleStoreToStorage(bool includeVariant);
    bool IsAllAssetBundleStoreToLocalStorage();
    /// Downloads what is selected and missing; of `onlyNames` alone, if there are any. None when that is nothing.
    std::shared_ptr<AssetBundleSmartDownloadOperation> SyncDownload(int timeout,
                                                                    std::span<const std::string> onlyNames = {});
    std::vector<std::string> DeleteUnnessaryFiles();
    /// Throws away a stored file, so that the next plan downloads it again.
    bool DiscardFile(std::string_view name);
    /// The same for one that is not what the server lists. Each file is compared before its first use in a run, and
    /// only then: what comes bad twice does not get better.
    bool DiscardIfDamaged(std::string_view name);
    /// Whether the server lists a bundle of that name, or the device has it: a load of any other is never done.
    bool IsKnown(std::string_view name) const { return GetFileDetail(RemapVariantName(name)) != nullptr; }
    /// The bundle, or one that it needs, can't be opened, and nothing will change that.
    bool IsLost(std::string_view name);

    // --- clearing the store
    /// Deletes all groups' folders; false when something is left.
    static bool ClearCache(const std::string& rootDir, const std::string& platformWithDetailName);
    void ApplyClearCache();
    void EndDownloads();
    /// What they have not brought can be planned again, whoever holds them.
    void EndFailedDownloads();
    /// Sets right every record whose file is gone.
    void ForgetGoneFiles();

    // --- loading
    std::shared_ptr<AssetBundleLoadAssetOperation> LoadAssetAsync(std::string_view assetBundleName,
                                                                  std::string_view assetName, engine::AssetType type);
    std::shared_ptr<AssetBundleLoadLevelBaseOperation> LoadLevelAsync(std::string_view assetBundleName,
                                                                      std::string_view levelName, bool isAdditive);
    std::shared_ptr<AssetBundleLoadAssetContainerOperation> LoadAssetContainerAsync(
        std::vector<AssetContainerNode> nodes);
    void UnloadAssetBundleOptional(std::string_view assetBundleName, bool unloadAllLoadedObjects,
                                   bool unloadAllLoadedObjectsForDependencies) {
        ReleaseBundle(assetBundleName, false, unloadAllLoadedObjects, unloadAllLoadedObjectsForDependencies);
    }
    void ForceUnloadAssetBundleOptional(std::string_view assetBundleName, bool unloadAllLoadedObjects,
                                        bool unloadAllLoadedObjectsForDependencies) {
        ReleaseBundle(assetBundleName, true, unloadAllLoadedObjects, unloadAllLoadedObjectsForDependencies);
    }
    void UnloadVariantAssetbundleOptional(std::string_view code, bool unloadAllLoadedObjects,
                                          bool unloadAllLoadedObjectsForDependencies);
    bool IsAssetBundleOpened(std::string_view name, bool includedDependencies) const;
    /// None until it and what it needs are open.
    AssetBundleVirtualFileDetail* GetLoadedAssetBundle(std::string_view name) const;
    std::string RemapVariantName(std::string_view name) const;
    static std::vector<std::string> MakeVariantNames(std::string_view name);
    static bool IsVariantName(std::string_view name, std::string_view code);

    /// Steps the operations under way.
    void Update();

    /// For downloads: whether the part is still what the records want, and the end of one.
    bool IsPlanned(std::string_view name, std::string_view fullPath) const;
    void EndDownload(std::string_view name, const std::string& fullPath, bool isStored);

    void SetRequestHeader(const std::string& key, const std::string& value) { RequestHeaders[key] = value; }
    bool HasVersion() const { return Has(Option::HasVersion); }
    bool IsTargetFile(int directoryVersion) const { return HasVersion() == (directoryVersion != 0); }
    const IAssetBundleManifest* AssetBundleManifestObject() const { return manifest.get(); }
    void SetAssetBundleManifestObject(std::unique_ptr<IAssetBundleManifest> value);

    std::string LocalRootDir;
    std::string BaseDownloadingURL1, BaseDownloadingURL2;
    std::vector<std::string> ActiveVariants{"sd", "jp"};
    std::map<std::string, std::string> RequestHeaders;
    int DownloadStreamBufferSize;

private:
    using DetailPtr = std::unique_ptr<AssetBundleVirtualFileDetail>;
    struct Variant { std::string_view suffix, name; };

    bool Has(Option option) const { return std::uint8_t(options) & std::uint8_t(option); }
    void Insert(std::string name, DetailPtr detail);
    void PutAside(DetailPtr detail);
    bool ScanFile(const std::filesystem::directory_entry& file);
    template <class T>
    std::shared_ptr<T> Add(std::shared_ptr<T> operation) {
        inProgressOperations.push_back(operation);
        return operation;
    }
    void LoadAssetBundle(std::string_view name);
    bool LoadAssetBundleInternal(std::string_view name);
    void LoadDependencies(std::string_view name);
    template <class Chosen>
    void EndDownloads(Chosen isChosen);
    struct Repair;
    bool IsUnderRepair(std::string_view name) const;
    /// The file, if it is to be compared with the server's hash now; none from then on, unless it goes.
    const AssetBundleVirtualFileDetail* JudgeOnce(std::string_view name);
    bool DiscardDamaged(std::string_view name);
    /// True while that is being found out, or mended: loads of it wait.
    bool FetchIfDamaged(std::string_view name);
    bool IsFetched(const std::shared_ptr<Repair>& repair);
    void StepRepairs();
    void ReleaseBundle(std::string_view name, bool force, bool unloadAllLoadedObjects,
                       bool unloadAllLoadedObjectsForDependencies);
    void UnloadAssetBundleInternal(std::string_view name, bool force, bool unloadAllLoadedObjects);

    std::unique_ptr<Tavro::Vintage::SimpleThreadPool> threadPool;
    bool mayDelete;  // without a folder of its own, all that the cache folder holds would be in danger
    std::unique_ptr<IAssetBundleManifest> manifest;
    MapByName<std::vector<Variant>> variantsByBase;
    // In the order in which they came, since downloads follow it.
    std::vector<std::pair<std::string, DetailPtr>> fileDetails;
    MapByName<std::size_t> places;
    std::map<std::string, DetailPtr, std::less<>> unneeded;  // by path
    MapByName<std::vector<std::string>> dependencies;
    std::set<std::string, std::less<>> toldMissing, judged;  // judged: compared with the server's hash
    std::vector<std::shared_ptr<Repair>> repairs;
    int downloadTimeout = 30;  // as downloads were last asked for
    std::vector<std::shared_ptr<AssetBundleLoadOperation>> inProgressOperations;
    Option options;
    bool disposed = false;
};

}  // namespace AssetBundles
