#include "battle/players/PlayerAutoHealController.h"

#include <algorithm>

#include "battle/actors/ActorParameter.h"
#include "battle/actors/StAilmentController.h"

void PlayerAutoHealController::StartHeal(RoomFrame curRoomFrame, std::uint32_t healAmount, std::uint32_t healAddAmount,
                                         std::int32_t interval, bool inBase) {
    SetIsActive(true);
    SetNextHealFrame(curRoomFrame);
    SetCurHealAmount(healAmount);
    SetInBase(inBase);
    this->healAddAmount = healAddAmount, this->interval = interval;
}

void PlayerAutoHealController::UpdateLogic(RoomFrame curRoomFrame, Ostravins::ActorParameter& actorParameter,
                                           const StAilmentController& stAilmentController,
                                           const engine::Callback<void(std::int32_t)>& healCallback) {
    while (IsActive() && NextHealFrame() <= curRoomFrame) {
        const std::int64_t before = actorParameter.Hp;
        // Others hear that a player's rest has ended only after they have seen him fall.
        const bool isIll = before <= 0 || stAilmentController.Curse().IsActive || stAilmentController.Poison().IsActive;
        if (!isIll) actorParameter.Hp = std::min<std::int64_t>(before + CurHealAmount(), actorParameter.MaxHp);
        if (isIll || actorParameter.Hp >= actorParameter.MaxHp) {
            EndHeal();
            const engine::Action callback = EndCallback();
            callback();
        }
        if (isIll) return;
        healCallback(static_cast<std::int32_t>(actorParameter.Hp - before));
        SetCurHealAmount(CurHealAmount() + healAddAmount);
        SetNextHealFrame(NextHealFrame() + interval);
        if (interval < 1) return;  // all of its heals would come at once
    }
}
