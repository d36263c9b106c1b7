#include "battle/world/SummonMonsterManager.h"

#include "battle/enemies/EnemyAIData.h"
#include "battle/scene/BattleDataContainer.h"
#include "engine/Animation.h"
#include "framework/AssetFileInfo.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/TableDefines.h"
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
    /// The next plan of the only one that thinks.
    command::SummonMonsterAICommand Plan() {
        for (int i = 0; i < 120; ++i) {
            StepMonsters(1);
            if (const auto told = Sent(ActionType::SummonMonsterAIDecide); !told.empty())
                return told.back().SummonMonsterAICommand;
        }
        return {};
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

TEST_F(SummonMonsterTest, EachKindHasItsPrey) {
    using Row = Ostravins::Master::SummonMonsterMasterData;
    Join(7, {20, 0, 0});
    Enemy* boss = Spawn(1, KingSlime, {9, 0, 0});
    Enemy *mob = Spawn(2, Slime, {5, 0, 0}), *elsewhere = Spawn(3, Slime, {1, 0, 0}),
          *near = Spawn(4, Slime, {3, 0, 0});
    for (Enemy* enemy : {boss, mob, elsewhere, near}) enemy->SetIsEnableAI(false);
    StepBattle(2);
    elsewhere->SetAreaId(2);
    const auto prey = [&](int targeting) {
        SetSheet<Row>(Ostravins::TableDefines::SummonMonsterDataNameCrc32,
                      R"([{"SMonsterId": 9001, "ModelId": 9001, "TimeLineNameId": 9001, "TargetingType": )" +
                          std::to_string(targeting) + "}]");
        Send(1, 1);
        Monsters().SetUseAI(1, true);
        const auto plan = Plan();
        EXPECT_EQ(plan.ActionType == Ostravins::AIShared::BehaviorActionType::Attack,
                  plan.TargetActorType == ActorType::Enemy);
        Monsters().GetActor(1)->ExecuteDestroy();
        StepMonsters(2);
        return plan.TargetActorId;
    };
    EXPECT_EQ(prey(2), 4u) << "mobs, the nearest one";
    EXPECT_EQ(prey(1), 1u) << "bosses";
    EXPECT_EQ(prey(0), 1u) << "whoever came first";
    near->SetAreaId(2), mob->SetCanTargetLockOn(false);
    EXPECT_EQ(prey(2), 1u) << "there is no mob that it could see";
    boss->SetAreaId(2), mob->SetCanTargetLockOn(true);
    EXPECT_EQ(prey(1), 2u);
    mob->SetAreaId(2);
    EXPECT_EQ(prey(2), 7u) << "nothing to hunt: it follows its player";
}

TEST_F(SummonMonsterTest, ItRunsToAnEnemyAndBites) {
    Join(7, {20, 0, 0});
    Enemy* mob = Spawn(2, Slime, {6, 0, 0});
    mob->SetIsEnableAI(false);
    StepBattle(2);
    Send(1, 1);
    SummonMonster& hound = *Monsters().GetActor(1);
    const auto attack = [&] {
        hound.SetAI(ActorType::Enemy, 2, Ostravins::AIShared::BehaviorActionType::Attack, 1);
        (void)Sent(ActionType::None);
        for (int i = 0; i < 240; ++i) {
            StepMonsters(1);
            for (const auto& hit : Sent(ActionType::HitEvent))
                if (hit.HitCommand.DefenseActorId == 2) return i;
        }
        return 240;
    };
    EXPECT_GT(attack(), 60);
    EXPECT_LT(engine::Distance(hound.Position(), mob->Position()), 1.5f);
    EXPECT_TRUE(StepUntil([&] { return StepMonsters(1), hound.CurState() == SummonMonster::State::Idle; }, 90));
    EXPECT_LT(attack(), 30) << "it stands there already";
    mob->SetPosition(hound.Position() - hound.Forward());
    EXPECT_LT(attack(), 30) << "it turns";
    hound.SetAI(ActorType::Player, 7, Ostravins::AIShared::BehaviorActionType::Move, 1);
    StepMonsters(400);
    EXPECT_NEAR(engine::Distance(hound.Position(), {20, 0, 0}), 0.3f, 0.15f) << "it comes to heel";
    const auto* animation = hound.Object()->GetInChildren<engine::Animator>();
    EXPECT_LE(animation->GetFloat(engine::Animator::Hash("moveSpeed")), 0) << "and stands";
    hound.SetPosition(mob->Position());
    mob->SetActorId(3);
    EXPECT_EQ(attack(), 240) << "whoever is gone cannot be bitten";
    EXPECT_EQ(hound.CurState(), SummonMonster::State::Idle);
}

TEST_F(SummonMonsterTest, ItDiesOnceAndGoesWhenTheRoomHasHeard) {
    enum Way { Wounds, Age, TheRoom };
    for (const Way way : {Wounds, Age, TheRoom}) {
        Send(1, 1);
        SummonMonster& hound = *Monsters().GetActor(1);
        StepMonsters(5);
        EXPECT_FALSE(hound.IsDead());
        DamageCommand bite{};
        bite.Damage = 10;
        if (way == Wounds) hound.ReceivedDamage(bite);
        else if (way == TheRoom) hound.ReceiveDestroyCommand(0);
        else hound.ActorParameter()->Hp = 3;
        ASSERT_TRUE(StepUntil([&] { return StepMonsters(1), hound.IsDead(); }, 65));
        StepMonsters(8);
        EXPECT_GT(hound.Position().y, 0) << "the blow throws it up";
        hound.SetAI(ActorType::Player, 7, Ostravins::AIShared::BehaviorActionType::Move, 1);
        hound.ReceivedDamage(bite);
        EXPECT_TRUE(hound.IsDead());
        for (int i = 0; i < 240 && hound.IsDead() && hound.IsActive(); ++i) {
            bsm.SetGameTime(bsm.GameTime() + 5);
            StepMonsters(1);
        }
        EXPECT_EQ(hound.Position().y, 0) << "it fell to the ground";
        StepMonsters(2);
        EXPECT_EQ(Monsters().GetActor(1), way == TheRoom ? nullptr : &hound);
        if (way != TheRoom) hound.ReceiveDestroyCommand(0);
        StepMonsters(2);
        EXPECT_EQ(Monsters().GetActor(1), nullptr);
    }
}

}  // namespace
