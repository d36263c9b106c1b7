#include <gtest/gtest.h>

#include "app/AppDelegator.h"
#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/StAilmentController.h"
#include "battle/enemies/EnemyCoprocessor.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/enemies/EnemyStagingEventPlayer.h"
#include "battle/players/NodeData.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerAnimationController.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "battle/world/HitCollisionController.h"
#include "battle/world/HitEventManager.h"
#include "battle/world/MapManager.h"
#include "battle/world/MapRoot.h"
#include "battle/world/StatusEffectContainer.h"
#include "engine/Camera.h"
#include "engine/Device.h"
#include "engine/Picture.h"
#include "framework/CRC32.h"
#include "framework/FadeController.h"
#include "home/quest/QuestShortcut.h"
#include "localworld/relay/RelayServer.h"
#include "looks/Standing.h"
#include "masterdata/BattleRows.h"
#include "masterdata/MasterEnumerations.h"
#include "realtime/ActionHistoryManager.h"
#include "realtime/BattleFlowMessages.h"
#include "realtime/OstravinsSocket.h"
#include "realtime/RelayManager.h"
#include "realtime/WorldSyncMessages.h"
#include "battle/players/PlayerManager.h"
#include "tests/support/BattleTest.h"
#include "tests/support/FightDiary.h"
#include "tests/support/RoomWords.h"
#include "tests/support/Transcript.h"
#include "tests/support/Witness.h"
#include "ui/CommonUI.h"

namespace {

using engine::Driver;
using State = BattleSceneManager::State;

/// What happens to a player in a battle without his doing.
class BattleEventsTest : public BattleTest {
protected:
    static constexpr std::uint32_t scratch = 10001, fatal = 0xFFFFFFFF;
    static constexpr int fullScreen = 1024;  // a flag of the window

    static std::int64_t Hp() { return Own()->ActorParameter()->Hp; }
    /// The first enemy strikes, wherever he stands, until it hurts.
    void Suffer(std::uint32_t attack) {
        ASSERT_TRUE(PlayUntil([] { return !Battle()->EnemyManager()->GetActiveActors().empty(); }, 20));
        const std::int64_t before = Hp();
        EXPECT_TRUE(PlayUntil(
            [&] {
                Battle()->HitEventManager()->OnRiseHitEventWithoutCollision(
                    attack, 1, false, *Battle()->EnemyManager()->GetActiveActors().front(), *Own(), Own()->Position(),
                    Own()->Position() + engine::Forward, Ostravins::UseDamageEquipParamType::Total, 0);
                StepSeconds(0.3);
                return Hp() < before;
            },
            10));
    }
};

TEST_F(BattleEventsTest, WhatRestHasHealedStaysHealed) {
    ASSERT_TRUE(PlayToBattle());
    Suffer(scratch);
    const std::int64_t hurt = Hp();
    Own()->IncrInvincibleCount();  // or others disturb him
    EXPECT_TRUE(PlayUntil([&] { return Hp() > hurt; }, 30));
    StepSeconds(1);
    EXPECT_GT(Hp(), hurt) << "the room takes it back";
}

TEST_F(BattleEventsTest, ABossMakesItsEntrance) {
    constexpr std::uint32_t dailyQuest = 110100;
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    CommonUI::Instance()->FadeCtrl()->FadeOut(0, nullptr, Ostravins::FadePatternType::Tips);  // as he leaves the town
    QuestShortcut::Take(dailyQuest);
    ASSERT_TRUE(PlayUntil([] { return Battle() && Battle()->CurState() == State::BossStaging; }));
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("battleAnim/nameImage"); }, 5)) << Driver::Describe();
    EXPECT_EQ(CommonUI::Instance()->FadeCtrl()->IsFadeState(), FadeController::FadeState::None);
    const engine::Vec3 stage = Battle()->MapManager()->GetMapRoot()->GetStagingMapRoot()->Position();
    const auto isNear = [](engine::Vec3 place) {
        return OstravinsBattleUtil::CheckInCamera(*engine::Camera::Main(), place) &&
               engine::Distance(engine::Camera::Main()->Object()->Position(), place) < 15;
    };
    const auto hasStatusBar = [] { return (engine::Device::Get().windowFlags.back() & fullScreen) == 0; };
    EXPECT_TRUE(isNear(stage));
    EXPECT_FALSE(hasStatusBar());
    EXPECT_FALSE(Driver::Shows("menuButton"));
    auto* clips = engine::SceneObject::Make("clips")->Add<EnemyStagingEventPlayer>();
    clips->Init(*Battle(), nullptr, nullptr);
    clips->OnClipEvent({.name = "OnFinishName"});
    EXPECT_FALSE(Driver::Shows("battleAnim/nameImage")) << "a boss's own clips can end it, too";
    EXPECT_TRUE(PlayUntil([] { return Battle()->CurState() == State::BattleUpdate; }));
    EXPECT_FALSE(Driver::Shows("battleAnim/nameImage"));
    EXPECT_FALSE(Driver::Press("battleUI/screenBtn")) << "it would take every touch";
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("menuButton"); }, 5));
    EXPECT_TRUE(isNear(Own()->Position()));
    EXPECT_TRUE(hasStatusBar());

    ASSERT_TRUE(PlayUntil([] { return Battle()->EnemyManager()->GetActor(Boss()); }, 20));
    const Enemy& boss = *Battle()->EnemyManager()->GetActor(Boss());
    Battle()->ActionHistoryManager()->RegistAreaChangeCommand(
        Ostravins::ActorType::Player, Own()->ActorId(), Battle()->GameFrame(), boss.AreaId(), 1, false);
    ASSERT_TRUE(
        PlayUntil([&] { return Own()->AreaId() == boss.AreaId() && Own()->CurState() == ::Player::State::Idle; }, 5));
    Own()->SetPosition(boss.Position() - engine::Vec3(6, 0, 0));
    Transcript fight("old_greyfang", "fights");
    FightDiary diary(*Battle());
    StepSeconds(12);
    fight.Write("It hunts with its pack", diary.Tell());
    EXPECT_EQ(Driver::Find("mapTypeRoots3", false)->ChildCount(), 1u) << "on the map its ring has gone";
    EXPECT_EQ(fight.Changes(), "");
}

TEST_F(BattleEventsTest, TheKingSlimeSwallowsWhomItBitesAndFindsItsWay) {
    constexpr std::uint32_t kind = 100010002, id = 777, bite = 10013;
    constexpr std::int32_t gulp = 5;
    ASSERT_TRUE(PlayToBattle());
    const engine::Vec3 place = Own()->Position() + engine::Forward * 2.0f;
    Enemy* king =
        Battle()->EnemyManager()->SpawnEnemy(*Battle(), id, kind, 1, place, 0, 1, true, true, 1, nullptr, 0, 0, false);
    ASSERT_TRUE(king);
    StepSeconds(1);
    const auto isHunted = [] { return Driver::Shows("bossTargetMark/TargetLockOnPlayerAnim"); };
    EXPECT_FALSE(isHunted());
    king->SetTargetActor(Own()->ActorId(), Ostravins::ActorType::Player, true);
    king->SetActionId(gulp);
    king->SetCurrentMeleeRange(gulp);
    king->SetNextState(Enemy::State::Attack, true);
    StepSeconds(0.2);
    DamageCommand hit{};
    hit.ActionId = bite, hit.DefenseActorType = Ostravins::ActorType::Player, hit.DefenseActorId = Own()->ActorId();
    king->GetCoprocessor()->OnHitAttack(hit);
    StepSeconds(0.7);
    EXPECT_EQ(TextsOf("enemySkillMessageDraw/rootObject"), "The king slime opens wide!") << "long enough to be read";
    const auto isHeld = [] { return Own()->CurState() == ::Player::State::Held; };
    EXPECT_TRUE(PlayUntil(isHeld, 3));
    EXPECT_TRUE(PlayUntil([] { return !Own()->NodeData()->Object()->IsActive(); }, 3));
    looks::Eye eye;
    ASSERT_TRUE(looks::Eye::Find(eye) && engine::Picture::Save(folder + "/swallowed.png"));
    const engine::Vec3 belly = eye.See(king->Position());
    EXPECT_LT(looks::AlphaBefore(eye.OnScreen(belly), engine::Vec2(eye.focal / belly.z), belly.z), 1) << "it hides him";
    engine::Vec3 mouth;
    EXPECT_TRUE(PlayUntil(
        [&] {
            if (isHeld()) mouth = king->NodeData()->GetNode(Tavro::NameId("Head"))->Position();
            EXPECT_LT(engine::Distance(Own()->Position(), mouth), isHeld() ? 0.1f : 2);
            return !isHeld();
        },
        5));
    EXPECT_TRUE(PlayUntil(
        [] { return Own()->AnimationController()->IsPlaying(engine::Animator::Hash("Base Layer.Damage.WakeUp")); }, 5));
    EXPECT_TRUE(Own()->NodeData()->Object()->IsActive());
    const engine::Vec3 flight = Own()->Position() - mouth;
    EXPECT_NEAR(engine::Length({flight.x, 0, flight.z}), 4, 0.5f) << "it spits him out";
    EXPECT_TRUE(isHunted()) << "his panel tells it";
    king->SetTargetActor(0, Ostravins::ActorType::None, true);
    EXPECT_TRUE(PlayUntil([&] { return !isHunted(); }, 1));

    Ostravins::Master::StAilmentMasterData poison;
    poison.Type = Ostravins::Master::StAilmentType::Poison;
    poison.Interval = 1, poison.Time = 9;
    king->StAilmentController()->Apply(poison, *king->ActorParameter(), Battle()->ClientRoomFrame(), 100, 0, 12);
    BuffController_BuffData cure;
    cure.TargetType = Ostravins::Master::StatusEffectType::Regene;
    cure.Value = 5, cure.Interval = 300;
    cure.EndFrame = 0xFFFFFFFF;
    using Category = StatusEffectContainer::BuffCategory;
    king->ParamContainer()->StatusEffectContainer().GetBuffController(Category::Skill).Apply(cure);
    Witness witness(*king);
    StepSeconds(1.1);
    EXPECT_EQ(witness.Tell(), "reads heal 5, poison 12, heal 5; shines 98");

    const engine::Vec3 caught = king->Position(), goal = caught + engine::Forward * 20.0f;
    engine::Vec3 around;
    ASSERT_TRUE(Battle()->MapManager()->TryGetNearestWayPoint(1, caught, goal, around));
    king->SetPathPositions({caught, goal});
    king->SetNextState(Enemy::State::Move, true);
    king->DisableRigidbody();
    const auto turnsAway = [&] { return king->GetPathPositions()[1] != goal; };
    EXPECT_FALSE(PlayUntil(turnsAway, 1.9));
    EXPECT_TRUE(PlayUntil(turnsAway, 1));
    EXPECT_EQ(king->GetPathPositions(), (std::vector{caught, around, goal}));
    Suffer(fatal);
    EXPECT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Dead; }, 3)) << "whom it has let go";
}

TEST_F(BattleEventsTest, ALostRoomEndsTheBattle) {
    ASSERT_TRUE(PlayToBattle());
    local.Relay().SetSilent(true);
    EXPECT_TRUE(PlayUntil([this] { return Driver::Press("singleRect/singleButton"), IsAt("Home"); }, 90));
    StepSeconds(1);
    EXPECT_EQ(Music(), "3100020") << "the town's";
}

TEST_F(BattleEventsTest, AJumpThatIsCutShortLeavesTheScreenClear) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(2);
    Own()->IncrInvincibleCount();
    Battle()->ActionHistoryManager()->RegistAreaChangeCommand(
        Ostravins::ActorType::Player, Own()->ActorId(), Battle()->GameFrame(), 2, 1, false);
    // Frames so short that the battle steps in a few of them only.
    const auto pass = [this](int frames) {
        for (; frames > 0; --frames) world.Step(engine::Time::Seconds(1.0 / 240));
    };
    for (int i = 0; i < 1000 && Own()->CurState() != ::Player::State::AreaChange; ++i) pass(1);
    pass(12);
    Own()->KnockBack(Own()->Position() + engine::Forward, 10, 10, false, false);
    pass(960);
    EXPECT_EQ(CommonUI::Instance()->FadeCtrl()->IsFadeState(), FadeController::FadeState::None);

    // A victory waits until he has arrived.
    Battle()->ActionHistoryManager()->RegistAreaChangeCommand(
        Ostravins::ActorType::Player, Own()->ActorId(), Battle()->GameFrame(), 1, 1, false);
    ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::AreaChange; }, 2));
    Battle()->SetBattleResult(Ostravins::BattleResultType::Win, Boss());
    StepSeconds(0.3);
    EXPECT_EQ(Own()->AreaId(), 2);
    EXPECT_NE(Battle()->CurState(), State::Result);
    ASSERT_TRUE(PlayUntil([] { return Battle()->CurState() == State::Result; }, 15));

    // From then on he goes nowhere.
    Battle()->ActionHistoryManager()->RegistAreaChangeCommand(
        Ostravins::ActorType::Player, Own()->ActorId(), Battle()->GameFrame(), 2, 1, false);
    EXPECT_TRUE(PlayUntil([] { return Battle()->CurState() == State::ClearEffect; }, 15));
    EXPECT_EQ(CommonUI::Instance()->FadeCtrl()->IsFadeState(), FadeController::FadeState::None);
}

TEST_F(BattleEventsTest, AResultWithoutABannerIsLeftToo) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(2);
    Battle()->SetBattleResult(Ostravins::BattleResultType::Error, 0);
    EXPECT_TRUE(PlayUntil([this] { return IsAt("Title"); }, 30));
}

TEST_F(BattleEventsTest, WhoStandsWhenThePartyGoesOnGoesOnToo) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    Own()->SetPosition({40, 0, 0});
    Battle()->SetPartyLife(0);
    Own()->ActorParameter()->Hp = 10;
    constexpr std::uint16_t strength = 2, defence = 6;
    auto& buffs =
        Own()->ParamContainer()->StatusEffectContainer().GetBuffController(StatusEffectContainer::BuffCategory::Skill);
    for (const auto& [kind, value] : {std::pair(strength, -10), std::pair(defence, 10)}) {
        BuffController_BuffData buff;
        buff.TargetType = kind, buff.Value = value;
        ASSERT_TRUE(buffs.Apply(buff));
    }
    constexpr std::uint32_t other = 21;
    Ostravins::WorldSyncPlayerSocketType fallen;
    fallen.ActorId = other, fallen.CurrentHp = 0, fallen.JobLevel = 3, fallen.AreaId = 1;
    fallen.JobId = Own()->ParamContainer()->BaseId();
    Battle()->PlayerManager()->AddQuestUserData(other, 1);
    Battle()->PlayerManager()->CreateSyncActorPlayer(fallen);
    Witness witness(*Own());
    ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::GeneralWait; }, 15));
    StepSeconds(0.5);
    EXPECT_TRUE(witness.Tell().starts_with("Faint; ")) << "while it is decided";
    Ostravins::ActorContinueSocketType paid;
    paid.ActorNr = Battle()->MyActorNr(), paid.IsContinue = true;
    RoomSays(*Battle(), paid);
    StepSeconds(1);
    EXPECT_EQ(witness.Tell(), "Idle; shines 752, 757...");
    EXPECT_EQ(Battle()->PartyLife(), Battle()->PartyLifeMax());
    EXPECT_GT(Own()->ActorParameter()->Hp, 10);
    EXPECT_EQ(Driver::Find("BattlePlayerOwnerUI/hpBar/hpText")->Get<engine::Text>()->PlainText(),
              std::to_string(Own()->ActorParameter()->Hp));
    EXPECT_FALSE(buffs.IsActiveCheck(strength)) << "what harmed him is over";
    EXPECT_TRUE(buffs.IsActiveCheck(defence));
    EXPECT_EQ(Own()->CurState(), ::Player::State::Idle);
    EXPECT_TRUE(Own()->IsInvincible());
    EXPECT_EQ(witness.Lasting(), "757");
    StepSeconds(Battle()->BattleDefine().ReviveInvincibleTime);
    EXPECT_FALSE(Own()->IsInvincible());
    Own()->ActorParameter()->Hp = Own()->ActorParameter()->MaxHp;  // he rests meanwhile
    StepSeconds(1.5);
    EXPECT_EQ(witness.Lasting(), "");
}

TEST_F(BattleEventsTest, AVictoryStandsWhateverTheRoomSaysLater) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(2);
    Battle()->SetBattleResult(Ostravins::BattleResultType::Win, Boss());
    StepSeconds(1);
    Battle()->SetBattleResult(Ostravins::BattleResultType::Failed, 0);
    EXPECT_EQ(Battle()->BattleResult(), Ostravins::BattleResultType::Win);
    dynamic_cast<Ostravins::Relay::OstravinsSocket&>(*Quon::Sys::RelayManager::Client())
        .SetRelayErrorCode(RelayErrorCode::BattleAleadyFinishError);
    StepSeconds(1);
    EXPECT_FALSE(AppDelegator::IsNoticeOpen());
    EXPECT_FALSE(BattleDataContainer::IsEndByRelayError) << "the pages of rewards are skipped";
    ASSERT_TRUE(PlayUntil([] { return Battle()->CurState() == State::ClearEffect; }, 15));
    Ostravins::ActorStAilmentUpdateElementSocketType faint;
    faint.StAilmentMasterId = 7, faint.UpdateType = OstravinsSharedUtil::StatusUpdateType::Rise;
    faint.TargetActorId = OstravinsSharedUtil::ConvertActorIdToWithType(Own()->ActorId(), Ostravins::ActorType::Player);
    RoomSays(*Battle(), faint);
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("Tap to continue"); }, 20));
}

TEST_F(BattleEventsTest, WhomSomethingBefallsInTheAirCanBeHitAfterwards) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(2);
    const auto faint = [](OstravinsSharedUtil::StatusUpdateType update) {
        ActionCommandData action{};
        action.ActionType = ActionType::StAilmentUpdate;
        auto& ailment = action.Begin(&ActionCommandData::StAilmentCommand);
        ailment.StAilmentId = 7;
        ailment.TargetActorType = Ostravins::ActorType::Player;
        ailment.TargetActorId = Own()->ActorId();
        ailment.UpdateType = update;
        Battle()->OnUpdateStAilment(action, Battle()->ClientRoomFrame());
    };
    for (const bool isFaint : {true, false}) {
        Own()->Blow(Own()->Position() + engine::Forward, 10, 10, 0, false);
        StepSeconds(0.1);
        ASSERT_EQ(Own()->CurState(), ::Player::State::Blow);
        isFaint ? faint(OstravinsSharedUtil::StatusUpdateType::Rise) : Own()->StartContinueWait();
        StepSeconds(1);
        EXPECT_EQ(Own()->IsTargetable(), isFaint) << "who waits for his party is left alone";
        isFaint ? faint(OstravinsSharedUtil::StatusUpdateType::Finish) : Own()->FinishContinueWait();
        StepSeconds(1);
        EXPECT_EQ(Own()->CurState(), ::Player::State::Idle);
        EXPECT_TRUE(std::ranges::any_of(Own()->HitCollisionController()->DefenseHitTriggers(), [](const auto& trigger) {
            return trigger && trigger->IsEnabled();
        })) << isFaint;
    }
}

TEST_F(BattleEventsTest, WhateverHasBefallenHimHeCanBeStruckDownAndGetsUpToFight) {
    using enum OstravinsSharedUtil::StatusUpdateType;
    ASSERT_TRUE(PlayToWorld(2));  // where nobody counts his lives
    StepSeconds(3);
    const auto suffer = [this](std::uint32_t ailment) {
        for (const auto change : {Rise, Finish}) {
            Ostravins::ActorStAilmentUpdateElementSocketType told;
            told.StAilmentMasterId = ailment, told.UpdateType = change;
            told.TargetActorId =
                OstravinsSharedUtil::ConvertActorIdToWithType(Own()->ActorId(), Ostravins::ActorType::Player);
            RoomSays(*Battle(), told);
            StepSeconds(1);
        }
    };
    const auto before = [] { return Own()->Position() + engine::Forward; };
    const std::pair<const char*, std::function<void()>> troubles[] = {
        {"a wince", [] { Own()->Wince(false); }},
        {"a push", [&] { Own()->KnockBack(before(), 10, 10, false, false); }},
        {"a push against his shield", [&] { Own()->KnockBack(before(), 10, 10, true, false); }},
        {"a flight", [&] { Own()->Blow(before(), 10, 10, 0, false); }},
        {"a long flight", [&] { Own()->MonsterSpecialAttackBlow(before(), 4, 10, false); }},
        {"a jaw that held him", [] { Own()->Held(); }},
        {"a paralysis", [&] { suffer(2); }},
        {"a faint", [&] { suffer(7); }},
        {"a wait", [this] { Own()->StartContinueWait(), StepSeconds(1), Own()->FinishContinueWait(); }}};
    const auto isIdle = [] { return Own()->CurState() == ::Player::State::Idle && !Own()->IsInvincible(); };
    for (const auto& [name, befall] : troubles) {
        SCOPED_TRACE(name);
        befall();
        StepSeconds(0.2);
        ASSERT_TRUE(PlayUntil(isIdle, 10));
        Own()->AttackByInput(before());
        EXPECT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Attack; }, 1));
        ASSERT_TRUE(PlayUntil(isIdle, 5));
        Suffer(fatal);
        ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Dead; }, 3));
        ASSERT_TRUE(PlayUntil([&] { return Driver::Press("No"), isIdle(); }, 60));
    }
}

TEST_F(BattleEventsTest, InTheWorldTheFallenGetsUp) {
    constexpr std::uint32_t world = 2;
    ASSERT_TRUE(PlayToWorld(world));
    Suffer(fatal);
    EXPECT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Dead; }, 5));
    EXPECT_TRUE(PlayUntil([] { return Driver::Press("No"), !Own()->IsDead(); }, 40));
}

}  // namespace
