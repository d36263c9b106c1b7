#include "battle/world/SummonMonsterManager.h"

#include "battle/enemies/EnemyAIData.h"
#include "battle/scene/BattleDataContainer.h"
#include "framework/AssetFileInfo.h"
#include "tests/support/EnemyBench.h"

namespace {

using Ostravins::ActorType;

/// Hounds that a kennel has sent out.
class SummonMonsterTest : public EnemyBench {
protected:
    static constexpr std::uint32_t Hound = 9001;

    SummonMonsterTest() {
        LoadedAssetBundles loaded = Load(SummonMonsterManager::AssetFileInfos());
        loaded.merge(Load(SummonMonsterManager::GetResourceBundleInfos({{Hound}})));
        Monsters().Init(loaded, "monsters");
    }
    ~SummonMonsterTest() override { BattleDataContainer::IsIntermediatePlayer = false; }
    SummonMonsterManager& Monsters() { return *bsm.SummonMonsterManager(); }
    /// It does nothing by itself.
    void Send(std::uint32_t id, std::uint8_t area, bool isOutside = false) {
        ActionCommandData action{};
        auto& spawn = action.Begin(&ActionCommandData::SpawnActorCommand);
        spawn.SpawnActorId = id, spawn.SpawnActorMasterId = Hound;
        Monsters().Spawn(action, {0, 0, 0}, false, isOutside, ActorType::None, 0, area);
        Monsters().PreUpdateLogic();
    }
    /// Some client says what it does next: it goes to the player.
    void Decide(std::uint32_t id) {
        ActionCommandData action{};
        auto& decision = action.Begin(&ActionCommandData::SummonMonsterAICommand);
        decision.SummonMonsterId = id;
        decision.ActionType = Ostravins::AIShared::BehaviorActionType::Move;
        decision.TargetActorType = ActorType::Player, decision.TargetActorId = 7;
        Monsters().DecideAI(action);
    }
    void StepMonsters(int steps) {
        for (; steps > 0; --steps) {
            StepBattle();
            Monsters().PreUpdateLogic();
            Monsters().UpdateLogic(bsm.ClientRoomFrame());
            Monsters().FixedUpdateLogic();
            Monsters().LateUpdateLogic();
        }
    }
    float Way(std::uint32_t id) { return engine::Length(Monsters().GetActor(id)->Position()); }
};

TEST_F(SummonMonsterTest, WhoComesLateSeesThemDoWhatWasDecidedBefore) {
    Join(7, {20, 0, 0});
    for (const bool isLate : {false, true}) {
        const std::uint32_t id = isLate ? 2 : 1;
        BattleDataContainer::IsIntermediatePlayer = isLate;
        Decide(id);
        Send(id, 1, true);
        StepMonsters(60);
        EXPECT_EQ(Way(id) > 1, isLate);
    }
}

TEST_F(SummonMonsterTest, WhoOwnsAnAreaThinksForThoseInIt) {
    Join(7, {20, 0, 0});
    for (const std::uint8_t area : {1, 2}) Send(area, area);
    Monsters().SetUseAI(2, true);
    StepMonsters(60);
    const auto planned = Sent(ActionType::SummonMonsterAIDecide);
    ASSERT_EQ(planned.size(), 1u);
    EXPECT_EQ(planned[0].SummonMonsterAICommand.SummonMonsterId, 2u);
}

}  // namespace
