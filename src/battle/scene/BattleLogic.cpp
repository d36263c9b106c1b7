#include "battle/scene/BattleLogic.h"

#include "battle/scene/BattleSceneManager.h"
#include "engine/Unbuilt.h"

BattleLogic::BattleLogic(BattleSceneManager& bsm) : bsm(&bsm) {}

void BattleLogic::OnRiseAction(const ActionCommandData&) { engine::Unbuilt(); }
void BattleLogic::GiveDamage(const ActionCommandData&) { engine::Unbuilt(); }
void BattleLogic::HitEvent(const ActionCommandData&) { engine::Unbuilt(); }
void BattleLogic::HateEvent(const ActionCommandData&) { engine::Unbuilt(); }
void BattleLogic::DispDamage(const ActionCommandData&) { engine::Unbuilt(); }
void BattleLogic::DispDamage(BattleUI&, ActorType, std::uint32_t, std::int32_t, std::int32_t, ActorType, Vec3, bool) {
    engine::Unbuilt();
}
void BattleLogic::UpdateHpGauge(BattleUI&, const ActionCommandData&) { engine::Unbuilt(); }
void BattleLogic::UpdateHpGauge(BattleUI&, ActorType, std::uint32_t, std::int64_t, std::int64_t) { engine::Unbuilt(); }
void BattleLogic::DispSlipDamage(ActorBase&, std::int32_t, std::int32_t) { engine::Unbuilt(); }
void BattleLogic::RiseHate(std::uint32_t, ActorBase&, RangeAttackType, RangeTargetActorType, std::int32_t, std::int32_t,
                           std::int32_t) {
    engine::Unbuilt();
}
void BattleLogic::RaiseBuff(const TableContainer&, std::uint32_t, std::uint32_t, ActorBase&, RangeAttackType,
                            RangeTargetActorType, std::int32_t, std::int32_t, std::int32_t, ApplyType, std::int32_t) {
    engine::Unbuilt();
}
void BattleLogic::RaiseHeal(std::uint32_t, std::uint32_t, ActorBase&, RangeAttackType, RangeTargetActorType,
                            std::int32_t, std::int32_t, std::int32_t) {
    engine::Unbuilt();
}
void BattleLogic::RaiseDamage(std::uint32_t, std::uint32_t, ActorBase&, ActorBase&) { engine::Unbuilt(); }
