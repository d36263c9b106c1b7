#pragma once

#include "platform_sdk/SdkLibrary.h"

namespace Morvath {

enum class AuthError : int {
    AuthInvalidRequestParameterError = -512,
    AuthProviderNotSupportedError = -514,
    AuthServerInternalError = -515,
    AuthenticationProviderAccessTokenExpiredError = -528,
    AuthenticationProviderInvalidAccessTokenError = -529,
    AuthenticationAccessTokenExpiredError = -531,
    AuthenticationProviderChangeFailedError = -532,
    AuthenticationProviderTokenNotRefreshable = -533,
    AuthenticationResetLimitNotReachedError = -534,
    AuthorizationAccessTokenPurgedError = -544,
    AuthorizationInvalidAccessTokenError = -545,
    AuthorizationAccessTokenExpiredError = -546
};

/// Signs the player in, and knows who that is.
class AuthManager : public SdkOwned<native::AuthManager> {
public:
    enum class AuthManagerError : int {
        AuthManagerCredentialProviderNotInitializedError = -61952,
        AuthManagerIsAuthorizingError = -61953,
        AuthManagerTermsRejectedError = -61954,
        AuthManagerResetGuestUserLimitedError = -61955,
        AuthManagerResetGuestUserFailedError = -61956,
        AuthManagerMorvathSDKNotInitializedError = -61957,
        AuthManagerNotAuthorizedError = -61958
    };
    using AuthManagerCallbackDelegate = DoneDelegate;
    using GetCookieStringCallbackDelegate = ResultDelegate<std::string>;
    using AuthKoreanTermsCallbackDelegate = engine::Callback<void()>;
    using AuthManagerCredentialsChangedCallbackDelegate =
        engine::Callback<void(bool isSignedIn, const std::string& userKey, AuthProvider providerId,
                              const std::string& providerKey, const std::string& providerToken)>;
    /// A question comes with its reply, which may be given at once or later.
    using AuthResetGuestUserHandlerCallbackDelegate = std::function<void(bool shouldResetGuestUser)>;
    using AuthResetGuestUserHandlerDelegate = engine::Callback<void(const AuthResetGuestUserHandlerCallbackDelegate&)>;
    using AuthUserDataMigrationHandlerCallbackDelegate = std::function<void(AuthUserDataMigrationOption)>;
    using AuthUserDataMigrationHandlerDelegate =
        engine::Callback<void(const std::string& existingUserKey, const AuthUserDataMigrationHandlerCallbackDelegate&)>;

    using SdkOwned::SdkOwned;
    static std::optional<AuthManager> getInstance();

    AUTH_READERS(SDK_FORWARD_)
    std::vector<AuthProvider> availableProviders() const;

    void signIn(AuthProvider providerId, AuthManagerCallbackDelegate callback, Delivery delivery);
    void refresh(AuthManagerCallbackDelegate callback, Delivery delivery);
    void signOut() { Native().signOut(); }
    void getCookieStringForWeb(GetCookieStringCallbackDelegate callback, Delivery delivery);
    void showKoreanTerms(const std::string& webCookie, AuthKoreanTermsCallbackDelegate callback, Delivery delivery);
    void setupKoreanTerms(const std::string& webCookie, AuthKoreanTermsCallbackDelegate callback, Delivery delivery);

    /// All three are called on the main thread, and stay until another takes their place.
    void setCredentialsChangedCallback(AuthManagerCredentialsChangedCallbackDelegate handler);
    void setAuthResetGuestUserHandler(AuthResetGuestUserHandlerDelegate handler);
    void setAuthUserDataMigrationOptionHandler(AuthUserDataMigrationHandlerDelegate handler);
};

}  // namespace Morvath
