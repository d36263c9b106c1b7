#include "home/hall/TownNpc.h"

#include <algorithm>

#include "gameplay_common/GameSound.h"

REGISTER_TEMPLATE("TownNpc", TownNpc)

using Ostravins::GameSound;

namespace {
constexpr float FadeOutSeTime = 0.1f;
Ostravins::GameSoundPlayer* SoundPlayer() { return GameSound::FindSoundPlayer(GameSound::PlayerType::Home); }
}  // namespace

void TownNpc::PlayAction(int state) {
    animator->SetInt("state", state);
    animator->SetTrigger("transition");
}

void TownNpc::OnClipEvent(const engine::ClipEvent& event) {
    if (event.name == "OnRequestHomeSE") SetRequestHomeSE(static_cast<std::uint32_t>(event.number), 0);
}

void TownNpc::SetRequestHomeSE(std::uint32_t reqNo, std::uint32_t thisId) {
    auto* player = SoundPlayer();
    if (!player) return;
    player->Request(reqNo, thisId);
    if (const NpcSoundRequest request{reqNo, thisId}; std::ranges::find(sndReqList, request) == sndReqList.end())
        sndReqList.push_back(request);
}

void TownNpc::FadeAllSE() {
    auto* player = SoundPlayer();
    if (!player) return;
    for (const NpcSoundRequest& request : std::exchange(sndReqList, {}))
        player->FadeOut(request.ReqNo, request.ThisId, FadeOutSeTime);
}
