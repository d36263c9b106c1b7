/*
 * Plays touches, wheel turns and frames to a ScrollRect, then checks where layout groups, fitters
 * and texts put and measure things. Input is fed first and takes effect in the Step that follows,
 * so the order of feeding and stepping matters throughout. The Scrolls fixture builds a fresh view
 * for each test; the Layouts tests build their own objects and work out the expected numbers from
 * paddings, gaps and sizes.
 */
#include <fmt/format.h>

#include "engine/Canvas.h"
#include "engine/Driver.h"
#include "tests/support/WorldTest.h"

using namespace engine;

namespace {

/// A view of 300 × 400 whose content hangs from its upper edge.
class Scrolls : public WorldTest {
protected:
    Scrolls() {
        SceneObject* view = SceneObject::Make("view");
        view->SetSizeDelta({300, 400});
        scroll = view->Add<ScrollRect>();
        // Anchors and pivot lie at the upper edge, so the anchored y is how far the content has
        // moved up. It can go 1000 - 400 = 600.
        scroll->content->Place() = {{0.5f, 1}, {0.5f, 1}, {0.5f, 1}, {0, 0}, {300, 1000}};
    }
    ScrollRect* scroll;
    float Top() const { return scroll->content->AnchoredPosition().y; }
};

TEST_F(Scrolls, NormalizedPositionsReadAndWrite) {
    EXPECT_EQ(scroll->Normalized(), Vec2(0, 1));
    scroll->SetNormalized({0.7f, 0.25f});
    // 1 is the beginning and 0 the end: (1 - 0.25) * 600 = 450.
    EXPECT_FLOAT_EQ(Top(), 450);
    EXPECT_EQ(scroll->Normalized(), Vec2(0, 0.25f)) << "what fits across stays at 0";
    // Content as high as the view leaves nothing to scroll, so the position reads 1 and setting
    // 0.5 moves nothing.
    scroll->content->SetSizeDelta({300, 400});
    scroll->content->SetAnchoredPosition({0, 0});
    EXPECT_EQ(scroll->Normalized(), Vec2(0, 1));
    scroll->SetNormalized({0, 0.5f});
    EXPECT_EQ(Top(), 0);
}

TEST_F(Scrolls, ContentFollowsTheFingerAndRunsOn) {
    Vec2 heard{-1, -1};
    scroll->OnValueChanged().Add(Bind(scroll, [&](Vec2 value) { heard = value; }));
    Input::FeedTouch(0, {360, 600}, TouchPhase::Began);
    Step();
    // The finger goes 200 up in ten moves, but the first 20 only start the drag, which leaves 180.
    for (int i = 1; i <= 10; ++i) {
        Input::FeedTouch(0, {360, 600 + i * 20}, TouchPhase::Moved);
        Step();
    }
    EXPECT_FLOAT_EQ(Top(), 180) << "from where the drag began";
    EXPECT_FLOAT_EQ(heard.y, 1 - 180.0f / 600);
    EXPECT_TRUE(scroll->IsDragging());
    Input::FeedTouch(0, {360, 800}, TouchPhase::Ended);
    Step();
    EXPECT_GT(scroll->Velocity().y, 400);
    // The speed of the finger carries the content on after it is lifted.
    Step(10);
    EXPECT_GT(Top(), 250);
    Driver::TapAt({360, 600});
    EXPECT_EQ(scroll->Velocity(), Vec2(0, 0)) << "a finger stops it";
    scroll->SetVelocity({0, 3000});
    StepSeconds(3);
    EXPECT_FLOAT_EQ(Top(), 600) << "never beyond its end for long";
    scroll->SetNormalized({0, 1});
    scroll->SetVelocity({0, 3000});
    Step(3);
    // Setting a position must also end the run, or the speed left over would carry the list away
    // in the next ten steps.
    scroll->SetNormalized({0, 1});
    Step(10);
    EXPECT_NEAR(Top(), 0, 0.01f) << "a list that is sent to its beginning stays there";
    scroll->SetNormalized({0, 0});
    scroll->SetVelocity({0, -3000});
    Step();
    // Hiding the view drops its speed; it must not run on when it is shown again.
    for (const bool isShown : {false, true}) scroll->Object()->SetActive(isShown);
    const float there = Top();
    Step(10);
    EXPECT_FLOAT_EQ(Top(), there) << "a list that comes back stands still";
}

// Calls of turn build on each other, since the content stays where the last one left it. A notch
// moves 80: from 600, two notches back give 600 - 160 = 440. Large turns stop at the ends, 0 and
// 600, and a mouse beside the view leaves the 80 as it was.
TEST_F(Scrolls, TheWheelTurnsWhatLiesUnderTheMouse) {
    const auto turn = [&](Vec2 mouse, float notches) {
        Input::FeedMouseMove(mouse);
        Input::FeedWheel(notches);
        Step(2);
        return Top();
    };
    EXPECT_FLOAT_EQ(turn({360, 600}, -1), 80) << "a row or so";
    EXPECT_FLOAT_EQ(turn({10, 600}, -1), 80) << "nothing scrolls there";
    EXPECT_FLOAT_EQ(turn({360, 600}, -100), 600);
    EXPECT_FLOAT_EQ(turn({360, 600}, 2), 440);
    EXPECT_FLOAT_EQ(turn({360, 600}, 100), 0);
}

TEST_F(Scrolls, PullsBackFromBeyondTheEdge) {
    Input::FeedTouch(0, {360, 600}, TouchPhase::Began);
    Step();
    // A short first move gets the drag going, so that the next 200 downwards count as pull. Past
    // the edge the content follows by less than the finger: Top ends between -50 and -110, not at
    // -200.
    Input::FeedTouch(0, {360, 589}, TouchPhase::Moved);
    Step();
    Input::FeedTouch(0, {360, 389}, TouchPhase::Moved);
    Step();
    EXPECT_LT(Top(), -50);
    EXPECT_GT(Top(), -110) << "it gives way ever less";
    Input::FeedTouch(0, {360, 389}, TouchPhase::Ended);
    StepSeconds(1);
    EXPECT_NEAR(Top(), 0, 0.01f);

    // Clamped has no give at all, so the same pull leaves the content at its edge.
    scroll->movement = ScrollRect::Movement::Clamped;
    Driver::Drag({360, 600}, {360, 400});
    EXPECT_NEAR(Top(), 0, 0.01f);
}

TEST_F(Scrolls, TheBarShowsAndMovesTheView) {
    SceneObject* bar = SceneObject::Make("bar");
    bar->SetAnchoredPosition({200, 0});
    bar->SetSizeDelta({20, 400});
    scroll->verticalScrollbar = bar->Add<Scrollbar>();
    const SceneObject* handle = SceneObject::Make("handle", bar);
    scroll->verticalScrollbar->handle = bar->Find("handle")->Add<Image>();
    Step();
    // The handle takes 400 / 1000 of the bar, 160 of 400. Its middle can thus go from 200 - 80 =
    // 120 down to -120.
    EXPECT_FLOAT_EQ(handle->LocalPosition().y, 120) << "at the upper end";
    EXPECT_FLOAT_EQ(scroll->verticalScrollbar->value, 1);
    EXPECT_FLOAT_EQ(scroll->verticalScrollbar->size, 0.4f);
    // 300 is more than the 240 the handle can travel, so the drag ends at the lower end and the
    // content at 600.
    EXPECT_TRUE(Driver::DragOn("bar", {0, -300}));
    Step();
    EXPECT_FLOAT_EQ(Top(), 600);
    EXPECT_FLOAT_EQ(handle->LocalPosition().y, -120);
}

TEST_F(Scrolls, CellsOutsideTheViewCantBePressed) {
    SceneObject* cell = SceneObject::Make("cell", scroll->content);
    cell->Place() = {{0.5f, 1}, {0.5f, 1}, {0.5f, 1}, {0, -700}, {300, 100}};
    cell->Add<Button>();
    // The cell starts 700 below the content's upper edge and the view shows 400, so it is cut off
    // and must not take a press.
    EXPECT_FALSE(Driver::Press("cell"));
    SceneObject* below = SceneObject::Make("below");
    below->Place() = cell->Place();
    below->SetSizeDelta({300, 100});
    below->SetAnchoredPosition({0, -1140});
    // As first sibling it lies beneath the view, so the press reaches it only if the hidden cell
    // lets it through.
    below->SetSiblingIndex(0);
    below->Add<Button>();
    EXPECT_TRUE(Driver::Press("below")) << "the cell would lie above it";
    // Moves the content up by 600, which brings the cell to 100 below the view's upper edge.
    scroll->SetNormalized({0, 0});
    EXPECT_TRUE(Driver::Press("cell"));
}

class Layouts : public WorldTest {
protected:
    static SceneObject* Add(SceneObject* parent, Vec2 size) {
        SceneObject* child = SceneObject::Make("child", parent);
        child->SetSizeDelta(size);
        return child;
    }
};

TEST_F(Layouts, StackTheirChildrenWhenSomethingChanged) {
    SceneObject* window = SceneObject::Make("window");
    window->SetSizeDelta({400, 10});
    window->Add<ContentSizeFitter>();
    LayoutGroup* group = window->Add<LayoutGroup>();
    // Left, right, top, bottom.
    group->padding = {10, 10, 20, 30};
    group->spacing = {0, 5};
    group->align = TextAlign::UpperCenter;
    Text* text = Add(window, {200, 1})->Add<Text>();
    text->fontSize = 20;
    text->SetText("a long sentence that takes two lines");
    text->Object()->Add<ContentSizeFitter>();
    SceneObject* button = Add(window, {100, 40});
    Step();
    // Two lines of 1.2 times the font size: 2 * 24 = 48. The fitter on the text sets this height,
    // and the window's fitter has to count it in the same step.
    EXPECT_FLOAT_EQ(text->Object()->Size().y, 48);
    EXPECT_FLOAT_EQ(window->Size().y, 20 + 48 + 5 + 40 + 30);
    EXPECT_EQ(text->Object()->LocalPosition().x, 0);
    // Local positions count from the window's middle with y upwards, so this goes down from the
    // upper edge to the middle of the button.
    EXPECT_FLOAT_EQ(button->LocalPosition().y, window->Size().y / 2 - 20 - 48 - 5 - 20);

    const Vec2 place = button->AnchoredPosition();
    // Moving a child by hand doesn't call for a new layout, so the step leaves it there.
    button->SetAnchoredPosition({0, 0});
    Step();
    EXPECT_EQ(button->AnchoredPosition(), Vec2(0, 0)) << "the game may move what was laid out";
    text->Object()->SetActive(false);
    Step();
    // The hidden text gives up its 48 and the gap of 5, and the new layout also takes back the
    // move made by hand.
    EXPECT_FLOAT_EQ(button->AnchoredPosition().y, place.y + 53);
}

TEST_F(Layouts, GridsAndElementsDivideTheRoom) {
    SceneObject* pane = SceneObject::Make("pane");
    pane->SetSizeDelta({400, 300});
    LayoutGroup* group = pane->Add<LayoutGroup>();
    group->direction = LayoutGroup::Direction::Grid;
    group->columns = 3;
    group->cellSize = {50, 40};
    group->spacing = {10, 20};
    for (int i = 0; i < 4; ++i) Add(pane, {1, 1});
    group->Apply();
    // Three columns and two rows: 3 * 50 + 2 * 10 = 170 and 2 * 40 + 20 = 100.
    EXPECT_EQ(group->PreferredSize(), Vec2(170, 100));
    // The fourth child opens the second row. Its middle lies 40 + 20 + 20 = 80 below the pane's
    // upper edge.
    EXPECT_EQ(pane->Child(3)->AnchoredPosition(), Vec2(25, -80));
    EXPECT_EQ(pane->Child(2)->AnchoredPosition(), Vec2(145, -20));

    group->direction = LayoutGroup::Direction::Horizontal;
    pane->Child(0)->Add<LayoutElement>()->ignoresLayout = true;
    pane->Child(1)->Add<LayoutElement>()->preferredWidth = 100;
    pane->Child(2)->Add<LayoutElement>()->flexibleWidth = 1;
    group->Apply();
    EXPECT_EQ(pane->Child(1)->Size().x, 100);
    // Child 0 is left out. The 50 belongs to child 3, which still has the cell size from the grid
    // pass above, so the order of the two halves matters. Two gaps of 10 make the 20.
    EXPECT_EQ(pane->Child(2)->Size().x, 400 - 100 - 50 - 20);
    // It ends at the right edge: 400 - 25 = 375 from the left, 175 from the middle.
    EXPECT_EQ(pane->Child(3)->LocalPosition().x, 175);
}

/// A pane of 400 × 300 with three things of 50 × 40, and where they stand then: their upper left corners and sizes.
TEST_F(Layouts, PutThingsWhereTheirDataSay) {
    using Direction = LayoutGroup::Direction;
    const struct {
        const char* name;
        std::function<void(LayoutGroup&, std::array<SceneObject*, 3>)> set;
        const char* places;
    } cases[] = {
        {"side by side", [](auto& group, auto) { group.direction = Direction::Horizontal; },
         "0,0 50x40, 50,0 50x40, 100,0 50x40"},
        {"one below another", [](auto&, auto) {}, "0,0 50x40, 0,40 50x40, 0,80 50x40"},
        {"with gaps and an edge",
         [](auto& group, auto) {
             group.spacing = {7, 5}, group.padding = {10, 20, 30, 40};
         },
         "10,30 50x40, 10,75 50x40, 10,120 50x40"},
        {"in the lower right corner",
         [](auto& group, auto) {
             // Right and bottom padding count here: the things end at 400 - 20 = 380 across and
             // the last at 300 - 40 = 260 down.
             group.align = TextAlign::LowerRight, group.padding = {10, 20, 30, 40};
         },
         "330,140 50x40, 330,180 50x40, 330,220 50x40"},
        {"in the middle of a row",
         [](auto& group, auto) { group.direction = Direction::Horizontal, group.align = TextAlign::MiddleCenter; },
         "125,130 50x40, 175,130 50x40, 225,130 50x40"},
        {"as large as they would like",
         [](auto&, auto things) {
             auto* first = things[0]->template Add<LayoutElement>();
             // A preferred width of 0 is a wish like any other and makes the thing 0 wide.
             first->preferredWidth = 0, first->preferredHeight = 70;
             auto* second = things[1]->template Add<LayoutElement>();
             // The minimum of 20 beats the preferred 10. Growing across the stack fills the whole
             // width, 400.
             second->preferredHeight = 10, second->minHeight = 20, second->flexibleWidth = 1;
         },
         "0,0 0x70, 0,70 400x20, 0,90 50x40"},
        {"what may grow shares the rest",
         [](auto&, auto things) {
             // 300 - 3 * 40 = 180 is left over and goes out as 1 to 2, so the heights become 40 +
             // 60 = 100 and 40 + 120 = 160.
             things[1]->template Add<LayoutElement>()->flexibleHeight = 1;
             things[2]->template Add<LayoutElement>()->flexibleHeight = 2;
         },
         "0,0 50x40, 0,40 50x100, 0,140 50x160"},
        {"and leaves an edge",
         [](auto& group, auto things) {
             // 400 - 10 - 20 - 150 = 220 is left over, and the middle one takes it all: 50 + 220 =
             // 270.
             group.direction = Direction::Horizontal, group.padding = {10, 20, 30, 40};
             things[1]->template Add<LayoutElement>()->flexibleWidth = 1;
         },
         "10,30 50x40, 60,30 270x40, 330,30 50x40"},
        {"a hidden one leaves no gap",
         [](auto& group, auto things) {
             group.spacing = {5, 5}, things[0]->SetActive(false);
         },
         "0,0 50x40, 0,45 50x40"},
        {"a small one takes little room",
         [](auto&, auto things) {
             // The scale counts for the room taken, 40 * 0.25 = 10, while the size told stays
             // 50x40.
             things[0]->SetLocalScale({0.5f, 0.25f, 1});
         },
         "0,0 50x40, 0,10 50x40, 0,50 50x40"},
        {"a last row that is not full",
         [](auto& group, auto) {
             // The two columns take 180 and start at 220; the lone third thing keeps to the right,
             // at 310.
             group.direction = Direction::Grid, group.columns = 2, group.cellSize = {90, 80};
             group.align = TextAlign::UpperRight;
         },
         "220,0 90x80, 310,0 90x80, 310,80 90x80"},
    };
    for (const auto& [name, set, places] : cases) {
        SceneObject* pane = SceneObject::Make("pane");
        pane->SetSizeDelta({400, 300});
        auto* group = pane->Add<LayoutGroup>();
        std::array<SceneObject*, 3> things;
        for (SceneObject*& thing : things) thing = Add(pane, {50, 40});
        set(*group, things);
        Step();
        std::string told;
        for (const SceneObject* thing : things) {
            if (!thing->IsActive()) continue;
            const Vec2 scale(thing->LocalScale()), size = thing->Size();
            // Half the scaled size leads from the middle to the upper left corner. Adding 200 and
            // taking y from 150 then counts from the pane's corner, downwards.
            const Vec2 corner = Vec2(thing->LocalPosition()) + Vec2(-0.5f, 0.5f) * size * scale;
            told += fmt::format("{}{:.0f},{:.0f} {:.0f}x{:.0f}", told.empty() ? "" : ", ", corner.x + 200,
                                150 - corner.y, size.x, size.y);
        }
        EXPECT_EQ(told, places) << name;
        DestroyNow(pane);
    }
}

TEST_F(Layouts, AskForTheRoomThatTheirElementSays) {
    SceneObject* box = SceneObject::Make("box");
    EXPECT_EQ(PreferredSize(*box), Vec2(0, 0));
    box->Add<Image>()->SetSprite(std::make_shared<Sprite>("picture", Vec2(30, 50)));
    EXPECT_EQ(PreferredSize(*box), Vec2(30, 50));
    LayoutElement* element = box->Add<LayoutElement>();
    // Overrides the sprite's 30, while a minimum height of 40 changes nothing under its 50.
    element->preferredWidth = 0;
    element->minHeight = 40;
    EXPECT_EQ(PreferredSize(*box), Vec2(0, 50));
    element->preferredHeight = 20;
    element->minWidth = 10;
    // The preferred 20 replaces the sprite's 50 and is then raised to the minimum of 40; the width
    // goes from 0 to 10 likewise.
    EXPECT_EQ(PreferredSize(*box), Vec2(10, 40)) << "never less than the least";
}

TEST_F(Layouts, TextsMeasureByTheirMetric) {
    Text* text = SceneObject::Make("text")->Add<Text>();
    text->fontSize = 10;
    text->Object()->SetSizeDelta({60, 20});
    const struct {
        const char* text;
        float width, height;
        std::vector<std::string> lines;
    } cases[] = {
        {"", 0, 0, {}},
        {"HP 10", 25, 12, {"HP 10"}},
        {"<color=#fde06b>日本</color>", 20, 12, {"日本"}},
        {"a < b, <3 and <Zed>", 95, 24, {"a < b, <3", "and <Zed>"}},
        {"日本語の長い文章です", 100, 24, {"日本語の長い", "文章です"}},
        {"one\n\ntwo", 15, 36, {"one", "", "two"}},
        {"abcdefghijklmnop", 80, 24, {"abcdefghijkl", "mnop"}},
    };
    for (const auto& expected : cases) {
        text->SetText(expected.text);
        EXPECT_FLOAT_EQ(text->PreferredWidth(), expected.width) << expected.text;
        EXPECT_FLOAT_EQ(text->PreferredHeight(), expected.height) << expected.text;
        EXPECT_EQ(text->Lines(60), expected.lines);
    }
}

}  // namespace
