#pragma once
// The publisher's closed libraries, as the game's side of the SDK calls them. Whoever stands in their place builds
// these classes. All of them live as long as the library. Every call comes from the main thread, returns at once and
// never throws: what it refuses, it raises with RaiseNative. Answers come later, once, on a thread of its own.

#include "platform_sdk/binding/CallbackTable.h"
#include "platform_sdk/binding/Configuration.h"
#include "platform_sdk/binding/InGameNoticeRecords.h"
#include "platform_sdk/binding/NetworkRecords.h"
#include "platform_sdk/binding/StoreRecords.h"

namespace Morvath {

enum class ServiceType : int {
    ServiceTypeUnknow,
    ServiceAuth,
    ServiceQuib = 3,
    ServiceBilling,
    ServiceGraph,
    ServiceVintrek,
    ServiceRanking,
    ServicePush,
    ServiceDolm,
    ServiceInGameNotice
};
enum class AuthUserDataMigrationOption : int {
    AuthLoadExistingUserData, AuthMigrateCurrentUserData, AuthMigrationUserCancel
};
enum class PushStatus : int { PushStatusUnknow, PushStatusOn, PushStatusOff };

namespace native {

/// The SDK itself. Readers stand in one list, since the proxy has the same.
#define SDK_READERS(F)                                                                                         \
    F(bool, isInitialized) F(bool, isInitializing) F(std::int64_t, getUtcTime) F(std::string, getTimeZoneName) \
    F(std::int32_t, getTimeZoneOffset) F(MorvathLanguage, getUILanguage) F(std::string, getAppId)              \
    F(Phase, getPhase) F(std::string, getPreferedProxyServerHost) F(std::string, getGameServerUrl)             \
    F(std::string, getSecureGameServerUrl) F(std::string, getCdnServerUrl)                                     \
    F(std::int64_t, getCurrentNetworkCacheSize) F(std::int64_t, getMaxNetworkCacheSize)                        \
    F(std::string, getUUID) F(bool, isOfflineMode)
#define SDK_VIRTUAL_(type, name) virtual type name() const = 0;
#define SDK_FORWARD_(type, name) \
    type name() const { return Native().name(); }

class MorvathSDK {
public:
    virtual ~MorvathSDK() = default;
    SDK_READERS(SDK_VIRTUAL_)
    virtual void initialize(const MorvathConfiguration& config, Result<NotificationPayload> answer) = 0;
    virtual void setOnlineMode(Result<NotificationPayload> answer) = 0;
    virtual std::string sdkVersion() const = 0;
    virtual std::string toISO8601(std::int64_t timestamp, bool include_timezone) const = 0;
    virtual std::int64_t fromISO8601(const std::string& descriptor) const = 0;
    virtual std::string getFormatString(const std::string& format) const = 0;
    virtual std::string addRegionCodeToUrl(const std::string& gameServerUrl) const = 0;
    virtual void setUILanguage(MorvathLanguage lang) = 0;
    virtual void clearNetworkCache() = 0;
    virtual DeviceDetails* getDeviceDetails() = 0;
    virtual TelephonyDetails* getTelephonyDetails() = 0;
};

#define AUTH_READERS(F)                                                                                    \
    F(bool, isAuthorized) F(bool, isAuthorizing) F(std::string, getUserKey) F(std::string, getProviderKey) \
    F(std::string, getProviderToken) F(std::string, getAccessToken) F(AuthProvider, getProviderId)         \
    F(std::int64_t, getAccessTokenExpireTime) F(std::int64_t, getAccessTokenCreatedTime)                   \
    F(bool, didApplyKoreanTerms)

/// The signed-in account.
class AuthManager {
public:
    virtual ~AuthManager() = default;
    AUTH_READERS(SDK_VIRTUAL_)
    virtual void signIn(AuthProvider providerId, Done answer) = 0;
    virtual void refresh(Done answer) = 0;
    virtual void signOut() = 0;
    virtual std::vector<std::int32_t> availableProviders() const = 0;
    virtual void getCookieStringForWeb(Result<std::string> answer) = 0;
    virtual void showKoreanTerms(const std::string& webCookie, Answer<> answer) = 0;
    virtual void setupKoreanTerms(const std::string& webCookie, Answer<> answer) = 0;

    /// It tells and asks by these, from its own thread; what it asks is replied below, from any thread.
    using Tell = void (*)(bool isSignedIn, const std::string& userKey, AuthProvider providerId,
                          const std::string& providerKey, const std::string& providerToken);
    using AskReset = void (*)();
    using AskMigration = void (*)(const std::string& existingUserKey);
    virtual void setCredentialsChangedCallback(Tell tell) = 0;
    virtual void setAuthResetGuestUserHandler(AskReset ask) = 0;
    virtual void setAuthUserDataMigrationOptionHandler(AskMigration ask) = 0;
    virtual void resetGuestUserHandlerCallback(bool shouldResetGuestUser) = 0;
    virtual void authUserDataMigrationHandlerCallback(AuthUserDataMigrationOption option) = 0;
};

class Service {
public:
    virtual ~Service() = default;
    virtual ServiceType type() const = 0;
    virtual void setDebugLevel(DebugLevel level) = 0;
};

/// The services that are offered; none for another type.
class ServiceManager {
public:
    virtual ~ServiceManager() = default;
    virtual std::vector<std::int32_t> availableServices() const = 0;
    virtual Service* getService(ServiceType type) = 0;
};

struct Purchase {
    std::string productId, cpId, serviceUrl;
    std::optional<std::string> returnParam, shopOrderId, comment;
};
using PurchaseAnswer = Answer<bool, const std::string* /* result */, const std::string* /* receipt */, const Error*>;

class BillingService : public Service {
public:
    virtual void initialize(PurchaseAnswer answer) = 0;
    virtual void getProductInfo(const std::vector<std::string>& productIdList,
                                Result<BillingProductInfoList> answer) = 0;
    virtual void doPurchase(const Purchase& purchase, PurchaseAnswer answer) = 0;
    virtual std::string getGameZoneId() const = 0;
    virtual bool setGameZoneId(const std::string& zoneId) = 0;
};

struct DeviceTokenExtra {
    std::vector<std::string> Texts;
    std::vector<std::int32_t> Values;
    friend bool operator==(const DeviceTokenExtra&, const DeviceTokenExtra&) = default;
};

class PushService : public Service {
public:
    /// `extras` may be none.
    virtual void registerDeviceToken(Done answer, const DeviceTokenExtra* extras) = 0;
    virtual void setPushStatus(PushStatus status, Done answer) = 0;
    virtual void setPushNightStatus(PushStatus status, Done answer) = 0;
    virtual void getPushStatus(Answer<bool, PushStatus, const Error*> answer) = 0;
    virtual void getPushExtendedStatus(Answer<bool, PushStatus, PushStatus, const Error*> answer) = 0;
    virtual std::string getDeviceToken() const = 0;
    virtual std::string moduleVersion() const = 0;
};

class HarnNoticeService : public Service {
public:
    /// `types`: none asks for all.
    virtual void getNotice(bool isRequestToServer, const std::vector<std::int32_t>* types,
                           Result<NotificationPayload> answer) = 0;
    virtual void getBanners(const std::string& viewId, Result<NotificationBannerInfoList::Held> answer) = 0;
    virtual bool isWhiteListUser() const = 0;
    virtual void showBoard(HarnNoticeServiceBoardCategory category, const std::string& documentId,
                           const std::string& boardTitle) = 0;
    virtual void markNotificationRead(std::int64_t notificationId) = 0;
    virtual void addValidUserHosts(const std::vector<std::string>& hostList) = 0;
    virtual std::string moduleVersion() const = 0;
};

class InGameNoticeService : public Service {
public:
    using Categories = std::vector<std::int32_t>;  // none asks for all
    virtual void fetchInfo(Result<IGNFetchedInfo> answer) = 0;
    virtual void getBanners(const std::string& viewId, Result<IGNBannerInfoList::Held> answer) = 0;
    virtual void getDocumentList(std::int64_t nextSeq, const Categories* categories,
                                 Result<IGNDocumentList> answer) = 0;
    virtual void getDocumentNewCountList(const Categories* categories,
                                         Result<NewDocumentCountWithCategoryList::Held> answer) = 0;
};

/// What most requests for friends and profiles share. What a caller leaves out is as the library has it here.
struct GraphQuery {
    std::int32_t offset = 0, limit = 50;
    bool isWithProviderInfo = false;
    CacheLoadControl cachePolicy = CacheLoadControl::PreferNetwork;
};
template <class T>
using GraphResult = Answer<bool, bool /* isCache */, const T*, const Error*>;

class ProfileGraph {
public:
    virtual ~ProfileGraph() = default;
    virtual void getProfile(const GraphQuery& query, GraphResult<UserProfile> answer) = 0;
};
class GameFriendsGraph {
public:
    virtual ~GameFriendsGraph() = default;
    virtual void getGameFriends(const std::vector<std::string>& userKeys, const GraphQuery& query,
                                GraphResult<UserProfileList::Held> answer) = 0;
    virtual void getGameFriends(const GraphQuery& query, GraphResult<GraphProfileResponse> answer) = 0;
    virtual void getGameFriendUserKeys(const GraphQuery& query, GraphResult<GraphKeyResponse> answer) = 0;
};
class NonGameFriendsGraph {
public:
    virtual ~NonGameFriendsGraph() = default;
    virtual void getNonGameFriends(const GraphQuery& query, GraphResult<GraphProfileResponse> answer) = 0;
};
class GraphProvider {
public:
    virtual ~GraphProvider() = default;
    virtual AuthProvider providerId() const = 0;
};
/// Stands in the library for a provider of the game's own, and asks it by what was connected.
class DirectedGraphProvider : public GraphProvider {
public:
    std::function<std::int32_t()> askProviderId;
    AuthProvider providerId() const override {
        return askProviderId ? static_cast<AuthProvider>(askProviderId()) : AuthProvider::AuthProviderNone;
    }
};

struct GraphMessage {
    std::int32_t graphEventType = 0;
    std::vector<std::string> receivers;  // their keys at the provider
    std::string contentJson;
    std::int32_t toChannel = 0;
    std::string eventType;
};
/// The messenger's own friends.
class VemoProviderGraph
    : public GraphProvider,
      public ProfileGraph,
      public GameFriendsGraph,
      public NonGameFriendsGraph {
public:
    virtual void sendMessage(const GraphMessage& message, Done answer) = 0;
};

class GraphService : public Service {
public:
    static constexpr std::int32_t offsetMin = 0, limitMax = 500, defaultMessageChannel = 0;
    static constexpr const char* defaultMessageEventType = "game";
    virtual void getUserProfiles(const std::vector<std::string>& userKeys, const GraphQuery& query,
                                 GraphResult<UserProfileList::Held> answer) = 0;
    /// Each may be none.
    virtual GraphProvider* getCurrentGraphProvider() = 0;
    virtual ProfileGraph* getProfileGraph() = 0;
    virtual GameFriendsGraph* getGameFriendsGraph() = 0;
    virtual NonGameFriendsGraph* getNonGameFriendsGraph() = 0;
    virtual std::string moduleVersion() const = 0;
};

/// It hears of every response, and of the body of a streamed one as it comes.
struct DataDelegate {
    std::function<void(std::uint32_t request_id, const NetworkResponse* response)> onResponse;
    std::function<void(std::uint32_t request_id, const Body& data)> onStream;
};

class NetworkManager {
public:
    virtual ~NetworkManager() = default;
    virtual void setTimeout(std::int32_t seconds) = 0;
    /// Returns the request's id.
    virtual std::int32_t send(const NetworkRequest& request, Answer<const NetworkResponse*> answer) = 0;
    virtual void setDataDelegate(DataDelegate value) = 0;
    virtual void setDebugLevel(DebugLevel level) = 0;
};

class DolmService : public Service {
public:
    struct Entry {
        int logType = 0;
        std::string stabilityValue, errorCode, message, location;
    };
    virtual bool sendDolmLog(const Entry& entry) = 0;
};

class VintrekService : public Service {
public:
    enum class Kind { Profile, Customized, Sequential, PresentSent, PresentReceivedFromUser, PresentReceivedFromAdmin };
    struct Event {
        Kind kind{};
        std::vector<std::string> values;  // as the caller gave them
        std::map<std::string, std::string> extra;
    };
    virtual void track(const Event& event) = 0;
    /// Sends off what was tracked; none for all kinds.
    virtual void flush(const std::vector<Kind>& kinds) = 0;
    virtual std::int32_t getUserState() const = 0;
    virtual void setUserState(std::int32_t state) = 0;
    virtual std::string moduleVersion() const = 0;
};

}  // namespace native

/// All of them together. An instance that a library lacks is none.
class SdkLibrary {
public:
    virtual ~SdkLibrary() = default;
    virtual native::MorvathSDK* Sdk() = 0;
    virtual native::AuthManager* Accounts() = 0;
    virtual native::ServiceManager* Services() = 0;
    virtual native::NetworkManager* Network() = 0;

    /// The one that this program runs with; without any, the SDK never gets ready.
    static const std::shared_ptr<SdkLibrary>& Get() { return library; }
    static void Set(std::shared_ptr<SdkLibrary> value) { library = std::move(value); }

private:
    static inline std::shared_ptr<SdkLibrary> library;
};

}  // namespace Morvath
