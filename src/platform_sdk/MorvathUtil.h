#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/Routine.h"
#include "framework/CustomBehaviour.h"
#include "platform_sdk/binding/AuthManager.h"
#include "platform_sdk/binding/GameInfo.h"
#include "platform_sdk/binding/GraphRecords.h"
#include "platform_sdk/binding/NoticeRecords.h"
#include "platform_sdk/binding/StoreRecords.h"

namespace Ostravins {
namespace Master {
struct PaymentItem;
}
namespace WebApi::Container {
struct UserInfo;
}
}  // namespace Ostravins
namespace Quon::BinarySheet {
template <class T>
class Accessor;
}

/// The game's one way to the publisher's SDK. Callers start something and then look at its flags from frame to frame.
/// They tell of what was asked last; an answer to an earlier question changes none of them.
class MorvathUtil : public Tavro::CustomBehaviour {
public:
    /// It may hold any other error code of the SDK as well.
    enum class AuthResultType : int {
        Success = 0,
        AccessTokenExpired = -528,
        AccessTokenInvalid = -529,
        AccessTokenPurged = -544
    };
    enum class AuthCallbackType : int { Initialize, Linkage, TitleLinkage };
    enum class MaintenanceType : int { None, ForceUpdate, Maintenance };
    using MigrationOption = Morvath::AuthUserDataMigrationOption;

    static MorvathUtil* Instance();

    /// One sign-in or refresh, for whoever asked for it.
    struct SignIn {
        /// Whether the player is asked what the SDK wants to know meanwhile, and in which words.
        AuthCallbackType Kind = AuthCallbackType::Initialize;
        bool IsAsked = false, IsAnswered = false, IsGivenUp = false;
        AuthResultType Result = AuthResultType::Success;
        /// What the player chose when he was asked which data to keep.
        std::optional<MigrationOption> Choice;
    };
    using SignInPtr = std::shared_ptr<const SignIn>;
    using SignInAction = engine::Callback<void(const SignIn&)>;

    // --- start-up and sign-in
    /// Runs until the SDK is ready; none when it is already.
    std::optional<engine::Routine> MorvathSDKInitialize();
    SignInPtr AuthSignIn(Morvath::AuthProvider authProvider);
    SignInPtr AuthReflesh();
    SignInPtr CheckLinkedVemoAccount();
    /// The player no longer waits for it, and is asked nothing on its behalf.
    void GiveUp(const SignInPtr& signIn);
    void ToLinkageAuthSignIn(SignInAction completeAction, SignInAction failedAction);
    void ResetUser();
    std::string getAccessToken() const;
    std::int64_t getAccessTokenExpire() const;
    void SignInError(std::int32_t errorCode);
    /// Puts the question that is still open to the player, if there is one.
    void displayAuthDialog();
    std::string AddAuthErrorString(const std::string& orgText) const {
        return AddAuthErrorString(orgText, static_cast<std::int32_t>(AuthResult()));
    }
    static std::string AddAuthErrorString(const std::string& orgText, std::int32_t errorCode);
    void ToTitleScene();
    /// After a refresh: the token is no longer good for one, but the player may sign in anew.
    static bool IsTokenUsedUp(AuthResultType result) {
        return result == AuthResultType::AccessTokenExpired || result == AuthResultType::AccessTokenInvalid;
    }
    bool IsTokenUsedUp() const { return IsTokenUsedUp(AuthResult()); }
    /// Whether the last sign-in or refresh was answered. A link tells its answer to nobody but whoever began it.
    bool AuthSignInProcess() const { return lastSignIn->IsAnswered; }
    AuthResultType AuthResult() const { return lastSignIn->Result; }
    bool IsSelectedStartMigrateOrCancel() const {
        return lastSignIn->IsAsked && lastSignIn->Kind == AuthCallbackType::TitleLinkage;
    }
    /// As it was last chosen; at first 1, to migrate the current data.
    PROPERTY(MigrationOption, UserDataMigrationOption, MigrationOption{1})

public:
    // --- purchases
    bool isUseBilling() const;
    void SetProductInfo(const std::string& productId);
    using PaymentItemAccessor = Quon::BinarySheet::Accessor<Ostravins::Master::PaymentItem>;
    void DoPurchase(const std::string& orderId, const Ostravins::WebApi::Container::UserInfo& userInfo,
                    const Ostravins::Master::PaymentItem& paymentItem, const PaymentItemAccessor& paymentItemAccessor);
    static std::string GetPurchaseReturnParam(
        const Ostravins::WebApi::Container::UserInfo& userInfo, const std::string& orderId,
        const Ostravins::Master::PaymentItem& paymentItem, const PaymentItemAccessor& paymentItemAccessor);
    /// Nobody waits for the purchase any more. Unless it `isDelivered`, it is taken up again when the store says later
    /// that it was paid.
    void DoPurchaseEnd(bool isDelivered = false);
    bool doPurchaseCallback = false, doPurchaseError = false;
    /// The store told nothing of the product last asked for.
    bool productInfoError = false;
    /// Of the product last asked for, once the store has told it.
    std::optional<Morvath::BillingProductInfo> billingProductInfo;

    // --- friends and push
    void SetGameFriends();
    void SetNonGameFriends();
    void RegisterDeviceToken();
    const std::vector<std::string>& GameFriendUserKeys() const { return gameFriendsUserKeys; }
    const Morvath::UserProfileList& GameFriends() const { return gameFriends; }
    const Morvath::UserProfileList& GameNonFriends() const { return gameNonFriends; }
    bool GameFriendsCallback = false, GameNonFriendsCallback = false;
    PROPERTY(bool, PushCallback, false)

public:
    // --- the operator's notices and boards
    void CheckAndShowDialogByVEMOEvent();
    void ShowBoard(Morvath::HarnNoticeServiceBoardCategory category, const std::string& documentId,
                   const std::string& title);
    void ShowNotice(const std::string& documentId, const std::string& title);
    void ShowHelp();
    void ShowTerm(const std::string& documentId, const std::string& title);
    void ToAoS();
    void ToEBIZRule();
    void ToToS();
    bool IsCheckByVEMOEventCallback = false, CheckByVEMOEvent = false;

private:
    engine::Routine DoSDKInitialize();
    void SetMorvathConfiguration();
    void setAuthCallback();
    void clearValiable();
    std::shared_ptr<SignIn> Begin(Morvath::AuthProvider provider, AuthCallbackType kind, SignInAction answered);
    /// Notes the answer, then tells it.
    Morvath::AuthManager::AuthManagerCallbackDelegate Await(std::shared_ptr<SignIn> signIn, SignInAction answered);
    void BillingServiceInitialize(const SignIn& signIn);
    void OnPurchase(const std::string& orderId, bool isSuccess);
    void DispLoadOrCancelSelectDialog();
    void DispLoadOrMigrateSelectDialog();
    /// The one for which the SDK asks: it takes them one by one.
    std::shared_ptr<SignIn> Asking() const { return unanswered.empty() ? lastSignIn : unanswered.front(); }
    /// Remembers the choice and replies with it.
    engine::Action Choose(MigrationOption option);
    void ReplyMigration(MigrationOption option) const;
    void OnNotices(const Morvath::NotificationPayload& payload, bool isWhiteListUser);

    MorvathConfiguration config{Morvath::GameInfo::ApplicationId};
    std::function<void(bool)> resetGuestUserHandlerCallback;
    std::function<void(MigrationOption)> userDataMigrationHandlerCallback;
    std::shared_ptr<SignIn> lastSignIn = std::make_shared<SignIn>();
    std::vector<std::shared_ptr<SignIn>> unanswered;  // links included
    std::string purchaseOrder;                        // the one that is waited for
    std::set<std::string> unsettledOrders;            // neither answered by the store nor delivered
    int productQuestion = 0, noticeQuestion = 0;      // their numbers
    Morvath::BillingProductInfoVector billingProductInfoVector;
    std::vector<std::string> gameFriendsUserKeys;
    Morvath::UserProfileList gameFriends, gameNonFriends;
};
