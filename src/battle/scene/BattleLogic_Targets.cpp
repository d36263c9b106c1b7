#include "battle/scene/BattleLogic.h"

#include "engine/Unbuilt.h"

std::vector<ActorBase*> BattleLogic::GetInsideTargetRangeActors(ActorBase&, RangeAttackType, RangeTargetActorType,
                                                                std::int32_t, std::int32_t, std::int32_t) {
    engine::Unbuilt();
    return {};
}
ActorBase* BattleLogic::GetSingleTargetActor(ActorBase&, RangeAttackType) {
    engine::Unbuilt();
    return nullptr;
}
ActorBase* BattleLogic::GetSingleTargetActorFromEnemy(ActorBase&, RangeAttackType) {
    engine::Unbuilt();
    return nullptr;
}
void BattleLogic::MakeCollisionStartAndEndPosition(CollisionType, Vec3, Vec3&, Vec3, float, std::int32_t, std::int32_t,
                                                   Vec3&, Vec3&) {
    engine::Unbuilt();
}
bool BattleLogic::IsHitTargetActor(CollisionType, Vec3, Vec3, float, const ActorBase&, bool) {
    engine::Unbuilt();
    return false;
}
void BattleLogic::SetAttackNoWeaponCenterAndDirection(const timeline::AttackNoWeaponEvent&, const ActorBase&,
                                                      const engine::SceneObject*, Vec3&, Vec3&) {
    engine::Unbuilt();
}
void BattleLogic::AttackNoWeaponCollision(const timeline::AttackNoWeaponEvent&, ActorBase&,
                                          const engine::SceneObject*) {
    engine::Unbuilt();
}
