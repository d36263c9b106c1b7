#pragma once

#include <cstdint>

#include "engine/Ref.h"
#include "engine/Routine.h"

/// The story that a quest tells once, after it was won.
class QuestStory {
public:
    /// What the player has not been told yet; 0 for none.
    static std::uint32_t DueAfter(std::uint32_t questId);
    /// After any quest that he has won: he may have closed the game before its story came.
    static std::uint32_t Due();
    /// Leaves the scene for it. Comes back only where the server doesn't agree.
    static engine::Routine Tell(engine::Referable* scene, std::uint32_t eventStoryId);
};
