#include <filesystem>
#include <nlohmann/json.hpp>
#include <set>

#include <gtest/gtest.h>

#include "battle/actors/TimeLineData.h"
#include "engine/Assets.h"
#include "engine/Crypto.h"
#include "engine/Storage.h"
#include "engine/Strings.h"
#include "framework/CRC32.h"
#include "localworld/content/ContentFile.h"
#include "localworld/data/SheetRows.h"
#include "localworld/data/SheetWriter.h"
#include "localworld/game/Account.h"
#include "masterdata/MasterEnumerations.h"
#include "tests/support/EmptyFolder.h"

using Json = nlohmann::json;

namespace {

/// An id as rows write it: a number, or the word it is made of.
std::uint64_t IdOf(const Json& value) {
    if (!value.is_string()) return value.get<std::uint64_t>();
    const auto& text = value.get_ref<const std::string&>();
    std::uint64_t number = 0;
    return engine::ParseNumber(text, number) ? number : Tavro::NameId(text);
}

const std::string data = engine::ProgramFolder() + "/localworld/data", shipped = data + "/sheets";

/// The readable files of the sample world, by what they are called.
class SampleWorldTest : public testing::Test {
protected:
    static Json Read(const std::filesystem::path& path) {
        const auto file = engine::ReadFile(path.string());
        return Json::parse(file ? engine::AsText(*file) : "", nullptr, true, true);
    }

    explicit SampleWorldTest(const std::string& folder = shipped) {
        std::set<std::string> names;
        using std::filesystem::directory_options;
        for (const auto& file :
             std::filesystem::recursive_directory_iterator(folder, directory_options::follow_directory_symlink)) {
            if (file.path().extension() != ".json") continue;
            if (file.path().parent_path() == folder) {
                names.insert(file.path().stem());
                continue;
            }
            const Json thing = Read(file.path());
            for (const auto& [name, rows] : thing.items()) names.insert(name);
        }
        for (const std::string& name : names) Add(name, localworld::SheetRows(name, folder));
        Add("storygifts", Read(folder + "/../game/storygifts.json"));
    }

    void Add(const std::string& name, const Json& rows) {
        const Json& sheet = sheets[name] = rows;
        if (sheet.is_object()) {
            for (const auto& [id, text] : sheet.items()) texts.insert(IdOf(id));
            return;
        }
        for (const Json& row : sheet) {
            // A row of a level or a number is also known by its group.
            const Json& key = *row.find(KeyColumn(row));
            ids[name].insert(IdOf(key.is_array() ? key[0] : key));
            if (row.contains("GruopId")) ids[name].insert(IdOf(row["GruopId"]));
        }
    }
    /// The first column stands first in the file, but not in a parsed object.
    static std::string KeyColumn(const Json& row) {
        for (const char* name :
             {"ID", "Id", "id", "ReqNo", "BuildingId", "BulletId", "SMonsterId", "DamageParamId", "ActionId", "BuffId",
              "HateId", "AttackId", "WeaponId", "BattleItemId", "CmdNo", "Level", "Type", "StAilmentId"})
            if (row.contains(name)) return name;
        return row.begin().key();
    }

    bool Has(const std::string& sheet, const Json& id) { return IdOf(id) == 0 || ids[sheet].contains(IdOf(id)); }

    /// Something that can be given: by its reward category.
    void ThingExists(int category, const Json& id) {
        static const std::map<int, const char*> homes{
            {1, "EquipList"}, {2, "EquipList"},     {3, "EquipList"}, {4, "ItemList"},
            {5, "ItemList"},  {6, "SkillRuneList"}, {10, "ItemList"}, {7, "MixedItemRecipe"}};
        const auto home = homes.find(category);
        EXPECT_TRUE(home == homes.end() ? category > 50 : Has(home->second, id) && IdOf(id) != 0)
            << "nobody can be given " << id << " of category " << category;
    }

    std::map<std::string, Json> sheets;
    std::map<std::string, std::set<std::uint64_t>> ids;
    std::set<std::uint64_t> texts;
};

/// What holds also in the world that tests play in, whose rows may name what is gone from the other.
class EachWorldTest : public SampleWorldTest, public testing::WithParamInterface<std::string> {
protected:
    EachWorldTest() : SampleWorldTest(GetParam() == "kept" ? localworld::SheetFolder() : shipped) {}
};
INSTANTIATE_TEST_SUITE_P(SampleWorlds, EachWorldTest, testing::Values("shipped", "kept"));

TEST_P(EachWorldTest, WhatIsGivenExists) {
    for (const Json& reward : sheets["RewardData"]) ThingExists(reward["CategoryID"], reward.value("ValueID", 0));
    for (const Json& gift : sheets["storygifts"]) EXPECT_TRUE(Has("ItemSetData", gift["ItemSetId"])) << gift;
    for (const Json& week : sheets["LoginBonus"])
        for (int day = 1; day <= 7; ++day)
            EXPECT_TRUE(Has("ItemSetData", week["ItemSetDay" + std::to_string(day)])) << week;
}

TEST_P(EachWorldTest, WhatAGachaPraisesCanBeDrawnThere) {
    for (const Json& menu : sheets["GachaNormalSetting"]) {
        const std::int64_t view = menu["PageViewID"].at(0);
        EXPECT_EQ(menu["ProbabilityPath"], "gacha/" + std::to_string(view) + "_odds.html");
        std::set<Json> drawn;
        for (const Json& reward : sheets["RewardData"])
            if (reward["RewardboxID"] == 500 + view) drawn.insert(reward["ValueID"]);
        for (const Json& page : sheets["GachaNormalViewList"])
            for (const Json& piece : page["Id"] == view ? page["RecommendItemID"] : Json::array())
                EXPECT_TRUE(drawn.contains(piece)) << menu["Id"] << ": " << piece;
    }
}

/// At which it makes its entrance.
TEST_P(EachWorldTest, EveryBossHasAFirstLevel) {
    for (const char* targets : {"QuestClearTarget", "RaidClearTarget"})
        for (const Json& target : sheets[targets])
            for (const char* name : {"EnemyTuningData", "MasterParameter"}) {
                const Json first = {target["AppearBossID"], 1};
                EXPECT_TRUE(
                    std::ranges::any_of(sheets[name], [&](const Json& row) { return row[KeyColumn(row)] == first; }))
                    << name << " has no level 1 of the boss of " << target;
            }
}

TEST_P(EachWorldTest, EveryRowNamesWhatThereIs) {
    ids["a skill"] = ids["SkillMasterData"];
    ids["a skill"].merge(std::set(ids["PassiveMasterData"]));
    // Whose rows a column names: the same in all sheets, or in one.
    static const std::map<std::string, const char*> targets = {
        {"QuestStageId", "QuestStageData"}, {"MapConfigId", "QuestMapData"}, {"AreaConfigGroupId", "QuestAreaData"},
        {"RequireClearQuests", "QuestBattleList"}, {"QuestBattleList.BaseMapId", "MapList"},
        {"QuestBattleList.ClearTarget", "QuestClearTarget"}, {"QuestAreaData.EnemyGroupId", "QuestEnemyList"},
        {"QuestEnemyList.EnemyId", "EnemyList"}, {"WorldBattleList.AreaId", "WorldBattleAreaList"},
        {"WorldBattleList.EnemyGroupId", "WorldEnemyList"}, {"WorldEnemyList.EnemyId", "EnemyList"},
        {"RaidBattleList.BaseMapId", "MapList"}, {"RaidBattleList.StageId", "RaidStageData"},
        {"RaidBattleList.ClearTarget", "RaidClearTarget"}, {"RaidId", "RaidBattleList"}, {"AppearBossID", "EnemyList"},
        {"EnemyList.HateAttributeId", "EnemyHateAttribute"}, {"EnemyList.SummonId", "EnemySummonParam"},
        {"StagingDataId", "EnemyStagingData"}, {"ModeDataId", "EnemyModeData"}, {"EnemyDropId", "RewardData"},
        {"RewardboxG", "RewardData"}, {"RewardboxN", "RewardData"}, {"FirstReward", "RewardData"},
        {"ItemSetId", "ItemSetData"}, {"ItemSetIds", "ItemSetData"}, {"ItemSetDataId", "ItemSetData"},
        {"ExchangeItemSetID", "ItemSetData"}, {"LoginPackageId", "LoginPackage"},
        {"PackageId", "ShopMenuListPayInCurrency"}, {"Item1Id", "ItemList"}, {"Item2Id", "ItemList"},
        {"ResultItemId", "ItemList"}, {"UpgradeMaterialItemId", "ItemList"}, {"BattleItemId", "BattleItemMasterData"},
        {"JobLevelTable.JobId", "JobList"}, {"LearnSkillId", "a skill"}, {"SkillGroupIds", "a skill"},
        {"SkillMasterData.GroupId", "SkillUpgradeData"}, {"PassiveMasterData.GroupId", "PassiveUpgradeData"},
        {"PassiveIDs", "PassiveMasterData"}, {"StatusEffectIds", "StatusEffectMaster"}, {"TipsID", "TipsList"},
        {"TipsIds", "TipsList"}};
    for (const auto& [name, rows] : sheets)
        for (const Json& row : rows.is_array() ? rows : Json::array())
            for (const auto& [column, value] : row.items()) {
                const auto own = targets.find(name + "." + column);
                const auto target = own == targets.end() ? targets.find(column) : own;
                if (target == targets.end()) continue;
                for (const Json& id : value.is_array() ? value : Json::array({value}))
                    EXPECT_TRUE(Has(target->second, id))
                        << target->second << " has no row of the " << column << " " << id << " in " << name << ": "
                        << row;
            }
    for (const Json& passive : sheets["PassiveMasterData"])
        if (passive.value("Condition", 0u) == Ostravins::Master::StatusEffectConditionType::ActivateBossEncount)
            EXPECT_TRUE(ids["BuffMasterData"].contains(IdOf(passive["ConditionValue"])))
                << "no boss raises a buff by " << passive;
}

/// Both worlds have the same sets, which may hold what tests don't know.
TEST_F(SampleWorldTest, EverySetHoldsWhatExists) {
    for (const Json& set : sheets["ItemSetData"])
        for (std::size_t i = 0; i < set["ItemId"].size(); ++i) ThingExists(set["Category"].at(i), set["ItemId"][i]);
}

/// Rows are read by their numbers until one is missing. What stands behind it would never come.
TEST_F(SampleWorldTest, NothingIsMissingBeforeARow) {
    for (const char* sheet : {"QuestAreaData", "QuestEnemyList", "RewardData", "EquipUpgradeMaterial",
                              "EquipCompositeMaterial", "EquipSynthesisMaterial"}) {
        std::set<Json> keys;
        for (const Json& row : sheets[sheet]) keys.insert(row[KeyColumn(row)]);
        for (const Json& key : keys) {
            const Json before{key[0], key[1].get<int>() - 1};
            EXPECT_TRUE(key[1] == 1 || keys.contains(before)) << sheet << " has " << key << ", but not " << before;
        }
    }
}

TEST_F(SampleWorldTest, EveryPieceCanBeForgedAsFarAsItsValuesGo) {
    std::set<Json> steps;
    for (const Json& step : sheets["EquipUpgradeMaterial"]) steps.insert(step["Id"]);
    for (const Json& piece : sheets["EquipList"])
        EXPECT_TRUE(steps.contains({piece["Id"], 1})) << "EquipUpgradeMaterial has no step of " << piece;
    for (const Json& values : sheets["MasterParameter"])
        if (ids["EquipList"].contains(IdOf(values["Id"][0])))
            EXPECT_TRUE(steps.contains(values["Id"])) << "EquipUpgradeMaterial has no step " << values["Id"];
}

TEST_F(SampleWorldTest, EveryEnemyHasAPlaceToLive) {
    const Json room = Read(data + "/relay/battle.json");
    for (const auto& [sheet, places] : {std::pair("QuestEnemyList", "points"), {"WorldEnemyList", "worldPoints"}})
        for (const Json& row : sheets[sheet])
            EXPECT_TRUE(row["PointId"] > 0 && row["PointId"] < room[places].size())
                << places << " in battle.json has no place for " << row << " of " << sheet;
    for (const Json& world : sheets["WorldBattleList"])
        for (const Json& row : sheets["WorldEnemyList"])
            if (row["GruopId"] == world["EnemyGroupId"])
                EXPECT_LE(row["Id"].get<int>() % 100, world["EnemyPointNum"].get<int>())
                    << "the EnemyPointNum of world " << world["Id"] << " leaves out " << row;
}

/// All other tests play in the kept world.
TEST_F(SampleWorldTest, TheGameStartsWithIt) {
    EXPECT_NO_THROW(localworld::MakeContent(data + "/content", shipped));
    const std::string kept = std::exchange(localworld::SheetFolder(), shipped);
    EXPECT_NO_THROW(localworld::Accounts(EmptyFolder("players")).Create(1));
    localworld::SheetFolder() = kept;
}

/// A page that is blank yet is numbered by its place.
TEST_F(SampleWorldTest, ThePagesOfTheBookAreNumberedThrough) {
    for (const char* kind : {"Weapon", "Armor", "Accessory", "Material", "Consumption", "Enemy"}) {
        std::set<int> numbers;
        const Json& pages = sheets["Collection" + std::string(kind) + "List"];
        for (const Json& page : pages) numbers.insert(page["CollectionNumber"].get<int>());
        ASSERT_FALSE(numbers.empty()) << kind;
        EXPECT_TRUE(*numbers.rbegin() == static_cast<int>(pages.size()) && numbers.size() == pages.size())
            << "the numbers in Collection" << kind << "List don't count from 1 without a gap";
    }
}

TEST_F(SampleWorldTest, NewPlayersLackTheRecipesOfTheShopsAndTheWorldsThatQuestsOpen) {
    constexpr int recipe = 7;
    const Json player = Read(data + "/game/newplayer.json");
    const auto owns = [&](const char* list, const char* id, const Json& what) {
        return std::ranges::any_of(player[list], [&](const Json& row) { return row[id] == what; });
    };
    for (const Json& set : sheets["ItemSetData"])
        if (set["Category"][0] == recipe) EXPECT_FALSE(owns("recipes", "rcID", set["ItemId"][0])) << set;
    for (const Json& world : sheets["WorldBattleList"])
        if (!world["RequireClearQuests"].empty()) EXPECT_FALSE(owns("worlds", "wID", world["Id"])) << world;
}

TEST_F(SampleWorldTest, NewPlayersHaveAllMissionsBeforeThem) {
    const Json player = Read(data + "/game/newplayer.json");
    for (const Json& mission : player["missions"])
        EXPECT_TRUE(mission["msState"] == 0 && mission["num"].get<int>() < mission["nummax"]) << mission;
}

TEST_F(SampleWorldTest, TheStoreAsksAsMuchAsTheShopSays) {
    const Json store = Read(data + "/sdk/publisher.json");
    for (const Json& item : sheets["PaymentItem"])
        EXPECT_EQ(store["products"][item["ItemID"].get<std::string>()]["price"], item["JPY"]) << item;
}

/// Its banner hangs in the town also when the first one has ended.
TEST_F(SampleWorldTest, APackThatBringsSomethingEachDayCanBeBoughtAgain) {
    for (const Json& pack : sheets["ShopMenuListPayInCurrency"])
        EXPECT_TRUE(pack.value("LoginPackageId", 0) == 0 || pack.value("StockNumber", 0) == 0) << pack;
}

/// One without a row shows nothing at all.
TEST_F(SampleWorldTest, EveryTextThatTheGameNamesStandsInItsSheet) {
    int found = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator(engine::ProgramFolder() + "/src")) {
        if (!file.is_regular_file()) continue;
        const auto bytes = engine::ReadFile(file.path().string());
        const std::string source(engine::AsText(*bytes));
        for (std::size_t at = 0; (at = source.find("\"Msg_", at)) != source.npos; ++found) {
            const std::size_t end = source.find('"', at + 1);
            const std::string name = source.substr(at + 1, end - at - 1);
            at = end;
            const char* sheet = name.starts_with("Msg_Buildin") ? "BuildinMessage" : "Message";
            EXPECT_TRUE(sheets[sheet].contains(name))
                << sheet << ".json has no " << name << ", which " << file.path().filename() << " shows";
        }
    }
    EXPECT_GT(found, 1000);
}

TEST_F(SampleWorldTest, EveryRowHasItsWordsAndEachItemItsPage) {
    for (const auto& [name, rows] : sheets)
        for (const Json& row : rows.is_array() ? rows : Json::array())
            for (const auto& [column, value] : row.items()) {
                if (column.find("Msg") == column.npos && column.find("Message") == column.npos) continue;
                for (const Json& text : value.is_array() ? value : Json::array({value}))
                    EXPECT_TRUE(text == "" || IdOf(text) == 0 || texts.contains(IdOf(text)))
                        << "no sheet has the text " << text << ", which is the " << column << " of a row of " << name;
            }
    std::map<int, std::set<std::uint64_t>> pages;  // of the collection, by what they tell of
    for (const auto& [category, sheet] : {std::pair(4, "CollectionMaterialList"), {5, "CollectionConsumptionList"}}) {
        for (const Json& page : sheets[sheet]) pages[category].insert(IdOf(page["CollectionTargetId"]));
        for (const Json& item : sheets["ItemList"])
            EXPECT_TRUE(item["Category"] != category || pages[category].contains(IdOf(item["Id"])))
                << sheet << " has no page on " << item;
    }
}

/// Whatever his job is: the piece is there but once.
TEST_F(SampleWorldTest, EveryBeginnerCanWearWhatAQuestsFirstVictoryGives) {
    std::map<Json, int> kinds;
    for (const Json& piece : sheets["EquipList"]) kinds[piece["Id"]] = piece["EquipType"];
    int found = 0;
    for (const Json& quest : sheets["QuestBattleList"])
        for (const Json& reward : sheets["RewardData"]) {
            const Json boxes = quest.value("FirstClearReward", Json::array());
            const bool isWorn = reward["CategoryID"] == 1 || reward["CategoryID"] == 2;
            if (!isWorn || std::ranges::find(boxes, reward["RewardboxID"]) == boxes.end()) continue;
            ++found;
            for (const Json& job : sheets["JobList"])
                if (job["Tier"] == 1)
                    EXPECT_TRUE(job["EquipmentType"].get<int>() >> (kinds[reward["ValueID"]] - 1) & 1)
                        << quest["Id"] << " gives " << reward["ValueID"] << ", which no " << job["developName"]
                        << " can wear";
        }
    EXPECT_GT(found, 0);
}

TEST_F(SampleWorldTest, EveryJobCanWearWhatItBeginsWith) {
    std::map<Json, int> kinds, wears;
    for (const Json& piece : sheets["EquipList"]) kinds[piece["Id"]] = piece["EquipType"];
    for (const Json& job : sheets["JobList"]) wears[job["Id"]] = job["EquipmentType"];
    for (const Json& first : sheets["JobInitialDefineList"]) {
        Json pieces = first["EquipmentsAtTutorial"];
        for (const char* slot : {"Slot1", "Slot2", "Slot3", "Slot4"})
            if (first.contains(slot)) pieces.push_back(first[slot]);
        for (const Json& piece : pieces)
            EXPECT_TRUE(wears[first["id"]] >> (kinds[piece] - 1) & 1) << first["id"] << " can't wear " << piece;
    }
}

TEST_F(SampleWorldTest, AnEnemyLivesWhereItsPageSays) {
    std::map<Json, std::set<std::string>> places;
    const auto live = [&](const char* enemies, const Json& group, const Json& map) {
        for (const Json& row : sheets[enemies])
            if (row["GruopId"] == group) places[row["EnemyId"]].insert("MsgNameMap" + map.dump());
    };
    const auto find = [&](const char* sheet, const Json& id) {
        return *std::ranges::find_if(sheets[sheet], [&](const Json& row) { return row["Id"] == id; });
    };
    for (const Json& quest : sheets["QuestBattleList"]) {
        const Json areas = find("QuestStageData", quest["QuestStageId"])["AreaConfigGroupId"];
        for (const Json& area : sheets["QuestAreaData"])
            if (area["GroupId"] == areas) live("QuestEnemyList", area["EnemyGroupId"], quest["BaseMapId"]);
        for (const Json& target : quest["ClearTarget"])
            places[find("QuestClearTarget", target)["AppearBossID"]].insert("MsgNameMap" + quest["BaseMapId"].dump());
    }
    for (const Json& world : sheets["WorldBattleList"])
        live("WorldEnemyList", world["EnemyGroupId"], world["MapDesignId"]);
    for (const Json& page : sheets["CollectionEnemyList"])
        EXPECT_TRUE(places[page["CollectionTargetId"][0]].contains(page["HabitatMsgId"])) << page;
}

TEST_F(SampleWorldTest, AMobActsAsFarAsItHunts) {
    for (const Json& hunt : sheets["EnemyZakoAIParam"])
        if (!hunt.value("FixTarget", false))
            EXPECT_GE(hunt["MiddleRange"], hunt["SearchRange"])
                << "it would stand before its prey: " << hunt["EnemyId"];
}

TEST_F(SampleWorldTest, EveryActionNamesWhatThereIsAndEnds) {
    const std::pair<const char*, const char*> references[] = {
        {"DamageParamId", "DamageParamMasterData"},
        {"DamageParameterId", "DamageParamMasterData"},
        {"HealParamId", "HealParamMasterData"},
        {"BulletId", "BulletMasterData"},
        {"BuffId", "BuffMasterData"},
        {"HateId", "HateParamMasterData"},
        {"EffectId", "EffectRequestMain"},
        {"EffectID", "EffectRequestMain"},
        {"SeId", "SoundRequestMain"}};
    const std::set<std::string> ends{
        "ToIdle",       "ToWaitAIProcess", "NextTimeLine", "LoopTimeLine", "Finish", "FinishSpecialAction",
        "EnemySuicide", "EscapeEnd",       "EventPlay"};
    std::map<std::string, std::set<std::uint64_t>> actions;  // by the name of their file
    for (const auto& file : std::filesystem::directory_iterator(data + "/content")) {
        const Json rules = file.path().extension() == ".json" ? Read(file.path()) : Json();
        for (const Json& rule : rules.is_array() ? rules : Json::array()) {
            const Json about = rule.value("about", Json::object());
            if (about.contains("TimeLines")) EXPECT_NO_THROW(TimeLineGroup("", about.dump()));
            for (const Json& action : about.value("TimeLines", Json::array())) {
                const std::string asset = rule["assets"][0];
                SCOPED_TRACE(asset + " " + action["TimeLineId"].dump());
                EXPECT_TRUE(actions[std::filesystem::path(asset).stem()].insert(IdOf(action["TimeLineId"])).second);
                int frame = 0;
                for (const Json& event : action["Events"]) {
                    EXPECT_GE(event["RaiseFrame"], frame) << event;
                    frame = event["RaiseFrame"];
                    for (const auto& [field, sheet] : references)
                        for (const Json* place :
                             {&event, event.contains("EffectEvent") ? &event["EffectEvent"] : &event})
                            EXPECT_TRUE(Has(sheet, place->value(field, Json(0))))
                                << event << " names nothing in " << sheet;
                    const Json message = event.value("MessageId", Json(0));
                    EXPECT_TRUE(IdOf(message) == 0 || texts.contains(IdOf(message))) << event;
                }
                EXPECT_TRUE(ends.contains(action["Events"].back()["EventType"])) << "nothing ends it";
            }
        }
    }
    const auto has = [&](const std::string& file, const Json& id) { return actions[file].contains(IdOf(id)); };
    for (const char* sheet : {"PlayerAttackMasterList", "BattleItemMasterData"})
        for (const Json& row : sheets[sheet])
            EXPECT_TRUE(has(row["TimeLineGroupFile"], row["TimeLineId"])) << "no bundle has the timeline of " << row;
    for (const Json& row : sheets["EnemyActionList"])
        EXPECT_TRUE(has("TimeLine_E_" + row["TimeLineGroupId"].dump(), row["TimeLineId"]))
            << "no bundle has the timeline of " << row;
    for (const Json& skill : sheets["SkillMasterData"])
        for (const Json& level : sheets["SkillUpgradeData"])
            if (skill["GroupId"] == level["GroupId"] && skill["SkillType"] != "Building") {
                EXPECT_TRUE(has(skill["TimeLineGroupFile"], level["TimeLineId"])) << level;
            }
}

}  // namespace
