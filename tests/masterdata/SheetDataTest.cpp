#include <gtest/gtest.h>
#include <unistd.h>

#include <cstring>
#include <map>
#include <set>

#include "engine/Assets.h"
#include "localworld/data/SheetWriter.h"
#include "masterdata/Accessor.h"
#include "masterdata/MasterSet.h"
#include "masterdata/MessageRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/TableDefines.h"
#include "tests/support/WorldTest.h"

using namespace Quon::BinarySheet;

namespace {

struct Bytes {
    std::uint8_t data[256];
};

struct Sheet {
    const RowTable* table;
    std::unique_ptr<Accessor<Bytes>> rows;
    std::set<std::uint64_t> keys;

    /// The ids in a column, those of a list included.
    std::vector<std::uint64_t> Read(const Bytes& row, const RowColumn& column) const {
        std::uint64_t cell = 0;
        std::memcpy(&cell, row.data + column.offset, CellBytes(column.type));
        if (column.type != DataType::Array) return {cell};
        const auto ids = SheetRef(*rows).Array<std::uint32_t>(static_cast<std::uint32_t>(cell));
        return {ids.begin(), ids.end()};
    }
};

/// Sheet, column, and where its ids must stand: in one of these sheets.
struct Link {
    const char *sheet, *column;
    std::vector<const char*> targets;
};
const Link links[] = {
    {"ItemList", "NameMsgId", {"MessageNameItem"}},
    {"ItemList", "DescMsgId", {"MessageDescItem"}},
    {"ItemList", "BattleItemId", {"BattleItemMasterData"}},
    {"ItemSetData", "NameMsgId", {"MessageNameItemSet"}},
    {"ItemSetData", "DescMsgId", {"MessageDescItemSet"}},
    {"ItemSetData", "ItemId", {"ItemList", "EquipList", "SkillRuneList", "MixedItemRecipe"}},
    {"RewardData", "ValueID", {"ItemList", "EquipList", "SkillRuneList"}},
    {"SystemDefinesMaster", "MagicKeyID", {"ItemList"}},
    {"SystemDefinesMaster", "AwakenStoneID", {"ItemList"}},
    {"BattleDefinesMaster", "AppearNoticeEnemyId", {"enemy/EnemyList"}},
    {"EquipList", "NameMsgId", {"MessageNameEquipment"}},
    {"EquipList", "DescMsgId", {"MessageDescEquipment"}},
    {"EquipList", "SkillGroupIds", {"SkillMasterData", "PassiveMasterData"}},
    {"EquipUpgradeMaterial", "Id", {"MasterParameter"}},
    {"EquipUpgradeMaterial", "UpgradeMaterialItemId", {"ItemList"}},
    {"EquipCompositeAbrasives", "Id", {"ItemList"}},
    {"EquipCompositeAwakenStone", "Id", {"ItemList"}},
    {"CollectionAccessoryList", "SourceMessageId", {"Message", "enemy/MessageNameEnemy", "MessageNameMap"}},
    {"CollectionConsumptionList", "SourceMessageId", {"Message", "enemy/MessageNameEnemy", "MessageNameMap"}},
    {"CollectionMaterialList", "SourceMessageId", {"Message", "enemy/MessageNameEnemy", "MessageNameMap"}},
    {"MixedItemRecipe", "NameMsgId", {"MessageNameRecipe"}},
    {"MixedItemRecipe", "DescMsgId", {"MessageDescRecipe"}},
    {"MixedItemRecipe", "Item1Id", {"ItemList"}},
    {"MixedItemRecipe", "Item2Id", {"ItemList"}},
    {"MixedItemRecipe", "ResultItemId", {"ItemList"}},
    {"JobList", "NameMsgID", {"MessageNameJob"}},
    {"JobList", "DescMsgID", {"MessageDescJob"}},
    {"JobList", "RequiredJob", {"JobList"}},
    {"JobList", "SkillsToUse", {"SkillMasterData"}},
    {"JobList", "BattlePowerCalcId", {"BattlePowerCalcParam"}},
    {"JobLevelTable", "Level", {"MasterParameter"}},
    {"JobLevelTable", "JobId", {"JobList"}},
    {"JobLevelTable", "LearnSkillId", {"SkillMasterData", "PassiveMasterData"}},
    {"JobInitialDefineList", "id", {"JobList"}},
    {"JobInitialDefineList", "Slot1", {"EquipList"}},
    {"JobInitialDefineList", "Slot4", {"EquipList"}},
    {"JobInitialDefineList", "EquipmentsAtTutorial", {"EquipList"}},
    {"JobInitialDefineList", "InitItems", {"ItemList"}},
    {"JobInitialDefineList", "InitActiveSkills", {"SkillMasterData"}},
    {"JobInitialDefineList", "InitPassiveSkills", {"PassiveMasterData"}},
    {"SkillMasterData", "NameId", {"MessageNameSkill"}},
    {"SkillUpgradeData", "DescId", {"MessageDescSkill"}},
    {"PassiveUpgradeData", "DescId", {"MessageDescPassive"}},
    {"PassiveUpgradeData", "StatusEffectIds", {"StatusEffectMaster"}},
    {"SkillRuneList", "NameMsgID", {"MessageNameSkillRune"}},
    {"SkillRuneList", "UniqueSkill", {"PassiveMasterData", "SkillMasterData"}},
    {"PlayerWeaponActionMaster", "ActionIds", {"PlayerAttackMasterList"}},
    {"PlayerWeaponActionMaster", "MoveActionIds", {"PlayerAttackMasterList"}},
    {"DamageParamMasterData", "HateId", {"HateParamMasterData"}},
    {"DamageParamMasterData", "HitEffectId", {"EffectRequestMain"}},
    {"DamageParamMasterData", "HitSoundId", {"SoundRequestMain"}},
    {"VoiceTable", "Attack1", {"SoundRequestMain"}},
    {"VoiceTable", "Breath", {"SoundRequestMain"}},
    {"enemy/EnemyList", "MsgNameId", {"enemy/MessageNameEnemy"}},
    {"enemy/EnemyList", "MsgDescId", {"enemy/MessageDescEnemy"}},
    {"enemy/EnemyList", "HateAttributeId", {"enemy/EnemyHateAttribute"}},
    {"enemy/EnemyTuningData", "ID", {"MasterParameter"}},
    {"enemy/EnemyTuningData", "EnemyId", {"enemy/EnemyList"}},
    {"enemy/EnemyTuningData", "ZakoAIId", {"enemy/EnemyZakoAIParam"}},
    {"enemy/EnemyTuningData", "HavePassives", {"PassiveMasterData"}},
    {"MapList", "MsgNameId", {"MessageNameMap"}},
    {"MapList", "MsgDescId", {"MessageDescMap"}},
    {"MapList", "BgmNo", {"SoundRequestBgm"}},
    {"QuestBattleList", "MsgNameId", {"MessageQuest"}},
    {"QuestBattleList", "MsgDescId", {"MessageQuest"}},
    {"QuestBattleList", "ClearTarget", {"QuestClearTarget"}},
    {"QuestBattleList", "BaseMapId", {"MapList"}},
    {"QuestBattleList", "QuestStageId", {"QuestStageData"}},
    {"QuestClearTarget", "MsgNameId", {"MessageQuest"}},
    {"QuestClearTarget", "AppearBossID", {"enemy/EnemyList"}},
    {"QuestStageData", "MapConfigId", {"QuestMapData"}},
    {"QuestMapData", "MinimapId", {"QuestMinimap"}},
    {"QuestEnemyList", "EnemyId", {"enemy/EnemyList"}},
    {"FoodData", "NameMsgID", {"MsgFoodName"}},
    {"FoodData", "PassiveIDs", {"PassiveMasterData"}},
    {"FoodData", "PassiveDescMsgIDs", {"MsgFoodEffectInfo"}},
    {"DrinkEffectMasterData", "NameMsgId", {"MessageNameDrink"}},
    {"DrinkEffectMasterData", "DescMsgId", {"MessageDescDrink"}},
    {"DrinkEffectMasterData", "DrinkTicketID", {"ItemList"}},
    {"LoginBonus", "ItemSetDay1", {"ItemSetData"}},
    {"LoginBonus", "ItemSetDay7", {"ItemSetData"}},
    {"LoginBonusDays", "ItemSetId", {"ItemSetData"}},
    {"MissionList", "MsgTypeNameId", {"MessageNameMission"}},
    {"MissionList", "MsgNameId", {"MessageNameMission"}},
    {"MissionList", "MsgCondId", {"MessageConditionMission"}},
    {"MissionList", "MsgRewardId", {"MessageRewardMission"}},
    {"MissionList", "MsgHintId", {"MessageHintMission"}},
    {"MissionList", "ItemSetId", {"ItemSetData"}},
    {"TipsList", "MsgTitleId", {"MessageTitleTips"}},
    {"TipsList", "MsgDescIds", {"MessageDescTips"}},
    {"TipsRandomIdList", "TipsIds", {"TipsList"}},
    {"QuestBattleList", "RewardboxG", {"RewardData"}},
    {"QuestBattleList", "RewardboxN", {"RewardData"}},
    {"QuestBattleList", "ClearReward", {"RewardData"}},
    {"QuestBattleList", "FirstClearReward", {"RewardData"}},
    {"QuestEnemyList", "EnemyDropId", {"RewardData"}},
    {"QuestClearTarget", "EnemyDropId", {"RewardData"}},
    {"enemy/EnemyList", "StagingDataId", {"enemy/EnemyStagingData"}},
    {"enemy/EnemyList", "SummonId", {"enemy/EnemySummonParam"}},
    {"enemy/EnemyList", "ID", {"enemy/EnemyTuningData"}},
    {"enemy/EnemyTuningData", "GroupId", {"MasterParameter"}},
    {"enemy/EnemySummonParam", "SummonId", {"enemy/EnemyList"}},
    {"BulletMasterData", "DamageParamId", {"DamageParamMasterData"}},
    {"BulletMasterData", "EffectId", {"EffectRequestMain"}},
    {"DamageParamMasterData", "StAilmentId", {"StAilmentMasterData"}},
    {"HealParamMasterData", "HitEffectId", {"EffectRequestMain"}},
    {"BuffMasterData", "StatusEffectIds", {"StatusEffectMaster"}},
    {"BuffMasterData", "HitEffectId", {"EffectRequestMain"}},
    {"BuildingMasterData", "BuildingId", {"BuildingTuningData"}},
    {"BuildingMasterData", "BuildingId", {"MasterParameter"}},
    {"BuildingMasterData", "BuildingId", {"SkillUpgradeData"}},
    {"BuildingTuningData", "SummonMonsterId", {"SummonMonsterMasterData"}},
    {"BuildingTuningData", "AreaAttackStatusEffectId", {"StatusEffectMaster"}},
    {"SummonMonsterMasterData", "SMonsterId", {"MasterParameter"}},
    {"GimmickList", "ID", {"GimmickTuningData"}},
    {"GimmickTuningData", "GroupId", {"MasterParameter"}},
    {"enemy/EnemyZakoAIParam", "SpecialActionId", {"enemy/EnemyZakoExtraAIParam"}},
    {"QuestBattleList", "RequireClearQuests", {"QuestBattleList"}},
    {"QuestBattleList", "ForBossStageAccessIds", {"QuestStageAccessData"}},
    {"QuestBattleList", "BannerId", {"QuestEventBanner"}},
    {"WorldBattleList", "AreaId", {"WorldBattleAreaList"}},
    {"WorldBattleList", "TreasureList", {"RewardData"}},
    {"WorldBattleList", "RequireClearQuests", {"QuestBattleList"}},
    {"WorldBattleList", "BaseMapId", {"MapList"}},
    {"WorldBattleList", "MinimapId", {"QuestMinimap"}},
    {"WorldBattleList", "MovieEventStoryId", {"EventStory"}},
    {"WorldBattleAreaList", "AreaBattleId", {"WorldBattleList"}},
    {"WorldEnemyList", "EnemyId", {"enemy/EnemyList"}},
    {"RaidBattleList", "StageId", {"RaidStageData"}},
    {"RaidBattleList", "ClearTarget", {"RaidClearTarget"}},
    {"RaidItemToID", "Id", {"ItemList"}},
    {"QuestMatchingBonusDaily", "ItemSetDataId", {"ItemSetData"}},
    {"QuestMatchingBonusWeekly", "ItemSetDataId", {"ItemSetData"}},
    {"MedalList", "ItemSetId", {"ItemSetData"}},
    {"DailyMissionList", "AreaToOpen", {"WorldBattleList"}},
    {"LoginPackage", "ItemSetIds", {"ItemSetData"}},
    {"ShopMenuListPayInGold", "ItemSetId", {"ItemSetData"}},
    {"ShopMenuListPayInOrb", "ItemSetId", {"ItemSetData"}},
    {"ShopMenuListPayInGem", "ItemSetId", {"ItemSetData"}},
    {"ShopMenuListPayInCurrency", "ItemSetId", {"ItemSetData"}},
    {"ShopMenuListPayInCurrency", "LoginPackageId", {"LoginPackage"}},
    {"PaymentItem", "PackageId", {"ShopMenuListPayInCurrency"}},
    {"CrystalPointItem", "ExchangeItemSetID", {"ItemSetData"}},
    {"GachaNormalSetting", "PageViewID", {"GachaNormalViewList"}},
    {"GachaNormalSetting", "RequireTicketID", {"ItemList"}},
    {"GachaNormalViewList", "RecommendItemID", {"EquipList"}},
    {"CollectionWeaponList", "CollectionTargetId", {"EquipList"}},
    {"CollectionMaterialList", "CollectionTargetId", {"ItemList"}},
    {"CollectionEnemyList", "CollectionTargetId", {"enemy/EnemyList"}},
    {"TipsGuide", "TipsID", {"TipsList"}},
    {"TipsGuide", "StoryID", {"EventStory"}},
    {"FunctionRestriction", "ReleaseEventID", {"EventStory"}},
    {"enemy/EnemyStagingData", "StagingEventStoryId", {"EventStory"}},
    {"enemy/EnemyList", "BgmNo", {"SoundRequestBgm"}},
    {"AchievementList", "MsgNameId", {"MessageNameAchivement"}},
    {"CampaignMasterData", "DescMsgId1", {"MessageDescCampaign"}},
    {"CampaignMasterData", "DescMsgId2", {"MessageDescCampaign"}},
    {"CollectionAccessoryList", "MsgDescId", {"MessageDescCollectionAccessory"}},
    {"CollectionArmorList", "MsgDescId", {"MessageDescCollectionArmor"}},
    {"CollectionConsumptionList", "MsgDescId", {"MessageDescCollectionConsumption"}},
    {"CollectionEnemyList", "MsgDescId", {"MessageDescCollectionEnemy"}},
    {"CollectionEnemyList", "HabitatMsgId", {"MessageNameMap"}},
    {"CollectionMaterialList", "MsgDescId", {"MessageDescCollectionMaterial"}},
    {"CollectionWeaponList", "MsgDescId", {"MessageDescCollectionWeapon"}},
    {"DailyMissionList", "MsgNameId", {"MessageNameDailyMission"}},
    {"DailyMissionList", "MsgCondId", {"MessageConditionDailyMission"}},
    {"DailyMissionList", "MsgRewardId", {"MessageRewardDailyMission"}},
    {"DailyMissionList", "MsgHintId", {"MessageHintDailyMission"}},
    {"GachaNormalSetting", "MsgCaptionID", {"GachaNormalCaptionList"}},
    {"GimmickList", "MsgNameId", {"MessageNameGimmick"}},
    {"GimmickList", "MsgDescId", {"MessageDescGimmick"}},
    {"GoldExchange", "NameMsgId", {"MessageNameItemSet"}},
    {"GoldExchange", "DescMsgId", {"MessageDescItemSet"}},
    {"LoginBonusCampaign", "NameMsgId", {"MessageLoginCampaign"}},
    {"LoginBonusCampaign", "pboxTitleMsgID", {"Message"}},
    {"LoginBonusCampaign", "pboxDiscriptionMsgID", {"Message"}},
    {"MedalList", "MsgNameId", {"MessageNameMedal"}},
    {"MedalList", "MsgDescId", {"MessageDescMedal"}},
    {"RaidClearTarget", "MsgNameId", {"MessageQuest"}},
    {"WorldBattleList", "NameMsg", {"MsgWorldMap"}},
    {"WorldBattleList", "DescMsg", {"MsgWorldMap"}},
    {"WorldBattleList", "ReleaseMsg", {"MsgWorldMap"}},
    {"WorldBattleList", "GateOstravinMsg", {"MsgWorldMap"}},
    {"WorldViewDialogList", "MsgTitleId", {"MessageNameWorldViewDialog"}},
    {"WorldViewDialogList", "MsgDescId", {"MessageDescWorldViewDialog"}},
};

/// The sheets that players get. What a test's world lacks of new equipment is meant.
class SheetData : public testing::Test {
protected:
    static void SetUpTestSuite() {
        const auto made = localworld::MakeMasterSheets(engine::ProgramFolder() + "/localworld/data/sheets");
        const auto& infos = Ostravins::TableDefines::allMasterInfos;
        for (std::size_t i = 0; i < infos.size(); ++i) {
            Sheet& sheet = sheets[infos[i].Name];
            sheet.table = &infos[i].Type->table();
            sheet.rows = std::make_unique<Accessor<Bytes>>(made[i].bytes);
            Bytes row;
            const RowColumn& key = sheet.table->columns[0];
            for (int r = 0; sheet.rows->GetRow(r, row); ++r) {
                const std::uint64_t id = sheet.Read(row, key)[0];
                sheet.keys.insert(id);
                // A row of a level or a number is also known by its group.
                if (key.type == DataType::UInt64) sheet.keys.insert(id >> 16);
            }
        }
    }
    static void TearDownTestSuite() { sheets.clear(); }
    static inline std::map<std::string, Sheet> sheets;
};

TEST_F(SheetData, EverySheetIsThereAndSound) {
    const std::uint8_t zeros[4]{};
    EXPECT_EQ(sheets.size(), 196u);
    for (const auto& [name, sheet] : sheets) EXPECT_TRUE(sheet.rows->DeepValidation(zeros)) << name;
}

TEST_F(SheetData, EveryIdNamedInARowExists) {
    for (const Link& link : links) {
        const Sheet& sheet = sheets.at(link.sheet);
        const auto column = std::find_if(sheet.table->columns.begin(), sheet.table->columns.end(),
                                         [&](const RowColumn& c) { return c.name == std::string_view(link.column); });
        ASSERT_NE(column, sheet.table->columns.end()) << link.sheet << "." << link.column;
        Bytes row;
        for (int r = 0; sheet.rows->GetRow(r, row); ++r)
            for (const std::uint64_t id : sheet.Read(row, *column))
                EXPECT_TRUE(id == 0 ||
                            std::any_of(link.targets.begin(), link.targets.end(),
                                        [&](const char* target) { return sheets.at(target).keys.contains(id); }))
                    << link.sheet << "." << link.column << " names " << id;
    }
}

TEST_F(SheetData, NoTextIdIsLeftUnchecked) {
    for (const auto& [name, sheet] : sheets) {
        if (sheet.rows->NumOfRows() == 0) continue;
        for (const RowColumn& column : sheet.table->columns) {
            if (std::string_view(column.name).find("Msg") == std::string_view::npos) continue;
            EXPECT_TRUE(std::any_of(
                std::begin(links), std::end(links),
                [&](const Link& link) { return name == link.sheet && column.name == std::string_view(link.column); }))
                << name << "." << column.name;
        }
    }
}

class BuiltinSheets : public WorldTest {};

TEST_F(BuiltinSheets, HoldWhatTheGameAsksForBeforeAnyDownload) {
    localworld::InstallBuiltinSheets(testing::TempDir() + "builtin" + std::to_string(getpid()));
    const auto load = [](const char* name) {
        const auto asset = engine::Resources::Load<engine::BytesAsset>(name);
        return asset ? asset->bytes : std::vector<std::uint8_t>();
    };
    const Accessor<Ostravins::Master::Message> texts(load("Master/BuildinMessage.bin"));
    for (const std::uint32_t id : {1624176231u, 1653098558u, 1665802761u, 1711617164u, 1741119163u, 1703010530u,
                                   1860020191u, 3779309157u, 0x80118154u, 0x36BEB789u, 0xCF882869u, 0xDD3D8787u})
        EXPECT_NE(OstravinsAccessorUtil::GetMessage(id, texts), "") << id;
    const Accessor<Bytes> sounds(load("Master/BuildinSoundRequest.bin"));
    Bytes row;
    for (const std::uint32_t number : {3100090u, 1100030u, 1100120u, 1100010u})
        EXPECT_TRUE(sounds.FindUInt32(number, row)) << number;
    EXPECT_TRUE(Accessor<Bytes>(load("Master/BuiltinDefinesMaster.bin")).FindUInt32(1, row));
    EXPECT_EQ(Accessor<Bytes>(load("Master/BuiltinWebApiErrorMessage.bin")).NumOfRows(), 4);
}

}  // namespace
