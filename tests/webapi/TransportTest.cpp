// The client's web API against the local game server.

#include <nlohmann/json.hpp>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "app/VersionController.h"
#include "engine/Crypto.h"
#include "framework/ConstConfig.h"
#include "localworld/game/GameServer.h"
#include "tests/support/PlayTest.h"
#include "ui/InputMask.h"
#include "webapi/Clan.h"
#include "webapi/Deck.h"
#include "webapi/Envelope.h"
#include "webapi/Equipment.h"
#include "webapi/Home.h"
#include "webapi/Master.h"
#include "webapi/Message.h"
#include "webapi/Morvath.h"
#include "webapi/Pbox.h"
#include "webapi/Player.h"
#include "webapi/Purchase.h"
#include "webapi/Quest.h"
#include "webapi/Raid.h"
#include "webapi/Shop.h"
#include "webapi/Title.h"
#include "webapi/User.h"
#include "webapi/WebApiClient.h"
#include "webapi/WebApiError.h"
#include "webapi/World.h"

using namespace Ostravins::WebApi;
using engine::Driver;
using localworld::GameServer;
using Json = nlohmann::json;

namespace {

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
        Player::LoginOrCreate(7, 1, "", "", 0, "",
                              engine::Bind(screen,
                                           [this](const Bytes& bytes) {
                                               ++answers;
                                               wasRead = Player::PlayerLoginOrCreateResponse::Deserialize(login, bytes);
                                               AppDelegator::Instance()->ConfigInstance()->SetViewerID(login.viewerID);
                                           }),
                              nullptr);
    }
    void AskForNews() {
        Home::CheckNews(engine::Bind(screen,
                                     [this](const Bytes& bytes) {
                                         ++answers;
                                         Home::HomeCheckNewsResponse answer;
                                         wasRead = Home::HomeCheckNewsResponse::Deserialize(answer, bytes);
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
                                    [&](const Bytes& bytes) {
                                        ++answers;
                                        wasRead = Equipment::EquipmentUpgradeResponse::Deserialize(answer, bytes);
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

TEST_F(TransportTest, RequestsHoldExactlyTheirFields) {
    const Json session = {{"viewerID", login.viewerID}, {"sk", WebApiClient::LastSessionKey()}},
               versions = {{"uvID", AppDelegator::Instance()->VersionControllerValue()->UnifiedVersion()},
                           {"appver", AppDelegator::Instance()->ConstConfigInstance()->Current().AppVer}};
    const auto with = [](Json fields, const std::vector<Json>& common) {
        for (const Json& some : common) fields.update(some);
        return fields;
    };
    const auto all = [&](Json fields = Json::object()) { return with(std::move(fields), {session, versions}); };
    using engine::Absent;
    const struct {
        void (*call)();
        const char* route;
        Json request;
    } cases[] = {
        {[] {
             Home::ClearNews(3, {11, 12}, nullptr, nullptr);
         },
         "home/clearnews", all({{"naID", {3}}, {"jID", 0}, {"msID", {11, 12}}, {"dmID", nullptr}})},
        {[] { Home::CheckAll(nullptr, nullptr); }, "home/check", all({{"rID", {102, 103, 104, 105, 106, 107, 108}}})},
        {[] { Home::HomeReceivelpbonus(nullptr, nullptr); }, "home/receivelpbonus", session},
        {[] { Pbox::ReceiveAll(nullptr, nullptr); }, "pbox/receive", all({{"pAid", nullptr}})},
        {[] { Pbox::Receive(engine::List<int64_t>::Empty(), nullptr, nullptr); }, "pbox/receive",
         all({{"pAid", Json::array()}})},
        {[] { Pbox::Receive(15, nullptr, nullptr); }, "pbox/receive", all({{"pAid", {15}}})},
        {[] { Purchase::PurchaseFix(nullptr, nullptr); }, "purchase/fix", session},
        {[] { Shop::BuyMenu(2, 9, nullptr, nullptr); }, "shop/buymenu", with({{"shType", 2}, {"shID", 9}}, {session})},
        {[] { Master::Check(7, nullptr, nullptr); }, "master/check", {{"rID", {7}}}},
        {[] { Morvath::CheckTokenExpire(5, nullptr, nullptr); },
         "morvath/checktokenexpire",
         {{"accessTokenExpire", 5}}},
        {[] { Title::AnnounceTop(nullptr, nullptr); }, "title/announce", with({{"dummy", 0}}, {versions})},
        {[] { User::Search(123, nullptr, nullptr); }, "user/search", all({{"uCode", "000000123"}})},
        {[] { User::ClearNg(7, nullptr, nullptr); }, "user/setng", all({{"uID", 7}, {"type", 1}})},
        {[] { Clan::ClanPendingList(4, nullptr, nullptr); }, "clan/pendingList", all({{"clAid", 4}})},
        {[] { Raid::Start::JoinRoom(42, nullptr, nullptr); }, "raid/start",
         all({{"iID", 0}, {"rLV", 0}, {"greeting", ""}, {"rNum", 42}})},
        {[] { World::UpdateDailyMission({{.jID = 1, .dmID = 2}}, nullptr, nullptr); }, "world/updatedailymission",
         all({{"dmissions", {{{"jID", 1}, {"dmID", 2}}}}})},
        {[] { Deck::SetDecks(1, 2, Absent, nullptr, nullptr); }, "deck/setdecks",
         all({{"jID", 1}, {"dID", 2}, {"decks", nullptr}, {"subdecks", nullptr}, {"rNum", 0}})},
        {[] {
             Container::Deck deck;
             deck.jID = 1, deck.dID = 2, deck.dName = "n", deck.slot1 = 3, deck.slot2 = 4, deck.slot3 = 5;
             deck.slot4 = 6, deck.ac1 = 7, deck.ac2 = 8, deck.ac3 = 9;
             Deck::Set(deck, nullptr, nullptr);
         },
         "deck/set",
         all({{"jID", 1},
              {"dID", 2},
              {"dName", "n"},
              {"slot1", 3},
              {"slot2", 4},
              {"slot3", 5},
              {"slot4", 6},
              {"ac1", 7},
              {"ac2", 8},
              {"ac3", 9}})},
        {[] { Deck::SetSrune(1, 2, {3}, {4}, {5}, {6}, nullptr, nullptr); }, "deck/setsrune",
         all({{"jID", 1}, {"dID", 2}, {"srunes1", {3}}, {"srunes2", {4}}, {"srunes3", {5}}, {"srunes4", {6}}})},
        {[] { Clan::ClanSet(1, "n", "g", 2, 3, nullptr, nullptr); }, "clan/set",
         all({{"clAid", 1}, {"clName", "n"}, {"greeting", "g"}, {"emblem", 2}, {"clType", 3}})},
        {[] { Clan::ClanDenial(1, 2, nullptr, nullptr); }, "clan/denial", all({{"clAid", 1}, {"uID", 2}})},
        {[] { Clan::ClanScout(1, 2, nullptr, nullptr); }, "clan/scout", all({{"clAid", 1}, {"uID", 2}})},
        {[] { Clan::ClanDenialScout(1, nullptr, nullptr); }, "clan/denialScout", all({{"clAid", 1}})},
        {[] { Clan::ClanUpgradeClanSkill(1, 2, 3, 4, nullptr, nullptr); }, "clan/upgradeClanSkill",
         all({{"clAid", 1}, {"uID", 2}, {"csID", 3}, {"csLv", 4}})},
        {[] { Pbox::Protect(15, true, nullptr, nullptr); }, "pbox/protect", all({{"pAid", {15}}, {"unset", true}})},
        {[] { Pbox::List(nullptr, nullptr); }, "pbox/list", all()},
        {[] { Pbox::Read(15, nullptr, nullptr); }, "pbox/read", all({{"pAid", {15}}})},
        {[] { Pbox::Delete(15, nullptr, nullptr); }, "pbox/delete", all({{"pAid", {15}}})},
        {[] { Quest::Revive(nullptr, nullptr); }, "quest/revive", all()},
        {[] { Home::Banner(nullptr, nullptr); }, "home/banner", all()},
        {[] { Home::ClearNews(3, 4, nullptr, nullptr); }, "home/clearnews",
         all({{"naID", {3}}, {"jID", 4}, {"msID", nullptr}, {"dmID", nullptr}})},
        {[] { World::Join(5, nullptr, nullptr); }, "world/join", all({{"wID", 5}, {"rNum", 0}})},
        {[] { Player::Login(8, nullptr, nullptr); }, "player/login", {{"installID", 8}}},
        {[] { Player::LoginOrCreate(2, "u", "t", 1, "k", Absent, "", nullptr, nullptr); }, "player/loginorcreate",
         with({{"installID", 0},
               {"platform", 2},
               {"userKey", "u"},
               {"accessToken", "t"},
               {"providerID", 1},
               {"providerKey", "k"},
               {"pcode", nullptr},
               {"pass", ""}},
              {versions})},
    };
    for (const auto& [call, route, request] : cases) {
        call();
        std::vector<std::string> calls;
        world.StepUntil([&] { return !(calls = local.Game().TakeCalls()).empty(); }, 300);
        ASSERT_EQ(calls, std::vector<std::string>{route});
        EXPECT_EQ(Json::from_msgpack(local.Game().LastRequest()), request) << route;
    }
}

TEST_F(TransportTest, AnswersAreReadByTheirFields) {
    const std::string key = local.GetConnection().webApiKey;
    const auto read = [&](auto& record, const char* text) {
        const engine::Bytes iv = engine::RandomBytes(16);
        Container::TransferData transfer;
        transfer.tHeader.iv = iv;
        transfer.tBody = *engine::EncryptAes(*Quon::Serialization::FromJson(text), engine::AsBytes(key), iv);
        return record.Deserialize(
            record, WebApiClient::Open(Quon::Serialization::WriteMap(Container::TransferData::Table(), &transfer)));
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

    // What must be there, and nothing is taken of an answer without it.
    EXPECT_FALSE(read(synthesis, R"({"res": {"synthesisResult": {"syLV": 3}, "golds": {"goldF": 7}}})"));
    EXPECT_EQ(synthesis.golds.goldF, 0u);
    EXPECT_TRUE(read(synthesis, R"({"res": []})"));

    // A refusal brings a key, too, and the answer to a kick says nothing else.
    World::WorldKickResponse kick;
    EXPECT_FALSE(read(kick, R"({"sk": "other", "error": 21103})"));
    EXPECT_EQ(WebApiClient::LastSessionKey(), "other");
    EXPECT_TRUE(read(kick, R"({"res": []})"));
}

TEST_F(TransportTest, InDevelopmentAnswersAreTexts) {
    WebApiClient::SetDevelopMode(WebApiClient::DevelopMode::Plain);
    const auto read = [](auto& record, std::string_view text) {
        return record.Deserialize(record, WebApiClient::Open(Bytes(text.begin(), text.end())));
    };
    Deck::DeckSetSubDeckResponse deck;
    EXPECT_TRUE(read(deck, R"({"sk": "plain", "res": {"user": {"jID": "110100"},
        "subdecks": {"cols": ["dID"], "rows": [["2"]], "updated": "1"}}})"));
    EXPECT_EQ(deck.user.jID, 110100u);
    EXPECT_EQ(deck.subdecks[0].dID, 2u);
    EXPECT_EQ(deck.updatedsubdecks, 1u);
    EXPECT_EQ(WebApiClient::LastSessionKey(), "plain");
    // Without a result only what must be there is missing.
    EXPECT_TRUE(read(deck, "{}"));
    Home::HomeRoutineResponce routine;
    EXPECT_FALSE(read(routine, "{}"));
    EXPECT_FALSE(read(deck, R"({"error": "21103", "res": {}})"));
    EXPECT_EQ(WebApiClient::LastErrorCode(), 21103);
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
    refuse(99999);
    EXPECT_TRUE(Driver::Shows("Code: 99999"));
    EXPECT_TRUE(Driver::Press("singleRect/singleButton"));
    StepSeconds(1);
    EXPECT_TRUE(IsAt("Title"));
    AskForNews();
    ASSERT_TRUE(Answered(4));
    EXPECT_TRUE(wasRead);
    EXPECT_EQ(WebApiClient::LastErrorCode(), 99999);

    // Also if nobody looks at the answer.
    local.Game().RefuseOnce("home/checknews", 99998);
    Home::CheckNews(engine::Bind(screen, [this] { ++answers; }), nullptr);
    ASSERT_TRUE(Answered(5));
    StepSeconds(0.5);
    EXPECT_TRUE(Driver::Shows("Code: 99998"));
}

TEST_F(TransportTest, KnowsWhatTheGameServerHasSaid) {
    Container::TransferData transfer;
    transfer.tHeader.iv = engine::RandomBytes(16);
    transfer.tBody = engine::RandomBytes(64);
    const Bytes sealed = Quon::Serialization::WriteMap(Container::TransferData::Table(), &transfer);
    const auto text = [](std::string_view plain) { return Bytes(plain.begin(), plain.end()); };
    const std::tuple<const char*, Bytes, bool> cases[] = {
        {"an envelope", sealed, true},
        {"half of one", Bytes(sealed.begin(), sealed.end() - 32), false},
        {"nothing", {}, false},
        {"a page to sign in", text("<html>Welcome to our cafe</html>"), false},
        {"a notice without envelope", *Quon::Serialization::FromJson(R"({"maintenance": {}})"), true},
        {"a result without envelope", *Quon::Serialization::FromJson(R"({"res": {}})"), false}};
    for (const auto& [name, bytes, isAnswer] : cases) EXPECT_EQ(IsEnvelope(bytes), isAnswer) << name;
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
    const std::string forged =
        "\x82\xA2sk\xA4"
        "evil\xA3res\x80";
    Home::HomeCheckNewsResponse answer;
    const Bytes opened = WebApiClient::Open(Bytes(forged.begin(), forged.end()));
    EXPECT_FALSE(Home::HomeCheckNewsResponse::Deserialize(answer, opened));
    EXPECT_EQ(WebApiClient::LastSessionKey(), key);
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
                                 [this](const Bytes&) {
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
