#include <gmock/gmock.h>

#include "battle/hud/minimap/Minimap.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/world/MapDifficultyController.h"
#include "battle/world/MapManager.h"
#include "battle/world/MapWorld.h"
#include "battle/world/MappingManager.h"
#include "battle/world/TreasureBoxObject.h"
#include "engine/Animation.h"
#include "engine/Driver.h"
#include "engine/Media.h"
#include "engine/World.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "masterdata/QuestRows.h"
#include "masterdata/TableDefines.h"
#include "tests/support/EnemyBench.h"

using engine::Vec3;
using testing::ElementsAre;

namespace {

/// The map of a quest, without its models.
class MapTest : public EnemyBench {
protected:
    explicit MapTest(const char* scene = "QuestMap") {
        const auto loading = engine::World::Get().LoadScene(scene, true);
        engine::World::Get().StepUntil([&] { return loading->IsDone(); });
        root = engine::World::Get().Find<MapRoot>(true);
        std::vector<MapRoot::DrawAreas::value_type> looks;
        for (const char* name : {"one", "two", "stage"}) {
            models.push_back(engine::SceneObject::Make(name));
            models.back()->SetActive(false);
            looks.emplace_back(models.back());
        }
        const std::string scenes[] = {"Env_ouf_1", "Env_ouf_2"};
        root->SetAreas(scenes, owners);
        root->Init(1, bsm, looks);
    }
    std::vector<bool> Shown() const {
        std::vector<bool> shown;
        for (const auto* model : models) shown.push_back(model->IsActive());
        return shown;
    }
    MapRoot* root = nullptr;
    std::vector<engine::SceneObject*> models;
    std::map<std::uint8_t, std::uint32_t> owners;
};

TEST_F(MapTest, EachAreaKnowsItsPlaces) {
    EXPECT_EQ(owners.size(), 2u);
    const MapArea *first = root->GetArea(1), *second = root->GetArea(2);
    ASSERT_TRUE(first && second);
    EXPECT_EQ(root->GetArea(3), nullptr);
    EXPECT_EQ(first->GetRespawnPosition(7), first->GetRespawnPosition(0));
    EXPECT_NE(first->GetRespawnPosition(0), first->Object()->Position());
    EXPECT_EQ(first->GetEnemySpawnPosition(99), first->GetEnemySpawnPosition(1)) << "the first one stands in";
    EXPECT_EQ(first->GetPickingSpawnPosition(99), first->Object()->Position());
    for (const MapArea* area : {first, second})
        for (const auto& point : area->GetAllBossSpawnPoints())
            EXPECT_EQ(area->GetBossSpawnPosition(point->PointId()), point->Position());
    root->GetArea(1)->SetBaseRecovery(250, 30);
    EXPECT_EQ(first->RecoveryWait(), 30);
    // Who leaves by one exit arrives at the other, inside the area.
    const AreaChangePoint* exit = first->GetAreaChangePoint(1);
    ASSERT_TRUE(exit);
    const Vec3 arrival = root->GetArea(exit->ToAreaId())->GetAreaChangePosition(exit->ToPointId());
    EXPECT_LT(engine::Distance(arrival, second->Object()->Position()), 30);
    EXPECT_LT(engine::Distance(arrival, root->GetAreaChangePoint(2, 1)->Object()->Position()), 6);

    Ostravins::OstravinsXorShift one(3), other(3);
    const auto* group = first->GetNearestSpawnPosition({0, 0, 20});
    float farthest = 0;
    for (int i = 0; i < 20; ++i) {
        const Vec3 place = group->GetSpawnPoint(one);
        farthest = std::max(farthest, engine::Distance(place, group->Object()->Position()));
        EXPECT_EQ(place, group->GetSpawnPoint(other));
        EXPECT_LE(engine::Distance(place, group->Object()->Position()), 4.01f);
    }
    EXPECT_GT(farthest, 1.9f) << "they don't stand in a heap";
}

class TurnedMapTest : public MapTest {
protected:
    TurnedMapTest() : MapTest("TurnedQuestMap") {}
};

TEST_F(TurnedMapTest, ItsRoadGoesOnInTheNorth) {
    const auto inIts = [this](std::uint8_t area, const Vec3& place) {
        return place - root->GetArea(area)->Object()->Position();
    };
    const AreaChangePoint* exit = root->GetAreaChangePoint(1, 1);
    EXPECT_EQ(inIts(1, exit->Object()->Position()), Vec3(0, 0, 27));
    const MapArea* next = root->GetArea(exit->ToAreaId());
    EXPECT_EQ(inIts(2, next->GetAreaChangePosition(exit->ToPointId())), Vec3(0, 0, -23)) << "inside, by its own exit";
    EXPECT_GT(inIts(1, root->GetArea(1)->GetRespawnPosition(0)).x, 20) << "it begins in the east";
}

TEST_F(MapTest, OnlyTheAreaOfThePlayerIsSeen) {
    EXPECT_THAT(Shown(), ElementsAre(false, false, false));
    root->SetActiveDrawArea(0);
    EXPECT_THAT(Shown(), ElementsAre(true, false, false));
    engine::AmbientLight::Get().color = engine::Black;  // a world's
    root->ChangeArea(2);
    EXPECT_EQ(engine::AmbientLight::Get().color, engine::White);
    EXPECT_EQ(root->CurrentAreaId(), 2);
    EXPECT_THAT(Shown(), ElementsAre(false, true, false));
    root->SetActiveDrawArea(-1);
    EXPECT_THAT(Shown(), ElementsAre(false, false, true));
    root->ChangeArea(9);
    EXPECT_EQ(root->CurrentAreaId(), 2);
}

TEST_F(MapTest, TheSmallMapKeepsThePlayerInItsMiddle) {
    using Ostravins::ActorType;
    SetSheet<Ostravins::Master::QuestMinimap>(
        Ostravins::TableDefines::QuestMinimapNameCrc32,
        R"([{"Id": 1, "AreaCenterX": [100, 300], "AreaCenterY": [100, 100], "AreaDiamater": 2000}])");
    auto* map = engine::Build<Minimap>(nullptr, engine::Form::Full);
    const auto placeIn = [&](std::uint8_t area, float x, float z) {
        return root->GetArea(area)->Object()->Position() + Vec3(x, 0, z);
    };
    map->Init(false, root, 1, placeIn(1, 0, -20), 1, 0, nullptr);
    while (!map->IsLoadComplete()) Step();
    Player* me = Join(1, placeIn(1, 10, 0));
    Join(2, placeIn(1, 10, 8));
    Enemy *near = Spawn(3, Slime, placeIn(1, -10, 0)), *boss = Spawn(4, KingSlime, placeIn(2, 0, 5));
    near->SetAreaId(1), boss->SetAreaId(2);
    near->SetIsEnableAI(false), boss->SetIsEnableAI(false);
    StepBattle(2);
    map->AddMyPlayer(1, 1);
    map->AddPlayer(2, 3);
    map->AddEnemy(3, false);
    map->AddEnemy(4, true);
    const auto step = [&] {
        map->UpdateActorPositions(bsm, 0.1f, 1);
        map->UpdateActorPositions(bsm, 0.1f, 1);
    };
    step();
    using Root = Minimap::PointerTypeRoot;
    /// From the middle of what is seen; the last mark of that kind.
    const auto at = [&](Root kind, std::size_t fromLast = 0) {
        const auto* marks = engine::Driver::Find("mapTypeRoots" + std::to_string(static_cast<int>(kind)), false);
        const auto* mark = marks->Child(marks->ChildCount() - 1 - fromLast);
        const auto place = mark->AnchoredPosition() + marks->Parent()->AnchoredPosition();
        return std::array{std::lround(place.x), std::lround(place.y)};
    };
    EXPECT_THAT(at(Root::Player), ElementsAre(0, 0));
    EXPECT_THAT(at(Root::Monster), ElementsAre(-20, 0));
    EXPECT_THAT(at(Root::Boss), ElementsAre(90, 5)) << "the other area lies beside this one";
    EXPECT_THAT(at(Root::Other), ElementsAre(-10, -20)) << "the base";
    me->SetPosition(placeIn(1, 0, 0));
    step();
    EXPECT_THAT(at(Root::Monster), ElementsAre(-10, 0));

    const auto count = [&](Root kind) {
        const auto* marks = engine::Driver::Find("mapTypeRoots" + std::to_string(static_cast<int>(kind)), false);
        int seen = 0;
        for (std::size_t i = 0; i < marks->ChildCount(); ++i) seen += marks->Child(i)->IsActiveSelf();
        return seen;
    };
    EXPECT_EQ(count(Root::Boss), 2) << "a wave goes out from it once";
    map->UpdateActorPositions(bsm, 1, 1);
    step();
    Step();
    EXPECT_EQ(count(Root::Boss), 1);
    map->HidePointer(3, ActorType::Enemy);
    EXPECT_EQ(count(Root::Monster), 0);
    map->ShowPointer(3, ActorType::Enemy);
    EXPECT_EQ(count(Root::Monster), 1);
    map->RemoveActor(OstravinsSharedUtil::ConvertActorIdToWithType(3, ActorType::Enemy));
    Step();
    EXPECT_EQ(count(Root::Monster), 0);
}

TEST_F(MapTest, WhatAPlayerBuildsHasHisColour) {
    auto* map = engine::Build<Minimap>(nullptr, engine::Form::Full);
    map->Init(false, root, 0, {0, 0, 0}, 1, 0, nullptr);
    while (!map->IsLoadComplete()) Step();
    map->AddMyPlayer(1, 1);
    map->AddPlayer(4, 3);  // came for one who has left
    map->AddBuilding(9, false, 4);
    using Root = Minimap::PointerTypeRoot;
    /// How dark a mark is where nothing else lies.
    const auto shade = [&](Root kind, std::size_t index) {
        auto* marks = engine::Driver::Find("mapTypeRoots" + std::to_string(static_cast<int>(kind)), false);
        marks->SetAsLastSibling();
        auto* mark = marks->Child(index);
        mark->SetPosition({168, 320, 0});
        mark->SetAsLastSibling();
        Draw();
        return Darkest({-24, 0}, {2, 2});
    };
    const int guest = shade(Root::Player, 0), mine = shade(Root::Player, 2);
    EXPECT_NE(guest, mine);
    EXPECT_EQ(shade(Root::Building, 0), guest);
}

TEST_F(MapTest, WayPointsLeadAroundWhatStandsInTheWay) {
    auto* points = engine::SceneObject::Make("points")->Add<Ostravins::MapPointInfo>();
    Vec3 found;
    EXPECT_FALSE(points->TryGetNearyNodePosition({1, 0, 1}, {0, 0, 20}, found));
    struct Case {
        std::vector<Vec3> nodes;
        Vec3 from, to, found;
    };
    for (const Case& c : {Case{{{0, 0, 0}, {10, 0, 0}, {0, 0, 10}}, {1, 0, 1}, {0, 0, 20}, {0, 0, 0}},
                          {{{50, 0, 0}, {0, 0, 0}, {0, 0, 5}}, {0, 0, 2}, {0, 0, 20}, {0, 0, 5}},
                          {{{0, 0, 0}, {0, 0, 5}, {50, 0, 0}}, {0, 0, 2}, {0, 0, 20}, {0, 0, 5}},
                          {{{3, 0, 3}}, {0, 0, 0}, {9, 0, 9}, {3, 0, 3}}}) {
        points->Nodes = c.nodes;
        EXPECT_TRUE(points->TryGetNearyNodePosition(c.from, c.to, found));
        EXPECT_EQ(found, c.found);
    }
}

TEST_F(MapTest, OfAWorldThePiecesAroundThePlayerAreThere) {
    auto* world = engine::SceneObject::Make("world")->Add<MapWorld>();
    world->Setup(4, 4, 250, 250, 5000, "scenes5000");
    struct Case {
        Vec3 place;
        std::vector<std::int32_t> pieces;
    };
    for (const Case& c : {Case{{0, 0, 0}, {0, 1, 2, 5, 6, 9, 10}},
                          {{-110, 0, 0}, {0, 3, 4, 7, 8}},
                          {{60, 0, -60}, {6, 7, 8, 10, 11, 14, 15}},
                          {{-100, 0, 100}, {0}}}) {
        world->InitLoading(c.place);
        EXPECT_THAT(world->AreasAround(), testing::UnorderedElementsAreArray(c.pieces));
    }
}

TEST_F(MapTest, APlayerUncoversAWorldStepByStep) {
    MappingManager map;
    int news = 0;
    const auto note = engine::Bind(&bsm, [&] { ++news; });
    for (int i = 0; i < 2; ++i) {
        map.UpdateMapping(0, 0, note);
        map.UpdateMapping(-125, -125, note);
    }
    EXPECT_EQ(news, 2);
    std::vector<std::int64_t> words(4);
    map.GetPass(words);
    EXPECT_THAT(words, ElementsAre(0, 0, 0x80, 0x0001000000000000));
    MappingManager again;
    again.SetPass(words);
    EXPECT_TRUE(again.Is(7, 8) && again.Is(0, 15) && !again.Is(8, 8) && !again.Is(-1, 0));

    std::vector<std::uint8_t> walls(32);
    walls[17] = 1;  // (8, 8)
    MappingManager walled;
    walled.SetNotPass(walls);
    walled.UpdateMapping(0, 0, note);
    EXPECT_TRUE(walled.Is(8, 8)) << "a wall shows with the place before it";
    EXPECT_EQ(walled.GetComplete(), 0);
    walled.SetPass(std::vector<std::int64_t>(4, -1));
    EXPECT_EQ(walled.GetComplete(), 100);
}

TEST_F(MapTest, APlaceToGatherShinesUntilItIsEmpty) {
    ShowEffects();
    const auto shine = [&] {
        StepBattle(2);
        return Effects();
    };
    PickingPoint& herbs = *root->GetArea(1)->GetPickingSpawnPoint(1)->PickingPoint();
    herbs.Init(bsm, 1, 1);
    EXPECT_FALSE(herbs.IsActive());
    herbs.Activate({{7, 2}}, false);
    EXPECT_TRUE(herbs.IsActive());
    EXPECT_THAT(shine(), testing::IsEmpty()) << "nobody is there to see it";
    herbs.PlayEffect();
    EXPECT_THAT(shine(), ElementsAre("10004"));
    herbs.StopEffect(true);
    EXPECT_THAT(shine(), testing::IsEmpty());
    herbs.Activate({{7, 2}}, true);
    EXPECT_THAT(shine(), ElementsAre("10004"));
    herbs.PickItem();
    EXPECT_FALSE(herbs.IsActive());
    EXPECT_THAT(shine(), ElementsAre("10004 7")) << "it fades";
}

TEST_F(MapTest, AChestStaysAsItWasLeft) {
    TreasureBox& chest = *root->GetArea(1)->GetTreasureBoxSpawnPoint(1)->TreasureBox();
    const auto seen = [&](bool hasLock) {
        auto& look = *engine::SceneObject::Make("chest")->Add<TreasureBoxObject>();
        look.SetNeedKey(hasLock);
        auto* model = engine::SceneObject::Make("model")->Add<engine::Animator>();
        look.SetupModel(model->Object());
        chest.SetModelObject(&look);
        std::string motion;
        for (const char* name : {"Anm_obj_0010_00", "Anm_obj_0010_01", "Anm_obj_0010_02", "Anm_obj_0011_00",
                                 "Anm_obj_0011_01", "Anm_obj_0011_02"})
            if (model->IsState(name)) motion = name;
        return motion;
    };
    for (const bool hasLock : {false, true}) {
        const std::string name = hasLock ? "Anm_obj_0011_" : "Anm_obj_0010_";
        chest.Init(1, 1, nullptr);
        chest.Activate({}, true, hasLock);
        EXPECT_EQ(seen(hasLock), name + "00");
        chest.OpenTreasureBox();
        EXPECT_EQ(seen(hasLock), name + "02") << "nobody sees it open again";
    }
}

TEST_F(MapTest, TheSpringOfAnAreaIsSeenOnce) {
    ShowEffects();
    const auto seen = [&] {
        StepBattle(2);
        return Effects();
    };
    MapArea& area = *root->GetArea(1);
    area.PlayBasePointEffect();
    area.PlayBasePointEffect();
    EXPECT_THAT(seen(), ElementsAre("95"));
    area.StopBasePointEffect();
    EXPECT_THAT(seen(), testing::Not(testing::Contains("95")));
    area.PlayBasePointEffect();
    EXPECT_THAT(seen(), testing::Contains("95"));
}

TEST_F(MapTest, EachDifficultyOfAWorldHasItsLight) {
    const auto loading = engine::World::Get().LoadScene("WorldGround", true);
    engine::World::Get().StepUntil([&] { return loading->IsDone(); });
    auto* ground = engine::World::Get().Find<MapDifficultyController>(true);
    ASSERT_TRUE(ground);
    const auto infos = ground->Object()->AllInChildren<MapDifficultyInfo>(true);
    ASSERT_GT(infos.size(), 1u);
    for (std::size_t difficulty = 1; difficulty <= infos.size(); ++difficulty) {
        ground->SetUp(static_cast<std::int32_t>(difficulty));
        for (std::size_t i = 0; i < infos.size(); ++i)
            EXPECT_EQ(infos[i]->Object()->IsActiveSelf(), i + 1 == difficulty) << i;
        EXPECT_EQ(engine::AmbientLight::Get().fogEnd, infos[difficulty - 1]->fogEnd);
        EXPECT_EQ(engine::AmbientLight::Get().color, infos[difficulty - 1]->ambientColor);
    }
    ground->SetUp(0);
    EXPECT_EQ(engine::AmbientLight::Get().fogEnd, infos.back()->fogEnd) << "none of them changes nothing";
}

TEST_F(MapTest, WithoutAMapNobodyWaitsForIt) {
    using Ostravins::BattleType;
    auto& map = *engine::SceneObject::Make("map")->Add<MapManager>();
    map.Setup(bsm);
    for (const BattleType type : {BattleType::Quest, BattleType::Raid, BattleType::World}) {
        BattleDataContainer::battleType = type;
        map.LoadDatas(99);
        Step();
        EXPECT_TRUE(map.IsLoadCompleted() && map.IsLoadFailed()) << static_cast<int>(type);
    }
    BattleDataContainer::battleType = BattleType::Quest;
    const Vec3 origin{0, 0, 0};
    Vec3 found;
    EXPECT_EQ(map.GetHomeArea(), nullptr);
    EXPECT_EQ(map.GetNextAreaPosition(1, 1, false), origin);
    EXPECT_EQ(map.GetSpawnPositionFromPoint(SpawnPointType::Boss, 1, 1), origin);
    EXPECT_EQ(map.GetNearestSpawnPosition(1, {3, 0, 3}), origin);
    EXPECT_EQ(map.GetWorldEnemySpawnPosition(1), origin);
    EXPECT_FALSE(map.TryGetNearestWayPoint(1, origin, origin, found));
    EXPECT_EQ(map.GetAreaOwenerId(1), 0u);
    map.ChangeArea(2);
    EXPECT_EQ(map.ActiveAreaId(), 2);
}

}  // namespace
