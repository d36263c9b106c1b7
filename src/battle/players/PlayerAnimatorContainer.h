#pragma once

#include <array>
#include <string>

#include "engine/Assets.h"

namespace Ostravins {
enum class GenderType : int;
}

/// Which set of motions a body has, by what it carries and its gender.
class PlayerAnimatorContainer : public engine::Asset {
public:
    static constexpr std::size_t GenderNum = 2;
    /// Names of controllers, for a man and a woman: { "BodyHomeAnimations": ["HomeMan", "HomeWoman"], ... }
    PlayerAnimatorContainer(std::string name, const std::string& description);

    /// Empty for a motion type that there is none of.
    std::string GetBodyAnimatorController(std::uint32_t motionType, Ostravins::GenderType genderType) const;
    std::string GetHomeBodyAnimatorController(Ostravins::GenderType gendterType) const;

private:
    using ByGender = std::array<std::string, GenderNum>;
    ByGender home;
    std::array<ByGender, 6> body;  // by type of motion
};
