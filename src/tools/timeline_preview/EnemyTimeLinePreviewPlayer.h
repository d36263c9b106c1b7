/*
 * Plays a timeline on one enemy: the base class holds the course of a timeline, and the overrides
 * here are its hooks for motions, effects, sounds, attacks, bullets and movement.
 * PreviewBossStagingManager makes one for each entrance, once the enemy has been set up, and then
 * calls Start with the flow to be shown.
 */
#pragma once

#include "tools/timeline_preview/TimeLinePreviewPlayerBase.h"

class Enemy;

class EnemyTimeLinePreviewPlayer final : public TimeLinePreviewPlayerBase {
public:
    EnemyTimeLinePreviewPlayer(TimeLinePreviewManager& tlpManager, Enemy& enemy);
    /// From the middle of what it stands on.
    void Start(std::shared_ptr<const TimeLineFlowData> flow) override;

protected:
    void EvtMotionPlay(const TimeLineData& data) override;
    void EvtGenericMotionPlay(const TimeLineData& data) override;
    void EvtEffectPlay(const TimeLineData& data) override;
    void EvtSoundPlay(const TimeLineData& data) override;
    void EvtVoicePlay(const TimeLineData& data) override;
    void EvtDirChange(const TimeLineData& data) override;
    void EvtAttackStart(const TimeLineData& data) override;
    void EvtAttackFinish(const TimeLineData& data) override;
    void EvtBulletFire(const TimeLineData& data) override;
    void EvtToIdle(const TimeLineData& data) override;
    void EvtInvincibleStart(const TimeLineData& data) override;
    void EvtInvincibleFinish(const TimeLineData& data) override;
    void EvtMotionStop(const TimeLineData& data) override;
    void EvtEffectKickTrigger(const TimeLineData& data) override;
    void EvtTextureChange(const TimeLineData& data) override;
    void EvtChangeWeaponEnable(const TimeLineData& data) override;
    void Move(float moveSpeed) override;

private:
    // Only a reference: PreviewBossStagingManager resets and drops this player before it destroys
    // the enemy's object, so that the reference doesn't outlive it in use.
    engine::Ref<Enemy> enemy;
};
