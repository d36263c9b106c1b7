#pragma once

#include <cstdint>

#include "engine/Math.h"

/// A place on the ground in whole units, as battle messages carry it.
struct ShortVector2 {
    std::int16_t x = 0;
    std::int16_t z = 0;

    static ShortVector2 FromPosition(engine::Vec3 position) {
        return {
            static_cast<std::int16_t>(engine::ToInt(position.x)), static_cast<std::int16_t>(engine::ToInt(position.z))};
    }
    engine::Vec3 ToPosition() const { return {x, 0, z}; }
    void Set(std::int16_t newX, std::int16_t newZ) { *this = {newX, newZ}; }
    static std::int32_t SqrMagnitude(ShortVector2 a, ShortVector2 b);
    void Rotate(float angle);  // radians
    bool operator==(const ShortVector2&) const = default;
};
