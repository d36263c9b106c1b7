/*
 * Plays a timeline on one player character, with the hooks of the base class turned on that
 * character. Beyond motions, sounds and attacks it also handles cut-ins, trails, weapons and
 * camera shake, and it overrides Reset and EvtTimeLineFinish because trails and weapons must be
 * put back afterwards.
 */
#pragma once

#include "tools/timeline_preview/TimeLinePreviewPlayerBase.h"

class Player;

class PlayerTimeLinePreviewPlayer final : public TimeLinePreviewPlayerBase {
public:
    PlayerTimeLinePreviewPlayer(TimeLinePreviewManager& tlpManager, ::Player& player);
    /// From the middle of the stage.
    void Start(std::shared_ptr<const TimeLineFlowData> flow) override;
    void Reset() override;

protected:
    void EvtMotionPlay(const TimeLineData& data) override;
    void EvtEffectPlay(const TimeLineData& data) override;
    void EvtSoundPlay(const TimeLineData& data) override;
    void EvtVoicePlay(const TimeLineData& data) override;
    void EvtDirChange(const TimeLineData& data) override;
    void EvtAttackStart(const TimeLineData& data) override;
    void EvtAttackFinish(const TimeLineData& data) override;
    void EvtBulletFire(const TimeLineData& data) override;
    void EvtToIdle(const TimeLineData& data) override;
    void EvtCutIn(const TimeLineData& data) override;
    void EvtTrailStart(const TimeLineData& data) override;
    void EvtMotionStop(const TimeLineData& data) override;
    void EvtEffectKickTrigger(const TimeLineData& data) override;
    void EvtChangeWeaponEnable(const TimeLineData& data) override;
    void EvtShakeCamera(const TimeLineData& data) override;
    void EvtTimeLineFinish() override;
    void Move(float moveSpeed) override;

private:
    using TimeLinePreviewPlayerBase::EffectPlay;
    // An overload declared here would hide the base's functions of the same name, hence the using
    // declaration above. The result is the effect's handle, which EvtTrailStart stores.
    std::uint32_t EffectPlay(const timeline::EffectPlayEvent& event);
    engine::Ref<::Player> player;
};
