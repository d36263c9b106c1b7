#include "battle/enemies/EnemyTimeLinePlayer.h"

#include <algorithm>
#include <utility>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/enemies/EnemyAIData.h"
#include "battle/enemies/EnemyAnimationController.h"
#include "battle/enemies/EnemyCoprocessor.h"
#include "battle/hud/messages/BattleBossStagingName.h"
#include "battle/hud/BattleUI.h"
#include "battle/scene/BattleCameraManager.h"
#include "battle/scene/BattleLogic.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/BulletManager.h"
#include "battle/world/HitCollisionController.h"
#include "battle/world/MapManager.h"
#include "gameplay_common/DemoCamera.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "realtime/ActionHistoryManager.h"

namespace {
constexpr std::int32_t RoomFramesOfOne = OstravinsSharedUtil::TimeLineFpsPerOstravinsFsp;
}

EnemyTimeLinePlayer::EnemyTimeLinePlayer(BattleSceneManager& bsm, Enemy& owner)
    : TimeLinePlayerBase(bsm, owner), enemy(&owner) {}

void EnemyTimeLinePlayer::Start(std::shared_ptr<const TimeLineFlowData> flow) {
    const bool isThere = flow != nullptr;
    TimeLinePlayerBase::Start(std::move(flow));
    if (isThere) return;
    // Only events end an action; without any it would go on for ever.
    enemy->SetIsFinishedStaging(true);
    enemy->ToIdle();
}

void EnemyTimeLinePlayer::Move(float moveSpeed) { enemy->SimpleAssaultMove(moveSpeed); }

// --- what is only seen and heard

void EnemyTimeLinePlayer::EvtMotionPlay(const TimeLineData& data) {
    enemy->GetAnimationController()->PlayActionMotion(
        data.MotionPlayEvent.MotionId, data.MotionPlayEvent.CrossFadeDuration);
}

void EnemyTimeLinePlayer::EvtGenericMotionPlay(const TimeLineData& data) {
    enemy->GetAnimationController()->SetAnimatorState(
        static_cast<EnemyAnimationController::AnimatorState>(data.MotionPlayEvent.MotionId), 1);
}

void EnemyTimeLinePlayer::EvtMotionStop(const TimeLineData& data) {
    if (data.Frame > 0)
        enemy->GetAnimationController()->SetStopFrame(
            startFrame + RoomFramesOfOne * (data.RaiseFrame + data.Frame), {});
}

void EnemyTimeLinePlayer::EvtEffectPlay(const TimeLineData& data) {
    const AppDelegator* app = AppDelegator::Instance();  // none where a battle is looked at by itself
    if (!app || app->ConfigInstance()->OptionMonsterAttackEffectIsOn())
        EffectPlay(enemy->GetEffectPlayer(), data.EffectPlayEvent);
}

void EnemyTimeLinePlayer::EvtEffectKickTrigger(const TimeLineData& data) {
    std::uint32_t handle = 0;
    auto* effects = bsm->EfxPlayerBattle().Get();
    if (TryGetEffectHandleId(data.EffectKickTriggerEvent.HandleId, handle) && effects)
        effects->KickTriggerHandleID(handle, data.EffectKickTriggerEvent.Trigger);
}

void EnemyTimeLinePlayer::EvtVoicePlay(const TimeLineData& data) {
    bsm->PlaySe(Ostravins::GameSound::PlayerType::Voice, data.VoicePlayEvent.VoiceId, enemy->AreaId(), 0);
}

void EnemyTimeLinePlayer::EvtTextureChange(const TimeLineData& data) {
    enemy->SetTexture(data.TextureChangeEvent.SetTextureIndex);
}

void EnemyTimeLinePlayer::EvtChangeWeaponEnable(const TimeLineData& data) {
    enemy->ChangeWeaponEnable(data.ChangeWeaponEnableEvent.IsEnable, data.ChangeWeaponEnableEvent.WeaponIndex);
}

void EnemyTimeLinePlayer::EvtEnemySkillMessage(const TimeLineData& data) {
    const auto& message = data.EnemySkillMessageEvent;
    bsm->OnRiseEnemySkill(*enemy, message.MessageId, message.DispTime, message.Priority, message.MessageType);
}

void EnemyTimeLinePlayer::EvtDemoNameStart() {
    if (auto* ui = bsm->BattleUI().Get()) ui->BattleBossStagingName()->StartAnim();
}
void EnemyTimeLinePlayer::EvtDemoNameEnd() {
    if (auto* ui = bsm->BattleUI().Get()) ui->BattleBossStagingName()->Object()->SetActive(false);
}
void EnemyTimeLinePlayer::EvtPlayCameraAnim() {
    auto* cameras = bsm->BattleCameraManager();
    if (DemoCamera* camera = cameras ? cameras->GetDemoCamera() : nullptr) camera->StartCamera();
}
void EnemyTimeLinePlayer::EvtFinish() { enemy->SetIsFinishedStaging(true); }

// --- how it moves

void EnemyTimeLinePlayer::EvtMoveStart(const TimeLineData& data) {
    speed = static_cast<float>(data.MovePlayEvent.Ratio) / 100;
}

void EnemyTimeLinePlayer::EvtMoveFinish(const TimeLineData&) {
    speed = 0;
    enemy->SimpleAssaultMove(0);
}

void EnemyTimeLinePlayer::EvtCurveMoveStart(const TimeLineData& data, RoomFrame battleFrame) {
    StartCurve(data.CurveMoveEvent, battleFrame);
}

void EnemyTimeLinePlayer::EvtCurveMoveFinish(const TimeLineData&) {
    EndCurve();
    enemy->SimpleAssaultMove(0);
}

void EnemyTimeLinePlayer::EvtDirChange(const TimeLineData& data) {
    const auto angle = static_cast<float>(data.DirChangeEvent.Angle);
    switch (data.DirChangeEvent.DirChangeType) {
        case DirChangeType::Self: return enemy->ChangeDir(angle);
        case DirChangeType::ToEnemy: return enemy->ChangeDirFromTargetActor(angle);
        case DirChangeType::NearestWayPoint: return enemy->ChangeDirToNearestWayPoint(angle);
    }
}

void EnemyTimeLinePlayer::EvtAreaChange(const TimeLineData& data) {
    const auto& change = data.AreaChangeEvent;
    bsm->ActionHistoryManager()->RegistAreaChangeCommand(
        enemy->ActorType(), enemy->ActorId(), bsm->GameFrame(), change.NextAreaId, change.NextPointId,
        change.isRespawnPosition);
}

void EnemyTimeLinePlayer::EvtTeleportReady() { enemy->TeleportReady(); }
void EnemyTimeLinePlayer::EvtTeleport() { enemy->Teleport(); }

void EnemyTimeLinePlayer::EvtEnemyToOutSide(const TimeLineData&) { enemy->GetCoprocessor()->OnGoOutSide(); }

void EnemyTimeLinePlayer::EvtEnemyBackFromOutSide(const TimeLineData& data) {
    const auto* map = bsm->MapManager().Get();
    const std::uint8_t point = data.EnemyBackFromOutSideEvent.PointId;
    enemy->GetCoprocessor()->OnBackFromOutSide(
        map ? map->GetSpawnPositionFromPoint(SpawnPointType::Boss, enemy->AreaId(), point) : enemy->Position());
}

// --- what it does to others

void EnemyTimeLinePlayer::EvtAttackStart(const TimeLineData& data) {
    const auto& attack = data.AttackStartEvent;
    if (const TakenByAction::Switch striking(enemy.Get(), &Enemy::SetStriking); !enemy->Taken().Has(striking))
        enemy->Taken().Take(striking);
    enemy->ActivateAttackCollision(attack.NodeType, attack.DamageParamId, enemy->CurrentActionLevel(),
                                   attack.CollisionWidth, attack.CollisionHeight);
}

void EnemyTimeLinePlayer::EvtAttackFinish(const TimeLineData& data) {
    enemy->DeactivateAttackCollision(data.AttackFinishEvent.NodeType);
}

void EnemyTimeLinePlayer::EvtAttackNoWeapon(const TimeLineData& data) {
    const auto& attack = data.AttackNoWeaponEvent;
    bsm->BattleLogic()->AttackNoWeaponCollision(
        attack, *enemy, attack.IsUseMuzzle ? GetMuzzleTransform(attack.MuzzleType) : nullptr);
}

void EnemyTimeLinePlayer::EvtBuffRise(const TimeLineData& data) {
    const auto& buff = data.BuffRiseEvent;
    bsm->BattleLogic()->RaiseBuff(
        *bsm->TableContainer(), buff.BuffId, enemy->CurrentActionLevel(), *enemy, buff.RangeType, buff.TargetType,
        buff.RangeValue, buff.RangeHeight, buff.RangeOffset, buff.ApplyType, enemy->GetActionId());
}

void EnemyTimeLinePlayer::EvtHeal(const TimeLineData& data) {
    const auto& heal = data.HealEvent;
    bsm->BattleLogic()->RaiseHeal(heal.HealParamId, enemy->CurrentActionLevel(), *enemy, heal.RangeType,
                                  heal.TargetType, heal.RangeValue, heal.RangeHeight, heal.RangeOffset);
}

void EnemyTimeLinePlayer::EvtBulletFire(const TimeLineData& data) {
    const auto& shot = data.BulletFireEvent;
    bsm->BulletManager()->CreateAndShot(
        shot.BulletId, enemy->CurrentActionLevel(), static_cast<std::uint32_t>(enemy->GetActionId()), enemy,
        bsm->GetActor(enemy->TargetActorType(), enemy->TargetActorId()),
        GetMuzzleTransform(shot.MuzzleType)->Position(), shot.OffsetAngleX, shot.OffsetAngleY, false);
}

void EnemyTimeLinePlayer::EvtSummon(const TimeLineData& data) {
    bsm->SpawnEnemy(*enemy, data.SummonEvent.EffectId, data.SummonEvent.EffectTrigger);
}

void EnemyTimeLinePlayer::EvtEnemySupportersLockTargetToPlayer(const TimeLineData& data) {
    const auto& lock = data.EnemySupportersLockToTargetPlayerEvent;
    enemy->GetCoprocessor()->OnSupportersTargetLockToPlayer(lock.OriginId, lock.Time);
}

void EnemyTimeLinePlayer::EvtEnemyBossLockTargetToPlayer(const TimeLineData& data) {
    enemy->GetCoprocessor()->OnLockonEvent(data.EnemyBossLockToTargetPlayerEvent);
}

void EnemyTimeLinePlayer::EvtEnemyActionToHoldPlayer(const TimeLineData& data) {
    enemy->GetCoprocessor()->OnEventToHoldPlayer(data.EnemyActionToHoldPlayerEvent);
}

// --- what becomes of it

void EnemyTimeLinePlayer::EvtToIdle(const TimeLineData&) { enemy->ToIdle(); }

void EnemyTimeLinePlayer::EvtWaitAIProcess(const TimeLineData&) {
    if (auto* decision = enemy->GetAIData()) decision->RequestFromAttack = true;
    enemy->ToWaitAIProcess();
}

void EnemyTimeLinePlayer::EvtNextTimeLine(const TimeLineData& data) {
    enemy->OnWaitNextAIDecide(data.TimeLineNextCommand.NextTimeLineId);
}

void EnemyTimeLinePlayer::EvtInvincibleStart(const TimeLineData&) {
    enemy->Taken().Take({enemy.Get(), &Enemy::SetInvincibleByAction});
}

void EnemyTimeLinePlayer::EvtInvincibleFinish(const TimeLineData&) {
    enemy->Taken().GiveBack({enemy.Get(), &Enemy::SetInvincibleByAction});
}

void EnemyTimeLinePlayer::EvtEventPlay(const TimeLineData& data) {
    enemy->GetCoprocessor()->OnTimeLineEvent(data.EventPlayEvent.EventId);
}
void EnemyTimeLinePlayer::EvtFinishSpecialAction(const TimeLineData&) {
    enemy->GetCoprocessor()->OnEventFinishTimeLine();
}
void EnemyTimeLinePlayer::EvtEnemySuicide(const TimeLineData&) { enemy->GetCoprocessor()->OnSuicide(); }
void EnemyTimeLinePlayer::EvtEscapeStart(const TimeLineData&) { enemy->GetCoprocessor()->OnEventEscape(); }
void EnemyTimeLinePlayer::EvtEscapeFinish(const TimeLineData&) { enemy->GetCoprocessor()->OnEventEscapeFinish(); }

void EnemyTimeLinePlayer::EvtEnemyModeChange(const TimeLineData& data) {
    const auto change = data.EnemyModeChangeEvent;
    enemy->OnModeChange(change, change.IsEffectPlay ? EffectPlay(enemy->GetEffectPlayer(), change.EffectEvent) : 0);
    const auto* decision = enemy->GetAIData();
    bsm->ActionHistoryManager()->RegistActorModeChangeCommand(
        bsm->GameFrame(), Ostravins::ActorType::Enemy, enemy->ActorId(), change.ModeId,
        decision ? static_cast<std::uint8_t>(decision->ActionNumber) : 0);
}
