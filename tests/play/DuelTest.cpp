#include <algorithm>
#include <cmath>
#include <set>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/actors/ActorParamContainer.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/hud/BattleUI.h"
#include "battle/hud/palette/BattleActionButtonData.h"
#include "battle/players/Player.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/GimmickManager.h"
#include "engine/Clock.h"
#include "localworld/game/Account.h"
#include "localworld/game/GameServer.h"
#include "masterdata/JobRows.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/TableContainer.h"
#include "realtime/ActionHistoryManager.h"
#include "tests/support/BattleTest.h"
#include "tests/support/Chance.h"
#include "tests/support/FightDiary.h"
#include "tests/support/RoomWords.h"
#include "tests/support/Transcript.h"

namespace {

using engine::Driver;

/// One player and one enemy, with nobody else around.
class DuelTest : public BattleTest {
protected:
    /// From here on a fight goes the same way, however long the game took to come to the town and whatever it left to
    /// chance until then.
    testing::AssertionResult PlayToTown() {
        Start();
        auto arrived = PlayTo("Home");
        // After a frame as long as this, all that comes round does so at once, and at a whole second all clocks agree.
        auto& clock = engine::Clock::Get();
        const engine::Time now = clock.RealNow();
        world.Step(engine::Time::Seconds(std::ceil(now.InSeconds()) + 1) - now);
        clock.SetWall(clock.UtcTicks());
        SetChance(1);
        return arrived;
    }
    /// In that job, with that weapon and these skills, before a king slime that keeps still.
    testing::AssertionResult PlayToDuel(std::uint32_t job, std::uint32_t weapon,
                                        const std::vector<std::uint32_t>& skills) {
        if (!Own()) {
            Start();
            if (auto arrived = PlayTo("Home"); !arrived) return arrived;
        }
        const std::int64_t id = AppDelegator::Instance()->ConfigInstance()->ViewerID();
        local.Game().Change([&](localworld::Accounts& accounts, auto&) {
            localworld::Account& player = *accounts.ById(id);
            if (std::ranges::find(player.decks, job, &Ostravins::WebApi::Container::Deck::jID) == player.decks.end())
                player.Begin(job);
        });
        Teach(id, job, skills);
        local.Game().Change([&](localworld::Accounts& accounts, auto&) {
            localworld::Account& player = *accounts.ById(id);
            auto& worn = *std::ranges::find(player.decks, job, &Ostravins::WebApi::Container::Deck::jID);
            worn.slot1 = player.Give(static_cast<std::uint32_t>(Ostravins::RewardCategory::Weapon), weapon, 1);
            worn.slot2 = 0;
        });
        if (auto arrived = PlayToTown(); !arrived) return arrived;
        if (auto begun = PlayToBattle(); !begun) return begun;
        if (auto come = PlayUntil([] { return !Battle()->EnemyManager()->GetActiveActors().empty(); }, 20); !come)
            return come;
        foe = Battle()->EnemyManager()->GetActor(Boss());
        const std::uint8_t area = foe->AreaId();
        Battle()->ActionHistoryManager()->RegistAreaChangeCommand(
            Ostravins::ActorType::Player, Own()->ActorId(), Battle()->GameFrame(), area, 1, false);
        auto gone = PlayUntil([&] { return Own()->AreaId() == area && Own()->CurState() == ::Player::State::Idle; }, 5);
        for (Enemy* enemy : Battle()->EnemyManager()->GetActiveActors()) {
            if (enemy != foe) enemy->SetAreaId(1);
        }
        StepSeconds(1);
        return gone;
    }
    void Face(float distance) {
        Own()->SetPosition(foe->Position() + engine::Vec3(-distance, 0, 0));
        Own()->Object()->LookAt(foe->Position());
        StepSeconds(0.2);
    }
    /// To where nobody sees them.
    static void RemoveThings() {
        for (const auto& thing : Battle()->GimmickManager()->GetActiveActors())
            thing->SetAreaId(Own()->AreaId() == 1 ? 2 : 1);
    }
    static void RemoveEnemies() {
        const auto enemies = Battle()->EnemyManager()->GetActiveActors();
        for (const auto& enemy : enemies) enemy->ForceExecuteDestroy();
    }
    Enemy* foe = nullptr;
};

TEST_F(DuelTest, EachWeaponStrikesInItsWay) {
    constexpr std::uint32_t warrior = 110100, knight = 120100, archer = 210100, mage = 310100, priest = 410100;
    const struct {
        const char* name;
        std::uint32_t job, weapon;
        std::vector<std::uint32_t> skills;
        float distance;
    } fighters[] = {{"Sword", warrior, 11010001, {1001, 1003}, 1.8f}, {"Greatsword", warrior, 12010001, {1002}, 1.8f},
                    {"Spear", knight, 13010001, {4002, 7001}, 1.8f},  {"Axe", warrior, 14010001, {1004}, 1.8f},
                    {"Bow", archer, 15010001, {2001, 2002}, 6},       {"Wand", mage, 16010001, {3001, 3002}, 6},
                    {"Priest's wand", priest, 16010001, {4001}, 6}};
    Transcript fight("weapons", "fights");
    for (const auto& fighter : fighters) {
        ASSERT_TRUE(PlayToDuel(fighter.job, fighter.weapon, fighter.skills)) << fighter.name;
        Face(fighter.distance);
        FightDiary diary(*Battle());
        for (int frame = 0; frame < 90; ++frame) Own()->AttackByInput(foe->Position()), Step();
        StepSeconds(0.5);
        fight.Write(fighter.name + std::string(", as fast as he can"), diary.Tell());
        Own()->IncrInvincibleCount();  // or he is interrupted
        for (std::size_t i = 0; i < fighter.skills.size(); ++i) {
            ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Idle; }, 5));
            Face(fighter.distance);
            diary.Tell();
            EXPECT_TRUE(Driver::Press("skillSlots" + std::to_string(i)));
            StepSeconds(0.2);
            Driver::Press("BattleUISinglePlayerTargetObject");
            StepSeconds(1.8);
            fight.Write(fighter.name + std::string(", skill ") + std::to_string(fighter.skills[i]), diary.Tell());
        }
    }
    EXPECT_EQ(fight.Changes(), "");
}

TEST_F(DuelTest, WhoeverAimsTooFarIsTold) {
    constexpr std::uint32_t warrior = 110100, sword = 11010001;
    ASSERT_TRUE(PlayToDuel(warrior, sword, {1001, 7001}));
    Own()->IncrInvincibleCount();
    const auto says = [&](const char* button, float distance) {
        Face(distance);
        Own()->LockOnTarget(foe);
        EXPECT_TRUE(Driver::Press(button));
        StepSeconds(1);
        const bool isTold = Driver::Shows("Too far away");
        StepSeconds(1);
        return isTold;
    };
    for (const char* near : {"tapAction", "skillSlots0"}) {
        EXPECT_TRUE(says(near, 6)) << near;
        Battle()->BattleUI()->ResetSkillCoolTimeAll();
        EXPECT_FALSE(says(near, 1.8f)) << near;
    }
    EXPECT_FALSE(says("skillSlots1", 6)) << "a wave flies";
    EXPECT_TRUE(says("tapAction", 6)) << "and his sword is as short as before";
}

TEST_F(DuelTest, WhoeverIsAimedAtIsInReach) {
    constexpr std::uint32_t warrior = 110100, archer = 210100, sword = 11010001, bow = 15010001;
    const struct {
        std::uint32_t job, weapon, skill;
        const char* button;
        float distance;
    } blows[] = {{warrior, sword, 1001, "tapAction", 2.4f},
                 {warrior, sword, 1001, "skillSlots0", 2.4f},
                 {archer, bow, 2002, "skillSlots0", 1.5f},
                 {archer, bow, 2002, "skillSlots0", 8}};
    for (const auto& [job, weapon, skill, button, distance] : blows) {
        ASSERT_TRUE(PlayToDuel(job, weapon, {skill}));
        Own()->IncrInvincibleCount();
        StepSeconds(1);
        const auto keep = [&] { foe->SetPosition(Own()->Position() + engine::Right * distance); };
        EXPECT_TRUE(PlayUntil([&] { return keep(), Own()->AutoTargetActorId() == foe->ActorId(); }, 1));
        const std::int64_t before = foe->ActorParameter()->Hp;
        EXPECT_TRUE(Driver::Press(button));
        EXPECT_TRUE(PlayUntil([&] { return keep(), foe->ActorParameter()->Hp < before; }, 2))
            << button << " at " << distance;
    }
}

TEST_F(DuelTest, WhoIsAimedAtIsStruckAndNotWhoIsNearer) {
    constexpr std::uint32_t archer = 210100;
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    Teach(AppDelegator::Instance()->ConfigInstance()->ViewerID(), archer, {2001, 2002});
    Start();
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    RemoveThings();
    std::vector<Enemy*> here;
    for (Enemy* enemy : Battle()->EnemyManager()->GetActiveActors()) {
        enemy->SetIsEnableAI(false);
        if (enemy->AreaId() != Own()->AreaId()) continue;
        if (here.size() < 2) here.push_back(enemy);
        else enemy->SetAreaId(2);
    }
    ASSERT_EQ(here.size(), 2u);
    Transcript fight("aims", "fights");
    FightDiary diary(*Battle());
    for (const bool isAimed : {true, false})
        for (const char* button : {"tapAction", "skillSlots0", "skillSlots1"}) {
            const engine::Vec3 place(40, 0, 0);
            Own()->SetPosition(place);
            here[0]->SetPosition(place + engine::Vec3(3, 0, 0)), here[1]->SetPosition(place + engine::Vec3(0, 0, 7));
            Own()->LockOnTarget(isAimed ? here[1] : nullptr);
            StepSeconds(0.3);
            diary.Tell();
            EXPECT_TRUE(Driver::Press(button));
            StepSeconds(1.7);
            fight.Write(std::string(isAimed ? "Aimed: " : "Not aimed: ") + button, diary.Tell());
            Battle()->BattleUI()->ResetSkillCoolTimeAll();
        }
    EXPECT_EQ(fight.Changes(), "");
}

TEST_F(DuelTest, EachEnemyDoesWhatItCan) {
    constexpr std::uint32_t slime = 100010001, kingSlime = 100010002, motherSlime = 100010003, wolf = 100020001,
                            greyfang = 100020002, goblin = 100030001, vine = 104003000, dailyQuest = 110100;
    Transcript fight("actions", "fights");
    /// One after the other, each before a player who has just come.
    const auto act = [&](const std::set<std::uint32_t>& kinds) {
        StepSeconds(3);
        RemoveThings();
        const engine::Vec3 place = Own()->Position();
        FightDiary diary(*Battle());
        std::uint32_t number = 700;
        for (const auto& action : Battle()->TableContainer()->All<Ostravins::Master::EnemyActionList>()) {
            const std::uint32_t kind = action.TimeLineGroupId;
            if (!kinds.contains(kind)) continue;
            const bool isBoss = kind == kingSlime || kind == greyfang;
            const float reach = action.MeleeRange > 0 ? static_cast<float>(action.MeleeRange) / 1500 : 2;
            RemoveEnemies();
            Own()->SetPosition(place);
            ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Idle; }, 5));
            Enemy* enemy = Battle()->EnemyManager()->SpawnEnemy(
                *Battle(), ++number, kind, 1, place + engine::Forward * reach, 0, Own()->AreaId(), isBoss, true, 1,
                nullptr, 0, 0, false);
            ASSERT_TRUE(enemy) << kind;
            StepSeconds(0.5);
            diary.Tell();
            enemy->SetTargetActor(Own()->ActorId(), Ostravins::ActorType::Player, true);
            enemy->SetActionId(static_cast<std::int32_t>(action.ActionId));
            enemy->SetCurrentMeleeRange(static_cast<std::int32_t>(action.ActionId));
            enemy->SetNextState(Enemy::State::Attack, true);
            StepSeconds(2.5);
            fight.Write(enemy->DevelopName() + ", action " + std::to_string(action.ActionId), diary.Tell());
        }
    };
    ASSERT_TRUE(PlayToTown());
    ASSERT_TRUE(PlayToBattle());
    act({slime, wolf, goblin, kingSlime});
    ASSERT_TRUE(PlayToTown());
    ASSERT_TRUE(PlayToBattle(dailyQuest));
    act({greyfang});
    ASSERT_TRUE(PlayToTown());
    ASSERT_TRUE(PlayToWorld(2));
    act({motherSlime, vine});
    EXPECT_EQ(fight.Changes(), "");
}

TEST_F(DuelTest, EachAilmentAndEachItem) {
    using enum OstravinsSharedUtil::StatusUpdateType;
    constexpr std::uint32_t slime = 100010001;
    const engine::Vec3 place(40, 0, 0);
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    RemoveThings();
    Enemy* mob = nullptr;
    for (Enemy* enemy : Battle()->EnemyManager()->GetActiveActors())
        if (!mob && enemy->MasterId() == slime && enemy->AreaId() == Own()->AreaId()) mob = enemy;
        else enemy->SetAreaId(2);
    ASSERT_TRUE(mob);
    Transcript fight("ailments_and_items", "fights");
    FightDiary diary(*Battle());
    const auto meet = [&](float distance) {
        Own()->SetPosition(place);
        mob->SetPosition(place - engine::Vec3(distance, 0, 0));
        StepSeconds(0.5);
        diary.Tell();
    };
    const auto say = [](std::uint32_t ailment, const ActorBase& whom, OstravinsSharedUtil::StatusUpdateType type) {
        Ostravins::ActorStAilmentUpdateElementSocketType told;
        told.StAilmentMasterId = ailment, told.UpdateType = type, told.Value = 20;
        told.TargetActorId = OstravinsSharedUtil::ConvertActorIdToWithType(whom.ActorId(), whom.ActorType());
        RoomSays(*Battle(), told);
    };
    std::uint32_t ailment = 0;
    for (const std::string name : {"Poison", "Paralysis", "Blindness", "A curse", "Silence", "A seal", "A faint"}) {
        ++ailment;
        meet(20);
        say(ailment, *Own(), Rise);
        for (const char* button : {"tapAction", "skillSlots0", "itemUI/mainSlot"}) {
            StepSeconds(1);
            Driver::Press(button);
        }
        StepSeconds(1);
        say(ailment, *Own(), Finish);
        StepSeconds(0.5);
        fight.Write(name + " upon him", diary.Tell());
        meet(2);
        say(ailment, *mob, Rise);
        StepSeconds(4);
        say(ailment, *mob, Finish);
        StepSeconds(0.5);
        fight.Write(name + " upon a slime", diary.Tell());
        Battle()->BattleUI()->ResetSkillCoolTimeAll();
    }
    for (const auto& row : Battle()->TableContainer()->All<Ostravins::Master::BattleItemMasterData>()) {
        BattleActionButtonData item;
        item.Id = row.BattleItemId;
        meet(2);
        Own()->ActorParameter()->Hp = 100;
        say(1, *Own(), Rise);
        Battle()->DeclareUseItem(item);
        StepSeconds(2);
        say(1, *Own(), Finish);
        fight.Write("Item " + std::to_string(row.BattleItemId), diary.Tell());
    }
    EXPECT_EQ(fight.Changes(), "");
}

}  // namespace
