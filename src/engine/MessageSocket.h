#pragma once

#include <chrono>
#include <cstddef>
#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "engine/NearLine.h"

namespace engine {

/// One end of a connection that carries whole messages, over TCP or to a near server. Both ends are polled: only
/// Wait waits.
class MessageSocket {
public:
    static constexpr std::size_t LongestMessage = 1 << 20;
    /// Whoever lets more wait for him is given up.
    static constexpr std::size_t MostUnread = 8 * LongestMessage;

    /// Begins to connect; a name is looked up meanwhile.
    MessageSocket(const std::string& host, int port);
    /// Take over an accepted connection.
    explicit MessageSocket(int descriptor);
    explicit MessageSocket(std::unique_ptr<NearLine> line);
    ~MessageSocket();
    MessageSocket(const MessageSocket&) = delete;

    int Descriptor() const { return descriptor; }
    bool IsConnected() const { return connected; }
    /// The other end is gone, or sent what is no message.
    bool IsBroken() const { return broken; }

    void Send(std::span<const std::uint8_t> message);
    /// Moves bytes in both directions, as far as they go now.
    void Poll();
    /// Until something arrives from the network, at most that long.
    void Wait(std::chrono::milliseconds most) const;
    std::optional<std::vector<std::uint8_t>> Receive();
    /// Breaks it for both ends, as when the line between them is cut.
    void Break();
    /// Of what is sent from here on a near line.
    void SetDelay(const NearLine::Delay& delay) {
        if (line) line->SetDelay(delay);
    }

    /// The clock by which its silence is measured: the machine's, or that of near servers.
    std::chrono::nanoseconds Now() const { return Now(isNear); }
    static std::chrono::nanoseconds Now(bool isNear);

private:
    struct Lookup;
    void Connect(std::uint32_t address);
    void Read();
    void Write();

    std::shared_ptr<Lookup> lookup;
    int descriptor = -1, port = 0;
    bool isNear = false, connected = false, broken = false;
    std::unique_ptr<NearLine> line;
    std::vector<std::uint8_t> incoming, outgoing;
    std::deque<std::vector<std::uint8_t>> messages;
};

/// Listens on a port of this machine: the one that is wished, or a free one. Or only for near clients.
class MessageListener {
public:
    explicit MessageListener(int wished = 0);
    ~MessageListener();
    MessageListener(const MessageListener&) = delete;

    bool IsNear() const { return near != nullptr; }
    int Port() const { return port; }
    int Descriptor() const { return descriptor; }
    /// The next connection; none when nobody waits.
    std::unique_ptr<MessageSocket> Accept();

private:
    std::unique_ptr<NearListener> near;
    int descriptor = -1, port = 0;
};

}  // namespace engine
