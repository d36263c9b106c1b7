#include <algorithm>
#include <set>

#include "app/AssetBundleLoadOperation.h"
#include "app/AssetBundleManager.h"
#include "battle/actors/ActorUtility.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/enemies/PathFinderManager.h"
#include "battle/hud/BattleUI.h"
#include "battle/hud/messages/BattleBossStagingName.h"
#include "battle/hud/messages/SparklingEffectManager.h"
#include "battle/players/AvatarFactory.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleBgmManager.h"
#include "battle/scene/BattleCameraManager.h"
#include "battle/scene/BattleChatManager.h"
#include "battle/scene/BattleCompany.h"
#include "battle/scene/BattleContinue.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleExit.h"
#include "battle/scene/BattleLogic.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/BattleTreasureManager.h"
#include "battle/scene/VictoryShow.h"
#include "battle/scene/WorldPartyManager.h"
#include "battle/world/BattleBuildingManager.h"
#include "battle/world/BulletManager.h"
#include "battle/world/GateOstravinManager.h"
#include "battle/world/GimmickManager.h"
#include "battle/world/HitEventManager.h"
#include "battle/world/MapManager.h"
#include "battle/world/SummonMonsterManager.h"
#include "engine/Clock.h"
#include "framework/AssetFileInfo.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/WorldCampaign.h"
#include "masterdata/BattleRows.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/QuestRows.h"
#include "masterdata/SoundRows.h"
#include "masterdata/StoryRows.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"
#include "realtime/ActionHistoryManager.h"
#include "realtime/OstravinsSocket.h"
#include "realtime/SocialMessages.h"
#include "story/daily/DailyMissionManager.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIHeader.h"
#include "ui/SpriteScriptableObject.h"
#include "webapi/ClientDatabase.h"

using AssetBundles::AssetBundleManager;
using Ostravins::BattleType;
using Ostravins::GameSound;
using Ostravins::TableDefines;
using namespace Ostravins::Database;
using namespace Ostravins::Master;

namespace {

/// The rows of a sheet in their order.
template <class Row, class F>
void EachRow(std::uint32_t sheetId, F&& use) {
    const auto sheet = BattleSceneManager::TableAccessorManager()->GetAccessor<Row>(sheetId);
    Row row;
    for (int i = 0; sheet && sheet->GetRow(i, row); ++i) use(row);
}

template <class Row>
bool Find(std::uint32_t id, std::uint32_t sheetId, Row& row) {
    std::shared_ptr<Quon::BinarySheet::Accessor<Row>> sheet;
    return OstravinsAccessorUtil::TryGetAnyMasterData(
        id, sheetId, BattleSceneManager::TableAccessorManager(), row, sheet);
}

bool HasRead(const EventStory& story) {
    engine::List<Ostravins::WebApi::Container::Story> stories = engine::Absent;
    ClientDatabase::MyAccount()->GetStories(stories);
    return std::ranges::any_of(
        stories, [&](const auto& read) { return read.evID == story.EventID && (read.steps >> story.Step % 32 & 1); });
}

/// A boss whose entrance the player has not seen yet.
bool IsToBeStaged(const TableContainer& tables, std::uint32_t enemyId) {
    EnemyList enemy;
    EnemyStagingData staging;
    EventStory story;
    return tables.GetEnemyListData(enemyId, enemy) &&
           Find(enemy.StagingDataId, TableDefines::EnemyStagingDataNameCrc32, staging) &&
           staging.StagingAnimationId != 0 && Find(staging.StagingEventStoryId, TableDefines::EventStoryCrc32, story) &&
           !HasRead(story);
}

void SetUpStaging(const BattleSceneManager& bsm, const LoadedAssetBundles& loaded, std::uint32_t enemyId) {
    EnemyList enemy;
    EnemyStagingData staging;
    std::shared_ptr<Quon::BinarySheet::Accessor<EnemyStagingData>> sheet;
    if (!bsm.TableContainer()->GetEnemyListData(enemyId, enemy) ||
        !OstravinsAccessorUtil::TryGetAnyMasterData(
            enemy.StagingDataId, TableDefines::EnemyStagingDataNameCrc32, bsm.TableAccessorManager(), staging, sheet))
        return;
    bsm.BattleCameraManager()->SetupDemoCamera(
        loaded, EnemyManager::GetStagingCameraAnimatorPath(staging.StagingAnimationId));
    if (const auto atlas = FindLoaded<SpriteScriptableObject>(loaded, staging.AtlasNameValue(*sheet)))
        bsm.BattleUI()->BattleBossStagingName()->SetObject(
            atlas, staging.StagingInfoFileValue(*sheet), staging.StagingNameFileValue(*sheet));
}

}  // namespace

// --- what can appear

void BattleSceneManager::AddAppearEnemyIds(std::uint32_t groupId, std::uint32_t lv,
                                           std::vector<std::uint64_t>& enemyIdList) const {
    const std::uint64_t key = OstravinsSharedUtil::GenerateIdFromGroupAndLevel(groupId, lv);
    if (std::ranges::find(enemyIdList, key) == enemyIdList.end()) enemyIdList.push_back(key);
    EnemyList enemy;
    EnemySummonParam summon;
    if (!TableContainer()->GetEnemyListData(groupId, enemy) || enemy.SummonId == 0 ||
        !TableContainer()->GetEnemySummonData(enemy.SummonId, summon))
        return;
    const auto& sheet = *TableContainer()->EnemySummonAccessor();
    const auto ids = summon.SummonIdValue(sheet);
    const auto levels = summon.SummonLvValue(sheet);
    for (std::size_t i = 0; i < ids.size(); ++i) {
        const std::uint32_t value = i < levels.size() ? levels[i] : 0;
        std::uint32_t level = lv;
        if (summon.SummonLvType == 0) level = std::max(1u, value * lv / 100);
        if (summon.SummonLvType == 2) level = lv > value ? lv - value : 1;
        enemyIdList.push_back(OstravinsSharedUtil::GenerateIdFromGroupAndLevel(ids[i], level));
    }
}

void BattleSceneManager::LoadAppearEnemyIds(const QuestEnemyList& questEnemyList,
                                            std::vector<std::uint64_t>& enemyIdList) const {
    for (std::uint32_t level = questEnemyList.MinLevel; level <= questEnemyList.MaxLevel; ++level)
        AddAppearEnemyIds(questEnemyList.EnemyId, level, enemyIdList);
}

void BattleSceneManager::GetStageAppearEnemyIds(std::vector<std::uint64_t>& enemyIds) {
    const std::uint32_t id = BattleDataContainer::QuestId;
    // This is asked more than once, also by who holds the list.
    const auto addStaging = [&](std::uint32_t bossId) {
        if (std::ranges::find(stagingEnemyIds, bossId) == stagingEnemyIds.end()) stagingEnemyIds.push_back(bossId);
    };
    switch (BattleDataContainer::battleType) {
        case BattleType::Raid: {
            RaidBattleList raid;
            RaidStageData stage;
            Sheet<RaidBattleList> sheet;
            if (!TryGetRaidBattleList(id, raid, sheet) || !TryGetRaidStageData(raid.StageId, stage)) return;
            RaidClearTarget target;
            for (const std::uint32_t targetId : raid.ClearTargetValue(*sheet)) {
                if (!Find(targetId, TableDefines::RaidClearTargetCrc32, target)) return;
                EnemyList boss;
                if (TableContainer()->GetEnemyListData(target.AppearBossID, boss) && boss.StagingDataId != 0)
                    addStaging(target.AppearBossID);
                AddAppearEnemyIds(target.AppearBossID, target.AppearBossLevel, enemyIds);
            }
            return;
        }
        case BattleType::World: {
            stageId = id;
            WorldBattleList battle;
            if (!TryGetWorldBattleList(id, battle)) return;
            WorldEnemyList enemy;
            for (std::uint32_t i = 0; i < battle.EnemyPointNum; ++i)
                if (Find(battle.EnemyGroupId * 100 + 1 + i, TableDefines::WorldEnemyListCrc32, enemy))
                    for (std::uint32_t level = enemy.MinLevel; level <= enemy.MaxLevel; ++level)
                        AddAppearEnemyIds(enemy.EnemyId, level, enemyIds);
            return;
        }
        case BattleType::Quest: {
            QuestBattleList quest;
            QuestStageData stage;
            Sheet<QuestBattleList> sheet;
            if (!TryGetQuestBattleList(id, quest, sheet) || !TryGetQuestStageData(quest.QuestStageId, stage)) return;
            bool hasAreas = false;
            std::set<std::uint32_t> groups;
            EachRow<QuestAreaData>(TableDefines::QuestAreaDataMasterNameCrc32, [&](const QuestAreaData& area) {
                if (area.GroupId != stage.AreaConfigGroupId) return;
                hasAreas = true;
                if (area.EnemyGroupId == 0 || !groups.insert(area.EnemyGroupId).second) return;
                EachRow<QuestEnemyList>(TableDefines::QuestEnemyListNameCrc32, [&](const QuestEnemyList& enemy) {
                    if (enemy.GruopId == area.EnemyGroupId && enemy.EnemyId != 0) LoadAppearEnemyIds(enemy, enemyIds);
                });
            });
            if (!hasAreas) return;
            QuestClearTarget target;
            for (const std::uint32_t targetId : quest.ClearTargetValue(*sheet)) {
                if (!Find(targetId, TableDefines::QuestClearTargerCrc32, target)) return;
                if (quest.PlayAppearStaging == 1 && IsToBeStaged(*TableContainer(), target.AppearBossID))
                    addStaging(target.AppearBossID);
                AddAppearEnemyIds(target.AppearBossID, target.AppearBossLevel, enemyIds);
            }
            return;
        }
        default: return;
    }
}

std::vector<std::uint32_t> BattleSceneManager::GetStageAppearBuildingIds() const {
    std::vector<std::uint32_t> ids;
    EachRow<SkillUpgradeData>(TableDefines::SkillUpgradeDataNameCrc32, [&](const SkillUpgradeData& skill) {
        BuildingMasterData building;
        if (skill.GroupId != 0 && TableContainer()->GetBuildingData(skill.GroupId, building))
            ids.push_back(building.BuildingId);
    });
    return ids;
}

std::vector<std::uint32_t> BattleSceneManager::GetStageAppearSummonMonsterIds() const {
    std::vector<std::uint32_t> ids;
    EachRow<BuildingTuningData>(TableDefines::BuildingTuningDataNameCrc32, [&](const BuildingTuningData& building) {
        SummonMonsterMasterData monster;
        if (building.SummonMonsterId != 0 &&
            Find(building.SummonMonsterId, TableDefines::SummonMonsterDataNameCrc32, monster))
            ids.push_back(monster.SMonsterId);
    });
    return ids;
}

// --- loading before it starts

void BattleSceneManager::AddPreLoadAssetBundles(std::span<const Quon::AssetFileInfo> fileInfos) {
    for (const auto& [bundle, name, type] : fileInfos) {
        if (preLoadAssetBundles.contains(name)) continue;
        preLoadAssetBundles[name] = AssetBundleManager::LoadAssetAsync(bundle, name, type);
        ++preLoadAssetBundleNames[bundle];
    }
}

void BattleSceneManager::PreInit() {
    stagingEnemyIds.clear();
    reserverdEnemy.clear();
    preLoadAssetBundles.clear();
    preLoadAssetBundleNames.clear();
    hasPreLoads = true;
    AddPreLoadAssetBundles(PlayerManager::AssetFileInfos());
    AddPreLoadAssetBundles(GateOstravinManager::AssetFileInfos());
    AddPreLoadAssetBundles(BattleBuildingManager::AssetFileInfos());
    AddPreLoadAssetBundles(BulletManager::AssetFileInfos());
    AddPreLoadAssetBundles(EnemyManager::AssetFileInfos());
    AddPreLoadAssetBundles(GimmickManager::AssetFileInfos());
    AddPreLoadAssetBundles(SummonMonsterManager::AssetFileInfos());
    AddPreLoadAssetBundles(BattleCameraManager::AssetFileInfos());
    AddPreLoadAssetBundles(PlayerManager::GetTimeLineBundleInfos());
    std::vector<std::uint64_t> enemyIds;
    GetStageAppearEnemyIds(enemyIds);
    AddPreLoadAssetBundles(EnemyManager::GetResourceBundleInfos(enemyIds));
    AddPreLoadAssetBundles(EnemyManager::GetResourceBundleQuestClearTargetInfos(stagingEnemyIds));
    AddPreLoadAssetBundles(GimmickManager::GetResourceBundleInfos({}));
    AddPreLoadAssetBundles(BattleBuildingManager::GetResourceBundleInfos(GetStageAppearBuildingIds()));
    AddPreLoadAssetBundles(SummonMonsterManager::GetResourceBundleInfos(GetStageAppearSummonMonsterIds()));
    AddPreLoadAssetBundles(MapManager::GetResourceBundleInfos());
    AddPreLoadAssetBundles(BattleUI::AssetFileInfos());
    CommonUI::Instance()->CommonHeader()->Clear();
}

bool BattleSceneManager::IsDone() const {
    return hasPreLoads &&
           std::ranges::all_of(preLoadAssetBundles, [](const auto& load) { return load.second->IsDone(); });
}

void BattleSceneManager::PostInit() {
    for (const auto& [bundle, loads] : preLoadAssetBundleNames)
        for (int i = 0; i < loads; ++i) AssetBundleManager::UnloadAssetBundle(bundle);
    preLoadAssetBundles.clear();
    preLoadAssetBundleNames.clear();
    hasPreLoads = false;
}

// --- campaigns bring more enemies into a world while the battle runs

void BattleSceneManager::OnResponseStartCampaign(std::span<const std::int32_t> campaignIds) {
    for (const std::int32_t id : campaignIds) OnStartWorldCampaign(static_cast<std::uint32_t>(id));
}

void BattleSceneManager::ReceiveCampaignCommand(const ActionCommandData& action) {
    if (static_cast<CampaignState>(action.BattleCampaignCommand.State) == CampaignState::Start)
        OnStartWorldCampaign(action.BattleCampaignCommand.CampaignId);
}

void BattleSceneManager::OnStartWorldCampaign(std::uint32_t campaignId) {
    const ::TableContainer& tables = *TableContainer();
    CampaignMasterData campaign;
    const auto rows = TableAccessorManager()->GetAccessor<WorldEnemyList>(Ostravins::TableDefines::WorldEnemyListCrc32);
    if (!rows || !tables.GetCampaignMasterData(campaignId, campaign)) return;
    std::vector<std::uint64_t> enemyIds;
    for (const std::uint32_t id : Ostravins::GetCampaignEnemies(tables, campaign, BattleDataContainer::QuestId))
        if (WorldEnemyList row; rows->FindUInt32(id, row))
            for (std::uint32_t level = row.MinLevel; level <= row.MaxLevel; ++level)
                AddAppearEnemyIds(row.EnemyId, level, enemyIds);
    if (!enemyIds.empty()) campaignEnemies.push_back(std::move(enemyIds));
}

/// One campaign's after the other's.
void BattleSceneManager::LoadCampaignEnemies() {
    if (campaignEnemies.empty()) return;
    const std::vector<std::uint64_t>& enemyIds = campaignEnemies.front();
    if (!hasPreLoads) {
        hasPreLoads = true;
        AddPreLoadAssetBundles(EnemyManager::GetResourceBundleInfos(enemyIds));
    }
    if (!IsDone()) return;
    EnemyManager()->SetupEnemyResources(preLoadAssetBundles, *TableAccessorManager(), enemyIds, {});
    AddEnemySounds();
    EfxPlayerBattle()->AddFxAsync(
        TableAccessorManager()->GetAccessor<EffectRequest>(Ostravins::TableDefines::EffectRequestMainNameCrc32),
        EnemyManager::GetEffectTagList());
    PostInit();
    campaignEnemies.pop_front();
}

// --- the managers

void BattleSceneManager::Init() {
    using engine::MakeOwn;
    const LoadedAssetBundles& loaded = preLoadAssetBundles;
    SetGameFrame({});
    SetGameTime(LocalTime{
        static_cast<std::int64_t>(engine::Clock::Get().RealNow().InSeconds() * OstravinsSharedUtil::FramePerSecond)});
    SetBattleLogic(MakeOwn<::BattleLogic>(*this));
    SetActionHistoryManager(MakeOwn<::ActionHistoryManager>());
    ActionHistoryManager()->Init();
    SetPlayerManager(MakeOwn<::PlayerManager>(*this));
    PlayerManager()->Init(loaded, "PlayerManager");
    SetGateOstravinManager(MakeOwn<::GateOstravinManager>(*this));
    GateOstravinManager()->Init(loaded, "GateOstravinManager");
    SetEnemyManager(MakeOwn<::EnemyManager>(*this));
    EnemyManager()->Init(loaded, "EnemyManager", stagingEnemyIds);
    SetGimmickManager(MakeOwn<::GimmickManager>(*this));
    GimmickManager()->Init(loaded, "GimmickManager");
    SetBattleBuildingManager(MakeOwn<::BattleBuildingManager>(*this));
    BattleBuildingManager()->Init(loaded, "BattleBuildingManager");
    SetSummonMonsterManager(MakeOwn<::SummonMonsterManager>(*this));
    SummonMonsterManager()->Init(loaded, "SummonMonsterManager");
    SetBattleCameraManager(MakeOwn<::BattleCameraManager>(*this));
    SetAvatarFactory(::AvatarFactory::CreateInstance(nullptr));
    SetMapManager(engine::SceneObject::Make("MapManager")->Add<::MapManager>());
    MapManager()->Init(loaded);
    SetBulletManager(MakeOwn<::BulletManager>(*this));
    BulletManager()->Init(loaded, "BulletManager");
    BattleBuildingManager()->InitBuildingBulletManager(*BulletManager());
    SetHitEventManager(MakeOwn<::HitEventManager>(*this));
    HitEventManager()->Init();
    SetPathFinderManager(MakeOwn<::PathFinderManager>());
    PathFinderManager()->Init();
    SetBattleBgmManager(MakeOwn<::BattleBgmManager>(*this));
    SetBattleChatManager(MakeOwn<::BattleChatManager>());
    SetBattleCompany(MakeOwn<::BattleCompany>(*this));
    SetBattleContinue(MakeOwn<::BattleContinue>(*this));
    SetBattleExit(MakeOwn<::BattleExit>(*this));
    SetVictoryShow(MakeOwn<::VictoryShow>(*this));
    SetBattleDefine({});
    SetSoundPlayerBgm(GameSound::CreateSoundPlayer(GameSound::PlayerType::Bgm));
    SetSoundPlayerSystem(GameSound::CreateSoundPlayer(GameSound::PlayerType::Common));
    SetSoundPlayerVoice(GameSound::CreateSoundPlayer(GameSound::PlayerType::Voice));
    SetSoundPlayerBattle(GameSound::CreateSoundPlayer(GameSound::PlayerType::Battle, EnemyManager::GetSoundTagList()));
    SetEfxPlayerBattle(Ostravins::GameEffectPlayer::Instance());
    EfxPlayerBattle()->LoadFxAsync("Battle", EnemyManager::GetEffectTagList());
    SetSparklingEffectManager(MakeOwn<::SparklingEffectManager>(*this));
    BattleDataContainer::ResetPartyMemberDatas();
    CommonUI::Instance()->SetDialogRoot(CommonUI::UIRoot::Front);
}

void BattleSceneManager::SetUp() {
    TableContainer()->GetSystemDefines(*systemDefine);
    PlayerManager()->SetUp();
    EnemyManager()->SetUp();
    GimmickManager()->SetUp();
    if (IsWorldMode()) {
        SetWorldPartyManager(engine::MakeOwn<::WorldPartyManager>(*this));
        SetDailyMissionManager(engine::MakeOwn<::DailyMissionManager>(this));
        worldMapPassData = BattleDataContainer::WorldMapWayData;
    }
    BattleCameraManager()->Setup(preLoadAssetBundles);
    MapManager()->Setup(*this);
    SetBattleTreasureManager(engine::MakeOwn<::BattleTreasureManager>(*this));
    SetMyActorNr(1);
    if (auto* socket = Socket(); socket && socket->HasPlace()) {
        SetMyActorNr(socket->MyActorNr());
        SetRoomName(socket->LocalRoom()->Name);
        socket->OnEventLeave = engine::Bind(this, &BattleSceneManager::OnEventLeaveFromRelay);
    }
    SetUpStage();
    BattleBgmManager()->SetUp(MapId());
    engine::List<Ostravins::WebApi::Container::QuestBody> quests = engine::Absent;
    ClientDatabase::GetDBQuest(DBQuestGroup::Type::Default)->GetQuestBodys(quests);
    for (const auto& quest : quests)
        if (quest.qID == BattleDataContainer::QuestId) SetCurQuestData(quest);
    if (!stagingEnemyIds.empty()) SetUpStaging(*this, preLoadAssetBundles, stagingEnemyIds.front());
    Ostravins::OstravinsBattleDefine defines;
    if (const auto& sheet = TableContainer()->BattleDefinesAccessor()) defines.LoadFromMaster(*sheet);
    SetBattleDefine(std::move(defines));
    SetupUI(BattleDataContainer::battleType);
    ActionHistoryManager()->SetMyActorNr(MyActorNr());
    ChangeState();
}

void BattleSceneManager::SetUpStage() {
    const std::uint32_t id = BattleDataContainer::QuestId;
    SetMapId(ActorUtility::GetBaseMapId(TableAccessorManager(), BattleDataContainer::battleType, id));
    if (BattleDataContainer::battleType == BattleType::Raid) {
        RaidBattleList raid;
        if (!TryGetRaidBattleList(id, raid)) return;
        stageId = raid.StageId;
        SetQuestTimeLimit(static_cast<float>(raid.LimitTime));
    } else if (BattleDataContainer::battleType == BattleType::World) {
        stageId = id;
        DailyMissionManager()->Init();
    } else if (BattleDataContainer::battleType == BattleType::Quest) {
        QuestBattleList quest;
        if (!TryGetQuestBattleList(id, quest)) return;
        stageId = quest.QuestStageId;
        SetQuestTimeLimit(static_cast<float>(quest.LimitTime));
        SetPartyLifeMax(quest.PartyLife);
        SetPartyLife(quest.PartyLife);
    }
}
