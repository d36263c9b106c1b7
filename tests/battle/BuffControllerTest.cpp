/*
 * These tests cover how a fighter's buffs are held, combined, timed and synchronised. Some drive a
 * single controller with hand-made buffs. The fixture tests instead write master rows as JSON,
 * apply them through a container, and then read the returned span, one category's controller or
 * the composite of several. State builds up within a test, so the order of its calls is part of
 * what it checks. The history of ended buffs and the random source for percentages are tested on
 * their own.
 */
#include "battle/world/BuffController.h"

#include <gtest/gtest.h>

#include "battle/actors/ActorParameter.h"
#include "battle/world/BuffHistory.h"
#include "battle/world/StatusEffectContainer.h"
#include "gameplay_common/OstravinsBattleDefine.h"
#include "masterdata/BattleRows.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/MasterEnumerations.h"
#include "masterdata/TableDefines.h"
#include "realtime/WorldSyncMessages.h"
#include "tests/support/MasterTables.h"

using namespace Ostravins;
using BuffData = BuffController::BuffData;
using Kind = Master::StatusEffectType;
using ApplyType = StatusEffectContainer::ApplyType;
using Category = StatusEffectContainer::BuffCategory;

namespace {

// The end frame is the largest 32-bit number, so no frame used in these tests reaches it and a
// buff ends only through what the test does to it.
BuffData Buff(int kind, std::int32_t value, std::int32_t percent = 0) {
    BuffData buff;
    buff.TargetType = static_cast<std::uint16_t>(kind);
    buff.Value = value;
    buff.Percent = percent;
    buff.EndFrame = 0xFFFFFFFF;
    return buff;
}

/// Status effects 1 and 2, and one buff that has both.
struct Buffs : testing::Test {
    MasterTables tables;
    Master::BuffMasterData buffRow;
    OstravinsBattleDefine define;
    // gtest builds a new fixture for each test, so buffs gathered here do not carry over to the
    // next one.
    StatusEffectContainer container{1, 150};

    Buffs() {
        tables.Set<Master::BuffMasterData>(
            TableDefines::BuffDataNameCrc32, R"([{"BuffId": [1, 1], "StatusEffectIds": [1, 2]}])");
        tables->GetBuff(1, 1, buffRow);
    }
    // Call this before Apply, which looks the effects up in the tables. An id without a row is
    // skipped, so a test may define effect 1 alone although the buff also names effect 2.
    void SetEffects(std::string_view rows) {
        tables.Set<Master::StatusEffectMaster>(TableDefines::StatusEffectDataNameCrc32, rows);
    }
    // Each bit of the flags lets through the entry at the same position in an effect's lists, and
    // the default lets through all eight. The span does not own its elements, so read it before
    // applying again.
    std::span<const BuffData> Apply(ApplyType type, std::uint8_t flags = 0xFF) {
        return container.Apply(tables, type, buffRow, flags, define);
    }
};

}  // namespace

// A buff of the same direction must be stronger to replace the one held: 5 loses to 10, while an
// equal value of 10 wins by its 3 percent. One of the opposite direction replaces it whatever its
// size, so -5 ends 10.
TEST(BuffController, HoldsOneBuffOfAKind) {
    BuffController buffs;
    EXPECT_TRUE(buffs.Apply(Buff(Kind::Def, -10)));
    EXPECT_TRUE(buffs.Apply(Buff(Kind::Def, 10)));
    EXPECT_EQ(buffs.GetBuffDatas()[Kind::Def].Value, 10);
    EXPECT_FALSE(buffs.Apply(Buff(Kind::Def, 5)));
    EXPECT_TRUE(buffs.Apply(Buff(Kind::Def, 10, 3)));
    EXPECT_EQ(buffs.GetBuffDatas()[Kind::Def].Percent, 3);
    EXPECT_TRUE(buffs.Apply(Buff(Kind::Def, -5))) << "what weakens him ends what strengthens him";
    EXPECT_TRUE(buffs.Apply(Buff(Kind::Def, 10)));

    // Buffs in percent only replace each other freely.
    EXPECT_TRUE(buffs.Apply(Buff(Kind::Str, 0, 50)));
    EXPECT_TRUE(buffs.Apply(Buff(Kind::Str, 0, 20)));

    // Kinds outside the table must be refused or ignored, since the number would otherwise index
    // past the stored buffs. Both ends are tried, 126 and -1.
    EXPECT_FALSE(buffs.Apply(Buff(126, 1)));
    buffs.Clear(126);
    buffs.Clear(-1);
    EXPECT_FALSE(buffs.IsActiveCheck(126));

    buffs.DenyAllBuff(BuffController::EffectType::Buff);
    EXPECT_FALSE(buffs.IsActiveCheck(Kind::Def));
}

// Elemental attack buffs exclude each other across kinds, so wind ends fire. The element is read
// after an update, and its value is 10 raised by 50 percent, which is 15.
TEST(BuffController, GivesAttacksOneElement) {
    BuffController buffs;
    ActorParameter actor;
    buffs.Apply(Buff(Kind::FireAtkAdd, 20));
    buffs.Apply(Buff(Kind::WindAtkAdd, 10, 50));
    EXPECT_FALSE(buffs.IsActiveCheck(Kind::FireAtkAdd));
    buffs.UpdateLogic(RoomFrame{1}, actor);
    EXPECT_EQ(buffs.BaseAttribute(), AttackAttribute::ElementalWind);
    EXPECT_EQ(buffs.ElementValue(), 15);
}

// Each step heals 5 percent of 1000, so 50. The first update heals once, however late it comes.
// Later steps count from the planned frame, not from the update that noticed them: the step due at
// 10500 is given at 10600, and the next still falls at 12000 instead of 12100.
TEST(BuffController, RegeneratesAtEvenIntervals) {
    BuffController buffs;
    ActorParameter actor;
    actor.MaxHp = 1000;
    actor.Hp = 100;
    BuffData regene = Buff(Kind::Regene, 0, 5);
    regene.Interval = 1500;
    buffs.Apply(regene);
    struct Case {
        int frame;
        std::int64_t hp;
    };
    for (const Case& test : {Case{9000, 150}, Case{10499, 150}, Case{10600, 200}, Case{12000, 250}}) {
        buffs.UpdateLogic(RoomFrame{test.frame}, actor);
        EXPECT_EQ(actor.Hp, test.hp) << test.frame;
    }
    actor.Hp = 0;  // dead, though not buried
    buffs.UpdateLogic(RoomFrame{20000}, actor);
    EXPECT_EQ(actor.Hp, 0);
}

TEST(BuffHistory, ForgetsWhatHasEnded) {
    BuffHistory history;
    // Entry i ends at frame i * 10. The history holds 128 entries, so the last two, 128 and 129,
    // are not taken in.
    for (std::uint32_t i = 0; i < 130; ++i) history.AddHistory(BuffHistory::Type::ItemBuff, i, i, i * 10);
    EXPECT_EQ(history.SetSyncInfos().size(), 128u);
    // An entry ending exactly at the given frame counts as ended, so 0 to 100 go and 101 to 127
    // stay, which makes 27. Had the oldest been pushed out instead of the newest refused, 29 would
    // remain.
    history.CheckAndRemoveHistory(RoomFrame{1000});
    ASSERT_EQ(history.SetSyncInfos().size(), 27u);
    EXPECT_EQ(history.SetSyncInfos()[0].MasterId, 101u);
    history.AddHistory(BuffHistory::Type::SkillBuff, 500, 0, 5000);
    EXPECT_EQ(history.SetSyncInfos().back().MasterId, 500u);
}

TEST_F(Buffs, ApplyTheEffectsThatRise) {
    // The three lists are read in parallel. Value type 1 puts the number in Value and type 2 puts
    // it in Percent. Flags 0b101 pick the first and third entries, so Int is left out.
    SetEffects(R"([{"Id": 1, "Types": [2, 3, 6], "ValueTypes": [1, 1, 2], "Values": [10, 11, 12]}])");
    const auto applied = Apply(ApplyType::MainBuff, 0b101);
    ASSERT_EQ(applied.size(), 2u);
    EXPECT_EQ(applied[0].TargetType, Kind::Str);
    EXPECT_EQ(applied[0].Value, 10);
    EXPECT_EQ(applied[1].Percent, 12);
    EXPECT_TRUE(container.GetBuffController(Category::Skill).IsActiveCheck(Kind::Def));
    EXPECT_FALSE(container.GetBuffController(Category::Skill).IsActiveCheck(Kind::Int));

    // Building buffs are returned like the others but do not reach the Skill controller, so Int
    // stays inactive there.
    EXPECT_EQ(Apply(ApplyType::BuildingBuff).size(), 3u);
    EXPECT_FALSE(container.GetBuffController(Category::Skill).IsActiveCheck(Kind::Int));
    buffRow.StatusEffectIds = 0;
    EXPECT_TRUE(Apply(ApplyType::MainBuff).empty());
}

TEST_F(Buffs, SurviveOddRows) {
    // Lists of different lengths, an unknown kind, more than a row may have.
    SetEffects(R"([
        {"Id": 1, "Types": [2, 300, 6], "ValueTypes": [1, 1, 1], "Values": [10, 20]},
        {"Id": 2, "Types": [7, 7, 7, 7, 7, 7, 7, 7, 7, 7, 7, 7], "ValueTypes": [1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1],
         "Values": [1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1]}])");
    // The first row ends with its shortest list, leaving two entries, of which 300 is no known
    // kind, so one counts. The second is cut from twelve entries to eight, and repeats of one kind
    // count separately.
    EXPECT_EQ(Apply(ApplyType::SubBuff).size(), 1u + 8);
}

// The span shows the state after the whole row was applied: the second element has already ended
// the first, though both were in the same row.
TEST_F(Buffs, ShowWhatARowLeavesActive) {
    SetEffects(R"([{"Id": 1, "Types": [55, 56], "ValueTypes": [1, 1], "Values": [5, 5]}])");  // fire and water
    const auto applied = Apply(ApplyType::MainBuff);
    EXPECT_FALSE(applied[0].IsActive);
    EXPECT_TRUE(applied[1].IsActive);
}

// A controller holds one buff of a kind, so the three apply types add up only because they land in
// different controllers. Percentages are summed on a base of 100, giving 160 for three times 20
// rather than multiplying, and a kind without buffs reads 100.
TEST_F(Buffs, AddUp) {
    SetEffects(R"([{"Id": 1, "Types": [6], "ValueTypes": [2], "Values": [20]}])");
    Apply(ApplyType::MainBuff);
    Apply(ApplyType::SubBuff);
    Apply(ApplyType::SpecialBuff);
    EXPECT_EQ(container.GetCompositeBuffDatas(false, false, false)[Kind::Def].Percent, 120);
    EXPECT_EQ(container.GetCompositeBuffDatas(true, true, false)[Kind::Def].Percent, 160);
    EXPECT_EQ(container.GetCompositeBuffDatas(true, true, false)[Kind::Str].Percent, 100);
    container.GetBuffController(Category::Item).Clear(Kind::Def);
    EXPECT_EQ(container.GetCompositeBuffDatas(true, true, false)[Kind::Def].Percent, 140);
    container.Clear();
    EXPECT_FALSE(container.GetCompositeBuffDatas(true, true, false)[Kind::Def].IsActive);
}

TEST_F(Buffs, ABarrierTakesDamageUntilItBreaks) {
    SetEffects(R"([{"Id": 1, "Types": [109], "ValueTypes": [1], "Values": [50]}])");
    EXPECT_EQ(container.ApplyDamageBarrier(30), 30);
    Apply(ApplyType::MainBuff);
    // The call returns the damage that gets through. The barrier of 50 takes the first 30 whole,
    // has 20 left for the second so that 10 pass, and then is gone.
    EXPECT_EQ(container.ApplyDamageBarrier(30), 0);
    EXPECT_EQ(container.ApplyDamageBarrier(30), 10);
    EXPECT_EQ(container.ApplyDamageBarrier(30), 30);
    Apply(ApplyType::MainBuff);
    container.GetBuffController(Category::Skill).Clear(Kind::DamageBarrier);
    ActorParameter actor;
    container.UpdateLogic(RoomFrame{1}, actor);
    // With the Skill barrier cleared, one that comes through SubBuff absorbs nothing.
    Apply(ApplyType::SubBuff);
    EXPECT_EQ(container.ApplyDamageBarrier(30), 30);
}

TEST_F(Buffs, ComeFromBuildingsNearby) {
    SetEffects(R"([{"Id": 1, "Types": [6], "ValueTypes": [2], "Values": [20]},
                   {"Id": 2, "Types": [6], "ValueTypes": [2], "Values": [50]}])");
    tables.Set<Master::BuildingTuningData>(TableDefines::BuildingTuningDataNameCrc32, R"([
        {"Id": [7, 1]}, {"Id": [8, 1], "AreaAttackStatusEffectId": 1}, {"Id": [8, 2], "AreaAttackStatusEffectId": 2}])");

    BuildingBuffController& buildings = container.BuildingBuffController();
    // The third argument adds the buildings to the composite. The lambda asks anew on each call,
    // so it follows every change below.
    const auto def = [&] { return container.GetCompositeBuffDatas(false, false, true)[Kind::Def].Percent; };
    // Buildings are told apart by their own id, here 100, so the same one cannot count twice,
    // while two of the same type and level add up to 40 percent.
    EXPECT_TRUE(buildings.ApplyBuff(tables, 100, 8, 1));
    EXPECT_FALSE(buildings.ApplyBuff(tables, 100, 8, 1));
    EXPECT_TRUE(buildings.ApplyBuff(tables, 101, 8, 1));
    EXPECT_EQ(def(), 140);
    EXPECT_TRUE(buildings.RemoveBuff(100));
    EXPECT_FALSE(buildings.RemoveBuff(100));
    EXPECT_TRUE(buildings.IsCanApply(100));
    EXPECT_EQ(def(), 120);

    // A building without effects takes the same slot; the one before must find its effects again.
    for (std::uint32_t id = 200; id < 207; ++id) EXPECT_TRUE(buildings.ApplyBuff(tables, id, 7, 1));
    EXPECT_FALSE(buildings.ApplyBuff(tables, 300, 7, 1));
    buildings.Clear();
    EXPECT_EQ(def(), 100);
    for (std::uint32_t id = 100; id < 108; ++id) EXPECT_TRUE(buildings.ApplyBuff(tables, id, 8, 1));
    // Eight times 20 on the base of 100 is 260. Exchanging one of them for level 2, which gives
    // 50, leaves 100 + 140 + 50 = 290.
    EXPECT_EQ(def(), 260);
    EXPECT_TRUE(buildings.RemoveBuff(107));
    EXPECT_TRUE(buildings.ApplyBuff(tables, 109, 8, 2));
    EXPECT_EQ(def(), 290) << "a better one has its own effects";
}

// The message carries which kinds are active and in which direction, but no amounts. The receiver
// therefore holds Def with a value of 0, and a real buff of 20 percent can still replace it.
TEST_F(Buffs, AreSeenByWhoComesLater) {
    BuffController& skill = container.GetBuffController(Category::Skill);
    skill.Apply(Buff(Kind::Def, 10));
    skill.Apply(Buff(Kind::CurseDef, -10));
    BuffController::Bits checks, status;
    skill.GetBuffStatus(checks, status);
    WorldSyncEnemySocketType message;
    message.BuffTypeCheckNum = 16;
    message.BuffChecks = {checks.begin(), checks.end()};
    message.BuffStatus = {status.begin(), status.end()};
    // Byte 15 covers bits 120 to 127, so the receiver must skip set bits that stand for no kind.
    message.BuffChecks[15] = 0xFF;  // kinds beyond the last

    StatusEffectContainer other{1, 150};
    other.ApplyFromServerSyncCommand(message);
    const BuffDatas seen = other.GetBuffController(Category::Skill).GetBuffDatas();
    EXPECT_TRUE(seen[Kind::Def].IsActive);
    EXPECT_EQ(seen[Kind::Def].GetEffectType(), StatusEffectValue::EffectType::Buff);
    EXPECT_TRUE(seen[Kind::CurseDef].IsActive);
    EXPECT_EQ(seen[Kind::CurseDef].GetEffectType(), StatusEffectValue::EffectType::Debuff);
    EXPECT_FALSE(seen[Kind::Str].IsActive);
    EXPECT_TRUE(other.GetBuffController(Category::Skill).Apply(Buff(Kind::Def, 0, 20))) << "it is raised again";
    other.ApplyFromServerSyncCommand(message);
    EXPECT_EQ(seen[Kind::Def].Value, 0) << "he knows it by now";
}

// A source built from a seed repeats after 255 values: draw 256 equals the first. The count is the
// index of the next draw, so setting it to 3 yields first[3], and equal seeds give equal
// sequences.
TEST(StatusEffectRandom, RepeatsEvery256Draws) {
    StatusEffectContainer::Random random(5), other(5);
    std::vector<int> first;
    for (int i = 0; i < 255; ++i) first.push_back(random.GetPercent());
    EXPECT_EQ(random.GetCount(), 255);
    EXPECT_EQ(random.GetPercent(), first[0]);
    other.SetCount(3);
    EXPECT_EQ(other.GetPercent(), first[3]);
    // A source built on a shared generator keeps no count of its own. The draws show up in the
    // lender's record count instead, which is why the test keeps its pointer.
    const auto lender = std::make_shared<Ostravins::OstravinsXorShift>(5);
    StatusEffectContainer::Random borrower(lender);
    for (int i = 0; i < 255; ++i) borrower.GetPercent();
    EXPECT_EQ(borrower.GetCount(), 0) << "it has no end";
    EXPECT_EQ(lender->GetRecordCount(), 255) << "both draw from one source";
}
