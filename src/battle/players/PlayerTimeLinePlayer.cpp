#include "battle/players/PlayerTimeLinePlayer.h"

#include <utility>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/actors/ActorParamContainer.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/players/PlayerAnimationController.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleLogic.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/BulletManager.h"
#include "framework/CRC32.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "realtime/ActionHistoryManager.h"

namespace {

constexpr std::int32_t RoomFramesOfOne = OstravinsSharedUtil::TimeLineFpsPerOstravinsFsp;

bool ShowsEffects() { return AppDelegator::Instance()->ConfigInstance()->OptionPlayerSkillEffectIsOn(); }

}  // namespace

PlayerTimeLinePlayer::PlayerTimeLinePlayer(BattleSceneManager& bsm, ::Player& player)
    : TimeLinePlayerBase(bsm, player), player(&player) {}

void PlayerTimeLinePlayer::Reset() {
    TimeLinePlayerBase::Reset();
    EvtTrailFinish();
}

void PlayerTimeLinePlayer::Move(float moveSpeed) { player->SimpleMove(moveSpeed); }

// --- what is only seen and heard

void PlayerTimeLinePlayer::EvtMotionPlay(const TimeLineData& data) {
    player->AnimationController()->PlayActionMotion(data.MotionPlayEvent.MotionId, 0);
}

void PlayerTimeLinePlayer::StopMotion(std::int32_t untilFrame) {
    player->AnimationController()->SetStopFrame(startFrame + RoomFramesOfOne * untilFrame, {});
}

void PlayerTimeLinePlayer::EvtMotionStop(const TimeLineData& data) {
    if (data.Frame > 0) StopMotion(data.RaiseFrame + data.Frame);
}

void PlayerTimeLinePlayer::EvtEffectPlay(const TimeLineData& data) {
    if (ShowsEffects()) EffectPlay(bsm->EfxPlayerBattle(), data.EffectPlayEvent);
}

void PlayerTimeLinePlayer::EvtEffectKickTrigger(const TimeLineData& data) {
    std::uint32_t handle = 0;
    auto* effects = bsm->EfxPlayerBattle().Get();
    if (effects && TryGetEffectHandleId(data.EffectKickTriggerEvent.HandleId, handle))
        effects->KickTriggerHandleID(handle, data.EffectKickTriggerEvent.Trigger);
}

void PlayerTimeLinePlayer::EvtVoicePlay(const TimeLineData& data) {
    player->PlayVoice(static_cast<VoiceType>(data.VoicePlayEvent.VoiceId));
}

void PlayerTimeLinePlayer::EvtCutIn(const TimeLineData& data) {
    const auto& cutIn = data.CutInEvent;
    if (cutIn.MotionStopFrame > 0) StopMotion(data.RaiseFrame + cutIn.MotionStopFrame);
    if (cutIn.SeId != 0) bsm->PlaySe(Ostravins::GameSound::PlayerType::Battle, cutIn.SeId, player->AreaId(), 0, player);
    if (cutIn.EffectID != 0) {
        Quon::FX::FxExpression expression;
        expression.SetTrigger(cutIn.EffectTrigger);
        bsm->PlayEffect(
            player, bsm->EfxPlayerBattle(), cutIn.EffectID, 0, nullptr, player->Position(), engine::NoRotation,
            {1, 1, 1}, false, false, false, cutIn.EffectTrigger != 0 ? &expression : nullptr);
    }
    const bool isItem = player->CurState() == ::Player::State::UseItem;
    bsm->StartCutIn(player->ActorId(), isItem ? CutinType::PlayerUseItem : CutinType::PlayerUseSkill,
                    isItem ? player->UseItemId() : player->UseSkillId(), cutIn.Rarity);
}

void PlayerTimeLinePlayer::EvtTrailStart(const TimeLineData& data) {
    if (!ShowsEffects()) return;
    Ostravins::AttackAttribute attribute{};
    std::int32_t elementValue = 0, killer = 0;
    player->ParamContainer()->GetAttackAttribute(
        data.TrailEvent.EquipParamType, false, attribute, elementValue, killer);
    timeline::EffectPlayEvent effect = data.TrailEvent.EffectEvent;
    effect.Trigger = OstravinsBattleUtil::GetEffectTrigger(attribute);
    trailEffectHandleId = EffectPlay(bsm->EfxPlayerBattle(), effect);
}

void PlayerTimeLinePlayer::EvtChangeWeaponEnable(const TimeLineData& data) {
    const auto& weapons = data.ChangeWeaponEnableEvent;
    player->EnabledWeapons(weapons.IsEnable, weapons.IsRightHand, weapons.IsLeftHand);
}

void PlayerTimeLinePlayer::EvtSkillCameraStart(const TimeLineData& data) {
    if (!player->IsControlPlayer()) return;
    player->Taken().Take({player.Get(), &::Player::SetSkillCamera});
    bsm->PlayerManager()->SkillCameraStart(*player, data.SkillCameraEvent.ToFOV);
}

void PlayerTimeLinePlayer::EvtSkillCameraFinish(const TimeLineData&) {
    player->Taken().GiveBack({player.Get(), &::Player::SetSkillCamera});
}

void PlayerTimeLinePlayer::EvtBossShowMiniMap(const TimeLineData&) {
    if (player->IsControlPlayer()) bsm->ShowAllBossToMiniMap();
}

// --- how the player moves

void PlayerTimeLinePlayer::EvtMoveStart(const TimeLineData& data) {
    speed = static_cast<float>(data.MovePlayEvent.Ratio) / 100;
}

void PlayerTimeLinePlayer::EvtMoveFinish(const TimeLineData&) {
    speed = 0;
    player->SimpleMove(0);
}

void PlayerTimeLinePlayer::EvtCurveMoveStart(const TimeLineData& data, RoomFrame battleFrame) {
    StartCurve(data.CurveMoveEvent, battleFrame);
}

void PlayerTimeLinePlayer::EvtCurveMoveFinish(const TimeLineData&) {
    EndCurve();
    player->SimpleMove(0);
}

void PlayerTimeLinePlayer::EvtDirChange(const TimeLineData& data) {
    const auto angle = static_cast<float>(data.DirChangeEvent.Angle);
    if (data.DirChangeEvent.DirChangeType == DirChangeType::Self) player->ChangeDir(angle);
    else if (data.DirChangeEvent.DirChangeType == DirChangeType::ToEnemy)
        player->ChangeDirFromTargetActor(Ostravins::ActorType::Enemy, angle);
}

void PlayerTimeLinePlayer::EvtAreaChange(const TimeLineData& data) {
    const auto& change = data.AreaChangeEvent;
    if (player->IsControlPlayer())
        bsm->ActionHistoryManager()->RegistAreaChangeCommand(
            player->ActorType(), player->ActorId(), bsm->GameFrame(), change.NextAreaId, change.NextPointId,
            change.isRespawnPosition);
}

// --- what the player does to others

void PlayerTimeLinePlayer::EvtAttackStart(const TimeLineData& data) {
    const auto& attack = data.AttackStartEvent;
    player->ActivateAttackCollision(attack.NodeType, attack.DamageParamId, player->CurrentActionId(),
                                    attack.CollisionWidth, attack.CollisionHeight);
}

void PlayerTimeLinePlayer::EvtAttackFinish(const TimeLineData& data) {
    player->DeactivateAttackCollision(data.AttackFinishEvent.NodeType);
}

void PlayerTimeLinePlayer::EvtAttackNoWeapon(const TimeLineData& data) {
    if (player->IsControlPlayer())
        bsm->BattleLogic()->AttackNoWeaponCollision(data.AttackNoWeaponEvent, *player, nullptr);
}

void PlayerTimeLinePlayer::EvtBulletFire(const TimeLineData& data) {
    const auto& shot = data.BulletFireEvent;
    const bool isFromHand =
        shot.MuzzleType == Tavro::NameId("RightHand") || shot.MuzzleType == Tavro::NameId("LeftHand");
    const std::uint32_t target = player->LockOnTargetId() != 0 ? player->LockOnTargetId() : player->AutoTargetActorId();
    bsm->BulletManager()->CreateAndShot(
        shot.BulletId, player->CurrentActionLevel(), player->CurrentActionId(), player,
        target != 0 ? bsm->EnemyManager()->GetActor(target) : nullptr,
        isFromHand ? GetMuzzleTransform(shot.MuzzleType)->Position() : player->Position(), shot.OffsetAngleX,
        shot.OffsetAngleY, player->IsControlPlayer());
}

void PlayerTimeLinePlayer::EvtBuffRise(const TimeLineData& data) {
    const auto& buff = data.BuffRiseEvent;
    if (player->IsControlPlayer())
        bsm->BattleLogic()->RaiseBuff(
            *bsm->TableContainer(), buff.BuffId, player->CurrentActionLevel(), *player, buff.RangeType, buff.TargetType,
            buff.RangeValue, buff.RangeHeight, buff.RangeOffset, buff.ApplyType, 0);
}

void PlayerTimeLinePlayer::EvtHeal(const TimeLineData& data) {
    const auto& heal = data.HealEvent;
    if (player->IsControlPlayer())
        bsm->BattleLogic()->RaiseHeal(heal.HealParamId, player->CurrentActionLevel(), *player, heal.RangeType,
                                      heal.TargetType, heal.RangeValue, heal.RangeHeight, heal.RangeOffset);
}

void PlayerTimeLinePlayer::EvtRaiseHateEvent(const TimeLineData& data) {
    const auto& hate = data.RaiseHateEvent;
    if (player->IsControlPlayer())
        bsm->BattleLogic()->RiseHate(
            hate.HateId, *player, hate.RangeType, hate.TargetType, hate.RangeValue, hate.RangeHeight, hate.RangeOffset);
}

// --- what becomes of the action

void PlayerTimeLinePlayer::EvtToIdle(const TimeLineData&) { player->ToIdle(); }
void PlayerTimeLinePlayer::EvtUnlockAttack(const TimeLineData&) { player->UnlockAttack(); }

void PlayerTimeLinePlayer::EvtCoolTimeTrigger(const TimeLineData&) {
    if (player->IsControlPlayer()) player->PassedCoolTrigger();
}

void PlayerTimeLinePlayer::EvtCoolTimeStart(const TimeLineData&) {
    if (player->IsControlPlayer()) player->ExecuteSkill();
}

void PlayerTimeLinePlayer::EvtNormalAttackCoolTimeStart(const TimeLineData&) {
    if (player->IsControlPlayer()) player->StartNormalAttackCoolTime();
}

void PlayerTimeLinePlayer::EvtInvincibleStart(const TimeLineData&) {
    player->Taken().Take({player.Get(), &::Player::SetInvincibleByAction});
}

void PlayerTimeLinePlayer::EvtInvincibleFinish(const TimeLineData&) {
    player->Taken().GiveBack({player.Get(), &::Player::SetInvincibleByAction});
}
