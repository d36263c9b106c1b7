#include "home/hall/HomeCamera.h"
#include "tests/support/WorldTest.h"

namespace {

/// A camera on its way back from somebody to its round through the place.
class HomeCameraTest : public WorldTest {
protected:
    HomeCameraTest() {
        rig->SetCamera(camera, true);
        StepSeconds(0.5);
        left = camera->Object()->Position();
        rig->ZoomHomeCamera(1, nullptr, nullptr);
        StepSeconds(2);
        rig->RestartCamera();
        Step(3);
    }
    bool GoesRound() const { return rig->CameraAnimator()->IsEnabled(); }

    HomeCamera* rig = engine::Build<HomeCamera>(nullptr, engine::Form::Full);
    engine::Camera* camera = engine::SceneObject::Make("camera")->Add<engine::Camera>();
    engine::Vec3 left;
};

TEST_F(HomeCameraTest, AnotherMoveStopsIt) {
    ASSERT_FALSE(GoesRound());
    rig->PauseCamera();
    const engine::Vec3 place = camera->Object()->Position();
    StepSeconds(2);
    EXPECT_EQ(camera->Object()->Position(), place);
    EXPECT_FALSE(GoesRound());
    rig->RestartCamera();
    StepSeconds(2);
    EXPECT_TRUE(GoesRound());
    EXPECT_EQ(camera->Object()->Position(), left) << "where it was before all of them";
}

TEST_F(HomeCameraTest, TheNextLookLeadsBackToWhereItBegan) {
    StepSeconds(2);
    rig->Object()->SetPosition({3, 0, 0});  // as the round does
    left = camera->Object()->Position();
    rig->ZoomHomeCamera(1, nullptr, nullptr);
    StepSeconds(2);
    rig->RestartCamera();
    StepSeconds(2);
    EXPECT_EQ(camera->Object()->Position(), left);
}

TEST_F(HomeCameraTest, ARoundBegunAnewIsNotTakenBack) {
    rig->SetCamera(camera, true);
    StepSeconds(2);
    EXPECT_TRUE(GoesRound());
}

}  // namespace
