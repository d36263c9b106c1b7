#pragma once

#include <atomic>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <thread>
#include <vector>

#include "engine/Ref.h"
#include "engine/NearLine.h"

namespace httplib {
class Server;
}

namespace localworld {

using Bytes = std::vector<std::uint8_t>;
using SharedBytes = std::shared_ptr<const Bytes>;

struct HttpAnswer {
    /// How many bytes may follow what has gone already.
    using Flow = std::function<std::size_t(std::size_t gone)>;
    static constexpr std::size_t None = 0, Break = SIZE_MAX;

    int status = 200;
    SharedBytes body;
    Flow flow;  // all at once without it
};

/// How a server is reached over HTTP: at a port of this machine, where threads answer, or near, where it steps with the
/// game.
class HttpDoor {
public:
    /// Nothing: not yet, it is asked again. At a port it runs on the door's threads.
    using Host = std::function<std::optional<HttpAnswer>(const engine::NearRequest&)>;

    /// `port`: the one that it would like, or engine::NearPort. `keepsConnections`: for clients that ask many things.
    HttpDoor(Host host, int port, bool keepsConnections);
    ~HttpDoor();
    HttpDoor(const HttpDoor&) = delete;
    /// Without a "/" at its end.
    const std::string& Url() const { return url; }
    /// How long near clients wait for an answer.
    void SetDelay(engine::NearLine::Delay delay);

private:
    class Near;
    void Listen(int port, bool keepsConnections);
    std::optional<HttpAnswer> Await(const engine::NearRequest& request) const;

    const Host host;
    engine::Own<Near> near;
    std::unique_ptr<httplib::Server> server;
    std::atomic<bool> isStopping = false;
    std::thread thread;
    std::string url;
};

/// Asks a server from outside of the game, as another server does: its status, 0 when it wasn't reached.
int Post(const std::string& url, const std::string& header, const std::string& value, const std::string& body);

}  // namespace localworld
