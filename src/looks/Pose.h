#pragma once

#include <string_view>

#include "engine/Math.h"

namespace looks {

using engine::Vec3;

/// What it holds decides how it strikes.
enum class Grip { Empty, Sword, Greatsword, Spear, Axe, Bow, Wand };

/// Where a person's limbs are, in metres from between its feet.
struct Pose {
    Vec3 body{0, 0, 0};  // how far it is moved
    Vec3 lean{0, 0, 0};  // degrees by which it is turned as a whole, about its hips
    Vec3 head{0, 0, 0};  // degrees: nods, turns, tilts
    Vec3 rightHand{0.27f, 0.44f, 0.05f}, leftHand{-0.27f, 0.44f, 0.05f};
    Vec3 rightFoot{0.11f, 0, 0}, leftFoot{-0.11f, 0, 0};
    Vec3 rightHeld{50, 0, 0}, leftHeld{0, 0, 0};  // degrees: at 0 it stands upright, at 90 it points forwards
    float eyes = 1, mouth = 0;                    // 0 shut; -1 frowns, 1 laughs
};

/// Of an animator's state, which has come that far. Unknown states stand; those that loop go round with `time`.
Pose PoseOf(std::uint32_t state, float progress, Grip grip, float time);

}  // namespace looks
