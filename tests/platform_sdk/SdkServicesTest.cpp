/*
 * Calls the SDK's services directly against the local publisher, with no game around them, and
 * checks their results, error codes and caches. Await is the core: it hands a delegate to a
 * request, steps the world until the answer arrives and returns its arguments as a tuple, which
 * CodeOf and SignIn reduce to an error code. The fixture installs one library for the whole
 * program and keeps the publisher's data in a folder of its own. Calling Open again therefore acts
 * like a restart, and proxies taken before it have to be fetched anew. Failures are injected by
 * the name of the call and used up by the next such call.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "engine/Crypto.h"
#include "localworld/content/FileServer.h"
#include "localworld/sdk/LocalSdk.h"
#include "platform_sdk/binding/AuthManager.h"
#include "platform_sdk/binding/BillingService.h"
#include "platform_sdk/binding/GraphService.h"
#include "platform_sdk/binding/HarnNoticeService.h"
#include "platform_sdk/binding/InGameNoticeService.h"
#include "platform_sdk/binding/LogServices.h"
#include "platform_sdk/binding/MorvathSDK.h"
#include "platform_sdk/binding/NetworkManager.h"
#include "platform_sdk/binding/PushService.h"
#include "tests/support/EmptyFolder.h"
#include "tests/support/WorldTest.h"

namespace {

using namespace Morvath;
using testing::ElementsAre;
using testing::IsEmpty;

/// The SDK on the publisher's side of a local world, without a game around it.
class SdkServicesTest : public WorldTest {
protected:
    // The folder has to exist before the publisher is opened, since its file lies there.
    SdkServicesTest() {
        std::filesystem::create_directories(folder);
        Open();
    }
    // The library goes first, so nothing is using the folder when it is removed.
    ~SdkServicesTest() override {
        SdkLibrary::Set(nullptr);
        std::filesystem::remove_all(folder);
    }
    // Puts a new publisher in place of the old one but gives it the same file. What is still known
    // afterwards was read from there.
    void Open() {
        SdkLibrary::Set(std::make_shared<localworld::LocalSdk>(localworld::LocalSdk::Settings{
            folder + "/publisher.json", "a key", "http://game.example", "http://content.example"}));
    }
    static localworld::LocalSdk& Local() { return localworld::LocalSdk::Get(); }
    // Throws if the library has no such service, which ends the test instead of letting it go on
    // with nothing.
    template <class T>
    static T Service() {
        return ServiceManager::getInstance()->getService<T>().value();
    }

    /// Waits for the answer, then gives its first argument (whether it went well), the error's code and `take` of all.
    template <class... A, class Ask>
    std::tuple<A...> Await(Ask ask) {
        // Stays empty until the callback runs, so a missing answer differs from one with default
        // values.
        std::optional<std::tuple<A...>> answer;
        ask(CallbackDelegate<A...>(engine::Bind(&owner, [&](const A&... arguments) { answer.emplace(arguments...); })));
        EXPECT_FALSE(answer) << "never inside the request";
        // Gives up after 100 steps. The test then fails, and the default tuple below lets the
        // caller run on without touching an empty answer.
        for (int i = 0; i < 100 && !answer; ++i) Step();
        EXPECT_TRUE(answer);
        return answer.value_or(std::tuple<A...>());
    }
    /// The code of a request without a result; 0 when it went well.
    template <class Ask>
    int CodeOf(Ask ask) {
        // Success and error must exclude each other; an answer with both or neither fails here.
        const auto [isSuccess, error] = Await<bool, std::optional<Error>>(ask);
        EXPECT_EQ(isSuccess, !error);
        return error ? error->getCode() : 0;
    }
    int SignIn(AuthProvider provider) {
        return CodeOf([&](auto callback) { AuthManager::getInstance()->signIn(provider, callback, true); });
    }

    // Initialized before the constructor's body runs, which already needs it.
    const std::string folder = EmptyFolder("sdk");
    engine::Referable owner;
};

TEST_F(SdkServicesTest, AreFoundByTheirClass) {
    const auto services = ServiceManager::getInstance();
    EXPECT_THAT(
        services->availableServices(),
        testing::UnorderedElementsAre(ServiceType::ServiceQuib, ServiceType::ServiceBilling, ServiceType::ServiceGraph,
                                      ServiceType::ServiceVintrek, ServiceType::ServicePush, ServiceType::ServiceDolm,
                                      ServiceType::ServiceInGameNotice));
    EXPECT_EQ(services->getService<PushService>()->type(), ServiceType::ServicePush);
    // Ranking isn't among the services listed above, so asking for it gives nothing and throws
    // nothing.
    EXPECT_FALSE(services->getService(ServiceType::ServiceRanking));
    EXPECT_FALSE(services->getService<Error>()) << "it is no service";
    EXPECT_FALSE(services->getService<PushService>(ServiceType::ServiceBilling)) << "another's object";
    // Two proxies of one service. Disposing the first makes it unusable, but the service itself
    // and the second proxy live on.
    auto first = services->getService<BillingService>(), second = services->getService<BillingService>();
    first->Dispose();
    EXPECT_TRUE(second->setGameZoneId("one"));
    EXPECT_THROW(first->getGameZoneId(), SdkException);
    // Without a library the singletons are empty, which a caller has to check before using them.
    SdkLibrary::Set(nullptr);
    EXPECT_FALSE(ServiceManager::getInstance());
    EXPECT_FALSE(MorvathSDK::getInstance());
}

TEST_F(SdkServicesTest, TheSdkStartsOnceAndGoesOnline) {
    auto sdk = MorvathSDK::getInstance();
    MorvathConfiguration config("APP");
    config.setOffLineMode(true).setUILanguage(MorvathLanguage::MorvathJapanese);
    // Gives the error, if there is one. The configuration is read by reference, so each try uses
    // the same one.
    const auto start = [&] {
        return std::get<2>(Await<bool, std::optional<NotificationPayload>, std::optional<Error>>([&](auto callback) {
            sdk->initialize(config, callback, true);
        }));
    };
    const auto goOnline = [&] {
        const auto error = std::get<2>(Await<bool, std::optional<NotificationPayload>, std::optional<Error>>(
            [&](auto callback) { sdk->setOnlineMode(callback, true); }));
        return error ? error->getCode() : 0;
    };
    // Going online before the start is refused with a code of its own, and so is going online
    // twice, below.
    EXPECT_EQ(goOnline(), -176);
    // The failed start must leave the SDK uninitialized, so that the second try can succeed.
    Local().thread.FailOnce("initialize", -163);
    EXPECT_EQ(start()->getCode(), -163);
    EXPECT_FALSE(sdk->isInitialized());
    EXPECT_FALSE(start());
    EXPECT_TRUE(sdk->isInitialized());
    EXPECT_EQ(sdk->getAppId(), "APP");
    EXPECT_TRUE(sdk->isOfflineMode());
    EXPECT_EQ(goOnline(), 0);
    EXPECT_EQ(goOnline(), -178);

    // 951782400 seconds are 11016 days of 86400 seconds, which ends on the leap day of 2000. The
    // spellings below name the same moment: 09:00 at nine hours ahead, and 19:00 on the day before
    // at five hours behind, with or without a colon in the offset.
    EXPECT_EQ(sdk->toISO8601(951782400, true), "2000-02-29T00:00:00Z");
    for (const char* text : {"2000-02-29T00:00:00Z", "2000-02-29T09:00:00+09:00", "2000-02-28T19:00:00-0500"})
        EXPECT_EQ(sdk->fromISO8601(text), 951782400) << text;
    // Text after the Z and a sign without digits are refused as well, so a date must be read to
    // its end.
    for (const char* text : {"", "yesterday", "2000-02-29T00:00:00Zulu", "2000-02-29T00:00:00+"})
        EXPECT_THROW(sdk->fromISO8601(text), SdkException) << text;
    // The address already has a query, so the region is joined with an ampersand. Text that is no
    // address throws.
    EXPECT_EQ(sdk->addRegionCodeToUrl("http://a.example/x?y=1"), "http://a.example/x?y=1&region=JP");
    EXPECT_THROW(sdk->addRegionCodeToUrl("nowhere"), SdkException);
    EXPECT_EQ(sdk->getDeviceDetails()->getPlatform(), "Android");
}

TEST_F(SdkServicesTest, AnAccountStaysWithItsDevice) {
    auto auth = AuthManager::getInstance();
    // Asked before any sign-in on purpose.
    EXPECT_EQ(CodeOf([&](auto callback) { auth->refresh(callback, true); }), -61958) << "nobody is signed in";
    EXPECT_EQ(SignIn(AuthProvider::AuthProviderGoogle), -514);
    std::vector<std::string> changes;
    // Notes the key on a sign-in and "out" on a sign-out. It is set on the first publisher, before
    // the restart.
    auth->setCredentialsChangedCallback(
        engine::Bind(&owner, [&](bool isSignedIn, const std::string& userKey, const auto&...) {
            changes.push_back(isSignedIn ? userKey : "out");
        }));
    ASSERT_EQ(SignIn(AuthProvider::AuthProviderGuest), 0);
    const std::string guest = auth->getUserKey();
    // The restart: the manager is fetched again, and the guest must still be signed in from the
    // file.
    Open();
    auth = AuthManager::getInstance();
    EXPECT_EQ(auth->getUserKey(), guest);
    // The token is bound to the key given in Open and to this user.
    EXPECT_TRUE(localworld::LocalAccounts::IsToken("a key", guest, auth->getAccessToken()));

    const auto [hasCookie, cookie, error] = Await<bool, std::optional<std::string>, std::optional<Error>>(
        [&](auto callback) { auth->getCookieStringForWeb(callback, true); });
    ASSERT_TRUE(hasCookie);
    EXPECT_FALSE(localworld::LocalAccounts::IsToken("a key", guest, *cookie)) << "it opens pages, not the game";
    // The terms accept the web cookie and nothing made up; a refused call leaves them unapplied.
    EXPECT_THROW(auth->setupKoreanTerms("forged", nullptr, true), SdkException);
    EXPECT_FALSE(auth->didApplyKoreanTerms());
    Await<>([&](auto callback) { auth->setupKoreanTerms(*cookie, callback, true); });
    EXPECT_TRUE(auth->didApplyKoreanTerms());
    auth->signOut();
    EXPECT_FALSE(auth->isAuthorized());
    // The sign-out happened after the restart, where no callback was set, so no "out" follows the
    // first entry.
    EXPECT_THAT(changes, ElementsAre(guest));

    // Well-formed JSON with contents that can't be used: the provider is a word. Opening must
    // complain, set the file aside and start afresh.
    std::ofstream(folder + "/publisher.json") << R"({"accounts": [{"provider": "one"}], "signedIn": 1})";
    Open();
    EXPECT_TRUE(HasComplaint("put aside"));
    EXPECT_EQ(SignIn(AuthProvider::AuthProviderGuest), 0) << "a damaged file must not keep anybody out";
}

TEST_F(SdkServicesTest, QuestionsOfASignInWaitForTheirReply) {
    auto auth = AuthManager::getInstance();
    ASSERT_EQ(SignIn(AuthProvider::AuthProviderGuest), 0);
    const std::string first = auth->getUserKey();
    bool shouldReset = false;
    // Answers the question at once with whatever shouldReset holds at that moment, so the test can
    // change its mind between sign-ins.
    auth->setAuthResetGuestUserHandler(engine::Bind(&owner, [&](const auto& reply) { reply(shouldReset); }));
    // The publisher no longer knows the guest, which makes the next sign-in ask. A no ends it with
    // an error, and a yes creates a guest with a new key.
    Local().accounts.ForgetGuest();
    EXPECT_EQ(SignIn(AuthProvider::AuthProviderGuest), -61956);
    shouldReset = true;
    EXPECT_EQ(SignIn(AuthProvider::AuthProviderGuest), 0);
    EXPECT_NE(auth->getUserKey(), first);
    // One reset has already been used, so with a limit of one the next is refused although the
    // handler would agree.
    Local().accounts.SetGuestResetLimit(1);
    Local().accounts.ForgetGuest();
    EXPECT_EQ(SignIn(AuthProvider::AuthProviderGuest), -61955);

    // The account already has play data under another key, so a sign-in has to ask which to keep.
    // Without a handler it fails.
    Local().accounts.SetPlayedElsewhere(AuthProvider::AuthProviderVemo, "friend");
    EXPECT_EQ(SignIn(AuthProvider::AuthProviderVemo), -532) << "nobody is there to hear the question";
    AuthManager::AuthUserDataMigrationHandlerCallbackDelegate open;
    auth->setAuthUserDataMigrationOptionHandler(
        engine::Bind(&owner, [&](const std::string& existingUserKey, const auto& reply) {
            EXPECT_EQ(existingUserKey, "friend");
            // Keeps the reply instead of giving it, so the question stays open while the test
            // looks at the state in between.
            open = reply;
        }));
    std::vector<bool> answers;
    const auto note = engine::Bind(&owner, [&](bool isSuccess, const auto&) { answers.push_back(isSuccess); });
    auth->signIn(AuthProvider::AuthProviderVemo, note, true);
    StepSeconds(0.2);
    ASSERT_TRUE(open);
    // The sign-in may not finish before its question has been answered.
    EXPECT_THAT(answers, IsEmpty());
    // A second sign-in takes the place of the first, which is answered with a failure. From here
    // on the kept reply belongs to the second one.
    auth->signIn(AuthProvider::AuthProviderVemo, note, true);
    StepSeconds(0.2);
    EXPECT_THAT(answers, ElementsAre(false)) << "the first question is given up";
    // Choosing the existing data finishes the second sign-in as the user "friend".
    open(AuthUserDataMigrationOption::AuthLoadExistingUserData);
    StepSeconds(0.2);
    EXPECT_THAT(answers, ElementsAre(false, true));
    EXPECT_EQ(auth->getUserKey(), "friend");
}

TEST_F(SdkServicesTest, FriendsComeInPagesFromTheNetworkOrTheCache) {
    auto graph = Service<GraphService>();
    auto others = graph.getGraphInterface<NonGameFriendsGraphInterface>().value();
    Local().friends.SetFriends({.playing = {{.UserKey = "a"}}, .notPlaying = {{.UserKey = "b"}, {.UserKey = "c"}}});
    // Turns an answer into a line such as "fresh c of 2": its source, the keys on the page and the
    // total of the whole list. A failure gives just its code.
    const auto ask = [&](std::int32_t offset, std::int32_t limit, CacheLoadControl policy) {
        const auto [isSuccess, isCache, page, error] =
            Await<bool, bool, std::optional<GraphProfileResponse>, std::optional<Error>>([&](auto callback) {
                others.getNonGameFriends(callback, offset, limit, policy, true);
            });
        if (!isSuccess) return std::to_string(error->getCode());
        std::string text = isCache ? "cached" : "fresh";
        for (const UserProfile& profile : page->userProfiles()) text += " " + profile.getUserKey();
        return text + " of " + std::to_string(page->total());
    };
    using enum CacheLoadControl;
    // Nothing has been fetched yet, so a request for the cache alone has to fail.
    EXPECT_EQ(ask(0, 50, AlwaysCache), "-1041");
    EXPECT_EQ(ask(1, 50, PreferNetwork), "fresh c of 2");
    // An offset past the end is no error: the page is empty and the total still 2.
    EXPECT_EQ(ask(5, 50, PreferNetwork), "fresh of 2");
    // 50 is accepted and 501 is not; a negative offset gives the same code.
    EXPECT_EQ(ask(0, 501, PreferNetwork), "-1024");
    EXPECT_EQ(ask(-1, 50, PreferNetwork), "-1024");
    // The publisher now has nobody, so whatever still shows "b" comes from the cache. No page
    // asked so far contained "b", so the cache must hold the list and not just the pages.
    Local().friends.SetFriends({});
    EXPECT_EQ(ask(0, 1, PreferCache), "cached b of 2");
    // When the network fails, PreferNetwork falls back on the cache. AlwaysNetwork reports the
    // failure instead, and once the network is back it shows the emptied list.
    Local().thread.FailOnce("getNonGameFriends", -1040);
    EXPECT_EQ(ask(0, 1, PreferNetwork), "cached b of 2");
    Local().thread.FailOnce("getNonGameFriends", -1040);
    EXPECT_EQ(ask(0, 1, AlwaysNetwork), "-1040");
    EXPECT_EQ(ask(0, 1, AlwaysNetwork), "fresh of 0");
}

TEST_F(SdkServicesTest, PeopleAreFoundByTheirKeysAndPages) {
    ASSERT_EQ(SignIn(AuthProvider::AuthProviderGuest), 0);
    // The provider key "x" must appear only where a request asks for it with its last argument.
    const auto person = [](const char* key) {
        return native::UserProfile{.UserKey = key, .ProviderId = AuthProvider::AuthProviderVemo, .ProviderKey = "x"};
    };
    Local().friends.SetFriends({.playing = {person("a"), person("b"), person("c")}, .notPlaying = {person("d")}});
    auto graph = Service<GraphService>();
    auto friends = graph.getGraphInterface<GameFriendsGraphInterface>().value();
    std::string told;
    const auto tell = [&](const auto& people) {
        for (const UserProfile& one : people) told += one.getUserKey() + one.getProviderKey() + " ";
        // Hands over the text and empties it, so the next call starts from nothing.
        return std::exchange(told, "");
    };
    // The people are the third part of the answer, after success and whether it came from the
    // cache. An answer without them throws here.
    const auto profiles = [&](auto ask) {
        return tell(std::get<2>(Await<bool, bool, std::optional<UserProfileList>, std::optional<Error>>(ask)).value());
    };
    const auto page = [&](auto ask) {
        const auto found =
            std::get<2>(Await<bool, bool, std::optional<GraphProfileResponse>, std::optional<Error>>(ask));
        return tell(found->userProfiles());
    };
    using enum CacheLoadControl;
    // The result follows the order of the keys asked for and leaves out the unknown one.
    EXPECT_EQ(profiles([&](auto answer) { graph.getUserProfiles({"d", "nobody", "b"}, answer, true); }), "d b ");
    EXPECT_EQ(profiles([&](auto answer) { graph.getUserProfiles({"c"}, answer, true, PreferNetwork, true); }), "cx ");
    // "d" exists but doesn't play, so a request for players skips it.
    EXPECT_EQ(profiles([&](auto answer) { friends.getGameFriends({"d", "b"}, answer, true); }), "b ") << "who plays";
    // Without a limit the page runs from the offset to the end; with one, below, it stops after
    // that many.
    EXPECT_EQ(page([&](auto answer) { friends.getGameFriends(answer, 1, true); }), "b c ");
    EXPECT_EQ(page([&](auto answer) { friends.getGameFriends(answer, 0, 2, true); }), "a b ");
    EXPECT_EQ(page([&](auto answer) { friends.getGameFriends(answer, 1, 1, true, PreferNetwork, true); }), "bx ");
    auto own = graph.getGraphInterface<ProfileGraphInterface>().value();
    const auto me = std::get<2>(Await<bool, bool, std::optional<UserProfile>, std::optional<Error>>([&](auto answer) {
        own.getProfile(answer, true);
    }));
    EXPECT_EQ(me->getUserKey(), AuthManager::getInstance()->getUserKey());
}

TEST_F(SdkServicesTest, OnlyWhoIsSignedInToTheMessengerReachesIt) {
    auto graph = Service<GraphService>();
    // Three ways to get no messenger: nobody signed in, a guest signed in, and asking for the base
    // class, which belongs to no provider. Each gives an empty result and a complaint in the log,
    // not an exception.
    EXPECT_FALSE(graph.getGraphInterface<VemoProviderGraphInterface>());
    EXPECT_TRUE(HasComplaint("Native handle of current graph provider is null!"));
    ASSERT_EQ(SignIn(AuthProvider::AuthProviderGuest), 0);
    EXPECT_FALSE(graph.getGraphInterface<VemoProviderGraphInterface>());
    EXPECT_TRUE(HasComplaint("provider type is not consistent: AuthProviderVemo != AuthProviderGuest"));
    EXPECT_FALSE(graph.getGraphInterface<GraphProvider>());
    EXPECT_TRUE(HasComplaint("Cannot GetMethod 'ProviderId' from "));

    ASSERT_EQ(SignIn(AuthProvider::AuthProviderVemo), 0);
    auto messenger = graph.getGraphInterface<VemoProviderGraphInterface>().value();
    const auto own = std::get<2>(Await<bool, bool, std::optional<UserProfile>, std::optional<Error>>(
        [&](auto callback) { messenger.getProfile(callback, true, CacheLoadControl::PreferNetwork, true); }));
    EXPECT_EQ(own->getProviderId(), AuthProvider::AuthProviderVemo);
    // Gives the code for one message to one receiver. Content must be whole JSON, so a lone brace
    // is refused, and an unknown receiver has a code of its own.
    const auto send = [&](const char* receiver, const char* content) {
        return CodeOf([&](auto callback) {
            messenger.sendMessage(
                static_cast<int>(GraphEventType::GraphEventInvitation), {receiver}, content, callback, true);
        });
    };
    EXPECT_EQ(send("stranger", "{}"), -1057);
    EXPECT_EQ(send("friend-tilde", "{"), -1056);
    EXPECT_EQ(send("friend-tilde", R"({"text": "Come!"})"), 0);
    // The two refused messages must not count as sent.
    ASSERT_EQ(Local().friends.SentMessages().size(), 1u);
    // Disposing twice is allowed, but using the proxy afterwards throws.
    messenger.Dispose();
    messenger.Dispose();
    EXPECT_THROW(messenger.providerId(), SdkException);
}

TEST(GraphProviderTest, TheLibraryAsksAProviderOfTheGame) {
    // A provider written by the game, which the library calls back through the native object.
    struct Own : GraphProvider {
        AuthProvider providerId() const override { return AuthProvider::AuthProviderSorud; }
    };
    // Held in an optional so that its life can end in the middle of the test.
    std::optional<Own> own(std::in_place);
    const auto* seen = GraphProvider::getCPtr(&*own);
    EXPECT_EQ(seen->providerId(), AuthProvider::AuthProviderSorud);
    own.reset();
    // The native object outlives the game's provider. It must then answer with none instead of
    // calling into what is gone.
    EXPECT_EQ(seen->providerId(), AuthProvider::AuthProviderNone);
    EXPECT_EQ(GraphProvider().providerId(), AuthProvider::AuthProviderNone);
}

TEST_F(SdkServicesTest, AStoreThatIsNotHeardPaysNothing) {
    auto store = Service<BillingService>();
    const auto products =
        std::get<1>(Await<bool, std::optional<BillingProductInfoList>, std::optional<Error>>([&](auto callback) {
            store.getProductInfo({"a", "b"}, callback, true);
        }));
    EXPECT_EQ(products->getProductList()[1].getProductId(), "b");
    const auto [isSuccess, result, receipt, error] =
        Await<bool, std::optional<std::string>, std::optional<std::string>, std::optional<Error>>([&](auto callback) {
            // Nothing is expected to listen at this address, so the payment can't be reported and
            // the purchase must fail. The receipt still comes back, so the caller can tell which
            // order failed.
            store.doPurchase("a", "cp", "http://127.0.0.1:1/paid", callback, "order 7", true);
        });
    EXPECT_FALSE(isSuccess);
    EXPECT_EQ(receipt, "order 7");
    EXPECT_EQ(error->getCode(), -62306);
}

TEST_F(SdkServicesTest, PushesAreTurnedOffByDayAndByNight) {
    auto push = Service<PushService>();
    // The device is registered first; the statuses set below are this device's.
    EXPECT_EQ(CodeOf([&](auto callback) { push.registerDeviceToken(callback, DeviceTokenExtra(), true); }), 0);
    EXPECT_EQ(CodeOf([&](auto callback) { push.setPushNightStatus(PushStatus::PushStatusOff, callback, true); }), 0);
    // The unknown status can't be set, and the refusal must leave the day's pushes on, as read
    // below.
    EXPECT_EQ(CodeOf([&](auto callback) { push.setPushStatus(PushStatus::PushStatusUnknow, callback, true); }), -1536);
    const auto [isSuccess, day, night, error] = Await<bool, PushStatus, PushStatus, std::optional<Error>>(
        [&](auto callback) { push.getPushExtendedStatus(callback, true); });
    EXPECT_EQ(day, PushStatus::PushStatusOn);
    EXPECT_EQ(night, PushStatus::PushStatusOff);
    DeviceTokenExtra extra;
    // The first VALUE_SIZE calls succeed and a further one with 10 is refused. Having values also
    // sets the object apart from Null.
    for (int i = 0; i < DeviceTokenExtra::VALUE_SIZE; ++i) EXPECT_TRUE(extra.setValue(i));
    EXPECT_FALSE(extra.setValue(10));
    EXPECT_TRUE(DeviceTokenExtra::Null().isNull());
    EXPECT_FALSE(extra.isNull());
}

TEST_F(SdkServicesTest, NoticesAreAskedByTypeAndMarkedAsRead) {
    using Type = NotificationInfo::Type;
    auto notices = Service<HarnNoticeService>();
    // In the third address the part before the @ is a user name and the host is what follows it. A
    // check that just looks for the known name in the text would be misled.
    Local().notices.SetNotices(
        {.NotificationInfoList = {
             {.NoticeId = 1, .Type = Type::TypeMaintenance},
             {.NoticeId = 2, .ContentUrl = "https://news.example/2", .Type = Type::TypePage},
             {.NoticeId = 3, .ContentUrl = "https://news.example@evil.example/3", .Type = Type::TypePage}}});
    const auto ask = [&](const std::vector<HarnNoticeServiceType>& types) {
        return std::get<1>(Await<bool, std::optional<NotificationPayload>, std::optional<Error>>([&](auto callback) {
                   notices.getNotice(true, types, callback, true);
               }))
            .value();
    };
    // No types means no notices, not all of them.
    EXPECT_EQ(ask({}).getNotificationInfoList().Count(), 0);
    // Marked before the notices are asked for, so the page must arrive already confirmed.
    notices.markNotificationRead(2);
    notices.addValidUserHosts({"news.example"});
    const NotificationPayload pages = ask({HarnNoticeServiceType::HarnNoticePage});
    EXPECT_EQ(pages.getAddedNoticesCount(), 2);
    // Maintenance is told even though just pages were asked for, and it isn't counted among the
    // notices.
    EXPECT_TRUE(pages.getIsMaintenance());
    ASSERT_EQ(pages.getNotificationInfoList().Count(), 2);
    EXPECT_TRUE(pages.getNotificationInfoList()[0]._getConfirmed());
    EXPECT_EQ(pages.getNotificationInfoList()[0].getContentUrl(), "https://news.example/2");
    EXPECT_EQ(pages.getNotificationInfoList()[1].getContentUrl(), "") << "no page of a host that nobody named";
    Local().thread.FailOnce("getBanners", -63747);
    const auto failed = Await<bool, std::optional<NotificationBannerInfoList>, std::optional<Error>>(
        [&](auto callback) { notices.getBanners("home", callback, true); });
    // A failed request gives no list at all, which differs from an empty one.
    EXPECT_FALSE(std::get<1>(failed));
    EXPECT_EQ(std::get<2>(failed)->getCode(), -63747);
}

TEST_F(SdkServicesTest, DocumentsAreReadAndCountedByCategory) {
    auto documents = Service<InGameNoticeService>();
    const auto info = std::get<1>(Await<bool, std::optional<IGNFetchedInfo>, std::optional<Error>>([&](auto callback) {
        documents.fetchInfo(callback, true);
    }));
    // Counts the new documents of all categories, while the request below is narrowed to events
    // and finds one.
    EXPECT_EQ(info->getAllNewDocumentCount(), 3);
    const auto page = std::get<1>(Await<bool, std::optional<IGNDocumentList>, std::optional<Error>>([&](auto callback) {
        documents.getDocumentList(0, {IGNDocumentCategory::CategoryEvent}, callback, true);
    }));
    ASSERT_EQ(page->getDocumentList().Count(), 1);
    EXPECT_EQ(page->getDocumentList()[0].getDocumentId(), "slimes");
    EXPECT_EQ(page->getDocumentList()[0].getTitle(), "Slimes in the cellar");
    EXPECT_EQ(page->getDocumentList()[0].getContent(), "Bors asks for volunteers with brushes.");
    // Zero says that no further page follows, since the one event fits on this page.
    EXPECT_EQ(page->getNextSeq(), 0);
    const auto counts = std::get<1>(Await<bool, std::optional<NewDocumentCountWithCategoryList>, std::optional<Error>>(
        [&](auto callback) { documents.getDocumentNewCountList({}, callback, true); }));
    // As with the notices, an empty list of categories gives an empty answer.
    EXPECT_EQ(counts->Count(), 0);
}

TEST_F(SdkServicesTest, EventsAreSentWhenTheyAreFlushed) {
    auto events = Service<VintrekService>();
    events.startService();
    events.trackCustomizedEvent("shop", "opened");
    events.trackPresentReceivedEventFromAdmin("gem", "daily");
    // Tracking just collects; nothing leaves before a flush.
    EXPECT_THAT(Local().analytics.Sent(), IsEmpty());
    // Sends the received present alone and leaves the shop event waiting. Flushing everything then
    // adds that one, which makes two.
    events.flushPresentReceivedEvents();
    ASSERT_EQ(Local().analytics.Sent().size(), 1u);
    EXPECT_THAT(Local().analytics.Sent()[0].values, ElementsAre("gem", "daily"));
    events.flushAllEvents();
    EXPECT_EQ(Local().analytics.Sent().size(), 2u);
    // A log entry needs no flush and can be read at once.
    EXPECT_TRUE(
        Service<DolmService>().sendDolmLog(DolmServiceLogType::DolmServiceLogError, "s", "7", "broken", "here"));
    EXPECT_EQ(Local().log.Entries().at(0).message, "broken");
}

/// What a server of files answers, through the SDK's HTTP.
TEST_F(SdkServicesTest, RequestsGoOverTheNetworkAndStayInTheCache) {
    // Adds up the bytes that are streamed, counting a call without data as zero. The count is
    // atomic, so it stays correct if the calls come from another thread.
    struct Delegate : NetworkManagerDataDelegate {
        void onStream(std::uint32_t, const std::optional<Body>& data) override { streamed += data ? data->size() : 0; }
        std::atomic<std::size_t> streamed{0};
    };
    // Serves two bytes at one path; a null answer makes the server say 404.
    localworld::FileServer server([](const std::string& path) -> localworld::SharedBytes {
        return path == "/page" ? std::make_shared<localworld::Bytes>(localworld::Bytes{'h', 'i'}) : nullptr;
    });
    auto network = NetworkManager::getSharedNetworkManager().value();
    // Sums up a response as success, status, "cached" if it was, and the body or a dash. The
    // number that send returns must be positive.
    const auto ask = [&](const NetworkRequest& request) {
        const auto response = std::get<0>(Await<std::optional<NetworkResponse>>([&](auto callback) {
            EXPECT_GT(network.send(request, callback, true), 0);
        }));
        return (response->isSucceed() ? "ok " : "failed ") + std::to_string(response->getStatus()) +
               (response->isCached() ? " cached " : " ") +
               std::string(response->getBody() ? engine::AsText(*response->getBody()) : "-");
    };
    NetworkRequest page(server.Url() + "/page");
    EXPECT_EQ(ask(page), "ok 200 hi");
    // The first ten characters are "failed 404"; what a server adds as the body of an error
    // doesn't matter.
    EXPECT_EQ(ask(NetworkRequest(server.Url() + "/none")).substr(0, 10), "failed 404");
    // With the server gone, PreferNetwork must serve the page fetched above, with its status of
    // 200.
    server.SetReachable(false);
    page.setCacheLoadControl(CacheLoadControl::PreferNetwork);
    EXPECT_EQ(ask(page), "ok 200 cached hi");
    server.SetReachable(true);
    // Two bytes are the page's "hi", so the failed request has left nothing in the cache.
    EXPECT_EQ(MorvathSDK::getInstance()->getCurrentNetworkCacheSize(), 2);
    MorvathSDK::getInstance()->clearNetworkCache();
    // After clearing, a request for the cache alone has nothing to give: status 0 and no body.
    page.setCacheLoadControl(CacheLoadControl::AlwaysCache);
    EXPECT_EQ(ask(page), "failed 0 -");
    EXPECT_EQ(ask(NetworkRequest("file:///etc/hostname")), "failed 0 -") << "the web, not the device";

    const auto delegate = std::make_shared<Delegate>();
    network.setDataDelegate(delegate);
    // When streaming, the two bytes go to the delegate and the response itself carries no body.
    // The cache is bypassed so that they really travel.
    page.setCacheLoadControl(CacheLoadControl::AlwaysNetwork).setStreamResponse(true);
    EXPECT_EQ(ask(page), "ok 200 -");
    EXPECT_EQ(delegate->streamed, 2u);

    // Header names ignore case, so the second value replaces the first and one header remains. An
    // empty body counts as none.
    page.appendHeader("X-One", "1").appendHeader("x-one", "2").setBody({});
    EXPECT_EQ(page.getHeader("X-ONE"), "2");
    EXPECT_EQ(page.getHeaders().Count(), 1);
    EXPECT_FALSE(page.getBody());
}

}  // namespace
