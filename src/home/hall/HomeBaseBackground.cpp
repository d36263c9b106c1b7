#include "home/hall/HomeBaseBackground.h"

#include "engine/Unbuilt.h"
#include "gameplay_common/DemoCamera.h"
#include "home/hall/HomeActorPoint.h"
#include "home/hall/HomeCamera.h"
#include "home/hall/TownNpc.h"

REGISTER_COMPONENT(HomeBaseBackground)

void HomeBaseBackground::SetPlayer(HomeActorPoint* value) { player = value; }

void HomeBaseBackground::InitPlayerAvatar(HomeActorPoint* spot) {
    if (!player) player = spot;
}
void HomeBaseBackground::SetPlayerAvatarActive(bool isActive) {
    if (player) player->Object()->SetActive(isActive);
}
void HomeBaseBackground::SetPlayerAvatarDrag() { engine::Unbuilt(); }
void HomeBaseBackground::SetPlayerAvatar(const PlayerAvatarData&, engine::Action onFinishedCallback) {
    engine::Unbuilt();
    onFinishedCallback();
}
void HomeBaseBackground::SetPlayerAvaterClickCallback(engine::Action) { engine::Unbuilt(); }

void HomeBaseBackground::TownNpcZoomAction(HomeActorPoint* spot, int state) {
    engine::SceneObject* actor = spot->ActorObject();
    if (TownNpc* npc = actor ? actor->Get<TownNpc>() : nullptr) npc->PlayAction(state);
}
void HomeBaseBackground::TownNpcZoomOutIdle(HomeActorPoint* spot) { TownNpcZoomAction(spot, 0); }
