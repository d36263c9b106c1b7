#pragma once

#include <memory>
#include <string>
#include <vector>

namespace localworld {
class RelayServer;
}
namespace Ostravins {
class ElementSocketType;
}

/// A message with all its numbers but 0, and with whom it is from or for.
std::string TellWhole(const Ostravins::ElementSocketType& message);

/// What the members of a room and the room itself say to each other, as the relay hears it: a line for each thing that
/// was said and for whom, "1 > 1 2: ActorStartAvoid TargetPosition (3, 0, 5)". The room is 0. Left out is what only
/// depends on time and chance, and what is 0.
class RoomTalk {
public:
    explicit RoomTalk(localworld::RelayServer& relay);
    ~RoomTalk();
    RoomTalk(const RoomTalk&) = delete;
    /// Since the last question, each thing once.
    std::vector<std::string> Tell();

private:
    struct Notes;
    localworld::RelayServer& relay;
    std::unique_ptr<Notes> notes;
};
