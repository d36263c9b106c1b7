#include "app/AssetBundleSmartDownloadOperation.h"

#include <algorithm>

#include "app/AssetBundleSmartDownloader.h"
#include "app/AssetBundleVirtualStorage.h"

namespace AssetBundles {

using State = AssetBundleSmartDownloader::State;

AssetBundleSmartDownloadOperation::AssetBundleSmartDownloadOperation(
    StoragePtr virtualStorage, Tavro::Vintage::SimpleThreadPool& threadPool, std::vector<Part> parts, int timeout,
    std::map<std::string, std::string> requestHeaders, bool forceNoCompressed)
    : virtualStorage(std::move(virtualStorage)),
      threadPool(threadPool),
      parts(std::move(parts)),
      sizeBefore{0},
      timeout(timeout),
      requestHeaders(std::move(requestHeaders)),
      forceNoCompressed(forceNoCompressed) {
    for (const Part& part : this->parts) sizeBefore.push_back(sizeBefore.back() + part.FileSize);
}

AssetBundleSmartDownloadOperation::~AssetBundleSmartDownloadOperation() = default;

bool AssetBundleSmartDownloadOperation::Update() {
    if (IsDone()) return false;
    const Part& part = parts[currentIndex];
    // A newer list may have come while the scene that began this is long gone.
    if ((!downloader || downloader->StateValue() == State::Error) &&
        !virtualStorage->IsPlanned(part.Name, part.FullPath))
        return Advance(false);
    if (!downloader) {
        const AssetBundleFileInfo& info = *virtualStorage->GetFileDetail(part.Name)->FileInfo;
        const std::uint32_t compression = forceNoCompressed ? 0 : info.Compression;
        const auto size = virtualStorage->HasVersion() ? std::optional(info.Size) : std::nullopt;
        if (part.Uri.find("file://") != part.Uri.npos)
            downloader = std::make_unique<AssetBundleSmartDownloaderBufferedRequest>(
                threadPool, part.Uri, part.FullPath, compression, size);
        else
            downloader = std::make_unique<AssetBundleSmartDownloaderWebClient>(
                threadPool, part.Uri, part.FullPath, compression, size);
    }
    downloader->UpdateState();
    if (downloader->StateValue() == State::Succeed) return Advance(true);
    if (downloader->StateValue() == State::Standby) downloader->Send(timeout, requestHeaders);
    return true;
}

bool AssetBundleSmartDownloadOperation::Advance(bool isStored) {
    const Part& part = parts[currentIndex++];
    virtualStorage->EndDownload(part.Name, part.FullPath, isStored);
    downloader = nullptr;
    return !IsDone();
}

void AssetBundleSmartDownloadOperation::Dispose() {
    // What it will not bring may be planned again.
    for (; currentIndex < parts.size(); ++currentIndex)
        virtualStorage->EndDownload(parts[currentIndex].Name, parts[currentIndex].FullPath, false);
    downloader = nullptr;
    virtualStorage = nullptr;
}

std::string AssetBundleSmartDownloadOperation::Error() const {
    if (!downloader || downloader->StateValue() != State::Error) return {};
    return downloader->Error().empty() ? "Download Error" : downloader->Error();
}

void AssetBundleSmartDownloadOperation::ResetErrorAndRetry() {
    if (!downloader || downloader->StateValue() != State::Error) return;
    downloader->ResetError();
    downloader->Send(timeout, requestHeaders);
}

AssetBundleSmartDownloadOperation::DownloadStatus AssetBundleSmartDownloadOperation::GetDownloadStatus() const {
    DownloadStatus status{.TotalSize = sizeBefore.back(),
                          .DownloadedSize = sizeBefore[currentIndex],
                          .NumberOfFiles = static_cast<int>(parts.size()),
                          .CurrentFileIndex = static_cast<int>(currentIndex)};
    if (parts.empty()) return status;
    status.CurrentFileSize = parts[std::min(currentIndex, parts.size() - 1)].FileSize;
    if (IsDone()) {
        status.CurrentFileDownloadedSize = status.CurrentFileSize;
    } else if (downloader) {
        status.CurrentFileDownloadedSize =
            static_cast<std::uint64_t>(static_cast<double>(status.CurrentFileSize) * downloader->Progress());
        status.DownloadedSize += status.CurrentFileDownloadedSize;
    }
    return status;
}

float AssetBundleSmartDownloadOperation::Progress() const {
    const DownloadStatus status = GetDownloadStatus();
    if (IsDone()) return 1;
    const double progress =
        status.TotalSize != 0 ? static_cast<double>(status.DownloadedSize) / static_cast<double>(status.TotalSize)
                              : static_cast<double>(currentIndex) / static_cast<double>(parts.size());
    return std::min(static_cast<float>(progress), 0.99999f);  // a float rounds what is nearly whole up to 1
}

}  // namespace AssetBundles
