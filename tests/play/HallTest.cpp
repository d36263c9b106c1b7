#include <fmt/format.h>

#include <cmath>

#include "app/UserDataContainer.h"
#include "engine/Device.h"
#include "engine/Shown.h"
#include "home/hall/HomeActorPoint.h"
#include "home/hall/HomeFloating.h"
#include "home/hall/HomeTopBackground.h"
#include "home/missions/HomeMissionList.h"
#include "home/myroom/HomeMyRoomTop.h"
#include "home/myroom/storage/HomeMyRoomStorageTop.h"
#include "home/quest/choice/HomeQuestMultiSelect.h"
#include "home/top/HomeBanner.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "home/town/HomeUIHeader.h"
#include "localworld/game/GameServer.h"
#include "localworld/game/Routes.h"
#include "tests/support/Drawing.h"
#include "tests/support/StageWitness.h"
#include "tests/support/TownTest.h"
#include "ui/CommonUI.h"
#include "webapi/ClientDatabase.h"
#include "tests/support/TownWitness.h"
#include "tests/support/Transcript.h"

namespace {

using engine::Driver;

TEST_F(TownTest, OthersAreInTheHallWhileNobodyIsServed) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    TownWitness witness(*home, local.Game());
    for (const char* name : {"Mira", "Tilde", "Old Ned"}) EXPECT_TRUE(Driver::Shows(name)) << name;
    EXPECT_EQ(StateOf("HomeMainUI"),
              "Double EXP | Double zell | Quests | Worlds | News | Presents | 6 | Missions | ! | Friends | 1 | Feats | "
              "Packs | 1 | Clan | Menu | ◀ | ▶ | View");
    EXPECT_EQ(StateOf("header"), "Traveller | Lv.1 | Next 100 EXP | Profile | 20 | 5,000 | + | 100 | +");
    EXPECT_EQ(StateOf("footer"), "Hall | My room | Smith | Temple | Draw | Shop");
    std::string names;
    for (const auto* plate : home->MainUiRoot()->AllInChildren<HomeFloating>()) {
        const engine::SceneObject& name = *plate->Object()->Find("nameText");
        names += fmt::format("{} {:.0f} {:.0f}, ", TextsOf(name), name.Position().x, name.Position().y);
    }
    EXPECT_EQ(names, "Old Ned 457 716, Bors 715 716, Mira 336 717, Tilde 232 718, Quill 573 718, ")
        << "above each other where they would cover each other";
    EXPECT_EQ(Driver::Find("Chr_obj_0120", false)->Parent()->Name() + ", " +
                  Driver::Find("Chr_obj_0110", false)->Parent()->Name(),
              "rightHand, leftHand");
    const auto* hall = home->GetUIManager()->GetBackground<HomeTopBackground>();
    const engine::Vec3 before = hall->ModelCamera()->Object()->Position();
    const engine::Quat look = hall->ModelCamera()->Object()->Rotation();
    const auto places = [hall] {
        std::vector<engine::Vec3> all;
        for (std::size_t i = 0; i < 5; ++i) all.push_back(hall->ExtraPoints()[i]->ActorObject()->Position());
        return all;
    };
    const auto then = places();
    StepSeconds(1);
    const auto now = places();
    EXPECT_GT(glm::dot(hall->ExtraPoints()[0]->ActorObject()->Forward(), now[0] - then[0]), 0.1f)
        << "one walks, and looks where he goes";
    EXPECT_TRUE(std::equal(now.begin() + 1, now.end(), then.begin() + 1)) << "the others stay where they are";
    EXPECT_NE(look, hall->ModelCamera()->Object()->Rotation()) << "the camera looks round";
    ASSERT_TRUE(Press("questButton"));
    ASSERT_TRUE(Settle<HomeQuestMultiSelectCtrl>());
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(),
              "shows header/gradation, leftSideObjs0/returnButton title, uiRoot/HomeQuestMultiSelect; hides "
              "floatingRoot/HomeFloating, ltdRoot/ltdEffView, uiRoot/HomeMainUI; slides commonHeader/leftSideObjs0 "
              "rightSideObjs0, header/ltdRoot playerRoot; grows HomeQuestMultiSelect/talkRoot; sounds 2000101");
    EXPECT_FALSE(Driver::Shows("Mira"));
    const engine::Vec3 master = hall->ModelCamera()->WorldToScreen(Driver::Find("Chr_Npc_0020", false)->Position());
    EXPECT_EQ(fmt::format("{:.0f} {:.0f} {:.1f}", master.x, master.y, master.z), "360 455 3.6")
        << "the camera went to the master";
    StageWitness stage(*home);
    Driver::Back();
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(),
              "shows floatingRoot/HomeFloating, ltdRoot/ltdEffView, uiRoot/HomeMainUI; hides header/gradation, "
              "leftSideObjs0/returnButton title, uiRoot/HomeQuestMultiSelect; slides HomeMainUI/rightSideObj0, "
              "commonHeader/leftSideObjs0 rightSideObjs0, header/ltdRoot playerRoot");
    EXPECT_TRUE(Until([&] { return glm::distance(before, hall->ModelCamera()->Object()->Position()) < 0.01f; }));
    EXPECT_TRUE(Driver::Shows("Mira"));
    EXPECT_TRUE(hall->ExtraPoints()[0]->ActorObject()->IsActive());
    EXPECT_EQ(stage.Tell(), "Skeleton Stand; shows Skeleton, Skeleton, Skeleton, Skeleton, Skeleton");
}

TEST_F(TownTest, TheHeaderTellsHowFarHeIsAndWhatHeCanPay) {
    struct Case {
        std::uint32_t level, experience, beyond;
        const char* job;
    };
    for (const Case& far : {Case{19, 18050, 0, "Lv.19 | Next 950 EXP"}, {20, 21000, 1, "Lv.20 | MAX"}}) {
        ASSERT_TRUE(ToTownWith([&far](localworld::Account& player) {
            player.PresentJob()->jLV = far.level;
            player.PresentJob()->jExp = far.experience;
            player.golds = {.goldF = 999'999'999 + far.beyond};
            player.gems = {.gemF = 999'999 + far.beyond};
            player.user.sOrb = 999'999 + far.beyond;
        }));
        ASSERT_TRUE(CloseNotices());
        EXPECT_EQ(StateOf("header"),
                  fmt::format("Traveller | {} | Profile | 999,999 | 999,999,999 | + | 999,999 | +", far.job));
    }
}

TEST_F(TownTest, ThePlayerSeesHisFaceAlsoIfItWasHiddenAsItLoaded) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    Drawing screen;
    const auto middle = [&] {
        screen.Draw();
        return screen.At(Driver::Find("jobFaceImage/face")->Position());
    };
    const engine::Pixel shadow = middle();
    CommonUI::Instance()->Header()->SetPlayerInfoActive(false);
    Step();
    CommonUI::Instance()->Header()->SetPlayerInfoActive(true);
    EXPECT_TRUE(Until([&] { return middle() != shadow; }, 3));
}

TEST_F(TownTest, AGuestTellsOfHimselfWhereverHeIsTapped) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    TownWitness witness(*home, local.Game());
    ASSERT_TRUE(Press("HomeFloatingButton/button"));
    ASSERT_TRUE(Until([] { return Driver::Shows("ProfileUI/userName"); }));
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(), "shows CommonUI/cmnProfileUI; grows cmnProfileUI/profileUIRoot; fades ProfileUI/indexer");
}

TEST_F(TownTest, AScreenCanBeAskedForWhileItIsLeft) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    for (const double after : {-0.1, -0.05, 0.05, 0.2, 0.4, 0.6}) {
        home->ToMissionList();
        ASSERT_TRUE(Settle<HomeMissionListCtrl>());
        if (after > 0) Driver::Back();
        else home->ToFirend();
        StepSeconds(std::abs(after));
        home->ToMissionList();
        ASSERT_TRUE(Settle<HomeMissionListCtrl>()) << after;
        StepSeconds(1);
        EXPECT_TRUE(Driver::Shows("dailyTab")) << after;
        Driver::Back();
        ASSERT_TRUE(Settle<HomeGuildTopCtrl>()) << after;
        StepSeconds(1);
        EXPECT_TRUE(Driver::Shows("worldButton") && !Driver::Shows("dailyTab")) << after;
    }
}

TEST_F(TownTest, ThePlaceAskedForLastIsWhereThePlayerGoes) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    KeepLedger("hall");
    home->ToMyRoom();
    StepSeconds(0.1);
    constexpr std::uint32_t gift = 1, text = 1;
    Change([](localworld::Account& player) { player.Send(gift, localworld::Now(), text, text); });
    home->ToHomeMain(true);
    StepSeconds(3);
    EXPECT_TRUE(Settle<HomeGuildTopCtrl>());
    EXPECT_TRUE(Driver::Shows("worldButton"));
    EXPECT_EQ(StateOf("campaignInfo"), "Double EXP | Double zell");
    EXPECT_EQ(StateOf("presentboxButton"), "Presents | 7") << "one has come meanwhile";
    local.Game().TakeCalls();
    const auto* hall = home->GetUIManager()->GetBackground<HomeTopBackground>();
    StageWitness guests(*home);
    std::string ways;
    for (int i = 0; i < 7; ++i) {
        StepSeconds(10);
        const engine::Vec3 look = hall->ModelCamera()->Object()->Forward(),
                           guest = hall->ExtraPoints()[0]->ActorObject()->Position();
        ways += fmt::format("{:.1f} {:.1f} at {:.0f} {:.0f}, ", look.x, look.z, guest.x, guest.z);
    }
    EXPECT_EQ(
        ways,
        "0.1 1.0 at -0 3, -0.1 1.0 at 1 2, 0.0 1.0 at 2 2, 0.1 1.0 at 1 2, -0.1 1.0 at 1 1, 0.2 1.0 at -0 1, -0.1 "
        "1.0 at -0 1, ")
        << "where the camera looks, and where the guest walks";
    EXPECT_EQ(guests.Tell(),
              "Skeleton Action1, Idle, Action2, Idle, Action1, Action2, Idle, Idle, Action1, Idle, Action2, Idle, "
              "Stand, Action1, Idle, Action2, Idle, Action1, Idle, Action2, Idle, Action1, Idle, Action2, Idle, "
              "Action1, Idle, Action2, Idle, Stand, Action1, Action2, Idle, Idle")
        << "one stands for a while where his way ends, others drink";
    EXPECT_EQ(std::ranges::count(local.Game().TakeCalls(), "home/routine"), 1) << "each minute he says that he is here";
}

TEST_F(TownTest, QuestsWaitUntilTheBoxesHaveRoom) {
    using Ostravins::WebApi::Container::UserInfo;
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    Record("full_boxes");
    auto* account = Ostravins::Database::ClientDatabase::MyAccount();
    UserInfo boxes;
    account->GetUserInfo(boxes);
    boxes.maxC1 = 6, boxes.maxC2 = 2, boxes.maxC3 = 1, boxes.maxC4 = 6, boxes.maxC6 = 6;  // full and no fuller
    for (const auto& [box, name] :
         {std::pair(&UserInfo::maxC1, "Weapon box"),
          {&UserInfo::maxC2, "Armour box"},
          {&UserInfo::maxC3, "Accessory box"},
          {&UserInfo::maxC4, "Item box"},
          {&UserInfo::maxC6, "Skill rune box"}}) {
        UserInfo fuller = boxes;
        --(fuller.*box);
        account->SetUserInfo(fuller);
        ASSERT_TRUE(PressAndWait("questButton"));
        EXPECT_TRUE(home->GetUIManager()->IsCurCtrlType<HomeGuildTopCtrl>());
        EXPECT_EQ(
            StateOf("HomeDialog"),
            fmt::format(
                "{} is full | You have 1 too many. / Sell some, or extend the box. | Extend | Sell | Close", name));
        ASSERT_TRUE(PressAndWait("Extend"));
        EXPECT_TRUE(StateOf("BoxExtensionWindow").starts_with(fmt::format("Extend {} |", name)));
        Driver::Back();
        StepSeconds(0.5);
    }
    ASSERT_TRUE(Press("worldButton"));
    StepSeconds(0.5);
    EXPECT_TRUE(Driver::Shows("Skill rune box is full"));
    ASSERT_TRUE(Press("Sell"));
    EXPECT_TRUE(Settle<HomeMyRoomStorageTopCtrl>());
    home->ToHomeMain(true);
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    account->SetUserInfo(boxes);
    ASSERT_TRUE(Press("questButton"));
    EXPECT_TRUE(Until([] { return Screen() == "HomeQuestMultiSelect"; })) << "each holds what it can";
}

TEST_F(TownTest, NewsOpenTheirPageAndTheBackKeyLeadsBackToTheList) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    TownWitness witness(*home, local.Game());
    ASSERT_TRUE(Press("newsButton"));
    StepSeconds(0.5);
    Transcript transcript("news");
    transcript.Note("News");
    EXPECT_EQ(witness.Tell(),
              "shows dialogRoot/HomeAnnounce; hides header/playerRoot, ltdRoot/ltdEffView; grows HomeAnnounce/bg");
    EXPECT_EQ(StateOf("Content"),
              "Maintenance | 2021/5/3 | 00:00 | Doors of the temple | Event | 2021/1/7 | 06:13 | News | 2020/9/13 | "
              "12:26 | Welcome to the town | Event | 2020/11/10 | 09:20");
    ASSERT_TRUE(Press("Welcome to the town"));
    StepSeconds(1);
    EXPECT_EQ(witness.Tell(), "shows bg/returnButton; hides bg/scroll");
    transcript.Note("One of them");
    EXPECT_EQ(transcript.Changes(), "");
    ASSERT_EQ(engine::WebView::All().size(), 1u);
    EXPECT_NE(engine::WebView::All()[0]->url.find("/pages/news/welcome.html"), std::string::npos);
    Driver::Back();
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(), "shows bg/scroll; hides bg/returnButton");
    EXPECT_TRUE(engine::WebView::All().empty());
    EXPECT_TRUE(Driver::Shows("Welcome to the town"));
    Driver::Back();
    EXPECT_TRUE(Until([] { return !Driver::Shows("Welcome to the town"); }));
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(), "shows header/playerRoot, ltdRoot/ltdEffView; hides dialogRoot/HomeAnnounce");
    std::string marks;
    for (std::uint32_t kind = 0; kind < 20; ++kind) {
        Ostravins::Database::ClientDatabase::MyAccount()->SetNews({{.naID = kind, .num = 2}});
        Step(2);
        for (const std::string& line : Transcript::Lines())
            if (line.find("adge/") != line.npos && line.find("pack") == line.npos)
                marks += std::to_string(kind) + line + ", ";
    }
    EXPECT_EQ(marks,
              R"(2  presentBadge/presentBatch "2", 3  missionBadge/missionBatch "!", 7  badge/batch "2", )"
              R"(8  friendBadge/friendBatch "2", 9  friendBadge/friendBatch "2", 10  badge/templeBatch "!", )"
              R"(11  badge/templeBatch "!", 17  missionBadge/missionBatch "!", 19  announsBadge/announsBatch "!", )")
        << "each kind of news has its mark";
    ASSERT_TRUE(PressAndWait("newsButton"));
    EXPECT_EQ(StateOf("Content"),
              "Maintenance | 2021/5/3 | 00:00 | Doors of the temple | Event | 2021/1/7 | 06:13 | News | 2020/9/13 | "
              "12:26 | Welcome to the town | Event | 2020/11/10 | 09:20");
}

TEST_F(TownTest, EachKindOfNewsHasItsMark) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    std::string marks;
    for (std::uint32_t kind = 1; kind <= 20; ++kind) {
        Ostravins::Database::ClientDatabase::MyAccount()->SetNews({{.naID = kind, .num = 3}});
        StepSeconds(0.1);
        for (const engine::Shown& item : engine::WhatShows())
            if (const std::string& name = item.object->Name(); name.ends_with("atch") && name != "packBatch")
                marks += fmt::format("{} {} {}, ", kind, name, StateOf(item.object->Path()));
    }
    EXPECT_EQ(marks,
              "2 presentBatch 3, 3 missionBatch !, 7 batch 3, 8 friendBatch 3, 9 friendBatch 3, 10 templeBatch !, 11 "
              "templeBatch !, 17 missionBatch !, 19 announsBatch !, ");
}

TEST_F(TownTest, ANoticeIsNewUntilItIsRead) {
    ASSERT_TRUE(ToTown());
    const auto marks = [] {
        return std::ranges::count_if(
            engine::WhatShows(), [](const engine::Shown& item) { return item.object->Name() == "newAnim"; });
    };
    ASSERT_TRUE(Until([this] {
        StepSeconds(0.5);
        return Driver::Shows("HomeAnnounce") || (Driver::Back(), false);
    }));
    StepSeconds(0.5);
    EXPECT_EQ(marks(), 4);
    ASSERT_TRUE(PressAndWait("Welcome to the town"));
    Driver::Back();
    StepSeconds(0.5);
    EXPECT_EQ(marks(), 3);
    constexpr int anyError = 21001;
    for (const char* call : {"home/clearannouncenews", "home/check"}) local.Game().RefuseOnce(call, anyError);
    ASSERT_TRUE(CloseNotices());
    ASSERT_TRUE(Press("toMyRoom"));
    ASSERT_TRUE(Settle<HomeMyRoomTopCtrl>());
    ASSERT_TRUE(Press("toAdventure"));
    ASSERT_TRUE(ReadNotice("Something went wrong."));
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    ASSERT_TRUE(PressAndWait("newsButton"));
    EXPECT_EQ(marks(), 3) << "the game knows it though the server does not";
    ASSERT_TRUE(CloseNotices());
    ASSERT_TRUE(PressAndWait("newsButton"));
    EXPECT_EQ(marks(), 3) << "he may look at them once more";
}

TEST_F(TownTest, AWorldThatHasOpenedIsCelebrated) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    KeepLedger("open_world");
    ASSERT_TRUE(Press("toMyRoom"));
    ASSERT_TRUE(Settle<HomeMyRoomTopCtrl>());
    UserDataContainer::Instance()->SetReleaseWorldId(4);
    ASSERT_TRUE(Press("toAdventure"));
    ASSERT_TRUE(Until([] { return Driver::Shows("ReleaseEffectUI"); }));
    StepSeconds(1);
    EXPECT_EQ(StateOf("ReleaseEffectUI") + "; " + PicturesOf("ReleaseEffectUI"),
              "A new world is open! | Lowland: Sunken road | Tap to go on; World, world_4");
    ASSERT_TRUE(Until([] { return Driver::Press("ReleaseEffectUI/tapButton"); }));
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    EXPECT_TRUE(Until([] { return Driver::Shows("Quit the game?") || (Driver::Back(), false); }))
        << "the hall goes on as always";
    EXPECT_EQ(UserDataContainer::Instance()->ReleaseWorldId(), 0u) << "once";
}

TEST_F(TownTest, TheHallGoesOnWhenNobodyHearsThatAWorldWasCelebrated) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    ASSERT_TRUE(Press("toMyRoom"));
    ASSERT_TRUE(Settle<HomeMyRoomTopCtrl>());
    UserDataContainer::Instance()->SetReleaseWorldId(4);
    constexpr int notNow = 21001;
    local.Game().RefuseOnce("home/clearfirstview", notNow);
    ASSERT_TRUE(Press("toAdventure"));
    ASSERT_TRUE(Until([] { return Driver::Press("ReleaseEffectUI/tapButton"); }));
    ASSERT_TRUE(Until([] { return !Driver::Shows("ReleaseEffectUI"); }));
    EXPECT_TRUE(Until([] { return Driver::Shows("Quit the game?") || (Driver::Back(), false); }));
}

TEST_F(TownTest, NothingIsLeftWhileTheServerIsAsked) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    KeepLedger("missions");
    home->ToMissionList();
    ASSERT_TRUE(Settle<HomeMissionListCtrl>());
    local.Game().SetDay(localworld::GameServer::Day::Slow);
    ASSERT_TRUE(Press("Change equipment"));
    StepSeconds(0.3);
    Driver::Back();
    StepSeconds(0.5);
    EXPECT_TRUE(Driver::Shows("HomeMissionList/detailPopup"));
    local.Game().SetDay(localworld::GameServer::Day::Good);
    EXPECT_TRUE(Until([] { return Driver::Shows("getIcon"); }));
}

TEST_F(TownTest, EachBannerLeadsWhereItSays) {
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) {
        for (const std::uint32_t quest : {10100, 10200}) player.Did(localworld::Deed::QuestWon, quest, 1);
        localworld::Append(player.stories, {.evID = 201, .steps = 1});  // told after the second of them
    }));
    ASSERT_TRUE(CloseNotices());
    std::string packs;
    TownWitness witness(*home, local.Game());
    Transcript transcript("banners", "courses");
    const auto follow = [&](std::string_view place) {
        std::string ways;
        for (std::size_t i = 0, count = 1; i < count; ++i) {
            const auto isThere = [&] { return Driver::Press(place) || (Driver::Back(), StepSeconds(0.6), false); };
            if (!Until(isThere) || !Until([this] { return home->GetUIManager()->IsIdleState(); }))
                return ways + "stuck";
            StepSeconds(0.3);
            auto* banners = Driver::Find("HomeBanner")->Get<HomeBanner>();
            count = banners->Banners().size();
            banners->SelectCall(static_cast<int>(i), false);
            StepSeconds(0.3);
            witness.Tell();
            if (!Press("bannerScroll/cellBase")) return ways + "no banner";
            StepSeconds(1);
            if (!Until([this] { return home->GetUIManager()->IsIdleState(); })) return ways + "stuck";
            StepSeconds(0.6);
            std::vector<std::string> told{witness.Tell()};
            if (Screen() == "HomeQuestChapterSelect") told.push_back(StateOf("HomeQuestChapterSelect"));
            for (const auto& page : engine::WebView::All()) {
                told.push_back("opens " + page->url.substr(0, page->url.find('?')).substr(page->url.find("/pages")));
                EXPECT_LT(page->margins.x + page->margins.z, engine::Screen::Width() / 4) << "it can't be read";
            }
            transcript.Write(std::to_string(banners->Banners()[i].baID) + ", " + Screen(), told);
            ways += std::to_string(banners->Banners()[i].baID) + " " + Screen() + ", ";
            if (const auto texts = StateOf("PackRoot"); Driver::Shows("PackRoot")) {
                if (packs.find(texts) == packs.npos) packs += texts + "; ";
                Driver::Back();
                StepSeconds(0.6);
            }
        }
        return ways;
    };
    EXPECT_EQ(follow("toAdventure"),
              "10 HomeShopTop, 16 HomeShopTop, 9 HomeGachaDetail, 8 HomeTemple, 7 HomeBlacksmith, 6 HomeMyRoomTop, 5 "
              "HomeWorldSelectUI, 3 HomeQuestChapterSelect, 2 HomeMainUI, 1 HomeMainUI, 4 HomeQuestChapterSelect, ");
    EXPECT_EQ(follow("toFriend"),
              "15 HomeShopItem, 14 HomeShopItem, 13 HomeShopItem, 12 HomeShopCrystal, 11 HomeShopCrystal, 10 "
              "HomeShopTop, 16 HomeShopTop, ");
    EXPECT_EQ(packs,
              "What is in it | Crystal x50 | High potion x10 | Heals 800 HP. | Draw ticket x1 | For one draw. | Legal "
              "notice | Terms of service | Details | ¥480 | Close; What is in it | Until 06/22 0:00 | Day 1 | Crystal "
              "x10 | Day 2 | Potion x5 | Heals 300 HP. | Day 3 | Crystal x10 | Day 4 | Iron ore x10 | The smith powers "
              "up weapons with it. | "
              "Day 5 | Crystal x10 | Details | Close; ");
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(TownTest, TheFreeViewEndsWithTheHall) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    TownWitness witness(*home, local.Game());
    for (const bool byKey : {true, false}) {
        ASSERT_TRUE(PressAndWait("charaTapModeTriggerButton"));
        EXPECT_EQ(
            witness.Tell(), "hides bannerRoot/HomeBanner; slides HomeMainUI/rightSideObj0, header/ltdRoot playerRoot");
        EXPECT_EQ(StateOf("mainUiRoot/charaTapModeTriggerButton"), "View");
        EXPECT_FALSE(Driver::Shows("questButton") || Driver::Shows("HomeBanner") || Driver::Shows("toMyProfile"));
        if (byKey) Driver::Back(), StepSeconds(0.6);
        else ASSERT_TRUE(PressAndWait("charaTapModeTriggerButton"));
        EXPECT_TRUE(Driver::Shows("questButton") && Driver::Shows("HomeBanner") && Driver::Shows("toMyProfile"));
        EXPECT_EQ(
            witness.Tell(), "shows bannerRoot/HomeBanner; slides HomeMainUI/rightSideObj0, header/ltdRoot playerRoot");
    }
    ASSERT_TRUE(PressAndWait("charaTapModeTriggerButton"));
    home->ToMissionList();  // called away
    ASSERT_TRUE(Settle<HomeMissionListCtrl>());
    StepSeconds(0.5);
    Driver::Back();
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    StepSeconds(0.5);
    EXPECT_FALSE(Driver::Shows("questButton")) << "he goes on looking";
    ASSERT_TRUE(Press("toMyRoom"));
    ASSERT_TRUE(Settle<HomeMyRoomTopCtrl>());
    EXPECT_FALSE(Driver::Shows("charaTapModeTriggerButton"));
    Driver::Back();
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    EXPECT_TRUE(Driver::Shows("questButton"));
}

}  // namespace
