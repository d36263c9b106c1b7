#include "home/tutorial/AutoTutorial.h"

#include "app/UserDataContainer.h"
#include "home/tutorial/TutorialManager.h"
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
    static std::uint32_t Steps() {
        TutorialManager::Story story;
        engine::List<TutorialManager::Story> stories;
        ClientDatabase::MyAccount()->GetStories(stories);
        TutorialManager::TryGetStory(stories, TutorialManager::tutorialEventId, story);
        return story.steps;
    }
    testing::AssertionResult PlayToStep(Step step) {
        return PlayUntil([step] { return AutoTutorial::Act(), Steps() + 1 >= 1u << static_cast<int>(step); }, 300);
    }
};

TEST_F(TutorialTest, ANewPlayerIsLedFromTheNameToTheFirstBattle) {
    Start();
    ASSERT_TRUE(PlayToStep(Step::CharacterMaking));
    ASSERT_TRUE(PlayToStep(Step::BattleStartAnnounce));
    ASSERT_TRUE(PlayToStep(Step::WorldBattle1));
    ASSERT_TRUE(PlayTo("GameBattle"));
}

}  // namespace
