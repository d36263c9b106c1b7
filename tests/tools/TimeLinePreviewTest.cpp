#include <array>

#include "battle/actors/TimeLineData.h"
#include "engine/Camera.h"
#include "engine/Input.h"
#include "tests/support/WorldTest.h"
#include "tools/timeline_preview/TimeLinePreviewCamera.h"
#include "tools/timeline_preview/TimeLinePreviewColliderModel.h"
#include "tools/timeline_preview/TimeLinePreviewManager.h"
#include "tools/timeline_preview/TimeLinePreviewScaleBox.h"

namespace {

using engine::Input;
using engine::Key;
using engine::Vec3;
using Model = TimeLinePreviewColliderModel;

class TimeLinePreviewTest : public WorldTest {
protected:
    static void ExpectNear(Vec3 is, Vec3 wanted) {
        EXPECT_LT(engine::Distance(is, wanted), 0.001f) << is.x << ' ' << is.y << ' ' << is.z;
    }
    engine::SceneObject* Make() { return engine::SceneObject::Make("it"); }
};

TEST_F(TimeLinePreviewTest, TheCameraSpeedsUpAndStopsAtOnce) {
    auto* camera = Make()->Add<TimeLinePreviewCamera>();
    camera->Object()->SetLocalEuler({350, 90, 0});
    camera->Setup();
    const auto fly = [&](std::initializer_list<Key> keys, int steps) {
        for (const Key key : keys) Input::FeedKey(key, true);
        Step();
        const Vec3 start = camera->Object()->Position();
        for (int i = 0; i < steps; ++i) camera->UpdateLogic();
        for (const Key key : keys) Input::FeedKey(key, false);
        Step();
        camera->UpdateLogic();
        return camera->Object()->Position() - start;
    };
    // It looks along x, and flies level though it looks up.
    ExpectNear(fly({Key::W}, 1), {0.025f, 0, 0});
    ExpectNear(fly({Key::W}, 22), {0.025f * 210 + 0.5f * 2, 0, 0});
    ExpectNear(fly({Key::W, Key::S, Key::E, Key::Q}, 1), Vec3(-1, -1, 0) * (0.025f / std::sqrt(2.0f)));

    const auto turn = [&](engine::Vec2 by) {
        const engine::Vec2 from{300, 300};
        Input::FeedMouseMove(from);
        Step();
        camera->UpdateLogic();
        Input::FeedMouse(1, true, from);
        Step();
        Input::FeedMouseMove(from + by);
        Step();
        camera->UpdateLogic();
        Input::FeedMouse(1, false, from + by);
        Step();
        camera->UpdateLogic();
    };
    turn({40, -40});
    ExpectNear(camera->Object()->LocalEuler(), {0, 100, 0});
}

TEST_F(TimeLinePreviewTest, CapsulesReachAsFarAsTheAttack) {
    struct Case {
        float radius, height;
        Model::CapsulePivot pivot;
        std::array<Vec3, 3> places;  // upper and lower ball, and what lies between
        Vec3 between;
    };
    using enum Model::CapsulePivot;
    const Case cases[] = {{50, 300, Bottom, {{{0, 2, 0}, {0, 0, 0}, {0, 1, 0}}}, {1, 1, 1}},
                          {50, 300, Center, {{{0, 1, 0}, {0, -1, 0}, {0, 0, 0}}}, {1, 1, 1}},
                          {80, 100, Center, {{{0, 0, 0}, {0, 0, 0}, {0, 0, 0}}}, {1.6f, 0, 1.6f}}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.radius);
        engine::SceneObject* object = Make();
        object->Add<Model>()->CreateCapsule(c.radius, c.height, c.pivot, engine::White);
        ASSERT_EQ(object->ChildCount(), 3u);
        for (std::size_t i = 0; i < 3; ++i) ExpectNear(object->Child(i)->LocalPosition(), c.places[i]);
        ExpectNear(object->Child(2)->LocalScale(), c.between);
    }
}

TEST_F(TimeLinePreviewTest, AnActionEndsWithItsFirstWayToIdle) {
    const auto frame = [](const std::string& length, const std::string& events) {
        const TimeLineGroup group(
            "", R"({"TimeLines": [{"TimeLineId": 1, "Length": )" + length + R"(, "Events": [)" + events + "]}]}");
        return TimeLinePreviewManager::GetToIdleFrame(group.GetTimeLine(1).get());
    };
    const std::string move = R"({"RaiseFrame": 2, "EventType": "MoveStart"})",
                      idle = R"({"RaiseFrame": 30, "EventType": "ToIdle"})";
    EXPECT_EQ(frame("40", move + ',' + idle), 30);
    EXPECT_EQ(frame("40", move), -1);
    EXPECT_EQ(frame("0", idle), -1);
    EXPECT_EQ(TimeLinePreviewManager::GetToIdleFrame(nullptr), -1);
}

TEST_F(TimeLinePreviewTest, TheBoxHasALineForEachMetre) {
    const auto& points = Make()->Add<TimeLinePreviewScaleBox>()->LineVertexList();
    ASSERT_EQ(points.size(), 2424u);
    ExpectNear(points[1], {-50, 0, -50});
    ExpectNear(points.back(), {-50, 100, 50});
}

}  // namespace
