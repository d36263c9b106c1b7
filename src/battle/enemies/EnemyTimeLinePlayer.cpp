#include "battle/enemies/EnemyTimeLinePlayer.h"

#include "battle/enemies/Enemy.h"
#include "engine/Unbuilt.h"

EnemyTimeLinePlayer::EnemyTimeLinePlayer(BattleSceneManager& bsm, Enemy& owner)
    : TimeLinePlayerBase(bsm, owner), enemy(&owner) {}
void EnemyTimeLinePlayer::Move(float) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtMotionPlay(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtEffectPlay(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtSoundPlay(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtVoicePlay(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtMoveStart(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtMoveFinish(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtDirChange(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtAttackStart(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtAttackFinish(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtBuffRise(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtBulletFire(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtHeal(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtToIdle(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtInvincibleStart(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtInvincibleFinish(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtAreaChange(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtMotionStop(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtEventPlay(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtEffectKickTrigger(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtCurveMoveStart(const TimeLineData&, RoomFrame) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtCurveMoveFinish(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtWaitAIProcess(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtAttackNoWeapon(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtGenericMotionPlay(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtEnemySuicide(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtEnemyToOutSide(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtEnemyBackFromOutSide(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtFinishSpecialAction(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtEscapeStart(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtEscapeFinish(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtSummon(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtEnemySupportersLockTargetToPlayer(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtTextureChange(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtEnemySkillMessage(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtChangeWeaponEnable(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtEnemyBossLockTargetToPlayer(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtEnemyActionToHoldPlayer(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtEnemyModeChange(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtTeleportReady() { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtTeleport() { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtNextTimeLine(const TimeLineData&) { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtDemoNameStart() { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtDemoNameEnd() { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtPlayCameraAnim() { engine::Unbuilt(); }
void EnemyTimeLinePlayer::EvtFinish() { engine::Unbuilt(); }
