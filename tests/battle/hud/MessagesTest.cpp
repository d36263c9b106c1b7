#include <array>

#include "battle/hud/messages/BattleInstanceMessageController.h"
#include "battle/hud/messages/BattleInstanceWindowController.h"
#include "battle/hud/messages/BattleUIActionMsgManager.h"
#include "battle/hud/messages/LevelUpSlideObjController.h"
#include "engine/Clock.h"
#include "engine/Driver.h"
#include "tests/support/WorldTest.h"

namespace {

using engine::Driver;

class MessagesTest : public WorldTest {
protected:
    engine::Action Note(std::string what) {
        return engine::Bind(&owner, [this, what = std::move(what)] {
            said.push_back(what + " " + std::to_string(std::lround((Now() - start) * 10)));
        });
    }
    static double Now() { return engine::Clock::Get().Now().InSeconds(); }
    /// What was said, with its time in tenths of a second.
    std::vector<std::string> Take() { return std::exchange(said, {}); }
    struct Owner : engine::Referable {
    } owner;
    std::vector<std::string> said;
    double start = Now();
};

TEST_F(MessagesTest, NoticesCrossTheScreenOneAfterAnother) {
    auto* notices = engine::Build<BattleInstanceMessageController>(nullptr, engine::Form::Full);
    notices->Init(1080);
    const auto run = [&](double seconds) {
        for (const double end = Now() + seconds; Now() < end; Step()) notices->UpdateLogic();
    };
    start = Now();
    for (const char* text : {"a", "b", "c"}) notices->RegisterMessage(text, Note(text));
    run(0.7);
    EXPECT_TRUE(Driver::Shows("a"));
    EXPECT_FALSE(Driver::Shows("b"));
    run(4);
    EXPECT_EQ(Take(), (std::vector<std::string>{"a 14", "b 26", "c 38"}));

    // What comes first doesn't end before the others are read.
    start = Now();
    for (const char* text : {"a", "b"}) notices->RegisterMessage(text, Note(text));
    notices->RegisterFirst("c", Note("c"));
    run(0.7);
    EXPECT_TRUE(Driver::Shows("c"));
    run(4);
    EXPECT_EQ(Take(), (std::vector<std::string>{"a 26", "b 38", "c 38"}));

    // Whoever waits for a notice is told though it never shows.
    start = Now();
    notices->RegisterMessage("d", Note("d"));
    notices->RegisterMessage("e", Note("e"));
    run(0.1);
    notices->Stop();
    notices->RegisterMessage("f", Note("f"));
    EXPECT_EQ(Take(), (std::vector<std::string>{"d 1", "e 1", "f 1"}));
    notices->Reset();
    notices->RegisterMessage("g", nullptr);
    run(0.5);
    EXPECT_TRUE(Driver::Shows("g"));
    notices->EndSequence();
    run(3);
    EXPECT_TRUE(notices->IsActiveObj());
    notices->EndSequenceComplete();
    EXPECT_FALSE(Driver::Shows("g"));
}

TEST_F(MessagesTest, WindowsComeInTurnAndAreAnsweredOnce) {
    auto* windows = engine::Build<BattleInstanceWindowController>(nullptr, engine::Form::Full);
    windows->HomeInit();
    const auto ask = [&](const std::string& text) {
        InstanceWindowData data;
        data.SetNormalTwoBtn(text, "Yes", Note(text + " yes"), "No", Note(text + " no"));
        windows->RegisterWindow(data);
    };
    ask("first");
    ask("second");
    StepSeconds(0.3);
    ASSERT_TRUE(Driver::Press("Yes"));
    windows->OnBackKey();
    EXPECT_EQ(said.size(), 1u);
    StepSeconds(0.6);
    EXPECT_TRUE(Driver::Shows("second"));
    windows->OnBackKey();
    StepSeconds(0.3);
    ASSERT_EQ(said.size(), 2u);
    EXPECT_TRUE(said[1].starts_with("second no"));
    EXPECT_FALSE(windows->IsWndActivating());

    ask("third");
    windows->Reset();
    ask("fourth");
    StepSeconds(0.5);
    EXPECT_TRUE(Driver::Shows("fourth")) << "the end of the one before must not take it along";
}

TEST_F(MessagesTest, SmallNewsComeWithTimeToReadThem) {
    BattleUIActionMsgManager news;
    auto* root = engine::SceneObject::Make("root");
    root->Place();
    news.Init(root);
    const auto run = [&](double until) {
        for (; Now() - start < until; Step()) news.UpdateLogic();
    };
    start = Now();
    news.RegisterMessage(std::array<std::string, 3>{"a", "b\nc", "d"}, true);
    run(0.45);
    EXPECT_TRUE(Driver::Shows("a"));
    EXPECT_FALSE(Driver::Shows("b\nc"));
    run(1.4);
    EXPECT_TRUE(Driver::Shows("b\nc"));
    EXPECT_FALSE(Driver::Shows("d")) << "two lines take twice as long";
    run(1.9);
    const float before = Driver::Find("d")->Position().y;
    news.RegisterMessage(std::array<std::string, 1>{"e"}, true);
    run(2.4);
    EXPECT_FALSE(Driver::Shows("e"));
    EXPECT_NEAR(Driver::Find("d")->Position().y, before + 40, 0.5) << "a gap comes first";
    run(6.6);
    EXPECT_FALSE(Driver::Shows("a"));
    EXPECT_TRUE(Driver::Shows("e"));
    for (int i = 1; i < 25; ++i) {
        const std::string late = "news " + std::to_string(i);
        news.RegisterMessage(std::array<std::string, 1>{late}, false);
        run(6.6 + 2 * i);
        EXPECT_TRUE(Driver::Shows(late)) << late;
    }
}

TEST_F(MessagesTest, GainsOfALevelUpShowFourAtATime) {
    LevelUpSlideObjController gains;
    auto* root = engine::SceneObject::Make("root");
    root->Place();
    gains.Init(root, Note("end"));
    gains.Reset();
    start = Now();
    for (int i = 1; i <= 7; ++i) gains.RegisterParam("gain " + std::to_string(i), i);
    const auto run = [&](double until) {
        while (Now() - start < until) {
            gains.UpdateLogic();
            Step();
        }
    };
    run(1.9);
    EXPECT_TRUE(Driver::Shows("gain 1"));
    EXPECT_TRUE(Driver::Shows("gain 4"));
    EXPECT_GT(Driver::Find("gain 1")->Position().y, Driver::Find("gain 2")->Position().y + 30) << "each in its line";
    run(2.6);
    EXPECT_FALSE(Driver::Shows("gain 1"));
    EXPECT_TRUE(Driver::Shows("gain 5"));
    run(9);
    EXPECT_EQ(said.size(), 1u);
}

}  // namespace
