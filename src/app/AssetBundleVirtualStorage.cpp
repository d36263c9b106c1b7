#include "app/AssetBundleVirtualStorage.h"

#include <algorithm>
#include <unordered_set>

#include "app/AssetBundleSmartDownloadOperation.h"
#include "engine/Log.h"
#include "engine/Strings.h"
#include "framework/SimpleThreadPool.h"

namespace fs = std::filesystem;

namespace AssetBundles {
namespace {

/// Names and hashes become paths: a list from outside must not lead out of the store's folder, nor write a name that
/// reads back as another one.
bool IsFitForPath(std::string_view name, std::string_view hash) {
    const auto isBad = [](char c) { return c == '/' || c == '\\' || static_cast<unsigned char>(c) < ' ' || c == 0x7F; };
    return !name.empty() && std::ranges::none_of(name, isBad) && std::ranges::none_of(hash, isBad) &&
           hash.find('.') == hash.npos;
}

bool ParseDigits(std::string_view text, std::uint32_t& value) {
    return !text.empty() && text.front() >= '0' && text.front() <= '9' && engine::ParseNumber(text, value);
}

/// False when something is left of it.
bool DeleteFile(const fs::path& path) {
    std::error_code error;
    fs::remove(path, error);
    return !error;
}

void DeleteEmptyDirectory(const fs::path& folder) {
    std::error_code error;
    std::vector<fs::path> folders;
    for (const auto& entry : fs::directory_iterator(folder, error))
        if (entry.is_directory(error) && !entry.is_symlink(error)) folders.push_back(entry.path());
    for (const auto& inner : folders) DeleteEmptyDirectory(inner);
    fs::remove(folder, error);  // refuses one that is not empty
}

}  // namespace

AssetBundleVirtualStorage::AssetBundleVirtualStorage(
    const std::string& rootDir, const std::string& platformWithDetailName, std::string baseDownloadingURL1,
    std::string baseDownloadingURL2, int downloadStreamBufferSize, Option options)
    : LocalRootDir(platformWithDetailName.empty() ? rootDir : rootDir + "/" + platformWithDetailName),
      BaseDownloadingURL1(std::move(baseDownloadingURL1)),
      BaseDownloadingURL2(std::move(baseDownloadingURL2)),
      DownloadStreamBufferSize(downloadStreamBufferSize),
      threadPool(std::make_unique<Tavro::Vintage::SimpleThreadPool>()),
      mayDelete(!platformWithDetailName.empty()),
      options(options) {}

AssetBundleVirtualStorage::~AssetBundleVirtualStorage() { Dispose(); }

void AssetBundleVirtualStorage::Dispose() {
    if (std::exchange(disposed, true)) return;
    repairs.clear();
    for (const auto& operation : std::exchange(inProgressOperations, {})) operation->Dispose();
    fileDetails.clear();
    places.clear();
    unneeded.clear();
    Destroy();
}

void AssetBundleVirtualStorage::Destroy() { threadPool->Destroy(); }

// --- local names and addresses

std::string AssetBundleVirtualStorage::MakeFilename(std::string_view name, const AssetBundleFileInfo& fileInfo) {
    std::string filename = fileInfo.Hash.empty() ? std::string(nullHash) : fileInfo.Hash;
    for (const std::uint32_t number : {fileInfo.Size, fileInfo.CipherMode, fileInfo.Compression})
        filename.append(".").append(std::to_string(number));
    return filename.append(".").append(name);
}

std::string AssetBundleVirtualStorage::MakeLocalStorageFullPath(std::string_view name,
                                                                const AssetBundleFileInfo& fileInfo) const {
    return LocalRootDir + "/" + fileInfo.Directory + "/" + MakeFilename(name, fileInfo);
}

std::string AssetBundleVirtualStorage::CreateFileInfo(std::string_view fullPath, std::string_view detail,
                                                      std::string_view cipherSalt, std::string_view cipherIV,
                                                      AssetBundleFileInfo& fileInfo) {
    const auto fileStart = fullPath.find_last_of("/\\");
    if (fileStart == fullPath.npos) return {};
    const std::string_view folder = fullPath.substr(0, fileStart);
    const auto folderStart = folder.find_last_of("/\\");
    if (folderStart == folder.npos) return {};

    std::string_view rest = fullPath.substr(fileStart + 1), pieces[4];
    for (std::string_view& piece : pieces) {
        const auto dot = rest.find('.');
        if (dot == rest.npos) return {};
        piece = rest.substr(0, dot);
        rest.remove_prefix(dot + 1);
    }
    AssetBundleFileInfo info;
    if (!ParseDigits(pieces[1], info.Size) || !ParseDigits(pieces[2], info.CipherMode) ||
        !ParseDigits(pieces[3], info.Compression))
        return {};
    info.StateValue = AssetBundleFileInfo::State::StoreLocalStorage;
    info.Directory = folder.substr(folderStart + 1);
    info.Hash = pieces[0].empty() ? nullHash : pieces[0];
    info.Detail = detail;
    info.CipherSalt = cipherSalt;
    info.CipherIV = cipherIV;
    fileInfo = std::move(info);
    return std::string(rest);
}

std::string AssetBundleVirtualStorage::GetAssetBundleBaseDownloadingURL(std::string_view name) const {
    const auto* detail = HasVersion() ? GetFileDetail(name) : nullptr;
    if (!detail || !detail->FileInfo) return BaseDownloadingURL1 + BaseDownloadingURL2;
    return BaseDownloadingURL1 + detail->FileInfo->DirectoryWithVersion() + "/" + BaseDownloadingURL2;
}

// --- records

AssetBundleVirtualFileDetail* AssetBundleVirtualStorage::GetFileDetail(std::string_view name) const {
    if (const auto place = places.find(name); place != places.end()) return fileDetails[place->second].second.get();
    const auto found = unneeded.find(name);
    return found == unneeded.end() ? nullptr : found->second.get();
}

void AssetBundleVirtualStorage::Insert(std::string name, DetailPtr detail) {
    const auto [place, isNew] = places.try_emplace(name, fileDetails.size());
    if (isNew) fileDetails.emplace_back(std::move(name), std::move(detail));
    else fileDetails[place->second].second = std::move(detail);
}

void AssetBundleVirtualStorage::PutAside(DetailPtr detail) {
    detail->ForceUnload(false);  // its name finds another record from now on, which could not release it
    detail->SetIsUnnessary(true);
    const std::string& path = detail->FullPath();
    unneeded.insert_or_assign(path, std::move(detail));
}

int AssetBundleVirtualStorage::RefreshFromPhysicalStorage(int& unnessaryCount) {
    unnessaryCount = 0;
    fileDetails.clear();
    places.clear();
    unneeded.clear();
    std::error_code error;
    if (!fs::exists(LocalRootDir, error) && !error) {
        fs::create_directories(LocalRootDir, error);
        return error ? -1 : 0;
    }

    bool isWhole = !error;
    auto file = fs::recursive_directory_iterator(LocalRootDir, fs::directory_options::skip_permission_denied, error);
    for (; !error && file != fs::recursive_directory_iterator(); file.increment(error)) {
        std::error_code ignored;
        // One that cannot be read is missing; the others are not.
        if (!file->is_directory(ignored) && !ScanFile(*file)) isWhole = false;
    }
    unnessaryCount = static_cast<int>(unneeded.size());
    return error || !isWhole ? -1 : static_cast<int>(fileDetails.size());
}

bool AssetBundleVirtualStorage::ScanFile(const fs::directory_entry& file) {
    auto detail = std::make_unique<AssetBundleVirtualFileDetail>(file.path().string());
    detail->SetIsExists(true);
    AssetBundleFileInfo info;
    std::string name = CreateFileInfo(detail->FullPath(), {}, {}, {}, info);
    if (name.empty()) {
        PutAside(std::move(detail));
        return true;
    }

    std::error_code error;
    const std::uintmax_t size = file.file_size(error);
    if (error) return error == std::errc::no_such_file_or_directory;
    if (size != info.Size && HasVersion()) return !mayDelete || DeleteFile(file.path());
    if (size == info.Size && info.CipherMode == 0) {
        switch (engine::CheckBundleFile(detail->FullPath())) {
            case engine::BundleFile::Whole:
            case engine::BundleFile::Other: break;
            case engine::BundleFile::Damaged: return !mayDelete || DeleteFile(file.path());
            case engine::BundleFile::Unreadable: return false;
        }
    }

    detail->FileInfo = std::move(info);
    auto* kept = GetFileDetail(name);
    if (!kept) {
        Insert(std::move(name), std::move(detail));
        return true;
    }
    // Two files of one name, as an update leaves them.
    bool isBetter = !kept->FileInfo->IsSameFile(*detail->FileInfo);
    if (!HasVersion()) {
        const auto time = file.last_write_time(error), keptTime = fs::last_write_time(kept->FullPath(), error);
        isBetter = !error && time > keptTime;
    }
    if (isBetter) std::swap(fileDetails[places.find(name)->second].second, detail);
    PutAside(std::move(detail));
    return true;
}

int AssetBundleVirtualStorage::RefreshFromAssetBundleFileInfos(const AssetBundleFileInfos& fileInfos,
                                                               int& unnessaryCount) {
    int changed = 0;
    std::unordered_set<std::string_view> listed;
    for (const auto& [name, info] : fileInfos)
        if (listed.insert(name).second) changed += UpdateFileInfo(name, info);
    unnessaryCount = static_cast<int>(unneeded.size());
    for (const auto& [name, detail] : fileDetails) {
        if (listed.contains(name)) continue;
        detail->SetIsUnnessary(true);
        ++unnessaryCount;
    }
    return changed;
}

int AssetBundleVirtualStorage::UpdateFileInfo(const std::string& name, const AssetBundleFileInfo& fileInfo) {
    if (!IsFitForPath(name, fileInfo.Hash)) {
        engine::LogWarning("the bundle list names a file that cannot be stored");
        return 0;
    }
    const std::string path = MakeLocalStorageFullPath(name, fileInfo);
    const auto place = places.find(name);
    int loads = 0;  // that wait for the bundle
    if (place != places.end()) {
        DetailPtr& present = fileDetails[place->second].second;
        if (present->FileInfo->IsSameFile(fileInfo) || present->FullPath() == path) {
            const bool isNewKey = present->FileInfo->CipherSalt != fileInfo.CipherSalt;
            present->FileInfo->MergeFrom(fileInfo);
            present->SetIsUnnessary(false);
            if (isNewKey && present->IsOpenFailed()) present->ForceUnload(false);  // the scan does not know keys
            return 0;
        }
        if (!present->AssetBundleValue()) loads = present->ReferencedCounter();
        PutAside(std::move(present));
    }
    // The very file may lie here as one of two of its name; a second record of it would have it downloaded and then
    // deleted.
    auto detail = std::make_unique<AssetBundleVirtualFileDetail>(path);
    if (auto known = unneeded.extract(path)) detail = std::move(known.mapped());
    detail->SetIsUnnessary(false);
    detail->FileInfo = fileInfo;
    detail->Await(loads);
    detail->LoadIfAwaited();
    Insert(name, std::move(detail));
    return 1;
}

void AssetBundleVirtualStorage::SetAssetBundleManifestObject(std::unique_ptr<IAssetBundleManifest> value) {
    variantsByBase.clear();
    manifest = std::move(value);
    if (!manifest) return;
    for (const std::string& name : manifest->GetAllAssetBundlesWithVariant()) {
        const std::string_view whole = name;
        const auto dot = whole.find('.');
        const std::string_view suffix = whole.substr(dot + 1);
        variantsByBase[std::string(whole.substr(0, dot))].push_back({suffix.substr(0, suffix.find('.')), whole});
    }
}

std::vector<std::string> AssetBundleVirtualStorage::GetAllAssetBundleNames(bool includeVariant) const {
    std::vector<std::string> names;
    if (!manifest) return names;
    for (const std::string& name : manifest->GetAllAssetBundles())
        if (includeVariant || name.find('.') == name.npos) names.push_back(name);
    return names;
}

// --- what is wanted on the device

bool AssetBundleVirtualStorage::SelectAssetBundleStoreToLocalStorageDirect(std::span<const std::string> bundleNames) {
    bool isWhole = true;
    for (const std::string& name : bundleNames) {
        auto* detail = GetFileDetail(name);
        if (detail && detail->FileInfo) detail->FileInfo->StateStoreLocalStorage();
        else isWhole = false;
    }
    return isWhole;
}

bool AssetBundleVirtualStorage::SelectedAssetBundleStoreToStorage(std::span<const std::string> bundleNames) {
    if (!manifest) return false;
    const auto& listed = manifest->GetAllAssetBundles();
    std::vector<std::string> names;
    for (const std::string& name : bundleNames)
        if (std::ranges::find(listed, name) != listed.end()) names.push_back(name);
    return SelectAssetBundleStoreToLocalStorageDirect(names);
}

bool AssetBundleVirtualStorage::AllAssetBundleStoreToStorage(bool) {
    return manifest && SelectAssetBundleStoreToLocalStorageDirect(manifest->GetAllAssetBundles());
}

bool AssetBundleVirtualStorage::IsAllAssetBundleStoreToLocalStorage() {
    if (!manifest || manifest->GetAllAssetBundles().empty()) return false;
    for (const std::string& name : manifest->GetAllAssetBundles()) {
        auto* detail = GetFileDetail(name);
        if (detail && detail->FileInfo) detail->FileInfo->StateStoreLocalStorage();
        // What the server doesn't list can't come, and must keep nobody out.
        if (detail && !detail->IsUnnessary() && !detail->IsExists()) return false;
    }
    return true;
}

std::shared_ptr<AssetBundleSmartDownloadOperation> AssetBundleVirtualStorage::SyncDownload(
    int timeout, std::span<const std::string> onlyNames) {
    downloadTimeout = timeout;
    // One that failed and was forgotten would keep its files from every later plan.
    EndDownloads([](long holders, const auto& download) { return holders == 1 && !download.Error().empty(); });
    std::vector<AssetBundleSmartDownloadOperation::Part> parts;
    for (const auto& [name, detail] : fileDetails) {
        if (detail->IsUnnessary() || detail->IsExists() || detail->IsDownloading() ||
            detail->FileInfo->StateValue != AssetBundleFileInfo::State::StoreLocalStorage)
            continue;
        if (!onlyNames.empty() && std::ranges::find(onlyNames, name) == onlyNames.end()) continue;
        detail->SetIsDownloading(true);
        parts.push_back(
            {name, GetAssetBundleBaseDownloadingURL(name) + name, detail->FullPath(), detail->FileInfo->Size});
    }
    if (parts.empty()) return nullptr;
    return Add(std::make_shared<AssetBundleSmartDownloadOperation>(
        shared_from_this(), *threadPool, std::move(parts), timeout, RequestHeaders, Has(Option::ForceNoCompressed)));
}

bool AssetBundleVirtualStorage::IsPlanned(std::string_view name, std::string_view fullPath) const {
    const auto* detail = GetFileDetail(name);
    return detail && !detail->IsUnnessary() && detail->FullPath() == fullPath;
}

void AssetBundleVirtualStorage::EndDownload(std::string_view name, const std::string& fullPath, bool isStored) {
    auto* detail = GetFileDetail(name);
    // A newer list may have come meanwhile: the file belongs to the record of its path, whoever has the name now.
    if (!detail || detail->FullPath() != fullPath) detail = GetFileDetail(fullPath);
    if (!detail && isStored) {
        PutAside(std::make_unique<AssetBundleVirtualFileDetail>(fullPath));
        detail = GetFileDetail(fullPath);
    }
    if (!detail) return;
    detail->SetIsDownloading(false);
    if (!isStored) return;
    detail->SetIsExists(true);
    detail->LoadIfAwaited();
}

std::vector<std::string> AssetBundleVirtualStorage::DeleteUnnessaryFiles() {
    std::vector<std::string> removed;
    if (!mayDelete) return removed;
    const auto isRemoved = [&](const std::string& key, const AssetBundleVirtualFileDetail& detail) {
        if (!detail.IsUnnessary() || detail.IsDownloading()) return false;
        if (!DeleteFile(detail.FullPath())) return false;
        removed.push_back(key);
        return true;
    };
    std::erase_if(fileDetails, [&](const auto& entry) { return isRemoved(entry.first, *entry.second); });
    std::erase_if(unneeded, [&](const auto& entry) { return isRemoved(entry.first, *entry.second); });
    places.clear();
    for (std::size_t i = 0; i < fileDetails.size(); ++i) places[fileDetails[i].first] = i;
    if (std::error_code error; fs::exists(LocalRootDir, error)) DeleteEmptyDirectory(LocalRootDir);
    return removed;
}

bool AssetBundleVirtualStorage::DiscardFile(std::string_view name) {
    auto* detail = GetFileDetail(name);
    if (!detail || !mayDelete) return false;
    detail->ForceUnload(false);
    if (!DeleteFile(detail->FullPath())) return false;
    detail->SetIsExists(false);
    if (detail->FileInfo) detail->FileInfo->StateStoreLocalStorage();
    return true;
}

// --- clearing the store

bool AssetBundleVirtualStorage::ClearCache(const std::string& rootDir, const std::string& platformWithDetailName) {
    if (platformWithDetailName.empty()) return false;
    std::error_code error;
    fs::remove_all(fs::path(rootDir) / platformWithDetailName, error);
    return !error;
}

void AssetBundleVirtualStorage::ApplyClearCache() {
    if (!inProgressOperations.empty()) return;
    for (const auto& [name, detail] : fileDetails) detail->Forget();
}

template <class Chosen>
void AssetBundleVirtualStorage::EndDownloads(Chosen isChosen) {
    std::erase_if(inProgressOperations, [&](auto& operation) {
        auto* download = dynamic_cast<AssetBundleSmartDownloadOperation*>(operation.get());
        if (!download || !isChosen(operation.use_count(), *download)) return false;
        download->Dispose();
        return true;
    });
}

void AssetBundleVirtualStorage::EndDownloads() {
    EndDownloads([](long, const auto&) { return true; });
}

void AssetBundleVirtualStorage::EndFailedDownloads() {
    EndDownloads([](long, const auto& download) { return !download.Error().empty(); });
}

void AssetBundleVirtualStorage::ForgetGoneFiles() {
    for (const auto& [name, detail] : fileDetails)
        if (detail->IsGone()) detail->Forget();
    std::erase_if(unneeded, [&](const auto& entry) { return entry.second->IsGone(); });
}

// --- operations under way

void AssetBundleVirtualStorage::Update() {
    // One step may add others; they are stepped in the same frame.
    std::size_t kept = 0;
    for (std::size_t i = 0; i < inProgressOperations.size(); ++i) {
        const auto operation = inProgressOperations[i];
        bool goesOn = false;
        // Two: the list and this step. Nobody could take what such a load brings.
        const bool isGivenUp =
            operation.use_count() == 2 && (dynamic_cast<AssetBundleLoadAssetOperation*>(operation.get()) ||
                                           dynamic_cast<AssetBundleLoadLevelBaseOperation*>(operation.get()));
        if (!isGivenUp) engine::Guard("bundle store", [&] { goesOn = operation->Update(); });
        if (goesOn) inProgressOperations[kept++] = operation;
    }
    inProgressOperations.resize(kept);
    StepRepairs();
}

}  // namespace AssetBundles
