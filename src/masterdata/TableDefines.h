/*
 * Keeps one list of data sheets and expands it more than once, so that the compile-time constants
 * and the run-time table cannot drift apart. MASTER_SHEETS holds the rows and applies whichever
 * macro it is handed. Inside TableDefines that macro declares a name constant and an id constant
 * for each row, with the SheetId overloads choosing between a hashed name and a given id. The
 * source file then expands the same list with another macro, which reads those constants back and
 * pairs them with a row type to fill allMasterInfos. Adding a sheet therefore means adding one row
 * here, plus its row type if that is new.
 */
#pragma once
// The game's sheets in the order they are loaded: the constants of name and id, the sheet and its kind of row. The id
// is that of the name, or what stands last.

#include <cstdint>
#include <vector>

#include "framework/CRC32.h"

// SHEET is a parameter here, so the caller passes the macro that each row invokes. The arguments
// are the name constant, the id constant, the sheet string, the row type without its Master::
// prefix and, optionally, an id that replaces the hash of the string. Row order becomes the order
// of allMasterInfos, so moving a row moves its load position. Several sheets may share a row type,
// as the many Message ones do. Each row but the last needs its trailing backslash, and a //
// comment inside would swallow the rows after it, because lines are joined before comments are
// removed.
#define MASTER_SHEETS(SHEET) \
    SHEET(DamageParamDataName, DamageParamDataNameCrc32, "DamageParamMasterData", DamageParamMasterData) \
    SHEET(BuffDataName, BuffDataNameCrc32, "BuffMasterData", BuffMasterData) \
    SHEET(PassiveDataName, PassiveDataNameCrc32, "PassiveMasterData", PassiveMasterData) \
    SHEET(PassiveUpgradeDataName, PassiveUpgradeDataNameCrc32, "PassiveUpgradeData", PassiveUpgradeData) \
    SHEET(StatusEffectDataName, StatusEffectDataNameCrc32, "StatusEffectMaster", StatusEffectMaster) \
    SHEET(MessageNameStatusEffectTypeName, MessageNameStatusEffectTypeCrc32, "MessageNameStatusEffectType", Message) \
    SHEET(BulletDataName, BulletDataNameCrc32, "BulletMasterData", BulletMasterData) \
    SHEET(BuildingDataName, BuildingDataNameCrc32, "BuildingMasterData", BuildingMasterData) \
    SHEET(BuildingTuningDataName, BuildingTuningDataNameCrc32, "BuildingTuningData", BuildingTuningData) \
    SHEET(BuildingAnimationDataName, BuildingAnimationDataNameCrc32, "BuildingAnimation", BuildingAnimation) \
    SHEET(BuildingBasisDataName, BuildingBasisDataNameCrc32, "BuildingBasisIds", BuildingBasisIds) \
    SHEET(SkillDataName, SkillDataNameCrc32, "SkillMasterData", SkillMasterData) \
    SHEET(SkillUpgradeDataName, SkillUpgradeDataNameCrc32, "SkillUpgradeData", SkillUpgradeData) \
    SHEET(SummonMonsterDataName, SummonMonsterDataNameCrc32, "SummonMonsterMasterData", SummonMonsterMasterData) \
    SHEET(SummonMonsterTuningDataName, SummonMonsterTuningDataNameCrc32, \
          "SummonMonsterTuningData", SummonMonsterTuningData) \
    SHEET(BattleItemDataName, BattleItemDataNameCrc32, "BattleItemMasterData", BattleItemMasterData) \
    SHEET(HealParamDataName, HealParamDataNameCrc32, "HealParamMasterData", HealParamMasterData) \
    SHEET(HateParamDataName, HateParamDataNameCrc32, "HateParamMasterData", HateParamMasterData) \
    SHEET(StAilmentDataName, StAilmentDataNameCrc32, "StAilmentMasterData", StAilmentMasterData) \
    SHEET(PlayerAttackListName, PlayerAttackListNameCrc32, "PlayerAttackMasterList", PlayerAttackMasterList) \
    SHEET(PlayerWeaponActionDataName, PlayerWeaponActionDataNameCrc32, \
          "PlayerWeaponActionMaster", PlayerWeaponActionMaster) \
    SHEET(EnemyStagingDataName, EnemyStagingDataNameCrc32, "enemy/EnemyStagingData", EnemyStagingData) \
    SHEET(EnemyObjectSettingsName, EnemyObjectSettingsNmaeCrc32, "EnemyObjectSettings", EnemyObjectSettings) \
    SHEET(EnemyListDataName, EnemyListDataNameCrc32, "enemy/EnemyList", EnemyList) \
    SHEET(EnemyTuningDataName, EnemyTuningDataNameCrc32, "enemy/EnemyTuningData", EnemyTuningData) \
    SHEET(GimmickListDataName, GimmickListDataNameCrc32, "GimmickList", GimmickList) \
    SHEET(GimmickTuningDataName, GimmickTuningDataNameCrc32, "GimmickTuningData", GimmickTuningData) \
    SHEET(EnemySummonParamName, EnemySummonParamNameCrc32, "enemy/EnemySummonParam", EnemySummonParam) \
    SHEET(EnemyHateAttributeName, EnemyHateAttributeCrc32, "enemy/EnemyHateAttribute", EnemyHateAttribute) \
    SHEET(EnemyZakoAIParamName, EnemyZakoAIParamNameCrc32, "enemy/EnemyZakoAIParam", EnemyZakoAIParam) \
    SHEET(EnemyZakoExtraAIParamName, EnemyZakoExtraAIParamNameCrc32, \
          "enemy/EnemyZakoExtraAIParam", EnemyZakoExtraAIParam) \
    SHEET(EnemyActionListName, EnemyActionListNameCrc32, \
          "enemy/EnemyActionList", EnemyActionList, Tavro::NameId("EnemyActionList")) \
    SHEET(EnemyModeDataName, EnemyModeDataNameCrc32, "enemy/EnemyModeData", EnemyModeData) \
    SHEET(MessageNameEnemyName, MessageNameEnemyNameCrc32, "enemy/MessageNameEnemy", Message) \
    SHEET(MessageDescEnemyName, MessageDescEnemyNameCrc32, "enemy/MessageDescEnemy", Message) \
    SHEET(MessageNameGimmickName, MessageNameGimmickNameCrc32, "MessageNameGimmick", Message) \
    SHEET(MessageDescGimmickName, MessageDescGimmickNameCrc32, "MessageDescGimmick", Message) \
    SHEET(BuffIconMasterDataName, BuffIconMasterDataNameCrc32, "BuffIconMasterData", BuffIconMasterData) \
    SHEET(StAilmentIconMasterDataName, StAilmentIconMasterDataNameCrc32, \
          "StAilmentIconMasterData", StAilmentIconMasterData) \
    SHEET(EffectRequestMainName, EffectRequestMainNameCrc32, "EffectRequestMain", EffectRequest) \
    SHEET(SoundRequestBgmName, SoundRequestBgmNameCrc32, "SoundRequestBgm", SoundRequest) \
    SHEET(SoundRequestMainName, SoundRequestMainNameCrc32, "SoundRequestMain", SoundRequest) \
    SHEET(MessageNameSkillName, MessageNameSkillNameCrc32, "MessageNameSkill", Message) \
    SHEET(MessageDescSkillName, MessageDescSkillNameCrc32, "MessageDescSkill", Message) \
    SHEET(MapListDataName, MapListDataCrc32, "MapList", MapList) \
    SHEET(MessageNameMapName, MessageNameMapNameCrc32, "MessageNameMap", Message) \
    SHEET(MessageDescMapName, MessageDescMapNameCrc32, "MessageDescMap", Message) \
    SHEET(QuestBattleListName, QuestBattleListCrc32, "QuestBattleList", QuestBattleList) \
    SHEET(QuestClearTargetName, QuestClearTargerCrc32, "QuestClearTarget", QuestClearTarget) \
    SHEET(QuestEventBannerName, QuestEventBannerCrc32, "QuestEventBanner", QuestEventBanner) \
    SHEET(MessageQuestName, MessageQuestCrc32, "MessageQuest", Message) \
    SHEET(BattleDefinesMasterName, BattleDefinesMasterNameCrc32, "BattleDefinesMaster", BattleDefinesMaster) \
    SHEET(SystemDefinesMasterName, SystemDefinesMasterNameCrc32, "SystemDefinesMaster", SystemDefinesMaster) \
    SHEET(RewardDataName, RewardDataNameCrc32, "RewardData", RewardData) \
    SHEET(QuestStageDataMasterName, QuestStageDataMasterNameCrc32, "QuestStageData", QuestStageData) \
    SHEET(QuestStageAccessDataMasterName, QuestStageAccessDataMasterNameCrc32, \
          "QuestStageAccessData", QuestStageAccessData) \
    SHEET(QuestAreaDataMasterName, QuestAreaDataMasterNameCrc32, "QuestAreaData", QuestAreaData) \
    SHEET(QuestMapDataMasterName, QuestMapDataMasterNameCrc32, "QuestMapData", QuestMapData) \
    SHEET(QuestEnemyListName, QuestEnemyListNameCrc32, "QuestEnemyList", QuestEnemyList) \
    SHEET(JobListName, JobListCrc32, "JobList", JobList) \
    SHEET(JobLevelTableName, JobLevelTableCrc32, "JobLevelTable", JobLevelTable) \
    SHEET(JobInitialDefineListName, JJobInitialDefineListCrc32, "JobInitialDefineList", JobInitialDefineList) \
    SHEET(MessageNameJobName, MessageNameJobCrc32, "MessageNameJob", Message) \
    SHEET(MessageDescJobName, MessageDescJobCrc32, "MessageDescJob", Message) \
    SHEET(MessageNameEquipment, MessageNameEquipmentCrc32, "MessageNameEquipment", Message) \
    SHEET(MessageDescEquipment, MessageDescEquipmentCrc32, "MessageDescEquipment", Message) \
    SHEET(QuestMinimapName, QuestMinimapNameCrc32, "QuestMinimap", QuestMinimap) \
    SHEET(QuestMatchingBDName, QuestMatchingBDCrc32, "QuestMatchingBonusDaily", QuestMatchingBonusDaily) \
    SHEET(QuestMatchingBWName, QuestMatchingBWCrc32, "QuestMatchingBonusWeekly", QuestMatchingBonusWeekly) \
    SHEET(WorldBattleListName, WorldBattleListCrc32, "WorldBattleList", WorldBattleList) \
    SHEET(WorldBattleAreaListName, WorldBattleAreaListCrc32, "WorldBattleAreaList", WorldBattleAreaList) \
    SHEET(WorldEnemyListName, WorldEnemyListCrc32, "WorldEnemyList", WorldEnemyList, 0x0FB129EC) \
    SHEET(WorldBattleNameListName, WorldBattleNameListCrc32, "MsgWorldMap", Message) \
    SHEET(GameMessage, GameMessageCrc32, "Message", Message) \
    SHEET(NpcMessage, NpcMessageCrc32, "NpcMessage", Message) \
    SHEET(NpcTalkVoiceSettingName, NpcTalkVoiceSettingCrc32, "NpcTalkVoiceSetting", NpcTalkVoiceSetting) \
    SHEET(ItemListName, ItemListNameCrc32, "ItemList", ItemList) \
    SHEET(MessageNameItemName, MessageNameItemCrc32, "MessageNameItem", Message) \
    SHEET(MessageDescItemName, MessageDescItemCrc32, "MessageDescItem", Message) \
    SHEET(EquipmentListName, EquipmentListNameCrc32, "EquipList", EquipList) \
    SHEET(EquipCompositeMaterialName, EquipCompositeMaterialCrc32, "EquipCompositeMaterial", EquipCompositeMaterial) \
    SHEET(EquipUpgradeMaterialName, EquipUpgradeMaterialCrc32, "EquipUpgradeMaterial", EquipUpgradeMaterial) \
    SHEET(EquipSynthesisMaterialName, EquipSynthesisMaterialCrc32, "EquipSynthesisMaterial", EquipSynthesisMaterial) \
    SHEET(EquipRarityDefineName, EquipRarityDefineCrc32, "EquipRarityDefine", EquipRarityDefine) \
    SHEET(EquipCompositeDefineName, EquipCompositeDefineCrc32, "EquipCompositeDefine", EquipCompositeDefine) \
    SHEET(EquipCompositeAbrasivesName, EquipCompositeAbrasivesCrc32, \
          "EquipCompositeAbrasives", EquipCompositeAbrasives) \
    SHEET(EquipCompositeRequireExpDataName, EquipCompositeRequireExpDataCrc32, \
          "EquipCompositeRequireExpData", EquipCompositeRequireExpData) \
    SHEET(EquipCompositeAwakenStoneName, EquipCompositeAwakenStoneCrc32, \
          "EquipCompositeAwakenStone", EquipCompositeAwakenStone) \
    SHEET(EquipAwakeIconDataName, EquipAwakeIconDataNmaeCrc32, "EquipAwakeIconData", EquipAwakeIconData) \
    SHEET(EquipObjectSettingsName, EquipObjectSettingsNmaeCrc32, "EquipObjectSettings", EquipObjectSettings) \
    SHEET(MessageFoodEffectName, MessageFoodEffectCrc32, "MsgFoodEffectInfo", Message) \
    SHEET(FoodDataName, FoodDataNameCrc32, "FoodData", FoodData) \
    SHEET(MsgFoodName, MsgFoodNameCrc32, "MsgFoodName", Message) \
    SHEET(DrinkMasterDataName, DrinkEffectMasterDataCrc32, "DrinkEffectMasterData", DrinkEffectMasterData) \
    SHEET(MessageNameDrinkName, MessageNameDrinkCrc32, "MessageNameDrink", Message) \
    SHEET(MessageDescDrinkName, MessageDescDrinkCrc32, "MessageDescDrink", Message) \
    SHEET(MsgEnemySkill, MsgEnemySkillCrc32, "MsgEnemySkill", MsgEnemySkill) \
    SHEET(ChatStampDataName, ChatStampDataCrc32, "ChatStampData", ChatStampData) \
    SHEET(ChatStampCategoryName, ChatStampCategoryCrc32, "ChatStampCategory", ChatStampCategory) \
    SHEET(MessageChatStampName, MessageChatStampCrc32, "MessageChatStamp", Message) \
    SHEET(MessageNamePassiveName, MessageNamePassiveNameCrc32, "MessageNamePassive", Message) \
    SHEET(MessageDescPassiveName, MessageDescPassiveNameCrc32, "MessageDescPassive", Message) \
    SHEET(SkillRuneListName, SkillRuneListNameCrc32, "SkillRuneList", SkillRuneList) \
    SHEET(MessageNameSkillRuneName, MessageNameSkillRuneNameCrc32, "MessageNameSkillRune", Message) \
    SHEET(MixedItemRecipeName, MixedItemRecipeCrc32, "MixedItemRecipe", MixedItemRecipe) \
    SHEET(MessageNameRecipeName, MessageNameRecipeCrc32, "MessageNameRecipe", Message) \
    SHEET(MessageDescRecipeName, MessageDescRecipeCrc32, "MessageDescRecipe", Message) \
    SHEET(EventStoryName, EventStoryCrc32, "EventStory", EventStory) \
    SHEET(AdvBgDataName, AdvBgDataCrc32, "AdvBgData", AdvBgData) \
    SHEET(AdvCharacterDataName, AdvCharacterDataCrc32, "AdvCharacterData", AdvCharacterData) \
    SHEET(MessageNameNpcName, MessageNameNpcCrc32, "MessageNameNpc", Message) \
    SHEET(AdvDataName, AdvDataCrc32, "AdvData", AdvData) \
    SHEET(ShopMenuListPayInGoldName, ShopMenuListPayInGoldCrc32, "ShopMenuListPayInGold", ShopMenuListPayInGold) \
    SHEET(ShopMenuListPayInOrbName, ShopMenuListPayInOrbCrc32, "ShopMenuListPayInOrb", ShopMenuListPayInOrb) \
    SHEET(ShopMenuListPayInGemName, ShopMenuListPayInGemCrc32, "ShopMenuListPayInGem", ShopMenuListPayInGem) \
    SHEET(PaymentItemName, PaymentItemCrc32, "PaymentItem", PaymentItem) \
    SHEET(CrystalPointName, CrystalPointCrc32, "CrystalPointItem", CrystalPointItem) \
    SHEET(PayInCurrencyName, PayInCurrencyCrc32, "ShopMenuListPayInCurrency", ShopMenuListPayInCurrency) \
    SHEET(LoginPackName, LoginPackCrc32, "LoginPackage", LoginPackage) \
    SHEET(CampeignBonusName, CampeignBonusCrc32, "LoginBonusCampaign", LoginBonusCampaign) \
    SHEET(MessageCampeignBonusName, MessageCampeignBonusCrc32, "MessageLoginCampaign", Message) \
    SHEET(HomeExtraDataName, HomeExtraDataCrc32, "HomeExtraData", HomeExtraData) \
    SHEET(TutorialWorldSequenceName, TutorialWorldSequenceCrc32, "TutorialWorldSequence", TutorialWorldSequence) \
    SHEET(TutorialWorldSpecialTipsName, TutorialWorldSpecialTipsCrc32, "TutorialSpecialTips", TutorialSpecialTips) \
    SHEET(TutorialMissionName, TutorialMissionNameCrc32, "TutorialMissionName", TutorialMissionName) \
    SHEET(TutorialHomeSequenceName, TutorialHomeSequenceCrc32, "TutorialHomeSequence", TutorialSequence) \
    SHEET(TutorialCharaMakeSequenceName, TutorialCharaMakeSequenceCrc32, \
          "TutorialCharaMakeSequence", TutorialSequence) \
    SHEET(FunctionRestrictionName, FunctionRestrictionCrc32, "FunctionRestriction", FunctionRestriction) \
    SHEET(StorageSettingName, StorageSettingCrc32, \
          "StorageSettings", StorageSettings, Tavro::NameId("StorageSetting")) \
    SHEET(VoiceTableName, VoiceTableCrc32, "VoiceTable", VoiceTable) \
    SHEET(LoginBonusName, LoginBonusCrc32, "LoginBonus", LoginBonus) \
    SHEET(LoginBonusDaysName, LoginBonusDaysCrc32, "LoginBonusDays", LoginBonusDays) \
    SHEET(ItemSetDataName, ItemSetDataCrc32, "ItemSetData", ItemSetData) \
    SHEET(MessageNameItemSetName, MessageNameItemSetCrc32, "MessageNameItemSet", Message) \
    SHEET(MessageDescItemSetName, MessageDescItemSetCrc32, "MessageDescItemSet", Message) \
    SHEET(GachaNormalSettingName, GachaNormalSettingCrc32, "GachaNormalSetting", GachaNormalSetting) \
    SHEET(GachaNormalViewListName, GachaNormalViewListCrc32, "GachaNormalViewList", GachaNormalViewList) \
    SHEET(GachaNormalAvaterImageName, GachaNormalAvaterImageCrc32, "GachaNormalAvaterImage", GachaNormalAvaterImage) \
    SHEET(GachaNormalCaptionListName, GachaNormalCaptionListCrc32, "GachaNormalCaptionList", Message) \
    SHEET(TipsListName, TipsListCrc32, "TipsList", TipsList) \
    SHEET(TipsRandomIdListName, TipsRandomIdListCrc32, "TipsRandomIdList", TipsRandomIdList) \
    SHEET(MessageTitleTipsName, MessageTitleTipsCrc32, "MessageTitleTips", Message) \
    SHEET(MessageDescTipsName, MessageDescTipsCrc32, "MessageDescTips", Message) \
    SHEET(TipsGuideName, TipsGuideCrc32, "TipsGuide", TipsGuide) \
    SHEET(RaidBattleListName, RaidBattleListCrc32, "RaidBattleList", RaidBattleList) \
    SHEET(RaidClearTargetName, RaidClearTargetCrc32, "RaidClearTarget", RaidClearTarget) \
    SHEET(RaidStageDataName, RaidStageDataCrc32, "RaidStageData", RaidStageData) \
    SHEET(RaidItemToIDName, RaidItemToIDCrc32, "RaidItemToID", RaidItemToID) \
    SHEET(GoldExchangeName, GoldExchangeCrc32, "GoldExchange", GoldExchange) \
    SHEET(ClanLearningSkillListName, ClanLearningSkillListCrc32, "ClanLearningSkillList", ClanLearningSkillList) \
    SHEET(ClanSkillDataName, ClanSkillDataCrc32, "ClanSkillData", ClanSkillData) \
    SHEET(ClanSkillUpgradeDataName, ClanSkillUpgradeDataCrc32, "ClanSkillUpgradeData", ClanSkillUpgradeData) \
    SHEET(MessageNameClanSkillName, MessageNameClanSkillCrc32, "MessageNameClanSkill", Message) \
    SHEET(MessageDescClanSkillName, MessageDescClanSkillCrc32, "MessageDescClanSkill", Message) \
    SHEET(CollectionWeaponListName, CollectionWeaponListCrc32, "CollectionWeaponList", CollectionWeaponList) \
    SHEET(CollectionArmorListName, CollectionArmorListCrc32, "CollectionArmorList", CollectionArmorList) \
    SHEET(CollectionAccessoryListName, CollectionAccessoryListCrc32, \
          "CollectionAccessoryList", CollectionAccessoryList) \
    SHEET(CollectionConsumptionListName, CollectionConsumptionListCrc32, \
          "CollectionConsumptionList", CollectionConsumptionList) \
    SHEET(CollectionMaterialListName, CollectionMaterialListCrc32, "CollectionMaterialList", CollectionMaterialList) \
    SHEET(CollectionEnemyListName, CollectionEnemyListCrc32, "CollectionEnemyList", CollectionEnemyList) \
    SHEET(MessageDescCollectionWeaponName, MessageDescCollectionWeaponCrc32, "MessageDescCollectionWeapon", Message) \
    SHEET(MessageDescCollectionArmorName, MessageDescCollectionArmorCrc32, "MessageDescCollectionArmor", Message) \
    SHEET(MessageDescCollectionAccessoryName, MessageDescCollectionAccessoryCrc32, \
          "MessageDescCollectionAccessory", Message) \
    SHEET(MessageDescCollectionConsumptionName, MessageDescCollectionConsumptionCrc32, \
          "MessageDescCollectionConsumption", Message) \
    SHEET(MessageDescCollectionMaterialName, MessageDescCollectionMaterialCrc32, \
          "MessageDescCollectionMaterial", Message) \
    SHEET(MessageDescCollectionEnemyName, MessageDescCollectionEnemyCrc32, "MessageDescCollectionEnemy", Message) \
    SHEET(WorldViewDialogListName, WorldViewDialogListCrc32, "WorldViewDialogList", WorldViewDialogList) \
    SHEET(MessageNameWorldViewDialogName, MessageNameWorldViewDialogCrc32, "MessageNameWorldViewDialog", Message) \
    SHEET(MessageDescWorldViewDialogName, MessageDescWorldViewDialogCrc32, "MessageDescWorldViewDialog", Message) \
    SHEET(MissionListName, MissionListCrc32, "MissionList", MissionList) \
    SHEET(MessageNameMissionName, MessageNameMissionCrc32, "MessageNameMission", Message) \
    SHEET(MessageConditionMissionName, MessageConditionMissionCrc32, "MessageConditionMission", Message) \
    SHEET(MessageRewardMissionName, MessageRewardMissionCrc32, "MessageRewardMission", Message) \
    SHEET(MessageHintMissionName, MessageHintMissionCrc32, "MessageHintMission", Message) \
    SHEET(MessageSpecialNameMissionName, MessageSpecialNameMissionCrc32, "MessageSpecialNameMission", Message) \
    SHEET(DailyMissionListName, DailyMissionListCrc32, "DailyMissionList", DailyMissionList) \
    SHEET(MessageNameDailyMissionName, MessageNameDailyMissionCrc32, "MessageNameDailyMission", Message) \
    SHEET(MessageConditionDailyMissionName, MessageConditionDailyMissionCrc32, \
          "MessageConditionDailyMission", Message) \
    SHEET(MessageRewardDailyMissionName, MessageRewardDailyMissionCrc32, "MessageRewardDailyMission", Message) \
    SHEET(MessageHintDailyMissionName, MessageHintDailyMissionCrc32, "MessageHintDailyMission", Message) \
    SHEET(CampaignMasterDataName, CampaignMasterDataCrc32, "CampaignMasterData", CampaignMasterData) \
    SHEET(WorldCampaignDataName, WorldCampaignDataCrc32, "WorldCampaignData", WorldCampaignData) \
    SHEET(MessageDescCampaignName, MessageDescCampaignCrc32, "MessageDescCampaign", Message, 0x81F1CE5F) \
    SHEET(MasterParameterDataName, MasterParameterDataCrc32, "MasterParameter", MasterParameter) \
    SHEET(AvatarHairPartsDataName, AvatarHairPartsDataCrc32, "AvatarHairPartsData", AvatarPartsData) \
    SHEET(AvatarEyePartsDataName, AvatarEyePartsDataCrc32, "AvatarEyePartsData", AvatarPartsData) \
    SHEET(AvatarHairColorDataName, AvatarHairColorDataCrc32, "AvatarHairColorData", AvatarHairColorData) \
    SHEET(AvatarSkinColorDataName, AvatarSkinColorDataCrc32, "AvatarSkinColorData", AvatarSkinColorData) \
    SHEET(AchievementListName, AchievementListCrc32, "AchievementList", AchievementList) \
    SHEET(MessageNameAchievementName, MessageNameAchievementCrc32, "MessageNameAchivement", Message) \
    SHEET(MedalListName, MedalListCrc32, "MedalList", MedalList) \
    SHEET(MessageNameMedalName, MessageNameMedalCrc32, "MessageNameMedal", Message) \
    SHEET(MessageDescMedalName, MessageDescMedalCrc32, "MessageDescMedal", Message) \
    SHEET(BannerDataName, BannerDataCrc32, "BannerData", BannerData) \
    SHEET(FriendRankDataName, FriendRankDataCrc32, "FriendRank", FriendRank) \
    SHEET(BattlePowerCalcParamDataName, BattlePowerCalcParamDataCrc32, "BattlePowerCalcParam", BattlePowerCalcParam)

namespace Quon {
// A forward declaration is enough because the header only declares static vectors of this type and
// never creates or reads one. It keeps the master set header out of everything that merely wants a
// name or an id. Code that walks the vectors, asks for their size or touches an element needs the
// full type, so it must include masterdata/MasterSet.h itself, as the source file does before
// defining them. The keyword and namespace here have to agree with the real definition.
struct MasterSetInfo;
}

namespace Ostravins {

// Chosen when a row has no fifth argument: the id is computed from the sheet string exactly as
// written, including any folder part. "BuffMasterData" gives NameId("BuffMasterData"), and
// "enemy/EnemyList" gives NameId("enemy/EnemyList"), not the id of "EnemyList". Editing a sheet
// string in such a row therefore changes its id too, while renaming the C++ constants changes
// neither. Both overloads sit outside TableDefines because a constexpr member function could not
// be called from the initialisers of its own class's static constants, where the class is still
// incomplete.
constexpr std::uint32_t SheetId(const char* name) { return Tavro::NameId(name); }
// Chosen when a row ends with an id of its own. The name is accepted only so that both forms can
// be called from the same macro text, and it is left unnamed because it plays no part in the
// result. WorldEnemyList passes 0x0FB129EC and gets exactly that back. EnemyActionList passes
// NameId("EnemyActionList"), so its id leaves out the "enemy/" folder that its sheet string
// carries, and StorageSettings takes the id of "StorageSetting". In these rows, editing the sheet
// string leaves the id as it was, so the two must be kept in step by hand.
constexpr std::uint32_t SheetId(const char*, std::uint32_t id) { return id; }

// Holds only static members, so it serves as a scope for the constants and is used without an
// instance. The constants are constexpr, which lets ids serve as case labels or template arguments
// and, since static constexpr members are implicitly inline, spares them a definition in a source
// file. The two vectors are different: they are defined once in the source file and filled at
// program start-up. A static initialiser in another source file may run before that, so it can
// rely on the constants but not on the vectors.
struct TableDefines {
// Turns a row into two constants; Row is ignored, so this header needs none of the row types.
// DamageParamMasterData becomes DamageParamDataName = "DamageParamMasterData" and
// DamageParamDataNameCrc32 = SheetId("DamageParamMasterData"). __VA_OPT__ adds the comma only when
// a fifth argument is present, so StorageSettings becomes SheetId("StorageSettings",
// Tavro::NameId("StorageSetting")) and the other overload is picked. Without it, rows lacking an
// id would leave a dangling comma in the call and fail to compile. The body ends with its own
// semicolon, which is why the rows carry none. As the ids are constexpr, NameId has to be usable
// at compile time.
#define SHEET(Name, IdName, sheet, Row, ...)    \
    static constexpr const char* Name = sheet; \
    static constexpr std::uint32_t IdName = SheetId(sheet __VA_OPT__(, ) __VA_ARGS__);
    // Declares the constants for every listed sheet in one go. All of them share this class scope,
    // so a constant name used twice stops the build, but a repeated sheet string or an equal id
    // under another name compiles without complaint. The two rows written out below go straight to
    // SHEET instead of into the list, which gives them a name and an id but no entry in
    // allMasterInfos. They can leave the row type empty because this version of SHEET drops it; in
    // the list an empty one would leave a bare Master:: in the source file and fail to compile.
    // The #undef after them frees the name SHEET for the source file's own definition.
    MASTER_SHEETS(SHEET)
    // Sheets that are never loaded.
    SHEET(GuideDialogDataName, GuideDialogDataCrc32, "GuideDialogData", )
    SHEET(ItemSetName, ItemSetCrc32, "ItemSet", )
#undef SHEET

    /// What a master set loads.
    static const std::vector<Quon::MasterSetInfo> allMasterInfos, AllMasterGroupInfos;
};

}  // namespace Ostravins
