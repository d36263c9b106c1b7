#pragma once

#include <array>
#include <deque>
#include <vector>

#include "battle/actors/ActorBase.h"
#include "battle/enemies/EnemyLife.h"
#include "battle/world/HitTriggerBase.h"

class EnemyAnimationController;
class TableContainer;
class TimeLinePreviewManager;
class ZakoAI;
struct Enemy_Hate;
struct Enemy_HateRecord;
struct Enemy_MasterData;
struct HateParameter;
namespace Ostravins {
enum class HateFluctuation : int;
namespace AIShared {
class BreakOperationClass;
enum class BehaviorActionType : int;
}  // namespace AIShared
namespace Master {
struct EnemyList;
}  // namespace Master
}  // namespace Ostravins
namespace timeline {
struct EnemyModeChange;
}

/// A monster of the battle. Mobs decide for themselves, on every client alike; what bosses do comes from the room. Its
/// main state is never set but asked for, and changes in its next step.
class Enemy : public ActorBase, public EnemyLife {
public:
    enum class SuperArmorType : int { Attack, Musou };
    using Signal = Quon::BattleFSM::Signal;

    static constexpr float DefaultAreaChangeMoveMaxDistance = 150;
    static constexpr std::int32_t DesyncLimitTime = 120, DefaultAIPlanInterval = 120,
                                  StuckDetectionThreshold = 120;  // steps
    static constexpr std::uint32_t SpawnEffectId = 315, PoisonDamageEffectId = 98;
    /// By state: whether a decision may end it, and which of two requests in one step wins.
    static const std::array<bool, 28> StateInterruptibleAIs;
    static const std::array<std::uint8_t, 28> StatePrioritys;

    Enemy();
    ~Enemy() override;

    // --- its life (Enemy.cpp)
    void Init(::Ostravins::ActorType actorType, ::BattleSceneManager& bsm) override;
    /// Begins a new life; false when something that it needs is missing.
    bool Setup(::BattleSceneManager& bsm, std::uint32_t actorId, std::uint32_t masterId, std::uint32_t level,
               Vec3 position, engine::Quat rotation, Vec3 scale, std::int32_t spawnHp, std::uint8_t areaId, bool isBoss,
               bool isSpawn, WorldEnemyInfo* enemyInfo, std::uint32_t spawnEffectId, std::uint32_t spawnEffectTrigger,
               bool isActiveAtFirst);
    void Clear() override;
    void SetOutsideMode(bool isOutsideMode) override;
    void UpdateStrength(std::uint32_t targetLevel);
    void UpdateLogic(RoomFrame battleFrame) override;
    void LateUpdateLogic() override;
    void FixedUpdateLogic() override;
    void OnSyncFromRelay(std::int32_t hp);

    // --- who it is (Enemy.cpp)
    /// From the blow that fells it until it goes; only Revive takes that back.
    bool IsDead() const override { return isStatusDead; }
    bool IsModelVisible() const;
    engine::SceneObject* GetTransform() const { return Object(); }
    EnemyAnimationController* GetAnimationController() const { return animationController; }
    ::HitCollisionController* GetHitCollisionController() const { return HitCollisionController(); }
    engine::CapsuleCollider* GetMoveCollider() const { return moveCollider; }
    EnemyCoprocessor* GetCoprocessor() const { return coprocessor; }
    Ostravins::GameEffectPlayer* GetEffectPlayer() const { return efxPlayer; }
    Ostravins::GameSoundPlayer* GetSoundPlayer() const { return sndPlayer; }
    /// A boss's; none for a mob.
    EnemyAIData* GetAIData() const { return aiData.Get(); }
    /// A mob's mind.
    ::ZakoAI& ZakoAI() const { return *zako; }
    /// Whether the player of this device is near enough to see and hear it.
    bool IsThereOwner() const;
    bool IsAreaChanging() const {
        return CurrentMainState() == State::AreaEnter || CurrentMainState() == State::AreaExit;
    }
    bool IsMainStateBusy() const { return stateMachine.IsRunning(); }
    bool IsSubStateBusy() const { return subStateMachine.IsRunning(); }
    bool IsHidden() const { return isHidden; }
    bool IsHideFloating() const { return isHidden; }
    bool IsEscape() const { return isEscape; }
    bool IsAbilityMosou() const { return isAbilityMusou; }
    void SetAbilityMosou(bool flag) { isAbilityMusou = flag; }
    /// Whether this client decides what it does.
    bool IsAIHosting() const;
    bool CheckHost(const ::BattleSceneManager& bsm) const;
    bool IsActionTimeCompleted() const;
    const Ostravins::Master::EnemyList& MasterEnemyParam() const;
    float GetBaseMoveSpeed() const;
    float GetBaseMeleeRange() const { return currentMeleeRange; }
    float GetBaseHeight() const;
    float GetBaseRadius() const;
    float GetBaseDefenseHitSize() const;
    std::int32_t GetBaseWeight() const;
    std::int32_t GetBlowWeight() const;
    std::string GetTimeLineName() const;
    std::uint32_t MoveSoundReqNo() const;
    std::uint32_t AreaEnterEffectReqNo() const;
    std::uint32_t AreaEnterSoundReqNo() const;
    std::uint32_t AreaExitEffectReqNo() const;
    std::uint32_t AreaExitSoundReqNo() const;
    std::uint8_t MoveCameraShake() const;
    std::uint8_t AreaEnterCameraShake() const;
    std::uint8_t AreaExitCameraShake() const;
    std::int32_t GetActionId() const { return actionId; }
    void SetActionId(std::int32_t id) { actionId = id; }
    void SetAIArg(std::int32_t arg) { aiArg = arg; }
    std::int32_t GetPathIndex() const { return pathIndex; }
    void SetPathIndex(std::int32_t index) { pathIndex = index; }
    const std::vector<Vec3>& GetPathPositions() const { return pathPositions; }
    /// Without points it has no path.
    void SetPathPositions(std::vector<Vec3> positions) { pathPositions = std::move(positions); }
    const std::vector<std::uint8_t>& GetNoEntryAreaIDs() const { return noEntryAreaIDs; }
    void SetMoveSpeed(float speed) { SetMoveSpeedBySec(speed); }
    bool IsCanTargetLockOn() const { return isCanTargetLockOn; }
    void SetCanTargetLockOn(bool isLockOn) { isCanTargetLockOn = isLockOn; }
    void SetAIRequest();
    void SetAIBlocking(bool isBlocking) { SetIsAIBlocking(isBlocking); }
    bool IsInActionListIndex(std::int32_t index) const;
    /// False with action 1 when there is none.
    bool GetActionListByIndex(std::int32_t index, std::uint32_t& actionId) const;
    void SetDropInfo(bool isDrop, bool isRare) { SetIsItemDroped(isDrop), SetIsRareDroped(isRare); }
    void SetBuffBreakOperation(const Ostravins::AIShared::BreakOperationClass& boc);
    void ResetBuffBreakOperation();
    bool HasBuffBreakOperation() const { return buffBreakOperation.Get(); }
    std::vector<Ostravins::AIShared::BreakOperationClass>& BuffBreakOperation() { return *buffBreakOperation; }

    ::BattleSceneManager& BattleSceneManager() const { return *battleSceneManager; }
    Ostravins::OstravinsXorShift& XorShift() { return xorShift; }
    FIELD(bool, IsEndFestroyBlow, false);

    // --- main states (Enemy_States.cpp)
    /// Asks for a state; of two requests in one step the higher priority wins, or the forced one. Whoever is dying or
    /// has run away takes only what ends it.
    bool SetNextState(State nextState, bool isForce);
    std::optional<State> GetNextState() const { return nextStateReserv ? nextStateReserv : enteredState; }
    bool IsNextDecided() const { return nextAIStateReserv.has_value(); }
    void SetNextAIStateReserv(std::optional<State> state) { nextAIStateReserv = state; }
    void TransitionState(State newState);
    void TransitionSubState(std::uint32_t subStateType, Quon::BattleFSM::State state);
    void ResetSubState();
    void ToIdle();
    void ToWaitAIProcess();
    /// The battle is won: it dies for all to see.
    void DeadEvent();

    // --- damage and death (Enemy_Damage.cpp)
    void ReceivedDamage(DamageCommand cmd) override;
    void Wince(bool isFaint) override;
    void KnockBack(Vec3 hitPosition, float power, float speed, bool isGuard, bool isFaint) override;
    void Blow(Vec3 hitPosition, float power, float speed, int weight, bool isFaint) override;
    void Faint() override;
    void HitStop(int hitStopFrame, int delayFrame) override;
    void RiseStAilment(command::StAilmentCommand& command) override;
    void ReceiveDestroyCommand(std::uint8_t attribute) override;
    bool CanHit(const HitEventManager_HitEvent& hitEvent) const override;
    void SetSuperArmor(SuperArmorType type);
    void ClrSuperArmor(SuperArmorType type);
    void Down(float time);
    void Paralysis();
    void OnDamaged();
    void OnDead();
    /// The room knows that it lives.
    void Revive();
    /// It is thrown away as it dies.
    void PlayDestroyBlow(ActorBase* offense);
    void ClearDestroyBlow();
    bool IsDestroyBlow() const { return isDestroyBlow; }
    bool IsNeedDestroyBlow() const { return isNeedDestroyBlow; }
    void ChangeAfterDamageState();
    void ExecuteDestroy();
    /// Without dying.
    void ForceExecuteDestroy();
    void ExecuteEscape();
    bool IsOnDeadSummonInvoke() const;
    void SetEscapeShader();
    void SetEscapeColor(float a);
    bool DeathBlowLogic(Signal signal);

    // --- body (Enemy_Body.cpp)
    void SimpleAssaultMove(float speed);
    void ChangeDir(float yAngle);
    void ChangeDirFromTargetActor(float yAngle);
    void ChangeDirToNearestWayPoint(float yAngle);
    void ActivateAttackCollision(HitNodeType nodeType, std::uint32_t damageParamId, std::uint32_t level,
                                 std::uint32_t collisionWidth, std::uint32_t collisionHeight);
    void DeactivateAttackCollision(HitNodeType nodeType);
    /// No node goes on hitting when its action is over.
    void SetStriking(bool isStriking);
    bool GetAttackCollisionTransform(HitNodeType nodeType, engine::SceneObject*& tf) const;
    bool GetAttackCollisionCenter(HitNodeType nodeType, Vec3& center) const;
    bool GetAttackCollisionRotation(HitNodeType nodeType, engine::Quat& rotation) const;
    bool IsAttackCollisionCapsule(HitNodeType nodeType) const;
    void SetBuildingDestroyerCollisions(bool isEnable);
    void EnableRigidbody();
    void DisableRigidbody();
    void EnableFlying();
    void DisableFlying();
    void SetHidden(bool active);
    void SetEscape(bool active);
    void SetPull(Vec3 dstPosition, float power);
    void FinishPull();
    void SetTexture(std::int32_t index);
    void ChangeWeaponEnable(bool isEnable, std::int32_t index);
    void SetSlowMode(float slowRatio);
    void SetShadowRoot();

    // --- outside a battle, for the tools that show what it does (Enemy_Preview.cpp)
    bool SetupPreview(TimeLinePreviewManager& previewMng, std::uint32_t newActorId, std::uint32_t masterId,
                      std::uint32_t level, Vec3 position, engine::Quat rotation, Vec3 scale, std::int32_t spawnHp,
                      std::uint8_t areaId, bool isBoss);
    void UpdatePreview(RoomFrame battleFrame);
    void ToIdleForPreview();

    // --- hate (Enemy_Hate.cpp)
    bool InitialHateStatus();
    void UpdateHateLogic();
    void UpdateHate(::Ostravins::ActorType actorType, std::uint32_t actorId, Ostravins::HateFluctuation type,
                    float scaler);
    void UpdateHateByParameter(::Ostravins::ActorType actorType, std::uint32_t actorId, std::int32_t addValue);
    void CalcHateByInitialHate(const ActorBase& building, ::Ostravins::ActorType actorType, std::uint32_t actorId,
                               std::int32_t initialHate);
    void CalcHateByAttackToTarget(const ActorBase& target, ::Ostravins::ActorType actorType, std::uint32_t actorId,
                                  const DamageCommand& command);
    void CalcHateByAttackFromTarget(const ActorBase& target, ::Ostravins::ActorType actorType, std::uint32_t actorId,
                                    const DamageCommand& command, std::uint32_t hateId);
    /// `target` was healed, `actorId` has healed it.
    void CalcHateByTargetHealAction(const ActorBase& target, ::Ostravins::ActorType actorType, std::uint32_t actorId,
                                    const DamageCommand& command, std::uint32_t hateId);
    void CalcHateFromParameter(const ActorBase& target, ::Ostravins::ActorType actorType, std::uint32_t actorId,
                               const DamageCommand& command, std::uint32_t hateId, const HateParameter& former);
    void CalcHateByDebuffFromTarget(const ActorBase* target, ::Ostravins::ActorType actorType, std::uint32_t actorId,
                                    const command::BuffCommand& command);
    void CalcHateByStAilmentFromTarget(const ActorBase* target, ::Ostravins::ActorType actorType, std::uint32_t actorId,
                                       const command::StAilmentCommand& command);
    void RecordHate(::Ostravins::ActorType actorType, std::uint32_t actorId, Ostravins::HateFluctuation type,
                    std::int32_t value);
    const std::deque<Enemy_HateRecord>& GetHateRecords() const;
    void ClearHateRecords();
    const Enemy_Hate& HateStatus() const { return *hate; }

    // --- ways and facing (Enemy_Movement.cpp)
    bool TryStartMoveDirect(Vec3 dst, Vec3 src, float moveSpeed);
    bool TryStartMovePath(std::vector<Vec3> path, std::int32_t startPathIndex, float moveSpeed, float timelimit);
    /// 1 arrived, 0 and -4 on the way, else it failed.
    std::int32_t TryUpdateMovePath(Vec3 endPoint, float moveSpeed, float arrivalRadius);
    std::int32_t TryUpdateFlyMovePath(Vec3 endPoint, float moveSpeed, float arrivalRadius);
    /// Heights don't count.
    bool CheckRange(Vec3 targetPosition, float range) const;
    void SetDirectionToTarget(const ActorBase& target);
    bool TurnToTarget(Vec3 targetPosition, float cornAngle, float turnAngle);
    void HitAttack(DamageCommand& command) override;
    void RiseBuff(std::span<BuffController_BuffData> buffs) override;

    // --- decisions and targets (Enemy_Decisions.cpp)
    void ReceiveAIRoutine(const ActionCommandData& action);
    virtual void ReceiveAIRoutineSetPath(const ActionCommandData& action);
    virtual void ReceiveAIRoutineSpawnEnemy(const ActionCommandData& action);
    virtual void ReceiveAIRoutineSetMusou(const ActionCommandData& action);
    /// To the room, or carried out here at once.
    void RegisterAICommand(const EnemyAIData& data, std::int32_t pathId, bool isSendServer);
    /// A boss asks for its next decision.
    void OnFinishedAction();
    /// Also after one that never came to its end: the room would wait for it.
    void AskAfterBrokenAction();
    void CatchUp();
    void OnWaitNextAIDecide(std::uint8_t nextTimeLineId);
    void SetCurrentMeleeRange(std::int32_t actionId);
    ActorBase* GetTargetActor() const;
    /// Another player's device says whom it hunts.
    bool IsDrivenElsewhere() const;
    /// Lets go of whom it can't hunt. The room names a boss's prey only once for an action: here he may still be on his
    /// way, and is its target when he has come.
    void CheckTarget();
    void SetTargetActor(std::uint32_t targetActorId, ::Ostravins::ActorType targetActorType, bool isForce);
    void SetTargetActorUwagaki(std::uint32_t targetActorId, ::Ostravins::ActorType targetActorType,
                               std::uint32_t ctrlID);
    void ReceiveAreaChange(std::uint8_t areaId, std::uint8_t pointId);
    void OnModeChange(const timeline::EnemyModeChange& modeChangeEvent, std::uint32_t effectHandle);
    void TeleportReady();
    void Teleport();
    Vec3 GetSummonPosition();

private:
    friend class ::ZakoAI;
    // The main states (Enemy_States.cpp); those of damage in Enemy_Damage.cpp.
    struct StateTable;
    void Report(State state, bool isAIBlocking);
    bool RunState(Signal signal, State state, bool (EnemyCoprocessor::*enter)(), bool (EnemyCoprocessor::*execute)(),
                  bool (EnemyCoprocessor::*exit)());
    bool MainStateIdle(Signal signal);
    bool MainStateDemo(Signal signal);
    bool MainStateAction(Signal signal);
    bool MainStateMove(Signal signal);
    bool MainStateAreaEnter(Signal signal);
    bool MainStateAreaExit(Signal signal);
    bool MainStateAttack(Signal signal);
    bool MainStateDamaged(Signal signal);
    bool MainStateDowned(Signal signal);
    bool MainStateDead(Signal signal);
    bool MainStateDestroy(Signal signal);
    bool MainStateDestroyWait(Signal signal);
    bool MainStateWaitAIProcess(Signal signal);
    bool MainStateHidden(Signal signal);
    bool MainStateEscape(Signal signal);
    bool MainStatePlayTimeLine(Signal signal);
    bool MainStateClear(Signal signal);
    bool SolarisPotShield(Signal signal);
    bool SolarisPotShieldBreak(Signal signal);
    bool WaitRelayAIDecide(Signal signal);
    bool EscapeOutRange(Signal signal);
    // (Enemy_Damage.cpp)
    bool FaintLogic(Signal signal);
    bool BlowLogic(Signal signal);
    bool KnockBackLogic(Signal signal);
    bool ParalysisLogic(Signal signal);
    void playSandEffect();
    void StopEffect(std::uint32_t& handle);
    void FaceHitPosition() { Face(hitRisePosition); }
    float ActionSeconds() const;
    void FinishDamage();
    void Die();
    void LeaveBattle();
    // (Enemy_Hate.cpp)
    HateParameter FormerHate(::Ostravins::ActorType actorType, std::uint32_t actorId) const;
    // (Enemy_Movement.cpp)
    bool StartLeg(Vec3 destination, Vec3 source, float moveSpeed);
    std::int32_t FinishMove(std::int32_t result);
    bool FindDetour(Vec3 endPoint);
    // (Enemy_Decisions.cpp)
    bool CanHunt(const ActorBase& actor) const;
    bool IsHeldBy(const ActorBase& target) const;
    // (Enemy_Body.cpp)
    void Face(Vec3 position);
    void SetBodyEnabled(bool isEnabled);
    void SetFlying(bool isFlying);
    void SetOutOfAim(bool isOutOfAim) { isCanTargetLockOn = !isOutOfAim; }
    void SetOffMap(bool isOffMap);

    // Set-up and steps (Enemy.cpp)
    void ResetLife(::BattleSceneManager& bsm);
    bool TakeMasterData(const TableContainer& tables, std::uint32_t masterId, std::uint32_t level);
    std::string ModelName(const TableContainer& tables) const;
    void TakePassives(const TableContainer& tables);
    void TakeParameters(std::int32_t spawnHp);
    bool TakeModel(engine::SceneObject* model);
    /// A slim one leaves room for others close by.
    void Stand(Vec3 position, engine::Quat rotation, Vec3 scale, bool isSlim);
    void FindFreePlace();
    void TakeCoprocessor();
    void TakeNoEntryAreas();
    void ApplyRequests();
    void AnnounceSummons();
    void ShowSlowChanges(::BattleSceneManager& bsm);
    void CheckDesync(::BattleSceneManager& bsm);
    /// In the size that fits it.
    std::uint32_t PlayOnNode(std::uint32_t effectId, engine::SceneObject* node, engine::SceneObject* elsewhere,
                             const Quon::FX::FxExpression* expression);

    engine::Own<Enemy_MasterData> master;
    engine::Own<Enemy_Hate> hate;
    engine::Own<::ZakoAI> zako;
    engine::Ref<::BattleSceneManager> battleSceneManager;
    PART(EnemyAnimationController, animationController, ".");
};
