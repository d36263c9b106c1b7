#include "app/UserDataContainer.h"
#include "battle/scene/AutoFight.h"
#include "battle/scene/BattleSceneManager.h"
#include "home/tutorial/TutorialManager.h"
#include "localworld/game/GameServer.h"
#include "tests/support/BattleTest.h"
#include "ui/ButtonFocusGuide.h"
#include "ui/CommonUI.h"

namespace {

using engine::Driver;
using TutorialStep = TutorialManager::Step;

/// A new player who has a name and a face, and has not seen the town yet.
class TutorialBattleTest : public BattleTest {
protected:
    testing::AssertionResult BeginAt(TutorialStep step) {
        Start();
        if (auto there = PlayTo("Downloading"); !there) return there;
        local.Game().Change([=](localworld::Accounts& accounts, auto&) {
            localworld::Account& player = *accounts.All()[0];
            player.stories = std::vector<TutorialManager::Story>{
                {.evID = TutorialManager::tutorialEventId, .steps = (1u << static_cast<int>(step)) - 1}};
            accounts.Save(player);
        });
        Start();
        return PlayUntil([] { return Battle() && Battle()->CurState() == BattleSceneManager::State::BattleUpdate; });
    }
    /// What a player does who is told what to do.
    static void Obey() {
        if (Driver::Press("TipsUI/tipsRect/tipsBg/windowObjRoot/button") || Driver::Press("OK")) return;
        if (Battle()) AutoFight::Act(*Battle());
    }
    std::uint32_t StepsOnServer() {
        std::uint32_t steps = 0;
        local.Game().Change([&](localworld::Accounts& accounts, auto&) {
            steps = accounts.All()[0]->stories.front().steps;
        });
        return steps;
    }
};

TEST_F(TutorialBattleTest, LeadsThroughTheFirstBattleIntoTheNext) {
    ASSERT_TRUE(BeginAt(TutorialStep::WorldBattle1));
    EXPECT_TRUE(PlayUntil([&] {
        Obey();
        return StepsOnServer() == 0b1111;
    }, 240));
    EXPECT_TRUE(PlayUntil([&] { return !IsAt("GameBattle"); }));
    EXPECT_TRUE(PlayUntil([&] { return IsAt("GameBattle"); }));
}

}  // namespace
