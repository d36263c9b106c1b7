/*
 * Compares the words the game shows with what players should read: rewards, times, boxes, runes,
 * item sets, greetings, popups, list cells and news counts. Most tests go to the town first and
 * use its tables, then call text helpers directly or set up a widget and read the texts on it.
 * Small lambdas turn each case into a string, and Expect compares the whole list. The server's
 * time and the player's account are shared state, and some tests change them to get the case they
 * need.
 */
#include <set>

#include "app/AppDelegator.h"
#include "framework/TimeBase.h"
#include "gameplay_common/BaseParameter.h"
#include "gameplay_common/EquipmentListItem.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/HomeItemDetailPopup.h"
#include "gameplay_common/ItemCategory.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/ParameterUI.h"
#include "gameplay_common/RewardUtil.h"
#include "home/town/SceneHome.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "tests/support/TownTest.h"
#include "webapi/ClientDatabase.h"

namespace {

using namespace Ostravins;
using Util = OstravinsSystemUtil;

/// What the game says of things, amounts and times, in its own words.
class TextsTest : public TownTest {
protected:
    struct Line {
        std::string said, expected;
    };
    // The strings in a braced list are made from left to right before any is compared. That lets
    // the lists below use one widget again and again, as each text is read before the next call
    // changes it.
    static void Expect(const std::vector<Line>& lines) {
        for (const Line& line : lines) EXPECT_EQ(line.said, line.expected);
    }
};

TEST_F(TextsTest, NameThingsAmountsAndTimes) {
    ASSERT_TRUE(ToTown());
    const TableContainer& tables = *home->TableContainer();
    const auto won = [&](RewardCategory category, std::uint32_t id, std::uint32_t amount) {
        RewardUtil::RewardData data;
        RewardUtil::GetRewardData(tables, id, amount, category, 1, false, false, data);
        return RewardUtil::GetRewardMessage(data);
    };
    using enum RewardCategory;
    // Things are told with their kind, name and count. Money, crystals, EXP and SP have no row to
    // name, so their id is 0 and the amount comes first.
    Expect({{won(Weapon, 11010001, 1), "Weapon: Iron sword x1"},
            {won(Armor, 22010001, 1), "Armour: Traveller's clothes x1"},
            {won(Accessory, 31010001, 1), "Accessory: Ring of strength x1"},
            {won(Material, 20010001, 3), "Material: Iron ore x3"},
            {won(ConsumableItem, 10010001, 2), "Item: Potion x2"},
            {won(Special, 30010001, 1), "Special item: Magic key x1"},
            {won(SkillRune, 60010001, 1), "Skill rune: Rune of strength x1"},
            {won(Gold, 0, 70), "70 zell"},
            {won(FreeCrystal, 0, 5), "5 crystals"},
            {won(Exp, 0, 90), "90 EXP"},
            {won(SkillPoint, 0, 4), "4 SP"}});

    // A type past the last known one gives an empty text, not an error.
    Expect({{GameMessageUtil::GetCampaignTypeMessage(1), "Special enemies"},
            {GameMessageUtil::GetCampaignTypeMessage(5), "More finds"},
            {GameMessageUtil::GetCampaignTypeMessage(6), ""}});

    // Counts back from the server's time, not the machine's, so the result doesn't depend on the
    // day the test runs.
    const auto since = [](std::int64_t seconds) {
        const auto now = Quon::TimeBase::GetUnixTimeFromDateTime(AppDelegator::Instance()->ServerTime());
        return Util::GetDiffTimeTextFromLastLogin(static_cast<std::uint32_t>(now - seconds));
    };
    constexpr std::int64_t minute = 60, hour = 60 * minute, day = 24 * hour;
    // Just the largest unit is told, rounded down: a day less a minute is still 23 hours. Days
    // stop at 999, so 2000 of them read the same.
    Expect({{since(59 * minute), "59 min ago"},
            {since(hour), "1 h ago"},
            {since(day - minute), "23 h ago"},
            {since(day), "1 d ago"},
            {since(2000 * day), "999 d ago"}});
    // The helper takes ticks, so seconds are multiplied up first.
    const auto left = [](std::int64_t seconds) {
        return GameMessageUtil::GetWorldCampaignRestTime(seconds * engine::TicksPerSecond);
    };
    // One second less than a day falls back to hours, and one less than an hour to minutes. The
    // word for days is the same for one as for many.
    Expect({{left(day - 1), "23 h left"},
            {left(day), "1 days left"},
            {left(hour - 1), "59 min left"},
            {left(hour), "1 h left"}});

    BaseParameter resists;
    resists.FireResist = 3, resists.DarkResist = 1;
    // Each resistance that isn't zero is named, joined by a slash; how large it is, here 3 and 1,
    // isn't told.
    Expect({{Util::GetElementDefine(resists), "Fire/Dark resistance"},
            {Util::GetBoxCategoryFullText(BoxCategory::Armor), "Armour box"},
            {Util::GetBoxCategoryFullText(BoxCategory::Accessary), "Accessory box"},
            {Util::GetBoxCategoryFullText(BoxCategory::Item), "Item box"},
            {Util::GetBoxCategoryFullText(BoxCategory::SkillRune), "Skill rune box"},
            {Util::GetMissionTypeText(MissionType::Weekly, ""), "Weekly mission"},
            {Util::GetMissionTypeText(MissionType::Event, "of spring"), "Event mission of spring"},
            {Util::GetMissionTypeText(MissionType::Collaboration, "of friends"), "Collaboration mission of friends"},
            {Util::GetMaterialItemSourceInfo(tables, 20010002), "Goblin archer\nGreen plain\n"}});
    // Reads the rune's row by its id, since the helper wants the row itself.
    const auto fits = [&](std::uint32_t id) {
        Master::SkillRuneList rune;
        tables.GetSkillRune(id, rune);
        return Util::GetSkillRuneUseEquipName(rune);
    };
    Expect({{fits(60010001), "Usable: All weapons"},
            {fits(60010002), "Usable: All armour"},
            {fits(60010004), "Usable: Sword"},
            {Util::GetSkillUseWeaponName(1), "Usable: Sword"},
            {Util::GetSkillUseWeaponName(6), "Usable: Wand"},
            {Util::GetSkillUseWeaponName(7), ""}});

    auto* row = engine::SceneObject::Make("row")->Add<ParameterUI>();
    const auto compared = [&](ParamType type, int value, int other) {
        // The row is used for each comparison in turn, so it is first put back to the same plain
        // values.
        row->SetValue(1, 2, false);
        row->SetupEquipParam(type, value, other);
        const auto* text = row->Object()->Find("param")->Get<engine::Text>();
        // Joins both labels into one string and marks the grey colour with a word, so that one
        // comparison covers text and colour.
        return text->GetText() + (text->color == engine::Grey ? " grey" : "") +
               row->Object()->Find("addParam")->Get<engine::Text>()->GetText();
    };
    // The sign tells whether the value is above or below the other, but the number is the value
    // itself, not the difference: 20 against 30 gives "(-20)". Equal values stand without sign or
    // brackets, and an equal zero is grey.
    Expect({{compared(ParamType::Str, 30, 20), "(+30)"},
            {compared(ParamType::Str, 20, 30), "(-20)"},
            {compared(ParamType::Str, 0, 0), "0 grey"},
            {compared(ParamType::Cri, 30, 20), "(+30<size=18>%</size>)"},
            {compared(ParamType::Grd, 20, 30), "(-20<size=18>%</size>)"},
            {compared(ParamType::Cri, 20, 20), "20%"}});

    // A set without a name of its own is called after the first thing in it.
    const auto set = [&](std::uint32_t id, bool isNamed) {
        Master::ItemSetData row;
        tables.Find(id, row);
        // Clears the ids in this local copy alone; the tables keep the set's own name and
        // description for the next call.
        if (!isNamed) row.NameMsgId = row.DescMsgId = 0;
        return Util::GetItemSetName(tables, row, MsgAttribute::None) + ": " + Util::GetItemSetDesc(tables, row);
    };
    Expect({{set(1, true), "Potion: Five, and each brings back some HP."},
            {set(1, false), "Potion: Heals 300 HP."},
            {set(3, false), "Iron sword: Every member's first. The smith makes them by the dozen."},
            {set(6, false), "High potion: A jelly and a pinch of iron make it strong."},
            {set(7, false), "Rune of vigour: HP +100"}});

    // The greeting varies from call to call, so 50 visits gather the different lines into a set.
    // With three lines to choose from, missing one by chance is very unlikely.
    const auto greetings = [] {
        std::set<std::string> said;
        for (int visit = 0; visit < 50; ++visit) {
            std::uint32_t voice = 0;
            std::string text;
            Util::GetNpcTalkVoice(NpcType::Brand, NpcTalkScene::QuestTop, voice, text);
            said.insert(text);
        }
        return said;
    };
    std::set<std::string> said{"There's always work for the brave.", "Good to see you. What shall it be?"};
    EXPECT_TRUE(Util::IsEventQuestOpen());
    // Has to be gathered before the clock is moved, because the open events add a line of their
    // own.
    const std::set<std::string> whileOpen = greetings();
    // Moves the server's time to the largest value it can take. It comes at the end because the
    // ages of logins above are reckoned from the same clock.
    AppDelegator::Instance()->UpdateAPITime(~0u);  // when all are over
    EXPECT_FALSE(Util::IsEventQuestOpen());
    EXPECT_EQ(greetings(), said);
    said.insert("First a quest, then the feast: look at the events!");
    // While events are open their line joins the two everyday ones and doesn't replace them.
    EXPECT_EQ(whileOpen, said);
}

TEST_F(TextsTest, TellThingsInDetail) {
    isToldAll = false;
    ASSERT_TRUE(ToTown());
    const TableContainer& tables = *home->TableContainer();
    // These counts are what the popup later shows as owned, 12 of the ore and 3 potions.
    Database::ClientDatabase::MyAccount()->SetItems({{.iID = 20010001, .num = 12}, {.iID = 10010001, .num = 3}});
    auto* popup = engine::Resources::Load<engine::Template>("UI/Home/HomeItemDetailPopup")->Make<HomeItemDetailPopup>();
    // Labels are joined by " | ", and a line break inside one is shown as " / ".
    const auto text = [&] { return TextsOf(*popup->Object()); };
    // With true the count comes from the account, so it shows 3 and ignores the 99. With false,
    // below, the 99 passed in is shown as what is in the bag.
    popup->SetItemDetail(10010001, tables, nullptr, ItemCategory::Battle, true, 99);
    EXPECT_EQ(text(), "Potion | Owned:    3 | Heals 300 HP. / Up to 10 can be taken along. | Close");
    popup->SetItemDetail(10010001, tables, nullptr, ItemCategory::Battle, false, 99);
    EXPECT_EQ(text(), "Potion | In the bag:   99 | Heals 300 HP. / Up to 10 can be taken along. | Close");
    // Here too the account's 12 wins over the 1 passed in.
    popup->SetMaterialItem(20010001, tables, nullptr, true, 1);
    EXPECT_EQ(text(), "Iron ore | Owned:   12 | The smith powers up weapons with it. | Close");
    RewardUtil::RewardData reward{.Category = RewardCategory::Armor, .ItemId = 22010001, .Amount = 1};
    reward.Name = "旅人の服";
    reward.Desc = "長い道を歩く人のための、\n軽くて丈夫な服。雨にも強い。";
    popup->SetBattleReward(tables, nullptr, nullptr, reward);
    // The break in the Japanese text is dropped and a new one is set after 15 characters, in the
    // middle of the second line.
    EXPECT_EQ(text(), "旅人の服 | Owned: 1 | 長い道を歩く人のための、軽くて / 丈夫な服。雨にも強い。 | Close");
    reward.Desc = "Light and\nstrong";
    popup->SetBattleReward(tables, nullptr, nullptr, reward);
    // The break in the English text stays where it was written.
    EXPECT_EQ(text(), "旅人の服 | Owned: 1 | Light and / strong | Close");
    const auto rune = [&](std::uint32_t id) {
        popup->SetSkillRune({.srAid = 1, .iID = id}, tables, nullptr, nullptr);
        return text();
    };
    Expect({{rune(60010001), "Rune of strength | STR +10% | Close"},
            {rune(60020001), "Rune of the sword wave | The sword's own wave flies out with 120% power. | Close"}});
}

TEST_F(TextsTest, SayWhyAPieceCantBeTaken) {
    ASSERT_TRUE(ToTown());
    auto* cell = engine::Resources::Load<engine::Template>("UI/Home/HomeEquipListItemObj")->Make<EquipmentListItem>();
    cell->Init(1);
    cell->Object()->SetActive(true);
    // One cell serves all cases, so SetUseData wipes the last mark before the next is set. Without
    // that, an older text could be taken for the new one.
    const auto said = [&](const std::function<void()>& mark) {
        cell->SetUseData(false, "");
        mark();
        return TextsOf(*cell->Object());
    };
    // For the two level caps the last flag chooses between a general text and one that names the
    // maximum. There the number 1 is told as a level, while 5 gives "All at MAX".
    Expect({{said([&] { cell->SetNotSelectIcon(true); }), "Not available"},
            {said([&] { cell->SetAwakeTarget(true); }), "To be awakened"},
            {said([&] { cell->SetNotAwakeIcon(true); }), "Cannot awaken"},
            {said([&] { cell->SetAwakeLevelCap(true); }), "Fully awakened"},
            {said([&] { cell->SetCompositeLevelCap(true, 1, false); }), "At its limit"},
            {said([&] { cell->SetCompositeLevelCap(true, 1, true); }), "Lv.1 MAX"},
            {said([&] { cell->SetCompositeLevelCap(true, 5, true); }), "All at MAX"},
            {said([&] { cell->SetUpgradeLevelCap(true, 1, false); }), "At its limit"},
            {said([&] { cell->SetUpgradeLevelCap(true, 1, true); }), "+1 MAX"},
            {said([&] { cell->SetUpgradeLevelCap(true, 5, true); }), "All at MAX"},
            {said([&] { cell->SetNotSellIcon(1, 0); }), "Cannot be sold"},
            {said([&] { cell->SetNotSellIcon(0, 0); }), ""},
            {said([&] { cell->SetMaterialShortage(true, false); }), "Not enough"},
            {said([&] { cell->SetMaterialShortage(true, true); }), "Not enough"}});
    // Looks at the cell as the last entry of the list left it, so a new case added at the end
    // would change what is checked here.
    EXPECT_FALSE(cell->IsMask()) << "the last can still be pressed";
}

TEST_F(TextsTest, CountWhatIsNewForWholePlaces) {
    using enum OstravinsSystemUtil::NewsCategory;
    std::vector<WebApi::Container::News> news;
    // Nearly each kind of news carries its own id as its number, so a total points back to the
    // kinds that went into it: 21 for Temple is 10 and 11.
    for (std::uint32_t id = 1; id <= 19; ++id) news.push_back({.naID = id, .num = id == 9 ? 97 : id});
    Database::ClientDatabase::MyAccount()->SetNews(news);
    const std::pair<Util::NewsCategory, std::uint32_t> counts[] = {
        {Message, 2},      {Temple, 10 + 11},   {Shop, 13},     {Friend, 99},
        {Battle, 14 + 15}, {AllMision, 3 + 17}, {NewFriend, 8}, {Announce, 19}};
    for (const auto& [category, count] : counts)
        EXPECT_EQ(Util::GetNewBatch(category), count) << static_cast<int>(category);
}

}  // namespace
