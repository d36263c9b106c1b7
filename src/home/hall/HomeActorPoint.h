#pragma once

#include "framework/CustomBehaviour.h"

class AvatarFactory;
struct AvatarPartsContainer;
struct PlayerAvatarData;
namespace engine {
class Template;
}

/// A place in a background for one model, and how the camera looks at it.
class HomeActorPoint : public Tavro::CustomBehaviour {
public:
    /// Gets the model and its parts; none when it could not be built.
    using Created = engine::Callback<void(engine::SceneObject*, const AvatarPartsContainer*)>;

    engine::SceneObject* ActorObject() const { return actorObject; }
    engine::SceneObject* ToCameraFoward() const { return toCameraFoward; }
    engine::SceneObject* FloatingPos() const { return floatingObjectPos; }
    float CameraDistance() const { return cameraDistance; }
    /// Not above 0: the background's own.
    float CameraFieldOfView() const { return cameraFieldOfView; }
    /// Whoever stands here can be tapped all over.
    bool HasTouchTrigger() const { return hasTouchTrigger; }
    /// A button floats over whoever stands here.
    bool HasFloatingButton() const { return hasFloatingButton; }
    PROPERTY(bool, IsCreate, false)

    void InstantiateActor(const engine::Template& prefab);
    void SetActor(engine::SceneObject* object);
    void CreateAvatar(AvatarFactory* factory, const PlayerAvatarData& avatarData, bool isUseHomeMotion,
                      bool isIgnoreProbe, Created callback);
    void DeleteActor();

private:
    PART(engine::SceneObject, toCameraFoward, engine::Optional);
    PART(engine::SceneObject, floatingObjectPos);
    FIELD(float, cameraDistance, 5);
    FIELD(float, cameraFieldOfView, -1);
    FIELD(bool, hasTouchTrigger, false);
    FIELD(bool, hasFloatingButton, false);
    engine::Ref<engine::SceneObject> actorObject;
    int builds = 0;
};
