#pragma once

#include "engine/Canvas.h"
#include "ui/UIEvent.h"

/// Tells itself of a quick swipe that began on it.
class FlickButton : public engine::Component, public Quon::UI::IUIEventListener {
public:
    static constexpr engine::Vec2 BareSize = engine::Selectable::BareSize;
    static constexpr float distance = 30, timeDistance = 0.5f;  // pixels, seconds

    void OnUIEvent(const Quon::UI::UIEvent&) override {}
    virtual void Dispose() {}
    void OnPointerDown(engine::PointerEvent& event);
    void OnPointerUp(engine::PointerEvent& event);

private:
    engine::Vec2 startPos{0, 0};
    engine::Time startTime;
};
