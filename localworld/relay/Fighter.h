#pragma once

#include "battle/actors/ActorParamContainer.h"
#include "engine/Math.h"
#include "engine/Ref.h"

namespace localworld {

/// Whoever can be hit, with the same numbers that the clients reckon with.
struct Fighter {
    std::uint32_t id = 0;      // with type
    std::uint32_t master = 0;  // its row; none for players
    std::uint16_t level = 1;
    std::uint8_t area = 1;
    bool isFirm = false;  // hits only hurt it
    engine::Vec3 position{};
    engine::Own<Ostravins::ActorParamContainer> numbers;

    Ostravins::ActorParameter& Total() const { return numbers->GetTotalParameter(); }
    std::int32_t Hp() const { return static_cast<std::int32_t>(Total().Hp); }
    bool IsDead() const { return Total().Hp <= 0; }
};

}  // namespace localworld
