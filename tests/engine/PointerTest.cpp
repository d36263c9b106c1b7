#include "engine/Canvas.h"
#include "engine/Driver.h"
#include "tests/support/WorldTest.h"

using namespace engine;

namespace {

std::vector<std::string> told;

/// Writes down what the pointer tells it.
class Ear : public Component {
public:
    void OnPointerEnter(PointerEvent&) { Hear("enter"); }
    void OnPointerExit(PointerEvent&) { Hear("exit"); }
    void OnPointerDown(PointerEvent&) { Hear("down"); }
    void OnPointerUp(PointerEvent&) { Hear("up"); }
    void OnPointerClick(PointerEvent&) { Hear("click"); }

private:
    void Hear(const char* what) { told.push_back(Object()->Name() + ' ' + what); }
};
class DragEar : public Component {
public:
    void OnBeginDrag(PointerEvent&) { told.push_back(Object()->Name() + " begin"); }
    void OnDrag(PointerEvent&) { told.push_back(Object()->Name() + " drag"); }
    void OnEndDrag(PointerEvent&) { told.push_back(Object()->Name() + " end"); }
};

class Gesture : public Component {
public:
    void OnPointerUp(PointerEvent& event) { way = event.position - event.pressPosition; }
    Vec2 way{-1, -1};
};

class Pointers : public WorldTest {
protected:
    Pointers() { told.clear(); }

    /// A box around a point, measured from the middle of the screen or of its parent.
    static SceneObject* Box(const char* name, Vec2 at, Vec2 size, SceneObject* parent = nullptr) {
        SceneObject* box = SceneObject::Make(name, parent);
        box->SetAnchoredPosition(at);
        box->SetSizeDelta(size);
        box->Add<Image>();
        return box;
    }
    static void Touch(Vec2 fromMiddle, TouchPhase phase) {
        Input::FeedTouch(0, Vec2(360, 640) + fromMiddle, phase);
        World::Get().Step();
    }
    static std::string Told() { return Join(std::exchange(told, {}), ", "); }
    static std::string Join(const std::vector<std::string>& texts, std::string_view between) {
        std::string all;
        for (const std::string& text : texts) all += (all.empty() ? "" : std::string(between)) + text;
        return all;
    }
};

TEST_F(Pointers, OneTouchTellsInOrder) {
    SceneObject* pane = Box("pane", {0, 0}, {400, 400});
    SceneObject* key = Box("key", {0, 0}, {100, 100}, pane);
    Box("label", {0, 0}, {50, 50}, key);  // listens to nothing: what it gets goes to the key
    pane->Add<Ear>();
    key->Add<Ear>();
    key->Add<DragEar>();

    Touch({5, 5}, TouchPhase::Began);
    EXPECT_EQ(Told(), "key enter, pane enter, key down");
    Touch({5, 8}, TouchPhase::Moved);
    EXPECT_EQ(Told(), "") << "less than the threshold is no drag";
    Touch({5, 40}, TouchPhase::Moved);
    EXPECT_EQ(Told(), "key begin, key drag");
    Touch({5, 41}, TouchPhase::Ended);
    EXPECT_EQ(Told(), "key up, key click, key end, key exit, pane exit") << "its own drag takes no click away";
}

TEST_F(Pointers, AMouseDragsWhileItsButtonIsDown) {
    SceneObject* key = Box("key", {0, 0}, {200, 200});
    key->Add<Ear>();
    key->Add<DragEar>();
    const Vec2 middle(360, 640);
    const auto after = [](auto feed) {
        feed();
        World::Get().Step();
        return Told();
    };
    EXPECT_EQ(after([&] { Input::FeedMouseMove(middle); }), "key enter");
    EXPECT_EQ(after([&] { Input::FeedMouse(0, true, middle); }), "key down");
    EXPECT_EQ(after([&] { Input::FeedMouseMove(middle + Vec2(0, 40)); }), "key begin, key drag");
    EXPECT_EQ(after([&] { Input::FeedMouse(0, false, middle + Vec2(0, 40)); }), "key up, key click, key end");
    EXPECT_EQ(after([&] { Input::FeedMouseMove(middle); }), "");
}

TEST_F(Pointers, ClicksOnlyWhereItWasPressed) {
    Box("left", {-100, 0}, {100, 100})->Add<Ear>();
    Box("right", {100, 0}, {100, 100})->Add<Ear>();
    Touch({-100, 0}, TouchPhase::Began);
    Touch({100, 0}, TouchPhase::Moved);
    Touch({100, 0}, TouchPhase::Ended);
    EXPECT_EQ(Told(), "left enter, left down, left exit, right enter, left up, right exit");
    Touch({-100, 0}, TouchPhase::Began);
    Touch({-100, 0}, TouchPhase::Canceled);
    EXPECT_EQ(Told(), "left enter, left down, left up, left exit");
}

TEST_F(Pointers, ADragTakenOverCancelsThePress) {
    SceneObject* list = Box("list", {0, 0}, {400, 400});
    DragEar* ear = list->Add<DragEar>();
    Box("cell", {0, 0}, {100, 100}, list)->Add<Ear>();
    Touch({0, 0}, TouchPhase::Began);
    Touch({0, Pointer::DragThreshold()}, TouchPhase::Moved);
    Touch({0, Pointer::DragThreshold()}, TouchPhase::Ended);
    EXPECT_EQ(Told(), "cell enter, cell down, list begin, cell up, list drag, list end, cell exit");
    Touch({0, 0}, TouchPhase::Began);
    Touch({0, 30}, TouchPhase::Moved);
    told.clear();
    ear->SetEnabled(false);
    Touch({0, 30}, TouchPhase::Stationary);
    EXPECT_EQ(Told(), "list end") << "a list that is switched off under the finger stops at once";
}

TEST_F(Pointers, ADragCanBeGivenAway) {
    class Generous : public DragEar {
    public:
        Ref<SceneObject> other;
        void OnBeginDrag(PointerEvent& event) {
            DragEar::OnBeginDrag(event);
            Pointer::GiveDragTo(event, other);
        }
    };
    SceneObject* key = Box("key", {0, 0}, {100, 100});
    key->Add<Ear>();
    SceneObject* other = Box("other", {0, 300}, {100, 100});
    other->Add<DragEar>();
    key->Add<Generous>()->other = other;
    Touch({0, 0}, TouchPhase::Began);
    Touch({0, 30}, TouchPhase::Moved);
    Touch({0, 30}, TouchPhase::Ended);
    EXPECT_EQ(Told(), "key enter, key down, key begin, key up, key end, other begin, other drag, other end, key exit");
}

TEST_F(Pointers, ABarThatOnlyShowsSomethingLeavesTheTapToItsCard) {
    SceneObject* card = Box("card", {0, 0}, {200, 100});
    card->Add<Ear>();
    Slider* bar = Box("bar", {0, 0}, {200, 20})->Add<Slider>();
    bar->interactable = false;
    bar->Object()->Get<Image>()->takesPointer = false;
    Touch({0, 0}, TouchPhase::Began);
    Touch({0, 0}, TouchPhase::Ended);
    EXPECT_EQ(Told(), "card enter, card down, card up, card click, card exit");
    EXPECT_EQ(bar->Value(), 0);
}

TEST_F(Pointers, SlidersFollowTheFingerAndKeysMoveTheSelection) {
    Slider* slider = Box("volume", {0, 0}, {200, 20})->Add<Slider>();
    slider->maxValue = 10;
    slider->wholeNumbers = true;
    std::string heard;
    slider->OnValueChanged().Add(
        Bind(slider, [&](float value) { heard += std::to_string(static_cast<int>(value)) + ' '; }));
    Touch({-50, 0}, TouchPhase::Began);
    Touch({31, 0}, TouchPhase::Moved);
    Touch({500, 0}, TouchPhase::Moved);
    Touch({500, 0}, TouchPhase::Ended);
    EXPECT_EQ(heard, "3 7 10 ");
    slider->minValue = 6;
    slider->SetValue(7);
    EXPECT_EQ(slider->NormalizedValue(), 0.25f);

    Button* above = Box("above", {10, 100}, {50, 50})->Add<Button>();
    Box("beside", {-200, 20}, {50, 50})->Add<Button>();
    Input::FeedKey(Key::Up, true);
    Step();
    EXPECT_EQ(Pointer::Selected(), above->Object());
}

TEST_F(Pointers, ACoverThatComesMeanwhileTakesTheClick) {
    Box("key", {0, 0}, {100, 100})->Add<Ear>();
    Touch({0, 0}, TouchPhase::Began);
    SceneObject* cover = Box("cover", {0, 0}, {720, 1280});
    Touch({0, 0}, TouchPhase::Ended);
    EXPECT_EQ(Told(), "key enter, key down, key exit, key up");
    EXPECT_FALSE(Driver::Press("key"));
    cover->Get<Image>()->takesPointer = false;
    EXPECT_TRUE(Driver::Press("key"));
}

TEST_F(Pointers, WhatIsTakenFromUnderAFingerHearsOfItsEndOnce) {
    SceneObject* pane = Box("pane", {0, 0}, {400, 400});
    SceneObject* key = Box("key", {0, 0}, {100, 100}, pane);
    pane->Add<Ear>();
    Ear* ear = key->Add<Ear>();
    key->Add<DragEar>();
    Gesture* gesture = key->Add<Gesture>();
    const auto take = [&](auto away, auto back) {
        Touch({0, 0}, TouchPhase::Began);
        Touch({0, 40}, TouchPhase::Moved);
        told.clear();
        away();
        Touch({0, 40}, TouchPhase::Stationary);
        const std::string heard = Told();
        back();
        Touch({0, 40}, TouchPhase::Ended);
        return heard;
    };
    const auto show = [&](bool on) { return [=] { pane->SetActive(on); }; };
    EXPECT_EQ(take(show(false), show(true)), "key exit, pane exit, key up, key end");
    EXPECT_EQ(gesture->way, Vec2(0, 0)) << "what was cut off is no flick";
    EXPECT_EQ(Told(), "") << "there is no second end, and no click";
    const auto enable = [&](bool on) { return [=] { ear->SetEnabled(on); }; };
    EXPECT_EQ(take(enable(false), enable(true)), "key up") << "the drag goes on";
}

TEST_F(Pointers, AHandlerMayEndWhatIsPressed) {
    class Mortal : public Ear {
    public:
        void OnPointerUp(PointerEvent&) { DestroyNow(Object()); }
    };
    SceneObject* pane = Box("pane", {0, 0}, {400, 400});
    pane->Add<Ear>();
    Box("key", {0, 0}, {100, 100}, pane)->Add<Mortal>();
    Touch({0, 0}, TouchPhase::Began);
    Touch({0, 0}, TouchPhase::Ended);
    EXPECT_EQ(Told(), "key enter, pane enter, key down, pane exit");
}

TEST_F(Pointers, APressAndItsReleaseNeverShareAFrame) {
    Box("key", {0, 0}, {100, 100})->Add<Ear>();
    Input::FeedTouch(0, {360, 640}, TouchPhase::Began);
    Input::FeedTouch(0, {360, 640}, TouchPhase::Ended);
    Step();
    EXPECT_TRUE(Input::MousePressed(0)) << "the first touch counts as the mouse";
    EXPECT_EQ(Told(), "key enter, key down");
    Step();
    EXPECT_EQ(Told(), "key up, key click, key exit");
    ASSERT_EQ(Input::Touches().size(), 1u) << "an ended touch stays listed for one frame";
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Ended);
    Step();
    EXPECT_TRUE(Input::Touches().empty());
}

TEST_F(Pointers, ButtonsShowTheirStateAndClick) {
    Button* button = Box("ok", {0, 0}, {100, 100})->Add<Button>();
    int clicks = 0;
    button->OnClick().Add(Bind(button, [&] { ++clicks; }));
    Touch({0, 0}, TouchPhase::Began);
    EXPECT_EQ(button->State(), SelectionState::Pressed);
    EXPECT_EQ(Pointer::Selected(), button->Object());
    Touch({0, 0}, TouchPhase::Ended);
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(button->State(), SelectionState::Highlighted);

    CanvasGroup* group = button->Object()->Add<CanvasGroup>();
    group->isInteractable = false;
    EXPECT_FALSE(Driver::Press("ok"));
    Driver::TapAt({360, 640});
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(button->State(), SelectionState::Disabled);
    group->isInteractable = true;
    SceneObject* window = Box("window", {0, 0}, {300, 300});
    window->Add<CanvasGroup>()->isInteractable = false;
    button->Object()->SetParent(window);
    EXPECT_FALSE(Driver::Press("ok"));
    group->ignoresParents = true;
    EXPECT_TRUE(Driver::Press("ok"));
    EXPECT_EQ(clicks, 2);
    button->Object()->SetActive(false);
    EXPECT_EQ(Pointer::Selected(), nullptr);
    EXPECT_FALSE(Driver::Press("ok"));
}

TEST_F(Pointers, ToggleGroupsKeepOneOn) {
    SceneObject* row = Box("row", {0, 0}, {400, 100});
    ToggleGroup* group = row->Add<ToggleGroup>();
    std::string changes;
    Toggle* tabs[2];
    for (int i = 0; i < 2; ++i) {
        tabs[i] = Box(i ? "b" : "a", {i * 100, 0}, {80, 80}, row)->Add<Toggle>();
        tabs[i]->SetGroup(group);
        tabs[i]->OnValueChanged().Add(Bind(row, [&, i](bool on) { changes += std::to_string(i) + (on ? "+" : "-"); }));
    }
    EXPECT_TRUE(Driver::Press("a"));
    EXPECT_TRUE(Driver::Press("b"));
    EXPECT_TRUE(Driver::Press("b"));
    EXPECT_EQ(changes, "0+0-1+") << "the last one stays on, and nobody hears of it";
    group->SetAllOff();
    EXPECT_EQ(changes, "0+0-1+1-");
}

TEST_F(Pointers, PressingFindsOnlyWhatAPlayerReaches) {
    SceneObject* window = Box("window", {0, 0}, {300, 300});
    window->Add<Mask>();
    Button* inside = Box("inside", {0, 0}, {100, 100}, window)->Add<Button>();
    Box("outside", {0, 400}, {100, 100}, window)->Add<Button>();
    Text* label = SceneObject::Make("label", inside->Object())->Add<Text>();
    label->SetText("<color=#ff0000>Take</color> it");

    EXPECT_TRUE(Driver::Press("Take it"));
    EXPECT_TRUE(Driver::Press("window/inside"));
    EXPECT_FALSE(Driver::Press("outside")) << "masked";
    EXPECT_FALSE(Driver::Press("nowhere/inside"));
    EXPECT_EQ(Driver::FreeButtons(), std::vector<std::string>{"window/inside \"Take it\""});
    EXPECT_TRUE(Driver::Shows("Take it"));

    SceneObject* half = Box("half", {-30, 0}, {100, 300});
    EXPECT_TRUE(Driver::Press("inside")) << "its free part can be pressed";
    half->SetSizeDelta({400, 300});
    EXPECT_FALSE(Driver::Press("inside"));
    EXPECT_NE(Driver::Describe().find("no button is free"), std::string::npos);
    half->SetActive(false);
    inside->Object()->Add<CanvasGroup>();  // one of its own fades with the window all the same
    window->Add<CanvasGroup>()->alpha = 0;
    EXPECT_FALSE(Driver::Press("inside"));
    EXPECT_FALSE(Driver::Shows("Take it"));
}

TEST_F(Pointers, HigherCanvasesLieAbove) {
    SceneObject* overlay = SceneObject::Make("overlay");
    overlay->Stretch();
    overlay->Add<Canvas>()->order = 5;
    Box("above", {0, 0}, {100, 100}, overlay)->Add<Ear>();
    Box("below", {0, 0}, {100, 100})->Add<Ear>();
    Driver::TapAt({360, 640});
    EXPECT_EQ(Told(), "above enter, above down, above up, above click, above exit");

    SceneObject* kept = Box("kept", {0, 0}, {100, 100});
    kept->Add<Ear>();
    kept->KeepAcrossScenes();
    Box("later", {0, 0}, {100, 100})->Add<Ear>();
    overlay->Get<Canvas>()->order = -1;
    Driver::TapAt({360, 640});
    EXPECT_TRUE(Told().starts_with("kept enter"));
}

TEST_F(Pointers, WhatClosesCoversTheRestButHearsNothing) {
    Box("below", {0, 0}, {100, 100})->Add<Ear>();
    SceneObject* window = Box("window", {0, 0}, {100, 100});
    auto* toggle = Box("toggle", {0, 0}, {100, 100}, window)->Add<Toggle>();
    window->Add<Canvas>()->closing = Play(Scale(window, {0.5f, 0.5f, 1}, 0.5));
    Driver::TapAt({360, 640});
    EXPECT_FALSE(toggle->IsOn());
    EXPECT_EQ(Told(), "");
    StepSeconds(0.5);
    Driver::TapAt({360, 640});
    EXPECT_TRUE(toggle->IsOn());
}

TEST_F(Pointers, InputFieldsTakeWhatTheirValidatorLetsPass) {
    InputField* field = Box("name", {0, 0}, {300, 50})->Add<InputField>();
    field->textComponent = SceneObject::Make("Text", field->Object())->Add<Text>();
    Button* other = Box("other", {0, 300}, {100, 100})->Add<Button>();
    field->characterLimit = 4;
    std::string ended;
    field->OnEndEdit.Add(Bind(field, [&](const std::string& text) { ended = text; }));
    field->validator = Bind(field, [](const std::string&, int index, char32_t typed) -> char32_t {
        return typed > 0xFFFF ? 0 : index == 0 && typed == 'a' ? U'A' : typed;
    });

    EXPECT_TRUE(Driver::Type("name", "a😀日本語語"));
    EXPECT_EQ(field->GetText(), "A日本語");
    EXPECT_EQ(field->textComponent->GetText(), "A日本語");
    EXPECT_EQ(ended, "");
    EXPECT_TRUE(Driver::Press(other->Object()));
    EXPECT_EQ(ended, "A日本語") << "a press elsewhere ends the edit";
    EXPECT_TRUE(Driver::Type("name", "b\n"));
    EXPECT_EQ(ended, "b");
    EXPECT_TRUE(Driver::Type("name", "c"));
    Driver::TapAt({20, 20});
    EXPECT_EQ(ended, "c") << "where nothing lies as well";
    EXPECT_TRUE(Driver::Type("name", "b"));
    Input::FeedKey(Key::Enter, true);
    Step();
    EXPECT_EQ(ended, "b") << "and so does the key";
    EXPECT_TRUE(Driver::Type("name", "d"));
    Input::FeedKey(Key::Back, true);
    Step();
    EXPECT_EQ(ended, "d");
    EXPECT_FALSE(Input::KeyPressed(Key::Back)) << "nobody leaves the screen by it";
    EXPECT_TRUE(Driver::Type("name", "b\n"));
    EXPECT_FALSE(Driver::Type("other", "x"));
    field->interactable = false;
    Driver::TapAt({360, 640});
    Input::FeedText("x");
    Step();
    EXPECT_EQ(field->GetText(), "b");
}

TEST_F(Pointers, InputFieldsTakeOnlyWhatTheirKeyboardOffers) {
    using Keyboard = InputField::Keyboard;
    using Validation = InputField::Validation;
    InputField* field = Box("field", {0, 0}, {300, 50})->Add<InputField>();
    field->textComponent = SceneObject::Make("Text", field->Object())->Add<Text>();
    const struct {
        Keyboard keyboard;
        Validation validation;
        const char *typed, *taken;
        const char* shown = taken;
    } cases[] = {{Keyboard::Default, Validation::None, "a日\t😀b", "a日😀b"},
                 {Keyboard::Ascii, Validation::None, "a日~", "a~"},
                 {Keyboard::Number, Validation::None, "-1a.5", "-1.5"},
                 {Keyboard::Number, Validation::Digits, "-1a.5", "15"},
                 {Keyboard::Default, Validation::LettersAndDigits, "aZ_日9", "aZ9"},
                 {Keyboard::Password, Validation::None, "a日b", "a日b", "***"}};
    for (const auto& [keyboard, validation, typed, taken, shown] : cases) {
        field->keyboard = keyboard;
        field->validation = validation;
        EXPECT_TRUE(Driver::Type("field", typed));
        EXPECT_EQ(field->GetText(), taken) << typed;
        EXPECT_EQ(field->textComponent->GetText(), shown) << typed;
    }
    field->keyboard = Keyboard::Default;
    field->validation = Validation::None;
    field->characterLimit = 4;
    EXPECT_TRUE(Driver::Type("field", "abc😀d"));
    EXPECT_EQ(field->GetText(), "abcd") << "what takes two places finds no room in one";
}

TEST_F(Pointers, TheScreenKeyboardTakesWhatIsTypedUntilItEnds) {
    const auto press = [this](Key key) {
        Input::FeedKey(key, true);
        Step();
        const bool isHeard = Input::KeyPressed(key);
        Input::FeedKey(key, false);
        Step();
        return isHeard;
    };
    const auto first = ScreenKeyboard::Open("ab日");
    EXPECT_FALSE(press(Key::Backspace));
    Input::FeedText("c");
    Step();
    EXPECT_EQ(first->Text(), "abc");
    EXPECT_EQ(Input::TypedText(), "");
    EXPECT_FALSE(press(Key::Enter));
    EXPECT_TRUE(first->IsDone() && !first->IsCancelled() && !ScreenKeyboard::IsVisible());
    const auto second = ScreenKeyboard::Open("x"), third = ScreenKeyboard::Open("y");
    EXPECT_TRUE(second->IsCancelled());
    EXPECT_FALSE(press(Key::Back)) << "no screen goes back for it";
    EXPECT_TRUE(third->IsCancelled());
    EXPECT_TRUE(press(Key::Back));
}

}  // namespace
