#include <gmock/gmock.h>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "app/MaintenanceUI.h"
#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/ActorParameter.h"
#include "battle/actors/StAilmentController.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/hud/BattleUI.h"
#include "battle/hud/messages/InstanceWindowData.h"
#include "battle/hud/plates/BattleUISinglePlayerTargetObject.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerAnimationController.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleChatManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "battle/scene/WorldPartyManager.h"
#include "battle/world/StatusEffectContainer.h"
#include "engine/Camera.h"
#include "engine/Canvas.h"
#include "framework/SoundManager.h"
#include "framework/TimeBase.h"
#include "framework/Voice.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "localworld/game/GameServer.h"
#include "realtime/ActionMessages.h"
#include "realtime/BattleFlowMessages.h"
#include "realtime/SocketRoom.h"
#include "realtime/SpecialStateCommand.h"
#include "realtime/TreasureMessages.h"
#include "social/ChatManager.h"
#include "tests/support/BattleTest.h"
#include "tests/support/Pictures.h"
#include "tests/support/RoomTalk.h"
#include "tests/support/RoomWords.h"
#include "tests/support/Senses.h"
#include "tests/support/Transcript.h"
#include "tests/support/Witness.h"
#include "ui/CommonUI.h"
#include "webapi/ClientDatabase.h"

namespace {

using namespace Ostravins;
using engine::Driver;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using testing::Pair;
using testing::StartsWith;

/// Others in the open world, of whom its room tells.
class CompanyTest : public BattleTest {
protected:
    static constexpr std::uint32_t ada = 21, ben = 22, cleo = 23, sword = 11010001, shield = 17010001;

    template <class... Messages>
    void Hear(const Messages&... messages) {
        RoomSays(*Battle(), messages...);
        StepSeconds(0.3);
    }
    void Meet(std::uint32_t actor, const char* name, engine::Vec3 away,
              const std::function<void(WorldSyncPlayerSocketType&)>& change = nullptr) {
        WebApi::Container::UserData user;
        user.uID = 900 + actor, user.uName = name, user.jLV = 3;
        Battle()->PlayerManager()->JoinUser(actor, user, engine::Absent, engine::Absent);
        WorldSyncPlayerSocketType shown;
        shown.ActorNr = Battle()->MyActorNr(), shown.ActorId = actor, shown.ViewerId = user.uID;
        shown.IsSetAvatar = true, shown.UserName = name, shown.GenderId = GenderType::Female;
        shown.JobId = Own()->ParamContainer()->BaseId(), shown.JobLevel = 3, shown.CurrentHp = 500;
        shown.RightHand = sword, shown.LeftHand = shield;
        shown.Position = ShortVector2::FromPosition(Own()->Position() + away);
        if (change) change(shown);
        Hear(shown);
    }
    testing::AssertionResult ToAda() {
        if (auto came = PlayToWorld(2); !came) return came;
        StepSeconds(3);
        Meet(ada, "Ada", {2, 0, 0});
        return testing::AssertionSuccess();
    }
    void Form(PartyUpdateFactor factor, std::uint16_t party, std::vector<std::uint32_t> members) {
        UpdatePartyConditionSocketType state;
        state.UpdateFactor = factor, state.PartyId = party, state.LeaderActorId = members.empty() ? 0 : members[0];
        state.PlayerNum = static_cast<std::uint8_t>(members.size()), state.PlayerIds = std::move(members);
        Hear(state);
    }
    static std::uint32_t Me() { return Own()->ActorId(); }
    /// What the colour of his name tells.
    static std::string RelationOf(const char* name) {
        using Util = OstravinsBattleUtil;
        const std::pair<std::uint16_t, const char*> relations[] = {
            {Util::GetRelationFlag(false, false, false, false), "a stranger"},
            {Util::GetRelationFlag(true, false, false, false), "a friend"},
            {Util::GetRelationFlag(false, false, true, false), "of the party"},
            {Util::GetRelationFlag(false, false, false, true), "of another party"}};
        for (const auto* text : Driver::Find("activeFloatingObjectRoot")->AllInChildren<engine::Text>())
            for (const auto& [flag, relation] : relations)
                if (text->PlainText() == name && text->GetColor() == Util::GetUserNameColor(flag)) return relation;
        return "nobody";
    }
    /// The panels at the side, from the top.
    static std::vector<std::string> Panels() {
        std::map<float, std::string, std::greater<>> names;
        for (const auto* text : Driver::Find("playersInfoRoot")->AllInChildren<engine::Text>())
            if (text->Object()->Name() == "userNameText" && text->Object()->IsActive())
                names[text->Object()->Position().y] = text->PlainText();
        std::vector<std::string> all;
        for (const auto& [height, name] : names) all.push_back(name);
        return all;
    }
};

TEST_F(CompanyTest, PartiesAreShownAsTheyChange) {
    using enum PartyUpdateFactor;
    ASSERT_TRUE(ToAda());
    Meet(ben, "Ben", {-2, 0, 0});
    const auto pictures = [](const char* root) { return PicturesOf(*Driver::Find(root, false)); };
    EXPECT_EQ(RelationOf("Ada"), "a stranger");
    Form(Create, 7, {ben, cleo});
    EXPECT_EQ(RelationOf("Ben"), "of another party");
    EXPECT_FALSE(PlayUntil([] { return Driver::Shows("You joined a party."); }, 1));
    Form(Create, 8, {ada, Me()});
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("You joined a party."); }, 3));
    EXPECT_FALSE(PlayUntil([] { return Driver::Shows("Ada joined the party."); }, 3)) << "she was there before him";
    EXPECT_EQ(RelationOf("Ada"), "of the party");
    EXPECT_THAT(Panels(), ElementsAre("Traveller", "Ada"));
    EXPECT_EQ(pictures("mapTypeRoots5"), "11, 0, 12, 1") << "each in a colour of his own";
    EXPECT_EQ(pictures("chatManager"), "Party");
    Form(Combine, 8, {ada, Me(), ben});
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("Ben joined the party."); }, 5));
    EXPECT_THAT(Panels(), ElementsAre("Traveller", "Ada", "Ben"));
    Form(Disband, 7, {cleo});
    EXPECT_EQ(RelationOf("Ben"), "of the party") << "he has left it long since";

    Form(Leave, 8, {Me(), ben});
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("Ada has left."); }, 5));
    EXPECT_THAT(Panels(), ElementsAre("Traveller", "Ben"));
    EXPECT_EQ(RelationOf("Ada"), "a stranger");
    BattleChatSocketType wave;
    wave.ActorNr = static_cast<std::int32_t>(ada), wave.StampId = 1;
    Hear(wave);
    EXPECT_TRUE(Driver::Shows("chatBalloonRoot/ChatBalloon")) << "she waves, over her own head now";
    const auto* me = Battle()->PlayerManager()->MyUserInfo();
    EXPECT_TRUE(me->IsLeader());
    EXPECT_EQ(me->PartyMemberNum(), 2);
    Form(Disband, 8, {Me()});
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("Ben has left."); }, 5));
    EXPECT_THAT(Panels(), ElementsAre("Traveller"));
    EXPECT_EQ(pictures("mapTypeRoots5"), "11, 0");
    EXPECT_EQ(pictures("chatManager"), "All");
    EXPECT_EQ(pictures("playersInfoRoot"), "job_110100_m, 0") << "who is alone has no number";
    EXPECT_EQ(me->PartyId(), 0);
    EXPECT_FALSE(me->IsLeader());

    Form(Create, 8, {ada, Me(), ben});
    Form(Leave, 8, {ada, ben});
    EXPECT_EQ(RelationOf("Ada"), "of another party") << "he goes over to Cleo's";
    Form(Join, 10, {cleo, Me()});
    EXPECT_THAT(Own()->PartyMember(), ElementsAre(cleo));
    Form(Disband, 10, {cleo});
    Form(Disband, 8, {ada});

    WorldGetAllPartyInfosSocketType all;
    all.PartyNum = 1, all.PartyIds = std::vector<std::uint16_t>{9}, all.PartyMemberNums = std::vector<std::uint8_t>{2};
    all.PartyMemberIds = std::vector{engine::List<std::uint32_t>(std::vector<std::uint32_t>{ben, ada})};
    all.ActorNr = Battle()->MyActorNr();
    Hear(all);
    EXPECT_TRUE(Battle()->PlayerManager()->GetUserInfo(ben)->IsLeader());
    EXPECT_FALSE(Battle()->PlayerManager()->GetUserInfo(ada)->IsLeader());
    WorldDesyncActorSocketType gone;
    gone.ActorNr = Battle()->MyActorNr(), gone.ActorNum = 1, gone.ActorIds = std::vector<std::uint32_t>{ada};
    Hear(gone);
    EXPECT_EQ(RelationOf("Ada"), "nobody") << "too far to be seen";
    EXPECT_EQ(RelationOf("Ben"), "a stranger");

    Form(Create, 8, {Me(), ben});
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("Ben joined the party."); }, 20));
    Relay::SocketPlayer away("Ben", static_cast<std::int32_t>(ben), false, {});
    Battle()->OnEventLeaveFromRelay(away);
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("Ben has left."); }, 5)) << "he goes home";
}

TEST_F(CompanyTest, WhenTwoOfThePartyGoHomeAtOnceNothingIsLeftOfThem) {
    ASSERT_TRUE(ToAda());
    for (const bool isWordLate : {false, true}) {
        SCOPED_TRACE(isWordLate);
        Meet(ada, "Ada", {2, 0, 0});
        Meet(ben, "Ben", {-2, 0, 0});
        Form(PartyUpdateFactor::Create, 8, {Me(), ada, ben});
        ASSERT_TRUE(PlayUntil([] { return Driver::Shows("Ben joined the party."); }, 10));
        ASSERT_TRUE(PlayUntil([] { return !Driver::Shows("joined the party."); }, 10));
        for (const auto& [name, id] : {std::pair("Ada", ada), {"Ben", ben}}) {
            Relay::SocketPlayer gone(name, static_cast<std::int32_t>(id), false, {});
            Battle()->OnEventLeaveFromRelay(gone);
        }
        if (isWordLate) {
            ASSERT_TRUE(PlayUntil([] { return Driver::Shows("Ben has left."); }, 10));
            ASSERT_TRUE(PlayUntil([] { return !Driver::Shows("has left."); }, 10));
        }
        Form(PartyUpdateFactor::Leave, 8, {Me(), ben});
        Form(PartyUpdateFactor::Disband, 8, {Me()});
        EXPECT_FALSE(PlayUntil(
            [&] { return Driver::Shows("joined the party.") || (isWordLate && Driver::Shows("has left.")); }, 5));
        EXPECT_EQ(RelationOf("Ben"), "nobody");
        EXPECT_THAT(Panels(), ElementsAre("Traveller"));
    }
}

TEST_F(CompanyTest, WhoeverMovesUpInThePartyGoesByHisNewNumber) {
    using enum PartyUpdateFactor;
    ASSERT_TRUE(ToAda());
    Own()->IncrInvincibleCount();
    Meet(ben, "Ben", {-2, 0, 0});
    Meet(cleo, "Cleo", {0, 0, 2});
    Form(Create, 8, {Me(), ada, ben});
    Form(Leave, 8, {Me(), ben});
    Form(Join, 8, {Me(), ben, cleo});
    std::map<std::string, std::string> numbers;
    for (const auto* text : Driver::Find("playersInfoRoot")->AllInChildren<engine::Text>())
        if (text->Object()->Name() == "userNameText" && text->PlainText() != "Traveller")
            numbers[text->PlainText()] = PicturesOf(*text->Object()->Parent()->Find("playerIndexIcon"));
    EXPECT_THAT(numbers, ElementsAre(Pair("Ben", "2"), Pair("Cleo", "3")));
    for (const char* friendly : {"Ben", "Cleo"}) {
        ASSERT_TRUE(PlayUntil(
            [&] {
                if (!Driver::Shows("selectPlayerTarget")) Driver::Press("First aid"), StepSeconds(0.5);
                return Driver::Press(friendly);
            },
            30));
        EXPECT_TRUE(PlayUntil([&] { return Driver::Shows("First aid for " + std::string(friendly)); }, 3));
    }
}

TEST_F(CompanyTest, TheOpenListOfMembersFollowsTheParty) {
    using enum PartyUpdateFactor;
    ASSERT_TRUE(ToAda());
    Form(Create, 8, {ada, Me()});
    for (const char* button : {"partyButton", "partyInfoBtn"}) {
        ASSERT_TRUE(PlayUntil([button] { return Driver::Press(button); }, 5)) << button;
        StepSeconds(0.6);
    }
    EXPECT_THAT(TextsOf("PartyMemberMenuWorld"), HasSubstr("Ada"));
    Form(Leave, 8, {Me()});
    EXPECT_THAT(TextsOf("PartyMemberMenuWorld"), Not(HasSubstr("Ada")));
}

TEST_F(CompanyTest, APartyIsToldHowItsMembersFare) {
    ASSERT_TRUE(ToAda());
    Meet(ben, "Ben", {-2, 0, 0});
    Form(PartyUpdateFactor::Create, 8, {ada, Me()});
    const auto fall = [&](std::uint32_t actor) {
        DestroyActorElementSocketType destroyed;
        destroyed.DestroyActorID = OstravinsSharedUtil::ConvertActorIdToWithType(actor, ActorType::Player);
        Hear(destroyed);
    };
    const auto panel = [](const char* part) {
        return Driver::Find(std::string("playersInfoRoot/BattlePlayerUI/") + part)->Get<engine::Text>()->PlainText();
    };
    EXPECT_EQ(panel("userLevleText"), "Lv.3");
    EXPECT_EQ(panel("hpBar/hpText"), "500");
    ActorLevelUpSocketType up;
    up.ActorNr = ada, up.DeltaLevel = 2, up.BattlePower = 777;
    Hear(up);
    EXPECT_EQ(panel("userLevleText"), "Lv.5");
    const WebApi::Container::UserData& she = Battle()->PlayerManager()->GetUserInfo(ada)->UserData();
    EXPECT_EQ(she.score, 777u);
    EXPECT_EQ(she.jLV, 5u);
    EXPECT_NE(panel("hpBar/hpText"), "500") << "a level heals";

    /// Whom he may heal. Who is too far away for it is covered.
    const auto choice = [this] {
        StepSeconds(0.5);
        std::vector<std::string> all;
        for (const auto* row : Driver::Find("selectPlayerTarget")->AllInChildren<BattleUISinglePlayerTargetObject>())
            all.push_back(TextsOf(*row->Object()) + " | " + PicturesOf(*row->Object()) +
                          (row->Object()->Find("cantSelect")->IsActive() ? " | covered" : ""));
        return all;
    };
    constexpr const char *himself = "Traveller | 715 | 2, job_110100_m, 0", *her = "Ada | 1090 | 1, job_110100_f, 0";
    const engine::Vec3 place = Own()->Position();
    ASSERT_TRUE(PlayUntil([] { return Driver::Press("First aid"); }, 5));
    EXPECT_THAT(choice(), ElementsAre(himself, her));
    Own()->SetPosition({-100, 0, 100});
    EXPECT_THAT(choice(), ElementsAre(himself, std::string(her) + " | covered"));
    Own()->SetPosition(place);
    EXPECT_THAT(choice(), ElementsAre(himself, her));

    FriendRankUpSocketType rank;
    rank.TargetActorId = ada, rank.Point = 1;
    Hear(rank);
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("Ada is now a closer friend!"); }, 5));
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("Bonus: 0% → 5%"); }, 5));
    EXPECT_EQ(she.fPoint, 1u);
    ActorGetRewardSocketType won;
    won.ActorNr = Battle()->MyActorNr(), won.FinalAttackerId = ada, won.Gold = 12;
    Hear(won);
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("Ada struck the last blow."); }, 5));
    fall(ben);
    fall(ada);
    EXPECT_THAT(choice(), ElementsAre(himself, testing::EndsWith("covered"))) << "nothing heals her now";
    bool isStrangerNamed = false;
    EXPECT_TRUE(PlayUntil(
        [&] {
            isStrangerNamed = isStrangerNamed || Driver::Shows("Ben has fallen.");
            return Driver::Shows("Ada has fallen.");
        },
        5));
    EXPECT_FALSE(isStrangerNamed);
}

TEST_F(CompanyTest, WhatAMemberDoesAndSuffersIsSeen) {
    ASSERT_TRUE(ToAda());
    Form(PartyUpdateFactor::Create, 8, {ada, Me()});
    const auto typed = [](std::uint32_t id, ActorType type) {
        return OstravinsSharedUtil::ConvertActorIdToWithType(id, type);
    };
    const auto by = [&]<class Message>(Message message) {
        message.ActorNr = static_cast<std::int32_t>(ada);
        return message;
    };
    ::Player& she = *Battle()->PlayerManager()->GetActor(ada);
    Witness witness(she);
    const auto hp = [] {
        return std::stoi(Driver::Find("playersInfoRoot/BattlePlayerUI/hpBar/hpText")->Get<engine::Text>()->PlainText());
    };
    ActorGiveDamageElementSocketType blow;
    blow.ActionId = 10001, blow.ActionLevel = 1, blow.Damage = 30, blow.RemainHp = 470;
    blow.OffenseActorID = typed(Battle()->EnemyManager()->GetActiveActors().front()->ActorId(), ActorType::Enemy);
    blow.DefenseActorID = typed(ada, ActorType::Player);
    Hear(blow);
    EXPECT_EQ(hp(), 470);

    ActorGoSpecialStateSocketType rest;
    rest.TargetActorId = ada, rest.StateType = static_cast<std::uint8_t>(ActorSpecialState::PlayerAutoHealStart);
    rest.ClientRoomFrame = Count(Battle()->ClientRoomFrame());
    rest.IntParamNum = 5, rest.IntParams = std::vector{0, 0, 0, 0, 0};
    Hear(by(rest));
    EXPECT_TRUE(PlayUntil([&] { return hp() > 470; }, 10)) << "she heals at rest";
    EXPECT_EQ(witness.Tell(), "reads hit 30, heal 10; shines 1, 676 8...; sounds 1601160");
    rest.StateType = static_cast<std::uint8_t>(ActorSpecialState::PlayerAutoHealEnd);
    rest.IntParams = std::vector{600, 0, 0, 0, 0};
    Hear(by(rest));
    EXPECT_EQ(hp(), 600) << "as far as she has come on her own device";
    StepSeconds(5);
    EXPECT_EQ(hp(), 600);
    rest.StateType = static_cast<std::uint8_t>(ActorSpecialState::PlayerAutoHealStart);
    rest.IntParams = std::vector{0, 0, 0, 0, 0};
    Hear(by(rest), blow);
    StepSeconds(5);
    EXPECT_EQ(hp(), 470) << "it rouses her here, too: healed, she has no end to tell of";
    rest.IntParams = std::vector{1, 0, 0, 0, 0};
    rest.ClientRoomFrame = Count(Battle()->ClientRoomFrame());
    Hear(by(rest));
    EXPECT_EQ(hp(), 500) << "at the base it does her more good";
    rest.StateType = static_cast<std::uint8_t>(ActorSpecialState::PlayerAutoHealEnd);
    Hear(by(rest));
    (void)witness.Tell();
    Hear(by(ActorHealAtHomeElementSocketType()));
    EXPECT_EQ(hp(), she.ActorParameter()->MaxHp);

    ActorCoordinateForMySelfElementSocketType run;
    run.ArrivalFrame = 30, run.CurrentPosition = she.Position(),
    run.TargetPosition = she.Position() + engine::Vec3(2, 0, 0);
    const engine::Vec3 goal = run.TargetPosition;
    Hear(by(run));
    using State = ::Player::State;
    EXPECT_EQ(she.CurState(), State::Move);
    EXPECT_TRUE(PlayUntil([&] { return engine::Distance(she.Position(), goal) < 0.3f; }, 3));
    StepSeconds(0.5);
    ActorCoordinateForMySelfElementSocketType on = run;
    run.CurrentPosition = she.Position(), run.TargetPosition = goal + engine::Vec3(2, 0, 0);
    on.CurrentPosition = run.TargetPosition, on.TargetPosition = goal + engine::Vec3(4, 0, 0);
    Hear(by(run), by(on));
    StepSeconds(0.2);
    EXPECT_NEAR(she.Position().x, goal.x + 2, 0.5f) << "who tells of two steps at once is no faster";
    StepSeconds(1);
    EXPECT_NEAR(she.Position().x, goal.x + 4, 0.1f);
    EXPECT_EQ(witness.Tell(), "Run, Idle, Run, Idle");
    ActorStartAttackElementSocketType attack;
    attack.OffenseActorId = ada, attack.TargetPosition = she.Position() + engine::Vec3(0, 0, 5);
    Hear(by(attack));
    EXPECT_EQ(she.CurState(), State::Attack);
    EXPECT_GT(she.Forward().z, 0.99f) << "towards whom she strikes";
    EXPECT_TRUE(PlayUntil([&] { return she.CurState() == State::Idle; }, 3));
    EXPECT_EQ(witness.Tell(), "Action1, Idle; shines 201; sounds 1601010");
    ActorUseSkillElementSocketType skill;
    skill.SkillOwenerActorId = ada, skill.SkillId = 8001, skill.SkillLevel = 1;
    skill.TargetActorId = typed(Me(), ActorType::Player);
    Hear(by(skill));
    EXPECT_EQ(she.CurState(), State::UseSkill);
    EXPECT_TRUE(Driver::Shows("First aid for Traveller"));
    EXPECT_TRUE(PlayUntil([&] { return she.CurState() == State::Idle; }, 3));
    EXPECT_EQ(witness.Tell(), "Action21, Idle; sounds 1601220");
    skill.SkillId = 4001;
    Hear(by(skill));
    EXPECT_EQ(Weapons(she), 0) << "magic takes both hands";
    EXPECT_TRUE(PlayUntil([&] { return she.CurState() == State::Idle; }, 3));
    EXPECT_EQ(Weapons(she), 2);
    skill.SkillId = 1002;  // for which her own camera comes nearer
    Own()->SetPosition(she.Position() + engine::Vec3(1.5f, 0, 0));
    StepSeconds(2);
    const engine::Vec3 eye = engine::Camera::Main()->Object()->Position();
    Hear(by(skill));
    EXPECT_EQ(she.CurState(), State::UseSkill);
    EXPECT_LT(engine::Distance(engine::Camera::Main()->Object()->Position(), eye), 0.1f);
    EXPECT_TRUE(PlayUntil([&] { return she.CurState() == State::Idle; }, 3));
    (void)witness.Tell();
    ActorUseItemElementSocketType item;
    item.ItemMasterId = 10010001;
    Hear(by(item));
    EXPECT_EQ(she.CurState(), State::UseItem);
    EXPECT_EQ(Weapons(she), 0);
    run.TargetPosition = she.Position() + engine::Vec3(0, 0, -2);
    const engine::Vec3 next = run.TargetPosition;
    Hear(by(run));
    EXPECT_EQ(she.CurState(), State::UseItem) << "on her own device she drank it sooner";
    EXPECT_TRUE(PlayUntil([&] { return engine::Distance(she.Position(), next) < 0.3f; }, 5));
    EXPECT_EQ(witness.Tell(), "Action21, Run; sounds 1601300");
    EXPECT_EQ(Weapons(she), 2) << "her sword and her shield";
    she.AreaChange(she.AreaId(), goal);
    Hear(by(run));
    EXPECT_TRUE(PlayUntil([&] { return she.CurState() == State::Move; }, 5)) << "she had arrived there sooner, too";
}

TEST_F(CompanyTest, HeHearsHisOwnBlowsAboveThoseOfOthers) {
    constexpr std::uint32_t cut = 1601110;
    ASSERT_TRUE(ToAda());
    const auto loudness = [this](const ActorBase* doer) {
        const std::uint32_t sound = Battle()->PlaySe(GameSound::PlayerType::Battle, cut, Own()->AreaId(), 0.0f, doer);
        StepSeconds(0.1);
        const auto* voices = Quon::Sys::SoundManager::Instance()->GetOnMemoryVoicePool();
        for (int i = 0; i < voices->ActiveCount(); ++i)
            if (const auto& voice = *voices->AtActive(i); voice.HandleId == sound) return LoudnessOf(voice);
        return 0.0f;
    };
    EXPECT_FLOAT_EQ(loudness(Own()), 1);
    EXPECT_FLOAT_EQ(loudness(Battle()->PlayerManager()->GetActor(ada)), 0.5f);
    EXPECT_FLOAT_EQ(loudness(nullptr), 1) << "what hits him";
}

/// The others ask the game server whether a lost player is gone, and he may have come back before one of them does.
TEST_F(CompanyTest, WhoIsBackAlreadyEndsNobodysGame) {
    ASSERT_TRUE(PlayToWorld(2));
    constexpr std::uint32_t back = 10000077;
    local.Game().Change([](auto&, localworld::Town& town) {
        for (auto& [number, room] : town.worldRooms)
            if (room.wID == 2) room.members.push_back({back, 50, 0});
    });
    KickPlayerSocketType lost;
    lost.TargetViewerId = back;
    Hear(lost);
    StepSeconds(3);
    EXPECT_FALSE(Driver::Shows("Something went wrong.")) << Driver::Describe();
}

TEST_F(CompanyTest, WhoIsMetFaresAsHeDidBefore) {
    constexpr std::uint32_t paralysis = 2;
    constexpr std::int32_t strength = 2;
    ASSERT_TRUE(PlayToWorld(2));
    StepSeconds(3);
    const auto find = [](std::uint32_t actor) { return Battle()->PlayerManager()->GetActor(actor); };
    for (int time = 0; time < 2; ++time)  // as the room may tell of him again
        Meet(ada, "<b>Ada</b>", {8, 0, 0}, [](auto& shown) { shown.CurrentHp = 0; });
    EXPECT_EQ(Battle()->PlayerManager()->GetActiveActors().size(), 2u);
    ASSERT_TRUE(PlayUntil([&] { return find(ada)->IsAvatarLoaded(); }, 5));
    StepSeconds(2);
    EXPECT_EQ(find(ada)->CurState(), ::Player::State::Dead);
    EXPECT_TRUE(find(ada)->AnimationController()->IsDeathLoop()) << "and is seen lying";
    EXPECT_EQ(RelationOf("Ada"), "a stranger") << "whatever he wrote into his name";
    Meet(ben, "Ben", {-8, 0, 0}, [](auto& shown) {
        shown.StAilmentIds = std::vector{paralysis};
        shown.BuffTypeCheckNum = 1;
        shown.BuffChecks = shown.BuffStatus = std::vector<std::uint8_t>{1 << strength};
    });
    EXPECT_TRUE(find(ben)->StAilmentController()->Paralysis().IsActive);
    EXPECT_TRUE(PlayUntil([&] { return find(ben)->CurState() == ::Player::State::Paralysis; }, 5));
    const auto& buffs = find(ben)->ParamContainer()->StatusEffectContainer().GetBuffController(
        StatusEffectContainer::BuffCategory::Skill);
    EXPECT_TRUE(buffs.IsActiveCheck(strength));
    EXPECT_FALSE(buffs.IsActiveCheck(strength + 1));
    Meet(cleo, "Cleo", {0, 0, 8}, [](auto& shown) {
        shown.CurrentHp = 100;
        shown.AutoHealNextFrame = Battle()->ClientRoomFrame() + 150, shown.AutoHealCurAmount = 40;
    });
    Witness witness(*find(cleo));
    const std::int64_t before = find(cleo)->ActorParameter()->Hp;
    StepSeconds(2.2);
    EXPECT_EQ(before, 100);
    EXPECT_EQ(witness.Tell(), "reads heal 40, heal 45, heal 50");
    WorldDesyncActorSocketType gone;
    gone.ActorNr = Battle()->MyActorNr(), gone.ActorNum = 1, gone.ActorIds = std::vector<std::uint32_t>{cleo};
    Witness place(*Own());
    Own()->SetPosition(Own()->Position() + engine::Vec3(0, 0, 8));
    StepSeconds(0.1);
    EXPECT_EQ(place.Lasting(), "676 8 8 8, 95");
    Hear(gone);
    EXPECT_EQ(place.Lasting(), "95") << "only the base still shines";
    EXPECT_FALSE(find(cleo));
    constexpr std::uint32_t fineSword = 11010003, helmet = 21010001;
    for (const bool isBareheaded : {false, true}) {
        Meet(cleo, "Cleo", {0, 0, 8}, [&](auto& shown) {
            shown.RightHand = fineSword, shown.JobLevel = 5, shown.WeaponAwakeLevel = 3;
            shown.Head = helmet, shown.IsHacsEnable = !isBareheaded;
        });
        ASSERT_TRUE(find(cleo)) << "she is near again";
        EXPECT_EQ(Battle()->PlayerManager()->GetUserInfo(cleo)->UserData().jLV, 5u) << "for lists, too";
        ASSERT_TRUE(PlayUntil([&] { return find(cleo)->IsAvatarLoaded(); }, 5));
        EXPECT_EQ(Figure(*find(cleo)),
                  "equip_17010001, equip_11010003, " +
                      std::string(isBareheaded ? "Chr_ply_cmn_hacs_000000" : "equip_21010001") +
                      " 0.9/0.8/0.7, face_201 0.9/0.8/0.7, hair_201 0.2/0.2/0.1, hitCollision, aura_flames")
            << "with another sword, which burns";
        Hear(gone);
    }
}

TEST_F(CompanyTest, ThePartyMenuKnowsWhoLeads) {
    using enum PartyUpdateFactor;
    ASSERT_TRUE(ToAda());
    Meet(ben, "Ben", {-2, 0, 0});
    const auto press = [this](std::string_view name) {
        auto pressed = PlayUntil([name] { return Driver::Press(name); }, 5);
        StepSeconds(0.6);
        return pressed ? pressed : pressed << name;
    };
    const auto menu = [] {
        // Of all that it tells, what depends on the party.
        return TextsOf("PartyMenu").substr(std::string("Party | Close | ").size()).substr(0, 100);
    };
    for (const char* key : {"partyButton", "soloToggles1"}) ASSERT_TRUE(press(key));
    Driver::Back();  // nobody can invite him, which means nothing in another's party
    Form(Create, 8, {ada, Me()});
    ASSERT_TRUE(press("partyButton"));
    EXPECT_THAT(
        menu(), StartsWith("You are in a party | Open | Closed | Others can invite your party. | Only the leader can"));
    EXPECT_FALSE(Driver::Press("partyToggles1"));
    ASSERT_TRUE(press("partyInfoBtn"));
    EXPECT_EQ(TextsOf("PartyMemberMenuWorld"),
              "Party members | Close | Lv.1 | Traveller | Warrior | Power | 221 | Lv.3 | Ada | Power | 0");
    StepSeconds(2);  // the party's notices go
    Transcript transcript("led_party");
    transcript.Note("Members of another's party");
    Driver::Back();
    StepSeconds(0.6);
    Form(Leave, 8, {Me()});
    EXPECT_THAT(
        menu(), StartsWith("Leader | Way of playing | Open | Closed | Others can invite your party. | Party members"));
    ASSERT_TRUE(press("partyToggles1"));
    EXPECT_TRUE(Driver::Shows("Nobody can invite your party."));
    Form(Combine, 8, {Me(), ada, ben, cleo});
    EXPECT_THAT(menu(), StartsWith("Leader | Way of playing | Open | Closed | The party is full. | Party members"));
    StepSeconds(2);
    transcript.Note("Own party, full");
    ASSERT_TRUE(press("leavePartyBtn"));
    transcript.Note("Leave party");
    EXPECT_EQ(transcript.Changes(), "");
    ASSERT_TRUE(press("yesButton"));
    EXPECT_THAT(menu(), StartsWith("Way of playing | Open | Closed | Looking for a party | Any party | "));
    EXPECT_THAT(Panels(), ElementsAre("Traveller"));
    EXPECT_EQ(PicturesOf(*Driver::Find("mapTypeRoots5", false)), "11, 0") << "nor are they on his map";
    Driver::Back();  // behind the menu nobody would read it
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("You left the party."); }, 9));
    Form(Create, 9, {ada, Me(), ben});
    EXPECT_THAT(Panels(), ElementsAre("Traveller", "Ada", "Ben")) << "he is with them again";
    EXPECT_EQ(PicturesOf(*Driver::Find("mapTypeRoots5", false)), "13, 2, 11, 0, 12, 1");
}

TEST_F(CompanyTest, HowOpenAPlayerIsStandsByHisName) {
    ASSERT_TRUE(ToAda());
    const auto choose = [&](PartyPlayStyle style) {
        UpdatePartySettingSocketType setting;
        setting.ActorNr = static_cast<std::int32_t>(ada), setting.PlayStyle = style;
        Hear(setting);
        for (const auto* text : Driver::Find("activeFloatingObjectRoot")->AllInChildren<engine::Text>())
            if (text->PlainText() == "Ada") return PictureOf(text->Object()->Parent()->Path() + "/icon");
        return std::string("nobody");
    };
    EXPECT_EQ(choose(PartyPlayStyle::Closed), "Danger");
    EXPECT_EQ(choose(PartyPlayStyle::PartyWisher), "➕");
    EXPECT_EQ(choose(PartyPlayStyle::AutoPartyWisher), "★");
    EXPECT_EQ(choose(PartyPlayStyle::Default), "it doesn't show");
    EXPECT_EQ(Battle()->PlayerManager()->GetUserInfo(ada)->PlayStyle, PartyPlayStyle::Default);

    ActorLevelUpSocketType up;
    up.ActorNr = static_cast<std::int32_t>(ben), up.DeltaLevel = 1;
    Hear(up);  // before anything else is known of him
    WebApi::Container::UserData user;
    user.uID = 900 + ben, user.jLV = 3;
    Battle()->PlayerManager()->SetStartRoomMembersData({user}, engine::Absent, engine::Absent);
    WorldGetAllPlayerIdsSocketType all;
    all.PlayerNum = 1, all.PlayerIds = std::vector{ben}, all.ViewerIds = std::vector{user.uID};
    all.Levels = std::vector<std::uint8_t>{5};
    all.PlayStlyles = std::vector{static_cast<std::uint8_t>(PartyPlayStyle::Closed)};
    Hear(all);
    const auto* other = Battle()->PlayerManager()->GetUserInfo(ben);
    ASSERT_TRUE(other);
    EXPECT_EQ(other->PlayStyle, PartyPlayStyle::Closed) << "as he had chosen before";
    EXPECT_EQ(other->UserData().jLV, 5u) << "he has grown since he came";
}

TEST_F(CompanyTest, TheSearchShowsWhomThePlayerWants) {
    ASSERT_TRUE(PlayToWorld(2));
    StepSeconds(3);
    const struct {
        std::uint32_t id;
        const char* name;
        std::uint32_t level, power, job;
        PartyPlayStyle style;
    } others[] = {{ada, "Ada", 3, 500, 110100, PartyPlayStyle::PartyWisher},
                  {ben, "Ben", 20, 300, 210100, PartyPlayStyle::Default},
                  {cleo, "Cleo", 10, 900, 310100, PartyPlayStyle::Closed}};
    for (const auto& other : others) {
        Meet(other.id, other.name, {2, 0, 0});
        auto* info = Battle()->PlayerManager()->GetUserInfo(other.id);
        BattleDataContainer::UpdatePartyMemberLevel(info->ViewerId, other.level, other.power);
        BattleDataContainer::UserOf(info->ViewerId).jID = other.job;
        info->PlayStyle = other.style;
    }
    const auto press = [this](std::string_view name) {
        auto pressed = PlayUntil([name] { return Driver::Press(name); }, 5);
        StepSeconds(0.6);
        return pressed ? pressed : pressed << name << Driver::Describe();
    };
    const auto found = [] {
        std::map<float, std::string, std::greater<>> names;
        for (const auto* text : Driver::Find("BattleSearchPlayerView")->AllInChildren<engine::Text>())
            if (text->Object()->Name() == "userName" && text->Object()->IsActive())
                names[text->Object()->Position().y] = text->PlainText();
        std::string all;
        for (const auto& [height, name] : names) all += name + " ";
        return all;
    };
    for (const char* name : {"partyButton", "playerSearchBtn"}) ASSERT_TRUE(press(name));
    EXPECT_EQ(found(), "Ben Cleo Ada Traveller ") << "by their levels";
    Transcript transcript("search_players");
    transcript.Note("Players in the world");
    ASSERT_TRUE(press("sortBtn"));
    transcript.Note("Sort");
    EXPECT_EQ(
        TextsOf("sortFilterPanel"), "Sort | Filter | Players | 4/4 | Level | Power | Order | Reset | Cancel | OK");
    ASSERT_TRUE(press("orderTgl1"));
    ASSERT_TRUE(press("okButton"));
    EXPECT_EQ(found(), "Cleo Ada Ben Traveller ") << "by their power";
    for (const char* button : {"sortBtn", "orderTgl0", "Cancel", "sortBtn", "okButton"}) ASSERT_TRUE(press(button));
    EXPECT_EQ(found(), "Cleo Ada Ben Traveller ") << "he thought better of it";
    ASSERT_TRUE(press("sortBtn"));
    Driver::Back();
    StepSeconds(0.6);
    EXPECT_FALSE(Driver::Shows("sortFilterPanel"));
    EXPECT_TRUE(Driver::Shows("BattleSearchPlayerView")) << "one after the other";
    ASSERT_TRUE(press("sortBtn"));
    ASSERT_TRUE(press("sortTgl1"));
    ASSERT_TRUE(press("levelTglList0"));
    ASSERT_TRUE(press("okButton"));
    EXPECT_EQ(found(), "Cleo Ada Traveller ") << "up to level 10";
    for (const char* button : {"sortBtn", "levelTglList1", "okButton"}) ASSERT_TRUE(press(button));
    EXPECT_EQ(found(), "Cleo Ada Ben Traveller ") << "or up to level 20";
    for (const auto& [filter, names] : {std::pair("levelTglList1", "Ben "), std::pair("levelTglList2", ""),
                                        std::pair("roleTglList1", "Cleo Ben "), std::pair("roleTglList2", ""),
                                        std::pair("partyTglList0", "Ben Traveller "), std::pair("partyTglList2", "")}) {
        for (const char* button : {"sortBtn", "resetButton", filter, "okButton"}) ASSERT_TRUE(press(button));
        EXPECT_EQ(found(), names) << filter;
        EXPECT_EQ(Driver::Shows("No players found."), found().empty());
    }
    ASSERT_TRUE(press("sortBtn"));
    ASSERT_TRUE(press("resetButton"));
    ASSERT_TRUE(press("okButton"));
    EXPECT_EQ(found(), "Cleo Ada Ben Traveller ");
    Form(PartyUpdateFactor::Create, 7, {ben, cleo});
    ASSERT_TRUE(press("reloadBtn"));
    EXPECT_EQ(
        TextsOf("BattleSearchPlayerView"),
        "Player search | Close | Cleo | Lv.10 | Mage | Power 900 | Closed | Members | 2/4 | Ada | Lv.3 | Warrior | "
        "Power 500 | "
        "Looking for a party | Ben | Lv.20 | Archer | Power 300 | Open | Members | 2/4 | "
        "Traveller | Lv.1 | Warrior | Power 221 | Alone | Reload | Sort | Sort: Power | Filter: Off");
    ASSERT_TRUE(press("sortBtn"));
    ASSERT_TRUE(press("roleTglList0"));
    EXPECT_EQ(TextsOf("sortFilterPanel"),
              "Sort | Filter | Players | 2/4 | Level | Lv.1 to 10 | Lv.11 to 20 | Lv.21 to 30 | Lv.31 to 40 | "
              "Lv.41 to 50 | Role | Tank | Attacker | Healer | Party | Open | Wants a party | Any party | Reset | "
              "Cancel | OK");
    transcript.Note("Filter");
    EXPECT_EQ(transcript.Changes(), "");
    Battle()->BattleUI()->UpdateSearchPlayerView();  // another party is formed as he looks
    ASSERT_TRUE(press("Cancel"));
    EXPECT_EQ(found(), "Cleo Ada Ben Traveller ");
    ASSERT_TRUE(press("sortBtn"));
    ASSERT_TRUE(press("roleTglList0"));
    ASSERT_TRUE(press("okButton"));
    EXPECT_EQ(found(), "Ada Traveller ") << "who can take a blow";
    ASSERT_TRUE(press("sortBtn"));
    ASSERT_TRUE(press("partyTglList1"));
    ASSERT_TRUE(press("okButton"));
    EXPECT_EQ(found(), "Ada ") << "and wants a party";
    const WebApi::Container::UserData she = Battle()->PlayerManager()->GetUserInfo(ada)->UserData();
    Battle()->PlayerManager()->JoinUser(cleo + 1, she, engine::Absent, engine::Absent);
    for (const char* name : {"reloadBtn", "sortBtn", "resetButton", "okButton"}) ASSERT_TRUE(press(name));
    EXPECT_EQ(found(), "Cleo Ada Ben Traveller ") << "her line broke, and she came back";
    ASSERT_TRUE(press("BattleSearchPlayerView/bgRect/closeBtn"));
    for (const char* name : {"partyInfoBtn", "recruitButton"}) ASSERT_TRUE(press(name));
    for (const auto& [members, names] : {std::pair(4u, "Ada "), std::pair(3u, "Ada Ben ")}) {
        std::vector<std::uint32_t> party{ben, 91, 92, 93};
        party.resize(members);
        BattleDataContainer::SetParty(7, party);
        ASSERT_TRUE(press("reloadBtn"));
        EXPECT_EQ(found(), names) << "who could come along";
    }
    for (const char* name : {"Ada", "Invite to party", "OK"}) ASSERT_TRUE(press(name));
    EXPECT_EQ(found(), "Ada Ben ") << "it is a new list after an invitation";
    ASSERT_TRUE(press("Ben"));
    Battle()->PlayerManager()->RemoveUserInfo(ben);
    for (const char* name : {"Invite to party", "OK"}) ASSERT_TRUE(press(name));
    EXPECT_EQ(found(), "Ada ") << "he has gone meanwhile";
}

TEST_F(CompanyTest, InvitationsAreAnsweredOneAfterTheOther) {
    ASSERT_TRUE(ToAda());
    Meet(ben, "Ben", {-2, 0, 0});
    Meet(cleo, "Cleo", {0, 0, 2});
    const auto order = [&](std::uint32_t from, PartyOrderType type) {
        WorldPartyOrderSocketType told;
        told.ActorNr = static_cast<std::int32_t>(from), told.OrderType = type, told.TargetActorId = Me();
        return told;
    };
    const auto press = [this](std::string_view name) {
        StepSeconds(0.3);
        return PlayUntil([name] { return Driver::Press(name); }, 5) << name;
    };
    Hear(order(ada, PartyOrderType::Invite), order(ben, PartyOrderType::Invite), order(cleo, PartyOrderType::Invite));
    EXPECT_TRUE(Driver::Shows("Ada invites you to a party."));
    ASSERT_TRUE(press("Refuse"));
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("Ben invites you to a party."); }, 3));
    Battle()->PlayerManager()->RemoveUserInfo(ben);
    ASSERT_TRUE(press("Look"));
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("Ben is no longer here."); }, 3));
    ASSERT_TRUE(press("OK"));
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("Cleo invites you to a party."); }, 3));
    ASSERT_TRUE(press("Look"));
    Form(PartyUpdateFactor::Create, 3, {cleo, 31, 32, 33});  // meanwhile
    ASSERT_TRUE(press("Join"));
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("The party is full."); }, 3));
    ASSERT_TRUE(press("OK"));
    Hear(order(ada, PartyOrderType::Invite));
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("Ada invites you to a party."); }, 3)) << "and so on";
    Form(PartyUpdateFactor::Create, 5, {ada, 34, 35});
    for (const char* button : {"Look", "Join"}) ASSERT_TRUE(press(button));
    EXPECT_FALSE(PlayUntil([] { return Driver::Shows("The party is full."); }, 1)) << "there is a place left";
    Form(PartyUpdateFactor::Join, 5, {ada, 34, 35, 36});
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("The party is full."); }, 3)) << "but another one was faster";
    ASSERT_TRUE(press("OK"));

    bool isRefused = false;
    InstanceWindowData late;
    late.SetParty(
        99, "Join us?", "Join", nullptr, "Refuse", engine::Bind(Battle(), [&isRefused] { isRefused = true; }));
    Battle()->BattleUI()->RegisterInstanceWindow(late);
    EXPECT_TRUE(PlayUntil([&] { return isRefused; }, 3)) << "who has asked and gone waits no longer";

    WorldPartyManager& parties = *Battle()->WorldPartyManager();
    parties.InvitePlayerToParty(*Battle()->PlayerManager()->GetUserInfo(cleo), 0);
    EXPECT_FALSE(parties.CheckPartyInvitable(cleo)) << "she was asked";
    Relay::SocketPlayer gone("Cleo", static_cast<std::int32_t>(cleo), false, {});
    Battle()->OnEventLeaveFromRelay(gone);
    Meet(cleo, "Cleo", {0, 0, 2});
    EXPECT_TRUE(parties.CheckPartyInvitable(cleo)) << "she left, and came back";
    parties.InvitePlayerToParty(*Battle()->PlayerManager()->GetUserInfo(cleo), 0);
    EXPECT_FALSE(parties.CheckPartyInvitable(cleo));
    Form(PartyUpdateFactor::Create, 4, {ada, Me()});
    EXPECT_TRUE(parties.CheckPartyInvitable(cleo)) << "but not into this party";
    Form(PartyUpdateFactor::Combine, 4, {Me(), cleo, ada});
    std::vector<std::uint32_t> members;
    for (const auto* member : parties.GetPartyMemberInfo(*Battle()->PlayerManager()->MyUserInfo()))
        members.push_back(member ? member->ActorId : 0);
    EXPECT_THAT(members, ElementsAre(Me(), cleo, ada, 0)) << "by their places";
}

TEST_F(CompanyTest, NobodyIsAskedWhatIsSettledNorByWhomHeHasBlocked) {
    ASSERT_TRUE(ToAda());
    WorldPartyOrderSocketType invitation;
    invitation.ActorNr = static_cast<std::int32_t>(ada), invitation.OrderType = PartyOrderType::Invite;
    invitation.TargetActorId = Me();
    const auto isAsked = [] { return Driver::Shows("Ada invites you to a party."); };
    InstanceWindowData other;
    other.SetNormalOneBtn("Something else", "OK", nullptr);
    for (const bool isWaiting : {false, true}) {
        if (isWaiting) Battle()->BattleUI()->RegisterInstanceWindow(other);
        Hear(invitation);
        EXPECT_EQ(isAsked(), !isWaiting);
        RoomTalk talk(local.Relay());
        Form(PartyUpdateFactor::Create, 8, {Me(), ada});  // he had invited her, too
        if (isWaiting) ASSERT_TRUE(Driver::Press("OK"));
        else EXPECT_TRUE(PlayUntil([&] { return !isAsked(); }, 1));
        EXPECT_FALSE(PlayUntil(isAsked, 1));
        EXPECT_THAT(talk.Tell(), Not(Contains(HasSubstr("WorldPartyOrder")))) << "she would read that he refuses";
        Form(PartyUpdateFactor::Disband, 8, {Me()});
    }
    WebApi::Container::UserData blocked;
    blocked.uID = 900 + ada;
    Database::ClientDatabase::MyNgUserList()->SetUserDatas(engine::List{blocked});
    Hear(invitation);
    EXPECT_FALSE(PlayUntil(isAsked, 1));
}

TEST_F(CompanyTest, WhatTwoAreToEachOtherDecidesWhatTheyCanDo) {
    ASSERT_TRUE(ToAda());
    FriendActionSocketType asked;
    asked.ActorNr = static_cast<std::int32_t>(ada), asked.OwnerActorId = ada, asked.TargetActorId = Me();
    asked.ActionType = BattleFriendActionType::Request;
    Hear(asked);
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("Ada wants to be your friend."); }, 3));
    StepSeconds(0.5);
    ASSERT_TRUE(Driver::Press("Refuse"));
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("This request does not exist any more."); }, 3))
        << "the game server knows of none";
    ASSERT_TRUE(Driver::Press("OK"));
    StepSeconds(1);

    const WebApi::Container::UserData she = Battle()->PlayerManager()->GetUserInfo(ada)->UserData();
    Transcript transcript("met_in_the_world");
    for (const char* relation : {"A stranger", "Blocked", "A friend"}) {
        const bool isBlocked = *relation == 'B';
        Database::ClientDatabase::MyNgUserList()->SetUserDatas(isBlocked ? engine::List{she} : engine::Absent);
        if (relation[2] == 'f') Battle()->PlayerManager()->GetUserInfo(ada)->SetFriendState(3);
        Battle()->BattleUI()->OpenUserProfileWindow(she.uID);
        StepSeconds(1.5);
        transcript.NoteNews(relation);
        Driver::Back();
        StepSeconds(1);
    }
    EXPECT_EQ(transcript.Changes(), "");
    const std::uint32_t me = Me();
    const struct {
        const char* title;
        bool mayInvite;
        std::vector<std::uint32_t> his, hers;  // who is in their parties; the first one leads
        PartyPlayStyle style = PartyPlayStyle::Default;
    } parties[] = {
        {"both are alone", true, {}, {}},
        {"she wants to be left alone", false, {}, {}, PartyPlayStyle::Closed},
        {"his is full", false, {me, 91, 92, 93}, {}},
        {"he doesn't lead his", false, {91, me}, {}},
        {"she doesn't lead hers", false, {}, {94, ada}},
        {"two with room in one", true, {me, 91}, {ada, 94}},
        {"together they are too many", false, {me, 91}, {ada, 94, 95}},
        {"it is the same one", false, {me, ada}, {}}};
    const auto isFree = [] {
        return std::ranges::count(Driver::FreeObjects(), "rightButton", &engine::SceneObject::Name) > 0;
    };
    for (const auto& [title, mayInvite, his, hers, style] : parties) {
        BattleDataContainer::SetParty(8, his);
        BattleDataContainer::SetParty(9, hers);
        Battle()->PlayerManager()->GetUserInfo(ada)->PlayStyle = style;
        Battle()->BattleUI()->OpenUserProfileWindow(she.uID);
        StepSeconds(1.5);
        EXPECT_TRUE(Driver::Shows("Invite to party"));
        EXPECT_EQ(isFree(), mayInvite) << title;
        Driver::Back();
        StepSeconds(1);
    }
    BattleDataContainer::SetParty(0, {me, ada});
    Battle()->BattleUI()->OpenUserProfileWindow(she.uID);
    StepSeconds(1.5);
    EXPECT_TRUE(isFree());
    Form(PartyUpdateFactor::Create, 9, {cleo, ada});
    EXPECT_FALSE(isFree()) << "she joins another one as he looks";
    Driver::Back();
    StepSeconds(1);

    Meet(ben, "Ben", {-2, 0, 0});
    asked.ActorNr = static_cast<std::int32_t>(ben), asked.OwnerActorId = ben, asked.TargetActorId = ada;
    Hear(asked);
    EXPECT_FALSE(PlayUntil([] { return Driver::Shows("Ben wants to be your friend."); }, 2)) << "but Ada's";

    using enum BattleFriendActionType;
    for (const auto& [deed, state, relation] :
         {std::tuple(Accept, 3u, "a friend"), std::tuple(Refuse, 0u, "a stranger"),
          std::tuple(Request, 1u, "a stranger")}) {
        Battle()->OnFriendAction(deed, 900 + ben);
        EXPECT_EQ(Battle()->PlayerManager()->GetUserInfo(ben)->FriendState(), state);
        EXPECT_EQ(RelationOf("Ben"), relation);
    }
}

TEST_F(CompanyTest, WhoIsHeardIsForThePlayerToChoose) {
    ASSERT_TRUE(ToAda());
    Meet(ben, "Ben", {OstravinsSharedUtil::ChatNeighborDistance + 5, 0, 0});
    int number = 0;
    /// Whether it is read at once, and whether it stands in the log.
    const auto say = [&](std::uint32_t actor, ChatTargetType target) {
        BattleChatSocketType chat;
        chat.ActorNr = static_cast<std::int32_t>(actor), chat.TargetType = target;
        chat.Message = "word " + std::to_string(++number);
        Hear(chat);
        StepSeconds(0.5);  // it slides in
        const auto& log = Battle()->BattleUI()->ChatManager()->MsgDataList();
        return std::pair(Driver::Shows(chat.Message), !log.empty() && log.back()->Message == chat.Message);
    };
    constexpr std::pair heard(true, true), logged(false, true), ignored(false, false);
    Config& options = *AppDelegator::Instance()->ConfigInstance();
    EXPECT_EQ(say(ada, ChatTargetType::Everyone), heard);
    EXPECT_EQ(say(ben, ChatTargetType::Everyone), heard);
    options.SetOptionChatRange(1);
    EXPECT_EQ(say(ada, ChatTargetType::Everyone), heard);
    EXPECT_EQ(say(ben, ChatTargetType::Everyone), logged) << "he is far away";
    options.SetOptionChatRange(2);
    EXPECT_EQ(say(ada, ChatTargetType::Everyone), logged);
    BattleChatSocketType wave;
    wave.ActorNr = static_cast<std::int32_t>(ada), wave.StampId = 1;
    Hear(wave);
    EXPECT_FALSE(Driver::Shows("chatBalloonRoot/ChatBalloon")) << "nor is it seen that she waves";
    options.SetOptionChatRange(0);
    EXPECT_EQ(say(ada, ChatTargetType::Friend), ignored);
    Battle()->PlayerManager()->GetUserInfo(ada)->SetFriendState(3);
    EXPECT_EQ(say(ada, ChatTargetType::Friend), heard);
    WebApi::Container::UserData blocked;
    blocked.uID = Battle()->PlayerManager()->GetUserInfo(ben)->ViewerId;
    Database::ClientDatabase::MyNgUserList()->SetUserDatas({blocked});
    EXPECT_EQ(say(ben, ChatTargetType::Everyone), ignored);
    EXPECT_EQ(say(ada, ChatTargetType::Everyone), heard);
    FriendActionSocketType request;
    request.ActorNr = static_cast<std::int32_t>(ben), request.OwnerActorId = ben, request.TargetActorId = Me();
    request.ActionType = BattleFriendActionType::Request;
    Hear(request);
    EXPECT_FALSE(PlayUntil([] { return Driver::Shows("Ben wants to be your friend."); }, 2)) << "nor may he ask";
    Database::ClientDatabase::MyNgUserList()->SetUserDatas(engine::Absent);

    const std::int32_t handle = Battle()->BattleChatManager()->RegisterMessage("a rude word");
    Battle()->SendBattleChat("a rude word", handle, 0, ChatTargetType::Everyone, 77);
    StepSeconds(1);
    BattleChatSocketType own;
    own.ActorNr = Battle()->MyActorNr(), own.OwnMessageId = 77, own.Message = "a *** word";
    Hear(own);
    EXPECT_EQ(Battle()->BattleUI()->ChatManager()->MsgDataList().back()->Message, own.Message) << "as others read it";
}

TEST_F(CompanyTest, AnAfternoonInCompanyIsSeenAndHeard) {
    ASSERT_TRUE(PlayToWorld(2));
    StepSeconds(3);
    Own()->SetPosition({-100, 0, 100});  // where no enemies live
    StepSeconds(3);
    for (const auto& [actor, name, side] :
         {std::tuple(ada, "Ada", 2.0f), std::tuple(ben, "Ben", -2.0f), std::tuple(cleo, "Cleo", 4.0f)})
        Meet(actor, name, {side, 0, 0});
    AppDelegator::Instance()->ConfigInstance()->SetIsAgreedChatTerms(true);
    StepSeconds(3);
    Transcript transcript("company");
    Witness witness(*Own());
    const auto note = [&](const char* title) {
        StepSeconds(0.7);
        transcript.NoteNews(title, witness.Tell());
        StepSeconds(2.5);  // it is read, and goes
    };
    const auto hear = [&](const char* title, auto message) {
        RoomSays(*Battle(), message);
        note(title);
    };
    const auto form =
        [&](const char* title, PartyUpdateFactor factor, std::uint16_t party, std::vector<std::uint32_t> members) {
            Form(factor, party, std::move(members));
            note(title);
        };
    const auto press = [&](const char* title, std::initializer_list<const char*> buttons) {
        for (const char* button : buttons) {
            EXPECT_TRUE(PlayUntil([button] { return Driver::Press(button); }, 5)) << button << Driver::Describe();
            StepSeconds(0.5);
        }
        note(title);
    };
    const auto from = [](std::uint32_t actor, auto message) {
        message.ActorNr = static_cast<std::int32_t>(actor);
        return message;
    };
    using enum PartyUpdateFactor;
    WorldPartyOrderSocketType order;
    order.OrderType = PartyOrderType::Invite, order.TargetActorId = Me();
    hear("Ada invites him", from(ada, order));
    press("He doesn't want to", {"Refuse"});
    order.OrderType = PartyOrderType::Refuse;
    hear("Ben refuses", from(ben, order));
    press("So be it", {"OK"});
    form("Others form a party", Create, 7, {ben, cleo});
    form("He joins Ada's", Create, 8, {ada, Me()});
    form("The others come, too", Combine, 8, {ada, Me(), ben, cleo});
    BattleChatSocketType chat;
    chat.Message = "Where to?", chat.TargetType = ChatTargetType::Party;
    hear("Ada talks", from(ada, chat));
    Battle()->SendBattleChat(
        "To the hills", Battle()->BattleChatManager()->RegisterMessage("To the hills"), 0, ChatTargetType::Party, 5);
    press("The log of the chat", {"chatLogButton"});
    Driver::Back();
    ActorStAilmentUpdateElementSocketType ailment;
    ailment.OwnerActorId = OstravinsSharedUtil::ConvertActorIdToWithType(ada, ActorType::Player);
    for (const auto& [title, how, whom] :
         {std::tuple("Nothing comes of the poison", OstravinsSharedUtil::StatusUpdateType::Miss, Me()),
          std::tuple("He resists it", OstravinsSharedUtil::StatusUpdateType::Resist, Me()),
          std::tuple("Ada resists it", OstravinsSharedUtil::StatusUpdateType::Resist, ada)}) {
        ailment.UpdateType = how, ailment.StAilmentMasterId = 1;
        ailment.TargetActorId = OstravinsSharedUtil::ConvertActorIdToWithType(whom, ActorType::Player);
        hear(title, ailment);
    }
    ActorGoSpecialStateSocketType rest;
    rest.TargetActorId = ada, rest.StateType = static_cast<std::uint8_t>(ActorSpecialState::PlayerAutoHealEnd);
    for (const int hp : {400, 450}) {
        rest.IntParamNum = 1, rest.IntParams = std::vector{hp};
        hear(hp == 400 ? "Ada has as little as the room says" : "Ada has rested", from(ada, rest));
    }
    ActorGetRewardSocketType won;
    won.EnemyMasterId = 100010001, won.Exp = 10, won.Gold = 3, won.FinalAttackerId = ben;
    for (const int bonus : {5, -5}) won.BonusExp = bonus, hear("They win something", from(Me(), won));
    won.FinalAttackerId = Me(), won.BonusExp = 0;
    hear("He struck the last blow", from(Me(), won));
    DailyMissionClearSocketType goal;
    local.Game().Change([&](localworld::Accounts& accounts, auto&) {
        goal.MissionId = accounts.All()[0]->dmissions[0].dmID;
    });
    local.Game().ReportMission(AppDelegator::Instance()->ConfigInstance()->ViewerID(), goal.MissionId);
    hear("A goal of the day is reached", from(Me(), goal));
    press("He is glad of it", {"OK"});
    FriendRankUpSocketType rank;
    rank.TargetActorId = ada, rank.Point = 100;
    hear("Ada becomes a better friend", rank);
    form("Ada leaves", Leave, 8, {Me(), ben, cleo});
    form("It is over", Disband, 8, {Me()});
    form("He joins Cleo", Create, 9, {cleo, Me()});
    press("He leaves", {"partyButton", "leavePartyBtn", "Yes", "PartyMenu/bgRect/closeBtn"});
    FriendActionSocketType friendship;
    friendship.OwnerActorId = ben, friendship.TargetActorId = Me();
    friendship.ActionType = BattleFriendActionType::Request;
    hear("Ben asks for friendship", from(ben, friendship));
    press("He had rather not", {"Refuse"});
    const AppDelegator* app = AppDelegator::Instance();
    const std::uint32_t now = Quon::TimeBase::GetUnixTimeFromDateTime(app->ServerTime());
    CommonUI::Instance()->MaintenanceUI()->SetMaintenanceData(true, now, now + 6, now + 900, 2, {"The town closes."});
    StepSeconds(2);
    note("The operator tells of a break");
    note("It has begun, but not for him");
    EXPECT_EQ(transcript.Changes(), "");
}

}  // namespace
