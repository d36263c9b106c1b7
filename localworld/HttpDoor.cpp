#include "localworld/HttpDoor.h"

#include <httplib.h>

#include <algorithm>
#include <list>
namespace localworld {

namespace {

constexpr std::chrono::milliseconds nextLook{2};

std::size_t Next(const HttpAnswer& answer, std::size_t gone) {
    const std::size_t left = answer.body->size() - gone;
    const std::size_t next = answer.flow ? answer.flow(gone) : left;
    return next == HttpAnswer::Break ? next : std::min(next, left);
}

}  // namespace

/// Each client asks one thing.
class HttpDoor::Near : public engine::Neighbour {
public:
    explicit Near(const Host& host) : host(host) {}
    int Port() const { return listener.Port(); }
    engine::NearLine::Delay delay;

private:
    struct Client {
        std::unique_ptr<engine::NearLine> line;
        std::optional<engine::NearRequest> request;
        std::optional<HttpAnswer> answer;
        std::size_t gone = 0;
    };

    void Step() override {
        while (auto line = listener.Accept()) clients.push_back({std::move(line), {}, {}});
        for (auto client = clients.begin(); client != clients.end();)
            client = Serve(*client) ? std::next(client) : clients.erase(client);
    }
    /// False when it is done with.
    bool Serve(Client& client) const {
        if (!client.request) {
            const auto message = client.line->Receive();
            if (!message) return !client.line->IsOver();
            client.request = engine::NearRequest::Read(*message);
            if (!client.request) return false;
            client.request->path.resize(std::min(client.request->path.find('?'), client.request->path.size()));
        }
        if (client.line->IsOver()) return false;
        if (!client.answer) {
            client.answer = host(*client.request);
            if (!client.answer) return true;
            if (!client.answer->body) client.answer->body = std::make_shared<Bytes>();
            client.line->SetDelay(delay);
            client.line->Send(engine::NearAnswer{client.answer->status, client.answer->body->size()}.Pack());
        }
        const Bytes& body = *client.answer->body;
        while (client.gone < body.size()) {
            const std::size_t next = Next(*client.answer, client.gone);
            if (next == HttpAnswer::Break) return false;
            if (next == HttpAnswer::None) return true;
            const auto from = body.begin() + static_cast<std::ptrdiff_t>(client.gone);
            client.line->Send({from, from + static_cast<std::ptrdiff_t>(next)});
            client.gone += next;
        }
        return false;
    }

    const Host& host;
    engine::NearListener listener;
    std::list<Client> clients;
};

HttpDoor::HttpDoor(Host asked, int port, bool keepsConnections) : host(std::move(asked)) {
    if (port == engine::NearPort) {
        near = engine::MakeOwn<Near>(host);
        url = "http://" + std::string(engine::NearHost) + ":" + std::to_string(near->Port());
    } else {
        Listen(port, keepsConnections);
    }
}

HttpDoor::~HttpDoor() {
    if (!server) return;
    isStopping = true;
    server->stop();
    thread.join();
}

void HttpDoor::SetDelay(engine::NearLine::Delay delay) {
    if (near) near->delay = std::move(delay);
}

std::optional<HttpAnswer> HttpDoor::Await(const engine::NearRequest& request) const {
    std::optional<HttpAnswer> answer;
    while (!isStopping && !(answer = host(request))) std::this_thread::sleep_for(nextLook);
    return answer;
}

void HttpDoor::Listen(int port, bool keepsConnections) {
    server = std::make_unique<httplib::Server>();
    // The library's own choice would let two servers share a port.
    server->set_socket_options([](int socket) {
        const int on = 1;
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    });
    server->set_keep_alive_timeout(1);  // it is what stopping may take
    server->set_read_timeout(1);        // whoever sends half a request holds one of the threads as long
    // One that is kept holds one of the threads.
    if (!keepsConnections) server->set_keep_alive_max_count(1);
    server->set_tcp_nodelay(true);
    server->set_payload_max_length(1 << 20);
    server->new_task_queue = [] { return new httplib::ThreadPool(32); };
    const auto handle = [this](const httplib::Request& request, httplib::Response& response) {
        engine::NearRequest asked{.method = request.method, .path = request.path, .headers = {}, .body = {}};
        asked.headers.assign(request.headers.begin(), request.headers.end());
        asked.body.assign(request.body.begin(), request.body.end());
        const auto answer = Await(asked);
        response.status = answer ? answer->status : 503;
        if (!answer || !answer->body || answer->body->empty()) return;
        const auto send = [this, answer](std::size_t gone, std::size_t, httplib::DataSink& sink) {
            std::size_t next = 0;
            while ((next = Next(*answer, gone)) == HttpAnswer::None) {
                if (isStopping) return false;
                std::this_thread::sleep_for(nextLook);
            }
            return next != HttpAnswer::Break &&
                   sink.write(reinterpret_cast<const char*>(answer->body->data()) + gone, next);
        };
        response.set_content_provider(answer->body->size(), "application/octet-stream", send);
    };
    server->Get(".*", handle);
    server->Post(".*", handle);
    if (port == 0 || !server->bind_to_port("127.0.0.1", port)) {
        server->stop();  // Debian 13's library binds it to no other port before
        port = server->bind_to_any_port("127.0.0.1");
    }
    url = "http://127.0.0.1:" + std::to_string(port);
    thread = std::thread([this] { server->listen_after_bind(); });
    while (!server->is_running()) std::this_thread::yield();
}

int Post(const std::string& url, const std::string& header, const std::string& value, const std::string& body) {
    const std::size_t end = std::min(url.find('/', url.find("//") + 2), url.size());
    const std::string path = end < url.size() ? url.substr(end) : "/";
    const int port = engine::NearPortOf(url);
    if (port == 0) {
        const auto told = httplib::Client(url.substr(0, end)).Post(path, {{header, value}}, body, "application/json");
        return told ? told->status : 0;
    }
    const auto line = engine::NearLine::Connect(port);
    if (!line) return 0;
    line->Send(engine::NearRequest{"POST", path, {{header, value}}, {body.begin(), body.end()}}.Pack());
    for (int i = 0; i < 10 && !line->IsOver(); ++i) {
        engine::Neighbour::StepAll();
        if (const auto message = line->Receive())
            return engine::NearAnswer::Read(*message).value_or(engine::NearAnswer{}).status;
    }
    return 0;
}

}  // namespace localworld
