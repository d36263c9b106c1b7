#pragma once

#include <atomic>
#include <chrono>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include "localworld/HttpDoor.h"

namespace localworld {

/// Serves files over HTTP, and has its bad days when it is told to.
class FileServer {
public:
    /// None for a path that there is not. Called on the threads of its door.
    using Find = std::function<SharedBytes(const std::string& path)>;

    /// `port`: the one that it would like.
    explicit FileServer(Find find, int port = 0)
        : find(std::move(find)), door([this](const auto& request) { return Answer(request.path); }, port, true) {}
    /// Without a "/" at its end.
    const std::string& Url() const { return door.Url(); }

    /// The next answer to a path with that end breaks off after so many bytes.
    void BreakOnce(std::string_view ending, std::size_t after);
    /// One byte of the next answer to such a path is another.
    void DamageOnce(std::string_view ending);
    /// Until it is reachable again, no answer is whole.
    void SetReachable(bool value);
    /// Takes every request, and says nothing.
    void SetSilent(bool value) { isSilent = value; }
    /// Waits so long before each part of a body.
    void SetPause(std::chrono::microseconds value);
    /// The paths that were asked for since the last call, up to a thousand.
    std::vector<std::string> TakeRequests();

private:
    HttpAnswer Answer(const std::string& path);

    const Find find;
    std::mutex mutex;
    std::map<std::string, std::size_t> breaks;
    std::vector<std::string> damages, requests;
    std::chrono::microseconds pause{0};
    bool isReachable = true;
    std::atomic<bool> isSilent{false};
    HttpDoor door;  // last: it answers from the others
};

}  // namespace localworld
