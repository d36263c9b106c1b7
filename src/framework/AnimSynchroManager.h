#pragma once

#include <vector>

#include "engine/Animation.h"

/// Lets clips run in step: a new one joins where the first one is.
class AnimSynchroManager {
public:
    void Play(engine::ClipPlayer* anim);
    void Stop(engine::ClipPlayer* anim);

private:
    std::vector<engine::Ref<engine::ClipPlayer>> activeAnimationList;
};
