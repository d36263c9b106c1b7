#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "app/AssetBundleLoadOperation.h"

namespace Tavro::Vintage {
class SimpleThreadPool;
}

namespace AssetBundles {

class AssetBundleSmartDownloader;

/// Downloads the files of a plan, one after the other. An error stops it at its file until ResetErrorAndRetry. It goes
/// on in the background when its caller forgets it.
class AssetBundleSmartDownloadOperation final : public AssetBundleLoadOperation {
public:
    struct Part {
        std::string Name, Uri, FullPath;
        std::uint32_t FileSize = 0;
    };
    struct DownloadStatus {
        std::uint64_t TotalSize = 0, DownloadedSize = 0;
        int NumberOfFiles = 0, CurrentFileIndex = 0;
        std::uint64_t CurrentFileSize = 0, CurrentFileDownloadedSize = 0;
    };

    AssetBundleSmartDownloadOperation(StoragePtr virtualStorage, Tavro::Vintage::SimpleThreadPool& threadPool,
                                      std::vector<Part> parts, int timeout,
                                      std::map<std::string, std::string> requestHeaders, bool forceNoCompressed);
    ~AssetBundleSmartDownloadOperation() override;

    bool Update() override;
    bool IsDone() const override { return currentIndex >= parts.size(); }
    /// Below 1 until the last file is stored.
    float Progress() const override;
    void Dispose() override;

    DownloadStatus GetDownloadStatus() const;
    /// Empty while all goes well.
    std::string Error() const;
    void ResetErrorAndRetry();
    const std::vector<Part>& Parts() const { return parts; }

private:
    bool Advance(bool isStored);

    StoragePtr virtualStorage;
    Tavro::Vintage::SimpleThreadPool& threadPool;
    std::vector<Part> parts;
    std::vector<std::uint64_t> sizeBefore;  // of all parts before each, and of all
    int timeout;
    std::map<std::string, std::string> requestHeaders;
    bool forceNoCompressed;
    std::size_t currentIndex = 0;
    std::unique_ptr<AssetBundleSmartDownloader> downloader;
};

}  // namespace AssetBundles
