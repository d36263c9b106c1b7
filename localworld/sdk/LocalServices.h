#pragma once
// Store, push, and what the operator hears: each as far as one machine can play it.

#include "localworld/sdk/SdkThread.h"
#include "platform_sdk/AttributionManager.h"

namespace localworld {

template <class Base, Morvath::ServiceType kind>
class LocalService : public Base {
public:
    explicit LocalService(SdkThread& thread) : thread(thread) {}
    Morvath::ServiceType type() const override { return kind; }
    void setDebugLevel(Morvath::DebugLevel level) override { thread.SetDebugLevel(level); }

protected:
    SdkThread& thread;
    mutable std::mutex mutex;  // of what the service keeps
};

/// Every purchase that the player confirms is paid, and the game server is told so.
class LocalStore : public LocalService<Morvath::native::BillingService, Morvath::ServiceType::ServiceBilling> {
public:
    struct Product {
        std::string name, price;  // in yen
    };
    using Products = std::map<std::string, Product>;
    LocalStore(SdkThread& thread, std::string key, Products products)
        : LocalService(thread), key(std::move(key)), products(std::move(products)) {}
    /// Whether there is somebody to ask before each purchase.
    void SetAsksPlayer(bool value) { asksPlayer = value; }
    /// What the store sends with a receipt, so that the game server knows whose it is.
    static std::string ProofOf(const std::string& key, const std::string& receipt);

    void initialize(Morvath::native::PurchaseAnswer answer) override;
    void getProductInfo(const std::vector<std::string>& productIdList,
                        Morvath::native::Result<Morvath::native::BillingProductInfoList> answer) override;
    void doPurchase(const Morvath::native::Purchase& purchase, Morvath::native::PurchaseAnswer answer) override;
    std::string getGameZoneId() const override;
    bool setGameZoneId(const std::string& zoneId) override;

private:
    Product Find(const std::string& productId) const;
    void Pay(const Morvath::native::Purchase& purchase, const Morvath::native::PurchaseAnswer& answer);

    const std::string key;
    const Products products;
    std::atomic<bool> asksPlayer{false};
    std::string zone;
};

/// Remembers what the player wants; nothing is ever sent.
class LocalPush : public LocalService<Morvath::native::PushService, Morvath::ServiceType::ServicePush> {
    using Done = Morvath::native::Done;
    using Error = Morvath::native::Error;
    using Status = Morvath::PushStatus;

public:
    explicit LocalPush(SdkThread& thread);
    void registerDeviceToken(Done answer, const Morvath::native::DeviceTokenExtra* extras) override;
    void setPushStatus(Status status, Done answer) override { Change("setPushStatus", day, status, answer); }
    void setPushNightStatus(Status status, Done answer) override {
        Change("setPushNightStatus", night, status, answer);
    }
    void getPushStatus(Morvath::native::Answer<bool, Status, const Error*> answer) override;
    void getPushExtendedStatus(Morvath::native::Answer<bool, Status, Status, const Error*> answer) override;
    std::string getDeviceToken() const override { return token; }
    std::string moduleVersion() const override { return "local"; }

private:
    void Change(const char* what, std::atomic<Status>& status, Status value, Done answer);
    const std::string token;
    std::atomic<Status> day{Status::PushStatusOn}, night{Status::PushStatusOn};
};

/// Keeps the last reports of troubles for who looks for them.
class LocalLog : public LocalService<Morvath::native::DolmService, Morvath::ServiceType::ServiceDolm> {
public:
    using LocalService::LocalService;
    bool sendDolmLog(const Entry& entry) override;
    std::vector<Entry> Entries() const;

private:
    static constexpr std::size_t room = 1000;
    std::deque<Entry> entries;
};

/// Keeps the last milestones that a player reached.
class LocalAttribution : public AttributionManager::Service {
public:
    void Start(const std::string&, const std::string&) override {}
    void SetPackageName(const std::string& name) override { package = name; }
    void MeasureSession() override { ++sessions; }
    void MeasureEvent(const AttributionManager::Event& event) override;

    std::string package;
    int sessions = 0;
    std::deque<AttributionManager::Event> events;
};

/// Gathers what players do; flushed events count as sent.
class LocalAnalytics : public LocalService<Morvath::native::VintrekService, Morvath::ServiceType::ServiceVintrek> {
public:
    using LocalService::LocalService;
    void track(const Event& event) override;
    void flush(const std::vector<Kind>& kinds) override;
    std::int32_t getUserState() const override { return state; }
    void setUserState(std::int32_t value) override { state = value; }
    std::string moduleVersion() const override { return "local"; }
    std::vector<Event> Sent() const;

private:
    static constexpr std::size_t room = 1000;
    std::vector<Event> gathered;
    std::deque<Event> sent;
    std::atomic<std::int32_t> state{0};
};

}  // namespace localworld
