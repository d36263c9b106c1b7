#pragma once

#include <climits>
#include <cstdint>

#include "engine/Callback.h"

/// Repeats a step while a button is held, faster and faster.
class HoldToRepeat {
public:
    /// False when there is nothing more to do.
    using Step = engine::Callback<bool()>;

    void Start(Step action, int mostAtOnce = INT_MAX);
    void Stop() { step = nullptr; }
    bool IsHeld() const { return static_cast<bool>(step); }
    void UpdateLogic();

private:
    Step step;
    int executeCount = 1, mostAtOnce = INT_MAX;
    std::uint32_t sndReqHandleIndex = 1;
    float onElapsedTime = 0, onFinishedTime = 0;
};
