#include "gameplay_common/GameSound.h"

#include <map>

namespace Ostravins {

namespace {
std::map<GameSound::PlayerType, std::unique_ptr<GameSoundPlayer>> players;
}

GameSoundPlayer* GameSound::FindSoundPlayer(PlayerType type) {
    const auto found = players.find(type);
    return found == players.end() ? nullptr : found->second.get();
}

}  // namespace Ostravins
