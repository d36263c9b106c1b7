#include "home/hall/TownNpc.h"

#include <algorithm>

#include "engine/Camera.h"
#include "engine/PictureArea.h"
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

/// A sturdy figure behind its counter.
void TownNpc::OnPicture(engine::PictureArea& area) {
    const engine::Camera* camera = engine::Camera::Main();
    if (!camera) return;
    const auto at = [&](engine::Vec3 place) { return camera->WorldToScreen(Object()->PointToWorld(place)); };
    const engine::Vec3 feet = at({0, 0, 0}), head = at({0, 1.6f, 0});
    if (head.z <= camera->nearPlane) return;
    constexpr engine::Color apron{0.75f, 0.62f, 0.5f, 1}, skin{0.95f, 0.8f, 0.7f, 1}, cap{0.4f, 0.3f, 0.25f, 1};
    const float height = head.y - feet.y;
    area.Fill({feet.x - height * 0.15f, feet.y, height * 0.3f, height * 0.85f}, apron);
    area.Disc({head.x, head.y + height * 0.04f}, height * 0.12f, cap);
    area.Disc({head.x, head.y}, height * 0.11f, skin);
}
