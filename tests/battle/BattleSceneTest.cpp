#include <gmock/gmock.h>

#include "battle/actors/StAilmentController.h"
#include "battle/players/PlayerAutoHealController.h"
#include "battle/players/PlayerManager.h"
#include "battle/result/BattleResultReward.h"
#include "battle/scene/BattleTreasureManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "masterdata/MasterEnumerations.h"
#include "realtime/ActionHistoryManager.h"
#include "realtime/SyncBlob.h"
#include "tests/support/BattleBench.h"

namespace {

using namespace Ostravins;
using testing::ElementsAre;
using testing::IsEmpty;

class BattleSceneTest : public BattleBench {
protected:
    BattleSceneTest() {
        bsm.SetActionHistoryManager(engine::MakeOwn<ActionHistoryManager>());
        bsm.ActionHistoryManager()->Init();
        bsm.SetPlayerManager(engine::MakeOwn<PlayerManager>(bsm));
        bsm.SetMyActorNr(1);
        bsm.SetGameFrame(BattleStep{500});
    }
    template <class... Messages>
    void Receive(const Messages&... messages) {
        engine::ByteWriter blob;
        (SyncBlob::Add(blob, messages), ...);
        bsm.OnResponseBattleSync(blob.bytes, {});
    }
    /// What rises up to that step, with the step in which it does.
    std::vector<std::pair<ActionType, int>> RiseUntil(int last) {
        std::vector<std::pair<ActionType, int>> risen;
        for (int step = 500; step <= last; ++step)
            bsm.ActionHistoryManager()->UpdateLogic(BattleStep{step}, [&](const ActionCommandData& command) {
                risen.emplace_back(command.ActionType, step);
                return false;
            });
        return risen;
    }
    template <class Message>
    static Message From(std::int32_t member, std::int32_t offset) {
        Message message;
        message.ActorNr = member;
        message.ClientRoomFrame = offset;
        return message;
    }
};

TEST_F(BattleSceneTest, WhatOthersDidRisesInTheirOrderAFewStepsLater) {
    Receive(From<ActorReadySkillElementSocketType>(2, 0), From<ActorReadySkillElementSocketType>(2, 7),
            From<ActorUseItemElementSocketType>(2, 3), From<GameResultElementSocketType>(0, 0),
            From<ActorReadySkillElementSocketType>(1, 0));
    EXPECT_THAT(
        RiseUntil(520), ElementsAre(std::pair(ActionType::ReadySkill, 502), std::pair(ActionType::GameResult, 502),
                                    std::pair(ActionType::UseItem, 503), std::pair(ActionType::ReadySkill, 509)));
}

TEST_F(BattleSceneTest, WhoGetsUpDoesSoAfterTheBlowThatFelledHim) {
    Receive(From<ActorReviveSocketType>(2, 0));
    EXPECT_THAT(RiseUntil(510), ElementsAre(std::pair(ActionType::Revive, 500)));
    Receive(From<ActorGiveDamageElementSocketType>(2, 7), From<ActorReviveSocketType>(2, 0),
            From<ActorGoSpecialStateSocketType>(2, 0), From<ActorReadySkillElementSocketType>(2, 100'000));
    Receive(From<ActorContinueSocketType>(2, 0));
    EXPECT_THAT(RiseUntil(520),
                ElementsAre(std::pair(ActionType::ReadySkill, 502), std::pair(ActionType::GiveDamage, 509),
                            std::pair(ActionType::Revive, 509), std::pair(ActionType::GoSpecialState, 509),
                            std::pair(ActionType::Continue, 509)));
}

TEST_F(BattleSceneTest, APositionAloneMovesNobody) {
    auto move = From<ActorCoordinateForMySelfElementSocketType>(2, 0);
    Receive(move);
    EXPECT_THAT(RiseUntil(520), IsEmpty());
    move.ArrivalFrame = 12;
    Receive(move);
    EXPECT_THAT(RiseUntil(520), ElementsAre(std::pair(ActionType::Move, 502)));
}

TEST_F(BattleSceneTest, TreasureIsStacked) {
    BattleTreasureManager treasure(bsm);
    const auto add = [&](RewardCategory category, std::uint32_t amount) {
        treasure.AddTreasure(std::array{RewardUtil::RewardData{.Category = category, .ItemId = 5, .Amount = amount}});
        std::vector<std::uint32_t> amounts;
        for (const auto& reward : treasure.RewardList()) amounts.push_back(reward->Amount);
        return amounts;
    };
    EXPECT_THAT(add(RewardCategory::ConsumableItem, 250), ElementsAre(99, 99, 52));
    EXPECT_THAT(add(RewardCategory::ConsumableItem, 47), ElementsAre(99, 99, 99));
    EXPECT_THAT(add(RewardCategory::ConsumableItem, 50), ElementsAre(99, 99, 99, 50));
    EXPECT_THAT(add(RewardCategory::ConsumableItem, 60), ElementsAre(99, 99, 99, 99, 11));
    EXPECT_THAT(add(RewardCategory::Weapon, 3), ElementsAre(99, 99, 99, 99, 11, 3));
    EXPECT_THAT(add(RewardCategory::Material, 10), ElementsAre(99, 99, 99, 99, 11, 3, 10)) << "another thing";
    add(RewardCategory::Gold, 120);
    EXPECT_EQ(treasure.ZellAmount(), 120u);
    EXPECT_EQ(treasure.RewardList().size(), 7u);
}

TEST(PlayerAutoHealTest, HealsAreCaughtUpOnUntilThePlayerIsWhole) {
    PlayerAutoHealController heal;
    ActorParameter parameter;
    parameter.Hp = 100, parameter.MaxHp = 1000;
    StAilmentController ailments;
    std::vector<int> heals;
    int ends = 0;
    engine::Referable owner;
    heal.SetEndCallback(engine::Bind(&owner, [&] { ++ends; }));
    const auto step = [&](int frame) {
        heal.UpdateLogic(RoomFrame{frame}, parameter, ailments,
                         engine::Bind(&owner, [&](std::int32_t amount) { heals.push_back(amount); }));
    };
    heal.StartHeal(RoomFrame{1000}, 30, 5, 300, false);
    step(1650);
    EXPECT_THAT(heals, ElementsAre(30, 35, 40));
    EXPECT_EQ(parameter.Hp, 205);
    EXPECT_EQ(heal.NextHealFrame(), RoomFrame{1900});
    parameter.Hp = 990;
    step(9000);
    EXPECT_THAT(heals, ElementsAre(30, 35, 40, 10));
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(heal.IsActive());

    heal.StartHeal(RoomFrame{9000}, 30, 5, 300, false);
    parameter.Hp = 0;
    step(9000);
    EXPECT_EQ(parameter.Hp, 0) << "the fallen don't rest";
    EXPECT_EQ(ends, 2);
    EXPECT_FALSE(heal.IsActive());
    for (const std::uint32_t ailment : {Master::StAilmentType::Poison, Master::StAilmentType::Curse}) {
        parameter.Hp = 500;
        ailments.GetStAilmentData(ailment)->IsActive = true;
        heal.StartHeal(RoomFrame{9000}, 30, 5, 300, false);
        step(9000);
        EXPECT_EQ(parameter.Hp, 500) << "nor do the ill";
        ailments.GetStAilmentData(ailment)->IsActive = false;
    }
}

TEST(BattleResultRewardTest, PiecesStandByTheirKindAndItemsAreCountedTogether) {
    BattleResultReward reward;
    for (const auto category : {RewardCategory::Weapon, RewardCategory::Armor, RewardCategory::Accessory,
                                RewardCategory::SkillRune, RewardCategory::Recipe})
        for (int i = 0; i < 2; ++i) reward.AddReward(static_cast<std::uint32_t>(category), 7, 1, i + 1);
    for (const auto* kind : {&reward.Weapons, &reward.Armors, &reward.Accessorys, &reward.Runes, &reward.Recipe})
        EXPECT_EQ(kind->size(), 2u);
    for (const std::uint32_t amount : {2u, 3u})
        for (const auto category : {RewardCategory::Material, RewardCategory::Gold, RewardCategory::FreeCrystal})
            reward.AddReward(static_cast<std::uint32_t>(category), 7, amount, 0);
    ASSERT_EQ(reward.Items.size(), 1u);
    EXPECT_THAT((std::array{static_cast<int>(reward.Items[0].num), reward.DropGold, reward.Gem}), ElementsAre(5, 5, 5));
}

TEST(BattleUtilTest, TablesAndWhatLiesBeyondThem) {
    using Util = OstravinsBattleUtil;
    EXPECT_FLOAT_EQ(Util::GetEffectAdjustScale(4), 2.5f);
    EXPECT_FLOAT_EQ(Util::GetEffectAdjustScale(150), 1.5f);
    using Strength = Util::EnemyStrengthType;
    EXPECT_EQ(Util::GetStrengthType(10, 5), Strength::Strong);
    EXPECT_EQ(Util::GetStrengthType(1, 6), Strength::Weak);
    EXPECT_EQ(Util::GetStrengthType(2, 6), Strength::Normal);
    const auto rank = [](float rate) { return Util::GetDropBonusRank(rate); };
    EXPECT_THAT((std::array{rank(3), rank(3.5f), rank(20), rank(25)}), ElementsAre(0, 1, 5, 0));
    EXPECT_EQ(Util::GetMotionTypeFromWeaponType(WeaponType::Sword, WeaponType::Sword), 7u);
    EXPECT_EQ(Util::GetMotionTypeFromWeaponType(WeaponType::Sword, WeaponType::Shield), 1u);
    EXPECT_EQ(Util::GetMotionTypeFromWeaponType(WeaponType::Sword, WeaponType::Bow), 5u);
}

}  // namespace
