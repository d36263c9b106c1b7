#include <filesystem>
#include <nlohmann/json.hpp>
#include <set>

#include <gtest/gtest.h>

#include "engine/Assets.h"
#include "engine/Log.h"
#include "engine/Look.h"
#include "engine/Paint.h"
#include "engine/Storage.h"
#include "engine/Crypto.h"
#include "engine/Strings.h"
#include "engine/Theme.h"
#include "localworld/content/NamedLooks.h"
#include "localworld/data/SheetRows.h"
#include "localworld/data/SheetWriter.h"
#include "looks/Scene.h"

using Json = nlohmann::json;

namespace {

Json Read(const std::string& path) {
    const auto file = engine::ReadFile(path);
    return Json::parse(file ? engine::AsText(*file) : "", nullptr, true, true);
}

const std::string& Content() {
    static const std::string folder = engine::ProgramFolder() + "/localworld/data/content";
    return folder;
}

/// Where the sheets name what somebody sees. "{}" is the value in the name of its look.
constexpr struct {
    const char *sheet, *column, *look;
    bool isOneOfAKind;  // else several may show the same
} columns[] = {
    {"EquipList", "UiIcon", "{}", true},
    {"ItemList", "Thumbnail", "{}", false},  // two tickets for the same drink
    {"ItemSetData", "Icon", "{}", false},
    {"SkillUpgradeData", "IconImageName", "{}", false},
    {"PassiveUpgradeData", "IconImageName", "{}", false},
    {"ClanSkillData", "IconImageName", "{}", true},
    {"JobList", "MaleIconId", "{}", true},
    {"JobList", "FemaleIconId", "{}", true},
    {"JobList", "DetailmageId", "{}", true},
    {"MedalList", "Icon", "{}", true},
    {"ChatStampData", "StampFileName", "{}", true},
    {"ChatStampCategory", "StampCategoryIconName", "{}", true},
    {"BannerData", "BannerImage", "{}", true},
    {"GachaNormalSetting", "BannerJA", "{}", false},
    {"GachaNormalViewList", "BackgroundUiImage", "{}", false},
    {"LoginBonusCampaign", "TitleImage", "{}", true},
    {"ShopMenuListPayInCurrency", "Banner", "{}", false},
    {"GoldExchange", "Icon", "{}", true},
    {"PaymentItem", "Icon", "{}", true},
    {"CampaignMasterData", "IconName", "{}", true},
    {"MapList", "QuestImage", "{}", true},
    {"QuestBattleList", "Thumbnail", "{}", true},
    {"QuestBattleList", "BannerThumbnail", "{}", true},
    {"QuestEventBanner", "BannerLabel", "{}", true},
    {"QuestEventBanner", "BannerPanelFrame", "{}", true},
    {"QuestMinimap", "MapImageName", "{}", true},
    {"RaidBattleList", "Thumbnail", "{}", true},
    {"WorldBattleList", "ImageName", "{}", true},
    {"WorldBattleList", "ButtonImageName", "{}", true},
    {"WorldBattleAreaList", "IconName", "{}", true},
    {"WorldViewDialogList", "DialogImage", "{}", true},
    {"TipsList", "TipsImages", "{}", true},
    {"FoodData", "Icon", "{}", false},
    {"DrinkEffectMasterData", "IconImageName", "{}", true},
    {"StAilmentIconMasterData", "Icon", "{}", true},
    {"BuffIconMasterData", "Type", "status_{}", true},
    {"AvatarHairPartsData", "Model", "{}", true},
    {"AvatarEyePartsData", "Model", "{}", true},
    {"enemy/EnemyList", "ModelName", "{}", true},
    {"CollectionEnemyList", "IconName", "{}", true},
    {"GimmickList", "ModelName", "{}", true},
    {"BuildingMasterData", "ModelName", "{}", true},
    {"SummonMonsterMasterData", "ModelId", "Chr_Str_{}", true},
    {"AdvCharacterData", "Model", "{}", true},
    {"EffectRequestMain", "Resource", "{}", false},
    {"QuestMapData", "LevelDesignScene", "Env_ouf_{}", true},
    {"RaidStageData", "LevelDesignScene", "Env_ouf_{}", true},
    {"WorldBattleList", "MapDesignId", "Env_ouf_{}", false}};

/// All that looks*.json name, those of the world and the program's own.
class LooksTest : public testing::Test {
protected:
    LooksTest() {
        for (const std::string& folder : {Content(), engine::ProgramFolder() + "/data/builtin"})
            for (const auto& file : std::filesystem::directory_iterator(folder))
                if (file.path().filename().string().starts_with("looks")) {
                    const Json read = Read(file.path().string());
                    for (const auto& [name, look] : read.items())
                        EXPECT_TRUE(looks.emplace(name, look).second) << name << " looks in two ways";
                }
    }
    std::map<std::string, Json> looks;
};

}  // namespace

TEST_F(LooksTest, EverythingOfTheSampleWorldHasALookOfItsOwn) {
    for (const auto& [sheet, column, pattern, isOneOfAKind] : columns) {
        std::set<std::string> seen, known;
        for (const Json& row : Json(localworld::SheetRows(sheet, Content() + "/../sheets"))) {
            const Json value = row.value(column, Json());
            for (const Json& one : value.is_array() ? value : Json::array({value})) {
                const std::string text = one.is_string() ? one.get<std::string>() : one.is_null() ? "" : one.dump();
                if (text.empty() || !known.insert(text).second) continue;
                std::string name = pattern;
                name.replace(name.find("{}"), 2, text);
                const auto look = looks.find(name);
                if (look == looks.end()) ADD_FAILURE() << sheet << ": nobody knows how " << name << " looks";
                else
                    EXPECT_TRUE(seen.insert(look->second.dump()).second || !isOneOfAKind)
                        << sheet << ": " << name << " looks like another one";
            }
        }
        EXPECT_FALSE(known.empty()) << sheet << " has no " << column;
    }
}

/// They stand side by side in lists.
TEST_F(LooksTest, NoTwoPiecesOfEquipmentShareAPicture) {
    std::set<std::string> seen;
    for (const Json& row : Json(localworld::SheetRows("EquipList", Content() + "/../sheets")))
        for (const char* column : {"UiIcon", "UiImage"})
            EXPECT_TRUE(seen.insert(row.at(column)).second) << row.at(column) << " of " << row.at("Id");
}

/// As the client gets them: with what names stand for in their place. A misspelled one would leave its picture empty.
TEST_F(LooksTest, EachShowsSomething) {
    constexpr int size = 48;
    const localworld::NamedLooks filled(Content());
    for (const auto& [name, look] : looks) {
        // The interface draws its own parts.
        const std::string part = look.is_object() ? look.value("part", "") : look.is_string() ? std::string(look) : "";
        if (engine::Theme::PartOf(part) != engine::Theme::Part::None) continue;
        if (look.is_object() && look.contains("scenes")) {  // a film, of looks that have names
            for (const Json& scene : look.at("scenes"))
                for (const Json& shown : scene.at("looks")) EXPECT_TRUE(looks.contains(shown)) << name << ": " << shown;
            continue;
        }
        const Json sent = filled.Fill(look);
        if (sent.is_array())
            for (const Json& layer : sent)
                EXPECT_EQ(layer, filled.Fill(layer)) << name << ": nobody there knows a name";
        engine::Bitmap picture(size, size);
        engine::MemorySheet sheet(picture.pixels.data(), size, size, size);
        const engine::Paint::Target target(sheet, {0, 0, size, size});
        engine::PictureArea(engine::Rect{0, 0, size, size}).Draw(engine::Look::Of(sent.dump()), {0, 0, size, size});
        EXPECT_EQ(engine::CaughtErrors(), 0) << name;
        engine::ForgetCaughtErrors();
        EXPECT_TRUE(std::ranges::any_of(picture.pixels, [](engine::Pixel pixel) { return pixel != 0; })) << name;
    }
}

/// Those of a font would stand out beside what the game draws itself.
TEST_F(LooksTest, EachPictographIsDrawnByTheSameHand) {
    const std::string sign = "\xF0\x9F", colored = "\xEF\xB8\x8F";
    for (const std::string& folder :
         {Content(), engine::ProgramFolder() + "/data/builtin", engine::ProgramFolder() + "/src"})
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
            if (file.path().extension() != ".json") continue;
            const auto read = engine::ReadFile(file.path().string());
            const std::string text(engine::AsText(*read));
            for (std::size_t at = text.find(sign); at != text.npos; at = text.find(sign, at + 1)) {
                const std::string name = text.substr(at, text.compare(at + 4, 3, colored) == 0 ? 7 : 4);
                EXPECT_TRUE(looks.contains(name))
                    << "looks_icons.json draws no " << name << ", which is in " << file.path();
            }
        }
}

/// One that names no fight would never be seen.
TEST_F(LooksTest, EachHourOfAPlaceIsThatOfAFight) {
    std::set<std::string> fights;
    for (const auto& [kind, sheet] : {std::pair("quest", "QuestBattleList"), std::pair("raid", "RaidBattleList"),
                                      std::pair("world", "WorldBattleList")})
        for (const Json& row : Json(localworld::SheetRows(sheet, Content() + "/../sheets")))
            fights.insert(kind + (" " + row.at("Id").dump()));
    for (const auto& [name, look] : looks) {
        if (!look.is_object() || !look.contains("hours")) continue;
        for (const auto& [fight, hour] : look.at("hours").items()) {
            EXPECT_TRUE(fights.contains(fight)) << name << ": " << fight;
            ::looks::SetOccasion(fight);
            EXPECT_GT(::looks::SceneOf(engine::Look::Of(look.dump())).light.a, 0) << name << ": " << fight;
            EXPECT_EQ(engine::CaughtErrors(), 0) << name << ": " << fight;
            engine::ForgetCaughtErrors();
        }
        ::looks::SetOccasion("");
    }
}
