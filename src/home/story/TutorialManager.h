#pragma once

#include <cstdint>

#include "engine/Callback.h"
#include "framework/Singleton.h"
#include "webapi/PlayerRecords.h"

/// Screens and windows tell it of the moments that a tutorial waits for, by the id of their name.
class TutorialManager : public Tavro::Singleton<TutorialManager> {
public:
    /// Whether all steps of its story were read.
    static bool IsFinishTutorial(const engine::List<Ostravins::WebApi::Container::Story>& stories) {
        constexpr std::uint32_t storyId = 100, allSteps = 0x3FFF;
        for (const auto& story : stories)
            if (story.evID == storyId) return (story.steps & allSteps) == allSteps;
        return false;
    }
    void OnLogicEvent(std::uint32_t eventType) { LogicEvent.Raise(eventType); }
    /// Whoever runs the present sequence listens here.
    engine::Event<std::uint32_t> LogicEvent;
};
