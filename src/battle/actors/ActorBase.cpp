#include "battle/actors/ActorBase.h"

#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/Health.h"
#include "battle/actors/StAilmentController.h"
#include "battle/enemies/HateController.h"
#include "battle/players/ShadowController.h"
#include "battle/scene/BattlePicture.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/HitCollisionController.h"
#include "battle/world/HitEvent.h"
#include "battle/world/HitTimeController.h"
#include "battle/world/MapManager.h"
#include "battle/world/StatusEffectContainer.h"
#include "masterdata/BattleRows.h"
#include "masterdata/TableContainer.h"

namespace {

/// The open world is not divided.
const MapArea* MapAreaOf(const BattleSceneManager& bsm, std::uint8_t areaId) {
    const ::MapManager* map = bsm.MapManager();
    return map && !bsm.IsWorldMode() ? map->GetMapArea(areaId) : nullptr;
}

}  // namespace

ActorBase::ActorActionData::ActorActionData(const engine::List<HitNodeType>& hitNodes,
                                            const engine::List<std::uint32_t>& motions) {
    if (motions.IsAbsent()) return;
    HitNodeCount = static_cast<std::int32_t>(hitNodes.size());
    HitNodeIds.assign(hitNodes.begin(), hitNodes.end());
    MotionIds.assign(motions.begin(), motions.end());
}

ActorBase::ActorBase() = default;
ActorBase::~ActorBase() = default;
void ActorBase::OnGround(engine::PictureArea& area) { BattlePicture::DrawActor(area, *this); }

std::uint32_t ActorBase::GetBulletId() const {
    return OstravinsSharedUtil::CreateBulletId(
        ActorType(), static_cast<std::int32_t>(ActorId()), BulletOptionId(), BulletCount());
}

namespace {

std::string_view BodyLayer(Ostravins::ActorType type) {
    switch (type) {
        case Ostravins::ActorType::Player: return "Player";
        case Ostravins::ActorType::Enemy: return "EnemyZ";
        case Ostravins::ActorType::Building: return "Building";
        case Ostravins::ActorType::SummonMonster: return "SMonster";
        case Ostravins::ActorType::Gimmick: return "Gimmick";
        default: return "Dummy";
    }
}

}  // namespace

void ActorBase::SetBodyLayer(int layer) {
    Object()->SetLayer(layer);
    moveCollider->Object()->SetLayer(layer);
}

void ActorBase::Init(::Ostravins::ActorType actorType, BattleSceneManager& bsm) {
    if (IsInit()) return;
    static_cast<ActorLife&>(*this) = {};
    Ostravins::Master::SystemDefinesMaster defines{};
    if (const auto* tables = bsm.TableContainer().Get()) tables->GetSystemDefines(defines);
    const auto& battle = bsm.BattleDefine();
    const bool isPlayer = actorType == ::Ostravins::ActorType::Player;
    paramContainer = engine::MakeOwn<Ostravins::ActorParamContainer>(
        isPlayer, defines.PassivePerMax, isPlayer ? battle.TwoWeaponReducePercent : 100, 0u);
    SetIsInit(true);
    poolParent = Object()->Parent();
    hitTimeController = engine::MakeOwn<::HitTimeController>();
    hateController = engine::MakeOwn<::HateController>();
    SetActorType(actorType);
    SetBodyLayer(engine::LayerByName(BodyLayer(actorType)));
    moveCollider->isTrigger = false;
    knockbackWeightRatio = battle.KnockbackWeightRatio;
    SetKnockbackMinSpeed(battle.KnockbackMinSpeed);
    SetKnockbackMaxDist(battle.KnockbackMaxActionDist);
    blowWeightRatio = battle.BlowWeightRatio;
    SetBlowMaxDist(battle.BlowMaxActionDist);
    SetMySide(actorType == ::Ostravins::ActorType::Enemy ? 2 : 1);
}

void ActorBase::SetupModel(engine::SceneObject* model, int xSize, int ySize, int zSize) {
    modelRoot = model;
    if (!model) return;
    model->SetParent(Object());
    model->SetLocalScale(Vec3(xSize, ySize, zSize) / 100.0f);
    model->SetLocalPosition({0, 0, 0});
    model->SetLocalRotation(engine::NoRotation);
}

void ActorBase::Clear() {
    if (engine::SceneObject* model = modelRoot) engine::Destroy(model);
    modelRoot = nullptr;
    if (shadow) shadow->SetEnabled(false);
    static_cast<ActorLife&>(*this) = {};  // parameters, buffs, ailments and hate begin anew with the next one
    if (hitTimeController) hitTimeController->Clear();
}

void ActorBase::SetModelVisible(bool visible) {
    if (modelRoot) modelRoot->SetActive(visible);
}

void ActorBase::UpdateLogic(RoomFrame frame) {
    battleFrame = frame;
    if (!paramContainer) return;
    paramContainer->StatusEffectContainer().UpdateLogic(frame, paramContainer->GetTotalParameter());
    paramContainer->StAilmentController().UpdateLogic(frame, paramContainer->GetTotalParameter());
}

void ActorBase::FixedUpdateLogic() { myRigidBody->SetVelocity(GetBuffedMoveVector()); }

void ActorBase::ForceMoveStop() {
    SetMoveVector({0, 0, 0});
    myRigidBody->SetVelocity({0, 0, 0});
}

void ActorBase::MovePosition(Vec3 position) { myRigidBody->MovePosition(position); }

Ostravins::ActorParameter* ActorBase::ActorParameter() const {
    return paramContainer ? &paramContainer->GetTotalParameter() : nullptr;
}
void ActorBase::SetParamContainer(std::unique_ptr<Ostravins::ActorParamContainer> parameters) {
    paramContainer = engine::Own<Ostravins::ActorParamContainer>(parameters.release(), [](auto* old) { delete old; });
}
void ActorBase::SetActorParameter(const Ostravins::ActorParameter& total) { paramContainer->SetTotalParameter(total); }
::StAilmentController* ActorBase::StAilmentController() const {
    return paramContainer ? &paramContainer->StAilmentController() : nullptr;
}
void ActorBase::SetRand(std::uint32_t seed) { paramContainer->SetRandSeed(seed); }

void ActorBase::SetPosition(engine::SceneObject* parent, Vec3 position) {
    Object()->SetParent(parent);
    Object()->SetLocalPosition(position);
}

ActorBase::Vec3 ActorBase::GetMapAreaLocalPosition(const BattleSceneManager& bsm) const {
    const MapArea* area = MapAreaOf(bsm, AreaId());
    return area ? Position() - area->Object()->Position() : Position();
}

ActorBase::Vec3 ActorBase::GetMapAreaGlobalPosition(const BattleSceneManager& bsm) const {
    const MapArea* area = MapAreaOf(bsm, AreaId());
    return area ? GetMapAreaLocalPosition(bsm) + area->GlobalPosition() : Position();
}

void ActorBase::ReceivedDamage(DamageCommand cmd) {
    if ((IsIgnoreDamage() && !cmd.IsHeal) || !paramContainer) return;
    ActorParameter()->ApplyDamage(cmd.Damage, cmd.RemainHp, cmd.IsHeal, cmd.MinHp);
}

std::int32_t ActorBase::ReceivedDrainHp(DamageCommand cmd) {
    return paramContainer ? Health::Drain(*paramContainer, cmd.Damage * cmd.DrainHpPercent / 100) : 0;
}

std::int32_t ActorBase::ReceivedKillerHp(DamageCommand cmd) {
    return paramContainer ? Health::Drain(*paramContainer, ActorParameter()->MaxHp * cmd.KillDrainHpPercent / 100) : 0;
}

bool ActorBase::CanHit(const HitEventManager_HitEvent& hitEvent) const {
    if (!hitEvent.IsHeal && IsInvincible()) return false;
    return hitTimeController->CanHit(hitEvent.HitId, hitEvent.RiseFrame);
}

void ActorBase::CalcBlowVector(Vec3 hitPosition, float, float speed, int, float startTime, bool isFaint,
                               bool isKnockback) {
    constexpr float duration = 0.5f, gain = 0.2f;
    hitRisePosition = hitPosition;
    moveDist = Position() - hitPosition;
    moveDist.y = 0;
    blowNormal = engine::Normalize(moveDist);
    blowSpeed = static_cast<float>(isKnockback ? KnockbackMaxDist() : BlowMaxDist());
    moveDist = blowNormal * speed;
    actionStartTime = startTime;
    actionTime = duration;
    SetIsFaint(isFaint);
    isTransitionBlowFinish = false;
    transitonBlowFinishTime = duration;
    blowSpeed += static_cast<float>(engine::ToInt(duration / engine::PhysicsStep) - 1) * gain * duration;
}

void ActorBase::CalcKnockBackVector(Vec3 hitPosition, float power, float speed, float startTime, bool isFaint) {
    CalcBlowVector(hitPosition, power, speed, 0, startTime, isFaint, true);
}

ActorBase::Vec3 ActorBase::SeekAppearablePoint(engine::LayerMask collisionLayer) const {
    const Vec3 own = Position();
    const float radius = moveCollider->radius;
    Vec3 candidate = own;
    for (int i = 0; i <= SeekAppearablePointCheckCountMax && !CheckAppearable(candidate, collisionLayer); ++i) {
        const float angle = glm::radians(static_cast<float>(i) * SeekAppearablePointIntervalAngle);
        const float ring = radius * SeekAppearablePointRadiusScale *
                           (static_cast<float>(i) / (360 / SeekAppearablePointIntervalAngle) + 1);
        candidate = {
            own.x + ring * std::cos(angle), radius * SeekAppearablePointPosYScale, own.z + ring * std::sin(angle)};
    }
    return {candidate.x, 0, candidate.z};
}

bool ActorBase::CheckAppearable(Vec3 pos, engine::LayerMask collisionLayer) const {
    const float radius = moveCollider->radius;
    engine::Collider* found = nullptr;
    engine::RayHit ground;
    return engine::Physics::OverlapSphere(pos, radius, collisionLayer, {&found, 1}) == 0 &&
           engine::Physics::Raycast(pos, {0, -1, 0}, 2 * radius, collisionLayer, ground);
}
