/*
 * Points a marker at a control and, if asked to mask the rest, lifts that control out of its
 * parent to focusObjRoot. Lift records the control's place and leaves a placeholder there; PutBack
 * undoes both, and runs before another control is lifted as well as in Close. FocusButton also
 * listens for presses in the control until the next FocusButton or Close. PointAt works apart from
 * this, with a copy of the marker beside a button.
 */
#include "ui/ButtonFocusGuide.h"

#include "engine/World.h"
#include "framework/CRC32.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/OpenWindow.h"

REGISTER_COMPONENT(ButtonFocusGuide)

using engine::SceneObject;

void ButtonFocusGuide::FocusButton(std::string_view name, int x, int y, bool maskEnable, std::uint32_t angleType,
                                   engine::Action callback) {
    if (SceneObject* object = engine::World::Get().FindObject(name))
        FocusButton(object, x, y, maskEnable, angleType, std::move(callback));
}

void ButtonFocusGuide::FocusButton(SceneObject* object, int x, int y, bool maskEnable, std::uint32_t angleType,
                                   engine::Action callback) {
    // Before cacheCallback is replaced, since Remove needs the one that was added.
    RemoveListeners();
    if (callback) {
        cacheCallback = std::move(callback);
        toggleListener = engine::Bind(this, &ButtonFocusGuide::ToggleValueChangeCallback);
        for (engine::Button* button : object->AllInChildren<engine::Button>()) {
            button->OnClick().Add(cacheCallback);
            cacheButtons.emplace_back(button);
        }
        for (engine::Toggle* toggle : object->AllInChildren<engine::Toggle>()) {
            toggle->OnValueChanged().Add(toggleListener);
            cacheToggles.emplace_back(toggle);
        }
    }
    FocusObject(object, x, y, maskEnable, angleType);
}

void ButtonFocusGuide::ToggleValueChangeCallback(bool on) {
    if (on) cacheCallback();
}

void ButtonFocusGuide::RemoveListeners() {
    for (const auto& button : cacheButtons)
        if (button) button->OnClick().Remove(cacheCallback);
    for (const auto& toggle : cacheToggles)
        if (toggle) toggle->OnValueChanged().Remove(toggleListener);
    cacheButtons.clear();
    cacheToggles.clear();
    cacheCallback = nullptr;
}

void ButtonFocusGuide::FocusObject(std::string_view objName, int x, int y, bool maskEnable, std::uint32_t angleType) {
    if (SceneObject* object = engine::World::Get().FindObject(objName))
        FocusObject(object, x, y, maskEnable, angleType);
}

void ButtonFocusGuide::FocusObject(SceneObject* object, int x, int y, bool maskEnable, std::uint32_t angleType) {
    PutBack();  // or the former control would stay lifted for good
    Object()->SetActive(true);
    OpenWindow::Lift(Object());  // it may point at a dialog
    if (maskObj) maskObj->SetActive(maskEnable);
    if (maskEnable) Lift(object);
    if (!focusObj) return;
    // Taken after Lift, which may have moved the control between canvases. x and y then shift the
    // marker in its own parent's units.
    focusObj->SetPosition(object->Position());
    const engine::Vec3 place = focusObj->LocalPosition();
    focusObj->SetLocalPosition({place.x + static_cast<float>(x), place.y + static_cast<float>(y), 0});
    TurnMarker(angleType);
}

// Overwrites the values that PutBack restores from, so a control lifted before must be back by
// now.
void ButtonFocusGuide::Lift(SceneObject* object) {
    origPosition = object->Position();
    origRotation = object->LocalRotation();
    origScale = object->LocalScale();
    origParent = object->Parent();
    // Tells a control that had no parent from one whose parent is destroyed later: origParent is
    // null in both cases.
    wasRoot = !origParent;
    origSiblingIndex = object->SiblingIndex();
    // Each canvas has its own place in the world.
    engine::Vec3 offset{0, 0, 0};
    const auto *from = object->GetInParents<engine::Canvas>(), *to = Object()->GetInParents<engine::Canvas>();
    // With canvases at x 1000 and 0 the offset is 1000, and a control at 1100 goes to 100.
    if (from && to) offset = from->Object()->Position() - to->Object()->Position();

    origSizeDelta = object->SizeDelta();
    const engine::Vec2 size = object->Size();  // it may have covered its parent
    object->SetParent(focusObjRoot);
    // A stretched control changes size with its parent. If 300 became 500 under focusObjRoot, the
    // delta drops by 200 and the size is 300 again.
    object->SetSizeDelta(origSizeDelta + size - object->Size());
    object->SetPosition(origPosition - offset);
    object->SetLocalRotation(origRotation);
    object->SetLocalScale(origScale);
    const engine::Vec3 place = object->LocalPosition();
    object->SetLocalPosition({place.x, place.y, 0});
    cacheTf = object;
    MakePlaceholder(object);
}

/// Keeps the gap while the control is away, so that its neighbours stay where they are.
void ButtonFocusGuide::MakePlaceholder(const SceneObject* object) {
    SceneObject* dummy = SceneObject::Make("replacedDummyObj", origParent);
    replacedDummyObj = dummy;
    dummy->Place().anchorMin = object->Place().anchorMin;
    dummy->Place().anchorMax = object->Place().anchorMax;
    dummy->Place().pivot = object->Place().pivot;
    dummy->SetSize(object->Size());
    dummy->SetPosition(origPosition);
    dummy->SetLocalRotation(origRotation);
    dummy->SetLocalScale(origScale);
    dummy->SetSiblingIndex(origSiblingIndex);
    auto* layout = dummy->Add<engine::LayoutElement>();
    layout->minWidth = object->Size().x;
    layout->minHeight = object->Size().y;
}

void ButtonFocusGuide::PutBack() {
    if (SceneObject* object = std::exchange(cacheTf, nullptr)) {
        if (origParent || wasRoot) {
            // The parent comes first, because the size, local turn, scale and sibling index are
            // relative to it.
            object->SetParent(origParent);
            object->SetSizeDelta(origSizeDelta);
            object->SetPosition(origPosition);
            object->SetLocalRotation(origRotation);
            object->SetLocalScale(origScale);
            object->SetSiblingIndex(origSiblingIndex);
        } else {
            engine::Destroy(object);  // its scene is gone, and it should have gone with it
        }
    }
    // At once, so that control and placeholder don't both take up room for a while.
    if (replacedDummyObj) engine::DestroyNow(replacedDummyObj);
    replacedDummyObj = nullptr;
}

void ButtonFocusGuide::TurnMarker(std::uint32_t angleType) {
    if (!focusObj) return;
    // Left gives picture 1 at 270 degrees, Right picture 2 at 90 and flipped, Mirror picture 0
    // only flipped. Another value, such as the 0 from GetFocusObj, gives picture 0 upright.
    const bool isLeft = angleType == Tavro::NameId("Left"), isRight = angleType == Tavro::NameId("Right");
    marker->SetImageSprite(isLeft ? 1 : isRight ? 2 : 0);  // flat pictures aren't drawn turned
    focusObj->SetLocalEuler({0, 0, isLeft ? 270.0f : isRight ? 90.0f : 0.0f});
    focusObj->SetLocalScale({isRight || angleType == Tavro::NameId("Mirror") ? -1 : 1, 1, 1});
}

SceneObject* ButtonFocusGuide::GetFocusObj() {
    TurnMarker(0);
    return focusObj;
}

void ButtonFocusGuide::PointAt(const SceneObject* button) {
    ReleaseFucusObj();
    // The copy hangs beside the button, so it can show although ReleaseFucusObj has just hidden
    // the guide.
    pointer = engine::Instantiate(GetFocusObj(), button->Parent());
    const engine::Rect rect = button->LocalRect();
    // Half the pointer's height above the top edge: with the top at 20 and a height of 30, y is
    // 35.
    pointer->SetPosition(
        button->PointToWorld({rect.x + rect.width / 2, rect.y + rect.height + pointer->Size().y / 2, 0}));
}

void ButtonFocusGuide::ReleaseFucusObj() {
    if (pointer) engine::DestroyNow(pointer);
    Object()->SetActive(false);
}

// The control goes back before the guide is hidden. A copy made by PointAt stays until
// ReleaseFucusObj.
void ButtonFocusGuide::Close() {
    RemoveListeners();
    PutBack();
    Object()->SetActive(false);
}
