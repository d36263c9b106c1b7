#pragma once

#include <cstddef>
#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace engine {

/// One end of a connection that carries whole messages over TCP. Nothing in it waits: both ends are polled.
class MessageSocket {
public:
    static constexpr std::size_t LongestMessage = 1 << 20;

    /// Begins to connect; a name is looked up meanwhile.
    MessageSocket(const std::string& host, int port);
    /// Takes over an accepted connection.
    explicit MessageSocket(int descriptor);
    ~MessageSocket();
    MessageSocket(const MessageSocket&) = delete;

    int Descriptor() const { return descriptor; }
    bool IsConnected() const { return connected; }
    /// The other end is gone, or sent what is no message.
    bool IsBroken() const { return broken; }

    void Send(std::span<const std::uint8_t> message);
    /// Moves bytes in both directions, as far as they go now.
    void Poll();
    std::optional<std::vector<std::uint8_t>> Receive();

private:
    struct Lookup;
    void Connect(std::uint32_t address);
    void Read();
    void Write();

    std::shared_ptr<Lookup> lookup;
    int descriptor = -1, port = 0;
    bool connected = false, broken = false;
    std::vector<std::uint8_t> incoming, outgoing;
    std::deque<std::vector<std::uint8_t>> messages;
};

/// Listens on a port of this machine: the one that is wished, or a free one.
class MessageListener {
public:
    explicit MessageListener(int wished = 0);
    ~MessageListener();
    MessageListener(const MessageListener&) = delete;

    int Port() const { return port; }
    int Descriptor() const { return descriptor; }
    /// The descriptor of the next connection, -1 when there is none.
    int Accept();

private:
    int descriptor = -1, port = 0;
};

}  // namespace engine
