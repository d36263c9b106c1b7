#pragma once

#include <cstdint>
#include <vector>

#include "battle/actors/ActorBase.h"
#include "battle/players/PlayerAvatarData.h"
#include "gameplay_common/BattleType.h"

class AreaChangePoint;
class PlayerAIBase;
class PlayerAutoHealController;
class PlayerTimeLinePlayer;
class WeaponModelController;

/// What a player has beside all other actors from when he comes until he goes, as one value like ActorLife.
class PlayerLife {
public:
    enum class State : int {
        Idle,
        Move,
        Attack,
        Avoid,
        Dead,
        Wince,
        KnockBack,
        Blow,
        Faint,
        Revive,
        BuildingMove,
        ReadyBuilding,
        ReadyBuildingIdle,
        Building,
        UseSkill,
        Guard,
        UseItem,
        AreaChange,
        Held,
        Paralysis,
        GeneralWait,
        None
    };
    using BattleResultType = Ostravins::BattleResultType;

    PROPERTY(bool, IsAvatarLoaded, false)
    PROPERTY(State, CurState, State::None)
    PROPERTY(State, NextState, State::None)  // after an area change; only Revive
    PROPERTY(std::uint32_t, MotionType, 0)
    PROPERTY(bool, HasShield, false)
    PROPERTY(Ostravins::WeaponType, WeaponType, {})
    PROPERTY(std::int32_t, PartyGaugeCost, 10)
    PROPERTY(std::uint32_t, SearchTargetActorId, 0)
    PROPERTY(bool, IsSyncSearchTarget, false)
    PROPERTY(bool, IsActiveBossMiniMapSkill, false)
    PROPERTY(std::int32_t, BossActionCount, 0)
    // Cool times in per cent
    PROPERTY(std::int32_t, SkillCtPassive, 0)
    PROPERTY(std::int32_t, MagicCtPassive, 0)
    PROPERTY(std::int32_t, BuildingCtPassive, 0)
    // Movement and targets
    PROPERTY(::Ostravins::ActorType, AutoTargetActorType, ::Ostravins::ActorType::None)
    PROPERTY(std::uint32_t, AutoTargetActorId, 0)
    PROPERTY(::Ostravins::ActorType, LockOnTargetType, ::Ostravins::ActorType::None)
    PROPERTY(std::uint32_t, LockOnTargetId, 0)
    PROPERTY(std::uint32_t, SupportPlayerTargetId, 0)
    PROPERTY(std::int32_t, AvoidTime, 20)
    // Actions
    PROPERTY(std::uint32_t, CurrentActionId, 0)
    PROPERTY(std::int32_t, AttackCount, 0)
    PROPERTY(bool, IsUnlockAttack, false)
    PROPERTY(bool, StopMoveAttack, false)
    PROPERTY(bool, IsMoveAttack, false)
    PROPERTY(std::uint32_t, UseSkillId, 0)
    PROPERTY(std::uint32_t, UseItemId, 0)
    // Buildings
    PROPERTY(std::uint32_t, ReadyBuildingId, 0)  // the building that is carried
    PROPERTY(std::uint32_t, BuildingOptionId, 0)
    PROPERTY(bool, CanPutOnBuilding, false)
    PROPERTY(bool, StepBackOnBuilding, false)
    PROPERTY(std::uint32_t, ReadySkillId, 0)
    PROPERTY(std::uint32_t, ReadySkillLevel, 0)
    // The map
    PROPERTY(std::uint8_t, NextAreaId, 0)
    PROPERTY(bool, IsBasePoint, false)

protected:
    PlayerAvatarData playerData;
    engine::Ref<::WeaponModelController> weaponController;
    engine::Ref<engine::SceneObject> rightHandWeapon, leftHandWeapon;
    engine::Own<PlayerAIBase> aiRoutine;  // only of the one of this device
    engine::Own<PlayerTimeLinePlayer> timeLine;
    engine::Own<PlayerAutoHealController> autoHealController;
    ActionCommandData curCommand, moveCommand;
    std::int32_t moveAddCount = 0;
    bool isAdded = false, isMoveKept = false, isWaitCommand = false, doResetIdle = false;
    BattleResultType resultType = BattleResultType::None;
    bool isCheering = false;

    // Movement and targets
    bool isReachedTargetPosition = false;
    float curLengthToMoveTargetPosition = 0, avoidSpeed = 0;
    float autoTargetRange = 0, baseAutoTargetRange = 0;
    engine::Ref<engine::Collider> goal;  // to which he walks by himself
    // Actions
    std::vector<ActorBase::ActorActionData> actionMasterData, moveActionMasterData;  // as he stands, and as he runs
    ActorBase::ActorActionData* currentAttackData = nullptr;                         // one of the above
    float moveAttackAdjustPitch = 0, moveAttackAdjustYaw = 0;
    bool isPassedCoolTimeTrigger = false;
    // Buildings
    std::uint32_t spawnBuildingCount = 0;
    engine::Vec3 buildingStepBackStartPos{0, 0, 0};
    // Hits, death, revival
    bool isStatusHeld = false, isStatusDead = false, isContinueWaiting = false, isGuard = false, isRetired = false;
    bool isReviveWithCrystal = false, isRevivable = false, isHomeAsked = false;
    bool isReviveInvincible = false;  // one count of invincibility is the revival's
    RoomFrame reviveEndFrame{};
    std::int64_t deadTime = 0, reviveTime = 0;  // by the battle's clock
    std::uint32_t invincibleEffectHandle = 0, autoHealEffectHandle = 0;
    RoomFrame autoHealReadyFrame{};
    bool isRestTold = false;      // for others he may still rest
    std::int32_t placeDelay = 0;  // steps until the others hear where an action has left him
    std::int64_t prevSurvivalTimeAtBattleStart = 0, survivalTimeAtBattleStart = 0;  // seconds
    LocalTime prevSurvivalTimeAtCurrentBattleStart{}, survivalTimeAtCurrentBattleStart{};
    // The map
    std::uint8_t jumpTargetAreaId = 0;
    engine::Vec3 jumpTargetPosition{0, 0, 0};
    bool isJumping = false;
    RoomFrame jumpEndFrame{};
    engine::Ref<AreaChangePoint> reserverdAreaChangePoint;
    engine::Callback<void(std::uint32_t actorId, AreaChangePoint& point)> areaChangeCallback;
    engine::Action finishAreaChangeCallback;
    bool isInviolabilityIn = false;
};
