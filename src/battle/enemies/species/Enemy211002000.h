#pragma once

#include "battle/enemies/EnemyCoprocessor.h"

/// Gathers energy, which those who fight it can lower, then flies up and strikes: the harder, the more it has.
class Enemy211002000 : public EnemyCoprocessor {
public:
    void OnEventStart() override;
    void OnEventUpdate() override;
    void OnEventWince() override;
    void OnEventDamage(std::int32_t damage, std::int32_t remainHp, bool isHeal) override;
    void OnEventStAilment(const Ostravins::Master::StAilmentMasterData& masterData) override;
    void OnEventBuff(std::span<BuffController_BuffData> buffs) override;
    void OnTimeLineEvent(std::uint32_t eventId) override;
    std::int32_t GetAiConditionValue(std::int32_t conditionId) override;
    bool OnEnterMainStateAttack() override;
    bool OnExecuteMainStateAttack() override;

    void StartSpAtkCherging(RoomFrame battleFrame);
    void UpdateCharge(RoomFrame battleFrame);
    std::int32_t GetSpAtkLevel() const;

private:
    static constexpr std::uint32_t timeLineFlowIdFly = 101, timeLineFlowIdLand = 102, timeLineFlowIdAttackLv1 = 201,
                                   timeLineFlowIdAttackLv2 = 202, timeLineFlowIdAttackLv3 = 203;

    bool isFinishCharging() const { return spAtkChargeCurCount >= spAtkIgnitionCountFrames.size(); }
    bool isCharging() const { return isSpAtkCharging && !isFinishCharging(); }
    void AddEnergy(std::int32_t value) { spAtkEnergy = std::max(0, spAtkEnergy + value); }
    void EnergyUpFromPlayerNum();
    void EnergyDownFromReceiveDamage(std::int32_t damage);
    void StartSpecialAttack(std::uint32_t attackFlowId);
    bool SpecialAttackStateFly(Signal signal);
    bool SpecialAttackStateFlyMove(Signal signal);
    bool SpecialAttackStateAttack(Signal signal);
    bool SpecialAttackStateLand(Signal signal);
    void StartFlow(std::uint32_t flowId);
    void GoOn(bool (Enemy211002000::*next)(Signal));
    void SetFlyMoveParam();
    void SetFlying(bool isFlying);  // taken by its flight
    void CutTargeting();
    void RecoveryPlayerTargeting();

    FIELD(std::vector<int>, spAtkIgnitionCountFrames, {600, 1200, 1800});  // room frames since the charge began
    FIELD(std::vector<int>, spAtkEnergyToLevel, {20, 40});
    FIELD(int, spAtkEnergyUpFromFrame, 1);
    FIELD(int, spAtkEnergyUpPerFrame, 60);
    FIELD(int, spAtkEnergyUpAreaInPlayer, 5);
    FIELD(int, spAtkAreaInPlayerValue, 2);
    FIELD(int, spAtkEnergyDownFromDamege, 2);
    FIELD(int, spAtkEnergyDownDamageValue, 100);
    FIELD(int, spAtkEnergyDownFromDebuff, 3);
    FIELD(int, spAtkEnergyDownFromWince, 3);

    bool isSpAtkCharging = false;
    RoomFrame spAtkChargeStartFrame{}, oldFrame{};
    std::size_t spAtkChargeCurCount = 0;
    std::int32_t spAtkEnergy = 0, receiveDamage = 0;
    bool isWaitTimeLine = false;
    std::string timeLineFileName;
    std::uint32_t spAtkTimeLineFlowId = 0;
    Vec3 flyMoveTargetPos{0, 0, 0};
    std::vector<std::uint32_t> cutTargetPlayerActorIdList;  // who had it in their sights
};
