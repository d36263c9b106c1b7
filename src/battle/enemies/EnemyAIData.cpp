#include "battle/enemies/EnemyAIData.h"

#include <algorithm>

#include "battle/enemies/Enemy.h"
#include "battle/scene/BattleSceneManager.h"

namespace Ostravins::AIShared {

void EnemyAIData::Setup(::Enemy* owner, ::BattleSceneManager* hub) {
    enemy = owner;
    bsm = hub;
    ActionType = BehaviorActionType::None;
    targetActor = nullptr;
}

void EnemyAIData::Clear() {
    ActionType = BehaviorActionType::None;
    ActionId = 0;
    SetTargetActor(nullptr);
}

void EnemyAIData::SetTargetActor(::ActorBase* target) {
    targetActor = target;
    TargetActorType = target ? target->ActorType() : Ostravins::ActorType::None;
    TargetActorId = target ? target->ActorId() : 0;
}

void EnemyAIData::SetAction(BehaviorActionType actionType, std::int32_t actionId) {
    ActionType = actionType;
    ActionId = actionType == BehaviorActionType::None ? 0 : actionId;
    if (actionType == BehaviorActionType::None || !enemy || !enemy->HasBuffBreakOperation()) return;
    auto& operations = enemy->BuffBreakOperation();
    const auto waits = std::ranges::find_if(operations, [&](const BreakOperationClass& operation) {
        return operation.Ope == BreakOperation::Actioned && operation.MonitorActionId == actionId;
    });
    if (waits != operations.end()) waits->IsDone = true;
}

void BreakOperationClass::StoreDamage(std::uint32_t dType, std::int32_t damage) {
    const bool isOfKind = Ope == BreakOperation::PhysicDamageStored || Ope == BreakOperation::MagicDamageStored ||
                          Ope == BreakOperation::BressDamageStored;
    if (Ope == BreakOperation::DamageStored || (isOfKind && dType == damageType)) StoredDamage -= damage;
    if (StoredDamage <= 0) IsDone = true;
}

void BossSolaris::Add(::Enemy& enemy) {
    const auto isSame = [&](const engine::Ref<::Enemy>& member) {
        return member && member->ActorId() == enemy.ActorId();
    };
    if (enemy.MasterId() == ID && count < Max && std::ranges::none_of(members, isSame))
        members[static_cast<std::size_t>(count++)] = &enemy;
}

void BossSolaris::Del(::Enemy& enemy) {
    const auto left = std::ranges::remove(members, &enemy, &engine::Ref<::Enemy>::Get);
    if (left.empty()) return;
    std::ranges::fill(left, nullptr);
    --count;
}

void BossSolaris::Update() {
    const State wanted = count == Max ? State::kActive : State::kInactive;
    if (state == wanted) return;
    state = wanted;
    for (const auto& member : members)
        if (member)
            member->SetNextState(
                state == State::kActive ? ::Enemy::State::SolarisPotShield : ::Enemy::State::SolarisPotShieldBreak,
                false);
}

}  // namespace Ostravins::AIShared
