#include "platform_sdk/MorvathSDK.h"

#include <cstdlib>

#include "platform_sdk/MorvathConfiguration.h"
#include "platform_sdk/SdkLibrary.h"
#include "platform_sdk/ThreadDispatcher.h"

namespace Morvath {

namespace {

class EngineThreadDispatcher : public IThreadDispatcher {
public:
    void Dispatch(std::function<void()> action) override { engine::Dispatcher::Post(std::move(action)); }
};

/// Calls `ask` with the library. Without one there is no answer but this failure.
template <class Ask>
void WithLibrary(const std::function<void(const Error&)>& answer, Ask ask) {
    constexpr std::int32_t isNotInitialized = -176;
    if (const auto& library = SdkLibrary::Get()) ask(*library);
    else answer(Error(isNotInitialized, "this build runs without the publisher's SDK"));
}

SdkLibrary::Account SignedIn() {
    const auto& library = SdkLibrary::Get();
    return library ? library->SignedIn() : SdkLibrary::Account{};
}

std::string Setting(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

}  // namespace

IThreadDispatcher* ThreadDispatcherHelper::Dispatcher() {
    static EngineThreadDispatcher dispatcher;
    return &dispatcher;
}

std::string GameInfo::DolmServerDomain() { return Setting("OSTRAVINS_LOG_HOST"); }
std::string GameInfo::DolmStabilityKey() { return Setting("OSTRAVINS_LOG_KEY"); }
std::string GameInfo::GcmProjectNumber() { return Setting("OSTRAVINS_PUSH_PROJECT"); }
StringList GameInfo::ValidHostsForQuib() { return {Setting("OSTRAVINS_NOTICE_HOST")}; }

AuthManager* AuthManager::getInstance() {
    static AuthManager manager;
    return &manager;
}

void AuthManager::signIn(AuthProvider providerId, AuthManagerCallback callback) {
    const auto answer = OnMainThread<Error>(std::move(callback));
    // The questions reach whoever handles them when they are asked, not when the sign-in began.
    const SdkLibrary::Questions questions{
        [](ResetReply reply) {
            ThreadDispatcherHelper::Dispatcher()->Dispatch(
                [reply] { engine::RunGuarded("guest reset", getInstance()->s_guestResetHandler, reply); });
        },
        [](const std::string& existingUserKey, MigrationReply reply) {
            ThreadDispatcherHelper::Dispatcher()->Dispatch([existingUserKey, reply] {
                engine::RunGuarded("data migration", getInstance()->s_authUserDataMigrationHandler, existingUserKey,
                                   reply);
            });
        }};
    WithLibrary(answer, [&](SdkLibrary& library) { library.SignIn(providerId, questions, answer); });
}

void AuthManager::refresh(AuthManagerCallback callback) {
    const auto answer = OnMainThread<Error>(std::move(callback));
    WithLibrary(answer, [&](SdkLibrary& library) { library.Refresh(answer); });
}

void AuthManager::signOut() {
    if (const auto& library = SdkLibrary::Get()) library->SignOut();
}

std::string AuthManager::getUserKey() const { return SignedIn().userKey; }
std::string AuthManager::getProviderKey() const { return SignedIn().providerKey; }
std::string AuthManager::getAccessToken() const { return SignedIn().accessToken; }
std::int64_t AuthManager::getAccessTokenExpireTime() const { return SignedIn().accessTokenExpireTime; }
AuthProvider AuthManager::getProviderId() const { return SignedIn().providerId; }

ServiceManager* ServiceManager::getInstance() {
    static ServiceManager manager;
    return &manager;
}

bool ServiceManager::Offers(ServiceType type) {
    const auto& library = SdkLibrary::Get();
    return library && library->Offers(type);
}

// A service was only handed out because there is a library.
void BillingService::initialize(engine::Callback<void(const Error&)> callback) {
    SdkLibrary::Get()->StartBilling(OnMainThread<Error>(std::move(callback)));
}

void BillingService::getProductInfo(const StringList& productIdList,
                                    engine::Callback<void(const BillingProductInfoVector&, const Error&)> callback) {
    SdkLibrary::Get()->AskProducts(productIdList, OnMainThread<BillingProductInfoVector, Error>(std::move(callback)));
}

void BillingService::doPurchase(const std::string& productId, const std::string& cpId, const std::string& serviceUrl,
                                engine::Callback<void(const Error&)> callback, const std::string& returnParam,
                                const std::string& shopOrderId, const std::string& comment) {
    SdkLibrary::Get()->Buy({productId, cpId, serviceUrl, returnParam, shopOrderId, comment},
                           OnMainThread<Error>(std::move(callback)));
}

void GraphService::getGameFriendUserKeys(engine::Callback<void(const GraphKeyResponse&, const Error&)> callback,
                                         std::int32_t offset, std::int32_t limit) {
    SdkLibrary::Get()->AskGameFriends(offset, limit, OnMainThread<GraphKeyResponse, Error>(std::move(callback)));
}

void GraphService::getNonGameFriends(engine::Callback<void(const GraphProfileResponse&, const Error&)> callback,
                                     std::int32_t offset, std::int32_t limit) {
    SdkLibrary::Get()->AskOtherFriends(offset, limit, OnMainThread<GraphProfileResponse, Error>(std::move(callback)));
}

void PushService::registerDeviceToken(engine::Callback<void(const Error&)> callback) {
    SdkLibrary::Get()->RegisterForPush(OnMainThread<Error>(std::move(callback)));
}

bool HarnNoticeService::isWhiteListUser() const { return SdkLibrary::Get()->IsWhiteListUser(); }

void HarnNoticeService::getNotice(const std::vector<HarnNoticeServiceType>& noticeTypeList,
                                  engine::Callback<void(const NotificationPayload&, const Error&)> callback) {
    SdkLibrary::Get()->AskNotices(noticeTypeList, OnMainThread<NotificationPayload, Error>(std::move(callback)));
}

void HarnNoticeService::showBoard(HarnNoticeServiceBoardCategory category, const std::string& documentId,
                                  const std::string& boardTitle) {
    SdkLibrary::Get()->ShowBoard(category, documentId, boardTitle);
}

}  // namespace Morvath

MorvathSDK* MorvathSDK::getInstance() {
    static MorvathSDK sdk;
    return &sdk;
}

bool MorvathSDK::isInitialized() const {
    const auto& library = Morvath::SdkLibrary::Get();
    return library && library->IsInitialized();
}

void MorvathSDK::initialize(const MorvathConfiguration& config,
                            engine::Callback<void(const Morvath::Error&)> callback) {
    const auto answer = Morvath::OnMainThread<Morvath::Error>(std::move(callback));
    Morvath::WithLibrary(answer, [&](Morvath::SdkLibrary& library) { library.Initialize(config, answer); });
}
