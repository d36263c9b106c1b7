#pragma once

#include "battle/actors/TimeLinePlayerBase.h"

class BattleBuilding;

/// What a building's actions mean to it.
class BattleBuildingTimeLinePlayer : public TimeLinePlayerBase {
public:
    BattleBuildingTimeLinePlayer(BattleSceneManager& hub, BattleBuilding& owner);
    void Start(std::shared_ptr<const TimeLineFlowData> flow) override;

protected:
    void EvtMotionPlay(const TimeLineData& data) override;
    void EvtEffectPlay(const TimeLineData& data) override;
    void EvtCoolTimeStart(const TimeLineData& data) override;
    void EvtAttackNoWeapon(const TimeLineData& data) override;
    void EvtBulletFire(const TimeLineData& data) override;
    void EvtToIdle(const TimeLineData& data) override;
    void EvtShakeCamera(const TimeLineData& data) override;
    void EvtBuildingAreaEffect(const TimeLineData& data) override;
    void EvtBuildingSummon(const TimeLineData& data) override;
    void EvtBuildingEffect(const TimeLineData& data) override;

private:
    engine::Ref<BattleBuilding> building;
};
