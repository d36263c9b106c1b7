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

/// How a mob decides: it wanders about its home until it finds prey, or is struck. One player's device leads it.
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
    /// All devices say the same; none when nobody is near.
    const ActorBase* Leader() const;
    /// This device leads it, and what another says of it has only crossed that.
    bool IsAheadOf(std::uint32_t heardCtrlID) const;
    void TellTarget();
    /// Its leader's device has told whom it hunts,
    void ZakoAIFollowLock(ActorBase& target, std::uint32_t newCtrlID);
    /// and where it was as it made its next plan.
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
    enum class ZakoAIActPattern : int { Search, Assault };
    /// What becomes of its next plan on this device.
    enum class Mind : int {
        New,      // it decides: nobody has told of it yet, and others may see it far from here
        Decides,  // this device leads it, or no word has come
        Told,     // it has heard of a plan that it has still to make
        Follows   // it makes that one, and waits for word of the next, only so long
    };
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
    bool IsShared() const;
    bool IsLedHere() const;
    bool IsFollowing() const;
    bool TellPlan();
    void BeginNumbers(Vec3 place, RoomFrame told);
    bool ComeTo(Vec3 place) const;
    void ZakoAIMoveFunc(ActorBase* target);
    bool ZakoAIMoveCheckPlayer(const ActorBase& target) const;
    bool RiseSpecialAction();
    void ZakoAIAssaultAttack(ActorBase* target);
    ActorBase* CheckAssaultRange(ActorBase* target);
    void ZakoAIActByRatio(Vec3 destination, bool isMiddle, std::int32_t draw);
    void ZakoAIAttack(Vec3 destination, std::int32_t attackActionId);
    void ZakoAIMove(Vec3 destination);
    void ZakoAIWalkOn();
    void ZakoAIFirstAssault(ActorBase& target);
    void ZakoAILinkAttack(std::uint32_t targetActorId, Ostravins::ActorType targetActorType);
    bool CheckAndEscape(bool isCheckBack);
    void RegisterZakoAICommand(Ostravins::AIShared::BehaviorActionType kind, Vec3 destination, std::int32_t interval,
                               std::int32_t attackId);
    Vec3 GetZakoAIRandomMoveDir();
    std::int32_t GetRandomInterval(std::int32_t min, std::int32_t max);
    std::int32_t GetZakoAIMoveInterval() { return GetRandomInterval(AIMoveIntervalMin, AIMoveIntervalMax); }
    std::int32_t GetZakoAIAssaultInterval() { return GetRandomInterval(AIAssaultIntervalMin, AIAssaultIntervalMax); }
    void SetPlanInterval(std::int32_t steps);
    void TurnTo(const ActorBase* target);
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
    float assaultMoveSpeedRatio = 1, shortRange = 0, middleRange = 0;
    bool isActiveAtFirst = false;
    std::uint32_t searchRangeMin = 0, searchRangeMax = 0;   // thousandths
    float battleFieldOutRange = 0, battleFieldInRange = 0;  // squared
    std::array<Vec3, RandomWalkPointNum> randomWalkPoints{};
    std::int32_t currentRandomWalkPoint = 0;
    Mind mind = Mind::New;
    Ostravins::Master::EnemyZakoExtraAIParam extraParam;
    RoomFrame forceTargetStartTime{}, forceTargetFinishTime{};
};
