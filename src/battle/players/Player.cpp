#include "battle/players/Player.h"

#include "app/AppDelegator.h"
#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/StAilmentController.h"
#include "battle/players/AvatarPartsContainer.h"
#include "battle/players/NodeData.h"
#include "battle/players/PlayerAIBase.h"
#include "battle/players/PlayerAnimationController.h"
#include "battle/players/PlayerAnimationEventTrigger.h"
#include "battle/players/PlayerAutoHealController.h"
#include "battle/players/PlayerTimeLinePlayer.h"
#include "battle/players/ShadowController.h"
#include "battle/players/WeaponModelController.h"
#include "battle/scene/BattleLogic.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/HitCollisionController.h"
#include "battle/world/HitEventManager.h"
#include "battle/world/StatusEffectContainer.h"
#include "engine/Clock.h"
#include "framework/FadeController.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "gameplay_common/GameMessageUtil.h"
#include "masterdata/BattleRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/MasterEnumerations.h"
#include "masterdata/SoundRows.h"
#include "masterdata/TableContainer.h"
#include "tools/timeline_preview/TimeLinePreviewManager.h"
#include "ui/CommonUI.h"

using Ostravins::Master::StatusEffectType;

REGISTER_TEMPLATE("Assets/AssetBundle/Character/PlayerRootPrefab.prefab", Player)

namespace {

constexpr float moveSpeedBySec = 0.09f, moveSpeed = 4.48f;
constexpr std::int32_t moveFrame = 6;

/// Axes and bows are held in the left hand.
bool IsLeftHanded(std::uint32_t motionType) { return motionType == 4 || motionType == 5; }

}  // namespace

Player::Player()
    : cacheVoiceTable(engine::MakeOwn<Ostravins::Master::VoiceTable>()),
      battlePowerCalcParam(engine::MakeOwn<Ostravins::Master::BattlePowerCalcParam>()),
      skillData(engine::MakeOwn<Ostravins::Master::SkillMasterData>()) {}
Player::~Player() = default;

// --- set-up

void Player::Init(::Ostravins::ActorType actorType, BattleSceneManager& bsm) {
    ActorBase::Init(actorType, bsm);
    this->bsm = &bsm;
}

void Player::SetUp(BattleSceneManager& bsm, std::uint32_t id,
                   std::unique_ptr<Ostravins::ActorParamContainer> parameters) {
    ++useNumber;
    BeginUse(bsm, id, std::move(parameters));
    autoHealController = engine::MakeOwn<PlayerAutoHealController>();
    autoHealController->SetEndCallback(engine::Bind(this, &Player::StopAutoHealEffect));
    if (Ostravins::Master::JobList job;
        bsm.TableContainer() && bsm.TableContainer()->GetJobList(ParamContainer()->BaseId(), job))
        bsm.TableContainer()->GetBattlePowerCalcParamData(job.BattlePowerCalcId, *battlePowerCalcParam);
}

/// What a battle and the preview begin with alike.
void Player::BeginUse(BattleSceneManager& bsm, std::uint32_t id,
                      std::unique_ptr<Ostravins::ActorParamContainer> parameters) {
    static_cast<PlayerLife&>(*this) = {};
    SetIsInit(false);
    Init(::Ostravins::ActorType::Player, bsm);
    if (parameters) SetParamContainer(std::move(parameters));
    Object()->SetActive(true);
    Object()->SetRotation(engine::NoRotation);
    SetActorId(id);
    SetBodyLayer(OstravinsBattleUtil::LayerDummy);
    SetNextState(State::Idle);
    timeLine = engine::MakeOwn<PlayerTimeLinePlayer>(bsm, *this);
    To(&Player::IdleLogic);
    SetIsActive(true);
    if (ShadowController()) {
        ShadowController()->SetEnabled(true);
        ShadowController()->SetUp(70, 0);
    }
    InfoRoot()->SetLocalPosition({0, 1.6f, 0});
    BodyCenter()->SetLocalPosition({0, 0.8f, 0});
    areaChangeCallback = engine::Bind(&bsm, &BattleSceneManager::OnPlayerEnterAreaChangePoint);
    finishAreaChangeCallback = engine::Bind(&bsm, &BattleSceneManager::OnFinishAreaChange);
    SetCurrentActionLevel(1);
}

void Player::SetPlayerData(const PlayerAvatarData& avatarData) {
    playerData = avatarData;
    // Players choose their names: tags in them must not change the texts they stand in.
    playerData.UserName = GameMessageUtil::GetReplaceRichTextString(playerData.UserName, "");
    if (auto* parameters = ParamContainer()) {
        using Option = Ostravins::ActorParamContainer::DamageOption;
        parameters->SetDamageCalcLevel(static_cast<std::int32_t>(parameters->Level()));
        parameters->SetOffenseOption(Option::CriticalWince, true);
        parameters->SetDefenseOption(Option::ForceHealFaint, true);
    }
    CreateMoveData(moveSpeedBySec, moveSpeed, moveFrame);
    CreateAvoidData();
    SetWeaponType(playerData.RightWeaponId != 0 ? playerData.RightWeaponType : playerData.LeftWeaponType);
    if (!bsm || !ParamContainer() || !bsm->TableContainer()) return;
    CreateAttackData();
    const ::TableContainer& tables = *bsm->TableContainer();
    if (Ostravins::Master::JobLevelTable level;
        tables.GetJobLevelData(ParamContainer()->BaseId(), ParamContainer()->Level(), level))
        SetBlowWeight(level.BlowWeight);
    if (Ostravins::Master::VoiceTable voice; tables.GetVoiceTable(playerData.VoiceId, voice)) *cacheVoiceTable = voice;
}

void Player::SetupInitPos(Vec3 initPos, std::uint8_t areaId) {
    SetPosition(initPos);
    SetAreaId(areaId);
    SetNextAreaId(areaId);
}

void Player::SetAvatarParts(engine::SceneObject* model, const AvatarPartsContainer& avatarParts) {
    SetAvatarPartsForPreview(model, avatarParts);
    HitCollisionController()->SetupDefenseHitCollision(this);
    if (!IsControlPlayer()) HitCollisionController()->DeactivateDefenseHitCollision();
    // Until now there was nobody to be seen in his state.
    if (CurState() == State::Dead) animationController->Death();
    else if (CurState() == State::Idle && StAilmentController()->IsActive()) ComeToRest();
}

void Player::SetAvatarPartsForPreview(engine::SceneObject* model, const AvatarPartsContainer& avatarParts) {
    SetIsAvatarLoaded(true);
    animationController->SetBody(avatarParts.Body, avatarParts.MotionType);
    SetNodeData(avatarParts.NodeData);
    SetWeapon(avatarParts);
    SetupModel(model);
    SetMotionType(avatarParts.MotionType);
    SetHasShield(avatarParts.LeftWeaponType == Ostravins::WeaponType::Shield);
}

void Player::SetWeapon(const AvatarPartsContainer& avatarParts) {
    const bool isLeft = IsLeftHanded(avatarParts.MotionType);
    leftHandWeapon = avatarParts.LeftWeapon;
    rightHandWeapon = isLeft ? nullptr : avatarParts.RightWeapon.Get();
    weaponController = nullptr;
    if (engine::SceneObject* weapon = isLeft ? leftHandWeapon : rightHandWeapon)
        weaponController = weapon->GetInChildren<::WeaponModelController>();
    // Who carries two weapons is told of none: they hang below his hands all the same.
    if (::NodeData* nodes = avatarParts.NodeData; !weaponController && nodes)
        for (const auto& [hand, weapon] :
             {std::pair(nodes->RightHandRoot.Get(), &rightHandWeapon), {nodes->LeftHandRoot.Get(), &leftHandWeapon}}) {
            auto* held = hand ? hand->GetInChildren<::WeaponModelController>() : nullptr;
            if (!held) continue;
            *weapon = held->Object();
            if (!weaponController) weaponController = held;
        }
    HitCollisionController()->SetAttackHitTrigger(isLeft ? HitNodeType::LeftHand : HitNodeType::RightHand,
                                                  weaponController ? weaponController->HitCollision() : nullptr);
}

void Player::SetupModel(engine::SceneObject* model) {
    ActorBase::SetupModel(model);
    if (PlayerAnimationEventTrigger* trigger = animationController->EventTrigger())
        trigger->SetFootStepsCallback(engine::Bind(this, &Player::PlayFootSteps));
}

void Player::SetupCollision(BattleSceneManager& bsm) {
    ::HitEventManager* hits = bsm.HitEventManager();
    HitCollisionController()->SetupAttackHitCollision(
        this, engine::Bind(hits, &::HitEventManager::OnRiseHitEvent),
        engine::Bind(hits, &::HitEventManager::OnRiseHitStartEvent),
        engine::Bind(hits, &::HitEventManager::OnRiseHitFinishEvent), 0);
    HitCollisionController()->SetupDefenseHitCollision(this);
    SetMoveHitSize(moveCollider->radius);
}

bool Player::IsControlPlayer() const { return bsm && bsm->ControlPlayer() == this; }

void Player::SetControlPlayer() {
    placeDelay = SettlingSteps;  // others may have put him elsewhere
    aiRoutine = engine::MakeOwn<Player_PlayerManualAI>(*this);
    SetBodyLayer(OstravinsBattleUtil::LayerPlayer);
    const auto& effects = ParamContainer()->StatusEffectContainer();
    SetSkillCtPassive(effects.GetPercent(StatusEffectType::CoolTime));
    SetMagicCtPassive(effects.GetPercent(StatusEffectType::MagicCoolTime));
    SetBuildingCtPassive(effects.GetPercent(StatusEffectType::BuildingCoolTime));
    SetIsActiveBossMiniMapSkill(effects.GetValue(StatusEffectType::ShowMiniMap) > 0);
    HitCollisionController()->ActivateDefenseHitCollision();
}

/// What he carries or plays must not stay with whoever has his place next. What he has thrown lands.
void Player::EndEffects() {
    CancelReadyBuilding(false);
    Stop();
    if (timeLine) timeLine->Reset();
    EndInvincibleEffect();
    if (autoHealEffectHandle != 0) StopAutoHealEffect();
    auto* effects = bsm->EfxPlayerBattle().Get();
    if (const std::uint32_t handle = std::exchange(residentEffectHandle, 0); effects && handle != 0)
        effects->StopHandleID(handle);
}

void Player::Clear() {
    if (bsm) EndEffects();
    ActorBase::Clear();
    SetIsAvatarLoaded(false);
    SetCurState(State::None);
    isRevivable = false;
    aiRoutine = nullptr;
    animationController->Clear();
}

void Player::Hide() { SetModelVisible(false); }

const std::string& Player::UserName() const {
    static const std::string dummyName = DummyName;
    return playerData.UserName.empty() ? dummyName : playerData.UserName;
}

void Player::GetCurJobLevelTableKey(std::uint32_t& jobId, std::uint32_t& jobLevel) const {
    jobId = ParamContainer()->BaseId(), jobLevel = ParamContainer()->Level();
}

// --- steps

void Player::UpdateLogic(RoomFrame battleFrame) {
    ActorBase::UpdateLogic(battleFrame);
    EndReviveProtection();
    UpdateParameters(battleFrame);
    if (!IsFinishedCoolTime()) currentAttackData->CurrentCoolTime -= bsm->GameDeltaTime();
    if (CurState() != State::Dead && !IsGettingUp() && IsDead() && !isStatusHeld &&
        CommonUI::Instance()->FadeCtrl()->IsFadeState() == FadeController::FadeState::None)
        return Dead();
    if (aiRoutine) aiRoutine->UpdateLogic();
    stateMachine.UpdateLogic();
    animationController->UpdateLogic(battleFrame);
    if (IsControlPlayer() && IsReadyBuilding()) CheckPutonBuilding();
    if (IsActiveTimeLine()) timeLine->UpdateLogic(bsm->ClientRoomFrame());
    // Over a slow line others hear that he rests before they see him on his feet.
    if (autoHealController && !IsGettingUp())
        autoHealController->UpdateLogic(
            battleFrame, *ActorParameter(), *StAilmentController(), engine::Bind(this, &Player::OnAutoHeal));
}

bool Player::IsGettingUp() const {
    return CurState() == State::Revive || (CurState() == State::AreaChange && NextState() == State::Revive);
}

void Player::EndReviveProtection() {
    if (IsDead() || reviveTime == 0) return;
    const std::int64_t length = std::int64_t{bsm->BattleDefine().ReviveInvincibleTime} * engine::TicksPerSecond;
    if (BattleClock() < reviveTime + length) return;
    reviveTime = 0;
    if (std::exchange(isReviveInvincible, false)) DecrInvincibleCount();
    EndInvincibleEffect();
}

void Player::UpdateParameters(RoomFrame battleFrame) {
    auto* parameters = ParamContainer();
    if (!parameters) return;
    parameters->CalcDamageParam(battleFrame, Ostravins::UseDamageEquipParamType::Total);
    SetMoveSpeedBuff(static_cast<float>(parameters->ActualParameter().MoveSpeedRatio) / 100);
    constexpr std::int32_t healAttribute = 16;
    const auto& regenerate =
        parameters->StatusEffectContainer().GetCompositeBuffDatas(true, true, false)[StatusEffectType::Regene];
    if (regenerate.ApplyValue > 0) bsm->BattleLogic()->DispSlipDamage(*this, regenerate.ApplyValue, healAttribute);
    const std::int32_t poison = parameters->StAilmentController().Poison().Damage;
    if (poison <= 0) return;
    bsm->BattleLogic()->DispSlipDamage(*this, poison, 0);
    bsm->PlayEffect(this, bsm->EfxPlayerBattle(), PoisonDamageEffectId, ActorId(), InfoRoot(), {0, 0, 0},
                    engine::NoRotation, {1, 1, 1}, true, true, false, nullptr);
}

void Player::LateUpdateLogic() {
    FlushCommand();
    ResetMoveCommand();
}

// --- a developer's preview of timelines

void Player::SetupPreview(BattleSceneManager& bsm, const Ostravins::ActorParameter& actorParameter) {
    BeginUse(bsm, 0, nullptr);
    SetActorParameter(actorParameter);
    SetBodyLayer(OstravinsBattleUtil::LayerPlayer);
    doResetIdle = false;
}

void Player::SetupCollisionForPreview(TimeLinePreviewManager& manager) {
    HitCollisionController()->SetupAttackHitCollision(
        this, engine::Bind(&manager, &TimeLinePreviewManager::OnRiseHitEvent), nullptr, nullptr, 0);
    HitCollisionController()->SetupDefenseHitCollision(this);
    SetMoveHitSize(moveCollider->radius);
}

void Player::UpdatePreview(RoomFrame battleFrame) { animationController->UpdateLogic(battleFrame); }

void Player::ToIdlePreview() {
    animationController->ToIdle();
    StartRoutine(ToIdlePreviewFinishAnim());
}

engine::Routine Player::ToIdlePreviewFinishAnim() {
    co_await engine::NextFrame();
    animationController->ResetIdle();
}
