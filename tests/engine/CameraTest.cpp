/*
 * Checks that a camera's way from world to screen and its way back agree, for perspective and flat
 * views, for part of a screen, and for a camera within a stretched scene. Known points are
 * compared first, then points are sent there and back.
 */
#include "engine/Camera.h"

#include "engine/Input.h"
#include "engine/SceneObject.h"
#include "tests/support/WorldTest.h"

using namespace engine;

namespace {

using CameraTest = WorldTest;

TEST_F(CameraTest, ProjectsThereAndBack) {
    Screen::SetSize(1280, 720);
    SceneObject* object = SceneObject::Make("eye");
    auto* camera = object->Add<Camera>();
    EXPECT_EQ(Camera::Main(), camera);
    object->SetPosition({0, 1, -10});
    const Vec3 center = camera->WorldToScreen({0, 1, 0});
    EXPECT_NEAR(center.x, 640, 1e-2);
    EXPECT_NEAR(center.y, 360, 1e-2);
    EXPECT_NEAR(center.z, 10, 1e-4);
    // The middle is at 0.2 + 0.5 / 2 = 0.45 of 1280, which is 576, and at 0.1 + 0.6 / 2 = 0.4 of
    // 720, which is 288.
    camera->viewport = {0.2f, 0.1f, 0.5f, 0.6f};
    EXPECT_NEAR(Distance(camera->WorldToScreen({0, 1, 0}), {576, 288, 10}), 0, 1e-2) << "the middle of its part";
    object->SetLocalEuler({10, 200, 0});
    for (const bool flat : {false, true}) {
        camera->isOrthographic = flat;
        const Vec3 point{3, -2, 7}, back = camera->ScreenToWorld(camera->WorldToScreen(point));
        EXPECT_NEAR(Distance(back, point), 0, 1e-3);
        Vec3 origin, direction;
        camera->ScreenRay(Vec2(camera->WorldToScreen(point)), origin, direction);
        // A ray runs forwards only, so a point behind the turned camera is left out. The cross
        // product of two unit vectors is 0 when they are parallel.
        if (Dot(point - origin, direction) > 0) {
            EXPECT_NEAR(Length(Cross(Normalize(point - origin), direction)), 0, 1e-3);
        }
    }
}

TEST_F(CameraTest, ACameraForFlatThingsSeesThePlaneOfTheScreen) {
    SceneObject* scene = SceneObject::Make("scene");
    scene->Stretch();
    auto* camera = SceneObject::Make("uiCamera", scene)->Add<Camera>();
    // Whatever the height, one world unit has to be one pixel here.
    for (const int height : {1280, 1500}) {
        Screen::SetSize(720, height);
        SceneObject* plate = SceneObject::Make("plate", scene);
        plate->SetPosition({camera->ScreenToWorld({100, 200, 5}).x, camera->ScreenToWorld({100, 200, 5}).y, 0});
        EXPECT_NEAR(Distance({plate->Position().x, plate->Position().y, 0}, {100, 200, 0}), 0, 1e-2);
        EXPECT_NEAR(camera->WorldToScreen(plate->Position()).x, 100, 1e-2);
    }
}

}  // namespace
