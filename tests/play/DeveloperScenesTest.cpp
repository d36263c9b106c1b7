#include "tools/DeveloperScenes.h"

#include "battle/actors/TimeLinePlayerBase.h"
#include "battle/players/Player.h"
#include "engine/Camera.h"
#include "engine/Device.h"
#include "engine/Clock.h"
#include "engine/Input.h"
#include "engine/Media.h"
#include "gameplay_common/EquipmentModelController.h"
#include "localworld/content/ContentServer.h"
#include "localworld/game/GameServer.h"
#include "tests/support/Drawing.h"
#include "tests/support/PlayTest.h"
#include "tests/support/Shots.h"
#include "tests/support/Transcript.h"
#include "tools/timeline_preview/PreviewBossStagingMain.h"
#include "tools/timeline_preview/PreviewBossStagingManager.h"

using engine::Driver;

namespace {

/// With OSTRAVINS_SHOTS=DIR each scene writes a picture there of whatever was waited for.
class DeveloperScenesTest : public PlayTest {
protected:
    testing::AssertionResult Until(const std::function<bool()>& holds, double seconds = 30) {
        const engine::Time end = engine::Clock::Get().RealNow() + engine::Time::Seconds(seconds);
        for (; engine::Clock::Get().RealNow() < end; Step())
            if (holds()) {
                SavePicture();
                return testing::AssertionSuccess();
            }
        return testing::AssertionFailure() << Driver::Describe();
    }
    testing::AssertionResult Press(std::string_view name) {
        return Until([&] { return Driver::Press(name); });
    }
    testing::AssertionResult Shows(std::string_view name) {
        return Until([&] { return Driver::Shows(name); });
    }

    /// Anything of that kind anywhere.
    template <class T>
    bool IsAnyPlaying() const {
        for (const engine::SceneObject* root : world.AllRoots())
            for (const T* one : root->AllInChildren<T>())
                if (one->IsPlaying()) return true;
        return false;
    }
    void SavePicture() { SaveShot(world.ActiveScene().Name() + std::to_string(pictures++)); }

private:
    int pictures = 10;
};

}  // namespace

/// Whatever the list promises opens and shows something.
TEST_F(DeveloperScenesTest, EachOpens) {
    Transcript transcript("developer_scenes");
    for (const DeveloperScene& scene : DeveloperScenes()) {
        Start(scene.name);
        EXPECT_EQ(world.ActiveScene().Name(), scene.name);
        EXPECT_FALSE(world.ActiveScene().Roots().empty()) << scene.name;
        EXPECT_FALSE(HasComplaint("there is no scene"));
        StepSeconds(2);
        SavePicture();
        transcript.Note(std::string(scene.name));
    }
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(DeveloperScenesTest, StoryIsPlayedByItsNumber) {
    Start("StoryPreview");
    ASSERT_TRUE(Shows("Enter. ID:0"));
    EXPECT_FALSE(Driver::Press("Enter. ID:0")) << "nothing was typed yet";
    EXPECT_TRUE(Driver::Type("inputId", "1"));
    ASSERT_TRUE(Press("Enter. ID:1"));
    ASSERT_TRUE(Until([this] { return IsAt("Adventure") && Driver::Shows("messageWindow"); }));
}

TEST_F(DeveloperScenesTest, GameServerAnswersItsCalls) {
    Start("WebApiTest");
    ASSERT_TRUE(Press("Player LoginOrCreate"));
    ASSERT_TRUE(
        Until([] { return Driver::Find("Label") && Driver::Describe().find("Signed in as") != std::string::npos; }));
    EXPECT_EQ(Driver::Describe().find("pass"), std::string::npos);
    ASSERT_TRUE(Press("Quest Roomlist"));
    ASSERT_TRUE(Shows("QuestRoomlistResponse :"));
    ASSERT_TRUE(Press("Quest Join"));
    EXPECT_TRUE(Shows("Ask for the rooms first: Quest Roomlist"));
    EXPECT_TRUE(Driver::Shows("No room is selected"));
    ASSERT_TRUE(Press("Quest Recruit"));
    EXPECT_TRUE(Shows("Ask for the quests first: Quest Check"));
    ASSERT_TRUE(Press("Equipment Sell"));
    EXPECT_TRUE(Shows("Ask for the equipment first: Player CheckAll"));
    ASSERT_TRUE(Press("TestQuestCheck"));
    ASSERT_TRUE(Shows("QuestCheckResponse :"));

    local.Game().Change([](auto&, localworld::Town& town) {
        for (const std::uint32_t room : {7, 8}) {
            town.rooms[room].shown = {.rNum = room, .qID = 10100};
            town.rooms[room].members = {{1001, 0, 1000}};
        }
    });
    ASSERT_TRUE(Press("Quest Roomlist"));
    for (const auto& [button, room] : {std::pair("", 7), {">", 8}, {">", 8}, {"<", 7}, {"<", 7}}) {
        if (*button) ASSERT_TRUE(Press(button));
        EXPECT_TRUE(Shows("Selected room: " + std::to_string(room))) << button;
    }
    ASSERT_TRUE(Press("Quest Join"));
    ASSERT_TRUE(Shows("QuestJoinResponse :"));
    local.Game().Change([](auto&, localworld::Town& town) {
        EXPECT_EQ(town.rooms.at(7).members.size(), 2u);
        EXPECT_EQ(town.rooms.at(8).members.size(), 1u);
    });
    local.Game().RefuseOnce("quest/roomlist", 21001);
    ASSERT_TRUE(Press("Quest Roomlist"));
    EXPECT_TRUE(Shows("refused, code 21001"));

    ASSERT_TRUE(Press("Player CheckAll"));
    ASSERT_TRUE(Shows("PlayerCheckResponse :"));
    for (const std::string call : {"Upgrade", "Sell", "Sell"}) {
        ASSERT_TRUE(Press("Equipment " + call));
        EXPECT_TRUE(Shows("Equipment" + call + "Response :"));
        StepSeconds(0.1);
    }

    Start();
    ASSERT_TRUE(PlayTo("Home"));
    Start("WebApiTest");
    EXPECT_TRUE(Until([] { return Driver::Describe().find("Signed in as") != std::string::npos; }))
        << "as the player of this device";
}

TEST_F(DeveloperScenesTest, WebPageLiesWhereItIsPut) {
    Start("WebViewSandBox");
    StepSeconds(1);
    ASSERT_EQ(engine::WebView::All().size(), 1u);
    const engine::WebView& page = *engine::WebView::All()[0];
    for (const auto& [field, text] :
         {std::pair("url", "news.html"), {"x", "10"}, {"y", "20"}, {"width", "30"}, {"height", "wide"}})
        ASSERT_TRUE(Driver::Type(field, text)) << field;
    ASSERT_TRUE(Press("dispButton"));
    ASSERT_TRUE(Until([&] { return page.isVisible; }));
    EXPECT_EQ(engine::Vec4(page.margins), engine::Vec4(10, 20, 30, 0));
    EXPECT_NE(page.url.find("/pages/news.html?date="), std::string::npos) << page.url;
    ASSERT_TRUE(Press("hideButton"));
    EXPECT_FALSE(page.isVisible);
    ASSERT_TRUE(Press("fullScreenButton"));
    EXPECT_TRUE(page.isVisible);
    EXPECT_EQ(engine::Vec4(page.margins), engine::Vec4(0, 0, 0, 0));

    Drawing screen;
    std::map<std::string, std::ptrdiff_t> dark;  // pixels
    for (const std::string name : {"credits.html", "nowhere.html"}) {
        ASSERT_TRUE(Driver::Type("url", name));
        ASSERT_TRUE(Driver::Type("y", "300"));  // below the fields
        ASSERT_TRUE(Press("dispButton"));
        screen.Draw();  // which asks for the page
        StepSeconds(0.5);
        screen.Draw();
        dark[name] = std::ranges::count_if(screen.Picture().pixels, [](auto pixel) { return (pixel & 0xFF) < 100; });
    }
    EXPECT_GT(dark["credits.html"], dark["nowhere.html"] + 500) << "it can be read";
}

TEST_F(DeveloperScenesTest, EquipmentModelIsChosenAndTurns) {
    Start("HomeModelSettings");
    ASSERT_TRUE(Shows("Scale * 10  x 10  y 10  z 10")) << "the first model has come";
    const auto* view = world.Find<EquipmentModelController>();
    const engine::Ref<engine::SceneObject> sword = view->GetEquipModelTransform();
    EXPECT_TRUE(Driver::Describe().find("11010001 Iron sword") != std::string::npos) << "the first of all";
    ASSERT_TRUE(Press("equipDropdown"));
    ASSERT_TRUE(Press("13010001 Long spear equip_13010001"));
    ASSERT_TRUE(Until([&] { return !sword && view->GetEquipModelTransform(); }));
    EXPECT_FALSE(Driver::Shows("11010002 Flame sword equip_11010002")) << "the list is closed";

    ASSERT_TRUE(Press("Turn by itself"));
    ASSERT_TRUE(Until([&] { return view->Object()->LocalEuler().y > 20; }));
    ASSERT_TRUE(Press("Reset"));
    StepSeconds(0.5);
    const engine::SceneObject* frame = Driver::Find("equipModelFrames0", false);
    ASSERT_TRUE(frame && frame->IsActive());
    ASSERT_TRUE(Press("Frames"));
    EXPECT_FALSE(frame->IsActive());
    EXPECT_EQ(view->Object()->LocalEuler().y, 0) << "it stands still again";
}

TEST_F(DeveloperScenesTest, DamageNumbersPopUp) {
    Start("DamageTest");
    ASSERT_TRUE(Press("Heal"));
    EXPECT_TRUE(Shows("DamageNumbers/numbersRoot"));
    StepSeconds(0.3);
    SavePicture();
    for (const char* kind : {"Damage", "Miss", "Critical", "Resist", "Weak", "Guard"}) EXPECT_TRUE(Press(kind)) << kind;
}

TEST_F(DeveloperScenesTest, PoisonTakesHpUntilItEnds) {
    local.Content().Server().BreakOnce("/icon", 10);  // its data are asked for again by themselves
    Start("AilmentTest");
    ASSERT_TRUE(Press("Poison"));
    EXPECT_TRUE(Shows("Poisoned"));
    EXPECT_TRUE(Shows("HP 980 / 1000"));
    EXPECT_TRUE(Shows("Well"));
}

TEST_F(DeveloperScenesTest, QuestAnimationsTakeTurns) {
    Start("QuestAnimTest");
    ASSERT_TRUE(Press("Start"));
    EXPECT_TRUE(Shows("Start!"));
    ASSERT_TRUE(Press("Clear"));
    EXPECT_TRUE(Shows("Quest clear!"));
    EXPECT_FALSE(Driver::Shows("Start!"));
    const std::pair<const char*, const char*> others[] = {
        {"Failed", "FailedQuestAnim"},
        {"TimeOver", "TimeUpAnim"},
        {"LifeBoard", "LifeFrame"},
        {"Life", "LifeLastOneAnim"},
        {"TargetLock:Start", "TargetLockOnAnimSprite"},
        {"TargetLock:Resume", "TargetLockOnAnimSprite"},
        {"TargetLockPlayer:Start", "TargetLockOnPlayerAnim"},
        {"TargetLockAuto:Start", "TargetAutoAnimSprite"},
        {"TargetLock:Restart", "TargetLockOnAnimSprite"},
        {"TargetLockPlayer:Restart", "TargetLockOnPlayerAnim"},
        {"TargetLockAuto:Restart", "TargetAutoAnimSprite"}};
    for (const auto& [button, animation] : others) {
        ASSERT_TRUE(Press(button));
        EXPECT_TRUE(Shows(std::string(animation) + " plays")) << button;
    }
}

TEST_F(DeveloperScenesTest, CharacterWalksStrikesAndChanges) {
    using State = Player::State;
    Start("ModelViewer");
    ASSERT_TRUE(Until([] { return Driver::Hold("Turn right", 1.5); }));
    const auto player = [this] { return world.Find<Player>(); };
    ASSERT_TRUE(Until([&] { return player()->IsAvatarLoaded(); }));
    const engine::Vec3 start = player()->Position();
    ASSERT_TRUE(Press("Walk"));
    ASSERT_TRUE(Until([&] { return player()->Position().x > start.x + 2; })) << "it goes where it was turned";
    ASSERT_TRUE(Press("Stop"));
    ASSERT_TRUE(Until([&] { return player()->CurState() == State::Idle; }));
    ASSERT_TRUE(Press("Attack"));
    ASSERT_TRUE(Until([&] { return player()->CurState() == State::Attack; }));
    ASSERT_TRUE(Until([&] { return player()->CurState() == State::Idle; })) << "its timeline ends";
    ASSERT_TRUE(Press("Dodge"));
    ASSERT_TRUE(Until([&] { return player()->CurState() == State::Avoid; }));

    ASSERT_TRUE(Press("Next avatar"));
    ASSERT_TRUE(Until([&] { return player() && player()->IsAvatarLoaded(); }));
    EXPECT_EQ(player()->Position(), start);
    EXPECT_TRUE(Driver::Shows("magicianDefault"));
}

TEST_F(DeveloperScenesTest, BossEntersOnAnotherMap) {
    using Ostravins::Preview::BossStaging::PreviewBossStagingMain;
    Start("BossStaging");
    ASSERT_TRUE(Press("Old mine"));
    ASSERT_TRUE(Until([this] { return world.IsLoaded("Env_ouf_5000290"); }));
    ASSERT_TRUE(Press("Green plain"));
    ASSERT_TRUE(Until([this] { return world.IsLoaded("Env_ouf_5000190") && !world.IsLoaded("Env_ouf_5000290"); }));
    ASSERT_TRUE(Press("Storm wyvern"));
    EXPECT_TRUE(Until([] { return !Driver::Shows("Storm wyvern"); })) << "the menu makes room";
    const auto* manager = world.Find<PreviewBossStagingMain>()->Manager();
    ASSERT_NE(manager->TimeLine(), nullptr);
    StepSeconds(1);
    EXPECT_FALSE(engine::Camera::Main()->isOrthographic) << "its own camera films it";
    EXPECT_TRUE(Until([&] { return manager->TimeLine()->IsFinished(); }));

    engine::Input::FeedKey(engine::Key::Z, true);
    ASSERT_TRUE(Until([] { return Driver::Shows("Z: menu"); }));
    ASSERT_TRUE(Press("King slime")) << "over the other one";
    EXPECT_TRUE(Until([&] { return manager->TimeLine()->IsFinished(); }));
}

TEST_F(DeveloperScenesTest, CameraFollowsItsButtons) {
    Start("CameraTest");
    const auto* camera = engine::Camera::Main();
    const engine::Vec3 before = camera->Object()->Position();
    ASSERT_TRUE(Press("ChangeTarget"));
    ASSERT_TRUE(
        Until([&] { return engine::Distance(camera->Object()->Position(), before + engine::Vec3(8, 0, 4)) < 0.1f; }));
    ASSERT_TRUE(Press("Zoom"));
    ASSERT_TRUE(Until([&] { return camera->fieldOfView == 45; }));
    ASSERT_TRUE(Press("Zoom To Default"));
    ASSERT_TRUE(Until([&] { return camera->fieldOfView == 60; }));
    ASSERT_TRUE(Press("Change SubTarget"));
    EXPECT_TRUE(Shows("(-2.0, 0.0, 4.0)")) << "half the way from the target";
    ASSERT_TRUE(Press("Remove SubTarget"));
    EXPECT_FALSE(Driver::Shows("(-2.0, 0.0, 4.0)"));

    StepSeconds(1);
    const engine::Vec3 still = camera->Object()->Position();
    const auto isAt = [&](engine::Vec3 place) { return engine::Distance(camera->Object()->Position(), place) < 0.1f; };
    ASSERT_TRUE(Press("MoveToPosition"));
    EXPECT_TRUE(Until([&] { return isAt(before); })) << "to the first target's place";
    ASSERT_TRUE(Press("BackToTarget"));
    EXPECT_TRUE(Until([&] { return isAt(still); }));
    ASSERT_TRUE(Press("Rotate"));
    EXPECT_TRUE(Until([&] { return !isAt(still); }));
    StepSeconds(1);
    ASSERT_TRUE(Press("Rotate To Default"));
    EXPECT_TRUE(Until([&] { return isAt(still); }));
    ASSERT_TRUE(Press("Shake (building)"));
    EXPECT_TRUE(Until([&] { return camera->Object()->Position() != still; }, 1));
}

TEST_F(DeveloperScenesTest, MarkerSlidesRoundAndBeginsAnew) {
    Start("CollisionTest");
    const engine::SceneObject* marker = Driver::Find("CollisionTest/player", false);
    const engine::Vec3 start = marker->Position();
    for (const int round : {1, 2}) {
        ASSERT_TRUE(Until([&] { return marker->Position().z > start.z + 0.3f; })) << "a circle stands in its way";
        ASSERT_TRUE(Until([&] { return marker->Position().x > -2; })) << "it gets past it";
        EXPECT_TRUE(Until([&] { return marker->Position() == start; }, 5)) << round;
    }
}

TEST_F(DeveloperScenesTest, EffectsAndSoundsPlay) {
    Start("EffectTest");
    ASSERT_TRUE(Shows("Last one: 10000"));
    EXPECT_TRUE(Until([this] { return IsAnyPlaying<engine::EffectEmitter>(); }, 1));
    ASSERT_TRUE(Shows("Last one: 10004"));
    EXPECT_TRUE(Shows("Last one: 10000")) << "after the last one the first comes again";

    Start("SoundTest");
    ASSERT_TRUE(Shows("Music 11 plays, sound 1 was played"));
    EXPECT_TRUE(Until([this] { return IsAnyPlaying<engine::SoundSource>(); }, 1));
}

TEST_F(DeveloperScenesTest, ResultAnimationsPlayToTheirEnd) {
    Start("ResultAnimTest");
    for (const char* name : {"Test", "Stamp", "Rank", "BestTime", "Treasure", "Reward"}) {
        ASSERT_TRUE(Press(name));
        const std::string object = static_cast<char>(name[0] + 32) + std::string(name + 1);
        EXPECT_TRUE(Shows(object + " plays"));
        EXPECT_TRUE(Shows(object + " is over"));
    }
}

TEST_F(DeveloperScenesTest, FreeCameraFliesByTheMouse) {
    using engine::Input;
    Start("Develop");
    StepSeconds(0.5);
    engine::SceneObject* eye = engine::Camera::Main()->Object();
    const engine::Vec3 start = eye->Position(), ahead = eye->Forward();
    Input::FeedWheel(2);
    Step(2);
    EXPECT_LT(engine::Distance(eye->Position(), start + ahead * 2.0f), 1e-4f);

    const float heading = eye->LocalEuler().y;
    Input::FeedMouse(1, true, {300, 300});
    Step();
    EXPECT_EQ(eye->LocalEuler().y, heading) << "a press alone turns nothing";
    Input::FeedMouseMove({400, 300});
    Step(2);
    EXPECT_NEAR(eye->LocalEuler().y, heading + 30, 0.01f);
    Input::FeedMouse(1, false, {400, 300});

    const engine::Vec3 before = eye->Position(), right = eye->Right();
    Input::FeedMouse(2, true, {400, 300});
    Step();
    Input::FeedMouseMove({500, 300});
    Step(2);
    EXPECT_LT(engine::Dot(eye->Position() - before, right), -0.1f) << "what it sees follows the mouse";
    Input::FeedMouse(2, false, {500, 300});
    Step(2);

    const engine::Vec3 there = eye->Position(), onwards = eye->Forward();
    const float turned = eye->LocalEuler().y;
    using enum engine::TouchPhase;
    for (const int finger : {0, 1}) Input::FeedTouch(finger, {300 + 100 * finger, 600}, Began);
    Step(2);
    Input::FeedTouch(1, {440, 600}, Moved);
    Step(2);
    EXPECT_LT(engine::Distance(eye->Position(), there + onwards), 1e-3f) << "fingers that part bring it nearer";
    Input::FeedTouch(1, {440, 600}, Ended);
    Step(2);
    Input::FeedTouch(0, {200, 600}, Moved);
    Step(2);
    EXPECT_NEAR(eye->LocalEuler().y, turned + 10, 0.01f) << "one finger turns it";
    Input::FeedTouch(0, {200, 600}, Ended);
}
