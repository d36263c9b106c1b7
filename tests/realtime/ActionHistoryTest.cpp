/*
 * Checks the log that keeps a battle's commands until their step has come and then hands them to a
 * callback, one by one. A client's own commands are recorded with a step and, in most cases here,
 * also collected for sending; those of others come from the relay and may wait some steps longer.
 * The tests record, let steps pass through UpdateLogic, and look at what rose and in which order.
 */
#include <gmock/gmock.h>

#include "battle/world/HitEvent.h"
#include "realtime/ActionHistoryManager.h"
#include "realtime/ActionMessages.h"
#include "realtime/BattleFlowMessages.h"
#include "realtime/HitMessages.h"
#include "realtime/SocialMessages.h"
#include "realtime/SpawnMessages.h"
#include "tests/support/Allocations.h"
#include "tests/support/WorldTest.h"

namespace {

using namespace Ostravins;
using testing::ElementsAre;

class ActionHistoryTest : public WorldTest {
protected:
    ActionHistoryTest() {
        log.Init();
        log.SetMyActorNr(1);
    }
    // Runs one step and gives the types that rose, in their order. The log carries on between
    // calls, so what rose once does not come again, and a late step brings everything that is due
    // by then.
    std::vector<int> Rise(int frame) {
        std::vector<int> risen;
        log.UpdateLogic(BattleStep{frame}, [&](ActionCommandData& command) {
            risen.push_back(static_cast<int>(command.ActionType));
            // A copy, to be examined after the step. If nothing rises, it still holds the command
            // from an earlier call.
            last = command;
            // True ends the step. A test sets endsAt to the type after which the rest shall wait.
            return endsAt == command.ActionType;
        });
        return risen;
    }
    ActionHistoryManager log;
    ActionCommandData last;
    ActionType endsAt = ActionType::None;
};

TEST_F(ActionHistoryTest, CommandsRiseByTheirStepThenInOrder) {
    log.RegistMoveCommand(BattleStep{100}, 30, ActorType::Player, 1, {1, 2, 3});
    log.RegistHitCommand(BattleStep{100}, LocalTime{7}, {}, 3);
    ActorStartAttackElementSocketType attack;
    attack.ActorNr = 2;
    attack.ClientRoomFrame = 3;
    attack.AttackPatternId = 9;
    log.RegistAttackCommandFromRelay(BattleStep{100}, attack, ActorType::Player);
    ActorBuffUpdateElementSocketType buff;
    buff.ClientRoomFrame = 3;
    log.RegistBuffCommandFromRelay(BattleStep{100}, RoomFrame{}, buff);

    // The move and the hit. What came from the relay is not sent out again.
    ASSERT_EQ(log.CurrentRelaySendCommandNum(), 2u);
    EXPECT_EQ(log.GetRelaySendData()[1].OrderId, 1) << "what is only sent takes no number";
    EXPECT_EQ(log.GetRelaySendData()[1].HitCommand.BossActionCount, 3);
    EXPECT_THAT(Rise(99), ElementsAre());
    EXPECT_THAT(Rise(100), ElementsAre(static_cast<int>(ActionType::Move)));
    EXPECT_EQ(last.MoveCommand.TargetPosition.y, 2);
    // The buff is due at 100 + 3, its sender's frame. The attack of the same frame waits two steps
    // more, 100 + 2 + 3 = 105, which is why 104 brings nothing.
    EXPECT_THAT(Rise(103), ElementsAre(static_cast<int>(ActionType::BuffUpdate)));
    EXPECT_THAT(Rise(104), ElementsAre());
    EXPECT_THAT(Rise(105), ElementsAre(static_cast<int>(ActionType::Attack)));
    EXPECT_EQ(last.CommandOwenerId, 2);
    EXPECT_EQ(last.AttackCommand.AttackId, 9);

    ActorStAilmentUpdateElementSocketType poison;
    poison.StAilmentMasterId = 2, poison.Value = 35;
    log.RegistStAilmentCommandFromRelay(BattleStep{110}, RoomFrame{}, poison);
    EXPECT_THAT(Rise(200), ElementsAre(static_cast<int>(ActionType::StAilmentUpdate)));
    EXPECT_EQ(last.StAilmentCommand.Value, 35);
}

TEST_F(ActionHistoryTest, NobodyOvertakesHimselfOnASlowLine) {
    // Two of his packets arrive at once.
    ActorCoordinateForMySelfElementSocketType first, second;
    first.ActorNr = second.ActorNr = 2;
    first.ArrivalFrame = second.ArrivalFrame = 5;
    first.ClientRoomFrame = 9, second.ClientRoomFrame = 0;
    first.TargetPosition = {1, 0, 0}, second.TargetPosition = {2, 0, 0};
    ActorCoordinateForMySelfElementSocketType end;
    end.ActorNr = 2;
    // The two ends name no target and never rise, so two of his four messages count. His first is
    // due at 100 + 2 + 9 = 111. His second would be due at 102, but waits behind the first, or he
    // would end at the older place.
    for (const auto* place : {&first, &end, &second, &end})
        log.RegistMoveCommandFromRelay(BattleStep{100}, *place, ActorType::Player);
    second.ActorNr = 3;
    log.RegistMoveCommandFromRelay(BattleStep{100}, second, ActorType::Player);
    EXPECT_EQ(Rise(102).size(), 1u) << "others don't wait for him";
    EXPECT_EQ(last.CommandOwenerId, 3);
    EXPECT_EQ(Rise(111).size(), 2u);
    EXPECT_EQ(last.MoveCommand.TargetPosition.x, 2) << "where he stands now";
}

TEST_F(ActionHistoryTest, WhoClaimsToActMinutesLaterActsAtOnceAndHoldsNobodyUp) {
    ActorStartAttackElementSocketType attack;
    attack.ActorNr = 2;
    // Taken at its word, this would be due at step 20102. A delay so long is not believed: the
    // attack rises after the usual two steps, with the level that was recorded behind it.
    attack.ClientRoomFrame = 20'000;
    log.RegistAttackCommandFromRelay(BattleStep{100}, attack, ActorType::Player);
    log.RegistLevelUpCommandFromRelay(BattleStep{100}, {});
    EXPECT_THAT(Rise(102), ElementsAre(static_cast<int>(ActionType::Attack), static_cast<int>(ActionType::Levelup)));
}

TEST_F(ActionHistoryTest, ALevelHealsTheWoundsOfBefore) {
    ActorGiveDamageElementSocketType blow;
    blow.ClientRoomFrame = 3;
    log.RegistDamageCommandFromRelay(BattleStep{100}, blow, {});
    // The blow is due at 105 and the level has no frame to wait for. When both are overdue they
    // must come as recorded: in the other order the blow would wound him after the healing.
    log.RegistLevelUpCommandFromRelay(BattleStep{100}, {});
    EXPECT_THAT(Rise(110), ElementsAre(static_cast<int>(ActionType::GiveDamage), static_cast<int>(ActionType::Levelup)))
        << "told at once";
}

TEST_F(ActionHistoryTest, OneThatEndsTheStepLeavesTheRestToTheNext) {
    endsAt = ActionType::Avoid;
    log.RegistMoveCommand(BattleStep{1}, 0, ActorType::Player, 1, {});
    log.RegistAvoidCommand(BattleStep{1}, 0, ActorType::Player, 1, {});
    log.RegistAttackCommand(BattleStep{1}, ActorType::Player, 1, 5, {});
    // The move and the avoiding rise, and the avoiding ends the step. The attack was due as well
    // and is not lost: the same step asked again brings it.
    EXPECT_EQ(Rise(5).size(), 2u);
    EXPECT_THAT(Rise(5), ElementsAre(static_cast<int>(ActionType::Attack)));
}

TEST_F(ActionHistoryTest, OneThatFailsNeitherStopsNorRepeatsTheOthers) {
    for (int i = 0; i < 3; ++i) log.RegistAttackCommand(BattleStep{1}, ActorType::Player, 1, i, {});
    std::vector<int> risen;
    for (int step = 1; step < 3; ++step)
        log.UpdateLogic(BattleStep{step}, [&](ActionCommandData& command) {
            risen.push_back(command.AttackCommand.AttackId);
            if (risen.size() == 2) throw std::runtime_error("an actor's own fault");
            return false;
        });
    EXPECT_THAT(risen, ElementsAre(0, 1, 2));
    ExpectCaughtErrors(1);
}

TEST_F(ActionHistoryTest, WhatIsRecordedWhileRisingWaitsForTheNextStep) {
    log.RegistMoveCommand(BattleStep{1}, 0, ActorType::Player, 1, {});
    int risen = 0;
    const auto again = [&](ActionCommandData&) {
        // Recorded for a step that is already running, it would keep UpdateLogic busy without end
        // if it rose at once. The limit of 5 lets the test fail instead of hang.
        if (++risen < 5) log.RegistMoveCommand(BattleStep{1}, 0, ActorType::Player, 1, {});
        return false;
    };
    log.UpdateLogic(BattleStep{1}, again);
    EXPECT_EQ(risen, 1);
    log.UpdateLogic(BattleStep{1}, again);
    EXPECT_EQ(risen, 2);
}

TEST_F(ActionHistoryTest, WaitingCommandsOutliveTheRing) {
    // This one waits while 3000 others are recorded after it. They rise in pairs at first and then
    // a thousand at once, so the log has to make room without losing or overwriting it.
    log.RegistAttackCommand(BattleStep{1'000'000}, ActorType::Player, 1, 77, {});
    for (int i = 0; i < 2000; ++i) {
        log.RegistAttackCommand(BattleStep{i}, ActorType::Player, 1, i, {});
        if (i % 2) Rise(i);
    }
    for (int i = 0; i < 1000; ++i) log.RegistAttackCommand(BattleStep{900'000}, ActorType::Player, 1, i, {});
    EXPECT_EQ(Rise(900'000).size(), 1000u);
    EXPECT_EQ(Rise(1'000'000).size(), 1u);
    EXPECT_EQ(last.AttackCommand.AttackId, 77);
    // Nothing was cleared, so 3001 attacks were offered for sending. The number stops at the
    // maximum, and the log complains.
    EXPECT_EQ(log.CurrentRelaySendCommandNum(), ActionHistoryManager::RelaySendDataMax);
    EXPECT_TRUE(HasComplaint("too many in one packet"));
}

TEST_F(ActionHistoryTest, StepsTakeNoMemoryOnceWarm) {
    if (!CanCountAllocations()) GTEST_SKIP();
    const auto steps = [&] {
        for (int step = 0; step < 20; ++step) {
            for (int i = 0; i < 500; ++i) log.RegistAttackCommandFromRelay(BattleStep{step}, {}, ActorType::Player);
            for (int i = 0; i < 10; ++i) log.RegistMoveCommand(BattleStep{step}, 0, ActorType::Player, 1, {});
            log.UpdateLogic(BattleStep{step}, [](ActionCommandData&) { return false; });
            log.ClearRelaySendData();
        }
        // The last attacks come at step 19 and are due soon after; this late step empties the log,
        // so that both rounds start alike.
        log.UpdateLogic(BattleStep{100}, [](ActionCommandData&) { return false; });
    };
    // The first round may take what memory it needs. Only the second, which finds it ready, is
    // counted.
    steps();
    EXPECT_EQ(CountAllocations(steps), 0u);
}

TEST_F(ActionHistoryTest, NothingOfAnOlderCommandShows) {
    // Fills the log's places over and over with values other than zero. Anything a later command
    // does not set itself would then show as a leftover of -1 or true.
    for (int i = 0; i < 800; ++i) {
        log.RegistMoveCommand(BattleStep{0}, -1, ActorType::Player, 1, {-1, -1, -1});
        Rise(0);
    }
    log.RegistAttackCommand(BattleStep{0}, ActorType::Player, 1, 5, {});
    Rise(0);
    EXPECT_FALSE(last.AttackCommand.IsSpotAttack);
    SpawnEnemyElementSocketType boss;
    boss.IsBoss = true;
    boss.ActorNr = 3;
    boss.SpawnHp = 5000;
    log.RegistSpawnEnemyCommandFromRelay(BattleStep{0}, RoomFrame{9}, boss, {});
    Rise(2);
    // A boss does not take the 5000 from its message. The target and type were not told either,
    // and must be at their defaults.
    EXPECT_EQ(last.SpawnActorCommand.SpawnHp, 10);
    EXPECT_EQ(last.SpawnActorCommand.TargetId, 0u);
    EXPECT_EQ(last.SpawnActorCommand.SpawnActorType, ActorType::None);
}

TEST_F(ActionHistoryTest, MessagesKeepWithinTheirPlaces) {
    UpdatePartyConditionSocketType party;
    // Both the claimed 255 and the six ids are more than a command's four places. The number is
    // cut to 4, and the fourth place holds the fourth id.
    party.PlayerNum = 255;
    party.PlayerIds = engine::List<std::uint32_t>(6);
    for (std::uint32_t i = 0; i < 6; ++i) party.PlayerIds[i] = i + 1;
    log.RegistUpdatePartyConditionFromRelay(BattleStep{0}, party);
    Rise(0);
    EXPECT_EQ(last.UpdatePartyConditionCommand.MemberNum, 4);
    EXPECT_EQ(last.UpdatePartyConditionCommand.MemberActorId4, 4u);

    ActorCoordinateForMySelfElementSocketType place;
    log.RegistMoveCommandFromRelay(BattleStep{0}, place, ActorType::Player);
    EXPECT_TRUE(Rise(100).empty()) << "it only tells where its sender is";
}

}  // namespace
