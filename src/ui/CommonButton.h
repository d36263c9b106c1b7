#pragma once

#include "ui/FlipButton.h"

/// The button of the title and the stories: it also tells when a finger rests on it.
class CommonButton : public FlipButton {
public:
    static constexpr float EventHoverThresholdTime = 2.5f;

    /// In seconds; below 0 it tells nothing.
    void SetHoverThreshold(float seconds) { hoverThreshold = seconds; }
    void OnFrame();

protected:
    virtual void OnHoverStart() {}
    virtual void OnHover() {}  // each frame
    virtual void OnHoverEnd() {}

private:
    float hoverTimer = 0;
    float hoverThreshold = -1;
    bool wasTouching = false;
};
