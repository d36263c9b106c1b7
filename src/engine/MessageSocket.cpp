#include "engine/MessageSocket.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <netdb.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <cstring>
#include <stdexcept>
#include <thread>
#include <utility>

namespace engine {

namespace {

constexpr std::size_t HeadSize = 4;  // the length of what follows

void MakePollable(int descriptor) {
    fcntl(descriptor, F_SETFL, fcntl(descriptor, F_GETFL) | O_NONBLOCK);
    fcntl(descriptor, F_SETFD, FD_CLOEXEC);
    const int on = 1;
    setsockopt(descriptor, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
}

bool MustWait() { return errno == EAGAIN || errno == EWOULDBLOCK || errno == EINTR; }

}  // namespace

/// The system's search for a name may take seconds, and can't be called off.
struct MessageSocket::Lookup {
    std::atomic<bool> isDone = false;
    std::uint32_t address = 0;  // 0: there is none

    void Run(const std::string& host) {
        addrinfo hints{}, *found = nullptr;
        hints.ai_family = AF_INET;
        hints.ai_socktype = SOCK_STREAM;
        if (getaddrinfo(host.c_str(), nullptr, &hints, &found) == 0) {
            address = reinterpret_cast<const sockaddr_in*>(found->ai_addr)->sin_addr.s_addr;
            freeaddrinfo(found);
        }
        isDone = true;
    }
};

MessageSocket::MessageSocket(const std::string& host, int port) : port(port), isNear(host == NearHost) {
    if (isNear) {
        line = NearLine::Connect(port);
        connected = line != nullptr;
        return;
    }
    in_addr address{};
    if (inet_pton(AF_INET, host.c_str(), &address) == 1) {
        Connect(address.s_addr);
        return;
    }
    lookup = std::make_shared<Lookup>();
    std::thread([lookup = lookup, host] { lookup->Run(host); }).detach();
}

void MessageSocket::Connect(std::uint32_t address) {
    sockaddr_in to{};
    to.sin_family = AF_INET;
    to.sin_port = htons(static_cast<std::uint16_t>(port));
    to.sin_addr.s_addr = address;
    descriptor = address == 0 ? -1 : socket(AF_INET, SOCK_STREAM, 0);
    if (descriptor >= 0) MakePollable(descriptor);
    broken = descriptor < 0 ||
             (::connect(descriptor, reinterpret_cast<const sockaddr*>(&to), sizeof to) != 0 && errno != EINPROGRESS);
}

MessageSocket::MessageSocket(int accepted) : descriptor(accepted), connected(true) { MakePollable(descriptor); }

MessageSocket::MessageSocket(std::unique_ptr<NearLine> accepted)
    : isNear(true), connected(true), line(std::move(accepted)) {}

std::chrono::nanoseconds MessageSocket::Now(bool isNear) {
    return isNear ? std::chrono::nanoseconds(Neighbour::Now().nanos)
                  : std::chrono::steady_clock::now().time_since_epoch();
}

void MessageSocket::Break() {
    line = nullptr;
    if (descriptor >= 0) shutdown(descriptor, SHUT_RDWR);
    broken = true;
}

MessageSocket::~MessageSocket() {
    if (descriptor >= 0) close(descriptor);
}

void MessageSocket::Send(std::span<const std::uint8_t> message) {
    if (line) line->Send({message.begin(), message.end()});
    if (isNear || broken) return;
    if (outgoing.size() > MostUnread) return Break();
    const auto size = static_cast<std::uint32_t>(message.size());
    const auto* head = reinterpret_cast<const std::uint8_t*>(&size);
    outgoing.insert(outgoing.end(), head, head + HeadSize);
    outgoing.insert(outgoing.end(), message.begin(), message.end());
}

void MessageSocket::Poll() {
    if (isNear) {
        while (auto message = line ? line->Receive() : std::nullopt) messages.push_back(std::move(*message));
        broken = !line || line->IsOver();
        return;
    }
    if (lookup && lookup->isDone) Connect(std::exchange(lookup, nullptr)->address);
    if (broken || lookup) return;
    if (!connected) {
        pollfd state{descriptor, POLLOUT, 0};
        if (poll(&state, 1, 0) <= 0) return;
        int error = 0;
        socklen_t size = sizeof error;
        getsockopt(descriptor, SOL_SOCKET, SO_ERROR, &error, &size);
        if (error != 0) {
            broken = true;
            return;
        }
        connected = true;
    }
    Write();
    Read();
}

void MessageSocket::Wait(std::chrono::milliseconds most) const {
    pollfd state{descriptor, static_cast<short>(connected ? POLLIN : POLLOUT), 0};
    if (!isNear && !broken) poll(&state, 1, static_cast<int>(most.count()));
}

void MessageSocket::Write() {
    std::size_t sent = 0;
    while (sent < outgoing.size()) {
        const ssize_t now = send(descriptor, outgoing.data() + sent, outgoing.size() - sent, MSG_NOSIGNAL);
        if (now < 0) {
            broken = !MustWait();
            break;
        }
        sent += static_cast<std::size_t>(now);
    }
    outgoing.erase(outgoing.begin(), outgoing.begin() + static_cast<std::ptrdiff_t>(sent));
}

void MessageSocket::Read() {
    // Whoever sends without end is not to hold up the others.
    constexpr std::size_t mostAtOnce = LongestMessage / 8;
    std::uint8_t buffer[16384];
    for (std::size_t taken = 0; taken < mostAtOnce; taken += sizeof buffer) {
        const ssize_t now = recv(descriptor, buffer, sizeof buffer, 0);
        if (now <= 0) {
            if (now == 0 || !MustWait()) broken = true;
            break;
        }
        incoming.insert(incoming.end(), buffer, buffer + now);
    }
    std::size_t at = 0;
    while (incoming.size() - at >= HeadSize) {
        std::uint32_t size = 0;
        std::memcpy(&size, incoming.data() + at, HeadSize);
        if (size > LongestMessage) {
            broken = true;
            break;
        }
        if (incoming.size() - at - HeadSize < size) break;
        const auto first = incoming.begin() + static_cast<std::ptrdiff_t>(at + HeadSize);
        messages.emplace_back(first, first + size);
        at += HeadSize + size;
    }
    incoming.erase(incoming.begin(), incoming.begin() + static_cast<std::ptrdiff_t>(at));
}

std::optional<std::vector<std::uint8_t>> MessageSocket::Receive() {
    if (messages.empty()) return std::nullopt;
    auto message = std::move(messages.front());
    messages.pop_front();
    return message;
}

MessageListener::MessageListener(int wished) {
    if (wished == NearPort) {
        near = std::make_unique<NearListener>();
        port = near->Port();
        return;
    }
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    descriptor = socket(AF_INET, SOCK_STREAM, 0);
    const int on = 1;
    setsockopt(descriptor, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    const auto isBoundTo = [&](int port) {
        address.sin_port = htons(static_cast<std::uint16_t>(port));
        return bind(descriptor, reinterpret_cast<sockaddr*>(&address), size) == 0;
    };
    if (descriptor < 0 || (!isBoundTo(wished) && !isBoundTo(0)) || listen(descriptor, 16) != 0 ||
        getsockname(descriptor, reinterpret_cast<sockaddr*>(&address), &size) != 0)
        throw std::runtime_error("no port to listen on");
    MakePollable(descriptor);
    port = ntohs(address.sin_port);
}

MessageListener::~MessageListener() {
    if (descriptor >= 0) close(descriptor);
}

std::unique_ptr<MessageSocket> MessageListener::Accept() {
    if (near) {
        auto line = near->Accept();
        return line ? std::make_unique<MessageSocket>(std::move(line)) : nullptr;
    }
    const int accepted = accept(descriptor, nullptr, nullptr);
    return accepted >= 0 ? std::make_unique<MessageSocket>(accepted) : nullptr;
}

}  // namespace engine
