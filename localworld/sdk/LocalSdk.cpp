#include "localworld/sdk/LocalSdk.h"

#include <ctime>

#include "engine/Assets.h"
#include "engine/Crypto.h"
#include "engine/Device.h"
#include "engine/ServerClock.h"
#include "engine/Strings.h"
#include "localworld/data/JsonFile.h"
#include "platform_sdk/binding/MorvathSDK.h"

namespace localworld {

using namespace Morvath;

namespace {

const nlohmann::json& SampleData() {
    static const auto data = ReadJson(engine::ProgramFolder() + "/localworld/data/sdk/publisher.json");
    return data;
}

std::vector<native::UserProfile> SampleFriends() {
    std::vector<native::UserProfile> friends;
    for (const auto& entry : SampleData().at("friends"))
        friends.push_back({.UserKey = entry.at("userKey"),
                           .DisplayName = entry.at("displayName"),
                           .ProviderId = AuthProvider::AuthProviderVemo,
                           .ProviderKey = entry.at("userKey")});
    return friends;
}

std::vector<native::IGNDocumentContent> SampleDocuments() {
    std::vector<native::IGNDocumentContent> documents;
    for (const auto& entry : SampleData().at("documents")) {
        auto& document = documents.emplace_back();
        document.DocumentId = entry.at("id");
        document.DocumentCategory = entry.at("category");
        document.Title = entry.at("title");
        document.Content = entry.at("content");
        document.NewBadge = true;
    }
    return documents;
}

/// Both kinds of banners show the same news.
template <class Banner>
std::vector<Banner> SampleBanners() {
    std::vector<Banner> banners;
    for (const auto& entry : SampleData().at("banners")) {
        Banner& banner = banners.emplace_back();
        banner.NoticeId = entry.at("id");
        banner.ViewId = entry.at("view");
        banner.TitleText = entry.at("title");
        banner.DescriptionText = entry.at("description");
    }
    return banners;
}

std::string TextOf(const nlohmann::json& text) {
    return text.is_array() ? engine::Join(text.get<std::vector<std::string>>(), "\n") : text.get<std::string>();
}

std::map<std::string, LocalNotices::Board> SampleBoards() {
    std::map<std::string, LocalNotices::Board> boards;
    for (const auto& [id, board] : SampleData().at("boards").items())
        boards[id] = {board.at("title"), TextOf(board.at("text"))};
    return boards;
}

LocalStore::Products SampleProducts() {
    LocalStore::Products products;
    for (const auto& [id, product] : SampleData().at("products").items())
        products[id] = {product.at("name"), product.at("price")};
    return products;
}

std::string Written(const std::tm& time, const char* format) {
    char text[256];
    return {text, std::strftime(text, sizeof text, format, &time)};
}
std::tm LocalTime() {
    const std::time_t now = engine::ServerSeconds();
    std::tm time{};
    localtime_r(&now, &time);
    return time;
}

void RefuseArgument(const char* message, const char* parameter) {
    RaiseNative(Module::Morvath, SdkErrorKind::Argument, message, parameter);
}

}  // namespace

LocalSdk::LocalSdk(Settings value)
    : thread(engine::NearPortOf(value.gameUrl) != 0),
      accounts(thread, value.file, value.key),
      store(thread, value.key, SampleProducts()),
      push(thread),
      friends(thread, accounts, SampleFriends()),
      notices(thread, SampleBanners<native::NotificationBannerInfo>(), SampleBoards()),
      documents(thread, SampleDocuments(), SampleBanners<native::IGNBannerInfo>()),
      log(thread),
      analytics(thread),
      network(thread),
      settings(std::move(value)) {}

// --- services

std::vector<std::int32_t> LocalSdk::availableServices() const {
    std::vector<std::int32_t> types;
    for (const native::Service* service : services) types.push_back(static_cast<int>(service->type()));
    return types;
}

native::Service* LocalSdk::getService(ServiceType type) {
    for (native::Service* service : services)
        if (service->type() == type) return service;
    return nullptr;
}

// --- start

void LocalSdk::initialize(const native::MorvathConfiguration& value, native::Result<Payload> answer) {
    const bool isStarting = state == State::Starting;
    if (state == State::Off) {
        configuration = value;
        isOffline = value.OffLineMode;
        accounts.SetGuestResetLimit(value.GuestResetTimeLimit);
        notices.addValidUserHosts(value.ValidHostsForQuib);
        network.setTimeout(value.NetworkConfiguration.TimeOut);
        network.SetMaxCacheSize(value.NetworkConfiguration.MaximumCacheSize);
        thread.SetDebugLevel(value.DebugLevel);
        state = State::Starting;
    }
    thread.Later("initialize", [this, isStarting, answer](const native::Error* failure) {
        const native::Error running{
            static_cast<int>(::MorvathSDK::InitializationError::AlreadyInitializingError), "it starts already"};
        if (isStarting) return answer(false, nullptr, &running);
        state = failure ? State::Off : State::Ready;
        const Payload payload = notices.Notices();
        answer(!failure, failure ? nullptr : &payload, failure);
    });
}

void LocalSdk::setOnlineMode(native::Result<Payload> answer) {
    thread.Later("setOnlineMode", [this, answer](const native::Error* failure) {
        using Code = ::MorvathSDK::OnlineModeError;
        const native::Error notReady{static_cast<int>(Code::IsNotInitializedError), "it was not started"};
        const native::Error isOnline{static_cast<int>(Code::InvalidStateError), "it is online already"};
        if (!failure && !isInitialized()) failure = &notReady;
        if (!failure && !isOffline) failure = &isOnline;
        if (!failure) isOffline = false;
        const Payload payload = notices.Notices();
        answer(!failure, failure ? nullptr : &payload, failure);
    });
}

// --- clock

std::int64_t LocalSdk::getUtcTime() const { return engine::ServerSeconds(); }
std::string LocalSdk::getTimeZoneName() const { return Written(LocalTime(), "%Z"); }
std::int32_t LocalSdk::getTimeZoneOffset() const { return static_cast<std::int32_t>(LocalTime().tm_gmtoff); }

std::string LocalSdk::toISO8601(std::int64_t timestamp, bool include_timezone) const {
    const std::time_t seconds = timestamp;
    std::tm time{};
    if (!gmtime_r(&seconds, &time)) return "";
    return Written(time, include_timezone ? "%Y-%m-%dT%H:%M:%SZ" : "%Y-%m-%dT%H:%M:%S");
}

std::int64_t LocalSdk::fromISO8601(const std::string& descriptor) const {
    std::tm time{};
    const char* rest = strptime(descriptor.c_str(), "%Y-%m-%dT%H:%M:%S", &time);
    const std::string zone = rest ? rest : "?";
    std::tm offset{};
    if (zone.empty() || zone == "Z") return timegm(&time);
    const char* end = strptime(zone.c_str() + 1, zone.find(':') == std::string::npos ? "%H%M" : "%H:%M", &offset);
    if ((zone[0] == '+' || zone[0] == '-') && end && !*end) {
        const std::int64_t seconds = offset.tm_hour * 3600 + offset.tm_min * 60;
        return timegm(&time) - (zone[0] == '+' ? seconds : -seconds);
    }
    RefuseArgument("it is no ISO 8601 time", "descriptor");
    return 0;
}

std::string LocalSdk::getFormatString(const std::string& format) const {
    const std::string text = Written(LocalTime(), format.c_str());
    if (text.empty() && !format.empty()) RefuseArgument("it gives no text, or one that is too long", "format");
    return text;
}

// --- device

std::string LocalSdk::addRegionCodeToUrl(const std::string& gameServerUrl) const {
    if (gameServerUrl.find("://") == std::string::npos) {
        RefuseArgument("it is no address", "gameServerUrl");
        return "";
    }
    return gameServerUrl + (gameServerUrl.find('?') == std::string::npos ? "?" : "&") + "region=JP";
}

std::string LocalSdk::getUUID() const {
    // It tells devices apart, and nothing of the device.
    return engine::ToHex(engine::Sha256(engine::AsBytes(settings.key + engine::Device::Get().uniqueId))).substr(0, 32);
}

native::DeviceDetails* LocalSdk::getDeviceDetails() {
    const engine::Device& phone = engine::Device::Get();
    const std::string unknown = DeviceDetails::DeviceDetailsUnknown;
    device = {.Platform = phone.platform,
              .PlatformVersion = std::to_string(phone.apiLevel),
              .Manufacturer = unknown,
              .Model = phone.model,
              .ModelVersion = unknown,
              .DeviceIdentifier = getUUID(),
              .Locale = "ja_JP",
              .LocaleLanguage = "ja",
              .LocaleCountryCode = "JP",
              .CountryCode = "JP",
              .RegionCode = "JP"};
    return &device;
}

}  // namespace localworld
