#pragma once

#include "engine/Math.h"
#include "engine/Tween.h"

namespace engine {
class Camera;
}

/// Where a camera stands in the world, where it looks and how much it sees.
struct CameraPose {
    engine::Vec3 position{0, 0, 0};
    engine::Quat rotation = engine::NoRotation;
    float fieldOfView = 60;

    static CameraPose Of(const engine::Camera& camera);
    void Apply(engine::Camera& camera) const;
    /// From wherever the camera is when it starts.
    engine::Tween Fly(engine::Camera* camera, double duration) const;
};
