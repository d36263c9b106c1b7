#pragma once

#include <array>
#include <memory>

#include "battle/actors/TimeLineData.h"
#include "engine/Curve.h"
#include "engine/Ref.h"
#include "gameplay_common/BattleTime.h"

class ActorBase;
class BattleSceneManager;
namespace Ostravins {
class GameEffectPlayer;
}

/// One handler an event, each empty: the kinds of actors say what theirs do.
class TimeLineHandlers : public engine::Referable {
protected:
#define TAKES_DATA(Name, Handler, ...) virtual void Handler(const TimeLineData&) {}
#define TAKES_NOTHING(Name, Handler) virtual void Handler() {}
#define TAKES_FRAME(Name, Handler, ...) virtual void Handler(const TimeLineData&, RoomFrame) {}
    TIME_LINE_EVENTS(TAKES_DATA, TAKES_DATA, TAKES_NOTHING, TAKES_FRAME)
#undef TAKES_DATA
#undef TAKES_NOTHING
#undef TAKES_FRAME
    virtual void EvtTimeLineFinish() {}  // a preview has come to its end
};

/// Plays one action of an actor by the room's clock: each event goes to its handler when its time has come, and a move
/// that one has started goes on until another one ends it.
class TimeLinePlayerBase : public TimeLineHandlers {
public:
    using EffectBindType = TimeLinePlayerBase_EffectBindType;
    static constexpr std::uint32_t EffectHandlingLimit = 10;

    TimeLinePlayerBase(BattleSceneManager& bsm, ActorBase& actor);

    virtual void Start(std::shared_ptr<const TimeLineFlowData> flow);
    void Setup(std::shared_ptr<const TimeLineFlowData> flow, RoomFrame frame);
    virtual void UpdateLogic(RoomFrame battleFrame);
    /// Ends it now; effects that still wait for a trigger of it get it.
    virtual void Reset();
    PROPERTY(bool, IsFinished, true)
    /// The blow that comes next: what it will reach around the actor, in metres, and in how many sixtieths of a second.
    /// False when this action strikes no more.
    bool NextBlow(float& radius, float& left) const;

    /// The node of a muzzle type; the actor's own where there is none.
    virtual engine::SceneObject* GetMuzzleTransform(std::uint32_t muzzleType) const;
    /// With how its author drew the tangents.
    struct Keyframe : engine::Curve::Key {
        std::int32_t tangentMode = 0;
    };
    static Keyframe SerializeKeyframeToKeyframe(const timeline::SerializeKeyframe& key);
    static timeline::SerializeKeyframe KeyframeToSerializeKeyframe(const Keyframe& key);

protected:
    void EvtSoundPlay(const TimeLineData& data) override;
    void EvtShakeCamera(const TimeLineData& data) override;
    /// From its second event on: the first is not fired again.
    void EvtLoopTimeLine() override;
    virtual void EvtTrailFinish();
    virtual void Move(float moveSpeed) { (void)moveSpeed; }
    virtual std::uint32_t EffectPlay(Ostravins::GameEffectPlayer* effectPlayer, const timeline::EffectPlayEvent& evt);

    struct EffectPlace {
        engine::SceneObject* target;  // none: the place is the world's
        engine::Vec3 position;
        engine::Quat rotation;
    };
    EffectPlace PlaceEffect(const timeline::EffectPlayEvent& evt) const;
    void Init(RoomFrame frame);
    void CurveMove(RoomFrame battleFrame);
    /// What a curve move event stands for, wherever it is handled.
    void StartCurve(const timeline::CurveMoveEvent& event, RoomFrame battleFrame);
    void EndCurve() { hasSpeedCurve = false; }
    // Effects by the slots 1 to 10, under which later events know them.
    bool TrySetEffectHandleId(std::uint32_t handleId, std::uint32_t effectHandleId);
    bool TryGetEffectHandleId(std::uint32_t handleId, std::uint32_t& effectHandleId) const;

    engine::Ref<BattleSceneManager> bsm;
    engine::Ref<ActorBase> actor;
    std::shared_ptr<const TimeLineFlowData> timeLine;
    TimeLineData current;  // the next one to fire
    std::size_t currentIndex = 0, maxNum = 0;
    RoomFrame startFrame{}, nextFrame{INT32_MAX}, curveMoveStartFrame{};
    float speed = 0;
    engine::Curve speedCurve;  // keeps its memory between two moves
    bool hasSpeedCurve = false;
    std::array<std::uint32_t, EffectHandlingLimit> effectHandleIds{};
    std::uint32_t trailEffectHandleId = 0;

private:
    void Dispatch(const TimeLineData& data, RoomFrame battleFrame);
    void Take();
    bool hasLooped = false, hasBegun = false;
};
