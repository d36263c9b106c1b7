#pragma once

#include "engine/Camera.h"
#include "framework/CustomBehaviour.h"

/// Faces the camera that was there when it was made.
class Billboard : public Tavro::CustomBehaviour {
public:
    PART(engine::Camera, targetCamera, engine::Optional);
    void OnMade();
    void OnFrame();
};

/// Turns objects towards a target. Along a locked axis each looks straight ahead.
class LookAtCamera : public Tavro::CustomBehaviour {
public:
    PART(engine::SceneObject, TargetObject);
    FIELD(int, LockX, 0);
    FIELD(int, LockY, 0);
    FIELD(int, LockZ, 0);

protected:
    void Turn(engine::SceneObject* source) const;
};

class LookAtCamera4Camera : public LookAtCamera {
public:
    PARTS(engine::SceneObject, SourceObjects);
    void OnFrame();
};

class LookAtCamera4Object : public LookAtCamera {
public:
    PART(engine::SceneObject, SourceObjects);
    void OnFrame() { Turn(SourceObjects); }
};
