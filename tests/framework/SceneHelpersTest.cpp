#include "engine/Clock.h"
#include "engine/SceneObject.h"
#include "framework/LookAtCamera.h"
#include "framework/UVAnimation.h"
#include "tests/support/WorldTest.h"

using engine::SceneObject;
using engine::Vec3;

namespace {

using SceneHelpersTest = WorldTest;

TEST_F(SceneHelpersTest, ABillboardFacesTheCameraOfItsBirth) {
    SceneObject* eye = SceneObject::Make("eye");
    eye->Add<engine::Camera>();
    eye->SetPosition({10, 0, 0});
    SceneObject* board = SceneObject::Make("board");
    board->Add<Billboard>();
    SceneObject::Make("MainCamera")->Add<engine::Camera>();
    Step();
    EXPECT_NEAR(engine::Distance(board->Forward(), {1, 0, 0}), 0, 1e-4);
}

TEST_F(SceneHelpersTest, ALockedAxisKeepsItsOwnPlace) {
    SceneObject* target = SceneObject::Make("target");
    target->SetPosition({0, 5, 5});
    SceneObject* source = SceneObject::Make("source");
    auto* look = SceneObject::Make("look")->Add<LookAtCamera4Object>();
    look->TargetObject = target;
    look->SourceObjects = source;
    look->LockY = 1;
    Step();
    EXPECT_NEAR(engine::Distance(source->Forward(), {0, 0, 1}), 0, 1e-4);
    look->LockY = 0;
    Step();
    EXPECT_GT(source->Forward().y, 0.5f);
}

TEST_F(SceneHelpersTest, APictureScrollsWithTime) {
    SceneObject* object = SceneObject::Make("object");
    auto* renderer = object->Add<engine::Renderer>();
    renderer->materials = {std::make_shared<engine::Material>("water")};
    auto* scroll = object->Add<UVAnimation>();
    scroll->scrollSpeedY = -0.1f;
    engine::Clock::Get().Advance(engine::Time::Seconds(12.5) - engine::Clock::Get().Now() - engine::FrameAt60);
    Step();
    const auto offset = renderer->materials[0]->GetColor("_MainTex");
    EXPECT_NEAR(offset.r, 0.25, 1e-5);
    EXPECT_NEAR(offset.g, 0.75, 1e-5);
}

}  // namespace
