#include "social/chat/ChatView.h"

#include "tests/support/WorldTest.h"

namespace {

TEST_F(WorldTest, ABalloonShowsWhatItsActorSaysOneAfterTheOther) {
    constexpr std::uint32_t actor = 3, newcomer = 4, first = 1, second = 2;
    auto* view = engine::Build<ChatView>(nullptr, engine::Form::Full);
    view->Init(std::make_shared<const ChatStampTable>(nullptr), 1);
    view->AddActorBalloon(actor, view->Object(), ChatBalloon::ArrowPos::Bottom);
    view->Message(actor, "Come here, all of you!", first);
    view->Message(actor, "Late", second);
    view->UpdateOwnMessage(second, "Too late");
    view->UpdateLogic(0);
    const auto said = [view] { return view->Object()->GetInChildren<engine::Text>()->GetText(); };
    EXPECT_EQ(said(), "Come here, all o...");
    view->UpdateOwnMessage(first, "Come!");
    EXPECT_EQ(said(), "Come!");
    view->UpdateLogic(1);
    EXPECT_EQ(said(), "Come!") << "half of its time";
    view->UpdateLogic(1);
    EXPECT_EQ(said(), "Too late");
    for (const char* next : {"Sorry", "Where are you?"}) {
        view->UpdateLogic(10);
        StepSeconds(1);
        EXPECT_EQ(view->Object()->GetInChildren<engine::Text>(), nullptr) << "it has gone before: " << next;
        view->Message(actor, next, 0);
        view->UpdateLogic(0);
        EXPECT_EQ(said(), next);
    }
    view->Message(actor, "I must go", 0);
    view->RemoveActorBalloon(actor);
    view->AddActorBalloon(newcomer, view->Object(), ChatBalloon::ArrowPos::Bottom);
    view->UpdateLogic(0);
    EXPECT_EQ(view->Object()->GetInChildren<engine::Text>(), nullptr) << "those weren't the newcomer's words";
}

}  // namespace
