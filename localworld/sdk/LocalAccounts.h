#pragma once

#include <set>

#include "engine/KeptFile.h"
#include "localworld/sdk/SdkThread.h"

namespace localworld {

/// The publisher's accounts of one device, in a file that only the owner reads.
class LocalAccounts : public Morvath::native::AuthManager {
    using Provider = Morvath::AuthProvider;
    using Option = Morvath::AuthUserDataMigrationOption;
    using Done = Morvath::native::Done;
    using Error = Morvath::native::Error;

public:
    /// `key`: shared with the game server, which knows the accounts' tokens by it.
    LocalAccounts(SdkThread& thread, std::string file, std::string key);

    // --- what a test or a player's setting makes of the day
    /// That account has played on another device: whoever signs in with it here is asked what becomes of the data.
    void SetPlayedElsewhere(Provider provider, std::string userKey);
    /// The publisher has given up this device's guest, who is asked whether to start anew.
    void ForgetGuest();
    void SetGuestResetLimit(std::int32_t hours);
    /// Whoever is new on this device has no tutorial, and that name, if there is any. The game server reads both from
    /// his account's key.
    void BeginInTown(const std::string& name);
    static bool BeginsInTown(std::string_view userKey) { return userKey.starts_with(townKey); }
    static std::string NameInTown(std::string_view userKey);

    /// Whether a token was given to that account and still holds.
    static bool IsToken(const std::string& key, const std::string& userKey, const std::string& token);

    bool isAuthorized() const override { return !Now().accessToken.empty(); }
    bool isAuthorizing() const override { return running > 0; }
    std::string getUserKey() const override { return Now().userKey; }
    std::string getProviderKey() const override { return Now().userKey; }
    std::string getProviderToken() const override { return Now().providerToken; }
    std::string getAccessToken() const override { return Now().accessToken; }
    Provider getProviderId() const override { return Now().providerId; }
    std::int64_t getAccessTokenExpireTime() const override { return Now().expires; }
    std::int64_t getAccessTokenCreatedTime() const override { return Now().created; }
    bool didApplyKoreanTerms() const override;
    std::vector<std::int32_t> availableProviders() const override;

    void signIn(Provider providerId, Done answer) override;
    void refresh(Done answer) override;
    void signOut() override;
    void getCookieStringForWeb(Morvath::native::Result<std::string> answer) override;
    void showKoreanTerms(const std::string& webCookie, Morvath::native::Answer<> answer) override;
    void setupKoreanTerms(const std::string& webCookie, Morvath::native::Answer<> answer) override;

    void setCredentialsChangedCallback(Tell value) override;
    void setAuthResetGuestUserHandler(AskReset value) override;
    void setAuthUserDataMigrationOptionHandler(AskMigration value) override;
    void resetGuestUserHandlerCallback(bool shouldResetGuestUser) override;
    void authUserDataMigrationHandlerCallback(Option option) override;

private:
    static constexpr std::string_view townKey = "town.";
    struct Account {
        Provider providerId = Provider::AuthProviderNone;
        std::string userKey, accessToken, providerToken;
        std::int64_t created = 0, expires = 0;
    };
    /// A sign-in that waits for the player's word.
    struct Question {
        Provider provider{};
        Done answer{};
    };
    Account Now() const;
    void GiveTokens();
    void Enter(Provider provider);
    /// Puts the question, unless nobody is there to hear it.
    bool Ask(Provider provider, Done answer);
    std::optional<Question> TakeQuestion();
    void End(Done answer, const Error* failure);
    void Refuse(Done answer, int code, const char* message);
    void TellChange();
    bool CheckCookie(const std::string& webCookie) const;
    void Load(std::span<const std::uint8_t> text);
    void Save() const;

    SdkThread& thread;
    const engine::KeptFile file;
    const std::string key;
    mutable std::mutex mutex;
    std::atomic<int> running{0};
    std::map<Provider, std::string> userKeys;  // of the accounts that this device knows
    std::string newKey;                        // how the next one begins
    std::set<Provider> playedElsewhere;
    bool isGuestForgotten = false, hasKoreanTerms = false;
    std::int64_t guestReset = 0;
    std::int32_t resetLimitHours = 0;
    Account account;
    std::optional<Question> question;
    Tell tell = nullptr;
    AskReset askReset = nullptr;
    AskMigration askMigration = nullptr;
};

}  // namespace localworld
