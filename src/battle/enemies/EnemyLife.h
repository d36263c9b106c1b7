#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "battle/enemies/EnemyMisc.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "gameplay_common/OstravinsXorShift.h"

class ActorBase;
class EnemyCoprocessor;
class EnemyManager_WorldEnemyInfo;
class EnemyWeaponContainer;
class ModelTextureChanger;
namespace engine {
class Renderer;
}
namespace Ostravins {
class GameEffectPlayer;
class GameSoundPlayer;
namespace AIShared {
class BreakOperationClass;
class EnemyAIData;
}  // namespace AIShared
namespace Master {
struct EnemyActionList;
}
}  // namespace Ostravins

/// What an enemy has beside all other actors between its spawn and its end, as one value like ActorLife.
class EnemyLife {
public:
    enum class State : int {
        Reset,
        Idle,
        Demo,
        Action,
        Move,
        AreaEnter,
        AreaExit,
        Cast,
        Attack,
        Damaged,
        Faint,
        Downed,
        Dead,
        Destroy,
        Blow,
        DeathBlow,
        Knockback,
        Paralysis,
        WaitAIProcess,
        Hidden,
        Escape,
        PlayTimeLine,
        ClearEvent,
        SolarisPotShield,
        SolarisPotShieldBreak,
        WaitRelayAIDecide,
        DeadWait,
        EscapeOutRange,
        MAX
    };
    enum class DamageType : int { None, Wince, Blow, KnockBack, Faint, Down };
    /// Enemies that it has summoned and that its coprocessor has not heard of.
    struct Spawning {
        std::array<std::uint32_t, 8> ActorIds{};
        std::int32_t ActiveCount = 0;
    };
    using EnemyAIData = Ostravins::AIShared::EnemyAIData;
    using WorldEnemyInfo = EnemyManager_WorldEnemyInfo;
    static constexpr float DefaultAssaultMoveSpeed = 3;

    PROPERTY(std::uint32_t, MasterId, 0)
    PROPERTY(std::uint32_t, Level, 0)
    PROPERTY(std::uint32_t, OriginId, 0)
    PROPERTY(std::uint32_t, SummonId, 0)  // 0: it summons nobody
    PROPERTY(std::string, DevelopName)
    PROPERTY(bool, IsBoss, false)
    PROPERTY(State, CurrentMainState, State::Reset)  // the last one that was reported: some states report none
    PROPERTY(std::uint32_t, CurrentSubState, 0)
    PROPERTY(DamageType, CurrentDamageType, DamageType::None)
    PROPERTY(EnemyMisc::MoveCell, CurrentMoveCell)
    PROPERTY(bool, IsEnableAI, false)
    PROPERTY(std::int32_t, AIPlanningInverval, 0)
    PROPERTY(bool, IsAIRequest, false)   // it wants to decide anew
    PROPERTY(bool, IsAIBlocking, false)  // its state keeps it from deciding
    PROPERTY(bool, IsAIBusy, false)
    PROPERTY(engine::Vec3, RespawnPosition, 0, 0, 0)
    PROPERTY(engine::Vec3, PreviousPosition, 0, 0, 0)
    PROPERTY(engine::Ref<WorldEnemyInfo>, EnemyInfo)  // in world battles
    PROPERTY(bool, IsItemDroped, false)
    PROPERTY(bool, IsRareDroped, false)
    PROPERTY(bool, IsFinishedClearEvent, false)
    PROPERTY(OstravinsBattleUtil::EnemyStrengthType, StrengthType, {})
    PROPERTY(float, MoveSpeedRatio, 1)
    PROPERTY(float, CurrentAssaultMoveSpeedRatio, 1)
    PROPERTY(float, ModeRatio, 1)
    PROPERTY(bool, IsIgnorePull, false)
    PROPERTY(bool, IsForceDesync, false)
    PROPERTY(bool, IsOutRangeEscaped, false)
    PROPERTY(bool, IsFinishedStaging, false)
    PROPERTY(bool, HateRecordEnable, false)
    // A mob's mind
    PROPERTY(std::uint8_t, LinkRate, 0)
    PROPERTY(bool, IsDamaged, false)
    PROPERTY(float, SearchDestination, 0)
    PROPERTY(bool, IsForceTarget, false)
    PROPERTY(std::uint16_t, ForceTargetLimit, 0)
    EnemyMisc::AreaPoint NextAreaPoint;
    std::int32_t BossActionCount = 0;

protected:
    const std::vector<Ostravins::Master::EnemyActionList>* masterActListParams = nullptr;  // the tables own it
    engine::Ref<EnemyCoprocessor> coprocessor;
    engine::Ref<Ostravins::GameEffectPlayer> efxPlayer;
    engine::Ref<Ostravins::GameSoundPlayer> sndPlayer;
    engine::Ref<engine::Renderer> modelRenderer;
    engine::Ref<ModelTextureChanger> textureChanger;
    engine::Ref<EnemyWeaponContainer> weaponContainer;
    Ostravins::OstravinsXorShift xorShift{0};

    bool isAbilityMusou = false;  // nothing makes it wince or fly
    bool isStatusDead = false, isDestroyed = false, isHidden = false, isEscape = false, isCanTargetLockOn = true;
    bool isDestroyBlow = false, isNeedDestroyBlow = false, isGotReward = false;
    std::uint32_t superArmorFlag = 0;  // bits of SuperArmorType
    std::optional<State> nextStateReserv, nextAIStateReserv;
    std::optional<State> enteredState;  // while it changes to it
    State runningState = State::Reset;  // what it does, whatever it has reported
    // Where a boss stood as it asked for its next action, here and for its leader. While it acts there is neither.
    std::optional<engine::Vec3> askedFrom, leaderAskedFrom;
    std::int32_t currentAIPlanInterval = 0;
    float moveSpeedBuffRatio = 1, assaultMoveSpeed = DefaultAssaultMoveSpeed;
    engine::Vec3 pullDstPosition{0, 0, 0};
    float pullPower = 0;
    std::int32_t desyncCheckTime = 0, moveStuckCount = 0;
    bool isSendingForceDesync = false, isChangedShadowRoot = false;
    Spawning spawningWork;
    std::vector<std::uint8_t> noEntryAreaIDs;
    engine::Own<EnemyAIData> aiData, actionFinishData;  // a boss's
    engine::Own<std::vector<Ostravins::AIShared::BreakOperationClass>> buffBreakOperation;
    std::uint32_t ctrlID = 0;  // whose client may change a mob's target; 0: anybody's
    std::int32_t aiArg = 0;
    float currentMeleeRange = 0;
    std::uint32_t knockbackEffectHandle = 0, currentModeEffectHandle = 0;
    std::uint8_t modeEffectFinishTrigger = 0;
};
