#pragma once

#include <cstdint>

#include "engine/Callback.h"
#include "gameplay_common/ServerCall.h"

/// The player's yes or no to a friend request, right where he reads of it.
class FriendAnswer : public engine::Referable {
public:
    /// Tells what comes of it. Once that was read and the lists are up to date, `done` runs: the other one is a friend
    /// now, or he has thought better of it.
    void Accept(std::uint32_t uID, engine::Action done) { Send(uID, true, std::move(done)); }
    void Refuse(std::uint32_t uID, engine::Action done) { Send(uID, false, std::move(done)); }

private:
    void Send(std::uint32_t uID, bool isYes, engine::Action done);
    void Tell(const char* text, engine::Action closed) const;

    ServerCall call;
};
