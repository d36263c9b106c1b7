#include <gmock/gmock.h>

#include "battle/actors/ActorParameter.h"
#include "battle/enemies/EnemyRecords.h"
#include "battle/enemies/HateController.h"
#include "battle/world/BattleBuildingManager.h"
#include "masterdata/BattleRows.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/TableDefines.h"
#include "tests/support/EnemyBench.h"

using Ostravins::ActorType;
using Ostravins::TableDefines;
using testing::ElementsAre;
using testing::Pair;

namespace {

/// Whom an enemy hates, and by how much.
class EnemyHateTest : public EnemyBench {
protected:
    EnemyHateTest() {
        // A wound, an ailment, a cure; who is near; whom it has hit or killed; who is far or elsewhere.
        SetSheet<Ostravins::Master::EnemyHateAttribute>(
            TableDefines::EnemyHateAttributeCrc32,
            R"([{"ID": 1, "PerceptiveRange": 8000, "HateFluctuations": [2, 30, 5, 7, -9, 0, -11, -13]}])");
        SetSheet<Ostravins::Master::HateParamMasterData>(
            TableDefines::HateParamDataNameCrc32,
            R"([{"HateId": 1, "HateValue": 10, "HatePer": 200, "CriValue": 50, "CriPer": 300}])");
        boss = Spawn(1, KingSlime);
        StepBattle(2);
        boss->ClearHateRecords();
    }
    BattleBuilding* PutUp(std::uint32_t id, bool isWall, bool isDecoy) {
        auto* building = Make<BattleBuilding>(id, ActorType::Building);
        building->SetAreaId(1);
        building->SetIsWall(isWall);
        building->SetIsDecoy(isDecoy);
        building->ActorParameter()->Hp = building->ActorParameter()->MaxHp = 100;
        bsm.BattleBuildingManager()->TimeLineAddActor(building);
        return building;
    }
    std::int32_t Hate(std::uint32_t id, ActorType type = ActorType::Player) {
        HateParameter found;
        return boss->HateController().TryGetParameter(found, type, id) ? found.Value : 0;
    }

    Enemy* boss;
};

TEST_F(EnemyHateTest, OnceASecondItMindsWhoIsAround) {
    Join(7, {7.9f, 0, 0}), Join(8, {10, 0, 0}), Join(9, {1, 0, 0})->SetAreaId(2), Join(10)->isFallen = true;
    Join(11, {0, 0, 5})->SetHateBuffPerValue(3);
    PutUp(3, false, false), PutUp(4, true, false), PutUp(5, true, true);
    for (std::uint32_t id = 7; id <= 11; ++id) boss->HateController().SetHate(ActorType::Player, id, 100);
    boss->HateController().SetHate(ActorType::Player, 99, 100);  // he has left
    boss->HateController().SetHate(ActorType::SummonMonster, 7, 100);
    StepBattle(50);
    EXPECT_EQ(Hate(7), 100);
    StepBattle(15);
    EXPECT_THAT((std::vector{Hate(7), Hate(8), Hate(9), Hate(10), Hate(11)}), ElementsAre(107, 89, 87, 100, 121));
    EXPECT_EQ(Hate(99), 0) << "whoever has gone is forgotten";
    EXPECT_EQ(Hate(7, ActorType::SummonMonster), 0);
    EXPECT_THAT((std::vector{Hate(3, ActorType::Building), Hate(4, ActorType::Building), Hate(5, ActorType::Building)}),
                ElementsAre(7, 0, 7))
        << "nobody minds a wall that is no decoy";
    StepBattle(50);
    EXPECT_EQ(Hate(7), 107);
    StepBattle(15);
    EXPECT_EQ(Hate(7), 114);
}

TEST_F(EnemyHateTest, WhatSomebodyDoesChangesIt) {
    BenchPlayer* player = Join(7);
    player->SetHateBuffPerValue(2);
    player->ActorParameter()->MaxHp = 1000;
    DamageCommand hit{}, critical{};
    hit.Damage = critical.Damage = 99, critical.IsCritical = true;
    DamageCommand scratch{};
    scratch.Damage = 3;
    struct Case {
        const char* what;
        std::function<void()> happens;
        std::int32_t hate;  // 100 before
    };
    const auto strikes = [&](const DamageCommand& command, std::uint32_t hateId) {
        return [=, this] { boss->CalcHateByAttackFromTarget(*player, ActorType::Player, 7, command, hateId); };
    };
    const auto heals = [&](std::int32_t amount, std::uint32_t hateId) {
        return [=, this] {
            DamageCommand cure{};
            cure.Damage = amount;
            boss->CalcHateByTargetHealAction(*player, ActorType::Player, 7, cure, hateId);
        };
    };
    for (const Case& c :
         {Case{"a hit", strikes(hit, 0), 100 + 9 * 2 * 2}, Case{"a scratch", strikes(scratch, 0), 104},
          // Of what it was before and 10 twice as much, and that again twice.
          Case{"a blow that provokes", strikes(hit, 1), 100 + 36 + (100 + 10) * 2 * 2 - 100},
          Case{"a critical one", strikes(critical, 1), 100 + 36 + (100 + 50) * 3 * 2 - 100},
          Case{"a cure", heals(149, 0), 100 + 2 * 5 * 2}, Case{"a small cure", heals(10, 0), 110},
          Case{"a cure that provokes", heals(149, 1), 100 + 20 + 440 - 100},
          Case{"a curse", [&] { boss->CalcHateByDebuffFromTarget(player, ActorType::Player, 7, {}); }, 160},
          Case{"poison", [&] { boss->CalcHateByStAilmentFromTarget(player, ActorType::Player, 7, {}); }, 160},
          Case{"being struck", [&] { boss->CalcHateByAttackToTarget(*player, ActorType::Player, 7, {}); }, 82},
          Case{"being killed",
               [&] {
                   player->isFallen = true;
                   boss->CalcHateByAttackToTarget(*player, ActorType::Player, 7, {});
               },
               0}}) {
        boss->HateController().SetHate(ActorType::Player, 7, 100);
        c.happens();
        EXPECT_EQ(Hate(7), c.hate) << c.what;
    }
}

TEST_F(EnemyHateTest, ANewBuildingIsHatedLikeAPlayerAndMore) {
    const BattleBuilding& tower = *PutUp(3, false, false);
    boss->HateController().SetHate(ActorType::Building, 4, 900);
    boss->CalcHateByInitialHate(tower, ActorType::Building, 3, 50);
    EXPECT_EQ(Hate(3, ActorType::Building), 0) << "there is nobody to compare it with";
    boss->HateController().SetHate(ActorType::Player, 7, 100),
        boss->HateController().SetHate(ActorType::Player, 8, 300);
    boss->CalcHateByInitialHate(tower, ActorType::Building, 3, 50);
    EXPECT_EQ(Hate(3, ActorType::Building), 250);
}

/// For whoever looks for a fault in a boss's choice.
TEST_F(EnemyHateTest, ABossKeepsTheLastReasons) {
    const BenchPlayer* player = Join(7);
    boss->CalcHateByDebuffFromTarget(player, ActorType::Player, 7, {});
    boss->UpdateHateByParameter(ActorType::Player, 7, 0);
    boss->UpdateHateByParameter(ActorType::Player, 7, 4);
    boss->UpdateHateByParameter(ActorType::Player, 8, -4);
    std::vector<std::tuple<std::uint32_t, Ostravins::HateFluctuation, std::int32_t>> told;
    for (const auto& record : boss->GetHateRecords())
        told.emplace_back(record.TargetActorId, record.FluctuationType, record.FluctuationValue);
    using enum Ostravins::HateFluctuation;
    EXPECT_THAT(
        told, ElementsAre(std::tuple(7, IncreaseByAttackedStAilment, 30), std::tuple(7, IncreaseByHateParameter, 4),
                          std::tuple(8, DecreaseByHateParameter, -4)));
    for (int i = 0; i < 200; ++i) boss->UpdateHateByParameter(ActorType::Player, 7, i + 1);
    EXPECT_EQ(boss->GetHateRecords().size(), 128u);
    EXPECT_EQ(boss->GetHateRecords().back().FluctuationValue, 200);
}

}  // namespace
