#pragma once

#include <memory>
#include <vector>

#include "battle/players/PlayerLife.h"
#include "engine/Routine.h"

class AreaChangePoint;
class BattleBuilding;
class Enemy;
class MapEvent;
class PickingPoint;
class PlayerAnimationController;
class Player_PlayerManualAI;
class TimeLinePreviewManager;
struct AvatarPartsContainer;
enum class HitNodeType : int;
namespace Ostravins {
struct RecoverPlayerSocketType;
struct WorldSyncPlayerSocketType;
namespace Master {
struct BattlePowerCalcParam;
struct SkillMasterData;
struct VoiceTable;
}  // namespace Master
}  // namespace Ostravins

enum class VoiceType : int { Attack1, Attack2, Attack3, Build, Damage1, Damage2, Damage3, Breath };

/// A player's character in a battle, that of this device like all others: only raised commands and hits change what it
/// does. Its themes have a source each: Player_States.cpp, _Movement, _Actions, _Services, _Building, _Damage, _Heal
/// and _Map.
class Player : public ActorBase, public PlayerLife {
public:
    using Signal = Quon::BattleFSM::Signal;
    using WeaponTypes = Ostravins::WeaponType;
    using PlayerManualAI = Player_PlayerManualAI;
    static constexpr const char* DummyName = "Player";

    Player();
    ~Player();

    // --- set-up and steps; Player.cpp
    void Init(::Ostravins::ActorType actorType, BattleSceneManager& bsm) override;
    void SetUp(BattleSceneManager& bsm, std::uint32_t id, std::unique_ptr<Ostravins::ActorParamContainer> parameters);
    void SetPlayerData(const PlayerAvatarData& avatarData);
    void SetupInitPos(Vec3 initPos, std::uint8_t areaId);
    /// Its model has come.
    void SetAvatarParts(engine::SceneObject* model, const AvatarPartsContainer& avatarParts);
    void SetWeapon(const AvatarPartsContainer& avatarParts);
    using ActorBase::SetupModel;
    void SetupModel(engine::SceneObject* model) override;
    void SetupCollision(BattleSceneManager& bsm);
    /// The one of this device.
    bool IsControlPlayer() const;
    void SetControlPlayer();
    void Clear() override;
    void Desync() { Clear(); }
    /// Rises each time its place is given to somebody: what was asked for before is not meant for him.
    std::uint32_t UseNumber() const { return useNumber; }
    void Hide();
    void UpdateLogic(RoomFrame battleFrame) override;
    void LateUpdateLogic() override;
    bool IsDead() const override { return isStatusDead; }
    const PlayerAvatarData& GetPlayerData() const { return playerData; }
    BattleSceneManager* Hub() const { return bsm; }
    Vec3 GetCurrentPosition() const { return Position(); }
    const std::string& UserName() const;
    /// Actor ids of those who are in the party of the player of this device, as their records have it.
    std::vector<std::uint32_t> PartyMember() const;
    void GetCurJobLevelTableKey(std::uint32_t& jobId, std::uint32_t& jobLevel) const;
    ::PlayerAnimationController* AnimationController() const { return animationController; }
    // A developer's preview of timelines
    void SetupPreview(BattleSceneManager& bsm, const Ostravins::ActorParameter& actorParameter);
    void SetAvatarPartsForPreview(engine::SceneObject* model, const AvatarPartsContainer& avatarParts);
    void SetupCollisionForPreview(TimeLinePreviewManager& manager);
    void UpdatePreview(RoomFrame battleFrame);
    void ToIdlePreview();

    const Ostravins::Master::BattlePowerCalcParam& BattlePowerCalcParam() const { return *battlePowerCalcParam; }

    // --- states and commands; Player_States.cpp
    void ChangeStateByCommand(const ActionCommandData& command);
    void AddMoveCommand(const ActionCommandData& command);
    void FlushCommand();
    void ResetMoveCommand();
    bool IsBusy() const;
    void FollowBulletCount(std::uint32_t count);
    void ToIdle();
    void GeneralWait();
    void ResetAttack();
    void FinishAttack();
    void FinishSkill();
    void FinishUseItem();
    bool IsCanActState() const;
    bool CanBegin(ActionType action) const;
    bool CanTarget() const;
    bool IsTargetable() const override { return CanTarget(); }
    bool CanGiveDamageState() const override;
    bool IsAcceptUseSkill() const;
    bool IsAcceptUseItem() const { return IsAcceptUseSkill(); }
    bool IsDamageAction() const { return CurState() >= State::Dead && CurState() <= State::Faint; }
    bool IsReadyBuilding() const;
    bool HaveReadyBuilding() const { return ReadyBuildingId() != 0; }
    bool IsActiveTimeLine() const;

    // --- movement and targets; Player_Movement.cpp
    void MoveByInput(float h, float v);
    /// By himself, to what can be gathered or opened.
    void WalkTo(const MapEvent& find);
    void AvoidByInput(float h, float v);
    void AttackByInput(Vec3 targetPos);
    void CreateMoveData(float speedBySec, float speed, std::int32_t moveFrame);
    void CreateAvoidData();
    void CreateMoveTargetPosition(float h, float v, std::int32_t actionFrame, float speed);
    void CreateMoveDist(Vec3 targetPosition, std::int32_t actionTime);
    void Move(Vec3 moveDist);
    void ChangeDir(float yAngle);
    void ChangeDirFromTargetActor(::Ostravins::ActorType actorType, float yAngle);
    void SimpleMove(float speed);
    void LookZOnly();
    void SetAutoTarget();
    bool SetLockOnTarget();
    void LockOnTarget(Enemy* enemy);
    void ChangeLockonTarget();
    bool ExistAttackTargetActor() const;
    /// Leaves the position as it is when there is no target.
    bool SetAttackTargetPosition(Vec3& targetPos) const;
    bool IsReachAttackToLockOnTarget() const;
    bool IsSameAreaToLockOnTarget() const;
    static bool CanAimAt(const Enemy* enemy);
    float AutoTargetRange() const { return autoTargetRange; }
    void SetAutoTargetRange(float range) { autoTargetRange = range; }
    float AutoTargetPowRange() const { return autoTargetRange * autoTargetRange; }

    // --- attacks, skills, items; Player_Actions.cpp
    void CreateAttackData();
    void SetAttackData(std::int32_t atkCount);
    void UseSkill(const Ostravins::Master::SkillMasterData& skillParam, std::uint32_t skillId, std::uint32_t skillLevel,
                  ::Ostravins::ActorType targetActorType, std::uint32_t targetActorId);
    void UseItem(const ActionCommandData& command);
    void CancelSkill();
    void ExecuteSkill();
    void PassedCoolTrigger() { isPassedCoolTimeTrigger = true; }
    void ActivateAttackCollision(HitNodeType nodeType, std::uint32_t damageParamId, std::uint32_t riseId,
                                 std::uint32_t collisionWidth, std::uint32_t collisionHeight);
    void DeactivateAttackCollision(HitNodeType nodeType);
    bool GetAttackCollisionTransform(HitNodeType nodeType, engine::SceneObject*& transform) const;
    bool GetAttackCollisionCenter(HitNodeType nodeType, Vec3& center) const;
    bool GetAttackCollisionRotation(HitNodeType nodeType, engine::Quat& rotation) const;
    bool IsAttackCollisionCapsule(HitNodeType nodeType) const;
    void EnabledWeapons(bool enabled, bool isRight, bool isLeft);
    void StartNormalAttackCoolTime();
    void UnlockAttack() { SetIsUnlockAttack(true); }
    bool IsFinishedCoolTime() const;
    bool IsExistRemainAttack() const { return AttackCount() == 0; }
    bool IsLockedInputByAttack() const;
    bool IsWaitCommand() const { return isWaitCommand; }
    /// None for a weapon without actions.
    ActorActionData* CurrentAttackData() const { return currentAttackData; }
    engine::SceneObject* FirePoint() const { return firePoint; }

    // --- services; Player_Services.cpp
    void SetSurvivalTimeAtBattleStart(std::uint32_t minute, LocalTime startTime);
    std::int64_t GetSurvivalSecondTime(LocalTime now) const;
    void ResetSurvivalTime();
    void PlayVoice(VoiceType type);
    static std::uint32_t GetVoiceRequestId(VoiceType type, const Ostravins::Master::VoiceTable& table);
    void PlayFootSteps();
    void LevelUp(std::uint32_t deltaLevel);
    void HealAtHome();
    void OnResult(BattleResultType resultType);
    void SetWin(engine::SceneObject* root);
    void StartClearAnimation();
    bool IsFinishedClearAnimation() const;
    void LeaveFromParty();
    void FinishPlayerSearch();
    void RecoverParam(const Ostravins::RecoverPlayerSocketType& recoverCommand);
    void FixSpawnPosition();
    void RiseBuff(std::span<BuffController_BuffData> buffs) override;
    void HitStop(int hitStopFrame, int delayFrame) override;

    // --- buildings; Player_Building.cpp
    void ReadyBuilding(std::uint32_t skillId, std::uint32_t skillLevel, std::uint32_t readyBuildingId,
                       std::uint32_t optionId);
    void CheckPutonBuilding();
    void BuildingByInput();
    void Building();
    void CancelReadyBuilding(bool isAnimReset);
    std::uint32_t UpdateSpawnBuildingCount() { return ++spawnBuildingCount; }

    // --- hits and what they do to it; Player_Damage.cpp
    void ReceivedDamage(DamageCommand cmd) override;
    void Wince(bool isFaint) override;
    void KnockBack(Vec3 hitRisePosition, float length, float speed, bool isGuard, bool isFaint) override;
    void Blow(Vec3 hitRisePosition, float length, float speed, int weight, bool isFaint) override;
    void MonsterSpecialAttackBlow(Vec3 hitRisePosition, float length, float speed, bool isFaint);
    void Guard() override {}
    void Faint() override;
    void FaintByRetire();
    void Paralysis();
    void Held();
    void RiseStAilment(command::StAilmentCommand& cmd) override;
    void ResetCurrentAction();
    void ChangeAfterDamageState();
    void ComeToRest();

    // --- death and revival; Player_Revival.cpp
    void ReceiveDestroyCommand(std::uint8_t attribute) override;
    void Dead();
    void GoHome();
    /// He lies there longer than one who gets up by himself.
    bool IsFallenForGood() const;
    /// He doesn't get up by himself, as far as is known here.
    bool NeedsContinue() const { return IsDead() && !isRevivable; }
    void ToRevive(bool isUseCrystal);
    void ExecuteRevive(bool isUseCrystal);
    void ReviveAtHome();
    /// The start of its survival time counts in GameTime.
    void QuestContinue(LocalTime gameTime);
    void ComeToLife();
    void GetUpAtOnce();
    void OnRevive();
    void ReviveUpdateParameter(bool isUseCrystal, LocalTime gameTime, bool isResetSurvivalTime);
    void StartInvincibleEffect();
    void EndInvincibleEffect();
    void ProtectUntilContinue();
    void Protect();
    void StartContinueWait();
    void FinishContinueWait();

    // --- healing at rest; Player_Heal.cpp
    void StartAutoHeal(RoomFrame curRoomFrame, std::uint32_t healAmount, std::uint32_t healAddAmount,
                       std::int32_t interval, bool inBase);
    void EndAutoHeal(bool isSync);
    void OnAutoHeal(std::int32_t autoHealAmount);
    void StartAutoHealFromCommand(const SpecialStateCommand& command);
    void SyncAutoHeal(const Ostravins::WorldSyncPlayerSocketType& command);
    void StopAutoHealEffect();
    void WaitAutoHeal();  // at rest, each step

    // --- the map; Player_Map.cpp
    void OnTriggerEnter(engine::Collider& other);
    void OnTriggerExit(engine::Collider& other);
    void AreaChange(std::uint8_t areaId, Vec3 position);

private:
    friend class PlayerTimeLinePlayer;
    static constexpr std::uint32_t AutoHealEffectId = 676, AutoHealEffectEndTrigger = 7, AutoHealEffectHealTrigger = 8,
                                   TeleportEffectId = 94, InvincibleEffectId = 757, InvincibleEffectEndTrigger = 7,
                                   PoisonDamageEffectId = 98, ReviveEffectId = 752;
    static constexpr std::int32_t moveWarpThreshold = 12;
    /// Steps until he tells where an action or a blow has left him, if he hasn't gone on by then: each device works out
    /// by itself how far that carries him, from where it sees the others. They take his place only when it has ended
    /// there, too.
    static constexpr std::int32_t SettlingSteps = 10;
    static constexpr float BuildingStepBackSpeed = 6, BuildingStepBackDistance = 2.5f, BuildingSize = 2,
                           BuildingPutForwardDistance = 2;
    static constexpr Vec3 CheckBehindExtents{0.5f, 1, 2.25f};  // must be free to step back into

    void BeginUse(BattleSceneManager& bsm, std::uint32_t id,
                  std::unique_ptr<Ostravins::ActorParamContainer> parameters);
    void EndEffects();
    engine::Routine ToIdlePreviewFinishAnim();
    bool IsGettingUp() const;
    void EndReviveProtection();
    void UpdateParameters(RoomFrame battleFrame);
    void MoveByCommand(const ActionCommandData& command);
    void TellPutAway();
    void UseSkillByCommand(const ActionCommandData& command);
    void EndPlayedOutAction();
    void BeginReaction(State state);
    void BeginFlight();
    void FaceHit();
    const Enemy* LockedEnemy() const;
    void CalcMonsterSpecialAttackBlowVector(float length, float speed);
    // What actions take from him
    void SetOutOfReach(bool isOutOfReach);
    void SetSkillCamera(bool isOpen);
    float ReactionTime() const;
    bool StandsFirm() const;
    void Push(Vec3 way);
    bool IsFlying() const;
    void Fly(Vec3 way);
    void SlideOn();
    void Land();
    bool WasPushed() const;
    void TellPlace();
    void TellPlaceInTime();
    void PlayAt(std::uint32_t effectId);
    /// Since the battle began: the device's own clock may be put right meanwhile.
    std::int64_t BattleClock() const;
    void KickAutoHealEffect(std::uint32_t trigger);
    BattleBuilding* CarriedBuilding() const;
    bool TakeBuildingTrigger();
    bool CanTakeTreasure() const;
    void Pick(PickingPoint& point);
    void EnterAreaChangePoint(AreaChangePoint& point);
    void Arrive();
    /// Whatever his present action was, it has come to its end.
    void To(bool (Player::*state)(Signal)) {
        if (isCheering) return;  // the battle waits for the end of it
        taken.BreakOff(), stateMachine.Transition({this, state});
    }
    /// The same action goes on in another state.
    void GoOn(bool (Player::*state)(Signal)) { stateMachine.Transition({this, state}); }
    void Stop() { taken.BreakOff(), stateMachine.Transition(nullptr); }
    bool IdleLogic(Signal signal);
    bool MoveLogic(Signal signal);
    bool WalkLogic(Signal signal);
    bool AttackLogic(Signal signal);
    bool AvoidLogic(Signal signal);
    bool DeadLogic(Signal signal);
    bool WinceLogic(Signal signal);
    bool KnockBackLogic(Signal signal);
    bool BlowLogic(Signal signal);
    bool BlowFinishLogic(Signal signal);
    bool MonsterSpecialBlowLogic(Signal signal);
    bool FaintLogic(Signal signal);
    bool ReviveLogic(Signal signal);
    bool ReadyBuildingLogic(Signal signal);
    bool BuildingLogic(Signal signal);
    bool UseSkillLogic(Signal signal);
    bool GuardLogic(Signal) { return true; }  // nobody stands in it: a guarded blow pushes back
    bool UseItemLogic(Signal signal);
    bool AreaChangeLogic(Signal signal);
    bool HeldLogic(Signal signal);
    bool ParalysisLogic(Signal signal);
    bool GeneralWaitLogic(Signal signal);

    PART(::PlayerAnimationController, animationController, ".");
    PART(engine::SceneObject, firePoint, engine::Optional);

    engine::Ref<BattleSceneManager> bsm;
    std::uint32_t useNumber = 0;
    engine::Own<Ostravins::Master::VoiceTable> cacheVoiceTable;
    engine::Own<Ostravins::Master::BattlePowerCalcParam> battlePowerCalcParam;
    engine::Own<Ostravins::Master::SkillMasterData> skillData;
};
