#pragma once
// Servers within the game's own program, as tests have them. They step with the game and are reached without a network,
// so that what happens depends on the game's clocks alone. Their addresses are "near:1", "near:2" and so on.

#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/Clock.h"

namespace engine {

inline constexpr std::string_view NearHost = "near";
/// For servers that are asked to listen here instead of at a port of the machine.
inline constexpr int NearPort = -1;
/// Of an address such as "http://near:1/path"; 0 when it isn't near.
int NearPortOf(std::string_view url);

/// Steps at the start of each headless frame, before the clocks move; all in the order in which they were made.
class Neighbour {
public:
    Neighbour();
    virtual ~Neighbour();
    Neighbour(const Neighbour&) = delete;
    /// `span`: none for whoever waits for them while the game stands still. Nobody steps within his own step.
    static void StepAll(Time span = {});
    /// What has passed for them. It goes on when the game starts anew.
    static Time Now();

private:
    virtual void Step() = 0;
    bool isStepping = false;
};

/// One end of a connection, which carries whole messages.
class NearLine {
public:
    using Message = std::vector<std::uint8_t>;
    using Delay = std::function<Time()>;

    /// None when nobody listens there.
    static std::unique_ptr<NearLine> Connect(int port);
    static std::pair<std::unique_ptr<NearLine>, std::unique_ptr<NearLine>> MakePair();
    ~NearLine();
    NearLine(const NearLine&) = delete;

    void Send(Message message);
    /// What has arrived by now.
    std::optional<Message> Receive();
    /// The other end is gone, and all that it had said was received.
    bool IsOver() const;
    /// How long what is sent from here takes; asked for each message. They keep their order.
    void SetDelay(Delay value) { delay = std::move(value); }

private:
    struct Way {
        std::deque<std::pair<Time, Message>> messages;
        bool isClosed = false;
    };
    NearLine() = default;
    std::shared_ptr<Way> in, out;
    Delay delay;
};

class NearListener {
public:
    NearListener();
    ~NearListener();
    NearListener(const NearListener&) = delete;
    int Port() const { return port; }
    /// None when nobody waits.
    std::unique_ptr<NearLine> Accept();

    /// Takes all lines from now on: the servers are in another program. None is refused at once.
    using Exchange = std::function<void(int port, std::unique_ptr<NearLine>)>;
    static void SetExchange(Exchange value);

private:
    friend class NearLine;
    const int port;
    std::deque<std::unique_ptr<NearLine>> waiting;
};

/// A request to a near server, as it travels.
struct NearRequest {
    std::string method, path;
    std::vector<std::pair<std::string, std::string>> headers;
    std::vector<std::uint8_t> body;

    NearLine::Message Pack() const;
    static std::optional<NearRequest> Read(const NearLine::Message& message);
    std::string Header(std::string_view name) const;
};
/// What comes first of its answer; then follows the body, in parts.
struct NearAnswer {
    int status = 0;
    std::uint64_t length = 0;

    NearLine::Message Pack() const;
    static std::optional<NearAnswer> Read(const NearLine::Message& message);
};

}  // namespace engine
