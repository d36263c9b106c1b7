#include <gmock/gmock.h>

#include "battle/actors/ActorBase.h"
#include "battle/actors/TimeLinePlayerBase.h"
#include "battle/scene/BattleSceneManager.h"
#include "tests/support/Allocations.h"
#include "tests/support/WorldTest.h"

namespace {

using testing::ElementsAre;

struct Player : TimeLinePlayerBase {
    using TimeLinePlayerBase::PlaceEffect;
    using TimeLinePlayerBase::TimeLinePlayerBase;
    using TimeLinePlayerBase::TryGetEffectHandleId;
    using TimeLinePlayerBase::TrySetEffectHandleId;
    std::vector<std::string> calls;
    void EvtMotionPlay(const TimeLineData& data) override {
        calls.push_back("motion " + std::to_string(data.MotionPlayEvent.MotionId));
    }
    void EvtToIdle(const TimeLineData&) override { calls.push_back("idle"); }
    void EvtBulletFire(const TimeLineData&) override { throw std::runtime_error("no such bullet"); }
    void EvtMoveStart(const TimeLineData& data) override { speed = static_cast<float>(data.MovePlayEvent.Ratio) / 100; }
    void EvtMoveFinish(const TimeLineData&) override { speed = 0; }
    void EvtCurveMoveStart(const TimeLineData& data, RoomFrame frame) override {
        StartCurve(data.CurveMoveEvent, frame);
    }
    void EvtEffectKickTrigger(const TimeLineData& data) override {
        calls.push_back("kick " + std::to_string(data.EffectKickTriggerEvent.HandleId));
    }
    void Move(float moveSpeed) override { calls.push_back("move " + std::to_string(moveSpeed).substr(0, 4)); }
    std::vector<std::string> At(int frame) {
        calls.clear();
        UpdateLogic(RoomFrame{frame});
        return calls;
    }
};

class TimeLineTest : public WorldTest {
protected:
    std::shared_ptr<const TimeLineFlowData> Flow(const std::string& events) {
        return TimeLineGroup("test", R"({"TimeLines": [{"TimeLineId": 3, "Events": [)" + events +
                                         "]}, {\"TimeLineId\": 3, \"Events\": []}]}")
            .GetTimeLine(3);
    }
    BattleSceneManager bsm;
    ActorBase* actor = engine::SceneObject::Make("actor")->Add<ActorBase>();
    Player player{bsm, *actor};
};

TEST_F(TimeLineTest, EventsFireInTheirOrderByTheRoomsClock) {
    bsm.SetClientRoomFrame(RoomFrame{1000});
    player.Start(Flow(
        R"({"RaiseFrame": 0, "EventType": "MotionPlay", "MotionId": 12}, {"RaiseFrame": 6, "EventType": "TrailFinish"},
                         {"RaiseFrame": 6, "EventType": "MoveStart", "Ratio": 150}, {"RaiseFrame": 6, "EventType": "ToIdle"})"));
    EXPECT_THAT(player.At(999), ElementsAre());
    EXPECT_THAT(player.At(1000), ElementsAre("motion 12"));
    EXPECT_THAT(player.At(1029), ElementsAre());
    EXPECT_THAT(player.At(1030), ElementsAre("idle", "move 1.50"));
    EXPECT_THAT(player.At(9000), ElementsAre("move 1.50")) << "a move goes on after the last event";
}

TEST_F(TimeLineTest, ALoopGoesOnFromItsSecondEvent) {
    player.Start(Flow(
        R"({"RaiseFrame": 0, "EventType": "MotionPlay", "MotionId": 1}, {"RaiseFrame": 30, "EventType": "MotionPlay", "MotionId": 2},
                         {"RaiseFrame": 60, "EventType": "LoopTimeLine"})"));
    std::vector<std::string> fired;
    for (int frame = 0; frame <= 800; frame += 5) {
        bsm.SetClientRoomFrame(RoomFrame{frame});
        for (const std::string& call : player.At(frame)) fired.push_back(std::to_string(frame) + ' ' + call);
    }
    EXPECT_THAT(fired, ElementsAre("0 motion 1", "150 motion 2", "450 motion 2", "750 motion 2"));
}

TEST_F(TimeLineTest, SenselessTimeLinesEnd) {
    player.Start(std::make_shared<TimeLineFlowData>());
    EXPECT_THAT(player.At(10), ElementsAre());
    player.Start(Flow(
        R"({"RaiseFrame": 0, "EventType": "ToIdle"}, {"RaiseFrame": 0, "EventType": "ToIdle"}, {"RaiseFrame": 0, "EventType": "LoopTimeLine"})"));
    EXPECT_THAT(player.At(0), ElementsAre("idle", "idle", "idle"));
    player.Start(Flow(
        R"({"RaiseFrame": 0, "EventType": "CurveMoveStart", "ActiveCount": 99, "Key1": {"time": 0, "value": 2}, "Key5": {"time": 60, "value": 2}})"));
    EXPECT_EQ(player.At(0).size(), 1u);
    EXPECT_THROW(Flow(R"({"RaiseFrame": 0, "EventType": "Dance"})"), std::runtime_error);
}

TEST_F(TimeLineTest, AnEventThatFailsComesOnceAndHoldsUpNoOther) {
    player.Start(Flow(R"({"RaiseFrame": 0, "EventType": "BulletFire"}, {"RaiseFrame": 0, "EventType": "ToIdle"})"));
    EXPECT_THAT(player.At(0), ElementsAre("idle"));
    EXPECT_THAT(player.At(5), ElementsAre());
    ExpectCaughtErrors(1);
}

TEST_F(TimeLineTest, AWarmPlayerTakesNoMemory) {
    if (!CanCountAllocations()) GTEST_SKIP();
    struct Quiet : TimeLinePlayerBase {
        using TimeLinePlayerBase::TimeLinePlayerBase;
        float moved = 0;
        void EvtCurveMoveStart(const TimeLineData& data, RoomFrame frame) override {
            StartCurve(data.CurveMoveEvent, frame);
        }
        void EvtCurveMoveFinish(const TimeLineData&) override { EndCurve(); }
        void Move(float moveSpeed) override { moved += moveSpeed; }
    } quiet{bsm, *actor};
    const auto flow = Flow(R"({"RaiseFrame": 0, "EventType": "CurveMoveStart", "ActiveCount": 2,
                               "Key1": {"time": 0, "value": 2}, "Key2": {"time": 10, "value": 2}},
                              {"RaiseFrame": 3, "EventType": "CurveMoveFinish"})");
    const auto play = [&] {
        quiet.Start(flow);
        for (int frame = 0; frame <= 50; frame += 5) quiet.UpdateLogic(RoomFrame{frame});
    };
    play();
    EXPECT_FLOAT_EQ(quiet.moved, 6) << "three frames, then it stands";
    EXPECT_EQ(CountAllocations(play), 0u);
}

TEST_F(TimeLineTest, AResetKicksWhatStillWaits) {
    player.Start(Flow(
        R"({"RaiseFrame": 0, "EventType": "ToIdle"}, {"RaiseFrame": 60, "EventType": "EffectKickTrigger", "HandleId": 3},
                         {"RaiseFrame": 61, "EventType": "MotionPlay"}, {"RaiseFrame": 62, "EventType": "EffectKickTrigger", "HandleId": 4})"));
    player.At(0);
    player.calls.clear();
    player.Reset();
    EXPECT_THAT(player.calls, ElementsAre("kick 3", "kick 4"));
    EXPECT_THAT(player.At(9999), ElementsAre());
}

TEST_F(TimeLineTest, AnEffectStandsWhereItIsBound) {
    const auto turned = engine::FromEuler({0, 90, 0});
    actor->Object()->SetPosition({10, 0, 0});
    actor->Object()->SetRotation(turned);
    using EffectBindType = Player::EffectBindType;
    timeline::EffectPlayEvent event{};
    event.PositionOffset = {0, 0, 2};
    event.PositionOffsetBindType = event.RotationBindType = EffectBindType::Self;
    const auto expect = [&](const char* what, bool isBound, engine::Vec3 position, engine::Quat rotation) {
        const auto place = player.PlaceEffect(event);
        EXPECT_EQ(place.target, isBound ? actor->Object() : nullptr) << what;
        EXPECT_LT(engine::Distance(place.position, position), 1e-4f) << what;
        EXPECT_GT(std::abs(glm::dot(place.rotation, rotation)), 0.9999f) << what;
    };
    expect("ahead of him", true, {12, 0, 0}, turned);
    event.PositionOffsetBindType = event.RotationBindType = EffectBindType::None;
    expect("in the world's directions", true, {10, 0, 2}, engine::NoRotation);
    event.PositionOffsetBindType = event.RotationBindType = EffectBindType::TargetNode;
    event.IsFollowPosition = true;
    expect("it goes with him", true, {2, 0, 0}, turned);
    event.IsFollowRotate = event.IsFollowPositionOffset = true;
    expect("and turns with him", true, {0, 0, 2}, engine::NoRotation);
    event.IsWorldSpace = true;
    expect("without him", false, {0, 0, 2}, engine::NoRotation);
}

TEST_F(TimeLineTest, EffectsAreKnownByTenSlots) {
    for (const std::uint32_t slot : {1u, 10u, 0u, 11u}) {
        const bool isSlot = slot == 1 || slot == 10;
        std::uint32_t effect = 5;
        EXPECT_EQ(player.TrySetEffectHandleId(slot, 100 + slot), isSlot) << slot;
        EXPECT_EQ(player.TryGetEffectHandleId(slot, effect), isSlot) << slot;
        EXPECT_EQ(effect, isSlot ? 100 + slot : 0);
    }
}

TEST_F(TimeLineTest, ItTellsItsNextBlow) {
    player.Start(Flow(
        R"({"RaiseFrame": 0, "EventType": "MotionPlay"}, {"RaiseFrame": 20, "EventType": "AttackStart", "CollisionWidth": 150},
                         {"RaiseFrame": 40, "EventType": "AttackNoWeapon", "CollisionWidth": 300})"));
    const auto next = [&](int frame) {
        bsm.SetClientRoomFrame(RoomFrame{frame});
        player.At(frame);
        float radius = 0, left = 0;
        return player.NextBlow(radius, left) ? std::pair(radius, left) : std::pair(0.0f, 0.0f);
    };
    EXPECT_EQ(next(50), std::pair(1.5f, 10.0f));
    EXPECT_EQ(next(100), std::pair(3.0f, 20.0f));
    EXPECT_EQ(next(200), std::pair(0.0f, 0.0f));
}

TEST_F(TimeLineTest, OneTakesOverWhatAnotherHolds) {
    const TimeLineGroup walk(
        "walk", R"({"TimeLines": [{"TimeLineId": 1, "Events": [{"RaiseFrame": 0, "EventType": "ToIdle"}]}]})");
    TimeLineGroup group("group", "{}");
    group.Copy(walk);
    ASSERT_TRUE(group.GetTimeLine(1));
    group.Copy(TimeLineGroup("empty", "{}"));
    EXPECT_TRUE(group.GetTimeLine(1)) << "nothing changes nothing";
    TimeLine single;
    group.Copy(single);
    EXPECT_TRUE(group.GetTimeLine(1));
    single.MotionType = 7;
    single.TimeLineDatas = group.GetTimeLine(1)->TimeLineDatas;
    group.Copy(single);
    ASSERT_TRUE(group.GetTimeLine(0));
    EXPECT_EQ(group.GetTimeLine(0)->TimeLineDatas.size(), 1u);
    EXPECT_FALSE(group.GetTimeLine(1));
}

}  // namespace
