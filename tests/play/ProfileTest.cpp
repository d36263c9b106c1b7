/*
 * Plays the profile window as a player would, pressing, typing and dragging through the driver
 * against a game server held in the test. A shared fixture brings each test into the town and
 * supplies the steps that open, fill and close the window. The tests then compare what is on
 * screen with expected texts, pictures, transcripts and server requests, and some reach into the
 * server's accounts to prepare a state or to check what was saved. Refusals are armed on the
 * server just before the action that should meet them.
 */
#include <fmt/format.h>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/players/AvatarGenerator.h"
#include "engine/Camera.h"
#include "gameplay_common/Friendship.h"
#include "home/friend/HomeFriendListCtrl.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "localworld/game/GameServer.h"
#include "tests/support/TownTest.h"
#include "tests/support/TownWitness.h"
#include "tests/support/Transcript.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIProfile.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;

class ProfileTest : public TownTest {
protected:
    void SetUp() override {
        TownTest::SetUp();
        ASSERT_TRUE(ToTown());
        ASSERT_TRUE(CloseNotices());
    }
    static bool IsOpen() { return CommonUI::Instance()->CommonProfileUI()->IsOpen(); }
    // Ends only when the window reports itself closed, so a caller may open it again or read the
    // witness at once. The first step that fails is handed back as the result.
    testing::AssertionResult Close() {
        StepSeconds(0.5);
        if (auto pressed = Press("Close"); !pressed) return pressed;
        return Until([] { return !IsOpen(); });
    }
    /// Into the window that the button opens.
    testing::AssertionResult Write(const char* button, const char* text) {
        StepSeconds(0.5);
        if (auto pressed = Press(button); !pressed) return pressed;
        // Typing is tried until it succeeds, because the input field belongs to a window that the
        // press has only just asked for. The last press confirms the text but doesn't wait for the
        // server's answer, so callers must wait for the outcome themselves.
        if (auto typed = Until([text] { return Driver::Type("inputField", text); }); !typed) return typed;
        return Press("yesButton");
    }
    // Looks at a medal the player doesn't own and leaves the medal page as it was, so that the
    // walk through the pages can go on. It returns nothing because the ASSERT macros need a void
    // function; a failure in here ends this function, not the test that called it.
    void LookAtAMedal() {
        ASSERT_TRUE(Press("???"));
        StepSeconds(0.5);
        EXPECT_EQ(StateOf("profMedalsList/dialog"), "Medal | You don't have this medal yet. | Reward | x1 | Close");
        EXPECT_FALSE(Driver::Press("rightSlideButton")) << "the pages stay while it is open";
        ASSERT_TRUE(Press("dialog/rect/closeButton"));
        StepSeconds(0.5);
    }
    /// People walk about and stand before each other.
    testing::AssertionResult Tap(const char* who) {
        StepSeconds(0.5);
        // Whoever is meant may be hidden at first, so the press is repeated under its own limit of
        // 60. The waits before and after let the town and then the opened window settle.
        auto tapped = Until([who] { return Driver::Press(who); }, 60);
        StepSeconds(0.5);
        return tapped;
    }
    // Waits until the button is gone as well, so that a following step can't meet the dialog that
    // was just answered.
    testing::AssertionResult AnswerOk() {
        StepSeconds(0.5);
        if (auto pressed = Press("OK"); !pressed) return pressed;
        return Until([] { return !Driver::Shows("OK"); });
    }
};

TEST_F(ProfileTest, ShowsThePlayerAndTakesANewName) {
    KeepLedger("profile");
    TownWitness witness(*home, local.Game());
    ASSERT_TRUE(Press("toMyProfile"));
    // Being open isn't enough here: the sword's name shows that the equipment has been filled in,
    // and the full text comparison below depends on that.
    ASSERT_TRUE(Until([] { return IsOpen() && Driver::Shows("Iron sword"); }));
    // The tag is typed on purpose. Both the screen and the saved account must end up with the bare
    // "Hello there".
    ASSERT_TRUE(Write("greetingChangeButton", "<b>Hello there"));
    EXPECT_TRUE(Until([] { return Driver::Shows("Hello there"); }));
    StepSeconds(0.3);
    StepSeconds(0.5);
    const auto* figure = Driver::Find("ProfileUI")->GetInChildren<AvatarGenerator>();
    ASSERT_TRUE(figure);
    // The figure's own position tells where it stands, and the distance from there to its right
    // hand tells its scale. Rounding to whole units keeps tiny differences in the pose from
    // failing the test.
    const engine::Vec3 feet = figure->Object()->Position(), hand = figure->RightHand()->Position();
    EXPECT_EQ(fmt::format("{:.0f} {:.0f}, {:.0f}", feet.x, feet.y, glm::distance(feet, hand)), "182 570, 256")
        << "where and how large";
    // Each call to Tell gives what happened since the one before, so these calls must stay between
    // the steps they describe. The player/set here comes from the greeting.
    EXPECT_EQ(witness.Tell(),
              "shows CommonUI/cmnProfileUI; grows cmnProfileUI/profileUIRoot; fades ProfileUI/indexer; asks "
              "home/checkmedal, player/set");
    EXPECT_EQ(TextsOf("ProfileUI"),
              "Traveller | Name | Warrior Lv.1 | Rank 1 | Guild points | 0pt | Skill points | 4pt | Sub-equipment | "
              "0/0 | Right hand | Iron sword | Left hand | Nothing equipped | Head | Felt hat | Body | Traveller's "
              "clothes | Accessory 1 | Nothing equipped | Accessory 2 | From Lv.5 | Accessory 3 | From Lv.10 | Power | "
              "221 | Hello there | Greeting | Medals | ??? | ??? | ??? | ??? | ??? | Jobs | Warrior | Lv.1 | Archer | "
              "Lv.1 | Mage | Lv.1 | Skills | Job skills | Total | 4 | Heavy slash | Flame blade | Watchtower | First "
              "aid | Equipment skills | Total | 1 | Sword wave | Passive skills | Job skills | Total | 1 | Long life | "
              "All job skills | Total | 2 | Strong arm | Strong arm | ▶ | Close");
    // One mark for the current page and four for the others make five pages, which is why the walk
    // below needs four steps to the right.
    EXPECT_EQ(
        PicturesOf("ProfileUI"),
        "job_110100_m, ✋, kx_common_icon_sword_01, socket, socket shut, socket shut, ✋, 🎩, "
        "kx_common_icon_triangular_hat_01, socket, socket shut, socket shut, 👕, kx_common_icon_vestments_01, "
        "socket, socket shut, socket shut, 💍, 💍, 💍, kx_common_icon_award_10035, kx_common_icon_award_10035, "
        "kx_common_icon_award_10035, kx_common_icon_award_10035, kx_common_icon_award_10035, job_110100_m, "
        "job_210100_m, job_310100_m, skill_1001, skill_1004, skill_6001, Quest, skill_8001, skill_7001, passive_5003, "
        "passive_5001, passive_5001, page now, page, page, page, page");
    // The first text proves that the page has arrived and, where a detail is given, is also what
    // gets pressed to open it. The second is the whole text expected in the detail dialog.
    constexpr std::pair<const char*, const char*> pages[]{
        {"Medals", ""},
        {"Jobs", ""},
        {"Heavy slash", "Heavy slash | 1 | 8 | A heavy blow of 120% power. | Close"},
        {"Long life", "Long life | 1 | HP +100 | Close"},
    };
    for (const auto& [page, detail] : pages) {
        ASSERT_TRUE(Press("rightSlideButton"));
        EXPECT_TRUE(Until([page] { return Driver::Shows(page); })) << page;
        StepSeconds(0.5);
        // The view compares characters; comparing the bare pointers would compare addresses.
        if (std::string_view(page) == "Medals") LookAtAMedal();
        if (!*detail) continue;
        ASSERT_TRUE(Press(page));
        StepSeconds(0.5);
        EXPECT_EQ(TextsOf("skillDetailDialog"), detail);
        // Going back must close only the detail dialog, since the next round presses a button of
        // the profile itself.
        Driver::Back();
        StepSeconds(0.5);
        EXPECT_FALSE(Driver::Shows("skillDetailDialog"));
    }
    // The walk has ended on the last page, where there is no button to the right. Dragging to the
    // right turns one page back, and the button's return proves it.
    ASSERT_TRUE(Driver::DragOn("ProfileUI", {450, 0}, 0.15)) << "by a finger";
    EXPECT_TRUE(Until([] { return Driver::Shows("rightSlideButton"); })) << "the last page has none";
    StepSeconds(0.5);
    // Each refusal holds for one request, so it is armed anew before each attempt. The name "Bob"
    // must never stick.
    for (const auto& [code, notice] : {std::pair(12001, "Please enter a text."),
                                       std::pair(12002, "This text contains words that cannot be used.")}) {
        local.Game().RefuseOnce("player/set", code);
        ASSERT_TRUE(Write("renameButton", "Bob"));
        ASSERT_TRUE(ReadNotice(notice));
    }
    EXPECT_EQ(Driver::Find("ProfileUI/userName")->Get<engine::Text>()->GetText(), "Traveller");
    // Nine letters go in and eight remain. The press inside Write leaves the shortened name on
    // view, and it takes the second press on yesButton to send it.
    ASSERT_TRUE(Write("renameButton", "Adalberta"));
    StepSeconds(0.3);
    EXPECT_TRUE(Driver::Shows("Adalbert")) << "what is left of it, before it is sent";
    ASSERT_TRUE(Press("yesButton"));
    ASSERT_TRUE(Until([] { return !Driver::Shows("yesButton"); }));
    StepSeconds(0.5);
    // Three requests are expected: two refused ones for "Bob" and one for "Adalbert". The first
    // press on the name that was too long adds none.
    EXPECT_EQ(witness.Tell(),
              "shows ProfileUI/leftSlideButton; slides Viewport/Content; fades ProfileUI/indexer; sounds 1100060, "
              "1100060, 1100060, 1100060, 1100060; asks player/set, player/set, player/set");
    ASSERT_TRUE(Close());
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(), "hides CommonUI/cmnProfileUI");
    EXPECT_TRUE(Driver::Shows("Adalbert")) << "in the header";
    // Checks the server's own record, since the header could show the new name without it having
    // been saved.
    local.Game().Change([](localworld::Accounts& accounts, auto&) {
        EXPECT_EQ(accounts.All()[0]->user.uName, "Adalbert");
        EXPECT_EQ(accounts.All()[0]->user.greeting, "Hello there");
    });
}

// Two waiting medals are celebrated one after the other when the profile opens, and then the
// reward of each is taken separately.
TEST_F(ProfileTest, CelebratesNewMedalsAndTakesARewardOnce) {
    constexpr std::uint32_t isWaiting = 1;
    local.Game().Change([](localworld::Accounts& accounts, localworld::Town&) {
        accounts.All()[0]->medals = {
            {.mdID = 1, .mdState = isWaiting, .nu = 3}, {.mdID = 2, .mdState = isWaiting, .nu = 3}};
    });
    // SetUp had already entered the town before the medals were given, so it is entered again with
    // the changed account.
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    KeepLedger("medals");
    TownWitness witness(*home, local.Game());
    ASSERT_TRUE(Press("toMyProfile"));
    ASSERT_TRUE(Until([] { return IsOpen(); }));
    std::string celebrated;
    Transcript transcript("new_medals");
    for (const char* name : {"First victory", "King slayer"}) {
        // The window may not exist yet, so the lookup is checked before its text is read. Waiting
        // for the name also proves the order of the celebrations.
        ASSERT_TRUE(Until([name] {
            const auto* celebrated = Driver::Find("ReleaseEffectUI/canvas/window/window/itemName");
            return celebrated && celebrated->Get<engine::Text>()->PlainText() == name;
        }));
        EXPECT_FALSE(Driver::Press("ReleaseEffectUI/tapButton")) << "it is still unfolding";
        StepSeconds(1);
        celebrated += PicturesOf("ReleaseEffectUI") + "; ";
        transcript.Note(name);
        // The tap that was refused while unfolding must work now, and the one directly after it
        // must fail again. Without that guard a double tap would skip "King slayer".
        ASSERT_TRUE(Until([] { return Driver::Press("ReleaseEffectUI/tapButton"); }));
        EXPECT_FALSE(Driver::Press("ReleaseEffectUI/tapButton")) << "a second tap would leave the next one out";
        StepSeconds(0.5);
    }
    EXPECT_EQ(celebrated, "Medal, medal_1; Medal, medal_2; ");
    ASSERT_TRUE(Until([] { return !Driver::Shows("ReleaseEffectUI"); }));
    StepSeconds(0.5);
    // Two medals give two sounds but only one home/clearfirstview, so both are reported as seen in
    // a single request.
    EXPECT_EQ(witness.Tell(),
              "shows CommonUI/cmnProfileUI; grows cmnProfileUI/profileUIRoot; fades ProfileUI/indexer; sounds 1100950, "
              "1100950; asks home/checkmedal, home/clearfirstview");
    EXPECT_TRUE(Driver::Shows("Medals")) << "their page is open";
    transcript.Note("All medals");
    local.Game().Change([](localworld::Accounts& accounts, auto&) {
        // The medals began with 3 in this field; the 1 shows that the server has taken note of the
        // celebration.
        for (const auto& medal : accounts.All()[0]->medals) EXPECT_EQ(medal.nu, 1u) << "not celebrated again";
    });
    ASSERT_TRUE(Press("First victory"));
    StepSeconds(0.5);
    // Both slide buttons disappear while a medal is open, which keeps the pages from moving
    // beneath the dialog.
    EXPECT_EQ(witness.Tell(),
              "shows profMedalsList/dialog; hides ProfileUI/leftSlideButton rightSlideButton; grows dialog/rect");
    EXPECT_FALSE(Driver::Shows("takedIcon"));
    transcript.Note("One of them");
    ASSERT_TRUE(Press("takeButton"));
    // Pressed again before the answer can arrive, the button must already be dead. The single
    // home/medalreward expected below confirms that only one request went out.
    EXPECT_FALSE(Driver::Press("takeButton"));
    EXPECT_TRUE(Until([] { return Driver::Shows("takedIcon"); }));
    EXPECT_FALSE(Driver::Shows("takeButton"));
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(),
              "shows rect/takedIcon; hides 0/effAnimation untakenText, rect/takeButton; grows rect/takedIcon; sounds "
              "1100750; asks home/medalreward");
    transcript.Note("Its reward is taken");
    Driver::Back();
    StepSeconds(0.5);
    ASSERT_TRUE(PressAndWait("First victory"));
    transcript.NoteNews("Looked at again");
    EXPECT_EQ(transcript.Changes(), "");
    Driver::Back();
    StepSeconds(0.5);
    // Taking the first reward must not mark the second as taken: its icon is absent and its button
    // still works. Once both are taken, no waiting reward may be announced.
    ASSERT_TRUE(PressAndWait("King slayer"));
    EXPECT_FALSE(Driver::Shows("takedIcon"));
    ASSERT_TRUE(Press("takeButton")) << "the next one has its own reward";
    EXPECT_TRUE(Until([] { return Driver::Shows("takedIcon"); }));
    EXPECT_FALSE(Driver::Shows("Reward waiting"));
}

// Follows a friend request through each way it can fail and then through success, after which it
// can't be sent twice.
TEST_F(ProfileTest, AsksSomebodyInTheHallToBeAFriend) {
    KeepLedger("asked_friend");
    using Friends = engine::List<Ostravins::WebApi::Container::UserData>;
    constexpr std::uint32_t isFriend = 3;
    auto* known = Ostravins::Database::ClientDatabase::MyFriend();
    Friends before, many(50);
    known->GetUserDatas(before);
    // Fills only the client's list, with fifty friends numbered 1 to 50. No refusal is armed yet,
    // so the notice that follows comes from the client's own check.
    for (std::uint32_t i = 0; i < many.size(); ++i) many[i].uID = i + 1, many[i].fState = isFriend;
    known->SetUserDatas(many);
    ASSERT_TRUE(Tap("Quill"));
    ASSERT_TRUE(Press("Friend request"));
    ASSERT_TRUE(Until([] { return Driver::Shows("Your friend list is full."); }));
    ASSERT_TRUE(AnswerOk());
    // The former list must be back before the server's refusals are tried, or the local check
    // would stop the requests before they were sent.
    known->SetUserDatas(before);
    for (const auto& [code, notice] :
         {std::pair(34001, "Your friend list is full."), std::pair(34002, "The other player's friend list is full.")}) {
        local.Game().RefuseOnce("friend/send", code);
        ASSERT_TRUE(Press("Friend request"));
        ASSERT_TRUE(ReadNotice(notice));
        StepSeconds(0.5);
    }
    ASSERT_TRUE(Press("Friend request"));
    ASSERT_TRUE(Until([] { return Driver::Shows("Your friend request has been sent."); }));
    ASSERT_TRUE(AnswerOk());
    ASSERT_TRUE(Until([] { return !IsOpen(); }));
    ASSERT_TRUE(Tap("Quill"));
    ASSERT_TRUE(Until([] { return Driver::Shows("Friend request"); }));
    // The button is still shown but no longer takes a press, so both conditions are checked.
    EXPECT_FALSE(Driver::Press("Friend request")) << "he was asked already";
    EXPECT_FALSE(Driver::Shows("Report"));
}

TEST_F(ProfileTest, TwoWhoAskEachOtherAreFriends) {
    ASSERT_TRUE(Tap("Quill"));
    // Quill's request reaches the server only after his profile was opened, so the window still
    // offers to ask him. State 2 on the player's side means that Quill is asking, and state 1 on
    // Quill's side that he has asked. The player's own request then completes the friendship
    // instead of leaving a second one pending.
    local.Game().Change([](localworld::Accounts& accounts, auto&) {
        constexpr std::uint32_t quill = 1005;
        const auto me = static_cast<std::uint32_t>(AppDelegator::Instance()->ConfigInstance()->ViewerID());
        accounts.ById(me)->bonds = {{.uID = quill, .fState = 2}};
        accounts.ById(quill)->bonds = {{.uID = me, .fState = 1}};
    });
    ASSERT_TRUE(Press("Friend request"));
    EXPECT_TRUE(Until([] { return Driver::Shows("You are friends now."); }));
}

// Every opening owes its opener exactly one answer, whether the window is left by going back,
// replaced by another opening or closed by an error.
TEST_F(ProfileTest, AnswersItsOpenerHoweverItEnds) {
    Ostravins::WebApi::Container::UserData user;
    Ostravins::Database::ClientDatabase::MyAccount()->GetMyUserData(user);
    int answers = 0;
    const auto open = [&] {
        CommonUI::Instance()->CommonProfileUI()->OpenHomeProfile(
            home, user, engine::Absent, engine::Absent, engine::Absent, false, engine::Bind(home, [&] { ++answers; }));
    };
    open();
    StepSeconds(0.1);
    Driver::Back();
    ASSERT_TRUE(Until([] { return !IsOpen(); }));
    EXPECT_EQ(answers, 1);
    EXPECT_FALSE(CommonUI::Instance()->CommonProfileUI()->Object()->IsActive());
    // Opening twice in a row answers the first opener at once, which takes the count from 1 to 2.
    // The second opening stays unanswered until the error closes it and makes it 3.
    open();
    open();
    EXPECT_EQ(answers, 2) << "the first one was replaced";
    CommonUI::Instance()->OnError();
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(answers, 3);
}

// Records which buttons and labels the window offers for each relation, both in the hall and from
// the friend list. Eight relations in two places make sixteen entries, compared with the kept
// transcript at the end.
TEST_F(ProfileTest, OffersWhatFitsThePlayer) {
    Transcript transcript("offers_of_profiles");
    Ostravins::WebApi::Container::UserData other;
    other.uID = 77, other.uName = "Old <b>Ned</b>", other.jID = 110100, other.jLV = 3, other.geID = 1;
    ASSERT_TRUE(Press("toMyProfile"));
    ASSERT_TRUE(Until([] { return IsOpen(); }));
    ASSERT_TRUE(Close());  // what belongs to him alone goes with it
    // The blocked states build on 4: 5 is 4 + 1, blocked and asked, and 6 is 4 + 2, blocked and
    // asking.
    const std::pair<const char*, std::uint32_t> relations[]{
        {"stranger", 0}, {"asked", 1},          {"asking", 2},          {"friend", 3},
        {"blocked", 4},  {"blocked, asked", 5}, {"blocked, asking", 6}, {"refused", 8}};
    for (const bool isInList : {false, true}) {
        if (isInList) {
            home->ToFriendList(Ostravins::FriendDispType::List);
            ASSERT_TRUE(Settle<HomeFriendListCtrl>());
            StepSeconds(0.5);
        }
        for (const auto& [relation, state] : relations) {
            // The state has to be in place before the window opens, since the offers are read from
            // that one opening.
            KeepFriendState(other, state);
            CommonUI::Instance()->CommonProfileUI()->OpenHomeProfile(
                home, other, engine::Absent, engine::Absent, engine::Absent, false, nullptr);
            StepSeconds(0.6);
            std::vector<std::string> offers;
            // Only what is visible is noted, together with its state, so an offer that appears,
            // vanishes or changes shows up as a difference in the transcript.
            for (const char* button :
                 {"leftButton", "rightButton", "closeButton", "friendBreakButton", "ngButton", "reportButton",
                  "renameButton", "subEquipText", "subEquipValue", "FriendMark", "greetingChangeButton"})
                if (Driver::Shows(std::string("ProfileUI/") + button) || Driver::Shows(button))
                    offers.push_back(std::string(button) + ": " + StateOf(button));
            transcript.Write(std::string(isInList ? "Among the friends, " : "In the hall, ") + relation, offers);
            Driver::Back();
            ASSERT_TRUE(Until([] { return !IsOpen(); }));
        }
    }
    constexpr std::uint32_t mira = 1001;
    // The record handed over is deliberately stale: it still carries Ned's name and no friendship.
    // The window must prefer what is already known of this friend and show her name and the button
    // to end the friendship.
    other.uID = mira, other.fState = 0;
    CommonUI::Instance()->CommonProfileUI()->OpenHomeProfile(
        home, other, engine::Absent, engine::Absent, engine::Absent, false, nullptr);
    StepSeconds(0.6);
    EXPECT_TRUE(Driver::Shows("Mira") && Driver::Shows("friendBreakButton")) << "friends have told more lately";
    Driver::Back();
    EXPECT_TRUE(Until([] { return !IsOpen(); }));
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(ProfileTest, ReportsInWordsThatCanBeRead) {
    KeepLedger("report");
    constexpr int hasBadWord = 12002;
    ASSERT_TRUE(Tap("Quill"));
    ASSERT_TRUE(PressAndWait("Report"));
    Transcript transcript("report");
    transcript.Note("What is to be reported");
    EXPECT_EQ(transcript.Changes(), "");
    // Nothing has been typed yet, so this must bring the notice about missing text.
    ASSERT_TRUE(Press("inputReport/bg/buttons/yesButton"));
    ASSERT_TRUE(ReadNotice("Please enter a text."));
    StepSeconds(0.5);
    for (const char* answer : {"This text contains words that cannot be used.", "Your report has been sent."}) {
        // Only the first answer begins with a T, so only the first round is refused. The second
        // sends the same words and gets through, which shows that a refused report can be tried
        // again.
        if (answer[0] == 'T') local.Game().RefuseOnce("user/report", hasBadWord);
        ASSERT_TRUE(Press("Report"));
        StepSeconds(0.5);
        ASSERT_TRUE(Until([] { return Driver::Type("inputReport/bg/inputField", "He sings"); }));
        ASSERT_TRUE(Press("inputReport/bg/buttons/yesButton"));
        ASSERT_TRUE(ReadNotice(answer));
        StepSeconds(0.5);
    }
}

// Tries the full list, an unexpected refusal and then a real block, and finally lifts the block
// again.
TEST_F(ProfileTest, BlocksAndUnblocks) {
    KeepLedger("blocking");
    constexpr int isFull = 34011;
    ASSERT_TRUE(Tap("Quill"));
    Transcript transcript("met_in_the_hall");
    transcript.Note("Quill");
    ASSERT_TRUE(PressAndWait("rightSlideButton"));
    transcript.Note("His medals");
    EXPECT_EQ(transcript.Changes(), "");
    // The same notice must come from two sources. In the first round the client's list holds fifty
    // players; in the second that list is absent and the server refuses. This order also leaves
    // the local list out of the way for the blocks that follow.
    for (const bool isKnown : {true, false}) {
        engine::List<Ostravins::WebApi::Container::UserData> many(50);
        for (std::uint32_t i = 0; i < many.size(); ++i) many[i].uID = i + 1;
        Ostravins::Database::ClientDatabase::MyNgUserList()->SetUserDatas(isKnown ? many : engine::Absent);
        if (!isKnown) local.Game().RefuseOnce("user/setng", isFull);
        ASSERT_TRUE(Press("Block"));
        ASSERT_TRUE(ReadNotice("Your block list is full."));
        StepSeconds(0.5);
    }
    // A code without a text of its own must end in the general notice and leave the window usable,
    // since Block is pressed again right after it.
    constexpr int refusal = 21102;
    local.Game().RefuseOnce("user/setng", refusal);
    ASSERT_TRUE(Press("Block"));
    ASSERT_TRUE(ReadNotice("Something went wrong."));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("Block"));
    ASSERT_TRUE(Until([] { return Driver::Shows("Quill is blocked now."); }));
    ASSERT_TRUE(AnswerOk());
    ASSERT_TRUE(Until([] { return !IsOpen(); }));
    // The window has closed after the block, so Quill is tapped again to see the offer turned
    // round to Unblock, and once more afterwards to see Block return.
    ASSERT_TRUE(Tap("Quill"));
    ASSERT_TRUE(Press("Unblock"));
    ASSERT_TRUE(Until([] { return Driver::Shows("Quill is not blocked any more."); }));
    ASSERT_TRUE(AnswerOk());
    ASSERT_TRUE(Until([] { return !IsOpen(); }));
    ASSERT_TRUE(Tap("Quill"));
    EXPECT_TRUE(Until([] { return Driver::Shows("Block"); }));
}

TEST_F(ProfileTest, MaintenanceIsToldOverIt) {
    ASSERT_TRUE(Press("toMyProfile"));
    ASSERT_TRUE(Until([] { return IsOpen() && Driver::Shows("Iron sword"); }));
    const auto now = static_cast<std::uint32_t>(engine::Clock::Get().UnixSeconds());
    // Set while the profile is already open, so the next request is the one that runs into it. The
    // current time lies inside the span, a minute after tStart and ten minutes before tEnd.
    local.Game().SetMaintenance(localworld::Container::Maintenance{
        .pStart = now - 600, .tStart = now - 60, .tEnd = now + 600, .msgP = {"", "", "Everybody out", ""}});
    ASSERT_TRUE(Write("greetingChangeButton", "Hello"));
    ASSERT_TRUE(Until([] { return Driver::Shows("Everybody out"); }));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("dialogRect/okBtn"));
    StepSeconds(1);
    // Lifted before the game is played on to the title, so that the way there isn't met by the
    // same message.
    local.Game().SetMaintenance(std::nullopt);
    EXPECT_TRUE(PlayTo("Title"));
}

TEST_F(ProfileTest, InAWideWindowThePlayerStandsWhereHeDoesInATallOne) {
    // Of whatever stands before the figure's camera, from the middle, in parts of the window's height.
    const auto place = [] {
        const auto* camera = Driver::Find("cmnProfileUI")->GetInChildren<engine::Camera>();
        const engine::SceneObject& eye = *camera->Object();
        // Projects a point 5 units ahead of the camera and half a unit to its right. Its offset
        // from the middle is divided by the height: in a 720 by 1280 window, x = 488 gives (488 -
        // 360) / 1280 = 0.1, and the same 0.1 in a window 2048 high is about 205 pixels from the
        // middle.
        const engine::Vec3 seen = camera->WorldToScreen(eye.Position() + eye.Forward() * 5.0f + eye.Right() * 0.5f);
        return (engine::Vec2(seen) - engine::Vec2(engine::Screen::Width(), engine::Screen::Height()) / 2.0f) /
               static_cast<float>(engine::Screen::Height());
    };
    std::vector<engine::Vec2> places;
    for (const auto& [width, height] : {std::pair(720, 1280), std::pair(1536, 2048)}) {
        // The size changes while the window is closed, so each opening sets up its camera for the
        // new shape.
        engine::Screen::SetSize(width, height);
        ASSERT_TRUE(Press("toMyProfile"));
        ASSERT_TRUE(Until([] { return IsOpen() && Driver::Shows("Iron sword"); }));
        StepSeconds(0.5);
        places.push_back(place());
        Driver::Back();
        ASSERT_TRUE(Until([] { return !IsOpen(); })) << width;
    }
    // The length covers both directions at once. The tolerance of 0.001 is about 1.3 pixels at a
    // height of 1280 and 2 pixels at 2048.
    EXPECT_LT(engine::Length(places[0] - places[1]), 0.001f) << places[0].x << " and " << places[1].x;
}

}  // namespace
