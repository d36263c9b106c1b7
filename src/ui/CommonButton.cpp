/*
 * Times a touch and calls the hover hooks once it has lasted hoverThreshold seconds.
 */
#include "ui/CommonButton.h"

REGISTER_COMPONENT(CommonButton)

void CommonButton::OnFrame() {
    FlipButton::OnFrame();
    const bool isTouchTrigger = std::exchange(wasTouching, IsTouching()) != IsTouching();
    if (isTouchTrigger) hoverTimer = 0;
    if (hoverThreshold < 0) return;
    if (IsTouching()) {
        const float before = hoverTimer;
        hoverTimer += FrameTime();
        if (hoverTimer < hoverThreshold) return;
        // With a threshold of 0 nothing is crossed, so the first frame of the touch starts the
        // hover.
        if (before < hoverThreshold || isTouchTrigger) OnHoverStart();
        OnHover();
    } else if (isTouchTrigger) {
        OnHoverEnd();
    }
}
