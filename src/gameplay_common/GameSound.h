#pragma once

#include <cstdint>
#include <memory>

namespace Ostravins {

/// Plays the rows of a sound sheet by their numbers.
class GameSoundPlayer {
public:
    /// The voice's number, 0 if nothing plays. `thisId` tags whom it is for.
    std::uint32_t Request(std::uint32_t reqNo, std::uint32_t thisId = 0);
};

/// The game's sound players, one a type.
class GameSound {
public:
    enum class PlayerType : std::uint32_t { Bgm, Common, Voice, Battle, Enemy, Home, Ambient, BuildinBgm, BuildinSe };

    /// None when nobody has made it; never makes one.
    static GameSoundPlayer* FindSoundPlayer(PlayerType type);
};

}  // namespace Ostravins
