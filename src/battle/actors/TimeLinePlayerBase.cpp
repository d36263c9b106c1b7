#include "battle/actors/TimeLinePlayerBase.h"

#include <algorithm>
#include <utility>

#include "battle/actors/ActorBase.h"
#include "battle/players/NodeData.h"
#include "battle/scene/BattleCameraManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "framework/CRC32.h"
#include "framework/TimeBase.h"
#include "gameplay_common/GameEffectPlayer.h"

namespace {
constexpr std::int32_t RoomFramesOfOne = OstravinsSharedUtil::TimeLineFpsPerOstravinsFsp;
}

TimeLinePlayerBase::TimeLinePlayerBase(BattleSceneManager& bsm, ActorBase& actor) : bsm(&bsm), actor(&actor) {}

void TimeLinePlayerBase::Start(std::shared_ptr<const TimeLineFlowData> flow) {
    Setup(std::move(flow), bsm->ClientRoomFrame());
}

void TimeLinePlayerBase::Setup(std::shared_ptr<const TimeLineFlowData> flow, RoomFrame frame) {
    timeLine = std::move(flow);
    hasBegun = true;
    Init(frame);
}

void TimeLinePlayerBase::Init(RoomFrame frame) {
    startFrame = frame;
    SetIsFinished(false);
    currentIndex = 0;
    maxNum = timeLine ? timeLine->TimeLineDatas.size() : 0;
    Take();
    speed = 0;
    EndCurve();
    trailEffectHandleId = 0;
}

void TimeLinePlayerBase::Take() {
    if (currentIndex >= maxNum) return;
    current = timeLine->TimeLineDatas[currentIndex];
    nextFrame = startFrame + RoomFramesOfOne * current.RaiseFrame;
}

void TimeLinePlayerBase::UpdateLogic(RoomFrame battleFrame) {
    // A loop whose events all lie at its start would never leave this call.
    hasLooped = false;
    while (currentIndex < maxNum && nextFrame <= battleFrame) {
        const bool isLoop = current.EventType == TimeLineEventType::LoopTimeLine;
        if (isLoop && std::exchange(hasLooped, true)) break;
        const TimeLineData data = current;
        hasBegun = false;
        // One that fails has had its turn, too.
        engine::Guard("an event of a timeline", [&] { Dispatch(data, battleFrame); });
        if (hasBegun) break;  // the event has started another one, whose first event comes next
        ++currentIndex;
        Take();
    }
    if (hasSpeedCurve) CurveMove(battleFrame);
    if (speed != 0) Move(speed);
}

bool TimeLinePlayerBase::NextBlow(float& radius, float& left) const {
    constexpr float metre = 100;
    if (IsFinished() || !timeLine) return false;
    for (std::size_t i = currentIndex; i < maxNum; ++i) {
        const TimeLineData& event = timeLine->TimeLineDatas[i];
        if (event.EventType == TimeLineEventType::AttackStart)
            radius = static_cast<float>(event.AttackStartEvent.CollisionWidth) / metre;
        else if (event.EventType == TimeLineEventType::AttackNoWeapon)
            radius = static_cast<float>(event.AttackNoWeaponEvent.CollisionWidth) / metre;
        else continue;
        left = static_cast<float>(event.RaiseFrame) -
               static_cast<float>(bsm->ClientRoomFrame() - startFrame) / static_cast<float>(RoomFramesOfOne);
        return left > 0;
    }
    return false;
}

void TimeLinePlayerBase::Dispatch(const TimeLineData& data, RoomFrame battleFrame) {
    switch (data.EventType) {
#define WITH_DATA(Name, Handler, ...) case TimeLineEventType::Name: return Handler(data);
#define ALONE(Name, Handler) case TimeLineEventType::Name: return Handler();
#define WITH_FRAME(Name, Handler, ...) case TimeLineEventType::Name: return Handler(data, battleFrame);
        TIME_LINE_EVENTS(WITH_DATA, WITH_DATA, ALONE, WITH_FRAME)
#undef WITH_DATA
#undef ALONE
#undef WITH_FRAME
    }
}

void TimeLinePlayerBase::CurveMove(RoomFrame battleFrame) {
    const float elapsed =
        static_cast<float>(battleFrame - curveMoveStartFrame) / static_cast<float>(OstravinsSharedUtil::FramePerSecond);
    Move(speedCurve.Evaluate(elapsed * static_cast<float>(OstravinsSharedUtil::TimeLineFramePerSecond)));
}

void TimeLinePlayerBase::StartCurve(const timeline::CurveMoveEvent& event, RoomFrame battleFrame) {
    const timeline::SerializeKeyframe keys[] = {event.Key1, event.Key2, event.Key3, event.Key4, event.Key5};
    const auto count = static_cast<std::size_t>(std::clamp<std::int32_t>(event.ActiveCount, 0, std::size(keys)));
    std::array<engine::Curve::Key, std::size(keys)> curve;
    std::transform(keys, keys + count, curve.begin(), SerializeKeyframeToKeyframe);
    speedCurve.SetKeys({curve.data(), count});
    hasSpeedCurve = true;
    curveMoveStartFrame = battleFrame;
}

void TimeLinePlayerBase::Reset() {
    if (!timeLine) return;
    const auto flow = timeLine;
    for (std::size_t i = currentIndex; i < flow->TimeLineDatas.size(); ++i)
        if (flow->TimeLineDatas[i].EventType == TimeLineEventType::EffectKickTrigger)
            EvtEffectKickTrigger(flow->TimeLineDatas[i]);
    currentIndex = flow->TimeLineDatas.size() + 1;
}

void TimeLinePlayerBase::EvtSoundPlay(const TimeLineData& data) {
    bsm->PlaySe(data.SePlayEvent.PlayerType, data.SePlayEvent.SeId, actor->AreaId(), 0, actor);
}

void TimeLinePlayerBase::EvtShakeCamera(const TimeLineData& data) {
    const auto& shake = data.ShakeCameraEvent;
    if (auto* cameras = bsm->BattleCameraManager()) cameras->ShakeCamera(shake.Duration, shake.Vec, shake.CameraType);
}

void TimeLinePlayerBase::EvtLoopTimeLine() { Init(bsm->ClientRoomFrame()); }

void TimeLinePlayerBase::EvtTrailFinish() {
    const std::uint32_t handle = std::exchange(trailEffectHandleId, 0);
    if (auto* effects = bsm->EfxPlayerBattle().Get(); effects && handle != 0) effects->StopHandleID(handle);
}

engine::SceneObject* TimeLinePlayerBase::GetMuzzleTransform(std::uint32_t muzzleType) const {
    engine::SceneObject* node = nullptr;
    if (muzzleType == Tavro::NameId("BodyCenter")) node = actor->BodyCenter();
    else if (const NodeData* nodes = actor->NodeData()) node = nodes->GetNode(muzzleType);
    return node ? node : actor->Object();
}

TimeLinePlayerBase::EffectPlace TimeLinePlayerBase::PlaceEffect(const timeline::EffectPlayEvent& evt) const {
    engine::SceneObject* target = evt.IsWorldSpace ? nullptr : GetMuzzleTransform(evt.MuzzleType);
    const auto bound = [&](EffectBindType type) {
        if (type == EffectBindType::TargetNode) return target->Rotation();
        return type == EffectBindType::Self ? actor->Object()->Rotation() : engine::NoRotation;
    };
    engine::Vec3 position = evt.PositionOffset;
    engine::Quat rotation = engine::FromEuler(evt.RotationOffset);
    if (target) {
        if (!evt.IsFollowPositionOffset) position = engine::Rotate(bound(evt.PositionOffsetBindType), position);
        if (!evt.IsFollowPosition) position += target->Position();
        if (!evt.IsFollowRotate) rotation = bound(evt.RotationBindType) * rotation;
    }
    return {target, position, rotation};
}

std::uint32_t TimeLinePlayerBase::EffectPlay(Ostravins::GameEffectPlayer* effectPlayer,
                                             const timeline::EffectPlayEvent& evt) {
    Quon::FX::FxExpression expression;
    expression.SetPlaySpeed(evt.PlaySpeed);
    expression.SetTrigger(evt.Trigger);
    const auto [target, position, rotation] = PlaceEffect(evt);
    static std::uint32_t objectId = 1u << 31;  // each its own, and none of them an actor's
    ++objectId;
    const std::uint32_t handle =
        bsm->PlayEffect(actor, effectPlayer, evt.EffectId, objectId, target, position, rotation, evt.Scale,
                        evt.IsFollowPosition, evt.IsFollowRotate, evt.IsFollowPositionOffset, &expression);
    if (evt.HandleId != 0) TrySetEffectHandleId(evt.HandleId, handle);
    return handle;
}

bool TimeLinePlayerBase::TrySetEffectHandleId(std::uint32_t handleId, std::uint32_t effectHandleId) {
    if (handleId < 1 || handleId > EffectHandlingLimit) return false;
    effectHandleIds[handleId - 1] = effectHandleId;
    return true;
}

bool TimeLinePlayerBase::TryGetEffectHandleId(std::uint32_t handleId, std::uint32_t& effectHandleId) const {
    const bool isSlot = handleId >= 1 && handleId <= EffectHandlingLimit;
    effectHandleId = isSlot ? effectHandleIds[handleId - 1] : 0;
    return isSlot;
}

TimeLinePlayerBase::Keyframe TimeLinePlayerBase::SerializeKeyframeToKeyframe(const timeline::SerializeKeyframe& key) {
    return {{key.time, key.value, key.inTangent, key.outTangent}, key.tangentMode};
}
timeline::SerializeKeyframe TimeLinePlayerBase::KeyframeToSerializeKeyframe(const Keyframe& key) {
    return {key.inTangent, key.outTangent, key.tangentMode, key.time, key.value};
}
