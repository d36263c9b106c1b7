#pragma once

#include "framework/CustomBehaviour.h"

class FollowCamera;
namespace engine {
class PictureArea;
}

/// Makes the battle's camera shake, turn, zoom and go from one target to another.
class CameraMoveTest : public Tavro::CustomBehaviour {
public:
    void OnMade();
    void OnStart();
    void OnFrame();
    void OnGui();
    void OnGround(engine::PictureArea& area);
    void OnPicture(engine::PictureArea& area);

private:
    void DrawButtons();

    PART(FollowCamera, followCamera, "MainCamera");
    PARTS(engine::SceneObject, testObjects);
    PARTS(engine::SceneObject, lockObjects);
    FIELD(float, shakeDuration, 0.5f);
    FIELD(float, changeTargetDuration, 0.5f);
    FIELD(engine::Vec3, dirFromTarget, 0, 2, -10);
    FIELD(float, changeDirDuration, 0.5f);
    FIELD(float, zoomFov, 45);
    FIELD(float, zoomDuration, 0.5f);
    FIELD(engine::Vec3, shakeVec, 0, 1, 0);
    std::int32_t targetIndex = 0, subTargetIndex = -1;
};
