#include <gmock/gmock.h>

#include <algorithm>
#include <map>
#include <sstream>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/actors/ActorParamContainer.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/AutoFight.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "battle/world/BattleBuildingManager.h"
#include "battle/world/HitEventManager.h"
#include "engine/Input.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "home/quest/QuestShortcut.h"
#include "home/town/SceneHome.h"
#include "localworld/game/GameServer.h"
#include "localworld/game/Progress.h"
#include "localworld/relay/RelayServer.h"
#include "realtime/SocialMessages.h"
#include "realtime/SpawnMessages.h"
#include "social/ChatManager.h"
#include "tests/support/Pictures.h"
#include "tests/support/RoomTalk.h"
#include "tests/support/RoomWords.h"
#include "tests/support/Surroundings.h"
#include "tests/support/Transcript.h"
#include "tests/support/TwoPlayers.h"
#include "tests/support/Witness.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;

TEST_F(DISABLED_PartnerTest, Plays) { Play(); }

/// Two players fight together.
class PartyBattleTest : public TwoPlayersTest {
protected:
    /// To the right, until he stands still.
    void Run() {
        engine::Input::FeedTouch(0, {200, 600}, engine::TouchPhase::Began);
        PassTogether(100);
        engine::Input::FeedTouch(0, {600, 600}, engine::TouchPhase::Moved);
    }
    testing::AssertionResult Press(const std::string& name) {
        PassTogether(667);  // what has just opened grows for a moment
        return Together([&] { return Driver::Press(name); }, 5) << "\n" << name << "\n" << Driver::Describe();
    }
    /// Until both have read what greets them in the town.
    testing::AssertionResult ReadGreetings() {
        constexpr const char* greetings[] = {"HomeCampeignBonus", "HomeLoginBonus", "HomeAnnounce"};
        return Together(
            [&] {
                PassTogether(600);
                for (const char* greeting : greetings) {
                    if (Driver::Shows(greeting)) return Driver::Back(), false;
                    if (partner->Ask(std::string("sees ") + greeting) == "yes") return partner->Ask("back"), false;
                }
                return true;
            },
            20);
    }
    /// From the town into her running fight, for which she has called for help.
    testing::AssertionResult JoinLate() {
        if (auto free = ReadGreetings(); !free) return free;
        world.Find<SceneHome>()->ToQuestMultiRoomList();
        return Press("bgButton");
    }
    testing::AssertionResult PartnerPresses(const std::string& name) {
        PassTogether(667);
        std::string seen;
        return Together([&] { return (seen = partner->Ask("press " + name)) == "pressed"; }, 5) << "\n" << seen;
    }
    testing::AssertionResult PartnerSees(const std::string& text) {
        return Together([&] { return partner->Ask("sees " + text) == "yes"; }, 10) << "\n" << text;
    }
    /// As the open window shows them.
    static std::vector<std::string> Members() {
        std::vector<std::string> names;
        for (const auto* text : Driver::Find("partyInfoRoot")->AllInChildren<engine::Text>())
            if (text->Object()->Name() == "playerName" && text->Object()->IsActive())
                names.push_back(text->PlainText());
        return names;
    }
    /// Of the party's room, as the game server has it.
    std::size_t CountMembers(std::uint32_t room) {
        std::size_t count = 0;
        local.Game().Change([&](auto&, localworld::Town& town) { count = town.rooms.at(room).members.size(); });
        return count;
    }
    /// Others see him under that name.
    void CallPartner(const char* name) {
        const std::int64_t viewer = std::stoll(partner->Ask("who"));
        local.Game().Change([&](localworld::Accounts& accounts, auto&) { accounts.ById(viewer)->user.uName = name; });
    }
    /// Where the other sees him, on the ground.
    engine::Vec3 There(const ActorBase& actor) {
        const std::uint32_t id = OstravinsSharedUtil::ConvertActorIdToWithType(actor.ActorId(), actor.ActorType());
        engine::Vec3 there;
        std::istringstream(partner->Ask("place " + std::to_string(id))) >> there.x >> there.z;
        return there;
    }
    /// How far from here the other sees him.
    float Apart(const ActorBase& actor) {
        const engine::Vec3 there = There(actor);
        return std::hypot(actor.Position().x - there.x, actor.Position().z - there.z);
    }
    static void StandStill() { engine::Input::FeedTouch(0, {600, 600}, engine::TouchPhase::Ended); }
    /// The first enemy strikes him where he is.
    static void Suffer(std::uint32_t attack) {
        Battle()->HitEventManager()->OnRiseHitEventWithoutCollision(
            attack, 1, false, *Battle()->EnemyManager()->GetActiveActors().front(), *Own(), Own()->Position(),
            Own()->Position() + engine::Forward, Ostravins::UseDamageEquipParamType::Total, 0);
    }
};

TEST_F(PartyBattleTest, BothSeeTheSameAndWinTogether) {
    ASSERT_TRUE(PlayToBattleTogether(true));
    pace = 144;
    partner->Ask("pace 30");
    PassTogether(1000);
    EXPECT_EQ(Battle()->PlayerManager()->GetActiveActors().size(), 2u);
    const std::uint32_t boss = Boss();
    ASSERT_TRUE(Together(
        [&] {
            partner->Ask("strike " + std::to_string(boss));
            return !Strike(boss);
        },
        60));
    ASSERT_TRUE(Together([] { return Battle()->BattleResult() != Ostravins::BattleResultType::None; }, 40));
    PassTogether(1000);
    EXPECT_EQ(Standing(), partner->Ask("standing"));
}

TEST_F(PartyBattleTest, BothSeeWhatABlowDoesToARunner) {
    using State = ::Player::State;
    ASSERT_TRUE(PlayToBattleTogether(true));
    const std::string watch = "watch " + std::to_string(Own()->ActorId());
    // A goblin's, a vine's and the storm wyvern's.
    for (const auto& [attack, expected] :
         {std::pair(10032u, State::Wince), std::pair(10042u, State::Faint), std::pair(10052u, State::Paralysis)}) {
        SCOPED_TRACE(attack);
        Run();
        PassTogether(500);
        bool isSeen = false;
        ASSERT_TRUE(Together(
            [&] {
                if (Own()->CurState() == State::Move) Suffer(attack);
                for (int step = 0; step < 30 && !isSeen; ++step) Pass(1.0 / 60), isSeen = Own()->CurState() == expected;
                return isSeen;
            },
            20));
        StandStill();
        if (expected != State::Wince) {
            PassTogether(1500);
            EXPECT_EQ(Own()->CurState(), expected);
            EXPECT_EQ(partner->Ask(watch), std::to_string(static_cast<int>(expected)) + " ");
        }
        const std::string idle = std::to_string(static_cast<int>(State::Idle)) + " ";
        EXPECT_TRUE(Together([&] { return Own()->CurState() == State::Idle && partner->Ask(watch) == idle; }, 20));
    }
}

TEST_F(PartyBattleTest, BothSeeEachStroke) {
    constexpr std::uint32_t throwing = 10054;
    ASSERT_TRUE(PlayToBattleTogether(true));
    Own()->SetPosition({40, 0, 0});
    PassTogether(3000);
    partner->Ask("meet " + std::to_string(Own()->ActorId()));
    Witness witness(*Own());
    /// By the trails of his sword: his body needs no rest between two of them.
    const auto strokes = [](const std::string& deeds) {
        int count = 0;
        for (auto at = deeds.find("201"); at != deeds.npos; at = deeds.find("201", at + 1)) ++count;
        return count;
    };
    for (int i = 0; i < 40; ++i)
        for (const auto phase : {engine::TouchPhase::Began, engine::TouchPhase::Ended})
            engine::Input::FeedTouch(0, {360, 640}, phase), PassTogether(100);
    PassTogether(1000);
    const int all = strokes(witness.Tell());
    EXPECT_GT(all, 10);
    EXPECT_EQ(strokes(partner->Ask("tell")), all) << "one after the other";
    Suffer(throwing);
    ASSERT_TRUE(Together([] { return Own()->CurState() == ::Player::State::Blow; }, 2));
    for (; Own()->CurState() != ::Player::State::Idle; partner->Ask("pass 17")) Pass(1.0 / 60);
    Own()->AttackByInput(Own()->Position() + engine::Forward);
    PassTogether(1500);
    EXPECT_EQ(strokes(partner->Ask("tell")), 1) << "as soon as he has got up";
}

TEST_F(PartyBattleTest, WhoFallsWhileHeRunsLiesInTheSamePlaceForBoth) {
    constexpr std::uint32_t fatal = 0xFFFFFFFF;
    ASSERT_TRUE(PlayToBattleTogether(true));
    Run();
    ASSERT_TRUE(Together([] { return Own()->Position().x > 3; }, 10));
    ASSERT_TRUE(Together(
        [&] {
            if (Own()->ActorParameter()->Hp > 0 && !Own()->IsInvincible()) Suffer(fatal);
            return Own()->CurState() == ::Player::State::Dead;
        },
        10));
    PassTogether(1000);
    EXPECT_LT(Apart(*Own()), 0.3f);
    StandStill();
}

TEST_F(PartyBattleTest, WhoIsThrownWhileHeRunsLandsInTheSamePlaceForBoth) {
    constexpr std::uint32_t throwing = 10054;
    ASSERT_TRUE(PlayToBattleTogether(true));
    Run();
    ASSERT_TRUE(Together([] { return Own()->Position().x > 3; }, 10));
    Suffer(throwing);
    ASSERT_TRUE(Together([] { return Own()->CurState() == ::Player::State::Blow; }, 2));
    StandStill();
    PassTogether(1000);
    EXPECT_LT(Apart(*Own()), 0.3f);
    EXPECT_EQ(partner->Ask("watch " + std::to_string(Own()->ActorId())),
              std::to_string(static_cast<int>(::Player::State::Blow)) + " ")
        << "he lies there, too";
}

/// By a boss that walks on, say.
TEST_F(PartyBattleTest, WhoIsPushedWhileHeStrikesOnAndOnIsSeenWhereHeIs) {
    ASSERT_TRUE(PlayToBattleTogether(true));
    for (int i = 0; i < 40; ++i, PassTogether(100)) {
        Own()->SetPosition(Own()->Position() + engine::Right * 0.1f);
        if (Own()->CurState() == ::Player::State::Idle) Own()->AttackByInput(Own()->Position() + engine::Forward);
    }
    EXPECT_LT(Apart(*Own()), 1);
}

TEST_F(PartyBattleTest, WhoWasAwayWhileAnotherFellAndGotUpSeesHimStand) {
    constexpr std::uint32_t blow = 10054, fatal = 0xFFFFFFFF;
    ASSERT_TRUE(PlayToBattleTogether(true));
    const auto standsAndActs = [] {
        if (Own()->IsDead() || Own()->CurState() != ::Player::State::Idle) return false;
        return Own()->AttackByInput(Own()->Position() + engine::Forward), true;
    };
    Suffer(fatal);
    ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Dead; }));
    ASSERT_TRUE(PlayUntil(standsAndActs));
    const auto seesTheSame = [&] { return Standing() == partner->Ask("standing"); };
    PassTogether(5000);
    EXPECT_TRUE(Together(seesTheSame, 10));
    // A small wound that heals at once.
    Suffer(blow);
    ASSERT_TRUE(PlayUntil([] { return Own()->ActorParameter()->Hp == Own()->ActorParameter()->MaxHp; }));
    PassTogether(1000);
    EXPECT_TRUE(Together(seesTheSame, 10));
}

TEST_F(PartyBattleTest, WhoRestsBeforeHeHearsOfABlowIsAsHurtForBoth) {
    constexpr std::uint32_t blow = 10054;
    const auto hurt = [] { return Own()->ActorParameter()->Hp < Own()->ActorParameter()->MaxHp; };
    ASSERT_TRUE(PlayToBattleTogether(true));
    Suffer(blow);
    ASSERT_TRUE(Together(hurt, 5));
    local.Relay().SetAway(true);
    for (int i = 0; i < 10; ++i) Suffer(blow);
    ASSERT_TRUE(Together([&] { return !hurt(); }, 8));
    local.Relay().SetAway(false);
    ASSERT_TRUE(Together(hurt, 10));
    EXPECT_TRUE(Together([&] { return hurt() && Standing() == partner->Ask("standing"); }, 3));
}

TEST_F(PartyBattleTest, WhoWasAwayWhileAnotherFellTwiceSeesHimLie) {
    constexpr std::uint32_t fatal = 0xFFFFFFFF;
    ASSERT_TRUE(PlayToBattleTogether(true));
    for (int i = 0; i < 2; ++i) {
        ASSERT_TRUE(PlayUntil([] {
            if (!Own()->IsDead() && Own()->CurState() == ::Player::State::Idle) Suffer(fatal);
            return Own()->CurState() == ::Player::State::Dead;
        }));
        if (i == 0) ASSERT_TRUE(PlayUntil([] { return !Own()->IsDead(); }));
    }
    EXPECT_TRUE(Together([&] { return Own()->IsDead() && Standing() == partner->Ask("standing"); }, 2.5))
        << Standing() << "\n"
        << partner->Ask("standing");
}

TEST_F(PartyBattleTest, NobodyIsAskedForCrystalsWhileTheFallenMayGetUp) {
    ASSERT_TRUE(PlayToBattleTogether(true));
    Battle()->SetPartyLife(1);
    for (const bool isForGood : {false, true}) {
        Ostravins::DestroyActorElementSocketType fall;  // his own device is silent
        fall.DestroyActorID = OstravinsSharedUtil::ConvertActorIdToWithType(2, Ostravins::ActorType::Player);
        fall.Attribute = isForGood;
        RoomSays(*Battle(), fall);
        StepSeconds(9);
        EXPECT_EQ(Battle()->PartyLife(), 0);
        EXPECT_EQ(Driver::Shows("Use crystals"), isForGood);
        EXPECT_EQ(Own()->IsInvincible(), isForGood);
    }
}

TEST_F(PartyBattleTest, WhoGetsUpWhileTheLeaderThinksItOverWaitsWithHim) {
    using State = ::Player::State;
    constexpr std::uint32_t fatal = 0xFFFFFFFF;
    ASSERT_TRUE(PlayToBattleTogether(true));
    for (int i = 0; i < 2; ++i) {
        ASSERT_TRUE(Together([] { return !Own()->IsDead() && Own()->CurState() == State::Idle; }, 20));
        PassTogether(3000);
        Suffer(fatal);
        ASSERT_TRUE(Together([] { return Own()->IsDead(); }, 5));
    }
    ASSERT_TRUE(Together([] { return !Own()->IsDead() && Own()->CurState() == State::Idle; }, 20));
    PassTogether(3000);
    ASSERT_EQ(partner->Ask("fall"), "fallen") << "for the last time";
    Suffer(fatal);
    ASSERT_TRUE(Together([] { return Driver::Shows("Use crystals"); }, 20));
    const auto* her = Battle()->PlayerManager()->GetActor(2);
    EXPECT_TRUE(Together([&] { return !her->IsDead() && her->CurState() == State::GeneralWait; }, 10));
    EXPECT_EQ(partner->Ask("watch 2"), std::to_string(static_cast<int>(State::GeneralWait)) + " ");
}

TEST_F(PartyBattleTest, NobodyPaysForWhoHasLeft) {
    using State = ::Player::State;
    ASSERT_TRUE(PlayToBattleTogether(true));
    while (Battle()->PartyLife() > 0) {
        Suffer(0xFFFFFFFF);
        ASSERT_TRUE(Together([] { return Own()->IsDead(); }, 5));
        ASSERT_TRUE(Together([] { return !Own()->IsDead() && Own()->CurState() == State::Idle; }, 20));
        PassTogether(3000);
    }
    ASSERT_EQ(partner->Ask("fall"), "fallen") << "for good";
    ASSERT_TRUE(Together([] { return Driver::Shows("Use crystals"); }, 20));
    partner.reset();
    EXPECT_TRUE(Together([] { return Battle()->PlayerManager()->GetActiveActors().size() == 1; }, 20));
    EXPECT_TRUE(Together([] { return !Driver::Shows("Use crystals") && Own()->CurState() == State::Idle; }, 1));
    StepSeconds(Battle()->BattleDefine().ReviveInvincibleTime + 1);
    EXPECT_FALSE(Own()->IsInvincible());
    EXPECT_EQ(Battle()->BattleResult(), Ostravins::BattleResultType::None);
}

TEST_F(PartyBattleTest, WhatALeaderHasPaidForIsHisPartysThoughHisLineBreaks) {
    ASSERT_TRUE(PlayToBattleTogether(true));
    const std::int64_t me = AppDelegator::Instance()->ConfigInstance()->ViewerID();
    ASSERT_TRUE(Together(
        [] {
            if (!Own()->IsDead() && Own()->CurState() == ::Player::State::Idle) Suffer(0xFFFFFFFF);
            return Driver::Shows("Use crystals");
        },
        60));
    const auto passWithoutLine = [&](int tenths) {
        for (; tenths > 0; --tenths) local.Relay().CutLine(me), PassTogether(100);
    };
    for (const char* button : {"Use crystals", "Yes"}) {
        passWithoutLine(5);
        ASSERT_TRUE(Driver::Press(button)) << button;
    }
    passWithoutLine(150);
    EXPECT_EQ(partner->Ask("sees Use crystals"), "no") << "she isn't asked to pay once more";
    EXPECT_EQ(partner->Ask("sees skillSlots0"), "yes") << "she fights on";
}

TEST_F(PartyBattleTest, BothSeeTheSameOfArrowsBuildingsAndHounds) {
    constexpr std::uint32_t hunter = 210100, watchtower = 6001, kennel = 6004;
    ASSERT_TRUE(PlayHomeTogether());
    for (const std::int64_t player :
         {AppDelegator::Instance()->ConfigInstance()->ViewerID(), std::int64_t{std::stoll(partner->Ask("who"))}})
        Teach(player, hunter, {watchtower, kennel});
    ASSERT_TRUE(PlayHomeTogether());
    ASSERT_TRUE(PlayToBattleTogether(true));
    const std::uint32_t boss = Boss();
    const auto stands = [](std::uint32_t kind) {
        return std::ranges::any_of(Battle()->BattleBuildingManager()->GetActiveActors(), [kind](const auto& building) {
            return building->MasterId() == kind && building->IsEnableAI();
        });
    };
    int slot = 0;
    for (const std::uint32_t kind : {watchtower, kennel}) {
        const std::string button = "skillSlots" + std::to_string(slot++);
        ASSERT_TRUE(Together(
            [&] {
                if (!Own()->HaveReadyBuilding()) Driver::Press(button);
                else if (Own()->CanPutOnBuilding()) Driver::Press("tapAction");
                return stands(kind);
            },
            30));
    }
    // Both shoot, and what they have put up fights beside them.
    const auto strike = [&](std::uint32_t target) {
        partner->Ask("strike " + std::to_string(target));
        return Strike(target);
    };
    const auto& enemies = Battle()->EnemyManager()->GetActiveActors();
    for (int time = 0; time < 100; ++time) {
        const auto mob = std::ranges::find_if(enemies, [&](const auto& enemy) { return enemy->ActorId() != boss; });
        if (mob != enemies.end()) strike((*mob)->ActorId());
        PassTogether(100);
    }
    EXPECT_TRUE(Together(
        [&] {
            const std::string seen = Standing();
            return seen.find("bullets") == seen.npos && seen == partner->Ask("standing");
        },
        20));
    ASSERT_TRUE(Together([&] { return !strike(boss); }, 60));
    // What crumbles stops at each device's own last step.
    const auto players = [](const std::string& standing) { return standing.substr(standing.find("player")); };
    EXPECT_TRUE(Together(
        [&] {
            return Battle()->BattleResult() == Ostravins::BattleResultType::Win &&
                   players(Standing()) == players(partner->Ask("standing"));
        },
        20));
}

TEST_F(PartyBattleTest, WhoOpenedTheRoomGoesAndTheOtherFightsOn) {
    ASSERT_TRUE(PlayToBattleTogether(false));
    EXPECT_FALSE(Battle()->IsHostPlayer());
    Ostravins::KickPlayerSocketType lost;
    lost.TargetViewerId = static_cast<std::uint32_t>(std::stoul(partner->Ask("who")));
    const auto isKnown = [&, number = RoomNumber()] {
        bool isThere = false;
        local.Game().Change([&](auto&, localworld::Town& town) {
            isThere = std::ranges::count(town.rooms.at(number).members, std::int64_t{lost.TargetViewerId},
                                         [](const auto& member) { return member.uID; }) > 0;
        });
        return isThere;
    };
    partner.reset();
    EXPECT_TRUE(Together([] { return Battle()->PlayerManager()->GetActiveActors().size() == 1; }, 30));
    EXPECT_TRUE(Together([] { return Battle()->IsHostPlayer(); }, 10));
    EXPECT_TRUE(isKnown()) << "he may come back";
    RoomSays(*Battle(), lost);
    EXPECT_TRUE(Together([&] { return !isKnown(); }, 5));
    const std::uint32_t boss = Boss();
    ASSERT_TRUE(Together([&] { return !Strike(boss); }, 60));
    EXPECT_TRUE(Together([] { return Battle()->BattleResult() == Ostravins::BattleResultType::Win; }, 20));
}

TEST_F(PartyBattleTest, WhoInheritsTheLeadCallsForHelpWhileTheOtherReadsHowHeGaveUp) {
    ASSERT_TRUE(PlayToBattleTogether(false));
    const std::uint32_t room = RoomNumber();
    for (const char* name : {"menuButton", "retireBtn", "Retire"}) ASSERT_TRUE(PartnerPresses(name));
    ASSERT_TRUE(Together([] { return Battle()->IsHostPlayer(); }, 20));
    ASSERT_TRUE(PartnerSees("Tap to continue"));
    EXPECT_EQ(CountMembers(room), 1u) << "whoever comes has nobody to look for";
    for (const char* name : {"partyButton", "recruitBtn", "menuBg/recruitButton", "OK"}) ASSERT_TRUE(Press(name));
    PassTogether(1000);
    const auto isListed = [&] {
        bool is = false;
        local.Game().Change([&](auto&, localworld::Town& town) { is = town.rooms.at(room).isListed; });
        return is;
    };
    EXPECT_TRUE(isListed());
    const std::uint32_t boss = Boss();
    ASSERT_TRUE(Together([&] { return !Strike(boss); }, 60));
    EXPECT_TRUE(Together([&] { return !isListed(); }, 5)) << "nobody joins what is won";
}

TEST_F(PartyBattleTest, WhoClosesHisProgramInAFightKeepsHisPlaceForAWhile) {
    ASSERT_TRUE(PlayToBattleTogether(true));
    const std::uint32_t room = RoomNumber(), her = static_cast<std::uint32_t>(std::stoul(partner->Ask("who")));
    local.Game().Change([&](localworld::Accounts& accounts, auto&) {
        accounts.ById(AppDelegator::Instance()->ConfigInstance()->ViewerID())->bonds = {{.uID = her, .fState = 3}};
    });
    Start();
    pace = 5;
    PassTogether(100'000);
    EXPECT_EQ(CountMembers(room), 2u);
    EXPECT_TRUE(Together([&] { return CountMembers(room) == 1; }, 100)) << "the others would meet him in their lobby";
    pace = 60;
    ASSERT_TRUE(PlayTo("Home"));
    ASSERT_TRUE(JoinLate()) << "his friend's fight still goes on";
    EXPECT_TRUE(Together([&] { return IsFighting() && Standing() == partner->Ask("standing"); }, 60));
}

TEST_F(PartyBattleTest, WhoClosesHisProgramAsItIsWonLosesHisPlace) {
    ASSERT_TRUE(PlayToBattleTogether(true));
    const std::uint32_t room = RoomNumber(), boss = Boss();
    ASSERT_TRUE(Together([&] { return !Strike(boss); }, 60));
    ASSERT_TRUE(Together([] { return Battle()->BattleResult() == Ostravins::BattleResultType::Win; }, 40));
    Start();
    pace = 5;
    EXPECT_TRUE(Together([&] { return CountMembers(room) == 1; }, 200));
}

TEST_F(PartyBattleTest, WhoComesLateSeesThatAMealIsLost) {
    constexpr std::uint32_t porridge = 4;
    ASSERT_TRUE(PlayHomeTogether());
    const std::int64_t her = std::stoll(partner->Ask("who"));
    local.Game().Change([&](localworld::Accounts& accounts, auto&) { accounts.ById(her)->user.fmID = porridge; });
    partner->Ask("home"), partner->Ask("open 1");
    ASSERT_TRUE(Together([&] { return partner->Ask("standing").find("enemy") != std::string::npos; }, 60));
    for (const char* name : {"partyButton", "recruitBtn", "menuBg/recruitButton", "OK"})
        ASSERT_TRUE(PartnerPresses(name));
    ASSERT_TRUE(JoinLate());
    const auto agree = [&] { return IsFighting() && Standing() == partner->Ask("standing"); };
    ASSERT_TRUE(Together(agree, 60));
    const auto most = [] { return Battle()->PlayerManager()->GetActor(1)->ActorParameter()->MaxHp; };
    const std::int64_t before = most();
    ASSERT_EQ(partner->Ask("fall"), "fallen");
    EXPECT_TRUE(Together([&] { return partner->Ask("standing").find("player 1: 0/") == std::string::npos; }, 20));
    EXPECT_TRUE(Together(agree, 5));
    EXPECT_LT(most(), before);
}

/// A wyvern's raid, to which he comes when she fights already.
class RaidPartyTest : public PartyBattleTest {
protected:
    static constexpr std::uint32_t wyvern = 1;

    testing::AssertionResult SheCallsIt() {
        constexpr std::uint32_t horn = 30010004, special = 10;
        if (auto home = PlayHomeTogether(); !home) return home;
        local.Game().Change([](localworld::Accounts& accounts, auto&) {
            for (const auto& account : accounts.All()) {
                if (account->IsResident()) continue;
                account->PresentJob()->jLV = 20;
                account->Give(special, horn, 1);
            }
        });
        if (auto home = PlayHomeTogether(); !home) return home;
        if (auto free = ReadGreetings(); !free) return free;
        for (const char* name :
             {"questButton", "raidButton", "createButton", "Storm wyvern Lv.5", "recruitButton", "goQuestButton"})
            if (auto pressed = PartnerPresses(name); !pressed) return pressed;
        return Together([&] { return partner->Ask("standing").find("enemy") != std::string::npos; }, 60);
    }
    testing::AssertionResult HeComes() {
        for (const char* name : {"questButton", "raidButton", "entryButton", "Storm wyvern Lv.5", "goQuestButton"})
            if (auto pressed = Press(name); !pressed) return pressed;
        if (auto begun = Together(IsFighting, 60); !begun) return begun;
        return Together([&] { return Standing() == partner->Ask("standing"); }, 5);
    }
    static const Enemy& Boss() { return *Battle()->EnemyManager()->GetActor(wyvern); }
};

TEST_F(RaidPartyTest, WhoComesSeesHowFarItIs) {
    ASSERT_TRUE(SheCallsIt());
    ASSERT_EQ(partner->Ask("strike 1"), "struck");
    News();
    ASSERT_TRUE(HeComes());
    EXPECT_LT(Apart(Boss()), 3) << "not where it began";
    EXPECT_NE(Boss().AffectAreaId() & Own()->AffectAreaId(), 0u) << "he can aim at it";
    PassTogether(1000);
    EXPECT_TRUE(Driver::Shows("BattleFloatingBoss/infoRoot/hpBar/hpText"));
    EXPECT_EQ(TextsOf("BattleFloatingBoss"), "Storm wyvern Lv.5 | " + std::to_string(Boss().ActorParameter()->Hp));
    EXPECT_THAT(News(), testing::Not(testing::HasSubstr("joined the party"))) << "she was there before";
    ASSERT_TRUE(Together([&] { return !Strike(wyvern); }, 60));
    EXPECT_TRUE(Together([&] { return Driver::Shows("Storm wyvern defeated!"); }, 5));
}

TEST_F(RaidPartyTest, WhoComesInTheStormSeesTheWyvernLandAndCalmDownWithTheOthers) {
    ASSERT_TRUE(SheCallsIt());
    PassTogether(22'000);
    ASSERT_TRUE(HeComes());
    EXPECT_TRUE(Boss().IsHidden()) << "it flies elsewhere";
    EXPECT_GT(Boss().ModeRatio(), 1);
    for (int second = 0; second < 20; ++second, PassTogether(1000))
        if (!Boss().IsHidden()) EXPECT_LT(Apart(Boss()), 4) << second;
    EXPECT_FALSE(Boss().IsHidden());
    EXPECT_EQ(Boss().ModeRatio(), 1);
}

TEST_F(RaidPartyTest, WhoComesWhileItWalksSeesItOnItsWay) {
    ASSERT_TRUE(SheCallsIt());
    PassTogether(14'000);
    ASSERT_TRUE(HeComes());
    PassTogether(500);
    EXPECT_EQ(Boss().CurrentMainState(), Enemy::State::Move);
    EXPECT_LT(Apart(Boss()), 4);
}

TEST_F(RaidPartyTest, WhoFallsReadsHowToComeBackWithFullHp) {
    ASSERT_TRUE(SheCallsIt());
    ASSERT_TRUE(HeComes());
    Suffer(0xFFFFFFFF);
    ASSERT_TRUE(Together([] { return Driver::Shows("brings you back with full HP."); }, 10));
    ASSERT_TRUE(Press("yesButton"));
    ASSERT_TRUE(
        Together([this] { return IsAt("Home") || (Driver::Press("screenBtn") || AutoFight::LeafOn(), false); }, 90));
    ASSERT_TRUE(HeComes());
    EXPECT_EQ(Own()->ActorParameter()->Hp, Own()->ActorParameter()->MaxHp);
}

TEST_F(RaidPartyTest, WhoseGameEndsIsNoLongerCountedAndReadsTheWayBack) {
    ASSERT_TRUE(SheCallsIt());
    ASSERT_TRUE(HeComes());
    Start();
    ASSERT_TRUE(Together([] { return Driver::Press("uiTitle/screenButton"); }, 20));
    ASSERT_TRUE(Together([] { return Driver::Shows("Your last raid was broken off"); }, 90));
    ASSERT_TRUE(Press("OK"));
    ASSERT_TRUE(Together([this] { return IsAt("Home"); }, 60));
    ASSERT_TRUE(ReadGreetings());
    local.Game().Change([](auto&, localworld::Town& town) {
        ASSERT_EQ(town.raids.size(), 1u);
        EXPECT_EQ(town.raids.begin()->second.Count(), 1u) << "she fights alone";
    });
    EXPECT_TRUE(HeComes());
}

TEST_F(RaidPartyTest, WhoComesOnceAllHaveLeftFindsTheBossAndTheTimeOfTheList) {
    ASSERT_TRUE(SheCallsIt());
    ASSERT_EQ(partner->Ask("strike 1"), "struck");
    PassTogether(1000);
    partner.reset();
    StepSeconds(60);
    for (const char* name : {"questButton", "raidButton", "entryButton", "Storm wyvern Lv.5", "goQuestButton"})
        ASSERT_TRUE(Press(name));
    ASSERT_TRUE(Together(IsFighting, 60));
    EXPECT_LT(Boss().ActorParameter()->Hp, Boss().ActorParameter()->MaxHp);
    EXPECT_LT(Battle()->QuestRemainTime(), Battle()->QuestTimeLimit() - 60);
    ASSERT_TRUE(Together([] { return !Strike(wyvern); }, 60));
    EXPECT_TRUE(Together([] { return Driver::Shows("Storm wyvern defeated!"); }, 5));
}

TEST_F(PartyBattleTest, WhoComesLateSeesTheFightAndIsSeen) {
    constexpr std::uint32_t kingSlime = 11;
    ASSERT_TRUE(PlayHomeTogether());
    local.Game().Change([](localworld::Accounts& accounts, auto&) {
        accounts.ById(AppDelegator::Instance()->ConfigInstance()->ViewerID())->medals = {{.mdID = 1, .mdState = 1}};
    });
    CallPartner("Ada");
    partner->Ask("open 1");
    ASSERT_TRUE(Together([&] { return partner->Ask("standing").find("enemy") != std::string::npos; }, 60));
    for (const char* name : {"partyButton", "recruitBtn", "menuBg/recruitButton", "OK"})
        ASSERT_TRUE(PartnerPresses(name));
    partner->Ask("smash 101");
    ASSERT_EQ(partner->Ask("strike " + std::to_string(kingSlime)), "struck");
    ASSERT_EQ(partner->Ask("fall"), "fallen");
    ASSERT_TRUE(JoinLate());
    Transcript read("latecomer", "messages");
    const auto tell = [&](const char* title) {
        PassTogether(4000);
        read.Write(title, {"he reads: " + News(), "she reads: " + partner->Ask("news")});
    };
    partner->Ask("news"), News();
    ASSERT_TRUE(Together(IsFighting, 30));
    tell("He comes");
    read.Write("What he finds", Surroundings().Tell());
    EXPECT_EQ(PicturesOf(*Driver::Find("playersInfoRoot", false)), "job_110100_m, 1, 0, job_110100_m, 0")
        << "she with her number";
    EXPECT_TRUE(Together([&] { return Standing() == partner->Ask("standing"); }, 20));
    EXPECT_LT(Battle()->QuestRemainTime(), 15 * 60 - 10) << "it runs since the others began";
    EXPECT_EQ(Battle()->PartyLife(), Battle()->PartyLifeMax() - 1) << "she has fallen once";
    EXPECT_EQ(Battle()->PlayerManager()->GetQuestUserDataByActorId(Own()->ActorId())->Index, 1);
    EXPECT_EQ(BattleDataContainer::MySlotId, 1u) << "hers is the first place";
    PassTogether(5000);  // until the buttons have come in
    ASSERT_TRUE(Press("partyButton"));
    PassTogether(667);
    EXPECT_EQ(Members(), (std::vector<std::string>{"Traveller", "Ada"})) << "himself, then who came first";
    EXPECT_THAT(TextsOf("PartyMemberMenuQuest"), testing::EndsWith("Recruiting | Waiting for the host. | Recruit"));
    Driver::Press("recruitBtn");
    PassTogether(500);
    EXPECT_FALSE(Driver::Shows("menuBg/recruitButton")) << "that is for the host";
    EXPECT_THAT(partner->Ask("read PartyMemberMenuQuest"),
                testing::EndsWith("Lv.1 | Traveller | Warrior | Power | 221 | Recruiting | Recruiting | Recruit"))
        << "her list was open when he came";
    const auto host = static_cast<std::uint32_t>(std::stoul(partner->Ask("who")));
    const auto her = [host] { return Battle()->PlayerManager()->GetQuestUserDataByViewerId(host); };
    const auto friendship = [her] { return her()->FriendState(); };
    using enum Ostravins::ChatTargetType;
    int words = 0;
    const auto hears = [&](Ostravins::ChatTargetType target) {
        Ostravins::BattleChatSocketType chat;
        chat.ActorNr = static_cast<std::int32_t>(her()->ActorId), chat.TargetType = target;
        chat.Message = "word " + std::to_string(++words);
        RoomSays(*Battle(), chat);
        PassTogether(500);
        const auto& log = Battle()->BattleUI()->ChatManager()->MsgDataList();
        return !log.empty() && log.back()->Message == chat.Message;
    };
    for (const std::uint32_t state : {4u, 0u}) {
        for (const char* name : {"Ada", "ngButton", "OK"}) ASSERT_TRUE(Press(name));
        PassTogether(1000);
        EXPECT_EQ(friendship(), state) << "blocked, and forgiven";
        EXPECT_EQ(hears(Everyone), state == 0);
        EXPECT_FALSE(hears(Friend)) << "that is for others";
    }
    for (const char* name : {"Ada", "rightButton", "OK"}) ASSERT_TRUE(Press(name));
    EXPECT_TRUE(Together([&] { return friendship() == 1; }, 2)) << "she is asked";
    ASSERT_TRUE(PartnerSees("Traveller wants to be your friend."));
    for (const char* name : {"buttonAccept", "OK"}) ASSERT_TRUE(PartnerPresses(name));
    EXPECT_TRUE(Together([&] { return friendship() == 3; }, 10)) << friendship();
    EXPECT_TRUE(hears(Friend));
    EXPECT_EQ(Battle()->BattleUI()->ChatManager()->MsgDataList().back()->RelationFlag,
              OstravinsBattleUtil::GetRelationFlag(true, false, false, false))
        << "in a friend's colour";
    tell("They became friends");

    ASSERT_TRUE(Press("PartyMemberMenuQuest/bgRect/closeBtn"));
    EXPECT_FALSE(Battle()->IsHostPlayer());
    Suffer(0xFFFFFFFF);
    tell("He falls");
    ASSERT_TRUE(Together([] { return Own()->CurState() == ::Player::State::Idle; }, 20));
    for (const char* name : {"PartyMemberMenuQuest/bgRect/closeBtn", "menuButton", "retireBtn", "Retire"})
        ASSERT_TRUE(PartnerPresses(name));
    EXPECT_TRUE(Together([] { return Battle()->IsHostPlayer(); }, 20));
    tell("She leaves");
    EXPECT_EQ(read.Changes(), "");
    EXPECT_FALSE(Driver::Shows("Ada")) << "neither his plate nor his panel";
}

/// Those who fight his friend, that is: others wander.
TEST_F(PartyBattleTest, WhoComesLateSeesEnemiesWhereTheOthersSeeThem) {
    ASSERT_TRUE(PlayHomeTogether());
    partner->Ask("open 1");
    ASSERT_TRUE(Together([&] { return partner->Ask("standing").find("enemy") != std::string::npos; }, 60));
    for (const char* name : {"partyButton", "recruitBtn", "menuBg/recruitButton", "OK"})
        ASSERT_TRUE(PartnerPresses(name));
    partner->Ask("stand 12");  // among them
    PassTogether(20'000);
    ASSERT_TRUE(JoinLate());
    ASSERT_TRUE(Together(IsFighting, 30));
    PassTogether(7000);
    const engine::Vec3 her = There(*Battle()->PlayerManager()->GetActor(1));
    int hunters = 0;
    for (const auto& enemy : Battle()->EnemyManager()->GetActiveActors()) {
        if (!enemy || enemy->IsBoss() || enemy->IsDead() || engine::Distance(There(*enemy), her) > 4) continue;
        EXPECT_LT(Apart(*enemy), 5) << enemy->ActorId();
        ++hunters;
    }
    EXPECT_GT(hunters, 0);
}

/// Of an open world, who is seen far away depends on the moment when he came there. All whom both see are the same.
bool Agree(const std::string& one, const std::string& other) {
    const auto read = [](const std::string& standing, bool isEnemy) {
        std::map<std::string, std::string> all;
        std::istringstream entries(standing);
        for (std::string entry; std::getline(entries >> std::ws, entry, ',');)
            if (const auto end = entry.find(':'); end != entry.npos && entry.starts_with("enemy") == isEnemy)
                all[entry.substr(0, end)] = entry.substr(end);
        return all;
    };
    const auto mine = read(one, true), theirs = read(other, true);
    bool isShared = false;
    for (const auto& [enemy, hp] : mine) {
        const auto same = theirs.find(enemy);
        if (same == theirs.end()) continue;
        if (same->second != hp) return false;
        isShared = true;
    }
    return isShared && read(one, false) == read(other, false);
}

TEST_F(PartyBattleTest, WhoseDeviceLoadsLongerHearsWhatHappenedMeanwhile) {
    constexpr std::uint32_t fatal = 0xFFFFFFFF;
    ASSERT_TRUE(PlayHomeTogether());
    QuestShortcut::Take(firstQuest, 2);
    ASSERT_TRUE(Together([&] { return RoomNumber() != 0; }, 10));
    PassTogether(1000);
    partner->Ask("join " + std::to_string(RoomNumber()));
    ASSERT_TRUE(Together([] { return Battle() != nullptr; }, 60));
    for (int i = 0; i < 80 && !IsFighting(); ++i) Pass(0.1);
    ASSERT_EQ(partner->Ask("standing"), "result 0") << "he loads";
    Suffer(fatal);
    Pass(1);
    EXPECT_TRUE(Own()->IsDead());
    const std::string fallen = "player " + std::to_string(Own()->ActorId()) + ": 0/";
    EXPECT_TRUE(Together([&] { return partner->Ask("standing").find(fallen) != std::string::npos; }, 3));
    EXPECT_TRUE(Together([&] { return !Own()->IsDead() && Standing() == partner->Ask("standing"); }, 20));
}

TEST_F(PartyBattleTest, WhoEntersTheLobbyAsItBeginsIsSeenInTheFight) {
    ASSERT_TRUE(PlayHomeTogether());
    QuestShortcut::Take(firstQuest, 2);
    ASSERT_TRUE(Together([&] { return RoomNumber() != 0; }, 10));
    PassTogether(1000);
    partner->Ask("join " + std::to_string(RoomNumber()));
    ASSERT_TRUE(Together([] { return Battle() != nullptr; }, 60));
    Ostravins::Database::ClientDatabase::PartyPlayerGroup()->RemoveMember(2);  // the lobby had not heard of him yet
    ASSERT_TRUE(Together(IsFighting, 60));
    EXPECT_EQ(Battle()->PlayerManager()->GetActor(2), nullptr);
    EXPECT_TRUE(Together([&] { return Standing() == partner->Ask("standing"); }, 20));
    ASSERT_NE(Battle()->PlayerManager()->GetActor(2), nullptr);
    PassTogether(1000);
    EXPECT_THAT(Figure(*Battle()->PlayerManager()->GetActor(2)), testing::HasSubstr("hair_101"));
}

TEST_F(PartyBattleTest, TwoWalkTheOpenWorldAndSeeTheSame) {
    ASSERT_TRUE(PlayHomeTogether());
    local.Game().RefuseOnce("world/findmember", 29001);  // one asks again
    partner->Ask("world 2");
    QuestShortcut::TakeWorld(2);
    ASSERT_TRUE(Together(IsFighting, 60));
    EXPECT_TRUE(Together(
        [&] {
            return Battle()->PlayerManager()->GetActiveActors().size() == 2 &&
                   Agree(Standing(), partner->Ask("standing"));
        },
        30));
    for (const int place : {0, 40, 80}) {
        Own()->SetPosition({static_cast<float>(place), 0, static_cast<float>(place)});
        partner->Ask("stand " + std::to_string(place));
        PassTogether(5000);
        EXPECT_TRUE(Together([&] { return Agree(Standing(), partner->Ask("standing")); }, 20)) << place;
    }
}

TEST_F(PartyBattleTest, WhoFallsBeforeTheServerSaysWhoHeIsLiesThereForTheOther) {
    constexpr std::uint32_t fatal = 0xFFFFFFFF;
    ASSERT_TRUE(PlayHomeTogether());
    partner->Ask("world 2");
    ASSERT_TRUE(Together([&] { return partner->Ask("standing").find("enemy") != std::string::npos; }, 60));
    QuestShortcut::TakeWorld(2);
    ASSERT_TRUE(Together([] { return Battle() != nullptr; }, 30));
    local.Game().SetDelay([] { return engine::Time::Seconds(4); });
    ASSERT_TRUE(Together([] { return IsFighting() && !Battle()->EnemyManager()->GetActiveActors().empty(); }, 90));
    Suffer(fatal);
    const std::string me = "player " + std::to_string(Own()->ActorId()) + ":";
    ASSERT_TRUE(Together([] { return Own()->IsDead(); }, 3));
    EXPECT_EQ(partner->Ask("standing").find(me), std::string::npos) << "nobody has told him yet who that is";
    EXPECT_TRUE(Together([&] { return partner->Ask("standing").find(me) != std::string::npos; }, 10));
    EXPECT_TRUE(Agree(Standing(), partner->Ask("standing"))) << Standing() << "\n" << partner->Ask("standing");
}

TEST_F(PartyBattleTest, WhoGrowsBeforeTheServerSaysWhoHeIsIsShownAsHeIsByThen) {
    ASSERT_TRUE(PlayHomeTogether());
    QuestShortcut::TakeWorld(2);
    ASSERT_TRUE(Together(IsFighting, 60));
    partner->Ask("world 2");
    RoomTalk talk(local.Relay());
    const auto isShown = [&] {
        const std::string shown = "0 > 1: WorldSyncPlayer ActorId 2";
        return std::ranges::any_of(talk.Tell(), [&](const auto& line) { return line.starts_with(shown); });
    };
    local.Game().SetDelay([] { return engine::Time::Seconds(0.15); });
    ASSERT_TRUE(Together(isShown, 60));
    Ostravins::ActorLevelUpSocketType up;
    up.ActorNr = 2, up.DeltaLevel = 1;
    RoomSays(*Battle(), up);
    EXPECT_TRUE(Together(isShown, 5)) << "he was asked after once more";
    EXPECT_TRUE(Together([] { return Battle()->PlayerManager()->GetActor(2) != nullptr; }, 5));
}

TEST_F(PartyBattleTest, WhoIsRaisedInTheWorldOrComesBackIsSeenByTheOther) {
    KeepLedger("world_party");
    constexpr std::uint32_t fatal = 0xFFFFFFFF;
    ASSERT_TRUE(PlayHomeTogether());
    partner->Ask("world 2");
    QuestShortcut::TakeWorld(2);
    ASSERT_TRUE(Together(IsFighting, 60));
    const auto agree = [&] {
        return Battle() && Battle()->PlayerManager()->GetActiveActors().size() == 2 &&
               Agree(Standing(), partner->Ask("standing"));
    };
    ASSERT_TRUE(Together(agree, 30));
    ASSERT_TRUE(Together([] { return !Battle()->EnemyManager()->GetActiveActors().empty(); }, 20));
    Suffer(fatal);
    for (const char* button : {"Use crystals", "Yes"})
        ASSERT_TRUE(Together([&] { return Driver::Press(button); }, 20)) << button;
    ASSERT_TRUE(Together([] { return Own()->CurState() == ::Player::State::Idle; }, 20));
    EXPECT_TRUE(Together(agree, 10));
    for (const char* button : {"menuButton", "worldBackBtn", "yesButton"})
        ASSERT_TRUE(Together([&] { return Driver::Press(button); }, 10)) << button;
    ASSERT_TRUE(
        Together([this] { return IsAt("Home") || (IsAt("BattleResult") && (AutoFight::LeafOn(), false)); }, 90));
    PassTogether(3000);
    QuestShortcut::TakeWorld(2);
    ASSERT_TRUE(Together(IsFighting, 60));
    EXPECT_TRUE(Together(agree, 30));
}

TEST_F(PartyBattleTest, WhatAMissionTeachesOneBothSeeAlsoAfterHisProgramBeganAnew) {
    constexpr std::uint32_t mission = 2, prey = 100020001;
    ASSERT_TRUE(PlayHomeTogether());
    local.Game().Change([](localworld::Accounts& accounts, auto&) {
        localworld::Account& player = *accounts.ById(AppDelegator::Instance()->ConfigInstance()->ViewerID());
        player.dmissions = {{.dmID = mission, .num = 2, .nummax = 3, .tEnd = localworld::Midnight(localworld::Now())}};
    });
    partner->Ask("world 1");
    QuestShortcut::TakeWorld(1);
    const auto agree = [&] {
        const auto players = [](const std::string& standing) { return standing.substr(standing.find("player")); };
        return IsFighting() && Battle()->PlayerManager()->GetActiveActors().size() == 2 &&
               players(Standing()) == players(partner->Ask("standing"));
    };
    ASSERT_TRUE(Together(agree, 60));
    Own()->SetPosition({-20, 0, -52});  // among them
    ASSERT_TRUE(Together(
        [&] {
            const auto& all = Battle()->EnemyManager()->GetActiveActors();
            const auto one = std::ranges::find(all, prey, [](const auto& enemy) { return enemy->MasterId(); });
            if (one != all.end()) Strike((*one)->ActorId());
            return Own()->ParamContainer()->Level() == 2;
        },
        20));
    EXPECT_TRUE(Together(agree, 10));
    const auto hasParty = [] { return Battle()->PlayerManager()->MyUserInfo()->PartyMemberNum() == 2; };
    Battle()->JoinToParty(Battle()->PlayerManager()->UserInfos().front()->ActorId, 0);
    EXPECT_TRUE(Together(hasParty, 5));
    Start();
    ASSERT_TRUE(Together([&] { return Driver::Press("uiTitle/screenButton"); }, 20));
    EXPECT_TRUE(Together(agree, 90));
    EXPECT_EQ(Own()->ParamContainer()->Level(), 2u);
    EXPECT_TRUE(Together([&] { return hasParty() && Driver::Shows("playersInfoRoot/BattlePlayerUI"); }, 10))
        << "she hasn't gone on alone";
    EXPECT_TRUE(Together(
        [&] { return partner->Ask("read playersInfoRoot/BattlePlayerUI").find("Traveller") != std::string::npos; }, 10))
        << "she has him back";
    for (const char* button : {"menuButton", "worldBackBtn", "yesButton"})
        ASSERT_TRUE(Together([&] { return Driver::Press(button); }, 10)) << button;
    ASSERT_TRUE(Together([this] { return IsAt("BattleResult") && Battle() == nullptr; }, 30));
    const auto knows = [&] {
        Ostravins::WebApi::Container::UserData me;
        Ostravins::Database::ClientDatabase::MyAccount()->GetMyUserData(me);
        return me.jLV == 2;
    };
    EXPECT_TRUE(Together(knows, 20)) << "he has brought it home";
}

TEST_F(PartyBattleTest, BothSeeHowOneGrowsInTheFight) {
    ASSERT_TRUE(PlayHomeTogether());
    local.Game().Change([](localworld::Accounts& accounts, auto&) {
        for (const auto& account : accounts.All())
            if (!account->IsResident()) account->Learn(4490);
    });
    ASSERT_TRUE(PlayHomeTogether());
    ASSERT_TRUE(PlayToBattleTogether(true));
    ASSERT_EQ(Own()->ParamContainer()->Level(), 9u);
    const std::int64_t before = Own()->ActorParameter()->MaxHp;
    ASSERT_TRUE(Together(
        [&] {
            const auto& all = Battle()->EnemyManager()->GetActiveActors();
            if (!all.empty()) Strike(all.front()->ActorId());
            return Own()->ParamContainer()->Level() > 9;
        },
        60));
    EXPECT_GT(Own()->ActorParameter()->MaxHp, before);
    EXPECT_TRUE(Together([&] { return Agree(Standing(), partner->Ask("standing")); }, 10));
    const auto& companions = BattleDataContainer::GetPartyMembers();
    ASSERT_EQ(companions.size(), 1u);
    const std::uint32_t known = companions[0].UserData().jLV;
    Ostravins::ActorLevelUpSocketType up;
    up.ActorNr = 2, up.DeltaLevel = 1, up.BattlePower = 900;
    RoomSays(*Battle(), up);
    PassTogether(300);
    EXPECT_EQ(companions[0].UserData().jLV, known + 1);
    EXPECT_EQ(companions[0].UserData().score, 900u) << "for the pages after the battle";
    EXPECT_EQ(Battle()->PlayerManager()->GetQuestUserDataByActorId(2)->UserData().score, 900u) << "and for the party's";
}

TEST_F(PartyBattleTest, AMemberIsInvitedByHand) {
    ASSERT_TRUE(PlayHomeTogether());
    CallPartner("Ada");
    RoomTalk talk(local.Relay());
    Transcript diary("world", "messages");
    partner->Ask("world 2");
    QuestShortcut::TakeWorld(2);
    ASSERT_TRUE(Together(IsFighting, 60));
    ASSERT_TRUE(Together([&] { return Battle()->PlayerManager()->GetActiveActors().size() == 2; }, 30));
    PassTogether(5000);
    diary.Write("They meet in the open world", talk.Tell());
    const auto invite = [&] {
        for (const char* name : {"scrollList/0", "rightButton", "yesButton"})
            if (auto pressed = Press(name); !pressed) return pressed;
        return PartnerSees("Traveller invites you to a party.");
    };
    const auto panel = [] { return Driver::Shows("playersInfoRoot/BattlePlayerUI"); };
    for (const char* name : {"partyButton", "partyInfoBtn", "recruitButton"}) ASSERT_TRUE(Press(name));
    ASSERT_TRUE(invite());
    diary.Write("He invites her", talk.Tell());
    ASSERT_TRUE(PartnerPresses("Refuse"));
    EXPECT_TRUE(Together([] { return Driver::Shows("Ada declined your invitation."); }, 10));
    diary.Write("She refuses", talk.Tell());
    ASSERT_TRUE(Press("buttonAccept"));
    ASSERT_TRUE(invite()) << "he may ask again";
    EXPECT_FALSE(panel());
    for (const char* name : {"Look", "Join"}) ASSERT_TRUE(PartnerPresses(name));
    EXPECT_TRUE(PartnerSees("You joined a party."));
    EXPECT_FALSE(Driver::Shows("Ada joined the party.")) << "he couldn't read it behind the list";
    EXPECT_TRUE(panel());
    diary.Write("She comes with him after all", talk.Tell());

    ASSERT_TRUE(Press("BattleSearchPlayerView/bgRect/closeBtn"));
    PassTogether(667);
    EXPECT_EQ(Members(), (std::vector<std::string>{"Traveller", "Ada"}));
    ASSERT_TRUE(Press("PartyMemberMenuWorld/bgRect/closeBtn"));
    EXPECT_TRUE(Together([] { return Driver::Shows("Ada joined the party."); }, 10));
    for (const char* name : {"partyButton", "playerSearchBtn"}) ASSERT_TRUE(Press(name));
    PassTogether(667);
    engine::Vec3 corners[4];
    Driver::Find("scrollList/0/partyButton")->WorldCorners(corners);
    engine::Input::FeedTouch(0, engine::Vec2(corners[0] + corners[2]) * 0.5f, engine::TouchPhase::Began);
    PassTogether(1500);
    EXPECT_TRUE(Driver::Shows("partyInfoPanel")) << Driver::Describe();
    EXPECT_TRUE(Driver::Shows("partyInfoArrowTop") && !Driver::Shows("partyInfoArrowBottom")) << "it hangs below him";
    engine::Input::FeedTouch(0, engine::Vec2(corners[0] + corners[2]) * 0.5f, engine::TouchPhase::Ended);

    ASSERT_TRUE(Press("BattleSearchPlayerView/bgRect/closeBtn"));
    PassTogether(1000);
    EXPECT_TRUE(Driver::Shows("Leader"));
    for (const char* name : {"friendRequestBtn", "battleCloseBtn", "leavePartyBtn", "Yes"}) ASSERT_TRUE(Press(name));
    EXPECT_TRUE(PartnerSees("Traveller has left."));
    Driver::Back();
    EXPECT_TRUE(Together([] { return Driver::Shows("You left the party."); }, 10));
    EXPECT_FALSE(panel());
    EXPECT_EQ(Battle()->PlayerManager()->MyUserInfo()->PartyId(), 0);
    diary.Write("He leaves her party", talk.Tell());
    EXPECT_EQ(diary.Changes(), "");
    partner.reset();
    EXPECT_TRUE(Together([] { return Battle()->PlayerManager()->GetActiveActors().size() == 1; }, 30));
    for (const char* name : {"partyButton", "playerSearchBtn"}) ASSERT_TRUE(Press(name));
    PassTogether(667);
    EXPECT_THAT(TextsOf("BattleSearchPlayerView"),
                testing::StartsWith("Player search | Close | Traveller | Lv.1 | Warrior | Power 221 | Alone | Reload"))
        << "she is gone";
}

class WorldFriendsTest : public PartyBattleTest {
protected:
    /// What the other is to this player: here, there, and for the game server.
    std::string Relations() {
        const std::int64_t me = AppDelegator::Instance()->ConfigInstance()->ViewerID(), other = std::stoll(friendId);
        std::string stored = "0";
        local.Game().Change([&](localworld::Accounts& accounts, auto&) {
            for (const auto& bond : accounts.ById(me)->bonds)
                if (bond.uID == other) stored = std::to_string(bond.fState);
        });
        const auto* info = Battle()->PlayerManager()->GetUserInfoByViewerId(static_cast<std::uint32_t>(other));
        return std::to_string(info->FriendState()) + partner->Ask("bond " + std::to_string(me)) + stored;
    }
    std::string friendId;
};

TEST_F(WorldFriendsTest, WhoIsFoundThereBecomesAFriend) {
    KeepLedger("world_friends");
    ASSERT_TRUE(PlayHomeTogether());
    friendId = partner->Ask("who");
    partner->Ask("world 2");
    QuestShortcut::TakeWorld(2);
    ASSERT_TRUE(Together(IsFighting, 60));
    ASSERT_TRUE(Together([] { return Battle()->PlayerManager()->GetActiveActors().size() == 2; }, 30));

    RoomTalk talk(local.Relay());
    Transcript diary("friendship", "messages");
    PassTogether(3000);
    talk.Tell();
    for (const char* name : {"partyButton", "playerSearchBtn"}) ASSERT_TRUE(Press(name));
    for (const bool isWelcome : {false, true}) {
        for (const char* name : {"scrollList/0", "Friend request", "OK", "scrollList/0"}) ASSERT_TRUE(Press(name));
        EXPECT_EQ(Relations(), "101");
        diary.Write("He asks her", talk.Tell());
        EXPECT_FALSE(Together([] { return Driver::Press("Friend request"); }, 1)) << "he was asked already";
        ASSERT_TRUE(Press("ProfileUI/closeButton"));
        ASSERT_TRUE(PartnerPresses(isWelcome ? "buttonAccept" : "buttonReject"));
        ASSERT_TRUE(PartnerPresses("OK"));
        EXPECT_TRUE(Together([&] { return Relations() == (isWelcome ? "333" : "000"); }, 5)) << Relations();
        diary.Write(isWelcome ? "She accepts" : "She refuses", talk.Tell());
    }
    EXPECT_EQ(diary.Changes(), "");
    ASSERT_TRUE(Press("reloadBtn"));
    EXPECT_TRUE(Driver::Shows("scrollList/0/friendMarkRoot/FriendMark"));
    ASSERT_TRUE(Press("scrollList/0"));
    EXPECT_FALSE(Together([] { return Driver::Shows("Friend request"); }, 1));
}

}  // namespace
