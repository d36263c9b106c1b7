/*
 * Tests the register of open windows, which decides what the back key closes next, and
 * ScalingWindow, which opens and closes with an animation. A window is held by an OpenWindow
 * object that enters it on opening and takes it out on Leave() or when destroyed. In the tests a
 * close writes the window's name and being taken away writes it with a minus sign, so the string
 * shows who was asked and in which order.
 */
#include "ui/OpenWindow.h"

#include "engine/Canvas.h"
#include "engine/SceneObject.h"
#include "engine/Tween.h"
#include "tests/support/WorldTest.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIHeader.h"
#include "ui/ScalingWindow.h"

namespace {

class OpenWindowTest : public WorldTest, public engine::Referable {
protected:
    struct Window {
        engine::SceneObject* object = engine::SceneObject::Make("window");
        OpenWindow open;
    };
    // Without canGo there's no action for being taken away, which marks a window that must be
    // answered. The actions hold the window by reference, so it must not move or end before they
    // have run.
    void Open(Window& window, const std::string& name, bool canGo = true,
              OpenWindow::Layer layer = OpenWindow::Layer::Uppermost) {
        const auto note = [this, &window](const std::string& text) {
            return engine::Bind(this, [this, &window, text] {
                told += text;
                window.open.Leave();
            });
        };
        // The new entry is made before the assignment gives up the old one, so a window opened
        // anew is entered twice for a moment.
        window.open = OpenWindow(window.object, note(name), canGo ? engine::Action(note("-" + name)) : nullptr, layer);
    }
    std::string told;
};

TEST_F(OpenWindowTest, TheBackKeyClosesWhatLiesOnTop) {
    Window a, b, c;
    Open(a, "a");
    Open(b, "b");
    Open(c, "c");
    Open(a, "a");  // opened anew it lies above the others
    b.object->SetActive(false);
    EXPECT_EQ(OpenWindow::Uppermost(), a.object);
    EXPECT_TRUE(OpenWindow::CloseUppermost());
    EXPECT_TRUE(OpenWindow::CloseUppermost());
    EXPECT_FALSE(OpenWindow::CloseUppermost());  // what doesn't show can't be closed
    EXPECT_EQ(told, "ac");
}

TEST_F(OpenWindowTest, WhatOpensBelowIsClosedAfterwards) {
    Window notice, bag;
    Open(notice, "n");
    // Opened later, yet on a lower layer than the notice, so the back key reaches it second.
    Open(bag, "b", true, OpenWindow::Layer::Own);
    EXPECT_TRUE(OpenWindow::CloseUppermost());
    EXPECT_TRUE(OpenWindow::CloseUppermost());
    EXPECT_EQ(told, "nb");
}

TEST_F(OpenWindowTest, TheHeaderStaysUpWithAWindowThatOpensAnew) {
    const auto order = [](const engine::SceneObject* object) { return object->Get<engine::Canvas>()->order; };
    const engine::SceneObject* header = CommonUI::Instance()->CommonHeader()->Object();
    Window list;
    for (int times = 0; times < 2; ++times) {
        Open(list, "l", true, OpenWindow::Layer::BelowHeader);
        EXPECT_GT(order(header), order(list.object));
    }
    list.open.Leave();
    EXPECT_EQ(order(header), 0);
}

TEST_F(OpenWindowTest, WhatMustBeAnsweredStaysWhenAllElseIsTakenAway) {
    Window notice, hidden, top;
    Open(notice, "n", false);
    Open(hidden, "h");
    hidden.object->SetActive(false);
    Open(top, "t");
    // Goes from the top down and includes windows that don't show; the notice has no action for it
    // and stays.
    OpenWindow::TakeAwayAll();
    EXPECT_EQ(told, "-t-h");
    EXPECT_EQ(OpenWindow::Uppermost(), notice.object);
}

TEST_F(OpenWindowTest, WhatClosesCoversTheOthersUntilItHasGone) {
    Window room, question;
    Open(room, "r");
    Open(question, "q");
    question.open.Leave(engine::Play(engine::Scale(question.object, {0, 0, 0}, 0.2)));
    // While the question shrinks, the key counts as used, hence true, but no close action runs.
    for (int i = 0; i < 3; ++i) EXPECT_TRUE(OpenWindow::CloseUppermost());
    EXPECT_EQ(told, "") << "a second press of the back key would leave the room";
    StepSeconds(0.3);
    Open(question, "q");
    question.open.Leave(engine::Play(engine::Scale(question.object, {0, 0, 0}, 0.2)));
    // Ends the leaving, so the back key reaches the question again before the room.
    Open(question, "q");  // asked again while it still goes
    EXPECT_TRUE(OpenWindow::CloseUppermost());
    EXPECT_TRUE(OpenWindow::CloseUppermost());
    EXPECT_EQ(told, "qr");
}

TEST_F(OpenWindowTest, GrowsAndShrinksOnceHoweverOftenItIsAskedFor) {
    ScalingWindow window(0.2f);
    engine::SceneObject *cover = engine::SceneObject::Make("cover"), *list = engine::SceneObject::Make("list", cover),
                        *page = engine::SceneObject::Make("page", cover);
    page->SetActive(false);
    const auto tell = [this](const char* what) { return engine::Bind(this, [this, what] { told += what; }); };
    const auto toldAfter = [this](double seconds) {
        StepSeconds(seconds);
        return std::exchange(told, "");
    };
    window.OpenOver(cover, list, tell("back "), tell("open "));
    EXPECT_EQ(toldAfter(0.1), "");
    EXPECT_LT(list->LocalScale().x, 1);
    // The second request joins the opening under way: both callbacks come at its end, in order.
    // Asked once more when the list is open, it tells at once.
    window.Open(list, tell("open too "));
    EXPECT_EQ(toldAfter(0.2), "open open too ");
    window.Open(list, tell("is open "));
    EXPECT_EQ(toldAfter(0), "is open ");
    // Runs just the action for the back key; the window stays until Close() is called below.
    EXPECT_TRUE(OpenWindow::CloseUppermost());
    EXPECT_EQ(toldAfter(0), "back ");

    window.Close(tell("closed "));
    EXPECT_EQ(toldAfter(0.1), "");
    window.Close(tell("closed too "));
    EXPECT_EQ(toldAfter(0), "");
    EXPECT_EQ(toldAfter(0.2), "closed closed too ");
    EXPECT_FALSE(cover->IsActive());
    window.Close(tell("is closed "));
    EXPECT_EQ(toldAfter(0), "is closed ");

    window.OpenOver(cover, list, nullptr);
    window.Close(tell("closed "));
    StepSeconds(0.1);
    window.OpenOver(cover, list, nullptr, tell("open "));
    // Opening ends the interrupted close at once, while the opening's own callback waits for the
    // animation.
    EXPECT_EQ(toldAfter(0), "closed ");
    EXPECT_EQ(toldAfter(0.3), "open ");
    EXPECT_TRUE(list->IsActive()) << "the end of its closing doesn't hide it";
    window.Open(page);
    StepSeconds(0.3);
    EXPECT_TRUE(page->IsActive());
    EXPECT_FALSE(list->IsActive()) << "one at a time";
}

TEST_F(OpenWindowTest, GoesWithItsOwner) {
    {
        // The entry goes with the OpenWindow member at the end of the block; nobody calls Leave().
        Window window;
        Open(window, "w");
        EXPECT_TRUE(OpenWindow::Uppermost());
    }
    EXPECT_FALSE(OpenWindow::CloseUppermost());
}

}  // namespace
