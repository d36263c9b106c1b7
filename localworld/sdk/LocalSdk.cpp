#include "localworld/sdk/LocalSdk.h"

#include <httplib.h>

#include <ctime>
#include <nlohmann/json.hpp>

#include "engine/Crypto.h"
#include "engine/Storage.h"
#include "engine/Strings.h"

namespace localworld {

using namespace Morvath;

namespace {

constexpr std::int64_t tokenLife = 30 * 24 * 3600;
constexpr std::int32_t cancelled = -1, notTold = -2;

/// Its end, and the proof that we gave it.
std::string MakeToken(const std::string& key, const std::string& userKey, std::int64_t end) {
    const std::string text = std::to_string(end);
    return text + "." + engine::ToHex(engine::Sha256(engine::AsBytes(key + "." + userKey + "." + text)));
}

/// The part of a list that one page shows.
template <class T, class Page>
std::vector<T> PageOf(const std::vector<T>& all, std::int32_t offset, std::int32_t limit, Page& page) {
    const auto total = static_cast<std::int32_t>(all.size());
    const std::int32_t first = std::clamp(offset, 0, total), last = std::clamp(limit, 0, total - first) + first;
    page.offset = first, page.limit = limit, page.count = last - first, page.total = total;
    return {all.begin() + first, all.begin() + last};
}

}  // namespace

LocalSdk::LocalSdk(std::string path, std::string key) : file(std::move(path)), key(std::move(key)) {
    Load();
    thread = std::thread([this] { Run(); });
}

LocalSdk::~LocalSdk() {
    {
        const std::lock_guard lock(mutex);
        isStopping = true;
    }
    change.notify_all();
    thread.join();
}

void LocalSdk::Load() {
    const auto bytes = engine::ReadFile(file);
    const auto saved = nlohmann::json::parse(bytes ? engine::AsText(*bytes) : "", nullptr, false);
    if (!saved.is_object()) return;
    for (const auto& entry : saved.value("accounts", nlohmann::json::array()))
        userKeys[AuthProvider(entry.value("provider", 0))] = entry.value("userKey", "");
    account = {AuthProvider(saved.value("signedIn", 0)), "", "", saved.value("accessToken", ""),
               saved.value("expires", std::int64_t{0})};
    if (!account.accessToken.empty()) account.userKey = account.providerKey = userKeys[account.providerId];
}

void LocalSdk::Save() {
    nlohmann::ordered_json saved = {{"signedIn", static_cast<int>(account.providerId)},
                                    {"accessToken", account.accessToken},
                                    {"expires", account.accessTokenExpireTime},
                                    {"accounts", nlohmann::json::array()}};
    for (const auto& [provider, userKey] : userKeys)
        saved["accounts"].push_back({{"provider", static_cast<int>(provider)}, {"userKey", userKey}});
    engine::WriteFileWhole(file, saved.dump(1), true);
}

void LocalSdk::Run() {
    std::unique_lock lock(mutex);
    while (true) {
        change.wait(lock, [&] { return isStopping || !work.empty(); });
        if (isStopping) return;
        auto next = std::move(work.front());
        work.pop_front();
        lock.unlock();
        next();
        next = nullptr;  // what it holds may ask for something
        lock.lock();
    }
}

Error LocalSdk::TakeFailure(const std::string& what) {
    const std::lock_guard lock(mutex);
    const auto failure = failures.find(what);
    if (failure == failures.end()) return {};
    const Error error(failure->second, "asked to fail: " + what);
    failures.erase(failure);
    return error;
}

void LocalSdk::Later(const std::string& what, std::function<void(const Error&)> then) {
    {
        const std::lock_guard lock(mutex);
        calls.push_back(what);
        work.push_back([this, what, then = std::move(then)] { then(TakeFailure(what)); });
    }
    change.notify_all();
}

void LocalSdk::FailOnce(const std::string& what, std::int32_t code) {
    const std::lock_guard lock(mutex);
    failures[what] = code;
}

void LocalSdk::SetNotices(NotificationPayload value) {
    const std::lock_guard lock(mutex);
    notices = std::move(value);
}

void LocalSdk::SetFriends(StringList playing, UserProfileList notPlaying) {
    const std::lock_guard lock(mutex);
    players = std::move(playing);
    others = std::move(notPlaying);
}

std::vector<std::string> LocalSdk::TakeCalls() {
    const std::lock_guard lock(mutex);
    return std::exchange(calls, {});
}

bool LocalSdk::IsToken(const std::string& key, const std::string& userKey, const std::string& token) {
    std::int64_t end = 0;
    return engine::ParseNumber(token.substr(0, token.find('.')), end) && end > std::time(nullptr) &&
           token == MakeToken(key, userKey, end);
}

bool LocalSdk::IsInitialized() const {
    const std::lock_guard lock(mutex);
    return isInitialized;
}

void LocalSdk::Initialize(const MorvathConfiguration&, Answer answer) {
    Later("initialize", [this, answer](const Error& error) {
        {
            const std::lock_guard lock(mutex);
            isInitialized |= !error.hasError();
        }
        answer(error);
    });
}

bool LocalSdk::Offers(ServiceType service) const {
    return service == ServiceType::ServiceQuib || service == ServiceType::ServiceBilling ||
           service == ServiceType::ServiceGraph || service == ServiceType::ServicePush;
}

SdkLibrary::Account LocalSdk::SignedIn() const {
    const std::lock_guard lock(mutex);
    return account;
}

void LocalSdk::SetPlayedElsewhere(AuthProvider provider, std::string userKey) {
    const std::lock_guard lock(mutex);
    userKeys[provider] = std::move(userKey);
    playedElsewhere.insert(provider);
}

void LocalSdk::SignIn(AuthProvider provider, Questions questions, Answer answer) {
    Later("signIn", [this, provider, questions, answer](const Error& error) {
        if (error.hasError()) return answer(error);
        std::unique_lock lock(mutex);
        const std::string userKey = userKeys[provider];
        const bool isAsked = playedElsewhere.contains(provider);
        lock.unlock();
        if (!isAsked) {
            Enter(provider);
            return answer(error);
        }
        questions.migrateUserData(userKey, [this, provider, answer](AuthUserDataMigrationOption choice) {
            if (choice == AuthUserDataMigrationOption::AuthMigrationUserCancel)
                return answer(Error(cancelled, "the player wants no other account"));
            Enter(provider);
            answer({});
        });
    });
}

void LocalSdk::Enter(AuthProvider provider) {
    const std::lock_guard lock(mutex);
    playedElsewhere.erase(provider);
    std::string& userKey = userKeys[provider];
    if (userKey.empty()) userKey = engine::ToHex(engine::RandomBytes(12));
    const std::int64_t end = std::time(nullptr) + tokenLife;
    account = {provider, userKey, userKey, MakeToken(key, userKey, end), end};
    Save();
}

void LocalSdk::Refresh(Answer answer) {
    Later("refresh", [this, answer](const Error& error) {
        if (!error.hasError()) {
            const std::lock_guard lock(mutex);
            account.accessTokenExpireTime = std::time(nullptr) + tokenLife;
            account.accessToken = MakeToken(key, account.userKey, account.accessTokenExpireTime);
            Save();
        }
        answer(error);
    });
}

void LocalSdk::SignOut() {
    const std::lock_guard lock(mutex);
    account = {};
    Save();
}

void LocalSdk::StartBilling(Answer answer) { Later("startBilling", answer); }
void LocalSdk::RegisterForPush(Answer answer) { Later("registerForPush", answer); }
void LocalSdk::Buy(const Purchase& purchase, Answer answer) {
    Later("buy", [this, purchase, answer](const Error& error) {
        if (error.hasError()) return answer(error);
        // The game's own server hears from the store that it is paid; the device only hears how it went.
        const std::size_t path = purchase.serviceUrl.find('/', purchase.serviceUrl.find("//") + 2);
        const auto told =
            httplib::Client(purchase.serviceUrl.substr(0, path))
                .Post(path == std::string::npos ? "/" : purchase.serviceUrl.substr(path),
                      {{"Proof", ProofOf(key, purchase.returnParam)}}, purchase.returnParam, "application/json");
        answer(told && told->status == 200 ? Error() : Error(notTold, "the game server does not take the order"));
    });
}

std::string LocalSdk::ProofOf(const std::string& key, const std::string& receipt) {
    return engine::ToHex(engine::Sha256(engine::AsBytes(key + "." + receipt)));
}

void LocalSdk::AskProducts(const StringList& productIds, AnswerWith<BillingProductInfoVector> answer) {
    Later("askProducts", [productIds, answer](const Error& error) {
        BillingProductInfoVector products;
        for (const std::string& id : productIds) {
            BillingProductInfo& product = products.emplace_back();
            product.setProductId(id);
            product.setCurrency("JPY");
            product.setPrice("120");
            product.setDisplayPrice("¥120");
        }
        answer(products, error);
    });
}

void LocalSdk::AskGameFriends(std::int32_t offset, std::int32_t limit, AnswerWith<GraphKeyResponse> answer) {
    Later("askGameFriends", [this, offset, limit, answer](const Error& error) {
        GraphKeyResponse page;
        {
            const std::lock_guard lock(mutex);
            page.userKeys = PageOf(players, offset, limit, page);
        }
        answer(page, error);
    });
}

void LocalSdk::AskOtherFriends(std::int32_t offset, std::int32_t limit, AnswerWith<GraphProfileResponse> answer) {
    Later("askOtherFriends", [this, offset, limit, answer](const Error& error) {
        GraphProfileResponse page;
        {
            const std::lock_guard lock(mutex);
            page.userProfiles = PageOf(others, offset, limit, page);
        }
        answer(page, error);
    });
}

void LocalSdk::AskNotices(const std::vector<HarnNoticeServiceType>&, AnswerWith<NotificationPayload> answer) {
    Later("askNotices", [this, answer](const Error& error) {
        std::unique_lock lock(mutex);
        const NotificationPayload now = notices;
        lock.unlock();
        answer(now, error);
    });
}

void LocalSdk::ShowBoard(HarnNoticeServiceBoardCategory, const std::string& documentId, const std::string&) {
    const std::lock_guard lock(mutex);
    calls.push_back("showBoard " + documentId);
}

}  // namespace localworld
