#pragma once

#include <cstdint>
#include <memory>

namespace Quon::Serialization {
class Message;
}

namespace Ostravins::WebApi {

/// What the game server has said to one request, out of its envelope and parsed.
struct Reply {
    std::shared_ptr<const Quon::Serialization::Message> Message;
    bool IsTrusted = false;  // enciphered with our key: anything else could come from anybody on the way
    bool HasResult = false;
    std::uint32_t ServerTime = 0;
    double Way = 0;  // seconds that have gone by since it was asked for first

    // --- known once WebApiClient has taken its notices
    bool IsRefused = true;
    bool WasTold = false;  // whether the player has read why: a notice, or an error that leads away
};

}  // namespace Ostravins::WebApi
