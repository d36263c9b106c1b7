/*
 * Carries out timeline events for an actor on show. UpdateLogic lets TimeLinePlayerBase advance
 * through the events and then closes the action itself, once. Effects played under a handle id can
 * be found again by KickEffect, and collider models are kept by node type until HideCollider takes
 * them away. The model of an attack without a weapon is held apart from these and goes with the
 * end of the action or of the player.
 */
#include "tools/timeline_preview/TimeLinePreviewPlayerBase.h"

#include "battle/actors/AnimationControllerBase.h"
#include "framework/FxParam.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "tools/timeline_preview/TimeLinePreviewManager.h"

TimeLinePreviewPlayerBase::TimeLinePreviewPlayerBase(TimeLinePreviewManager& manager, ActorBase& actor)
    : TimeLinePlayerBase(manager, actor), tlpManager(&manager) {}

// A player may be dropped before its action ends, and then EvtTimeLineFinish has not removed the
// model.
TimeLinePreviewPlayerBase::~TimeLinePreviewPlayerBase() { engine::Destroy(noWeaponAttackCollision.Get()); }

void TimeLinePreviewPlayerBase::UpdateLogic(RoomFrame battleFrame) {
    TimeLinePlayerBase::UpdateLogic(battleFrame);
    // With maxNum at 5, currentIndex has to reach 5. The IsFinished test keeps EvtTimeLineFinish
    // from running again in later frames.
    if (currentIndex < maxNum || IsFinished()) return;
    SetIsFinished(true);
    EvtTimeLineFinish();
}

void TimeLinePreviewPlayerBase::EvtTimeLineFinish() {
    engine::Destroy(noWeaponAttackCollision.Get());
    noWeaponAttackCollision = nullptr;
}

// --- moving

void TimeLinePreviewPlayerBase::EvtMoveStart(const TimeLineData& data) {
    // The ratio is in percent: 50 gives a speed of 0.5.
    speed = static_cast<float>(data.MovePlayEvent.Ratio) / 100;
}
void TimeLinePreviewPlayerBase::EvtMoveFinish(const TimeLineData&) {
    speed = 0;
    Move(0);
}
void TimeLinePreviewPlayerBase::EvtCurveMoveStart(const TimeLineData& data, RoomFrame battleFrame) {
    StartCurve(data.CurveMoveEvent, battleFrame);
}
void TimeLinePreviewPlayerBase::EvtCurveMoveFinish(const TimeLineData&) {
    EndCurve();
    Move(0);
}

// --- motions and effects

void TimeLinePreviewPlayerBase::StopMotion(AnimationControllerBase& animation, std::int32_t untilFrame) {
    // untilFrame counts from the start of the action, so it is scaled to the unit of startFrame
    // and added to it. With a factor of 2 and a start at 100, frame 15 becomes 130.
    animation.SetStopFrame(startFrame + OstravinsSharedUtil::TimeLineFpsPerOstravinsFsp * untilFrame, {});
}

std::uint32_t TimeLinePreviewPlayerBase::PlayEffect(Ostravins::GameEffectPlayer* effects,
                                                    timeline::EffectPlayEvent event, std::uint32_t objectId) {
    if (!effects) return 0;
    // event is a copy, so the timeline's own data keeps its setting.
    event.IsWorldSpace = false;  // always at the actor on show
    Quon::FX::FxExpression expression;
    expression.SetPlaySpeed(event.PlaySpeed);
    expression.SetTrigger(event.Trigger);
    const auto [target, position, rotation] = PlaceEffect(event);
    const std::uint32_t handle =
        effects->Play(event.EffectId, objectId, target, position, rotation, event.Scale, event.IsFollowPosition,
                      event.IsFollowRotate, event.IsFollowPositionOffset, &expression);
    // With an id of zero nothing is noted, and KickEffect cannot reach this effect later.
    if (event.HandleId != 0) TrySetEffectHandleId(event.HandleId, handle);
    return handle;
}

void TimeLinePreviewPlayerBase::KickEffect(Ostravins::GameEffectPlayer* effects,
                                           const timeline::EffectKickTriggerEvent& event) {
    std::uint32_t handle = 0;
    if (effects && TryGetEffectHandleId(event.HandleId, handle)) effects->KickTriggerHandleID(handle, event.Trigger);
}

// --- how far attacks reach

bool TimeLinePreviewPlayerBase::IsShowingColliders() const { return tlpManager->IsDrawAttackCollider(); }

void TimeLinePreviewPlayerBase::AddColliderModel(const timeline::AttackStartEvent& event, engine::SceneObject* collider,
                                                 engine::Vec3 center, engine::Quat rotation, bool isCapsule) {
    engine::SceneObject* object = engine::SceneObject::Make("ColliderModel", collider);
    object->SetLocalPosition(center);
    object->SetLocalRotation(rotation);
    object->SetLocalScale({1, 1, 1});
    // Noted under the node type, by which ShowCollider avoids a second model and HideCollider
    // finds this one.
    collisionObjDict[event.NodeType] = object;
    auto* model = object->Add<TimeLinePreviewColliderModel>();
    const auto radius = static_cast<float>(event.CollisionWidth);
    if (isCapsule)
        model->CreateCapsule(radius, static_cast<float>(event.CollisionHeight),
                             TimeLinePreviewColliderModel::CapsulePivot::Center, colliderColor);
    else model->CreateSphere(radius, colliderColor);
}

void TimeLinePreviewPlayerBase::HideCollider(HitNodeType node) {
    // For a node without a model the lookup makes an empty entry, which the next line removes
    // again.
    engine::Destroy(collisionObjDict[node].Get());
    collisionObjDict.erase(node);
}

/// Shown from the moment in which it strikes to the end of the action.
void TimeLinePreviewPlayerBase::EvtAttackNoWeapon(const TimeLineData& data) {
    const auto& attack = data.AttackNoWeaponEvent;
    if (IsShowingColliders())
        TimeLinePreviewColliderModel::CreateNoWeaponCollision(
            noWeaponAttackCollision, *actor, attack.IsUseMuzzle ? GetMuzzleTransform(attack.MuzzleType) : nullptr,
            attack, colliderColor);
}
