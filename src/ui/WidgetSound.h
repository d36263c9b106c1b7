#pragma once

#include "gameplay_common/GameSound.h"

namespace Quon::UI {

constexpr std::uint32_t TapSound = 1100120, BackSound = 1100010;
/// Somebody asks the player something, or all are called.
constexpr std::uint32_t CallSound = 1101010;

/// What a control sounds like. 0 is silent, and so is everything while the scene has no such player.
inline void PlayWidgetSound(std::uint32_t id,
                            Ostravins::GameSound::PlayerType type = Ostravins::GameSound::PlayerType::Common) {
    if (id == 0) return;
    if (auto* player = Ostravins::GameSound::FindSoundPlayer(type)) player->Request(id, 0);
}

}  // namespace Quon::UI
