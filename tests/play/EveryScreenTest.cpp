/*
 * Walks through the screens of the running game as a player would and checks that they show no
 * faults, that they match recorded transcripts and that a return finds them unchanged. The town
 * tests keep tables of screens, each with a function that sends the SceneHome there and often the
 * buttons to press next, and run them through one loop: go, wait until the UI has come to rest,
 * look, press, look again. Where two looks are compared, they are compared as sorted lines, so the
 * order on screen does not matter. The waits are part of the method, since a screen read while it
 * still moves could differ from run to run.
 */
#include <gmock/gmock.h>

#include <array>
#include <set>
#include <sstream>

#include <fmt/format.h>

#include "app/AppDelegator.h"
#include "app/AssetBundleManager.h"
#include "app/AssetBundleVirtualStorage.h"
#include "app/Config.h"
#include "engine/Camera.h"
#include "engine/Clock.h"
#include "engine/Input.h"
#include "engine/TemplateData.h"
#include "engine/Shown.h"
#include "engine/World.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/ItemCategory.h"
#include "gameplay_common/QuestType.h"
#include "home/missions/HomeMissionList.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "home/town/ScreenModes.h"
#include "localworld/game/Account.h"
#include "localworld/game/GameServer.h"
#include "localworld/game/Routes.h"
#include "tests/support/BattleTest.h"
#include "tests/support/ScreenFaults.h"
#include "tests/support/TownTest.h"
#include "tests/support/Transcript.h"
#include "ui/LimitedScrollItem.h"
#include "ui/LimitedScrollList.h"
#include "ui/OpenWindow.h"
#include "ui/UISafeAreaManager.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;

// `go` is a plain function pointer, so the lambdas in the tables can capture nothing and get the
// town handed in. An empty list of presses means that the screen is only looked at.
struct Look {
    void (*go)(SceneHome&);
    std::vector<const char*> presses;  // one after the other, to the window that is looked at
};

/// What the player reads and can press, but for what people say in passing.
std::multiset<std::string> Lines() {
    // A multiset keeps a line as often as it shows and holds the lines sorted, as OnlyIn needs
    // them.
    std::multiset<std::string> lines;
    std::istringstream all(Driver::Describe());
    for (std::string line; std::getline(all, line);)
        if (line.find("talkText") == line.npos && line.find("HomeFloating") == line.npos) lines.insert(line);
    return lines;
}

// Gives the lines that `some` has more often than `others`: a, a, b against a gives "2, of them
// a". Nothing left over gives an empty string, so the results of both directions can be joined and
// compared with "" at once. set_difference needs sorted input, which multisets supply.
std::string OnlyIn(const std::multiset<std::string>& some, const std::multiset<std::string>& others) {
    std::vector<std::string> lines;
    std::ranges::set_difference(some, others, std::back_inserter(lines));
    return lines.empty() ? "" : std::to_string(lines.size()) + ", of them " + lines.front() + "\n";
}

/// The bundles that are in use, and how often. What people are made of stays.
std::string InUse() {
    using AssetBundles::AssetBundleManager;
    // The count is part of the text, so a bundle that is held once more than before shows up even
    // when the list of names stays the same.
    std::string names;
    for (const std::string& name : AssetBundleManager::GetAllAssetBundleNames())
        if (const auto* file = AssetBundleManager::VirtualStorage()->GetFileDetail(name);
            file->ReferencedCounter() > 0 && name != "avatar00" && name != "playermotion")
            names += name + " " + std::to_string(file->ReferencedCounter()) + ", ";
    return names;
}

/// From where the place behind the screen is seen.
std::string View() {
    const engine::Camera& camera = *engine::Camera::Main();
    const engine::Vec3 at = camera.Object()->Position(), to = camera.Object()->Forward();
    // Rounded to a tenth, and the angle to whole degrees, so that tiny differences between floats
    // rarely reach the transcript.
    return fmt::format("seen from {:.1f} {:.1f} {:.1f} towards {:.1f} {:.1f} {:.1f}, {:.0f} degrees wide", at.x, at.y,
                       at.z, to.x, to.y, to.z, camera.fieldOfView);
}

TEST_F(TownTest, EveryScreenCanBeReadAndPressedWheneverThePlayerComes) {
    KeepLedger("town");
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    EXPECT_EQ(ScreenFaults(), "");
    // The order of this table matters: `titles` lists the headers in the same order, the
    // transcript is written in it, and `before[i]` is matched by position. A new row needs its
    // header at the same place in the expected string.
    const Look looks[] = {
        {[](SceneHome& town) { town.ToMissionList(); }, {"dailyTab", "scrollList/0"}},
        {[](SceneHome& town) { town.ToAchievement(); }, {}},
        {[](SceneHome& town) { town.ToWorldMap(); }, {"dailyMissionButton"}},
        {[](SceneHome& town) { town.ToFirend(); }, {}},
        {[](SceneHome& town) { town.ToFriendSearch(); }, {"copyButton"}},
        {[](SceneHome& town) { town.ToFoodOrder(false); }, {}},
        {[](SceneHome& town) { town.ToQuestMultiSelect(); }, {}},
        {[](SceneHome& town) { town.ToQuestMultiRoomList(); }, {}},
        {[](SceneHome& town) { town.ToSystemMenu(); }, {}},
        {[](SceneHome& town) { town.ToSystemOption(); }, {}},
        {[](SceneHome& town) { town.ToCrystalInfo(); }, {}},
        {[](SceneHome& town) { town.ToLoginBonus(); }, {}},
        {[](SceneHome& town) { town.ToMatching(); }, {"weeklyBonus/detailBtn"}},
        {[](SceneHome& town) { town.ToMyRoom(); }, {"HomeMyRoomSimpleStatus/tapBtn", "activeBtn"}},
        {[](SceneHome& town) { town.ToMyRoomEquip(); }, {"runeSetButton"}},
        {[](SceneHome& town) { town.ToMyRoomSubEquip(); }, {}},
        {[](SceneHome& town) { town.ToMyRoomStorageTop(); }, {"Special items", "Whetstone"}},
        {[](SceneHome& town) { town.ToCollectionTop(); }, {}},
        {[](SceneHome& town) { town.ToMyRoomMixing(); }, {"0/selectButton"}},
        {[](SceneHome& town) { town.ToBlacksmith(); }, {"Level up"}},
        {[](SceneHome& town) { town.ToTemple(); }, {"Skills"}},
        {[](SceneHome& town) { town.ToTempleJobSelect(); }, {"jobList/1/button"}},
        {[](SceneHome& town) { town.ToShop(); }, {"infoButton"}},
        {[](SceneHome& town) { town.ToShopGold(); }, {"0/crystalMenu/button"}},
        {[](SceneHome& town) { town.ToGacha(); }, {"Content/0/button"}},
        {[](SceneHome& town) { town.ToShopItem(Ostravins::ShopType::Zell); }, {"list/0"}},
        {[](SceneHome& town) { town.ToShopCrystalTop(); }, {}},
        {[](SceneHome& town) { town.ToShopCrystal(); }, {}},
        {[](SceneHome& town) { town.ToShopBox(); }, {}},
        {[](SceneHome& town) { town.ToFriendList(Ostravins::FriendDispType::List); }, {}},
        {[](SceneHome& town) { town.ToClan(); }, {}},
        {[](SceneHome& town) { town.ToSystemCredit(); }, {}},
        {[](SceneHome& town) { town.ToSystemCopywriter(); }, {}},
        {[](SceneHome& town) { town.ToWorldSearchPlayer(); }, {"sortButton"}},
        {[](SceneHome& town) { town.ToSkillRuneStorage(Ostravins::StorageMenuType::Detail); }, {"sortButton"}},
        {[](SceneHome& town) {
             town.ToMyRoomStorageEquip(Ostravins::EquipFuncType::Detail, Ostravins::EquipGroup::Armor);
         },
         {"sortButton"}},
        {[](SceneHome& town) { town.ToCollectionSelect(Ostravins::CollectionType::Weapon); }, {}},
    };
    std::vector<std::multiset<std::string>> before;  // what each showed at the first visit
    std::string titles;
    Transcript transcript("town");
    transcript.Note("Hall");
    std::string inUse;
    // The first visit records each screen and the second compares with it, so no press in the
    // table may change what a screen shows for good.
    for (int visit = 0; visit < 2; ++visit) {
        for (std::size_t i = 0; i < std::size(looks); ++i) {
            const Look& look = looks[i];
            look.go(*home);
            // The short step lets the change of screen begin. Asked right after `go`, the manager
            // could still be idle from before and the wait would end too soon.
            StepSeconds(0.2);
            ASSERT_TRUE(Until([this] { return home->GetUIManager()->IsIdleState(); }));
            StepSeconds(0.7);
            SavePicture();
            EXPECT_EQ(ScreenFaults(), "");
            if (visit == 0) {
                titles += StateOf("commonHeader") + "; ";
                transcript.Note(Screen());
                // Over the hall it stops where it has just looked.
                if (!home->GetUIManager()->IsCurCtrlType<HomeMissionListCtrl>())
                    transcript.Write("Behind it", {View()});
            }
            // Gathers the lines of the screen and of whatever each press opens. `merge` takes over
            // repeated lines as well, so the counts add up, and a line that is absent from one of
            // the stages on the second visit still tells.
            std::multiset<std::string> shown = Lines();
            for (const char* press : look.presses) {
                EXPECT_TRUE(Press(press));
                StepSeconds(1);
                SavePicture();
                EXPECT_EQ(ScreenFaults(), "") << press;
                shown.merge(Lines());
                if (visit == 0) transcript.Note(Screen() + ", " + press);
            }
            // One step back for each press returns to the screen itself; the comma keeps both
            // calls in the loop.
            for (std::size_t back = 0; back < look.presses.size(); ++back) Driver::Back(), StepSeconds(0.7);
            // The first visit has nothing to compare with and only fills `before`. The second is
            // compared in both directions, since a line that has come and one that has gone turn
            // up on different sides.
            if (visit == 0) before.push_back(shown);
            else EXPECT_EQ(OnlyIn(shown, before[i]) + OnlyIn(before[i], shown), "") << "nothing has happened meanwhile";
        }
        home->ToHomeMain(true);
        ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
        // The count is taken after the first full round, not before it, so bundles that are loaded
        // once and then kept do not matter. A screen that holds on to one more at each visit does.
        if (visit == 0) inUse = InUse();
        else EXPECT_EQ(InUse(), inUse) << "what a screen takes it gives back";
    }
    EXPECT_EQ(transcript.Changes(), "");
    // One entry for each row of `looks`, closed by a semicolon.
    EXPECT_EQ(
        titles,
        "Missions | Back; Feats | Back; Open world | Back; Friends | Back; Search friends | Back; What would you like? "
        "| Back | Info; Quest counter | Back; Join party | Quests | Filter: Off | Back | (Sort); Menu | "
        "Back; Options | Back; Crystals and zell | Back; Login bonus | Back; Matching bonus | Back | Info; My room; "
        "Equipment | Back; Sub-equipment | Back; Storage | Back; Collection | Back; Mix items | Back; Blacksmith | "
        "Info; Temple | Info; Jobs | Back; Shop | Info; Zell | Back; Draw; Zell shop | Back; Crystal shop | Back; "
        "Crystals | Back; Extend boxes | Back; Friends | Sort: Last login | Filter: Off | Back | Sort; Clan room; "
        "Credits | Back; Credits | Back; Player search | Level | Filter: Off | Back | Sort; Skill runes | "
        "Sort: Kind | Filter: Off | Back | Sort; Armour | Sort: Kind | Filter: Off | Back | Sort; Weapons | Back; ");
}

TEST_F(TownTest, ATabletHasRoomForAllThatIsPressed) {
    // Starts on an empty scene so that the size can be changed before Splash is loaded below.
    Start("Empty");
    engine::Screen::SetSize(960, 1280);  // before the game begins
    world.LoadScene("Splash");
    ASSERT_TRUE(PlayTo("Home"));
    // ToTown is not called here, so the pointer is filled in by hand before the table uses it.
    home = world.Find<SceneHome>();
    ASSERT_TRUE(CloseNotices());
    // The first row goes nowhere and so looks at the hall itself.
    const Look looks[] = {
        {[](SceneHome&) {}, {}},
        {[](SceneHome& town) { town.ToMyRoomEquip(); }, {}},
        {[](SceneHome& town) { town.ToSystemOption(); }, {}},
        {[](SceneHome& town) { town.ToFriendList(Ostravins::FriendDispType::List); }, {"sortButton"}},
        {[](SceneHome& town) { town.ToGacha(); }, {"Content/0/button"}},
        {[](SceneHome& town) { town.ToShopItem(Ostravins::ShopType::Zell); }, {"list/0"}},
        {[](SceneHome& town) { town.ToBlacksmith(); }, {"compositeBtn"}},
    };
    for (const Look& look : looks) {
        look.go(*home);
        StepSeconds(1);
        ASSERT_TRUE(Until([this] { return IsSettled(); }));
        for (const char* press : look.presses) ASSERT_TRUE(Press(press));
        StepSeconds(2);
        EXPECT_EQ(ScreenFaults(), "") << Screen();
        SavePicture();
        // The sort window of the friends is closed before the next row goes elsewhere; the other
        // rows are left as they are.
        if (Driver::Shows("HomeFriendSortFilter")) Driver::Back(), StepSeconds(1);
    }
}

TEST_F(TownTest, WhoHasPlayedForLongFindsAllThatHeHas) {
    ASSERT_TRUE(ToTownWith(PlayForLong));
    ASSERT_TRUE(CloseNotices());
    Transcript transcript("town_later");
    transcript.Note("Hall");
    // ToMyRoomSubEquip stands here twice, so that each of its two buttons is pressed on a visit of
    // its own and not after the other.
    const Look changed[] = {
        {[](SceneHome& town) { town.ToAchievement(); }, {"toggles2"}},
        {[](SceneHome& town) { town.ToWorldMap(); }, {}},
        {[](SceneHome& town) { town.ToMyRoomEquip(); }, {}},
        {[](SceneHome& town) { town.ToMyRoomSubEquip(); }, {"Equip all"}},
        {[](SceneHome& town) { town.ToMyRoomSubEquip(); }, {"recommendButton"}},
        {[](SceneHome& town) { town.ToMyRoomStorageTop(); }, {"Weapons", "6/itemImage"}},
        {[](SceneHome& town) { town.ToCollectionSelect(Ostravins::CollectionType::Weapon); }, {}},
        {[](SceneHome& town) { town.ToTempleJobSelect(); }, {}},
        {[](SceneHome& town) { town.ToTemple(); }, {"Skills"}},
    };
    for (const Look& look : changed) {
        look.go(*home);
        StepSeconds(1.5);
        // True once no announcement shows. While one does, the lambda taps it away and the comma
        // turns the result into false, so the wait goes on and also gets through several in a row.
        ASSERT_TRUE(Until([] {  // the temple tells of a new job
            return !Driver::Shows("ReleaseEffectUI") || (Driver::Press("ReleaseEffectUI/tapButton"), false);
        }));
        ASSERT_TRUE(Until([this] { return home->GetUIManager()->IsIdleState(); }));
        transcript.Note(Screen());
        for (const char* press : look.presses) {
            EXPECT_TRUE(PressAndWait(press));
            StepSeconds(0.5);
            SavePicture();
            EXPECT_EQ(ScreenFaults(), "") << press;
            transcript.Note(Screen() + ", " + press);
        }
    }
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(TownTest, AnEmptyListLeadsToWhereSomethingIsFound) {
    using Ostravins::FriendDispType, Ostravins::ItemCategory, Ostravins::StorageMenuType;
    // Without bonds and items the two lists below have nothing to show.
    ASSERT_TRUE(
        ToTownWith([](localworld::Account& player) { player.bonds = engine::Absent, player.items = engine::Absent; }));
    ASSERT_TRUE(CloseNotices());
    // Where to go, and the name of the screen that helpButton must lead to from there: from no
    // friends to the search, from no items to the shop.
    const std::pair<void (*)(SceneHome&), std::string> lists[] = {
        {[](SceneHome& town) { town.ToFriendList(FriendDispType::List); }, "HomeFriendSearch"},
        {[](SceneHome& town) { town.ToItemStorage(ItemCategory::Special, StorageMenuType::Detail); }, "HomeShopTop"}};
    for (const auto& [go, found] : lists) {
        go(*home);
        ASSERT_TRUE(Until([this] { return home->GetUIManager()->IsIdleState(); }));
        StepSeconds(1);
        ASSERT_TRUE(Press("helpButton"));
        EXPECT_TRUE(Until([&] { return Screen() == found; })) << Screen();
        StepSeconds(1);
    }
}

TEST_F(TownTest, WhatEndsWhileHeIsThereIsNoLongerOffered) {
    using Ostravins::QuestType;
    ASSERT_TRUE(ToTownWith(PlayForLong));
    ASSERT_TRUE(CloseNotices());
    const Look looks[] = {
        {[](SceneHome& town) { town.ToWorldMap(); }, {"dailyMissionButton"}},
        {[](SceneHome& town) { town.ToMissionList(); }, {"dailyTab"}},
        {[](SceneHome& town) { town.ToQuestChapterSelect(QuestType::Main, false, false); }, {"eventToggle"}},
        {[](SceneHome& town) { town.ToGacha(); }, {}},
        {[](SceneHome& town) { town.ToShopCrystal(); }, {}},
        {[](SceneHome& town) { town.ToShopItem(Ostravins::ShopType::Orb); }, {}},
    };
    Transcript transcript("town_when_all_is_over");
    // The clock jumps only now, with the player already in town, so that things run out while he
    // is there and not before he comes. The client is told the time after the jump, not before it.
    engine::Clock::Get().SetWall(engine::ToTicks({.year = 2038, .month = 1, .day = 5}));
    AppDelegator::Instance()->UpdateAPITime(localworld::Now());  // as any answer tells him
    StepSeconds(1);
    transcript.Note("Hall");
    for (const Look& look : looks) {
        look.go(*home);
        StepSeconds(0.2);
        ASSERT_TRUE(Until([this] { return home->GetUIManager()->IsIdleState(); }));
        StepSeconds(1);
        transcript.Note(Screen());
        for (const char* press : look.presses) {
            ASSERT_TRUE(PressAndWait(press));
            StepSeconds(0.5);
            transcript.Note(Screen() + ", " + press);
        }
    }
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(TownTest, EachListIsReadToItsEndAndFoundAgain) {
    using Ostravins::EquipFuncType, Ostravins::EquipGroup, Ostravins::FriendDispType, Ostravins::ShopType,
        Ostravins::StorageMenuType;
    isToldAll = false;  // that things were looked at, the server remembers for the next visit
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) {
        constexpr std::uint32_t welcome = 1, title = 1, word = 1, sword = 11010001, rune = 60010001;
        // Makes 60 swords with eAid 100 to 159, 15 runes with srAid 100 to 114 and 9 messages, so
        // that the lists have rows to scroll through.
        for (std::int64_t i = 0; i < 60; ++i) {
            localworld::Append(player.equipments, {.eAid = 100 + i, .iID = sword, .eLV = 1, .syLV = 1, .coLV = 1});
            if (i < 15) localworld::Append(player.srunes, {.srAid = 100 + i, .iID = rune, .srLV = 1});
            if (i < 9) player.Send(welcome, localworld::Now(), title, word);
        }
    }));
    ASSERT_TRUE(CloseNotices());
    // Done once the player is in town, because his account is looked up by the ViewerID that the
    // client's config holds.
    local.Game().Change([](localworld::Accounts& accounts, localworld::Town& town) {
        constexpr std::uint32_t isFriend = 3, world = 1, room = 77;
        town.worldRooms[room].wID = world;
        localworld::Account& player = *accounts.ById(AppDelegator::Instance()->ConfigInstance()->ViewerID());
        // Each of the 15 becomes both a member of room 77 in world 1 and a bond of the player.
        // Name and score follow `i`, so the rows can be told apart: "Friend 4" has score 4.
        for (std::uint32_t i = 0; i < 15; ++i) {
            localworld::Account& known = accounts.Create(i);
            known.user.uName = fmt::format("Friend {}", i), known.user.score = i;
            known.worlds = {{.wID = world, .wState = localworld::Started, .rNum = room}};
            town.worldRooms[room].members.push_back({known.Id(), i, 1});
            localworld::Append(player.bonds, {.uID = known.Id(), .fState = isFriend});
        }
    });
    // The row with presentboxButton stays in the hall, and its press opens what is looked at.
    const Look lists[] = {
        {[](SceneHome& town) { town.ToMissionList(); }, {}},
        {[](SceneHome&) {}, {"presentboxButton"}},
        {[](SceneHome& town) { town.ToFriendList(FriendDispType::List); }, {}},
        {[](SceneHome& town) { town.ToWorldSearchPlayer(); }, {}},
        {[](SceneHome& town) { town.ToSystemMenu(); }, {}},
        {[](SceneHome& town) { town.ToMyRoomStorageEquip(EquipFuncType::Detail, EquipGroup::Weapon); }, {}},
        {[](SceneHome& town) { town.ToSkillRuneStorage(StorageMenuType::Detail); }, {}},
        {[](SceneHome& town) { town.ToCollectionSelect(Ostravins::CollectionType::Weapon); }, {}},
        {[](SceneHome& town) { town.ToTempleSkillSelect(110100, true); }, {}},
        {[](SceneHome& town) { town.ToShopItem(ShopType::Zell); }, {}},
        {[](SceneHome& town) { town.ToShopGold(); }, {}},
    };
    // The first and the last row that show: "2 Potion | x3 .. 7 Iron ore | x20".
    const auto rows = [this] {
        // Collects the objects that really show, leaving out anything with a height of 1 or less.
        // A row counts below only if its own object is among them, which passes over rows that a
        // list keeps out of view.
        std::set<const engine::SceneObject*> shown;
        for (const engine::Shown& item : engine::WhatShows())
            if (item.Bounds().height > 1) shown.insert(item.object);
        // Keyed by ItemIndex, so the first and last entries are the lowest and highest row that
        // show, whatever order ScrollItems has. If several lists show at once they share this map,
        // and of two rows with the same index the later one stays.
        std::map<int, std::string> seen;
        for (const LimitedScroll* list : home->MainUiRoot()->AllInChildren<LimitedScroll>())
            for (const auto& row : list->ScrollItems())
                if (shown.contains(row->Object()))
                    seen[row->ItemIndex()] = std::to_string(row->ItemIndex()) + " " + TextsOf(*row->Object());
        return seen.empty() ? "none" : seen.begin()->second + " .. " + seen.rbegin()->second;
    };
    Transcript transcript("lists", "courses");
    for (const Look& look : lists) {
        // Lives across both visits: [0] holds the rows on arrival and [1] those after the drags,
        // [2] and [3] the same for the second visit. That is why `seen[2]` is held against
        // `seen[0]` below.
        std::vector<std::string> seen;
        for (int visit = 0; visit < 2; ++visit) {
            look.go(*home);
            for (const char* press : look.presses) ASSERT_TRUE(Press(press));
            StepSeconds(0.2);
            ASSERT_TRUE(Until([this] { return home->GetUIManager()->IsIdleState(); }));
            StepSeconds(1);
            seen.push_back(rows());
            const engine::Vec2 middle = engine::Screen::Area().Size() / 2.0f;
            // Three pulls of 500 from the middle of the screen, each with a second for the list to
            // come to rest.
            for (int i = 0; i < 3; ++i) Driver::Drag(middle, middle + engine::Vec2(0, 500)), StepSeconds(1);
            seen.push_back(rows());
            if (visit == 0) transcript.Write(Screen(), seen);
            else transcript.Write("Again", {seen[2] == seen[0] ? "from the top" : seen[2]});
            // Press fails where there is no sort button, which skips the block for such lists.
            // Where there is one, okButton confirms without another choice, and the transcript
            // records whether the list then starts from the top, although it has just been
            // dragged.
            if (visit == 0 && Driver::Press("sortButton")) {
                StepSeconds(0.6);
                ASSERT_TRUE(PressAndWait("okButton"));
                transcript.Write("Sorted", {rows() == seen[0] ? "from the top" : rows()});
            }
            home->ToHomeMain(true);
            ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
            EXPECT_FALSE(Driver::Shows("Home/commonBg")) << "nothing covers the hall after " << seen[0];
        }
    }
    EXPECT_EQ(transcript.Changes(), "");
}

/// Whatever he has chosen on it: as he left it, or as it is for whoever comes, but never a bit of both.
TEST_F(TownTest, EachScreenIsOfOneMindWhenHeComesBack) {
    using enum Ostravins::StorageMenuType;
    using Ostravins::EquipFuncType, Ostravins::EquipGroup, Ostravins::ItemCategory;
    isToldAll = false;  // that things were looked at, the server remembers for the next visit
    ASSERT_TRUE(ToTownWith(PlayForLong));
    ASSERT_TRUE(CloseNotices());
    void (*const screens[])(SceneHome&){
        [](SceneHome& town) { town.ToMissionList(); },
        [](SceneHome& town) { town.ToAchievement(); },
        [](SceneHome& town) { town.ToWorldMap(); },
        [](SceneHome& town) { town.ToQuestChapterSelect(Ostravins::QuestType::Main, false, false); },
        [](SceneHome& town) { town.ToItemStorage(ItemCategory::All, Detail); },
        [](SceneHome& town) { town.ToItemStorage(ItemCategory::Battle, InPouchSelect, 0, engine::Absent); },
        [](SceneHome& town) { town.ToSkillRuneStorage(Detail); },
        [](SceneHome& town) { town.ToSkillRuneStorage(Sell); },
        [](SceneHome& town) { town.ToMyRoomStorageEquip(EquipFuncType::Detail, EquipGroup::Weapon); },
        [](SceneHome& town) { town.ToMyRoomStorageEquip(EquipFuncType::Sell, EquipGroup::Weapon); },
        [](SceneHome& town) { town.ToMyRoomStorageEquip(EquipFuncType::Composite, EquipGroup::Weapon); },
        [](SceneHome& town) { town.ToMyRoomEquip(); },
        [](SceneHome& town) { town.ToFriendList(Ostravins::FriendDispType::List); },
        [](SceneHome& town) { town.ToWorldSearchPlayer(); },
        [](SceneHome& town) { town.ToQuestMultiRoomList(); },
        [](SceneHome& town) { town.ToTempleSkillSelect(110100, true); },
        [](SceneHome& town) { town.ToTempleJobSelect(); },
        [](SceneHome& town) { town.ToMyRoomSubEquip(); },
        [](SceneHome& town) { town.ToMyRoomMixing(); },
        [](SceneHome& town) { town.ToMatching(); },
        [](SceneHome& town) { town.ToCollectionSelect(Ostravins::CollectionType::Weapon); },
        [](SceneHome& town) { town.ToGacha(); },
        [](SceneHome& town) { town.ToFoodOrder(false); },
        [](SceneHome& town) { town.ToMyRoom(); },
        [](SceneHome& town) { town.ToTemple(); },
        [](SceneHome& town) { town.ToBlacksmith(); },
        [](SceneHome& town) { town.ToShopItem(Ostravins::ShopType::Gem); },
    };
    // Waits until the screen has come to rest and returns its lines sorted, so two looks are equal
    // if they hold the same lines in whatever order. Some callers want only the wait and throw the
    // lines away.
    const auto look = [this] {
        StepSeconds(0.5);
        EXPECT_TRUE(Until([this] { return IsSettled(); }));
        StepSeconds(0.7);
        // What he has seen is no news, and a tab's bright side lies under its dark one.
        constexpr std::array passing{"Batch ", "/CommonNewAnim", "/activeImage"};
        std::multiset<std::string> lines;
        for (const std::string& line : Transcript::Lines())
            if (std::ranges::none_of(passing, [&](const char* part) { return line.find(part) != line.npos; }))
                lines.insert(line);
        return lines;
    };
    // Comes to a screen by the same road each time, with no window left open and by way of the
    // hall, so that the road itself gives two visits no reason to differ.
    const auto come = [&](void (*go)(SceneHome&)) {
        OpenWindow::TakeAwayAll();
        home->ToHomeMain(true);
        (void)look();
        go(*home);
        return look();
    };
    // For each screen, presses one button after another and looks up to three times: right after
    // the press (`left`), after a detour to another screen and back (`found`), and after coming
    // again through the hall (`anew`). Both `found` and `anew` must equal one whole look, either
    // `left` or the earlier `first`; some lines of one with some of the other fail.
    for (const auto go : screens) {
        auto first = come(go);
        const std::string screen = Screen();
        std::set<std::string> kinds;  // of many rows one tells enough
        for (const std::string& button : Driver::FreeButtons()) {
            // A button is described by its path, then a space and its text in quotes. The part
            // before the quote becomes `place`; without a quote, find gives npos and substr keeps
            // the whole.
            std::string place = button.substr(0, button.find(" \"")), kind = place;
            // Buttons that differ only in digits are of one kind: list/0/button and list/12/button
            // both turn into list//button, and just the first is pressed. Toggles keep their
            // digits, so each one is tried as a choice of its own.
            if (!Driver::Find(place)->Get<engine::Toggle>())
                std::erase_if(kind, [](char c) { return std::isdigit(c); });
            if (button.find("| Receive |") != button.npos) continue;  // what was received is gone from the list
            // The order of these conditions matters. A button outside this screen is passed over
            // before its kind is noted, and the press comes last, so it happens only for the first
            // of a kind. A kind whose press fails is noted all the same and not tried again.
            if (place.find(screen) == place.npos || !kinds.insert(kind).second || !Driver::Press(place)) continue;
            const auto left = look();
            if (Screen() == screen && !OpenWindow::Uppermost()) {
                // The press changed nothing that can be seen, so there is nothing to be kept or
                // forgotten.
                if (left == first) continue;
                // The crystals are not in the table above, so this detour leaves whichever screen
                // is being tried.
                home->ToShopCrystal();
                (void)look();
                Driver::Back();
                const auto found = look();
                EXPECT_TRUE(found == left || found == first)
                    << button << "\n"
                    << OnlyIn(found, left) << OnlyIn(left, found);
            }
            // Reached also when the press opened a window or led to another screen, where the
            // detour is left out. `come` copes with both, as it takes windows away and goes
            // through the hall.
            const auto anew = come(go);
            EXPECT_TRUE(anew == left || anew == first)
                << button << ", the next time\n"
                << OnlyIn(anew, first) << OnlyIn(first, anew);
            // The next button is judged against the screen as it is now. With the old `first`, a
            // lasting choice would count against each button after it.
            first = anew;  // some choices are for good
        }
    }
}

TEST_F(BattleTest, ItsScreenAndWindowsCanBeReadAndPressed) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    EXPECT_EQ(ScreenFaults(), "");
    Transcript transcript("battle");
    transcript.Note("Battle");
    // Presses in one row lead on from each other: questOptionBtn is pressed once menuButton has
    // opened its window. The same number of steps back closes them again before the next row.
    const struct {
        std::vector<const char*> presses;
        bool isAlone = true;  // or it lies over some of the others
    } windows[] = {{{"menuButton", "questOptionBtn"}},
                   {{"partyButton"}},
                   {{"bagButton"}},
                   {{"stampButton"}},
                   {{"mapButton"}, false},
                   {{"chatLogButton"}, false}};
    for (const auto& [presses, isAlone] : windows) {
        for (const char* press : presses) {
            // The battle runs on while the press is tried again, so a button that is not free at
            // first still gets its chance before the limit.
            ASSERT_TRUE(PlayUntil([press] { return Driver::Press(press); }, 5)) << press;
            StepSeconds(1);
            // The map and the chat log lie over other parts of the screen, so ScreenFaults is not
            // held against them; the transcript still records both.
            if (isAlone) EXPECT_EQ(ScreenFaults(), "") << press;
            transcript.Note(press);
        }
        for (std::size_t back = 0; back < presses.size(); ++back) Driver::Back(), StepSeconds(1);
    }
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(BattleTest, ItsScreenKeepsClearOfANotch) {
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    // The area is 1180 high. With the 44 that the screen may reach beyond it, battleUI has to come
    // out 1224 high, to within a hundredth.
    engine::Screen::SetSafeArea({0, 0, 720, 1180});
    // Asked for by hand after the change and before the battle is entered, so that the battle's
    // screen is measured with the new area already worked out.
    AppDelegator::Instance()->SafeAreaManager()->CalculateSafeArea();
    ASSERT_TRUE(PlayToBattle());
    // It may reach into the notch as far as a status bar does.
    EXPECT_NEAR(Driver::Find("battleUI")->Size().y, 1180 + 44, 0.01f);
}

/// A name that nobody has is mistyped, and its screen stays undrawn.
TEST(TemplateDataTest, EveryBlockBelongsToATemplateOrAClass) {
    // Needs no running game, hence a plain TEST without a fixture. If it fails, the matcher prints
    // the entries that are left over.
    EXPECT_THAT(engine::StrayTemplateData(), testing::IsEmpty());
}

}  // namespace
