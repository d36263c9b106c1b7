#pragma once

#include "battle/actors/TimeLinePlayerBase.h"

class Enemy;

/// Plays what an enemy does: attacks, special actions, its appearance.
class EnemyTimeLinePlayer : public TimeLinePlayerBase {
public:
    EnemyTimeLinePlayer(BattleSceneManager& bsm, Enemy& owner);
    void Start(std::shared_ptr<const TimeLineFlowData> flow) override;

protected:
    void Move(float moveSpeed) override;
    void EvtMotionPlay(const TimeLineData& data) override;
    void EvtEffectPlay(const TimeLineData& data) override;
    void EvtVoicePlay(const TimeLineData& data) override;
    void EvtMoveStart(const TimeLineData& data) override;
    void EvtMoveFinish(const TimeLineData& data) override;
    void EvtDirChange(const TimeLineData& data) override;
    void EvtAttackStart(const TimeLineData& data) override;
    void EvtAttackFinish(const TimeLineData& data) override;
    void EvtBuffRise(const TimeLineData& data) override;
    void EvtBulletFire(const TimeLineData& data) override;
    void EvtHeal(const TimeLineData& data) override;
    void EvtToIdle(const TimeLineData& data) override;
    void EvtInvincibleStart(const TimeLineData& data) override;
    void EvtInvincibleFinish(const TimeLineData& data) override;
    void EvtAreaChange(const TimeLineData& data) override;
    void EvtMotionStop(const TimeLineData& data) override;
    void EvtEventPlay(const TimeLineData& data) override;
    void EvtEffectKickTrigger(const TimeLineData& data) override;
    void EvtCurveMoveStart(const TimeLineData& data, RoomFrame battleFrame) override;
    void EvtCurveMoveFinish(const TimeLineData& data) override;
    void EvtWaitAIProcess(const TimeLineData& data) override;
    void EvtAttackNoWeapon(const TimeLineData& data) override;
    void EvtGenericMotionPlay(const TimeLineData& data) override;
    void EvtEnemySuicide(const TimeLineData& data) override;
    void EvtEnemyToOutSide(const TimeLineData& data) override;
    void EvtEnemyBackFromOutSide(const TimeLineData& data) override;
    void EvtFinishSpecialAction(const TimeLineData& data) override;
    void EvtEscapeStart(const TimeLineData& data) override;
    void EvtEscapeFinish(const TimeLineData& data) override;
    void EvtSummon(const TimeLineData& data) override;
    void EvtEnemySupportersLockTargetToPlayer(const TimeLineData& data) override;
    void EvtTextureChange(const TimeLineData& data) override;
    void EvtEnemySkillMessage(const TimeLineData& data) override;
    void EvtChangeWeaponEnable(const TimeLineData& data) override;
    void EvtEnemyBossLockTargetToPlayer(const TimeLineData& data) override;
    void EvtEnemyActionToHoldPlayer(const TimeLineData& data) override;
    void EvtEnemyModeChange(const TimeLineData& data) override;
    void EvtTeleportReady() override;
    void EvtTeleport() override;
    void EvtNextTimeLine(const TimeLineData& data) override;
    void EvtDemoNameStart() override;
    void EvtDemoNameEnd() override;
    void EvtPlayCameraAnim() override;
    void EvtFinish() override;

private:
    engine::Ref<Enemy> enemy;
};
