#pragma once

#include "framework/CustomBehaviour.h"
#include "ui/FlipButton.h"

/// Floats over somebody in the hall, on his name.
class HomeFloatingButton : public Tavro::CustomBehaviour {
public:
    void Init(engine::Action callback);

private:
    PART(FlipButton, button);
};
