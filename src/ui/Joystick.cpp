#include "ui/Joystick.h"

#include <algorithm>
#include <cstdlib>

#include "engine/Camera.h"
#include "framework/AppManager.h"

REGISTER_COMPONENT(Joystick)

using namespace Quon::UI;

void Joystick::OnMade() {
    static constexpr const char* names[] = {"Normal", "Click", "Flick"};
    if (anime) anime->FillPresets(names);
    parentRectTransform = Object()->Parent();
}

void Joystick::SetStartPosition(engine::Camera* camera) { uiCamera = camera; }

void Joystick::SetImage(engine::SpritePtr sprite) {
    if (buttonImage && sprite) buttonImage->SetSprite(std::move(sprite));
}

void Joystick::SetJoystickAction(JoystickAction action, std::any obj) {
    cbJoyAction.Clear();
    if (action) cbJoyAction.Add(std::move(action));
    cbJoyObject = std::move(obj);
}

const Joystick::StateInfo& Joystick::getStateInfo(int offset) const {
    const int back = std::min(std::abs(offset), STATEINFO_BUFSIZE - 1);
    return statebuf[static_cast<std::size_t>((curBufPtr - back + STATEINFO_BUFSIZE) % STATEINFO_BUFSIZE)];
}

const Joystick::StateInfo& Joystick::Push(Status status, const UIEvent& ev, engine::Vec2 screen) {
    StateInfo info{status, ev.Timestamp};
    if (parentRectTransform) engine::ScreenToRect(parentRectTransform, screen, uiCamera, info.position);
    oldBufPtr = curBufPtr;
    curBufPtr = (curBufPtr + 1) % STATEINFO_BUFSIZE;
    return statebuf[static_cast<std::size_t>(curBufPtr)] = info;
}

void Joystick::OnUIEvent(const UIEvent& ev) {
    switch (ev.Type()) {
        case UIEventType::POINTERDOWN: Press(static_cast<const UIEventPointerDown&>(ev)); break;
        case UIEventType::DRAG: Drag(static_cast<const UIEventDrag&>(ev)); break;
        case UIEventType::POINTERUP: Release(static_cast<const UIEventPointerUp&>(ev)); break;
        case UIEventType::POINTERCLICK: Click(static_cast<const UIEventPointerClick&>(ev)); break;
        default: break;
    }
}

void Joystick::Press(const UIEventPointerDown& ev) {
    const StateInfo& now = Push(Status::Touch, ev, ev.Position);
    if (!isTouching) {
        startstate = now;
        isTouching = isTouchTrigger = true;
        downPoint = ev.Position;
        if (anime) anime->StartAnime("Click");
    }
    isReleaseTrigger = false;
}

void Joystick::Drag(const UIEventDrag& ev) {
    engine::Vec2 place = Push(Status::Drag, ev, ev.Position).position;
    curPoint = ev.Position;
    if (const float length = engine::Length(place); length > movableRadius) place *= movableRadius / length;
    Object()->SetLocalPosition({place.x, place.y, 0});
}

void Joystick::Release(const UIEventPointerUp& ev) {
    const StateInfo& now = Push(Status::Release, ev, ev.Position);
    if (isTouching) {
        const float seconds =
            Quon::TimeBase::GetSecondsFromTicks(static_cast<std::uint32_t>(now.timestamp - startstate.timestamp));
        if (engine::Length(now.position - startstate.position) > clickableRadius && seconds <= 0.15f)
            cbJoyAction.Raise(this, ActionType::Flick, cbJoyObject);
        isTouching = false;
        isReleaseTrigger = true;
        upPoint = ev.Position;
        if (anime) anime->StartAnime("Normal");
    }
    isTouchTrigger = false;
}

void Joystick::Click(const UIEventPointerClick& ev) {
    if (isClicking) return;
    const StateInfo& now = Push(Status::Click, ev, ev.Position);
    // Two steps back, behind the release, stands what the finger did last.
    if (getStateInfo(2).state == Status::Drag || engine::Length(now.position - startstate.position) >= clickableRadius)
        return;
    isTouching = isTouchTrigger = isReleaseTrigger = false;
    isClicking = true;
    if (anime) anime->StartAnime("Click", engine::Bind(this, [this] { anime->StartAnime("Normal"); }));
    cbJoyAction.Raise(this, ActionType::Click, cbJoyObject);
}

void Joystick::SpringBack() {
    const engine::Vec3 knob = Object()->LocalPosition(), way = startPosition - knob;
    Object()->SetLocalPosition(engine::Length(way) <= 2 ? startPosition : knob + way * 0.85f);
}

void Joystick::OnFrame() {
    const float time = Quon::Sys::AppManager::GetLimitedDeltaTime(2);
    if (isClicking) {
        clickingTimer += time;
        if (clickingTimer >= EventClickSpanTime) {
            isClicking = false;
            clickingTimer = 0;
        }
    }
    if (!isTouching) SpringBack();
    stickPosition = engine::Vec2(Object()->LocalPosition() - startPosition) / movableRadius;
    if (anime) anime->update(time);
    isTouchTrigger = isReleaseTrigger = false;
}
