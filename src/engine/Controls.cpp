/*
 * Turns pointer, selection and enabling events into the look and values of controls. The handlers
 * set the flags inside, pressed and selected, and UpdateState works out one state from them
 * together with IsInteractable. Toggles that share a group also share its list, and Change
 * switches the others off through it. Slider and Scrollbar turn a finger's place into a fraction
 * with Along and then into their value.
 */
#include <algorithm>
#include <cmath>

#include "engine/Canvas.h"
#include "engine/World.h"

REGISTER_COMPONENT(engine::Selectable)
REGISTER_COMPONENT(engine::Button)
REGISTER_COMPONENT(engine::Toggle)
REGISTER_COMPONENT(engine::ToggleGroup)
REGISTER_COMPONENT(engine::Slider)
REGISTER_COMPONENT(engine::Scrollbar)

namespace engine {

// --- what can be pressed

bool Selectable::IsInteractable() const {
    // The control's own flag wins over whatever the groups above it say.
    if (!interactable) return false;
    // The walk starts at the object itself, so a group beside the control counts too. A group that
    // is off is passed over as if it were absent.
    for (const SceneObject* at = Object(); at; at = at->Parent()) {
        const auto* group = at->Get<CanvasGroup>();
        if (!group || !group->IsEnabled()) continue;
        if (!group->isInteractable) return false;
        // Tested after the group's own flag: a group that ignores its parents can still forbid,
        // but once it allows, nothing above it is asked.
        if (group->ignoresParents) return true;
    }
    return true;
}

void Selectable::SetInteractable(bool value) {
    if (interactable == value) return;
    interactable = value;
    // While the control is off only the flag is kept; OnEnabled works out the state later.
    if (IsActiveAndEnabled()) UpdateState(false);
}

void Selectable::UpdateState(bool instant) {
    SelectionState next = SelectionState::Normal;
    // The order is the rank. A press that slides off the control has pressed without inside, so it
    // shows Highlighted, and turns back to Pressed when the finger returns.
    if (!IsInteractable()) next = SelectionState::Disabled;
    else if (pressed && inside) next = SelectionState::Pressed;
    else if (pressed || inside || selected) next = SelectionState::Highlighted;
    DoStateTransition(next, instant);
}

void Selectable::DoStateTransition(SelectionState newState, bool) { state = newState; }

void Selectable::OnEnabled() { UpdateState(true); }

void Selectable::OnDisabled() {
    // OnEnabled computes the state from these flags, so a press or hover left in them would show
    // again when the control comes back.
    inside = pressed = selected = false;
    state = SelectionState::Normal;
    if (Pointer::Selected() == Object()) Pointer::Select(nullptr);
}

void Selectable::OnPointerEnter(PointerEvent&) {
    inside = true;
    UpdateState(false);
}

void Selectable::OnPointerExit(PointerEvent&) {
    inside = false;
    UpdateState(false);
}

void Selectable::OnPointerDown(PointerEvent& event) {
    if (event.button != 0) return;
    if (IsInteractable()) Select();
    // Kept even when the control cannot be used, where UpdateState still yields Disabled; if it
    // becomes usable during the press, the flag is already right.
    pressed = true;
    UpdateState(false);
}

void Selectable::OnPointerUp(PointerEvent& event) {
    if (event.button != 0) return;
    pressed = false;
    UpdateState(false);
}

void Selectable::OnSelected() {
    selected = true;
    UpdateState(false);
}

void Selectable::OnDeselected() {
    selected = false;
    UpdateState(false);
}

void Selectable::OnMove(MoveDirection, Vec2 vector) {
    const Vec2 here(Object()->Position());
    Selectable* nearest = nullptr;
    float best = 0;
    for (const SceneObject* root : World::Get().AllRoots()) {
        for (Selectable* other : root->AllInChildren<Selectable>()) {
            const Vec2 way = Vec2(other->Object()->Position()) - here;
            const float ahead = glm::dot(way, vector);
            // Whatever lies behind or exactly sideways is left out. This also drops an object at
            // the same place, whose distance of 0 would be divided by below.
            if (other == this || ahead <= 0 || !other->IsActiveAndEnabled() || !other->IsInteractable()) continue;
            // The straighter and the nearer, the better.
            const float fits = ahead / glm::dot(way, way);
            // With the vector (1, 0), a control at (10, 0) scores 10/100 = 0.1, while (20, 0) and
            // (10, 10) both score 0.05. On a tie the first one found stays.
            if (fits > best) best = fits, nearest = other;
        }
    }
    if (nearest) nearest->Select();
}

void Button::OnPointerClick(PointerEvent& event) {
    if (event.button == 0 && IsActiveAndEnabled() && IsInteractable()) click.Raise();
}

// --- on and off

void Toggle::OnMade() {
    ShowGraphic();
    // The group may be set already without listing this toggle; SetGroup removes it before adding,
    // so it is never listed twice.
    SetGroup(group);
}

void Toggle::ShowGraphic() {
    // A graphic on the toggle's own object is left as it is; only one on another object follows
    // isOn.
    if (graphic && graphic->Object() != Object()) graphic->SetEnabled(isOn);
}

void Toggle::SetGroup(ToggleGroup* value) {
    // Dead references are swept out along with this toggle.
    const auto isThis = [this](const Ref<Toggle>& toggle) { return !toggle || toggle.Get() == this; };
    if (group) std::erase_if(group->toggles, isThis);
    group = value;
    if (!value) return;
    value->toggles.push_back(this);
    // A toggle that joins while on switches the others off. Its own value stays the same, so only
    // the others raise changed.
    if (isOn) Change(true, false);
}

void Toggle::SetIsOn(bool value) {
    if (isOn != value) Change(value, false);
}

void Toggle::SetIsOnQuietly(bool value) {
    if (isOn != value) Change(value, true);
}

void Toggle::Change(bool value, bool quietly) {
    const bool before = isOn;
    if (group) {
        // Gathered before anything changes. Switching off the last one that is on is refused
        // unless the group allows all off.
        const auto others = group->ActiveToggles();
        if (!value && !group->allowsAllOff &&
            std::find_if(others.begin(), others.end(), [this](Toggle* t) { return t != this; }) == others.end())
            return;
        // Must come before the others are switched off: each of them runs this same check and
        // would refuse if it found no other toggle on.
        isOn = value;
        for (Toggle* other : others)
            if (value && other != this) other->Change(false, quietly);
    }
    isOn = value;
    ShowGraphic();
    // The others have raised theirs by now, so a listener here finds the group settled.
    if (!quietly && before != isOn) changed.Raise(isOn);
}

void Toggle::OnPointerClick(PointerEvent& event) {
    if (event.button == 0 && IsActiveAndEnabled() && IsInteractable()) SetIsOn(!isOn);
}

std::vector<Toggle*> ToggleGroup::ActiveToggles() const {
    std::vector<Toggle*> on;
    for (const Ref<Toggle>& toggle : toggles)
        if (toggle && toggle->isOn) on.push_back(toggle);
    return on;
}

void ToggleGroup::SetAllOff() {
    // Without this the last toggle would refuse to go off.
    const bool before = std::exchange(allowsAllOff, true);
    for (Toggle* toggle : ActiveToggles()) toggle->SetIsOn(false);
    allowsAllOff = before;
}

// --- along a line

namespace {
/// Where on the longer side a finger lies, from 0 at the left or at the bottom to 1.
float Along(const SceneObject& rect, Vec2 screen, bool isUpright) {
    // With an area from x = -50 and 200 wide, a local x of 50 gives 100/200 = 0.5. An area without
    // length gives 0 instead of a division by zero.
    Vec2 local;
    ScreenToRect(&rect, screen, nullptr, local);
    const Rect area = rect.LocalRect();
    const float length = isUpright ? area.height : area.width;
    const float from = isUpright ? local.y - area.y : local.x - area.x;
    return length > 0 ? Clamp01(from / length) : 0;
}
}  // namespace

void Slider::SetValue(float newValue) {
    newValue = std::min(std::max(newValue, minValue), maxValue);
    if (wholeNumbers) newValue = std::round(newValue);
    // A drag that stays on the same step, as with whole numbers, raises nothing.
    if (value == newValue) return;
    value = newValue;
    changed.Raise(value);
}

float Slider::NormalizedValue() const {
    // Equal ends would divide by zero, so such a slider stands at 0.
    return maxValue == minValue ? 0 : Clamp01((value - minValue) / (maxValue - minValue));
}

void Slider::OnPointerDown(PointerEvent& event) {
    Selectable::OnPointerDown(event);
    // A press alone already moves the value to the finger, without waiting for a drag.
    OnDrag(event);
}

void Slider::OnDrag(PointerEvent& event) {
    if (event.button == 0 && IsInteractable()) SetNormalizedValue(Along(*Object(), event.position, false));
}

bool Scrollbar::IsUpright() const { return Object()->Size().y > Object()->Size().x; }

void Scrollbar::OnDrag(PointerEvent& event) {
    // A handle that fills the bar has nowhere to go, and 1 - size would be 0 below.
    if (event.button != 0 || !IsInteractable() || size >= 1) return;
    // The middle of the handle goes to the finger. With size 0.2 it can travel from 0.1 to 0.9, so
    // a finger at 0.3 gives 0.2/0.8 = 0.25.
    value = Clamp01((Along(*Object(), event.position, IsUpright()) - size / 2) / (1 - size));
}

}  // namespace engine
