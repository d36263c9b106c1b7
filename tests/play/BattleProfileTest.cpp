/*
 * Opens the profile window, the friend list and the option window over a running battle, presses
 * their buttons by name and collects notes in a Transcript that must end without changes. The
 * first test alters the account between two starts and then goes through his own profile, a
 * friend's profile and two friend requests in one battle. Its steps build on each other, so a
 * window has to be seen closing before the next one is opened. The second test changes the chat
 * options and checks both the settings and the screen.
 */
#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/hud/BattleUI.h"
#include "battle/scene/BattleSceneManager.h"
#include "engine/Storage.h"
#include "gameplay_common/Friendship.h"
#include "localworld/game/GameServer.h"
#include "tests/support/BattleTest.h"
#include "tests/support/Transcript.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIProfile.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;

class BattleProfileTest : public BattleTest {
protected:
    // One window serves both the profiles and the question before a request is refused, so the
    // tests wait on this in both directions.
    static bool IsOpen() { return CommonUI::Instance()->CommonProfileUI()->IsOpen(); }
    // Lets half a second pass and then goes on trying for up to 5 seconds, so a button that
    // appears late is still pressed. If none could be pressed, the message adds what the driver
    // can describe.
    testing::AssertionResult Press(std::string_view name) {
        StepSeconds(0.5);
        return PlayUntil([name] { return Driver::Press(name); }, 5)
               << "\nnobody could press " << name << "\n"
               << Driver::Describe();
    }
};

TEST_F(BattleProfileTest, ShowsWhoFightsAndAnswersRequests) {
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    // All()[0] is indexed without a check, so an account must exist by now.
    local.Game().Change([](localworld::Accounts& accounts, auto&) {
        constexpr std::uint32_t ned = 1004, quill = 1005, asking = 2;
        // Both bonds are in the asking state: one request is refused below and the other accepted,
        // which leaves the list at "No friend requests."
        accounts.All()[0]->bonds = {
            {.uID = ned, .fState = asking, .tRcv = 100}, {.uID = quill, .fState = asking, .tRcv = 50}};
        accounts.All()[0]->medals = {{.mdID = 1, .mdState = 1}};
    });
    Start();
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    BattleUI* ui = Battle()->BattleUI();
    ui->OpenUserProfileWindow(static_cast<std::uint32_t>(AppDelegator::Instance()->ConfigInstance()->ViewerID()));
    // An open window is not enough, so the wait also covers a piece of its contents.
    ASSERT_TRUE(PlayUntil([] { return IsOpen() && Driver::Shows("Iron sword"); }, 5));
    StepSeconds(1);
    Transcript transcript("battle_profile");
    transcript.Note("Own profile");
    EXPECT_EQ(TextsOf(*Driver::Find("profMedalsList", false)), "Medals | First victory | ??? | ??? | ??? | ???")
        << "its reward is taken in the town";
    ASSERT_TRUE(Press("closeButton"));
    ASSERT_TRUE(PlayUntil([] { return !IsOpen(); }, 5));
    const Ostravins::WebApi::Container::UserData mira{.uID = 1001, .uName = "Mira", .jID = 110100, .fState = 3};
    // Mira is not among the bonds set above, so her friend state is handed over before her profile
    // opens.
    KeepFriendStates({mira});
    ui->OpenUserProfileWindow(mira, engine::Absent, nullptr, nullptr);
    ASSERT_TRUE(PlayUntil([] { return IsOpen(); }, 5));
    StepSeconds(1);
    transcript.Note("A friend's");
    ASSERT_TRUE(Press("closeButton"));
    ASSERT_TRUE(PlayUntil([] { return !IsOpen(); }, 5));

    bool isBack = false;
    // The callback writes to a local by reference, so isBack has to live until the list is closed
    // at the end.
    ui->OpenFriendList(Ostravins::FriendDispType::Request, engine::Bind(ui, [&isBack] { isBack = true; }));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("sortButton"));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("Level"));
    ASSERT_TRUE(Press("OK"));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("1/requestRoot/ngButton"));
    ASSERT_TRUE(PlayUntil([] { return IsOpen(); }, 5));
    StepSeconds(1);
    transcript.Note("Whether to refuse");
    ASSERT_TRUE(Press("rightButton"));
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("The request has been refused."); }, 5));
    ASSERT_TRUE(Press("OK"));
    ASSERT_TRUE(PlayUntil([] { return !IsOpen(); }, 5));
    EXPECT_EQ(transcript.Changes(), "");
    ASSERT_TRUE(Press("okButton"));
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("You are friends now."); }, 5));
    ASSERT_TRUE(Press("OK"));
    ASSERT_TRUE(PlayUntil([] { return !IsOpen() && Driver::Shows("No friend requests."); }, 5));
    ASSERT_TRUE(Press("battleCloseBtn"));
    EXPECT_TRUE(isBack);
}

TEST_F(BattleProfileTest, OptionsChangeWhileTheBattleRuns) {
    ASSERT_TRUE(PlayToBattle());
    const auto settings = AppDelegator::Instance()->ConfigInstance();
    ASSERT_EQ(settings->OptionChatRange(), 0);
    settings->SetIsAgreedChatTerms(true);
    Transcript transcript("chat_in_battle");
    StepSeconds(2);
    transcript.Note("The fight");
    const auto choose = [this](const char* toggle) {
        bool isBack = false;
        Battle()->BattleUI()->OpenOptionWindow(false, engine::Bind(Battle(), [&isBack] { isBack = true; }));
        for (const char* button : {toggle, "closeBtn"})
            if (auto pressed = Press(button); !pressed) return pressed;
        auto closed = PlayUntil([&isBack] { return isBack; }, 5);
        StepSeconds(1);
        return closed;
    };
    ASSERT_TRUE(choose("chatRangeToggles2"));
    EXPECT_EQ(settings->OptionChatRange(), 2);
    // The choice must arrive both in the config object and under its key in the engine's settings.
    EXPECT_EQ(engine::Settings::Get().GetInt("OptionChatRange"), 2);
    // Here 1 hides the chat and 0 brings it back.
    ASSERT_TRUE(choose("chatUIVisibleToggles1"));
    transcript.Note("Without the chat");
    ASSERT_TRUE(choose("chatUIVisibleToggles0"));
    transcript.Note("With it again");
    ASSERT_TRUE(Press("inputRoot/stampButton"));
    StepSeconds(1);
    transcript.Note("Stamps");
    ASSERT_TRUE(Press("closeArea"));
    StepSeconds(1);
    transcript.Note("No stamps");
    // The chat is hidden again first, so that the last note shows the result mode prevailing over
    // the option.
    ASSERT_TRUE(choose("chatUIVisibleToggles1"));
    Battle()->BattleUI()->SetWinResultMode();
    StepSeconds(1);
    transcript.Note("Over the won battle they talk all the same");
    EXPECT_EQ(transcript.Changes(), "");
}

}  // namespace
