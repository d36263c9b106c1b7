#include "battle/scene/FollowCamera.h"

#include <algorithm>

#include "engine/Animation.h"
#include "engine/Camera.h"
#include "gameplay_common/CameraShaker.h"

REGISTER_TEMPLATE("Assets/AssetBundle/Game/Camera/FollowCameraPrefab.prefab", FollowCamera)

using engine::Vec3;

namespace {

constexpr float UpdateFocusFinishDistance = 0.1f, UpdateFocusRatio = 0.1f, ResetFocusRatio = 0.3f,
                UpdateFocusPosRatioOffsetMax = 0.15f;
// Keys cover the lower edge, so the player stands below the middle, and more is seen of what lies ahead.
constexpr float PictureMiddle = 0.42f;

}  // namespace

void FollowCamera::Init() {
    targetTransform = nullptr;
    targetOffset = curFocusPos = {0, 0, 0};
    isUpdatingFocusPos = false;
    updateFocusPosRatioOrg = updateFocusPosRatio;
}

void FollowCamera::Setup(float standardFoV, float panoramaFoV) {
    standardCameraFoV = standardFoV, panoramaCameraFoV = panoramaFoV;
    eyeMode = EyeMode::Standard;
    zoomMode = ZoomMode::Standard;
    moveMode = MoveMode::Default;
    weaponType = WeaponType::None;
    isLock = isBoss = false;
    curBasisEyePosition = GetBasisEyePosition();
    eye = zoom = {};
    myCamera->fieldOfView = standardCameraFoV;
    myCamera->viewport = {0, PictureMiddle - 0.5f, 1, 1};
    Reset();
}

void FollowCamera::SetFollowTarget(engine::SceneObject* target, Vec3 offset) {
    targetTransform = target;
    targetOffset = offset;
    Reset();
}

void FollowCamera::SlidePicture(float left, float size) {
    constexpr float part = 0.06f;  // of the way in each frame
    engine::Rect& view = myCamera->viewport;
    view.width = view.height = view.width + (size - view.width) * part;
    view.x += (left - view.x) * part;
    view.y = PictureMiddle - view.height / 2;
}

/// Only here does it turn: afterwards it moves along with its target, looking the same way.
void FollowCamera::Reset() {
    if (targetTransform) Object()->SetLocalPosition(GetLookTargetPosition(true) + GetBasisEyePosition());
    else Object()->SetPosition(targetOffset + GetBasisEyePosition());
    Object()->LookAt(GetLookTargetPosition(false));
}

Vec3 FollowCamera::GetBasisEyePosition() const {
    const bool isBow = weaponType == WeaponType::Bow;
    switch (eyeMode) {
        case EyeMode::Standard: return standardPositionFromTarget;
        case EyeMode::Focus:
            return isBow ? standardPositionFromTarget : isLock && isBoss ? lockNearBossCamPos : focusPositionFromTarget;
        case EyeMode::ZoomOut:
            return !isLock ? standardPositionFromTarget : isBow ? lockFarEnemyCamPosF : lockFarEnemyCamPosN;
        case EyeMode::FaceCam: return DefaultFaceCamPosition;
    }
    return {0, 0, 0};
}

Vec3 FollowCamera::GetLookTargetPosition(bool isLocal) const {
    if (!targetTransform) return targetOffset;
    return (isLocal ? targetTransform->LocalPosition() : targetTransform->Position()) + targetOffset;
}

bool FollowCamera::IsInView(Vec3 position, float offset) const {
    const Vec3 point = myCamera->WorldToViewport(position);
    return point.x >= -offset && point.x <= 1 + offset && point.y >= -offset && point.y <= 1 + offset;
}

// --- what it looks at, and from where

void FollowCamera::SetEyeMode(EyeMode mode, WeaponType weapon, bool isLockNow, bool isBossNow, float timespan) {
    if (mode == eyeMode && isLockNow == isLock && isBossNow == isBoss) return;
    eyeMode = mode, weaponType = weapon, isLock = isLockNow, isBoss = isBossNow;
    eye.Start(curBasisEyePosition, GetBasisEyePosition(), timespan);
    Reset();
}

void FollowCamera::SetZoomMode(ZoomMode mode, float timespan) {
    zoomMode = mode;
    SetZoom(mode == ZoomMode::Panorama ? panoramaCameraFoV : standardCameraFoV, timespan);
}

void FollowCamera::SetZoom(float toFov, float timespan) {
    if (myCamera->fieldOfView != toFov) zoom.Start({myCamera->fieldOfView, 0, 0}, {toFov, 0, 0}, timespan);
}

void FollowCamera::UpdateSubTargetPos(Vec3 pos, Vec3 playerPos) {
    dstFocusPos = engine::Lerp(GetLookTargetPosition(true), pos, updateFocusPosRatio);
    isUpdatingFocusPos = true;
    SetIsSubTargetExist(true);
    const float reach = std::min(engine::Distance(pos, playerPos) / lockLimitDistance, 1.0f);
    updateFocusPosRatio = updateFocusPosRatioOrg - UpdateFocusPosRatioOffsetMax * reach;
}

void FollowCamera::RemoveSubTarget(bool isImmediate) {
    dstFocusPos = GetLookTargetPosition(true);
    isUpdatingFocusPos = isUpdatingFocusPos && !isImmediate;
    SetIsSubTargetExist(false);
    engine::Play(engine::Count(
        this, [this] { return updateFocusPosRatio; }, [this](float ratio) { updateFocusPosRatio = ratio; },
        updateFocusPosRatioOrg, 0.1));
}

// --- scripted moves

void FollowCamera::StartMove(MoveMode mode, Vec3 from, Vec3 to, float duration, engine::Action callback) {
    moveMode = mode;
    move.Start(from, to, duration);
    moveFinishedCallback = std::move(callback);
}

void FollowCamera::MoveToTarget(engine::SceneObject* nextTarget, float duration, engine::Action callback) {
    const Vec3 from = targetTransform ? targetTransform->LocalPosition() : targetOffset;
    SetFollowTarget(nextTarget);
    StartMove(MoveMode::Move, from, {0, 0, 0}, duration, std::move(callback));
}

void FollowCamera::BackToTarget(float duration) {
    SetFollowTarget(targetTransform);
    StartMove(MoveMode::Move, forceTargetPosition, {0, 0, 0}, duration, nullptr);
}

void FollowCamera::MoveToTargetPosition(Vec3 targetPosition, float duration, engine::Action callback) {
    forceTargetPosition = targetPosition;
    StartMove(MoveMode::MoveToPosition, GetLookTargetPosition(true), targetPosition, duration, std::move(callback));
}

void FollowCamera::Rotate(Vec3 dirTarget, float duration) {
    if (dirTarget != GetBasisEyePosition())
        StartMove(MoveMode::Rotate, curBasisEyePosition, dirTarget, duration, nullptr);
}

void FollowCamera::RotateToDefault(float duration) {
    const Vec3 basis = GetBasisEyePosition();
    if (curBasisEyePosition == basis) return;
    StartMove(
        MoveMode::Rotate, curBasisEyePosition, basis, moveMode == MoveMode::Rotate ? move.elapsed : duration, nullptr);
}

void FollowCamera::Shake(float duration, Vec3 shakeVec) {
    constexpr int vibrato = 10;
    constexpr float randomness = 90;
    cameraShaker->ShakePosition(duration, shakeVec, vibrato, randomness, false);
}

void FollowCamera::SetClearMode(engine::SceneObject* rootTransform, const std::string& anim) {
    Object()->SetParent(rootTransform);
    Object()->SetLocalPosition({0, 0, 0});
    clips->Play(anim);
}

// --- steps

void FollowCamera::UpdateEye(float deltaTime) {
    if (eye.isRunning) curBasisEyePosition = engine::Slerp(eye.from, eye.to, eye.Step(deltaTime));
}

void FollowCamera::UpdateZoom(float deltaTime) {
    if (zoom.isRunning) myCamera->fieldOfView = engine::Lerp(zoom.from, zoom.to, zoom.Step(deltaTime)).x;
}

/// The point that it looks at glides after the one it should look at.
Vec3 FollowCamera::UpdateFocusPosition() {
    const Vec3 target = GetLookTargetPosition(true);
    if (!isUpdatingFocusPos) return curFocusPos = target;
    if (!IsSubTargetExist()) dstFocusPos = target;
    if (engine::Distance(dstFocusPos, curFocusPos) > UpdateFocusFinishDistance)
        curFocusPos += (dstFocusPos - curFocusPos) * (IsSubTargetExist() ? UpdateFocusRatio : ResetFocusRatio);
    else if (!IsSubTargetExist()) isUpdatingFocusPos = false;
    return curFocusPos;
}

Vec3 FollowCamera::UpdateMoveToTarget(Vec3 to, float deltaTime, MoveMode next) {
    const Vec3 from = move.from;
    const float way = move.Step(deltaTime);
    if (!move.isRunning) {
        moveMode = next;
        const engine::Action callback = moveFinishedCallback;  // it may start the next move
        callback();
    }
    return engine::Lerp(from, to, way);
}

void FollowCamera::UpdateDirFromTarget(float deltaTime) {
    const float way = move.Step(deltaTime), distance = engine::Length(GetBasisEyePosition());
    curBasisEyePosition = way < 1 ? engine::Normalize(engine::Slerp(move.from, move.to, way)) * distance : move.to;
    if (!move.isRunning) moveMode = MoveMode::Default;
}

void FollowCamera::UpdateLogic(float deltaTime) {
    if (!targetTransform && moveMode != MoveMode::Fix) return;
    if (moveMode != MoveMode::Rotate) UpdateEye(deltaTime);
    UpdateZoom(deltaTime);
    Vec3 base{0, 0, 0};
    switch (moveMode) {
        case MoveMode::Default: base = UpdateFocusPosition(); break;
        case MoveMode::Move:
            base = UpdateMoveToTarget(GetLookTargetPosition(true), deltaTime, MoveMode::Default);
            break;
        case MoveMode::MoveToPosition: base = UpdateMoveToTarget(move.to, deltaTime, MoveMode::Fix); break;
        case MoveMode::Rotate: {
            UpdateDirFromTarget(deltaTime);
            Object()->SetLocalPosition(GetLookTargetPosition(true) + curBasisEyePosition);
            return Object()->LookAt(GetLookTargetPosition(false));
        }
        case MoveMode::Fix: return;
    }
    Object()->SetLocalPosition(base + curBasisEyePosition);
}
