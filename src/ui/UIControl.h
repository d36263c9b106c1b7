#pragma once
// Controls that turn what the pointer does into events for themselves: derived ones override OnUIEvent.

#include "engine/Canvas.h"
#include "ui/UIEvent.h"

namespace Quon::UI {

/// What buttons and panes have in common. Base is the engine's control.
template <class Base>
class UISelectable : public Base, public IUIEventListener {
public:
    void OnUIEvent(const UIEvent&) override {}
    virtual void Dispose() {}
    /// Mutes its input. It does not change its look; UIEventOffline does.
    bool IsControllable() const { return isControllable; }
    void SetControllable(bool value) { isControllable = value; }

    void OnEnabled() {
        Base::OnEnabled();
        OnUIEvent(UIEventEnable());
    }
    void OnDisabled() {
        OnUIEvent(UIEventDisable());
        Base::OnDisabled();
    }
    void OnPointerDown(engine::PointerEvent& event) {
        if (!(isTouched = isControllable)) return;
        Base::OnPointerDown(event);
        OnUIEvent(UIEventPointerDown(event.position));
    }
    void OnPointerUp(engine::PointerEvent& event) {
        if (!std::exchange(isTouched, false)) return;  // one that is muted meanwhile is let go all the same
        Base::OnPointerUp(event);
        OnUIEvent(UIEventPointerUp(event.position));
    }
    void OnPointerEnter(engine::PointerEvent& event) {
        if (!checkPointerEnable(event)) return;
        Base::OnPointerEnter(event);
        OnUIEvent(UIEventPointerEnter(event.position));
    }
    void OnPointerExit(engine::PointerEvent& event) {
        Base::OnPointerExit(event);
        OnUIEvent(UIEventPointerExit(event.position));
        if (checkPointerEnable(event)) DoStateTransition(engine::SelectionState::Normal, false);
    }
    void OnSelected() {
        if (!isControllable) return;
        Base::OnSelected();
        OnUIEvent(UIEventSelect());
    }
    void OnDeselected() {
        if (!isControllable) return;
        Base::OnDeselected();
        OnUIEvent(UIEventDeselect());
    }
    void OnMove(engine::MoveDirection direction, engine::Vec2 vector) {
        if (!isControllable) return;
        Base::OnMove(direction, vector);
        OnUIEvent(UIEventMove(direction, vector));
    }

protected:
    virtual void OnStateTransition(engine::SelectionState) {}
    void DoStateTransition(engine::SelectionState newState, bool instant) override {
        Base::DoStateTransition(newState, instant);
        prevState = std::exchange(currState, newState);
        if (newState == prevState) return;
        lastState = prevState;
        OnStateTransition(newState);
    }
    /// The first finger or the primary mouse button, on a control that can be used.
    bool checkPointerEnable(const engine::PointerEvent& event) const {
        return isControllable && event.id < 1 && event.button == 0 && this->IsActiveAndEnabled() &&
               this->IsInteractable();
    }

    engine::SelectionState lastState{}, prevState{}, currState{};

private:
    bool isControllable = true, isTouched = false;
};

class UIButton : public UISelectable<engine::Button> {
public:
    void OnPointerClick(engine::PointerEvent& event) {
        if (!checkPointerEnable(event)) return;
        engine::Button::OnPointerClick(event);
        OnUIEvent(UIEventPointerClick(event.position));
    }
};

class UIPane : public UISelectable<engine::Selectable> {};

/// No selectable: it has no looks of its own and takes part in no navigation.
class UIJoystick : public engine::Component, public IUIEventListener {
public:
    void OnUIEvent(const UIEvent&) override {}
    virtual void Dispose() {}
    bool IsControllable() const { return isControllable; }
    void SetControllable(bool value) { isControllable = value; }

    void OnEnabled() { OnUIEvent(UIEventEnable()); }
    void OnDisabled() { OnUIEvent(UIEventDisable()); }
    void OnPointerClick(engine::PointerEvent& event) {
        if (checkPointerEnable(event)) OnUIEvent(UIEventPointerClick(event.position));
    }
    void OnPointerDown(engine::PointerEvent& event) {
        if ((isTouched = isControllable)) OnUIEvent(UIEventPointerDown(event.position));
    }
    void OnPointerUp(engine::PointerEvent& event) {
        if (std::exchange(isTouched, false)) OnUIEvent(UIEventPointerUp(event.position));
    }
    void OnPointerEnter(engine::PointerEvent& event) {
        if (checkPointerEnable(event)) OnUIEvent(UIEventPointerEnter(event.position));
    }
    void OnPointerExit(engine::PointerEvent& event) {
        if (checkPointerEnable(event)) OnUIEvent(UIEventPointerExit(event.position));
    }
    void OnDrag(engine::PointerEvent& event) {
        if (isControllable) OnUIEvent(UIEventDrag(event.position, event.delta));
    }

private:
    bool checkPointerEnable(const engine::PointerEvent& event) const {
        return isControllable && event.id <= 0 && event.button == 0 && IsActiveAndEnabled();
    }
    bool isControllable = true, isTouched = false;
};

}  // namespace Quon::UI
