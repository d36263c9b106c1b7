#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/Math.h"
#include "gameplay_common/BattleTime.h"

enum class BattleJoinType : int;

namespace Ostravins {

/// The state of a member's actor, as the relay keeps it.
class ActorSocketType {
public:
    static constexpr std::uint8_t EnableActorNr = 1, EnableTargetPosition = 2;

    ActorSocketType() = default;
    /// Throws when the bytes are too few.
    explicit ActorSocketType(std::span<const std::uint8_t> bytes);
    std::vector<std::uint8_t> Serialize() const;

    ::RoomFrame RoomFrame{};
    std::int32_t ActorNr = 0;  // 0: not given
    std::uint8_t ActorState = 0, ActorAnimationNo = 0;
    std::int16_t ActorAnimationFrameNo = 0;
    std::int32_t ArrivalFrame = 0;
    std::int64_t ViewerId = 0;
    engine::Vec3 TargetPosition{}, CurrentPosition{};
    BattleJoinType JoinType{};
};

}  // namespace Ostravins
