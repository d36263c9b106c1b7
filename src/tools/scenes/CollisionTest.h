#pragma once

#include "framework/CustomBehaviour.h"

class DebugStage;
namespace engine {
class PictureArea;
}
namespace Ostravins {
class CollisionUnit;
class CollisionUnitCapsule2D;
class CollisionUnitCircle2D;
}

/// A marker runs along a path again and again, and slides along what stands in its way.
class CollisionTest : public Tavro::CustomBehaviour {
public:
    static inline float DefaultSpeed = 1;

    void OnMade();
    void OnStart();
    void OnFrame();
    void OnPicture(engine::PictureArea& area);

private:
    void StartRun();
    engine::Vec3 Move(engine::Vec3 from);

    PART(DebugStage, stage);
    PART(engine::SceneObject, player);
    PART(engine::SceneObject, startPoint);
    PART(engine::SceneObject, endPoint);
    PARTS(Ostravins::CollisionUnitCircle2D, circles);
    PARTS(Ostravins::CollisionUnitCapsule2D, capsules);
    std::vector<engine::Ref<Ostravins::CollisionUnit>> units;  // all of them
    FIELD(float, Speed, DefaultSpeed);
    FIELD(bool, isTest, true);
    bool isCollision = false;
    engine::Vec2 collisionP0{0, 0}, collisionP1{0, 0}, normal{0, 0};  // of the last hit
    engine::Vec3 plVec{0, 0, 0}, newVec{0, 0, 0};                     // the straight move, and the one that was made
    std::int32_t counter = 0;
};
