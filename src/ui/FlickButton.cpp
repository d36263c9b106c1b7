/*
 * Compares where and when a press began with its release and, for a way long and quick enough,
 * hands itself a flick event carrying that way.
 */
#include "ui/FlickButton.h"

REGISTER_COMPONENT(FlickButton)

void FlickButton::OnPointerDown(engine::PointerEvent& event) {
    startPos = event.position;
    startTime = engine::Clock::Get().Now();
}

void FlickButton::OnPointerUp(engine::PointerEvent& event) {
    const engine::Vec2 way = event.position - startPos;
    const engine::Time time = engine::Clock::Get().Now() - startTime;
    if (engine::Length(way) >= distance && time <= engine::Time::Seconds(timeDistance))
        OnUIEvent(Quon::UI::UIEventFlick(way));
}
