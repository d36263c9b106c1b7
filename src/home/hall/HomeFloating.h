#pragma once

#include <vector>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class HomeExtraTouchTrigger;

/// The name over somebody in the hall. It can be tapped down to his feet.
class HomeFloating : public Tavro::CustomBehaviour {
public:
    void SetupExtra(engine::SceneObject* person, const std::string& name, engine::Action onTap);
    /// After the person, as the camera sees him. Hidden when that doesn't.
    void UpdatePosition(const engine::Camera& camera);
    /// Lifts the name above those that stand there already, and adds its place to them.
    void PlaceName(std::vector<engine::Rect>& taken);
    /// From the camera, as of the last update.
    float Distance() const { return distance; }
    engine::SceneObject* Name() const { return nameText->Object(); }
    void OnPointerClick(engine::PointerEvent&) { clickAction(); }

private:
    PART(engine::Text, nameText);
    PART(engine::Image, touchRectImage);
    engine::Ref<engine::SceneObject> target;
    engine::Ref<HomeExtraTouchTrigger> trigger;  // of who has one
    engine::Action clickAction;
    float distance = 0, nameWidth = 0;
};
