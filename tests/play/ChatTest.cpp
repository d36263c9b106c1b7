#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "engine/Canvas.h"
#include "engine/Input.h"
#include "engine/Storage.h"
#include "social/ChatManager.h"
#include "social/chat/ChatRecord.h"
#include "tests/support/BattleTest.h"
#include "ui/CommonUI.h"

namespace {

using engine::Driver;

/// The chat as it stands in a battle.
class ChatTest : public BattleTest {
protected:
    testing::AssertionResult Press(std::string_view name) {
        return PlayUntil([name] { return Driver::Press(name); }, 5) << "\nnobody could press " << name;
    }
    /// Into the open keyboard, and sends it.
    void Write(const std::string& text) {
        engine::Input::FeedText(text);
        for (const bool isDown : {true, false}) {
            StepSeconds(0.1);
            engine::Input::FeedKey(engine::Key::Enter, isDown);
        }
    }
    /// The lines of the open log.
    static std::vector<std::string> Shown() {
        std::vector<std::string> lines;
        const auto* list = Driver::Find("ChatLogWindow/bgRect/scrollRect/Viewport/Content");
        for (std::size_t i = 0; i < list->ChildCount(); ++i)
            if (list->Child(i)->IsActive()) lines.push_back(list->Child(i)->Get<engine::Text>()->PlainText());
        return lines;
    }
    static const std::vector<ChatManager::MessageDataPtr>& Log() {
        return Battle()->BattleUI()->ChatManager()->MsgDataList();
    }
};

TEST_F(ChatTest, TextsAndStampsGoOutAndStandInTheLog) {
    ASSERT_TRUE(PlayToBattle());
    KeepLedger("chat_rules");

    const Ostravins::Config& config = *AppDelegator::Instance()->ConfigInstance();
    ASSERT_TRUE(Press("inputMessageButton"));
    EXPECT_FALSE(config.IsAgreedChatTerms());
    ASSERT_TRUE(Press("doubleRightButton"));  // the rules of the chat
    EXPECT_TRUE(config.IsAgreedChatTerms()) << "this device asks no more, whatever the server answers";
    ASSERT_TRUE(PlayUntil([] { return engine::ScreenKeyboard::IsVisible(); }, 5));
    Write("Over here!");
    ASSERT_TRUE(PlayUntil([] { return !Log().empty() && Log().back()->Message == "Over here!"; }, 5));
    StepSeconds(1);
    EXPECT_TRUE(Driver::Shows("Over here!"));
    const auto correct = [](const char* text) {
        Battle()->BattleUI()->ChatManager()->UpdateOwnMessage(
            Ostravins::ChatTargetType::Party, Log()[0]->OwnMessageId, text);
    };
    correct("Over ****!");
    EXPECT_TRUE(Driver::Shows("ChatSlideMsgObject/MessageText") && Driver::Shows("Over ****!"))
        << "he reads it as the others do";
    EXPECT_TRUE(Driver::Shows("Say something")) << "the field is free again";
    // What was begun is taken up again, and what is given up leaves it as it was.
    ASSERT_TRUE(Press("inputMessageButton"));
    engine::Input::FeedText("On my w");
    ASSERT_TRUE(Press("inputRoot/stampButton"));
    ASSERT_TRUE(Press("closeArea"));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("inputMessageButton"));
    ASSERT_TRUE(PlayUntil([] { return engine::ScreenKeyboard::IsVisible(); }, 5));
    engine::Input::FeedText("rong side");
    StepSeconds(0.1);
    EXPECT_TRUE(Driver::Shows("On my wrong side"));
    Driver::Back();
    StepSeconds(0.5);
    EXPECT_TRUE(Driver::Shows("On my w"));
    ASSERT_TRUE(Press("inputMessageButton"));
    Write("ay!");
    EXPECT_TRUE(PlayUntil([] { return Log().back()->Message == "On my way!"; }, 5)) << Driver::Describe();
    ASSERT_TRUE(Press("targetTypeBtn"));
    ASSERT_TRUE(Press("inputMessageButton"));
    const std::string friendly(48, 'o');
    Write(friendly + "h!");
    EXPECT_TRUE(PlayUntil([&] { return Log().back()->Message == friendly; }, 5)) << "no more can be sent";
    ASSERT_TRUE(Press("targetTypeBtn"));
    for (const bool isGivenUp : {true, false}) {
        ASSERT_TRUE(Press("inputRoot/stampButton"));
        StepSeconds(0.5);
        EXPECT_TRUE(Driver::Shows("categoryList"));
        if (isGivenUp) ASSERT_TRUE(Press("closeArea"));
        StepSeconds(0.5);
    }
    const engine::SceneObject* pages = Driver::Find("categoryList/Viewport/Content");
    pages->Child(pages->ChildCount() - 1)->Get<engine::Toggle>()->SetIsOn(true);
    EXPECT_EQ(PictureOf("stampBtnObject/image"), "Ha ha!");
    ASSERT_TRUE(Press("stampBtnObject"));
    ASSERT_TRUE(PlayUntil([] { return Log().back()->StampId != 0; }, 5));
    EXPECT_TRUE(PlayUntil([] { return PictureOf("stampImage") == "Ha ha!"; }, 2)) << "over his head";
    EXPECT_EQ(CommonUI::Instance()->ChatRecord()->StampRecord().front(), Log().back()->StampId);
    StepSeconds(0.3);  // the bar comes down again

    ASSERT_TRUE(Press("chatLogButton"));
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("ChatLogListItem"); }, 5));
    StepSeconds(0.5);
    Battle()->BattleUI()->ChatManager()->SendMessage("Tilde", "Who reads it there", 0, 0);
    StepSeconds(1);
    EXPECT_FALSE(Driver::Shows("Who reads it there")) << "needs it nowhere else";
    const std::string forParty = "Traveller: Over ****!", forFriends = "Traveller: " + friendly,
                      stamp = "Traveller: Ha ha!";
    using Lines = std::vector<std::string>;
    const std::string begun = "Traveller: On my way!";
    EXPECT_EQ(Shown(), (Lines{forParty, begun, forFriends, stamp}));
    const std::pair<const char*, Lines> filters[] = {
        {"friendToggle", {forFriends}},
        {"partyToggle", {forParty, begun, forFriends, stamp}},
        {"friendToggle", {forParty, begun, stamp}},
        {"partyToggle", {forParty, begun, forFriends, stamp}}};
    for (const auto& [toggle, lines] : filters) {
        ASSERT_TRUE(Press(toggle));
        EXPECT_EQ(Shown(), lines) << toggle;
    }
    correct("Over there!");
    EXPECT_EQ(Shown().front(), "Traveller: Over there!") << "so the others read it";
    ASSERT_TRUE(Press("friendToggle"));
    const auto aside = std::make_shared<ChatManager::MessageData>();
    aside->TargetType = Ostravins::ChatTargetType::Party;
    Battle()->BattleUI()->ChatManager()->AddMessageToLog(aside);
    EXPECT_EQ(Shown(), Lines{forFriends});
    ASSERT_TRUE(Press("friendToggle"));
    for (std::size_t i = 0; i <= ChatManager::MaxLog; ++i) {
        const auto line = std::make_shared<ChatManager::MessageData>();
        line->Message = std::to_string(i);
        Battle()->BattleUI()->ChatManager()->AddMessageToLog(line);
    }
    EXPECT_EQ(Log().size(), ChatManager::MaxLog);
    EXPECT_EQ(Log().back()->Message, std::to_string(ChatManager::MaxLog)) << "the oldest goes";
    EXPECT_EQ(Shown().size(), 100u);
    EXPECT_EQ(Shown().back(), ": 300");
    EXPECT_TRUE(PlayUntil([] { return !Driver::Shows("ChatSlideMsgObject"); }, 8)) << "what was said fades";
    ChatManager* chat = Battle()->BattleUI()->ChatManager();
    EXPECT_TRUE(chat->IsOpenSomething());
    chat->CloseSomething();
    EXPECT_FALSE(chat->IsOpenSomething());
    chat->SendMessage("Tilde", "Coming!", 0, 0);
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("Coming!"); }, 5));
    EXPECT_TRUE(Driver::Shows("ChatSlideMsgObject/NameText"));

    for (const std::uint32_t used : {1, 2}) {
        CommonUI::Instance()->ChatRecord()->AddStampRecord(used);
        used == 1 ? CommonUI::Instance()->OnQuit() : CommonUI::Instance()->OnPause(true);
        engine::Settings::Get().Reload();
        CommonUI::Instance()->ChatRecord()->LoadPlayerPrefs();
        EXPECT_EQ(CommonUI::Instance()->ChatRecord()->StampRecord().front(), used) << "the next time it stands first";
    }
}

TEST_F(ChatTest, InAWorldAPartyIsSpokenToFirst) {
    using enum Ostravins::ChatTargetType;
    ASSERT_TRUE(PlayToWorld(2));
    Own()->IncrInvincibleCount();
    ChatManager* chat = Battle()->BattleUI()->ChatManager();
    const auto turns = [&](int times) {
        StepSeconds(0.1);
        std::vector targets{chat->TargetType()};
        for (int i = 0; i < times; ++i) {
            EXPECT_TRUE(Press("targetTypeBtn"));
            StepSeconds(0.5);
            targets.push_back(chat->TargetType());
        }
        return targets;
    };
    using Targets = std::vector<Ostravins::ChatTargetType>;
    EXPECT_EQ(turns(2), (Targets{Everyone, Friend, Everyone}));
    const std::uint32_t me = Battle()->PlayerManager()->MyUserInfo()->ActorId;
    BattleDataContainer::SetParty(7, {me, 91});
    EXPECT_EQ(turns(3), (Targets{Party, Friend, Everyone, Party}));
    BattleDataContainer::SetParty(0, {me});
    EXPECT_EQ(turns(2), (Targets{Everyone, Friend, Everyone}));

    // What it opened outside of the battle goes with it, too.
    ASSERT_TRUE(Press("inputMessageButton"));
    ASSERT_TRUE(Press("doubleRightButton"));
    ASSERT_TRUE(PlayUntil([] { return engine::ScreenKeyboard::IsVisible(); }, 5));
    Battle()->BackToHome(false);
    ASSERT_TRUE(PlayUntil([this] { return !IsAt("GameBattle"); }));
    EXPECT_FALSE(engine::ScreenKeyboard::IsVisible()) << "it would take all that is typed in the town";
}

}  // namespace
