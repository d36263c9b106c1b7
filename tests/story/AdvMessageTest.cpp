#include "engine/Assets.h"
#include "story/AdvMessageWindow.h"
#include "tests/support/WorldTest.h"

namespace {

class AdvMessageTest : public WorldTest {
protected:
    std::string Read(const std::string& userName, const std::string& message) {
        writer->SetUserName(userName);
        writer->StartMessage(message, 0);
        for (int frame = 5; !writer->IsFinish() && frame < 3000; frame += 5) writer->UpdateLogic(frame);
        return writer->Object()->Get<engine::Text>()->PlainText();
    }
    int FramesFor(const std::string& message) {
        writer->StartMessage(message, 0);
        int frame = 0;
        while (!writer->IsFinish() && frame < 3000) writer->UpdateLogic(++frame);
        return frame;
    }
    AdvMessageController* writer = engine::Build<AdvMessageController>();
};

TEST_F(AdvMessageTest, MarkupInANameIsShownAsItIs) {
    for (const char* name : {"Bo", "<b>Bo", "<<i>>", "<name=>", "<color=red>"}) {
        const std::string greeting = "Hi " + std::string(name) + "!";
        EXPECT_EQ(Read(name, "<b>Hi</b> <name=>!"), greeting);
        writer->ShowAllText();
        EXPECT_EQ(writer->Object()->Get<engine::Text>()->PlainText(), greeting);
    }
}

TEST_F(AdvMessageTest, IsToldAtItsOwnPace) {
    EXPECT_GT(FramesFor("<speed=400>Slowly"), 2 * FramesFor("Slowly"));
    EXPECT_LT(FramesFor("<speed=0>Slowly"), FramesFor("Slowly"));
}

}  // namespace
