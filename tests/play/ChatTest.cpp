#include "battle/hud/BattleUI.h"
#include "battle/scene/BattleSceneManager.h"
#include "engine/Input.h"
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
    static const std::vector<ChatManager::MessageDataPtr>& Log() {
        return Battle()->BattleUI()->ChatManager()->MsgDataList();
    }
};

TEST_F(ChatTest, TextsAndStampsGoOutAndStandInTheLog) {
    ASSERT_TRUE(PlayToBattle());

    ASSERT_TRUE(Press("inputMessageButton"));
    ASSERT_TRUE(Press("doubleRightButton"));  // the rules of the chat
    ASSERT_TRUE(PlayUntil([] { return engine::ScreenKeyboard::IsVisible(); }, 5));
    engine::Input::FeedText("Over here!");
    StepSeconds(0.1);
    engine::Input::FeedKey(engine::Key::Enter, true);
    StepSeconds(0.1);
    engine::Input::FeedKey(engine::Key::Enter, false);
    ASSERT_TRUE(PlayUntil([] { return !Log().empty() && Log().back()->Message == "Over here!"; }, 5));
    StepSeconds(1);
    EXPECT_TRUE(Driver::Shows("Over here!"));
    ASSERT_TRUE(Press("inputRoot/stampButton"));
    ASSERT_TRUE(Press("stampBtnObject"));
    ASSERT_TRUE(PlayUntil([] { return Log().back()->StampId != 0; }, 5));
    EXPECT_EQ(CommonUI::Instance()->ChatRecord()->StampRecord().front(), Log().back()->StampId);
    StepSeconds(0.3);  // the bar comes down again
    ASSERT_TRUE(Press("chatLogButton"));
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("ChatLogListItem"); }, 5));
    for (std::size_t i = 0; i <= ChatManager::MaxLog; ++i) {
        const auto line = std::make_shared<ChatManager::MessageData>();
        line->Message = std::to_string(i);
        Battle()->BattleUI()->ChatManager()->AddMessageToLog(line);
    }
    EXPECT_EQ(Log().size(), ChatManager::MaxLog);
    EXPECT_EQ(Log().back()->Message, std::to_string(ChatManager::MaxLog)) << "the oldest goes";
}

}  // namespace
