#include "battle/enemies/EnemyManager.h"
#include "battle/players/Player.h"
#include "battle/scene/AutoFight.h"
#include "battle/scene/BattleSceneManager.h"
#include "framework/LevelManager.h"
#include "home/quest/raid/HomeRaidSelect.h"
#include "home/quest/raid/LevelHomeRaidSelect.h"
#include "localworld/game/GameServer.h"
#include "tests/support/InBattle.h"
#include "tests/support/TownTest.h"

namespace {

class RaidTest : public TownTest, protected InBattle {
protected:
    static constexpr std::uint32_t callItem = 30010004, itemCategory = 10;

    testing::AssertionResult ToRaids() {
        if (const auto result = ToTown(); !result) return result;
        if (const auto result = CloseNotices(); !result) return result;
        home->EntryUI<HomeRaidSelectCtrl>(SceneHome::UIControllType::InvisibleSuspend);
        return Settle<HomeRaidSelectCtrl>();
    }
};

TEST_F(RaidTest, ABossIsCalledToARaidAndFelled) {
    ASSERT_TRUE(ToTown());
    local.Game().Change([](localworld::Accounts& accounts, auto&) {
        for (const auto& account : accounts.All()) {
            if (account->IsResident()) continue;
            account->PresentJob()->jLV = 20;
            account->Give(itemCategory, callItem, 1);
        }
    });
    ASSERT_TRUE(ToRaids());
    ASSERT_TRUE(Press("createButton"));
    StepSeconds(0.3);  // it unfolds
    ASSERT_TRUE(Press("sortID:1"));
    ASSERT_TRUE(Press("recruitButton"));
    ASSERT_TRUE(Press("goQuestButton"));
    ASSERT_TRUE(PlayUntil([] {
        const auto* battle = Battle();
        return battle && battle->CurState() == BattleSceneManager::State::BattleUpdate &&
               !battle->EnemyManager()->GetActiveActors().empty();
    }));
    const std::uint32_t boss = Boss();
    ASSERT_TRUE(PlayUntil([&] { return !Strike(boss); }, 120));
    ASSERT_TRUE(PlayUntil([this] {
        if (const auto* battle = Battle()) AutoFight::Act(*battle);
        return IsAt("BattleResult");
    }));
    EXPECT_TRUE(PlayUntil([this] { return IsAt("Home") || (AutoFight::LeafOn(), false); }));
}

TEST_F(RaidTest, OthersRaidsAreListed) {
    ASSERT_TRUE(ToRaids());
    local.Game().Change([](localworld::Accounts& accounts, localworld::Town& town) {
        for (const auto& account : accounts.All())
            if (account->user.uName == "Bors")
                town.raids[77] = {
                    .raidID = 1, .leader = account->Id(), .greeting = "Bring potions", .members = {account->Id()}};
    });
    ASSERT_TRUE(Press("entryButton"));
    EXPECT_TRUE(Until([] { return engine::Driver::Shows("Bring potions"); }));
}

TEST_F(RaidTest, AnotherLevelCanHostThem) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    auto* level = Quon::Sys::LevelManager::AddLevel<LevelHomeRaidSelect>("Raids");
    ASSERT_TRUE(Until([&] { return level->IsLoadComplete(); }));
    level->CreateMainUi();
    level->InitObjects(home);
    level->InitStageSelect(home, LevelHomeRaidSelect::Scene::CreateList, 0);
    EXPECT_TRUE(Until([] { return engine::Driver::Shows("sortID:1"); }));
    bool isAway = false;
    level->ToChangeUILevel(home, engine::Bind(home, [&] { isAway = true; }));
    EXPECT_TRUE(Until([&] { return isAway; }));
    EXPECT_FALSE(engine::Driver::Shows("HomeRaidSelect"));
    level->ComebackUILevel(home, nullptr);
    EXPECT_TRUE(Until([] { return engine::Driver::Shows("sortID:1"); }));
    level->FinishObjects(home, true);
    level->Destroy();
}

}  // namespace
