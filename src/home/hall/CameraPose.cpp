/*
 * Reads, sets and animates a camera's position, rotation and field of view as one value.
 */
#include "home/hall/CameraPose.h"

#include <memory>
#include <optional>

#include "engine/Camera.h"
#include "engine/SceneObject.h"

CameraPose CameraPose::Of(const engine::Camera& camera) {
    return {camera.Object()->Position(), camera.Object()->Rotation(), camera.fieldOfView};
}

void CameraPose::Apply(engine::Camera& camera) const {
    camera.Object()->SetPosition(position);
    camera.Object()->SetRotation(rotation);
    camera.fieldOfView = fieldOfView;
}

engine::Tween CameraPose::Fly(engine::Camera* camera, double duration) const {
    return engine::Tween(
        camera, duration,
        engine::Bind(camera, [camera, to = *this, from = std::optional<CameraPose>()](float t) mutable {
            // The start is taken on the first step, not when the tween is made, so a flight queued
            // behind another begins where that one ended. From 60 to 40 degrees, t = 0.5 gives 50.
            if (!from) from = Of(*camera);
            CameraPose{glm::mix(from->position, to.position, t), engine::Slerp(from->rotation, to.rotation, t),
                       glm::mix(from->fieldOfView, to.fieldOfView, t)}
                .Apply(*camera);
        }));
}
