#include "battle/players/PlayerTimeLinePlayer.h"

#include "battle/players/Player.h"
#include "engine/Unbuilt.h"

PlayerTimeLinePlayer::PlayerTimeLinePlayer(BattleSceneManager& bsm, ::Player& player)
    : TimeLinePlayerBase(bsm, player), player(&player) {}
void PlayerTimeLinePlayer::Reset() { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtMotionPlay(const TimeLineData&) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtEffectPlay(const TimeLineData&) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtSoundPlay(const TimeLineData&) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtVoicePlay(const TimeLineData&) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtMoveStart(const TimeLineData&) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtMoveFinish(const TimeLineData&) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtDirChange(const TimeLineData&) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtCoolTimeTrigger(const TimeLineData&) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtCoolTimeStart(const TimeLineData&) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtNormalAttackCoolTimeStart(const TimeLineData&) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtAttackStart(const TimeLineData&) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtAttackNoWeapon(const TimeLineData&) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtAttackFinish(const TimeLineData&) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtBuffRise(const TimeLineData&) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtBulletFire(const TimeLineData&) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtHeal(const TimeLineData&) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtToIdle(const TimeLineData&) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtCutIn(const TimeLineData&) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtTrailStart(const TimeLineData&) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtUnlockAttack(const TimeLineData&) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtSkillCameraStart(const TimeLineData&) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtSkillCameraFinish(const TimeLineData&) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtInvincibleStart(const TimeLineData&) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtInvincibleFinish(const TimeLineData&) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtAreaChange(const TimeLineData&) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtMotionStop(const TimeLineData&) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtEffectKickTrigger(const TimeLineData&) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtCurveMoveStart(const TimeLineData&, RoomFrame) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtCurveMoveFinish(const TimeLineData&) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtChangeWeaponEnable(const TimeLineData&) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtRaiseHateEvent(const TimeLineData&) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::EvtBossShowMiniMap(const TimeLineData&) { engine::Unbuilt(); }
void PlayerTimeLinePlayer::Move(float) { engine::Unbuilt(); }
