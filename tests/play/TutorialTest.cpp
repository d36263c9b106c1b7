#include "home/tutorial/AutoTutorial.h"

#include "app/UserDataContainer.h"
#include "home/tutorial/TutorialManager.h"
#include "localworld/game/Account.h"
#include "localworld/game/GameServer.h"
#include "tests/support/TownTest.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;
using Ostravins::Database::ClientDatabase;

class TutorialTest : public TownTest {
protected:
    using Step = TutorialManager::Step;
    TutorialTest() {
        local.Game().Change([](localworld::Accounts&, localworld::Town& town) { town.hasTutorial = true; });
    }
    /// As the player's own account tells it.
    static Step Reached() {
        TutorialManager::Story story;
        engine::List<TutorialManager::Story> stories;
        ClientDatabase::MyAccount()->GetStories(stories);
        TutorialManager::TryGetStory(stories, TutorialManager::tutorialEventId, story);
        return static_cast<Step>(TutorialManager::GetStep(story));
    }
    testing::AssertionResult PlayToStep(Step step, double seconds = 90) {
        return PlayUntil([step] { return AutoTutorial::Act(), Reached() >= step; }, seconds);
    }
    /// The next run of the program, with what the steps before have brought.
    void StartAt(Step step, std::uint32_t level = 1) {
        Start();
        ASSERT_TRUE(PlayTo("Downloading"));
        local.Game().Change([=](localworld::Accounts& accounts, auto&) {
            localworld::Account& player = *accounts.All()[0];
            player.stories = {{.evID = 100, .steps = (1u << static_cast<int>(step)) - 1}};
            player.jobs[0].jLV = level;
        });
        Start();
    }
};

TEST(TutorialProgressTest, IsTheFirstStepThatWasNotRead) {
    const struct {
        std::uint32_t steps, next;
        bool isFinished;
    } cases[] = {{0x3F, 6, false}, {0x1FFF, 13, false}, {0x3FFF, 14, true}, {0xFFFF, 16, true}};
    for (const auto& [steps, next, isFinished] : cases) {
        const TutorialManager::Story story{.evID = 100, .steps = steps};
        EXPECT_EQ(TutorialManager::GetStep(story), next);
        EXPECT_EQ(TutorialManager::IsFinishTutorial({story}), isFinished) << next;
    }
    EXPECT_FALSE(TutorialManager::IsFinishTutorial({{.evID = 200, .steps = 0x3FFF}}));
}

TEST_F(TutorialTest, ANewPlayerIsLedFromTheNameToTheFirstBattle) {
    Start();
    ASSERT_TRUE(PlayToStep(Step::CharacterMaking));
    ASSERT_TRUE(PlayToStep(Step::BattleStartAnnounce));
    ASSERT_TRUE(PlayToStep(Step::WorldBattle1));
    ASSERT_TRUE(PlayTo("GameBattle"));
}

TEST_F(TutorialTest, TheFirstDrawAndTheFirstBladeComeInTheTown) {
    StartAt(Step::Gacha);
    ASSERT_TRUE(PlayToStep(Step::Equip));
    ASSERT_TRUE(PlayToStep(Step::GuildToWorldSelect));
}

TEST_F(TutorialTest, WhoGrewInTheWorldMeetsTheSmith) {
    StartAt(Step::GuildToWorldSelect, 3);
    ASSERT_TRUE(PlayToStep(Step::BlackSmith));
    ASSERT_TRUE(PlayToStep(Step::CheckJobLv6));
}

TEST_F(TutorialTest, TheLastStepLeavesThePlayerFree) {
    StartAt(Step::LastStep, 4);
    ASSERT_TRUE(PlayToStep(Step::End));
    ASSERT_TRUE(PlayUntil([] { return AutoTutorial::Act(), !UserDataContainer::Instance()->IsTutorialPlaying(); }));
    home = world.Find<SceneHome>();
    ASSERT_TRUE(CloseNotices());
    ASSERT_TRUE(Press("footer/toFriend")) << "the shop is open";
    EXPECT_TRUE(PlayTo("Adventure")) << "its clerk greets who comes for the first time";
}

}  // namespace
