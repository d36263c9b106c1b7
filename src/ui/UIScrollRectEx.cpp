#include "ui/UIScrollRectEx.h"

#include <cmath>

#include "engine/Tween.h"
#include "ui/ChangeUIController.h"

REGISTER_COMPONENT(UIScrollRectEx)

using engine::PointerEvent;

void UIScrollRectEx::OnMade() {
    if (!verticalScrollbar) return;
    scrollBar = verticalScrollbar->Object()->GetInChildren<engine::Image>(true);
    handle = verticalScrollbar->handle;
}

void UIScrollRectEx::Init(engine::Callback<void(const PointerEvent&)> callback, float threshold) {
    SetDragThreshold(threshold);
    OnClicked.Add(std::move(callback));
}

void UIScrollRectEx::SetParentDragController(FlickChangeUIController* controller) { parentDragEvent = controller; }

void UIScrollRectEx::SetParentScrollRect(UIScrollRectEx* parent, float horizontalValue, float verticalValue) {
    parentScrollRect = parent;
    horizontalJudgmentValue = horizontalValue;
    verticalJudgmentValue = verticalValue;
}

bool UIScrollRectEx::Judgment(engine::Vec2 delta) const {
    if (!parentScrollRect) return false;
    const engine::Vec2 way = glm::abs(delta);
    const bool isHorizontal = way.x > way.y;
    const float least = isHorizontal ? horizontalJudgmentValue : verticalJudgmentValue;
    return least > 0 && (isHorizontal ? way.x : way.y) > least;
}

void UIScrollRectEx::OnBeginDrag(PointerEvent& event) {
    if (parentDragEvent && parentDragEvent->Judgment(event.delta)) return parentDragEvent->OnBeginDrag(event);
    isParentEvent = Judgment(event.delta);
    if (isParentEvent) return parentScrollRect->OnBeginDrag(event);
    if (scrollBar) {
        isScroll = isDrag = true;
        ShowBar(1);
    }
    dragStartPosition = event.position;
    ScrollRect::OnBeginDrag(event);
}

void UIScrollRectEx::OnDrag(PointerEvent& event) {
    if (parentDragEvent && parentDragEvent->JudgmentResult()) return parentDragEvent->OnDrag(event);
    if (!isParentEvent) ScrollRect::OnDrag(event);
    else if (parentScrollRect) parentScrollRect->OnDrag(event);
}

void UIScrollRectEx::OnEndDrag(PointerEvent& event) {
    if (parentDragEvent && parentDragEvent->JudgmentResult()) return parentDragEvent->OnEndDrag(event);
    if (isParentEvent) {
        if (parentScrollRect) parentScrollRect->OnEndDrag(event);
        return;
    }
    ScrollRect::OnEndDrag(event);
    isDrag = false;
    if (engine::Length(event.position - dragStartPosition) <= DragThreshold()) OnClicked.Raise(event);
}

void UIScrollRectEx::OnFrame() {
    constexpr float slow = 15, fadeTime = 0.3f;
    if (!isScroll || isDrag || std::abs(Velocity().y) > slow) return;
    ShowBar(0, fadeTime);
    isScroll = false;
}

void UIScrollRectEx::ShowBar(float alpha, float duration) {
    for (engine::Image* image : {scrollBar.Get(), handle.Get()}) {
        if (!image) continue;
        engine::StopTweensOf(image);
        engine::Play(engine::Fade(image, alpha, duration));
    }
}
