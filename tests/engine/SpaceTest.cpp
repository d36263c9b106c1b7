#include "engine/Assets.h"
#include "engine/Camera.h"
#include "engine/Canvas.h"
#include "engine/Physics.h"
#include "engine/TemplateData.h"
#include "tests/support/WorldTest.h"

using namespace engine;

namespace {

class SpaceTestSpot : public Component {
public:
    PART(SceneObject, gate);
    PART(Collider, round);
    PART(Collider, tall);
    PART(Collider, square);
    FIELD(float, reach, 1);
};
REGISTER_TEMPLATE("SpaceTest/Spot", SpaceTestSpot)
REGISTER_SCENE("SpaceTestField", SpaceTestSpot)

struct Toy : Component {
    int drags = 0;
    void OnDrag(PointerEvent&) { ++drags; }
};

class SpaceTest : public WorldTest {};

TEST_F(SpaceTest, WhatOnlyDataNamesIsAnObjectOfItsClassAtItsPlace) {
    static const bool added = [] {
        AddTemplateData(R"({
            "SpaceTest/Spot": { "reach": 5, "gate": { "position": [9, 9, 9] } },
            "Env_spacetest_7": { "gate": { "position": [1, 2, 3], "yaw": 90, "layer": "MapObstacle" },
                                 "round": { "radius": 4 }, "tall": { "height": 3 }, "square": { "size": [4, 2, 1] } } })",
                        "test");
        return true;
    }();
    (void)added;
    BundleWriter writer;
    writer.Add("Models/Env_spacetest_7.prefab", AssetKind::Template, "SpaceTest/Spot?");
    writer.Add("Env_spacetest_8", AssetKind::Scene, "SpaceTestField");
    writer.Add("Env_spacetest_9", AssetKind::Scene, "");
    const auto bytes = writer.Finish();
    const auto request =
        BundleRequest::Open(std::make_unique<std::istringstream>(std::string(bytes.begin(), bytes.end())));
    Step();

    const auto model = std::dynamic_pointer_cast<Template>(request->Result()->Load("Env_spacetest_7"));
    const auto* spot = model->Make<SpaceTestSpot>();
    ASSERT_TRUE(spot);
    EXPECT_EQ(spot->Object()->Name(), "Env_spacetest_7");
    EXPECT_EQ(spot->reach, 5) << "from its class";
    EXPECT_EQ(spot->gate->LocalPosition(), Vec3(1, 2, 3));
    EXPECT_NEAR(spot->gate->Forward().x, 1, 1e-5f);
    EXPECT_EQ(spot->gate->Layer(), 30);
    EXPECT_EQ(dynamic_cast<SphereCollider&>(*spot->round).radius, 4);
    EXPECT_EQ(dynamic_cast<CapsuleCollider&>(*spot->tall).height, 3);
    EXPECT_EQ(dynamic_cast<BoxCollider&>(*spot->square).size, Vec3(4, 2, 1));

    world.LoadScene("Env_spacetest_8", true);
    world.LoadScene("Env_spacetest_9", true);
    Step();
    EXPECT_TRUE(world.FindObject("Env_spacetest_8")->Get<SpaceTestSpot>());
    EXPECT_TRUE(world.FindObject("Env_spacetest_9")) << "a place without a class";
}

TEST_F(SpaceTest, AModelIsTouchedWhereItIsSeen) {
    SceneObject::Make("MainCamera")->Add<Camera>();
    SceneObject* model = SceneObject::Make("model");
    model->SetPosition({0, 0, 10});
    model->Add<SphereCollider>()->radius = 1;
    Toy* toy = model->Add<Toy>();
    const Vec2 middle{360, 640}, beside{360 + 180, 640};  // it reaches 111 pixels
    const auto drag = [&](Vec2 from) {
        Input::FeedTouch(1, from, TouchPhase::Began);
        Input::FeedTouch(1, from + Vec2(30, 0), TouchPhase::Moved);
        Step(2);
        Input::FeedTouch(1, from + Vec2(30, 0), TouchPhase::Ended);
        Step(2);
        return std::exchange(toy->drags, 0);
    };
    EXPECT_EQ(drag(middle), 1);
    EXPECT_EQ(drag(beside), 0);
    SceneObject* above = SceneObject::Make("above");
    above->SetSizeDelta({300, 300});
    above->Add<Image>();
    EXPECT_EQ(drag(middle), 0) << "what is flat lies above it";
}

}  // namespace
