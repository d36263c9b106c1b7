#pragma once
// What the publisher's SDK and the game hand to one another.

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

/// A field with its reader and its writer, under the SDK's names.
#define SDK_FIELD(type, name, read, write)                     \
public:                                                        \
    const type& read() const { return name; }                  \
    void write(const type& value) { name = value; }            \
                                                               \
private:                                                       \
    type name{};

enum class MorvathLanguage : int {
    MorvathEnglish, MorvathSpanish, MorvathJapanese, MorvathKorean, MorvathThai, MorvathChineseSimplified,
    MorvathChineseTraditional, MorvathIndonesian
};

namespace Morvath {

enum class Phase : int { SandboxPhase, StagingPhase, ReleasePhase };
enum class DebugLevel : int {
    DebugLevelTrace, DebugLevelDebug, DebugLevelInfo, DebugLevelWarn, DebugLevelErr, DebugLevelCritical, DebugLevelOff
};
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
enum class AuthProvider : int {
    AuthProviderNone, AuthProviderGuest, AuthProviderFACEBOOK, AuthProviderVemo, AuthProviderSorud, AuthProviderGoogle
};
enum class AuthUserDataMigrationOption : int {
    AuthLoadExistingUserData,
    AuthMigrateCurrentUserData,
    AuthMigrationUserCancel
};
/// Where the answer to a question about friends comes from.
enum class CacheLoadControl : int { AlwaysNetwork, PreferNetwork, PreferCache, AlwaysCache };
enum class HarnNoticeServiceType : int {
    HarnNoticeForceUpdate,
    HarnNoticeMaintenance,
    HarnNoticeUpdate,
    HarnNoticeSystem,
    HarnNoticePage,
    HarnNoticeUnknown = 99
};
enum class HarnNoticeServiceBoardCategory : int { HarnNoticeBoardNotice, HarnNoticeBoardHelp, HarnNoticeBoardTerms };

class Error {
public:
    static constexpr std::int32_t NoError = 0;
    Error() = default;
    Error(std::int32_t code, std::string message) : code(code), message(std::move(message)) {}
    std::int32_t getCode() const { return code; }
    const std::string& getMessage() const { return message; }
    bool hasError() const { return code != NoError; }

private:
    std::int32_t code = NoError;
    std::string message;
};

class UserProfile {
    SDK_FIELD(std::string, userKey, getUserKey, setUserKey)
    SDK_FIELD(std::string, displayName, getDisplayName, setDisplayName)
    SDK_FIELD(std::string, pictureUrl, getPictureUrl, setPictureUrl)
    SDK_FIELD(AuthProvider, providerId, getProviderId, setProviderId)
    SDK_FIELD(std::string, providerKey, getProviderKey, setProviderKey)
};
using StringList = std::vector<std::string>;
using UserProfileList = std::vector<UserProfile>;

/// A page of a longer list.
struct GraphPage {
    std::int32_t offset = 0, limit = 0, count = 0, total = 0;
};
struct GraphKeyResponse : GraphPage {
    StringList userKeys;
};
struct GraphProfileResponse : GraphPage {
    UserProfileList userProfiles;
};

class BillingProductInfo {
    SDK_FIELD(std::string, productId, getProductId, setProductId)
    SDK_FIELD(std::string, currency, getCurrency, setCurrency)
    SDK_FIELD(std::string, price, getPrice, setPrice)
    SDK_FIELD(std::string, displayPrice, getDisplayPrice, setDisplayPrice)
    SDK_FIELD(std::string, storeLocation, getStoreLocation, setStoreLocation)
};
using BillingProductInfoVector = std::vector<BillingProductInfo>;

/// One notice of the operator.
class NotificationInfo {
public:
    enum class Type : int {
        TypeForceupdate,
        TypeMaintenance,
        TypeUpdate,
        TypeSystem,
        TypePage,
        TypeBanner,
        TypeUnknown = 99
    };
    enum class Status : int { StatusOpened, StatusSuspended, StatusDeleted };
    SDK_FIELD(std::int64_t, noticeId, getNoticeId, setNoticeId)
    SDK_FIELD(Type, type, getType, setType)
    SDK_FIELD(Status, status, getStatus, setStatus)
    SDK_FIELD(std::string, title, getTitle, setTitle)
    SDK_FIELD(std::string, content, getContent, setContent)
    SDK_FIELD(std::string, contentUrl, getContentUrl, setContentUrl)
    SDK_FIELD(std::int64_t, open, getOpen, setOpen)
    SDK_FIELD(std::int64_t, close, getClose, setClose)
    SDK_FIELD(std::string, link, getLink, setLink)
};
using NotificationInfoList = std::vector<NotificationInfo>;

class NotificationAppInfo {
    SDK_FIELD(std::string, version, getVersion, setVersion)
    SDK_FIELD(std::string, marketAppLink, getMarketAppLink, setMarketAppLink)
    SDK_FIELD(std::string, marketBrowserLink, getMarketBrowserLink, setMarketBrowserLink)
};

class NotificationPayload {
    SDK_FIELD(NotificationInfoList, notificationInfoList, getNotificationInfoList, setNotificationInfoList)
    SDK_FIELD(NotificationAppInfo, appInfo, getAppInfo, setAppInfo)
    SDK_FIELD(bool, isMaintenance, getIsMaintenance, setIsMaintenance)
    SDK_FIELD(bool, isForceUpdate, getIsForceUpdate, setIsForceUpdate)
};

}  // namespace Morvath
