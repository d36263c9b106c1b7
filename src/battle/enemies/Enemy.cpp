#include "battle/enemies/Enemy.h"

#include <algorithm>

#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/StAilmentController.h"
#include "battle/enemies/EnemyAIData.h"
#include "battle/enemies/EnemyAnimationController.h"
#include "battle/enemies/EnemyCoprocessor.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/enemies/EnemyRecords.h"
#include "battle/enemies/EnemyWeaponContainer.h"
#include "battle/enemies/ZakoAI.h"
#include "battle/players/ModelTextureChanger.h"
#include "battle/players/NodeData.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerManager.h"
#include "battle/players/ShadowController.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleLogic.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/HitCollisionController.h"
#include "battle/world/HitEventManager.h"
#include "battle/world/MapManager.h"
#include "battle/world/StatusEffectContainer.h"
#include "engine/Log.h"
#include "engine/Media.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/MasterEnumerations.h"
#include "masterdata/MessageRows.h"
#include "masterdata/QuestRows.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"
#include "realtime/ActionHistoryManager.h"

REGISTER_TEMPLATE("Assets/AssetBundle/Character/EnemyRootPrefab.prefab", Enemy)

using Kind = Ostravins::Master::StatusEffectType;

namespace {

constexpr float Metres(std::int32_t hundredths) { return static_cast<float>(hundredths) / 100; }

/// For whoever has just entered a new kind.
bool Lacks(std::uint32_t masterId, const char* what) {
    engine::LogWarning("enemy " + std::to_string(masterId) + " lacks " + what);
    return false;
}

}  // namespace

Enemy::Enemy()
    : master(engine::MakeOwn<Enemy_MasterData>()),
      hate(engine::MakeOwn<Enemy_Hate>()),
      zako(engine::MakeOwn<::ZakoAI>(*this)) {}
Enemy::~Enemy() = default;

void Enemy::Init(::Ostravins::ActorType actorType, ::BattleSceneManager& bsm) {
    ActorBase::Init(actorType, bsm);
    battleSceneManager = &bsm;
}

/// An enemy is used again and again: nothing of its last life may show in the next one.
void Enemy::ResetLife(::BattleSceneManager& bsm) {
    *master = {}, *hate = {}, *zako = ::ZakoAI(*this);
    static_cast<EnemyLife&>(*this) = {};
    SetIsInit(false);
    Init(::Ostravins::ActorType::Enemy, bsm);
}

bool Enemy::Setup(::BattleSceneManager& bsm, std::uint32_t newActorId, std::uint32_t masterId, std::uint32_t level,
                  Vec3 position, engine::Quat rotation, Vec3 scale, std::int32_t spawnHp, std::uint8_t areaId,
                  bool isBoss, bool, WorldEnemyInfo* enemyInfo, std::uint32_t spawnEffectId,
                  std::uint32_t spawnEffectTrigger, bool isActiveAtFirst) {
    ResetLife(bsm);
    xorShift = Ostravins::OstravinsXorShift(newActorId);
    SetEnemyInfo(enemyInfo);
    if (!TakeMasterData(*bsm.TableContainer(), masterId, level)) return false;
    if (!InitialHateStatus()) return Lacks(masterId, "its row in EnemyHateAttribute");
    SetActorId(newActorId);
    SetAreaId(areaId);
    SetIsBoss(isBoss);
    SetIsSyncHate(isBoss);
    SetIsIgnorePull(isBoss);
    SetBodyLayer(isBoss ? OstravinsBattleUtil::LayerEnemyB : OstravinsBattleUtil::LayerEnemyZ);
    if (isBoss) {
        aiData = engine::MakeOwn<EnemyAIData>();
        actionFinishData = engine::MakeOwn<EnemyAIData>();
        actionFinishData->ActionType = Ostravins::AIShared::BehaviorActionType::Success;
        actionFinishData->ActionNumber = -1;
    }

    // Every client spawns the same enemies in the same order, and so gives them the same seeds.
    auto& enemies = *bsm.EnemyManager();
    SetRand(enemies.RandomSeed());
    enemies.SetRandomSeed(xorShift.Rand());
    TakePassives(*bsm.TableContainer());
    TakeParameters(isBoss ? 0 : spawnHp);

    if (!TakeModel(enemies.InstantiateAssetBundleModel(ModelName(*bsm.TableContainer()))))
        return Lacks(masterId, "a whole model");
    hitCollisionController->SetupAttackHitCollision(*this, *bsm.HitEventManager(), 0);
    efxPlayer = bsm.EfxPlayerBattle();
    sndPlayer = bsm.SoundPlayerBattle();
    Stand(position, rotation, scale, !isBoss);
    FindFreePlace();

    const auto& row = MasterEnemyParam();
    const bool isHiddenSpawn = row.HiddenSpawn == 1;
    nextStateReserv = isHiddenSpawn ? State::Hidden : State::Idle;
    if (!isHiddenSpawn) EnableRigidbody();
    SetIsEnableAI(true);
    SetIsAIRequest(true);
    if (isBoss) TakeNoEntryAreas();
    else {
        zako->ZakoAISetup(isActiveAtFirst);
        isNeedDestroyBlow = row.IsNeedDestroyBlow == 1;
    }
    SetIsActive(true);
    TakeCoprocessor();
    coprocessor->OnEventStart();
    if (row.SpawnTimeLineId != 0) coprocessor->PlayTimeLineState(row.SpawnTimeLineId, false);
    SetOutsideMode(bsm.IsElsewhere(areaId));
    SetCurrentActionLevel(1);
    if (!isBoss) {
        if (spawnEffectId == 0 && !isHiddenSpawn) spawnEffectId = SpawnEffectId;
        Quon::FX::FxExpression expression;
        expression.SetTrigger(spawnEffectTrigger);
        if (spawnEffectId != 0 && efxPlayer)
            efxPlayer->Play(spawnEffectId, newActorId, Position(), spawnEffectTrigger != 0 ? &expression : nullptr);
    }
    SetSummonId(row.SummonId);
    if (SummonId() != 0) bsm.TableContainer()->GetEnemySummonData(SummonId(), master->summonParam);
    return true;
}

bool Enemy::TakeMasterData(const TableContainer& tables, std::uint32_t masterId, std::uint32_t level) {
    auto& row = master->masterEnemyParam;
    if (!tables.GetEnemyListData(masterId, row)) return Lacks(masterId, "its row in EnemyList");
    Ostravins::Master::Message name;
    if (const auto& names = tables.EnemyNameAccessor(); names && names->FindUInt32(row.MsgNameId, name))
        SetDevelopName(name.jaValue(*names));
    if (!tables.GetEnemyTuningData(masterId, level, master->masterTuneParam) ||
        !tables.GetMasterParameter(master->masterTuneParam.ID, master->masterParameter))
        return Lacks(masterId, "that level in EnemyTuningData or MasterParameter");
    if (row.TimeLineGroupId == 0) return Lacks(masterId, "a TimeLineGroupId");
    masterActListParams = tables.GetEnemyActionList(row.TimeLineGroupId);
    SetMasterId(masterId);
    SetLevel(level);
    SetOriginId(row.Origin);
    SetSizeRank(row.SizeRank);
    return masterActListParams;
}

std::string Enemy::ModelName(const TableContainer& tables) const {
    return MasterEnemyParam().ModelNameValue(*tables.EnemyListAccessor());
}

void Enemy::TakePassives(const TableContainer& tables) {
    std::int32_t index = 0;
    for (const std::uint32_t passive : master->masterTuneParam.HavePassivesValue(*tables.EnemyTuningAccessor())) {
        if (passive != 0)
            ParamContainer()->AddPassive(Ostravins::PassiveSourceType::JobSkill, MasterId(), index, passive, 1, tables);
        ++index;
    }
}

void Enemy::TakeParameters(std::int32_t spawnHp) {
    auto& parameters = *ParamContainer();
    parameters.SetDamageCalcLevel(static_cast<std::int32_t>(Level()));
    parameters.SetDefenseOption(Ostravins::ActorParamContainer::DamageOption::CriticalWince, !IsBoss());
    parameters.JobParameter().SetFromMaster(master->masterParameter);
    parameters.Calculation(false);
    // What the calculation fills anew comes after it.
    ActorParameter()->SpeciesType = static_cast<Ostravins::SpeciesType>(MasterEnemyParam().Species);
    if (spawnHp > 0) ActorParameter()->Hp = spawnHp;
}

bool Enemy::TakeModel(engine::SceneObject* model) {
    const auto& row = MasterEnemyParam();
    SetupModel(model, row.ModelSizeXRate, row.ModelSizeYRate, row.ModelSizeZRate);
    if (!model || !animationController->Setup(model->GetInChildren<engine::Animator>(true)) || !shadow) return false;
    weaponContainer = model->Get<EnemyWeaponContainer>();
    modelRenderer = model->GetInChildren<engine::Renderer>(true);
    if (row.IsUseSilhouette == 1)
        for (auto* renderer : model->AllInChildren<engine::Renderer>(true)) renderer->renderQueue -= 10;
    auto* nodes = model->Get<::NodeData>();
    SetNodeData(nodes ? nodes : model->Add<::NodeData>());
    hitCollisionController = model->Get<::HitCollisionController>();
    if (!hitCollisionController) return false;
    hitCollisionController->SetupDefenseHitCollision(this);
    hitCollisionController->ActivateDefenseHitCollision();
    SetBuildingDestroyerCollisions(false);
    SetDefenseHitSize(GetBaseDefenseHitSize());
    shadow->SetUp(row.ShadowSize, row.ShadowZOffset);
    shadow->SetEnabled(true);
    infoRoot->SetLocalPosition({0, GetBaseHeight(), 0});
    bodyCenter->SetLocalPosition({0, GetBaseHeight() / 2, 0});
    myRigidBody->mass = row.Weight;
    myRigidBody->usesGravity = false;
    textureChanger = model->GetInChildren<ModelTextureChanger>(true);
    if (textureChanger) textureChanger->Init();
    return true;
}

void Enemy::Stand(Vec3 position, engine::Quat rotation, Vec3 scale, bool isSlim) {
    SetPosition(position);
    Object()->SetLocalRotation(rotation);
    Object()->SetLocalScale(scale);
    SetRespawnPosition(position);
    SetPreviousPosition(position);
    askedFrom = position;
    // A mob's capsule is high and slim: mobs stand close together, and nobody steps over them.
    moveCollider->height = isSlim ? OstravinsBattleUtil::EnemyMoveColliderHeight : GetBaseHeight();
    moveCollider->radius = GetBaseRadius() * (isSlim ? OstravinsBattleUtil::EnemyMoveColliderRadisuScale : 1);
    const float half = moveCollider->height / 2;
    moveCollider->center = {0, isSlim ? half : std::max(moveCollider->radius, half), 0};
    SetMoveHitSize(moveCollider->radius);
    SetBlowWeight(GetBlowWeight());
    SetMoveSpeedRatio(Metres(MasterEnemyParam().MoveMotionSpeedRatio));
    SetMoveSpeedBySec(GetBaseMoveSpeed());
}

void Enemy::FindFreePlace() {
    if (IsBoss()) return;
    constexpr auto layers = OstravinsBattleUtil::EnemySpawnCheckLayer;
    if (CheckAppearable(Position() + engine::Up * moveCollider->radius * SeekAppearablePointPosYScale, layers)) return;
    const Vec3 free = SeekAppearablePoint(layers);
    SetPosition(free);
    SetPreviousPosition(free);
    SetRespawnPosition(free);
}

void Enemy::TakeCoprocessor() {
    coprocessor = modelRoot->Get<EnemyCoprocessor>();
    if (!coprocessor) coprocessor = modelRoot->Add<EnemyBlank>();
    coprocessor->Setup(*this);
}

/// Where the boss of a quest must not go.
void Enemy::TakeNoEntryAreas() {
    const auto& bsm = BattleSceneManager();
    Ostravins::Master::QuestBattleList quest;
    ::BattleSceneManager::Sheet<Ostravins::Master::QuestBattleList> quests;
    std::vector<Ostravins::Master::QuestClearTarget> targets;
    ::BattleSceneManager::Sheet<Ostravins::Master::QuestClearTarget> targetSheet;
    if (bsm.IsWorldMode() || !bsm.TryGetQuestBattleList(BattleDataContainer::QuestId, quest, quests) ||
        !bsm.TryGetQuestClearTargetArray(quest, quests, targets, targetSheet))
        return;
    const auto target = std::ranges::find(targets, MasterId(), &Ostravins::Master::QuestClearTarget::AppearBossID);
    const auto accessIds = quest.ForBossStageAccessIdsValue(*quests);
    const auto index = static_cast<std::size_t>(target - targets.begin());
    if (target == targets.end() || index >= accessIds.size()) return;
    using Access = Ostravins::Master::QuestStageAccessData;
    const auto sheet =
        bsm.TableAccessorManager()->GetAccessor<Access>(Ostravins::TableDefines::QuestStageAccessDataMasterNameCrc32);
    Access access;
    if (sheet && sheet->FindUInt32(accessIds[index], access)) noEntryAreaIDs = access.NoEntryAreaListValue(*sheet);
}

void Enemy::Clear() {
    ActorBase::Clear();
    coprocessor = nullptr;
    masterActListParams = nullptr;
    modelRenderer = nullptr;
    isSendingForceDesync = false;
}

void Enemy::SetOutsideMode(bool isOutsideMode) {
    SetIsOutsideMode(isOutsideMode && !IsBoss() && !IsReceiveDestroyCommand());
}

void Enemy::UpdateStrength(std::uint32_t targetLevel) {
    SetStrengthType(OstravinsBattleUtil::GetStrengthType(
        static_cast<std::int32_t>(Level()), static_cast<std::int32_t>(targetLevel)));
    if (StrengthType() == OstravinsBattleUtil::EnemyStrengthType::Weak) zako->SetWeakPattern();
}

void Enemy::UpdateLogic(RoomFrame battleFrame) {
    ActorBase::UpdateLogic(battleFrame);
    auto& bsm = BattleSceneManager();
    if (!IsOutsideMode()) {
        ApplyRequests();
        AnnounceSummons();
    }
    ShowSlowChanges(bsm);
    if (!IsDead()) UpdateHateLogic();
    CheckTarget();
    stateMachine.UpdateLogic();
    if (coprocessor) coprocessor->OnEventUpdate();
    animationController->UpdateLogic(battleFrame);
    SetPreviousPosition(Position());
    if (!bsm.IsWorldMode()) return;
    const auto x = engine::ToInt(Position().x), z = engine::ToInt(Position().z);
    SetWorldAreaId(static_cast<std::uint8_t>(OstravinsSharedUtil::GetWorldAreaId(x, z)),
                   OstravinsSharedUtil::GetWorldAffectAreaId(x, z));
    CheckDesync(bsm);
}

void Enemy::ApplyRequests() {
    if (askedFrom && leaderAskedFrom) CatchUp();  // a faint may hold it for long
    const bool canDecide = StateInterruptibleAIs[static_cast<std::size_t>(runningState)] &&
                           !StAilmentController()->Faint().IsActive;  // a blow can break into its faint
    if (nextAIStateReserv && !IsDead() && canDecide && !nextStateReserv && SetNextState(*nextAIStateReserv, false)) {
        nextAIStateReserv.reset();
        if (IsBoss()) {
            CatchUp();
            askedFrom.reset();
        }
    }
    if (nextStateReserv) {
        // What the change itself asks for waits for the next step. It must not be weighed against this state.
        enteredState = std::exchange(nextStateReserv, std::nullopt);
        TransitionState(*enteredState);
        enteredState.reset();
    } else if (!IsDead() && IsAIHosting() && IsEnableAI() && !IsAIBlocking() && IsAIRequest()) {
        if (currentAIPlanInterval > 0) --currentAIPlanInterval;
        else if (!IsBoss()) zako->ZakoAIProcess();
    }
}

void Enemy::AnnounceSummons() {
    if (IsDead()) return;
    auto& [actorIds, count] = spawningWork;
    for (std::int32_t i = 0; i < count;) {
        const auto at = static_cast<std::size_t>(i);
        Enemy* summoned = BattleSceneManager().EnemyManager()->GetActor(actorIds[at]);
        if (!summoned) {
            ++i;
            continue;
        }
        summoned->SetCanTargetLockOn(false);
        coprocessor->OnEventSpawnEnemy(*summoned);
        actorIds[at] = actorIds[static_cast<std::size_t>(--count)];
    }
}

/// Poison and regeneration, each time they work.
void Enemy::ShowSlowChanges(::BattleSceneManager& bsm) {
    constexpr std::int32_t asPoison = 0, asRegeneration = 16;
    const std::int32_t poison = StAilmentController()->Poison().Damage;
    if (poison != 0 && bsm.BattleLogic()) bsm.BattleLogic()->DispSlipDamage(*this, poison, asPoison);
    if (poison != 0) PlayOnNode(PoisonDamageEffectId, NodeData()->TransStEffectA, infoRoot, nullptr);
    const BuffDatas buffs = ParamContainer()->StatusEffectContainer().GetCompositeBuffDatas(true, true, true);
    const auto& speed = buffs[static_cast<std::size_t>(Kind::MoveSpeed)];
    moveSpeedBuffRatio = speed.IsActive ? Metres(speed.Percent) : 1;
    const std::int32_t healed = buffs[static_cast<std::size_t>(Kind::Regene)].ApplyValue;
    if (healed > 0 && bsm.BattleLogic()) bsm.BattleLogic()->DispSlipDamage(*this, healed, asRegeneration);
}

std::uint32_t Enemy::PlayOnNode(std::uint32_t effectId, engine::SceneObject* node, engine::SceneObject* elsewhere,
                                const Quon::FX::FxExpression* expression) {
    if (!efxPlayer) return 0;
    const float scale = OstravinsBattleUtil::GetEffectAdjustScale(SizeRank());
    return efxPlayer->Play(effectId, ActorId(), node ? node : elsewhere, {0, 0, 0}, engine::NoRotation, Vec3(scale),
                           true, false, false, expression);
}

/// Without HP and without word from the room that it is gone, it asks the room what is true, and again when no answer
/// comes: that may be lost with a connection.
void Enemy::CheckDesync(::BattleSceneManager& bsm) {
    constexpr std::int32_t patience = 600;  // steps
    if (IsReceiveDestroyCommand() || ActorParameter()->Hp > 0 ||
        ++desyncCheckTime < (isSendingForceDesync ? patience : DesyncLimitTime))
        return;
    desyncCheckTime = 0;
    isSendingForceDesync = true;
    bsm.ActionHistoryManager()->RegistWorldRequestSyncActor(
        bsm.GameFrame(), bsm.GameTime(), ActorId(), ::Ostravins::ActorType::Enemy);
}

void Enemy::OnSyncFromRelay(std::int32_t hp) {
    const std::int64_t former = std::exchange(ActorParameter()->Hp, hp);
    if (hp > 0 && former <= 0) Revive();
    isSendingForceDesync = false;
    desyncCheckTime = 0;
}

void Enemy::LateUpdateLogic() {
    auto* map = BattleSceneManager().MapManager().Get();
    if (!IsBoss() && map && map->IsReachDeadPosition(Object()->LocalPosition().y))
        SetPosition(map->GetNearestSpawnPosition(AreaId(), Position()));
    if (EnemyInfo()) EnemyInfo()->Position = Position();
    SetLocalRotationEuler({0, LocalRotationEuler().y, 0});  // it stays upright
    if (isChangedShadowRoot) shadow->LateUpdateLogic();
}

void Enemy::FixedUpdateLogic() {
    Vec3 velocity = GetBuffedMoveVector();
    if (!IsIgnorePull() && pullPower > 0) velocity += engine::Normalize(pullDstPosition - Position()) * pullPower;
    myRigidBody->SetVelocity(velocity);
}

bool Enemy::IsModelVisible() const { return modelRenderer && modelRenderer->isVisible; }
bool Enemy::IsThereOwner() const {
    const ActorBase* me = BattleSceneManager().ControlPlayer();
    return me && me->IsAffectToTarget(AreaId());
}
bool Enemy::IsAIHosting() const { return !IsBoss() || CheckHost(BattleSceneManager()); }
bool Enemy::CheckHost(const ::BattleSceneManager& bsm) const { return bsm.IsHostPlayer(); }
bool Enemy::IsActionTimeCompleted() const {
    return actionTime <= BattleSceneManager().GameRealTime() - actionStartTime;
}

const Ostravins::Master::EnemyList& Enemy::MasterEnemyParam() const { return master->masterEnemyParam; }
float Enemy::GetBaseMoveSpeed() const {
    return static_cast<float>(MasterEnemyParam().MoveSpeed) / 1000 * CurrentAssaultMoveSpeedRatio();
}
float Enemy::GetBaseHeight() const { return Metres(MasterEnemyParam().Height); }
float Enemy::GetBaseRadius() const { return Metres(MasterEnemyParam().Radius); }
float Enemy::GetBaseDefenseHitSize() const { return Metres(MasterEnemyParam().DefenseHitSize); }
std::int32_t Enemy::GetBaseWeight() const { return MasterEnemyParam().Weight; }
std::int32_t Enemy::GetBlowWeight() const { return MasterEnemyParam().BlowWeight; }
std::string Enemy::GetTimeLineName() const {
    return OstravinsBattleUtil::GetEnemyTimeLineFileName(MasterEnemyParam().TimeLineGroupId);
}
std::uint32_t Enemy::MoveSoundReqNo() const { return MasterEnemyParam().MoveSoundReqNo; }
std::uint32_t Enemy::AreaEnterEffectReqNo() const { return MasterEnemyParam().AreaEnterEffectReqNo; }
std::uint32_t Enemy::AreaEnterSoundReqNo() const { return MasterEnemyParam().AreaEnterSoundReqNo; }
std::uint32_t Enemy::AreaExitEffectReqNo() const { return MasterEnemyParam().AreaExitEffectReqNo; }
std::uint32_t Enemy::AreaExitSoundReqNo() const { return MasterEnemyParam().AreaExitSoundReqNo; }
std::uint8_t Enemy::MoveCameraShake() const { return MasterEnemyParam().MoveCameraShake; }
std::uint8_t Enemy::AreaEnterCameraShake() const { return MasterEnemyParam().AreaEnterCameraShake; }
std::uint8_t Enemy::AreaExitCameraShake() const { return MasterEnemyParam().AreaExitCameraShake; }

void Enemy::SetAIRequest() {
    if (IsEnableAI()) SetIsAIRequest(true);
}

bool Enemy::IsInActionListIndex(std::int32_t index) const {
    return masterActListParams && index >= 0 && static_cast<std::size_t>(index) < masterActListParams->size();
}

bool Enemy::GetActionListByIndex(std::int32_t index, std::uint32_t& found) const {
    const bool isThere = IsInActionListIndex(index);
    found = isThere ? (*masterActListParams)[static_cast<std::size_t>(index)].ActionId : 1;
    return isThere;
}

void Enemy::SetBuffBreakOperation(const Ostravins::AIShared::BreakOperationClass& boc) {
    if (!buffBreakOperation)
        buffBreakOperation = engine::MakeOwn<std::vector<Ostravins::AIShared::BreakOperationClass>>();
    buffBreakOperation->push_back(boc);
}

void Enemy::ResetBuffBreakOperation() { buffBreakOperation = nullptr; }
