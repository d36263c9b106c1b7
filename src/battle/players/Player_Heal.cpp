#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/StAilmentController.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerAutoHealController.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "realtime/ActionHistoryManager.h"
#include "realtime/WorldSyncMessages.h"

namespace {

struct HealPlan {
    std::uint32_t amount = 0, growth = 0;
    std::int32_t wait = 0, interval = 0;
};

/// None when the sheet lacks some of it: then nobody heals at rest.
std::optional<HealPlan> FindPlan(const BattleSceneManager& bsm, bool isBase) {
    const auto values =
        OstravinsBattleUtil::GetAutoHealParams(bsm.BattleDefine(), isBase, BattleDataContainer::battleType);
    if (values.size() < 4) return std::nullopt;
    return HealPlan{values[0], values[1], values[2], values[3]};
}

}  // namespace

void Player::WaitAutoHeal() {
    const auto& parameter = *ActorParameter();
    const ::StAilmentController& ailments = *StAilmentController();
    const std::optional<HealPlan> plan = FindPlan(*bsm, IsBasePoint());
    if (!plan || IsDead() || parameter.Hp >= parameter.MaxHp || autoHealController->IsActive() ||
        ailments.Curse().IsActive || ailments.Poison().IsActive ||
        bsm->CurMainState() != BattleSceneManager::MainState::Main) {
        autoHealReadyFrame = bsm->ClientRoomFrame();
        return;
    }
    const RoomFrame now = bsm->ClientRoomFrame();
    // Who comes back to a fight is on his feet before the room has told him its time.
    autoHealReadyFrame = std::min(autoHealReadyFrame, now);
    if (now - autoHealReadyFrame <= plan->wait) return;
    StartAutoHeal(now, plan->amount, plan->growth, plan->interval, IsBasePoint());
    bsm->ActionHistoryManager()->RegistGoSpecialStateCommand(
        bsm->GameFrame(), bsm->GameTime(), now, ActorSpecialState::PlayerAutoHealStart, engine::Absent,
        {IsBasePoint() ? 1 : 0, 0, 0});
    isRestTold = true;
}

void Player::StartAutoHeal(RoomFrame curRoomFrame, std::uint32_t healAmount, std::uint32_t healAddAmount,
                           std::int32_t interval, bool inBase) {
    autoHealController->StartHeal(curRoomFrame, healAmount, healAddAmount, interval, inBase);
    autoHealEffectHandle = bsm->PlayEffect(this, bsm->EfxPlayerBattle(), AutoHealEffectId, ActorId(), Object(),
                                           {0, 0, 0}, engine::NoRotation, {1, 1, 1}, true, false, false, nullptr);
}

void Player::StartAutoHealFromCommand(const SpecialStateCommand& command) {
    const bool inBase = command.IntParam1 == 1;
    if (const auto plan = FindPlan(*bsm, inBase))
        StartAutoHeal(command.RoomFrame, plan->amount, plan->growth, plan->interval, inBase);
}

void Player::SyncAutoHeal(const Ostravins::WorldSyncPlayerSocketType& command) {
    if (const auto plan = FindPlan(*bsm, command.AutoHealInBase))
        StartAutoHeal(
            command.AutoHealNextFrame, command.AutoHealCurAmount, plan->growth, plan->interval, command.AutoHealInBase);
}

void Player::OnAutoHeal(std::int32_t autoHealAmount) {
    if (autoHealAmount < 1) return;
    constexpr int isHeal = 16;
    const auto& parameter = *ActorParameter();
    bsm->UpdatePlayerHp(ActorId(), parameter.Hp, parameter.MaxHp);
    bsm->BattleUI()->ViewDamage(
        ActorType(), ActorId(), isHeal, autoHealAmount, InfoRoot()->Position(), ActorType(), false);
    if (autoHealEffectHandle != 0) KickAutoHealEffect(AutoHealEffectHealTrigger);
}

void Player::EndAutoHeal(bool isSync) {
    StopAutoHealEffect();
    autoHealController->EndHeal();
    isRestTold = false;
    if (isSync && IsControlPlayer())
        bsm->ActionHistoryManager()->RegistGoSpecialStateCommand(
            bsm->GameFrame(), bsm->GameTime(), bsm->ClientRoomFrame(), ActorSpecialState::PlayerAutoHealEnd,
            engine::Absent, engine::Absent);
}

void Player::StopAutoHealEffect() {
    KickAutoHealEffect(AutoHealEffectEndTrigger);
    autoHealEffectHandle = 0;
}

void Player::KickAutoHealEffect(std::uint32_t trigger) {
    if (auto* effects = bsm->EfxPlayerBattle().Get()) effects->KickTriggerReqNo(AutoHealEffectId, ActorId(), trigger);
}
