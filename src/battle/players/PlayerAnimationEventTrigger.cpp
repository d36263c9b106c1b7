#include "battle/players/PlayerAnimationEventTrigger.h"

#include "engine/Animation.h"

REGISTER_COMPONENT(PlayerAnimationEventTrigger)

void PlayerAnimationEventTrigger::OnClipEvent(const engine::ClipEvent& event) {
    if (event.name == "OnFootSteps") OnFootSteps();
    else if (event.name == "OnReadyBuildingStart") OnReadyBuildingStart();
    else if (event.name == "OnReadyBuildingFinish") OnReadyBuildingFinish();
    else if (event.name == "OnBuildingThrow") OnBuildingThrow();
    else if (event.name == "OnResetBuilding") OnResetBuilding();
}
