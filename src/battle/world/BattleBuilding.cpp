#include "battle/world/BattleBuilding.h"

#include <algorithm>

#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/TimeLineData.h"
#include "battle/enemies/Enemy.h"
#include "battle/enemies/HateController.h"
#include "battle/players/ShadowController.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/BattleBuildingManager.h"
#include "battle/world/BattleBuildingTimeLinePlayer.h"
#include "battle/world/BuildingAI.h"
#include "battle/world/HitCollisionController.h"
#include "battle/world/HitEventManager.h"
#include "battle/world/SpawnPoint.h"
#include "engine/Animation.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"
#include "realtime/ActionHistoryManager.h"

REGISTER_TEMPLATE("Assets/AssetBundle/Character/BattleBuildingRootPrefab.prefab", BattleBuilding)
REGISTER_COMPONENT(BattleBuildingAnimationController)

using Ostravins::ActorType;

namespace {

constexpr float Hundredths(std::int32_t value) { return static_cast<float>(value) / 100; }

}  // namespace

void BattleBuildingAnimationController::Action(std::uint32_t actionId, float) {
    animator->SetInt("actionId", static_cast<int>(actionId));
    animator->SetTrigger("action");
}
void BattleBuildingAnimationController::ToIdle() { animator->SetInt("actionId", 0); }

BattleBuilding::BattleBuilding() = default;
BattleBuilding::~BattleBuilding() = default;

void BattleBuilding::Init(::Ostravins::ActorType actorType, BattleSceneManager& hub) {
    ActorBase::Init(actorType, hub);
    bsm = &hub;
    SetActorId(0);
    finishedEffectHandle.clear();
}

// --- how it comes

void BattleBuilding::Setup(BattleSceneManager& hub, const Ostravins::Master::BuildingMasterData& masterData,
                           const Ostravins::Master::BuildingTuningData& tuningData, std::uint32_t actorId,
                           bool isImmediate) {
    isImmediateBuild = isImmediate;
    if (!IsInit()) Init(ActorType::Building, hub);
    finishedEffectHandle.clear();
    ResetArea();
    timeLine = engine::MakeOwn<BattleBuildingTimeLinePlayer>(hub, *this);
    SetActorId(actorId);
    SetBuildLv(static_cast<std::uint32_t>(tuningData.Id & 0xFF));
    timeLineGroupId = masterData.TimeLineNameId;
    putonTimeLineId = tuningData.PutonTimeLineId;
    actionTimeLineId = tuningData.ActionTimeLineId;
    interval = tuningData.Interval;
    SetAreaStatusEffectId(tuningData.AreaAttackStatusEffectId);
    SetCurState(State::None);
    SetIsReceiveDestroyCommand(false);
    SetMasterId(masterData.BuildingId);
    stateMachine = Quon::BattleFSM();

    auto& parameters = *ParamContainer();
    parameters.SetDamageCalcLevel(static_cast<std::int32_t>(BuildLv()));
    parameters.SetBaseParameter(ActorType::Building, MasterId(), BuildLv(), *hub.TableContainer());
    parameters.Calculation(false);
    ActorParameter()->SlipDamage = tuningData.SlipDamage;

    MakeAI(masterData.Type, tuningData);
    SetIsActive(true);
    Object()->SetActive(true);
    if (shadow) {
        shadow->SetUp(masterData.ShadowSize, 0);
        shadow->SetEnabled(false);
    }
    infoRoot->SetLocalPosition({0, Hundredths(masterData.Height), 0});
    bodyCenter->SetLocalPosition({0, Hundredths(masterData.Height) / 2, 0});
    constexpr std::uint8_t actsWhenHurt = 3;
    SetIsWall(masterData.IsWall == 1);
    SetIsDecoy(masterData.IsDecoy == 1);
    isReactionOnDamage = IsDecoy() && masterData.Type == actsWhenHurt && actionTimeLineId != 0;
    SetInitialHate(tuningData.InitialHate);
    isEnableAI = isBuildingFinished = isActionDue = false;
    SetIsLoaded(false);
    readyScale = {
        Hundredths(masterData.ReadyScaleX), Hundredths(masterData.ReadyScaleY), Hundredths(masterData.ReadyScaleZ)};
    SetCurrentActionLevel(1);
}

void BattleBuilding::MakeAI(std::uint8_t type, const Ostravins::Master::BuildingTuningData& tuningData) {
    enum Kind : std::uint8_t { Spawns = 0, Attacks = 2, TakesRevenge = 6 };
    spawnLogic = nullptr, attackLogic = nullptr, revengeLogic = nullptr;
    if (type == Spawns) {
        spawnLogic = engine::MakeOwn<BattleBuildingSpawnAI>(*this);
        spawnLogic->Setup(tuningData, BuildLv());
    } else if (type == Attacks) {
        attackLogic = engine::MakeOwn<BattleBuildingAttackAI>(*this);
        attackLogic->Setup(tuningData);
    } else if (type == TakesRevenge) {
        revengeLogic = engine::MakeOwn<BattleBuildingRevengeAI>(*this);
        revengeLogic->Setup(tuningData);
    }
}

void BattleBuilding::SetupModel(engine::SceneObject* model) {
    ActorBase::SetupModel(model);
    moveCollider->SetEnabled(false);
    barrelLogic = nullptr;
    if (!model) return;
    hitCollisionController = model->GetInChildren<::HitCollisionController>(true);
    if (hitCollisionController) {
        hitCollisionController->SetupDefenseHitCollision(this);
        hitCollisionController->DeactivateDefenseHitCollision();
    }
    if (spawnLogic) spawnLogic->SetSpawnPositionController(model->GetInChildren<SpawnPositionController>(true));
    using Row = Ostravins::Master::BuildingAnimation;
    Row row;
    const auto sheet =
        bsm->TableAccessorManager()->GetAccessor<Row>(Ostravins::TableDefines::BuildingAnimationDataNameCrc32);
    if (sheet && sheet->FindUInt32(MasterId(), row)) {
        barrelLogic = engine::MakeOwn<BattleBuildingBarrelAnimationAI>(*this);
        barrelLogic->Setup(row, row.RotateRootNameValue(*sheet), row.RotateRangeValue(*sheet), *model);
    }
    animationController = model->GetInChildren<BattleBuildingAnimationController>(true);
    SetIsLoaded(true);
}

void BattleBuilding::SetupBaseStageModel(engine::SceneObject* model) {
    baseStageModel = model;
    SetBaseStageTransform();
}

void BattleBuilding::SetBaseStageTransform() {
    if (!baseStageModel) return;
    baseStageModel->SetParent(Object());
    baseStageModel->SetLocalPosition({0, 0, 0});
}

void BattleBuilding::ReadyBuilding(::Ostravins::ActorType owenerActorType, std::uint32_t owenerActorId,
                                   engine::SceneObject* owenerActorTransform, BattleSceneManager& hub) {
    SetOwenerActorType(owenerActorType), SetOwenerActorId(owenerActorId);
    // Or its shots would have the numbers of a friend's. They have nine bits for it, and no two who fight at one time
    // came so far apart.
    constexpr std::uint32_t options = 512;
    SetBulletOptionId(static_cast<std::int32_t>(owenerActorId % options));
    Object()->SetParent(owenerActorTransform);
    Object()->SetLocalEuler({0, 180, 0});
    Object()->SetActive(false);
    stateMachine.Transition(nullptr);
    const ActorBase* control = hub.ControlPlayer();
    SetIsControl(control && owenerActorType == control->ActorType() && owenerActorId == control->ActorId());
    isBuildingFinished = false;
    SetBaseStageTransform();
}

void BattleBuilding::StartReadyBuildingAnim(engine::SceneObject* holder) {
    buildingAnimParent = holder;
    EnterState(&BattleBuilding::ReadyBuildingLogic);
}

void BattleBuilding::StopReadyBuildingAnim() { stateMachine.Transition(nullptr); }

bool BattleBuilding::ReadyBuildingLogic(Signal signal) {
    if (signal == Signal::Enter) {
        SetCurState(State::ReadyBuilding);
        Object()->SetActive(true);
        if (baseStageModel) baseStageModel->SetActive(true);
        Object()->SetLocalScale(readyScale);
    } else if (signal == Signal::Execute && buildingAnimParent) SetPosition(buildingAnimParent->Position());
    return true;
}

void BattleBuilding::Building(std::uint32_t actorId, Vec3 targetPosition, RoomFrame spawnTime, std::uint8_t areaId) {
    SetMoveTargetPosition(targetPosition);
    ActorParameter()->SlipDamagePrevCalcTime = spawnTime;
    SetAreaId(areaId);
    reserverdActorId = actorId;
    stateMachine.Transition(nullptr);
    if (barrelLogic) barrelLogic->StartAnimation();
}

void BattleBuilding::StartBuildingAnim() {
    if (isBuildingFinished) return;
    EnterState(&BattleBuilding::BuildingLogic);
    SetActorId(reserverdActorId);
}

/// It jumps to its place, and grows to its size.
bool BattleBuilding::BuildingLogic(Signal signal) {
    constexpr float jumpHeight = 0.5f;
    if (signal == Signal::Enter) {
        isBuildingFinished = true;
        Object()->SetParent(poolParent);
        SetCurState(State::Building);
        prevAnimTime = bsm->GameTime();
        jumpStart = Position();
        jumpScale = Object()->LocalScale();
    }
    if (signal != Signal::Execute) return true;
    const float way = engine::Clamp01(static_cast<float>(bsm->GameTime() - prevAnimTime) / (buildingAnimTime * 300));
    SetPosition(engine::Lerp(jumpStart, MoveTargetPosition(), way) + engine::Up * jumpHeight * 4.0f * way * (1 - way));
    Object()->SetLocalScale(engine::Lerp(jumpScale, Vec3(1), way));
    if (way >= 1) Stand();
    return true;
}

void BattleBuilding::Stand() {
    if (baseStageModel) baseStageModel->SetLocalScale({1, 1, 1});
    moveCollider->SetEnabled(true);
    if (shadow) shadow->SetEnabled(true);
    if (hitCollisionController) hitCollisionController->ActivateDefenseHitCollision();
    DrawHate();
    isEnableAI = true;
    Object()->SetActive(true);  // what is thrown at once was never shown in his hands
    if (isImmediateBuild) bsm->SetActorUI(*this);
    EnterState(putonTimeLineId != 0 ? &BattleBuilding::OnPutonLogic : &BattleBuilding::Idle);
}

void BattleBuilding::DrawHate() {
    if (IsWall() && !IsDecoy()) return;
    for (const auto& enemy : EnemyMisc::GetActiveEnemys(*bsm)) {
        if (!enemy) continue;
        enemy->CalcHateByInitialHate(*this, ActorType::Building, ActorId(), InitialHate());
        if (IsDecoy()) enemy->HateController().ResetHate(OwenerActorType(), OwenerActorId());
    }
}

// --- what it does

void BattleBuilding::UpdateLogic(RoomFrame battleTime) {
    ActorBase::UpdateLogic(battleTime);
    LetGoOfWhoLeft();
    stateMachine.UpdateLogic();
}

bool BattleBuilding::PlayTimeLine(Signal signal, std::uint32_t timeLineId) {
    switch (signal) {
        case Signal::Enter:
            timeLine->Start(bsm->BattleBuildingManager()->GetTimeLineData(timeLineGroupId, timeLineId));
            break;
        case Signal::Execute: timeLine->UpdateLogic(bsm->ClientRoomFrame()); break;
        case Signal::Exit: timeLine->Reset(); break;
    }
    return true;
}

bool BattleBuilding::Idle(Signal signal) {
    if (signal != Signal::Execute || IsDead() || CurState() == State::ReadyBuilding || CurState() == State::None)
        return true;
    ActorParameter()->CalcSlipDamage(battleFrame);
    if (ActorParameter()->Hp <= 0) EnterState(&BattleBuilding::DeadLogic);
    else if (std::exchange(isActionDue, false)) {
        if (attackLogic) attackLogic->SetTargetActor(bsm->GetActor(TargetActorType(), TargetActorId()));
        OnAction(false);
    } else if (IsEnableAI()) UpdateAI();
    if (barrelLogic) barrelLogic->UpdateLogic();
    return true;
}

void BattleBuilding::UpdateAI() {
    if (spawnLogic) spawnLogic->UpdateLogic();
    if (attackLogic) attackLogic->UpdateLogic();
    if (revengeLogic) revengeLogic->UpdateLogic();
    UpdateAreaAttackLogic();
}

void BattleBuilding::OnAction(bool isSend) {
    SetCurState(State::Action);
    if (const ActorBase* target = attackLogic ? attackLogic->TargetActor() : nullptr)
        SetTargetActorType(target->ActorType()), SetTargetActorId(target->ActorId());
    EnterState(&BattleBuilding::ActionLogic);
    if (isSend)
        bsm->ActionHistoryManager()->RegistBuildingActionCommand(
            bsm->GameFrame(), ActorId(), TargetActorId(), TargetActorType());
}

void BattleBuilding::OnActionFromRelayCommand(const command::BuildingActionCommand& actionCommand,
                                              ActorBase* targetActor) {
    if (CurState() == State::None) return;  // it has fallen here
    SetTargetActorType(actionCommand.TargetActorType), SetTargetActorId(actionCommand.TargetActorId);
    if (CurState() == State::Building) {  // it still brings what belongs to it: its owner's device is ahead
        isActionDue = true;
        return;
    }
    if (attackLogic) attackLogic->SetTargetActor(targetActor);
    OnAction(false);
}

void BattleBuilding::ToIdle() {
    SetCurState(State::Idle);
    EnterState(&BattleBuilding::Idle);
    if (revengeLogic) revengeLogic->ToIdle();
}

void BattleBuilding::OnFire(const timeline::BulletFireEvent& bulletEvent) {
    if (attackLogic) attackLogic->OnFire(bulletEvent.BulletId);
}

void BattleBuilding::SetBarrelAttackAnimation(Vec3 target) {
    if (barrelLogic) barrelLogic->Aim(target);
}

void BattleBuilding::ResetBarrelAttackAnimation() {
    if (barrelLogic) barrelLogic->ResetAttackAngle();
}

void BattleBuilding::OnStartCoolTime() {
    if (revengeLogic) revengeLogic->SetNextCoolTime();
    if (attackLogic) attackLogic->SetNextCoolTime();
    if (spawnLogic) spawnLogic->SetNextCoolTime();
}

void BattleBuilding::OnSummon() {
    if (spawnLogic) spawnLogic->OnSummon();
}

void BattleBuilding::PlayMotion(std::uint32_t motionId, float crossFadeDuration) {
    if (animationController) animationController->Action(motionId, crossFadeDuration);
}

void BattleBuilding::AddOnFinishedEffectHandle(std::uint32_t handle) { finishedEffectHandle.push_back(handle); }

void BattleBuilding::DeadSummonMonaster() {
    if (spawnLogic) spawnLogic->DeadSummonMonster();
}

// --- its end

void BattleBuilding::ReceivedDamage(DamageCommand cmd) {
    if (IsDead() || CurState() == State::None) return;
    ActorBase::ReceivedDamage(cmd);
    if (cmd.RemainHp <= 0) return EnterState(&BattleBuilding::DeadLogic);
    if (revengeLogic) revengeLogic->OnReceiveDamage();
    if (isReactionOnDamage && IsControl() && CurState() == State::Idle) OnAction(true);
}

bool BattleBuilding::DeadLogic(Signal signal) {
    constexpr std::uint32_t breaks = 2;  // an effect
    constexpr std::int32_t deadSteps = 15;
    auto* effects = bsm->EfxPlayerBattle().Get();
    if (signal == Signal::Enter) {
        SetCurState(State::Dead);
        actionFrame = deadSteps;
        if (effects) effects->Play(breaks, OwenerActorId(), Position());
        EndArea();
        if (shadow) shadow->SetEnabled(false);
        moveCollider->SetEnabled(false);
        if (hitCollisionController) {
            hitCollisionController->DeactivateDefenseHitCollision();
            hitCollisionController->DeactivateAllAttackHitCollision();
        }
        for (const std::uint32_t handle : finishedEffectHandle)
            if (effects) effects->StopHandleID(handle);
        finishedEffectHandle.clear();
    }
    if (signal != Signal::Execute || --actionFrame > 0) return true;
    bsm->DeactiveActorUI(ActorType::Building, ActorId());
    if (IsReceiveDestroyCommand()) ExecuteDestroy();
    else {
        SetModelShown(false);
        SetCurState(State::None);
        stateMachine.Transition(nullptr);
    }
    return true;
}

void BattleBuilding::SetModelShown(bool isShown) {
    if (modelRoot) modelRoot->SetActive(isShown);
    if (baseStageModel) baseStageModel->SetActive(isShown);
}

void BattleBuilding::ReceiveDestroyCommand(std::uint8_t) {
    if (CurState() == State::None) return ExecuteDestroy();
    SetIsReceiveDestroyCommand(true);
    if (!IsDead()) EnterState(&BattleBuilding::DeadLogic);
}

void BattleBuilding::DestroyFromBuildingDestroyer() {
    if (!bsm->HitEventManager()->IsReportedHere(*this, *this)) return;
    bsm->ActionHistoryManager()->RegistEnemyBuildingDestroyCommand(bsm->GameFrame(), ActorId());
    ReceiveDestroyCommand(0);
}

void BattleBuilding::CancelReadyBuilding() { ExecuteDestroy(); }

void BattleBuilding::ExecuteDestroy() {
    Object()->SetLocalScale({1, 1, 1});
    bsm->BattleBuildingManager()->ExecuteDestroy(ActorId());
    Clear();
}

void BattleBuilding::Clear() {
    ActorBase::Clear();
    SetActorId(0);
    stateMachine.Transition(nullptr);
    SetCurState(State::None);
    SetOwenerActorId(0), SetOwenerActorType(ActorType::None);
    SetIsActive(false);
    for (auto* part : {&baseStageModel, &modelRoot}) {
        if (*part) engine::Destroy(part->Get());
        *part = nullptr;
    }
}

void BattleBuilding::SetupPreview(BattleSceneManager& previewMng, engine::SceneObject* model) {
    if (!IsInit()) Init(ActorType::Building, previewMng);
    timeLine = engine::MakeOwn<BattleBuildingTimeLinePlayer>(previewMng, *this);
    SetActorId(1);
    stateMachine = Quon::BattleFSM();
    SetIsActive(true);
    Object()->SetActive(true);
    SetIsReceiveDestroyCommand(false);
    if (shadow) shadow->SetEnabled(false);
    Object()->SetLocalEuler({0, 180, 0});
    SetupModel(engine::Instantiate(model));
}

void BattleBuilding::UpdatePreview(RoomFrame battleTime) { timeLine->UpdateLogic(battleTime); }
