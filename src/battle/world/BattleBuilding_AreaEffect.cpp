#include <algorithm>

#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/TimeLineData.h"
#include "battle/enemies/Enemy.h"
#include "battle/scene/BattleLogic.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/BattleBuilding.h"
#include "battle/world/BuildingBuffController.h"
#include "battle/world/BulletManager.h"
#include "battle/world/HitCollisionController.h"
#include "battle/world/HitEventManager.h"
#include "battle/world/StatusEffectContainer.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "realtime/ActionHistoryManager.h"

using Ostravins::ActorType;

namespace {

constexpr auto AreaNode = HitNodeType::RightHand;
constexpr std::uint8_t OnPlayers = 0, OnEnemies = 1;

}  // namespace

void BattleBuilding::ResetArea() {
    SetAreaEffectType(BuildingAreaEffect::None);
    areaAttackType = OnPlayers;
    areaEffectID = areaEffectRangeOrg = damageParamId = 0;
    areaActionSpan = areaActionCnt = 0;
    pullPower = 0;
    insideArea.clear();
}

void BattleBuilding::OnSetAreaEffect(Ostravins::GameEffectPlayer* effectPlayer,
                                     const timeline::BuildingAreaEffectEvent& eventData) {
    constexpr std::int32_t framesAStep = 5;
    const auto type = static_cast<BuildingAreaEffect>(eventData.EffectType);
    const std::vector<AffectedActor> inside = insideArea;  // they don't come in again for the next effect
    EndArea();
    ResetArea();
    SetAreaEffectType(type);
    if (type == BuildingAreaEffect::None) return;
    areaAttackType = eventData.TargetActorType;
    areaEffectID = eventData.EffectId;
    if (AreaEffectType() != BuildingAreaEffect::BuffOnly) areaActionSpan = areaActionCnt = interval / framesAStep;
    if (AreaEffectType() == BuildingAreaEffect::Damage || AreaEffectType() == BuildingAreaEffect::DamageAndPull)
        damageParamId = eventData.AreaValue;
    if (AreaEffectType() == BuildingAreaEffect::DamageAndPull)
        pullPower = static_cast<float>(eventData.AreaValue2) / 100;
    areaEffectRangeOrg = eventData.AreaSize;
    if (effectPlayer) PlayAreaEffectEffect(*effectPlayer, eventData);
    SetAreaEffectCollision();
    for (const auto& [kind, id] : inside)
        if (ActorBase* actor = bsm->GetActor(kind, id)) StartAreaEffect(type, *actor);
    // Only now it is known as a building that works around itself, and the map marks such ones.
    if (!IsPlayerEffectBuilding()) return;
    bsm->RemoveActorUI(ActorType::Building, ActorId());
    bsm->SetActorUI(*this);
}

void BattleBuilding::PlayAreaEffectEffect(Ostravins::GameEffectPlayer& effectPlayer,
                                          const timeline::BuildingAreaEffectEvent& event) {
    const float scale =
        event.EffectSize != 0 ? static_cast<float>(event.AreaSize) / static_cast<float>(event.EffectSize) : 1;
    Quon::FX::FxExpression trigger;
    trigger.SetTrigger(event.EffectTrigger);
    effectPlayer.Play(areaEffectID, ActorId(), Position(), engine::NoRotation, Vec3(scale),
                      event.EffectTrigger != 0 ? &trigger : nullptr);
}

void BattleBuilding::StopAreaEffectEffect() {
    if (auto* effects = bsm->EfxPlayerBattle().Get()) effects->StopReqNo(areaEffectID, ActorId());
}

void BattleBuilding::SetAreaEffectCollision() {
    auto* hits = HitCollisionController();
    auto* events = bsm->HitEventManager();
    if (!hits || !events) return;
    const float range = static_cast<float>(areaEffectRangeOrg) / 100;
    hits->SetupAttackHitCollision(*this, *events, 0);
    hits->SetAttackCollisionSize(AreaNode, range, range);
    hits->SetAttackCenterPos(AreaNode, {0, 0, 0});
    hits->ActivateAttackHitCollision(AreaNode);
}

bool BattleBuilding::IsPlayerEffectBuilding() const {
    return AreaEffectType() != BuildingAreaEffect::None && areaAttackType == OnPlayers;
}

void BattleBuilding::StartAreaEffect(BuildingAreaEffect areaEffectType, ActorBase& actor) {
    const AffectedActor inside{actor.ActorType(), actor.ActorId()};
    if (std::ranges::find(insideArea, inside) == insideArea.end()) insideArea.push_back(inside);
    if (auto* enemy = areaEffectType == BuildingAreaEffect::DamageAndPull ? dynamic_cast<Enemy*>(&actor) : nullptr)
        enemy->SetPull(Position(), pullPower);
    if (AreaStatusEffectId() != 0) ApplyBuff(actor, false);
}

void BattleBuilding::EndAreaEffect(BuildingAreaEffect areaEffectType, ActorBase& actor) {
    std::erase(insideArea, AffectedActor{actor.ActorType(), actor.ActorId()});
    if (auto* enemy = areaEffectType == BuildingAreaEffect::DamageAndPull ? dynamic_cast<Enemy*>(&actor) : nullptr)
        enemy->FinishPull();
    if (AreaStatusEffectId() != 0) ApplyBuff(actor, true);
}

/// Whoever is thrown out while nothing can touch him leaves without a trace.
void BattleBuilding::LetGoOfWhoLeft() {
    constexpr float body = 1;
    const float range = static_cast<float>(areaEffectRangeOrg) / 100 + body;
    for (std::size_t i = insideArea.size(); i-- > 0;) {
        ActorBase* actor = bsm->GetActor(insideArea[i].type, insideArea[i].id);
        if (actor && engine::Distance(actor->Position(), Position()) > range + actor->DefenseHitSize())
            EndAreaEffect(AreaEffectType(), *actor);
    }
}

/// All who are still inside are let go, however large the area is.
void BattleBuilding::EndArea() {
    if (AreaEffectType() == BuildingAreaEffect::None) return;
    StopAreaEffectEffect();
    if (auto* hits = HitCollisionController()) hits->DeactivateAttackHitCollision(AreaNode);
    for (const AffectedActor& inside : std::vector(insideArea))
        if (ActorBase* actor = bsm->GetActor(inside.type, inside.id)) EndAreaEffect(AreaEffectType(), *actor);
    insideArea.clear();
}

void BattleBuilding::ApplyBuff(ActorBase& targetActor, bool isDeny) {
    const Ostravins::ActorType wanted = areaAttackType == OnPlayers ? ActorType::Player : ActorType::Enemy;
    if (areaAttackType > OnEnemies || targetActor.ActorType() != wanted || !targetActor.ParamContainer()) return;
    bsm->ActionHistoryManager()->RegistBuffCommand(
        bsm->GameFrame(), ActorType::Building, ActorId(), MasterId(), static_cast<std::int32_t>(BuildLv()),
        targetActor.ActorType(), targetActor.ActorId(), StatusEffectContainer_ApplyType::MainBuff, 0, isDeny);
    auto& buffs = targetActor.ParamContainer()->StatusEffectContainer().BuildingBuffController();
    if (isDeny) buffs.RemoveBuff(ActorId());
    else buffs.ApplyBuff(*bsm->TableContainer(), ActorId(), MasterId(), BuildLv());
}

void BattleBuilding::UpdateAreaAttackLogic() {
    if (areaActionSpan <= 0 || --areaActionCnt > 0) return;
    areaActionCnt = areaActionSpan;
    const auto range = static_cast<std::int32_t>(areaEffectRangeOrg);
    if (AreaEffectType() == BuildingAreaEffect::Regenerate)
        bsm->BattleLogic()->RaiseHeal(
            MasterId(), BuildLv(), *this, RangeAttackType::Circle, RangeTargetActorType::Player, range, range, 0);
    else
        bsm->BulletManager()->CreateAndShot(
            damageParamId, CurrentActionLevel(), damageParamId, this, nullptr, Position(), 0, 0, IsControl());
}
