#pragma once

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

/// Fits a list between a header and a footer of any height, with a soft edge at both ends.
class UIScrollRectSizeController : public Tavro::CustomBehaviour {
public:
    /// By the places of the header's lower and the footer's upper edge; none leaves that side as it is.
    void SetScrollListSize(const engine::SceneObject* maskTop, const engine::SceneObject* maskBottom);
    void SetScrollListSize(float offsetTop, float offsetBottom);
    void FitGradation();
    void SetScrollRectOffset(float top, float bottom);
    void ResetScrollRectOffset() { SetScrollRectOffset(0, 0); }

private:
    static constexpr float topGradationHeight = 186, bottomGradationHeight = 24;

    PART(engine::SceneObject, maskRect);
    PART(engine::SceneObject, scrollRect);
    PART(engine::SceneObject, topGradationRect);
    PART(engine::SceneObject, bottomGradationRect);
};
