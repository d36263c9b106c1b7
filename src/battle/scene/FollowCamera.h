#pragma once

#include "engine/Callback.h"
#include "framework/CustomBehaviour.h"
#include "gameplay_common/EquipmentType.h"

class CameraShaker;
namespace engine {
class Camera;
class ClipPlayer;
}

/// The battle's usual camera: stands off from the node it follows, blends between places and zooms, and moves by
/// script. Its owner steps it.
class FollowCamera : public Tavro::CustomBehaviour {
public:
    using Vec3 = engine::Vec3;
    using WeaponType = Ostravins::WeaponType;
    enum class EyeMode : int { Standard, Focus, ZoomOut, FaceCam };
    enum class ZoomMode : int { Standard, Panorama };
    enum class MoveMode : int { Default, Move, MoveToPosition, Rotate, Fix };
    static constexpr Vec3 DefaultFaceCamPosition{0, 1, -3};
    static constexpr float DefaultStandardCameraFoV = 60, DefaultPanoramaCameraFoV = 75;

    void Init();
    void Setup() { Setup(DefaultStandardCameraFoV, DefaultPanoramaCameraFoV); }
    /// With fields of view of its own, for both zoom modes.
    void Setup(float standardCameraFoV, float panoramaCameraFoV);
    engine::Camera* GetCamera() const { return myCamera; }
    void SetFollowTarget(engine::SceneObject* target, Vec3 offset = {0, 0, 0});
    void UnsetFollowTarget() { targetTransform = nullptr; }
    void Reset();
    void UpdateLogic(float deltaTime);

    EyeMode GetEyeMode() const { return eyeMode; }
    ZoomMode GetZoomMode() const { return zoomMode; }
    float ZoomOutDistance() const { return zoomOutDistance; }
    float LockEnableDistance() const { return lockEnableDistance; }
    float LockLimitDistance() const { return lockLimitDistance; }
    float GetInteriorBossCameraDistance() const { return interiorZoomInDistance; }
    float GetExteriorBossCameraDistance() const { return exteriorZoomInDistance; }
    /// Where it stands, seen from its target, in the present mode; and where it is on the way there.
    Vec3 GetBasisEyePosition() const;
    Vec3 GetCurrentBasisEyePosition() const { return curBasisEyePosition; }
    Vec3 GetLookTargetPosition(bool isLocal) const;
    Vec3 GetEyePosition(bool isLocal) const { return isLocal ? Object()->LocalPosition() : Object()->Position(); }
    float GetLookTargetDistance() const { return engine::Distance(GetLookTargetPosition(true), GetEyePosition(true)); }
    /// Its picture glides to that place of the screen, and becomes smaller or larger; what it sees stays the same.
    void SlidePicture(float left, float size);
    /// Whatever its depth; the offset widens the view on each side.
    bool IsInView(Vec3 position, float offset) const;

    void SetEyeMode(EyeMode mode, WeaponType weaponType, bool isLock, bool isBoss, float timespan);
    void SetZoomMode(ZoomMode mode, float timespan);
    void SetDefaultZoom(float timespan) { SetZoomMode(zoomMode, timespan); }
    void SetZoom(float toFov, float timespan);
    void FinishSkillCamera() { SetDefaultZoom(skillCameraFinishDuration); }
    /// The enemy on whom the player is locked pulls the view, the less the farther he is.
    void UpdateSubTargetPos(Vec3 pos, Vec3 playerPos);
    void RemoveSubTarget(bool isImmediate);
    PROPERTY(bool, IsSubTargetExist, false)

    void MoveToTarget(engine::SceneObject* nextTarget, float duration, engine::Action moveFinishedCallback);
    void BackToTarget(float duration);
    /// It stays there until it is sent elsewhere.
    void MoveToTargetPosition(Vec3 targetPosition, float duration, engine::Action moveFinishedCallback);
    void Rotate(Vec3 dirTarget, float duration);
    void RotateToDefault(float duration);
    void Shake(float duration, Vec3 shakeVec);
    void UpdateCameraLook(Vec3 worldPosition) { Object()->LookAt(worldPosition); }
    /// From now on a clip moves it around that node.
    void SetClearMode(engine::SceneObject* rootTransform, const std::string& anim);

private:
    PART(engine::Camera, myCamera, ".");
    PART(::CameraShaker, cameraShaker, ".");
    PART(engine::ClipPlayer, clips, ".");
    FIELD(Vec3, standardPositionFromTarget, 0, 4.5f, -9);
    FIELD(Vec3, focusPositionFromTarget, 0, 4.5f, -9);
    FIELD(Vec3, lockNearBossCamPos, 0, 5.6f, -11.2f);
    FIELD(Vec3, lockFarEnemyCamPosN, 0, 6, -12);
    FIELD(Vec3, lockFarEnemyCamPosF, 0, 7, -14);
    FIELD(float, interiorZoomInDistance, 6);
    FIELD(float, exteriorZoomInDistance, 8);
    FIELD(float, zoomOutDistance, 15);
    FIELD(float, updateFocusPosRatio, 0.18f);
    FIELD(float, lockEnableDistance, 20);
    FIELD(float, lockLimitDistance, 25);  // not 0
    FIELD(float, skillCameraFinishDuration, 0.2f);

    /// On its way from one value to another.
    struct Blend {
        Vec3 from{0, 0, 0}, to{0, 0, 0};
        float elapsed = 0, timespan = 0;
        bool isRunning = false;

        void Start(Vec3 start, Vec3 end, float length) { *this = {start, end, 0, length, true}; }
        /// How far it is now; 1 at its end.
        float Step(float deltaTime) {
            elapsed += deltaTime;
            isRunning = elapsed < timespan;
            return isRunning ? elapsed / timespan : 1;
        }
    };
    void StartMove(MoveMode mode, Vec3 from, Vec3 to, float duration, engine::Action callback);
    void UpdateEye(float deltaTime);
    void UpdateZoom(float deltaTime);
    Vec3 UpdateFocusPosition();
    void UpdateDirFromTarget(float deltaTime);
    Vec3 UpdateMoveToTarget(Vec3 to, float deltaTime, MoveMode next);

    engine::Ref<engine::SceneObject> targetTransform;
    Vec3 targetOffset{0, 0, 0}, curBasisEyePosition{0, 0, 0}, curFocusPos{0, 0, 0}, dstFocusPos{0, 0, 0};
    EyeMode eyeMode{};
    ZoomMode zoomMode{};
    MoveMode moveMode{};
    WeaponType weaponType{};
    bool isLock = false, isBoss = false, isUpdatingFocusPos = false;
    Blend eye, zoom, move;  // the zoom's x is the field of view
    float updateFocusPosRatioOrg = 0;
    float standardCameraFoV = DefaultStandardCameraFoV, panoramaCameraFoV = DefaultPanoramaCameraFoV;
    Vec3 forceTargetPosition{0, 0, 0};
    engine::Action moveFinishedCallback;
};
