#pragma once
// Vectors and rotations in single precision, as every client computes them.

#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

namespace engine {

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Quat = glm::quat;  // w, x, y, z
using Mat4 = glm::mat4;
/// Red, green, blue, alpha from 0 to 1.
using Color = glm::vec4;

inline constexpr Color White{1, 1, 1, 1};
inline constexpr Color Black{0, 0, 0, 1};
inline constexpr Color Clear{0, 0, 0, 0};
inline constexpr Color Grey{0.5f, 0.5f, 0.5f, 1};
inline constexpr Vec3 Up{0, 1, 0}, Right{1, 0, 0}, Forward{0, 0, 1};
inline const Quat NoRotation{1, 0, 0, 0};

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    bool Contains(Vec2 point) const {
        return point.x >= x && point.x < x + width && point.y >= y && point.y < y + height;
    }
    Vec2 Center() const { return {x + width / 2, y + height / 2}; }
    Vec2 Size() const { return {width, height}; }
};

float Length(Vec2 v);
float Length(Vec3 v);
/// Zero for a vector of length 1e-5 or less.
Vec3 Normalize(Vec3 v);
Vec2 Normalize(Vec2 v);
float Distance(Vec3 a, Vec3 b);
float Dot(Vec3 a, Vec3 b);
Vec3 Cross(Vec3 a, Vec3 b);
/// Clamped: t below 0 gives a, above 1 gives b.
float Lerp(float a, float b, float t);
Vec2 Lerp(Vec2 a, Vec2 b, float t);
Vec3 Lerp(Vec3 a, Vec3 b, float t);
Vec4 Lerp(Vec4 a, Vec4 b, float t);
Quat Slerp(Quat a, Quat b, float t);
/// Goes on past both ends.
Quat SlerpUnclamped(Quat a, Quat b, float t);
/// The direction turns evenly, the length blends.
Vec3 Slerp(Vec3 a, Vec3 b, float t);
float Clamp01(float value);
/// Degrees about x, y and z, turned in the order z, x, y, both ways; angles read back lie from 0 up to 360.
Quat FromEuler(Vec3 degrees);
Vec3 ToEuler(Quat rotation);
Quat AngleAxis(float degrees, Vec3 axis);
/// The rotation whose forward axis points along `forward`.
Quat LookRotation(Vec3 forward, Vec3 up = Up);
/// The smaller angle between two directions, 0 to 180 degrees.
float Angle(Vec3 a, Vec3 b);
/// By how many degrees one must turn to become the other, 0 to 180.
float Angle(Quat a, Quat b);
/// The shortest turn from one direction to the other.
Quat TurnBetween(Vec3 from, Vec3 to);
/// The degrees, 0 to 360, and the axis that AngleAxis would need; without a turn the axis points right.
void ToAngleAxis(Quat rotation, float& degrees, Vec3& axis);
Vec3 Rotate(Quat rotation, Vec3 v);

/// A float as an int: cut towards zero, out of range the nearest, 0 for what is no number.
std::int32_t ToInt(float value);
std::int32_t ToInt(double value);
std::int64_t ToInt64(double value);
/// Where one stands on a round of `count` places; 0 comes after the last one, and the last one before 0.
int Around(int place, int count);

}  // namespace engine
