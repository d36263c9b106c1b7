#pragma once

#include "battle/actors/TimeLinePlayerBase.h"

class Player;

/// Plays a player's actions. Everybody sees them; what changes the battle comes from the player's own device only.
class PlayerTimeLinePlayer final : public TimeLinePlayerBase {
public:
    PlayerTimeLinePlayer(BattleSceneManager& bsm, ::Player& player);
    void Reset() override;
    /// Nothing is left that could end the action.
    bool IsOver() const { return currentIndex >= maxNum; }

protected:
    void EvtMotionPlay(const TimeLineData& data) override;
    void EvtEffectPlay(const TimeLineData& data) override;
    void EvtVoicePlay(const TimeLineData& data) override;
    void EvtMoveStart(const TimeLineData& data) override;
    void EvtMoveFinish(const TimeLineData& data) override;
    void EvtDirChange(const TimeLineData& data) override;
    void EvtCoolTimeTrigger(const TimeLineData& data) override;
    void EvtCoolTimeStart(const TimeLineData& data) override;
    void EvtNormalAttackCoolTimeStart(const TimeLineData& data) override;
    void EvtAttackStart(const TimeLineData& data) override;
    void EvtAttackNoWeapon(const TimeLineData& data) override;
    void EvtAttackFinish(const TimeLineData& data) override;
    void EvtBuffRise(const TimeLineData& data) override;
    void EvtBulletFire(const TimeLineData& data) override;
    void EvtHeal(const TimeLineData& data) override;
    void EvtToIdle(const TimeLineData& data) override;
    void EvtCutIn(const TimeLineData& data) override;
    void EvtTrailStart(const TimeLineData& data) override;
    void EvtUnlockAttack(const TimeLineData& data) override;
    void EvtSkillCameraStart(const TimeLineData& data) override;
    void EvtSkillCameraFinish(const TimeLineData& data) override;
    void EvtInvincibleStart(const TimeLineData& data) override;
    void EvtInvincibleFinish(const TimeLineData& data) override;
    void EvtAreaChange(const TimeLineData& data) override;
    void EvtMotionStop(const TimeLineData& data) override;
    void EvtEffectKickTrigger(const TimeLineData& data) override;
    void EvtCurveMoveStart(const TimeLineData& data, RoomFrame battleFrame) override;
    void EvtCurveMoveFinish(const TimeLineData& data) override;
    void EvtChangeWeaponEnable(const TimeLineData& data) override;
    void EvtRaiseHateEvent(const TimeLineData& data) override;
    void EvtBossShowMiniMap(const TimeLineData& data) override;
    void Move(float moveSpeed) override;

private:
    /// In the timeline's own frames.
    void StopMotion(std::int32_t untilFrame);

    engine::Ref<::Player> player;
};
