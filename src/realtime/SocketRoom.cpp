#include "realtime/SocketRoom.h"

#include <algorithm>

#include "engine/Crypto.h"

namespace Ostravins::Relay {

std::int32_t SocketRoom::GridSize() const {
    // Any member can write it, and cells are counted by its half.
    const auto size = FindNumber<std::int32_t>(CustomProperties, "s");
    return size >= 2 ? size : GridSizeDefault;
}

std::uint8_t SocketRoom::GetGroup(std::int32_t x, std::int32_t y) const {
    const std::int32_t half = GridSize() / 2;
    return static_cast<std::uint8_t>(x / half + y / half * 2 + 1);
}

void SocketPlayer::MoveRandom() {
    PosX += static_cast<std::int32_t>(engine::RandomNumber() % 3) - 1;
    PosY += static_cast<std::int32_t>(engine::RandomNumber() % 3) - 1;
    ClampPosition();
}

void SocketPlayer::RandomizePosition() {
    const auto* room = dynamic_cast<SocketRoom*>(Room.Get());
    const auto size = static_cast<std::uint32_t>(room ? room->GridSize() : SocketRoom::GridSizeDefault);
    PosX = static_cast<std::int32_t>(engine::RandomNumber() % size);
    PosY = static_cast<std::int32_t>(engine::RandomNumber() % size);
}

void SocketPlayer::ClampPosition() {
    const auto* room = dynamic_cast<SocketRoom*>(Room.Get());
    if (!room) return;
    PosX = std::clamp(PosX, 0, room->GridSize() - 1);
    PosY = std::clamp(PosY, 0, room->GridSize() - 1);
}

std::uint8_t SocketPlayer::GetGroup() const {
    const auto* room = dynamic_cast<SocketRoom*>(Room.Get());
    return room ? room->GetGroup(PosX, PosY) : 0;
}

}  // namespace Ostravins::Relay
