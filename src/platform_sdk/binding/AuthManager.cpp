#include "platform_sdk/binding/AuthManager.h"

namespace Morvath {

namespace {

/// The game's handlers. The main thread sets and calls them.
struct Handlers {
    AuthManager::AuthManagerCredentialsChangedCallbackDelegate _credentialsChangedCallback;
    AuthManager::AuthResetGuestUserHandlerDelegate s_guestResetHandler;
    AuthManager::AuthUserDataMigrationHandlerDelegate s_authUserDataMigrationHandler;
};
Handlers& GetHandlers() {
    static Handlers& handlers = *new Handlers;
    return handlers;
}

/// Replies go to whatever account manager there is by then.
template <class... A>
void Reply(void (native::AuthManager::*reply)(A...), A... answer) {
    const auto& library = SdkLibrary::Get();
    if (native::AuthManager* manager = library ? library->Accounts() : nullptr) (manager->*reply)(answer...);
}

void TellOnMainThread(std::function<void()> action) {
    ThreadDispatcherHelper::Dispatcher()->Dispatch(std::move(action));
}

}  // namespace

std::optional<AuthManager> AuthManager::getInstance() {
    const auto& library = SdkLibrary::Get();
    return ProxyOf<AuthManager>(library ? library->Accounts() : nullptr);
}

std::vector<AuthProvider> AuthManager::availableProviders() const {
    std::vector<AuthProvider> providers;
    for (const std::int32_t id : Native().availableProviders()) providers.push_back(static_cast<AuthProvider>(id));
    return providers;
}

void AuthManager::signIn(AuthProvider providerId, AuthManagerCallbackDelegate callback, Delivery delivery) {
    Native().signIn(providerId, AwaitAnswer<AuthManager>(std::move(callback), delivery));
}

void AuthManager::refresh(AuthManagerCallbackDelegate callback, Delivery delivery) {
    Native().refresh(AwaitAnswer<AuthManager>(std::move(callback), delivery));
}

void AuthManager::getCookieStringForWeb(GetCookieStringCallbackDelegate callback, Delivery delivery) {
    Native().getCookieStringForWeb(AwaitAnswer<AuthManager>(std::move(callback), delivery));
}

void AuthManager::showKoreanTerms(const std::string& webCookie, AuthKoreanTermsCallbackDelegate callback,
                                  Delivery delivery) {
    Native().showKoreanTerms(webCookie, AwaitAnswer<AuthManager>(std::move(callback), delivery));
    ThrowPending();
}

void AuthManager::setupKoreanTerms(const std::string& webCookie, AuthKoreanTermsCallbackDelegate callback,
                                   Delivery delivery) {
    Native().setupKoreanTerms(webCookie, AwaitAnswer<AuthManager>(std::move(callback), delivery));
    ThrowPending();
}

// What was asked reaches whoever handles it when the main thread comes to it, not when the question came.

void AuthManager::setCredentialsChangedCallback(AuthManagerCredentialsChangedCallbackDelegate handler) {
    GetHandlers()._credentialsChangedCallback = std::move(handler);
    Native().setCredentialsChangedCallback([](bool isSignedIn, const std::string& userKey, AuthProvider providerId,
                                              const std::string& providerKey, const std::string& providerToken) {
        TellOnMainThread([=] {
            GetHandlers()._credentialsChangedCallback(isSignedIn, userKey, providerId, providerKey, providerToken);
        });
    });
}

void AuthManager::setAuthResetGuestUserHandler(AuthResetGuestUserHandlerDelegate handler) {
    GetHandlers().s_guestResetHandler = std::move(handler);
    Native().setAuthResetGuestUserHandler([] {
        TellOnMainThread([] {
            GetHandlers().s_guestResetHandler([](bool shouldResetGuestUser) {
                Reply(&native::AuthManager::resetGuestUserHandlerCallback, shouldResetGuestUser);
            });
        });
    });
}

void AuthManager::setAuthUserDataMigrationOptionHandler(AuthUserDataMigrationHandlerDelegate handler) {
    GetHandlers().s_authUserDataMigrationHandler = std::move(handler);
    Native().setAuthUserDataMigrationOptionHandler([](const std::string& existingUserKey) {
        TellOnMainThread([existingUserKey] {
            GetHandlers().s_authUserDataMigrationHandler(existingUserKey, [](AuthUserDataMigrationOption option) {
                Reply(&native::AuthManager::authUserDataMigrationHandlerCallback, option);
            });
        });
    });
}

}  // namespace Morvath
