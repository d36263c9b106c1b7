#include "localworld/sdk/LocalServices.h"

#include "engine/Crypto.h"
#include "engine/Strings.h"
#include "engine/World.h"
#include "localworld/HttpDoor.h"
#include "localworld/sdk/LocalBoard.h"
#include "platform_sdk/binding/BillingService.h"
#include "platform_sdk/binding/PushService.h"

namespace localworld {

using Morvath::BillingError;
using Morvath::native::BillingProductInfoList;
using Morvath::native::Error;
using Morvath::native::PurchaseAnswer;

namespace {

template <class T>
void KeepLast(std::deque<T>& list, T value, std::size_t room) {
    if (list.size() == room) list.pop_front();
    list.push_back(std::move(value));
}

}  // namespace

// --- store

std::string LocalStore::ProofOf(const std::string& key, const std::string& receipt) {
    return engine::ToHex(engine::Sha256(engine::AsBytes(key + "." + receipt)));
}

void LocalStore::initialize(PurchaseAnswer answer) {
    thread.Later("startBilling", [answer](const Error* failure) { answer(!failure, nullptr, nullptr, failure); });
}

void LocalStore::getProductInfo(const std::vector<std::string>& productIdList,
                                Morvath::native::Result<BillingProductInfoList> answer) {
    thread.Answer("getProductInfo", answer, [this, productIdList] {
        BillingProductInfoList list;
        for (const std::string& id : productIdList) {
            const std::string price = Find(id).price;
            list.ProductList.push_back(
                {.ProductId = id,
                 .Currency = "JPY",
                 .Price = price,
                 .DisplayPrice = "¥" + price,
                 .StoreLocation = "JP"});
        }
        return list;
    });
}

LocalStore::Product LocalStore::Find(const std::string& productId) const {
    const auto found = products.find(productId);
    return found == products.end() ? Product{productId, "0"} : found->second;
}

void LocalStore::doPurchase(const Morvath::native::Purchase& purchase, PurchaseAnswer answer) {
    thread.Later("doPurchase", [this, purchase, answer](const Error* failure) {
        if (failure) return answer(false, nullptr, nullptr, failure);
        if (!asksPlayer) return Pay(purchase, answer);
        engine::Dispatcher::Post([this, purchase, answer, product = Find(purchase.productId)] {
            OpenCheckout(product.name, "¥" + product.price, [this, purchase, answer](bool isBought) {
                thread.Run([this, purchase, answer, isBought] {
                    const Error cancelled{
                        static_cast<int>(BillingError::BillingAppStoreCancelError), "the player does not want it"};
                    isBought ? Pay(purchase, answer) : answer(false, nullptr, nullptr, &cancelled);
                });
            });
        });
    });
}

void LocalStore::Pay(const Morvath::native::Purchase& purchase, const PurchaseAnswer& answer) {
    // The game's own server hears from the store that it is paid; the device only hears how it went.
    const std::string receipt = purchase.returnParam.value_or("");
    const int told = Post(purchase.serviceUrl, "Proof", ProofOf(key, receipt), receipt);
    const Error refused{static_cast<int>(told ? BillingError::BillingVerificationRefusalError
                                              : BillingError::BillingVerificationNetworkError),
                        "the game server does not take the order"};
    const std::string result = "paid";
    if (told == 200) answer(true, &result, &receipt, nullptr);
    else answer(false, nullptr, &receipt, &refused);
}

std::string LocalStore::getGameZoneId() const {
    const std::lock_guard lock(mutex);
    return zone;
}
bool LocalStore::setGameZoneId(const std::string& zoneId) {
    if (zoneId.empty()) return false;
    const std::lock_guard lock(mutex);
    zone = zoneId;
    return true;
}

// --- push

LocalPush::LocalPush(SdkThread& thread) : LocalService(thread), token(engine::ToHex(engine::RandomBytes(16))) {}

void LocalPush::registerDeviceToken(Done answer, const Morvath::native::DeviceTokenExtra*) {
    thread.Answer("registerDeviceToken", answer);
}

void LocalPush::Change(const char* what, std::atomic<Status>& status, Status value, Done answer) {
    thread.Later(what, [&status, value, answer](const Error* failure) {
        const Error unknown{static_cast<int>(Morvath::PushError::PushInvalidParameterError), "neither on nor off"};
        if (!failure && value != Status::PushStatusOn && value != Status::PushStatusOff) failure = &unknown;
        if (!failure) status = value;
        answer(!failure, failure);
    });
}

void LocalPush::getPushStatus(Morvath::native::Answer<bool, Status, const Error*> answer) {
    thread.Later("getPushStatus", [this, answer](const Error* failure) {
        answer(!failure, failure ? Status::PushStatusUnknow : day.load(), failure);
    });
}
void LocalPush::getPushExtendedStatus(Morvath::native::Answer<bool, Status, Status, const Error*> answer) {
    thread.Later("getPushExtendedStatus", [this, answer](const Error* failure) {
        const auto tell = [&](Status status) { return failure ? Status::PushStatusUnknow : status; };
        answer(!failure, tell(day), tell(night), failure);
    });
}

// --- logs and events

bool LocalLog::sendDolmLog(const Entry& entry) {
    const std::lock_guard lock(mutex);
    KeepLast(entries, entry, room);
    return true;
}
std::vector<LocalLog::Entry> LocalLog::Entries() const {
    const std::lock_guard lock(mutex);
    return {entries.begin(), entries.end()};
}

void LocalAttribution::MeasureEvent(const AttributionManager::Event& event) { KeepLast(events, event, 1000); }

void LocalAnalytics::track(const Event& event) {
    const std::lock_guard lock(mutex);
    if (gathered.size() < room) gathered.push_back(event);
}
void LocalAnalytics::flush(const std::vector<Kind>& kinds) {
    const std::lock_guard lock(mutex);
    std::erase_if(gathered, [&](Event& event) {
        const bool isMeant = kinds.empty() || std::ranges::find(kinds, event.kind) != kinds.end();
        if (isMeant) KeepLast(sent, std::move(event), room);
        return isMeant;
    });
}
std::vector<LocalAnalytics::Event> LocalAnalytics::Sent() const {
    const std::lock_guard lock(mutex);
    return {sent.begin(), sent.end()};
}

}  // namespace localworld
