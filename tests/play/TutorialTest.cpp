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
    static std::uint32_t Steps() {
        TutorialManager::Story story;
        engine::List<TutorialManager::Story> stories;
        ClientDatabase::MyAccount()->GetStories(stories);
        TutorialManager::TryGetStory(stories, TutorialManager::tutorialEventId, story);
        return story.steps;
    }
    testing::AssertionResult PlayToStep(Step step) {
        return PlayUntil([step] { return AutoTutorial::Act(), Steps() + 1 >= 1u << static_cast<int>(step); }, 90);
    }
    /// The next run of the program, with what the steps before have brought.
    void StartAt(Step step) {
        Start();
        ASSERT_TRUE(PlayTo("Downloading"));
        local.Game().Change([step](localworld::Accounts& accounts, auto&) {
            accounts.All()[0]->stories = {{.evID = 100, .steps = (1u << static_cast<int>(step)) - 1}};
        });
        Start();
    }
};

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

TEST_F(TutorialTest, TheSmithWaitsForWhoGrewInTheWorld) {
    StartAt(Step::GuildToWorldSelect);
    ASSERT_TRUE(PlayToStep(Step::BlackSmith));
    ASSERT_TRUE(PlayToStep(Step::CheckJobLv6));
}

}  // namespace
