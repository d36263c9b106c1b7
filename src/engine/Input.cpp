/*
 * Keeps the state of touches, mouse, keys and screen as one frame sees it. The Feed methods only
 * queue what happened; UpdateInput, meant to run once a frame before anyone reads, clears the last
 * frame's changes and replays the queue in order. An event that would hide an earlier change of
 * the same frame answers false and waits, with all behind it, for the next one. While a
 * ScreenKeyboard is open, it takes typed text and key presses for itself.
 */
#include "engine/Input.h"

#include <algorithm>
#include <array>
#include <deque>
#include <functional>

#include "engine/FrameParts.h"
#include "engine/Strings.h"

namespace engine {

namespace {

constexpr float UnitsAcross = 720, UnitsUp = 1280;  // all is made for so many: a tablet has more across

struct Switch {
    // Down and changed is a press, up and changed a release.
    bool down = false, changed = false;  // in this frame
};

struct InputState {
    // In the order in which they began; the first one also acts as the mouse.
    std::vector<Touch> touches;
    std::array<Switch, 3> buttons;
    // Sized by Key::Other, so no key may have a higher value.
    std::array<Switch, static_cast<std::size_t>(Key::Other) + 1> keys;
    Vec2 mouse{0, 0};
    float wheel = 0;
    std::string text;
    std::shared_ptr<ScreenKeyboard> keyboard;
    /// What was fed; one that answers false waits for the next frame, with all behind it.
    std::deque<std::function<bool()>> fed;
} input;

struct ScreenState {
    int width = 720, height = 1280;
    bool isFullScreen = true;
    float dpi = 326;
    Rect safeArea;
    bool hasSafeArea = false;
    Orientation orientation = Orientation::Portrait;
} screen;

// Such a touch stays listed for the rest of its frame, so that its end can be seen, and is erased
// by the next UpdateInput.
bool IsOver(const Touch& touch) { return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled; }

bool Turn(Switch& state, bool down) {
    if (state.down == down) return true;
    // A press and a release fed between two frames show as a press in the first and a release in
    // the second, instead of cancelling out.
    if (state.changed) return false;
    state = {down, true};
    return true;
}

int FreeId() {
    // The smallest one not in use: with 0 and 2 taken it gives 1.
    int id = 0;
    while (std::ranges::find(input.touches, id, &Touch::id) != input.touches.end()) ++id;
    return id;
}

bool TakeTouch(int number, Vec2 position, TouchPhase phase) {
    const auto touch = std::ranges::find(input.touches, number, &Touch::number);
    if (touch == input.touches.end()) {
        // Moves and ends of a touch that is not known are used up without effect.
        if (phase != TouchPhase::Began) return true;
        if (std::ranges::any_of(input.touches, IsOver)) return false;  // its id is free by the next frame
        input.touches.push_back({FreeId(), number, position, {0, 0}, phase});
    } else {
        // A beginning or an end keeps its frame to itself; what follows for that touch waits.
        if (touch->phase == TouchPhase::Began || IsOver(*touch)) return false;
        // Moves within one frame add up: 3 and then 4 to the right give 7.
        touch->delta += position - touch->position;
        touch->position = position;
        // A second beginning of a touch that is still down counts as a move.
        touch->phase = phase == TouchPhase::Began ? TouchPhase::Moved : phase;
    }
    // Further fingers do not move the mouse.
    if (input.touches.front().number == number) input.mouse = position;
    return true;
}

Switch FirstTouch() {
    if (input.touches.empty()) return {};
    const Touch& touch = input.touches.front();
    return {!IsOver(touch), touch.phase == TouchPhase::Began || IsOver(touch)};
}

Switch ButtonState(int button) {
    if (button < 0 || button >= static_cast<int>(input.buttons.size())) return {};
    const Switch mouse = input.buttons[static_cast<std::size_t>(button)];
    // Any listed touch takes the place of the left button; the other buttons stay with the mouse.
    return button == 0 && !input.touches.empty() ? FirstTouch() : mouse;
}

Switch& KeyState(Key key) { return input.keys[static_cast<std::size_t>(key)]; }

}  // namespace

void UpdateInput() {
    // All clearing comes before the replay, as TakeTouch and Turn refuse events while an old
    // change still stands.
    std::erase_if(input.touches, IsOver);
    for (Touch& touch : input.touches) touch.phase = TouchPhase::Stationary, touch.delta = {0, 0};
    for (Switch& button : input.buttons) button.changed = false;
    for (Switch& key : input.keys) key.changed = false;
    input.wheel = 0;
    input.text.clear();
    while (!input.fed.empty() && input.fed.front()()) input.fed.pop_front();

    if (!ScreenKeyboard::IsVisible()) return;
    ScreenKeyboard& keyboard = *input.keyboard;
    // Before the new text is added, so it deletes from what was there earlier.
    if (Input::KeyPressed(Key::Backspace)) DropLastCharacter(keyboard.text);
    // Empties the typed text, so that Input::TypedText gives nothing to others.
    keyboard.text += std::exchange(input.text, {});
    keyboard.isCancelled = Input::KeyPressed(Key::Back);
    keyboard.isDone = keyboard.isCancelled || Input::KeyPressed(Key::Enter);
    for (Switch& key : input.keys) key.changed = false;  // nobody else hears of them
}

std::shared_ptr<ScreenKeyboard> ScreenKeyboard::Open(std::string text) {
    // Whoever holds the earlier keyboard sees it end as cancelled.
    if (IsVisible()) input.keyboard->isDone = input.keyboard->isCancelled = true;
    input.keyboard = std::make_shared<ScreenKeyboard>();
    input.keyboard->text = std::move(text);
    return input.keyboard;
}
bool ScreenKeyboard::IsVisible() { return input.keyboard && !input.keyboard->isDone; }
float ScreenKeyboard::Height() { return 0; }  // people type on keys of their own

void ResetInput() {
    input = {};
    screen = {};
    ResetPointer();
}

const std::vector<Touch>& Input::Touches() { return input.touches; }
bool Input::MouseDown(int button) { return ButtonState(button).down; }
bool Input::MousePressed(int button) { return ButtonState(button).down && ButtonState(button).changed; }
bool Input::MouseReleased(int button) { return !ButtonState(button).down && ButtonState(button).changed; }
Vec2 Input::MousePosition() { return input.mouse; }
float Input::Wheel() { return input.wheel; }
bool Input::KeyDown(Key key) { return KeyState(key).down; }
bool Input::KeyPressed(Key key) { return KeyState(key).down && KeyState(key).changed; }
const std::string& Input::TypedText() { return input.text; }
// The key reads as up even while it is held, and its later release goes unnoticed, since Turn
// finds nothing to change.
void Input::Take(Key key) { KeyState(key) = {}; }

void Input::FeedTouch(int number, Vec2 position, TouchPhase phase) {
    input.fed.push_back([=] { return TakeTouch(number, position, phase); });
}
void Input::FeedMouse(int button, bool down, Vec2 position) {
    if (button < 0 || button >= static_cast<int>(input.buttons.size())) return;
    input.fed.push_back([=] {
        // The position is set only once the button has turned, so both show in the same frame.
        if (!Turn(input.buttons[static_cast<std::size_t>(button)], down)) return false;
        input.mouse = position;
        return true;
    });
}
void Input::FeedMouseMove(Vec2 position) {
    input.fed.push_back([=] {
        // A move waits behind a press or release of this frame, so MousePosition still tells where
        // that happened.
        if (std::any_of(input.buttons.begin(), input.buttons.end(), [](Switch button) { return button.changed; }))
            return false;
        input.mouse = position;
        return true;
    });
}
void Input::FeedWheel(float amount) {
    // Never refuses, so several turns of the wheel in one frame are summed.
    input.fed.push_back([=] { return input.wheel += amount, true; });
}
void Input::FeedKey(Key key, bool down) {
    input.fed.push_back([=] { return Turn(KeyState(key), down); });
}
void Input::FeedText(std::string text) {
    input.fed.push_back([text = std::move(text)] { return input.text += text, true; });
}
// Drops queued events and the open keyboard too, but unlike ResetInput leaves the screen as it is.
void Input::Reset() { input = {}; }

int Screen::Width() { return screen.width; }
int Screen::Height() { return screen.height; }
Rect Screen::Area() { return {0, 0, static_cast<float>(screen.width), static_cast<float>(screen.height)}; }
void Screen::SetSize(int width, int height) {
    // At least 1, so that neither UnitScale nor an aspect ratio meets a zero.
    screen.width = std::max(width, 1);
    screen.height = std::max(height, 1);
    AimCamerasAtScreen();
}
float Screen::UnitScale() {
    // The smaller ratio, so that 720 by 1280 units fit on any screen: 1536 by 2048 gives the
    // smaller of 2.13 and 1.6, and with 1.6 there are 960 units across.
    return std::min(static_cast<float>(screen.width) / UnitsAcross, static_cast<float>(screen.height) / UnitsUp);
}
bool Screen::IsFullScreen() { return screen.isFullScreen; }
void Screen::SetFullScreen(bool value) { screen.isFullScreen = value; }
float Screen::Dpi() { return screen.dpi; }
void Screen::SetDpi(float value) { screen.dpi = value; }
// The whole screen until SetSafeArea has been called.
Rect Screen::SafeArea() { return screen.hasSafeArea ? screen.safeArea : Area(); }
void Screen::SetSafeArea(Rect area) { screen.safeArea = area, screen.hasSafeArea = true; }
Orientation Screen::GetOrientation() { return screen.orientation; }
void Screen::SetOrientation(Orientation value) { screen.orientation = value; }

}  // namespace engine
