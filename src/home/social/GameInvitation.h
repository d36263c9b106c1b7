#pragma once

#include <cstdint>
#include <string>

#include "engine/Ref.h"

class SceneHome;

/// A quest room to which a link has called the player, until the town takes him there.
class GameInvitation {
public:
    void Init(bool isInvitation, std::uint32_t roomNumber, const std::string& password) {
        SetIsInvitation(isInvitation);
        SetRoomNumber(roomNumber);
        SetPassword(password);
    }
    /// Takes the player to the room.
    void SetUp(SceneHome* home);
    /// It is over. Unless the player has joined, the town's header and footer come back.
    void NoneInvitation(bool isSuccess);
    PROPERTY(bool, IsInvitation, false)
    PROPERTY(std::uint32_t, RoomNumber, 0)
    PROPERTY(std::string, Password)
};
