#pragma once

#include <array>
#include <cstdint>

#include "engine/Math.h"
#include "engine/Ref.h"
#include "gameplay_common/ActorType.h"
#include "gameplay_common/BattleTime.h"
#include "masterdata/EnemyRows.h"

class ActorBase;
class Enemy;
namespace Ostravins::AIShared {
enum class BehaviorActionType : int;
}

/// How a mob decides: by itself, on every client alike. It wanders about its home until it finds prey, or is struck.
class ZakoAI {
public:
    explicit ZakoAI(Enemy& enemy) : enemy(&enemy) {}
    void ZakoAISetup(bool isActiveFromStart);
    /// Much weaker than the player, it leaves him alone.
    void SetWeakPattern() { isAssaultPlayer = isAssaultPlayer && isActiveAtFirst; }
    /// It was struck. True when it has hunted nobody until now.
    bool Provoke() { return !std::exchange(isAssaultPlayer, true); }
    void ZakoAIProcess();
    void ZakoAIChangeAssault() { ZakoAIChange(true); }
    /// Another client leads it now, and has told whom it is after.
    void ZakoAIFollowLock(ActorBase& target, std::uint32_t newCtrlID);
    /// Its plans are told from here, and what another device says of it has only crossed that.
    bool IsAheadOf(std::uint32_t heardCtrlID) const;
    /// The others: whom it hunts, and where it is as it makes its next plan.
    void TellTarget() const;
    /// They have heard of it.
    void FollowPlan(engine::Vec3 place, RoomFrame told);
    ActorBase* ZakoAISearchPlayer();
    ActorBase* SetForceTarget(RoomFrame finishFrame);
    ActorBase* SetForceTargetForBoss(RoomFrame finishFrame);
    void ResetForceTargetForBoss();
    void ResetForceTargetLimit(std::uint16_t limit);
    float GetBaseShortRange() const { return shortRange; }
    float GetBaseMiddleRange() const { return middleRange; }
    const Ostravins::Master::EnemyZakoExtraAIParam& ExtraParam() const { return extraParam; }

private:
    using Vec3 = engine::Vec3;
    using Check = bool (ZakoAI::*)(const ActorBase&);
    enum class ZakoAIActPattern : int { Search, Assault };
    /// In percent.
    struct ZakoAIAttackRatio {
        static constexpr std::size_t ActionIdMax = 3;
        std::uint8_t Move = 0, Attack1 = 0, Attack2 = 0, Attack3 = 0;
        std::array<std::uint8_t, ActionIdMax> ActionIds{};
    };
    static constexpr std::size_t RandomWalkPointNum = 8;

    void ZakoExtraAISetup(const Ostravins::Master::EnemyZakoAIParam& row);
    void ZakoAIChangeSearch() { ZakoAIChange(false); }
    void ZakoAIChange(bool isAssault);
    void ZakoAIAssaultProcess() { ZakoAIPlan(&ZakoAI::ZakoAIMoveCheckPlayer); }
    void ZakoAICounterProcess() { ZakoAIPlan(&ZakoAI::ZakoAIMoveCheckDamaged); }
    std::uint32_t Teller() const;
    bool IsToldFromHere() const;
    bool IsTimeToPlan();
    void BeginNumbers(Vec3 place, RoomFrame told);
    bool ComeTo(Vec3 place);
    ActorBase* FindPrey();
    void ZakoAIPlan(Check check);
    void ZakoAIMoveFunc(ActorBase* target, Check check);
    bool ZakoAIMoveCheckPlayer(const ActorBase& target);
    bool ZakoAIMoveCheckDamaged(const ActorBase& target);
    bool IsBehind(const ActorBase& prey) const;
    bool RiseSpecialAction();
    void ZakoAIAssaultAttack(ActorBase* target);
    bool CheckAssaultRange(ActorBase* target, ActorBase*& chosen);
    void ZakoAIActByRatio(Vec3 destination, bool isMiddle, std::int32_t draw);
    void ZakoAIAttack(Vec3 destination, std::int32_t attackActionId);
    void ZakoAIMove(Vec3 destination);
    void ZakoAIWalkOn();
    void ZakoAIFirstAssault(ActorBase& target);
    void ZakoAILinkAttack(std::uint32_t targetActorId, Ostravins::ActorType targetActorType);
    bool CheckAndEscape(bool isCheckBack);
    void RegisterZakoAICommand(Ostravins::AIShared::BehaviorActionType kind, Vec3 destination, std::int32_t interval,
                               std::uint32_t targetId, Ostravins::ActorType targetType, std::int32_t attackId);
    Vec3 GetZakoAIRandomMoveDir();
    std::int32_t GetRandomInterval(std::int32_t min, std::int32_t max);
    std::int32_t GetZakoAIMoveInterval() { return GetRandomInterval(AIMoveIntervalMin, AIMoveIntervalMax); }
    std::int32_t GetZakoAIAssaultInterval() { return GetRandomInterval(AIAssaultIntervalMin, AIAssaultIntervalMax); }
    void SetPlanInterval(std::int32_t steps);
    void ResetTarget();
    void SetForceTarget(ActorBase* target, RoomFrame finishFrame);
    bool IsFinishTimeForceTarget() const;
    void ResetForceTarget();
    void ResetExtraAIParam();

    engine::Ref<Enemy> enemy;
    bool isAssaultPlayer = false;  // it hunts players; else only who has damaged it
    ZakoAIActPattern actPattern = ZakoAIActPattern::Search;
    std::uint8_t searchPattern = 0, targetSelectPattern = 0, isFixTarget = 0;
    ZakoAIAttackRatio shortAttackRate, middleAttackRate;
    std::int32_t AIMoveIntervalMin = 0, AIMoveIntervalMax = 0, AIAssaultIntervalMin = 0,
                 AIAssaultIntervalMax = 0;  // steps
    float linkDestination = 0;
    float searchMoveSpeed = 0, assaultMoveSpeedRatio = 1;
    float shortRange = 0, middleRange = 0;
    bool isActiveAtFirst = false;
    std::uint32_t searchRangeMin = 0, searchRangeMax = 0;   // thousandths
    float battleFieldOutRange = 0, battleFieldInRange = 0;  // squared
    std::array<Vec3, RandomWalkPointNum> randomWalkPoints{};
    std::int32_t currentRandomWalkPoint = 0;
    bool isPlaceKnown = false;  // else it stands where it was born, far from where others see it
    bool isPlanTold = false;    // by another device: it is to make it, too
    bool isFollowing = false;   // it makes such a one
    std::int32_t patience = 0;  // steps that it waits for word of its next plan
    Ostravins::Master::EnemyZakoExtraAIParam extraParam;
    RoomFrame forceTargetStartTime{}, forceTargetFinishTime{};
};
