#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/ActorParameter.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/BattleBuildingManager.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "realtime/BattleFlowMessages.h"
#include "realtime/HitMessages.h"
#include "realtime/SocialMessages.h"
#include "realtime/SpawnMessages.h"
#include "realtime/WorldSyncMessages.h"
#include "tests/support/BattleTest.h"
#include "tests/support/RoomWords.h"

namespace {

using namespace Ostravins;
using engine::Driver;

/// Who and what comes into a battle while it runs.
class ArrivalsTest : public BattleTest {
protected:
    static constexpr std::uint32_t slime = 100010001, watchtower = 6001;
    static SpawnEnemyElementSocketType Spawn(std::uint32_t id, engine::Vec3 place) {
        SpawnEnemyElementSocketType spawn;
        spawn.SpawnActorId = OstravinsSharedUtil::ConvertActorIdToWithType(id, ActorType::Enemy);
        spawn.SpawnActorMasterId = slime, spawn.SpawnActorLevel = 3, spawn.SpawnHp = 80;
        spawn.AreaId = Own()->AreaId(), spawn.PointId = 1;
        spawn.SpawnPosition = ShortVector2::FromPosition(place);
        return spawn;
    }
    static Enemy* Find(std::uint32_t id) { return Battle()->EnemyManager()->GetActor(id); }
};

TEST_F(ArrivalsTest, EnemiesComeWhereTheyAreSentOrWithWhoeverCallsThem) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    Own()->IncrInvincibleCount();
    const engine::Vec3 place = Own()->Position() + engine::Vec3(12, 0, 12);
    auto called = Spawn(901, {0, 0, 0});
    called.TriggerId = 900;
    RoomSays(*Battle(), Spawn(900, place), called);
    ASSERT_TRUE(PlayUntil([] { return Find(900) != nullptr; }, 3));
    Enemy& caller = *Find(900);
    EXPECT_LT(engine::Distance(caller.Position(), place), 2);
    EXPECT_EQ(caller.ActorParameter()->Hp, 80);
    EXPECT_EQ(caller.Level(), 3u);
    StepSeconds(1);
    EXPECT_EQ(Find(901), nullptr) << "it waits for its call";
    Battle()->SpawnEnemy(caller, 0, 0);
    ASSERT_TRUE(PlayUntil([] { return Find(901) != nullptr; }, 3));
    EXPECT_LT(engine::Distance(Find(901)->Position(), caller.Position()), 5);
    const std::size_t all = Battle()->EnemyManager()->GetActiveActors().size();
    RoomSays(*Battle(), Spawn(900, place), called);  // as to whoever comes back from a broken line
    StepSeconds(1);
    Battle()->SpawnEnemy(caller, 0, 0);
    StepSeconds(1);
    EXPECT_EQ(Battle()->EnemyManager()->GetActiveActors().size(), all) << "nobody is there twice";
    NoticeEventSocketType notice;
    notice.Params = std::vector{100010002}, notice.ParamNum = 1;
    RoomSays(*Battle(), notice);
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("King slime appears!"); }, 3));
}

TEST_F(ArrivalsTest, ABuildingThatStoodBeforeThePlayerCameIsThere) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    SyncBuildingElementSocketType told;
    told.OwnerActorId = Own()->ActorId(), told.SkillId = watchtower, told.SkillLevel = 1;
    told.SpawnStartId = OstravinsSharedUtil::ConvertActorIdToWithUserActorId(7, Own()->ActorId());
    told.SpawnFrame = Battle()->ClientRoomFrame(), told.TargetPosition = Own()->Position() + engine::Vec3(0, 0, 4);
    ActorGiveDamageElementSocketType suffered;
    suffered.DefenseActorID = OstravinsSharedUtil::ConvertActorIdToWithType(told.SpawnStartId, ActorType::Building);
    suffered.RemainHp = 40;
    RoomSays(*Battle(), told, suffered);
    const auto& buildings = Battle()->BattleBuildingManager()->GetActiveActors();
    ASSERT_TRUE(PlayUntil([&] { return !buildings.empty() && buildings.front()->IsEnableAI(); }, 5));
    EXPECT_NEAR(static_cast<double>(buildings.front()->ActorParameter()->Hp), 40, 2);
    EXPECT_LT(engine::Distance(buildings.front()->Position(), told.TargetPosition), 0.5f);
    EXPECT_EQ(buildings.front()->OwenerActorId(), Own()->ActorId());
    RoomSays(*Battle(), told);
    StepSeconds(0.2);
    EXPECT_EQ(buildings.size(), 1u) << "it was told twice";

    constexpr std::uint32_t other = 21;  // of whom the game server has yet to tell
    EntersRoom(other);
    told.OwnerActorId = other;
    for (const std::uint32_t number : {1, 2}) {
        told.SpawnStartId = OstravinsSharedUtil::ConvertActorIdToWithUserActorId(number, other);
        told.SpawnFrame = Battle()->ClientRoomFrame();
        suffered.DefenseActorID = OstravinsSharedUtil::ConvertActorIdToWithType(told.SpawnStartId, ActorType::Building);
        RoomSays(*Battle(), told, suffered);
    }
    StepSeconds(0.5);
    DestroyActorElementSocketType end;
    end.DestroyActorID = suffered.DefenseActorID;
    RoomSays(*Battle(), end);
    EXPECT_EQ(buildings.size(), 1u);
    WorldSyncPlayerSocketType shown;
    shown.ActorId = other, shown.CurrentHp = 500, shown.JobLevel = 3, shown.AreaId = 1;
    shown.JobId = Own()->ParamContainer()->BaseId();
    Battle()->PlayerManager()->AddQuestUserData(other, 1);
    Battle()->PlayerManager()->CreateSyncActorPlayer(shown);
    StepSeconds(1.5);
    ASSERT_EQ(buildings.size(), 2u) << "one of his has fallen before he was here";
    EXPECT_EQ(buildings.back()->OwenerActorId(), other);
    EXPECT_NEAR(static_cast<double>(buildings.back()->ActorParameter()->Hp), 40, 5);

    told.OwnerActorId = 22;  // who has left
    told.SpawnStartId = OstravinsSharedUtil::ConvertActorIdToWithUserActorId(1, told.OwnerActorId);
    told.SpawnFrame = Battle()->ClientRoomFrame();
    suffered.DefenseActorID = OstravinsSharedUtil::ConvertActorIdToWithType(told.SpawnStartId, ActorType::Building);
    RoomSays(*Battle(), told, suffered);
    StepSeconds(0.5);
    ASSERT_EQ(buildings.size(), 3u);
    const BattleBuilding& left = *buildings.back();
    EXPECT_LT(engine::Distance(left.Position(), told.TargetPosition), 0.5f);
    EXPECT_NEAR(static_cast<double>(left.ActorParameter()->Hp), 40, 2);
    EXPECT_EQ(std::pair(left.OwenerActorId(), left.AreaId()), std::pair(told.OwnerActorId, Own()->AreaId()));
}

TEST_F(ArrivalsTest, ABuildingThatIsLiftedCanBePutAway) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    const auto label = [] { return TextsOf("skillSlots1/label"); };
    for (const bool isStruck : {false, true}) {
        SCOPED_TRACE(isStruck);
        ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Idle; }, 5));
        ASSERT_TRUE(Driver::Press("skillSlots1"));
        if (isStruck) {
            Own()->Wince(false);  // before the room has heard of it
        } else {
            EXPECT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::ReadyBuildingIdle; }, 5));
            EXPECT_EQ(label(), "Cancel");
            ASSERT_TRUE(PlayUntil([] { return Driver::Press("skillSlots1"); }, 3));
        }
        EXPECT_TRUE(PlayUntil([&] { return label() == "Watchtower"; }, 3)) << label();
        StepSeconds(1);
        EXPECT_EQ(Own()->CurState(), ::Player::State::Idle);
        EXPECT_FALSE(Own()->HaveReadyBuilding());
        EXPECT_TRUE(Battle()->BattleBuildingManager()->GetActiveActors().empty());
    }
}

}  // namespace
