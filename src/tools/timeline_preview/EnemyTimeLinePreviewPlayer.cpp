/*
 * Plays a timeline's events on an enemy, so that an action can be watched outside a real fight.
 * Start() puts the enemy back in its place and hands the flow to the base class, and the Evt
 * handlers then pass single events on to the enemy's animation, effects, sounds and collisions.
 * Some events come in pairs that must match, such as the start and finish of an attack or of
 * invincibility.
 */
#include "tools/timeline_preview/EnemyTimeLinePreviewPlayer.h"

#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyAnimationController.h"
#include "battle/world/BulletManager.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "tools/timeline_preview/TimeLinePreviewManager.h"

EnemyTimeLinePreviewPlayer::EnemyTimeLinePreviewPlayer(TimeLinePreviewManager& tlpManager, Enemy& enemy)
    : TimeLinePreviewPlayerBase(tlpManager, enemy), enemy(&enemy) {
    enemy.SetRotationEuler({0, 180, 0});
}

void EnemyTimeLinePreviewPlayer::Start(std::shared_ptr<const TimeLineFlowData> flow) {
    // Move() and the direction events may have changed the enemy in an earlier run, so position,
    // heading and speed are reset before the flow is set up.
    enemy->Object()->SetLocalPosition({0, 0, 0});
    enemy->SetRotationEuler({0, 180, 0});
    enemy->SimpleAssaultMove(0);
    Setup(std::move(flow), bsm->ClientRoomFrame());
}

void EnemyTimeLinePreviewPlayer::Move(float moveSpeed) { enemy->SimpleAssaultMove(moveSpeed); }

// --- what is seen and heard

void EnemyTimeLinePreviewPlayer::EvtMotionPlay(const TimeLineData& data) {
    enemy->GetAnimationController()->PlayActionMotion(
        data.MotionPlayEvent.MotionId, data.MotionPlayEvent.CrossFadeDuration);
}
void EnemyTimeLinePreviewPlayer::EvtGenericMotionPlay(const TimeLineData& data) {
    // Here MotionId is the number of an animator state, not of a motion. The cast does not check
    // it.
    enemy->GetAnimationController()->SetAnimatorState(
        static_cast<EnemyAnimationController::AnimatorState>(data.MotionPlayEvent.MotionId), 1);
}
void EnemyTimeLinePreviewPlayer::EvtMotionStop(const TimeLineData& data) {
    // The stop lasts a number of frames from the event: raised at 120 with a length of 15, it ends
    // at 135. A length of zero or less stops nothing.
    if (data.Frame > 0) StopMotion(*enemy->GetAnimationController(), data.RaiseFrame + data.Frame);
}
void EnemyTimeLinePreviewPlayer::EvtToIdle(const TimeLineData&) { enemy->ToIdleForPreview(); }

void EnemyTimeLinePreviewPlayer::EvtEffectPlay(const TimeLineData& data) {
    PlayEffect(enemy->GetEffectPlayer(), data.EffectPlayEvent, data.EffectPlayEvent.HandleId);
}
void EnemyTimeLinePreviewPlayer::EvtEffectKickTrigger(const TimeLineData& data) {
    KickEffect(enemy->GetEffectPlayer(), data.EffectKickTriggerEvent);
}

void EnemyTimeLinePreviewPlayer::EvtSoundPlay(const TimeLineData& data) {
    // An enemy without a sound player stays silent.
    if (auto* sounds = enemy->GetSoundPlayer()) sounds->Request(data.SePlayEvent.SeId, 0, enemy->Position());
}
void EnemyTimeLinePreviewPlayer::EvtVoicePlay(const TimeLineData& data) {
    // Voices come from the preview manager's player and, unlike the sounds above, are requested
    // without a position.
    if (auto* sounds = tlpManager->GetSoundPlayer(Ostravins::GameSound::PlayerType::Voice))
        sounds->Request(data.VoicePlayEvent.VoiceId);
}

void EnemyTimeLinePreviewPlayer::EvtTextureChange(const TimeLineData& data) {
    enemy->SetTexture(data.TextureChangeEvent.SetTextureIndex);
}
void EnemyTimeLinePreviewPlayer::EvtChangeWeaponEnable(const TimeLineData& data) {
    enemy->ChangeWeaponEnable(data.ChangeWeaponEnableEvent.IsEnable, data.ChangeWeaponEnableEvent.WeaponIndex);
}

void EnemyTimeLinePreviewPlayer::EvtDirChange(const TimeLineData& data) {
    const auto angle = static_cast<float>(data.DirChangeEvent.Angle);
    // Self passes the angle straight to the enemy, while ToEnemy leaves the turn to the manager.
    // Other types change nothing.
    if (data.DirChangeEvent.DirChangeType == DirChangeType::Self) enemy->ChangeDir(angle);
    else if (data.DirChangeEvent.DirChangeType == DirChangeType::ToEnemy)
        tlpManager->ChangeEnemyDirFromPlayerRoot(*enemy, angle);
}

// --- its attacks

void EnemyTimeLinePreviewPlayer::EvtAttackStart(const TimeLineData& data) {
    const auto& attack = data.AttackStartEvent;
    // The collision stays active until EvtAttackFinish() names the same NodeType, which also hides
    // the collider shown here.
    enemy->ActivateAttackCollision(attack.NodeType, attack.DamageParamId, enemy->CurrentActionLevel(),
                                   attack.CollisionWidth, attack.CollisionHeight);
    ShowCollider(*enemy, attack);
}

void EnemyTimeLinePreviewPlayer::EvtAttackFinish(const TimeLineData& data) {
    enemy->DeactivateAttackCollision(data.AttackFinishEvent.NodeType);
    HideCollider(data.AttackFinishEvent.NodeType);
}

void EnemyTimeLinePreviewPlayer::EvtBulletFire(const TimeLineData& data) {
    // Level, action id and muzzle position are read when the event is raised, so the shot starts
    // from the pose of that moment.
    const auto& shot = data.BulletFireEvent;
    if (auto* bullets = bsm->BulletManager())  // a staging has none
        bullets->CreateAndShot(
            shot.BulletId, enemy->CurrentActionLevel(), static_cast<std::uint32_t>(enemy->GetActionId()), enemy,
            nullptr, GetMuzzleTransform(shot.MuzzleType)->Position(), shot.OffsetAngleX, shot.OffsetAngleY, false);
}

// Invincibility is counted, so spans may overlap: after two starts and one finish, one is still
// open.
void EnemyTimeLinePreviewPlayer::EvtInvincibleStart(const TimeLineData&) { enemy->IncrInvincibleCount(); }
void EnemyTimeLinePreviewPlayer::EvtInvincibleFinish(const TimeLineData&) { enemy->DecrInvincibleCount(); }
