#include "localworld/sdk/LocalAccounts.h"

#include <filesystem>
#include <nlohmann/json.hpp>

#include "engine/Crypto.h"
#include "engine/ServerClock.h"
#include "engine/Storage.h"
#include "engine/Strings.h"
#include "platform_sdk/binding/AuthManager.h"

namespace localworld {

using Morvath::AuthError;
using Morvath::AuthProvider;
using AuthManagerError = Morvath::AuthManager::AuthManagerError;

namespace {

constexpr std::int64_t tokenLife = 30 * 24 * 3600, cookieLife = 600;

/// Its end, and the proof that we gave it.
std::string MakeToken(const std::string& key, const std::string& userKey, std::int64_t end) {
    const std::string text = std::to_string(end);
    return text + "." + engine::ToHex(engine::Sha256(engine::AsBytes(key + "." + userKey + "." + text)));
}

/// A cookie is a token for the web alone.
std::string WebUser(const std::string& userKey) { return "web." + userKey; }

}  // namespace

LocalAccounts::LocalAccounts(SdkThread& thread, std::string path, std::string key)
    : thread(thread), file(path), key(std::move(key)) {
    // Players whose link is lost in both copies keep their game by its own code.
    file.Read([this](std::span<const std::uint8_t> text) {
        try {
            Load(text);
            return true;
        } catch (const nlohmann::json::exception&) {
            account = {};
            userKeys.clear();
            return false;
        }
    });
}

void LocalAccounts::Load(std::span<const std::uint8_t> text) {
    const auto saved = nlohmann::json::parse(engine::AsText(text));
    for (const auto& entry : saved.at("accounts"))
        userKeys[AuthProvider(entry.at("provider"))] = entry.at("userKey").get<std::string>();
    hasKoreanTerms = saved.value("koreanTerms", false);
    guestReset = saved.value("guestReset", std::int64_t{0});
    const auto signedIn = userKeys.find(AuthProvider(saved.at("signedIn")));
    if (signedIn == userKeys.end()) return;
    account.accessToken = saved.at("accessToken");
    account.expires = saved.at("expires");
    account.created = account.expires - tokenLife;
    if (account.accessToken.empty()) return;
    std::tie(account.providerId, account.userKey) = *signedIn;
    account.providerToken = MakeToken(key, "provider." + account.userKey, account.expires);
}

void LocalAccounts::Save() const {
    nlohmann::ordered_json saved = {
        {"signedIn", static_cast<int>(account.providerId)},
        {"accessToken", account.accessToken},
        {"expires", account.expires},
        {"koreanTerms", hasKoreanTerms},
        {"guestReset", guestReset},
        {"accounts", nlohmann::json::array()}};
    for (const auto& [provider, userKey] : userKeys)
        saved["accounts"].push_back({{"provider", static_cast<int>(provider)}, {"userKey", userKey}});
    file.Write(saved.dump(1));
}

bool LocalAccounts::IsToken(const std::string& key, const std::string& userKey, const std::string& token) {
    std::int64_t end = 0;
    return engine::ParseNumber(token.substr(0, token.find('.')), end) && end > engine::ServerSeconds() &&
           token == MakeToken(key, userKey, end);
}

void LocalAccounts::BeginInTown(const std::string& name) {
    newKey = std::string(townKey) + engine::Utf16Part(name, 0) + '.';  // which may have been no text
}

std::string LocalAccounts::NameInTown(std::string_view userKey) {
    if (!BeginsInTown(userKey)) return "";
    const std::string_view rest = userKey.substr(townKey.size());
    const std::size_t end = rest.rfind('.');
    return end == rest.npos ? "" : std::string(rest.substr(0, end));
}

LocalAccounts::Account LocalAccounts::Now() const {
    const std::lock_guard lock(mutex);
    return account;
}

void LocalAccounts::SetPlayedElsewhere(Provider provider, std::string userKey) {
    const std::lock_guard lock(mutex);
    userKeys[provider] = std::move(userKey);
    playedElsewhere.insert(provider);
}
void LocalAccounts::ForgetGuest() {
    const std::lock_guard lock(mutex);
    isGuestForgotten = true;
}
void LocalAccounts::SetGuestResetLimit(std::int32_t hours) {
    const std::lock_guard lock(mutex);
    resetLimitHours = hours;
}

std::vector<std::int32_t> LocalAccounts::availableProviders() const {
    return {static_cast<int>(AuthProvider::AuthProviderGuest), static_cast<int>(AuthProvider::AuthProviderVemo)};
}

// --- signing in

void LocalAccounts::End(Done answer, const Error* failure) {
    --running;
    answer(!failure, failure);
}

void LocalAccounts::Refuse(Done answer, int code, const char* message) {
    const Error error{code, message};
    End(answer, &error);
}

void LocalAccounts::signIn(Provider provider, Done answer) {
    ++running;
    thread.Later("signIn", [this, provider, answer](const Error* failure) {
        if (failure) return End(answer, failure);
        // A question that was left open is answered by going on without it.
        if (const auto open = TakeQuestion())
            Refuse(
                open->answer, int(AuthError::AuthenticationProviderChangeFailedError), "replaced by another sign-in");
        const auto known = availableProviders();
        if (std::ranges::find(known, static_cast<int>(provider)) == known.end())
            return Refuse(answer, int(AuthError::AuthProviderNotSupportedError), "no such provider here");
        if (Ask(provider, answer)) return;
        Enter(provider);
        End(answer, nullptr);
    });
}

bool LocalAccounts::Ask(Provider provider, Done answer) {
    std::unique_lock lock(mutex);
    const bool isReset = provider == AuthProvider::AuthProviderGuest && isGuestForgotten,
               isMigration = playedElsewhere.contains(provider);
    if (!isReset && !isMigration) return false;
    const bool isTooSoon = isReset && engine::ServerSeconds() < guestReset + std::int64_t{resetLimitHours} * 3600;
    question = {provider, answer};
    const std::string userKey = userKeys[provider];
    const auto reset = askReset;
    const auto migrate = askMigration;
    lock.unlock();
    if (isTooSoon) {
        TakeQuestion();
        Refuse(answer, int(AuthManagerError::AuthManagerResetGuestUserLimitedError), "a guest began anew only lately");
    } else if (isReset) {
        reset ? reset() : resetGuestUserHandlerCallback(false);
    } else {
        migrate ? migrate(userKey) : authUserDataMigrationHandlerCallback(Option::AuthMigrationUserCancel);
    }
    return true;
}

std::optional<LocalAccounts::Question> LocalAccounts::TakeQuestion() {
    const std::lock_guard lock(mutex);
    return std::exchange(question, std::nullopt);
}

void LocalAccounts::resetGuestUserHandlerCallback(bool shouldResetGuestUser) {
    thread.Run([this, shouldResetGuestUser] {
        const auto open = TakeQuestion();
        if (!open) return;
        if (!shouldResetGuestUser)
            return Refuse(
                open->answer, int(AuthManagerError::AuthManagerResetGuestUserFailedError), "the guest stays as it was");
        {
            const std::lock_guard lock(mutex);
            isGuestForgotten = false;
            guestReset = engine::ServerSeconds();
            userKeys.erase(open->provider);
        }
        Enter(open->provider);
        End(open->answer, nullptr);
    });
}

void LocalAccounts::authUserDataMigrationHandlerCallback(Option option) {
    thread.Run([this, option] {
        const auto open = TakeQuestion();
        if (!open) return;
        if (option == Option::AuthMigrationUserCancel)
            return Refuse(open->answer, int(AuthError::AuthenticationProviderChangeFailedError),
                          "the player wants no other account");
        Enter(open->provider);
        End(open->answer, nullptr);
    });
}

void LocalAccounts::GiveTokens() {
    account.created = engine::ServerSeconds();
    account.expires = account.created + tokenLife;
    account.accessToken = MakeToken(key, account.userKey, account.expires);
    account.providerToken = MakeToken(key, "provider." + account.userKey, account.expires);
    Save();
}

void LocalAccounts::Enter(Provider provider) {
    {
        const std::lock_guard lock(mutex);
        playedElsewhere.erase(provider);
        std::string& userKey = userKeys[provider];
        if (userKey.empty()) userKey = newKey + engine::ToHex(engine::RandomBytes(12));
        account.providerId = provider;
        account.userKey = userKey;
        GiveTokens();
    }
    TellChange();
}

void LocalAccounts::TellChange() {
    std::unique_lock lock(mutex);
    const auto listener = tell;
    const Account now = account;
    lock.unlock();
    if (listener) listener(!now.accessToken.empty(), now.userKey, now.providerId, now.userKey, now.providerToken);
}

void LocalAccounts::refresh(Done answer) {
    ++running;
    thread.Later("refresh", [this, answer](const Error* failure) {
        if (failure) return End(answer, failure);
        if (!isAuthorized())
            return Refuse(answer, int(AuthManagerError::AuthManagerNotAuthorizedError), "nobody is signed in");
        {
            const std::lock_guard lock(mutex);
            GiveTokens();
        }
        End(answer, nullptr);
    });
}

void LocalAccounts::signOut() {
    {
        const std::lock_guard lock(mutex);
        account = {};
        Save();
    }
    thread.Run([this] { TellChange(); });
}

// --- the publisher's pages

void LocalAccounts::getCookieStringForWeb(Morvath::native::Result<std::string> answer) {
    thread.Later("getCookieStringForWeb", [this, answer](const Error* failure) {
        const Error nobody{int(AuthManagerError::AuthManagerNotAuthorizedError), "nobody is signed in"};
        const Account now = Now();
        if (!failure && now.accessToken.empty()) failure = &nobody;
        if (failure) return answer(false, nullptr, failure);
        const std::string cookie = MakeToken(key, WebUser(now.userKey), engine::ServerSeconds() + cookieLife);
        answer(true, &cookie, nullptr);
    });
}

bool LocalAccounts::CheckCookie(const std::string& webCookie) const {
    if (IsToken(key, WebUser(Now().userKey), webCookie)) return true;
    Morvath::RaiseNative(
        Morvath::Module::Morvath, Morvath::SdkErrorKind::Argument, "the cookie is not the account's", "webCookie");
    return false;
}

void LocalAccounts::showKoreanTerms(const std::string& webCookie, Morvath::native::Answer<> answer) {
    if (CheckCookie(webCookie)) thread.Later("showKoreanTerms", [answer](const Error*) { answer(); });
}

void LocalAccounts::setupKoreanTerms(const std::string& webCookie, Morvath::native::Answer<> answer) {
    if (!CheckCookie(webCookie)) return;
    thread.Later("setupKoreanTerms", [this, answer](const Error* failure) {
        if (!failure) {
            const std::lock_guard lock(mutex);
            hasKoreanTerms = true;
            Save();
        }
        answer();
    });
}

bool LocalAccounts::didApplyKoreanTerms() const {
    const std::lock_guard lock(mutex);
    return hasKoreanTerms;
}

void LocalAccounts::setCredentialsChangedCallback(Tell value) {
    const std::lock_guard lock(mutex);
    tell = value;
}
void LocalAccounts::setAuthResetGuestUserHandler(AskReset value) {
    const std::lock_guard lock(mutex);
    askReset = value;
}
void LocalAccounts::setAuthUserDataMigrationOptionHandler(AskMigration value) {
    const std::lock_guard lock(mutex);
    askMigration = value;
}

}  // namespace localworld
