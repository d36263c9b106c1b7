#include "tools/timeline_preview/TimeLineToolScene.h"

#include <filesystem>

#include "battle/actors/TimeLinePlayerBase.h"
#include "battle/enemies/Enemy.h"
#include "battle/players/NodeData.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerManager.h"
#include "battle/world/SummonMonster.h"
#include "engine/Animation.h"
#include "engine/Camera.h"
#include "engine/Input.h"
#include "engine/Storage.h"
#include "tests/support/PlayTest.h"
#include "tests/support/Shots.h"
#include "tools/timeline_preview/PreviewBulletManager.h"
#include "tools/timeline_preview/TimeLinePreviewCamera.h"
#include "tools/timeline_preview/TimeLinePreviewManager.h"

namespace {

using engine::Driver;
using engine::Key;
using SystemState = TimeLinePreviewManager::SystemState;

/// The timeline tool on the game's own data.
class TimeLineToolTest : public PlayTest {
protected:
    TimeLineToolTest() { Start("TimeLineTool"); }

    testing::AssertionResult Open(const char* kind, std::string_view entry, SystemState shown) {
        if (auto isOpen = PlayUntil([] { return Driver::Shows("Players") || Driver::Shows("To the top"); }); !isOpen)
            return isOpen;
        tool = world.Find<TimeLineToolScene>()->PreviewMng();
        if (auto isPressed = Press(kind); !isPressed) return isPressed;
        if (auto isPressed = Press(entry); !isPressed) return isPressed;
        return PlayUntil([&] { return tool->CurSystemState() == shown; });
    }
    testing::AssertionResult Press(std::string_view text) {
        Step(2);  // the menu may have changed
        return PlayUntil([&] { return Driver::Press(text); }, 5);
    }
    static std::shared_ptr<const TimeLineFlowData> Flow(const std::string& events) {
        return TimeLineGroup("test", R"({"TimeLines": [{"TimeLineId": 1, "Length": 30, "Events": [)" + events + "]}]}")
            .GetTimeLine(1);
    }
    ::Player& ShownPlayer() { return *tool->PlayerManager()->GetActor(0); }

    TimeLinePreviewManager* tool = nullptr;
};

TEST_F(TimeLineToolTest, PlaysAnActionOfEachKind) {
    struct Case {
        const char *kind, *entry;
        SystemState shown;
        const char *action, *picture;
    };
    const Case cases[] = {{"Players", "TimeLineGroup_Attack_1", SystemState::PlayerPreview, "1", "tool_player"},
                          {"Enemies", "100010001 : Slime", SystemState::EnemyPreview, "2", "tool_enemy"},
                          {"Summoned monsters", "SummonMonster : 9001", SystemState::SummonPreview, "1", "tool_summon"},
                          {"Buildings", "Building : 6001", SystemState::BuildingPreview, "2", "tool_building"}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.kind);
        ASSERT_TRUE(Open(c.kind, c.entry, c.shown));
        EXPECT_TRUE(Driver::Shows("Frame : 0.00"));
        ASSERT_TRUE(Press(c.action));
        EXPECT_FALSE(tool->PreviewPlayer()->IsFinished());
        ASSERT_TRUE(PlayUntil([&] { return tool->PlayedFrames() >= 12; }, 5));
        SaveShot(c.picture);
        EXPECT_TRUE(PlayUntil([&] { return tool->PreviewPlayer()->IsFinished(); }, 5));
        ASSERT_TRUE(Press("To the top"));
        ASSERT_TRUE(PlayUntil([&] { return tool->CurSystemState() == SystemState::MainMenu; }));
        ASSERT_TRUE(Press("To the top"));
    }
}

TEST_F(TimeLineToolTest, PausesAndGoesOnByOneFrame) {
    ASSERT_TRUE(Open("Enemies", "100010001 : Slime", SystemState::EnemyPreview));
    ASSERT_TRUE(Press("1"));
    ASSERT_TRUE(Press("||"));
    const RoomFrame paused = tool->ClientRoomFrame();
    Step(20);
    EXPECT_EQ(tool->ClientRoomFrame(), paused);
    ASSERT_TRUE(Press("▶︎|"));
    Step(20);
    EXPECT_EQ(tool->ClientRoomFrame() - paused, 5) << "one frame";

    engine::Input::FeedKey(Key::T, true);
    Step(20);
    EXPECT_EQ(tool->ClientRoomFrame() - paused, 10) << "a key that is held counts once";
    engine::Input::FeedKey(Key::T, false);
    engine::Input::FeedKey(Key::R, true);
    Step(20);
    EXPECT_GT(tool->ClientRoomFrame() - paused, 50) << "it plays again";
}

TEST_F(TimeLineToolTest, TheStageIsSetAsWished) {
    ASSERT_TRUE(Open("Buildings", "Building : 6001", SystemState::BuildingPreview));
    const auto* camera = world.Find<TimeLinePreviewCamera>()->Object()->Get<engine::Camera>();
    ASSERT_TRUE(Press("Options"));
    ASSERT_TRUE(Press("How to use it"));
    EXPECT_TRUE(PlayUntil([] { return Driver::Describe().find("R : ") != std::string::npos; }, 1)) << "the keys";
    ASSERT_TRUE(Press("Back"));
    ASSERT_TRUE(Press("Settings"));
    EXPECT_FALSE(Driver::Press("Avatar")) << "nobody who could dress";
    EXPECT_FALSE(Driver::Press("Dummy player : Show"));
    const int rate = world.TargetFrameRate();
    ASSERT_TRUE(Press(rate == 60 ? "30 frames a second" : "60 frames a second"));
    EXPECT_EQ(world.TargetFrameRate(), 90 - rate);
    for (const char* part : {"Ground", "Scale"}) {
        const std::string name = part;
        const bool isOn = Driver::Shows(name + " : ON");
        ASSERT_TRUE(Press(name + (isOn ? " : ON" : " : OFF")));
        Step(2);
        EXPECT_EQ(Driver::Shows(name + " : OFF"), isOn) << name;
    }
    ASSERT_TRUE(Press("Camera"));
    ASSERT_TRUE(Press("Dark grey"));
    EXPECT_EQ(camera->clearFlags, engine::Camera::ClearFlags::SolidColor);
    EXPECT_EQ(camera->background, engine::Color(0.25f, 0.25f, 0.25f, 1));
    ASSERT_TRUE(Press("Sky"));
    EXPECT_EQ(camera->clearFlags, engine::Camera::ClearFlags::Skybox);
    ASSERT_TRUE(Press("Close"));
    EXPECT_TRUE(Press("Options"));
}

TEST_F(TimeLineToolTest, AnEnemyStrikesTheDummyPlayer) {
    ASSERT_TRUE(Open("Enemies", "100010001 : Slime", SystemState::EnemyPreview));
    for (const char* button : {"Options", "Settings", "Show hits : OFF", "Dummy player : Show", "Dummy player : Hide"})
        ASSERT_TRUE(Press(button)) << button;
    Step(30);
    EXPECT_FALSE(ShownPlayer().IsAvatarLoaded()) << "hidden while he was still being built";
    ASSERT_TRUE(Press("Dummy player : Show"));
    ASSERT_TRUE(PlayUntil([&] { return ShownPlayer().IsAvatarLoaded(); }));
    // A finger pulls it over the stage, from behind the slime to its front.
    const auto* camera = engine::Camera::Main();
    const auto onScreen = [&](engine::Vec3 place) { return engine::Vec2(camera->WorldToScreen(place)); };
    Driver::Drag(onScreen(ShownPlayer().Position() + engine::Vec3(0, 0.8f, 0)), onScreen({0, 0, -1}), 0.5);
    Step(5);
    EXPECT_LT(engine::Distance(ShownPlayer().Position(), {0, 0, -1}), 0.2f);
    ASSERT_TRUE(Press("1"));
    ASSERT_TRUE(PlayUntil([&] { return Driver::Find("ColliderModel", false) != nullptr; }, 5)) << "where it strikes";
    ASSERT_TRUE(PlayUntil([&] { return tool->PlayedFrames() >= 16; }, 5));
    SaveShot("tool_strike");
    ASSERT_TRUE(Press("Log"));
    EXPECT_TRUE(PlayUntil([] { return Driver::Describe().find("Hit!! ") != std::string::npos; }, 5));
}

TEST_F(TimeLineToolTest, ArrowsFlyAndAreGone) {
    ASSERT_TRUE(Open("Players", "TimeLineGroup_Attack_5", SystemState::PlayerPreview));
    ASSERT_TRUE(Press("1"));
    const auto& arrows = tool->PreviewBulletManager()->GetActiveActors();
    ASSERT_TRUE(PlayUntil([&] { return !arrows.empty(); }, 5));
    const engine::Vec3 start = arrows.front()->Position();
    Step(6);
    SaveShot("tool_arrow");
    ASSERT_FALSE(arrows.empty());
    EXPECT_LT(arrows.front()->Position().z, start.z - 1) << "away from the archer, who looks at the camera";
    EXPECT_TRUE(PlayUntil([&] { return arrows.empty(); }, 5));
}

TEST_F(TimeLineToolTest, ThePlayerChangesHisLooks) {
    ASSERT_TRUE(Open("Players", "TimeLineGroup_Attack_1", SystemState::PlayerPreview));
    for (const char* button :
         {"Options", "Settings", "Avatar", "Head : Hat : Felt hat", "Back", "Main hand : Sword : Iron sword",
          "Bow : Short bow", "Back", "Other hand : Shield : Wooden shield", "None", "Back", "Gender : Male",
          "Use this avatar"})
        ASSERT_TRUE(Press(button)) << button;
    ASSERT_TRUE(PlayUntil([&] { return tool->CurSystemState() == SystemState::PlayerPreview; }));
    const PlayerAvatarData& looks = ShownPlayer().GetPlayerData();
    EXPECT_EQ(looks.RightWeaponType, Ostravins::WeaponType::Bow);
    EXPECT_EQ(looks.LeftWeaponType, Ostravins::WeaponType::None);
    EXPECT_EQ(looks.Gender, Ostravins::GenderType::Female);
    EXPECT_EQ(ShownPlayer().MotionType(), 5u);
}

/// Who changes the sample looks sees them, and a damaged file leads back to the menu.
TEST_F(TimeLineToolTest, ThePlayersOwnSettingsCountFirst) {
    const std::string file = engine::Folders::Persistent() + TimeLinePreviewManager::settingDirPath;
    std::filesystem::create_directories(file);
    ASSERT_TRUE(engine::WriteFileWhole(
        file + "PreviewAvatarData_Swd.json", R"({"Gender": 2, "RightWeaponId": 11010002, "RightWeaponLevel": 1})"));
    ASSERT_TRUE(engine::WriteFileWhole(file + "PreviewAvatarData_Ths.json", ""));
    ASSERT_TRUE(Open("Players", "TimeLineGroup_Attack_1", SystemState::PlayerPreview));
    EXPECT_EQ(ShownPlayer().GetPlayerData().RightWeaponId, 11010002u);
    ASSERT_TRUE(Press("To the top"));
    ASSERT_TRUE(Press("TimeLineGroup_Attack_2"));
    EXPECT_TRUE(PlayUntil([&] { return HasComplaint("no looks for motion type 2"); }, 5));
    EXPECT_EQ(tool->CurSystemState(), SystemState::MainMenu);
}

TEST_F(TimeLineToolTest, ActorsDoAllThatTheirTimelinesSay) {
    const std::tuple<const char*, const char*, SystemState> actors[] = {
        {"Enemies", "100010001 : Slime", SystemState::EnemyPreview},
        {"Players", "TimeLineGroup_Attack_1", SystemState::PlayerPreview}};
    for (const auto& [kind, entry, shown] : actors) {
        SCOPED_TRACE(kind);
        ASSERT_TRUE(Open(kind, entry, shown));
        const bool isEnemy = shown == SystemState::EnemyPreview;
        for (const char* button : {"Options", "Settings", "Show hits : OFF", "Close"})
            if (isEnemy) ASSERT_TRUE(Press(button)) << button;
        const auto* actor =
            isEnemy ? static_cast<ActorBase*>(world.Find<Enemy>()) : static_cast<ActorBase*>(&ShownPlayer());
        const auto* animator = actor->Object()->GetInChildren<engine::Animator>();
        const auto play = [&](const std::string& events) {
            tool->PreviewPlayer()->Start(Flow(events));
            EXPECT_LT(engine::Length(actor->Position()), 0.01f) << "from the middle of the stage";
        };
        const auto comes = [&](const std::function<bool()>& holds) { return PlayUntil(holds, 1); };
        const float ahead = actor->RotationEuler().y;
        play(
            R"({"RaiseFrame": 1, "EventType": "MoveStart", "Ratio": 100}, {"RaiseFrame": 20, "EventType": "MoveFinish"},
                {"RaiseFrame": 50, "EventType": "ToIdle"})");
        EXPECT_TRUE(comes([&] { return actor->Position().z < -0.1f; })) << "towards whoever looks";
        StepSeconds(0.4);
        const engine::Vec3 there = actor->Position();
        StepSeconds(0.1);
        EXPECT_EQ(actor->Position(), there);

        for (const char* type : {"Self", "ToEnemy"}) {
            play(R"({"RaiseFrame": 1, "EventType": "DirChange", "Angle": 90, "DirChangeType": ")" + std::string(type) +
                 R"("}, {"RaiseFrame": 50, "EventType": "ToIdle"})");
            EXPECT_EQ(comes([&] { return std::abs(actor->RotationEuler().y - ahead) > 80; }), isEnemy || *type == 'S')
                << type << ": a player has nobody to turn to";
        }
        play(R"({"RaiseFrame": 1, "EventType": "MotionStop", "Frame": 20}, {"RaiseFrame": 50, "EventType": "ToIdle"})");
        EXPECT_TRUE(comes([&] { return !animator->IsEnabled(); })) << "a hit stop";
        EXPECT_TRUE(comes([&] { return animator->IsEnabled(); }));

        play(R"({"RaiseFrame": 1, "EventType": "InvincibleStart"}, {"RaiseFrame": 20, "EventType": "InvincibleFinish"},
                {"RaiseFrame": 50, "EventType": "ToIdle"})");
        EXPECT_EQ(bool(comes([&] { return actor->IsInvincible(); })), isEnemy) << "nobody strikes the player here";
        EXPECT_TRUE(comes([&] { return !actor->IsInvincible(); }));

        const auto& shots = tool->PreviewBulletManager()->GetActiveActors();
        play(R"({"RaiseFrame": 1, "EventType": "BulletFire", "BulletId": 10032, "MuzzleType": "Head"},
                {"RaiseFrame": 50, "EventType": "ToIdle"})");
        EXPECT_TRUE(comes([&] { return !shots.empty(); }));

        play(R"({"RaiseFrame": 1, "EventType": "AttackNoWeapon", "CollisionType": "Sphere", "CollisionWidth": 100,
                 "zOffset": 200}, {"RaiseFrame": 50, "EventType": "ToIdle"})");
        ASSERT_TRUE(comes([] { return Driver::Find("ColliderModel", false) != nullptr; }));
        EXPECT_LT(engine::Distance(Driver::Find("ColliderModel", false)->Position(), actor->Forward() * 2.0f), 0.01f);
        EXPECT_TRUE(comes([] { return !Driver::Find("ColliderModel", false); })) << "with the end of the action";
        ASSERT_TRUE(Press("To the top"));
        ASSERT_TRUE(Press("To the top"));
    }
}

TEST_F(TimeLineToolTest, EventsFireOnTheirFramesInTheirOrder) {
    ASSERT_TRUE(Open("Players", "TimeLineGroup_Attack_1", SystemState::PlayerPreview));
    tool->Pause();
    Step();
    const RoomFrame start = tool->ClientRoomFrame();
    TimeLinePlayerBase& player = *tool->PreviewPlayer();
    const engine::SceneObject* sword = ShownPlayer().NodeData()->RightHandRoot->Child(0);
    player.Start(Flow(R"({"RaiseFrame": 12, "EventType": "ChangeWeaponEnable", "IsEnable": true, "IsRightHand": true},
                         {"RaiseFrame": 12, "EventType": "ChangeWeaponEnable", "IsEnable": false, "IsRightHand": true},
                         {"RaiseFrame": 30, "EventType": "DirChange", "Angle": 90})"));
    const auto isShownAt = [&](int frame) {
        player.UpdateLogic(start + frame);
        return sword->IsActive();
    };
    EXPECT_TRUE(isShownAt(59));
    EXPECT_FALSE(isShownAt(60)) << "hidden by the second of the two";
    EXPECT_FALSE(isShownAt(149));
    EXPECT_FALSE(player.IsFinished());
    EXPECT_TRUE(isShownAt(150)) << "at the end it holds its weapons again";
    EXPECT_TRUE(player.IsFinished());
    EXPECT_NEAR(ShownPlayer().RotationEuler().y, 270, 0.1f);
}

}  // namespace
