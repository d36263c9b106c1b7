#include <gmock/gmock.h>

#include "battle/actors/ActorParamContainer.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/Player.h"
#include "battle/scene/AutoFight.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/BattleTreasureManager.h"
#include "battle/world/BattleBuildingManager.h"
#include "battle/world/GimmickManager.h"
#include "battle/world/MapManager.h"
#include "battle/world/MapRoot.h"
#include "engine/Canvas.h"
#include "engine/Input.h"
#include "engine/Media.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "realtime/ActionHistoryManager.h"
#include "tests/support/BattleTest.h"
#include "tests/support/RoomWords.h"
#include "tests/support/Surroundings.h"
#include "tests/support/Transcript.h"
#include "tests/support/Witness.h"

namespace {

using namespace Ostravins;
using engine::Driver;

/// What a player meets on his way through a quest.
class QuestRoadTest : public BattleTest {
protected:
    static MapArea* Area(std::uint8_t id) { return Battle()->MapManager()->GetMapArea(id); }
    static std::string Text(const char* name) { return Driver::Find(name)->Get<engine::Text>()->PlainText(); }
    /// In whatever order they come.
    testing::AssertionResult Read(std::set<std::string> texts, double seconds) {
        const auto all = PlayUntil(
            [&] { return std::erase_if(texts, [](const auto& text) { return Driver::Shows(text); }), texts.empty(); },
            seconds);
        return all ? all : testing::AssertionFailure() << "never read: " << testing::PrintToString(texts);
    }
};

TEST_F(QuestRoadTest, WhatGrowsByTheRoadIsPickedOnce) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    const auto* place = Area(1)->GetPickingSpawnPoint(1)->PickingPoint();
    ASSERT_TRUE(place && place->IsActive());
    const auto things = place->ItemList();
    ASSERT_FALSE(things.empty());
    const auto& bag = Battle()->BattleTreasureManager()->RewardList();
    const engine::Vec3 at = place->Object()->Position();
    const auto visit = [&] {
        Own()->SetPosition(at + engine::Vec3(6, 0, 0));
        StepSeconds(0.5);
        Own()->SetPosition(at);
        StepSeconds(0.5);
    };
    Witness witness(*Own());
    visit();
    EXPECT_EQ(witness.Tell(), "sounds 1600020, 1600030");
    ASSERT_EQ(bag.size(), things.size());
    EXPECT_EQ(bag[0]->ItemId, things[0].itemId);
    EXPECT_EQ(bag[0]->Category, RewardCategory::Material);
    EXPECT_EQ(bag[0]->Amount, things[0].itemNum);
    EXPECT_TRUE(PlayUntil([&] { return Driver::Shows("Material: Slime jelly x1"); }, 3)) << Driver::Describe();
    visit();
    EXPECT_EQ(bag.size(), things.size());
    EXPECT_EQ(bag[0]->Amount, things[0].itemNum);
}

TEST_F(QuestRoadTest, AnExitLeadsToTheNextAreaOnceHisHandsAreFree) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    Own()->IncrInvincibleCount();
    const AreaChangePoint *exit = Area(1)->GetAreaChangePoint(1), *closed = Area(1)->GetAreaChangePoint(2);
    ASSERT_TRUE(exit && closed);
    Own()->SetPosition(closed->Object()->Position());
    EXPECT_FALSE(PlayUntil([] { return Own()->CurState() != ::Player::State::Idle; }, 1)) << "it is closed";
    // Others have been there before him.
    constexpr std::uint32_t barrel = 3;
    const auto& enemies = Battle()->EnemyManager()->GetActiveActors();
    const auto mob = std::ranges::find_if(
        enemies, [&](const auto& enemy) { return enemy->AreaId() == exit->ToAreaId() && !enemy->IsBoss(); });
    ASSERT_NE(mob, enemies.end());
    const std::uint32_t felled = (*mob)->ActorId();
    ASSERT_TRUE(Battle()->GimmickManager()->GetActor(barrel));
    for (const auto& [id, type] : {std::pair(felled, ActorType::Enemy), {barrel, ActorType::Gimmick}}) {
        DestroyActorElementSocketType end;
        end.DestroyActorID = OstravinsSharedUtil::ConvertActorIdToWithType(id, type);
        RoomSays(*Battle(), end);
    }
    Own()->SetPosition(exit->Object()->Position() - engine::Right * 4.0f);
    StepSeconds(0.2);
    Own()->Blow(Own()->Position() - engine::Right, 1, 1, 0, false);
    StepSeconds(1);
    EXPECT_LT(engine::Distance(Own()->Position(), exit->Object()->Position()), 1);
    ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Idle; }, 5));
    StepSeconds(1);
    EXPECT_EQ(Own()->AreaId(), 1) << "who is thrown there stays in his fight";
    Own()->SetPosition(exit->Object()->Position() - engine::Right * 4.0f);
    GiveFriend();
    ASSERT_TRUE(PlayUntil([] { return Driver::Press("First aid"); }, 5));
    ASSERT_TRUE(Driver::Shows("selectPlayerTarget"));
    Own()->SetPosition(exit->Object()->Position());
    ASSERT_TRUE(PlayUntil([&] { return Own()->AreaId() == exit->ToAreaId(); }, 5));
    EXPECT_FALSE(Driver::Shows("selectPlayerTarget")) << "he has gone on meanwhile";
    EXPECT_TRUE(PlayUntil([&] { return !Battle()->EnemyManager()->GetActor(felled); }, 5));
    EXPECT_FALSE(Battle()->GimmickManager()->GetActor(barrel));
    ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Idle; }, 5));
    const MapArea* next = Area(exit->ToAreaId());
    EXPECT_EQ(Battle()->MapManager()->ActiveAreaId(), exit->ToAreaId());
    StepSeconds(1);
    const auto plates = [] { return Driver::Find("activeFloatingObjectRoot")->ChildCount(); };
    for (const std::uint8_t area : {std::uint8_t{1}, exit->ToAreaId()}) {
        constexpr std::uint32_t slime = 100010001;
        const std::size_t before = plates();
        Battle()->EnemyManager()->SpawnEnemy(
            *Battle(), 700u + area, slime, 1, {0, 0, 9}, 0, area, false, true, 1, nullptr, 0, 0, false);
        StepSeconds(0.2);
        EXPECT_EQ(plates() - before, area == 1 ? 0u : 1u) << "only what rises here is named";
    }

    const AreaChangePoint* back = nullptr;
    for (const auto& point : next->GetAreaChangePoints())
        if (point->ToAreaId() == 1) back = point;
    ASSERT_TRUE(back);
    ASSERT_TRUE(Driver::Hold("itemUI/mainSlot", 1.2));
    StepSeconds(0.5);
    ASSERT_TRUE(Driver::Shows("portableRoot"));
    Own()->AttackByInput(Own()->Position() + engine::Forward);
    ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Attack; }, 1));
    Own()->SetPosition(back->Object()->Position());
    StepSeconds(0.1);
    EXPECT_EQ(Own()->CurState(), ::Player::State::Attack);
    EXPECT_TRUE(PlayUntil([] { return Own()->AreaId() == 1; }, 5));
    StepSeconds(0.5);
    EXPECT_FALSE(Driver::Shows("portableRoot"));

    ASSERT_TRUE(PlayUntil([] { return Driver::Press("Watchtower"); }, 5));
    ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::ReadyBuildingIdle; }, 5));
    const engine::Vec2 thumb(160, 300), aside(50, 0);
    engine::Input::FeedTouch(0, thumb, engine::TouchPhase::Began);
    StepSeconds(0.1);
    engine::Input::FeedTouch(0, thumb + aside, engine::TouchPhase::Moved);
    ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::BuildingMove; }, 1));
    Own()->SetPosition(exit->Object()->Position());
    StepSeconds(0.1);
    engine::Input::FeedTouch(0, thumb + aside, engine::TouchPhase::Ended);
    ASSERT_TRUE(PlayUntil([&] { return Own()->AreaId() == exit->ToAreaId(); }, 5));
    ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Idle; }, 5));
    EXPECT_TRUE(Battle()->BattleBuildingManager()->GetActiveActors().empty()) << "what he carried is gone";
    EXPECT_EQ(Weapons(*Own()), 1);

    Own()->Wince(false);
    StepSeconds(0.1);
    Own()->SetPosition(back->Object()->Position());
    StepSeconds(0.1);
    EXPECT_EQ(Own()->CurState(), ::Player::State::Wince);
    EXPECT_TRUE(PlayUntil([] { return Own()->AreaId() == 1; }, 5)) << "a blow holds him up only for a moment";
    ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Idle; }, 5));
    Own()->Wince(false);
    const engine::Vec3 farFromIt = Own()->Position();
    Own()->SetPosition(exit->Object()->Position());
    StepSeconds(0.1);
    Own()->SetPosition(farFromIt);
    EXPECT_FALSE(PlayUntil([] { return Own()->AreaId() != 1; }, 3)) << "one that throws him back from it";
}

TEST_F(QuestRoadTest, LevelsBringWhatTheyPromise) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    Own()->SetPosition({40, 0, 0});
    const auto slashes = [this] {
        Driver::Press("Heavy slash");
        return PlayUntil([] { return Own()->CurState() == ::Player::State::UseSkill; }, 0.5);
    };
    ASSERT_TRUE(slashes());
    ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Idle; }, 5));
    EXPECT_FALSE(slashes()) << "it has to recover";
    const std::int64_t before = Own()->ActorParameter()->MaxHp;
    Own()->ActorParameter()->Hp = 5;
    Witness witness(*Own());
    ActorLevelUpSocketType up;
    up.ActorNr = Battle()->MyActorNr(), up.DeltaLevel = 9, up.BattlePower = 900;
    RoomSays(*Battle(), up);
    StepSeconds(0.5);
    EXPECT_THAT(witness.Tell(), testing::HasSubstr("1600010")) << "a fanfare";
    EXPECT_EQ(Text("BattlePlayerOwnerUI/userLevleText"), "Lv.10");
    EXPECT_GT(Own()->ActorParameter()->MaxHp, before);
    EXPECT_EQ(Text("BattlePlayerOwnerUI/hpBar/hpText"), std::to_string(Own()->ActorParameter()->MaxHp));
    EXPECT_TRUE(slashes()) << "it has recovered at once";
    EXPECT_TRUE(Read(
        {"New skill: Whirl", "New skill: War cry", "New skill: Palisade", "The temple teaches you Strong arm",
         "The temple teaches you Thick skin", "New job: Knight", "Accessory slot 2 is open.\nFill it in “My room”.",
         "Accessory slot 3 is open.\nFill it in “My room”.", "One more place for sub-equipment."},
        30));
}

TEST_F(QuestRoadTest, WhatAnEnemyLeavesIsRead) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    Own()->SetPosition({40, 0, 0});
    const auto win = [&](std::int32_t bonus) {
        ActorGetRewardSocketType won;
        won.ActorNr = Battle()->MyActorNr(), won.FinalAttackerId = Own()->ActorId();
        won.EnemyMasterId = 100010001, won.Exp = 30, won.BonusExp = bonus, won.Gold = 7;
        won.ItemIds = std::vector{20010003u, 11010001u}, won.ItemNums = std::vector<std::uint8_t>{2, 1};
        won.ItemCategories = std::vector{
            static_cast<std::uint8_t>(RewardCategory::Material), static_cast<std::uint8_t>(RewardCategory::Weapon)};
        won.ItemNum = 2;
        RoomSays(*Battle(), won);
    };
    win(5);
    EXPECT_NEAR(Driver::Find("BattlePlayerOwnerUI/expSlider", false)->Get<engine::Slider>()->Value(), 0.3f, 0.01f);
    EXPECT_TRUE(
        Read({"Slime defeated!", "30 EXP (bonus 5)", "7 zell", "Material: Slime jelly x2", "Weapon: Iron sword x1"}, 6))
        << Driver::Describe();
    win(-5);
    EXPECT_TRUE(Read({"30 EXP (loss -5)"}, 8)) << Driver::Describe();
    EXPECT_EQ(Battle()->BattleTreasureManager()->ZellAmount(), 14u);
    auto& treasures = *Battle()->BattleTreasureManager();
    EXPECT_EQ(treasures.RewardList()[0]->Amount, 4u);
    while (treasures.RewardList().size() + 1 < Battle()->BattleDefine().TreasureLimit1)
        treasures.AddTreasure(
            std::array{RewardUtil::RewardData{.Category = RewardCategory::Recipe, .ItemId = 1, .Amount = 1}});
    EXPECT_FALSE(Driver::Shows("treasureLimitMark"));
    win(0);
    StepSeconds(0.5);
    EXPECT_TRUE(Driver::Shows("treasureLimitMark")) << "his bag is full now";
}

TEST_F(QuestRoadTest, WhatEnemiesDropFliesIntoTheBag) {
    ASSERT_TRUE(PlayToBattle());
    const auto& enemies = Battle()->EnemyManager()->GetActiveActors();
    ASSERT_TRUE(PlayUntil([&] { return enemies.size() > 1; }, 20));
    Own()->IncrInvincibleCount();
    const std::array fallen{enemies[0], enemies[1]};  // by one blow
    fallen[1]->SetPosition(fallen[0]->Position());
    Own()->SetPosition(fallen[0]->Position() + engine::Vec3(-1, 0, 0));
    StepSeconds(0.5);
    Witness witness(*Own());
    for (const Enemy* enemy : fallen) {
        ActorGetRewardSocketType won;
        won.ActorNr = Battle()->MyActorNr(), won.FinalAttackerId = Own()->ActorId();
        won.EnemyMasterId = enemy->MasterId(), won.EnemyActorId = enemy->ActorId();
        won.IsRare = enemy == fallen[1];
        won.ItemIds = std::vector{20010003u}, won.ItemNums = std::vector<std::uint8_t>{1}, won.ItemNum = 1;
        won.ItemCategories = std::vector{static_cast<std::uint8_t>(RewardCategory::Material)};
        DestroyActorElementSocketType fall;
        fall.DestroyActorID = OstravinsSharedUtil::ConvertActorIdToWithType(enemy->ActorId(), ActorType::Enemy);
        RoomSays(*Battle(), won, fall);
    }
    StepSeconds(6);
    EXPECT_EQ(witness.Tell(), "shines 10000, 10000, 10001, 10002, 405, 405; sounds 1600030, 1600040, 1600050, 1600070");
}

TEST_F(QuestRoadTest, EachAreaIsAsItWasLeft) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    Own()->IncrInvincibleCount();
    for (const std::uint8_t area : {1, 2}) {  // where by lot there may be none
        PickingPoint& herbs = *Area(area)->GetPickingSpawnPoint(1)->PickingPoint();
        herbs.Init(*Battle(), area, 1);
        herbs.StopEffect(true);
        herbs.Activate({}, area == Own()->AreaId());
    }
    Surroundings world;
    Witness witness(*Own());
    Transcript diary("quest", "worlds");
    const auto write = [&](const char* title) {
        StepSeconds(1);
        auto told = world.Tell();
        if (const std::string deeds = witness.Tell(); !deeds.empty()) told.push_back("he: " + deeds);
        diary.Write(title, told);
    };
    write("It begins");
    Own()->SetPosition(Area(1)->GetTreasureBoxSpawnPoint(1)->Position());
    write("He opens a chest");
    Own()->SetPosition({22, 0, -24});  // far from whatever it would shoot at
    for (const char* button : {"skillSlots1", "tapAction"}) {
        ASSERT_TRUE(PlayUntil([&] { return Driver::Press(button); }, 5));
        StepSeconds(1);
    }
    write("He builds a tower");
    GiveFriend();
    ASSERT_TRUE(Driver::Press("skillSlots2"));
    write("He wonders whom to heal");
    for (const auto& [title, area, way] :
         {std::tuple("He goes on", 2, engine::Vec3(27, 0, 0)),
          {"He comes back", 1, engine::Vec3(73, 0, 0)},
          {"He goes again", 2, engine::Vec3(27, 0, 0)}}) {
        Own()->SetPosition(way);
        ASSERT_TRUE(PlayUntil([&] { return Own()->AreaId() == area && Own()->CurState() == ::Player::State::Idle; }, 5))
            << title;
        write(title);
    }
    Own()->DecrInvincibleCount();
    ASSERT_TRUE(FallUntil([] { return Own()->IsDead(); }));
    witness.Tell();  // how often he was struck
    write("He falls");
    const auto size = [] { return Own()->Object()->GetInChildren<engine::Renderer>()->Object()->WorldScale().x; };
    EXPECT_GT(size(), 0);
    ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Revive; }, 10));
    EXPECT_EQ(size(), 0) << "nobody lies there while he is on his way home";
    ASSERT_TRUE(PlayUntil([] { return !Own()->IsDead(); }, 40));
    write("He gets up");
    Battle()->SetBattleResult(BattleResultType::Win, Boss());
    ASSERT_TRUE(PlayUntil([] { return Battle()->CurState() == BattleSceneManager::State::ClearEffect; }, 15));
    write("He wins");
    EXPECT_EQ(diary.Changes(), "");
    ASSERT_TRUE(PlayUntil([this] { return Driver::Press("tapAction"), IsAt("BattleResult"); }, 20));
    ASSERT_TRUE(PlayUntil([this] { return IsAt("Home") || (AutoFight::LeafOn(), false); }));
    StepSeconds(1);
    EXPECT_EQ(Music(), "3100020") << "the town's";
}

}  // namespace
