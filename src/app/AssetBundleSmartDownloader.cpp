#include "app/AssetBundleSmartDownloader.h"

#include <algorithm>
#include <filesystem>

#include "engine/Crypto.h"
#include "engine/Storage.h"
#include "engine/Strings.h"

namespace fs = std::filesystem;

namespace AssetBundles {
namespace {

/// A new name in the folder of that path. It can never read back as a stored file's.
std::string MakeTemporaryPath(const std::string& beside) {
    return (fs::path(beside).parent_path() / (engine::ToHex(engine::RandomBytes(8)) + ".part")).string();
}

void DeleteQuietly(const std::string& path) {
    std::error_code error;
    if (!path.empty()) fs::remove(path, error);
}

}  // namespace

/// What the worker has in hand. It goes with whoever is last, worker or downloader, and takes its files along.
struct AssetBundleSmartDownloader::Decode {
    ~Decode() {
        DeleteQuietly(from);
        DeleteQuietly(to);
    }
    std::string from, to;
    bool isWhole = false;
};

AssetBundleSmartDownloader::AssetBundleSmartDownloader(Tavro::Vintage::SimpleThreadPool& threadPool, std::string uri,
                                                       std::string fullPath, std::uint32_t compression,
                                                       std::optional<std::uint32_t> size)
    : threadPool(threadPool),
      uri(std::move(uri)),
      fullPath(std::move(fullPath)),
      compression(compression),
      size(size) {}

AssetBundleSmartDownloader::~AssetBundleSmartDownloader() { DeleteQuietly(downloadFullPath); }

bool AssetBundleSmartDownloader::CheckAndMkDir(const std::string& path) {
    const fs::path folder = fs::path(path).parent_path();
    std::error_code error;
    // A plain file in a folder's place would make every download fail.
    for (const fs::path& own : {folder.parent_path(), folder})
        if (fs::is_regular_file(own, error)) fs::remove(own, error);
    fs::create_directories(folder, error);
    return !error;
}

void AssetBundleSmartDownloader::Send(int timeout, const Headers& headers) {
    downloadFullPath = MakeTemporaryPath(fullPath);
    state = State::Downloading;
    if (CheckAndMkDir(fullPath)) SendInternal(timeout, headers);
    else Fail("The folder cannot be made");
}

void AssetBundleSmartDownloader::UpdateState() {
    if (state == State::Downloading && UpdateStateInternal()) {
        if (compression == 0) return Store(downloadFullPath);
        decode = std::make_shared<Decode>();
        decode->from = std::exchange(downloadFullPath, {});
        decode->to = MakeTemporaryPath(fullPath);
        decoding = threadPool.AddTask([job = decode, most = size ? *size : UINT64_MAX] {
            job->isWhole =
                engine::DecodeLzmaFile(job->from.c_str(), job->to.c_str(), most) && engine::FlushFile(job->to);
        });
        state = State::Decoding;
    } else if (state == State::Decoding && decoding->IsDone()) {
        if (decode->isWhole) Store(decode->to);
        else Fail("The file is damaged");
        decode = nullptr;
        decoding = nullptr;
    }
}

void AssetBundleSmartDownloader::Store(const std::string& whole) {
    // Only a whole file may bear the name by which the next start knows it.
    std::error_code failed;
    if (size && fs::file_size(whole, failed) != *size)
        return Fail("The file does not have the size that it should have");
    if (!engine::RenameFile(whole, fullPath)) return Fail("The file cannot be written");
    state = State::Succeed;
}

void AssetBundleSmartDownloader::Fail(std::string reason) {
    error = std::move(reason);
    state = State::Error;
}

void AssetBundleSmartDownloader::ResetError() {
    DropTransfer();
    DeleteQuietly(downloadFullPath);
    error.clear();
    state = State::Standby;
}

double AssetBundleSmartDownloader::Progress() const {
    constexpr double notStoredYet = 0.99999;
    return state == State::Succeed    ? 1
           : state == State::Decoding ? notStoredYet
                                      : std::min(ProgressInternal(), notStoredYet);
}

// --- into the file

void AssetBundleSmartDownloaderWebClient::SendInternal(int timeout, const Headers& headers) {
    Headers all = headers;
    all["Content-Type"] = "application/octet-stream";
    AssetBundleSmartDownloaderFileRequest::SendInternal(timeout, all);
}

void AssetBundleSmartDownloaderFileRequest::SendInternal(int timeout, const Headers& headers) {
    bytesReceived = totalBytesToReceive = 0;
    isDone = false;
    request = engine::FileDownload::Start(
        Url(), DownloadFullPath(), {headers.begin(), headers.end()}, timeout,
        [this](std::uint64_t received, std::uint64_t total) {
            bytesReceived = received;
            totalBytesToReceive = total;
        },
        [this](const engine::FileDownload::Result& ended) {
            result = ended;
            isDone = true;
        });
}

bool AssetBundleSmartDownloaderFileRequest::UpdateStateInternal() {
    if (!isDone) return false;
    if (!result.ok) Fail(result.cancelled ? "Cancelled" : result.error);
    return result.ok;
}

double AssetBundleSmartDownloaderFileRequest::ProgressInternal() const {
    const std::uint64_t total = totalBytesToReceive;
    return total == 0 ? 0 : static_cast<double>(bytesReceived) / static_cast<double>(total);
}

// --- through memory

void AssetBundleSmartDownloaderBufferedRequest::SendInternal(int timeout, const Headers& headers) {
    request = std::make_shared<engine::HttpRequest>("GET", Url());
    for (const auto& [name, value] : headers) request->SetHeader(name, value);
    request->SetTimeout(timeout);
    request->Send();
}

bool AssetBundleSmartDownloaderBufferedRequest::UpdateStateInternal() {
    if (!request->IsDone()) return false;
    if (request->IsNetworkError() || request->IsHttpError()) Fail(request->Error());
    else if (!engine::WriteFileWhole(DownloadFullPath(), request->Body())) Fail("The file cannot be written");
    return StateValue() != State::Error;
}

}  // namespace AssetBundles
