/*
 * Carries out the events of a timeline on a player character in the preview. A handler takes its
 * own part of TimeLineData and passes it on to the character, its animation controller, the effect
 * and sound players or the bullet manager, which it reaches through bsm and tlpManager. Start puts
 * the character back in its first pose and then hands the flow to the base class. The handle of
 * the trail effect is kept between events, so both Reset and the end of the timeline must finish
 * the trail.
 */
#include "tools/timeline_preview/PlayerTimeLinePreviewPlayer.h"

#include "battle/players/Player.h"
#include "battle/players/PlayerAnimationController.h"
#include "battle/world/BulletManager.h"
#include "framework/CRC32.h"
#include "framework/FxParam.h"
#include "framework/TimeBase.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "masterdata/SoundRows.h"
#include "masterdata/TableContainer.h"
#include "tools/timeline_preview/TimeLinePreviewManager.h"

using PlayerType = Ostravins::GameSound::PlayerType;

PlayerTimeLinePreviewPlayer::PlayerTimeLinePreviewPlayer(TimeLinePreviewManager& tlpManager, ::Player& player)
    : TimeLinePreviewPlayerBase(tlpManager, player), player(&player) {
    player.SetRotationEuler({0, 180, 0});
}

// A former run may have moved or turned the character, so place, heading and speed are set back
// before Setup takes the flow. The current room frame goes along as the point from which the
// timeline counts.
void PlayerTimeLinePreviewPlayer::Start(std::shared_ptr<const TimeLineFlowData> flow) {
    player->SetPosition({0, 0, 0});
    player->SetRotationEuler({0, 180, 0});
    player->SimpleMove(0);
    Setup(std::move(flow), bsm->ClientRoomFrame());
}

void PlayerTimeLinePreviewPlayer::Reset() {
    TimeLinePreviewPlayerBase::Reset();
    // A reset can come between the start and the finish of a trail; without this call the trail's
    // effect would be left over from the run that was cut short.
    EvtTrailFinish();
}

void PlayerTimeLinePreviewPlayer::EvtTimeLineFinish() {
    TimeLinePreviewPlayerBase::EvtTimeLineFinish();
    EvtTrailFinish();
    // Undoes whatever EvtChangeWeaponEnable did during the timeline, so that the next one starts
    // with the weapons of both hands enabled.
    player->EnabledWeapons(true, true, true);
}

void PlayerTimeLinePreviewPlayer::Move(float moveSpeed) { player->SimpleMove(moveSpeed); }

// --- what is seen

void PlayerTimeLinePreviewPlayer::EvtMotionPlay(const TimeLineData& data) {
    player->AnimationController()->PlayActionMotion(data.MotionPlayEvent.MotionId, 0);
}
void PlayerTimeLinePreviewPlayer::EvtMotionStop(const TimeLineData& data) {
    // StopMotion gets a frame on the timeline's own count, not a length: an event raised at frame
    // 30 with Frame 12 gives 42. With 0 or less nothing is stopped.
    if (data.Frame > 0) StopMotion(*player->AnimationController(), data.RaiseFrame + data.Frame);
}
void PlayerTimeLinePreviewPlayer::EvtToIdle(const TimeLineData&) { player->ToIdlePreview(); }

std::uint32_t PlayerTimeLinePreviewPlayer::EffectPlay(const timeline::EffectPlayEvent& event) {
    return PlayEffect(bsm->EfxPlayerBattle(), event, static_cast<std::uint32_t>(Quon::TimeBase::CurrentTick()));
}
void PlayerTimeLinePreviewPlayer::EvtEffectPlay(const TimeLineData& data) { EffectPlay(data.EffectPlayEvent); }
void PlayerTimeLinePreviewPlayer::EvtEffectKickTrigger(const TimeLineData& data) {
    KickEffect(bsm->EfxPlayerBattle(), data.EffectKickTriggerEvent);
}
void PlayerTimeLinePreviewPlayer::EvtTrailStart(const TimeLineData& data) {
    // The handle is kept because the trail is ended by a later event or by Reset; EvtEffectPlay
    // drops the handle it gets.
    trailEffectHandleId = EffectPlay(data.TrailEvent.EffectEvent);
}

// Motion stop, sound and effect are independent of each other, and each is left out when its
// number in the event is 0. The effect comes last because its check returns from the method.
void PlayerTimeLinePreviewPlayer::EvtCutIn(const TimeLineData& data) {
    const auto& cutIn = data.CutInEvent;
    if (cutIn.MotionStopFrame > 0) StopMotion(*player->AnimationController(), data.RaiseFrame + cutIn.MotionStopFrame);
    if (auto* sounds = tlpManager->GetSoundPlayer(PlayerType::Battle); sounds && cutIn.SeId != 0)
        sounds->Request(cutIn.SeId);
    auto* effects = bsm->EfxPlayerBattle().Get();
    if (!effects || cutIn.EffectID == 0) return;
    Quon::FX::FxExpression expression;
    expression.SetTrigger(cutIn.EffectTrigger);
    // The expression is passed only when there is a trigger to set; with a trigger of 0 the effect
    // is played without one.
    effects->Play(cutIn.EffectID, 0, player->Position(), cutIn.EffectTrigger != 0 ? &expression : nullptr);
}

void PlayerTimeLinePreviewPlayer::EvtChangeWeaponEnable(const TimeLineData& data) {
    const auto& weapons = data.ChangeWeaponEnableEvent;
    player->EnabledWeapons(weapons.IsEnable, weapons.IsRightHand, weapons.IsLeftHand);
}

void PlayerTimeLinePreviewPlayer::EvtShakeCamera(const TimeLineData& data) {
    // Shakes are for the one who controls the character; for another player's character the event
    // is dropped.
    if (player->IsControlPlayer()) TimeLinePreviewPlayerBase::EvtShakeCamera(data);
}

void PlayerTimeLinePreviewPlayer::EvtDirChange(const TimeLineData& data) {
    const auto angle = static_cast<float>(data.DirChangeEvent.Angle);
    // Self turns by the angle alone, ToEnemy applies the angle relative to an enemy. Other types
    // leave the heading as it is.
    if (data.DirChangeEvent.DirChangeType == DirChangeType::Self) player->ChangeDir(angle);
    else if (data.DirChangeEvent.DirChangeType == DirChangeType::ToEnemy)
        player->ChangeDirFromTargetActor(Ostravins::ActorType::Enemy, angle);
}

// --- what is heard

void PlayerTimeLinePreviewPlayer::EvtSoundPlay(const TimeLineData& data) {
    if (auto* sounds = tlpManager->GetSoundPlayer(data.SePlayEvent.PlayerType)) sounds->Request(data.SePlayEvent.SeId);
}

void PlayerTimeLinePreviewPlayer::EvtVoicePlay(const TimeLineData& data) {
    constexpr std::uint32_t maleVoice = 101, femaleVoice = 201;
    const bool isMale = player->GetPlayerData().Gender == Ostravins::GenderType::Male;
    Ostravins::Master::VoiceTable voice;
    auto* sounds = tlpManager->GetSoundPlayer(PlayerType::Voice);
    // The row of voices goes by gender, 101 for male and 201 otherwise, and GetVoiceRequestId then
    // picks the sound from that row. With no voice player or no such row the character stays
    // silent.
    if (sounds && bsm->TableContainer()->GetVoiceTable(isMale ? maleVoice : femaleVoice, voice))
        sounds->Request(::Player::GetVoiceRequestId(static_cast<VoiceType>(data.VoicePlayEvent.VoiceId), voice));
}

// --- its attacks

void PlayerTimeLinePreviewPlayer::EvtAttackStart(const TimeLineData& data) {
    const auto& attack = data.AttackStartEvent;
    player->ActivateAttackCollision(attack.NodeType, attack.DamageParamId, player->CurrentActionId(),
                                    attack.CollisionWidth, attack.CollisionHeight);
    // The collision that hits and the model that shows it are separate things. Both are taken away
    // by NodeType in EvtAttackFinish, so the finishing event must name the same node as this one.
    ShowCollider(*player, attack);
}

void PlayerTimeLinePreviewPlayer::EvtAttackFinish(const TimeLineData& data) {
    player->DeactivateAttackCollision(data.AttackFinishEvent.NodeType);
    HideCollider(data.AttackFinishEvent.NodeType);
}

void PlayerTimeLinePreviewPlayer::EvtBulletFire(const TimeLineData& data) {
    const auto& shot = data.BulletFireEvent;
    // Only the two hands are looked up as muzzles; with another MuzzleType the bullet starts at
    // the character's own position. No target is given, so the direction rests on the character
    // and the two offset angles.
    const bool isFromHand =
        shot.MuzzleType == Tavro::NameId("RightHand") || shot.MuzzleType == Tavro::NameId("LeftHand");
    bsm->BulletManager()->CreateAndShot(
        shot.BulletId, player->CurrentActionLevel(), player->CurrentActionId(), player, nullptr,
        isFromHand ? GetMuzzleTransform(shot.MuzzleType)->Position() : player->Position(), shot.OffsetAngleX,
        shot.OffsetAngleY, true);
}
