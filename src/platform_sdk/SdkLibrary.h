#pragma once

#include "platform_sdk/SdkRecords.h"

class MorvathConfiguration;

namespace Morvath {

/// The publisher's library as the game sees it. Every call returns at once; an answer comes later, once, on a thread of
/// the library's own.
class SdkLibrary {
public:
    using Answer = std::function<void(const Error&)>;
    template <class T>
    using AnswerWith = std::function<void(const T&, const Error&)>;

    /// What it asks the player during a sign-in. The reply may come from any thread.
    struct Questions {
        std::function<void(std::function<void(bool shouldReset)>)> resetGuestUser;
        std::function<void(const std::string& existingUserKey, std::function<void(AuthUserDataMigrationOption)>)>
            migrateUserData;
    };
    struct Account {
        AuthProvider providerId = AuthProvider::AuthProviderNone;
        std::string userKey, providerKey, accessToken;
        std::int64_t accessTokenExpireTime = 0;
    };

    virtual ~SdkLibrary() = default;
    virtual bool IsInitialized() const = 0;
    virtual void Initialize(const MorvathConfiguration& configuration, Answer answer) = 0;
    virtual bool Offers(ServiceType service) const = 0;

    virtual Account SignedIn() const = 0;
    virtual void SignIn(AuthProvider provider, Questions questions, Answer answer) = 0;
    virtual void Refresh(Answer answer) = 0;
    virtual void SignOut() = 0;

    virtual void StartBilling(Answer answer) = 0;
    virtual void AskProducts(const StringList& productIds, AnswerWith<BillingProductInfoVector> answer) = 0;
    struct Purchase {
        std::string productId, cpId, serviceUrl, returnParam, shopOrderId, comment;
    };
    virtual void Buy(const Purchase& purchase, Answer answer) = 0;

    virtual void AskGameFriends(std::int32_t offset, std::int32_t limit, AnswerWith<GraphKeyResponse> answer) = 0;
    virtual void AskOtherFriends(std::int32_t offset, std::int32_t limit, AnswerWith<GraphProfileResponse> answer) = 0;
    virtual void RegisterForPush(Answer answer) = 0;

    virtual bool IsWhiteListUser() const = 0;
    virtual void AskNotices(const std::vector<HarnNoticeServiceType>& types,
                            AnswerWith<NotificationPayload> answer) = 0;
    virtual void ShowBoard(HarnNoticeServiceBoardCategory category, const std::string& documentId,
                           const std::string& title) = 0;

    /// The one that this program runs with; without any, the SDK never gets ready.
    static const std::shared_ptr<SdkLibrary>& Get() { return library; }
    static void Set(std::shared_ptr<SdkLibrary> value) { library = std::move(value); }

private:
    static inline std::shared_ptr<SdkLibrary> library;
};

}  // namespace Morvath
