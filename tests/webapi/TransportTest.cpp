// The client's web API against the local game server.

#include <nlohmann/json.hpp>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "app/VersionController.h"
#include "engine/Clock.h"
#include "engine/Crypto.h"
#include "engine/Device.h"
#include "framework/ConstConfig.h"
#include "framework/TimeBase.h"
#include "localworld/game/GameServer.h"
#include "tests/support/PlayTest.h"
#include "tests/support/Transcript.h"
#include "ui/InputMask.h"
#include "webapi/Clan.h"
#include "webapi/Deck.h"
#include "webapi/Equipment.h"
#include "webapi/Friend.h"
#include "webapi/Gacha.h"
#include "webapi/Home.h"
#include "webapi/Item.h"
#include "webapi/Job.h"
#include "webapi/Master.h"
#include "webapi/Message.h"
#include "webapi/Morvath.h"
#include "webapi/Payment.h"
#include "webapi/Pbox.h"
#include "webapi/Player.h"
#include "webapi/Purchase.h"
#include "webapi/Quest.h"
#include "webapi/Raid.h"
#include "webapi/Shop.h"
#include "webapi/Skill.h"
#include "webapi/Srune.h"
#include "webapi/Title.h"
#include "webapi/User.h"
#include "webapi/Version.h"
#include "webapi/WebApiClient.h"
#include "webapi/WebApiError.h"
#include "webapi/World.h"

using namespace Ostravins::WebApi;
using engine::Driver;
using localworld::GameServer;
using Json = nlohmann::json;

namespace {

/// What screens get of such bytes.
Reply Hear(const Bytes& received) {
    auto reply = WebApiClient::Open(received);
    if (reply) WebApiClient::TakeNotices(*reply);
    return reply.value_or(Reply());
}

/// Signed in, on the title screen.
class TransportTest : public PlayTest {
protected:
    struct Screen : engine::Component {};

    void SetUp() override {
        Start();
        ASSERT_TRUE(world.StepUntil([] { return Driver::Shows("Menu"); }, 2000));
        screen = engine::SceneObject::Make("screen")->Add<Screen>();
        SignIn();
        ASSERT_TRUE(Answered(1));
        local.Game().TakeCalls();
    }
    void SignIn() {
        Player::LoginOrCreate(
            7, 1, "", "", 0, "",
            engine::Bind(screen,
                         [this](const Reply& reply) {
                             ++answers;
                             wasRead = Player::PlayerLoginOrCreateResponse::Deserialize(login, reply);
                             AppDelegator::Instance()->ConfigInstance()->SetViewerID(login.viewerID);
                         }),
            nullptr);
    }
    void AskForNews() {
        Home::CheckNews(engine::Bind(screen,
                                     [this](const Reply& reply) {
                                         ++answers;
                                         Home::HomeCheckNewsResponse answer;
                                         wasRead = Home::HomeCheckNewsResponse::Deserialize(answer, reply);
                                     }),
                        engine::Bind(screen, [this] { ++errors; }));
    }
    bool Answered(int count) {
        return world.StepUntil([&] { return answers >= count; }, 300);
    }

    engine::Ref<Screen> screen;
    Player::PlayerLoginOrCreateResponse login;
    int answers = 0, errors = 0;
    bool wasRead = false;
};

TEST_F(TransportTest, TheNextRequestCarriesTheNewKey) {
    const std::string before = WebApiClient::LastSessionKey();
    SignIn();
    AskForNews();  // in the same frame, with the key that the first answer brings
    ASSERT_TRUE(Answered(3));
    EXPECT_TRUE(wasRead);
    EXPECT_NE(WebApiClient::LastSessionKey(), before);
    EXPECT_EQ(local.Game().TakeCalls(), (std::vector<std::string>{"player/loginorcreate", "home/checknews"}));
}

TEST_F(TransportTest, ASilentServerIsAskedAgainWithTheSameBytes) {
    local.Game().SetDay(GameServer::Day::Silent);
    AskForNews();
    StepSeconds(4.5);
    EXPECT_FALSE(Driver::Shows("Connection error"));
    StepSeconds(2);
    EXPECT_TRUE(Driver::Shows("Connection error"));
    EXPECT_EQ(answers, 1);
    local.Game().SetDay(GameServer::Day::Good);
    EXPECT_TRUE(Driver::Press("singleRect/singleButton"));
    ASSERT_TRUE(world.StepUntil([&] { return answers == 2; }, 900));
    StepSeconds(10);
    EXPECT_EQ(answers, 2);
    EXPECT_TRUE(wasRead);
    EXPECT_LE(local.Game().TakeCalls().size(), 1u);  // a repeat is not a second call
}

TEST_F(TransportTest, AnAnswerThatKeepsComingIsWaitedFor) {
    local.Game().SetDay(GameServer::Day::Slow);
    AskForNews();
    for (int i = 0; i < 4; ++i) {
        StepSeconds(2.5);
        local.Game().LetThrough(1);
    }
    EXPECT_FALSE(Driver::Shows("Connection error"));
    local.Game().SetDay(GameServer::Day::Good);
    ASSERT_TRUE(Answered(2));
    EXPECT_TRUE(wasRead);
}

TEST_F(TransportTest, WhatIsAskedAgainIsPaidOnce) {
    Equipment::EquipmentUpgradeResponse answer;
    local.Game().SetDay(GameServer::Day::Slow);  // it is done, but the client does not hear of it
    Equipment::Upgrade(1,
                       engine::Bind(screen,
                                    [&](const Reply& reply) {
                                        ++answers;
                                        wasRead = Equipment::EquipmentUpgradeResponse::Deserialize(answer, reply);
                                    }),
                       nullptr);
    StepSeconds(6.5);
    ASSERT_TRUE(Driver::Press("singleRect/singleButton"));
    ASSERT_TRUE(world.StepUntil([&] { return local.Game().Repeats() == 1; }, 600));
    local.Game().SetDay(GameServer::Day::Good);
    ASSERT_TRUE(Answered(2));
    EXPECT_TRUE(wasRead);
    EXPECT_EQ(answer.equipments[0].eLV, 2u);
    EXPECT_EQ(answer.golds.goldF, 4800u) << "the second level costs 200";
    EXPECT_EQ(local.Game().TakeCalls(), std::vector<std::string>{"equipment/upgrade"});
}

/// Values for the parameters of a call, all different, so that none can take another's place.
class Arguments {
public:
    template <class T>
    T Make() {
        if constexpr (std::is_same_v<T, bool>) return true;
        else if constexpr (std::is_integral_v<T>) return static_cast<T>(++last);
        else if constexpr (std::is_same_v<T, engine::MaybeText>) return "text " + std::to_string(++last);
        else if constexpr (requires { T::Table(); }) return MakeRecord<T>();
        else if constexpr (requires(T list) { list.size(); }) return {Make<std::remove_cvref_t<decltype(T()[0])>>()};
        else return nullptr;  // nobody waits for the answer
    }

private:
    template <class T>
    T MakeRecord() {
        T record;
        for (const engine::FieldInfo& field : T::Table().fields) {
            using enum engine::FieldKind;
            if (field.type.isList) *field.In<engine::List<std::int64_t>>(&record) = {++last};
            else if (field.type.kind == MaybeText) *field.In<engine::MaybeText>(&record) = Make<engine::MaybeText>();
            else if (field.type.kind == Int64) *field.In<std::int64_t>(&record) = ++last;
            else if (field.type.kind == UInt16) *field.In<std::uint16_t>(&record) = Make<std::uint16_t>();
            else *field.In<std::uint32_t>(&record) = Make<std::uint32_t>();
        }
        return record;
    }
    int last = 0;
};

struct CatalogueCall {
    const char* name;
    std::function<void()> send;
};
template <class... Parameters>
std::function<void()> WithArguments(void (*call)(Parameters...)) {
    return [call] {
        Arguments arguments;
        std::tuple<std::remove_cvref_t<Parameters>...> values{arguments.Make<std::remove_cvref_t<Parameters>>()...};
        std::apply(call, std::move(values));
    };
}
using Numbers = const engine::List<std::uint32_t>&;
using Ids = const engine::List<std::int64_t>&;
using Words = const engine::MaybeText&;
/// Of several with one name, the one with these parameters.
#define CALL(function, ...) \
    { #function, WithArguments < __VA_ARGS__>(function) }

const CatalogueCall catalogue[] = {
    CALL(Clan::ClanSet),
    CALL(Clan::ClanSearch),
    CALL(Clan::ClanJoin),
    CALL(Clan::ClanMember),
    CALL(Clan::ClanLeave),
    CALL(Clan::ClanPendingList),
    CALL(Clan::ClanApproval),
    CALL(Clan::ClanDenial),
    CALL(Clan::ClanExpulsion),
    CALL(Clan::ClanScout),
    CALL(Clan::ClanApprovalScout),
    CALL(Clan::ClanDenialScout),
    CALL(Clan::ClanSkillList),
    CALL(Clan::ClanUpgradeClanSkill),
    CALL(Deck::SetDecks, uint32_t, uint32_t, const engine::List<Container::DeckInput>&,
         const engine::List<Container::SubDeckInput>&, uint32_t, ReceivedAction, ErrorAction),
    CALL(Deck::SetDecks, uint32_t, uint32_t, const engine::List<Container::DeckInput>&, ReceivedAction, ErrorAction),
    CALL(Deck::RemoveSrune),
    CALL(Deck::Set),
    CALL(Deck::SetSrune),
    CALL(Deck::SetSubDeck),
    CALL(Equipment::Upgrade),
    CALL(Equipment::Synthesis),
    CALL(Equipment::Composite, int64_t, Ids, Numbers, Numbers, uint32_t, ReceivedAction, ErrorAction),
    CALL(Equipment::Composite, int64_t, Ids, Numbers, Numbers, ReceivedAction, ErrorAction),
    CALL(Equipment::Sell),
    CALL(Equipment::Lock),
    CALL(Friend::List),
    CALL(Friend::Send),
    CALL(Gacha::Check),
    CALL(Gacha::CheckMenu),
    CALL(Gacha::Execute),
    CALL(Home::Checkmenu, ReceivedAction, ErrorAction),
    CALL(Home::Checkmenu, uint32_t, ReceivedAction, ErrorAction),
    CALL(Home::TakeFMenu),
    CALL(Home::Drink),
    CALL(Home::Collection),
    CALL(Home::CheckBonus),
    CALL(Home::CheckNews),
    CALL(Home::ClearNews, uint32_t, ReceivedAction, ErrorAction),
    CALL(Home::ClearNews, uint32_t, uint32_t, ReceivedAction, ErrorAction),
    CALL(Home::ClearNews, uint32_t, Numbers, ReceivedAction, ErrorAction),
    CALL(Home::ClearFirstView),
    CALL(Home::CheckMission),
    CALL(Home::MissionReward),
    CALL(Home::CheckMedal),
    CALL(Home::MedalReward),
    CALL(Home::Achievement),
    CALL(Home::Announce),
    CALL(Home::ClearAnnounceNews),
    CALL(Home::Banner),
    CALL(Home::routine),
    CALL(Home::Check),
    CALL(Home::CheckAll),
    CALL(Home::HomeReceivelpbonus),
    CALL(Item::SetBag),
    CALL(Item::FullBag),
    CALL(Item::Sell),
    CALL(Item::Use),
    CALL(Item::Mix),
    CALL(Job::SetDeck),
    CALL(Job::SetLauncher),
    CALL(Job::SetLauncherBag),
    CALL(Master::Check, Numbers, ReceivedAction, ErrorAction),
    CALL(Master::Check, uint32_t, ReceivedAction, ErrorAction),
    CALL(Morvath::CheckTokenExpire),
    CALL(Payment::AddGempForIos),
    CALL(Payment::AddGempForAndroid),
    CALL(Pbox::List),
    CALL(Pbox::Read, Ids, ReceivedAction, ErrorAction),
    CALL(Pbox::Read, int64_t, ReceivedAction, ErrorAction),
    CALL(Pbox::Protect, Ids, bool, ReceivedAction, ErrorAction),
    CALL(Pbox::Protect, int64_t, bool, ReceivedAction, ErrorAction),
    CALL(Pbox::Receive, Ids, ReceivedAction, ErrorAction),
    CALL(Pbox::Receive, int64_t, ReceivedAction, ErrorAction),
    CALL(Pbox::ReceiveAll),
    CALL(Pbox::Delete, Ids, ReceivedAction, ErrorAction),
    CALL(Pbox::Delete, int64_t, ReceivedAction, ErrorAction),
    CALL(Purchase::Start),
    CALL(Purchase::check),
    CALL(Purchase::PurchaseFix),
    CALL(Purchase::cancel),
    CALL(Quest::Check),
    CALL(Quest::Start),
    CALL(Quest::End),
    CALL(Quest::Revive),
    CALL(Quest::Restand),
    CALL(Quest::Recruit),
    CALL(Quest::SetRecruit),
    CALL(Quest::Roomlist, Numbers, Numbers, Numbers, ReceivedAction, ErrorAction),
    CALL(Quest::Roomlist, Numbers, Numbers, Numbers, Numbers, ReceivedAction, ErrorAction),
    CALL(Quest::Findroom),
    CALL(Quest::CheckFriend),
    CALL(Quest::QuestCheckroom),
    CALL(Quest::Join),
    CALL(Quest::Leave),
    CALL(Quest::Kick),
    CALL(Quest::RoomMember),
    CALL(Quest::FindMember),
    CALL(Quest::UpdateJob),
    CALL(Quest::SendMessage, uint32_t, uint32_t, Words, ReceivedAction, ErrorAction),
    CALL(Quest::SendMessage, uint32_t, uint32_t, Words, uint32_t, ReceivedAction, ErrorAction),
    CALL(Quest::GetMessage),
    CALL(Shop::Exgold),
    CALL(Shop::CheckMenu),
    CALL(Shop::ResetMenu),
    CALL(Shop::BuyMenu),
    CALL(Skill::Upgrade),
    CALL(Skill::Reset),
    CALL(Srune::Sell),
    CALL(Srune::Lock),
    CALL(User::UserData),
    CALL(User::Search),
    CALL(User::Find, Ids, ReceivedAction, ErrorAction),
    CALL(User::Find, int64_t, ReceivedAction, ErrorAction),
    CALL(User::Actives),
    CALL(User::Nglist),
    CALL(User::SetNg),
    CALL(User::ClearNg),
    CALL(User::Report),
    CALL(Version::GetCurrent),
    CALL(Version::GetCurrentAll),
    CALL(World::Check),
    CALL(World::CheckDailyMission),
    CALL(World::CheckFriend),
    CALL(World::Join, uint32_t, ReceivedAction, ErrorAction),
    CALL(World::Join, uint32_t, uint32_t, ReceivedAction, ErrorAction),
    CALL(World::Kick),
    CALL(World::RoomMember),
    CALL(World::FindMember),
    CALL(World::Start, uint32_t, ReceivedAction, ErrorAction),
    CALL(World::Start, uint32_t, uint32_t, ReceivedAction, ErrorAction),
    CALL(World::Revive),
    CALL(World::End, uint32_t, ReceivedAction, ErrorAction),
    CALL(World::End, uint32_t, Ids, ReceivedAction, ErrorAction),
    CALL(World::UpdateDailyMission),
    CALL(World::WorldCheckroom),
    CALL(Title::AnnounceTop),
    CALL(Title::ApplyRcode),
    CALL(Title::PlayerLoadUserData),
    CALL(Player::Init),
    CALL(Player::Set),
    CALL(Player::Change),
    CALL(Player::Check),
    CALL(Player::CheckAll),
    CALL(Player::SetRead),
    CALL(Player::Storage),
    CALL(Player::CheckRcode),
    CALL(Player::ApplyRcode),
    CALL(Player::PlayerLoadUserData),
    CALL(Player::PlayerMigrationUser),
    CALL(Raid::List::Send),
    CALL(Raid::Start::CreateJoin),
    CALL(Raid::Start::JoinRoom),
    CALL(Raid::End::Send),
    CALL(Player::LoginOrCreate, int64_t, int32_t, Words, Words, int32_t, Words, ReceivedAction, ErrorAction),
    CALL(Player::LoginOrCreate, int32_t, Words, Words, int32_t, Words, Words, Words, ReceivedAction, ErrorAction),
    CALL(Player::Login),
};

/// What a game server gets of each call, and what the local one says to numbers that mean nothing to it.
TEST_F(TransportTest, EachCallSendsExactlyItsFields) {
    std::vector<std::string> heard;
    local.Game().Watch([&](const std::string& route, const Bytes& request, const Bytes& answer, const auto&) {
        if (request.empty()) return;
        Json fields = Json::from_msgpack(request);
        std::string told = route;
        const auto replace = [&](const Json& common, const char* name) {
            for (const auto& [field, value] : common.items())
                if (fields.value(field, Json()) != value) return;
            for (const auto& [field, value] : common.items()) fields.erase(field);
            told += name;
        };
        replace({{"viewerID", login.viewerID}, {"sk", WebApiClient::LastSessionKey()}}, " (session)");
        replace({{"uvID", AppDelegator::Instance()->VersionControllerValue()->UnifiedVersion()},
                 {"appver", AppDelegator::Instance()->ConstConfigInstance()->Current().AppVer}},
                " (versions)");
        for (const auto& [field, value] : fields.items()) told += ' ' + field + ' ' + value.dump();
        const Json said = Json::from_msgpack(answer);
        heard.push_back(told + (said.contains("error") ? " -> refused, " + said["error"].dump() : ""));
    });
    Transcript calls("calls", "ledger");
    for (const CatalogueCall& call : catalogue) {
        heard.clear();
        call.send();
        EXPECT_TRUE(world.StepUntil([&] { return !heard.empty(); }, 300)) << call.name;
        calls.Write(call.name, heard);
    }
    local.Game().Watch(nullptr);
    EXPECT_EQ(calls.Changes(), "");
}

TEST_F(TransportTest, AnswersAreReadByTheirFields) {
    const std::string key = local.GetConnection().webApiKey;
    const auto read = [&](auto& record, const char* text) {
        const engine::Bytes iv = engine::RandomBytes(16);
        Container::TransferData transfer;
        transfer.tHeader.iv = iv;
        transfer.tBody = *engine::EncryptAes(*Quon::Serialization::FromJson(text), engine::AsBytes(key), iv);
        return record.Deserialize(
            record, Hear(Quon::Serialization::WriteMap(Container::TransferData::Table(), &transfer)));
    };
    Equipment::EquipmentSynthesisResponse synthesis;
    ASSERT_TRUE(read(synthesis, R"({"res": {"synthesisResult": {"syLV": 3}, "golds": {"goldF": 7}, "jobs": 5,
        "equipments": {"cols": ["eAid", "eLV"], "rows": [[6, 1], [8, 2]], "updated": 1, "deleted": [5, 7]},
        "decks": {"updated": 1}, "items": {"cols": [], "rows": []}}})"));
    EXPECT_EQ(synthesis.synthesisResult.syLV, 3u);
    EXPECT_EQ(synthesis.equipments[1].eAid, 8);
    EXPECT_EQ(synthesis.updatedequipments, 1u);
    EXPECT_EQ(synthesis.deletedequipments.Copy(), (std::vector<std::int64_t>{5, 7}));
    EXPECT_EQ(synthesis.responsedgolds, 1u);
    EXPECT_EQ(synthesis.responseduser, 0u);
    EXPECT_TRUE(synthesis.jobs.IsAbsent());
    EXPECT_TRUE(synthesis.decks.IsAbsent());
    EXPECT_FALSE(synthesis.items.IsAbsent());  // came, and is empty
    EXPECT_TRUE(synthesis.subdecks.IsAbsent());

    Pbox::PboxDeleteResponse deletion;
    EXPECT_TRUE(read(deletion, R"({"res": {"pboxes": {"deleted": 15}}})"));
    EXPECT_EQ(deletion.deletedpboxes.Copy(), std::vector<std::int64_t>{15});

    EXPECT_EQ(WebApiClient::MakeDebugString(deletion),
              "PboxDeleteResponse : \n# pboxes StructArray \n    pboxes : (null)\n    deletedpboxes : 15,\n");

    // What must be there, and nothing is taken of an answer without it.
    EXPECT_FALSE(read(synthesis, R"({"res": {"synthesisResult": {"syLV": 3}, "golds": {"goldF": 7}}})"));
    EXPECT_EQ(synthesis.golds.goldF, 0u);
    EXPECT_TRUE(read(synthesis, R"({"res": []})"));

    // A refusal brings a key, too, and there is nothing to read in the answer to a kick.
    World::WorldKickResponse kick;
    EXPECT_TRUE(read(kick, R"({"sk": "other", "error": 21103})"));
    EXPECT_EQ(WebApiClient::LastSessionKey(), "other");
}

TEST_F(TransportTest, ANewerGameIsFetchedWhereItIsSold) {
    const std::string forced = R"({"verup": 1})";
    WebApiClient::SetDevelopMode(WebApiClient::DevelopMode::Plain);
    Hear(Bytes(forced.begin(), forced.end()));
    WebApiClient::SetDevelopMode(WebApiClient::DevelopMode::Cipher);
    StepSeconds(1);
    EXPECT_FALSE(Driver::Shows("The game data have been updated.")) << Driver::Describe();
    ASSERT_TRUE(Driver::Press("singleRect/singleButton"));
    StepSeconds(1);
    EXPECT_EQ(engine::Device::Get().PageJustOpened(),
              AppDelegator::Instance()->ConstConfigInstance()->Current().GooglePlayStoreURI);
}

TEST_F(TransportTest, InDevelopmentAnswersAreTexts) {
    WebApiClient::SetDevelopMode(WebApiClient::DevelopMode::Plain);
    const auto read = [](auto& record, std::string_view text) {
        return record.Deserialize(record, Hear(Bytes(text.begin(), text.end())));
    };
    Deck::DeckSetSubDeckResponse deck;
    EXPECT_TRUE(read(deck, R"({"sk": "plain", "res": {"user": {"jID": "110100"},
        "subdecks": {"cols": ["dID"], "rows": [["2"]], "updated": "1"}}})"));
    EXPECT_EQ(deck.user.jID, 110100u);
    EXPECT_EQ(deck.subdecks[0].dID, 2u);
    EXPECT_EQ(deck.updatedsubdecks, 1u);
    EXPECT_EQ(WebApiClient::LastSessionKey(), "plain");
    Equipment::EquipmentSellResponse sale;
    EXPECT_TRUE(
        read(sale, R"({"res": {"equipments": {"cols": [], "rows": [], "updated": "?", "deleted": ["5", 7]}}})"));
    EXPECT_EQ(sale.deletedequipments.Copy(), (std::vector<std::int64_t>{5, 7}));
    // Without a result only what must be there is missing.
    EXPECT_TRUE(read(deck, "{}"));
    EXPECT_FALSE(read(deck, R"({"error": "21103", "res": {}})"));
    EXPECT_EQ(WebApiClient::LastErrorCode(), 21103);
    Home::HomeRoutineResponce routine;
    EXPECT_FALSE(read(routine, "{}"));
    EXPECT_EQ(WebApiClient::LastErrorCode(), 0) << "the server has refused nothing";
    WebApiClient::SetDevelopMode(WebApiClient::DevelopMode::Cipher);
}

TEST_F(TransportTest, OnlyWhatIsPostedIsSent) {
    const auto send = [this](WebApiClient::Method method) {
        WebApiClient::SendRequest(method, "home/checknews", Home::HomeCheckNewsRequest{},
                                  engine::Bind(screen, [this] { ++answers; }), nullptr);
    };
    send(WebApiClient::Method::Get);
    send(WebApiClient::Method::Post);
    ASSERT_TRUE(Answered(2));
    StepSeconds(0.5);
    EXPECT_EQ(local.Game().TakeCalls().size(), 1u);
}

TEST_F(TransportTest, AFailingServerIsOfferedAgainUntilItWorks) {
    local.Game().SetDay(GameServer::Day::Busy);
    AskForNews();
    ASSERT_TRUE(ReadNotice("Connection error"));
    StepSeconds(0.3);  // it closes
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("Connection error"); })) << "the next attempt fails as well";
    local.Game().SetDay(GameServer::Day::Good);
    ASSERT_TRUE(ReadNotice("Connection error"));
    ASSERT_TRUE(world.StepUntil([&] { return answers == 2; }, 900));
    EXPECT_TRUE(wasRead);
    EXPECT_EQ(errors, 0);
}

TEST_F(TransportTest, WhatNobodyWaitsForIsNotAskedAgain) {
    local.Game().SetDay(GameServer::Day::Busy);
    for (const bool isAsked : {false, true}) {
        AskForNews();
        if (isAsked) {
            ASSERT_TRUE(world.StepUntil([] { return Driver::Shows("Connection error"); }, 600));
            StepSeconds(0.5);
        }
        engine::Destroy(screen->Object());
        screen = engine::SceneObject::Make("next")->Add<Screen>();
        Step();
        EXPECT_EQ(Driver::Press("singleRect/singleButton"), isAsked);
        StepSeconds(10);
        EXPECT_FALSE(Driver::Shows("Connection error"));
    }
    local.Game().SetDay(GameServer::Day::Good);
    AskForNews();
    EXPECT_TRUE(Answered(2));
}

TEST_F(TransportTest, AnAnswerThatComesLateSetsNoClockBack) {
    local.Game().SetDay(GameServer::Day::Slow);
    AskForNews();
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("Connection error"); }));
    engine::Clock::Get().Advance(engine::Time::Seconds(480));
    StepSeconds(1);
    local.Game().SetDay(GameServer::Day::Good);
    ASSERT_TRUE(ReadNotice("Connection error"));
    ASSERT_TRUE(Answered(2));
    const std::int64_t now = Quon::TimeBase::GetUnixTimeFromDateTime(AppDelegator::Instance()->ServerTime());
    EXPECT_NEAR(static_cast<double>(now - engine::Clock::Get().UnixSeconds()), 0, 2);
}

TEST_F(TransportTest, ALockAcrossARetryEndsWithItsOwner) {
    InputMask* mask = InputMask::Existing();
    InputMask::Lock lock(InputMask::LockType::NowLoadingImage);
    local.Game().SetDay(GameServer::Day::Busy);
    AskForNews();
    ASSERT_TRUE(world.StepUntil([] { return Driver::Shows("Connection error"); }, 600));
    StepSeconds(0.5);
    EXPECT_FALSE(mask->IsMaskActive());
    local.Game().SetDay(GameServer::Day::Good);
    ASSERT_TRUE(Driver::Press("singleRect/singleButton"));
    StepSeconds(1);
    EXPECT_EQ(mask->NowLockType(), InputMask::LockType::ConnectingImage);
    ASSERT_TRUE(world.StepUntil([&] { return answers == 2; }, 900));
    lock.Release();
    EXPECT_FALSE(mask->IsMaskActive());
}

TEST_F(TransportTest, RefusalsAreToldUnlessTheScreenHandlesThem) {
    const auto refuse = [&](int code) {
        local.Game().RefuseOnce("home/checknews", code);
        const int before = answers;
        AskForNews();
        EXPECT_TRUE(Answered(before + 1));
        EXPECT_FALSE(wasRead);
        EXPECT_EQ(WebApiClient::LastErrorCode(), code);
        StepSeconds(1);
    };
    refuse(21103);
    EXPECT_FALSE(Driver::Shows("Something went wrong."));
    refuse(localworld::notKept);
    EXPECT_TRUE(Driver::Shows("Is there space left on this device?"));
    EXPECT_TRUE(Driver::Press("singleRect/singleButton"));
    StepSeconds(1);
    refuse(99999);
    EXPECT_TRUE(Driver::Shows("Code: 99999"));
    EXPECT_TRUE(Driver::Press("singleRect/singleButton"));
    StepSeconds(1);
    EXPECT_TRUE(IsAt("Title"));
    AskForNews();
    ASSERT_TRUE(Answered(5));
    EXPECT_TRUE(wasRead);
    EXPECT_EQ(WebApiClient::LastErrorCode(), 99999);

    // Also if nobody looks at the answer.
    local.Game().RefuseOnce("home/checknews", 99998);
    Home::CheckNews(engine::Bind(screen, [this] { ++answers; }), nullptr);
    ASSERT_TRUE(Answered(6));
    StepSeconds(0.5);
    EXPECT_TRUE(Driver::Shows("Code: 99998"));

    constexpr int isSessionOver = 20002;  // for each call that is on its way
    for (const bool isFirst : {true, false}) {
        Driver::Press("singleRect/singleButton");
        StepSeconds(1);
        refuse(isSessionOver);
        EXPECT_EQ(Driver::Shows("You are no longer signed in."), isFirst);
    }
}

TEST_F(TransportTest, KnowsWhatTheGameServerHasSaid) {
    Container::TransferData transfer;
    transfer.tHeader.iv = engine::RandomBytes(16);
    const auto seal = [&](const Bytes& body) {
        transfer.tBody = body;
        return Quon::Serialization::WriteMap(Container::TransferData::Table(), &transfer);
    };
    const Bytes iv(transfer.tHeader.iv.begin(), transfer.tHeader.iv.end());
    const auto envelope = [&](const Bytes& held) {
        return seal(*engine::EncryptAes(held, engine::AsBytes(local.GetConnection().webApiKey), iv));
    };
    const Bytes sealed = envelope(*Quon::Serialization::FromJson(R"({"res": {"what": "as long as two blocks"}})"));
    const auto text = [](std::string_view plain) { return Bytes(plain.begin(), plain.end()); };
    const std::tuple<const char*, Bytes, bool> cases[] = {
        {"an envelope", sealed, true},
        {"one with rubbish", envelope(engine::RandomBytes(60)), false},
        {"one of somebody else", seal(engine::RandomBytes(60)), false},
        {"half of one", Bytes(sealed.begin(), sealed.end() - 32), false},
        {"nothing", {}, false},
        {"a page to sign in", text("<html>Welcome to our cafe</html>"), false},
        {"a page in JSON", text(R"({"message": "Please sign in to this network."})"), false},
        {"a notice without envelope", *Quon::Serialization::FromJson(R"({"maintenance": {}})"), true},
        {"a result without envelope", *Quon::Serialization::FromJson(R"({"res": {}})"), false}};
    for (const auto& [name, bytes, isAnswer] : cases)
        EXPECT_EQ(WebApiClient::Open(bytes).has_value(), isAnswer) << name;
}

TEST_F(TransportTest, ARefusalIsToldByTheNoticeOfAMaintenanceOnceItHasBegun) {
    for (const int seconds : {600, -600}) {
        const std::int64_t start = engine::Clock::Get().UnixSeconds() + seconds;
        const Json notice{{"pStart", start - 900},
                          {"tStart", start},
                          {"tEnd", start + 900},
                          {"interval", 60},
                          {"msgP", {"soon", "Works", "The town is swept.", ""}}};
        const auto reply = Hear(*Quon::Serialization::FromJson(Json{{"maintenance", notice}}.dump()));
        StepSeconds(0.5);
        EXPECT_TRUE(reply.IsRefused);
        EXPECT_EQ(reply.WasTold, seconds < 0);
        EXPECT_EQ(reply.WasTold, Driver::Shows("The town is swept."));
    }
}

/// A network that wants its user to sign in first answers everything with a page of its own.
TEST_F(TransportTest, WhatAStrangerAnswersIsAskedAgain) {
    const std::string key = WebApiClient::LastSessionKey();
    local.Game().SetDay(GameServer::Day::Rubbish);
    AskForNews();
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("Connection error"); }));
    EXPECT_EQ(answers, 1);
    local.Game().SetDay(GameServer::Day::Good);
    ASSERT_TRUE(ReadNotice("Connection error"));
    ASSERT_TRUE(world.StepUntil([&] { return answers == 2; }, 900));
    EXPECT_TRUE(wasRead);

    // Anybody can write a plain answer: it brings neither a key nor a result.
    Home::HomeCheckNewsResponse answer;
    const auto forged = Quon::Serialization::FromJson(R"({"sk": "evil", "res": {}, "error": 21103})");
    EXPECT_FALSE(Home::HomeCheckNewsResponse::Deserialize(answer, Hear(*forged)));
    EXPECT_EQ(WebApiClient::LastSessionKey(), key);
}

/// His first request may still be answered, with what stood in his way then.
TEST_F(TransportTest, WhoAsksAgainIsToldWhatHoldsNow) {
    local.Game().SetDay(GameServer::Day::Slow);
    local.Game().RefuseOnce("home/checknews", 99999);
    AskForNews();
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("Connection error"); }));
    local.Game().SetDay(GameServer::Day::Good);
    ASSERT_TRUE(ReadNotice("Connection error"));
    ASSERT_TRUE(world.StepUntil([&] { return answers == 2; }, 900));
    EXPECT_TRUE(wasRead);
    EXPECT_FALSE(Driver::Shows("Code: 99999"));
}

TEST_F(TransportTest, NewGameDataAreTold) {
    local.Game().RequireVersion(2);
    AskForNews();
    ASSERT_TRUE(Answered(2));
    EXPECT_FALSE(wasRead);
    EXPECT_TRUE(ReadNotice("The game data have been updated."));
}

TEST_F(TransportTest, AScreenThatIsGoneOrThrowsHoldsNothingUp) {
    AskForNews();
    engine::Destroy(screen->Object());
    screen = engine::SceneObject::Make("next")->Add<Screen>();
    Home::CheckNews(engine::Bind(screen,
                                 [this](const Reply&) {
                                     ++errors;
                                     throw std::runtime_error("a screen's own fault");
                                 }),
                    nullptr);
    AskForNews();
    ASSERT_TRUE(Answered(2));
    StepSeconds(1);
    EXPECT_EQ(answers, 2);
    EXPECT_EQ(errors, 1);
    ExpectCaughtErrors(1);
}

TEST_F(TransportTest, TheKeyOfAnAnswerOutlivesItsScreen) {
    const std::string before = WebApiClient::LastSessionKey();
    SignIn();  // the server knows the new key only
    engine::Destroy(screen->Object());
    screen = engine::SceneObject::Make("next")->Add<Screen>();
    AskForNews();
    ASSERT_TRUE(Answered(2));
    EXPECT_TRUE(wasRead);
    EXPECT_NE(WebApiClient::LastSessionKey(), before);
    local.Game().RequireVersion(2);
    AskForNews();
    engine::Destroy(screen->Object());
    EXPECT_TRUE(ReadNotice("The game data have been updated."));
}

TEST_F(TransportTest, NoSecretIsLogged) {
    const auto first = login;  // a new account's answer tells its pass, once
    ASSERT_FALSE(first.pass.empty());
    std::string log = first.DebugString();
    engine::SetLogReceiver([&](engine::LogLevel, std::string_view line) { log.append(line).append("\n"); });
    SignIn();
    local.Game().SetDay(GameServer::Day::Busy);
    ASSERT_TRUE(ReadNotice("Connection error"));
    local.Game().SetDay(GameServer::Day::Good);
    ASSERT_TRUE(world.StepUntil([&] { return answers == 2; }, 900));
    for (const std::string& secret :
         {std::string(first.pass), WebApiClient::LastSessionKey(), local.GetConnection().webApiKey})
        EXPECT_EQ(log.find(secret), log.npos);
    engine::SetLogReceiver(nullptr);
}

}  // namespace
