/*
 * Follows commands from the client that records them to another that hears of them. The log of the
 * recorder is here, that of the listener is there; what is recorded here is checked in the data to
 * be sent and as it rises, then made into a message and given to the other log. The first test
 * goes the whole way, the second stops at the sending, and the last two mostly begin with a
 * message. The checks share both logs, so each must leave nothing behind that the next would count
 * as its own.
 */
#include <gtest/gtest.h>

#include "battle/actors/OstravinsDamageParameter.h"
#include "battle/enemies/EnemyAIData.h"
#include "battle/world/HitEvent.h"
#include "battle/world/StatusEffectContainer.h"
#include "realtime/ActionHistoryManager.h"
#include "realtime/CommandFields.h"
#include "tests/support/BattleBench.h"

namespace {

using namespace Ostravins;
using Data = ActionCommandData;
using enum ActorType;
using ApplyType = StatusEffectContainer_ApplyType;
using Behaviour = AIShared::BehaviorActionType;
using Equip = UseDamageEquipParamType;
using engine::Vec3;

/// What one client records, and what it is for the others.
class CommandWayTest : public BattleBench {
protected:
    // The two clients count their steps differently. A command that kept its sender's step of 100
    // would rise too early for the one who is at 500.
    static constexpr BattleStep Now{100}, ThereNow{500};
    static constexpr LocalTime Time{77};
    // Whether a command also rises for the one who recorded it, or is only sent.
    enum class Rises { Here, Nowhere };

    CommandWayTest() {
        for (ActionHistoryManager* log : {&here, &there}) log->Init();
        // The number of the recorder must match the owner 3 that Recorded expects in everything it
        // sends.
        here.SetMyActorNr(3);
        there.SetMyActorNr(4);
    }
    static std::optional<Data> Rise(ActionHistoryManager& log, BattleStep step) {
        std::optional<Data> risen;
        // The comma keeps the command and then returns false, so the step goes on. If several
        // rise, the last one is given back; if none does, the optional stays empty.
        log.UpdateLogic(step, [&](const Data& command) { return risen = command, false; });
        return risen;
    }
    /// All that travels of it.
    template <class Message, class Told>
    static std::vector<std::uint8_t> Body(const Told& told) {
        // Two payloads are compared by the bytes of the message they make. A field the message
        // does not carry makes no difference here and has to be checked by itself.
        Message message;
        Exchange(ToMessage{}, told, message);
        engine::ByteWriter writer;
        message.Serialize(writer);
        return writer.bytes;
    }
    /// The command that has just been recorded says what was expected, here and on its way.
    template <class Message, class Told>
    Message Recorded(ActionType type, Told Data::*payload, const std::type_identity_t<Told>& expected, Rises rises) {
        // One test comes through here with many types, so every failure names the type it was
        // about.
        SCOPED_TRACE(static_cast<int>(type));
        Message message;
        const auto sent = here.GetRelaySendData();
        EXPECT_EQ(sent.size(), 1u);
        // An EXPECT does not stop the function, and an ASSERT cannot stand in one that returns a
        // value. This return keeps the lines below from reaching into an empty list.
        if (sent.size() != 1) return message;
        EXPECT_EQ(sent[0].ActionType, type);
        EXPECT_EQ(sent[0].CommandOwenerId, 3);
        EXPECT_EQ(sent[0].RiseFrame, Now);
        EXPECT_EQ(Body<Message>(sent[0].*payload), Body<Message>(expected));
        Exchange(ToMessage{}, sent[0].*payload, message);
        // Sender and frame are filled in by hand. The delays in these tests follow from the 5: a
        // command that waits two steps more is due after 7, the others after 5.
        message.ActorNr = 3;
        message.ClientRoomFrame = 5;
        // The message has been made by now, so the sent data may go. The next command must find
        // the list empty, or it would not be the only one.
        here.ClearRelaySendData();
        // This also takes the command out of the log, so that it cannot rise in the check of the
        // next one.
        const auto risen = Rise(here, Now);
        EXPECT_EQ(risen.has_value(), rises == Rises::Here);
        if (risen) EXPECT_EQ(Body<Message>((*risen).*payload), Body<Message>(expected));
        return message;
    }
    /// It rises for the others so many steps after they have heard it.
    template <class Message, class Told>
    void Heard(ActionType type, Told Data::*payload, const std::type_identity_t<Told>& expected, int delay,
               int owner = 3) {
        SCOPED_TRACE(static_cast<int>(type));
        // Being too early is as wrong as being too late. With a delay of 7 nothing may rise at
        // 506, and the command must come at 507.
        EXPECT_FALSE(Rise(there, ThereNow + (delay - 1)));
        const auto risen = Rise(there, ThereNow + delay);
        // The lines below look into the command, so the test cannot go on without one.
        ASSERT_TRUE(risen);
        EXPECT_EQ(risen->ActionType, type);
        EXPECT_EQ(risen->CommandOwenerId, owner);
        EXPECT_EQ(Body<Message>((*risen).*payload), Body<Message>(expected));
    }

    ActionHistoryManager here, there;
};

TEST_F(CommandWayTest, WhatAPlayerDoesIsTheSameForAll) {
    // A lambda's template argument is awkward to name in a call, so the message type travels as an
    // empty type_identity. The expected payload takes no part in finding the types, which lets the
    // calls write it in bare braces.
    const auto way = [&]<class Message, class Told>(std::type_identity<Message>, ActionType type, Told Data::*payload,
                                                    const std::type_identity_t<Told>& expected, int delay, auto hear) {
        // The message that Recorded returns is the one the other log hears, so both halves of the
        // way are tested with the same data.
        const Message message = Recorded<Message>(type, payload, expected, Rises::Here);
        (there.*hear)(ThereNow, message);
        Heard<Message>(type, payload, expected, delay);
    };
// What follows the name of the hearing method becomes the expected payload. It fits those methods
// that take a step and a message and nothing more; the others are written out below.
#define WAY(Message, Type, Payload, Delay, Hear, ...) \
    way(std::type_identity<Message>(), ActionType::Type, &Data::Payload, {__VA_ARGS__}, Delay, &ActionHistoryManager::Hear)
    // The payload speaks of actor 9, while the owner of the command is still 3, the number of the
    // recording log.
    const ActorBase& owner = *Make(9);
    here.RegistReadySkillCommand(Now, Time, 11, 2, 33, 44, owner);
    WAY(ActorReadySkillElementSocketType, ReadySkill, ReadySkillCommand, 7, RegistReadySkillCommandFromRelay, Player, 9,
        11, 2, 33, 44);
    const command::UseSkillCommand use{Player, 9, 11, 2, Enemy, 5, {1, 2, 3}, 33, RoomFrame{60}, 44};
    here.RegistUseSkillCommand(Now, use, false);
    WAY(ActorUseSkillElementSocketType, UseSkill, UseSkillCommand, 7, RegistUseSkillCommandFromRelay, use);
    here.RegistAreaChangeCommand(Enemy, 5, Now, 2, 3, true);
    WAY(ActorAreaChangeElementSocketType, AreaChange, AreaChangeCommand, 7, RegistAreaChangeCommandFromRelay, Enemy, 5,
        2, 3, true);
#undef WAY

    here.RegistAvoidCommand(Now, 30, Player, 9, {1, 2, 3});
    // Written out because this method also wants the type of the actor. Recorded runs first, as an
    // argument, so the command has been checked and cleared here before the other log hears of it.
    there.RegistAvoidCommandFromRelay(
        ThereNow,
        Recorded<ActorStartAvoidElementSocketType>(
            ActionType::Avoid, &Data::AvoidCommand, {30, {1, 2, 3}}, Rises::Here),
        Player);
    Heard<ActorStartAvoidElementSocketType>(ActionType::Avoid, &Data::AvoidCommand, {30, {1, 2, 3}}, 7);
    here.RegistAttackCommand(Now, Player, 9, 12, {1, 2, 3}, 34);
    const command::AttackCommand attack{12, false, {1, 2, 3}, 34, 0};
    there.RegistAttackCommandFromRelay(
        ThereNow,
        Recorded<ActorStartAttackElementSocketType>(ActionType::Attack, &Data::AttackCommand, attack, Rises::Here),
        Player);
    Heard<ActorStartAttackElementSocketType>(ActionType::Attack, &Data::AttackCommand, attack, 7);
    // With true at the end the move is sent but does not rise here. Recorded cannot be used for
    // that, since it expects either a rise or a mere request; so the list is read and cleared by
    // hand.
    here.RegistMoveCommand(Now, 30, Player, 9, {1, 2, 3}, true);
    EXPECT_FALSE(Rise(here, Now)) << "his own body has moved already";
    EXPECT_EQ(here.GetRelaySendData().back().MoveCommand.ActionTime, 30);
    here.ClearRelaySendData();

    here.RegistUseItemCommand(Now, {21, 4}, owner);
    there.RegistUseItemCommandFromRelay(
        ThereNow, {},
        Recorded<ActorUseItemElementSocketType>(ActionType::UseItem, &Data::UseItemCommand, {21, 4}, Rises::Here));
    // Items and hate are due after the sender's 5 steps, without the two more that attacks and
    // skills wait.
    Heard<ActorUseItemElementSocketType>(ActionType::UseItem, &Data::UseItemCommand, {21, 1}, 5);
    here.RegistHateCommand(Now, 0, Enemy, 5, 31, true);
    there.RegistHateCommandFromRelay(ThereNow, {},
                                     Recorded<ActorRiseHateElementSocketType>(
                                         ActionType::RiseHate, &Data::HateCommand, {31, 5, Enemy}, Rises::Here));
    Heard<ActorRiseHateElementSocketType>(ActionType::RiseHate, &Data::HateCommand, {31, 5, Enemy}, 5);
    // With false at the end it is the other way round: it rises here and is not sent. The Rise
    // below also takes it out of the log.
    here.RegistHateCommand(Now, 0, Enemy, 5, 31, false);
    EXPECT_EQ(here.CurrentRelaySendCommandNum(), 0u);
    EXPECT_TRUE(Rise(here, Now));

    here.RegistSummonMonsterAIDecideCommand(Now, 61, Enemy, 5, Behaviour::Attack, 1);
    const command::SummonMonsterAICommand plan{61, Behaviour::Attack, 1, Enemy, 5};
    there.RegistSummonMonsterAIDecideCommandFromRelay(
        ThereNow, {},
        Recorded<SummonMonsterActionDecideElementSocketType>(
            ActionType::SummonMonsterAIDecide, &Data::SummonMonsterAICommand, plan, Rises::Here));
    Heard<SummonMonsterActionDecideElementSocketType>(
        ActionType::SummonMonsterAIDecide, &Data::SummonMonsterAICommand, plan, 7);
}

TEST_F(CommandWayTest, RequestsGoToTheRoomAlone) {
// These are requests: the one who records them must not act on them himself, so each is expected
// to be sent and to rise nowhere. The arguments at the end are the expected payload.
#define SENT(Message, Type, Payload, ...) \
    Recorded<Message>(ActionType::Type, &Data::Payload, {__VA_ARGS__}, Rises::Nowhere)
    HitEventManager_HitEvent event;
    event.AttackId = 1, event.Level = 2, event.IsBackAttack = true, event.RiseId = 8, event.RandCount = 9;
    event.OffenseActorType = Player, event.OffenseActorId = 3, event.DefenseActorType = Enemy, event.DefenseActorId = 5;
    event.UseDamageEquipParamType = Equip::LeftHand, event.HitPosition = {6, 0, 7};
    here.RegistHitCommand(Now, Time, event, 4);
    // Recorded compares payloads, and the client's time stands outside of them. It is read before
    // SENT, which clears the list.
    EXPECT_EQ(here.GetRelaySendData()[0].ClientTime, Time);
    EXPECT_EQ(here.GetRelaySendData()[0].HitCommand.HitPosition, Vec3(6, 0, 7));
    SENT(ActorHitAttackElementSocketType, HitEvent, HitCommand, 1, 2, false, true, Player, 3, Enemy, 5, 8,
         Equip::LeftHand, 4, 9, {6, 0, 7});
    AIShared::EnemyAIData decision;
    decision.ActionType = Behaviour::Success, decision.ActionId = 2, decision.ActionNumber = 6;
    decision.TargetActorType = Player, decision.TargetActorId = 7;
    here.RegistBossAIDecideCommand(Now, Time, 5, decision, 13);
    // Read field by field before SENT for the same reason as the hit: what the message leaves out
    // would not be missed in the comparison of bytes.
    EXPECT_EQ(here.GetRelaySendData()[0].BossAICommand.ActorId, 5u);
    EXPECT_EQ(here.GetRelaySendData()[0].BossAICommand.PathId, 13);
    EXPECT_EQ(here.GetRelaySendData()[0].ClientTime, Time);
    SENT(BossActionDecideElementSocketType, BossAIDecide, BossAICommand, 5, Behaviour::Success, 2, Player, 7, 13, 6);

    here.RegistBuffCommand(Now, Player, 3, 21, 2, Enemy, 5, ApplyType::SubBuff, 4, true);
    // The expected payload below leaves out these two and still has to match, so they are checked
    // here by themselves.
    EXPECT_EQ(here.GetRelaySendData()[0].BuffCommand.EnemySignature, 4);
    EXPECT_TRUE(here.GetRelaySendData()[0].BuffCommand.BuildingOff);
    SENT(ActorBuffRequestElementSocketType, BuffRequest, BuffCommand, 21, 2, Player, 3, Enemy, 5, ApplyType::SubBuff);
    here.RegistStAilmentCommand(Now, 7, Player, 3, Enemy, 5);
    SENT(ActorStAilmentRequestElementSocketType, StAilmentRequest, StAilmentCommand, 7, Player, 3, Enemy, 5);
    here.RegistBattleFinishCommand(Now, Time, 2);
    SENT(ActorBattleFinishSocketType, BattleFinishByActor, BattleFinishByActorCommand, 2);
    here.RegistReviveCommand(Now, true);
    SENT(ActorReviveSocketType, Revive, ReviveCommand, true);
    here.RegistContinueCommand(Now, true);
    SENT(ActorContinueSocketType, Continue, ContinueCommand, true);
    here.RegistPickingCommand(Now, Time, 2, 9);
    SENT(ActorPickingSocketType, Picking, PickingCommand, 2, 9);
    here.RegistTreasureBoxCommand(Now, Time, 2, 9);
    SENT(ActorTreasureBoxSocketType, TreasureBox, TreasureBoxCommand, 2, 9);
    here.RegistDiscardTreasureCommand(Now, Time, 11, 2, 3, 44);
    SENT(ActorDiscardTreasureSocketType, DiscardTreasure, DiscardTreasureCommand, 11, 2, 3, 44);
    // The number comes before the type in this call and after it in the payload. Several calls
    // below differ from their payloads in the same way, so the expected values follow the
    // payload's order.
    here.RegistWorldRequestSyncActor(Now, Time, 5, Enemy);
    SENT(WorldRequestSyncActorSocketType, WorldSyncActor, WorldSyncActorCommand, Enemy, 5);
    // The caller gives the style alone. The 3 in the payload is the log's own number, which it
    // fills in.
    here.RegistUpdatePartySettingCommand(Now, PartyPlayStyle{2});
    SENT(UpdatePartySettingSocketType, UpdatePartySetting, UpdatePartySettingCommand, 3, 0, PartyPlayStyle{2});
    // Here too the log puts itself in: 1, 5, 66 becomes 1, 3, 5, 66, with the one who orders
    // before the one who is meant.
    here.RegistWorldPartyOrderCommand(Now, 1, 5, 66);
    SENT(WorldPartyOrderSocketType, WorldPartyOrder, WorldPartyOrderCommand, 1, 3, 5, 66);
    here.RegistPlayerSearchCommand(Now, PlayerSearchCommandType::Finish, 5);
    SENT(WorldPlayerSearchSocketType, WorldPlayerSearch, WorldPlayerSearchCommand, 5, PlayerSearchCommandType::Finish);
    here.RegistEliminateActorCommand(Now, 5);
    SENT(ElininateActorElementSocketType, EliminateActor, EliminateActorCommand, 5);
    here.RegistEnemyBuildingDestroyCommand(Now, 5);
    SENT(EnemyDestroyBuildingSocketType, DestroyBuilding, EnemyBuildingDestroyCommand, 5);
    // The last two numbers become one pair in the payload. One of them is negative, so that a lost
    // sign would show.
    here.RegistZakoTargetLock(Now, Time, 5, 3, Player, 4, -6, 7);
    SENT(ZakoTargetLockSocketType, ZakoTargetLock, ZakoTargetLock, 5, 3, Player, 4, {-6, 7});
    here.RegistFriendActionCommand(Now, BattleFriendActionType::Accept, 3, 5);
    SENT(FriendActionSocketType, FriendAction, FriendActionCommand, BattleFriendActionType::Accept, 3, 5);
    here.RegistBuildingActionCommand(Now, 5, 6, Enemy);
    SENT(BuildingActionElementSocketType, BuildingAction, BuildingActionCommand, 5, Enemy, 6);
    here.RegistActorModeChangeCommand(Now, Enemy, 5, 1, 8);
    SENT(ModeChangeActionSocketType, ActorModeChange, ActorModeChangeCommand, Enemy, 5, 1, 8);
    here.RegistKickPlayerCommand(Now, 5);
    SENT(KickPlayerSocketType, KickPlayer, KickPlayerCommand, 5);
    here.RegistEnemyOutRange(Now, 5);
    SENT(EnemySpecialActionSocketType, EnemyEscpaeOutRange, EnemyEscapeOutRangeCommand, 5);
#undef SENT
    // It has no payload to compare, so its type in the list and its not rising are all there is to
    // check. The list is not cleared after it, which is why it stands last.
    here.RegistMappingDataUpdateCommand(Now);
    EXPECT_EQ(here.GetRelaySendData().back().ActionType, ActionType::MappingDataUpdate);
    EXPECT_FALSE(Rise(here, Now));
}

TEST_F(CommandWayTest, WhatTheRoomTellsRisesWithAllItSays) {
    // Messages carry an actor's number and type packed into one number, and commands carry them
    // apart. The ids are packed here so that the checks can ask for both halves.
    const auto id = [](std::uint32_t number, ActorType type) {
        return OstravinsSharedUtil::ConvertActorIdToWithType(number, type);
    };
    /// As it comes from the third member, who said it at his fifth step.
    const auto message = []<class Message>(Message told) {
        told.ActorNr = 3, told.ClientRoomFrame = 5;
        return told;
    };
    // Expects the next command exactly after its delay, like Heard, but returns it for a look at
    // its fields. Should none rise, a default command is returned, and the test fails by its
    // values instead of reading an empty optional.
    const auto next = [&](ActionType type, int delay) {
        EXPECT_FALSE(Rise(there, ThereNow + (delay - 1))) << static_cast<int>(type);
        const Data risen = Rise(there, ThereNow + delay).value_or(Data());
        EXPECT_EQ(risen.ActionType, type);
        EXPECT_EQ(risen.CommandOwenerId, 3);
        return risen;
    };
    auto hit = message(ActorGiveDamageElementSocketType());
    // The numbers differ from field to field, so that two that were exchanged would not pass.
    hit.ActionId = 1, hit.RiseId = 2, hit.Damage = 30, hit.RemainHp = 40, hit.DrainHpPercent = 5;
    hit.KillDrainHpPercent = 6, hit.AttributeValue = 7, hit.UseDamageEquipParamType = Equip::RightHand;
    // Two flags in one number, each of which must become a bool of its own. The sealing is told in
    // HealAttribute, apart from these, and must not make the blow a healing: IsHeal stays false
    // below.
    hit.Attribute = OstravinsDamageParameter::CriticalAttribute | OstravinsDamageParameter::BlowAttribute;
    hit.HealAttribute = OstravinsDamageParameter::SealAttribute, hit.attackAttribute = AttackAttribute::ElementalWind;
    hit.OffenseActorID = id(8, Bullet), hit.OffenseOwnerActorID = id(3, Player), hit.DefenseActorID = id(9, Enemy);
    there.RegistDamageCommandFromRelay(ThereNow, hit, {1, 0, 2});
    const auto damage = next(ActionType::GiveDamage, 7).DamageCommand;
    EXPECT_EQ(std::tuple(damage.ActionId, damage.RiseId, damage.Damage, damage.RemainHp, damage.DrainHpPercent,
                         damage.KillDrainHpPercent, damage.AttributeValue),
              std::tuple(1u, 2u, 30, 40, 5, 6, 7));
    EXPECT_EQ(std::tuple(damage.OffenseActorType, damage.OffenseActorId, damage.OffenseOwnerActorType,
                         damage.OffenseOwnerActorId, damage.DefenseActorType, damage.DefenseActorId),
              std::tuple(Bullet, 8u, Player, 3u, Enemy, 9u));
    EXPECT_TRUE(damage.IsCritical && damage.IsBlow && damage.IsHealSeal);
    EXPECT_FALSE(damage.IsWince || damage.IsHeal || damage.IsMiss);
    EXPECT_EQ(damage.HitPosition, Vec3(1, 0, 2));
    EXPECT_EQ(damage.attackAttribute, AttackAttribute::ElementalWind);
    EXPECT_EQ(damage.UseDamageEquipParamType, Equip::RightHand);

    auto spawn = message(SpawnEnemyElementSocketType());
    spawn.SpawnActorId = id(9, Enemy), spawn.SpawnOwenerId = id(8, Enemy), spawn.SpawnActorMasterId = 70;
    spawn.SpawnActorLevel = 6, spawn.SpawnHp = 500, spawn.AreaId = 2, spawn.TriggerId = 8;
    // The 60 is the frame of the spawning and is kept in the command. It does not move the rise,
    // which is still due 7 steps after the hearing.
    there.RegistSpawnEnemyCommandFromRelay(ThereNow, RoomFrame{60}, spawn, {1, 0, 2});
    auto made = next(ActionType::SpawnActor, 7).SpawnActorCommand;
    EXPECT_EQ(
        std::tuple(made.SpawnActorType, made.SpawnActorId, made.OwenerType, made.OwenerId, made.SpawnActorMasterId,
                   made.SpawnActorLevel, made.SpawnHp, made.AreaId, made.IsBoss, made.TriggerId),
        std::tuple(Enemy, 9u, Enemy, 8u, 70u, 6u, 500, 2, false, 8u));
    EXPECT_EQ(made.SpawnPosition, Vec3(1, 0, 2));
    EXPECT_EQ(made.SpawnFrame, RoomFrame{60});
    // Now a summoning is recorded by a client. Its payload is checked first and then made into the
    // message for the other log, so the second half depends on the first.
    here.RegistSpawnActorCommand(Now, RoomFrame{9}, 70, 6, SummonMonster, 61, Building, 8, {1, 0, 2}, 2, 4, 500, 90);
    made = here.GetRelaySendData()[0].SpawnActorCommand;
    EXPECT_EQ(
        std::tuple(made.SpawnActorType, made.SpawnActorId, made.OwenerType, made.OwenerId, made.SpawnActorMasterId,
                   made.SpawnActorLevel, made.SpawnHp, made.AreaId, made.RiseId, made.SpawnRotationY),
        std::tuple(SummonMonster, 61u, Building, 8u, 70u, 6u, 500, 2, 4u, 90));
    SpawnActorElementSocketType monster;
    Exchange(ToMessage{}, made, monster);
    // Place and rotation are handed over beside the message, like the frame 60, and must be found
    // again in the command.
    there.RegistSpawnActorCommandFromRelay(ThereNow, RoomFrame{60}, message(monster), {1, 0, 2}, 90);
    made = next(ActionType::SpawnActor, 7).SpawnActorCommand;
    EXPECT_EQ(std::tuple(made.SpawnActorType, made.SpawnActorId, made.SpawnRotationY, made.SpawnFrame),
              std::tuple(SummonMonster, 61u, 90, RoomFrame{60}));

    auto decision = message(BossActionDecideElementSocketType());
    decision.BossActorId = id(9, Enemy), decision.ActionType = Behaviour::Attack, decision.ActionId = 2;
    decision.ActionNumber = 8, decision.Arg1 = 4, decision.IsDestroyBuildingMove = true;
    decision.TargetActorId = id(3, Player);
    // The path 13 comes beside the message. The target was packed with its type, and the command
    // must have Player and 3 apart again.
    there.RegistBossAIDecideCommandFromRelay(ThereNow, decision, 13);
    const auto boss = next(ActionType::BossAIDecide, 7).BossAICommand;
    EXPECT_EQ(std::tuple(boss.ActorId, boss.ActionType, boss.ActionId, boss.ActionNumber, boss.Arg1, boss.PathId,
                         boss.IsDestroyBuildingMove, boss.TargetActorType, boss.TargetActorId),
              std::tuple(9u, Behaviour::Attack, 2, 8, 4, 13, true, Player, 3u));

    auto buff = message(ActorBuffUpdateElementSocketType());
    buff.BuffMasterId = 21, buff.BuffLevel = 2, buff.RiseFlags = 6, buff.TargetActorId = id(9, Enemy);
    buff.UpdateType = OstravinsSharedUtil::StatusUpdateType{1};
    there.RegistBuffCommandFromRelay(ThereNow, {}, buff);
    // Due after 5 steps, as the ailment below is: what the room tells of states does not wait the
    // two steps more.
    const auto strengthened = next(ActionType::BuffUpdate, 5).BuffCommand;
    EXPECT_EQ(std::tuple(strengthened.BuffMasterId, strengthened.Level, strengthened.RiseFlags,
                         strengthened.TargetActorId, strengthened.UpdateType),
              std::tuple(21u, 2, 6, 9u, buff.UpdateType));
    auto ailment = message(ActorStAilmentUpdateElementSocketType());
    ailment.StAilmentMasterId = 7, ailment.Value = 35, ailment.TargetActorId = id(9, Enemy);
    ailment.UpdateType = OstravinsSharedUtil::StatusUpdateType{1};
    there.RegistStAilmentCommandFromRelay(ThereNow, {}, ailment);
    const auto poisoned = next(ActionType::StAilmentUpdate, 5).StAilmentCommand;
    EXPECT_EQ(std::tuple(poisoned.StAilmentId, poisoned.Value, poisoned.TargetActorId, poisoned.UpdateType),
              std::tuple(7u, 35, 9u, ailment.UpdateType));

    here.RegistGoSpecialStateCommand(
        Now, Time, RoomFrame{60}, ActorSpecialState::PlayerAutoHealStart, {{1, 2, 3}}, {4, 5});
    // Rise gives the last command that rose, so the one looked at must be the last one recorded
    // here. The caller named no actor: the 3 is the log's own number. PlayerAutoHealStart arrives
    // as the state type 3.
    const auto rest = Rise(here, Now).value_or(Data()).SpecialStateCommand;
    EXPECT_EQ(std::tuple(rest.TargetActorId, rest.StateType, rest.RoomFrame, rest.Vec3Param1.y, rest.IntParam2),
              std::tuple(3u, 3, RoomFrame{60}, 2.0f, 5));
    auto state = message(ActorGoSpecialStateSocketType());
    state.TargetActorId = 3, state.StateType = 3, state.Vec3Params = {{1, 2, 3}}, state.IntParams = {4, 5};
    there.RegistGoSpecialStateCommandFromRelay(ThereNow, state);
    // With a delay of 0 nothing may rise at 499, and the state must be there at 500. Its RoomFrame
    // is the 5 of the sender, whereas the client above gave 60 itself.
    const auto rests = next(ActionType::GoSpecialState, 0).SpecialStateCommand;
    EXPECT_EQ(std::tuple(rests.TargetActorId, rests.StateType, rests.RoomFrame, rests.Vec3Param1.y, rests.IntParam2),
              std::tuple(3u, 3, RoomFrame{5}, 2.0f, 5));
}

TEST_F(CommandWayTest, TheCourseOfABattleRisesAtOnce) {
    // Hears a message and asks for it in the same step, so a command that waited even one step
    // would come back as an empty default and fail the checks of its type or values.
    const auto tell = [&]<class Message>(auto hear, Message message) {
        message.ActorNr = 3;
        (there.*hear)(ThereNow, message);
        return Rise(there, ThereNow).value_or(Data());
    };
// The assignments are joined by commas into one expression, which allows several of them or none
// at all, as for the healing at home. The lambda captures nothing, so they cannot use the test's
// local variables.
#define TELL(Hear, Message, ...)                                     \
    tell(&ActionHistoryManager::Hear, [] {                           \
        Message told;                                                \
        __VA_ARGS__;                                                 \
        return told;                                                 \
    }())
    const auto end = TELL(BattleFinishByActorCommandFromRelay, ActorBattleFinishSocketType, told.Type = 1);
    EXPECT_EQ(end.ActionType, ActionType::BattleFinishByActor);
    EXPECT_EQ(end.BattleFinishByActorCommand.Type, 1);
    const auto revival = TELL(RegistReviveCommandFromRelay, ActorReviveSocketType, told.IsUseCrystal = true);
    EXPECT_EQ(revival.ActionType, ActionType::Revive);
    EXPECT_EQ(revival.CommandOwenerId, 3);
    EXPECT_TRUE(revival.ReviveCommand.IsUseCrystal);
    const auto again = TELL(RegistContinueCommandFromRelay, ActorContinueSocketType, told.IsContinue = true);
    EXPECT_EQ(again.ActionType, ActionType::Continue);
    EXPECT_TRUE(again.ContinueCommand.IsContinue);
    const auto home = TELL(RegistHealAtHomeCommandFromRelay, ActorHealAtHomeElementSocketType, );
    EXPECT_EQ(home.ActionType, ActionType::HealAtHome);
    EXPECT_EQ(home.CommandOwenerId, 3);
    const auto level =
        TELL(RegistLevelUpCommandFromRelay, ActorLevelUpSocketType, told.DeltaLevel = 2, told.BattlePower = 900);
    EXPECT_EQ(level.ActionType, ActionType::Levelup);
    EXPECT_EQ(std::tuple(level.LevelUpCommand.DeltaLevel, level.LevelUpCommand.BattlePower), std::tuple(2, 900u));
    // RegistBattleChatCommandFromRelay takes campaigns as well as chats, and the address of an
    // overloaded method does not tell TELL which is meant. Both are therefore called directly.
    BattleCampaignSocketType event;
    event.CampaignId = 8, event.State = CampaignState{1};
    there.RegistBattleChatCommandFromRelay(ThereNow, event);
    const auto campaign = Rise(there, ThereNow).value_or(Data());
    EXPECT_EQ(campaign.ActionType, ActionType::BattleCampaign);
    EXPECT_EQ(
        std::tuple(campaign.BattleCampaignCommand.State, campaign.BattleCampaignCommand.CampaignId), std::tuple(1, 8u));
    // The message sets the style alone. The actor 3 in the command is the sender, whom tell has
    // filled in.
    const auto style = TELL(RegistUpdatePartySettingCommandFromRelay, UpdatePartySettingSocketType,
                            told.PlayStyle = PartyPlayStyle::PartyWisher);
    EXPECT_EQ(style.ActionType, ActionType::UpdatePartySetting);
    EXPECT_EQ(std::tuple(style.UpdatePartySettingCommand.ActorId, style.UpdatePartySettingCommand.PlayStyle),
              std::tuple(3u, PartyPlayStyle::PartyWisher));
    // Two members fill the first two places in the order of the message, 5 before 3, though 3
    // leads. The third place must be 0 and not something left over.
    const auto party =
        TELL(RegistUpdatePartyConditionFromRelay, UpdatePartyConditionSocketType, told.PartyId = 9, told.PlayerNum = 2,
             told.PlayerIds = {5, 3}, told.LeaderActorId = 3, told.UpdateFactor = PartyUpdateFactor::Leave)
            .UpdatePartyConditionCommand;
    EXPECT_EQ(std::tuple(party.PartyId, party.MemberNum, party.MemberActorId1, party.MemberActorId2,
                         party.MemberActorId3, party.LeaderActorId, party.UpdateFactor),
              std::tuple(9, 2, 5u, 3u, 0u, 3u, PartyUpdateFactor::Leave));
    // The one who orders is not named in the message either; the command takes the sender for him.
    const auto order = TELL(RegistWorldPartyOrderCommandFromRelay, WorldPartyOrderSocketType,
                            told.OrderType = PartyOrderType{1}, told.TargetActorId = 5, told.PartyId = 9)
                           .WorldPartyOrderCommand;
    EXPECT_EQ(
        std::tuple(order.OrderType, order.OwnerActorId, order.TargetActorId, order.PartyId), std::tuple(1, 3u, 5u, 9));
    const auto friendship = TELL(RegistFriendActionCommandFromRelay, FriendActionSocketType, told.OwnerActorId = 3,
                                 told.TargetActorId = 4, told.ActionType = BattleFriendActionType::Accept);
    EXPECT_EQ(friendship.ActionType, ActionType::FriendAction);
    EXPECT_EQ(std::tuple(friendship.FriendActionCommand.OwnerActorId, friendship.FriendActionCommand.ActionType),
              std::tuple(3u, BattleFriendActionType::Accept));
    // The target goes in packed with its type and must come out as the bare number 5.
    const auto shot = TELL(RegistBuildingActionCommandFromRelay, BuildingActionElementSocketType, told.BuildingId = 6,
                           told.TargetActorId = OstravinsSharedUtil::ConvertActorIdToWithType(5, Enemy));
    EXPECT_EQ(shot.ActionType, ActionType::BuildingAction);
    EXPECT_EQ(std::tuple(shot.BuildingActionCommand.BulidingId, shot.BuildingActionCommand.TargetActorId),
              std::tuple(6u, 5u));
    const auto rank = TELL(RegistFriendRankUp, FriendRankUpSocketType, told.TargetActorId = 5, told.Point = 7);
    EXPECT_EQ(rank.ActionType, ActionType::FriendRankUp);
    EXPECT_EQ(std::tuple(rank.FriendRankUpCommand.TargetActorId, rank.FriendRankUpCommand.Point), std::tuple(5u, 7));
    const auto mission = TELL(RegisterDailyMissionClear, DailyMissionClearSocketType, told.MissionId = 5);
    EXPECT_EQ(mission.ActionType, ActionType::DailyMissionClear);
    EXPECT_EQ(mission.DailyMissionClearCommand.MissionId, 5u);
#undef TELL

    GameResultElementSocketType result;
    result.ActorNr = 3, result.Result = BattleResultType::Win, result.FinalTargetId = 5, result.FinalAttackerId = 3;
    there.RegistGameResultCommand(ThereNow, result);
    // Asked two steps later than the commands before it, which were expected in the step of their
    // hearing.
    const auto over = Rise(there, ThereNow + 2).value_or(Data());
    EXPECT_EQ(over.ActionType, ActionType::GameResult);
    EXPECT_EQ(std::tuple(over.GameResultCommand.Result, over.GameResultCommand.FinalTargetId,
                         over.GameResultCommand.FinalAttackerId),
              std::tuple(static_cast<int>(BattleResultType::Win), 5u, 3u));
    BattleChatSocketType chat;
    chat.ActorNr = 3, chat.StampId = 4, chat.OwnMessageId = 6, chat.Time = 8;
    // The handle 7 comes beside the message and not in it, and must end up in the command together
    // with what was said.
    there.RegistBattleChatCommandFromRelay(ThereNow, chat, 7);
    const auto word = Rise(there, ThereNow).value_or(Data()).BattleChatCommand;
    EXPECT_EQ(std::tuple(word.MessageHandle, word.StampId, word.OwnMessageId, word.Time), std::tuple(7, 4u, 6u, 8));
}

}  // namespace
