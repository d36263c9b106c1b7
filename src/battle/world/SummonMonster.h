/*
 * Declares one summoned monster as an actor whose behaviour is a state machine with member
 * functions as its states. Setup fills it from a spawn command and its master data rows,
 * UpdateLogic then advances it by room frame, and decisions come back to it from its manager
 * through SetAI or DropPlan. CurState is the state that others can read, while subCurState, the
 * planning counters and the time line stay private to the running logic.
 */
#pragma once

#include "battle/actors/ActorBase.h"

class SummonMonsterAnimationController;
class SummonMonsterTimeLinePlayer;
namespace Ostravins::Master {
struct SummonMonsterMasterData;
struct SummonMonsterTuningData;
}  // namespace Ostravins::Master

/// A monster that fights for the players. The client that owns its area decides for it.
class SummonMonster : public ActorBase {
public:
    enum class State : int { Idle, Plan, Spawn, Attack, Dead, Move, PathFinding, None };
    using BehaviorActionType = Ostravins::AIShared::BehaviorActionType;

    SummonMonster();
    // Defined out of line, because timeLine owns a SummonMonsterTimeLinePlayer, which is only
    // declared here.
    ~SummonMonster() override;
    // Depends on the state alone: hit points at zero do not count as dead until CurState has
    // become Dead.
    bool IsDead() const override { return CurState() == State::Dead; }
    void Init(::Ostravins::ActorType actorType, BattleSceneManager& hub) override;
    using ActorBase::SetupModel;
    // Overriding one overload would hide the others of ActorBase; the using declaration above
    // keeps them callable.
    void SetupModel(engine::SceneObject* model) override;
    void UpdateLogic(RoomFrame battleFrame) override;
    void ReceivedDamage(DamageCommand cmd) override;
    void ReceiveDestroyCommand(std::uint8_t attribute) override;

    void Setup(BattleSceneManager& hub, const command::SpawnActorCommand& spawnData, Vec3 initEuler, bool isUseAI,
               bool isOutSide, const Ostravins::Master::SummonMonsterMasterData& masterData,
               const Ostravins::Master::SummonMonsterTuningData& tuningData, ::Ostravins::ActorType owenerActorType,
               std::uint32_t owenerActorId, std::uint8_t areaId);
    /// Whether it can be hit here.
    void SetupCollision(bool isAutonomy);
    void SetUseAIMode(bool isUseAI);
    // Takes the target and action of one decision; SummonMonsterManager::ExecuteAI calls either
    // this or DropPlan, not both.
    void SetAI(::Ostravins::ActorType targetType, std::uint32_t targetActorId, BehaviorActionType actionType,
               std::int32_t actionId);
    /// Nobody carries it out: it makes another one.
    void DropPlan();
    void ToIdle();
    void PlayMotion(std::uint32_t actionId, float fadeDuration);
    void ExecuteDestroy();
    void SetupPreview(BattleSceneManager& previewMng, engine::SceneObject* model);
    void UpdatePreview(RoomFrame battleFrame);
    PROPERTY(State, CurState, State::Idle)

private:
    using Signal = Quon::BattleFSM::Signal;
    bool IdleLogic(Signal signal);
    bool PlanningLogic(Signal signal);
    bool MoveToPlayer(Signal signal);
    bool MoveToAttack(Signal signal);
    /// The steps and the end of these two.
    bool CarryOut(Signal signal, State afterWalk);
    bool DeadLogic(Signal signal);
    bool MoveLogic(Signal signal);
    bool AttackLogic(Signal signal);
    // The logic function itself is the state: it is bound to this monster and handed to the state
    // machine.
    void EnterState(bool (SummonMonster::*logic)(Signal)) { stateMachine.Transition({this, logic}); }
    void EnterSub(State state);
    void EndSub();
    ActorBase* ChooseEnemy() const;
    void SetTarget(const ActorBase* target);
    void CreateMoveDist();

    engine::Ref<BattleSceneManager> bsm;
    PART(SummonMonsterAnimationController, animationController, ".");
    engine::Own<SummonMonsterTimeLinePlayer> timeLine;
    State subCurState = State::None;
    bool isUseAI = false, toDeadFinish = false;
    // Both count logic steps, not seconds, so a change of step rate changes how long 60 lasts.
    std::int32_t planTime = 0, planInterval = 60;  // steps
    LocalTime deadEndTime{};
    RoomFrame walkStart{};
    float waitDst = 1, attackRange = 0;
    std::int8_t targetingType = 0;
    std::uint32_t timeLineGroupId = 0;
    Vec3 debugBlowVec{0, 0, 0};
};
