#include "battle/enemies/EnemyManager.h"

#include <fmt/format.h>

#include <algorithm>

#include "battle/actors/TimeLineData.h"
#include "battle/enemies/EnemyAIData.h"
#include "battle/enemies/EnemyAnimationController.h"
#include "battle/enemies/EnemyCoprocessor.h"
#include "battle/enemies/EnemyStagingEventPlayer.h"
#include "battle/enemies/HateController.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleCameraManager.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/BattleBuildingManager.h"
#include "battle/world/HitCollisionController.h"
#include "framework/AssetFileInfo.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/MasterManager.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"

using Ostravins::ActorType;

namespace {

std::set<std::uint32_t> efxTagList;
std::vector<std::uint32_t> sndTagList;

std::string TimeLinePath(const std::string& fileName) {
    return fmt::format("Assets/AssetBundle/timeline/Enemy/{}.asset", fileName);
}

/// The sheets that tell what an enemy needs.
struct EnemySheets {
    explicit EnemySheets(const Quon::BinarySheet::AccessorManager& sheets)
        : lists(sheets.GetAccessor<Ostravins::Master::EnemyList>(Ostravins::TableDefines::EnemyListDataNameCrc32)),
          tunings(sheets.GetAccessor<Ostravins::Master::EnemyTuningData>(
              Ostravins::TableDefines::EnemyTuningDataNameCrc32)) {}

    bool Find(std::uint64_t enemyId, Ostravins::Master::EnemyList& row) const {
        std::uint32_t masterId = 0, level = 0;
        OstravinsSharedUtil::GetGroupIdAndLevel(enemyId, masterId, level);
        Ostravins::Master::EnemyTuningData tuning;
        return lists && tunings && lists->FindUInt32(masterId, row) && tunings->FindUInt64(enemyId, tuning);
    }

    std::shared_ptr<Quon::BinarySheet::Accessor<Ostravins::Master::EnemyList>> lists;
    std::shared_ptr<Quon::BinarySheet::Accessor<Ostravins::Master::EnemyTuningData>> tunings;
};

}  // namespace

EnemyManager::EnemyManager(BattleSceneManager& hub) : bsm(&hub) {}
EnemyManager::~EnemyManager() = default;

const std::vector<Quon::AssetFileInfo>& EnemyManager::AssetFileInfos() {
    static const std::vector<Quon::AssetFileInfo> infos{
        {"character", "Assets/AssetBundle/Character/EnemyRootPrefab.prefab"}};
    return infos;
}

std::string EnemyManager::GetModelPath(const std::string& modelName) {
    return fmt::format("Assets/AssetBundle/enemy/models/{}.prefab", modelName);
}
std::string EnemyManager::GetStagingCameraAnimatorPath(std::uint32_t enemyId) {
    return fmt::format("Assets/AssetBundle/enemy/cameraAnimator/Enm_{}_cam.overrideController", enemyId);
}
const std::set<std::uint32_t>& EnemyManager::GetEffectTagList() { return efxTagList; }
const std::vector<std::uint32_t>& EnemyManager::GetSoundTagList() { return sndTagList; }

std::vector<Quon::AssetFileInfo> EnemyManager::GetResourceBundleInfos(std::span<const std::uint64_t> enemyIds) {
    efxTagList.clear();
    sndTagList.clear();
    std::vector<Quon::AssetFileInfo> infos;
    const auto* sheets = Quon::MasterManager::Instance()->Current();
    if (!sheets) return infos;
    const EnemySheets enemies(*sheets);
    Ostravins::Master::EnemyList row;
    for (const std::uint64_t enemyId : enemyIds) {
        if (!enemies.Find(enemyId, row)) continue;
        if (const std::string model = row.ModelNameValue(*enemies.lists); !model.empty())
            infos.push_back({"enemies", GetModelPath(model)});
        infos.push_back({"timeline", TimeLinePath(OstravinsBattleUtil::GetEnemyTimeLineFileName(row.TimeLineGroupId)),
                         engine::IsA<TimeLineGroup>});
        for (const std::uint32_t tag : row.EffectRequestTagValue(*enemies.lists))
            if (tag != 0) efxTagList.insert(tag);
        for (const std::uint32_t tag : row.SoundRequestTagValue(*enemies.lists))
            if (std::ranges::find(sndTagList, tag) == sndTagList.end()) sndTagList.push_back(tag);
    }
    return infos;
}

std::vector<Quon::AssetFileInfo> EnemyManager::GetResourceBundleQuestClearTargetInfos(
    std::span<const std::uint32_t> enemyIds) {
    std::vector<Quon::AssetFileInfo> infos;
    const auto* sheets = Quon::MasterManager::Instance()->Current();
    const auto enemies =
        sheets ? sheets->GetAccessor<Ostravins::Master::EnemyList>(Ostravins::TableDefines::EnemyListDataNameCrc32)
               : nullptr;
    const auto stagings = sheets ? sheets->GetAccessor<Ostravins::Master::EnemyStagingData>(
                                       Ostravins::TableDefines::EnemyStagingDataNameCrc32)
                                 : nullptr;
    Ostravins::Master::EnemyList enemy;
    Ostravins::Master::EnemyStagingData staging;
    for (const std::uint32_t id : enemyIds) {
        infos.push_back({"enemies", GetStagingCameraAnimatorPath(id), nullptr});
        if (!enemies || !stagings || !enemies->FindUInt32(id, enemy) ||
            !stagings->FindUInt32(enemy.StagingDataId, staging))
            continue;
        if (const std::string atlas = staging.AtlasNameValue(*stagings); !atlas.empty())
            infos.push_back({staging.BundleNameValue(*stagings), atlas, nullptr});
    }
    return infos;
}

void EnemyManager::Init(const LoadedAssetBundles& loadedAssetBundles, const std::string& parentName) {
    ActorManagerBase<Enemy>::Init(loadedAssetBundles, parentName);
    const auto& limits = BattleDataContainer::BattleSyncSettings;
    EnemyMaxNum = limits.EnemySyncNum + limits.BossSyncNum;
    enemyIdents.clear();
    enemyIdents.reserve(static_cast<std::size_t>(EnemyMaxNum));
    const auto root = FindLoaded<engine::Template>(loadedAssetBundles, AssetFileInfos().front().AssetName);
    if (root) {
        pool->Setup(root->Root(), EnemyMaxNum, parent);
        stagingBossEnemy = root->Make<Enemy>(parent);
        stagingBossEnemy->Object()->SetName("StagingModel");
        stagingBossEnemy->Object()->SetActive(false);
    }
    for (auto& info : worldEnemyInfos) info.Reset();
    enemyDataNum = 0;
    if (bsm->IsWorldMode()) SetWorldSyncInfo();
    else bossSolaris = engine::MakeOwn<Ostravins::AIShared::BossSolaris>();
}

void EnemyManager::Init(const LoadedAssetBundles& loadedAssetBundles, const std::string& parentName,
                        std::span<const std::uint32_t> stagingEnemies) {
    Init(loadedAssetBundles, parentName);
    std::vector<std::uint64_t> enemyIds;
    bsm->GetStageAppearEnemyIds(enemyIds);
    if (const auto* sheets = Quon::MasterManager::Instance()->Current())
        SetupEnemyResources(loadedAssetBundles, *sheets, enemyIds, stagingEnemies);
}

void EnemyManager::SetupEnemyResources(
    const LoadedAssetBundles& loadedAssetBundles, const Quon::BinarySheet::AccessorManager& accessorManager,
    std::span<const std::uint64_t> enemyIds, std::span<const std::uint32_t> stagingEnemies) {
    const EnemySheets enemies(accessorManager);
    Ostravins::Master::EnemyList row;
    for (const std::uint64_t enemyId : enemyIds) {
        if (!enemies.Find(enemyId, row)) continue;
        if (const std::string model = row.ModelNameValue(*enemies.lists); !model.empty())
            AddModel(model, loadedAssetBundles, GetModelPath(model));
        if (row.TimeLineGroupId == 0) continue;
        const std::string fileName = OstravinsBattleUtil::GetEnemyTimeLineFileName(row.TimeLineGroupId);
        if (const auto* actions = bsm->TableContainer()->GetEnemyActionList(row.TimeLineGroupId))
            for (const auto& action : *actions) AddTimeLineData(fileName, action.ID, action.TimeLineId);
        if (std::ranges::find(stagingEnemies, row.ID) != stagingEnemies.end())
            AddTimeLineData(fileName, CreateActionId(row.ID, StagingActionId), StagingActionId);
        if (auto& group = timeLineGroups[fileName]; !group)
            group = FindLoaded<TimeLineGroup>(loadedAssetBundles, TimeLinePath(fileName));
    }
}

Enemy* EnemyManager::SpawnEnemy(BattleSceneManager& hub, std::uint32_t actorId, std::uint32_t masterId,
                                std::uint32_t level, Vec3 spawnPos, std::int32_t spawnHp, std::uint8_t areaId,
                                bool isBoss, bool isSpawn, std::uint32_t targetLevel, WorldEnemyInfo* enemyInfo,
                                std::uint32_t spawnEffectId, std::uint32_t spawnEffectTrigger, bool isActiveAtFirst) {
    Enemy* enemy = pool->GetFreeInstance();
    if (!enemy) return nullptr;
    SetCreatedEnemyCount(CreatedEnemyCount() + 1);
    AddEnemyIdent(masterId, actorId);
    const bool isSetUp = engine::Guard("an enemy's set-up", [&] {
        if (!enemy->Setup(hub, actorId, masterId, level, spawnPos, engine::FromEuler({0, 180, 0}), {1, 1, 1}, spawnHp,
                          areaId, isBoss, isSpawn, enemyInfo, spawnEffectId, spawnEffectTrigger, isActiveAtFirst))
            throw std::runtime_error(fmt::format("enemy {} of level {} can't be set up", masterId, level));
    });
    if (!isSetUp) {
        // Its place is free again; callers see that it is not active.
        enemy->Clear();
        pool->ReturnInstance(enemy);
        return enemy;
    }
    actorList->AddCreateedObj(enemy);
    enemy->UpdateStrength(targetLevel);
    enemy->Object()->SetActive(true);
    if (const auto* buildings = hub.BattleBuildingManager())
        for (const auto& building : buildings->GetActiveActors())
            if (building)
                enemy->HateController().SetHate(ActorType::Building, building->ActorId(), building->InitialHate());
    return enemy;
}

void EnemyManager::AddEnemyIdent(std::uint32_t masterId, std::uint32_t actorId) {
    const EnemyIdent ident{masterId, actorId};
    if (std::ranges::find(enemyIdents, ident) == enemyIdents.end() &&
        enemyIdents.size() < static_cast<std::size_t>(EnemyMaxNum))
        enemyIdents.push_back(ident);
}

void EnemyManager::RemoveEnemyIdent(std::uint32_t masterId, std::uint32_t actorId) {
    const auto ident = std::ranges::find(enemyIdents, EnemyIdent{masterId, actorId});
    if (ident == enemyIdents.end()) return;
    *ident = enemyIdents.back();
    enemyIdents.pop_back();
}

bool EnemyManager::GetEnemyIdents(std::int32_t index, EnemyIdent& ident) const {
    const bool isThere = index >= 0 && static_cast<std::size_t>(index) < enemyIdents.size();
    ident = isThere ? enemyIdents[static_cast<std::size_t>(index)] : EnemyIdent{};
    return isThere;
}

std::uint32_t EnemyManager::CurrentEnemyCount() const { return static_cast<std::uint32_t>(enemyIdents.size()); }

engine::SceneObject* EnemyManager::LoadModel(std::uint32_t masterId, std::uint32_t level) const {
    const auto* sheets = Quon::MasterManager::Instance()->Current();
    if (!sheets) return nullptr;
    const EnemySheets enemies(*sheets);
    Ostravins::Master::EnemyList row;
    if (!enemies.Find(OstravinsSharedUtil::GenerateIdFromGroupAndLevel(masterId, level), row)) return nullptr;
    return InstantiateAssetBundleModel(row.ModelNameValue(*enemies.lists));
}

void EnemyManager::PreUpdateLogic() {
    for (const auto& enemy : actorList->CreateList()) {
        if (!enemy) continue;
        if (!enemy->IsHidden() && (enemy->IsBoss() || !bsm->IsElsewhere(enemy->AreaId()))) bsm->SetActorUI(*enemy);
        if (bossSolaris) bossSolaris->Add(*enemy);
    }
    ActorManagerBase<Enemy>::PreUpdateLogic();
}

void EnemyManager::UpdateLogic(RoomFrame battleFrame) {
    ForEach([&](Enemy& enemy) {
        auto* info = enemy.EnemyInfo().Get();
        if (!bsm->IsWorldMode() && enemy.IsBoss() && info && info->LastActId() != 0) {
            DoLastBossAction(enemy);
            info->SetLastActId(0);
        }
        enemy.UpdateLogic(battleFrame);
        if (enemy.IsForceDesync()) OnSyncDeadEnemy(enemy.ActorId(), &enemy);
    });
}

void EnemyManager::LateUpdateLogic() {
    if (bossSolaris)
        for (const auto& enemy : actorList->DestroyList())
            if (enemy) bossSolaris->Del(*enemy);
    ActorManagerBase<Enemy>::LateUpdateLogic();
    if (bossSolaris) bossSolaris->Update();
}

std::uint64_t EnemyManager::CreateActionId(std::uint32_t groupId, std::uint32_t actionId) {
    return OstravinsSharedUtil::GenerateIdFromGroupAndLevel(groupId, actionId);
}

void EnemyManager::AddTimeLineData(const std::string& fileName, std::uint64_t actionId, std::uint32_t timelineId) {
    attackTimeLineIndexDatas.try_emplace(actionId, TimeLineIndexData{fileName, timelineId});
}

std::shared_ptr<const TimeLineFlowData> EnemyManager::GetTimeLineFlowData(const std::string& fileName,
                                                                          std::uint32_t timeLineId) const {
    const auto group = timeLineGroups.find(fileName);
    return group == timeLineGroups.end() || !group->second ? nullptr : group->second->GetTimeLine(timeLineId);
}

std::shared_ptr<const TimeLineFlowData> EnemyManager::GetTimeLineFlowData(std::uint32_t masterId,
                                                                          std::uint32_t actionId) const {
    auto action = attackTimeLineIndexDatas.find(CreateActionId(masterId, actionId));
    if (action == attackTimeLineIndexDatas.end()) {
        // Kinds of enemies that act alike share their actions, which are filed under the group.
        Ostravins::Master::EnemyList row;
        bsm->TableContainer()->GetEnemyListData(masterId, row);
        action = attackTimeLineIndexDatas.find(CreateActionId(row.TimeLineGroupId, actionId));
    }
    if (action == attackTimeLineIndexDatas.end()) return nullptr;
    return GetTimeLineFlowData(action->second.FileName, action->second.TimeLineId);
}

bool EnemyManager::OnPlayerAreaChange(std::uint8_t nextAreaId, bool isControllPlayer) {
    if (!isControllPlayer) return false;
    if (auto* ui = bsm->BattleUI().Get()) ui->RemoveZakoFloatingUI();
    bool hasMetBoss = false;
    ForEach([&](Enemy& enemy) {
        if (enemy.IsDead() || enemy.AreaId() != nextAreaId) return;
        enemy.SetOutsideMode(false);
        if (enemy.IsBoss()) {
            bsm->EncountBoss(enemy);
            hasMetBoss = true;
        } else {
            bsm->SetActorUI(enemy);
            if (enemy.IsHidden()) enemy.SetHidden(true);  // and its plate and its point with it
        }
    });
    return hasMetBoss;
}

Enemy* EnemyManager::OnResult(std::uint32_t finalTargetId) {
    Enemy* finalTarget = nullptr;
    ForEach([&](Enemy& enemy) {
        enemy.GetHitCollisionController()->DeactivateAllAttackHitCollision();
        enemy.GetHitCollisionController()->DeactivateDefenseHitCollision();
        if (enemy.ActorId() == finalTargetId) finalTarget = &enemy;
    });
    return finalTarget;
}

void EnemyManager::SetupStagingEnemy(std::uint32_t masterId, engine::SceneObject* stagingRoot) {
    if (!stagingBossEnemy) return;
    stagingBossEnemy->Object()->SetActive(true);
    // It is shown on some clients only: the seeds of those that fight must not change by it.
    const std::uint32_t seed = RandomSeed();
    const bool isSetUp = stagingBossEnemy->Setup(*bsm, UINT32_MAX, masterId, 1, {0, 0, 0}, engine::NoRotation,
                                                 {1, 1, 1}, 0, 1, true, false, nullptr, 0, 0, false);
    SetRandomSeed(seed);
    stagingBossEnemy->Object()->SetParent(stagingRoot);
    stagingBossEnemy->Object()->SetLocalPosition({0, 0, 0});
    stagingBossEnemy->Object()->SetLocalRotation(engine::NoRotation);
    stagingBossEnemy->SetIsFinishedStaging(!isSetUp);
    if (!isSetUp) return;
    stagingBossEnemy->GetCoprocessor()->PlayTimeLineState(StagingActionId, true);
    stagingBossEnemy->GetCoprocessor()->OnEnterMainStatePlayTimeLine();
    stagingBossEnemy->SetShadowRoot();
    // Its clips call for sounds, shakes and its name.
    auto* clips = stagingBossEnemy->GetAnimationController()->GetAnimator()->Object()->Add<EnemyStagingEventPlayer>();
    clips->Init(*bsm, bsm->SoundPlayerBattle(),
                bsm->BattleCameraManager() ? bsm->BattleCameraManager()->GetDemoCamera() : nullptr);
}

bool EnemyManager::UpdateStagingEnemy() {
    if (!stagingBossEnemy) return false;
    if (auto* coprocessor = stagingBossEnemy->GetCoprocessor()) coprocessor->OnExecuteMainStatePlayTimeLine();
    return !stagingBossEnemy->IsFinishedStaging();
}

void EnemyManager::SkipStaging() {
    if (stagingBossEnemy) stagingBossEnemy->SetIsFinishedStaging(true);
}

void EnemyManager::DeleteStagingModel() {
    if (!stagingBossEnemy) return;
    if (auto* coprocessor = stagingBossEnemy->GetCoprocessor()) coprocessor->OnExitMainStatePlayTimeLine();
    stagingBossEnemy->Object()->SetActive(false);
    engine::Destroy(stagingBossEnemy->Object());
    stagingBossEnemy = nullptr;
}
