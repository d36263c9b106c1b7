#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/Routine.h"
#include "framework/CustomBehaviour.h"
#include "platform_sdk/binding/GameInfo.h"
#include "platform_sdk/binding/GraphRecords.h"
#include "platform_sdk/binding/NoticeRecords.h"
#include "platform_sdk/binding/StoreRecords.h"

namespace Morvath {
class Error;
enum class AuthUserDataMigrationOption : int;
}  // namespace Morvath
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

    // --- start-up and sign-in
    /// Runs until the SDK is ready; none when it is already.
    std::optional<engine::Routine> MorvathSDKInitialize();
    void AuthSignIn(Morvath::AuthProvider authProvider);
    void AuthReflesh();
    void CheckLinkedVemoAccount();
    void ToLinkageAuthSignIn(engine::Action completeAction, engine::Action failedAction);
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
    bool IsTokenUsedUp() const {
        return AuthResult() == AuthResultType::AccessTokenExpired || AuthResult() == AuthResultType::AccessTokenInvalid;
    }
    /// Set once a sign-in or refresh was answered; callers clear it before they start one.
    bool AuthSignInProcess = false;
    PROPERTY(AuthResultType, AuthResult, AuthResultType::Success)
    /// As it was last chosen; at first 1, to migrate the current data.
    PROPERTY(MigrationOption, UserDataMigrationOption, MigrationOption{1})
    PROPERTY(bool, IsSelectedStartMigrateOrCancel, false)

public:
    // --- purchases
    bool isUseBilling() const;
    void SetProductInfo(const std::string& productId);
    using PaymentItemAccessor = Quon::BinarySheet::Accessor<Ostravins::Master::PaymentItem>;
    void DoPurchase(const std::string& orderId, const Ostravins::WebApi::Container::UserInfo& userInfo,
                    const Ostravins::Master::PaymentItem& paymentItem, const PaymentItemAccessor& paymentItemAccessor);
    static std::string GetPurchaseReturnParam(const Ostravins::WebApi::Container::UserInfo& userInfo,
                                              const std::string& orderId,
                                              const Ostravins::Master::PaymentItem& paymentItem,
                                              const PaymentItemAccessor& paymentItemAccessor);
    void DoPurchaseEnd() { doPurchaseCallback = doPurchaseError = false; }
    bool doPurchaseCallback = false, doPurchaseError = false;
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
    void setAuthCallback(AuthCallbackType authCallbackType);
    void clearValiable();
    void OnSignIn(bool isSuccess, const std::optional<Morvath::Error>& error);
    void BillingServiceInitialize();
    void DispLoadOrCancelSelectDialog();
    void DispLoadOrMigrateSelectDialog();
    /// Remembers the choice and replies with it.
    engine::Action Choose(MigrationOption option);
    void ReplyMigration(MigrationOption option) const;
    void OnNotices(const Morvath::NotificationPayload& payload, bool isWhiteListUser);

    MorvathConfiguration config{Morvath::GameInfo::ApplicationId};
    std::function<void(bool)> resetGuestUserHandlerCallback;
    std::function<void(MigrationOption)> userDataMigrationHandlerCallback;
    Morvath::BillingProductInfoVector billingProductInfoVector;
    std::vector<std::string> gameFriendsUserKeys;
    Morvath::UserProfileList gameFriends, gameNonFriends;
};
