#include "battle/actors/StAilmentController.h"

#include <gtest/gtest.h>

#include "battle/actors/ActorParameter.h"
#include "gameplay_common/OstravinsXorShift.h"
#include "localworld/data/SheetWriter.h"
#include "masterdata/Accessor.h"
#include "masterdata/BattleRows.h"
#include "masterdata/MasterEnumerations.h"

using namespace Ostravins;
using Type = Master::StAilmentType;

namespace {

Master::StAilmentMasterData Row(std::uint8_t type, std::int32_t value = 0) {
    Master::StAilmentMasterData row;
    row.StAilmentId = 100u + type;
    row.Type = type;
    row.Time = 10;
    row.Interval = 2;
    row.Value = value;
    return row;
}

}  // namespace

TEST(StAilments, LastAsLongAsTheActorLetsThem) {
    StAilmentController ailments;
    ActorParameter actor;
    actor.CurseTimeCoefficient = 150;
    ailments.Apply(Row(Type::Curse), actor, RoomFrame{1000}, 100, 7, 0);
    EXPECT_EQ(ailments.Curse().EndFrame, RoomFrame{5500});
    EXPECT_EQ(ailments.Curse().OwnerActorId, 7u);
    EXPECT_TRUE(ailments.IsActive());
    EXPECT_FALSE(ailments.IsActive(Type::Poison));
    ailments.Clear(Type::Curse);
    EXPECT_FALSE(ailments.IsActive());
    ailments.Apply(Row(Type::Faint), actor, RoomFrame{1000}, 100, 7, 0);
    EXPECT_TRUE(ailments.IsActive(Type::Faint));
    ailments.Clear(Type::Faint);
    EXPECT_EQ(ailments.GetStAilmentData(0), nullptr);
    EXPECT_EQ(ailments.GetStAilmentData(8), nullptr);
    ailments.Apply(Row(9), actor, RoomFrame{0}, 100, 0, 0);
    EXPECT_FALSE(ailments.IsActive());
}

TEST(StAilments, PoisonNeverTakesTheLastHp) {
    StAilmentController ailments;
    ActorParameter actor;
    actor.MaxHp = 100;
    ailments.Apply(Row(Type::Poison), actor, RoomFrame{0}, 100, 0, 30);
    struct Case {
        std::int64_t hp;
        int frame;
        std::int64_t left;
        int damage;
    };
    const Case cases[] = {{100, 599, 100, 0}, {100, 600, 70, 30}, {20, 2700, 1, 19},  // one tick, though two are due
                          {50, 2701, 20, 30}, {50, 2702, 20, 30}, {1, 3000, 1, 0},   {0, 9000, 0, 0}};
    for (const Case& test : cases) {
        actor.Hp = test.hp;
        ailments.UpdateLogic(RoomFrame{test.frame}, actor);
        EXPECT_EQ(actor.Hp, test.left) << test.frame;
        EXPECT_EQ(ailments.Poison().Damage, test.damage) << test.frame;
    }
}

TEST(StAilments, TheBlindMissByChance) {
    ActorParameter actor;
    OstravinsXorShift random(1);
    for (const int chance : {0, 100}) {
        StAilmentBlindData blind;
        blind.SetData(RoomFrame{0}, 100, actor, Row(Type::Drakness, chance), 0);
        for (int i = 0; i < 200; ++i) EXPECT_EQ(blind.IsMiss(random), chance == 100);
    }
    EXPECT_EQ(random.GetRecordCount(), 400 % 256);
}

TEST(StAilments, AreSeenByWhoComesLater) {
    ActorParameter actor;
    StAilmentController ailments;
    ailments.Apply(Row(Type::Poison), actor, RoomFrame{50}, 100, 0, 30);
    ailments.Apply(Row(Type::Seal), actor, RoomFrame{60}, 100, 0, 0);
    std::array<std::uint32_t, 6> ids, times;
    ailments.SetSyncInfos(ids, times);
    EXPECT_EQ(ids, (std::array<std::uint32_t, 6>{101, 0, 0, 0, 0, 106}));
    EXPECT_EQ(times[5], 60u);

    const Quon::BinarySheet::Accessor<Master::StAilmentMasterData> accessor(
        localworld::MakeSheet(Master::StAilmentMasterData::Table(), "", R"([{"StAilmentId": 101, "Type": 1}])"));
    StAilmentController other;
    other.ApplyFromServerSyncCommand(accessor, actor, ids, RoomFrame{70}, 12);
    EXPECT_TRUE(other.IsActive(Type::Poison));
    EXPECT_EQ(other.Poison().Value, 12);
    EXPECT_FALSE(other.IsActive(Type::Seal));  // no such row here
    other.GetStAilmentData(Type::Faint)->Activate();
    other.ApplyFromServerSyncCommand(accessor, actor, {}, RoomFrame{80}, 0);
    EXPECT_FALSE(other.IsActive(Type::Poison)) << "it has ended meanwhile";
    EXPECT_TRUE(other.IsActive(Type::Faint)) << "no room tells of that";
}
