/*
 * Steps a camera rig, a shaker and the model loader in a small world and checks where things end
 * up. Shakes run over several frames, so places are noted before and compared after a number of
 * steps. The loader tests read its result through a callback and the paths it tried from the
 * complaints.
 */
#include "engine/Assets.h"
#include "engine/SceneObject.h"
#include "gameplay_common/CameraShaker.h"
#include "gameplay_common/DemoCamera.h"
#include "gameplay_common/GameResourceManager.h"
#include "tests/support/WorldTest.h"

using engine::SceneObject;
using engine::Vec3;

// The only two templates the tests can load; other paths below fail on purpose.
REGISTER_TEMPLATE("CameraTestRig", DemoCamera)
REGISTER_TEMPLATE("Proto/Actor/Models/Avatar/Hair/Chr_ply_wom_hair_0012/Prefab/Chr_ply_wom_hair_0012", engine::Camera)

namespace {

using CameraTest = WorldTest;

TEST_F(CameraTest, ARigCarriesTheCamerasValuesInItsScale) {
    auto* rig = engine::Resources::Load<engine::Template>("CameraTestRig")->Make<DemoCamera>();
    auto* camera = SceneObject::Make("eye")->Add<engine::Camera>();
    Step();
    rig->SetCamera(camera, true);
    EXPECT_TRUE(rig->CameraAnimator()->GetBool(engine::Animator::Hash("Start")));
    EXPECT_EQ(camera->Object()->Parent(), rig->Object());
    EXPECT_NEAR(camera->Object()->Forward().z, -1, 1e-5);
    Step();
    EXPECT_EQ(camera->fieldOfView, 60);  // nothing has animated it
    // The scale serves as three values: x is the near plane, y the far plane and z the field of
    // view.
    rig->Object()->SetLocalScale({0.5f, 900, 40});
    Step();
    EXPECT_EQ(camera->nearPlane, 0.5f);
    EXPECT_EQ(camera->farPlane, 900);
    EXPECT_EQ(camera->fieldOfView, 40);

    const Vec3 place = camera->Object()->Position();
    rig->Shake(0.3f, {1, 1, 0});
    Step(5);
    EXPECT_NE(camera->Object()->Position(), place);
    rig->ShakeStop();
    Step(2);
    EXPECT_EQ(camera->Object()->Position(), place) << "also when it is cut short";
}

TEST_F(CameraTest, AShakeEndsWhereItBegan) {
    auto* shaker = SceneObject::Make("rig")->Add<CameraShaker>();
    const auto place = [shaker] { return shaker->Object()->LocalPosition(); };
    shaker->ForceStop();
    shaker->Object()->SetLocalPosition({1, 2, 3});
    shaker->ShakePosition(0.5f, {1, 1, 0}, 10, 90, true);
    float most = 0;
    // The largest distance is kept, since a single frame may lie close to the start.
    for (int i = 0; i < 20; ++i) Step(), most = std::max(most, engine::Distance(place(), {1, 2, 3}));
    EXPECT_GT(most, 0.2f);
    Step(15);
    EXPECT_EQ(place(), Vec3(1, 2, 3));
    shaker->ShakePosition(0.5f, {1, 1, 0}, 10, 90, true);
    Step(4);
    const Vec3 there = place();
    shaker->ForceStop();
    Step(4);
    // Stopping leaves the object where the shake had carried it; only a shake that runs out brings
    // it back.
    EXPECT_EQ(place(), there);
    EXPECT_NE(there, Vec3(1, 2, 3));

    shaker->ShakePosition(0.5f, {1, 1, 0}, 10, 90, true);
    shaker->ShakePosition(0.1f, {1, 1, 0}, 10, 90, true);
    // Long enough for the second shake, not for the first, which therefore moves on after the
    // stop.
    Step(10);
    shaker->ForceStop();
    const Vec3 now = place();
    Step(4);
    EXPECT_NE(place(), now) << "only the last one is stopped, and that was over";
}

TEST_F(CameraTest, ModelsAreFoundByKindGenderAndNumber) {
    using Model = GameResourceManager::ModelType;
    int calls = 0;
    std::shared_ptr<engine::Template> found;
    const GameResourceManager::Loaded note = engine::Bind(
        SceneObject::Make("owner"), [&](std::shared_ptr<engine::Template> model) { ++calls, found = model; });
    auto* models = GameResourceManager::Instance();
    models->LoadPlayerModel(Model::AvatarHair, Ostravins::GenderType::Female, 12, note);
    EXPECT_TRUE(found);
    // Gender and number make up the path: man or wom, and 12 as 0012, while monsters get five
    // digits. A failed load still calls back, with an empty pointer, so four loads give four
    // calls.
    models->LoadPlayerModel(Model::AvatarHair, Ostravins::GenderType::Male, 12, note);
    EXPECT_FALSE(found);
    EXPECT_TRUE(HasComplaint("Proto/Actor/Models/Avatar/Hair/Chr_ply_man_hair_0012/Prefab/Chr_ply_man_hair_0012"));
    models->LoadMonsterModel(7, note);
    EXPECT_TRUE(HasComplaint("Proto/Actor/Models/Monster/Monster00007/Monster00007"));
    models->LoadPlayerModel(Model::Weapon, Ostravins::GenderType::Male, 12, note);
    EXPECT_EQ(calls, 4);
}

}  // namespace
