#pragma once
// Quests, the open world, raids, campaigns and rewards.

#include "masterdata/Row.h"

namespace Ostravins::Master {

#define QUEST_BATTLE_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) COLUMN(uint8_t, Chapter) COLUMN(uint8_t, QuestType) COLUMN(uint16_t, SortId) \
    COLUMN(uint32_t, MsgNameId) COLUMN(uint32_t, MsgDescId) COLUMN(uint8_t, Difficulty) COLUMN(uint8_t, PartyLife) \
    COLUMN(uint8_t, DaysToRotate) COLUMN(uint8_t, PlayAppearStaging) COLUMN(int32_t, LimitTime) \
    ARRAY(uint32_t, ClearTarget) COLUMN(uint32_t, RecommendForcePower) ARRAY(uint16_t, GrPoint) \
    ARRAY(uint16_t, ClearTimeLevels) ARRAY(uint32_t, RewardboxG) ARRAY(uint32_t, RewardboxN) \
    COLUMN(uint32_t, BaseMapId) ARRAY(uint32_t, ForBossStageAccessIds) COLUMN(uint32_t, EventStoryId) \
    ARRAY(uint32_t, RequireClearQuests) ARRAY(uint8_t, RequireClearNumber) COLUMN(uint32_t, RequireGrPoint) \
    ARRAY(uint32_t, EraseClearQuests) ARRAY(uint8_t, EraseClearNumber) ARRAY(uint32_t, ResetToOpen) \
    COLUMN(uint32_t, StartTime) COLUMN(uint32_t, EndTime) COLUMN(uint32_t, QuestStageId) TEXT(Thumbnail) \
    TEXT(BannerThumbnail) COLUMN(uint32_t, BannerId) COLUMN(uint32_t, ClearReward) ARRAY(uint32_t, FirstClearReward)
struct QuestBattleList { ROW(QuestBattleList, QUEST_BATTLE_LIST_COLUMNS) };

#define QUEST_CLEAR_TARGET_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) COLUMN(uint32_t, MsgNameId) COLUMN(uint32_t, AppearBossID) COLUMN(uint16_t, AppearBossLevel) \
    COLUMN(uint8_t, ClearTargetFlag) COLUMN(uint8_t, AppearType) ARRAY(uint32_t, DetailData) \
    ARRAY(uint8_t, InitialAppearAreaNo) COLUMN(uint32_t, EnemyDropId) COLUMN(uint32_t, BonusEnemyDropId)
struct QuestClearTarget { ROW(QuestClearTarget, QUEST_CLEAR_TARGET_COLUMNS) };

#define QUEST_STAGE_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) COLUMN(uint16_t, EnemyRepopLimit) COLUMN(uint32_t, MapConfigId) \
    COLUMN(uint32_t, AreaConfigGroupId) ARRAY(uint8_t, NoEntryAreaList)
struct QuestStageData { ROW(QuestStageData, QUEST_STAGE_DATA_COLUMNS) };

#define QUEST_STAGE_ACCESS_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) ARRAY(uint8_t, NoEntryAreaList) ARRAY(uint8_t, CruiseAreaList)
struct QuestStageAccessData { ROW(QuestStageAccessData, QUEST_STAGE_ACCESS_DATA_COLUMNS) };

#define QUEST_AREA_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint64_t, Id) COLUMN(uint32_t, GroupId) COLUMN(uint8_t, AreaId) COLUMN(uint8_t, OverallAppear) \
    COLUMN(uint32_t, EnemyGroupId) COLUMN(uint32_t, AreaPickingListId) ARRAY(uint32_t, ConnectLimit)
struct QuestAreaData { ROW(QuestAreaData, QUEST_AREA_DATA_COLUMNS) };

#define QUEST_MAP_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) COLUMN(uint32_t, LevelDesignScene) ARRAY(uint32_t, UseMapList) COLUMN(uint32_t, StagingMap) \
    COLUMN(uint32_t, MinimapId)
struct QuestMapData { ROW(QuestMapData, QUEST_MAP_DATA_COLUMNS) };

#define QUEST_MINIMAP_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) ARRAY(std::string, MapImageName) ARRAY(uint32_t, AreaCenterX) ARRAY(uint32_t, AreaCenterY) \
    COLUMN(uint32_t, AreaDiamater) ARRAY(uint8_t, MimimapNotPass)
struct QuestMinimap { ROW(QuestMinimap, QUEST_MINIMAP_COLUMNS) };

#define QUEST_EVENT_BANNER_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) TEXT(BannerLabel) TEXT(BannerPanelFrame)
struct QuestEventBanner { ROW(QuestEventBanner, QUEST_EVENT_BANNER_COLUMNS) };

#define QUEST_ENEMY_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint64_t, Id) COLUMN(uint32_t, GruopId) COLUMN(uint8_t, PointId) COLUMN(uint8_t, SpawnMax) \
    COLUMN(uint16_t, MinLevel) COLUMN(uint32_t, EnemyId) COLUMN(uint16_t, MaxLevel) COLUMN(uint32_t, EnemyDropId)
struct QuestEnemyList { ROW(QuestEnemyList, QUEST_ENEMY_LIST_COLUMNS) };

#define QUEST_MATCHING_BONUS_DAILY_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) ARRAY(uint16_t, MPoint) ARRAY(uint32_t, ItemSetDataId)
struct QuestMatchingBonusDaily { ROW(QuestMatchingBonusDaily, QUEST_MATCHING_BONUS_DAILY_COLUMNS) };

#define QUEST_MATCHING_BONUS_WEEKLY_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) ARRAY(uint16_t, MPoint) ARRAY(uint32_t, ItemSetDataId)
struct QuestMatchingBonusWeekly { ROW(QuestMatchingBonusWeekly, QUEST_MATCHING_BONUS_WEEKLY_COLUMNS) };

#define QUEST_MATCHING_SCHEDULE_DAILY_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) COLUMN(uint32_t, MsgNameId) ARRAY(uint32_t, GroupId) COLUMN(uint32_t, StartDate) \
    COLUMN(uint32_t, EndDate)
struct QuestMatchingScheduleDaily { ROW(QuestMatchingScheduleDaily, QUEST_MATCHING_SCHEDULE_DAILY_COLUMNS) };

#define QUEST_MATCHING_SCHEDULE_WEEKLY_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) COLUMN(uint32_t, MsgNameId) ARRAY(uint32_t, GroupId) COLUMN(uint32_t, StartDate) \
    COLUMN(uint32_t, EndDate)
struct QuestMatchingScheduleWeekly { ROW(QuestMatchingScheduleWeekly, QUEST_MATCHING_SCHEDULE_WEEKLY_COLUMNS) };

#define MAP_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) COLUMN(uint32_t, MsgNameId) COLUMN(uint32_t, MsgDescId) COLUMN(uint8_t, BaseType) \
    COLUMN(uint8_t, Mode) COLUMN(uint32_t, BgmNo) TEXT(QuestImage)
struct MapList { ROW(MapList, MAP_LIST_COLUMNS) };

#define RAID_BATTLE_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) COLUMN(uint16_t, SortId) COLUMN(int32_t, LimitTime) ARRAY(uint32_t, ClearTarget) \
    ARRAY(uint8_t, TargetLV) COLUMN(uint32_t, GoldReward) ARRAY(uint32_t, FirstReward) \
    ARRAY(uint32_t, RebuffRewardList) ARRAY(uint8_t, RebuffRatio) ARRAY(uint32_t, KillRewardList) \
    ARRAY(uint8_t, KillRatio) ARRAY(uint32_t, AddRewardList) ARRAY(uint8_t, AddRatio) COLUMN(uint32_t, BaseMapId) \
    COLUMN(uint32_t, StageId) TEXT(Thumbnail)
struct RaidBattleList { ROW(RaidBattleList, RAID_BATTLE_LIST_COLUMNS) };

#define RAID_CLEAR_TARGET_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) COLUMN(uint32_t, MsgNameId) COLUMN(uint32_t, AppearBossID) COLUMN(uint16_t, AppearBossLevel) \
    COLUMN(uint8_t, ClearTargetFlag) COLUMN(uint8_t, AppearType) ARRAY(uint32_t, DetailData) \
    ARRAY(uint8_t, InitialAppearAreaNo)
struct RaidClearTarget { ROW(RaidClearTarget, RAID_CLEAR_TARGET_COLUMNS) };

#define RAID_STAGE_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) COLUMN(uint32_t, LevelDesignScene) ARRAY(uint32_t, UseMapList) COLUMN(uint32_t, StagingMap) \
    COLUMN(uint32_t, MinimapId) TEXT(PlayerPlace)
struct RaidStageData { ROW(RaidStageData, RAID_STAGE_DATA_COLUMNS) };

#define RAID_ITEM_TO_ID_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) COLUMN(uint32_t, RaidId)
struct RaidItemToID { ROW(RaidItemToID, RAID_ITEM_TO_ID_COLUMNS) };

#define WORLD_BATTLE_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) COLUMN(uint8_t, Difficulty) COLUMN(uint8_t, MapEffectId) COLUMN(uint8_t, MapXNum) \
    COLUMN(uint8_t, MapYNum) ARRAY(uint32_t, RequireClearQuests) ARRAY(int32_t, RequireClearNumber) \
    COLUMN(uint32_t, BaseMapId) COLUMN(uint32_t, MapDesignId) COLUMN(uint32_t, MapFirstId) \
    COLUMN(uint32_t, EnemyGroupId) COLUMN(uint8_t, EnemyPointNum) COLUMN(uint8_t, AreaId) \
    COLUMN(uint8_t, GemToRevive) COLUMN(uint32_t, NameMsg) COLUMN(uint32_t, DescMsg) COLUMN(uint32_t, ReleaseMsg) \
    COLUMN(uint32_t, GateOstravinMsg) TEXT(ImageName) TEXT(ButtonImageName) COLUMN(uint32_t, SuggestedMinLevel) \
    COLUMN(uint32_t, SuggestedMaxLevel) ARRAY(uint32_t, TreasureList) ARRAY(uint8_t, TreasureKeyList) \
    COLUMN(uint32_t, MinimapId) COLUMN(uint32_t, AreaPickingListId) COLUMN(uint32_t, ReleaseAdvScenarioId) \
    TEXT(MovieName) COLUMN(uint32_t, MovieEventStoryId)
struct WorldBattleList { ROW(WorldBattleList, WORLD_BATTLE_LIST_COLUMNS) };

#define WORLD_BATTLE_AREA_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) COLUMN(uint8_t, SortID) COLUMN(uint32_t, AreaName) ARRAY(uint32_t, AreaBattleId) \
    TEXT(IconName)
struct WorldBattleAreaList { ROW(WorldBattleAreaList, WORLD_BATTLE_AREA_LIST_COLUMNS) };

#define WORLD_ENEMY_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) COLUMN(uint32_t, GruopId) COLUMN(uint8_t, PointId) COLUMN(uint8_t, SpawnMax) \
    COLUMN(uint16_t, MinLevel) COLUMN(uint32_t, EnemyId) COLUMN(uint16_t, MaxLevel) COLUMN(int8_t, IsTimeScheduling) \
    COLUMN(uint16_t, SpawnIntervalMin) COLUMN(uint16_t, SpawnIntervalMax) COLUMN(uint32_t, EnemyDropId)
struct WorldEnemyList { ROW(WorldEnemyList, WORLD_ENEMY_LIST_COLUMNS) };

#define WORLD_CAMPAIGN_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint64_t, Id) COLUMN(uint32_t, GroupID) COLUMN(uint16_t, Index) COLUMN(uint32_t, WorldId) \
    ARRAY(uint32_t, Params) ARRAY(uint32_t, Params2)
struct WorldCampaignData { ROW(WorldCampaignData, WORLD_CAMPAIGN_DATA_COLUMNS) };

#define WORLD_VIEW_DIALOG_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint8_t, ID) COLUMN(uint8_t, SortNumber) TEXT(DialogImage) COLUMN(uint32_t, MsgTitleId) \
    COLUMN(uint32_t, MsgDescId)
struct WorldViewDialogList { ROW(WorldViewDialogList, WORLD_VIEW_DIALOG_LIST_COLUMNS) };

#define CAMPAIGN_MASTER_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) COLUMN(uint8_t, IsActive) COLUMN(uint8_t, BlockEnemySpawnNotice) COLUMN(uint16_t, UIFlags) \
    COLUMN(uint16_t, Type) COLUMN(uint32_t, GroupId) COLUMN(uint32_t, StartTime) COLUMN(uint32_t, EndTime) \
    COLUMN(uint32_t, DescMsgId1) COLUMN(uint32_t, DescMsgId2) TEXT(IconName) TEXT(bgName)
struct CampaignMasterData { ROW(CampaignMasterData, CAMPAIGN_MASTER_DATA_COLUMNS) };

#define CAMPAIGN_MANAGEMENT_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) COLUMN(uint8_t, CampaignType) COLUMN(uint8_t, CampaignRatio) ARRAY(uint32_t, TargetQuestId)
struct CampaignManagement { ROW(CampaignManagement, CAMPAIGN_MANAGEMENT_COLUMNS) };

#define APPEAR_CASE_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) COLUMN(uint8_t, AppearInterval) COLUMN(uint8_t, ExecutionType) COLUMN(uint8_t, AppearVariable) \
    COLUMN(alignas(2) uint8_t, AppearType) COLUMN(uint32_t, TargetEnemyId) ARRAY(uint32_t, AppearEnemyList) \
    ARRAY(uint16_t, AppearEnemyRatio)
struct AppearCaseData { ROW(AppearCaseData, APPEAR_CASE_DATA_COLUMNS) };

#define AREA_PICKING_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) ARRAY(uint32_t, CollectSetting1) ARRAY(uint32_t, CollectSetting2) \
    COLUMN(uint8_t, AppearNumMin) COLUMN(uint8_t, AppearNumMax)
struct AreaPickingList { ROW(AreaPickingList, AREA_PICKING_LIST_COLUMNS) };

#define ENEMY_CONFIG_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) COLUMN(uint32_t, SourceEnemyId) COLUMN(uint8_t, EnemyAdjustLevel) \
    COLUMN(uint8_t, EnemyDisplayLevel) COLUMN(uint8_t, MultiAppearMin) COLUMN(uint8_t, MultiAppearMax) \
    COLUMN(uint32_t, EnemyDropId) COLUMN(uint8_t, OverallInvalid)
struct EnemyConfig { ROW(EnemyConfig, ENEMY_CONFIG_COLUMNS) };

// Key: reward box id << 16 | reward number.
#define REWARD_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint64_t, Id) COLUMN(uint32_t, RewardboxID) COLUMN(uint16_t, RewardID) COLUMN(int16_t, EmissionRate) \
    COLUMN(uint8_t, CategoryID) COLUMN(uint32_t, ValueID) COLUMN(uint32_t, Quantity) COLUMN(uint8_t, RarityType)
struct RewardData { ROW(RewardData, REWARD_DATA_COLUMNS) };

#define SCHEDULE_MANAGEMENT_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) COLUMN(uint8_t, ScheduleType) TEXT(StartPeriod) TEXT(EndPeriod) ARRAY(uint8_t, TargetDay) \
    TEXT(StartTime) TEXT(EndTime) COLUMN(uint32_t, TargetMastarType) COLUMN(uint32_t, TargetMastarId)
struct ScheduleManagement { ROW(ScheduleManagement, SCHEDULE_MANAGEMENT_COLUMNS) };

#define STORAGE_SETTINGS_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint8_t, ID) COLUMN(uint16_t, InitialCapacity) COLUMN(uint16_t, MaximumCapacity) \
    COLUMN(uint16_t, ExpandCost) COLUMN(uint16_t, ExpandSize)
struct StorageSettings { ROW(StorageSettings, STORAGE_SETTINGS_COLUMNS) };

}  // namespace Ostravins::Master
