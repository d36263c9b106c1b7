#include <gmock/gmock.h>

#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/ActorParameter.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/world/AttackHitTrigger.h"
#include "battle/world/BattleBuildingManager.h"
#include "battle/world/BulletManager.h"
#include "battle/world/HitCollisionController.h"
#include "battle/world/HitEventManager.h"
#include "battle/world/MapManager.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "tests/support/EnemyBench.h"

using Ostravins::ActorType;
using testing::ElementsAre;

namespace {

class HitEventTest : public EnemyBench {
protected:
    HitEventTest() {
        player = Join(7, {2, 0, 0});
        mob = Spawn(1, Slime, {0, 0, 0}, 500);
        StepBattle(2);
        auto& hits = *bsm.HitEventManager();
        weapon = engine::SceneObject::Make("weapon", player->Object())->Add<AttackHitTrigger>();
        weapon->Object()->Add<engine::SphereCollider>();
        weapon->Setup(player, engine::Bind(&hits, &HitEventManager::OnRiseHitEvent),
                      engine::Bind(&hits, &HitEventManager::OnRiseHitStartEvent),
                      engine::Bind(&hits, &HitEventManager::OnRiseHitFinishEvent), 0);
        weapon->Deactivate();
        Swing(1, 0, false);
    }
    void Swing(std::int32_t hitNum, std::int32_t interval, bool isAllHit) {
        weapon->SetAttack(10001, 1, 3, hitNum, interval, isAllHit, false);
    }
    void Touch() { bsm.HitEventManager()->OnRiseHitEvent(*weapon, *mob, mob->Position()); }
    std::size_t Hits() { return Sent(ActionType::HitEvent).size(); }

    BenchPlayer* player;
    Enemy* mob;
    AttackHitTrigger* weapon;
};

TEST_F(HitEventTest, ABladeThatMeetsAnEnemyHurtsItOnce) {
    player->ActorParameter()->Str = 100;
    weapon->Activate();
    player->SetPosition({0.5f, 0, 0});
    StepBattle(10);
    ASSERT_THAT(raised, testing::SizeIs(1));
    EXPECT_EQ(raised[0].ActionType, ActionType::DamageAction);
    const DamageCommand& damage = raised[0].DamageCommand;
    EXPECT_GT(damage.Damage, 0);
    EXPECT_EQ(std::tuple(damage.RiseId, damage.OffenseActorType, damage.OffenseActorId, damage.DefenseActorType,
                         damage.DefenseActorId),
              std::tuple(3u, ActorType::Player, 7u, ActorType::Enemy, 1u));
    const auto hits = Sent(ActionType::HitEvent);
    ASSERT_EQ(hits.size(), 1u);
    EXPECT_EQ(hits[0].HitCommand.AttackId, 10001u);
    EXPECT_EQ(mob->ActorParameter()->Hp, 500) << "what it loses is the room's to say";
}

TEST_F(HitEventTest, WhatKillsAtOnceTakesAllThatIsLeft) {
    constexpr std::uint32_t deadly = 0xFFFFFFFF;
    bsm.HitEventManager()->OnRiseHitEventWithoutCollision(deadly, 1, false, *player, *mob, {}, {}, {}, 0);
    StepBattle(2);
    ASSERT_THAT(raised, testing::SizeIs(1));
    EXPECT_EQ(raised[0].DamageCommand.Damage, 500);
    EXPECT_EQ(raised[0].DamageCommand.RemainHp, 0);
}

TEST_F(HitEventTest, OneSwingHitsOnceAndTheNextAgain) {
    weapon->Activate();
    Touch();
    Touch();
    StepBattle();
    Touch();
    StepBattle(2);
    EXPECT_EQ(Hits(), 1u);

    // The hit is taken up, and its attacker stops fighting before it is worked out.
    for (const bool canHurt : {false, true}) {
        weapon->Activate();
        StepBattle();
        Touch();
        player->canHurt = canHurt;
        StepBattle();
        EXPECT_EQ(Hits(), canHurt ? 1u : 0u);
        weapon->Deactivate();
        StepBattle();
    }
}

TEST_F(HitEventTest, HitsInARowComeInTheirTime) {
    Swing(3, 30, true);
    weapon->Activate();
    Touch();
    std::vector<int> steps;
    for (int i = 0; i < 20; ++i) {
        StepBattle();
        if (Hits() > 0) steps.push_back(i);
    }
    EXPECT_THAT(steps, ElementsAre(0, 6, 12));
}

TEST_F(HitEventTest, ABlowWithoutAWeaponCanComeLater) {
    bsm.HitEventManager()->OnRiseHitEventWithoutCollision(
        10001, 1, false, *player, *mob, {}, {}, Ostravins::UseDamageEquipParamType::LeftHand, 30);
    int step = 0;
    while (step < 20 && Hits() == 0) StepBattle(), ++step;
    EXPECT_EQ(step, 7);
    StepBattle(2);
    ASSERT_EQ(raised.size(), 1u);
    EXPECT_EQ(raised[0].DamageCommand.ActionId, 10001u);
    EXPECT_EQ(raised[0].DamageCommand.UseDamageEquipParamType, Ostravins::UseDamageEquipParamType::LeftHand);
}

TEST_F(HitEventTest, AnEnemyOfAWorldHealsItselfOnceHoweverManySeeIt) {
    BattleDataContainer::battleType = Ostravins::BattleType::World;
    Join(8, {3, 0, 0});
    for (const std::uint32_t hunted : {8u, 7u}) {
        mob->SetTargetActorUwagaki(hunted, ActorType::Player, hunted);
        bsm.HitEventManager()->OnRiseHitEventWithoutCollision(4001, 1, true, *mob, *mob, {}, {}, {}, 0);
        StepBattle(2);
        EXPECT_EQ(Hits(), hunted == 7 ? 1u : 0u) << "that is for the device of whom it hunts";
    }
    BattleDataContainer::battleType = Ostravins::BattleType::Quest;
}

TEST_F(HitEventTest, IdsOfAttacksNeverRunOut) {
    auto& hits = *bsm.HitEventManager();
    for (int i = 0; i < 200; ++i) {
        weapon->Activate();  // without an end to the one before
        hits.OnRiseHitEventWithoutCollision(10001, 1, false, *player, *mob, {}, {}, {}, 0);
        if (i % 50 == 0) hits.OnRiseHitEventWithoutCollision(10001, 1, false, *player, *Make(900), {}, {}, {}, 0);
        StepBattle();
    }
    engine::Destroy(weapon->Object());
    StepBattle(2);
    std::vector<std::int32_t> ids;
    for (std::size_t i = 0; i <= HitEventManager::HitEventMax; ++i) ids.push_back(hits.OnRiseHitStartEvent());
    EXPECT_EQ(std::ranges::count(ids, -1), 1);
}

TEST_F(HitEventTest, AColliderIsToldInWords) {
    auto* head = engine::SceneObject::Make("head", player->Object());
    head->SetLocalPosition({0, 2, 0});
    auto* horn = head->Add<engine::CapsuleCollider>();
    horn->radius = 0.2f, horn->height = 1, horn->axis = 2, horn->isTrigger = true;
    const auto info = HitCollisionController::EnemyPrefabHitInfo::Create(*horn);
    EXPECT_EQ(info.Name, "head");
    EXPECT_EQ(info.ParentNodeName, player->Object()->Name());
    EXPECT_EQ(info.LocalPosition, engine::Vec3(0, 2, 0));
    EXPECT_EQ(info.ColliderType, HitTriggerBase::CollisionType::Capsule);
    EXPECT_THAT((std::array{info.Radius, info.Height}), ElementsAre(0.2f, 1));
    EXPECT_EQ(info.Direction, 2);
    EXPECT_TRUE(info.IsTrigger);
}

class BulletTest : public HitEventTest {
protected:
    /// The sample world's, with another row.
    struct Manager : BulletManager {
        using BulletManager::BulletManager;
        Bullet* Shoot(ActorBase& owner, const Ostravins::Master::BulletMasterData& row, std::uint32_t id,
                      bool isReported, ActorBase* target = nullptr, engine::Vec3 from = {0, 5, 0}, float turned = 0) {
            Bullet* bullet = pool->GetFreeInstance();
            if (!bullet) return nullptr;
            bullet->Setup(*hub, id, 1, 4, row, owner, from, target, 0, turned, !isReported);
            bullet->Shot();
            actorList->AddCreateedObj(bullet);
            return bullet;
        }
        const Bullet* Newest() const {
            return (actorList->CreateList().empty() ? GetActiveActors() : actorList->CreateList()).back().Get();
        }
        BattleSceneManager* hub = nullptr;
    };
    BulletTest() {
        auto made = engine::MakeOwn<Manager>(bsm);
        bullets = made.Get();
        bullets->hub = &bsm;
        bsm.SetBulletManager(std::move(made));
        bullets->Init(Load(BulletManager::AssetFileInfos()), "bullets");
    }
    void Fly(int steps = 1) {
        for (; steps > 0; --steps) {
            bullets->PreUpdateLogic();
            StepBattle();
            bullets->UpdateLogic(bsm.ClientRoomFrame());
            bullets->LateUpdateLogic();
        }
    }
    Manager* bullets;
};

TEST_F(BulletTest, ItsClocksRunFromDifferentMoments) {
    Ostravins::Master::BulletMasterData row;
    row.MoveDelay = row.LifeTime = 300;
    row.CollisionDelay = 100;
    row.CollisionRadius = row.CollisionHeight = 50;
    row.MoveSpeed = 100;
    for (std::uint32_t life = 1; life <= 2; ++life) {
        const RoomFrame start = bsm.ClientRoomFrame();
        Bullet* bullet = bullets->Shoot(*player, row, life, true);
        const auto& triggers = bullet->HitCollisionController()->AttackHitTriggers();
        std::vector<int> seen(3);
        while (bullet->CurState() != Bullet::State::None) {
            const engine::Vec3 before = bullet->Position();
            Fly();
            const int now = bsm.ClientRoomFrame() - start;
            if (!seen[0] && bullet->Position() != before) seen[0] = now;
            if (!seen[1] && triggers[0]->IsEnabled()) seen[1] = now;
            if (now == 400) bullet->ReceiveDestroyCommand(0);
            seen[2] = now;
            ASSERT_LT(now, 3000);
        }
        EXPECT_THAT(seen, ElementsAre(305, 305, 605));
        Fly(2);
        EXPECT_TRUE(bullets->GetActiveActors().empty()) << "it was told to go in its flight";
    }
}

TEST_F(BulletTest, ItEndsWithItsHitAndWaitsForTheRoom) {
    Ostravins::Master::BulletMasterData row;
    row.LifeTime = 3000;
    row.CollisionRadius = row.CollisionHeight = 100;
    row.HitSide = 2;
    row.HitLayer = 1 << static_cast<int>(ActorType::Enemy);
    row.HitNumByUnit = 1;
    row.DamageParamId = 10001;
    for (const bool isReported : {true, false}) {
        Bullet* bullet = bullets->Shoot(*player, row, 3, isReported);
        bullet->SetPosition(mob->Position());
        Fly(5);
        const auto told = Sent(ActionType::HitEvent);
        EXPECT_EQ(told.size(), isReported ? 1u : 0u);
        for (const auto& hit : told) EXPECT_EQ(hit.HitCommand.RiseId, 4u) << "the skill that shot it";
        EXPECT_EQ(bullet->CurState(), Bullet::State::None);
        EXPECT_EQ(bullets->GetActiveActors().size(), 1u);
        bullet->ReceiveDestroyCommand(0);
        Fly();
        EXPECT_TRUE(bullets->GetActiveActors().empty());
    }
}

TEST_F(BulletTest, ItsEffectFliesWithItOrStaysBehind) {
    ShowEffects();
    Ostravins::Master::BulletMasterData row;
    row.LifeTime = 100, row.MoveSpeed = 100;
    row.EffectId = 118, row.EffectTrigger = 3;
    player->SetPosition({0, 0, 0});
    player->SetRotationEuler({0, 0, 0});
    for (const bool isLeftBehind : {false, true}) {
        row.IsDetachEffect = isLeftBehind;
        row.OnDeadEffectTrigger = 7;
        row.EffectScaleX = 200, row.EffectScaleY = 100, row.EffectScaleZ = 50;
        Bullet* bullet = bullets->Shoot(*player, row, 3, true, nullptr, {0, 1, 0});
        Fly(15);
        EXPECT_THAT(Effects(), ElementsAre("118 3"));
        const engine::SceneObject* seen = EffectOf(118);
        ASSERT_TRUE(seen);
        EXPECT_LT(engine::Distance(seen->Position(), isLeftBehind ? engine::Vec3(0, 1, 0) : bullet->Position()), 0.2f);
        EXPECT_LT(engine::Distance(seen->WorldScale(), {2, 1, 0.5f}), 0.01f);
        Fly(10);
        EXPECT_EQ(bullet->CurState(), Bullet::State::None);
        EXPECT_THAT(Effects(), ElementsAre(isLeftBehind ? "118 3" : "118 3 7"));
        bullet->ReceiveDestroyCommand(0);
        Fly(2);
        bsm.EfxPlayerBattle()->Stop();
        Fly();
    }
    row.IsDetachEffect = row.OnDeadEffectTrigger = 0;
    bullets->Shoot(*player, row, 3, true, nullptr, {0, 1, 0});
    Fly(25);
    EXPECT_TRUE(Effects().empty()) << "it ends with its shot";
}

TEST_F(BulletTest, AShotWhoseShooterHasGoneHurtsNobody) {
    Ostravins::Master::BulletMasterData row;
    row.LifeTime = 3000;
    row.HitSide = 1;
    row.HitLayer = 1 << static_cast<int>(ActorType::Player);
    player->SetMySide(1);
    mob->ParamContainer()->SetDamageCalcLevel(9);
    for (const bool isGone : {false, true}) {
        Bullet* bullet = bullets->Shoot(*mob, row, 3, true);
        EXPECT_EQ(bullet->ParamContainer()->DamageCalcLevel(), 9) << "it is as strong as he";
        if (isGone) mob->ForceExecuteDestroy(), StepBattle(2);
        Fly();
        (void)Hits();
        bsm.HitEventManager()->OnRiseHitEventWithoutCollision(10001, 1, false, *bullet, *player, {}, {}, {}, 0);
        StepBattle(2);
        EXPECT_EQ(Hits(), isGone ? 0u : 1u);
        bullet->ReceiveDestroyCommand(0);
        bullet->ExecuteDestroy();
        Fly(2);
    }
}

/// A shot has no area of its own, and all devices see it hit.
TEST_F(BulletTest, AHitOnAWallWhoseBuilderHasLeftIsToldByWhoKeepsItsArea) {
    constexpr std::uint32_t gone = 9, wall = 5;
    auto& buildings = *bsm.BattleBuildingManager();
    buildings.Init(Load(BattleBuildingManager::AssetFileInfos()), "buildings");
    bsm.SetMapManager(engine::SceneObject::Make("map")->Add<MapManager>());
    Join(8);
    Ostravins::Master::BuildingMasterData row;
    row.BuildingId = 6002, row.Type = 1, row.IsWall = 1;
    buildings.BuildingImmediate(row, {}, {}, gone, wall, {0, 0, 3}, bsm.ClientRoomFrame(), wall);
    buildings.PreUpdateLogic();
    StepBattle(2);
    Ostravins::Master::BulletMasterData arrow;
    arrow.LifeTime = 3000;
    arrow.HitSide = 0xFF;
    arrow.HitLayer = 1 << static_cast<int>(ActorType::Building);
    for (const std::uint32_t keeper : {7u, 8u}) {
        bsm.MapManager()->ChangeAreaOwener(1, keeper);
        Bullet* bullet = bullets->Shoot(*mob, arrow, 3, true);
        Fly();
        (void)Hits();
        bsm.HitEventManager()->OnRiseHitEventWithoutCollision(
            10001, 1, false, *bullet, *bsm.GetActor(ActorType::Building, wall), {}, {}, {}, 0);
        StepBattle(2);
        EXPECT_EQ(Hits(), keeper == 7 ? 1u : 0u);
        bullet->ReceiveDestroyCommand(0);
        bullet->ExecuteDestroy();
        Fly(2);
    }
}

TEST_F(BulletTest, EachKindFliesInItsOwnWay) {
    enum : std::uint8_t { Straight, Ranged, Homing, Stationary, PlacedAhead, Ballistic };
    player->SetPosition({0, 0, 0});
    player->SetRotationEuler({0, 0, 0});
    Ostravins::Master::BulletMasterData row;
    row.LifeTime = 3000, row.MoveSpeed = 100, row.MoveRange = 4;
    const auto fly = [&](std::uint8_t kind, ActorBase* target, int steps, engine::Vec3 from = {0, 1, 0},
                         float turned = 0) {
        row.MoveType = kind;
        Bullet* bullet = bullets->Shoot(*player, row, 9, true, target, from, turned);
        Fly(steps);
        const engine::Vec3 end = bullet->Position();
        bullet->ReceiveDestroyCommand(0);
        bullet->ExecuteDestroy();
        Fly(2);
        return end;
    };
    const auto isNear = [](engine::Vec3 a, engine::Vec3 b, float reach = 0.2f) {
        return testing::AssertionResult(engine::Distance(a, b) < reach) << a.x << " " << a.y << " " << a.z;
    };
    EXPECT_TRUE(isNear(fly(Straight, nullptr, 60), {0, 1, 6})) << "six metres a second";
    EXPECT_TRUE(isNear(fly(Straight, nullptr, 60, {0, 1, 0}, 90), {6, 1, 0}));
    player->SetRotationEuler({30, 0, 0});
    EXPECT_TRUE(isNear(fly(Straight, nullptr, 60), {0, 1, 6})) << "whoever looks down shoots ahead all the same";
    player->SetRotationEuler({0, 0, 0});
    EXPECT_TRUE(isNear(fly(PlacedAhead, nullptr, 1), {0, 1, 4}));
    mob->SetPosition({8, 0, 8});
    EXPECT_TRUE(isNear(fly(Homing, mob, 20), {1.4f, 1, 1.4f})) << "at first it only aims";
    mob->SetPosition({0, 0, 12});
    row.MoveType = Homing;
    Bullet* homing = bullets->Shoot(*player, row, 9, true, mob, {0, 1, 0});
    Fly(20);
    mob->SetPosition({6, 0, 9});
    EXPECT_TRUE([&] {
        for (int i = 0; i < 180; ++i) {
            Fly();
            if (engine::Distance(homing->Position(), mob->Position()) < 1.2f) return true;
        }
        return false;
    }()) << "it follows whoever steps aside";
    homing->ReceiveDestroyCommand(0);
    homing->ExecuteDestroy();
    Fly(2);
    mob->SetPosition({0, 0, 6});
    EXPECT_LT(fly(Homing, mob, 60, {0, 1, 0}, 180).z, -2);
    EXPECT_GT(fly(Homing, mob, 240, {0, 1, 0}, 180).z, -2) << "one that was shot the other way turns round";

    // A stone falls on its target and makes place for what it leaves there.
    mob->SetPosition({0, 0, 8});
    row.MoveType = Ballistic, row.MoveSpeed = 400, row.ShotAngle = 45, row.HitGroundBulletId = 501;
    Bullet* stone = bullets->Shoot(*player, row, 9, true, mob, {0, 1, 0});
    float highest = 0;
    for (int i = 0; i < 300 && stone->CurState() != Bullet::State::None; ++i) {
        Fly();
        highest = std::max(highest, stone->Position().y);
    }
    EXPECT_GT(highest, 2);
    EXPECT_TRUE(isNear({stone->Position().x, 0, stone->Position().z}, {0, 0, 8}, 0.5f));
    Fly();
    const auto& flying = bullets->GetActiveActors();
    ASSERT_EQ(flying.size(), 2u);
    EXPECT_TRUE(isNear(flying.back()->Position(), {0, 0, 8}, 1));
    EXPECT_EQ(Sent(ActionType::SpawnActor).size(), 1u) << "the others are told of it";
    EXPECT_TRUE(isNear(fly(Ballistic, mob, 240, {0, 0, 0}), {0, 0, 8}, 0.5f)) << "also from the ground";
}

TEST_F(BulletTest, WhatItLeavesBehindDependsOnItsEnd) {
    Ostravins::Master::BulletMasterData row;
    row.LifeTime = 100, row.OnDeadBulletId = 501, row.HitBulletId = 502;
    row.MoveType = 1, row.MoveRange = 4;
    for (const bool hits : {false, true}) {
        Bullet* bullet = bullets->Shoot(*player, row, 3, true);
        Fly();
        if (hits) {
            DamageCommand hit{};
            hit.Damage = 1;
            bullet->ReceivedDamage(hit);
            bullet->ReceivedDamage(hit);
        } else
            for (int i = 0; i < 30 && bullet->CurState() != Bullet::State::None; ++i) Fly();
        const auto spawned = Sent(ActionType::SpawnActor);
        ASSERT_EQ(spawned.size(), 1u) << hits;
        EXPECT_EQ(spawned[0].SpawnActorCommand.SpawnActorMasterId, hits ? 502u : 501u);
        const engine::Vec3 place = bullet->Position() + player->Forward() * (hits ? 0.0f : 4.0f);
        EXPECT_LT(engine::Distance(bullets->Newest()->Position(), place), 0.5f) << "where it hit, or was to come to";
        bullet->ReceiveDestroyCommand(0);
        Fly();
    }
}

TEST_F(BulletTest, OneThatTheRoomForgetsGoesAfterTenSeconds) {
    Ostravins::Master::BulletMasterData row;
    row.LifeTime = 100;
    bullets->Shoot(*player, row, 3, true);
    Fly(22 + 590);
    EXPECT_EQ(bullets->GetActiveActors().size(), 1u);
    Fly(40);
    EXPECT_TRUE(bullets->GetActiveActors().empty());
}

}  // namespace
