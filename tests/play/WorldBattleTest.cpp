#include <fmt/format.h>
#include <gmock/gmock.h>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/hud/BattleUI.h"
#include "battle/hud/palette/BattleActionButtonData.h"
#include "battle/players/LevelUpParam.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerManager.h"
#include "battle/players/RoomMembers.h"
#include "battle/scene/AutoFight.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/BattleTreasureManager.h"
#include "battle/world/GateOstravinManager.h"
#include "battle/world/HitEvent.h"
#include "battle/world/MapArea.h"
#include "battle/world/MapManager.h"
#include "battle/world/MapWorld.h"
#include "battle/world/TreasureBoxObject.h"
#include "engine/Animation.h"
#include "engine/Camera.h"
#include "engine/Media.h"
#include "engine/Shown.h"
#include "engine/Strings.h"
#include "engine/World.h"
#include "localworld/game/GameServer.h"
#include "localworld/relay/RelayServer.h"
#include "realtime/ActionHistoryManager.h"
#include "realtime/SpawnMessages.h"
#include "tests/support/BattleTest.h"
#include "tests/support/RoomTalk.h"
#include "tests/support/RoomWords.h"
#include "tests/support/Surroundings.h"
#include "webapi/ClientDatabase.h"
#include "tests/support/FightDiary.h"
#include "tests/support/Transcript.h"
#include "tests/support/Witness.h"

namespace {

/// The open world, in which one player walks.
class WorldBattleTest : public BattleTest {
protected:
    static constexpr std::uint32_t world = 2;
    static const MapWorld* Map() { return Battle()->MapManager()->GetMapRoot()->GetWorld(); }
    /// The pieces of its ground on which something can be seen.
    static std::set<std::int32_t> Seen() {
        std::set<std::int32_t> seen;
        for (const engine::SceneObject* root : engine::World::Get().AllRoots())
            for (std::int32_t piece = 0; piece < 16; ++piece)
                if (root->IsActive() && root->GetScene() && !root->Get<engine::Light>() &&
                    root->GetScene()->Name() == "Env_ouf_" + std::to_string(5100201 + piece))
                    seen.insert(piece);
        return seen;
    }
    static std::size_t Enemies() { return Battle()->EnemyManager()->GetActiveActors().size(); }
    static const TreasureBox* Chest(std::uint8_t point) {
        return Battle()->MapManager()->GetHomeArea()->GetTreasureBoxSpawnPoint(point)->TreasureBox();
    }
    /// As its model stands there, whatever the game knows of it.
    static bool LooksOpen(std::uint8_t point) {
        for (const auto* seen : Battle()->MapManager()->Object()->AllInChildren<TreasureBoxObject>()) {
            const auto* animator = seen->Object()->GetInChildren<engine::Animator>(true);
            if (seen->Position() != Chest(point)->Object()->Position() || !animator) continue;
            const std::string name = seen->IsNeedKey() ? "Anm_obj_0011_" : "Anm_obj_0010_";
            return animator->IsState(name + "01") || animator->IsState(name + "02");
        }
        return false;
    }
    /// Of this kind, as this device has it.
    static std::uint32_t Bagged(std::uint32_t item) {
        engine::List<Ostravins::WebApi::Container::Item> items;
        Ostravins::Database::ClientDatabase::MyAccount()->GetItems(items);
        for (const auto& owned : items)
            if (owned.iID == item) return owned.num;
        return 0;
    }
    /// As the game server has it, in the store and in the pouch, which is filled on the way home.
    std::uint32_t Owned(std::uint32_t item) {
        std::uint32_t count = 0;
        local.Game().Change([&](localworld::Accounts& accounts, auto&) {
            const auto& player = *accounts.ById(AppDelegator::Instance()->ConfigInstance()->ViewerID());
            count = player.Count(item);
            for (const auto& packed : player.portables)
                if (packed.iID == item) count += packed.num;
        });
        return count;
    }
};

TEST_F(WorldBattleTest, AWalkBringsSegmentsAndTheirEnemies) {
    ASSERT_TRUE(PlayToWorld(world));
    ASSERT_TRUE(PlayUntil([] { return Enemies() > 0; }, 20)) << "the nearest ones show";
    Own()->IncrInvincibleCount();
    Surroundings surroundings;
    Witness witness(*Own());
    Transcript diary("walk", "worlds");
    const auto write = [&](const std::string& title) {
        auto told = surroundings.Tell();
        if (const std::string deeds = witness.Tell(); !deeds.empty()) told.push_back("he: " + deeds);
        diary.Write(title, told);
    };
    write("He enters");
    for (const engine::Vec3 place : {engine::Vec3(0, 0, -40), {30, 0, 30}, {80, 0, 30}, {-100, 0, 100}, {0, 0, -100}}) {
        Own()->SetPosition(place);
        StepSeconds(3);
        const std::set<std::int32_t> around(Map()->AreasAround().begin(), Map()->AreasAround().end());
        EXPECT_TRUE(PlayUntil([&] { return Seen() == around; }, 5)) << testing::PrintToString(Seen());
        write(fmt::format("He goes to ({}, {})", place.x, place.z));
    }
    EXPECT_EQ(diary.Changes(), "");
}

/// The program that counts it may be ended at any moment.
TEST_F(WorldBattleTest, WhatAVisitHasBroughtSoFarIsKept) {
    ASSERT_TRUE(PlayToWorld(world));
    Own()->IncrInvincibleCount();
    ASSERT_TRUE(PlayUntil([] { return Enemies() > 0; }, 20));
    const std::uint32_t enemy = Boss();
    ASSERT_TRUE(PlayUntil([&] { return !Strike(enemy); }));
    StepSeconds(31);
    local.Game().Change([](auto&, localworld::Town& town) {
        ASSERT_EQ(town.reports.size(), 1u);
        EXPECT_EQ(town.reports.begin()->second.beaten.size(), 1u);
    });
}

TEST_F(WorldBattleTest, APlayerChoosesHowHeIsFoundUntilHisPartyIsFull) {
    using engine::Driver;
    ASSERT_TRUE(PlayToWorld(world));
    StepSeconds(3);
    Own()->IncrInvincibleCount();
    const auto press = [this](const char* button) {
        StepSeconds(0.5);
        return PlayUntil([button] { return Driver::Press(button); }, 5) << "\nnobody could press " << button;
    };
    RoomTalk talk(local.Relay());
    const auto isTold = [&] {
        StepSeconds(1);
        return std::ranges::any_of(talk.Tell(), [](const auto& line) { return line.find("PlayStyle") != line.npos; });
    };
    for (const char* button : {"partyButton", "soloToggles2", "PartyMenu/bgRect/closeBtn"}) ASSERT_TRUE(press(button));
    EXPECT_TRUE(isTold());
    for (const char* button : {"partyButton", "PartyMenu/bgRect/closeBtn"}) ASSERT_TRUE(press(button));
    EXPECT_FALSE(isTold()) << "they know already";
    auto* me = Battle()->PlayerManager()->MyUserInfo();
    EXPECT_EQ(static_cast<int>(me->PlayStyle), 2);
    for (const int members : {2, Battle()->BattleDefine().WorldPartyMemberMax + 0}) {
        std::vector<std::uint32_t> party{me->ActorId, 91, 92, 93};
        party.resize(static_cast<std::size_t>(members));
        BattleDataContainer::SetParty(5, party);
        ASSERT_TRUE(press("partyButton"));
        StepSeconds(0.5);
        EXPECT_EQ(Driver::Shows("The party is full."), members > 2);
        ASSERT_TRUE(press("PartyMenu/bgRect/closeBtn"));
    }
}

TEST_F(WorldBattleTest, ACampaignBringsItsOwnEnemies) {
    constexpr std::uint32_t parader = 100010003, levelOfParade = 7;
    ASSERT_TRUE(PlayToWorld(world));
    Own()->SetPosition({30, 0, -60});  // near them, and far from the guard
    EXPECT_TRUE(PlayUntil([] { return engine::Driver::Shows("Warning:"); }, 30)) << "they are announced";
    EXPECT_TRUE(PlayUntil(
        [] {
            return std::ranges::any_of(Battle()->EnemyManager()->GetActiveActors(), [](const auto& enemy) {
                return enemy->MasterId() == parader && enemy->Level() >= levelOfParade;
            });
        },
        30));
}

TEST_F(WorldBattleTest, AMotherSlimeBurstsIntoSmallOnes) {
    constexpr std::uint32_t mother = 100010003, small = 100010001;
    ASSERT_TRUE(PlayToWorld(world));
    Own()->SetPosition({30, 0, -60});
    Own()->IncrInvincibleCount();
    const Enemy* found = nullptr;
    ASSERT_TRUE(PlayUntil(
        [&] {
            for (const Enemy* enemy : Battle()->EnemyManager()->GetActiveActors())
                if (enemy->MasterId() == mother) found = enemy;
            return found;
        },
        30));
    const std::uint32_t id = found->ActorId();
    Transcript fight("mother_slime", "fights");
    FightDiary diary(*Battle());
    engine::Vec3 place{};
    ASSERT_TRUE(PlayUntil([&] { return place = found->Position(), !Strike(id); }, 60));
    fight.Write("A mother slime is struck", diary.Tell());
    EXPECT_TRUE(PlayUntil(
        [&] {
            return std::ranges::any_of(Battle()->EnemyManager()->GetActiveActors(), [&](const auto& enemy) {
                return enemy->MasterId() == small && engine::Length(enemy->Position() - place) < 4;
            });
        },
        5));
    StepSeconds(2);
    fight.Write("It bursts", diary.Tell());

    // A vine lurks until somebody comes near.
    constexpr std::uint32_t vine = 104003000;
    const auto& enemies = Battle()->EnemyManager()->GetActiveActors();
    const auto find = [&] { return std::ranges::find(enemies, vine, [](const auto& one) { return one->MasterId(); }); };
    for (const engine::Vec3 away :
         {engine::Vec3(0, 0, -40), engine::Vec3(30, 0, 30), engine::Vec3(80, 0, 30), engine::Vec3(60, 0, -30)}) {
        if (find() != enemies.end()) break;
        Own()->SetPosition(away);
        StepSeconds(2);
    }
    ASSERT_NE(find(), enemies.end());
    Own()->DecrInvincibleCount();
    Own()->SetPosition((*find())->Position() + engine::Vec3(2, 0, 0));
    diary.Tell();
    StepSeconds(8);
    fight.Write("A vine lurks", diary.Tell());
    EXPECT_EQ(fight.Changes(), "");
}

TEST_F(WorldBattleTest, TheBroodOfAMotherThatDiedOutOfSightIsThere) {
    constexpr std::uint32_t mother = 100010003, small = 100010001, fatal = 0xFFFFFFFF;
    ASSERT_TRUE(PlayToWorld(world));
    Own()->SetPosition({30, 0, -60});
    Own()->IncrInvincibleCount();
    const auto find = [](auto holds) {
        const auto& enemies = Battle()->EnemyManager()->GetActiveActors();
        const auto found = std::ranges::find_if(enemies, [&](const Enemy* enemy) { return holds(*enemy); });
        return found == enemies.end() ? nullptr : found->Get();
    };
    const Enemy* found = nullptr;
    ASSERT_TRUE(PlayUntil([&] { return found = find([](auto& one) { return one.MasterId() == mother; }); }, 30));
    const engine::Vec3 place = found->Position();
    HitEventManager_HitEvent blow;
    blow.OffenseActorId = Own()->ActorId(), blow.DefenseActorId = found->ActorId();
    blow.DefenseActorType = Ostravins::ActorType::Enemy, blow.AttackId = fatal, blow.Level = 1;
    Own()->SetPosition({-110, 0, 110});
    ASSERT_TRUE(PlayUntil([&] { return !Battle()->EnemyManager()->GetActor(blow.DefenseActorId); }, 10));
    // As if somebody else felled her.
    Battle()->ActionHistoryManager()->RegistHitCommand(Battle()->GameFrame(), Battle()->GameTime(), blow, 0);
    StepSeconds(3);
    Own()->SetPosition(place);
    EXPECT_TRUE(PlayUntil(
        [&] {
            return find([&](auto& one) {
                return one.MasterId() == small && one.ActorId() > blow.DefenseActorId &&
                       engine::Distance(one.Position(), place) < 8;
            });
        },
        25));
}

TEST_F(WorldBattleTest, AMobComesAfterWhomABlowHasThrownAway) {
    ASSERT_TRUE(PlayToWorld(world));
    ASSERT_TRUE(PlayUntil([] { return Enemies() > 0; }, 20));
    const Enemy* enemy = Battle()->EnemyManager()->GetActiveActors().front();
    const auto isNear = [&] { return engine::Distance(Own()->Position(), enemy->Position()) < 3; };
    for (const float away : {7.0f, 11.0f}) {
        Own()->SetPosition(enemy->Position() + engine::Vec3(1.5f, 0, 0));
        ASSERT_TRUE(PlayUntil([&] { return enemy->CurrentMainState() == Enemy::State::Attack; }, 20));
        Own()->SetPosition(enemy->Position() + engine::Vec3(away, 0, 0));
        EXPECT_TRUE(PlayUntil(isNear, 15)) << away;
    }
}

TEST_F(WorldBattleTest, APotionIsKeptWhileNothingHurts) {
    BattleActionButtonData potion;
    potion.Id = 10010001;
    ASSERT_TRUE(PlayToWorld(world));
    Own()->IncrInvincibleCount();
    auto& numbers = *Own()->ActorParameter();
    const auto isDrunk = [] { return Own()->CurState() == Player::State::UseItem; };
    numbers.Hp = numbers.MaxHp;
    Battle()->DeclareUseItem(potion);
    EXPECT_FALSE(PlayUntil(isDrunk, 1));
    numbers.Hp = numbers.MaxHp - 1;
    Battle()->DeclareUseItem(potion);
    EXPECT_TRUE(PlayUntil(isDrunk, 1));

    // Whom a new player is to fight comes when he is told of it.
    constexpr std::uint32_t slime = 100010001, number = 901;
    const engine::Vec3 place = Own()->Position() + engine::Vec3(6, 0, 0);
    Ostravins::ResSpawnTutorialEnemySocketType told;
    told.ActorNr = Battle()->MyActorNr(), told.EnemyNum = 1;
    told.EnemyIds = std::vector{number}, told.EnemyMasterIds = std::vector{slime};
    told.EnemyHps = std::vector<std::uint32_t>{33}, told.EnemyLevels = std::vector<std::uint16_t>{4};
    told.EnemyPositions = std::vector{ShortVector2::FromPosition(place)};
    RoomSays(*Battle(), told);
    StepSeconds(0.2);
    const Enemy* foe = Battle()->EnemyManager()->GetActor(number);
    ASSERT_TRUE(foe);
    EXPECT_EQ(foe->ActorParameter()->Hp, 33);
    EXPECT_EQ(foe->Level(), 4u);
    EXPECT_LT(engine::Distance(foe->Position(), place), 1.5f);
    EXPECT_TRUE(foe->IsAffectToTarget(Own()->AreaId()));
}

TEST_F(WorldBattleTest, WhoWantsToBuildIsToldWhyHeCannot) {
    ASSERT_TRUE(PlayToWorld(world));
    ASSERT_TRUE(PlayUntil([] { return engine::Driver::Press("skillSlots1"); }, 5));
    EXPECT_TRUE(PlayUntil([] { return engine::Driver::Shows("Not in worlds"); }, 1));
    EXPECT_FALSE(Own()->HaveReadyBuilding());
}

TEST_F(WorldBattleTest, AFireBombBurnsWhoIsNear) {
    BattleActionButtonData bomb;
    bomb.Id = 10010003;
    ASSERT_TRUE(PlayToWorld(world));
    Own()->IncrInvincibleCount();
    ASSERT_TRUE(PlayUntil([] { return Enemies() > 0; }, 20));
    Enemy* enemy = Battle()->EnemyManager()->GetActiveActors().front();
    const std::uint32_t id = enemy->ActorId();
    const std::int64_t before = enemy->ActorParameter()->Hp;
    // Across the border of two areas.
    constexpr float half = OstravinsSharedUtil::WorldAreaHarfSize, width = 32;
    const float border = width * std::round((enemy->Position().x + half) / width) - half;
    enemy->SetPosition({border - 1.1f, 0, enemy->Position().z});
    Own()->SetPosition({border + 0.1f, 0, enemy->Position().z});
    StepSeconds(0.1);
    EXPECT_NE(enemy->AreaId(), Own()->AreaId());
    Witness witness(*Own());
    Battle()->DeclareUseItem(bomb);
    EXPECT_TRUE(PlayUntil(
        [&] {
            const Enemy* hit = Battle()->EnemyManager()->GetActor(id);
            return !hit || hit->ActorParameter()->Hp < before;
        },
        3));
    StepSeconds(1);
    EXPECT_THAT(witness.Tell(), testing::HasSubstr("1 1, 416; sounds 1601140"));
}

TEST_F(WorldBattleTest, TheGuardRemovesWhoComesTooNear) {
    ASSERT_TRUE(PlayToWorld(world));
    ASSERT_TRUE(PlayUntil([] { return Enemies() > 1; }, 20));
    Enemy* intruder = Battle()->EnemyManager()->GetActiveActors().front();
    const std::uint32_t id = intruder->ActorId(), other = Battle()->EnemyManager()->GetActiveActors().back()->ActorId();
    const auto isThere = [id] { return Battle()->EnemyManager()->GetActor(id) != nullptr; };
    const GateOstravin* guard = Battle()->GateOstravinManager()->GetActor(0);
    ASSERT_TRUE(guard);
    const engine::Vec3 post = guard->Position();
    constexpr const char* warning = "Beyond this gate I can't help you.";
    EXPECT_FALSE(engine::Driver::Shows(warning));
    Own()->SetPosition(post + engine::Vec3(0.3f, 0, 0));
    EXPECT_TRUE(PlayUntil([&] { return engine::Driver::Shows(warning); }, 3));
    EXPECT_TRUE(PlayUntil([&] { return !engine::Driver::Shows(warning); }, GateOstravin::messageViewTime + 1));
    EXPECT_FALSE(PlayUntil([&] { return engine::Driver::Shows(warning); }, 2)) << "he has read it";
    Own()->SetPosition(post + engine::Vec3(6, 0, 0));
    StepSeconds(0.2);
    Own()->SetPosition(post + engine::Vec3(0.3f, 0, 0));
    EXPECT_TRUE(PlayUntil([&] { return engine::Driver::Shows(warning); }, 3)) << "he comes back";
    Witness witness(*Battle()->GateOstravinManager()->GetActor(0)), victim(*intruder);
    const auto lure = [&] {
        if (Enemy* enemy = Battle()->EnemyManager()->GetActor(id)) enemy->SetPosition(post + engine::Vec3(-4, 0, -2));
        return !isThere();
    };
    const auto placeOther = [&](engine::Vec3 away) {
        Battle()->EnemyManager()->GetActor(other)->SetPosition(post + away);
    };
    EXPECT_TRUE(PlayUntil(
        [&] {
            return lure(), placeOther({6, 0, -2}), guard->CurState() == GateOstravin::State::Chase;
        },
        5));
    StepSeconds(0.2);
    EXPECT_FALSE(engine::Driver::Shows(warning)) << "it has no time to talk";
    placeOther({40, 0, 0});
    EXPECT_LT(guard->MoveVector().x, 0) << "to the nearest";
    EXPECT_GT(engine::Dot(guard->Forward(), engine::Normalize(guard->MoveVector())), 0.9f) << "it looks where it runs";
    EXPECT_TRUE(PlayUntil(lure, 20));
    EXPECT_TRUE(PlayUntil([&] { return guard->CurState() == GateOstravin::State::Idle; }, 20)) << "it goes back";
    EXPECT_LT(glm::distance(guard->Position(), post), 0.5f);
    EXPECT_EQ(witness.Tell(), "Run, Action10, Run, Idle; shines 10000, 405; sounds 1600070");
    EXPECT_THAT(victim.Tell(), testing::EndsWith("Death, ?; shines 10000, 405; sounds 1600070"));
}

TEST_F(WorldBattleTest, WhoStaysIsToldEachThingOnce) {
    constexpr std::uint8_t open = 1, locked = 3;
    ASSERT_TRUE(PlayToWorld(world));
    Own()->IncrInvincibleCount();
    StepSeconds(8);
    std::set<std::string> shown;
    // What comes up to be read, as often as it does.
    const auto read = [&](double seconds) {
        std::vector<std::string> told;
        for (const Deadline deadline(seconds); deadline.IsAhead(); StepSeconds(0.1)) {
            std::set<std::string> now;
            for (const engine::Shown& item : engine::WhatShows()) {
                const auto* text = item.object->Get<engine::Text>();
                const std::string words =
                    text && item.alpha > 0 ? engine::ReplaceAll(text->PlainText(), "\n", " / ") : "";
                const bool isName = words.find(" Lv") != words.npos;  // of somebody who comes by
                if (std::ranges::count(words, ' ') > 1 && !isName) now.insert(words);
            }
            std::ranges::set_difference(now, shown, std::back_inserter(told));
            shown = std::move(now);
        }
        return told;
    };
    const std::pair<const char*, engine::Vec3> places[]{
        {"Beside the guard", Battle()->GateOstravinManager()->GetActor(0)->Position() + engine::Vec3(0.3f, 0, 0)},
        {"At the base", Battle()->MapManager()->GetBasePointPos()},
        {"By a chest", Chest(open)->Object()->Position()},
        {"By a locked one", Chest(locked)->Object()->Position()}};
    Transcript diary("staying", "worlds");
    for (const auto& [title, place] : places)
        for (const char* time : {"", ", again"}) {
            Own()->SetPosition(place);
            diary.Write(title + std::string(time), read(15));
            engine::Driver::Press("No");  // he keeps his key
            Own()->SetPosition(place + engine::Vec3(6, 0, 0));
            read(3);
        }
    EXPECT_EQ(diary.Changes(), "");
}

TEST_F(WorldBattleTest, ATapOnAChestOrOreLeadsToIt) {
    using engine::Driver;
    ASSERT_TRUE(PlayToWorld(world));
    Own()->IncrInvincibleCount();
    const auto tap = [this](const engine::SceneObject& find) {
        Own()->SetPosition(find.Position() + engine::Vec3(1, 0, -4));
        StepSeconds(1);  // the camera follows
        Driver::TapAt(engine::Vec2(engine::Camera::Main()->WorldToScreen(find.Position() + engine::Vec3(0, 0.5f, 0))));
    };
    const PickingPoint& ore = *Battle()->MapManager()->GetHomeArea()->GetPickingSpawnPoint(1)->PickingPoint();
    tap(*ore.Object());
    EXPECT_TRUE(PlayUntil([&] { return !ore.IsActive(); }, 4));
    constexpr std::uint8_t locked = 3;
    tap(*Chest(locked)->Object());
    ASSERT_TRUE(PlayUntil([] { return Driver::Press("No"); }, 4));
    StepSeconds(0.5);
    const engine::Vec3 place = Own()->Position();
    StepSeconds(1);
    EXPECT_EQ(Own()->Position(), place) << "he stands before it";
}

TEST_F(WorldBattleTest, ALockedChestTakesOneKeyAndIsOpenFromThenOn) {
    using engine::Driver;
    constexpr std::uint8_t open = 1, locked = 3;
    constexpr std::uint32_t key = 30010001, potion = 10010001, treasure = 20020001;
    constexpr const char* question = "Keys: 1 → 0";
    ASSERT_TRUE(PlayToWorld(world));
    KeepLedger("world_chest");
    Own()->IncrInvincibleCount();
    StepSeconds(3);
    Transcript transcript("world");
    const auto look = [&](const char* title) { StepSeconds(1), transcript.Note(title); };
    look("World");
    for (const char* button : {"menuButton", "worldBackBtn"}) {
        ASSERT_TRUE(PlayUntil([&] { return Driver::Press(button); }, 10)) << button;
        look(button);
    }
    ASSERT_TRUE(PlayUntil([] { return Driver::Press("No"); }, 5));
    StepSeconds(1);
    const std::uint32_t potions = Owned(potion), stored = Bagged(potion), treasures = Owned(treasure);
    Witness witness(*Own());
    Own()->SetPosition(Chest(open)->Object()->Position());
    EXPECT_TRUE(PlayUntil([&] { return Chest(open)->CurState() == TreasureBox::State::Open; }, 5));
    StepSeconds(1);
    EXPECT_EQ(witness.Tell(), "shines 409; sounds 1600050");
    const auto& found = Battle()->BattleTreasureManager()->RewardList();
    ASSERT_FALSE(found.empty());
    EXPECT_EQ(found.back()->WorldTreasureId, 401u);
    const engine::Vec3 place = Chest(locked)->Object()->Position();
    const auto answer = [&](const char* word) {
        Own()->SetPosition(place);
        if (const auto asked = PlayUntil([&] { return Driver::Shows(question); }, 10); !asked) return asked;
        StepSeconds(0.3);  // it still grows
        return PlayUntil([&] { return Driver::Press(word); }, 5);
    };
    StepSeconds(8);  // until all is read
    Own()->SetPosition(place);
    ASSERT_TRUE(PlayUntil([&] { return Driver::Shows(question); }, 10));
    look("Locked chest");
    ASSERT_TRUE(answer("No"));
    StepSeconds(1);
    EXPECT_EQ(Chest(locked)->CurState(), TreasureBox::State::Close);
    EXPECT_FALSE(Driver::Shows(question)) << "he has not gone away and come back";
    Own()->SetPosition(place + engine::Vec3(6, 0, 0));
    StepSeconds(0.5);
    ASSERT_TRUE(answer("Yes"));
    EXPECT_TRUE(PlayUntil([&] { return Chest(locked)->CurState() == TreasureBox::State::Open; }, 5));
    EXPECT_EQ(Bagged(key), 0u);
    EXPECT_EQ(Bagged(potion), stored);
    StepSeconds(2);

    for (const char* button : {"menuButton", "worldBackBtn"})
        ASSERT_TRUE(PlayUntil([&] { return Driver::Press(button); }, 10)) << button;
    BattleLevelUp_LevelUpParam gains;
    gains.LearningSkillTypes = {1}, gains.LearningSkillIDs = {1004};
    Battle()->BattleUI()->StartLevelUpSequence(Own()->ActorId(), gains, nullptr);
    ASSERT_TRUE(PlayUntil([&] { return Driver::Press("Go back"); }, 10));
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("Returning to town."); }, 1)) << "the answer to his tap";
    Own()->DecrInvincibleCount();
    EXPECT_TRUE(Own()->IsInvincible()) << "nobody strikes who is leaving";
    look("On his way home");
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("New skill: Flame blade"); }, 3));
    ASSERT_TRUE(PlayUntil([this] { return IsAt("BattleResult"); }, 30));
    look("Its end");
    EXPECT_EQ(transcript.Changes(), "");
    ASSERT_TRUE(PlayUntil([this] { return IsAt("Home") || (AutoFight::LeafOn(), false); }));
    StepSeconds(1);
    EXPECT_EQ(Music(), "3100020") << "the town's";
    EXPECT_TRUE(KnowsWhatHeOwns());
    EXPECT_EQ(Owned(key), 0u);
    EXPECT_EQ(Owned(potion), potions);
    EXPECT_EQ(Owned(treasure), treasures + 1);
    ASSERT_TRUE(PlayToWorld(world));
    for (const std::uint8_t chest : {open, locked}) {
        EXPECT_EQ(Chest(chest)->CurState(), TreasureBox::State::Open) << int{chest};
        EXPECT_TRUE(LooksOpen(chest)) << int{chest};
    }
    EXPECT_EQ(Chest(2)->CurState(), TreasureBox::State::Close) << "he has not been there";
    EXPECT_FALSE(LooksOpen(2));
}

}  // namespace
