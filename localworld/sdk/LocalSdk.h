#pragma once

#include <condition_variable>
#include <deque>
#include <map>
#include <mutex>
#include <set>
#include <string>
#include <thread>

#include "platform_sdk/SdkLibrary.h"

namespace localworld {

/// The publisher's side: accounts, a store, friends and notices of one device. It answers on a thread of its own, as
/// the real one does, and keeps its accounts in a file that only the owner reads.
class LocalSdk : public Morvath::SdkLibrary {
public:
    /// `key`: shared with the game server, which knows the accounts' tokens by it.
    LocalSdk(std::string file, std::string key);
    ~LocalSdk() override;

    // --- what a test or a player's setting makes of the day
    void FailOnce(const std::string& what, std::int32_t code);  // "initialize", "signIn", "refresh", "buy", ...
    void SetNotices(Morvath::NotificationPayload value);
    /// That account has played on another device: whoever signs in with it here is asked what becomes of the data.
    void SetPlayedElsewhere(Morvath::AuthProvider provider, std::string userKey);
    void SetFriends(Morvath::StringList players, Morvath::UserProfileList others);
    /// What was asked of it, by name.
    std::vector<std::string> TakeCalls();

    bool IsInitialized() const override;
    void Initialize(const MorvathConfiguration& configuration, Answer answer) override;
    bool Offers(Morvath::ServiceType service) const override;
    Account SignedIn() const override;
    void SignIn(Morvath::AuthProvider provider, Questions questions, Answer answer) override;
    void Refresh(Answer answer) override;
    void SignOut() override;
    void StartBilling(Answer answer) override;
    void AskProducts(const Morvath::StringList& productIds,
                     AnswerWith<Morvath::BillingProductInfoVector> answer) override;
    void Buy(const Purchase& purchase, Answer answer) override;
    void AskGameFriends(std::int32_t offset, std::int32_t limit, AnswerWith<Morvath::GraphKeyResponse> answer) override;
    void AskOtherFriends(std::int32_t offset, std::int32_t limit,
                         AnswerWith<Morvath::GraphProfileResponse> answer) override;
    void RegisterForPush(Answer answer) override;
    bool IsWhiteListUser() const override { return false; }
    void AskNotices(const std::vector<Morvath::HarnNoticeServiceType>& types,
                    AnswerWith<Morvath::NotificationPayload> answer) override;
    void ShowBoard(Morvath::HarnNoticeServiceBoardCategory category, const std::string& documentId,
                   const std::string& title) override;

    /// Whether a token was given to that account and still holds.
    static bool IsToken(const std::string& key, const std::string& userKey, const std::string& token);
    /// What the store sends with a receipt, so that the game server knows whose it is.
    static std::string ProofOf(const std::string& key, const std::string& receipt);

private:
    void Enter(Morvath::AuthProvider provider);
    void Load();
    void Save();
    /// Notes the call, and runs `work` on the thread with its failure or none.
    void Later(const std::string& what, std::function<void(const Morvath::Error&)> work);
    Morvath::Error TakeFailure(const std::string& what);
    void Run();

    const std::string file, key;
    mutable std::mutex mutex;
    std::condition_variable change;
    std::deque<std::function<void()>> work;
    std::map<std::string, std::int32_t> failures;
    std::vector<std::string> calls;
    std::map<Morvath::AuthProvider, std::string> userKeys;  // of the accounts that this device knows
    std::set<Morvath::AuthProvider> playedElsewhere;
    Account account;
    Morvath::NotificationPayload notices;
    Morvath::StringList players;
    Morvath::UserProfileList others;
    bool isInitialized = false, isStopping = false;
    std::thread thread;
};

}  // namespace localworld
