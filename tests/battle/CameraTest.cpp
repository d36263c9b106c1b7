/*
 * Tests how the follow camera moves, turns and zooms when the battle asks for it. The player
 * starts at the origin, so the camera's position is also its offset from him, and its length the
 * distance. Orders carry a duration; the tests run the camera in steps of a sixtieth of a second
 * and often look halfway as well as past the end, so that a jump fails like a move that never
 * arrives.
 */
#include "battle/scene/FollowCamera.h"
#include "engine/Assets.h"
#include "engine/Camera.h"
#include "engine/TemplateBuilder.h"
#include "tests/support/WorldTest.h"

namespace {

using engine::Vec3, Ostravins::WeaponType;
using Eye = FollowCamera::EyeMode;

/// The camera behind a player who stands in the middle.
class CameraTest : public WorldTest {
protected:
    CameraTest() {
        camera = engine::FindTemplate("Assets/AssetBundle/Game/Camera/FollowCameraPrefab.prefab")->Make<FollowCamera>();
        camera->Init();
        camera->Setup();
        player = engine::SceneObject::Make("player");
        camera->SetFollowTarget(player);
    }
    // Rounds to whole steps: 0.02 seconds are 1.2 steps, so one is run.
    void Run(float seconds) {
        for (int i = 0; i < std::lround(seconds * 60); ++i) camera->UpdateLogic(1.0f / 60);
    }
    Vec3 Place() const { return camera->Object()->Position(); }
    FollowCamera* camera = nullptr;
    engine::SceneObject* player = nullptr;
};

TEST_F(CameraTest, ComesNearerOrStandsOffAsTheFightAsks) {
    const float usual = engine::Length(Place());
    // Focus stands off only for a locked boss, ZoomOut only with a lock and farther for a bow.
    // FaceCam comes nearer, hence its negative range.
    const struct {
        Eye mode;
        WeaponType weapon;
        bool isLock, isBoss;
        float least, most;  // metres, compared with the usual distance
    } cases[] = {
        {Eye::Focus, WeaponType::Sword, false, false, 0, 0},   {Eye::Focus, WeaponType::Bow, false, false, 0, 0},
        {Eye::Focus, WeaponType::Sword, true, false, 0, 0},    {Eye::Focus, WeaponType::Sword, true, true, 2, 3},
        {Eye::ZoomOut, WeaponType::Sword, true, false, 3, 4},  {Eye::ZoomOut, WeaponType::Bow, true, false, 5, 6},
        {Eye::ZoomOut, WeaponType::Sword, false, false, 0, 0}, {Eye::FaceCam, WeaponType::Sword, false, false, -8, -6}};
    for (const auto& test : cases) {
        SCOPED_TRACE(&test - cases);
        // A duration of 0 puts it back at once, so no case starts where the last one ended.
        camera->SetEyeMode(Eye::Standard, WeaponType::Sword, false, false, 0);
        Run(0.1f);
        EXPECT_NEAR(engine::Length(Place()), usual, 0.01f);
        camera->SetEyeMode(test.mode, test.weapon, test.isLock, test.isBoss, 1);
        Run(0.5f);
        const float halfway = engine::Length(Place()) - usual;
        Run(0.6f);
        const float after = engine::Length(Place()) - usual;
        EXPECT_GE(after, test.least - 0.01f);
        EXPECT_LE(after, test.most + 0.01f);
        // If it ends 4 m off, halfway may lie between 0.99 and 3.01: room for easing, but not for
        // a jump.
        EXPECT_NEAR(halfway, after / 2, std::abs(after) / 4 + 0.01f) << "it glides there";
    }
}

TEST_F(CameraTest, IsSentElsewhereAndComesBack) {
    const Vec3 eye = Place();
    int arrivals = 0;
    camera->MoveToTargetPosition({6, 0, 0}, 1, engine::Bind(camera, [&] { ++arrivals; }));
    Run(0.5f);
    EXPECT_NEAR(Place().x, 3, 0.1f);
    EXPECT_EQ(arrivals, 0);
    Run(1);
    // The player walks off while the camera is away, and it must not go after him.
    player->SetPosition({0, 0, 5});
    Run(1);
    EXPECT_NEAR(engine::Distance(Place(), eye + Vec3(6, 0, 0)), 0, 0.01f) << "it stays";
    EXPECT_EQ(arrivals, 1);
    camera->BackToTarget(1);
    Run(0.5f);
    EXPECT_NEAR(Place().x, 3, 0.1f);
    Run(1);
    player->SetPosition({0, 0, 9});
    Run(0.1f);
    EXPECT_NEAR(engine::Distance(Place(), eye + Vec3(0, 0, 9)), 0, 0.01f) << "it follows again";
}

TEST_F(CameraTest, TurnsAroundThePlayerAndBack) {
    const Vec3 eye = Place();
    // An eye at (0, 3, -6) would go to (6, 3, 0), a quarter turn at the same height. Halfway x
    // equals -z, about 4.24 each; a straight way would pass at 3 and come too near.
    camera->Rotate({-eye.z, eye.y, 0}, 1);
    for (int i = 0; i < 2; ++i) {
        Run(0.5f);
        EXPECT_NEAR(engine::Length(Place()), engine::Length(eye), 0.01f);
        EXPECT_GT(engine::Dot(camera->Object()->Forward(), engine::Normalize(-Place())), 0.999f)
            << "he is in its middle";
        EXPECT_NEAR(Place().x, i == 0 ? Place().z * -1 : -eye.z, 0.2f);
    }
    Run(0.1f);
    camera->RotateToDefault(1);
    Run(1.1f);
    EXPECT_NEAR(engine::Distance(Place(), eye), 0, 0.01f);
}

TEST_F(CameraTest, AnEnemyInSightPullsTheViewTheLessTheFartherHeIs) {
    // Tells the enemy's place before each step, for a second, so that the view can settle. The
    // result is the shift for each metre of his distance.
    const auto pull = [&](float distance) {
        for (int i = 0; i < 60; ++i) {
            camera->UpdateSubTargetPos({distance, 0, 0}, player->Position());
            Run(1.0f / 60);
        }
        return Place().x / distance;
    };
    const float near = pull(5), far = pull(25);
    EXPECT_GT(near, 0.1f);
    EXPECT_GT(far, 0);
    EXPECT_LT(far, near / 2);
    camera->RemoveSubTarget(false);
    Run(0.02f);
    EXPECT_GT(Place().x, 0.1f) << "it glides";
    Run(1);
    EXPECT_NEAR(Place().x, 0, 0.001f);
    pull(5);
    // With true one step must be enough, where false needed time to glide back.
    camera->RemoveSubTarget(true);
    Run(0.02f);
    EXPECT_NEAR(Place().x, 0, 0.001f);
}

TEST_F(CameraTest, ASkillZoomsAndLetsGo) {
    const float usual = camera->GetCamera()->fieldOfView;
    camera->SetZoom(40, 0.5f);
    Run(0.25f);
    EXPECT_NEAR(camera->GetCamera()->fieldOfView, (usual + 40) / 2, 1);
    Run(0.5f);
    // Compared exactly: the zoom has to end on its goal, not merely close to it.
    EXPECT_EQ(camera->GetCamera()->fieldOfView, 40);
    camera->FinishSkillCamera();
    Run(0.5f);
    EXPECT_EQ(camera->GetCamera()->fieldOfView, usual);
    camera->SetZoomMode(FollowCamera::ZoomMode::Panorama, 0.1f);
    Run(0.2f);
    EXPECT_GT(camera->GetCamera()->fieldOfView, usual);
}

}  // namespace
