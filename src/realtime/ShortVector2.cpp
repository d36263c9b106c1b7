#include "realtime/ShortVector2.h"

#include <cmath>

std::int32_t ShortVector2::SqrMagnitude(ShortVector2 a, ShortVector2 b) {
    const std::int32_t dx = a.x - b.x, dz = a.z - b.z;
    return dx * dx + dz * dz;
}

void ShortVector2::Rotate(float angle) {
    const double cos = std::cos(static_cast<double>(angle)), sin = std::sin(static_cast<double>(angle));
    const int oldX = x, oldZ = z;
    x = static_cast<std::int16_t>(engine::ToInt(oldX * cos - oldZ * sin));
    z = static_cast<std::int16_t>(engine::ToInt(oldX * sin + oldZ * cos));
}
