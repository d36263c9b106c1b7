#pragma once

#include "realtime/RoomClient.h"

namespace Ostravins::Relay {

/// A room is also a small grid of cells in four interest groups.
class SocketRoom : public Room {
public:
    using Room::Room;
    static constexpr std::int32_t GridSizeDefault = 16;

    std::int32_t GridSize() const;
    std::uint8_t GetGroup(std::int32_t x, std::int32_t y) const;
};

class SocketPlayer : public Player {
public:
    using Player::Player;

    std::int32_t PosX = 0, PosY = 0;
    std::uint8_t VisibleGroup = 0;  // 0: none

    void MoveRandom();
    void RandomizePosition();
    void ClampPosition();
    std::uint8_t GetGroup() const;
};

}  // namespace Ostravins::Relay
