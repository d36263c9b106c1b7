/*
 * Lets a building live through a chain of states: carried by its owner, put down, then idling and
 * acting until it is dead. The manager calls Setup, SetupModel, ReadyBuilding and
 * SetupBaseStageModel to make one, then Building to give it its place, and StartBuildingAnim to
 * raise it. Each state is a logic method that takes a signal, and EnterState switches between
 * them. The flag isBuildingFinished parts the carried time from the standing one, and the area
 * keeps its own list of the actors it works on.
 */
#pragma once

#include "battle/actors/ActorBase.h"

class BattleBuildingAnimationController;
class BattleBuildingAttackAI;
class BattleBuildingBarrelAnimationAI;
class BattleBuildingRevengeAI;
class BattleBuildingSpawnAI;
class BattleBuildingTimeLinePlayer;
namespace engine {
class Animator;
}
namespace Ostravins {
class GameEffectPlayer;
namespace Master {
struct BuildingMasterData;
struct BuildingTuningData;
}  // namespace Master
}  // namespace Ostravins
namespace timeline {
struct BuildingAreaEffectEvent;
struct BulletFireEvent;
}  // namespace timeline

/// What a player puts up with a skill: it shoots, summons, heals, draws enemies or stands in their way. Its owner's
/// client decides, the others follow.
class BattleBuilding : public ActorBase {
public:
    // A building begins in None, not in Idle, and IsDead is true for Dead alone. Code that wants a
    // standing building must therefore not take "not dead" as enough.
    enum class State : int { Idle, ReadyBuilding, Building, Action, Dead, None };
    enum class BuildingAreaEffect : int { None = 0, Regenerate = 1, Damage = 2, DamageAndPull = 3, BuffOnly = 255 };

    BattleBuilding();
    ~BattleBuilding() override;
    bool IsDead() const override { return CurState() == State::Dead; }
    void Init(::Ostravins::ActorType actorType, BattleSceneManager& hub) override;
    using ActorBase::SetupModel;
    // The using line above keeps the other overloads of the base visible; this override alone
    // would hide them from callers that hold a BattleBuilding.
    void SetupModel(engine::SceneObject* model) override;
    void Clear() override;
    void UpdateLogic(RoomFrame battleFrame) override;
    void ReceivedDamage(DamageCommand cmd) override;
    void ReceiveDestroyCommand(std::uint8_t attribute) override;

    // --- how it comes (BattleBuilding.cpp)
    void Setup(BattleSceneManager& hub, const Ostravins::Master::BuildingMasterData& masterData,
               const Ostravins::Master::BuildingTuningData& tuningData, std::uint32_t actorId, bool isImmediate);
    void SetupBaseStageModel(engine::SceneObject* model);
    void SetBaseStageTransform();
    /// Its owner carries it, unseen at first.
    void ReadyBuilding(::Ostravins::ActorType owenerActorType, std::uint32_t owenerActorId,
                       engine::SceneObject* owenerActorTransform, BattleSceneManager& hub);
    void StartReadyBuildingAnim(engine::SceneObject* holder);
    void StopReadyBuildingAnim();
    // The id comes a second time here. For a skill in use it is the SpawnStartId that Setup got
    // already, but BuildingImmediate gives Setup the spawnStartId and this method the actual id,
    // so the two can differ.
    void Building(std::uint32_t actorId, Vec3 targetPosition, RoomFrame spawnTime, std::uint8_t areaId);
    // Kept apart from Building because the moment differs. The manager starts it at once for a
    // building put up late, or when the owner is gone or not in its Building state; while the
    // owner is in that state, the manager leaves the start to others.
    void StartBuildingAnim();
    // The manager calls this only while IsCarried holds; a finished building stays when its owner
    // cancels.
    void CancelReadyBuilding();

    // --- what it does (BattleBuilding.cpp)
    void OnAction(bool isSend);
    // The target is whatever the hub finds for the type and id in the command, so it can be null.
    void OnActionFromRelayCommand(const command::BuildingActionCommand& actionCommand, ActorBase* targetActor);
    void ToIdle();
    void OnFire(const timeline::BulletFireEvent& bulletEvent);
    void OnStartCoolTime();
    void OnSummon();
    void PlayMotion(std::uint32_t actionId, float crossFadeDuration);
    void AddOnFinishedEffectHandle(std::uint32_t handle);
    void DeadSummonMonaster();
    // Dereferences bsm, so it may be called only once the building has been given its hub.
    BattleSceneManager& Hub() const { return *bsm; }
    /// Its barrel, if it has one, turns towards the target, or back.
    void SetBarrelAttackAnimation(Vec3 target);
    void ResetBarrelAttackAnimation();
    // Both must hold: on a device that does not control the building this stays false even when
    // isEnableAI is set.
    bool IsEnableAI() const { return IsControl() && isEnableAI; }
    virtual void DestroyFromBuildingDestroyer();
    void ExecuteDestroy();
    void SetupPreview(BattleSceneManager& previewMng, engine::SceneObject* model);
    void UpdatePreview(RoomFrame battleFrame);

    // --- its area (BattleBuilding_AreaEffect.cpp)
    void OnSetAreaEffect(Ostravins::GameEffectPlayer* effectPlayer, const timeline::BuildingAreaEffectEvent& eventData);
    /// An actor comes near it, or leaves.
    virtual void StartAreaEffect(BuildingAreaEffect areaEffectType, ActorBase& actor);
    virtual void EndAreaEffect(BuildingAreaEffect areaEffectType, ActorBase& actor);
    bool IsPlayerEffectBuilding() const;

    PROPERTY(std::uint32_t, MasterId, 0)
    PROPERTY(State, CurState, State::None)
    PROPERTY(bool, IsWall, false)
    PROPERTY(bool, IsDecoy, false)
    PROPERTY(std::int32_t, InitialHate, 0)
    PROPERTY(bool, IsLoaded, false)
    PROPERTY(bool, IsControl, false)  // its owner is the player of this device
    PROPERTY(BuildingAreaEffect, AreaEffectType, BuildingAreaEffect::None)
    PROPERTY(std::uint32_t, BuildLv, 0)
    PROPERTY(std::uint32_t, AreaStatusEffectId, 0)
    /// Also while it is being lifted.
    bool IsCarried() const { return IsActive() && !isBuildingFinished; }
    // Narrower than IsCarried, as it looks at the state alone: an active building in state
    // Building that is not finished yet is still carried, but no longer ready.
    bool IsReady() const { return CurState() == State::ReadyBuilding; }

protected:
    engine::Ref<BattleSceneManager> bsm;

private:
    using Signal = Quon::BattleFSM::Signal;
    static constexpr float buildingAnimTime = 0.15f;  // seconds
    struct AffectedActor {
        ::Ostravins::ActorType type;
        std::uint32_t id;
        // Compares type and id together, since an id alone does not tell a player from an enemy:
        // player 3 and enemy 3 are two entries.
        friend bool operator==(const AffectedActor&, const AffectedActor&) = default;
    };

    bool ReadyBuildingLogic(Signal signal);
    bool BuildingLogic(Signal signal);
    // Putting down and acting differ only in the timeline they play; PlayTimeLine does the work
    // for both.
    bool OnPutonLogic(Signal signal) { return PlayTimeLine(signal, putonTimeLineId); }
    bool ActionLogic(Signal signal) { return PlayTimeLine(signal, actionTimeLineId); }
    bool Idle(Signal signal);
    bool DeadLogic(Signal signal);
    bool PlayTimeLine(Signal signal, std::uint32_t timeLineId);
    // Binds the method to this object for the state machine. A new state needs a method of the
    // same form, taking a Signal and returning bool.
    void EnterState(bool (BattleBuilding::*logic)(Signal)) { stateMachine.Transition({this, logic}); }
    void Stand();
    void DrawHate();
    void MakeAI(std::uint8_t type, const Ostravins::Master::BuildingTuningData& tuningData);
    void UpdateAI();
    void SetModelShown(bool isShown);

    // Its area (BattleBuilding_AreaEffect.cpp)
    void ResetArea();
    void LetGoOfWhoLeft();
    void EndArea();
    void PlayAreaEffectEffect(Ostravins::GameEffectPlayer& effectPlayer,
                              const timeline::BuildingAreaEffectEvent& event);
    void StopAreaEffectEffect();
    void SetAreaEffectCollision();
    void ApplyBuff(ActorBase& targetActor, bool isDeny);
    void UpdateAreaAttackLogic();

    engine::Own<BattleBuildingSpawnAI> spawnLogic;
    engine::Own<BattleBuildingAttackAI> attackLogic;
    engine::Own<BattleBuildingRevengeAI> revengeLogic;
    engine::Own<BattleBuildingBarrelAnimationAI> barrelLogic;
    engine::Own<BattleBuildingTimeLinePlayer> timeLine;
    engine::Ref<BattleBuildingAnimationController> animationController;
    engine::Ref<engine::SceneObject> buildingAnimParent, baseStageModel;
    std::uint32_t reserverdActorId = 0, timeLineGroupId = 0;
    // Eight bits each, so a timeline id must lie within 0 to 255; PlayTimeLine takes it widened.
    std::uint8_t putonTimeLineId = 0, actionTimeLineId = 0;
    std::uint16_t interval = 0;
    // As isBuildingFinished starts out false, an active building counts as carried until it is
    // set.
    bool isEnableAI = false, isBuildingFinished = false, isReactionOnDamage = false, isImmediateBuild = false;
    bool isActionDue = false;  // as soon as it stands
    LocalTime prevAnimTime{};
    Vec3 readyScale{1, 1, 1}, jumpStart{0, 0, 0}, jumpScale{1, 1, 1};
    std::vector<std::uint32_t> finishedEffectHandle;

    std::uint8_t areaAttackType = 0;  // 0 works on players, 1 on enemies
    std::uint32_t areaEffectID = 0, areaEffectRangeOrg = 0, damageParamId = 0;
    std::int32_t areaActionSpan = 0, areaActionCnt = 0;  // steps
    float pullPower = 0;
    // Holds identities instead of pointers, so an entry does not keep hold of an actor object that
    // has gone or now serves another.
    std::vector<AffectedActor> insideArea;
};

/// Plays a building's motions.
class BattleBuildingAnimationController : public Tavro::CustomBehaviour {
public:
    void Action(std::uint32_t actionId, float fadeDuration);
    void ToIdle();

private:
    PART(engine::Animator, animator, ".");
};
