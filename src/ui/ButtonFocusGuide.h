#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class ChangeSpriteImage;

/// Points the player at one control: darkens the screen, lifts the control above the dark, and puts a marker beside it.
class ButtonFocusGuide : public Tavro::CustomBehaviour {
public:
    // --- `angleType` is the id of "Left", "Right" or "Mirror"; another one leaves the marker plain. Without the mask
    // nothing is lifted. A name that no object has changes nothing.
    void FocusButton(std::string_view name, int x, int y, bool maskEnable, std::uint32_t angleType,
                     engine::Action callback);
    /// The callback runs when a button in the object is tapped or a toggle in it goes on, until Close.
    void FocusButton(engine::SceneObject* object, int x, int y, bool maskEnable, std::uint32_t angleType,
                     engine::Action callback);
    void FocusObject(std::string_view objName, int x, int y, bool maskEnable, std::uint32_t angleType);
    void FocusObject(engine::SceneObject* object, int x, int y, bool maskEnable, std::uint32_t angleType);
    /// Another marker stands right above the button, slides and goes with it; ReleaseFucusObj takes it away.
    void PointAt(const engine::SceneObject* button);
    /// The marker, plain.
    engine::SceneObject* GetFocusObj();
    void ReleaseFucusObj();
    void Close();
    /// What the player is held to now; none while nothing is lifted above the rest.
    engine::SceneObject* Target() const { return cacheTf; }
    void ToggleValueChangeCallback(bool on);

private:
    void RemoveListeners();
    void Lift(engine::SceneObject* object);
    void PutBack();
    void MakePlaceholder(const engine::SceneObject* object);
    void TurnMarker(std::uint32_t angleType);

    PART(engine::SceneObject, maskObj);
    PART(engine::Image, maskImage, "maskObj");  // takes the touches
    PART(engine::SceneObject, focusObjRoot);
    PART(engine::SceneObject, focusObj);
    PART(ChangeSpriteImage, marker, "focusObj");

    engine::Ref<engine::SceneObject> cacheTf, origParent, replacedDummyObj, pointer;
    engine::Vec3 origPosition{0, 0, 0}, origScale{1, 1, 1};
    engine::Vec2 origSizeDelta{0, 0};
    engine::Quat origRotation = engine::NoRotation;
    int origSiblingIndex = 0;
    bool wasRoot = false;
    std::vector<engine::Ref<engine::Button>> cacheButtons;
    std::vector<engine::Ref<engine::Toggle>> cacheToggles;
    engine::Action cacheCallback;
    engine::Callback<void(bool)> toggleListener;
};
