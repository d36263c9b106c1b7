#include "engine/Unbuilt.h"
#include "home/town/SceneHome.h"

void SceneHome::ToQuestLobby(const Quest&, const std::string&, std::uint32_t, bool, const RecruitInfo&, bool) {
    engine::Unbuilt();
}
