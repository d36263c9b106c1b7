#include "battle/enemies/species/Enemy211002000.h"

#include <algorithm>

#include "battle/enemies/EnemyAnimationController.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/enemies/EnemyTimeLinePlayer.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/StatusEffectValue.h"
#include "battle/world/MapManager.h"

REGISTER_COMPONENT(Enemy211002000)

using Ostravins::ActorType;

void Enemy211002000::OnEventStart() {
    timeLineFileName = enemy->GetTimeLineName();
    cutTargetPlayerActorIdList.clear();
}

// --- its energy

void Enemy211002000::StartSpAtkCherging(RoomFrame battleFrame) {
    isSpAtkCharging = true;
    spAtkChargeStartFrame = oldFrame = battleFrame;
    spAtkChargeCurCount = 0;
    spAtkEnergy = receiveDamage = 0;
}

void Enemy211002000::UpdateCharge(RoomFrame battleFrame) {
    const auto elapsed = battleFrame - spAtkChargeStartFrame, before = oldFrame - spAtkChargeStartFrame;
    if (spAtkEnergyUpPerFrame > 0)
        AddEnergy((elapsed / spAtkEnergyUpPerFrame - before / spAtkEnergyUpPerFrame) * spAtkEnergyUpFromFrame);
    for (; !isFinishCharging() && spAtkIgnitionCountFrames[spAtkChargeCurCount] <= elapsed; ++spAtkChargeCurCount)
        EnergyUpFromPlayerNum();
    oldFrame = battleFrame;
}

void Enemy211002000::EnergyUpFromPlayerNum() {
    const auto near = std::ranges::count_if(
        EnemyMisc::GetActivePlayers(Hub()),
        [this](const engine::Ref<Player>& player) { return player && player->AreaId() == enemy->AreaId(); });
    if (near <= spAtkAreaInPlayerValue) AddEnergy(spAtkEnergyUpAreaInPlayer);
}

void Enemy211002000::EnergyDownFromReceiveDamage(std::int32_t damage) {
    receiveDamage += damage;
    if (receiveDamage < spAtkEnergyDownDamageValue) return;
    AddEnergy(-spAtkEnergyDownFromDamege);
    receiveDamage = std::max(0, receiveDamage - spAtkEnergyDownDamageValue);
}

std::int32_t Enemy211002000::GetSpAtkLevel() const {
    const auto level = std::ranges::find_if(spAtkEnergyToLevel, [this](int energy) { return energy >= spAtkEnergy; });
    return static_cast<std::int32_t>(level - spAtkEnergyToLevel.begin()) + 1;
}

void Enemy211002000::OnEventUpdate() {
    EnemyCoprocessor::OnEventUpdate();
    if (isCharging()) UpdateCharge(Hub().ClientRoomFrame());
}

void Enemy211002000::OnEventWince() {
    EnemyCoprocessor::OnEventWince();
    if (isCharging()) AddEnergy(-spAtkEnergyDownFromWince);
}

void Enemy211002000::OnEventDamage(std::int32_t damage, std::int32_t, bool isHeal) {
    if (!isHeal && isCharging()) EnergyDownFromReceiveDamage(damage);
}

void Enemy211002000::OnEventStAilment(const Ostravins::Master::StAilmentMasterData&) {
    if (isCharging()) AddEnergy(-spAtkEnergyDownFromDebuff);
}

void Enemy211002000::OnEventBuff(std::span<BuffController_BuffData> buffs) {
    const auto isDebuff = [](const BuffController_BuffData& buff) {
        return buff.GetEffectType() == StatusEffectValue::EffectType::Debuff;
    };
    if (isCharging() && std::ranges::any_of(buffs, isDebuff)) AddEnergy(-spAtkEnergyDownFromDebuff);
}

std::int32_t Enemy211002000::GetAiConditionValue(std::int32_t conditionId) {
    switch (conditionId) {
        case 1: return isSpAtkCharging;
        case 2: return isFinishCharging();
        case 3: return GetSpAtkLevel();
        default: return 0;
    }
}

// --- its flight

void Enemy211002000::OnTimeLineEvent(std::uint32_t eventId) {
    switch (eventId) {
        case 1: isWaitTimeLine = false; break;
        case 2: StartSpAtkCherging(Hub().ClientRoomFrame()); break;
        case 101: StartSpecialAttack(timeLineFlowIdAttackLv1); break;
        case 102: StartSpecialAttack(timeLineFlowIdAttackLv2); break;
        case 103: StartSpecialAttack(timeLineFlowIdAttackLv3); break;
        default: break;
    }
}

namespace {

constexpr std::int32_t FirstSpecial = 13, LastSpecial = 15;  // action ids
bool IsSpecial(std::int32_t actionId) { return actionId >= FirstSpecial && actionId <= LastSpecial; }

}  // namespace

bool Enemy211002000::OnEnterMainStateAttack() {
    const std::int32_t action = enemy->GetActionId();
    if (!IsSpecial(action)) return EnemyCoprocessor::OnEnterMainStateAttack();
    enemy->SetMoveSpeed(enemy->GetBaseMoveSpeed());
    StartSpecialAttack(timeLineFlowIdAttackLv1 + static_cast<std::uint32_t>(action - FirstSpecial));
    return true;
}

bool Enemy211002000::OnExecuteMainStateAttack() {
    // By now it may know its next action.
    return enemy->Taken().Has({this, &Enemy211002000::SetFlying}) || EnemyCoprocessor::OnExecuteMainStateAttack();
}

void Enemy211002000::StartSpecialAttack(std::uint32_t attackFlowId) {
    spAtkTimeLineFlowId = attackFlowId;
    GoOn(&Enemy211002000::SpecialAttackStateFly);
    isSpAtkCharging = false;
}

void Enemy211002000::GoOn(bool (Enemy211002000::*next)(Signal)) {
    enemy->TransitionSubState(SubStateAttackStandard, {this, next});
}

void Enemy211002000::StartFlow(std::uint32_t flowId) {
    timeLine->Start(Hub().EnemyManager()->GetTimeLineFlowData(timeLineFileName, flowId));
}

bool Enemy211002000::SpecialAttackStateFly(Signal signal) {
    switch (signal) {
        case Signal::Enter:
            isWaitTimeLine = true;
            enemy->Taken().Take({this, &Enemy211002000::SetFlying});
            StartFlow(timeLineFlowIdFly);
            break;
        case Signal::Execute:
            timeLine->UpdateLogic(Hub().ClientRoomFrame());
            if (!isWaitTimeLine) GoOn(&Enemy211002000::SpecialAttackStateFlyMove);
            break;
        case Signal::Exit: break;
    }
    return true;
}

void Enemy211002000::SetFlyMoveParam() {
    constexpr float speed = 10;
    enemy->SetMoveSpeed(speed);
    Play(EnemyAnimationController::AnimatorState::FlyLoop, 1);
    const auto* map = Hub().MapManager().Get();
    const MapArea* area = map ? map->GetMapArea(enemy->AreaId()) : nullptr;
    flyMoveTargetPos = area ? area->GetBossSpawnPosition(0) : enemy->Position();
    enemy->TryStartMovePath({flyMoveTargetPos}, 0, enemy->MoveSpeedBySec(), 0);
}

bool Enemy211002000::SpecialAttackStateFlyMove(Signal signal) {
    constexpr float arrivalRadius = 0.5f;
    switch (signal) {
        case Signal::Enter: SetFlyMoveParam(); break;
        case Signal::Execute:
            if (enemy->TryUpdateFlyMovePath(flyMoveTargetPos, enemy->MoveSpeedBySec(), arrivalRadius) != 0)
                GoOn(&Enemy211002000::SpecialAttackStateAttack);
            break;
        case Signal::Exit: enemy->SetMoveVector({0, 0, 0}); break;
    }
    return true;
}

bool Enemy211002000::SpecialAttackStateAttack(Signal signal) {
    switch (signal) {
        case Signal::Enter:
            isWaitTimeLine = true;
            StartFlow(spAtkTimeLineFlowId);
            break;
        case Signal::Execute:
            timeLine->UpdateLogic(Hub().ClientRoomFrame());
            if (!isWaitTimeLine) GoOn(&Enemy211002000::SpecialAttackStateLand);
            break;
        case Signal::Exit: break;
    }
    return true;
}

bool Enemy211002000::SpecialAttackStateLand(Signal signal) {
    switch (signal) {
        case Signal::Enter: StartFlow(timeLineFlowIdLand); break;
        case Signal::Execute: timeLine->UpdateLogic(Hub().ClientRoomFrame()); break;
        case Signal::Exit: break;
    }
    return true;
}

void Enemy211002000::SetFlying(bool isFlying) {
    if (isFlying) {
        enemy->EnableFlying();
        return CutTargeting();
    }
    timeLine->Reset();
    enemy->DisableFlying();
    enemy->SetMoveSpeed(enemy->GetBaseMoveSpeed());
    RecoveryPlayerTargeting();
}

void Enemy211002000::CutTargeting() {
    cutTargetPlayerActorIdList.clear();
    for (const auto& player : EnemyMisc::GetActivePlayers(Hub())) {
        if (!player || player->LockOnTargetType() != ActorType::Enemy || player->LockOnTargetId() != enemy->ActorId())
            continue;
        player->LockOnTarget(nullptr);
        cutTargetPlayerActorIdList.push_back(player->ActorId());
    }
}

void Enemy211002000::RecoveryPlayerTargeting() {
    for (const std::uint32_t id : cutTargetPlayerActorIdList) {
        Player* player = Hub().PlayerManager()->GetActor(id);
        if (player && player->IsTargetable() && player->AreaId() == enemy->AreaId() && player->LockOnTargetId() == 0 &&
            player->AutoTargetActorId() == 0)
            player->LockOnTarget(enemy);
    }
    cutTargetPlayerActorIdList.clear();
}
