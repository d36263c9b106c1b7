#pragma once

#include <cstdint>

#include "engine/Callback.h"
#include "framework/Singleton.h"

/// Screens and windows tell it of the moments that a tutorial waits for, by the id of their name.
class TutorialManager : public Tavro::Singleton<TutorialManager> {
public:
    void OnLogicEvent(std::uint32_t eventType) { LogicEvent.Raise(eventType); }
    /// Whoever runs the present sequence listens here.
    engine::Event<std::uint32_t> LogicEvent;
};
