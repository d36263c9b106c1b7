#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/Health.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerAIBase.h"
#include "battle/players/PlayerAnimationController.h"
#include "battle/players/PlayerManager.h"
#include "battle/players/PlayerTimeLinePlayer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/StatusEffectContainer.h"
#include "engine/Crypto.h"
#include "gameplay_common/GameSound.h"
#include "masterdata/BattleRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/MessageRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/SoundRows.h"
#include "masterdata/TableContainer.h"
#include "realtime/BattleFlowMessages.h"

// --- how long it has lived

void Player::SetSurvivalTimeAtBattleStart(std::uint32_t minute, LocalTime startTime) {
    survivalTimeAtBattleStart = std::int64_t{minute} * 60;
    survivalTimeAtCurrentBattleStart = startTime;
}

std::int64_t Player::GetSurvivalSecondTime(LocalTime now) const {
    return survivalTimeAtBattleStart + (now - survivalTimeAtCurrentBattleStart) / OstravinsSharedUtil::FramePerSecond;
}

void Player::ResetSurvivalTime() {
    prevSurvivalTimeAtBattleStart = std::exchange(survivalTimeAtBattleStart, 0);
    prevSurvivalTimeAtCurrentBattleStart = survivalTimeAtCurrentBattleStart;
}

// --- voice and steps

std::uint32_t Player::GetVoiceRequestId(VoiceType type, const Ostravins::Master::VoiceTable& table) {
    const std::uint32_t ids[] = {table.Attack1, table.Attack2, table.Attack3, table.Build,
                                 table.Damage1, table.Damage2, table.Damage3, table.Breath};
    const auto index = static_cast<std::size_t>(type);
    return index < std::size(ids) ? ids[index] : 0;
}

void Player::PlayVoice(VoiceType type) {
    bsm->PlaySe(Ostravins::GameSound::PlayerType::Voice, GetVoiceRequestId(type, *cacheVoiceTable), AreaId(), 0, this);
}

void Player::PlayFootSteps() {
    constexpr std::uint32_t footStepsSeList[] = {4, 40001, 40002, 40003};
    if (auto* sounds = bsm->SoundPlayerBattle().Get(); sounds && IsControlPlayer())
        sounds->Request(footStepsSeList[engine::RandomNumber() % std::size(footStepsSeList)], 0, Position());
}

// --- levels and healing

void Player::LevelUp(std::uint32_t deltaLevel) {
    Ostravins::ActorParamContainer& parameters = *ParamContainer();
    Health::LevelUp(parameters, deltaLevel, *bsm->TableContainer());
    if (currentAttackData) currentAttackData->RecoverCoolTime();
    if (IsControlPlayer()) parameters.CalcBattlePower(*battlePowerCalcParam);
}

void Player::HealAtHome() { ActorParameter()->Revive(true, 100); }

// --- the battle's end

void Player::OnResult(BattleResultType result) {
    CancelReadyBuilding(false);
    timeLine->Reset();
    aiRoutine = nullptr;
    resultType = result;
    if (result == BattleResultType::BackHome) To(&Player::IdleLogic);
    else if (result == BattleResultType::Win) {
        if (CurState() != State::AreaChange) Stop();
    } else if (CurState() == State::Move) To(&Player::IdleLogic);
    if (CurState() == State::Move || CurState() == State::BuildingMove) animationController->MoveStop();
    moveDist = {0, 0, 0};
    SetMoveVector({0, 0, 0});
    myRigidBody->SetVelocity({0, 0, 0});
}

void Player::SetWin(engine::SceneObject* root) {
    moveDist = {0, 0, 0};
    SetMoveVector({0, 0, 0});
    SetPosition(root, {0, 0, 0});
    SetLocalRotationEuler({0, 0, 0});
    animationController->Win();
    isCheering = true;
}

void Player::StartClearAnimation() { animationController->Win(); }
bool Player::IsFinishedClearAnimation() const { return animationController->IsFinishedWinAnim(); }

// --- company

std::vector<std::uint32_t> Player::PartyMember() const {
    std::vector<std::uint32_t> members = BattleDataContainer::PartyOf(ActorId()).Members;
    std::erase(members, ActorId());
    return members;
}

void Player::LeaveFromParty() {
    if (!IsControlPlayer()) return;
    ::BattleUI& ui = *bsm->BattleUI();
    for (const std::uint32_t member : PartyMember()) {
        ui.RemovePartyPlayerObject(member);
        ui.RemoveMinimapActor(::Ostravins::ActorType::Player, member);
    }
    BattleDataContainer::SetParty(0, {ActorId()});
    ui.SetPlayerIndexToPlayerUI(ActorId(), 0);
    ui.SetMyPlayerIndexMiniMap(ActorId(), 1);
    ui.SetMyPlayerIndexPlayerTarget(ActorId(), 1);
}

void Player::FinishPlayerSearch() {
    SetSearchTargetActorId(0);
    SetIsSyncSearchTarget(false);
}

void Player::RecoverParam(const Ostravins::RecoverPlayerSocketType& recoverCommand) {
    SetPosition(recoverCommand.Position.ToPosition());
    FixSpawnPosition();
    ActorParameter()->Hp = recoverCommand.Hp;
}

void Player::FixSpawnPosition() {
    constexpr engine::LayerMask mask = OstravinsBattleUtil::PlayerPositionCheckLayer;
    if (!CheckAppearable(Position() + engine::Up * (moveCollider->radius * SeekAppearablePointPosYScale), mask))
        SetPosition(SeekAppearablePoint(mask));
}

// --- what others see of it

void Player::RiseBuff(std::span<BuffController_BuffData> buffs) {
    const auto& names = bsm->TableContainer()->StatusEffectTypeNameAccessor();
    for (const BuffController_BuffData& buff : buffs) {
        if (!buff.IsActive || buff.GetEffectType() != StatusEffectValue::EffectType::Buff || !names) continue;
        if (const std::string name = OstravinsAccessorUtil::GetMessage(buff.TargetType, *names); !name.empty())
            bsm->BattleUI()->RegisterActivityWindowMsg(ActorId(), name, 0);
    }
}

void Player::HitStop(int hitStopFrame, int delayFrame) {
    animationController->SetStopFrame(RoomFrame{hitStopFrame}, RoomFrame{delayFrame});
}
