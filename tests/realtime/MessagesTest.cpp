/*
 * Checks the battle messages byte by byte, then the blob that carries many of them between clients
 * and room. The table cases holds a maker and a reader for each message type, so the tests on
 * length, round trip and truncation run the same steps over every entry; later tests pin field
 * orders and conversions by hand. BodyOf gives one message without its kind, while SyncBlob::Add
 * puts the kind in front, by which ReadAsClient and ReadAsRoom choose the type. Tests of
 * ShortVector2 and SpecialStateCommand come last.
 */
#include <gtest/gtest.h>

#include <numbers>
#include <random>

#include "battle/actors/OstravinsDamageParameter.h"
#include "realtime/SpecialStateCommand.h"
#include "realtime/SyncBlob.h"
#include "tests/support/Allocations.h"

using namespace Ostravins;
using engine::ByteReader;
using engine::ByteWriter;
using engine::List;
using Bytes = std::vector<std::uint8_t>;

namespace {

/// Bytes that give every field another value and every count a small one.
Bytes Pattern(std::size_t size) {
    Bytes bytes(size);
    // Values stay between 0 and 4, so a count byte asks for few elements and the 4096 bytes of the
    // tests suffice. The 2 at every i % 7 == 3 breaks the cycle of five: byte 10 is 2, not 0.
    for (std::size_t i = 0; i < size; ++i) bytes[i] = static_cast<std::uint8_t>(i % 7 == 3 ? 2 : i % 5);
    return bytes;
}

// Hides the message type behind two functions, so one loop can handle all types through
// ElementSocketType.
struct SizeCase {
    const char* name;
    std::size_t size;
    std::function<std::unique_ptr<ElementSocketType>()> make;
    std::function<std::unique_ptr<ElementSocketType>(ByteReader&)> read;
};
template <class T>
SizeCase Case(const char* name, std::size_t size) {
    return {name, size, [] { return std::make_unique<T>(); },
            [](ByteReader& reader) { return std::make_unique<T>(reader); }};
}

// The length of a fresh message of each kind: all counts 0, no text, no avatar.
const SizeCase cases[] = {
    Case<PlayerJoinBattleElementSocketType>("PlayerJoinBattle", 16),
    Case<SpawnActorElementSocketType>("SpawnActor", 55),
    Case<SpawnEnemyElementSocketType>("SpawnEnemy", 53),
    Case<DestroyActorElementSocketType>("DestroyActor", 9),
    Case<ElininateActorElementSocketType>("EliminateActor", 12),
    Case<ActorCoordinateForMySelfElementSocketType>("ActorCoordinateForMySelf", 36),
    Case<ActorGiveDamageElementSocketType>("ActorGiveDamage", 51),
    Case<ActorStartAttackElementSocketType>("ActorStartAttack", 34),
    Case<ActorStartAvoidElementSocketType>("ActorStartAvoid", 24),
    Case<ActorHitAttackElementSocketType>("ActorHitAttack", 43),
    Case<GameResultElementSocketType>("GameResult", 13),
    Case<ActorReadySkillElementSocketType>("ActorReadySkill", 26),
    Case<ActorUseSkillElementSocketType>("ActorUseSkill", 46),
    Case<SyncBuildingElementSocketType>("SyncBuilding", 44),
    Case<BossActionDecideElementSocketType>("BossActionDecide", 25),
    Case<SummonMonsterActionDecideElementSocketType>("SummonMonsterActionDecide", 18),
    Case<ActorBuffRequestElementSocketType>("ActorBuffRequest", 24),
    Case<ActorBuffUpdateElementSocketType>("ActorBuffUpdate", 20),
    Case<ActorUseItemElementSocketType>("ActorUseItem", 12),
    Case<ActorStAilmentRequestElementSocketType>("ActorStAilmentRequest", 20),
    Case<ActorStAilmentUpdateElementSocketType>("ActorStAilmentUpdate", 19),
    Case<ActorAreaChangeElementSocketType>("ActorAreaChange", 15),
    Case<AreaOwenerChangeElementSocketType>("AreaOwenerChange", 9),
    Case<ActorSkillPanelChangeElementSocketType>("SkillPanelChange", 8),
    Case<ActorRiseHateElementSocketType>("RiseHate", 16),
    Case<ActorHealAtHomeElementSocketType>("ActorHealAtHome", 4),
    Case<ActorLevelUpSocketType>("ActorLevelUp", 9),
    Case<ActorBattleFinishSocketType>("ActorBattleFinish", 5),
    Case<ActorGoSpecialStateSocketType>("ActorGoSpecialState", 15),
    Case<ActorReviveSocketType>("ActorRevive", 5),
    Case<ActorContinueSocketType>("ActorContinue", 5),
    Case<MapActivatePickingPointSocketType>("MapActivatePickingPoint", 11),
    Case<MapActivateQuestTreasureBoxSocketType>("MapActivateQuestTreasureBox", 12),
    Case<ActorPickingSocketType>("ActorPicking", 6),
    Case<ActorGetRewardSocketType>("ActorGetReward", 31),
    Case<ActorTreasureBoxSocketType>("ActorTreasureBox", 6),
    Case<ActorDiscardTreasureSocketType>("ActorDiscardTreasure", 14),
    Case<BattleChatSocketType>("BattleChat", 22),
    Case<BattleCampaignSocketType>("BattleCampaign", 9),
    Case<WorldCheckSyncPlayersSocketType>("WorldCheckSyncPlayers", 1),
    Case<WorldRequestSyncActorSocketType>("WorldRequestSyncActor", 12),
    Case<WorldSyncPlayerSocketType>("WorldSyncPlayer", 76),
    Case<WorldSyncEnemySocketType>("WorldSyncEnemy", 72),
    Case<WorldDesyncActorSocketType>("WorldDesyncActor", 5),
    Case<WorldGetAllEnemiesInAreaSocketType>("WorldGetAllEnemiesInArea", 6),
    Case<WorldGetAllPlayerIdsSocketType>("WorldGetAllPlayerIds", 1),
    Case<UpdatePartySettingSocketType>("UpdatePartySetting", 5),
    Case<UpdatePartyConditionSocketType>("UpdatePartyCondition", 12),
    Case<WorldPartyOrderSocketType>("WorldPartyOrder", 11),
    Case<WorldGetAllPartyInfosSocketType>("WorldGetAllPartyInfos", 5),
    Case<WorldPlayerSearchSocketType>("WorldPlayerSearch", 9),
    Case<SpawnTutorialEnemySocketType>("SpawnTutorialEnemy", 13),
    Case<ResSpawnTutorialEnemySocketType>("SpawnTutorialEnemy, the answer", 5),
    Case<EnemySpecialActionSocketType>("EnemySpecialAction", 9),
    Case<EnemyDestroyBuildingSocketType>("EnemyDestroyBuilding", 4),
    Case<ZakoTargetLockSocketType>("ZakoTargetLock", 20),
    Case<FriendRankUpSocketType>("FriendRankUp", 10),
    Case<DailyMissionClearSocketType>("DailyMissionClear", 8),
    Case<FriendActionSocketType>("FriendAction", 13),
    Case<BuildingActionElementSocketType>("BuildingAction", 12),
    Case<ModeChangeActionSocketType>("ActorModeChange", 10),
    Case<RecoverPlayerSocketType>("RecoverPlayer", 89),
    Case<KickPlayerSocketType>("KickPlayer", 8),
    Case<MappingDataUpdateSocketType>("MappingDataUpdate", 36),
    Case<NoticeEventSocketType>("NoticeEvent", 6),
};

// The kind is not part of what Serialize writes, so offsets in the tests count from the first
// field: AreaOwenerChange has 9 bytes, one for the area and four for each owner.
Bytes BodyOf(const ElementSocketType& element) {
    ByteWriter writer;
    element.Serialize(writer);
    return writer.bytes;
}

/// Remembers the kinds it was given.
struct Kinds {
    std::vector<int>& kinds;
    template <class Element>
    void operator()(const Element& element) {
        kinds.push_back(static_cast<int>(element.Kind));
    }
};
// whole is the result expected from ReadAsClient: false if a message was cut off, but true if the
// blob merely held unknown kinds.
std::vector<int> ReadKinds(const Bytes& blob, bool whole = true) {
    std::vector<int> kinds;
    EXPECT_EQ(SyncBlob::ReadAsClient(blob, Kinds{kinds}), whole);
    return kinds;
}

}  // namespace

TEST(BattleMessages, HaveTheLengthThatOthersExpect) {
    for (const SizeCase& test : cases) EXPECT_EQ(BodyOf(*test.make()).size(), test.size) << test.name;
}

TEST(BattleMessages, ComeBackAsTheyWereSent) {
    // Read whatever these bytes mean, write it, and the same bytes must stand there: every field, width and order.
    for (const SizeCase& test : cases) {
        const Bytes sent = Pattern(4096);
        ByteReader reader(sent);
        const auto element = test.read(reader);
        ASSERT_FALSE(reader.Failed()) << test.name;
        Bytes again = BodyOf(*element);
        // Position is how much the reader consumed, so this catches a field that is read but not
        // written, or the reverse, before the bytes are compared. It also keeps the loop within
        // sent.
        ASSERT_EQ(again.size(), reader.Position()) << test.name;
        // Any nonzero byte reads as true and is written back as 1, so a sent 4 may return as 1,
        // while a sent 0 must stay 0.
        for (std::size_t i = 0; i < again.size(); ++i)
            EXPECT_TRUE(again[i] == sent[i] || (again[i] == 1 && sent[i] > 1))
                << test.name << " at " << i;  // or a bool
    }
}

TEST(BattleMessages, BrokenOffAnywhereFailWithoutHarm) {
    for (const SizeCase& test : cases) {
        const Bytes sent = Pattern(4096);
        ByteReader whole(sent);
        test.read(whole);
        // Stops short of the full length, at which the read succeeds.
        for (std::size_t size = 0; size < whole.Position(); ++size) {
            // A vector of its own, so the data really ends at the cut and no more of the pattern
            // stands behind it.
            const Bytes part(sent.begin(), sent.begin() + static_cast<std::ptrdiff_t>(size));
            ByteReader reader(part);
            test.read(reader);
            EXPECT_TRUE(reader.Failed()) << test.name << " of " << size;
        }
    }
}

TEST(BattleMessages, PutFieldsInTheOrderOfTheWire) {
    ActorUseSkillElementSocketType skill;
    // The position stands last in the body as three little-endian floats: 1.5 is 0x3FC00000, sent
    // as 00 00 C0 3F, and -2 is 0xC0000000, sent as 00 00 00 C0.
    skill.TargetPosition = {1.5f, 0, -2};
    const Bytes skillBody = BodyOf(skill);
    EXPECT_EQ(Bytes(skillBody.end() - 12, skillBody.end()), (Bytes{0, 0, 0xC0, 0x3F, 0, 0, 0, 0, 0, 0, 0, 0xC0}));

    SpawnEnemyElementSocketType enemy;
    // Two neighbours of the same width: swapped in both reading and writing, they would still pass
    // the length and round trip tests. Only different values at the fixed offsets 41 and 45 tell
    // them apart.
    enemy.TargetId = 7;
    enemy.TriggerId = 9;
    const Bytes enemyBody = BodyOf(enemy);
    EXPECT_EQ(Bytes(enemyBody.begin() + 41, enemyBody.begin() + 49), (Bytes{7, 0, 0, 0, 9, 0, 0, 0}));

    AreaOwenerChangeElementSocketType owner;
    owner.AreaId = 3;
    owner.PrevOwenerId = 1;
    owner.NextOwenerId = 2;
    EXPECT_EQ(BodyOf(owner), (Bytes{3, 1, 0, 0, 0, 2, 0, 0, 0}));

    BattleChatSocketType chat;
    chat.Message = "abc";
    const Bytes chatBody = BodyOf(chat);
    EXPECT_EQ(Bytes(chatBody.begin() + 4, chatBody.begin() + 8), (Bytes{3, 'a', 'b', 'c'}));
    // The length before the text takes seven bits per byte, low bits first, with the top bit set
    // while more follow: 200 is 128 + 72, so 72 + 128 = 0xC8 comes first and then 1.
    chat.Message = std::string(200, 'x');
    EXPECT_EQ(BodyOf(chat)[4], 0xC8);
    EXPECT_EQ(BodyOf(chat)[5], 1);

    ActorGetRewardSocketType reward;
    // The count is one byte at offset 30, then each list follows whole: categories as single
    // bytes, ids as four bytes each, amounts as single bytes.
    reward.ItemNum = 2;
    reward.ItemCategories = {5, 6};
    reward.ItemIds = {1, 2};
    reward.ItemNums = {8, 9};
    const Bytes rewardBody = BodyOf(reward);
    EXPECT_EQ(Bytes(rewardBody.begin() + 30, rewardBody.end()), (Bytes{2, 5, 6, 1, 0, 0, 0, 2, 0, 0, 0, 8, 9}));
}

TEST(BattleMessages, TellNoElementsFromNoList) {
    // All zeros, so the count of rewards is 0. ItemCategories then comes back as a list without
    // elements but ItemIds as no list at all, and code that uses ItemIds has to allow for that.
    const Bytes nothing(64);
    ByteReader reader(nothing);
    const ActorGetRewardSocketType reward(reader);
    EXPECT_FALSE(reward.ItemCategories.IsAbsent());
    EXPECT_TRUE(reward.ItemCategories.empty());
    EXPECT_TRUE(reward.ItemIds.IsAbsent());

    WorldGetAllPartyInfosSocketType parties;
    parties.PartyNum = 2;
    parties.PartyIds = {1, 2};
    parties.PartyMemberNums = {2, 0};
    parties.PartyMemberIds = {List<std::uint32_t>{7, 8}, List<std::uint32_t>::Empty()};
    const Bytes body = BodyOf(parties);
    // Five bytes as in a fresh message, three for each of the two parties and four for each of the
    // two members: 5 + 6 + 8 = 19. The second party has no members and adds nothing more.
    ASSERT_EQ(body.size(), 5u + 2 * 3 + 8);
    ByteReader again(body);
    const WorldGetAllPartyInfosSocketType read(again);
    EXPECT_EQ(read.PartyMemberIds[0][1], 8u);
    EXPECT_FALSE(read.PartyMemberIds[1].IsAbsent());
}

TEST(BattleMessages, LeaveOutTheLooksOfAKnownPlayer) {
    WorldSyncPlayerSocketType player;
    player.BuffTypeCheckNum = 16;  // the lists are missing: the count is kept, with zeros
    // The 76 bytes of a fresh message plus two for each of the 16 entries.
    EXPECT_EQ(BodyOf(player).size(), 108u);
    player.IsSetAvatar = true;
    player.UserName = "abc";
    EXPECT_EQ(BodyOf(player).size(), 71u + 32 + 53);
}

TEST(BattleMessages, LoseTheTagsThatOthersTyped) {
    BattleChatSocketType chat;
    // Only what forms a tag goes; the lone less-than sign before the 2 must survive.
    chat.Message = "<size=99>hi</size> 1 < 2";
    const Bytes body = BodyOf(chat);
    ByteReader reader(body);
    EXPECT_EQ(BattleChatSocketType(reader).Message, "hi 1 < 2");
}

TEST(BattleMessages, NameTheActorTheyConcern) {
    ActorGiveDamageElementSocketType damage;
    // An actor ID carries its type from bit 27 up and its number below: 134217728 + 5 splits into
    // Enemy and 5. Both TimeLine fields are there once the message is read, though only
    // DefenseActorID was set.
    damage.DefenseActorID = 1u << 27 | 5;
    const Bytes body = BodyOf(damage);
    ByteReader reader(body);
    const ActorGiveDamageElementSocketType read(reader);
    EXPECT_EQ(read.TimeLineTargetActorType, ActorType::Enemy);
    EXPECT_EQ(read.TimeLineTargetActorId, 5u);
}

TEST(BattleMessages, AnswerRequests) {
    ActorHitAttackElementSocketType hit;
    hit.ActorNr = 3;
    // Differs from ActorNr, so the check below shows which of the two becomes OffenseActorID.
    hit.OffenseActorNr = 11;
    hit.DefenseActorNr = 1u << 27 | 5;
    hit.RiseId = 77;
    hit.ActionId = 78, hit.ActionLevel = 2;
    hit.UseDamageEquipParamType = UseDamageEquipParamType::LeftHand;
    OstravinsDamageParameter::DamageResult result;
    // Does not fit 32 bits; the message keeps the low ones, so 0x100000005 arrives as 5.
    result.RemainHp = 0x1'0000'0005;
    result.Damage = 9;
    result.DrainHpPercent = 4, result.KillDrainHpPercent = 6;
    result.IsCritical = OstravinsDamageParameter::CriticalAttribute;
    result.IsGuard = OstravinsDamageParameter::GuardAttribute;
    result.IsHealPoison = OstravinsDamageParameter::PoisonAttribute;
    const ActorGiveDamageElementSocketType damage(hit, result);
    EXPECT_EQ(damage.RemainHp, 5);
    // Critical and guard share one Attribute, while the healed poison goes to HealAttribute.
    EXPECT_EQ(damage.Attribute, 514);
    EXPECT_EQ(damage.HealAttribute, OstravinsDamageParameter::PoisonAttribute);
    EXPECT_EQ(damage.OffenseActorID, 11u);
    EXPECT_EQ(damage.RiseId, 77u);
    EXPECT_EQ(std::tuple(damage.ActionId, damage.ActionLevel, damage.Damage), std::tuple(78u, 2, 9));
    EXPECT_EQ(std::tuple(damage.DrainHpPercent, damage.KillDrainHpPercent), std::tuple(4, 6));
    EXPECT_EQ(damage.UseDamageEquipParamType, UseDamageEquipParamType::LeftHand);
    EXPECT_EQ(damage.TimeLineTargetActorType, ActorType::Enemy);

    ActorBuffRequestElementSocketType request;
    request.BuffMasterId = 12;
    request.TargetActorId = 6;
    request.BuffLevel = 3, request.OwnerActorId = 7;
    request.ApplyType = decltype(request.ApplyType){2};
    const ActorBuffUpdateElementSocketType update(request);
    EXPECT_EQ(update.BuffMasterId, 12u);
    EXPECT_EQ(update.TimeLineTargetActorId, 6u);
    EXPECT_EQ(std::tuple(update.BuffLevel, update.OwnerActorId, update.TargetActorId, update.ApplyType),
              std::tuple(3, 7u, 6u, request.ApplyType));
    ActorStAilmentRequestElementSocketType ailment;
    // Three different numbers, so a swap between the fields of request and update cannot pass.
    ailment.StAilmentMasterId = 4, ailment.TargetActorId = 8, ailment.OwnerActorId = 9;
    const ActorStAilmentUpdateElementSocketType inflicted(ailment);
    EXPECT_EQ(std::tuple(inflicted.StAilmentMasterId, inflicted.TargetActorId, inflicted.OwnerActorId),
              std::tuple(4u, 8u, 9u));
}

TEST(SyncBlob, ListsEveryKindWithItsOwnBody) {
    using Kind = SocketConstants::Kind;
    std::set<Kind> listed{Kind::ServerRoomFrame, Kind::WorldCheckSyncPlayers};  // they have no body
// Checks that a default-made message reports the kind it is listed under, and notes that kind. A
// kind that stands in both lists is noted once, since listed is a set.
#define LISTED(KindName, Element)                             \
    EXPECT_EQ(Element().Kind, Kind::KindName) << #KindName; \
    listed.insert(Kind::KindName);
    // The loop after these lists asks for each number from 1 to NoticeEvent, so it names a kind
    // that is in the enum but in neither list. A kind numbered above NoticeEvent would go
    // unnoticed, so that bound has to move with the enum.
    SYNC_KINDS_TO_CLIENTS(LISTED)
    SYNC_KINDS_FROM_CLIENTS(LISTED)
#undef LISTED
    for (int kind = 1; kind <= static_cast<int>(Kind::NoticeEvent); ++kind)
        EXPECT_TRUE(listed.contains(static_cast<Kind>(kind))) << kind;
}

TEST(SyncBlob, ReadsWhatIsMeantForClients) {
    EXPECT_EQ(ReadKinds({}), (std::vector<int>{}));
    EXPECT_EQ(ReadKinds({0}), (std::vector<int>{}));
    EXPECT_EQ(ReadKinds({200}), (std::vector<int>{}));
    // 12 is also the kind of GameResult: were the frame's bytes not passed over, the first would
    // open a message that breaks off, and the result would be false.
    EXPECT_EQ(ReadKinds({2, 12, 12, 12, 12}), (std::vector<int>{}));  // the room's frame, which nobody needs

    ByteWriter blob;
    blob.Write(std::uint8_t{11});  // a kind that only the room reads: its byte is skipped
    SyncBlob::Add(blob, GameResultElementSocketType());
    EXPECT_EQ(ReadKinds(blob.bytes), (std::vector<int>{12}));
}

TEST(SyncBlob, KeepsTheGoodMessagesBesideBadOnes) {
    ByteWriter blob;
    SyncBlob::Add(blob, ActorReviveSocketType());
    SyncBlob::Add(blob, GameResultElementSocketType());
    // A kind with no body after it, so the read reports false, though the two messages before it
    // are still handed over.
    blob.Write(std::uint8_t{9});
    EXPECT_EQ(ReadKinds(blob.bytes, false), (std::vector<int>{31, 12}));

    int handled = 0;
    // The handler throws on the first message. The exception must stay inside ReadAsClient and the
    // second message must still be handled.
    SyncBlob::ReadAsClient(blob.bytes, [&](const auto& element) {
        ++handled;
        if (element.Kind == SocketConstants::Kind::ActorRevive) throw std::runtime_error("no such player");
    });
    EXPECT_EQ(handled, 2);
    engine::ForgetCaughtErrors();
}

TEST(SyncBlob, SurvivesAnyBytes) {
    // The same seed gives the same numbers on every platform, so a failure can be repeated.
    std::mt19937 random(1);
    int handled = 0;
    const auto handle = [&](const ElementSocketType& element) { handled += !element.ToString().empty(); };
    for (int i = 0; i < 4000; ++i) {
        Bytes blob(random() % 300);
        // Small numbers give counts that fit, large ones those that do not.
        const unsigned limit = i % 2 ? 256 : 4;
        for (std::uint8_t& byte : blob) byte = static_cast<std::uint8_t>(random() % limit);
        // Keeps the first byte between 0 and 65, since with the limit of 256 it would mostly be
        // larger. An empty blob, which random() % 300 allows, has no first byte to set.
        if (!blob.empty()) blob[0] = static_cast<std::uint8_t>(random() % 66);
        SyncBlob::ReadAsClient(blob, handle);
        SyncBlob::ReadAsRoom(blob, handle);
    }
    // Guards the test itself: if the random blobs gave hardly any messages, it would pass without
    // having tried much.
    EXPECT_GT(handled, 4000);
}

TEST(SyncBlob, GivesEachSideItsOwnFormOfAMessage) {
    SpawnTutorialEnemySocketType request;
    request.TargetId = 5;
    ByteWriter blob;
    SyncBlob::Add(blob, request);
    std::uint32_t target = 0;
    EXPECT_TRUE(SyncBlob::ReadAsRoom(blob.bytes, [&](const auto& element) {
        // The lambda is built for each type the room reads, and if constexpr leaves out TargetId
        // where a type has no such field. If another form of the message came, target would stay
        // 0.
        if constexpr (std::is_same_v<decltype(element), const SpawnTutorialEnemySocketType&>) target = element.TargetId;
    }));
    EXPECT_EQ(target, 5u);
}

TEST(SyncBlob, TakesNoMemoryForTheUsualMessages) {
    if (!CanCountAllocations()) GTEST_SKIP();
    ByteWriter blob;
    int handled = 0;
    const auto exchange = [&] {
        blob.bytes.clear();
        for (int i = 0; i < 16; ++i) {
            SyncBlob::Add(blob, ActorCoordinateForMySelfElementSocketType());
            SyncBlob::Add(blob, ActorStartAttackElementSocketType());
            SyncBlob::Add(blob, ActorGiveDamageElementSocketType());
        }
        SyncBlob::ReadAsClient(blob.bytes, [&](const auto&) { ++handled; });
    };
    // This first run lets blob grow; clear() keeps the capacity, so the second run, which is
    // counted, must allocate nothing. Both add to handled: 2 * 16 * 3 = 96.
    exchange();
    EXPECT_EQ(CountAllocations(exchange), 0u);
    EXPECT_EQ(handled, 96);
}

TEST(ShortVector2, TurnsAndCuts) {
    // The second part comes from z, and y is dropped. Fractions are cut towards zero: -2.9 becomes
    // -2, not -3.
    EXPECT_EQ(ShortVector2::FromPosition({-2.9f, 5, 300.9f}), (ShortVector2{-2, 300}));
    ShortVector2 v{10, 0};
    v.Rotate(std::numbers::pi_v<float> / 2);
    // Turned values are cut as well: a float just short of 10 gives 9, and below, one just short
    // of -100 gives -99.
    EXPECT_EQ(v, (ShortVector2{0, 9}));
    v = {100, 50};
    v.Rotate(std::numbers::pi_v<float>);
    EXPECT_EQ(v, (ShortVector2{-99, -50}));
    // Each difference is -65535, whose square 4294836225 wraps to -131071 in 32 bits; two of them
    // give -262142. Distances this large cannot be compared by the result.
    EXPECT_EQ(ShortVector2::SqrMagnitude({-32768, -32768}, {32767, 32767}), -262142);  // wraps, as everywhere
}

TEST(SpecialStateCommand, TakesWhatTheListsHold) {
    SpecialStateCommand command;
    command.IntParam1 = 9;
    command.Vec3Param2 = {1, 1, 1};
    // Absent lists act differently: the vectors go back to zero, while the numbers keep what they
    // had.
    command.SetParams(engine::Absent, engine::Absent);
    EXPECT_EQ(command.IntParam1, 9);
    EXPECT_EQ(command.Vec3Param2, (engine::Vec3{0, 0, 0}));
    // The number list may be shorter than the parameters: 6 goes to IntParam2, and IntParam3, with
    // no entry, stands at 0.
    command.SetParams({{1, 0, 0}, {2, 0, 0}, {3, 0, 0}, {4, 0, 0}}, {5, 6});
    EXPECT_EQ(command.Vec3Param3.x, 3);
    EXPECT_EQ(command.IntParam2, 6);
    EXPECT_EQ(command.IntParam3, 0);
}
