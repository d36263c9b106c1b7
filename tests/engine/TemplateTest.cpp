#include "tests/support/WorldTest.h"

#include "engine/Assets.h"
#include "engine/Canvas.h"
#include "engine/Curve.h"
#include "engine/Driver.h"
#include "engine/TemplateData.h"
#include "engine/Theme.h"

using namespace engine;

namespace template_test {  // names in the data file are unique in the whole program

class Badge : public Component {
public:
    PART(Text, label);
    FIELD(int, number, 7);
};

class Dialog;  // defined below: a part may be only declared

class Panel : public Component {
public:
    PART(Text, title);
    PART(SceneObject, titleObject, "title");
    PART(SceneObject, own, ".");
    PART(Button, ok, "page/");
    PART(Badge, badge);
    PARTS(Badge, rows);
    PARTS(SceneObject, rowObjects, "rows");
    PART(Dialog, dialog);
    PART(Image, extra, Optional);
    PART(SceneObject, cover);
    FIELD(float, fadeTime, 0.5f);
    FIELD(std::vector<int>, steps, {1, 2});
    FIELD(std::uint8_t, level, 3);
    FIELD(Curve, curve);
    FIELD(Vec3, place, 1, 2, 3);
    int notDeclared = 0;
    void OnMade() { rowsWhenMade = static_cast<int>(rows.size()) * titleObject->IsActive(); }
    int rowsWhenMade = 0;
};

class Dialog : public Component {
public:
    PART(Panel, owner, Optional);
    PART(Button, close);
};

class Special : public Panel {
public:
    PART(Text, more);
};

/// A screen that nobody drew.
class Screen : public Component {
public:
    PART(Image, bg);
    PARTS(Button, buttons);
    PART(ScrollRect, list);
    PART(Text, titleText);
    PARTS(Text, texts);
    PART(SceneObject, iconRoot);
    PART(Image, hpGauge);
    PARTS(Badge, badges);
    PART(Image, window);
    PART(Button, close, "window/");
};

/// A page with a picture before its button, and what opens over it.
class Page : public Component {
public:
    PART(Button, start);
    PART(Image, logo);
    PART(SceneObject, details);
    PART(Button, closeButton, "details/");
    PART(Text, words, "details/");
    PART(SceneObject, noteWindow);
    PART(Text, note, "noteWindow/");
};

/// All that it shows comes later.
class Stage : public Component {
public:
    PART(SceneObject, place);
};

class Forgotten : public Component {};

class Russian : public Component {
public:
    PART(Forgotten, forgotten);
    PART(Russian, doll);
};

REGISTER_COMPONENT(Badge)
REGISTER_COMPONENT(Dialog)
REGISTER_COMPONENT(Russian)
REGISTER_TEMPLATE("TemplateTest/Page", Page)
REGISTER_TEMPLATE("TemplateTest/Stage", Stage)
class Misspelt : public Component {
    PART(Text, hangs);
    PART(Text, stretched);
    PART(Text, stands);
    PART(Text, wide);
    PART(Text, adorned);
    PART(SceneObject, there);
    PART(SceneObject, turned);
    PART(SceneObject, layered);
    PARTS(Text, many);
};
REGISTER_TEMPLATE("TemplateTest/Misspelt", Misspelt)

REGISTER_TEMPLATE("TemplateTest/Panel", Panel)
REGISTER_TEMPLATE("TemplateTest/Special", Special)
REGISTER_TEMPLATE("TemplateTest/Screen", template_test::Screen)

}  // namespace template_test

namespace {

using namespace template_test;

class Templates : public WorldTest {
protected:
    Templates() {
        static const bool added = [] {
            AddTemplateData(R"({
                "TemplateTest/Panel": { "rows": { "count": 3, "hidden": true }, "ok": { "interactable": false }, "fadeTime": 0.25, "steps": [4, 5, 6], "level": 300, "curve": [[0, 1], [2, 5]],
                                         "badge/label": "hidden", "rows1": { "number": 9 }, "cover": "covers", "mistyped": 1 },
                "TemplateTest/Special": { "size": [500, 300], "badge": "none", "title": { "column": [3, 3], "size": [0, 40] }, "more": { "in": "page", "at": "top right", "place": [-10, -20] },
                                          "cover": { "covers": [1, 2, 3, 4] } },
                "Panel": { "rows": 2, "fadeTime": 0.75 }, "Badge": { "number": 8 }, "Dialog": { "owner": "none" },
                "TemplateTest/Page": { "covers": true, "behind": [{"look": "panel", "covers": true}, {"text": "Welcome", "place": [0, 0]}],
                                        "start": "covers", "logo": { "size": [300, 300], "place": [0, 0] },
                                        "details": { "size": [400, 400], "hidden": true } },
                "TemplateTest/Stage": "covers",
                "TemplateTest/Misspelt": { "hangs": { "at": "upper left" }, "stretched": { "covers": [1, 2] }, "stands": { "place": [1] },
                                           "wide": { "size": "big" }, "adorned": { "behind": "panel" }, "there": { "position": [1, 2] },
                                           "turned": { "yaw": "left" }, "layered": { "layer": "Nowhere" }, "many": { "count": -1 } },
                "TemplateTest/Screen": { "covers": true, "margins": [0, 0, 200, 100], "buttons": 4, "texts": 9, "badges": 5 }
            })",
                            "test");
            return true;
        }();
        (void)added;
    }
    static Panel* MakePanel() { return Resources::Load<Template>("TemplateTest/Panel")->Make<Panel>(); }
};

TEST_F(Templates, MakeWhatTheirClassesDeclare) {
    Panel* panel = MakePanel();
    EXPECT_EQ(panel->title->Object()->Path(), "Panel/title");
    EXPECT_EQ(panel->titleObject, panel->title->Object());
    EXPECT_EQ(panel->own, panel->Object());
    EXPECT_EQ(panel->ok->Object()->Path(), "Panel/page/ok");
    EXPECT_TRUE(panel->ok->targetGraphic);
    EXPECT_EQ(panel->dialog->close->Object()->Path(), "Panel/dialog/close");
    EXPECT_TRUE(panel->extra);
    EXPECT_FALSE(panel->dialog->owner) << "the data says that there is none";
    EXPECT_EQ(panel->rowsWhenMade, 3);
    ASSERT_EQ(panel->rowObjects.size(), 3u);
    EXPECT_EQ(panel->rowObjects[2], panel->rows[2]->Object());

    EXPECT_FALSE(Build<Panel>()->extra) << "the bare form";
}

TEST_F(Templates, DerivedClassesTakeTheValuesOfTheirBases) {
    Special* special = Resources::Load<Template>("TemplateTest/Special")->Make<Special>();
    EXPECT_TRUE(special->title && !special->badge);
    EXPECT_EQ(special->fadeTime, 0.75f);
    EXPECT_EQ(special->rows.size(), 2u);
    EXPECT_TRUE(complaints.empty()) << complaints.front();
}

TEST_F(Templates, ThingsHangFromTheEdgesOfTheirParent) {
    const Special* special = Resources::Load<Template>("TemplateTest/Special")->Make<Special>();
    SceneObject *page = special->Object()->Find("page"), *more = page->Find("more");
    ASSERT_TRUE(more);
    for (const Vec2 size : {Vec2(300, 200), Vec2(500, 700)}) {
        page->SetSize(size);
        special->Object()->SetSize(size);
        EXPECT_EQ(Vec2(more->LocalPosition()), size / 2.0f - Vec2(10, 20)) << "its upper right corner";
        EXPECT_EQ(special->cover->Size(), size - Vec2(3, 7));
    }
    const SceneObject* column = special->title->Object();  // the last of three
    EXPECT_NEAR(column->Size().x, (500 - 2 * Theme::Margin - 2 * Theme::Gap) / 3, 0.01f);
    EXPECT_NEAR(column->LocalPosition().x + column->Size().x / 2, 250 - Theme::Margin, 0.01f);
}

TEST_F(Templates, AMissingOneIsToldOnceAndGivesNone) {
    EXPECT_FALSE(Resources::Load<Template>("TemplateTest/Nobody"));
    EXPECT_FALSE(Resources::Load<Template>("TemplateTest/Nobody"));
    EXPECT_EQ(complaints.size(), 1u);
}

TEST_F(Templates, TakeValuesFromTheDataFile) {
    const Panel* panel = MakePanel();
    EXPECT_EQ(panel->fadeTime, 0.25f);
    EXPECT_EQ(panel->steps, (std::vector{4, 5, 6}));
    EXPECT_EQ(panel->curve.Evaluate(1), 3);
    EXPECT_EQ(panel->curve.Evaluate(0.5f), 2) << "straight";
    EXPECT_EQ(panel->rows[0]->number, 8) << "the class's own value";
    EXPECT_EQ(panel->rows[1]->number, 9) << "the template knows better";
    EXPECT_FALSE(panel->badge->label->Object()->IsActive());
    EXPECT_FALSE(panel->rows[2]->Object()->IsActive());
    EXPECT_FALSE(panel->ok->interactable);
    EXPECT_EQ(panel->cover->Place().anchorMax, Vec2(1, 1));
    EXPECT_EQ(panel->level, 3);
    EXPECT_TRUE(HasComplaint("TemplateTest/Panel level: 300 is no whole number that fits"));
    EXPECT_TRUE(HasComplaint("TemplateTest/Panel mistyped"));
    EXPECT_EQ(complaints.size(), 2u);
}

TEST_F(Templates, TellWhatTheDataSayWrongAndAreMadeAllTheSame) {
    const auto* made = Resources::Load<Template>("TemplateTest/Misspelt")->Make<Misspelt>();
    ASSERT_TRUE(made);
    EXPECT_EQ(made->Object()->ChildCount(), 9u);
    const char* told[] = {
        "hangs at: \"upper left\" is no edge or corner",
        "stretched covers: [1,2] is no 4 numbers",
        "stands place: [1] is no 2 numbers",
        "wide size: \"big\" is no 2 numbers",
        "adorned behind: \"panel\" is no list of things",
        "there position: [1,2] is no three numbers",
        "turned yaw: \"left\" is no number",
        "layered layer: \"Nowhere\" is no layer's name",
        "many: {\"count\":-1} is no number of elements"};
    for (const char* one : told) EXPECT_TRUE(HasComplaint(std::string("TemplateTest/Misspelt ") + one)) << one;
    EXPECT_EQ(complaints.size(), std::size(told));
}

TEST_F(Templates, CopiesPointIntoThemselves) {
    Panel* first = MakePanel();
    first->dialog->owner = first;
    first->title->SetText("changed");
    first->place = {7, 8, 9};
    first->notDeclared = 5;
    SceneObject* outside = SceneObject::Make("outside");
    first->cover = outside;
    Instantiate(outside);  // a copy of its own is nobody else's
    Panel* copy = Instantiate(first);
    EXPECT_EQ(copy->dialog->owner, copy);
    EXPECT_NE(copy->title, first->title);
    EXPECT_EQ(copy->title->GetText(), "changed");
    EXPECT_EQ(copy->place, Vec3(7, 8, 9));
    EXPECT_EQ(copy->notDeclared, 0);
    EXPECT_EQ(copy->cover, outside);
    EXPECT_EQ(copy->rows[2]->Object()->Parent(), copy->Object());
    EXPECT_EQ(MakePanel()->title->GetText(), "") << "the template itself stays as it was";
}

TEST_F(Templates, AClassInsideItselfAndAnUnknownOneAreLeftOut) {
    const Russian* outer = Build<Russian>();
    EXPECT_FALSE(outer->doll);
    EXPECT_TRUE(HasComplaint("would contain itself for ever"));
    EXPECT_FALSE(outer->forgotten);
    EXPECT_TRUE(HasComplaint("template_test::Forgotten is not registered"));
}

TEST_F(Templates, AddedComponentsGetTheirParts) {
    SceneObject* object = SceneObject::Make("object");
    object->Add<Image>();
    Button* button = object->Add<Button>();
    EXPECT_EQ(button->targetGraphic, object->Get<Image>());
    EXPECT_EQ(object->Components().size(), 2u);
    Badge* badge = object->Add<Badge>();
    EXPECT_TRUE(badge->label->IsActiveAndEnabled());
}

/// Whether two rectangles of the screen have a point in common.
bool Overlap(const SceneObject* a, const SceneObject* b) {
    Vec3 first[4], second[4];
    a->WorldCorners(first);
    b->WorldCorners(second);
    return first[0].x < second[2].x && second[0].x < first[2].x && first[0].y < second[2].y && second[0].y < first[2].y;
}

TEST_F(Templates, WhatIsMadeLiesSideBySide) {
    const Panel* panel = MakePanel();
    const SceneObject* all[] = {panel->title->Object(),   panel->ok->Object(),      panel->badge->Object(),
                                panel->rows[0]->Object(), panel->rows[1]->Object(), panel->dialog->Object()};
    for (const SceneObject* a : all) {
        EXPECT_GT(a->Size().x * a->Size().y, 1000) << a->Name();
        for (const SceneObject* b : all) EXPECT_TRUE(a == b || !Overlap(a, b)) << a->Name() << ' ' << b->Name();
    }
    EXPECT_TRUE(Overlap(panel->dialog->Object(), panel->dialog->close->Object()));
    EXPECT_LE(panel->Object()->Size().x, 720);
}

TEST_F(Templates, AScreenThatNobodyDrewCanBeReadAndUsedAtEverySize) {
    for (const Vec2 size : {Vec2(720, 1280), Vec2(1536, 2048), Vec2(1080, 2340)}) {
        engine::Screen::SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
        const auto* screen = Resources::Load<Template>("TemplateTest/Screen")->Make<template_test::Screen>();
        std::vector<const SceneObject*> all{
            screen->titleText->Object(), screen->list->Object(), screen->iconRoot, screen->hpGauge->Object()};
        for (const auto& button : screen->buttons) all.push_back(button->Object());
        for (const auto& text : screen->texts) all.push_back(text->Object());
        for (const auto& badge : screen->badges) all.push_back(badge->Object());
        const float scale = engine::Screen::UnitScale();
        for (const SceneObject* a : all) {
            Vec3 corners[4];
            a->WorldCorners(corners);
            EXPECT_TRUE(corners[0].x >= 0 && corners[2].x <= size.x && corners[0].y >= 100 * scale &&
                        corners[2].y <= size.y - 200 * scale)
                << a->Name() << " at " << size.x;
            for (const SceneObject* b : all) EXPECT_TRUE(a == b || !Overlap(a, b)) << a->Name() << ' ' << b->Name();
        }
        const auto y = [](const Component& part) { return part.Object()->Position().y; };
        EXPECT_GT(y(*screen->titleText), y(*screen->texts[0]));
        EXPECT_LT(y(*screen->buttons[0]), y(*screen->list));
        EXPECT_GT(screen->list->Object()->Size().y, 100);
        EXPECT_EQ(Vec2(screen->window->Object()->Position()), size / 2.0f);
        DestroyNow(screen->Object());
    }
}

TEST_F(Templates, PicturesTakeNoTapsAndWindowsKeepThemOffWhatLiesBehind) {
    const Page* page = Resources::Load<Template>("TemplateTest/Page")->Make<Page>();
    page->noteWindow->SetActive(false);
    int starts = 0;
    page->start->OnClick().Add(Bind(page->start, [&] { ++starts; }));
    const Vec2 middle = engine::Screen::Area().Center();
    Driver::TapAt(middle);
    EXPECT_EQ(starts, 1) << "the logo lies before it";
    page->details->SetActive(true);
    for (const Vec2 place : {middle, Vec2(10, 10)}) Driver::TapAt(place);
    EXPECT_EQ(starts, 1);
    EXPECT_TRUE(page->details->Get<Image>()) << "what it says can be read";
    page->details->SetLocalScale({0, 0, 0});
    Driver::TapAt(middle);
    EXPECT_EQ(starts, 2) << "closed by shrinking";
    page->noteWindow->SetActive(true);
    Driver::TapAt(middle);
    EXPECT_EQ(starts, 2) << "what has no button is a window, too";
}

TEST_F(Templates, WhatOnlyAdornsLiesBehind) {
    const Page* page = Resources::Load<Template>("TemplateTest/Page")->Make<Page>();
    const SceneObject &panel = *page->Object()->Child(0), &words = *page->Object()->Child(1);
    EXPECT_EQ(panel.Size(), page->Object()->Size());
    ASSERT_TRUE(words.Get<Text>());
    EXPECT_EQ(words.Get<Text>()->text, "Welcome");
    EXPECT_FALSE(words.Get<Text>()->takesPointer);
}

TEST_F(Templates, WhatIsPutOnAnEmptyPlaceIsSeen) {
    const Stage* stage = Resources::Load<Template>("TemplateTest/Stage")->Make<Stage>();
    SceneObject::Make("words", stage->place)->Add<Text>()->SetText("here");
    EXPECT_TRUE(Driver::Shows("here"));
    SceneObject::Make("lost", SceneObject::Make("hole", stage->place))->Add<Text>()->SetText("nowhere");
    EXPECT_FALSE(Driver::Shows("nowhere"));
    EXPECT_TRUE(HasComplaint("hole/lost can't be seen"));
}

TEST(TemplatesDeathTest, TwoClassesUnderOneNameStopTheProgram) {
    EXPECT_EXIT(detail::RegisterTemplate("TemplateTest/Panel", &TypeOf<Badge>, false), testing::ExitedWithCode(1),
                "TemplateTest/Panel");
}

}  // namespace
