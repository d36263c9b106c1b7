#include "app/AppDelegator.h"
#include "app/Config.h"
#include "engine/Device.h"
#include "engine/Input.h"
#include "engine/Strings.h"
#include "home/info/HomeGameCreditsInfo.h"
#include "home/info/HomeSystemCommonInfo.h"
#include "home/info/HomeSystemCredit.h"
#include "home/info/HomeSystemMatchingBonus.h"
#include "home/options/HomeSystemOption.h"
#include "home/system/HomePlayerInit.h"
#include "home/system/HomeSystemDataTransfer.h"
#include "home/system/HomeSystemMenu.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "home/town/SceneHome.h"
#include "localworld/game/GameServer.h"
#include "social/MatchingBonus.h"
#include "tests/support/TownTest.h"
#include "tests/support/TownWitness.h"
#include "tests/support/Transcript.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;

class SystemMenuTest : public TownTest {
protected:
    testing::AssertionResult ToMenu() {
        if (auto came = ToTown(); !came) return came;
        if (auto closed = CloseNotices(); !closed) return closed;
        if (auto pressed = Press("menuButton"); !pressed) return pressed;
        return Settle<HomeSystemMenuCtrl>();
    }
    /// Opens a page of the menu, and comes back.
    template <class Page>
    testing::AssertionResult Visit(const char* entry, const char* page, std::string& texts) {
        if (auto pressed = Press(entry); !pressed) return pressed;
        if (auto settled = Settle<Page>(); !settled) return settled;
        texts = StateOf(page);
        Driver::Back();
        return Settle<HomeSystemMenuCtrl>();
    }
};

TEST_F(SystemMenuTest, LeadsToItsPagesAndBack) {
    ASSERT_TRUE(ToMenu());
    Transcript transcript("menu");
    StepSeconds(0.5);
    transcript.Note("Menu");
    TownWitness witness(*home, local.Game());
    std::string texts;
    ASSERT_TRUE(Visit<SystemHomeCommonInfoCtrl>("News", "HomeSystemCommonInfo", texts));
    EXPECT_EQ(texts, "From the guild | Events");
    ASSERT_TRUE(Press("News"));
    ASSERT_TRUE(Settle<SystemHomeCommonInfoCtrl>());
    StepSeconds(0.5);
    transcript.Note("News");
    for (const auto& [channel, text] :
         {std::pair("From the guild", "The slimes sit in the meadows again."), {"Events", "Harvest feast"}}) {
        ASSERT_TRUE(PressAndWait(channel));
        EXPECT_TRUE(TextsOf("page").starts_with(std::string(channel) + " | " + text)) << TextsOf("page");
        ASSERT_TRUE(PressAndWait("page/closeButton"));
    }
    Driver::Back();
    ASSERT_TRUE(Settle<HomeSystemMenuCtrl>());
    ASSERT_TRUE(Visit<HomeSystemMatchingBonusCtrl>("Matching bonus", "HomeSystemMatchingBonus", texts));
    EXPECT_EQ(
        texts,
        "Daily | Points now | 0/100pt | Next reward | 10pt to go | Details | x5 | 10pt | x10 | 30pt | x1 | "
        "60pt | x1 | 100pt | Weekly | Points now | 0/500pt | Next reward | 50pt to go | Details | x10 | 50pt | x1 "
        "| 150pt | x1 | 300pt | x1 | 500pt");
    Ostravins::Database::ClientDatabase::MyAccount()->SetMatchingPoint(
        {.mPointW = 49, .mPointD = 30, .mBonusIDD = 1, .mBonusIDW = 1});  // one short of a reward, and just enough
    ASSERT_TRUE(Press("Matching bonus"));
    ASSERT_TRUE(Settle<HomeSystemMatchingBonusCtrl>());
    StepSeconds(0.5);
    transcript.Note("Matching bonus");
    int taken = 0;
    for (const auto* reward : home->MainUiRoot()->AllInChildren<ResultMatchingItem>()) taken += reward->IsGet();
    EXPECT_EQ(taken, 2);
    EXPECT_EQ(
        StateOf("HomeSystemMatchingBonus"),
        "Daily | Points now | 30/100pt | Next reward | 30pt to go | Details | x5 | x5 | 10pt | x10 | x10 | "
        "30pt | x1 | 60pt | x1 | 100pt | Weekly | Points now | 49/500pt | Next reward | 1pt to go | Details | x10 "
        "| 50pt | x1 | 150pt | x1 | 300pt | x1 | 500pt");
    ASSERT_TRUE(Press("dayilyBonus/detailBtn"));
    EXPECT_EQ(witness.Tell(),
              "shows rightSideObjs0/infoButton, uiRoot/HomeSystemMatchingBonus; hides uiRoot/HomeSystemMenu; slides "
              "commonHeader/leftSideObjs0 rightSideObjs0");
    EXPECT_TRUE(Until([] { return Driver::Shows("Daily bonus") && Driver::Shows("30/100"); }));
    StepSeconds(0.5);
    transcript.Note("Details");
    Driver::Back();
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(), "hides HomeSystemMatchingBonus/detailMask detailRoot");
    ASSERT_TRUE(PressAndWait("weeklyBonus/detailBtn"));
    EXPECT_TRUE(Driver::Shows("Weekly bonus") && Driver::Shows("49/500")) << TextsOf("detailRoot");
    Driver::Back();
    StepSeconds(0.5);
    witness.Tell();
    ASSERT_TRUE(PressAndWait("infoButton"));
    StepSeconds(0.5);
    EXPECT_EQ(StateOf("tipsUI"), "Parties | Four are stronger than one. | OK");
    Driver::Back();
    StepSeconds(0.5);
    witness.Tell();
    Driver::Back();
    ASSERT_TRUE(Settle<HomeSystemMenuCtrl>());
    ASSERT_TRUE(Visit<HomeGameCreditsInfoCtrl>("Crystals and zell", "HomeGameCreditsInfoWindow", texts));
    EXPECT_EQ(texts,
              "Crystals and zell | What you own | Bought crystals | 0 | Free crystals | 100 | Bought zell | 0 | Free "
              "zell | 5,000");
    ASSERT_TRUE(Press("About"));
    ASSERT_TRUE(Settle<SystemHomeCommonInfoCtrl>());
    StepSeconds(0.5);
    transcript.Note("About");
    EXPECT_EQ(TextsOf("commonHeader"), "About | Back");
    EXPECT_EQ(
        StateOf("HomeSystemCommonInfo"), "Payment services act | Legal notice | Terms of service | Credits | Rights");
    ASSERT_TRUE(Press("Credits"));
    ASSERT_TRUE(Settle<HomeSystemCreditCtrl>());
    EXPECT_EQ(TextsOf("commonHeader"), "Credits | Back");
    EXPECT_NE(engine::WebView::All().at(0)->url.find("/pages/credits.html"), std::string::npos);
    const engine::Vec4 edges = engine::WebView::All()[0]->margins;
    EXPECT_GT(edges.y, edges.w) << "the header stays free";
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(),
              "shows uiRoot/HomeSystemCredit; hides rightSideObjs0/infoButton, uiRoot/HomeSystemMatchingBonus; slides "
              "commonHeader/leftSideObjs0 rightSideObjs0");
    Driver::Back();
    ASSERT_TRUE(Settle<SystemHomeCommonInfoCtrl>());
    EXPECT_TRUE(engine::WebView::All().empty());
    for (const auto& [page, text] : {std::pair("Payment services act", "Crystals that you bought"),
                                     {"Legal notice", "Nothing is sold here"},
                                     {"Terms of service", "This world runs on your own machine."}}) {
        ASSERT_TRUE(Press(page));
        ASSERT_TRUE(Until([] { return Driver::Shows("page/text"); }));
        EXPECT_TRUE(TextsOf("page").starts_with(std::string(page) + " | " + text)) << TextsOf("page");
        ASSERT_TRUE(Until([] { return Driver::Press("page/closeButton"); })) << "it lies above the town";
    }
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(SystemMenuTest, WhoTapsBackTwiceGoesBackOnce) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    ASSERT_TRUE(Press("menuButton"));
    ASSERT_TRUE(Settle<HomeSystemMenuCtrl>());
    const engine::SceneObject* key = Driver::Find("returnButton");
    const engine::Vec2 back(key->PointToWorld({key->LocalRect().Center(), 0}));
    Driver::TapAt(back);
    Driver::TapAt(back);
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    StepSeconds(1);
    EXPECT_FALSE(Driver::Shows("HomeAnnounce")) << "its key lies where \"Back\" was";
}

TEST_F(SystemMenuTest, OptionsHoldAtOnceAndOutlastTheScreen) {
    const auto settings = [] { return AppDelegator::Instance()->ConfigInstance(); };
    ASSERT_TRUE(ToMenu());
    TownWitness witness(*home, local.Game());
    ASSERT_TRUE(Press("Options"));
    ASSERT_TRUE(Settle<HomeSystemOptionCtrl>());
    StepSeconds(0.5);
    Transcript transcript("options");
    transcript.Note("Options");
    EXPECT_EQ(
        witness.Tell(),
        "shows uiRoot/HomeSystemOption; hides uiRoot/HomeSystemMenu; slides commonHeader/leftSideObjs0 rightSideObjs0");
    EXPECT_EQ(StateOf("HomeSystemOption"),
              "Battle | Automatic zoom | Effects of players | Effects of monsters | Effects of the world | [On] | Off "
              "| [On] | Off | [On] | Off | [On] | Off | Graphics | Quality | Frames a second | [High] | Normal | Low | "
              "60 | [30] | Chat | Show chat | Listen to | [On] | Off | [All] | Nearby | Nobody | Sound | Music | "
              "Sounds | Voices | 80 | 80 | 80 | 0 | 0 | 0 | 100 | 100 | 100");
    using Ostravins::Config;
    const std::tuple<const char*, int, decltype(&Config::OptionChatRange)> choices[] = {
        {"autoCameraZoomToggles1", 1, &Config::OptionAutoCameraZoom},
        {"playerSkillEffectToggles1", 1, &Config::OptionPlayerSkillEffect},
        {"monsterAttackEffectToggles1", 1, &Config::OptionMonsterAttackEffect},
        {"bgEffectToggles1", 1, &Config::OptionBGEffect},
        {"qualityToggles2", 2, &Config::OptionGraphicQuality},
        {"frameRateToggles0", 0, &Config::OptionGraphicFrameRate},
        {"chatUIVisibleToggles1", 1, &Config::OptionChatUIVisible},
        {"chatRangeToggles2", 2, &Config::OptionChatRange}};
    const int sharpest = engine::Screen::Width();
    for (const auto& [toggle, chosen, option] : choices) {
        ASSERT_NE((settings()->*option)(), chosen) << toggle;
        ASSERT_TRUE(Press(toggle));
        EXPECT_EQ((settings()->*option)(), chosen) << toggle;
    }
    EXPECT_EQ(world.TargetFrameRate(), 60);
    EXPECT_LT(engine::Screen::Width(), sharpest);
    constexpr std::uint32_t sample = 1100120;
    for (const auto& [slider, hasSample] : {std::pair("sliders0", false), {"sliders1", true}, {"sliders2", true}}) {
        ASSERT_TRUE(Until([] { return !IsHeard(sample); }));
        ASSERT_TRUE(Driver::DragOn(slider, {30, 0}));
        EXPECT_EQ(IsHeard(sample), hasSample) << slider;
    }
    EXPECT_EQ(StateOf("soundSetting"), "Sound | Music | Sounds | Voices | 69 | 69 | 69 | 0 | 0 | 0 | 100 | 100 | 100");
    settings()->SetUserSEVolume(0.5f);
    settings()->SetUserBgmVolume(0.25f);
    StepSeconds(0.3);
    ASSERT_TRUE(Press("Decs1"));
    EXPECT_NEAR(settings()->UserSEVolume(), settings()->UserSystemVolume(), 1e-6);
    Driver::Back();
    ASSERT_TRUE(Settle<HomeSystemMenuCtrl>());
    ASSERT_TRUE(ToMenu()) << "the game began anew";
    for (const auto& [toggle, chosen, option] : choices) EXPECT_EQ((settings()->*option)(), chosen) << toggle;
    ASSERT_TRUE(Press("Options"));
    ASSERT_TRUE(Settle<HomeSystemOptionCtrl>());
    StepSeconds(0.5);
    transcript.Note("After a restart");
    EXPECT_EQ(StateOf("HomeSystemOption"),
              "Battle | Automatic zoom | Effects of players | Effects of monsters | Effects of the world | On | [Off] "
              "| On | [Off] | On | [Off] | On | [Off] | Graphics | Quality | Frames a second | High | Normal | [Low] | "
              "[60] | 30 | Chat | Show chat | Listen to | On | [Off] | All | Nearby | [Nobody] | Sound | Music | "
              "Sounds | Voices | 25 | 68 | 69 | 0 | 0 | 0 | 100 | 100 | 100");
    EXPECT_EQ(world.TargetFrameRate(), 60);
    EXPECT_LT(engine::Screen::Width(), sharpest);
    EXPECT_EQ(settings()->UserBgmVolume(), 0.25f);
    for (const char* toggle : {"playerSkillEffectToggles0", "bgEffectToggles0", "chatRangeToggles1"})
        ASSERT_TRUE(Press(toggle));
    Driver::Back();
    ASSERT_TRUE(Settle<HomeSystemMenuCtrl>());
    ASSERT_TRUE(ToMenu());
    ASSERT_TRUE(Press("Options"));
    ASSERT_TRUE(Settle<HomeSystemOptionCtrl>());
    EXPECT_TRUE(StateOf("HomeSystemOption")
                    .starts_with("Battle | Automatic zoom | Effects of players | Effects of monsters | Effects of the "
                                 "world | On | [Off] | [On] | Off | On | [Off] | [On] | Off | "))
        << "each keeps its own: " << StateOf("HomeSystemOption");
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(SystemMenuTest, AnAnswerThatComesAfterTheMenuHasGoneHarmsNothing) {
    ASSERT_TRUE(ToMenu());
    local.Game().SetDay(localworld::GameServer::Day::Silent);
    ASSERT_TRUE(Press("Profile"));
    StepSeconds(0.5);
    home->ToHomeMain(true);
    StepSeconds(4);
    local.Game().SetDay(localworld::GameServer::Day::Good);
    StepSeconds(8);
    EXPECT_TRUE(home->GetUIManager()->IsCurCtrlType<HomeGuildTopCtrl>());
}

TEST_F(SystemMenuTest, TheLastEntryLeadsToTheTitle) {
    ASSERT_TRUE(ToMenu());
    ASSERT_TRUE(Until([] {
        return Driver::Press("To the title") || (Driver::DragOn("HomeSystemMenu/scrollListView", {0, 300}), false);
    }));
    ASSERT_TRUE(Until([this] { return IsAt("Title"); }));
}

TEST_F(SystemMenuTest, GivesACodeForAnotherDevice) {
    KeepLedger("transfer");
    ASSERT_TRUE(ToMenu());
    TownWitness witness(*home, local.Game());
    Transcript transcript("transfer");
    home->GetUIManager()->GetCurController<HomeSystemMenuCtrl>()->ToDataTransfer();
    ASSERT_TRUE(Settle<HomeSystemDataTransferCtrl>());
    StepSeconds(0.5);
    transcript.Note("Transfer");
    EXPECT_EQ(witness.Tell(),
              "shows uiRoot/HomeSystemDataTransfer; hides uiRoot/HomeSystemMenu; slides commonHeader/leftSideObjs0 "
              "rightSideObjs0");
    ASSERT_TRUE(Press("issueButton"));
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(), "shows HomeSystemDataTransfer/warning; grows warning/warningBg");
    transcript.Note("The warning");
    Driver::Back();
    StepSeconds(0.5);
    EXPECT_FALSE(Driver::Shows("warningBg"));
    ASSERT_TRUE(Press("issueButton")) << "the back key closes the warning alone";
    StepSeconds(0.5);
    ASSERT_TRUE(Press("detailButton"));
    ASSERT_TRUE(Until([] { return Driver::Press("page/closeButton"); })) << "the publisher tells more";
    StepSeconds(0.5);
    ASSERT_TRUE(Press("warningRightButton"));
    StepSeconds(0.5);
    transcript.Note("Password");
    const std::pair<const char*, const char*> refused[] = {
        {"", "Please enter a password."},
        {"abc", "This password cannot be used."},
        {"abcdefghijklm", "This password cannot be used."},
        {"abc def", "This password cannot be used."}};
    for (const auto& [password, answer] : refused) {
        StepSeconds(0.5);
        ASSERT_TRUE(Driver::Type("input", password));
        ASSERT_TRUE(Press("passRightButton"));
        ASSERT_TRUE(ReadNotice(answer));
        EXPECT_EQ(Driver::Find("passBg")->GetInChildren<engine::InputField>()->GetText(), "") << password;
    }
    StepSeconds(0.5);
    ASSERT_TRUE(Driver::Type("input", "abcd"));
    ASSERT_TRUE(Press("passRightButton"));
    ASSERT_TRUE(Until([] { return Driver::Shows("abcd"); }));
    StepSeconds(0.5);
    std::string code;
    local.Game().Change([&](localworld::Accounts&, localworld::Town& town) { code = town.transfers.begin()->first; });
    EXPECT_TRUE(Driver::Shows(code));
    EXPECT_FALSE(Driver::Shows("passBg"));
    for (const char* button : {"codeButton", "issueButton", "warningRightButton"}) {
        ASSERT_TRUE(Press(button));
        StepSeconds(0.5);
    }
    EXPECT_EQ(Driver::Find("passBg")->GetInChildren<engine::InputField>()->GetText(), "") << "for the next code";
    ASSERT_TRUE(Driver::Type("input", "abcdefghijkl"));
    ASSERT_TRUE(Press("passRightButton"));
    ASSERT_TRUE(Until([] { return Driver::Shows("abcdefghijkl"); })) << "as long as it may be";
    StepSeconds(0.5);
    ASSERT_TRUE(Press("codeButton"));
    StepSeconds(0.5);
    Driver::Back();
    EXPECT_TRUE(Settle<HomeSystemMenuCtrl>());
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(SystemMenuTest, ANewPlayerChoosesJobGenderAndName) {
    ASSERT_TRUE(ToTown());
    KeepLedger("chosen_job");
    ASSERT_TRUE(CloseNotices());
    home->EntryUI<HomePlayerInitCtrl>(UIControllerManager::UIControllType::Close);
    ASSERT_TRUE(Settle<HomePlayerInitCtrl>());
    StepSeconds(0.5);
    Transcript transcript("first_choice");
    transcript.Note("Before he chooses");
    ASSERT_TRUE(Press("decideButton"));
    ASSERT_TRUE(ReadNotice("Please enter a text."));
    ASSERT_TRUE(Press("Mage"));
    ASSERT_TRUE(Press("woman"));
    ASSERT_TRUE(Driver::Type("nameInput", "Ada"));
    StepSeconds(0.5);
    transcript.Note("A mage");
    EXPECT_EQ(transcript.Changes(), "");
    constexpr int hasBadWord = 12002, refusal = 21102;
    for (const auto& [code, answer] : {std::pair(hasBadWord, "This text contains words that cannot be used."),
                                       std::pair(refusal, "Something went wrong.")}) {
        local.Game().RefuseOnce("player/set", code);
        ASSERT_TRUE(Press("decideButton"));
        ASSERT_TRUE(ReadNotice(answer));
        StepSeconds(1);
    }
    ASSERT_TRUE(Press("decideButton"));
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    Ostravins::WebApi::Container::UserMain user;
    ASSERT_TRUE(Ostravins::Database::ClientDatabase::MyAccount()->GetUserMain(user));
    EXPECT_EQ(user.uName, "Ada");
    EXPECT_EQ(user.geID, 2u);
    EXPECT_NE(user.jID, 7u);
}

}  // namespace
