#include <cmath>
#include <numbers>

#include "battle/players/DampedSpring.h"
#include "battle/players/DampedSpringMotionCopier.h"
#include "battle/players/FlutterBone.h"
#include "battle/players/LookConstraint.h"
#include "battle/players/RotBone.h"
#include "battle/players/ShakingBone.h"
#include "engine/SceneObject.h"
#include "tests/support/WorldTest.h"

using engine::Quat, engine::SceneObject, engine::Vec3;

namespace {

class SwayTest : public WorldTest {
protected:
    SceneObject* model = SceneObject::Make("model");
    template <class Bone>
    Bone* Make() {
        return SceneObject::Make("bone", model)->Add<Bone>();
    }
    /// Frames in which the model stands where it was put.
    template <class Bone>
    void Update(Bone* bone, int frames) {
        for (int i = 0; i < frames; ++i) {
            Step();
            bone->UpdateController();
        }
    }
    static float Turned(const engine::Component* bone) {
        return engine::Angle(bone->Object()->LocalRotation(), engine::NoRotation);
    }
};

TEST_F(SwayTest, BonesTrailBehindAndComeToRestAtTheirSpeed) {
    auto* shaking = Make<ShakingBone>();
    shaking->angleSpeed = 5;
    model->SetPosition({0, 0, 3});
    Update(shaking, 1);
    EXPECT_NEAR(Turned(shaking), 5, 0.1f);
    Update(shaking, 2);
    EXPECT_NEAR(Turned(shaking), 0, 0.1f);

    auto* turning = Make<RotationBone>();
    Step();  // its start
    turning->gravity = 1;
    model->SetLocalEuler({30, 0, 0});
    Update(turning, 10);
    EXPECT_NEAR(Turned(turning), 10, 0.2f);

    auto* flutter = Make<FlutterBone>();
    flutter->gravity = 1;
    auto limit = std::make_shared<FlutterBone::TargetData>();
    limit->target = model;
    limit->limitationAxis = FlutterBone::Axis::my;
    Vec3 left;
    model->SetLocalEuler({0, 0, 0});
    EXPECT_TRUE(limit->WorldMoveVector({1, -1, 0}, left));
    EXPECT_EQ(left, Vec3(1, 0, 0));
    limit->bLimitationAxis = false;
    limit->limitationEulerMax = {45, 45, 45};
    EXPECT_TRUE(limit->WorldMoveVector(engine::Rotate(engine::FromEuler({60, 0, 0}), {0, 1, 0}), left));
    EXPECT_NEAR(engine::Angle(left, {0, 1, 0}), 45, 0.1f);
}

TEST(DampedSpringTest, SolvesAsWrittenAndTurnsLikeLengths) {
    float x, v;
    DampedSpring::DampedSpringGeneralSolution(x, v, 1, 0, 1, 1, 1);
    EXPECT_NEAR(x, 2 / std::numbers::e, 1e-4);
    EXPECT_NEAR(v, -1 / std::numbers::e, 1e-4);
    DampedSpring::DampedSpringGeneralSolution(x, v, 1, 0, std::numbers::pi_v<float>, -3, 0);
    EXPECT_NEAR(x, -1, 1e-4) << "neither damped nor without a frequency";
    for (const float criticality : {0.5f, 1.0f, 2.0f}) {
        DampedSpring::DampedSpringGeneralSolution(x, v, 0.8f, -0.3f, 0.1f, criticality, 4);
        Quat turn;
        Vec3 speed;
        DampedSpring::DampedSpringGeneralSolution(
            turn, speed, DampedSpring::ToQuaternion(0.8f, {0, 1, 0}), {0, -0.3f, 0}, 0.1f, criticality, 4);
        EXPECT_NEAR(engine::Angle(turn, DampedSpring::ToQuaternion(x, {0, 1, 0})), 0, 0.1f) << criticality;
        EXPECT_NEAR(speed.y, v, 1e-3f) << criticality;
    }
    using Basis = std::array<Vec3, 2>;
    EXPECT_EQ(DampedSpring::MakeOrthonormalBasis({1, 0, 0}), (Basis{Vec3(0, 0, 1), Vec3(0, -1, 0)}));
    EXPECT_EQ(DampedSpring::MakeOrthonormalBasis({0, 1, 0}), (Basis{Vec3(1, 0, 0), Vec3(0, 0, -1)}));
}

TEST_F(SwayTest, ACopierReturnsWithoutCrossingAndWithinItsLimits) {
    SceneObject* source = SceneObject::Make("source");
    auto* copier = Make<DampedSpringMotionCopier>();
    copier->positionalSpring.sourceObject = source;
    copier->positionalSpring.applySpringInMovingReferenceFrame = false;
    copier->Object()->SetPosition({1, 0, 0});
    Step(2);
    source->SetPosition({0, 2, 0});
    float before = 0;
    for (int i = 0; i < 120; ++i) {
        Step();
        const float y = copier->Object()->Position().y;
        EXPECT_TRUE(y >= before && y <= 2);
        before = y;
    }
    EXPECT_NEAR(before, 2, 0.05f);
    EXPECT_NEAR(copier->Object()->Position().x, 1, 1e-3f);

    source->SetPosition({5, 0, 0});
    copier->Reset();
    Step(2);
    EXPECT_EQ(copier->Object()->Position(), Vec3(6, 0, 0)) << "beside its source, as from the start";
    copier->positionalSpring.scalesAndLimits.minDisplacement = {0, -0.1f, 0};
    copier->positionalSpring.scalesAndLimits.maxDisplacement = {0, 0.1f, 0};
    source->SetPosition({9, 3, 0});
    Step(2);
    EXPECT_NEAR(copier->Object()->Position().x, 10, 1e-3f);
    EXPECT_NEAR(copier->Object()->Position().y, 2.9f, 1e-3f);
}

TEST_F(SwayTest, EquipmentLooksAtWhoWearsIt) {
    SceneObject* face = SceneObject::Make("face", model);
    face->SetPosition({0, 0, 2});
    auto* look = Make<LookConstraint>();
    auto target = std::make_shared<ControllerHelper::TargetData>();
    target->targetName = "face";
    look->looks[0] = {.targets = {target}, .axis = ControllerHelper::Axis::y};
    look->InitController(model);
    for (const auto& [place, angle] :
         {std::pair{Vec3(1, 5, 1), 45.0f}, {Vec3(-1, 0, 2), -26.6f}, {Vec3(2, 0, 0), 45.0f}}) {
        face->SetPosition(place);
        look->UpdateController();
        EXPECT_NEAR(std::remainder(look->Object()->LocalEuler().y, 360.0f), angle, 0.1f);
    }
    look->looks[0].targets = {std::make_shared<ControllerHelper::TargetData>()};
    look->looks[0].targets[0]->offset = 10;
    look->UpdateController();
    EXPECT_NEAR(look->Object()->LocalEuler().y, 10, 0.1f) << "without a target its offset is left";
    look->Object()->SetLocalEuler({30, 0, 0});
    look->looks[0].targets[0]->offset = 0;
    look->InitController(model);
    look->UpdateController();
    EXPECT_NEAR(look->Object()->LocalEuler().x, 30, 0.1f) << "as it was worn";
}

}  // namespace
