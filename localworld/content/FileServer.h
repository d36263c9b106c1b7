#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

namespace httplib {
class Server;
}

namespace localworld {

using Bytes = std::vector<std::uint8_t>;
using SharedBytes = std::shared_ptr<const Bytes>;

/// Binds it to that port of this machine, or to a free one if the port is 0 or taken, and answers its address.
std::string Bind(httplib::Server& server, int port);

/// Serves files over HTTP on a free port of this machine, and has its bad days when it is told to.
class FileServer {
public:
    /// None for a path that there is not. Called on the server's own threads.
    using Find = std::function<SharedBytes(const std::string& path)>;

    /// `port`: the one that it would like.
    explicit FileServer(Find find, int port = 0);
    ~FileServer();
    FileServer(const FileServer&) = delete;
    /// Without a "/" at its end.
    const std::string& Url() const { return url; }

    /// The next answer to a path with that end breaks off after so many bytes.
    void BreakOnce(std::string_view ending, std::size_t after);
    /// One byte of the next answer to such a path is another.
    void DamageOnce(std::string_view ending);
    /// Until it is reachable again, no answer is whole.
    void SetReachable(bool value);
    /// Waits so long before each part of a body.
    void SetPause(std::chrono::microseconds value);
    /// The paths that were asked for since the last call.
    std::vector<std::string> TakeRequests();

private:
    struct Body {
        SharedBytes bytes;
        std::size_t length;
        std::chrono::microseconds pause;
    };
    Body Answer(const std::string& path);

    const Find find;
    std::mutex mutex;
    std::map<std::string, std::size_t> breaks;
    std::vector<std::string> damages, requests;
    std::chrono::microseconds pause{0};
    bool isReachable = true;
    std::unique_ptr<httplib::Server> server;
    std::thread thread;
    std::string url;
};

}  // namespace localworld
