#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <vector>

namespace Quon::FX {
class Fx;
}
namespace Quon::Snd {
class Voice;
}

/// Hears each voice once, as it begins.
class Ears {
public:
    std::vector<std::uint32_t> Listen(bool withMusic = false);
    /// What all buttons sound like; witnesses have no word for it.
    static bool IsPress(std::uint32_t sound) { return sound == 1100120 || sound == 1100010; }

private:
    std::set<std::uint32_t> known;  // voices, by their handles
};

/// What the speaker gets of it before the player's own volumes, from 0 to 1.
float LoudnessOf(const Quon::Snd::Voice& voice);

/// Its number and the triggers that it got: "776 1 2".
std::string TellEffect(const Quon::FX::Fx& effect);
