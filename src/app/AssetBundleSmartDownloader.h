#pragma once

#include <atomic>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "engine/Http.h"
#include "framework/SimpleThreadPool.h"

namespace AssetBundles {

/// Brings one file into the store: transfers it under another name into the folder where it will lie, has it decoded
/// where it travels compressed, and gives it its name only when it is whole.
class AssetBundleSmartDownloader {
public:
    enum class State : int { Standby, Downloading, Error, Decoding, Succeed };
    using Headers = std::map<std::string, std::string>;

    /// `size`: that of the stored file, where it is known for certain.
    AssetBundleSmartDownloader(Tavro::Vintage::SimpleThreadPool& threadPool, std::string uri, std::string fullPath,
                               std::uint32_t compression, std::optional<std::uint32_t> size);
    virtual ~AssetBundleSmartDownloader();
    AssetBundleSmartDownloader(const AssetBundleSmartDownloader&) = delete;

    /// `timeout`: seconds without a byte.
    void Send(int timeout, const Headers& headers);
    void UpdateState();
    State StateValue() const { return state; }
    const std::string& Url() const { return uri; }
    /// Empty but in Error.
    const std::string& Error() const { return error; }
    /// After an error: ready to send again.
    void ResetError();
    /// 1 only when the file is stored.
    double Progress() const;

    static bool CheckAndMkDir(const std::string& path);

protected:
    virtual void SendInternal(int timeout, const Headers& headers) = 0;
    /// True once the whole body lies at DownloadFullPath.
    virtual bool UpdateStateInternal() = 0;
    virtual double ProgressInternal() const = 0;
    virtual void DropTransfer() = 0;
    void Fail(std::string reason);
    const std::string& DownloadFullPath() const { return downloadFullPath; }

private:
    struct Decode;
    void Store(const std::string& whole);

    Tavro::Vintage::SimpleThreadPool& threadPool;
    const std::string uri, fullPath;
    const std::uint32_t compression;
    const std::optional<std::uint32_t> size;
    std::string downloadFullPath, error;
    State state = State::Standby;
    std::shared_ptr<Decode> decode;
    std::shared_ptr<const Tavro::Vintage::SimpleThreadPool::Task> decoding;
};

/// Streams into the file in the background.
class AssetBundleSmartDownloaderFileRequest : public AssetBundleSmartDownloader {
public:
    using AssetBundleSmartDownloader::AssetBundleSmartDownloader;
    ~AssetBundleSmartDownloaderFileRequest() override { request = nullptr; }

protected:
    void SendInternal(int timeout, const Headers& headers) override;

private:
    bool UpdateStateInternal() override;
    double ProgressInternal() const override;
    void DropTransfer() override { request = nullptr; }

    // The network's thread writes these; `result` is settled once `isDone` is set.
    std::atomic<std::uint64_t> bytesReceived{0}, totalBytesToReceive{0};
    engine::FileDownload::Result result;
    std::atomic<bool> isDone{false};
    std::shared_ptr<engine::FileDownload> request;
};

/// The same, as the content network expects it.
class AssetBundleSmartDownloaderWebClient final : public AssetBundleSmartDownloaderFileRequest {
public:
    using AssetBundleSmartDownloaderFileRequest::AssetBundleSmartDownloaderFileRequest;

private:
    void SendInternal(int timeout, const Headers& headers) override;
};

/// Takes the whole body into memory first; for files that come with the application.
class AssetBundleSmartDownloaderBufferedRequest final : public AssetBundleSmartDownloader {
public:
    using AssetBundleSmartDownloader::AssetBundleSmartDownloader;

private:
    void SendInternal(int timeout, const Headers& headers) override;
    bool UpdateStateInternal() override;
    double ProgressInternal() const override { return request ? request->Progress() : 0; }
    void DropTransfer() override { request = nullptr; }

    engine::HttpRequestPtr request;
};

}  // namespace AssetBundles
