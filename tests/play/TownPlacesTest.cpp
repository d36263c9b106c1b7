#include <set>

#include "app/AppDelegator.h"
#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/ItemCategory.h"
#include "home/blacksmith/forge/HomeBlacksmithUI.h"
#include "home/missions/HomePresentBox.h"
#include "home/hall/TownNpc.h"
#include "home/myroom/HomeMyRoomEquip.h"
#include "home/myroom/HomeMyRoomTop.h"
#include "home/myroom/collection/HomeCollectionTop.h"
#include "home/myroom/palette/HomePaletteEditCtrl.h"
#include "home/myroom/storage/HomeMyRoomStorageTop.h"
#include "home/shop/HomeShopTop.h"
#include "home/shop/store/HomeShopCrystal.h"
#include "home/temple/job/HomeTempleUI.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "home/town/HomeUIFooter.h"
#include "home/town/ScreenModes.h"
#include "home/world/HomeWorldLobbyUI.h"
#include "localworld/game/Account.h"
#include "tests/support/TownTest.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIHeader.h"
#include "ui/OpenWindow.h"
#include "ui/UISafeAreaManager.h"

namespace {

using engine::Driver;
using Place = HomeUIManager::GroupType;

TEST_F(TownTest, TheFooterLeadsThroughThePlacesAndBack) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    Record("places");
    std::string people;
    const auto meet = [&] {
        for (const engine::SceneObject* root : world.AllRoots())
            for (const auto* one : root->AllInChildren<TownNpc>()) people += one->Object()->Name() + ", ";
        people += "; ";
    };
    meet();
    ASSERT_TRUE(Press("toMyRoom"));
    ASSERT_TRUE(Settle<HomeMyRoomTopCtrl>());
    EXPECT_TRUE(home->GetUIManager()->IsCurGroupType(Place::MyRoom));
    meet();
    ASSERT_TRUE(Press("toBlacksmith"));
    ASSERT_TRUE(Settle<HomeBlackSmithTopCtrl>());
    meet();
    ASSERT_TRUE(Press("toTemple"));
    ASSERT_TRUE(Settle<HomeTempleTopCtrl>());
    meet();
    ASSERT_TRUE(Press("toGacha"));
    ASSERT_TRUE(Until([this] {
        return home->GetUIManager()->IsCurGroupType(Place::Gacha) && home->GetUIManager()->IsIdleState();
    }));
    meet();
    ASSERT_TRUE(Press("toFriend"));
    ASSERT_TRUE(Settle<HomeShopTopCtrl>());
    meet();
    EXPECT_EQ(
        people, "Chr_Npc_0020, Chr_npc_0010, ; ; Chr_npc_0030, Chr_npc_0040, ; Chr_npc_0050, ; ; Chr_Npc_0070, ; ");
    Driver::Back();
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    EXPECT_TRUE(home->GetUIManager()->IsCurGroupType(Place::Guild));
    EXPECT_EQ(world.LoadedScenes().size(), 3u) << "the town, the surroundings and what is set up in them";
    CommonUI::Instance()->Footer()->SetFooterActive(HomeUIFooter::ButtonFlg::Guild);
    EXPECT_FALSE(Driver::Press("toMyRoom")) << "a guide wants him here";
    EXPECT_TRUE(Driver::Press("toAdventure"));
}

/// With this text in their place, all others of the town tell only what is other than there.
TEST_F(TownTest, MostScreensStandInTheSameFrame) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    home->ToCollectionTop();
    ASSERT_TRUE(Settle<HomeCollectionTopCtrl>());
    StepSeconds(0.5);
    std::vector<std::string> frame = Transcript::Paths();
    home->ToMyRoomStorageTop();
    ASSERT_TRUE(Settle<HomeMyRoomStorageTopCtrl>());
    StepSeconds(0.5);
    const std::vector<std::string> there = Transcript::Paths();
    std::erase_if(frame, [&there](const std::string& line) { return std::ranges::count(there, line) == 0; });
    Transcript transcript("frame");
    transcript.Write("Around most screens of the town", frame);
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(TownTest, EachPlaceTellsOfItselfWhereThereIsRoomBelowTheScreen) {
    Start();
    engine::Screen::SetSafeArea({0, 100, 720, 1180});
    AppDelegator::Instance()->SafeAreaManager()->CalculateSafeArea();
    ASSERT_TRUE(PlayTo("Home"));
    home = world.Find<SceneHome>();
    ASSERT_TRUE(CloseNotices());
    std::string told;
    for (const char* place : {"toMyRoom", "toBlacksmith", "toTemple", "toGacha", "toFriend", "toAdventure"}) {
        ASSERT_TRUE(Press(place));
        ASSERT_TRUE(Until([this] { return home->GetUIManager()->IsIdleState(); }));
        StepSeconds(0.5);
        told += TextsOf("ticker") + "; ";
    }
    EXPECT_EQ(told, "My room; Blacksmith; Temple; Draw; Shop; Guild; ");
    const auto place = [] {
        return Driver::Find("ticker")->GetInChildren<engine::Text>()->Object()->AnchoredPosition().x;
    };
    const float stands = place();
    StepSeconds(2);
    EXPECT_EQ(place(), stands) << "long enough to read it";
    StepSeconds(2);
    EXPECT_LT(place(), stands);
    StepSeconds(20);
    EXPECT_TRUE(Until([&] { return place() == stands; }, 20)) << "it comes again";
}

TEST_F(TownTest, TheHeadersButtonsCanBePressedOnlyInTheirPlace) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    const auto* side = CommonUI::Instance()->CommonHeader()->Object()->Find("leftSideObjs0");
    const auto stepSafely = [&](int frames) {
        for (; frames > 0; --frames) {
            Step();
            if (side->AnchoredPosition().x == 0) continue;
            for (const std::string& button : Driver::FreeButtons())
                EXPECT_EQ(button.find("commonHeader"), std::string::npos) << button << " was on its way";
        }
    };
    constexpr const char* footer[] = {"toMyRoom", "toTemple", "toAdventure", "toFriend", "toBlacksmith"};
    for (int tap = 0; tap < 60; ++tap) {  // one after the other, as soon as each can be pressed
        Driver::Press(footer[tap % static_cast<int>(std::size(footer))]);
        stepSafely(1 + tap % 4);
    }
    ASSERT_TRUE(Press("toMyRoom"));
    ASSERT_TRUE(Settle<HomeMyRoomTopCtrl>());
    EXPECT_EQ(side->AnchoredPosition().x, 0);

    home->ToWorldLobby(1, 0);
    ASSERT_TRUE(Settle<HomeWorldLobbyCtrl>());
    ASSERT_TRUE(Press("openBoardButton"));
    ASSERT_TRUE(Settle<HomePaletteEditCtrl>());
    Driver::Back();
    stepSafely(60);
    ASSERT_TRUE(Settle<HomeWorldLobbyCtrl>());
    EXPECT_EQ(side->AnchoredPosition().x, 0);
    home->ToMyRoomEquipFromLobby();
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    Driver::Back();
    stepSafely(60);
    ASSERT_TRUE(Settle<HomeWorldLobbyCtrl>());
}

/// Where his finger was, the presents have "Back" and the missions a key and a row.
TEST_F(TownTest, ASecondTapMeansNothingOnTheScreenThatComes) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    for (const auto& [key, part] : {std::pair("presentboxButton", engine::Vec2(0.25f, 0.5f)),
                                    {"missionButton", {0.02f, 0.5f}},
                                    {"missionButton", {0.5f, 0.95f}}}) {
        std::string once;
        for (const int taps : {1, 2}) {
            const engine::SceneObject* object = Driver::Find(key);
            const engine::Rect box = object->LocalRect();
            const engine::Vec2 place(object->PointToWorld({engine::Vec2(box.x, box.y) + part * box.Size(), 0}));
            for (int tap = 0; tap < taps; ++tap) Driver::TapAt(place), StepSeconds(0.5);
            StepSeconds(1.5);
            const std::string shown = Screen() + ": " + StateOf(Screen());
            if (taps == 1) once = shown;
            EXPECT_EQ(shown, once);
            home->ToHomeMain(true);
            ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
        }
    }
}

TEST_F(TownTest, WhoeverIsWantedElsewhereOnTheWayGoesThere) {
    ASSERT_TRUE(ToTown());
    home->ToMyRoom();
    StepSeconds(0.1);
    home->ToBlacksmith();
    StepSeconds(0.4);
    home->ToShop();
    ASSERT_TRUE(Settle<HomeShopTopCtrl>());
    EXPECT_TRUE(home->GetUIManager()->IsCurGroupType(Place::Shop));
    EXPECT_EQ(world.LoadedScenes().size(), 3u);
}

/// Such as by the answer to a question of the hall.
TEST_F(TownTest, WhoeverIsCalledAwayWhileAListSlidesInGoesThere) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    for (const int frames : {1, 2, 4, 8, 12}) {
        ASSERT_TRUE(Press("presentboxButton"));
        ASSERT_TRUE(Until([this] { return home->GetUIManager()->IsCurCtrlType<HomePresentBoxCtrl>(); }));
        Step(frames);
        home->ToShopCrystal();
        ASSERT_TRUE(Settle<HomeCrystalShopCtrl>()) << frames;
        home->ToHomeMain(true);
        ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    }
}

TEST_F(TownTest, WhoeverIsCalledAwayLeavesNoWindowOpen) {
    using enum Ostravins::StorageMenuType;
    using Ostravins::EquipFuncType, Ostravins::EquipGroup, Ostravins::EquipParts, Ostravins::ItemCategory;
    struct Case {
        void (*go)(SceneHome&);
        std::vector<std::vector<const char*>> windows;  // and the buttons that lead to each
    };
    const Case cases[]{
        {[](SceneHome& town) { town.ToSkillRuneStorage(Detail); },
         {{"chargeButton"}, {"Rune of the edge"}, {"sortButton"}}},
        {[](SceneHome& town) { town.ToSkillRuneStorage(Sell); }, {{"Rune of the edge", "footerSellDecisionButton"}}},
        {[](SceneHome& town) { town.ToMyRoomRuneSelect(EquipParts::RightHand, 0); }, {{"Rune of the edge"}}},
        {[](SceneHome& town) { town.ToItemStorage(ItemCategory::All, Detail); }, {{"chargeButton"}, {"Potion"}}},
        {[](SceneHome& town) { town.ToItemStorage(ItemCategory::All, Sell); }, {{"Potion"}}},
        {[](SceneHome& town) { town.ToMyRoomMixing(); }, {{"0/selectButton"}}},
        {[](SceneHome& town) { town.ToMyRoomStorageEquip(EquipFuncType::Detail, EquipGroup::Weapon); },
         {{"chargeButton"}, {"sortButton"}, {"sellButton", "Content/2", "footerSellDecisionButton"}}},
        {[](SceneHome& town) { town.ToMyRoomSubEquip(); }, {{"recommendButton"}}},
        {[](SceneHome& town) { town.ToBlacksmith(); }, {{"powerupBtn", "Content/0", "infoBtn"}}},
        {[](SceneHome& town) { town.ToTempleSkillSelect(110100, true); }, {{"resetButton"}}},
    };
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) {
        player.askills[0].sLV = 2;     // to be reset
        player.PresentJob()->jLV = 4;  // for sub-equipment
    }));
    ASSERT_TRUE(CloseNotices());
    const auto buttons = [] {
        std::set<std::string> all;
        for (const std::string& button : Driver::FreeButtons())
            if (button.find("HomeFloating") == button.npos) all.insert(button);  // over who goes by
        return all;
    };
    const auto hall = buttons();
    for (const auto& [go, windows] : cases)
        for (const auto& path : windows) {
            go(*home);
            for (const char* button : path) {
                StepSeconds(0.5);
                ASSERT_TRUE(Until([this] { return IsSettled(); }));
                ASSERT_TRUE(PressAndWait(button));
            }
            EXPECT_TRUE(OpenWindow::Uppermost()) << path.back();
            home->ToHomeMain(true);
            ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
            StepSeconds(0.5);
            EXPECT_FALSE(OpenWindow::Uppermost()) << path.back();
            for (const std::string& button : buttons())
                EXPECT_TRUE(hall.contains(button)) << button << " after " << path.back();
        }
}

TEST_F(TownTest, WhatLiesOpenClosesWhenThePlayerIsCalledAway) {
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) {
        player.PresentJob()->jLV = 4;  // for sub-equipment
    }));
    ASSERT_TRUE(CloseNotices());
    struct Case {
        void (*go)(SceneHome&);
        const char* button;
        double seconds = 0;
    };
    for (const auto& [go, button, seconds] :
         {Case{[](SceneHome& town) { town.ToMissionList(); }, "Change equipment"},
          {[](SceneHome& town) { town.ToMyRoomMixing(); }, "0/selectButton"},
          {[](SceneHome& town) { town.ToMyRoomSubEquip(); }, "recommendButton"},
          {[](SceneHome& town) { town.ToPalette(HomePaletteEditCtrl_ViewType::MyRoom, nullptr); }, "itemPanel/slots0",
           1}}) {
        SCOPED_TRACE(button);
        const auto arrive = [&] {
            go(*home);
            StepSeconds(0.5);
            return Until([this] { return IsSettled(); });
        };
        ASSERT_TRUE(arrive());
        ASSERT_TRUE(Until([&] { return Driver::Hold(button, seconds); }));
        StepSeconds(1);
        EXPECT_TRUE(OpenWindow::Uppermost());
        home->ToHomeMain(true);
        ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
        EXPECT_FALSE(OpenWindow::Uppermost());
        ASSERT_TRUE(arrive());
        EXPECT_FALSE(OpenWindow::Uppermost()) << "nor is it there the next time";
    }
}

}  // namespace
