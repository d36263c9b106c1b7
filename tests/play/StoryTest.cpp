#include "story/AdvScene.h"

#include <map>

#include <fmt/format.h>

#include "app/UserDataContainer.h"
#include "battle/players/PlayerAnimationController.h"
#include "engine/Animation.h"
#include "engine/Media.h"
#include "engine/World.h"
#include "framework/CRC32.h"
#include "framework/FadeController.h"
#include "framework/SoundManager.h"
#include "gameplay_common/CameraShaker.h"
#include "localworld/game/Account.h"
#include "story/AdvCharacterManager.h"
#include "tests/support/Senses.h"
#include "tests/support/TownTest.h"
#include "tests/support/Transcript.h"
#include "ui/CommonUI.h"

namespace {

using engine::Driver;

class StoryTest : public TownTest {
protected:
    static constexpr OstravinsSystemUtil_FacilityAdvType nowhere{};

    /// Tells a story as whoever sits before it would.
    class Audience {
    public:
        std::vector<std::string> told;

        void Watch() {
            const std::vector<std::uint32_t> sounds = ears.Listen();
            AdvScene* scene = engine::World::Get().Find<AdvScene>();
            if (!scene || !engine::World::Get().IsLoaded(scene->BgDataContainer().CurBgSceneName)) return;
            constexpr const char* fades[]{"clear", "it grows dark", "dark", "it grows light"};
            const auto fade = static_cast<int>(CommonUI::Instance()->FadeCtrl()->IsFadeState());
            LookAtStage(*scene);
            LookThroughCamera(*scene->BgCamera());
            Tell("light", fades[fade]);
            Tell("music", Music());
            for (const std::uint32_t sound : sounds) Tell("sound", std::to_string(sound), true);
            const bool shakes = scene->CameraShaker()->IsShaking();
            if (shakes != std::exchange(isShaking, shakes)) Tell("ground", shakes ? "shakes" : "is still", true);
            if (fade == 0 && Driver::Shows("glyph")) Tell("says", StateOf("canvasTransform"));
        }

    private:
        /// What was so before isn't told again.
        void Tell(const std::string& what, const std::string& now, bool always = false) {
            if (std::exchange(known[what], now) != now || always) told.push_back(what + ": " + now);
        }
        static std::string Music() {
            const auto* pool = Quon::Sys::SoundManager::Instance()->GetStreamVoicePool();
            std::string playing;
            for (int i = 0; i < pool->ActiveCount(); ++i)
                if (const auto& voice = *pool->AtActive(i); voice.GetStatus() == Quon::Snd::Voice::Status::Play)
                    playing += " " + std::to_string(voice.ReqNo) + (LoudnessOf(voice) < 1 ? " softly" : "");
            return playing.empty() ? "none" : playing.substr(1);
        }
        void LookAtStage(AdvScene& scene) {
            Tell("place", scene.BgDataContainer().CurBgSceneName);
            for (std::size_t i = 0; i < scene.CharModelRoot()->ChildCount(); ++i) {
                const engine::SceneObject& person = *scene.CharModelRoot()->Child(i);
                const auto* animator = person.GetInChildren<engine::Animator>(true);
                if (!animator) continue;
                const std::string name = person.Get<PlayerAnimationController>() ? "hero" : person.Name();
                const engine::Vec3 at = person.LocalPosition();
                Tell(name, person.IsActive() ? fmt::format("at {:.1f} {:.1f} {:.1f}, turned by {:.0f}", at.x, at.y,
                                                           at.z, person.LocalEuler().y)
                                             : "away");
                for (const char* motion : {"Idle", "Stand", "Talk"}) {
                    if (!person.IsActive() || !animator->IsState(motion)) continue;
                    const bool isAnew =
                        animator->NormalizedTime() < std::exchange(times[name], animator->NormalizedTime());
                    Tell(name + "'s motion", motion, isAnew);
                }
            }
        }
        void LookThroughCamera(const engine::Camera& camera) {
            const engine::Vec3 at = camera.Object()->LocalPosition();
            const bool isStill =
                std::exchange(lastView, {at, camera.fieldOfView}) == engine::Vec4(at, camera.fieldOfView);
            if (isStill && !isShaking)
                Tell("seen", fmt::format("from {:.1f} {:.1f} {:.1f}, {:.0f} degrees wide", at.x, at.y, at.z,
                                         camera.fieldOfView));
        }

        std::map<std::string, std::string> known;
        std::map<std::string, float> times;  // of motions
        engine::Vec4 lastView{};
        Ears ears;
        bool isShaking = false;
    };
};

TEST_F(StoryTest, EachIsToldWhole) {
    ASSERT_TRUE(ToTown());
    Transcript transcript("stories");
    for (const auto& [story, seconds] :
         {std::pair(1u, 11.0), {2, 5.9}, {3, 9.0}, {4, 7.2}, {5, 7.1}, {6, 6.6}, {2001, 4.95}, {2002, 5.55}}) {
        home = world.Find<SceneHome>();
        home->ToAdventure(story, Ostravins::AdventureEndActionType::ToHome, nowhere);
        ASSERT_TRUE(Until([this] { return IsAt("Adventure"); }, 20));
        const engine::Time begin = engine::Clock::Get().RealNow();
        Audience audience;
        ASSERT_TRUE(Until(
            [&] {
                audience.Watch();
                if (Driver::Shows("glyph")) Driver::Press("canvasTransform/button");
                return IsAt("Home");
            },
            90));
        EXPECT_NEAR((engine::Clock::Get().RealNow() - begin).InSeconds(), seconds, 0.2) << story;
        transcript.Write("Story " + std::to_string(story), audience.told);
    }
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(StoryTest, IsReadByTapsAndLeadsHome) {
    ASSERT_TRUE(ToTown());
    KeepLedger("story");
    ASSERT_TRUE(CloseNotices());
    home->ToMissionList();
    ASSERT_TRUE(Until([] { return Driver::Shows("leftSideObjs0/title"); }));
    home->ToAdventure(1, Ostravins::AdventureEndActionType::ToHome, nowhere);
    ASSERT_TRUE(Until([this] { return IsAt("Adventure") && Driver::Shows("messageWindow"); }, 20));
    EXPECT_FALSE(Driver::Shows("leftSideObjs0/title"));
    ASSERT_TRUE(Until([] { return Driver::Shows("Guild master"); }, 30));
    ASSERT_TRUE(Until([] { return Driver::Shows("glyph"); }, 30)) << "his first words are all there";
    Transcript transcript("story");
    transcript.Note("First words");
    const auto* player = engine::World::Get().Find<AdvScene>()->CharModelRoot()->GetInChildren<engine::Renderer>();
    ASSERT_TRUE(player);
    EXPECT_FALSE(player->usesProbes) << "this hall has its own light";
    // Two can't stand in one place: whoever comes takes it, and whoever has moved on is not sent away.
    AdvScene& scene = *engine::World::Get().Find<AdvScene>();
    AdvCharacterManager& people = *scene.CharacterManager();
    constexpr std::uint32_t master = Tavro::NameId("Master"), hero = Tavro::NameId("Avatar");
    const auto stand = [&](std::uint32_t who, std::uint32_t place) {
        people.ShowModel(who, place, scene.BgDataContainer());
        return std::pair(people.IsCharActive(master), people.IsCharActive(hero));
    };
    EXPECT_EQ(stand(master, 2), std::pair(true, true));
    EXPECT_EQ(stand(hero, 1), std::pair(true, true));
    EXPECT_EQ(stand(master, 1), std::pair(true, false));
    EXPECT_EQ(stand(hero, 3), std::pair(true, true));
    // What was said stands in the log while the story waits.
    ASSERT_TRUE(Until([] { return Driver::Press("logButton"); }));
    EXPECT_TRUE(Until([] { return Driver::Shows("logWindow"); }));
    EXPECT_FALSE(Driver::Press("canvasTransform/button")) << "beside the log";
    StepSeconds(1);
    transcript.Note("What was said");
    Driver::Back();
    StepSeconds(1);
    EXPECT_FALSE(Driver::Shows("logWindow"));
    EXPECT_TRUE(Driver::Shows("glyph")) << "the story still waits at the same words";
    // Who doesn't want to wait for the next ones reads them at once, and they stay.
    const auto tap = [] { return Driver::Press("canvasTransform/button"); };
    ASSERT_TRUE(tap());
    ASSERT_TRUE(Until([] { return StateOf("bodyTextController") == "Well"; }));
    EXPECT_FALSE(Driver::Press("logButton")) << "it can be read between the words";
    ASSERT_TRUE(tap());
    for (const double seconds : {0.05, 0.3}) {
        StepSeconds(seconds);
        EXPECT_EQ(StateOf("bodyTextController"), "Well, for anybody, to be / honest.");
    }
    for (const char* words : {"...", "Let me see what you look like in / daylight."}) {
        if (words[0] == '.') Driver::Back();  // reads on as well
        else ASSERT_TRUE(tap());
        ASSERT_TRUE(Until([&] { return Driver::Shows("glyph") && StateOf("bodyTextController") == words; }));
    }
    ASSERT_TRUE(PressAndWait("logButton"));
    EXPECT_EQ(StateOf("logWindow"),
              "Log | Guild master | So you are the new one. The guild / has waited for somebody like you. /  / Well, "
              "for anybody, to be / honest. | Traveller | ... | Guild master | Let me see what you look like in / "
              "daylight. | Close")
        << "each speaker once for all that he said at a stretch";
    Driver::Back();
    ASSERT_TRUE(Until([this] { return IsAt("Home") || (Driver::Press("canvasTransform/button"), false); }, 90));
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(StoryTest, TheTempleAndTheShopWelcomeAPlayerOnce) {
    constexpr std::uint32_t welcomes = 200;
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) {
        localworld::Remove(player.stories, [](const auto& story) { return story.evID == welcomes; });
    }));
    ASSERT_TRUE(CloseNotices());
    for (const auto& [button, screen] : {std::pair("toTemple", "HomeTemple"), {"toFriend", "HomeShopTop"}}) {
        ASSERT_TRUE(Press(button));
        ASSERT_TRUE(Until([this] { return IsAt("Adventure"); }, 20));
        ASSERT_TRUE(Until([this] { return IsAt("Home") || (Driver::Press("skipButton"), false); }, 20));
        home = world.Find<SceneHome>();
        EXPECT_TRUE(Until([&] { return Screen() == screen && IsSettled(); })) << "where he was going";
        home->ToHomeMain(true);
        ASSERT_TRUE(Until([this] { return Screen() == "HomeMainUI" && IsSettled(); }));
        ASSERT_TRUE(Press(button));
        EXPECT_TRUE(Until([&] { return Screen() == screen && IsSettled(); })) << "at once";
    }
}

TEST_F(StoryTest, CanBeSkippedDuringAFade) {
    ASSERT_TRUE(ToTown());
    home->ToAdventure(1, Ostravins::AdventureEndActionType::ToHome, nowhere);
    ASSERT_TRUE(Until([this] { return IsAt("Adventure"); }, 20));
    ASSERT_TRUE(Until([this] { return IsAt("Home") || (Driver::Press("skipButton"), false); }, 20));
}

TEST_F(StoryTest, WithoutASheetItGoesOn) {
    ASSERT_TRUE(ToTown());
    home->ToAdventure(987654, Ostravins::AdventureEndActionType::ToHome, nowhere);
    ASSERT_TRUE(Until([this] { return IsAt("Adventure"); }));
    ASSERT_TRUE(Until([this] { return IsAt("Home"); }, 20));
}

}  // namespace
