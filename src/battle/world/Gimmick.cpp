/*
 * Brings a breakable field object to life and follows it until it is broken or removed. Setup
 * reads the master rows, then builds parameters, model and place from them, and ends by entering
 * the Idle state. From then on UpdateLogic drives a state machine with two states: Idle watches
 * the HP, and Inactive freezes the object once they are gone. Removal is separate from breaking:
 * ReceiveDestroyCommand takes the object off the screen and gives its id to GimmickManager. The
 * rows stored by Setup are shared by the later steps, so they must be read first.
 */
#include "battle/world/Gimmick.h"

#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/PassiveController.h"
#include "battle/enemies/EnemyAnimationController.h"
#include "battle/players/ModelTextureChanger.h"
#include "battle/players/NodeData.h"
#include "battle/players/ShadowController.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "battle/world/GimmickManager.h"
#include "battle/world/HitCollisionController.h"
#include "battle/world/MapManager.h"
#include "engine/Animation.h"
#include "engine/Media.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "gameplay_common/OstravinsXorShift.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/BattleRows.h"
#include "masterdata/MessageRows.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"

REGISTER_TEMPLATE("Assets/AssetBundle/Character/GimmickRootPrefab.prefab", Gimmick)

using Ostravins::TableDefines;
namespace Master = Ostravins::Master;

namespace {

// Gives the accessor for one table, chosen by row type and name hash. Both callers test it for
// null before they look anything up.
template <class Row>
auto Sheet(std::uint32_t id) {
    return BattleSceneManager::TableAccessorManager()->GetAccessor<Row>(id);
}

}  // namespace

Gimmick::Gimmick() = default;
Gimmick::~Gimmick() = default;

// Setup calls this for each spawn, also when a pooled object is used again. It stores the hub that
// TakeParameters and TakeModel work with.
void Gimmick::Init(::Ostravins::ActorType actorType, BattleSceneManager& hub) {
    ActorBase::Init(actorType, hub);
    bsm = &hub;
    SetOwenerActorType(::Ostravins::ActorType::None);
    SetMySide(2);
}

bool Gimmick::Setup(BattleSceneManager& hub, std::uint32_t actorId, std::uint32_t masterId, std::uint32_t level,
                    Vec3 position, engine::Quat rotation, Vec3 scale, std::int32_t spawnHp, std::uint8_t areaId, bool,
                    std::uint32_t spawnEffectId) {
    // A pooled object may still carry the mark of its last removal.
    SetIsReceiveDestroyCommand(false);
    const auto rows = Sheet<Master::GimmickList>(TableDefines::GimmickListDataNameCrc32);
    Master::MasterParameter parameter;
    // The lookups form a chain: the master id gives the gimmick row, id and level give the tuning
    // row, and the ID of the tuning row gives the parameters. One miss ends the setup before actor
    // id, model or place are touched.
    if (!rows || !rows->FindUInt32(masterId, masterGimmickParam) ||
        !hub.TableContainer()->GetGimmickTuningData(masterId, level, masterTuneParam) ||
        !hub.TableContainer()->GetMasterParameter(masterTuneParam.ID, parameter))
        return false;
    Master::Message name;
    // The name is optional: without a message row the setup goes on and the develop name stays as
    // it was.
    if (const auto names = Sheet<Master::Message>(TableDefines::MessageNameGimmickNameCrc32);
        names && names->FindUInt32(masterGimmickParam.MsgNameId, name))
        SetDevelopName(name.jaValue(*names));
    // Parameters and ailments begin anew with it.
    SetIsInit(false);
    Init(::Ostravins::ActorType::Gimmick, hub);
    SetActorId(actorId);
    SetAreaId(areaId);
    // The level has to be set before TakeParameters, which reads it for the damage calculation.
    SetLevel(level);
    SetSizeRank(masterGimmickParam.SizeRank);
    TakeParameters(parameter, spawnHp);
    // Without a usable model the setup fails here, with ids and parameters already written, so the
    // caller must not use the actor.
    if (!TakeModel(hub.GimmickManager()->InstantiateAssetBundleModel(masterGimmickParam.ModelNameValue(*rows))))
        return false;
    Stand(position, rotation, scale);
    SetIsActive(true);
    // Idle is entered only after TakeModel, since its Enter step uses the animator.
    stateMachine.Transition({this, &Gimmick::Idle});
    SetOutsideMode(hub.IsElsewhere(areaId));
    SetCurrentActionLevel(1);
    if (auto* effects = hub.EfxPlayerBattle().Get())
        effects->Play(spawnEffectId != 0 ? spawnEffectId : SpawnEffectId, actorId, Position());
    return true;
}

// Fills the parameter container from the master row, adds the passives of the tuning row and
// calculates. Level, masterGimmickParam and masterTuneParam must already be set.
void Gimmick::TakeParameters(const Master::MasterParameter& row, std::int32_t spawnHp) {
    auto& gimmicks = *bsm->GimmickManager();
    SetRand(gimmicks.RandomSeed());
    gimmicks.SetRandomSeed(Ostravins::OstravinsXorShift(0).Rand());
    const TableContainer& tables = *bsm->TableContainer();
    auto& parameters = *ParamContainer();
    parameters.SetDamageCalcLevel(static_cast<std::int32_t>(Level()));
    parameters.SetDefenseOption(Ostravins::ActorParamContainer::DamageOption::CriticalWince, false);
    parameters.JobParameter().SetFromMaster(row);
    std::int32_t index = 0;
    // The index counts empty slots too, so a passive keeps its slot number: with 0, 7, 0, 9 the
    // passive 7 gets index 1 and 9 gets index 3.
    for (const std::uint32_t passive : masterTuneParam.HavePassivesValue(*tables.GimmickTuningAccessor())) {
        if (passive != 0)
            parameters.AddPassive(
                Ostravins::PassiveSourceType::JobSkill, masterGimmickParam.ID, index, passive, 1, tables);
        ++index;
    }
    // Calculated once, after all passives are in.
    parameters.Calculation(false);
    ActorParameter()->SpeciesType = static_cast<Ostravins::SpeciesType>(masterGimmickParam.Species);
    // The HP come from the spawner and not from the row, so an object can appear already damaged.
    // With 0 or less it breaks at the first Execute of Idle.
    ActorParameter()->Hp = spawnHp;
}

// Fits the model to the actor and wires its colliders, shadow and anchor points. False means that
// the model, its animator, the shadow or the hit controller is missing.
bool Gimmick::TakeModel(engine::SceneObject* model) {
    const auto& row = masterGimmickParam;
    SetupModel(model, row.ModelSizeXRate, row.ModelSizeYRate, row.ModelSizeZRate);
    if (!model || !animationController->Setup(model->GetInChildren<engine::Animator>(true)) || !shadow) return false;
    // A lower queue number draws earlier, so these renderers come before others of their former
    // queue.
    if (row.IsUseSilhouette == 1)
        for (engine::Renderer* renderer : model->AllInChildren<engine::Renderer>(true)) renderer->renderQueue -= 10;
    auto* nodes = model->Get<::NodeData>();
    // NodeData is added when the prefab has none, so SetNodeData gets one either way.
    SetNodeData(nodes ? nodes : model->Add<::NodeData>());
    if (auto* textures = model->GetInChildren<ModelTextureChanger>(true)) textures->Init();
    hitCollisionController = model->Get<::HitCollisionController>();
    if (!hitCollisionController) return false;
    hitCollisionController->SetupAttackHitCollision(*this, *bsm->HitEventManager(), 0);
    // This must precede the activation, which switches on only as many triggers as the setup has
    // counted.
    hitCollisionController->SetupDefenseHitCollision(this);
    hitCollisionController->ActivateDefenseHitCollision();
    SetBuildingDestroyerCollisions(false);
    SetDefenseHitSize(GetBaseDefenseHitSize());
    shadow->SetUp(row.ShadowSize, row.ShadowZOffset);
    shadow->SetEnabled(true);
    // The info root sits at the top and the body centre halfway up: a height of 150 in the row
    // gives 1.5 and 0.75.
    infoRoot->SetLocalPosition({0, GetBaseHeight(), 0});
    bodyCenter->SetLocalPosition({0, GetBaseHeight() / 2, 0});
    myRigidBody->mass = static_cast<float>(GetBaseWeight());
    return true;
}

// Places the actor, sizes its move collider and shifts it when the spot is not free. The collider
// is sized before the check, because the probe point is raised by a multiple of its radius.
void Gimmick::Stand(Vec3 position, engine::Quat rotation, Vec3 scale) {
    SetPosition(position);
    Object()->SetLocalRotation(rotation);
    Object()->SetLocalScale(scale);
    moveCollider->height = OstravinsBattleUtil::EnemyMoveColliderHeight;
    moveCollider->radius = GetBaseRadius() * OstravinsBattleUtil::EnemyMoveColliderRadisuScale;
    // Half the height as centre puts the foot of the collider at the actor's origin.
    moveCollider->center = {0, moveCollider->height / 2, 0};
    constexpr auto layers = OstravinsBattleUtil::EnemySpawnCheckLayer;
    // The wanted position is already set, so it simply stays when the check passes.
    if (!CheckAppearable(position + engine::Up * moveCollider->radius * SeekAppearablePointPosYScale, layers))
        SetPosition(SeekAppearablePoint(layers));
    SetBlowWeight(masterGimmickParam.BlowWeight);
    SetMoveHitSize(moveCollider->radius);
    SetMoveSpeed(GetBaseMoveSpeed());
}

void Gimmick::UpdateLogic(RoomFrame battleTime) {
    ActorBase::UpdateLogic(battleTime);
    stateMachine.UpdateLogic();
}

// The HP are looked at on Execute only, so a deadly hit takes effect at the next logic update and
// not at the moment it lands.
bool Gimmick::Idle(Signal signal) {
    if (signal == Signal::Enter) {
        SetCurrentMainState(State::Idle);
        // Undoes the speed of 0 that Inactive sets.
        animationController->GetAnimator()->SetSpeed(1);
    } else if (signal == Signal::Execute && ActorParameter()->Hp <= 0)
        stateMachine.Transition({this, &Gimmick::Inactive});
    return true;
}

/// Broken, it stays as it is.
bool Gimmick::Inactive(Signal signal) {
    // There is no step for Execute, so the state is left only when Setup enters Idle again.
    if (signal == Signal::Enter) {
        SetCurrentMainState(State::Inactive);
        animationController->GetAnimator()->SetSpeed(0);
        // Without its defence colliders the broken object can take no more hits through them.
        hitCollisionController->DeactivateDefenseHitCollision();
    }
    return true;
}

void Gimmick::ReceiveDestroyCommand(std::uint8_t) {
    SetIsReceiveDestroyCommand(true);
    // The actor is switched off and loses its plate before its id goes to the manager's destroy
    // list.
    SetIsActive(false);
    bsm->RemoveActorUI(::Ostravins::ActorType::Gimmick, ActorId());
    bsm->GimmickManager()->AddDestroyObject(ActorId());
}

float Gimmick::GetUIOffsetHeight() const {
    constexpr float UIOffsetHeight = 0.3f;
    return UIOffsetHeight + GetBaseHeight();
}

void Gimmick::SetBuildingDestroyerCollisions(bool isEnable) {
    // The controller is found only in TakeModel, so there may be none yet.
    if (hitCollisionController) hitCollisionController->SetBuildingDestroyerCollisions(isEnable);
}
