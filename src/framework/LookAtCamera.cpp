#include "framework/LookAtCamera.h"

#include "engine/SceneObject.h"

REGISTER_TEMPLATE("Billboard", Billboard)
REGISTER_COMPONENT(LookAtCamera4Camera)
REGISTER_COMPONENT(LookAtCamera4Object)

void Billboard::OnMade() {
    if (!targetCamera) targetCamera = engine::Camera::Main();
}
void Billboard::OnFrame() {
    if (targetCamera) Object()->LookAt(targetCamera->Object()->Position());
}

void LookAtCamera::Turn(engine::SceneObject* source) const {
    if (!source || !TargetObject) return;
    engine::Vec3 at = TargetObject->Position();
    const engine::Vec3 own = source->Position();
    if (LockX == 1) at.x = own.x;
    if (LockY == 1) at.y = own.y;
    if (LockZ == 1) at.z = own.z;
    source->LookAt(at);
}

void LookAtCamera4Camera::OnFrame() {
    for (engine::SceneObject* source : SourceObjects) Turn(source);
}
