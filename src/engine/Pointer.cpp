#include <algorithm>
#include <memory>

#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "engine/FrameParts.h"
#include "engine/Shown.h"

namespace engine {

namespace {

using Parts = std::vector<Ref<Component>>;

/// One that touches: a finger while it is down, a button of the mouse for ever.
struct Finger {
    PointerEvent event;
    std::vector<Ref<SceneObject>> inside;  // what it has entered, from what lay uppermost upwards
    Parts pressed, dragged;                // what has heard of the press and of the drag, and must hear of their end
};

struct PointerState {
    std::vector<std::unique_ptr<Finger>> fingers;
    Ref<SceneObject> selected, lastPressed;
    Time pressTime;
    float dragThreshold = 10;
    Vec2 mouse{0, 0};
} pointer;

using PointerHook = void (*ComponentType::*)(Component*, PointerEvent&);

/// The first object upwards that has such a hook and takes part.
template <class Hook>
SceneObject* Handler(SceneObject* from, Hook ComponentType::*hook) {
    for (SceneObject* at = from; at; at = at->Parent())
        for (const auto& component : at->Components())
            if (component->Type().*hook && component->IsActiveAndEnabled()) return at;
    return nullptr;
}

bool TellPointer(SceneObject* object, PointerHook hook, PointerEvent& event) {
    return object && Tell(*object, hook, event);
}

void Hold(Parts& parts, const SceneObject* object) {
    parts.clear();
    for (std::size_t i = 0; object && i < object->Components().size(); ++i)
        if (Component* component = object->Components()[i].get(); component->IsActiveAndEnabled())
            parts.push_back(component);
}

/// Each once, also what was hidden or switched off since.
void TellEnd(Parts& parts, PointerHook hook, PointerEvent& event) {
    for (const Ref<Component>& part : std::exchange(parts, {}))
        if (const auto call = part ? part->Type().*hook : nullptr) Guard(part->Type().name, [&] { call(part, event); });
}

SceneObject* ObjectAt(Vec2 screen) {
    const Shown* hit = Uppermost(WhatShows(), screen);
    return hit && !hit->backdrop ? hit->object : nullptr;
}

Finger& FingerOf(int id) {
    for (const auto& finger : pointer.fingers)
        if (finger->event.id == id) return *finger;
    pointer.fingers.push_back(std::make_unique<Finger>());
    pointer.fingers.back()->event.id = id;
    return *pointer.fingers.back();
}

/// It lies on all that its uppermost object hangs under, too.
void Enter(Finger& finger, SceneObject* hit) {
    if (hit && finger.event.hit.Get() == hit) return;
    finger.event.hit = finger.event.entered = hit;
    for (std::size_t i = 0; i < finger.inside.size();) {
        const Ref<SceneObject> left = finger.inside[i];
        if (left && hit && hit->IsBelow(left)) {
            ++i;
            continue;
        }
        finger.inside.erase(finger.inside.begin() + static_cast<std::ptrdiff_t>(i));
        TellPointer(left, &ComponentType::pointerExit, finger.event);
    }
    std::size_t at = 0;
    for (Ref<SceneObject> into = hit; into; into = into->Parent()) {
        if (at < finger.inside.size() && finger.inside[at].Get() == into.Get()) return;
        finger.inside.insert(finger.inside.begin() + static_cast<std::ptrdiff_t>(at++), into);
        TellPointer(into, &ComponentType::pointerEnter, finger.event);
    }
}

void DropPress(Finger& finger) {
    finger.event.mayClick = false;
    TellEnd(finger.pressed, &ComponentType::pointerUp, finger.event);
    finger.event.pressed = nullptr;
}

void BeginDrag(Finger& finger) {
    finger.event.isDragging = true;
    Hold(finger.dragged, finger.event.dragged);
    TellPointer(finger.event.dragged, &ComponentType::beginDrag, finger.event);
}

void EndDrag(Finger& finger) {
    if (!std::exchange(finger.event.isDragging, false)) return;
    TellEnd(finger.dragged, &ComponentType::endDrag, finger.event);
}

/// What was hidden or switched off under a finger hears of the end at once, since it would miss the release, and as if
/// the finger had never moved: a gesture that was cut off means nothing.
void LetGoOfHidden(Finger& finger) {
    const auto isOff = [](const Ref<Component>& part) { return !part || !part->IsActiveAndEnabled(); };
    const bool isLeft = !finger.inside.empty() && !(finger.inside.front() && finger.inside.front()->IsActive());
    if (!isLeft && std::ranges::none_of(finger.pressed, isOff) && std::ranges::none_of(finger.dragged, isOff)) return;
    PointerEvent& event = finger.event;
    const Vec2 position = std::exchange(event.position, event.pressPosition);
    while (!finger.inside.empty() && !(finger.inside.front() && finger.inside.front()->IsActive())) {
        Parts left;
        if (const SceneObject* object = finger.inside.front())
            for (const auto& component : object->Components())
                if (component->IsEnabled()) left.push_back(component.get());
        finger.inside.erase(finger.inside.begin());
        TellEnd(left, &ComponentType::pointerExit, event);
    }
    const auto tell = [&](Parts& parts, PointerHook hook) {
        const auto kept = std::ranges::stable_partition(parts, isOff);
        Parts off(parts.begin(), kept.begin());
        parts.erase(parts.begin(), kept.begin());
        TellEnd(off, hook, event);
    };
    tell(finger.pressed, &ComponentType::pointerUp);
    tell(finger.dragged, &ComponentType::endDrag);
    if (event.pressed && !event.pressed->IsActive()) event.pressed = nullptr;
    if (event.dragged && !event.dragged->IsActive()) event.dragged = nullptr, event.isDragging = false;
    event.position = position;
}

void Press(Finger& finger) {
    PointerEvent& event = finger.event;
    event.pressPosition = event.position;
    event.pressTime = Clock::Get().Now().InSeconds();
    event.mayClick = event.usesDragThreshold = true;
    event.isDragging = false;
    SceneObject* hit = event.hit;
    if (Handler(hit, &ComponentType::selected) != pointer.selected.Get()) Pointer::Select(nullptr);
    event.dragged = Handler(hit, &ComponentType::drag);
    // A list that still runs stops under the finger.
    if (auto* list = event.dragged ? event.dragged->Get<ScrollRect>() : nullptr) list->StopMovement();
    SceneObject* pressed = Handler(hit, &ComponentType::pointerDown);
    event.pressed = pressed ? pressed : Handler(hit, &ComponentType::pointerClick);
    pointer.lastPressed = event.pressed;
    pointer.pressTime = Clock::Get().RealNow();
    Hold(finger.pressed, event.pressed);
    TellPointer(pressed, &ComponentType::pointerDown, event);
}

void Move(Finger& finger) {
    PointerEvent& event = finger.event;
    if (!event.dragged || event.delta == Vec2(0, 0)) return;
    if (!event.isDragging) {
        if (event.usesDragThreshold && Length(event.position - event.pressPosition) < pointer.dragThreshold) return;
        BeginDrag(finger);
    }
    if (!event.dragged) return;
    if (event.pressed && event.pressed.Get() != event.dragged.Get()) DropPress(finger);
    TellPointer(event.dragged, &ComponentType::drag, event);
}

void Release(Finger& finger, bool mayClick) {
    PointerEvent& event = finger.event;
    const Ref<SceneObject> pressed = event.pressed;
    TellEnd(finger.pressed, &ComponentType::pointerUp, event);
    if (mayClick && event.mayClick && pressed &&
        Handler(event.hit.Get(), &ComponentType::pointerClick) == pressed.Get())
        TellPointer(pressed, &ComponentType::pointerClick, event);
    event.pressed = nullptr;
    EndDrag(finger);
    event.dragged = nullptr;
}

void Place(Finger& finger, Vec2 position, Vec2 delta, bool isSteady = false) {
    finger.event.position = position;
    finger.event.delta = delta;
    // In a battle a finger lies on the screen all the time: while it holds or drags, a look now and then will do.
    if (isSteady && Clock::Get().FrameCount() % 4 != 0) return;
    Enter(finger, ObjectAt(position));
}

void FollowTouches() {
    static std::vector<Touch> touches;
    touches = Input::Touches();  // a handler may reset the input
    for (const Touch& touch : touches) {
        Finger& finger = FingerOf(touch.id);
        Place(finger, touch.position, touch.delta,
              touch.phase == TouchPhase::Stationary || (touch.phase == TouchPhase::Moved && finger.event.isDragging));
        if (touch.phase == TouchPhase::Began) Press(finger);
        else if (touch.phase == TouchPhase::Moved) Move(finger);
        if (touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Canceled) continue;
        Release(finger, touch.phase == TouchPhase::Ended);
        Enter(finger, nullptr);
        std::erase_if(pointer.fingers, [&](const auto& other) { return other.get() == &finger; });
    }
}

void FollowMouse() {
    const Vec2 position = Input::MousePosition(), delta = position - pointer.mouse;
    pointer.mouse = position;
    for (int button = 0; button < 3; ++button) {
        const bool pressed = Input::MousePressed(button), released = Input::MouseReleased(button);
        if (!pressed && !released && !Input::MouseDown(button) && (button > 0 || delta == Vec2(0, 0))) continue;
        Finger& finger = FingerOf(-1 - button);
        finger.event.button = button;
        Place(finger, position, delta);
        if (pressed) Press(finger);
        else if (released) Release(finger, true);
        else if (Input::MouseDown(button)) Move(finger);
    }
}

void FollowWheel() {
    if (Input::Wheel() == 0) return;
    PointerEvent event;
    event.position = Input::MousePosition();
    event.scrollDelta = {0, Input::Wheel()};
    event.hit = ObjectAt(event.position);
    TellPointer(Handler(event.hit.Get(), &ComponentType::scroll), &ComponentType::scroll, event);
}

void FollowKeys() {
    SceneObject* selected = Pointer::Selected();
    auto* field = selected ? selected->Get<InputField>() : nullptr;
    if (field && field->IsFocused()) {
        if (Input::KeyPressed(Key::Backspace)) field->Backspace();
        if (!Input::TypedText().empty()) field->Type(Input::TypedText());
        if (Input::KeyPressed(Key::Enter)) {
            Input::Take(Key::Enter);
            field->Type("\n");
        }
        if (Input::KeyPressed(Key::Back)) {  // as it closes a phone's keyboard first
            Input::Take(Key::Back);
            field->EndEdit();
        }
        return;
    }
    constexpr std::pair<Key, MoveDirection> ways[] = {
        {Key::Left, MoveDirection::Left},
        {Key::Up, MoveDirection::Up},
        {Key::Right, MoveDirection::Right},
        {Key::Down, MoveDirection::Down}};
    for (const auto& [key, direction] : ways)
        if (Input::KeyPressed(key)) Pointer::SendMove(direction);
}

}  // namespace

void UpdatePointer() {
    for (std::size_t i = 0; i < pointer.fingers.size(); ++i) LetGoOfHidden(*pointer.fingers[i]);
    if (Input::Touches().empty()) FollowMouse();
    else FollowTouches();
    FollowWheel();
    FollowKeys();
}

void ResetPointer() { pointer = {}; }

bool WasJustPressed(const SceneObject& object) {
    const Time shown = Time::Seconds(0.12);
    return pointer.lastPressed.Get() == &object && Clock::Get().RealNow() - pointer.pressTime < shown;
}

void DropClick() {
    for (const auto& finger : pointer.fingers) finger->event.mayClick = false;
}

float Pointer::DragThreshold() { return pointer.dragThreshold; }
void Pointer::SetDragThreshold(float pixels) { pointer.dragThreshold = pixels; }

SceneObject* Pointer::Selected() { return pointer.selected; }

void Pointer::Select(SceneObject* object) {
    const Ref<SceneObject> before = pointer.selected;
    if (before.Get() == object) return;
    pointer.selected = object;
    if (before) Tell(*before, &ComponentType::deselected);
    if (object && pointer.selected.Get() == object) Tell(*object, &ComponentType::selected);
}

void Pointer::GiveDragTo(PointerEvent& event, SceneObject* object) {
    if (event.dragged.Get() == object) return;
    const bool wasDragging = event.isDragging;
    Finger& finger = FingerOf(event.id);
    DropPress(finger);
    EndDrag(finger);
    event.dragged = object;
    if (wasDragging && object) BeginDrag(finger);
}

void Pointer::SendMove(MoveDirection direction) {
    constexpr Vec2 ways[] = {{-1, 0}, {0, 1}, {1, 0}, {0, -1}, {0, 0}};
    if (pointer.selected) Tell(*pointer.selected, &ComponentType::move, direction, ways[static_cast<int>(direction)]);
}

}  // namespace engine
