#include "app/AppDelegator.h"
#include "engine/Device.h"
#include "framework/TimeBase.h"
#include "home/quest/HomeQuestDetailCtrl.h"
#include "home/quest/choice/HomeQuestChapter.h"
#include "home/quest/choice/HomeQuestChapterListItem.h"
#include "home/quest/choice/HomeQuestMultiSelect.h"
#include "home/quest/choice/HomeQuestSelect.h"
#include "home/quest/choice/QuestChapter.h"
#include "home/quest/rooms/HomeQuestMultiRoomSelectCtrl.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "localworld/game/GameServer.h"
#include "masterdata/TableContainer.h"
#include "tests/support/TownTest.h"
#include "tests/support/TownWitness.h"
#include "tests/support/Transcript.h"
#include "webapi/ClientDatabase.h"
#include "webapi/SocialRecords.h"

namespace {

using engine::Driver;

TEST_F(TownTest, AQuestsScreenTellsWhatAwaitsThePlayer) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    home->ToQuestDetail(QuestData::CreateQuestData({.qID = 20200}, *home->TableContainer()), false);
    ASSERT_TRUE(Settle<HomeQuestDetailCtrl>());
    EXPECT_EQ(StateOf("HomeQuestDetail"),
              "The deepest gallery | Difficulty | Recommended power | 600 (yours: 221) | Area | Old mine | Target | "
              "Storm wyvern "
              "Lv.7 | Time limit | 15 min | For the first clear | Rune of strength | Ring of life | Description | Even "
              "the goblins keep away from it. | Rewards | 500 | 5 | Back | Go");
    for (const char* text : {"The deepest gallery", "Storm wyvern Lv.7", "15 min", "Ring of life"})
        EXPECT_TRUE(Driver::Shows(text)) << text;
    EXPECT_FALSE(Driver::Shows("bestTime"));
    const auto text = [](const char* name) { return Driver::Find(name)->Get<engine::Text>()->PlainText(); };
    EXPECT_EQ(text("rewardInfo/goldText") + "/" + text("rewardInfo/crystalText"), "500/5");
    EXPECT_EQ(QuestData::CreateQuestData({.qID = 20200, .clears = 1}, *home->TableContainer())->Crystal, 0u)
        << "those come with the first victory";
    ASSERT_TRUE(Press("returnButtonBottom"));
    EXPECT_TRUE(Until([this] { return !home->GetUIManager()->IsCurCtrlType<HomeQuestDetailCtrl>(); }));
    EXPECT_FALSE(Driver::Shows("HomeQuestDetail"));
    const auto now = Quon::TimeBase::GetUnixTimeFromDateTime(AppDelegator::Instance()->ServerTime());
    home->ToQuestDetail(QuestData::CreateQuestData(
                            {.qID = 120100, .tEnd = static_cast<std::uint32_t>(now + 7200)}, *home->TableContainer()),
                        false);
    ASSERT_TRUE(Settle<HomeQuestDetailCtrl>());
    EXPECT_EQ(TextsOf("HomeQuestDetail"),
              "Harvest feast | Difficulty | Recommended power | 100 (yours: 221) | Area | Green plain | Target | King "
              "slime Lv.3 | "
              "Time limit | 15 min | Ends in | 2 h | For the first clear | High potion | x2 | "
              "Description | The slimes have smelled the cake. | Rewards | 250 | 5 | Back | Go");
    constexpr std::int64_t hour = 3600, day = 24 * hour;
    for (const auto& [rest, text] :
         {std::pair(hour - 1, "59 min"), {hour, "1 h"}, {day - 1, "23 h"}, {day, "1 days"}, {-hour, "0 min"}})
        EXPECT_EQ(QuestData::GetRestTime(static_cast<std::uint32_t>(now + rest), true), text);

    ASSERT_TRUE(Press("returnButtonBottom"));
    EXPECT_TRUE(Until([this] { return !home->GetUIManager()->IsCurCtrlType<HomeQuestDetailCtrl>(); }));
    engine::List<Ostravins::WebApi::Container::Equipment> worn{};
    auto* account = Ostravins::Database::ClientDatabase::MyAccount();
    account->GetFittingEquipments(worn);
    auto sword = worn[0];
    sword.eLV = 5;
    account->OverwriteEquipments({sword});
    home->ToQuestDetail(QuestData::CreateQuestData({.qID = 20200}, *home->TableContainer()), false);
    ASSERT_TRUE(Settle<HomeQuestDetailCtrl>());
    EXPECT_FALSE(Driver::Shows("600 (yours: 221)")) << "the smith has been at his sword";
    account->OverwriteEquipments({worn[0]});
}

TEST_F(TownTest, TheQuestCounterLeadsThroughChaptersToAQuestAndBack) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    KeepLedger("quest_counter");
    TownWitness witness(*home, local.Game());
    Transcript transcript("chapters");
    ASSERT_TRUE(Press("questButton"));
    ASSERT_TRUE(Settle<HomeQuestMultiSelectCtrl>());
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(),
              "shows header/gradation, leftSideObjs0/returnButton title, uiRoot/HomeQuestMultiSelect; hides "
              "floatingRoot/HomeFloating, ltdRoot/ltdEffView, uiRoot/HomeMainUI; slides commonHeader/leftSideObjs0 "
              "rightSideObjs0, header/ltdRoot playerRoot; grows HomeQuestMultiSelect/talkRoot; sounds 2000101");
    transcript.Note("The counter");
    ASSERT_TRUE(Press("evQuestButton"));
    ASSERT_TRUE(Settle<HomeQuestChapterCtrl>());
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(),
              "shows title/ostravinsRankInfo titleObj, uiRoot/HomeQuestChapterSelect; hides title/topTitleObj, "
              "uiRoot/HomeQuestMultiSelect; slides commonHeader/leftSideObjs0 rightSideObjs0, scrollList/0; "
              "grows 0/frame, scrollList/0; asks quest/check");
    StepSeconds(0.5);
    transcript.Note("Events");
    EXPECT_EQ(
        StateOf("HomeQuestChapterSelect"),
        "Quests | [Events] | Harvest feast | Difficulty | Recommended power | 100 | Area | Green plain | Target | "
        "King slime | Time limit | 15 min | Details")
        << "the only one is open at once";
    ASSERT_TRUE(Press("HomeQuestChapterSelect/tabs/grToggle"));
    StepSeconds(1.2);  // the only one opens by itself
    EXPECT_EQ(
        witness.Tell(), "shows scrollList/0; hides scrollList/0; slides scrollList/0; grows 0/frame, scrollList/0 1");
    transcript.Note("A chapter");
    const auto* chapter = Driver::Find("HomeQuestChapterSelect")->AllInChildren<HomeQuestChapterListItem>().at(0);
    EXPECT_EQ(chapter->Object()->Get<engine::CanvasGroup>()->alpha, 1) << "only others would be faint";
    EXPECT_EQ(StateOf("scrollList"),
              "Trouble on the plain | Difficulty | Recommended power | 100 | Area | Green plain | Target | King slime "
              "| Time limit | 15 min | The day's hunt | Difficulty | Recommended power | 100 | Area | Green plain | "
              "Target | Old Greyfang | Time limit | 15 min | Ends in | Only today | 20 h");
    ASSERT_TRUE(Press("Trouble on the plain"));
    ASSERT_TRUE(Settle<HomeQuestDetailCtrl>());
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(),
              "shows uiRoot/HomeQuestDetail; hides uiRoot/HomeQuestChapterSelect; slides commonHeader/leftSideObjs0 "
              "rightSideObjs0");
    transcript.Note("A quest");
    Driver::Back();
    ASSERT_TRUE(Settle<HomeQuestChapterCtrl>());
    EXPECT_TRUE(Driver::Shows("Trouble on the plain")) << "the chapter stays open";
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(),
              "shows uiRoot/HomeQuestChapterSelect; hides uiRoot/HomeQuestDetail; slides commonHeader/leftSideObjs0 "
              "rightSideObjs0, scrollList/0");
    Driver::Back();
    ASSERT_TRUE(Settle<HomeQuestMultiSelectCtrl>());
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(),
              "shows title/topTitleObj, uiRoot/HomeQuestMultiSelect; hides title/ostravinsRankInfo titleObj, "
              "uiRoot/HomeQuestChapterSelect; slides commonHeader/leftSideObjs0 rightSideObjs0; grows "
              "HomeQuestMultiSelect/talkRoot; sounds 2000101");
    ASSERT_TRUE(Press("multiButton"));
    ASSERT_TRUE(Settle<HomeQuestMultiRoomSelectCtrl>());
    Driver::Back();
    ASSERT_TRUE(Settle<HomeQuestMultiSelectCtrl>());
    StepSeconds(0.5);
    witness.Tell();
    Driver::Back();
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(),
              "shows floatingRoot/HomeFloating, ltdRoot/ltdEffView, uiRoot/HomeMainUI; hides header/gradation, "
              "leftSideObjs0/returnButton title, uiRoot/HomeQuestMultiSelect; slides HomeMainUI/rightSideObj0, "
              "commonHeader/leftSideObjs0 rightSideObjs0, header/ltdRoot playerRoot");
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(TownTest, TheOnlyChapterIsOpenBelowAnEmergency) {
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) { player.Did(localworld::Deed::QuestWon, 10100); }));
    ASSERT_TRUE(CloseNotices());
    ASSERT_TRUE(Press("questButton"));
    ASSERT_TRUE(Settle<HomeQuestMultiSelectCtrl>());
    ASSERT_TRUE(Press("HomeQuestMultiSelect/questButton"));
    ASSERT_TRUE(Settle<HomeQuestChapterCtrl>());
    StepSeconds(0.5);
    EXPECT_TRUE(Driver::Shows("What the wolves want"));
    ASSERT_TRUE(Press("Emergency!"));
    ASSERT_TRUE(Settle<HomeQuestDetailCtrl>());
    Driver::Back();
    ASSERT_TRUE(Settle<HomeQuestChapterCtrl>());
    StepSeconds(0.5);
    EXPECT_TRUE(Driver::Shows("What the wolves want"));
    Driver::Back();
    EXPECT_TRUE(Settle<HomeQuestMultiSelectCtrl>());
}

TEST_F(TownTest, QuestsTellHowThePlayerFared) {
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) {
        for (const auto& [quest, times] : {std::pair(10100u, 3u), {10200, 1}, {20100, 1}})
            player.Did(localworld::Deed::QuestWon, quest, times);
        player.quests = {{.qID = 10100, .qState = 1, .clears = 3, .bTime = 95},
                         {.qID = 10200, .qState = 1, .clears = 1, .bTime = 245},
                         {.qID = 20100, .qState = 1, .clears = 1, .bTime = 605},
                         {.qID = 120100, .qState = 1, .clears = 1, .bTime = 180}};
        localworld::Append(player.stories, {.evID = 201, .steps = 1});  // told after the second of them
    }));
    ASSERT_TRUE(CloseNotices());
    Transcript transcript("fared_quests");
    home->ToQuestChapterSelect(Ostravins::QuestType::Main, false, false);
    ASSERT_TRUE(Settle<HomeQuestChapterCtrl>());
    StepSeconds(0.5);
    transcript.Note("Chapters");
    for (const char* chapter : {"scrollList/2/bgButton", "scrollList/1/bgButton"}) {
        ASSERT_TRUE(PressAndWait(chapter));
        transcript.Note(chapter);
        if (chapter[11] == '1') break;
        const auto height = [](const char* quest) { return Driver::Find(quest)->Position().y; };
        EXPECT_GT(height("The day's hunt"), height("What the wolves want")) << "what is new leads";
        ASSERT_TRUE(Press("Trouble on the plain"));
        ASSERT_TRUE(Settle<HomeQuestDetailCtrl>());
        StepSeconds(0.5);
        transcript.Note("Won three times");
        Driver::Back();
        ASSERT_TRUE(Settle<HomeQuestChapterCtrl>());
        StepSeconds(0.5);
        ASSERT_TRUE(Press("What the wolves want"));
        ASSERT_TRUE(Settle<HomeQuestDetailCtrl>());
        StepSeconds(0.5);
        EXPECT_FALSE(Driver::Shows("For the first clear") || Driver::Shows("High potion")) << "he has had that";
        Driver::Back();
        ASSERT_TRUE(Settle<HomeQuestChapterCtrl>());
        StepSeconds(0.5);
        Driver::Back();
        StepSeconds(0.8);
    }
    Driver::Back();
    StepSeconds(0.8);
    ASSERT_TRUE(PressAndWait("HomeQuestChapterSelect/tabs/eventToggle"));
    StepSeconds(0.5);
    transcript.Note("Events");
    ASSERT_TRUE(PressAndWait("HomeQuestChapterSelect/tabs/grToggle"));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("emergencyButton"));
    ASSERT_TRUE(Settle<HomeQuestDetailCtrl>());
    StepSeconds(0.5);
    transcript.Note("An emergency");
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(TownTest, AChaptersQuestsCanStandByThemselves) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    auto* list = engine::Build<HomeQuestSelectUI>();
    list->Object()->SetParent(home->MainUiRoot(), false);
    list->Init(home);
    std::uint32_t chosen = 0;
    bool isClosed = false;
    list->ListSetup(*engine::Resources::Load<engine::Template>("UI/Home/HomeQuestStageSelectListItem"),
                    QuestChapter::Sort({{.qID = 10100}, {.qID = 10200}}, *home->TableContainer()).front(),
                    engine::Bind(home, [&](const QuestData::Ptr& quest) { chosen = quest->ID; }));
    list->Open();
    StepSeconds(0.5);
    ASSERT_TRUE(Press("What the wolves want"));
    EXPECT_EQ(chosen, 10200u);
    list->Close(engine::Bind(home, [&] { isClosed = true; }));
    EXPECT_TRUE(Until([&] { return isClosed && !Driver::Shows("What the wolves want"); }));
}

TEST_F(TownTest, WhoLeavesAnOpenChapterByTheFooterFindsAllChaptersAgain) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    const auto toChapters = [this] {
        for (const auto& step : {Press("questButton"), Settle<HomeQuestMultiSelectCtrl>(),
                                 Press("HomeQuestMultiSelect/questButton"), Settle<HomeQuestChapterCtrl>()})
            if (!step) return step;
        return Until([] { return Driver::Shows("Trouble on the plain"); });
    };
    ASSERT_TRUE(toChapters());
    ASSERT_TRUE(Press("Trouble on the plain"));
    ASSERT_TRUE(Settle<HomeQuestDetailCtrl>());
    ASSERT_TRUE(Press("footer/toAdventure"));
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    ASSERT_TRUE(toChapters());
    EXPECT_TRUE(Until([] { return Driver::Shows("Trouble on the plain"); }, 2));
}

TEST_F(TownTest, ABannerOpensItsChapterWhichLeadsToItsNews) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    Record("event_banner");
    TownWitness witness(*home, local.Game());
    home->ToQuestSelectFromBanner(Ostravins::QuestType::Event, 101, false, true);
    ASSERT_TRUE(Settle<HomeQuestChapterCtrl>());
    EXPECT_TRUE(Until([] { return Driver::Shows("Harvest feast"); }));
    StepSeconds(0.6);
    EXPECT_EQ(witness.Tell(),
              "shows header/gradation, leftSideObjs0/returnButton title, uiRoot/HomeQuestChapterSelect; hides "
              "floatingRoot/HomeFloating, ltdRoot/ltdEffView, uiRoot/HomeMainUI; slides commonHeader/leftSideObjs0 "
              "rightSideObjs0, header/ltdRoot playerRoot, scrollList/0; grows 0/frame, scrollList/0; asks quest/check");
    EXPECT_EQ(StateOf("scrollList"),
              "Harvest feast | Difficulty | Recommended power | 100 | Area | Green plain | Target | King slime | Time "
              "limit | 15 min");
    ASSERT_TRUE(Settle<HomeQuestChapterCtrl>());
    ASSERT_TRUE(Press("eventDetailButton"));
    StepSeconds(1);
    EXPECT_EQ(witness.Tell(), "shows systemUiRoot/HomeGachaWebView; grows HomeGachaWebView/bg");
    ASSERT_EQ(engine::WebView::All().size(), 1u);
    EXPECT_NE(engine::WebView::All()[0]->url.find("/pages/news/harvest.html"), std::string::npos);
    Driver::Back();
    EXPECT_TRUE(Until([] { return engine::WebView::All().empty() && !Driver::Shows("HomeGachaWebView"); }));
    StepSeconds(0.3);
    EXPECT_EQ(witness.Tell(), "hides systemUiRoot/HomeGachaWebView");
    Driver::Back();
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
}

TEST_F(TownTest, ABannerOpensItsChapterHoweverFarDownItStands) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    home->ToQuestSelectFromBanner(Ostravins::QuestType::Event, 101, false, true);
    ASSERT_TRUE(Settle<HomeQuestChapterCtrl>());
    std::vector<QuestChapter> events;
    for (std::uint32_t id = 130; id > 100; --id)
        events.push_back(
            {.Id = id, .Quests = {QuestData::CreateQuestData(id == 103 ? 10200 : 10100, *home->TableContainer())}});
    const auto row = [](const char* name) {
        return engine::Resources::Load<engine::Template>(std::string("UI/Home/") + name);
    };
    auto* chapters = engine::World::Get().Find<HomeQuestChapterUI>();
    chapters->SetData({row("HomeQuestChapterListItem"), row("HomeQuestStageSelectListItem")},
                      std::make_shared<const std::vector<QuestChapter>>(events),
                      std::make_shared<QuestChoice>(QuestChoice{.Type = Ostravins::QuestType::Event}));
    chapters->Init(home);
    chapters->OpenChapter(103);
    EXPECT_TRUE(Until([] { return Driver::Shows("What the wolves want"); }));
}

}  // namespace
