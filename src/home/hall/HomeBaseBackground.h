#pragma once

#include <vector>

#include "engine/Camera.h"
#include "battle/players/PlayerAvatarData.h"
#include "framework/CustomBehaviour.h"
#include "home/hall/CameraPose.h"

class AvatarFactory;
class DemoCamera;
class HomeActorPoint;
class HomeCamera;
class HomeMyRoomPlayerCollider;
class PlayerAnimationController;
class SceneHome;

/// What stands behind the screens of a place: its camera, its people, and the player.
class HomeBaseBackground : public Tavro::CustomBehaviour {
public:
    enum class ModelCameraType : int { Town, Maya };

    virtual void Init(SceneHome* home);
    virtual void UpdateLogic() {}
    virtual void Finish(SceneHome* home);

    engine::Camera* ModelCamera() const { return modelCamera; }
    ::HomeCamera* HomeCamera() const { return homeCamera; }
    DemoCamera* MayaCamera() const { return mayaCamera; }
    HomeActorPoint* Player() const { return player; }
    void SetPlayer(HomeActorPoint* value);

    void ChangeCamera(ModelCameraType type, bool isAutoStart);
    void ZoomModel(SceneHome* home, HomeActorPoint* actor, float duration, engine::Vec3 screenPosition,
                   engine::Action prevAction, engine::Action afterAction);
    /// Back to where the camera stood when the place began.
    void ZoomOutInitPosition(SceneHome* home, float duration, engine::Action prevAction, engine::Action afterAction);
    void SetCameraInitialPosition();
    void ToPrevCameraPosition(SceneHome* home, float duration, engine::Action prevAction, engine::Action afterAction);

    // --- the player's own model
    void InitPlayerAvatar(HomeActorPoint* spot);
    void SetPlayerAvatarActive(bool isActive);
    void SetPlayerAvatarDrag();
    void SetPlayerAvatar(const PlayerAvatarData& data, engine::Action onFinishedCallback);
    void SetPlayerAvaterClickCallback(engine::Action action);
    /// As the player was shown last, and what he holds.
    const PlayerAvatarData& AvatarData() const { return avatarData; }
    Ostravins::WeaponType LeftWeaponType() const { return leftWeaponType; }
    Ostravins::WeaponType RightWeaponType() const { return rightWeaponType; }
    void OnDestroy();

    // --- people of the town
    static void TownNpcZoomAction(HomeActorPoint* spot, int state);
    static void TownNpcZoomOutIdle(HomeActorPoint* spot);

protected:
    PART(engine::SceneObject, cameraStartPosition);
    PART(engine::Camera, modelCamera, "MainCamera");
    PART(::HomeCamera, homeCamera, engine::Optional);
    PART(DemoCamera, mayaCamera, engine::Optional);
    std::vector<CameraPose> cameraTransformStack;  // where it was before each zoom
    float defaultCameraFieldOfView = 60;
    bool isHomeCamera = false, isSetCamera = false;  // which rig carries the camera; the staged one has begun
    engine::Ref<HomeActorPoint> player;

private:
    engine::Ref<AvatarFactory> avatarFactory;
    engine::Ref<PlayerAnimationController> playerAnimationController;
    engine::Ref<HomeMyRoomPlayerCollider> playerCollider;
    PlayerAvatarData avatarData;
    Ostravins::WeaponType leftWeaponType{}, rightWeaponType{};
};
