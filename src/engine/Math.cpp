#include "engine/Math.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace engine {

namespace {
constexpr float Degrees = 57.29578f;

template <class V>
V NormalizeAny(V v) {
    const float length = glm::length(v);
    return length > 1e-5f ? v / length : V(0);
}
template <class V>
V LerpAny(V a, V b, float t) {
    return a + (b - a) * Clamp01(t);
}

template <class I, class F>
I Saturate(F value) {
    if (std::isnan(value)) return 0;
    // The largest int is no float: the next one up is, and lies outside.
    if (value >= -static_cast<F>(std::numeric_limits<I>::min())) return std::numeric_limits<I>::max();
    if (value <= static_cast<F>(std::numeric_limits<I>::min())) return std::numeric_limits<I>::min();
    return static_cast<I>(value);
}

float PositiveDegrees(float radians) {
    const float degrees = radians * Degrees;
    // What rounding leaves just below a full turn or zero reads as zero.
    if (degrees < -1e-4f) return degrees + 360;
    return degrees < 0 || degrees >= 360 ? 0 : degrees;
}
}  // namespace

float Length(Vec2 v) { return glm::length(v); }
float Length(Vec3 v) { return glm::length(v); }
Vec3 Normalize(Vec3 v) { return NormalizeAny(v); }
Vec2 Normalize(Vec2 v) { return NormalizeAny(v); }
float Distance(Vec3 a, Vec3 b) { return glm::length(a - b); }
float Dot(Vec3 a, Vec3 b) { return glm::dot(a, b); }
Vec3 Cross(Vec3 a, Vec3 b) { return glm::cross(a, b); }
float Lerp(float a, float b, float t) { return LerpAny(a, b, t); }
Vec2 Lerp(Vec2 a, Vec2 b, float t) { return LerpAny(a, b, t); }
Vec3 Lerp(Vec3 a, Vec3 b, float t) { return LerpAny(a, b, t); }
Vec4 Lerp(Vec4 a, Vec4 b, float t) { return LerpAny(a, b, t); }
Quat Slerp(Quat a, Quat b, float t) { return glm::slerp(a, b, Clamp01(t)); }
Quat SlerpUnclamped(Quat a, Quat b, float t) { return glm::slerp(a, b, t); }

Vec3 Slerp(Vec3 a, Vec3 b, float t) {
    const float way = Clamp01(t), length = Lerp(Length(a), Length(b), way);
    const Vec3 from = Normalize(a), to = Normalize(b);
    if (from == Vec3(0) || to == Vec3(0)) return Lerp(a, b, way);
    return Rotate(Slerp(NoRotation, TurnBetween(from, to), way), from) * length;
}

float Clamp01(float value) { return value > 0 ? std::min(value, 1.0f) : 0; }

Quat AngleAxis(float degrees, Vec3 axis) {
    const Vec3 unit = Normalize(axis);
    return unit == Vec3(0) ? NoRotation : glm::angleAxis(degrees / Degrees, unit);
}

Quat FromEuler(Vec3 degrees) {
    return AngleAxis(degrees.y, Up) * AngleAxis(degrees.x, Right) * AngleAxis(degrees.z, Forward);
}

Vec3 ToEuler(Quat rotation) {
    const Quat q = glm::normalize(rotation);
    const float sinX = 2 * (q.w * q.x - q.y * q.z);
    if (std::abs(sinX) > 0.99999f) {  // looking straight up or down, only the sum of the other two shows
        const float y = 2 * std::atan2(q.y, q.w);
        return {
            PositiveDegrees(std::copysign(90 / Degrees, sinX)), PositiveDegrees(std::remainder(y, 360 / Degrees)), 0};
    }
    return {PositiveDegrees(std::asin(sinX)),
            PositiveDegrees(std::atan2(2 * (q.w * q.y + q.x * q.z), 1 - 2 * (q.x * q.x + q.y * q.y))),
            PositiveDegrees(std::atan2(2 * (q.w * q.z + q.x * q.y), 1 - 2 * (q.x * q.x + q.z * q.z)))};
}

Quat LookRotation(Vec3 forward, Vec3 up) {
    const Vec3 z = Normalize(forward);
    if (z == Vec3(0)) return NoRotation;
    Vec3 x = Normalize(glm::cross(up, z));
    if (x == Vec3(0)) return TurnBetween(Forward, z);  // along `up`
    return glm::normalize(glm::quat_cast(glm::mat3(x, glm::cross(z, x), z)));
}

float Angle(Vec3 a, Vec3 b) {
    const float lengths = std::sqrt(glm::dot(a, a) * glm::dot(b, b));
    return lengths < 1e-15f ? 0 : std::acos(std::clamp(glm::dot(a, b) / lengths, -1.0f, 1.0f)) * Degrees;
}

float Angle(Quat a, Quat b) {
    const float same = std::min(std::abs(glm::dot(glm::normalize(a), glm::normalize(b))), 1.0f);
    return same > 1 - 1e-6f ? 0 : 2 * std::acos(same) * Degrees;  // below, rounding is all there is
}

Quat TurnBetween(Vec3 from, Vec3 to) {
    Vec3 axis = Normalize(glm::cross(Normalize(from), Normalize(to)));
    if (axis == Vec3(0)) {  // along the same line: any axis across it will do
        const Vec3 across = Normalize(glm::cross(from, Up));
        axis = across == Vec3(0) ? Right : Normalize(glm::cross(across, from));
    }
    return AngleAxis(Angle(from, to), axis);
}

void ToAngleAxis(Quat rotation, float& degrees, Vec3& axis) {
    const Quat q = glm::normalize(rotation);
    const Vec3 turned(q.x, q.y, q.z);
    const float sine = glm::length(turned);
    degrees = sine < 1e-5f ? 0 : 2 * std::atan2(sine, q.w) * Degrees;
    axis = sine < 1e-5f ? Right : turned / sine;
}

Vec3 Rotate(Quat rotation, Vec3 v) { return rotation * v; }

std::int32_t ToInt(float value) { return Saturate<std::int32_t>(value); }
std::int32_t ToInt(double value) { return Saturate<std::int32_t>(value); }
std::int64_t ToInt64(double value) { return Saturate<std::int64_t>(value); }
int Around(int place, int count) { return (place % count + count) % count; }

}  // namespace engine
