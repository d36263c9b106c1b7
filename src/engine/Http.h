#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

/// One request over HTTP, or of a "file://" address, polled by frame: what comes in the background shows at the next
/// frame. Redirects are not followed, certificates are always checked. Dropping the last holder breaks a transfer off.
class HttpRequest {
public:
    HttpRequest(std::string method, std::string url);
    ~HttpRequest();
    HttpRequest(const HttpRequest&) = delete;

    void SetHeader(std::string_view name, std::string_view value);
    void SetBody(std::vector<std::uint8_t> body);
    /// A longer answer is a network error. 64 MiB unless set.
    void SetSizeLimit(std::uint64_t bytes);
    void SetTimeout(double seconds);  // of real time without a byte; 0: none
    void Send();
    void Abort();

    bool IsDone() const;
    bool IsNetworkError() const;  // no whole answer
    bool IsHttpError() const;     // a status of 400 or above
    int Status() const;           // 0: none came
    std::uint64_t DownloadedBytes() const;
    float Progress() const;
    /// Filled for connection errors, empty for HTTP statuses.
    const std::string& Error() const;
    const std::vector<std::uint8_t>& Body() const;
    std::string_view Text() const;
    std::string Header(std::string_view name) const;
    const std::vector<std::pair<std::string, std::string>>& AllHeaders() const;

private:
    struct Transfer;
    std::shared_ptr<Transfer> transfer;
};
using HttpRequestPtr = std::shared_ptr<HttpRequest>;

/// Downloads into a file in the background. What was written is on disk when the end is told, and gone after a failure.
/// The two callbacks run on the network's thread (those of a near server's file in the frame), and never after the
/// download is dropped.
class FileDownload {
public:
    struct Result { bool ok = false; bool cancelled = false; int status = 0; std::string error; };
    using OnProgress = std::function<void(std::uint64_t received, std::uint64_t total)>;
    using OnEnd = std::function<void(const Result&)>;

    /// `idleSeconds`: given up after that long without a byte; 0: never. Also reads "file://" addresses.
    static std::shared_ptr<FileDownload> Start(std::string url, std::string path,
                                               std::vector<std::pair<std::string, std::string>> headers,
                                               double idleSeconds, OnProgress progress, OnEnd end);
    ~FileDownload();
    FileDownload(const FileDownload&) = delete;
    void Cancel();
    bool IsRunning() const;

private:
    FileDownload() = default;
    struct Transfer;
    std::shared_ptr<Transfer> transfer;
};

}  // namespace engine
