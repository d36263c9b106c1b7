#pragma once

#include "engine/Canvas.h"

class FlickChangeUIController;

/// The game's scroll view: may leave a drag to what lies around it, shows its bar only while it moves, and tells taps.
class UIScrollRectEx : public engine::ScrollRect {
public:
    /// `threshold`: how many pixels a drag may be long and still be a tap.
    void Init(engine::Callback<void(const engine::PointerEvent&)> callback, float threshold);
    void SetParentDragController(FlickChangeUIController* controller);
    /// It takes the drags whose first step is longer than that on their axis; 0 leaves it none.
    void SetParentScrollRect(UIScrollRectEx* parent, float horizontal, float vertical);
    virtual void UpdateLogic() {}

    PROPERTY(float, DragThreshold, 20)
    engine::Event<const engine::PointerEvent&> OnClicked;

    virtual void OnBeginDrag(engine::PointerEvent& event);
    virtual void OnDrag(engine::PointerEvent& event);
    virtual void OnEndDrag(engine::PointerEvent& event);
    virtual void OnMade() final;  // PagedScrollRect needs it, too
    void OnEnabled() { ShowBar(0); }
    void OnFrame();

private:
    bool Judgment(engine::Vec2 delta) const;
    void ShowBar(float alpha, float duration = 0);

    engine::Ref<FlickChangeUIController> parentDragEvent;
    engine::Ref<UIScrollRectEx> parentScrollRect;
    float horizontalJudgmentValue = 0, verticalJudgmentValue = 0;
    bool isParentEvent = false;
    engine::Ref<engine::Image> scrollBar, handle;
    bool isScroll = false, isDrag = false;
    engine::Vec2 dragStartPosition{0, 0};
};
