#pragma once

#include <array>
#include <string>

#include "engine/Assets.h"

namespace Ostravins {
enum class GenderType : int;
}

/// The clips in which a camera films a victory, by what the player carries and his gender.
class ClearCameraAnimContainer : public engine::Asset {
public:
    static constexpr std::size_t GenderNum = 2;
    /// Names of clips: { "swd": ["SwdMan", "SwdWoman"], "ths": [...], ... }
    ClearCameraAnimContainer(std::string name, const std::string& description);
    /// Empty for a motion type that there is none of.
    std::string Get(std::uint32_t motionType, Ostravins::GenderType genderType) const;

private:
    std::array<std::array<std::string, GenderNum>, 7> clips;  // by motion type, from 1 on
};
