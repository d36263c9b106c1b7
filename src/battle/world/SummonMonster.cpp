#include "battle/world/SummonMonster.h"

#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/TimeLinePlayerBase.h"
#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyAIData.h"
#include "battle/players/ShadowController.h"
#include "battle/scene/BattleLogic.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/HitCollisionController.h"
#include "battle/world/SummonMonsterAnimationController.h"
#include "battle/world/SummonMonsterManager.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/TableContainer.h"
#include "realtime/ActionCommandData.h"

REGISTER_TEMPLATE("Assets/AssetBundle/Character/SummonMonsterRootPrefab.prefab", SummonMonster)

using Ostravins::ActorType;
using Ostravins::AIShared::BehaviorActionType;

namespace {

constexpr std::int32_t AttackAction = 1;
constexpr float Hundredths(std::int32_t value) { return static_cast<float>(value) / 100; }
float FlatDistance(engine::Vec3 a, engine::Vec3 b) { return engine::Length(engine::Vec3(a.x - b.x, 0, a.z - b.z)); }

}  // namespace

/// What its attacks mean to it.
class SummonMonsterTimeLinePlayer : public TimeLinePlayerBase {
public:
    SummonMonsterTimeLinePlayer(BattleSceneManager& hub, SummonMonster& owner)
        : TimeLinePlayerBase(hub, owner), summonMonster(&owner) {}
    void Start(std::shared_ptr<const TimeLineFlowData> flow) override {
        const bool isThere = flow != nullptr;
        TimeLinePlayerBase::Start(std::move(flow));
        if (!isThere) summonMonster->ToIdle();  // only events end an action
    }

protected:
    void EvtMotionPlay(const TimeLineData& data) override {
        summonMonster->PlayMotion(data.MotionPlayEvent.MotionId, data.MotionPlayEvent.CrossFadeDuration);
    }
    void EvtAttackNoWeapon(const TimeLineData& data) override {
        bsm->BattleLogic()->AttackNoWeaponCollision(data.AttackNoWeaponEvent, *summonMonster, nullptr);
    }
    void EvtToIdle(const TimeLineData&) override { summonMonster->ToIdle(); }

private:
    engine::Ref<SummonMonster> summonMonster;
};

SummonMonster::SummonMonster() = default;
SummonMonster::~SummonMonster() = default;

void SummonMonster::Init(::Ostravins::ActorType actorType, BattleSceneManager& hub) {
    ActorBase::Init(actorType, hub);
    SetActorId(0);
    timeLine = engine::MakeOwn<SummonMonsterTimeLinePlayer>(hub, *this);
    bsm = &hub;
}

void SummonMonster::Setup(BattleSceneManager& hub, const command::SpawnActorCommand& spawnData, Vec3 initEuler,
                          bool useAI, bool isOutSide, const Ostravins::Master::SummonMonsterMasterData& masterData,
                          const Ostravins::Master::SummonMonsterTuningData& tuningData,
                          ::Ostravins::ActorType owenerActorType, std::uint32_t owenerActorId, std::uint8_t areaId) {
    if (!IsInit()) Init(ActorType::SummonMonster, hub);
    SetActorId(spawnData.SpawnActorId);
    SetAreaId(areaId);
    stateMachine = subStateMachine = Quon::BattleFSM();
    subCurState = State::None;
    SetPosition(spawnData.SpawnPosition);
    SetRotationEuler(initEuler);
    SetMoveVector({0, 0, 0});
    myRigidBody->usesGravity = false;
    auto& parameters = *ParamContainer();
    parameters.SetBaseParameter(ActorType::SummonMonster, masterData.SMonsterId, 1, *hub.TableContainer());
    parameters.Calculation(false);
    ActorParameter()->SlipDamagePrevCalcTime = spawnData.SpawnFrame;
    SetIsActive(true);
    Object()->SetActive(true);
    isUseAI = useAI;
    SetMoveSpeedBySec(static_cast<float>(tuningData.MoveSpeed) / 1000);
    SetIsReceiveDestroyCommand(false);
    if (shadow) {
        shadow->SetUp(masterData.ShadowSize, 0);
        shadow->SetEnabled(false);
    }
    infoRoot->SetLocalPosition({0, Hundredths(masterData.Height), 0});
    bodyCenter->SetLocalPosition({0, Hundredths(masterData.Height) / 2, 0});
    waitDst = static_cast<float>(tuningData.waitDst) / 1000;
    planInterval = tuningData.PlanInterval;
    SetOwenerActorType(owenerActorType), SetOwenerActorId(owenerActorId);
    targetingType = masterData.TargetingType;
    timeLineGroupId = masterData.TimeLineNameId;
    attackRange = Hundredths(masterData.AttackRange);
    SetOutsideMode(isOutSide);
    EnterState(&SummonMonster::IdleLogic);
}

void SummonMonster::SetupModel(engine::SceneObject* model) {
    ActorBase::SetupModel(model);
    if (!model) return;
    hitCollisionController = model->GetInChildren<::HitCollisionController>(true);
    if (hitCollisionController) hitCollisionController->SetupDefenseHitCollision(this);
    animationController->Setup(*model);
    animationController->Revive();
    if (shadow) shadow->SetEnabled(true);
}

void SummonMonster::SetupCollision(bool isAutonomy) {
    if (!hitCollisionController) return;
    if (isAutonomy) hitCollisionController->ActivateDefenseHitCollision();
    else hitCollisionController->DeactivateDefenseHitCollision();
}

void SummonMonster::SetUseAIMode(bool useAI) {
    isUseAI = useAI;
    SetupCollision(useAI);
}

void SummonMonster::UpdateLogic(RoomFrame battleTime) {
    if (CurState() != State::Dead && CurState() != State::None) {
        ActorParameter()->CalcSlipDamage(battleTime);
        if (ActorParameter()->Hp <= 0) EnterState(&SummonMonster::DeadLogic);
    }
    stateMachine.UpdateLogic();
}

// --- plans

bool SummonMonster::IdleLogic(Signal signal) {
    if (signal == Signal::Enter) {
        SetCurState(State::Idle);
        planTime = planInterval;
    } else if (signal == Signal::Execute && isUseAI && --planTime <= 0) EnterState(&SummonMonster::PlanningLogic);
    return true;
}

ActorBase* SummonMonster::ChooseEnemy() const {
    enum Targeting : std::int8_t { Any, Bosses, Mobs };
    constexpr float farAway = 10000;
    Enemy *boss = nullptr, *mob = nullptr;
    float bossDistance = farAway, mobDistance = farAway;
    const Enemy* earlier = nullptr;  // of the two
    for (const auto& enemy : EnemyMisc::GetActiveEnemys(*bsm)) {
        if (!enemy || enemy->AreaId() != AreaId() || !enemy->IsCanTargetLockOn()) continue;
        float& least = enemy->IsBoss() ? bossDistance : mobDistance;
        const float distance = engine::Distance(enemy->Position(), Position());
        if (distance >= least) continue;
        least = distance;
        (enemy->IsBoss() ? boss : mob) = enemy.Get();
    }
    for (const auto& enemy : EnemyMisc::GetActiveEnemys(*bsm))
        if (!earlier && enemy && (enemy.Get() == boss || enemy.Get() == mob)) earlier = enemy.Get();
    switch (targetingType) {
        case Mobs: return mob ? mob : boss;
        case Bosses: return boss ? boss : mob;
        case Any: return earlier == boss ? boss : mob;
        default: return nullptr;
    }
}

void SummonMonster::SetTarget(const ActorBase* target) {
    SetTargetActorType(target ? target->ActorType() : ActorType::None);
    SetTargetActorId(target ? target->ActorId() : 0);
}

/// Its plan is carried out when it rises, on all clients at once.
bool SummonMonster::PlanningLogic(Signal signal) {
    if (signal != Signal::Enter) return true;
    SetCurState(State::Plan);
    const ActorBase* enemy = ChooseEnemy();
    SetTarget(enemy ? enemy : bsm->ControlPlayer());
    bsm->SummonMonsterManager()->RegistDecideAICommand(
        enemy ? BehaviorActionType::Attack : BehaviorActionType::Move, AttackAction, *this);
    return true;
}

void SummonMonster::SetAI(::Ostravins::ActorType targetType, std::uint32_t targetActorId, BehaviorActionType actionType,
                          std::int32_t newActionId) {
    if (CurState() == State::Dead || CurState() == State::None) return;  // the order has come too late
    SetTargetActorType(targetType), SetTargetActorId(targetActorId);
    actionId = newActionId;
    if (actionType == BehaviorActionType::Move) EnterState(&SummonMonster::MoveToPlayer);
    else if (actionType == BehaviorActionType::Attack) EnterState(&SummonMonster::MoveToAttack);
}

void SummonMonster::DropPlan() {
    if (CurState() == State::Plan) EnterState(&SummonMonster::IdleLogic);
}

// --- what it does

void SummonMonster::EnterSub(State state) {
    subCurState = state;
    subStateMachine.Transition(
        {this, state == State::Attack ? &SummonMonster::AttackLogic : &SummonMonster::MoveLogic});
}

void SummonMonster::EndSub() {
    subCurState = State::None;
    subStateMachine.Transition(nullptr);
}

void SummonMonster::ToIdle() {
    animationController->FinishAttack();
    EnterState(&SummonMonster::IdleLogic);
}

/// Without a target it comes to nothing, and the next step makes another plan.
bool SummonMonster::MoveToPlayer(Signal signal) {
    if (signal != Signal::Enter) return CarryOut(signal, State::Idle);
    if (const ActorBase* target = bsm->GetActor(TargetActorType(), TargetActorId())) {
        SetMoveTargetPosition(target->Position() - engine::Normalize(target->Position() - Position()) * waitDst);
        EnterSub(State::Move);
    }
    return true;
}

bool SummonMonster::MoveToAttack(Signal signal) {
    if (signal != Signal::Enter) return CarryOut(signal, State::Attack);
    if (const ActorBase* target = bsm->GetActor(TargetActorType(), TargetActorId())) {
        SetMoveTargetPosition(target->Position());
        EnterSub(FlatDistance(target->Position(), Position()) < attackRange ? State::Attack : State::Move);
    }
    return true;
}

bool SummonMonster::CarryOut(Signal signal, State afterWalk) {
    if (signal == Signal::Exit) {
        EndSub();
        return true;
    }
    subStateMachine.UpdateLogic();
    if (subStateMachine.IsRunning()) return true;
    if (subCurState == State::Move && afterWalk == State::Attack) EnterSub(State::Attack);
    else EnterState(&SummonMonster::IdleLogic);
    return true;
}

void SummonMonster::CreateMoveDist() {
    const Vec3 way = MoveTargetPosition() - Position(), flat{way.x, 0, way.z};
    const float speed = MoveSpeedBySec() * 60;
    moveDist = engine::Normalize(flat) * speed;
    actionTime = speed > 0 ? engine::Length(flat) / speed * 300 : 0;  // room frames; without speed it stands
    walkStart = bsm->ClientRoomFrame();
}

bool SummonMonster::MoveLogic(Signal signal) {
    constexpr float shortestWalk = 5;
    if (signal == Signal::Enter) {
        CreateMoveDist();
        if (engine::Distance(MoveTargetPosition(), Position()) > 1) {
            animationController->Move(1);
            Object()->LookAt(Position() + Vec3(moveDist.x, 0, moveDist.z));
        }
    } else if (signal == Signal::Execute) {
        if (static_cast<float>(bsm->ClientRoomFrame() - walkStart) > actionTime || actionTime < shortestWalk) {
            SetMoveVector({0, 0, 0});
            animationController->MoveStop();
            return false;
        }
        SetMoveVector(moveDist);
    } else {
        SetMoveVector({0, 0, 0});
        animationController->MoveStop();
    }
    return true;
}

bool SummonMonster::AttackLogic(Signal signal) {
    switch (signal) {
        case Signal::Enter:
            if (const ActorBase* prey = bsm->GetActor(TargetActorType(), TargetActorId()))
                Object()->LookAt({prey->Position().x, Position().y, prey->Position().z});
            timeLine->Start(bsm->SummonMonsterManager()->GetTimeLineData(timeLineGroupId, AttackAction));
            break;
        case Signal::Execute: timeLine->UpdateLogic(bsm->ClientRoomFrame()); break;
        case Signal::Exit: timeLine->Reset(); break;
    }
    return true;
}

void SummonMonster::PlayMotion(std::uint32_t motionId, float fadeDuration) {
    animationController->PlayActionMotion(motionId, fadeDuration);
}

// --- its end

void SummonMonster::ReceivedDamage(DamageCommand cmd) {
    ActorBase::ReceivedDamage(cmd);
    // One that dies already dies once.
    if (cmd.RemainHp <= 0 && CurState() != State::Dead && CurState() != State::None)
        EnterState(&SummonMonster::DeadLogic);
}

bool SummonMonster::DeadLogic(Signal signal) {
    constexpr std::int32_t deadTime = 300;
    if (signal == Signal::Enter) {
        SetCurState(State::Dead);
        if (hitCollisionController) {
            hitCollisionController->DeactivateAllAttackHitCollision();
            hitCollisionController->DeactivateDefenseHitCollision();
        }
        animationController->DeadFromNormalAttack();
        myRigidBody->usesGravity = true;  // the ground holds it
        debugBlowVec = engine::Normalize(Vec3(-Forward().x, 5, -Forward().z)) * 3.0f;
        toDeadFinish = false;
        deadEndTime = bsm->GameTime() + deadTime;
    }
    if (signal != Signal::Execute) return true;
    if (!toDeadFinish) {
        debugBlowVec.y += engine::Physics::Gravity * bsm->GameDeltaTime();
        SetMoveVector(debugBlowVec);
        if (bsm->GameTime() < deadEndTime) return true;
        toDeadFinish = true;
        animationController->DeadToFinish();
        return true;
    }
    if (!animationController->IsDeadFinish()) return true;
    bsm->DeactiveActorUI(ActorType::SummonMonster, ActorId());
    if (shadow) shadow->SetEnabled(false);
    SetMoveVector({0, 0, 0});
    if (IsReceiveDestroyCommand()) ExecuteDestroy();
    else {
        stateMachine.Transition(nullptr);
        if (modelRoot) modelRoot->SetActive(false);
        SetCurState(State::None);
    }
    return true;
}

void SummonMonster::ReceiveDestroyCommand(std::uint8_t) {
    if (CurState() == State::None) return ExecuteDestroy();
    SetIsReceiveDestroyCommand(true);
    if (!IsDead()) EnterState(&SummonMonster::DeadLogic);
}

void SummonMonster::ExecuteDestroy() {
    SetIsActive(false);
    bsm->RemoveActorUI(ActorType::SummonMonster, ActorId());
    bsm->SummonMonsterManager()->AddDestroyObject(ActorId());
}

void SummonMonster::SetupPreview(BattleSceneManager& previewMng, engine::SceneObject* model) {
    if (!IsInit()) Init(ActorType::SummonMonster, previewMng);
    SetActorId(1);
    EnterState(&SummonMonster::IdleLogic);
    SetIsActive(true);
    isUseAI = false;
    SetIsReceiveDestroyCommand(false);
    SetupModel(engine::Instantiate(model));
    if (shadow) shadow->SetEnabled(false);
    Object()->SetLocalEuler({0, 180, 0});
}

void SummonMonster::UpdatePreview(RoomFrame) { stateMachine.UpdateLogic(); }
