// The client's web API against the local game server, over real HTTP.

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "localworld/game/GameServer.h"
#include "tests/support/PlayTest.h"
#include "ui/InputMask.h"
#include "webapi/Home.h"
#include "webapi/Player.h"
#include "webapi/WebApiClient.h"
#include "webapi/WebApiError.h"

using namespace Ostravins::WebApi;
using engine::Driver;
using localworld::GameServer;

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
        Player::LoginOrCreate(7, 1, "", "", 0, "", engine::Bind(screen, [this](const Bytes& bytes) {
            ++answers;
            wasRead = Player::PlayerLoginOrCreateResponse::Deserialize(login, bytes);
            AppDelegator::Instance()->ConfigInstance()->SetViewerID(login.viewerID);
        }), nullptr);
    }
    void AskForNews() {
        Home::CheckNews(engine::Bind(screen, [this](const Bytes& bytes) {
            ++answers;
            Home::HomeCheckNewsResponse answer;
            wasRead = Home::HomeCheckNewsResponse::Deserialize(answer, bytes);
        }), engine::Bind(screen, [this] { ++errors; }));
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

TEST_F(TransportTest, AFailingServerIsOfferedAgainUntilItWorks) {
    local.Game().SetDay(GameServer::Day::Busy);
    AskForNews();
    for (int i = 0; i < 3; ++i) ASSERT_TRUE(ReadNotice("Connection error")) << i;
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
}

TEST_F(TransportTest, RubbishIsRefusedWithoutHarm) {
    const std::string key = WebApiClient::LastSessionKey();
    local.Game().SetDay(GameServer::Day::Rubbish);
    AskForNews();
    ASSERT_TRUE(Answered(2));
    EXPECT_FALSE(wasRead);
    local.Game().SetDay(GameServer::Day::Good);
    AskForNews();
    ASSERT_TRUE(Answered(3));
    EXPECT_TRUE(wasRead);

    // Anybody can write a plain answer: it brings neither a key nor a result.
    const std::string forged = "\x82\xA2sk\xA4" "evil\xA3res\x80";
    Home::HomeCheckNewsResponse answer;
    EXPECT_FALSE(Home::HomeCheckNewsResponse::Deserialize(answer, Bytes(forged.begin(), forged.end())));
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
    Home::CheckNews(engine::Bind(screen, [this](const Bytes&) {
        ++errors;
        throw std::runtime_error("a screen's own fault");
    }), nullptr);
    AskForNews();
    ASSERT_TRUE(Answered(2));
    StepSeconds(1);
    EXPECT_EQ(answers, 2);
    EXPECT_EQ(errors, 1);
    ExpectCaughtErrors(1);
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
