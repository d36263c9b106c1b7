#include "engine/MessageSocket.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <netdb.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <stdexcept>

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

MessageSocket::MessageSocket(const std::string& host, int port) {
    addrinfo hints{}, *found = nullptr;
    hints.ai_family = AF_INET;
    hints.ai_socktype = SOCK_STREAM;
    broken = true;
    if (getaddrinfo(host.c_str(), std::to_string(port).c_str(), &hints, &found) != 0) return;
    descriptor = socket(AF_INET, SOCK_STREAM, 0);
    if (descriptor >= 0) {
        MakePollable(descriptor);
        broken = ::connect(descriptor, found->ai_addr, found->ai_addrlen) != 0 && errno != EINPROGRESS;
    }
    freeaddrinfo(found);
}

MessageSocket::MessageSocket(int accepted) : descriptor(accepted), connected(true) { MakePollable(descriptor); }

MessageSocket::~MessageSocket() {
    if (descriptor >= 0) close(descriptor);
}

void MessageSocket::Send(std::span<const std::uint8_t> message) {
    const auto size = static_cast<std::uint32_t>(message.size());
    const auto* head = reinterpret_cast<const std::uint8_t*>(&size);
    outgoing.insert(outgoing.end(), head, head + HeadSize);
    outgoing.insert(outgoing.end(), message.begin(), message.end());
}

void MessageSocket::Poll() {
    if (broken) return;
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
    std::uint8_t buffer[16384];
    for (;;) {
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

MessageListener::MessageListener() {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    descriptor = socket(AF_INET, SOCK_STREAM, 0);
    if (descriptor < 0 || bind(descriptor, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(descriptor, 16) != 0 ||
        getsockname(descriptor, reinterpret_cast<sockaddr*>(&address), &size) != 0)
        throw std::runtime_error("no port to listen on");
    MakePollable(descriptor);
    port = ntohs(address.sin_port);
}

MessageListener::~MessageListener() { close(descriptor); }

int MessageListener::Accept() { return accept(descriptor, nullptr, nullptr); }

}  // namespace engine
