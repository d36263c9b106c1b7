#pragma once

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class LongPressButton;

/// A picture that does one thing when it is tapped and another when it is held.
class HomeBaseIconButton : public Tavro::CustomBehaviour {
public:
    /// A slot with nothing in it doesn't show.
    virtual void SetupEmpty();
    virtual void SetCallback(engine::Action selectAction, engine::Action longPressAction);
    engine::SceneObject* GetRectTransform() const;

protected:
    PART(LongPressButton, button);
    PART(engine::Image, image, "button/");
};
