#include "battle/enemies/EnemyManager.h"
#include "battle/players/Player.h"
#include "battle/scene/BattleSceneManager.h"
#include "home/myroom/palette/HomePaletteEditCtrl.h"
#include "home/quest/QuestShortcut.h"
#include "home/town/ScreenModes.h"
#include "localworld/game/GameServer.h"
#include "tests/support/InBattle.h"
#include "tests/support/TownTest.h"

namespace {

using engine::Driver;

class LevelSkillTest : public TownTest, protected InBattle {};

TEST_F(LevelSkillTest, StaysOnThePaletteWhereTheBattlePutIt) {
    constexpr std::uint32_t archer = 210100, nearlyALevel = 99;
    ASSERT_TRUE(ToTown());
    KeepLedger("level_skill");
    local.Game().Change([](localworld::Accounts& accounts, localworld::Town&) {
        localworld::Account& player = *accounts.All()[0];
        player.user.jID = archer;
        player.PresentJob()->jExp = nearlyALevel;
    });
    ASSERT_TRUE(ToTown());
    QuestShortcut::Take(10100);
    const auto enemies = [] { return Battle()->EnemyManager()->GetActiveActors(); };
    ASSERT_TRUE(PlayUntil([&] { return Own() && enemies().size() > 1; }));
    EXPECT_GT(Driver::Find("BattlePlayerOwnerUI/expSlider", false)->Get<engine::Slider>()->Value(), 0.9f);
    const std::uint32_t slime = enemies().front()->ActorId();
    ASSERT_NE(slime, Boss());
    const auto isAimedAt = [&] {
        enemies().front()->SetPosition(Own()->Position() + engine::Forward * 7.0f);
        return Own()->AutoTargetActorId() == slime;
    };
    EXPECT_TRUE(PlayUntil(isAimedAt, 3));
    ASSERT_TRUE(PlayUntil([] { return Driver::Press("Quick shot"); }, 5));
    ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::UseSkill; }, 1));
    ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Idle; }, 5));
    EXPECT_TRUE(PlayUntil(isAimedAt, 1)) << "also after a shot";
    ASSERT_TRUE(PlayUntil([slime] { return !Strike(slime); }, 60));
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("New skill: Arrow rain"); }, 20));
    EXPECT_EQ(PicturesOf("instanceMsgController"), "skill_2002");
    ASSERT_TRUE(PlayUntil(
        [this] {
            FightBoss();
            return IsAt("BattleResult");
        },
        120));
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    home->ToMyRoom();
    home->ToPalette(HomePaletteEditCtrl_ViewType::MyRoom, nullptr);
    ASSERT_TRUE(Settle<HomePaletteEditCtrl>());
    EXPECT_TRUE(Driver::Shows("Quick shot"));
    EXPECT_TRUE(Driver::Shows("Arrow rain"));
}

}  // namespace
