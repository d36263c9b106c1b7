#include <gmock/gmock.h>

#include "battle/world/MapWorld.h"
#include "battle/world/MappingManager.h"
#include "engine/World.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "tests/support/EnemyBench.h"

using engine::Vec3;
using testing::ElementsAre;

namespace {

/// The map of a quest, without its models.
class MapTest : public EnemyBench {
protected:
    MapTest() {
        const auto loading = engine::World::Get().LoadScene("QuestMap", true);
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
    // Who leaves by one exit arrives at the other, inside the area.
    const AreaChangePoint* exit = first->GetAreaChangePoint(1);
    ASSERT_TRUE(exit);
    const Vec3 arrival = root->GetArea(exit->ToAreaId())->GetAreaChangePosition(exit->ToPointId());
    EXPECT_LT(engine::Distance(arrival, second->Object()->Position()), 30);
    EXPECT_LT(engine::Distance(arrival, root->GetAreaChangePoint(2, 1)->Object()->Position()), 6);

    Ostravins::OstravinsXorShift one(3), other(3);
    const auto* group = first->GetNearestSpawnPosition({0, 0, 20});
    for (int i = 0; i < 20; ++i) {
        const Vec3 place = group->GetSpawnPoint(one);
        EXPECT_EQ(place, group->GetSpawnPoint(other));
        EXPECT_LE(engine::Distance(place, group->Object()->Position()), 4.01f);
    }
}

TEST_F(MapTest, OnlyTheAreaOfThePlayerIsSeen) {
    EXPECT_THAT(Shown(), ElementsAre(false, false, false));
    root->SetActiveDrawArea(0);
    EXPECT_THAT(Shown(), ElementsAre(true, false, false));
    root->ChangeArea(2);
    EXPECT_EQ(root->CurrentAreaId(), 2);
    EXPECT_THAT(Shown(), ElementsAre(false, true, false));
    root->SetActiveDrawArea(-1);
    EXPECT_THAT(Shown(), ElementsAre(false, false, true));
    root->ChangeArea(9);
    EXPECT_EQ(root->CurrentAreaId(), 2);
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

}  // namespace
