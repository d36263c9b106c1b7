#include <gmock/gmock.h>

#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/StAilmentController.h"
#include "battle/enemies/HateController.h"
#include "battle/world/BattleBuildingManager.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/MasterEnumerations.h"
#include "tests/support/EnemyBench.h"

using Ostravins::ActorType;
using Compare = EnemyMisc::CompOperation;
using testing::ElementsAre;

namespace {

/// Whom an enemy picks out of those around it.
class EnemyChoiceTest : public EnemyBench {
protected:
    EnemyChoiceTest() {
        boss = Spawn(1, KingSlime);
        StepBattle(2);
    }
    BenchPlayer* Join(std::uint32_t id, float distance, std::int64_t hp, std::int64_t maxHp, std::int32_t hate) {
        auto* player = EnemyBench::Join(id, {distance, 0, 0});
        player->ActorParameter()->Hp = hp, player->ActorParameter()->MaxHp = maxHp;
        if (hate > 0) boss->HateController().SetHate(ActorType::Player, id, hate);
        return player;
    }
    BattleBuilding* PutUp(std::uint32_t id, float distance, std::int32_t hate) {
        auto* building = Make<BattleBuilding>(id, ActorType::Building);
        building->SetActorId(id);
        building->SetAreaId(1);
        building->SetPosition({distance, 0, 0});
        bsm.BattleBuildingManager()->TimeLineAddActor(building);
        if (hate > 0) boss->HateController().SetHate(ActorType::Building, id, hate);
        return building;
    }
    static std::uint32_t IdOf(const ActorBase* actor) { return actor ? actor->ActorId() : 0; }

    Enemy* boss;
};

TEST_F(EnemyChoiceTest, OnePlayerIsChosenByWhatIsAskedFor) {
    Join(7, 5, 900, 1000, 20), Join(8, 2, 500, 2000, 60), Join(9, 9, 300, 300, 40);
    auto* fallen = Join(10, 1, 1, 5000, 99);
    fallen->isFallen = true;
    using Choice = Player* (*)(const BattleSceneManager&, const Enemy&, float, float, bool);
    struct Case {
        const char* what;
        Choice choose;
        std::uint32_t standing, anybody, upTo6, from4;
    };
    for (const Case& c :
         {Case{"the nearest", &EnemyMisc::GetPositioningNearestPlayer, 8, 10, 8, 7},
          {"the farthest", &EnemyMisc::GetPositioningFarestPlayer, 9, 9, 7, 9},
          {"few HP", &EnemyMisc::GetLowHealthPointPlayer, 9, 10, 8, 9},
          {"a small part of his HP", &EnemyMisc::GetLowHealthRatioPlayer, 8, 10, 8, 7},
          {"many HP", &EnemyMisc::GetHighHealthPointPlayer, 7, 7, 7, 7},
          {"nearly all HP", &EnemyMisc::GetHighHealthRatioPlayer, 9, 9, 7, 9},
          {"hated",
           [](const BattleSceneManager&hub, const Enemy&enemy, float near, float far, bool check) {
               return EnemyMisc::GetHatePlayer(hub, enemy, enemy.AreaId(), near, far, check);
           },
           8, 10, 8, 9}}) {
        EXPECT_EQ(IdOf(c.choose(bsm, *boss, 0, 0, true)), c.standing) << c.what;
        EXPECT_EQ(IdOf(c.choose(bsm, *boss, 0, 0, false)), c.anybody) << c.what;
        EXPECT_EQ(IdOf(c.choose(bsm, *boss, 0, 6, true)), c.upTo6) << c.what;
        EXPECT_EQ(IdOf(c.choose(bsm, *boss, 4, 20, true)), c.from4) << c.what;
        EXPECT_EQ(c.choose(bsm, *boss, 6, 2, true), nullptr) << c.what;
        boss->SetAreaId(2);
        EXPECT_EQ(c.choose(bsm, *boss, 0, 0, true), nullptr) << c.what << " of another area";
        boss->SetAreaId(1);
    }
    EXPECT_EQ(IdOf(EnemyMisc::GetHatePlayer(bsm, *boss, true)), 8u);
    boss->HateController().SetHate(ActorType::Player, 9, 60);
    EXPECT_EQ(IdOf(EnemyMisc::GetHatePlayer(bsm, *boss, true)), 8u) << "of two the first";
    std::set<std::uint32_t> drawn;
    for (int i = 0; i < 60; ++i) drawn.insert(IdOf(EnemyMisc::GetRandomPlayer(bsm, 1, {0, 0, 0}, 0, 6, true)));
    EXPECT_THAT(drawn, ElementsAre(7, 8));
}

TEST_F(EnemyChoiceTest, BuildingsAreChosenApartAndWeighedAgainstPlayers) {
    PutUp(3, 4, 50), PutUp(4, 8, 90), PutUp(5, 6, 0);
    EXPECT_EQ(IdOf(EnemyMisc::GetHateBattleBuilding(bsm, *boss)), 4u);
    EXPECT_EQ(IdOf(EnemyMisc::GetHateBattleBuilding(bsm, *boss, 1, 0, 5)), 3u);
    EXPECT_EQ(IdOf(EnemyMisc::GetHateBattleBuilding(bsm, *boss, 1, 0, 0)), 4u) << "at any distance";
    EXPECT_EQ(EnemyMisc::GetHateBattleBuilding(bsm, *boss, 2, 0, 5), nullptr);
    std::set<std::uint32_t> all, near;
    for (int i = 0; i < 60; ++i) {
        all.insert(IdOf(EnemyMisc::GetRandomBattleBuilding(bsm)));
        near.insert(IdOf(EnemyMisc::GetRandomBattleBuilding(bsm, 1, {0, 0, 0}, 0, 6)));
    }
    EXPECT_THAT(all, ElementsAre(3, 4, 5));
    EXPECT_THAT(near, ElementsAre(3, 5));
    EXPECT_EQ(EnemyMisc::GetActiveBattleBuildings(bsm, 1, {0, 0, 0}, 5, 7).size(), 1u);

    const auto choose = [&](float far) { return EnemyMisc::GetStandardHateActor(bsm, *boss, 1, 0, far); };
    EXPECT_EQ(IdOf(choose(0)), 4u) << "without players a building it is";
    EXPECT_EQ(IdOf(choose(5)), 3u);
    const ActorBase* player = Join(7, 2, 1000, 1000, 140);
    int onPlayers = 0;
    for (int i = 0; i < 400; ++i) onPlayers += choose(0) == player;
    EXPECT_NEAR(onPlayers, 200, 60) << "as much as both sides are hated";
}

TEST_F(EnemyChoiceTest, EnemiesOfAnAreaAreCountedAlive) {
    Spawn(2, Slime, {3, 0, 0}, 50), Spawn(3, Slime, {8, 0, 0}, 50);
    StepBattle(2);
    EXPECT_EQ(EnemyMisc::GetActiveEnemys(bsm, 1).size(), 3u);
    EXPECT_EQ(EnemyMisc::GetActiveEnemys(bsm, 2).size(), 0u);
    Enemies().GetActor(3)->PlayDestroyBlow(nullptr);
    EXPECT_EQ(EnemyMisc::GetActiveEnemys(bsm, 1).size(), 2u);
    EXPECT_EQ(EnemyMisc::GetActiveEnemys(bsm, 1, {0, 0, 0}, 2, 9).size(), 2u);
}

TEST_F(EnemyChoiceTest, ConditionsSpeakOfOneActor) {
    auto& his = *Join(7, 3, 250, 1000, 0)->ActorParameter();
    his.Str = 10, his.Def = 20, his.Int = 30, his.Tec = 40, his.Cri = 50;
    for (const auto& [operation, holds] :
         {std::pair(Compare::LessThan, std::vector{false, false, true}),
          {Compare::LessThanOrEqualTo, {false, true, true}},
          {Compare::EqualTo, {false, true, false}},
          {Compare::NotEqualTo, {true, false, true}},
          {Compare::GreaterThanOrEqualTo, {true, true, false}},
          {Compare::GreaterThan, {true, false, false}}})
        for (int i = 0; i < 3; ++i)
            EXPECT_EQ(EnemyMisc::ActorHealthPointComparison(bsm, ActorType::Player, 7, operation, 249 + i),
                      holds[static_cast<std::size_t>(i)])
                << static_cast<int>(operation) << " " << i;
    EXPECT_TRUE(EnemyMisc::ActorHealthRatioComparison(bsm, ActorType::Player, 7, Compare::EqualTo, 25));
    using Ostravins::ParamType;
    for (const auto& [kind, value] :
         {std::pair(ParamType::Hp, 1000),
          {ParamType::Str, 10},
          {ParamType::Def, 20},
          {ParamType::Int, 30},
          {ParamType::Tec, 40},
          {ParamType::Cri, 50}})
        EXPECT_TRUE(EnemyMisc::ActorBaseParamComparison(bsm, ActorType::Player, 7, kind, Compare::EqualTo, value));
    EXPECT_FALSE(
        EnemyMisc::ActorBaseParamComparison(bsm, ActorType::Player, 7, ParamType::Mnd, Compare::NotEqualTo, 9));
    EXPECT_TRUE(EnemyMisc::ActorPositionDistanceComparison(bsm, ActorType::Player, 7, {3, 0, 4}, Compare::EqualTo, 4));
    EXPECT_FALSE(EnemyMisc::ActorPositionDistanceComparison(bsm, ActorType::Player, 9, {}, Compare::NotEqualTo, 4))
        << "he has gone";

    using Ailment = Ostravins::Master::StAilmentType;
    using Active = EnemyMisc::CheckActiveOperation;
    Enemy& mob = *Spawn(2);
    StepBattle(2);
    mob.StAilmentController()->GetStAilmentData(Ailment::Seal)->IsActive = true;
    mob.StAilmentController()->GetStAilmentData(Ailment::Faint)->IsActive = true;
    for (const auto& [kind, isActive] : {std::pair(int{Ailment::Seal}, true),
                                         {int{Ailment::Poison}, false},
                                         {int{Ailment::Faint}, false}})  // that one is no condition
        for (const Active asked : {Active::IsActive, Active::IsNotActive})
            EXPECT_EQ(EnemyMisc::ActorStatusAilmentComparison(bsm, ActorType::Enemy, 2, kind, asked),
                      isActive == (asked == Active::IsActive))
                << kind;
}

}  // namespace
