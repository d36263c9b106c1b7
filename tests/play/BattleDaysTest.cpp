#include <gmock/gmock.h>

#include <set>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/ActorParameter.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/AutoFight.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/GameMain.h"
#include "battle/world/MapManager.h"
#include "battle/world/MapRoot.h"
#include "battle/world/TreasureBox.h"
#include "engine/Canvas.h"
#include "engine/World.h"
#include "framework/TimeBase.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "home/quest/QuestShortcut.h"
#include "localworld/game/GameServer.h"
#include "localworld/relay/RelayServer.h"
#include "masterdata/BattleRows.h"
#include "realtime/BattleFlowMessages.h"
#include "realtime/HitMessages.h"
#include "realtime/OstravinsSocket.h"
#include "realtime/SpawnMessages.h"
#include "realtime/SyncBlob.h"
#include "realtime/WorldSyncMessages.h"
#include "tests/support/BattleTest.h"
#include "tests/support/RoomWords.h"
#include "tests/support/ScreenFaults.h"
#include "tests/support/Witness.h"
#include "ui/CommonUI.h"
#include "ui/HomeUIDialog.h"
#include "ui/InputMask.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;

/// The bad days of a battle.
class BattleDaysTest : public BattleTest {
protected:
    std::uint32_t Crystals() {
        std::uint32_t count = 0;
        const std::int64_t viewerID = AppDelegator::Instance()->ConfigInstance()->ViewerID();
        local.Game().Change([&](localworld::Accounts& accounts, localworld::Town&) {
            count = accounts.ById(viewerID)->gems.Total();
        });
        return count;
    }
    void SetCrystals(std::uint32_t count) {
        const std::int64_t viewerID = AppDelegator::Instance()->ConfigInstance()->ViewerID();
        local.Game().Change([&](localworld::Accounts& accounts, localworld::Town&) {
            accounts.ById(viewerID)->gems = {.gemF = count};
        });
    }
    /// Through the result pages.
    testing::AssertionResult LeafHome() {
        return PlayUntil([&] {
            if (!Driver::Press("singleRect/singleButton")) AutoFight::LeafOn();
            return IsAt("Home");
        });
    }
};

TEST_F(BattleDaysTest, AWindowOfTheTownThatStillClosesHarmsNobody) {
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    QuestShortcut::Take(firstQuest);
    ASSERT_TRUE(PlayUntil([] { return Battle() && Battle()->CurState() == BattleSceneManager::State::MapLoading; }));
    HomeUIDialog* dialog = CommonUI::Instance()->SystemDialog();
    dialog->OpenMessageSingleDialogAfterCloseMessage("", "He has gone.", "OK", nullptr);
    ASSERT_TRUE(PlayUntil([] { return Own() && Battle()->CurState() == BattleSceneManager::State::BattleUpdate; }));
    dialog->CloseMessageDialog();
    StepSeconds(2);
    EXPECT_FALSE(dialog->IsOpen()) << Driver::Describe();
}

TEST_F(BattleDaysTest, WhoHasLostAllLivesGoesOnForCrystals) {
    KeepLedger("continue");
    ASSERT_TRUE(PlayToBattle());
    ASSERT_TRUE(PlayUntil([] { return !Battle()->EnemyManager()->GetActiveActors().empty(); }, 20));
    const std::uint32_t before = Crystals();
    std::set<int> lives;
    const auto recovers = [] { return Driver::Find("skillSlots2/timerImage")->Get<engine::Image>()->fillAmount > 0; };
    ASSERT_TRUE(PlayUntil([] { return Driver::Press("First aid"); }, 5));
    ASSERT_TRUE(PlayUntil([&] { return recovers() && Own()->CurState() == ::Player::State::Idle; }, 5));
    Witness witness(*Own());
    ASSERT_TRUE(FallUntil([&] {
        return lives.insert(Battle()->PartyLife()),
               lives.size() == 2 && Own()->ActorParameter()->Hp > 0 && Own()->CurState() == ::Player::State::Idle;
    }));
    EXPECT_FALSE(recovers()) << "he gets up with all his strength";
    const std::string told = witness.Tell();
    EXPECT_THAT(told, testing::StartsWith("Death, DeathLoop, Revive, Idle; reads hit 715"));
    EXPECT_THAT(told, testing::HasSubstr("; shines 94"));
    EXPECT_EQ(Own()->ActorParameter()->Hp, Own()->ActorParameter()->MaxHp / 2);
    ASSERT_TRUE(FallUntil([&] { return lives.insert(Battle()->PartyLife()), Driver::Shows("Use crystals"); }));
    EXPECT_EQ(static_cast<int>(lives.size()), Battle()->PartyLifeMax() + 1) << "each fall costs one";
    EXPECT_EQ(Battle()->PartyLife(), 0) << "nobody pays for the others";
    StepSeconds(0.3);  // it still grows
    Own()->ParamContainer()->SetFood(1, *Battle()->TableContainer());
    ASSERT_TRUE(Driver::Press("Use crystals"));
    StepSeconds(1);
    EXPECT_EQ(PictureOf("BattlePlayerOwnerUI/ailmentBuffIcons/icon0"), "kx_common_icon_2000100") << "his meal";
    ASSERT_TRUE(PlayUntil([] { return Driver::Press("Yes"); }, 10));
    witness.Tell();
    EXPECT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Idle; }, 20));
    EXPECT_EQ(witness.Tell(), "Revive, Idle; shines 752, 757...");
    EXPECT_TRUE(Own()->ParamContainer()->IsEnableFood()) << "what he has eaten is lost only to who pays nothing";
    EXPECT_TRUE(Own()->IsInvincible());
    EXPECT_TRUE(PlayUntil([] { return !Own()->IsInvincible(); }, Battle()->BattleDefine().ReviveInvincibleTime + 1));
    EXPECT_EQ(AppDelegator::Instance()->ConfigInstance()->RootBgmVolume(), 1) << "the music mourns no longer";
    EXPECT_EQ(Battle()->PartyLife(), Battle()->PartyLifeMax());
    for (int life = 1; life <= Battle()->PartyLifeMax(); ++life)
        EXPECT_TRUE(Driver::Find("lifeObj" + std::to_string(life) + "/body", false)->IsActive()) << "life " << life;
    EXPECT_EQ(Crystals(), before - 10);
}

TEST_F(BattleDaysTest, WhoseLineIsBrokenPaysForNoLifeAndReadsWhy) {
    ASSERT_TRUE(PlayToBattle());
    ASSERT_TRUE(PlayUntil([] { return !Battle()->EnemyManager()->GetActiveActors().empty(); }, 20));
    const std::uint32_t before = Crystals();
    Battle()->SetPartyLife(1);
    ASSERT_TRUE(FallUntil([] { return Driver::Shows("Use crystals"); }));
    StepSeconds(0.3);  // it still grows
    local.Relay().SetAway(true);
    ASSERT_TRUE(Driver::Press("Use crystals"));
    ASSERT_TRUE(PlayUntil([] { return Driver::Press("Yes"); }, 10));
    const auto isTold = [] {
        return Driver::Describe().find("No connection: nothing is paid yet.") != std::string::npos;
    };
    EXPECT_TRUE(PlayUntil([&] { return Driver::Shows("Use crystals") && isTold(); }, 3));
    StepSeconds(0.5);
    EXPECT_EQ(ScreenFaults(), "");
    EXPECT_EQ(Crystals(), before);
    local.Relay().SetAway(false);
    EXPECT_TRUE(PlayUntil([&] { return Driver::Shows("Use crystals") && !isTold(); }, 20));
}

TEST_F(BattleDaysTest, WhoLeadsThePartyDecidesWhetherItGoesOn) {
    constexpr std::uint32_t other = 21;
    ASSERT_TRUE(PlayToBattle());
    ASSERT_TRUE(PlayUntil([] { return !Battle()->EnemyManager()->GetActiveActors().empty(); }, 20));
    Battle()->PlayerManager()->AddQuestUserData(other, 1);
    Battle()->PlayerManager()->GetQuestUserDataByActorId(other)->ViewerId = 900;
    BattleDataContainer::SetUser({.uID = 900, .uName = "Ada"});
    const auto lead = [](std::uint32_t actor) {
        Ostravins::UpdatePartyConditionSocketType party;
        party.LeaderActorId = actor;
        Battle()->Socket()->SetHostActorNr(static_cast<std::int32_t>(actor));  // the room's properties tell it first
        RoomSays(*Battle(), party);
    };
    lead(other);
    Battle()->SetPartyLife(1);
    ASSERT_TRUE(FallUntil([] { return Driver::Shows("Ada decides whether to continue."); }));
    EXPECT_FALSE(Driver::Shows("Use crystals"));
    Ostravins::Relay::SocketPlayer gone("Ada", other, false, {});
    Battle()->OnEventLeaveFromRelay(gone);
    EXPECT_EQ(Battle()->PlayerManager()->GetActiveQuestMemberList().size(), 1u) << "nobody has seen him yet";
    lead(Own()->ActorId());
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("Use crystals"); }, 3));
}

TEST_F(BattleDaysTest, TheQuestionOfAnotherLifeOutlastsItsReader) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    Battle()->SetPartyLife(0);
    Ostravins::WebApi::Container::Gem crystals;
    crystals.gemF = Battle()->SystemDefine().QuestContinueCost;
    Ostravins::Database::ClientDatabase::MyAccount()->SetGem(crystals);  // enough, and not one more
    Ostravins::WorldSyncPlayerSocketType fallen;
    fallen.ActorNr = Battle()->MyActorNr(), fallen.ActorId = 21, fallen.IsSetAvatar = true;
    fallen.JobId = Own()->ParamContainer()->BaseId(), fallen.JobLevel = 1, fallen.AreaId = Own()->AreaId();
    Battle()->PlayerManager()->CreateSyncActorPlayer(fallen);
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("Use crystals"); }, 15));
    StepSeconds(1);
    EXPECT_TRUE(Own()->IsInvincible()) << "whoever still stands waits in peace";
    Ostravins::DestroyActorElementSocketType fall;  // by poison, while he reads
    fall.DestroyActorID = OstravinsSharedUtil::ConvertActorIdToWithType(Own()->ActorId(), Ostravins::ActorType::Player);
    fall.Attribute = 1;
    Battle()->OnResponseDestroyActor(fall);
    StepSeconds(1);
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("Use crystals"); }, 10)) << "nobody would ever get up again";
}

TEST_F(BattleDaysTest, WithoutCrystalsTheQuestIsLost) {
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    SetCrystals(3);
    Start();
    ASSERT_TRUE(PlayToBattle());
    ASSERT_TRUE(PlayUntil([] { return !Battle()->EnemyManager()->GetActiveActors().empty(); }, 20));
    ASSERT_TRUE(FallUntil([&] { return IsAt("BattleResult"); }));
    EXPECT_FALSE(BattleDataContainer::IsClear);
    EXPECT_TRUE(LeafHome());
    EXPECT_EQ(Crystals(), 3u);
    EXPECT_TRUE(KnowsWhatHeOwns());
}

/// The room hears nothing of the player's arrival.
TEST_F(BattleDaysTest, ABattleBeginsThoughTheConnectionBrokeAsItDid) {
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    QuestShortcut::Take(firstQuest);
    ASSERT_TRUE(PlayUntil([&] {
        if (Battle()) local.Relay().SetSilent(true);
        return Battle() && Battle()->CurState() == BattleSceneManager::State::ReadyBattleWaiting;
    }));
    local.Relay().DropMembers();
    local.Relay().SetSilent(false);
    EXPECT_TRUE(
        PlayUntil([] { return Battle() && Battle()->CurState() == BattleSceneManager::State::BattleUpdate; }, 20));
    StepSeconds(1);
    std::set<std::uint32_t> enemies;
    for (const auto& enemy : Battle()->EnemyManager()->GetActiveActors())
        EXPECT_TRUE(enemies.insert(enemy->ActorId()).second) << enemy->ActorId() << " stands there twice";
    EXPECT_FALSE(enemies.empty());
}

TEST_F(BattleDaysTest, WhoseLineBreaksWhileTheBattleLoadsFindsHisPlaceInIt) {
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    QuestShortcut::Take(firstQuest);
    const auto isLoading = [] { return engine::World::Get().Find<GameMain>() != nullptr; };
    for (int frame = 0; frame < 1000 && !isLoading(); ++frame) Step();
    ASSERT_TRUE(isLoading() && !Battle());
    local.Relay().SetAway(true);
    StepSeconds(5);
    local.Relay().SetAway(false);
    ASSERT_TRUE(
        PlayUntil([] { return Battle() && Battle()->CurState() == BattleSceneManager::State::BattleUpdate; }, 20));
    EXPECT_NE(Battle()->RoomName(), "");
    EXPECT_TRUE(PlayUntil([] { return !Battle()->EnemyManager()->GetActiveActors().empty(); }, 20));
}

TEST_F(BattleDaysTest, AClockThatIsPutRightTakesNoTimeFromAQuest) {
    ASSERT_TRUE(PlayToBattle());
    const auto now = [] { return Quon::TimeBase::GetUnixTimeFromDateTime(AppDelegator::Instance()->ServerTime()); };
    const float before = Battle()->QuestRemainTime();
    for (const int error : {300, -200}) {
        AppDelegator::Instance()->UpdateAPITime(static_cast<std::uint32_t>(now() + error));
        StepSeconds(0.5);
        EXPECT_NEAR(Battle()->QuestRemainTime(), before, 3) << error;
    }
}

TEST_F(BattleDaysTest, AConnectionThatBreaksComesBackIntoTheSameBattle) {
    ASSERT_TRUE(PlayToBattle());
    ASSERT_TRUE(PlayUntil([] { return !Battle()->EnemyManager()->GetActiveActors().empty(); }, 20));
    const std::int32_t number = Battle()->MyActorNr();
    local.Relay().DropMembers();
    StepSeconds(2);
    EXPECT_EQ(Battle()->MyActorNr(), number);
    const std::uint32_t boss = Boss();
    EXPECT_TRUE(PlayUntil([&] { return !Strike(boss); }, 60)) << "the room still reckons with him";
}

TEST_F(BattleDaysTest, ARoomThatBreaksDownSaysWhyItEnds) {
    using Keys = Ostravins::SocketConstants;
    constexpr int calculation = 300;
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    local.Relay().RaiseToAll(Keys::EvSyncBattleScene, {{Keys::EvRoomFrame, 60}, {Keys::EvErrorCode, calculation}});
    EXPECT_TRUE(ReadNotice("The connection was lost.\nCode: 300"));
    EXPECT_TRUE(PlayUntil([] { return !Battle(); }, 10));
    EXPECT_EQ(Music(), "") << "that of the battle";
    EXPECT_TRUE(BattleDataContainer::IsRetire);
    EXPECT_TRUE(PlayTo("Home"));
    EXPECT_TRUE(KnowsWhatHeOwns());
}

TEST_F(BattleDaysTest, AWorldWhoseRoomBreaksDownIsTakenUpAtOnce) {
    using Keys = Ostravins::SocketConstants;
    ASSERT_TRUE(PlayToWorld(2));
    BattleDataContainer::UnfinishBattleType = Ostravins::BattleType::World;  // as who comes through the lobby has it
    StepSeconds(3);
    local.Relay().RaiseToAll(Keys::EvSyncBattleScene, {{Keys::EvRoomFrame, 60}, {Keys::EvErrorCode, 300}});
    ASSERT_TRUE(ReadNotice("The connection was lost.\nCode: 300"));
    ASSERT_TRUE(PlayUntil([] { return !Battle(); }, 10));
    ASSERT_TRUE(
        PlayUntil([] { return Battle() && Battle()->CurState() == BattleSceneManager::State::BattleUpdate; }, 60));
    EXPECT_TRUE(BattleDataContainer::IsWorldRecovery);
    EXPECT_FALSE(CommonUI::Instance()->InputMask()->IsMaskActive());
}

TEST_F(BattleDaysTest, ADeviceThatSleptLearnsFromTheRoomHowLateItIs) {
    ASSERT_TRUE(PlayToBattle());
    const auto lateBy = [](std::int32_t frames) {
        const std::int64_t before = AppDelegator::Instance()->ServerTime();
        Battle()->OnResponseBattleSync({}, Battle()->CalclientRoomFrame() + frames);
        return static_cast<double>(AppDelegator::Instance()->ServerTime() - before) / engine::TicksPerSecond;
    };
    EXPECT_EQ(lateBy(30), 0) << "no more than a message's way";
    EXPECT_NEAR(lateBy(600), 2, 0.01);
}

TEST_F(BattleDaysTest, WhatWasMissedHappensInTurnThoughItIsHeardAtOnce) {
    ASSERT_TRUE(PlayToBattle());
    ASSERT_TRUE(PlayUntil([] { return !Battle()->EnemyManager()->GetActiveActors().empty(); }, 20));
    const Enemy& model = *Battle()->EnemyManager()->GetActiveActors().front();
    engine::ByteWriter missed;
    const auto idOf = [](std::uint32_t id) {
        return OstravinsSharedUtil::ConvertActorIdToWithType(id, Ostravins::ActorType::Enemy);
    };
    for (const std::uint32_t id : {801, 802}) {
        Ostravins::SpawnEnemyElementSocketType spawn;
        spawn.SpawnActorId = idOf(id);
        spawn.SpawnActorMasterId = model.MasterId(), spawn.SpawnActorLevel = static_cast<std::uint16_t>(model.Level());
        spawn.AreaId = model.AreaId(), spawn.PointId = 1;
        Ostravins::SyncBlob::Add(missed, spawn);
    }
    Ostravins::ActorGiveDamageElementSocketType blow;
    blow.DefenseActorID = idOf(801);
    blow.Damage = 1, blow.RemainHp = 7;
    Ostravins::SyncBlob::Add(missed, blow);
    Ostravins::DestroyActorElementSocketType end;
    end.DestroyActorID = idOf(802);
    Ostravins::SyncBlob::Add(missed, end);
    Battle()->OnResponseBattleSync(missed.bytes, Battle()->ClientRoomFrame());
    StepSeconds(0.5);
    const Enemy* hurt = Battle()->EnemyManager()->GetActor(801);
    ASSERT_TRUE(hurt);
    EXPECT_EQ(hurt->ActorParameter()->Hp, 7);
    EXPECT_FALSE(Battle()->EnemyManager()->GetActor(802)) << "it was beaten meanwhile";
}

TEST_F(BattleDaysTest, AWorldIsTakenUpAgainAtTheNextStart) {
    ASSERT_TRUE(PlayToWorld(2));
    StepSeconds(3);
    Own()->ActorParameter()->Hp = 1;
    Own()->IncrInvincibleCount();
    ASSERT_TRUE(PlayUntil([] { return Driver::Press("itemUI/mainSlot"); }, 5));
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("x9"); }, 10));
    const engine::Vec3 place(20, 0, -60);
    Own()->SetPosition(place);
    StepSeconds(28);  // the room hears of his map now and then
    Own()->SetPosition(place);
    StepSeconds(2);
    auto& trodden = BattleDataContainer::WorldMapWayData;
    const auto before = std::exchange(trodden, std::vector<std::int64_t>(trodden.size()));
    EXPECT_THAT(before, testing::Contains(testing::Ne(0)));
    Start();
    ASSERT_TRUE(
        PlayUntil([] { return Battle() && Battle()->CurState() == BattleSceneManager::State::BattleUpdate; }, 90));
    EXPECT_TRUE(BattleDataContainer::IsWorldRecovery);
    EXPECT_LT(engine::Distance(Own()->Position(), place), 3) << "where he stood";
    EXPECT_EQ(trodden, before) << "his map shows where he has been";
    StepSeconds(3);
    EXPECT_TRUE(Driver::Shows("x9")) << "what he has drunk is gone";

    constexpr std::uint32_t key = 30010001;
    constexpr std::uint8_t opened = 1;
    const TreasureBox& chest = *Battle()->MapManager()->GetHomeArea()->GetTreasureBoxSpawnPoint(opened)->TreasureBox();
    EXPECT_EQ(chest.CurState(), TreasureBox::State::Close);
    Ostravins::RecoverPlayerSocketType told;
    told.ActorNr = Battle()->MyActorNr(), told.Hp = 50, told.FoodId = 3;
    told.Position = ShortVector2::FromPosition(place);
    told.TreasureBoxPointNum = 1, told.TreasureBoxPointIds = std::vector{opened};
    told.UsedSpItemNum = 1, told.UsedSpItemIds = std::vector{key}, told.UsedSpItemAmounts = std::vector{7u};
    RoomSays(*Battle(), told);
    const auto* account = Ostravins::Database::ClientDatabase::MyAccount();
    Ostravins::WebApi::Container::UserMain user;
    account->GetUserMain(user);
    EXPECT_EQ(user.fmID, 3u) << "his meal";
    engine::List<Ostravins::WebApi::Container::Item> items;
    account->GetItems(items);
    const auto keys = std::ranges::find(items, key, &Ostravins::WebApi::Container::Item::iID);
    ASSERT_NE(keys, items.end());
    EXPECT_EQ(keys->num, 7u) << "and his keys";
    EXPECT_EQ(chest.CurState(), TreasureBox::State::Open);
    told.Hp = 0;
    RoomSays(*Battle(), told);
    EXPECT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Dead; }, 3)) << "he lay there";
}

TEST_F(BattleDaysTest, WhoComesBackHurtRestsWhereHeStands) {
    ASSERT_TRUE(PlayToWorld(2));
    bool hasFallen = false;
    ASSERT_TRUE(FallUntil([&] {
        hasFallen = hasFallen || Own()->IsDead();
        return hasFallen && Own()->CurState() == ::Player::State::Idle;
    }));
    const auto isHurt = [] { return Own()->ActorParameter()->Hp < Own()->ActorParameter()->MaxHp; };
    ASSERT_TRUE(isHurt());
    Start();
    ASSERT_TRUE(
        PlayUntil([] { return Battle() && Battle()->CurState() == BattleSceneManager::State::BattleUpdate; }, 90));
    EXPECT_TRUE(isHurt());
    EXPECT_TRUE(PlayUntil([&] { return !isHurt(); }, 20));
}

}  // namespace
