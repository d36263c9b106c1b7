#pragma once

#include <cstdint>

#include "engine/Callback.h"
#include "gameplay_common/ServerCall.h"

/// The player's yes to a friend request right where he reads of it. Whoever wants to look at the other one first turns
/// to "Refuse", which opens his profile.
class FriendAcceptance : public engine::Referable {
public:
    /// Tells what comes of it. Once that was read and the lists are up to date, `done` runs: the other one is a friend
    /// now, or he has thought better of it.
    void Send(std::uint32_t uID, engine::Action done);

private:
    void Tell(const char* text, engine::Action closed) const;

    ServerCall call;
};
