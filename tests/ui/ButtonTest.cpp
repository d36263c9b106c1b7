#include <any>

#include "engine/Driver.h"
#include "engine/Media.h"
#include "framework/AppManager.h"
#include "framework/TimeBase.h"
#include "tests/support/WorldTest.h"
#include "ui/BaseToggle.h"
#include "ui/FlexiblePane.h"
#include "ui/FlickButton.h"
#include "ui/FlipButton.h"
#include "ui/ItemButton.h"
#include "ui/Joystick.h"
#include "ui/LongPressButton.h"
#include "ui/PressButton.h"
#include "ui/SwitchingToggle.h"

using namespace Quon::UI;
using engine::Bind;
using engine::TouchPhase;
using engine::Vec2;

class Controls : public WorldTest {
protected:
    Controls() {
        Quon::TimeBase::Init();
        world.SetTargetFrameRate(60);
    }
    /// In pixels from the middle of the screen, where a built control stands.
    void Touch(Vec2 at, TouchPhase phase, int id = 0) {
        engine::Input::FeedTouch(id, Vec2(360, 640) + at, phase);
        Step();
    }
    void Tap(Vec2 at = {0, 0}) {
        Touch(at, TouchPhase::Began);
        Touch(at, TouchPhase::Ended);
    }
    template <class T>
    T* Build(engine::SceneObject* parent = nullptr) {
        T* made = engine::Build<T>(parent);
        Step();
        return made;
    }
};

// --- events

class Listener : public UIButton {
public:
    void OnUIEvent(const UIEvent& ev) override { heard.push_back(ev.Type()); }
    void OnStateTransition(engine::SelectionState state) override { states.push_back(state); }
    std::vector<UIEventType> heard;
    std::vector<engine::SelectionState> states;
    std::vector<UIEventType> Heard() { return std::exchange(heard, {}); }
};
using Heard = std::vector<UIEventType>;
using enum UIEventType;

TEST_F(Controls, RaiseWhatThePointerDoes) {
    auto* button = Build<Listener>();
    EXPECT_EQ(button->Heard(), Heard{ENABLE});
    Touch({0, 0}, TouchPhase::Began, 41);  // some screens count their touches on and on
    Touch({0, 0}, TouchPhase::Ended, 41);
    EXPECT_EQ(button->Heard(), (Heard{POINTERENTER, SELECT, POINTERDOWN, POINTERUP, POINTERCLICK, POINTEREXIT}));
    EXPECT_EQ(button->states.back(), engine::SelectionState::Normal);
    Touch({0, 500}, TouchPhase::Began, 42);
    button->Heard();
    Touch({0, 0}, TouchPhase::Began, 43);
    Touch({0, 0}, TouchPhase::Ended, 43);
    EXPECT_EQ(button->Heard(), (Heard{SELECT, POINTERDOWN, POINTERUP, POINTEREXIT})) << "a second finger";
    Touch({0, 500}, TouchPhase::Ended, 42);
    button->SetInteractable(false);
    Tap();
    EXPECT_EQ(button->Heard(), (Heard{POINTERDOWN, POINTERUP, POINTEREXIT}));
    button->SetInteractable(true);
    button->SetControllable(false);
    Tap();
    button->Object()->SetActive(false);
    EXPECT_EQ(button->Heard(), (Heard{POINTEREXIT, DISABLE}));
}

// --- buttons

TEST_F(Controls, AFlipButtonLocksItselfAfterAClick) {
    auto* button = Build<FlipButton>();
    std::string clicks;
    button->Setup(Bind(button, [&](const std::any& letter) { clicks += std::any_cast<char>(letter); }), 'a');
    Tap();
    EXPECT_EQ(clicks, "a");
    Tap();
    button->OnUIEvent(UIEventOffline());
    EXPECT_EQ(clicks, "a");
    EXPECT_TRUE(button->IsOnline());
    StepSeconds(0.25);
    button->OnUIEvent(UIEventOffline());
    Tap();
    EXPECT_EQ(clicks, "a");
    button->OnUIEvent(UIEventOnline());
    Tap();
    EXPECT_EQ(clicks, "aa");
    EXPECT_FALSE(button->IsTouching());
    StepSeconds(0.15);
    Tap();
    EXPECT_EQ(clicks, "aa") << "each time for as long";
}

TEST_F(Controls, AFadeOfAButtonAlwaysTellsItsEnd) {
    auto* button = Build<FlipButton>();
    int ends = 0;
    button->OnUIEvent(UIEventFadeIn(0.5f, Bind(button, [&] { ++ends; })));
    Step(2);
    EXPECT_EQ(ends, 1);
    Touch({0, 0}, TouchPhase::Began);
    button->OnUIEvent(UIEventFadeOut(0.5f, Bind(button, [&] { ++ends; })));
    EXPECT_FALSE(button->IsTouching());
    Step(2);
    EXPECT_EQ(ends, 2);
}

TEST_F(Controls, TouchesSwitchTheImage) {
    auto* button = Build<FlipButton>();
    auto on = std::make_shared<engine::Sprite>("on"), off = std::make_shared<engine::Sprite>("off");
    button->SetTouchSprites(on, off);
    const auto* image = button->Object()->Get<engine::Image>();
    Touch({0, 0}, TouchPhase::Began);
    EXPECT_EQ(image->GetSprite(), on);
    EXPECT_TRUE(button->IsTouching());
    Touch({300, 500}, TouchPhase::Moved);
    EXPECT_EQ(image->GetSprite(), off);
    EXPECT_FALSE(button->IsTouching());
    button->ToOffline();
    EXPECT_EQ(image->GetColor(), engine::Color(0.5f, 0.5f, 0.5f, 1));
    EXPECT_FALSE(button->IsOnline());
    Touch({300, 500}, TouchPhase::Ended);
    engine::DestroyNow(button->Object());

    for (const bool isLong : {false, true}) {
        AnimatedButton* other = isLong ? static_cast<AnimatedButton*>(Build<LongPressButton>()) : Build<PressButton>();
        other->SetTouchSprites(on, off);
        image = other->Object()->Get<engine::Image>();
        for (int i = 0; i < 2; ++i) {
            Touch({0, 0}, TouchPhase::Began);
            EXPECT_EQ(image->GetSprite(), on);
            Touch({0, 0}, TouchPhase::Ended);
            EXPECT_EQ(image->GetSprite(), off);
        }
        StepSeconds(1);
        EXPECT_FALSE(other->IsAnimPlaying()) << "its movements come to their ends";
        engine::DestroyNow(other->Object());
    }
}

TEST_F(Controls, ALongPressAlsoEndsInAClick) {
    auto* button = Build<LongPressButton>();
    std::string calls;
    button->SetPushAction(
        Bind(button, [&](LongPressButton* self, const std::any&) { calls += self->IsLongPressed() ? 'P' : 'p'; }));
    button->SetLongPressAction(Bind(button, [&] { calls += 'L'; }));
    button->SetPressExitAction(Bind(button, [&] { calls += 'x'; }));
    Tap();
    EXPECT_EQ(calls, "xp");
    calls.clear();
    Touch({0, 0}, TouchPhase::Began);
    StepSeconds(0.6);
    EXPECT_EQ(calls, "L");
    Touch({0, 0}, TouchPhase::Ended);
    EXPECT_EQ(calls, "LxP");
    calls.clear();
    button->SetEnableClick(false);
    Tap();
    EXPECT_EQ(calls, "x");
    calls.clear();
    button->SetPointerExitAction(
        Bind(button, [&](LongPressButton*, const std::any& mark) { calls += std::any_cast<char>(mark); }), 'o');
    Touch({0, 0}, TouchPhase::Began);
    Touch({300, 500}, TouchPhase::Moved);
    StepSeconds(1);
    EXPECT_EQ(calls, "o") << "a finger that has left holds nothing";
}

TEST_F(Controls, AButtonHiddenUnderTheFingerIsNoLongerHeld) {
    auto* button = Build<LongPressButton>();
    int longPresses = 0;
    button->SetLongPressAction(Bind(button, [&] { ++longPresses; }));
    Touch({0, 0}, TouchPhase::Began);
    button->Object()->SetActive(false);
    Touch({0, 0}, TouchPhase::Ended);
    button->Object()->SetActive(true);
    StepSeconds(1);
    EXPECT_EQ(longPresses, 0);
}

TEST_F(Controls, AFlipButtonHiddenAfterAClickTakesTheFirstTapWhenItShowsAgain) {
    auto* button = Build<FlipButton>();
    int clicks = 0;
    button->Setup(Bind(button, [&] { ++clicks, button->Object()->SetActive(false); }));
    for (int i = 0; i < 2; ++i) {
        Tap();
        StepSeconds(0.3);
        button->Object()->SetActive(true);
    }
    EXPECT_EQ(clicks, 2);
}

TEST_F(Controls, WhatIsSwitchedOffLooksDead) {
    auto* button = Build<LongPressButton>();
    const auto* image = button->Object()->Get<engine::Image>();
    const engine::Color alive = image->GetColor();
    button->OnUIEvent(UIEventOffline());
    Step(2);
    EXPECT_NE(image->GetColor(), alive);
    button->OnUIEvent(UIEventOnline());
    Step(2);
    EXPECT_EQ(image->GetColor(), alive);
}

TEST_F(Controls, AHeldButtonRepeatsWithoutLongPresses) {
    auto* button = Build<LongPressButton>();
    std::vector<float> held;
    button->SetEnableLongPress(false);
    button->SetPressedAction(
        Bind(button, [&](LongPressButton*, const std::any&, float seconds) { held.push_back(seconds); }));
    Touch({0, 0}, TouchPhase::Began);
    StepSeconds(0.48);
    EXPECT_TRUE(held.empty());
    StepSeconds(0.5);
    EXPECT_GE(held.size(), 7u);
    EXPECT_NEAR(held.front(), 0.54f, 0.02f);
    Touch({0, 0}, TouchPhase::Ended);
    const std::size_t count = held.size();
    StepSeconds(0.3);
    EXPECT_EQ(held.size(), count);
}

TEST_F(Controls, APressButtonRunsBothActions) {
    auto* button = Build<PressButton>();
    std::string calls;
    button->Setup(Bind(button, [&] { calls += 'p'; }), Bind(button, [&] { calls += 'r'; }));
    Touch({0, 0}, TouchPhase::Began);
    EXPECT_EQ(calls, "p");
    Touch({300, 0}, TouchPhase::Ended);
    EXPECT_EQ(calls, "pr");
}

class Flicks : public FlickButton {
public:
    void OnUIEvent(const UIEvent& ev) override { ways.push_back(static_cast<const UIEventFlick&>(ev).Velocity); }
    std::vector<Vec2> ways;
};

TEST_F(Controls, OnlyQuickAndLongSwipesAreFlicks) {
    auto* button = Build<Flicks>();
    button->Object()->Add<engine::Image>();
    const auto swipe = [&](float way, double seconds) {
        Touch({0, 0}, TouchPhase::Began);
        StepSeconds(seconds);
        Touch({way, 0}, TouchPhase::Ended);
    };
    swipe(29, 0);
    swipe(-200, 0.6);
    EXPECT_TRUE(button->ways.empty());
    swipe(-40, 0.2);
    EXPECT_EQ(button->ways, std::vector{Vec2(-40, 0)});
}

TEST_F(Controls, AnItemButtonShowsItsAmount) {
    auto* button = Build<ItemButton>();
    const auto text = [&] { return button->Object()->Find("itemAmountText")->Get<engine::Text>()->GetText(); };
    std::pair<std::uint32_t, int> pushed;
    button->SetCallback(Bind(button, [&](ItemButton*, std::uint32_t id, int amount) { pushed = {id, amount}; }));
    button->Setup(5, 3, nullptr, nullptr);
    EXPECT_EQ(text(), "x3");
    Tap();
    EXPECT_EQ(pushed, (std::pair<std::uint32_t, int>(5, 3)));
    button->Setup(0, 3, nullptr, nullptr);
    EXPECT_EQ(text(), "");
    EXPECT_EQ(button->Amount(), -1);
}

// --- presets

class Presets : public WorldTest {
protected:
    Presets() {
        player = engine::SceneObject::Make("control")->Add<UISelectableAnimation>();
        target = engine::SceneObject::Make("target");
        target->Place();
        image = target->Add<engine::Image>();
        image->SetColor({0.8f, 1, 1, 1});
    }
    UISelectableAnimation::Anime Grow(const char* name, UISelectableAnimation::ActionType type, float time) {
        UISelectableAnimation::AnimTarget part{.target = target};
        part.animScale = {{true, {}}, {0.1f, 0.1f, 0}, true};
        part.animColor = {{true, {}}, {0, 0, 0, 1}};
        return {name, type, time, {part}};
    }
    engine::Action Count() {
        return Bind(player, [this] { ++ends; });
    }
    using Type = UISelectableAnimation::ActionType;
    UISelectableAnimation* player;
    engine::SceneObject* target;
    engine::Image* image;
    int ends = 0;
};

TEST_F(Presets, MoveFromWhereTheTargetIs) {
    player->SetPresets({Grow("A", Type::OneShot, 1), Grow("", Type::OneShot, 1), Grow("Off", Type::Disable, 1)});
    EXPECT_FALSE(player->StartAnime(""));
    EXPECT_FALSE(player->StartAnime("Off"));
    EXPECT_TRUE(player->StartAnime("A", Count()));
    player->update(0.5f);
    EXPECT_NEAR(target->LocalScale().x, 1.05f, 1e-6f);
    EXPECT_NEAR(image->GetColor().r, 0.4f, 1e-6f);
    EXPECT_TRUE(player->StartAnime("A", Count()));  // anew, and the first end is never told
    player->update(2);
    EXPECT_NEAR(target->LocalScale().x, 1.15f, 1e-6f);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(player->IsPlaying());
}

TEST_F(Presets, TurnShiftAndFadeWhatTheyAreToldTo) {
    engine::SceneObject* panel = engine::SceneObject::Make("panel");
    panel->Place();
    auto* group = panel->Add<engine::CanvasGroup>();
    group->alpha = 0.8f;
    panel->SetLocalPosition({10, 0, 0});
    panel->SetLocalEuler({0, 0, 20});
    UISelectableAnimation::AnimTarget there{.target = panel}, onwards{.target = panel};
    there.animRot = {{true, {}}, {0, 0, 40}};
    there.animTrans = {{true, {}}, {30, 0, 0}};
    there.animColor = {{true, {}}, {1, 1, 1, 0}};
    onwards.animRot = {{true, {}}, {0, 0, 40}, true};
    onwards.animTrans = {{true, {}}, {30, 0, 0}, true};
    player->SetPresets({{"There", Type::OneShot, 1, {there}}, {"Onwards", Type::OneShot, 1, {onwards}}});
    player->StartAnime("There");
    player->update(0.5f);
    EXPECT_NEAR(panel->LocalEuler().z, 30, 1e-3f);
    EXPECT_NEAR(panel->LocalPosition().x, 20, 1e-3f);
    EXPECT_NEAR(group->alpha, 0.4f, 1e-6f);
    player->update(0.5f);
    player->StartAnime("Onwards");
    player->update(1);
    EXPECT_NEAR(panel->LocalEuler().z, 80, 1e-3f);
    EXPECT_NEAR(panel->LocalPosition().x, 60, 1e-3f);
    EXPECT_EQ(group->alpha, 0);
}

TEST_F(Presets, TintSpritesOfTheWorld) {
    engine::SceneObject* stone = engine::SceneObject::Make("stone");
    auto* sprite = stone->Add<engine::SpriteRenderer>();
    sprite->color = {0.8f, 1, 1, 1};
    UISelectableAnimation::AnimTarget dark{.target = stone}, grey{.target = stone, .isGrayOut = true};
    dark.animColor = {{true, {}}, {0, 0, 0, 1}};
    player->SetPresets({{"Dark", Type::OneShot, 1, {dark}}, {"Grey", Type::OneShot, 0, {grey}}});
    player->StartAnime("Dark");
    player->update(0.5f);
    EXPECT_NEAR(sprite->color.r, 0.4f, 1e-6f);
    player->StopAll();
    player->update(0);
    player->StartAnime("Grey");
    player->update(0);
    EXPECT_NEAR(sprite->color.r, 0.2f, 1e-6f);
}

TEST_F(Presets, RepeatUntilTheyAreStopped) {
    player->SetPresets({Grow("R", Type::Repeat, 1)});
    player->StartAnime("R", Count());
    player->update(1.25f);
    EXPECT_NEAR(target->LocalScale().x, 1.025f, 1e-6f);
    player->StopAnime("R");
    EXPECT_EQ(ends, 0);
    player->update(0.25f);
    EXPECT_NEAR(target->LocalScale().x, 1.05f, 1e-6f);
    EXPECT_EQ(ends, 1);
}

TEST_F(Presets, EightRunAtOnceAndEndsStartOthers) {
    std::vector<UISelectableAnimation::Anime> many;
    for (char c = 'a'; c <= 'i'; ++c) many.push_back({std::string(1, c), Type::OneShot, 1, {}});
    player->SetPresets(many);
    for (char c = 'a'; c < 'i'; ++c) EXPECT_TRUE(player->StartAnime(std::string(1, c)));
    EXPECT_FALSE(player->StartAnime("i"));
    player->update(1);
    EXPECT_EQ(player->BusyCount(), 0);
    player->StartAnime("a", Bind(player, [this] { player->StartAnime("b", Count()); }));
    player->update(1);
    EXPECT_EQ(player->BusyCount(), 1);
    player->update(1);
    EXPECT_EQ(ends, 1);
}

// --- the stick

TEST_F(Controls, TheStickFollowsWithinItsBaseAndSpringsBack) {
    auto* stick = Build<Joystick>(engine::Build<engine::Image>()->Object());
    Touch({0, 0}, TouchPhase::Began);
    Touch({150, 0}, TouchPhase::Moved);
    Step();
    EXPECT_NEAR(stick->StickPosition().x, 1, 1e-5f);
    EXPECT_NEAR(stick->Object()->LocalPosition().x, 100, 1e-3f);
    EXPECT_EQ(stick->currentStateInfo().state, Joystick::Status::Drag);
    Touch({150, 0}, TouchPhase::Ended);
    for (const float expected : {15.0f, 2.25f, 0.3375f, 0.0f}) {
        EXPECT_NEAR(stick->Object()->LocalPosition().x, expected, 1e-3f);
        Step();
    }
    EXPECT_EQ(stick->StickPosition(), Vec2(0, 0));
    EXPECT_EQ(&stick->getStateInfo(20), &stick->getStateInfo(-15));
}

TEST_F(Controls, TheStickTellsTapsFromSwipes) {
    auto* stick = Build<Joystick>(engine::Build<engine::Image>()->Object());
    std::string calls;
    stick->SetJoystickAction(Bind(stick, [&](Joystick*, Joystick::ActionType type, const std::any&) {
        calls += type == Joystick::ActionType::Click ? 'c' : 'f';
    }));
    const auto swipe = [&](float way, double seconds) {
        Touch({0, 0}, TouchPhase::Began);
        StepSeconds(seconds);
        Touch({way, 0}, TouchPhase::Ended);
        StepSeconds(0.2);
    };
    swipe(80, 0.1);
    EXPECT_EQ(calls, "f");
    swipe(80, 0.2);
    EXPECT_EQ(calls, "f");
    for (const char* told : {"fc", "fcc"}) {
        Tap();
        Tap({3, 0});
        EXPECT_EQ(calls, told) << "two at once are one, each time";
        StepSeconds(Joystick::EventClickSpanTime);
    }
}

// --- toggles

TEST_F(Controls, ATabStripReportsEachTab) {
    auto* strip = engine::Build<SwitchingToggleGroup>();
    Step();
    std::string calls;
    const auto tell = [&](char mark) {
        return Bind(strip, [&calls, mark](int index) { calls += mark, calls += static_cast<char>('0' + index); });
    };
    const std::string texts[] = {"one", "two", "three"};
    for (int i = 0; i < 2; ++i) {
        calls.clear();
        strip->Setup(texts, tell('+'), tell('-'));
        EXPECT_TRUE(calls.ends_with("+0")) << calls;
    }
}

TEST_F(Controls, ABaseToggleReportsItsType) {
    auto* toggle = Build<BaseToggle>();
    std::vector<std::pair<int, bool>> calls;
    toggle->SetCallback(Bind(toggle, [&](int type, bool isOn) { calls.emplace_back(type, isOn); }));
    toggle->SetIsEnableColor(true);
    Tap();
    EXPECT_TRUE(toggle->IsOn());
    toggle->SetIsOn(true);
    toggle->SetIsOn(false);
    EXPECT_EQ(calls, (std::vector<std::pair<int, bool>>{{0, true}, {0, false}}));
    EXPECT_EQ(toggle->Object()->Get<engine::Image>()->GetColor(), engine::Color(0.5f, 0.5f, 0.5f, 1));
}

// --- the pane

TEST_F(Controls, APaneStretchesWithinItsLimits) {
    auto* pane = Build<FlexiblePane>();
    pane->SetPaneSize({100, 80});
    pane->SetMaxStretchSize({400, 400});
    int ends = 0;
    const auto next = Bind(pane, [&] { ++ends, pane->DoStretch({50, 50}, 0, 0, Bind(pane, [&] { ++ends; })); });
    pane->DoStretch({500, 80}, 0.2f, 0.1f, next);
    pane->UpdateLogic(0.15f);
    EXPECT_NEAR(pane->CurrentPaneSize().x, 175, 1e-3f);  // a quarter of the way, for what the delay did not take
    pane->UpdateLogic(0.15f);
    EXPECT_EQ(pane->CurrentPaneSize(), Vec2(400, 80));
    pane->UpdateLogic(0.01f);
    EXPECT_EQ(pane->CurrentPaneSize(), Vec2(50, 50));
    EXPECT_EQ(ends, 2);
}
