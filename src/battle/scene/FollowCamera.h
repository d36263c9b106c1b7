#pragma once

#include "engine/Callback.h"
#include "framework/CustomBehaviour.h"
#include "gameplay_common/EquipmentType.h"

class CameraShaker;
namespace engine {
class Camera;
}

/// The battle's usual camera: stands off from the node it follows, blends between places and zooms, and moves by
/// script. The camera manager steps it.
class FollowCamera : public Tavro::CustomBehaviour {
public:
    using Vec3 = engine::Vec3;
    using WeaponType = Ostravins::WeaponType;
    enum class EyeMode : int { Standard, Focus, ZoomOut, FaceCam };
    enum class ZoomMode : int { Standard, Panorama };
    enum class MoveMode : int { Default, Move, MoveToPosition, Rotate, Fix, Stop };
    static constexpr Vec3 DefaultFaceCamPosition{0, 1, -3};
    static constexpr float DefaultStandardCameraFoV = 60, DefaultPanoramaCameraFoV = 75;

    void Init();
    void Setup() { Setup(DefaultStandardCameraFoV, DefaultPanoramaCameraFoV); }
    void Setup(float standardCameraFoV, float panoramaCameraFoV);
    engine::Camera* GetCamera() const { return myCamera; }
    void SetFollowTarget(engine::SceneObject* target, Vec3 offset = {0, 0, 0});
    void UnsetFollowTarget() { targetTransform = nullptr; }
    void Reset();
    void UpdateLogic();

    EyeMode GetEyeMode() const { return eyeMode; }
    ZoomMode GetZoomMode() const { return zoomMode; }
    float ZoomOutDistance() const { return zoomOutDistance; }
    float LockEnableDistance() const { return lockEnableDistance; }
    float LockLimitDistance() const { return lockLimitDistance; }
    float GetInteriorBossCameraDistance() const { return interiorZoomInDistance; }
    float GetExteriorBossCameraDistance() const { return exteriorZoomInDistance; }
    Vec3 GetCurrentBasisEyePosition() const { return curBasisEyePosition; }
    Vec3 GetBasisEyePosition() const;
    Vec3 GetEyePosition(bool isLocal) const;
    Vec3 GetLookTargetPosition(bool isLocal) const;
    float GetLookTargetDistance() const;
    /// Whatever its depth; the offset widens the view on each side.
    bool IsInView(Vec3 position, float offset) const;

    void SetEyeMode(EyeMode mode, WeaponType weaponType, bool isLock, bool isBoss, float timespan);
    void SetZoomMode(ZoomMode mode, float timespan);
    void SetDefaultZoom(float timespan);
    void SetZoom(float toFov, float timespan);
    void FinishSkillCamera();
    void UpdateSubTargetPos(Vec3 pos, Vec3 playerPos);
    void RemoveSubTarget(bool isImmediate);
    PROPERTY(bool, IsSubTargetExist, false)

    void MoveToTarget(engine::SceneObject* nextTarget, float duration, engine::Action moveFinishedCallback);
    void SetMoveToTarget(engine::SceneObject* nextTarget, float duration, engine::Action moveFinishedCallback);
    void BackToTarget(float duration);
    void MoveToTargetPosition(Vec3 targetPosition, float duration, engine::Action moveFinishedCallback);
    void Rotate(Vec3 dirTarget, float duration);
    void RotateToDefault(float duration);
    void Shake(float duration, Vec3 shakeVec);
    void UpdateCameraLook(Vec3 worldPosition);

private:
    PART(engine::Camera, myCamera, ".");
    PART(::CameraShaker, cameraShaker, ".");
    FIELD(Vec3, standardPositionFromTarget, 0, 6, -8);
    FIELD(Vec3, focusPositionFromTarget, 0, 4, -6);
    FIELD(Vec3, lockNearBossCamPos, 0, 7, -10);
    FIELD(Vec3, lockFarEnemyCamPosN, 0, 8, -11);
    FIELD(Vec3, lockFarEnemyCamPosF, 0, 9, -13);
    FIELD(float, interiorZoomInDistance, 6);
    FIELD(float, exteriorZoomInDistance, 8);
    FIELD(float, zoomOutDistance, 15);
    FIELD(float, updateFocusPosRatio, 0.3f);
    FIELD(float, lockEnableDistance, 20);
    FIELD(float, lockLimitDistance, 25);  // not 0
    FIELD(float, skillCameraFinishDuration, 0.2f);

    struct Blend {
        Vec3 from{0, 0, 0}, to{0, 0, 0};
        float elapsed = 0, timespan = 0;
        bool isRunning = false;
    };
    engine::Ref<engine::SceneObject> targetTransform;
    Vec3 targetOffset{0, 0, 0}, forceTargetPosition{0, 0, 0}, curBasisEyePosition{0, 0, 0};
    Vec3 targetLocalPosition{0, 0, 0}, curFocusPos{0, 0, 0}, dstFocusPos{0, 0, 0};
    float standardCameraFieldOfView = DefaultStandardCameraFoV, panoramaCameraFieldOfView = DefaultPanoramaCameraFoV;
    EyeMode eyeMode{};
    ZoomMode zoomMode{};
    MoveMode moveMode{};
    WeaponType weaponType{};
    bool isLock = false, isBoss = false, isUpdatingFocusPos = false;
    Blend eye, zoom, move;  // the zoom's x is the field of view
    float curZoomFov = 0, updateFocusPosRatioOrg = 0, targetDistance = 0;
    engine::Action moveFinishedCallback;
};
