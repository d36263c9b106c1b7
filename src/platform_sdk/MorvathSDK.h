#pragma once

#include "engine/Callback.h"
#include "platform_sdk/SdkRecords.h"

class MorvathConfiguration;

/// The entry to the publisher's SDK.
class MorvathSDK {
public:
    static MorvathSDK* getInstance();
    bool isInitialized() const;
    void initialize(const MorvathConfiguration& config, engine::Callback<void(const Morvath::Error&)> callback);
};

namespace Morvath {

/// The signed-in account. Every callback runs on the main thread.
class AuthManager {
public:
    using AuthManagerCallback = engine::Callback<void(const Error&)>;
    using ResetReply = std::function<void(bool shouldResetGuestUser)>;
    using MigrationReply = std::function<void(AuthUserDataMigrationOption)>;
    /// Questions that the SDK asks during a sign-in; the handler replies at once or later.
    using ResetHandler = engine::Callback<void(const ResetReply&)>;
    using MigrationHandler = engine::Callback<void(const std::string& existingUserKey, const MigrationReply&)>;

    static AuthManager* getInstance();
    void signIn(AuthProvider providerId, AuthManagerCallback callback);
    void refresh(AuthManagerCallback callback);
    void signOut();

    std::string getUserKey() const;
    std::string getProviderKey() const;
    std::string getAccessToken() const;
    std::int64_t getAccessTokenExpireTime() const;
    AuthProvider getProviderId() const;

    void setAuthResetGuestUserHandler(ResetHandler handler) { s_guestResetHandler = std::move(handler); }
    void setAuthUserDataMigrationOptionHandler(MigrationHandler handler) {
        s_authUserDataMigrationHandler = std::move(handler);
    }

private:
    ResetHandler s_guestResetHandler;
    MigrationHandler s_authUserDataMigrationHandler;
};

/// What the SDK offers beside the sign-in. A service that it lacks is none.
class BillingService {
public:
    static constexpr ServiceType serviceType() { return ServiceType::ServiceBilling; }
    void initialize(engine::Callback<void(const Error&)> callback);
    void getProductInfo(const StringList& productIdList,
                        engine::Callback<void(const BillingProductInfoVector&, const Error&)> callback);
    void doPurchase(const std::string& productId, const std::string& cpId, const std::string& serviceUrl,
                    engine::Callback<void(const Error&)> callback, const std::string& returnParam,
                    const std::string& shopOrderId, const std::string& comment);
};

class GraphService {
public:
    static constexpr ServiceType serviceType() { return ServiceType::ServiceGraph; }
    void getGameFriendUserKeys(engine::Callback<void(const GraphKeyResponse&, const Error&)> callback,
                               std::int32_t offset, std::int32_t limit);
    void getNonGameFriends(engine::Callback<void(const GraphProfileResponse&, const Error&)> callback,
                           std::int32_t offset, std::int32_t limit);
};

class PushService {
public:
    static constexpr ServiceType serviceType() { return ServiceType::ServicePush; }
    void registerDeviceToken(engine::Callback<void(const Error&)> callback);
};

/// Notices that the operator publishes outside the game server, and the boards on the web.
class HarnNoticeService {
public:
    static constexpr ServiceType serviceType() { return ServiceType::ServiceQuib; }
    bool isWhiteListUser() const;
    void getNotice(const std::vector<HarnNoticeServiceType>& noticeTypeList,
                   engine::Callback<void(const NotificationPayload&, const Error&)> callback);
    void showBoard(HarnNoticeServiceBoardCategory category, const std::string& documentId,
                   const std::string& boardTitle);
};

class ServiceManager {
public:
    static ServiceManager* getInstance();
    template <class T>
    T* getService() const {
        static T service;
        return Offers(T::serviceType()) ? &service : nullptr;
    }

private:
    static bool Offers(ServiceType type);
};

}  // namespace Morvath
