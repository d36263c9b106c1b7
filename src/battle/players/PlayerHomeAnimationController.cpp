#include "battle/players/PlayerHomeAnimationController.h"

REGISTER_COMPONENT(PlayerHomeAnimationController)

void PlayerHomeAnimationController::PlayActionMotion(std::uint32_t actionId, float) {
    lastActionId = actionId;
    if (!animator) return;
    animator->SetInt(ActionIdKey, static_cast<int>(actionId));
    animator->SetTrigger(ActionKey);
}
