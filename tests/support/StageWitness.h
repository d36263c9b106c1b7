#pragma once

#include <string>

#include "engine/Ref.h"

class SceneHome;
namespace engine {
class SceneObject;
}

/// Watches what is played for the player behind the town's screens, frame by frame: at the forge, in the temple, at a
/// draw.
class StageWitness {
public:
    explicit StageWitness(SceneHome& home);
    ~StageWitness();
    StageWitness(const StageWitness&) = delete;
    /// What has happened since the last question: the motions of people, cameras and scenes, what stands there now and
    /// what doesn't any more, what shone, with the triggers that it got, and whether the camera shook:
    /// "Dwarf Work, Idle; shows hammer; hides ingot; shines 776 1 2, 780...; shakes". "780..." hasn't ended.
    std::string Tell();

private:
    engine::Ref<engine::SceneObject> eyes;
};
