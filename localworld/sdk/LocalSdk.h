#pragma once

#include "localworld/sdk/LocalFriends.h"
#include "localworld/sdk/LocalNetwork.h"
#include "localworld/sdk/LocalNotices.h"

namespace localworld {

/// The publisher's side of the SDK, as one device sees it: accounts, a store, friends, notices. It answers on a thread
/// of its own, as the real one does.
class LocalSdk : public Morvath::SdkLibrary,
                 public Morvath::native::MorvathSDK,
                 public Morvath::native::ServiceManager {
    using Payload = Morvath::native::NotificationPayload;

public:
    struct Settings {
        std::string file;  // of the device's accounts
        std::string key;   // shared with the game server, which knows tokens and receipts by it
        std::string gameUrl, contentUrl;
    };
    explicit LocalSdk(Settings settings);
    ~LocalSdk() override { thread.Stop(); }
    /// The one that the program plays on.
    static LocalSdk& Get() { return dynamic_cast<LocalSdk&>(*SdkLibrary::Get()); }

    SdkThread thread;  // "initialize", "signIn", "doPurchase", ... are the names of what can fail
    LocalAccounts accounts;
    LocalStore store;
    LocalPush push;
    LocalFriends friends;
    LocalNotices notices;
    LocalDocuments documents;
    LocalLog log;
    LocalAnalytics analytics;
    LocalNetwork network;

    // --- the library
    Morvath::native::MorvathSDK* Sdk() override { return this; }
    Morvath::native::AuthManager* Accounts() override { return &accounts; }
    Morvath::native::ServiceManager* Services() override { return this; }
    Morvath::native::NetworkManager* Network() override { return &network; }

    std::vector<std::int32_t> availableServices() const override;
    Morvath::native::Service* getService(Morvath::ServiceType type) override;

    // --- the SDK itself
    void initialize(const Morvath::native::MorvathConfiguration& value,
                    Morvath::native::Result<Payload> answer) override;
    void setOnlineMode(Morvath::native::Result<Payload> answer) override;
    bool isInitialized() const override { return state == State::Ready; }
    bool isInitializing() const override { return state == State::Starting; }
    std::string sdkVersion() const override { return "local"; }
    std::int64_t getUtcTime() const override;
    std::string toISO8601(std::int64_t timestamp, bool include_timezone) const override;
    std::int64_t fromISO8601(const std::string& descriptor) const override;
    std::string getFormatString(const std::string& format) const override;
    std::string getTimeZoneName() const override;
    std::int32_t getTimeZoneOffset() const override;
    MorvathLanguage getUILanguage() const override { return configuration.UILanguage; }
    void setUILanguage(MorvathLanguage lang) override { configuration.UILanguage = lang; }
    std::string getAppId() const override { return configuration.ApplicationIdentifier; }
    Morvath::Phase getPhase() const override { return configuration.ApplicationPhase; }
    std::string getPreferedProxyServerHost() const override { return ""; }
    std::string getGameServerUrl() const override { return settings.gameUrl; }
    std::string getSecureGameServerUrl() const override { return settings.gameUrl; }
    std::string getCdnServerUrl() const override { return settings.contentUrl; }
    std::string addRegionCodeToUrl(const std::string& gameServerUrl) const override;
    std::int64_t getCurrentNetworkCacheSize() const override { return network.CacheSize(); }
    std::int64_t getMaxNetworkCacheSize() const override { return network.MaxCacheSize(); }
    void clearNetworkCache() override { network.ClearCache(); }
    std::string getUUID() const override;
    Morvath::native::DeviceDetails* getDeviceDetails() override;
    Morvath::native::TelephonyDetails* getTelephonyDetails() override { return &telephony; }
    bool isOfflineMode() const override { return isOffline; }

private:
    enum class State { Off, Starting, Ready };
    const Settings settings;
    const std::vector<Morvath::native::Service*> services{
        &notices, &store, &friends, &analytics, &push, &log, &documents};
    Morvath::native::MorvathConfiguration configuration;  // the main thread's
    Morvath::native::DeviceDetails device;
    Morvath::native::TelephonyDetails telephony;
    std::atomic<State> state{State::Off};
    std::atomic<bool> isOffline{false};
};

}  // namespace localworld
