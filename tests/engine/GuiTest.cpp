/*
 * Draws a menu anew from its own fields and works it through Driver as a finger would, then reads
 * the fields to see what arrived. A press, hold, drag or typed text reaches the control of that
 * name, and OnGui writes the outcome back. After a test changes a field itself, it steps so that
 * the controls on screen follow.
 */
#include "engine/Gui.h"

#include "engine/Canvas.h"
#include "engine/Driver.h"
#include "tests/support/WorldTest.h"

using engine::Driver;
using engine::Gui;

namespace {

/// A menu with one control of each kind.
class Menu : public engine::Component {
public:
    int shakes = 0, turns = 0, chosen = -1;
    bool hides = false, isWarned = false, mayShake = true;
    std::string id = "12";
    std::vector<std::string> lines;
    engine::Vec2 position{0, 0};

    void OnGui() {
        Gui::Box({4, 4, 312, 608});
        // Area, Enabled, Row and ScrollList hold until the end of their block, so the braces below
        // decide which controls they cover.
        const Gui::Area area({8, 8, 304, 600});
        // Comes and goes above the other controls, which moves them all to another place in the
        // order of calls.
        if (isWarned) Gui::Label("Mind the gap");
        {
            const Gui::Enabled enabled(mayShake);
            if (Gui::Button("Shake")) ++shakes;
        }
        {
            const Gui::Row row(2);
            if (Gui::RepeatButton("<")) --turns;
            if (Gui::RepeatButton(">")) ++turns;
        }
        Gui::Toggle("Hide", hides);
        Gui::TextField("id", id);
        const Gui::ScrollList list("lines", 200, position);
        // A negative answer means that no line was chosen; 0 is the first line.
        if (const int line = Gui::Choice(lines); line >= 0) chosen = line;
    }
};

class GuiTest : public WorldTest {
protected:
    Menu* menu = engine::SceneObject::Make("Menu")->Add<Menu>();
    GuiTest() {
        for (int i = 0; i < 3000; ++i) menu->lines.push_back("line " + std::to_string(i));
        // Draws the menu once, so that Driver has controls to find.
        Step();
    }
};

}  // namespace

TEST_F(GuiTest, ControlsDoWhatAFingerWants) {
    EXPECT_TRUE(Driver::Press("Shake"));
    EXPECT_EQ(menu->shakes, 1) << Driver::Describe();
    EXPECT_TRUE(Driver::Hold(">", 0.5));
    // A repeat button answers true in each frame it is held: half a second at 60 frames makes 30.
    EXPECT_EQ(menu->turns, 30);
    EXPECT_TRUE(Driver::Press("Hide"));
    EXPECT_TRUE(menu->hides);
    EXPECT_TRUE(Driver::Type("Menu/id", "345")) << Driver::Describe();
    EXPECT_EQ(menu->id, "345");

    // What comes in between moves the others on; what was typed stays where it belongs.
    menu->isWarned = true;
    Step();
    EXPECT_TRUE(Driver::Shows("Mind the gap"));
    EXPECT_TRUE(Driver::Shows("345"));
    menu->mayShake = false;
    Step();
    EXPECT_FALSE(Driver::Press("Shake"));
    EXPECT_EQ(menu->shakes, 1);

    menu->SetEnabled(false);
    Step();
    EXPECT_FALSE(Driver::Shows("Hide"));
}

TEST_F(GuiTest, ControlsStandInRowsOneBelowAnother) {
    const auto at = [](const char* name) { return engine::Vec2(Driver::Find(name)->Position()); };
    EXPECT_EQ(at("<").y, at(">").y);
    // Half of the area's width of 304 is 152; the 8 leaves room for a gap.
    EXPECT_NEAR(at(">").x - at("<").x, 152, 8) << "each has half of the row";
    const char* rows[] = {"Shake", "<", "Hide", "Menu/id", "lines"};
    // Height grows upwards here, so each row must lie more than 20 below the one before.
    for (std::size_t i = 1; i < std::size(rows); ++i) EXPECT_GT(at(rows[i - 1]).y, at(rows[i]).y + 20) << rows[i];
}

TEST_F(GuiTest, LongListMakesOnlyWhatShows) {
    EXPECT_TRUE(Driver::Press("line 2"));
    EXPECT_EQ(menu->chosen, 2);
    // A view 200 high shows about six lines of 38, so of 3000 lines fewer than ten objects may
    // exist.
    EXPECT_LT(world.FindObject("Menu/lines/Viewport/Content")->ChildCount(), 10u);

    EXPECT_TRUE(Driver::DragOn("lines", {0, 150}));
    EXPECT_GT(menu->position.y, 100);
    EXPECT_FALSE(Driver::Shows("line 0"));

    menu->position = {0, 38 * 2990};
    Step(2);
    EXPECT_TRUE(Driver::Press("line 2992")) << Driver::Describe();
    EXPECT_EQ(menu->chosen, 2992);
}
