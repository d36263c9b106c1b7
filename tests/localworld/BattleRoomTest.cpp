#include <fmt/format.h>
#include <gmock/gmock.h>

#include <span>

#include "battle/enemies/EnemyAIData.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "localworld/relay/BattleRoom.h"
#include "localworld/relay/Fighter.h"
#include "realtime/ActorSocketType.h"
#include "realtime/SocketConstants.h"
#include "realtime/SpecialStateCommand.h"
#include "realtime/SyncBlob.h"
#include "tests/support/WorldTest.h"

namespace {

using namespace Ostravins;
using localworld::BattleRoom;
using testing::ElementsAre;
using testing::IsEmpty;
using Keys = SocketConstants;
namespace Relay = Ostravins::Relay;

constexpr std::uint32_t swordStroke = 101, arrow = 501, takesAll = 0xFFFFFFFF;  // of DamageParamMasterData

/// The room's side of a battle, without a network.
class BattleRoomTest : public WorldTest {
protected:
    static std::uint32_t IdOf(std::int32_t member) {
        return OstravinsSharedUtil::ConvertActorIdToWithType(static_cast<std::uint32_t>(member), ActorType::Player);
    }
    void Enter(std::int32_t member, BattleJoinType how = BattleJoinType::Normal) {
        ActorSocketType actor;
        actor.ViewerId = member % 10;
        actor.JoinType = how;
        room.OnJoin(member);
        room.OnEvent(member, Keys::EvReadyBattleScene,
                     {{Keys::EvActor, Relay::CustomValue{Keys::ActorSocketType, actor.Serialize()}}});
    }
    template <class... Elements>
    void Send(std::int32_t member, const Elements&... elements) {
        engine::ByteWriter blob;
        (SyncBlob::Add(blob, elements), ...);
        room.OnEvent(member, Keys::EvSyncBattleScene, {{Keys::EvSyncBlob, blob.bytes}});
        room.Step();
    }
    /// The member reports it. Enemies strike players, players strike enemies.
    void Hit(std::int32_t member, std::uint32_t target, std::uint32_t attack = swordStroke) {
        const bool isPlayer = OstravinsSharedUtil::GetTypeFromActorId(target) == ActorType::Player;
        ActorHitAttackElementSocketType hit;
        hit.OffenseActorNr = isPlayer ? standing[1].at(0).SpawnActorId : IdOf(member);
        hit.DefenseActorNr = target;
        hit.ActionId = attack;
        hit.ActionLevel = 1;
        Send(member, hit);
    }
    void Receive(std::int32_t receiver, std::uint8_t code, const Relay::Parameters& data) {
        if (code == Keys::EvReadyBattleScene) {
            hosts.push_back(*Relay::Find<std::int32_t>(data, Keys::EvHostActorId));
            places.push_back(*Relay::Find<std::uint8_t>(data, Keys::EvPartyMemberId));
            frames.push_back(*Relay::Find<std::int32_t>(data, Keys::EvRoomFrame));
        }
        const auto* blob = Relay::Find<std::vector<std::uint8_t>>(data, Keys::EvSyncBlob);
        if (!blob) return;
        EXPECT_TRUE(SyncBlob::ReadAsClient(*blob, [&]<class Element>(Element& element) {
            if constexpr (std::same_as<Element, ActorGetRewardSocketType>) rewarded.push_back(receiver);
            if constexpr (std::same_as<Element, SpawnEnemyElementSocketType>) standing[receiver].push_back(element);
            if constexpr (std::same_as<Element, RecoverPlayerSocketType>)
                recovered.push_back(element.Hp), power = element.BattlePower, regained = element.DeltaLevel;
            if constexpr (std::same_as<Element, ActorLevelUpSocketType>)
                if (receiver == 1) grown.push_back(element.BattlePower);
            if constexpr (std::same_as<Element, KickPlayerSocketType>) kicked.push_back(element.TargetViewerId);
            if constexpr (std::same_as<Element, WorldSyncPlayerSocketType>)
                if (Count(element.AutoHealNextFrame) > 0)
                    resting.push_back({receiver, static_cast<int>(element.ActorId), element.AutoHealInBase});
            if constexpr (std::same_as<Element, WorldSyncPlayerSocketType>)
                if (std::ranges::any_of(element.BuffStatus, std::identity()))
                    strengthened.emplace_back(receiver, static_cast<int>(element.ActorId));
            if constexpr (std::same_as<Element, WorldSyncPlayerSocketType>)
                shown.push_back({receiver, static_cast<int>(element.ActorId), element.AreaId});
            if constexpr (std::same_as<Element, WorldSyncEnemySocketType>)
                left.emplace_back(receiver, static_cast<int>(element.CurrentHp));
            if constexpr (std::same_as<Element, SpawnActorElementSocketType>)
                put.push_back(fmt::format("{} at {} {} in {}, HP {}", element.SpawnActorMasterId, element.Position.x,
                                          element.Position.z, element.AreaId, element.SpawnHp));
            if constexpr (std::same_as<Element, PlayerJoinBattleElementSocketType>)
                joined.emplace_back(receiver, element.ActorNr);
            if constexpr (std::same_as<Element, BattleChatSocketType>) heard.emplace_back(receiver, element.Message);
            if constexpr (std::same_as<Element, ResSpawnTutorialEnemySocketType>)
                named[receiver] = element.EnemyIds.Copy(), lesson = element;
            if constexpr (std::same_as<Element, ZakoTargetLockSocketType>)
                locks.emplace_back(receiver, static_cast<int>(element.CtrlID));
            if constexpr (std::same_as<Element, SyncBuildingElementSocketType>)
                built.push_back(fmt::format(
                    "{}: {} of {} at {} since {}, skill {} {} {}", receiver, element.SpawnStartId, element.OwnerActorId,
                    element.TargetPosition.x, Count(element.SpawnFrame), element.SkillId, element.SkillLevel,
                    element.OptionId));
            if constexpr (std::same_as<Element, ActorGiveDamageElementSocketType>)
                if (receiver == 2) suffered[element.DefenseActorID] = element.RemainHp;
            if (receiver != 1) return;
            if constexpr (std::same_as<Element, ActorGoSpecialStateSocketType>)
                if (element.StateType == static_cast<std::uint8_t>(ActorSpecialState::PlayerAutoHealEnd))
                    rested.push_back(element.IntParams[0]), lastRested = element.TargetActorId;
            if constexpr (std::same_as<Element, ActorGiveDamageElementSocketType>)
                element.ActionId == 0 ? winces.push_back(element.DefenseActorID) : void(last = element);
            if constexpr (std::same_as<Element, ActorBuffUpdateElementSocketType>)
                buffs.push_back(element.UpdateType), lastBuffed = element.TargetActorId;
            if constexpr (std::same_as<Element, GameResultElementSocketType>)
                results.push_back(element.Result), felledLast = element.FinalTargetId;
            if constexpr (std::same_as<Element, DestroyActorElementSocketType>)
                destroyed.emplace_back(element.DestroyActorID, element.Attribute);
            if constexpr (std::same_as<Element, BossActionDecideElementSocketType>) decisions.push_back(element);
            if constexpr (std::same_as<Element, ActorAreaChangeElementSocketType>)
                if (element.ChangeActorId != IdOf(1)) changes.push_back(element);
            if constexpr (std::same_as<Element, EnemySpecialActionSocketType>) acts.push_back(element.TargetActorId);
            if constexpr (std::same_as<Element, ActorStAilmentUpdateElementSocketType>) ailments.push_back(element);
            if constexpr (std::same_as<Element, AreaOwenerChangeElementSocketType>)
                owners.push_back(
                    {element.AreaId, static_cast<int>(element.PrevOwenerId), static_cast<int>(element.NextOwenerId)});
        }));
    }
    std::uint32_t Boss() const {
        return std::ranges::find_if(standing.at(1), [](const auto& enemy) { return enemy.IsBoss; })->SpawnActorId;
    }

    BattleRoom room{{.send = [this](std::int32_t receiver, std::uint8_t code,
                                    const Relay::Parameters& data) { Receive(receiver, code, data); },
                     .publish =
                         [this](const Relay::Properties& changes) {
                             if (const auto* life = Relay::Find<std::int32_t>(changes, Keys::RoomPropertyPartyLife))
                                 partyLife = *life;
                             if (const auto* list = Relay::Find<std::vector<std::int32_t>>(
                                     changes, Keys::RoomPropertyQuestStartMember))
                                 starters = *list;
                         }}};
    std::vector<std::int32_t> hosts, rewarded, frames, starters;
    std::vector<std::uint8_t> places;
    std::vector<std::int64_t> recovered;
    std::uint32_t power = 0, regained = 0;  // of whoever came back, with the levels that he had gained
    std::vector<std::uint32_t> grown;       // how strong somebody is with each new level
    std::vector<std::pair<std::int32_t, std::string>> heard;
    std::map<std::int32_t, std::vector<SpawnEnemyElementSocketType>> standing;
    std::map<std::int32_t, std::vector<std::uint32_t>> named;  // to whom the tutorial shows its enemies
    std::vector<BattleResultType> results;
    std::vector<std::pair<std::uint32_t, int>> destroyed;
    std::vector<std::array<int, 3>> shown;  // to whom, who, and where he is
    std::vector<std::string> put;
    std::vector<BossActionDecideElementSocketType> decisions;
    std::vector<ActorAreaChangeElementSocketType> changes;  // of others than the first player
    std::vector<ActorStAilmentUpdateElementSocketType> ailments;
    std::vector<std::uint32_t> acts;  // who flees or bursts
    std::vector<std::array<int, 3>> owners;
    std::vector<std::string> built;
    std::map<std::uint32_t, std::int32_t> suffered;  // what the second player heard last
    std::vector<std::pair<int, int>> locks;
    std::vector<std::int32_t> rested;
    std::vector<std::uint32_t> winces;
    std::vector<OstravinsSharedUtil::StatusUpdateType> buffs;
    std::uint32_t lastBuffed = 0, lastRested = 0;
    std::vector<std::pair<int, int>> joined, strengthened;  // who heard it, and of whom
    std::vector<std::array<int, 3>> resting;                // and whether at the base
    std::vector<std::pair<int, int>> left;                  // who heard it, and how much HP
    std::vector<std::uint32_t> kicked;
    ActorGiveDamageElementSocketType last;
    ResSpawnTutorialEnemySocketType lesson;
    std::uint32_t felledLast = 0;
    std::int32_t partyLife = -1;
};

TEST_F(BattleRoomTest, EveryMemberIsToldTheSameHostAndHisOwnPlace) {
    room.OnJoin(1);
    room.OnJoin(2);
    room.OnEvent(1, Keys::EvStartBattle, {});
    EXPECT_THAT(starters, ElementsAre(1, 2));
    Enter(2);
    StepSeconds(2);
    Enter(1);
    EXPECT_THAT(hosts, ElementsAre(1, 1));
    EXPECT_THAT(places, ElementsAre(1, 0));
    room.Step();
    EXPECT_THAT(joined, testing::UnorderedElementsAre(std::pair(1, 2), std::pair(2, 1))) << "nobody waits for another";
    EXPECT_EQ(frames[0], 0);
    EXPECT_NEAR(frames[1], 600, 6) << "counted from the start";
    room.OnLeave(2);
    for (const std::int32_t later : {3, 4}) Enter(later);
    EXPECT_THAT(places, ElementsAre(1, 0, 1, 2)) << "the free place first";
}

TEST_F(BattleRoomTest, WhoComesLaterIsShownTheBattleAsItStands) {
    Enter(1);
    EXPECT_THAT(put, ElementsAre("300010001 at 5 -13 in 1, HP 50", "300010001 at -15 14 in 1, HP 100",
                                 "300010001 at 88 16 in 2, HP 150"));
    const std::uint32_t first = standing[1].at(0).SpawnActorId, second = standing[1].at(1).SpawnActorId;
    Hit(1, first);
    EXPECT_GT(last.Damage, 0);
    EXPECT_EQ(last.RemainHp, standing[1][0].SpawnHp - last.Damage);
    const std::int32_t left = last.RemainHp;
    Hit(1, second, takesAll);
    Hit(1, OstravinsSharedUtil::ConvertActorIdToWithType(1, ActorType::Gimmick));
    put.clear();
    Enter(2);
    EXPECT_EQ(put.front(), "300010001 at 5 -13 in 1, HP 21") << "nearly broken";
    ASSERT_EQ(standing[2].size(), standing[1].size() - 1);
    EXPECT_EQ(standing[2].at(0).SpawnActorId, first);
    EXPECT_EQ(standing[2].at(0).SpawnHp, left);
    for (const auto& enemy : standing[2]) EXPECT_EQ(enemy.ActorNr, 0) << "clients would take its HP away";
}

TEST_F(BattleRoomTest, AMobHuntsWhoeverMetItFirst) {
    Enter(1);
    Enter(2);
    const auto lock = [&](std::int32_t member, std::uint32_t driver) {
        ZakoTargetLockSocketType told;
        told.ActorId = OstravinsSharedUtil::ConvertActorIdToWithoutType(standing[1].at(0).SpawnActorId);
        told.CtrlID = driver;
        locks.clear();
        Send(member, told);
    };
    lock(1, 1);
    EXPECT_THAT(locks, ElementsAre(std::pair(1, 1), std::pair(2, 1)));
    lock(2, 2);
    EXPECT_THAT(locks, ElementsAre(std::pair(2, 1))) << "he follows the other's word";
    lock(1, 0);  // lets go
    lock(2, 2);
    EXPECT_THAT(locks, ElementsAre(std::pair(1, 2), std::pair(2, 2)));
    lock(2, 1);  // hands it over
    lock(2, 2);
    EXPECT_THAT(locks, ElementsAre(std::pair(2, 1))) << "it isn't his any more";
    lock(1, 0);
    EXPECT_THAT(locks, ElementsAre(std::pair(1, 0), std::pair(2, 0))) << "whoever got it may let go";
    lock(1, 1);
    room.OnLeave(1);
    lock(2, 2);
    EXPECT_THAT(locks, testing::Contains(std::pair(2, 2))) << "nobody leads it any more";
}

TEST_F(BattleRoomTest, WhoComesBackOfHisOwnAccordBeginsAnew) {
    Enter(1);
    Enter(2);
    Hit(2, IdOf(2));
    const std::int32_t full = last.RemainHp + last.Damage;
    room.OnLeave(2);
    Enter(12, BattleJoinType::QuestIntermediate);  // the same player
    Hit(12, IdOf(12));
    EXPECT_EQ(last.RemainHp + last.Damage, full);
}

TEST_F(BattleRoomTest, NobodyIsThrownOutButWhoStaysAway) {
    Enter(1);
    Enter(2);
    KickPlayerSocketType kick;
    kick.TargetViewerId = 2;
    Send(1, kick);
    EXPECT_THAT(kicked, IsEmpty());
    room.OnLeave(2);
    room.OnLost(2);
    Send(1, kick);  // as his device answers
    EXPECT_THAT(kicked, ElementsAre(2));
}

TEST_F(BattleRoomTest, NobodyAfflictsAnotherPlayerOrSendsHimElsewhere) {
    Enter(1), Enter(2);
    const std::uint8_t area = room.Find(IdOf(1))->area;
    ActorStAilmentRequestElementSocketType faint;
    faint.StAilmentMasterId = 7;
    faint.OwnerActorId = IdOf(2), faint.TargetActorId = IdOf(1);
    ActorAreaChangeElementSocketType change;
    change.ChangeActorId = IdOf(1), change.AreaId = 77;
    Send(2, faint, change);
    EXPECT_THAT(ailments, IsEmpty());
    EXPECT_EQ(room.Find(IdOf(1))->area, area);
}

TEST_F(BattleRoomTest, TheTargetsEndWinsAndAllEarnByEachEnemy) {
    Enter(1);
    Enter(2);
    Hit(2, standing[1].at(0).SpawnActorId, takesAll);
    EXPECT_THAT(rewarded, ElementsAre(1, 2));
    EXPECT_THAT(results, IsEmpty());
    Hit(2, Boss(), takesAll);
    EXPECT_EQ(felledLast, Boss());
    EXPECT_THAT(results, ElementsAre(BattleResultType::Win));
    last.Damage = -1;
    Hit(2, standing[1].at(1).SpawnActorId);
    EXPECT_EQ(last.Damage, -1) << "it is over";
}

TEST_F(BattleRoomTest, WhoseDeviceStillLoadsHasHisPart) {
    room.OnJoin(2), room.OnJoin(3);
    Enter(1);
    const auto mob = std::ranges::find_if(standing[1], [](const auto& enemy) { return !enemy.IsBoss; });
    Hit(1, mob->SpawnActorId, takesAll);
    EXPECT_THAT(rewarded, ElementsAre(1));
    Enter(2);
    EXPECT_THAT(rewarded, ElementsAre(1, 2));
    Enter(3, BattleJoinType::QuestIntermediate);
    EXPECT_THAT(rewarded, ElementsAre(1, 2, 3)) << "though he came later";
}

TEST_F(BattleRoomTest, WhoGrowsIsStrongerAtOnce) {
    Enter(2);
    room.OnLeave(2);
    Enter(12, BattleJoinType::WorldRecovery);
    const std::uint32_t before = power;
    Enter(1);
    const auto strokes = [this] {
        std::int32_t all = 0;
        for (int i = 0; i < 5; ++i) Hit(1, Boss()), all += last.Damage;
        return all;
    };
    const std::int32_t weak = strokes();
    for (int i = 0; i < 60 && grown.empty(); ++i) {
        const auto enemies = standing[1];
        for (const auto& enemy : enemies)
            if (!enemy.IsBoss) Hit(1, enemy.SpawnActorId, takesAll);
        StepSeconds(10), room.Step();
    }
    ASSERT_FALSE(grown.empty());
    EXPECT_GT(grown[0], before);
    EXPECT_GT(strokes(), weak);
    room.OnLeave(1);
    Enter(11, BattleJoinType::WorldRecovery);
    EXPECT_GT(regained, 0u) << "his game has forgotten it";
}

TEST_F(BattleRoomTest, APartyHasItsLivesAndMayGoOn) {
    Enter(1);
    const int lives = partyLife;
    ASSERT_GT(lives, 0);
    Hit(1, IdOf(1));
    const std::int32_t full = last.RemainHp + last.Damage;
    for (int death = 0; death <= lives; ++death) {
        Hit(1, IdOf(1), takesAll);
        EXPECT_EQ(destroyed.back(), std::pair(IdOf(1), death < lives ? 0 : 1));
        Hit(1, IdOf(1));
        if (death == lives) break;
        Send(1, ActorReviveSocketType());
        Hit(1, IdOf(1));
        EXPECT_EQ(last.RemainHp + last.Damage, full / 2);
    }
    EXPECT_EQ(destroyed.size(), static_cast<std::size_t>(lives) + 1) << "the dead don't die";
    EXPECT_EQ(partyLife, 0);
    ActorContinueSocketType onwards, home;
    onwards.IsContinue = true;
    Enter(2);
    Send(2, onwards, home);
    EXPECT_EQ(partyLife, 0) << "their leader decides";
    Send(1, onwards);
    EXPECT_EQ(partyLife, lives);
    Send(1, home);
    EXPECT_THAT(results, IsEmpty()) << "nobody asked";
    for (int death = 0; death <= lives; ++death) Send(1, ActorReviveSocketType()), Hit(1, IdOf(1), takesAll);
    Send(1, home);
    EXPECT_THAT(results, ElementsAre(BattleResultType::Failed));
}

TEST_F(BattleRoomTest, WhatHurtsAPlayerIsHisToTell) {
    Enter(1), Enter(2);
    ActorHitAttackElementSocketType hit;
    hit.DefenseActorNr = IdOf(1), hit.ActionId = takesAll, hit.ActionLevel = 1;
    for (const std::uint32_t offense : {IdOf(2), standing[1].at(0).SpawnActorId}) {
        hit.OffenseActorNr = offense;
        Send(2, hit);
        EXPECT_THAT(destroyed, IsEmpty()) << offense;
    }
    ActorHitAttackElementSocketType cure = hit;
    cure.IsHeal = true;                // one that no sheet knows
    SpawnActorElementSocketType shot;  // its end would be his
    shot.SpawnActorId = IdOf(1), shot.SpawnActorMasterId = arrow, shot.SpawnActorLevel = 1;
    Send(2, cure, shot);
    for (int i = 0; i < 50; ++i) StepSeconds(0.2), room.Step();
    EXPECT_THAT(destroyed, IsEmpty());
    Send(1, hit);
    EXPECT_THAT(destroyed, ElementsAre(std::pair(IdOf(1), 0)));
}

TEST_F(BattleRoomTest, AShotHitsThoughTheWordOfItComesLate) {
    Enter(1);
    const std::uint32_t target = standing[1].at(0).SpawnActorId;
    SpawnActorElementSocketType shot;
    shot.SpawnActorId = OstravinsSharedUtil::ConvertActorIdToWithType(5, ActorType::Bullet);
    shot.SpawnActorMasterId = arrow, shot.SpawnActorLevel = 1, shot.SpawnOwenerId = IdOf(1);
    Send(1, shot);
    for (int i = 0; i < 50 && destroyed.empty(); ++i) StepSeconds(0.2), room.Step();
    ASSERT_THAT(destroyed, ElementsAre(std::pair(shot.SpawnActorId, 0)));
    ActorHitAttackElementSocketType hit;
    hit.OffenseActorNr = shot.SpawnActorId, hit.DefenseActorNr = target;
    hit.ActionId = swordStroke, hit.ActionLevel = 1;
    Send(1, hit);
    EXPECT_EQ(last.DefenseActorID, target);
    EXPECT_GT(last.Damage, 0);
    last = {};
    StepSeconds(11);
    room.Step();
    Send(1, hit);
    EXPECT_EQ(last.Damage, 0) << "nobody remembers it";
}

TEST_F(BattleRoomTest, WhatAnEnemyStruckAsItFellCounts) {
    Enter(1);
    Enter(2);
    Hit(2, standing[1].at(0).SpawnActorId, takesAll);
    Hit(1, IdOf(1));
    EXPECT_EQ(last.DefenseActorID, IdOf(1)) << "his own device has shown the blow already";
    EXPECT_GT(last.Damage, 0);
    last = {};
    StepSeconds(11);
    room.Step();
    Hit(1, IdOf(1));
    EXPECT_EQ(last.Damage, 0);
}

TEST_F(BattleRoomTest, TimeRunsOut) {
    Enter(1);
    StepSeconds(890);
    room.Step();
    EXPECT_THAT(results, IsEmpty());
    StepSeconds(11);
    room.Step();
    EXPECT_THAT(results, ElementsAre(BattleResultType::TimeUp));
}

TEST_F(BattleRoomTest, ABossGoesOnDecidingWhileSomebodyIsThere) {
    Enter(1), Enter(2);
    StepSeconds(4);
    room.Step();
    EXPECT_THAT(decisions, IsEmpty()) << "nobody is in its area";
    ActorAreaChangeElementSocketType change;
    change.ChangeActorId = IdOf(1);
    change.AreaId = std::ranges::find(standing[1], Boss(), &SpawnEnemyElementSocketType::SpawnActorId)->AreaId;
    Send(1, change);
    StepSeconds(0.5);
    room.Step();
    EXPECT_THAT(decisions, IsEmpty()) << "he is on his way";
    StepSeconds(3);
    room.Step();
    ASSERT_EQ(decisions.size(), 1u);
    EXPECT_EQ(decisions[0].BossActorId, Boss());
    EXPECT_EQ(decisions[0].TargetActorId, IdOf(1));
    EXPECT_EQ(ShortVector2::FromPosition(decisions[0].Paths[0]),
              std::ranges::find(standing[1], Boss(), &SpawnEnemyElementSocketType::SpawnActorId)->SpawnPosition)
        << "it sets out where it stands";
    EXPECT_GT(decisions[0].ActionId, 0);
    BossActionDecideElementSocketType done;
    done.BossActorId = OstravinsSharedUtil::ConvertActorIdToWithoutType(Boss());
    done.ActionNumber = decisions[0].ActionNumber;
    done.PathNum = 1;
    for (const auto& [member, place] : {std::pair(2, 100.0f), {1, 102.0f}, {1, 104.0f}, {2, 108.0f}}) {
        done.Paths = {{place, 0, 0}};
        Send(member, done);
    }
    StepSeconds(1);
    room.Step();
    ASSERT_EQ(decisions.size(), 2u);
    EXPECT_NE(decisions[1].ActionNumber, decisions[0].ActionNumber);
    EXPECT_EQ(decisions[1].Paths[0].x, 104) << "where it stands for who leads";

    Hit(1, Boss());
    change.AreaId = 3;
    Send(1, change);
    for (int second = 0; second < 90 && changes.empty(); ++second) StepSeconds(1), room.Step();
    EXPECT_EQ(decisions.back().ActionType, AIShared::BehaviorActionType::AreaChange) << "it goes after him";
    EXPECT_EQ(decisions.back().TargetActorId, 3u) << "by the way to his area";
    ASSERT_FALSE(changes.empty());
    EXPECT_EQ(std::tuple(changes.back().ChangeActorId, changes.back().AreaId, changes.back().PointId),
              std::tuple(Boss(), 3, 1));
}

TEST_F(BattleRoomTest, TheKingsBroodIsReadyWhenItCalls) {
    constexpr std::uint8_t call = 4;
    Enter(1);
    ActorAreaChangeElementSocketType change;
    change.ChangeActorId = IdOf(1);
    change.AreaId = 2;
    Send(1, change);
    standing[1].clear();
    const auto isCalling = [&] { return !decisions.empty() && decisions.back().ActionId == call; };
    for (int i = 0; i < 200 && !isCalling(); ++i) {
        ASSERT_THAT(standing[1], IsEmpty()) << "they come when they are called";
        StepSeconds(1), room.Step();
    }
    ASSERT_TRUE(isCalling());
    ASSERT_FALSE(standing[1].empty());
    for (const auto& child : standing[1])
        EXPECT_EQ(child.TriggerId, OstravinsSharedUtil::ConvertActorIdToWithoutType(decisions.back().BossActorId));
}

TEST_F(BattleRoomTest, ANearlyBeatenGoblinFlees) {
    constexpr std::uint32_t goblin = 100030001;
    Enter(1);
    const std::uint32_t id =
        std::ranges::find(standing[1], goblin, &SpawnEnemyElementSocketType::SpawnActorMasterId)->SpawnActorId;
    for (int i = 0; i < 50 && acts.empty(); ++i) Hit(1, id), StepSeconds(0.6), room.Step();
    EXPECT_THAT(acts, ElementsAre(OstravinsSharedUtil::ConvertActorIdToWithoutType(id)));
    EXPECT_THAT(destroyed, IsEmpty()) << "it is still to be seen";
    StepSeconds(2);
    room.Step();
    EXPECT_THAT(destroyed, ElementsAre(std::pair(id, 0)));
    EXPECT_THAT(rewarded, IsEmpty());
}

TEST_F(BattleRoomTest, WhoeverRanAwayComesBackToItsNest) {
    constexpr std::uint8_t outOfRange = 255;
    Enter(1);
    const SpawnEnemyElementSocketType mob = standing[1].at(0);
    EnemySpecialActionSocketType flight;
    flight.TargetActorId = OstravinsSharedUtil::ConvertActorIdToWithoutType(mob.SpawnActorId);
    flight.PlayTimeLineId = outOfRange;
    Send(1, flight);
    EXPECT_THAT(destroyed, ElementsAre(std::pair(mob.SpawnActorId, 0)));
    standing[1].clear();
    for (int i = 0; i < 2; ++i) StepSeconds(45), room.Step();
    ASSERT_EQ(standing[1].size(), 1u);
    EXPECT_EQ(standing[1][0].SpawnActorMasterId, mob.SpawnActorMasterId);
}

TEST_F(BattleRoomTest, PoisonHurtsAndEnds) {
    Enter(1);
    ActorStAilmentRequestElementSocketType poison;
    poison.StAilmentMasterId = 1;
    poison.OwnerActorId = IdOf(1);
    poison.TargetActorId = standing[1].at(0).SpawnActorId;
    using Update = OstravinsSharedUtil::StatusUpdateType;
    while (ailments.empty() || ailments.back().UpdateType != Update::Rise) Send(1, poison);
    EXPECT_GT(ailments.back().Value, 0);
    StepSeconds(3);
    room.Step();
    Enter(2);
    const std::int32_t healthy = standing[1].at(0).SpawnHp, bite = healthy - standing[2].at(0).SpawnHp;
    EXPECT_GT(bite, 0);
    ailments.clear();
    for (int i = 0; i < 30 && ailments.empty(); ++i) StepSeconds(1), room.Step();
    ASSERT_EQ(ailments.size(), 1u);
    EXPECT_EQ(ailments[0].UpdateType, Update::Finish);
    Enter(3);
    EXPECT_EQ(healthy - standing[3].at(0).SpawnHp, 4 * bite) << "each two seconds; the last one is its end";
}

TEST_F(BattleRoomTest, ABlowWakesWhoHasFainted) {
    Enter(1);
    ActorStAilmentRequestElementSocketType faint;
    faint.StAilmentMasterId = 7, faint.OwnerActorId = standing[1].at(0).SpawnActorId, faint.TargetActorId = IdOf(1);
    Send(1, faint);
    ASSERT_EQ(ailments.size(), 1u);
    room.Step();
    EXPECT_EQ(ailments.size(), 1u);
    Hit(1, IdOf(1));
    room.Step();
    ASSERT_EQ(ailments.size(), 2u);
    EXPECT_EQ(ailments[1].UpdateType, OstravinsSharedUtil::StatusUpdateType::Finish);
}

TEST_F(BattleRoomTest, StrokesMakeAnEnemyWinceAndHeavyOnesFaint) {
    constexpr std::uint32_t smash = 1002;
    constexpr auto isFainting = [](const auto& update) { return update.StAilmentMasterId == 7; };
    Enter(1);
    // The strongest one bears many.
    const std::uint32_t enemy =
        std::ranges::max_element(standing[1], {}, &SpawnEnemyElementSocketType::SpawnHp)->SpawnActorId;
    for (const std::uint32_t stroke : {smash, smash, smash, smash, swordStroke, swordStroke}) Hit(1, enemy, stroke);
    EXPECT_GT(last.RemainHp, 0);
    EXPECT_THAT(winces, testing::Contains(enemy));
    EXPECT_THAT(ailments, testing::Contains(testing::Truly(isFainting)).Times(1)) << "it bears as much again";
}

TEST_F(BattleRoomTest, WhoComesBackFindsHimselfAsHeLeft) {
    Enter(1);
    Enter(2);
    Hit(2, IdOf(2));
    const std::int32_t left = last.RemainHp;
    room.OnLeave(2);
    Enter(12, BattleJoinType::WorldRecovery);  // the same player under a new number
    EXPECT_THAT(recovered, ElementsAre(left));
    EXPECT_GT(power, 0u);
    EXPECT_THAT(rewarded, ElementsAre(12)) << "what he had gathered";
    ActorAreaChangeElementSocketType change;
    change.ChangeActorId = IdOf(1);
    change.AreaId = 2;
    Send(1, change);
    Enter(3, BattleJoinType::QuestIntermediate);
    room.Step();
    using Sight = std::array<int, 3>;
    EXPECT_THAT(shown, testing::UnorderedElementsAre(Sight{1, 3, 1}, Sight{12, 3, 1}, Sight{3, 1, 2}, Sight{3, 12, 1}));
}

TEST_F(BattleRoomTest, AnAreaGoesToTheFirstAndThenToWhoIsLeft) {
    using Change = std::array<int, 3>;
    Enter(1);
    EXPECT_THAT(owners, ElementsAre(Change{1, 0, 1}));
    Enter(2);
    owners.clear();
    ActorAreaChangeElementSocketType change;
    for (const std::int32_t member : {1, 2}) {
        change.ChangeActorId = IdOf(member);
        change.AreaId = 5;
        Send(member, change);
    }
    EXPECT_THAT(owners, ElementsAre(Change{1, 1, 2}, Change{5, 0, 1}, Change{1, 2, 0}));
    change.ChangeActorId = IdOf(1);
    change.AreaId = 6;
    Send(1, change);
    EXPECT_THAT(std::span(owners).subspan(3), ElementsAre(Change{5, 1, 2}, Change{6, 0, 1}));
    Send(1, change);
    EXPECT_EQ(owners.back(), (Change{6, 1, 1})) << "on his way back to the same place he forgot that it is his";
    room.OnLeave(2);
    room.Step();
    EXPECT_EQ(owners.back(), (std::array{5, 2, 0}));
}

TEST_F(BattleRoomTest, TheTutorialIsToldWhoLivesAroundAPoint) {
    Enter(1);
    Enter(2);
    room.Step();
    std::vector<std::uint32_t> there;
    for (const auto& enemy : standing[1])
        if (enemy.PointId == 1 && !enemy.IsBoss)
            there.push_back(OstravinsSharedUtil::ConvertActorIdToWithoutType(enemy.SpawnActorId));
    SpawnTutorialEnemySocketType request;
    request.PointId = 1;
    Send(1, request);
    EXPECT_THAT(there, testing::Not(IsEmpty()));
    EXPECT_THAT(named, ElementsAre(testing::Pair(1, testing::UnorderedElementsAreArray(there))));
    for (std::size_t i = 0; i < there.size(); ++i) {
        const auto enemy = std::ranges::find(standing[1], lesson.EnemyIds[i], [](const auto& one) {
            return OstravinsSharedUtil::ConvertActorIdToWithoutType(one.SpawnActorId);
        });
        ASSERT_NE(enemy, standing[1].end());
        EXPECT_GT(lesson.EnemyHps[i], 0u);
        EXPECT_EQ(lesson.EnemyLevels[i], enemy->SpawnActorLevel);
        EXPECT_EQ(lesson.EnemyPositions[i], enemy->SpawnPosition);
    }
}

TEST_F(BattleRoomTest, ABuildingStrikesCrumblesAndIsShownToWhoComesLater) {
    Enter(1);
    ActorUseSkillElementSocketType use;
    use.SkillId = 6001;
    use.SkillLevel = 1;
    use.SpawnStartId = 77;
    use.OptionId = 5;
    use.TargetPosition = {2, 0, 0};
    use.ActionRiseFrame = RoomFrame{40};
    Send(1, use);
    const std::uint32_t building = OstravinsSharedUtil::ConvertActorIdToWithType(77, ActorType::Building);
    ActorHitAttackElementSocketType hit;
    hit.OffenseActorNr = building;
    hit.DefenseActorNr = standing[1].at(0).SpawnActorId;
    hit.ActionId = 6001;
    hit.ActionLevel = 1;
    Send(1, hit);
    EXPECT_GT(last.Damage, 0);
    ActorBuffRequestElementSocketType strength;
    strength.OwnerActorId = building;
    strength.TargetActorId = IdOf(1);
    for (const bool isOff : {false, true}) strength.BuildingOff = isOff, Send(1, strength);
    using Update = OstravinsSharedUtil::StatusUpdateType;
    EXPECT_THAT(buffs, ElementsAre(Update::Rise, Update::Finish));

    StepSeconds(1);
    Enter(2, BattleJoinType::QuestIntermediate);
    std::int32_t left = 0;
    for (int second = 0; second < 3; ++second) {
        StepSeconds(1), room.Step();
        if (!built.empty() && left == 0) left = room.Find(building)->Hp();
    }
    EXPECT_THAT(built, ElementsAre("2: 77 of 1 at 2 since 899, skill 6001 1 5"));
    EXPECT_EQ(suffered[building], left) << "and as worn as it is";
    for (int second = 0; second < 600 && destroyed.empty(); ++second) StepSeconds(1), room.Step();
    EXPECT_THAT(destroyed, ElementsAre(std::pair(building, 0)));
}

TEST_F(BattleRoomTest, AnEnemysBuffIsRaisedOnceHoweverManySeeIt) {
    Enter(1);
    Enter(2);
    ActorBuffRequestElementSocketType cry;
    cry.BuffMasterId = 1;
    cry.BuffLevel = 1;
    cry.OwnerActorId = cry.TargetActorId = standing[1].at(0).SpawnActorId;
    cry.EnemySignature = 3;
    for (const std::int32_t member : {1, 2}) Send(member, cry);
    EXPECT_EQ(buffs.size(), 1u);
    StepSeconds(2);
    Send(2, cry);
    EXPECT_EQ(buffs.size(), 2u) << "it does so again";
    for (int second = 0; second < 60; ++second) StepSeconds(1), room.Step();
    using Update = OstravinsSharedUtil::StatusUpdateType;
    EXPECT_THAT(buffs, ElementsAre(Update::Rise, Update::Rise, Update::Finish));
    EXPECT_EQ(lastBuffed, cry.TargetActorId);
    cry.OwnerActorId = cry.TargetActorId = IdOf(1);
    Send(1, cry);
    Enter(3, BattleJoinType::QuestIntermediate);
    room.Step();
    EXPECT_THAT(strengthened, ElementsAre(std::pair(3, 1))) << "whoever comes meanwhile sees it";
    room.OnLeave(1);
    Enter(1, BattleJoinType::WorldRecovery);
    Enter(4, BattleJoinType::QuestIntermediate);
    room.Step();
    EXPECT_EQ(strengthened.size(), 1u) << "it has ended with his visit";
    const std::size_t before = buffs.size();
    Hit(2, IdOf(2), takesAll);
    cry.OwnerActorId = cry.TargetActorId = IdOf(2);
    Send(1, cry);
    EXPECT_EQ(buffs.size(), before) << "the fallen is not to be strengthened";
}

TEST_F(BattleRoomTest, NobodyWeakensAnotherOrRestsForHim) {
    Enter(1);
    Enter(2);
    ActorBuffRequestElementSocketType weakness;
    weakness.BuffMasterId = 3, weakness.BuffLevel = 1;
    weakness.OwnerActorId = standing[1].at(0).SpawnActorId, weakness.TargetActorId = IdOf(1);
    Send(2, weakness);
    EXPECT_THAT(buffs, IsEmpty());
    Send(1, weakness);
    EXPECT_EQ(buffs.size(), 1u) << "he has felt the blow himself";
    ActorGoSpecialStateSocketType rest;
    rest.TargetActorId = 1, rest.StateType = static_cast<std::uint8_t>(ActorSpecialState::PlayerAutoHealEnd);
    Send(2, rest);
    EXPECT_EQ(lastRested, 2u) << "the others would see him with the HP of whoever says it";
}

TEST_F(BattleRoomTest, WhatAPlayerHealsAtRestIsHis) {
    Enter(1);
    Hit(1, IdOf(1));
    const std::int32_t full = last.RemainHp + last.Damage;
    Hit(1, IdOf(1));
    const std::int32_t before = last.RemainHp;
    ActorGoSpecialStateSocketType rest;
    rest.ClientRoomFrame = 0;
    rest.StateType = static_cast<std::uint8_t>(ActorSpecialState::PlayerAutoHealStart);
    Send(1, rest);
    Enter(2, BattleJoinType::QuestIntermediate);
    room.Step();
    EXPECT_THAT(resting, ElementsAre(std::array{2, 1, 0})) << "whoever comes meanwhile sees him rest";
    rest.StateType = static_cast<std::uint8_t>(ActorSpecialState::PlayerAutoHealEnd);
    Send(1, rest);
    ASSERT_EQ(rested.size(), 1u);
    EXPECT_GT(rested[0], before);
    ASSERT_LT(rested[0], full);
    StepSeconds(20), room.Step();
    Hit(1, IdOf(1));
    EXPECT_EQ(last.RemainHp, rested[0] - last.Damage) << "he has been up since";
    Send(1, ActorHealAtHomeElementSocketType());
    Hit(1, IdOf(1));
    EXPECT_EQ(last.RemainHp + last.Damage, full);
    for (int i = 0; i < 4; ++i) Hit(1, IdOf(1));
    rest.StateType = static_cast<std::uint8_t>(ActorSpecialState::PlayerAutoHealStart);
    rest.ClientRoomFrame = Count(room.Now());
    rest.IntParamNum = 1, rest.IntParams = std::vector{1};
    Send(1, rest);
    Enter(3, BattleJoinType::QuestIntermediate);
    room.Step();
    EXPECT_EQ(resting.back(), (std::array{3, 1, 1})) << "where he heals sooner";
}

TEST_F(BattleRoomTest, WhoComesLateHearsHowMuchTheBossHasLeft) {
    Enter(1);
    Hit(1, Boss());
    Enter(2, BattleJoinType::QuestIntermediate);
    EXPECT_EQ(std::ranges::count(standing[2], Boss(), &SpawnEnemyElementSocketType::SpawnActorId), 0)
        << "it doesn't begin anew for him";
    StepSeconds(4), room.Step();  // his battle begins
    EXPECT_THAT(left, testing::Contains(std::pair(2, last.RemainHp)));
}

TEST_F(BattleRoomTest, WhoComesBackRestsOnlyWhenHeSaysSo) {
    Enter(1);
    for (int i = 0; i < 3; ++i) Hit(1, IdOf(1));
    ActorGoSpecialStateSocketType rest;
    rest.StateType = static_cast<std::uint8_t>(ActorSpecialState::PlayerAutoHealStart);
    Send(1, rest);
    room.OnLeave(1);
    Enter(11, BattleJoinType::WorldRecovery);
    Enter(2, BattleJoinType::QuestIntermediate);
    room.Step();
    EXPECT_TRUE(resting.empty()) << "on his own device he stands there as hurt as he was";
}

TEST_F(BattleRoomTest, WhatOneSaysAllHear) {
    Enter(1);
    Enter(2);
    BattleChatSocketType chat;
    chat.Message = "Over here!";
    Send(2, chat);
    EXPECT_THAT(heard, testing::Contains(std::pair(1, std::string("Over here!"))));
}

}  // namespace
