#include <gmock/gmock.h>

#include "battle/enemies/EnemyManager.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/GateOstravinManager.h"
#include "battle/world/MapManager.h"
#include "battle/world/MapWorld.h"
#include "engine/Media.h"
#include "localworld/game/GameServer.h"
#include "localworld/relay/RelayServer.h"
#include "tests/support/BattleTest.h"

namespace {

/// The open world, in which one player walks.
class WorldBattleTest : public BattleTest {
protected:
    static constexpr std::uint32_t world = 2;
    static const MapWorld* Map() { return Battle()->MapManager()->GetMapRoot()->GetWorld(); }
    static std::size_t Enemies() { return Battle()->EnemyManager()->GetActiveActors().size(); }
};

TEST_F(WorldBattleTest, AWalkBringsSegmentsAndTheirEnemies) {
    ASSERT_TRUE(PlayToWorld(world));
    EXPECT_GT(engine::AmbientLight::Get().fogStart, 0) << "the light of its difficulty";
    const auto start = Map()->AreasAround();
    EXPECT_THAT(start, testing::Not(testing::IsEmpty()));
    ASSERT_TRUE(PlayUntil([] { return Enemies() > 0; }, 20)) << "the nearest ones show";
    std::set<std::vector<std::int32_t>> seen{start};
    for (const engine::Vec3 place : {engine::Vec3(0, 0, -40), engine::Vec3(30, 0, 30), engine::Vec3(80, 0, 30)}) {
        Own()->SetPosition(place);
        StepSeconds(3);
        seen.insert(Map()->AreasAround());
    }
    EXPECT_GE(seen.size(), 3u);
    EXPECT_GT(Enemies(), 0u);
}

TEST_F(WorldBattleTest, ACampaignBringsItsOwnEnemies) {
    constexpr std::uint32_t parader = 100010003, levelOfParade = 7;
    ASSERT_TRUE(PlayToWorld(world));
    Own()->SetPosition({30, 0, -60});  // near them, and far from the guard
    EXPECT_TRUE(PlayUntil([] { return engine::Driver::Shows("Warning:"); }, 30)) << "they are announced";
    EXPECT_TRUE(PlayUntil([] {
        return std::ranges::any_of(Battle()->EnemyManager()->GetActiveActors(), [](const auto& enemy) {
            return enemy->MasterId() == parader && enemy->Level() >= levelOfParade;
        });
    }, 30));
}

TEST_F(WorldBattleTest, TheGuardRemovesWhoComesTooNear) {
    ASSERT_TRUE(PlayToWorld(world));
    ASSERT_TRUE(PlayUntil([] { return Enemies() > 0; }, 20));
    Enemy* intruder = Battle()->EnemyManager()->GetActiveActors().front();
    const std::uint32_t id = intruder->ActorId();
    const auto isThere = [id] { return Battle()->EnemyManager()->GetActor(id) != nullptr; };
    const GateOstravin* guard = Battle()->GateOstravinManager()->GetActor(0);
    ASSERT_TRUE(guard);
    const engine::Vec3 post = guard->Position();
    const auto lure = [&] {
        if (Enemy* enemy = Battle()->EnemyManager()->GetActor(id)) enemy->SetPosition(post + engine::Vec3(-4, 0, -2));
        return !isThere();
    };
    EXPECT_TRUE(PlayUntil(lure, 20));
    EXPECT_TRUE(PlayUntil([&] { return guard->CurState() == GateOstravin::State::Idle; }, 20)) << "it goes back";
}

}  // namespace
