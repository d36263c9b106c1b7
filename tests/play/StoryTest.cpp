#include "story/AdvScene.h"

#include "story/AdvCharacterManager.h"

#include "app/UserDataContainer.h"
#include "engine/Media.h"
#include "engine/World.h"
#include "framework/CRC32.h"
#include "tests/support/TownTest.h"
#include "tests/support/Transcript.h"

namespace {

using engine::Driver;

class StoryTest : public TownTest {
protected:
    static constexpr OstravinsSystemUtil_FacilityAdvType nowhere{};
};

TEST_F(StoryTest, IsReadByTapsAndLeadsHome) {
    ASSERT_TRUE(ToTown());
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
    ASSERT_TRUE(Until([this] { return IsAt("Home") || (Driver::Press("canvasTransform/button"), false); }, 90));
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(StoryTest, LooksCloselyAtWhoIsMeantAndAwayAgain) {
    ASSERT_TRUE(ToTown());
    home->ToAdventure(1, Ostravins::AdventureEndActionType::ToHome, nowhere);
    ASSERT_TRUE(Until([this] { return IsAt("Adventure"); }, 20));
    const engine::Camera* camera = engine::World::Get().Find<AdvScene>()->BgCamera();
    const auto readUntil = [&](float fieldOfView) {
        return Until(
            [&] {
                const bool isThere = std::abs(camera->fieldOfView - fieldOfView) < 0.1f;
                return isThere || (Driver::Press("canvasTransform/button"), false);
            },
            60);
    };
    ASSERT_TRUE(readUntil(40));
    const engine::Vec3 place = camera->Object()->LocalPosition();
    ASSERT_TRUE(readUntil(31.3f)) << "1.3 times as big";
    StepSeconds(0.1);
    EXPECT_NEAR(camera->Object()->LocalPosition().x, 0.7f, 0.01f) << "where the hero stands";
    ASSERT_TRUE(readUntil(40));
    StepSeconds(0.1);
    EXPECT_EQ(camera->Object()->LocalPosition(), place);
}

TEST_F(StoryTest, IsHeard) {
    ASSERT_TRUE(ToTown());
    home->ToAdventure(2, Ostravins::AdventureEndActionType::ToHome, nowhere);
    ASSERT_TRUE(Until([this] { return IsAt("Adventure"); }, 20));
    constexpr std::uint32_t blow = 1601120;
    EXPECT_TRUE(Until([] { return IsHeard(blow); }, 20));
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
