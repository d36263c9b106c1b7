#include "home/clan/HomeClanBackground.h"

#include "engine/Assets.h"
#include "home/hall/HomeActorPoint.h"
#include "home/hall/HomeCamera.h"

REGISTER_COMPONENT(HomeClanBackground)

void HomeClanBackground::CreateNpc(const engine::Template& sister, const engine::Template& clerk) {
    const engine::Template* people[] = {&sister, &clerk};
    for (std::size_t i = 0; i < std::min(npcActorPoints.size(), std::size(people)); ++i) {
        HomeActorPoint* point = npcActorPoints[i];
        if (point->ActorObject()) TownNpcZoomOutIdle(point);
        else point->InstantiateActor(*people[i]);
    }
}

void HomeClanBackground::ZoomSister(engine::Action prevAction, engine::Action afterAction) {
    if (homeCamera)
        homeCamera->ZoomHomeCamera(
            static_cast<int>(ClanCameraApproachIndex::Sister), std::move(prevAction), std::move(afterAction));
}

void HomeClanBackground::SisterAction(int state) {
    TownNpcZoomAction(npcActorPoints[static_cast<std::size_t>(NpcIndex::Sister)], state);
}
