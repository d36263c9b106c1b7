#include "battle/scene/FollowCamera.h"

#include "engine/Unbuilt.h"

void FollowCamera::Init() { engine::Unbuilt(); }
void FollowCamera::Setup(float, float) { engine::Unbuilt(); }
void FollowCamera::Reset() { engine::Unbuilt(); }
void FollowCamera::UpdateLogic() { engine::Unbuilt(); }
FollowCamera::Vec3 FollowCamera::GetBasisEyePosition() const {
    engine::Unbuilt();
    return {};
}
FollowCamera::Vec3 FollowCamera::GetEyePosition(bool) const {
    engine::Unbuilt();
    return {};
}
FollowCamera::Vec3 FollowCamera::GetLookTargetPosition(bool) const {
    engine::Unbuilt();
    return {};
}
float FollowCamera::GetLookTargetDistance() const {
    engine::Unbuilt();
    return 0;
}
bool FollowCamera::IsInView(Vec3, float) const {
    engine::Unbuilt();
    return false;
}
void FollowCamera::SetEyeMode(EyeMode, WeaponType, bool, bool, float) { engine::Unbuilt(); }
void FollowCamera::SetZoomMode(ZoomMode, float) { engine::Unbuilt(); }
void FollowCamera::SetDefaultZoom(float) { engine::Unbuilt(); }
void FollowCamera::SetZoom(float, float) { engine::Unbuilt(); }
void FollowCamera::FinishSkillCamera() { engine::Unbuilt(); }
void FollowCamera::UpdateSubTargetPos(Vec3, Vec3) { engine::Unbuilt(); }
void FollowCamera::RemoveSubTarget(bool) { engine::Unbuilt(); }
void FollowCamera::MoveToTarget(engine::SceneObject*, float, engine::Action moveFinishedCallback) {
    engine::Unbuilt();
    moveFinishedCallback();
}
void FollowCamera::SetMoveToTarget(engine::SceneObject*, float, engine::Action moveFinishedCallback) {
    engine::Unbuilt();
    moveFinishedCallback();
}
void FollowCamera::BackToTarget(float) { engine::Unbuilt(); }
void FollowCamera::MoveToTargetPosition(Vec3, float, engine::Action moveFinishedCallback) {
    engine::Unbuilt();
    moveFinishedCallback();
}
void FollowCamera::Rotate(Vec3, float) { engine::Unbuilt(); }
void FollowCamera::RotateToDefault(float) { engine::Unbuilt(); }
void FollowCamera::Shake(float, Vec3) { engine::Unbuilt(); }
void FollowCamera::UpdateCameraLook(Vec3) { engine::Unbuilt(); }
