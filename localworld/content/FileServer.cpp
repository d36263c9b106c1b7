#include "localworld/content/FileServer.h"

#include <httplib.h>

#include <algorithm>
#include <utility>

namespace localworld {

std::string Bind(httplib::Server& server, int port) {
    // The library's own choice would let two servers share a port.
    server.set_socket_options([](int socket) {
        const int on = 1;
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    });
    if (port == 0 || !server.bind_to_port("127.0.0.1", port)) port = server.bind_to_any_port("127.0.0.1");
    return "http://127.0.0.1:" + std::to_string(port);
}

FileServer::FileServer(Find find, int port) : find(std::move(find)), server(std::make_unique<httplib::Server>()) {
    server->set_keep_alive_timeout(1);  // it is what stopping may take
    server->set_tcp_nodelay(true);
    server->new_task_queue = [] { return new httplib::ThreadPool(4); };
    server->Get(".*", [this](const httplib::Request& request, httplib::Response& answer) {
        const Body body = Answer(request.path);
        if (!body.bytes) {
            answer.status = 404;
            return;
        }
        if (body.bytes->empty()) return;
        answer.set_content_provider(
            body.bytes->size(), "application/octet-stream",
            [body](std::size_t offset, std::size_t, httplib::DataSink& sink) {
                if (offset >= body.length) return false;
                if (body.pause.count() > 0) std::this_thread::sleep_for(body.pause);
                const std::size_t part =
                    std::min<std::size_t>(body.length - offset, body.pause.count() > 0 ? 4096 : 1 << 20);
                return sink.write(reinterpret_cast<const char*>(body.bytes->data()) + offset, part);
            });
    });
    url = Bind(*server, port);
    thread = std::thread([this] { server->listen_after_bind(); });
    while (!server->is_running()) std::this_thread::yield();
}

FileServer::~FileServer() {
    server->stop();
    thread.join();
}

FileServer::Body FileServer::Answer(const std::string& path) {
    SharedBytes bytes = find(path);
    const std::lock_guard lock(mutex);
    requests.push_back(path);
    Body body{bytes, bytes ? bytes->size() : 0, pause};
    if (!isReachable) return {std::make_shared<Bytes>(1), 0, pause};
    if (!bytes) return body;
    if (const auto cut = std::ranges::find_if(breaks, [&](const auto& entry) { return path.ends_with(entry.first); });
        cut != breaks.end()) {
        body.length = std::min(body.length, cut->second);
        breaks.erase(cut);
    }
    if (const auto damage = std::ranges::find_if(damages, [&](const auto& ending) { return path.ends_with(ending); });
        damage != damages.end() && !bytes->empty()) {
        auto bent = std::make_shared<Bytes>(*bytes);
        (*bent)[bent->size() / 2] ^= 0x55;
        body.bytes = std::move(bent);
        damages.erase(damage);
    }
    return body;
}

void FileServer::BreakOnce(std::string_view ending, std::size_t after) {
    const std::lock_guard lock(mutex);
    breaks[std::string(ending)] = after;
}

void FileServer::DamageOnce(std::string_view ending) {
    const std::lock_guard lock(mutex);
    damages.emplace_back(ending);
}

void FileServer::SetReachable(bool value) {
    const std::lock_guard lock(mutex);
    isReachable = value;
}

void FileServer::SetPause(std::chrono::microseconds value) {
    const std::lock_guard lock(mutex);
    pause = value;
}

std::vector<std::string> FileServer::TakeRequests() {
    const std::lock_guard lock(mutex);
    return std::exchange(requests, {});
}

}  // namespace localworld
