#pragma once
// The master data as game code reads it: every sheet by name, and a row by its key.

#include <cstdint>
#include <map>
#include <memory>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/Ref.h"
#include "masterdata/IAccessHelper.h"

// Name, kind of row, sheet.
#define TABLE_ACCESSORS(ACCESSOR) \
    ACCESSOR(EquipmentAccessor, EquipList, EquipmentListNameCrc32) \
    ACCESSOR(EquipmentCompositeAccessor, EquipCompositeMaterial, EquipCompositeMaterialCrc32) \
    ACCESSOR(EquipmentUpgradeAccessor, EquipUpgradeMaterial, EquipUpgradeMaterialCrc32) \
    ACCESSOR(EquipmentSynthesisAccessor, EquipSynthesisMaterial, EquipSynthesisMaterialCrc32) \
    ACCESSOR(EquipRarityDefineAccessor, EquipRarityDefine, EquipRarityDefineCrc32) \
    ACCESSOR(EquipCompositeDefineAccessor, EquipCompositeDefine, EquipCompositeDefineCrc32) \
    ACCESSOR(EquipCompositeAbrasivesAccessor, EquipCompositeAbrasives, EquipCompositeAbrasivesCrc32) \
    ACCESSOR(EquipCompositeRequireExpDataAccessor, EquipCompositeRequireExpData, EquipCompositeRequireExpDataCrc32) \
    ACCESSOR(EquipCompositeAwakenStoneAccessor, EquipCompositeAwakenStone, EquipCompositeAwakenStoneCrc32) \
    ACCESSOR(EquipObjectSettingsAccessor, EquipObjectSettings, EquipObjectSettingsNmaeCrc32) \
    ACCESSOR(EquipAwakeIconDataAccessor, EquipAwakeIconData, EquipAwakeIconDataNmaeCrc32) \
    ACCESSOR(JobAccessor, JobList, JobListCrc32) \
    ACCESSOR(JobLevelAccessor, JobLevelTable, JobLevelTableCrc32) \
    ACCESSOR(JobInitialAccessor, JobInitialDefineList, JJobInitialDefineListCrc32) \
    ACCESSOR(SkillAccessor, SkillMasterData, SkillDataNameCrc32) \
    ACCESSOR(SkillUpgradeAccessor, SkillUpgradeData, SkillUpgradeDataNameCrc32) \
    ACCESSOR(PassiveAccessor, PassiveMasterData, PassiveDataNameCrc32) \
    ACCESSOR(PassiveUpgradeAccessor, PassiveUpgradeData, PassiveUpgradeDataNameCrc32) \
    ACCESSOR(RuneAccessor, SkillRuneList, SkillRuneListNameCrc32) \
    ACCESSOR(StatusEffectAccessor, StatusEffectMaster, StatusEffectDataNameCrc32) \
    ACCESSOR(BuffAccessor, BuffMasterData, BuffDataNameCrc32) \
    ACCESSOR(BuffIconAccessor, BuffIconMasterData, BuffIconMasterDataNameCrc32) \
    ACCESSOR(DamageParamAccessor, DamageParamMasterData, DamageParamDataNameCrc32) \
    ACCESSOR(HateAccessor, HateParamMasterData, HateParamDataNameCrc32) \
    ACCESSOR(MasterParameterAccessor, MasterParameter, MasterParameterDataCrc32) \
    ACCESSOR(BattlePowerCalcParamAccessor, BattlePowerCalcParam, BattlePowerCalcParamDataCrc32) \
    ACCESSOR(SystemDefinesAccessor, SystemDefinesMaster, SystemDefinesMasterNameCrc32) \
    ACCESSOR(BattleDefinesAccessor, BattleDefinesMaster, BattleDefinesMasterNameCrc32) \
    ACCESSOR(ClanSkillAccessor, ClanSkillData, ClanSkillDataCrc32) \
    ACCESSOR(ClanSkillUpgradeAccessor, ClanSkillUpgradeData, ClanSkillUpgradeDataCrc32) \
    ACCESSOR(ClanLearningSkillListAccessor, ClanLearningSkillList, ClanLearningSkillListCrc32) \
    ACCESSOR(ItemListAccessor, ItemList, ItemListNameCrc32) \
    ACCESSOR(ItemSetDataAccessor, ItemSetData, ItemSetDataCrc32) \
    ACCESSOR(RecipeAccessor, MixedItemRecipe, MixedItemRecipeCrc32) \
    ACCESSOR(FoodDataAccessor, FoodData, FoodDataNameCrc32) \
    ACCESSOR(DrinkDataAccessor, DrinkEffectMasterData, DrinkEffectMasterDataCrc32) \
    ACCESSOR(PaymentItemAccessor, PaymentItem, PaymentItemCrc32) \
    ACCESSOR(CrystalPointAccessor, CrystalPointItem, CrystalPointCrc32) \
    ACCESSOR(PayInCurrencyAccessor, ShopMenuListPayInCurrency, PayInCurrencyCrc32) \
    ACCESSOR(LoginPackAccessor, LoginPackage, LoginPackCrc32) \
    ACCESSOR(GachaNormalSettingAccessor, GachaNormalSetting, GachaNormalSettingCrc32) \
    ACCESSOR(GachaNormalViewListAccessor, GachaNormalViewList, GachaNormalViewListCrc32) \
    ACCESSOR(GachaNormalAvaterImageAccessor, GachaNormalAvaterImage, GachaNormalAvaterImageCrc32) \
    ACCESSOR(RewardDataAccessor, RewardData, RewardDataNameCrc32) \
    ACCESSOR(EnemyListAccessor, EnemyList, EnemyListDataNameCrc32) \
    ACCESSOR(EnemyTuningAccessor, EnemyTuningData, EnemyTuningDataNameCrc32) \
    ACCESSOR(EnemySummonAccessor, EnemySummonParam, EnemySummonParamNameCrc32) \
    ACCESSOR(EnemyZakoAIAccessor, EnemyZakoAIParam, EnemyZakoAIParamNameCrc32) \
    ACCESSOR(EnemyZakoExtraAIAccessor, EnemyZakoExtraAIParam, EnemyZakoExtraAIParamNameCrc32) \
    ACCESSOR(EnemyModeDataAccessor, EnemyModeData, EnemyModeDataNameCrc32) \
    ACCESSOR(EnemyActionListAccessor, EnemyActionList, EnemyActionListNameCrc32) \
    ACCESSOR(EnemyObjectSettingsAccessor, EnemyObjectSettings, EnemyObjectSettingsNmaeCrc32) \
    ACCESSOR(MsgEnemySkillAccessor, MsgEnemySkill, MsgEnemySkillCrc32) \
    ACCESSOR(GimmickListAccessor, GimmickList, GimmickListDataNameCrc32) \
    ACCESSOR(GimmickTuningAccessor, GimmickTuningData, GimmickTuningDataNameCrc32) \
    ACCESSOR(SummonMonsterTuningAccessor, SummonMonsterTuningData, SummonMonsterTuningDataNameCrc32) \
    ACCESSOR(BuildingAccessor, BuildingMasterData, BuildingDataNameCrc32) \
    ACCESSOR(BuildingTuningAccessor, BuildingTuningData, BuildingTuningDataNameCrc32) \
    ACCESSOR(BuildingBasisAccessor, BuildingBasisIds, BuildingBasisDataNameCrc32) \
    ACCESSOR(BulletAccessor, BulletMasterData, BulletDataNameCrc32) \
    ACCESSOR(WorldBattleAccessor, WorldBattleList, WorldBattleListCrc32) \
    ACCESSOR(WorldBattleAreaAccessor, WorldBattleAreaList, WorldBattleAreaListCrc32) \
    ACCESSOR(WorldViewDialogListAccessor, WorldViewDialogList, WorldViewDialogListCrc32) \
    ACCESSOR(QuestMiniMapAccessor, QuestMinimap, QuestMinimapNameCrc32) \
    ACCESSOR(QuestMatchBDAccessor, QuestMatchingBonusDaily, QuestMatchingBDCrc32) \
    ACCESSOR(QUestMatchBWAccessor, QuestMatchingBonusWeekly, QuestMatchingBWCrc32) \
    ACCESSOR(CampaignMasterAccessor, CampaignMasterData, CampaignMasterDataCrc32) \
    ACCESSOR(WorldCampaignAccessor, WorldCampaignData, WorldCampaignDataCrc32) \
    ACCESSOR(MissionListAccessor, MissionList, MissionListCrc32) \
    ACCESSOR(DailyMissionListAccessor, DailyMissionList, DailyMissionListCrc32) \
    ACCESSOR(AchievementListAccessor, AchievementList, AchievementListCrc32) \
    ACCESSOR(MedalListAccessor, MedalList, MedalListCrc32) \
    ACCESSOR(FriendRankAccessor, FriendRank, FriendRankDataCrc32) \
    ACCESSOR(FunctionRestrictionAccessor, FunctionRestriction, FunctionRestrictionCrc32) \
    ACCESSOR(AvatarHairDataAccessor, AvatarPartsData, AvatarHairPartsDataCrc32) \
    ACCESSOR(AvatarEyeColorDataAccessor, AvatarPartsData, AvatarEyePartsDataCrc32) \
    ACCESSOR(AvatarHairColorDataAccessor, AvatarHairColorData, AvatarHairColorDataCrc32) \
    ACCESSOR(AvatarSkinColorDataAccessor, AvatarSkinColorData, AvatarSkinColorDataCrc32) \
    ACCESSOR(EventStoryAccessor, EventStory, EventStoryCrc32) \
    ACCESSOR(AdvDataAccessor, AdvData, AdvDataCrc32) \
    ACCESSOR(TipsListAccessor, TipsList, TipsListCrc32) \
    ACCESSOR(TipsRandomIdListAccessor, TipsRandomIdList, TipsRandomIdListCrc32) \
    ACCESSOR(VoiceTableAccessor, VoiceTable, VoiceTableCrc32) \
    ACCESSOR(NpcTalkVoiceSettingAccessor, NpcTalkVoiceSetting, NpcTalkVoiceSettingCrc32) \
    ACCESSOR(EquipmentNameAccessor, Message, MessageNameEquipmentCrc32) \
    ACCESSOR(EquipmentDescAccessor, Message, MessageDescEquipmentCrc32) \
    ACCESSOR(ItemListNameAccessor, Message, MessageNameItemCrc32) \
    ACCESSOR(ItemListDescAccessor, Message, MessageDescItemCrc32) \
    ACCESSOR(ItemSetNameAccessor, Message, MessageNameItemSetCrc32) \
    ACCESSOR(ItemSetDescAccessor, Message, MessageDescItemSetCrc32) \
    ACCESSOR(RecipeNameAccessor, Message, MessageNameRecipeCrc32) \
    ACCESSOR(RecipeDescAccessor, Message, MessageDescRecipeCrc32) \
    ACCESSOR(FoodNameAccessor, Message, MsgFoodNameCrc32) \
    ACCESSOR(FoodEffectNameAccessor, Message, MessageFoodEffectCrc32) \
    ACCESSOR(DrinkNameAccessor, Message, MessageNameDrinkCrc32) \
    ACCESSOR(DrinkDescAccessor, Message, MessageDescDrinkCrc32) \
    ACCESSOR(GachaNormalCaptionListAccessor, Message, GachaNormalCaptionListCrc32) \
    ACCESSOR(JobNameAccessor, Message, MessageNameJobCrc32) \
    ACCESSOR(JobDescAccessor, Message, MessageDescJobCrc32) \
    ACCESSOR(SkillNameAccessor, Message, MessageNameSkillNameCrc32) \
    ACCESSOR(SkillDescAccessor, Message, MessageDescSkillNameCrc32) \
    ACCESSOR(PassiveNameAccessor, Message, MessageNamePassiveNameCrc32) \
    ACCESSOR(PassiveDescAccessor, Message, MessageDescPassiveNameCrc32) \
    ACCESSOR(RuneNameAccessor, Message, MessageNameSkillRuneNameCrc32) \
    ACCESSOR(StatusEffectTypeNameAccessor, Message, MessageNameStatusEffectTypeCrc32) \
    ACCESSOR(ClanSkillNameAccessor, Message, MessageNameClanSkillCrc32) \
    ACCESSOR(ClanSkillDescAccessor, Message, MessageDescClanSkillCrc32) \
    ACCESSOR(CollectionWeaponDescAccessor, Message, MessageDescCollectionWeaponCrc32) \
    ACCESSOR(CollectionArmorDescAccessor, Message, MessageDescCollectionArmorCrc32) \
    ACCESSOR(CollectionAccessoryDescAccessor, Message, MessageDescCollectionAccessoryCrc32) \
    ACCESSOR(CollectionConsumptionDescAccessor, Message, MessageDescCollectionConsumptionCrc32) \
    ACCESSOR(CollectionMaterialDescAccessor, Message, MessageDescCollectionMaterialCrc32) \
    ACCESSOR(CollectionEnemyDescAccessor, Message, MessageDescCollectionEnemyCrc32) \
    ACCESSOR(EnemyNameAccessor, Message, MessageNameEnemyNameCrc32) \
    ACCESSOR(EnemyDescAccessor, Message, MessageDescEnemyNameCrc32) \
    ACCESSOR(MapNameAccessor, Message, MessageNameMapNameCrc32) \
    ACCESSOR(WorldBattleMsgAccessor, Message, WorldBattleNameListCrc32) \
    ACCESSOR(WorldViewDialogNameAccessor, Message, MessageNameWorldViewDialogCrc32) \
    ACCESSOR(WorldViewDialogDescAccessor, Message, MessageDescWorldViewDialogCrc32) \
    ACCESSOR(CampaignDescAccessor, Message, MessageDescCampaignCrc32) \
    ACCESSOR(MissionNameAccessor, Message, MessageNameMissionCrc32) \
    ACCESSOR(MissionCondAccessor, Message, MessageConditionMissionCrc32) \
    ACCESSOR(MissionRewardAccessor, Message, MessageRewardMissionCrc32) \
    ACCESSOR(MissionHintAccessor, Message, MessageHintMissionCrc32) \
    ACCESSOR(MissionSpecialAccessor, Message, MessageSpecialNameMissionCrc32) \
    ACCESSOR(DailyMissionNameAccessor, Message, MessageNameDailyMissionCrc32) \
    ACCESSOR(DailyMissionCondAccessor, Message, MessageConditionDailyMissionCrc32) \
    ACCESSOR(DailyMissionRewardAccessor, Message, MessageRewardDailyMissionCrc32) \
    ACCESSOR(DailyMissionHintAccessor, Message, MessageHintDailyMissionCrc32) \
    ACCESSOR(AchievementNameAccessor, Message, MessageNameAchievementCrc32) \
    ACCESSOR(MedalNameAccessor, Message, MessageNameMedalCrc32) \
    ACCESSOR(MedalDescAccessor, Message, MessageDescMedalCrc32) \
    ACCESSOR(TipsTitleAccessor, Message, MessageTitleTipsCrc32) \
    ACCESSOR(TipsDescAccessor, Message, MessageDescTipsCrc32) \
    ACCESSOR(NpcMessageAccessor, Message, NpcMessageCrc32) \
    ACCESSOR(CollectionWeaponListAccessor, CollectionWeaponList, CollectionWeaponListCrc32) \
    ACCESSOR(CollectionArmorListAccessor, CollectionArmorList, CollectionArmorListCrc32) \
    ACCESSOR(CollectionAccessoryListAccessor, CollectionAccessoryList, CollectionAccessoryListCrc32) \
    ACCESSOR(CollectionConsumptionListAccessor, CollectionConsumptionList, CollectionConsumptionListCrc32) \
    ACCESSOR(CollectionMaterialListAccessor, CollectionMaterialList, CollectionMaterialListCrc32) \
    ACCESSOR(CollectionEnemyListAccessor, CollectionEnemyList, CollectionEnemyListCrc32)

// Width of the key, name, where it looks, kind of row.
#define TABLE_LOOK_UPS(LOOK_UP) \
    LOOK_UP(32, GetEquipment, EquipmentAccessor, EquipList) LOOK_UP(32, GetItemList, ItemListAccessor, ItemList) \
    LOOK_UP(32, GetJobList, JobAccessor, JobList) LOOK_UP(32, GetSkill, SkillAccessor, SkillMasterData) \
    LOOK_UP(32, GetPassive, PassiveAccessor, PassiveMasterData) \
    LOOK_UP(32, GetSkillRune, RuneAccessor, SkillRuneList) \
    LOOK_UP(32, GetStatusEffect, StatusEffectAccessor, StatusEffectMaster) \
    LOOK_UP(32, GetClanSkillData, ClanSkillAccessor, ClanSkillData) \
    LOOK_UP(32, GetClanLearningSkillList, ClanLearningSkillListAccessor, ClanLearningSkillList) \
    LOOK_UP(32, GetEquipCompositeDefine, EquipCompositeDefineAccessor, EquipCompositeDefine) \
    LOOK_UP(32, GetEquipCompositeAbrasives, EquipCompositeAbrasivesAccessor, EquipCompositeAbrasives) \
    LOOK_UP(32, GetEquipCompositeAwakenStone, EquipCompositeAwakenStoneAccessor, EquipCompositeAwakenStone) \
    LOOK_UP(32, GetEquipObjectSettings, EquipObjectSettingsAccessor, EquipObjectSettings) \
    LOOK_UP(32, GetEnemyObjectSettings, EnemyObjectSettingsAccessor, EnemyObjectSettings) \
    LOOK_UP(32, GetEnemyListData, EnemyListAccessor, EnemyList) \
    LOOK_UP(32, GetEnemySummonData, EnemySummonAccessor, EnemySummonParam) \
    LOOK_UP(32, GetEnemyZakoAIData, EnemyZakoAIAccessor, EnemyZakoAIParam) \
    LOOK_UP(32, GetEnemyZakoExtraAIData, EnemyZakoExtraAIAccessor, EnemyZakoExtraAIParam) \
    LOOK_UP(32, GetEnemySkillMessage, MsgEnemySkillAccessor, MsgEnemySkill) \
    LOOK_UP(32, GetBuildingData, BuildingAccessor, BuildingMasterData) \
    LOOK_UP(32, GetBullet, BulletAccessor, BulletMasterData) \
    LOOK_UP(32, GetHateData, HateAccessor, HateParamMasterData) \
    LOOK_UP(32, GetGimmickListData, GimmickListAccessor, GimmickList) \
    LOOK_UP(32, GetCampaignMasterData, CampaignMasterAccessor, CampaignMasterData) \
    LOOK_UP(32, GetFriendRankData, FriendRankAccessor, FriendRank) \
    LOOK_UP(32, GetQuestMiniMap, QuestMiniMapAccessor, QuestMinimap) \
    LOOK_UP(32, GetGachaNormalViewList, GachaNormalViewListAccessor, GachaNormalViewList) \
    LOOK_UP(32, GetVoiceTable, VoiceTableAccessor, VoiceTable) LOOK_UP(32, GetTipsList, TipsListAccessor, TipsList) \
    LOOK_UP(32, GetFoodEffectMessage, FoodEffectNameAccessor, Message) \
    LOOK_UP(16, GetCollectionWeaponList, CollectionWeaponListAccessor, CollectionWeaponList) \
    LOOK_UP(16, GetCollectionArmorList, CollectionArmorListAccessor, CollectionArmorList) \
    LOOK_UP(16, GetCollectionAccessoryList, CollectionAccessoryListAccessor, CollectionAccessoryList) \
    LOOK_UP(16, GetCollectionConsumptionList, CollectionConsumptionListAccessor, CollectionConsumptionList) \
    LOOK_UP(16, GetCollectionMaterialList, CollectionMaterialListAccessor, CollectionMaterialList) \
    LOOK_UP(16, GetCollectionEnemyList, CollectionEnemyListAccessor, CollectionEnemyList) \
    LOOK_UP(16, GetEquipAwakeIconData, EquipAwakeIconDataAccessor, EquipAwakeIconData) \
    LOOK_UP(16, GetEquipRarityDefine, EquipRarityDefineAccessor, EquipRarityDefine) \
    LOOK_UP(16, GetFoodData, FoodDataAccessor, FoodData) \
    LOOK_UP(16, GetDailyMissionList, DailyMissionListAccessor, DailyMissionList) \
    LOOK_UP(8, GetBuildingBasisIds, BuildingBasisAccessor, BuildingBasisIds) \
    LOOK_UP(8, GetMissionList, MissionListAccessor, MissionList) \
    LOOK_UP(8, GetBattlePowerCalcParamData, BattlePowerCalcParamAccessor, BattlePowerCalcParam) \
    LOOK_UP(64, GetMasterParameter, MasterParameterAccessor, MasterParameter) \
    LOOK_UP(64, GetRewardData, RewardDataAccessor, RewardData)
// By an id and a level, or another pair.
#define TABLE_PAIR_LOOK_UPS(LOOK_UP) \
    LOOK_UP(GetJobLevelData, JobLevelAccessor, JobLevelTable) \
    LOOK_UP(GetSkillUpgradeData, SkillUpgradeAccessor, SkillUpgradeData) \
    LOOK_UP(GetPassiveUpgradeData, PassiveUpgradeAccessor, PassiveUpgradeData) \
    LOOK_UP(GetClanSkillUpgradeData, ClanSkillUpgradeAccessor, ClanSkillUpgradeData) \
    LOOK_UP(GetBuff, BuffAccessor, BuffMasterData) \
    LOOK_UP(GetEquipmentUpgradeData, EquipmentUpgradeAccessor, EquipUpgradeMaterial) \
    LOOK_UP(GetEquipmentSynthesisData, EquipmentSynthesisAccessor, EquipSynthesisMaterial) \
    LOOK_UP(GetEquipmentCompositeData, EquipmentCompositeAccessor, EquipCompositeMaterial) \
    LOOK_UP(GetEquipCompositeRequireExpData, EquipCompositeRequireExpDataAccessor, EquipCompositeRequireExpData) \
    LOOK_UP(GetEnemyTuningData, EnemyTuningAccessor, EnemyTuningData) \
    LOOK_UP(GetSummonMonsterTuningData, SummonMonsterTuningAccessor, SummonMonsterTuningData) \
    LOOK_UP(GetBuildingTuningData, BuildingTuningAccessor, BuildingTuningData) \
    LOOK_UP(GetGimmickTuningData, GimmickTuningAccessor, GimmickTuningData) \
    LOOK_UP(GetGachaNormalSetting, GachaNormalSettingAccessor, GachaNormalSetting) \
    LOOK_UP(GetEnemyModeData, EnemyModeDataAccessor, EnemyModeData) \
    LOOK_UP(GetRewardData, RewardDataAccessor, RewardData)

namespace Quon::BinarySheet {
class AccessorManager;
class GroupAccessorManager;
template <class T>
class Accessor;
}  // namespace Quon::BinarySheet

namespace Ostravins::Master {
#define ACCESSOR(Name, Row, id) struct Row;
TABLE_ACCESSORS(ACCESSOR)
#undef ACCESSOR
struct SoundRequest;
struct TutorialSequence;
}  // namespace Ostravins::Master

class EnemyActionListTable;

/// A look-up gives true and a copy of the row, or false and a row of zeros.
class TableContainer : public engine::Referable {
public:
    using EnemyActionListTable = ::EnemyActionListTable;

    TableContainer();
    ~TableContainer();

    /// Takes the sheets of the master set that has just become current. Nothing of the former one is kept.
    void Reload(const Quon::BinarySheet::AccessorManager& accessorManager,
                const Quon::BinarySheet::GroupAccessorManager* groupAccessorManager = nullptr);

    template <class Row>
    static constexpr bool HasManySheets =
        std::is_same_v<Row, Ostravins::Master::Message> || std::is_same_v<Row, Ostravins::Master::AvatarPartsData> ||
        std::is_same_v<Row, Ostravins::Master::SoundRequest> ||
        std::is_same_v<Row, Ostravins::Master::TutorialSequence>;

    // --- any sheet, by its kind of row; those of a kind that several sheets have are asked by their own names
    /// By the sheet's own key: Find(bonus.lbID, row).
    template <class Row>
    bool Find(std::uint64_t id, Row& row) const {
        const auto* sheet = Sheet<Row>();
        row = {};
        return sheet && sheet->CopyRow(sheet->FindIndex(id), &row, sizeof row);
    }
    /// In the order of their keys.
    template <class Row>
    std::vector<Row> All() const {
        const auto* sheet = Sheet<Row>();
        std::vector<Row> rows(sheet ? static_cast<std::size_t>(sheet->NumOfRows()) : 0);
        for (std::size_t i = 0; i < rows.size(); ++i) sheet->CopyRow(static_cast<int>(i), &rows[i], sizeof(Row));
        return rows;
    }
    /// Where the row's texts and lists stand; none when the master data lack the sheet.
    template <class Row>
    const Quon::BinarySheet::IAccessHelper* Sheet() const {
        static_assert(!HasManySheets<Row>, "nobody could tell in which of the sheets it looks");
        return SheetOf(Row::Table().name);
    }

    /// None until the first Reload, and when the master data lack the sheet.
#define ACCESSOR(Name, Row, id) \
    const std::shared_ptr<Quon::BinarySheet::Accessor<Ostravins::Master::Row>>& Name() const;
    TABLE_ACCESSORS(ACCESSOR)
#undef ACCESSOR

#define LOOK_UP(bits, Name, accessor, Row) bool Name(std::uint##bits##_t id, Ostravins::Master::Row& row) const;
    TABLE_LOOK_UPS(LOOK_UP)
#undef LOOK_UP
#define LOOK_UP(Name, accessor, Row) \
    bool Name(std::uint32_t id, std::uint32_t level, Ostravins::Master::Row& row) const;
    TABLE_PAIR_LOOK_UPS(LOOK_UP)
#undef LOOK_UP

    /// The constants of the whole game.
    bool GetSystemDefines(Ostravins::Master::SystemDefinesMaster& row) const;
    /// The first row of that group and world.
    bool GetWorldCampaignData(std::uint32_t groupId, std::uint32_t worldId,
                              Ostravins::Master::WorldCampaignData& row) const;
    /// All rewards of a box from number 1 on; none when it has no number 1.
    bool GetRewardBoxData(std::uint32_t boxId, std::vector<Ostravins::Master::RewardData>& rows) const;
    bool GetEnemyActionData(std::uint32_t timeLineGroupId, std::uint32_t actionId,
                            Ostravins::Master::EnemyActionList& row) const;
    /// The group's own list, which a Reload fills anew; none for an unknown group.
    const std::vector<Ostravins::Master::EnemyActionList>* GetEnemyActionList(std::uint32_t timeLineGroupId) const;

private:
    const Quon::BinarySheet::IAccessHelper* SheetOf(std::string_view rowName) const;
    std::map<std::string_view, std::shared_ptr<Quon::BinarySheet::IAccessHelper>> sheets;  // by the name of their rows
    struct Accessors;
    engine::Own<Accessors> accessors;
    engine::Own<EnemyActionListTable> enemyActionListTable;
};
