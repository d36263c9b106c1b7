#pragma once
// With what the SDK is started, and what it tells of the device.

#include "platform_sdk/binding/Containers.h"

enum class MorvathLanguage : int {
    MorvathEnglish, MorvathSpanish, MorvathJapanese, MorvathKorean, MorvathThai, MorvathChineseSimplified,
    MorvathChineseTraditional, MorvathIndonesian
};

namespace Morvath {

enum class Phase : int { SandboxPhase, StagingPhase, ReleasePhase };
enum class DebugLevel : int {
    DebugLevelTrace, DebugLevelDebug, DebugLevelInfo, DebugLevelWarn, DebugLevelErr, DebugLevelCritical, DebugLevelOff
};

#define NETWORK_CONFIGURATION_FIELDS(F) \
    F(std::uint16_t, MaximumOperationNumber) F(std::int64_t, MaximumCacheSize) /* bytes */
/// Of the log collection.
#define DOLM_CONFIGURATION_FIELDS(F) \
    F(std::string, ProjectName) F(std::string, ServerDomain) F(std::int32_t, ServerPort) F(std::string, StabilityKey)
#define SORUD_CONFIGURATION_FIELDS(F) F(std::string, ConsumerKey) F(std::string, ConsumerSecret)
#define GOOGLE_CONFIGURATION_FIELDS(F) F(std::string, ServerClientID)

namespace native {
struct NetworkConfiguration {
    std::uint16_t MaximumOperationNumber = 4;
    std::int64_t MaximumCacheSize = 5 << 20;
    std::int32_t TimeOut = 30;  // seconds
    friend bool operator==(const NetworkConfiguration&, const NetworkConfiguration&) = default;
};
struct DolmConfiguration {
    SDK_FIELDS(DolmConfiguration, DOLM_CONFIGURATION_FIELDS)
    Phase ApplicationPhase{};
};
struct SorudAdapterConfiguration { SDK_FIELDS(SorudAdapterConfiguration, SORUD_CONFIGURATION_FIELDS) };
struct GoogleAdapterConfiguration { SDK_FIELDS(GoogleAdapterConfiguration, GOOGLE_CONFIGURATION_FIELDS) };
}  // namespace native

class NetworkConfiguration : public Record<native::NetworkConfiguration> {
    SDK_CONFIGURATION(NetworkConfiguration, NETWORK_CONFIGURATION_FIELDS)
    static constexpr std::uint16_t DEFAULT_MAX_OPERATIONS = Held().MaximumOperationNumber;
    static constexpr std::int64_t DEFAULT_MAX_CACHE_BYTES = Held().MaximumCacheSize;
    static constexpr std::int32_t DEFAULT_TIMEOUT_SECONDS = Held().TimeOut;
    std::int32_t getTimeOut() const { return Native().TimeOut; }
    Self setTimeout(std::int32_t seconds) { return Native().TimeOut = seconds, Self(&Native(), false); }
};

class DolmConfiguration : public Record<native::DolmConfiguration> {
    SDK_CONFIGURATION(DolmConfiguration, DOLM_CONFIGURATION_FIELDS)
    SDK_READ_(Phase, ApplicationPhase)
};

/// A sign-in by another provider's account. Without keys it is the null configuration.
#define SDK_ADAPTER(Class, FIELDS)   \
    SDK_CONFIGURATION(Class, FIELDS) \
    static Class Null() {            \
        static native::Class null;   \
        return Class(&null, false);  \
    }                                \
    bool isNull() const { return Native() == native::Class(); }

class SorudAdapterConfiguration : public Record<native::SorudAdapterConfiguration> {
    SDK_ADAPTER(SorudAdapterConfiguration, SORUD_CONFIGURATION_FIELDS)
    SorudAdapterConfiguration(std::string consumerKey, std::string consumerSecret)
        : Record(new Held{std::move(consumerKey), std::move(consumerSecret)}, true) {}
};
class GoogleAdapterConfiguration : public Record<native::GoogleAdapterConfiguration> {
    SDK_ADAPTER(GoogleAdapterConfiguration, GOOGLE_CONFIGURATION_FIELDS)
    explicit GoogleAdapterConfiguration(std::string serverClientID)
        : Record(new Held{std::move(serverClientID)}, true) {}
};

/* Types that share their field's name are written in full. */
#define MORVATH_CONFIGURATION_FIELDS(F)                                                                      \
    F(std::string, ApplicationIdentifier) F(Morvath::DebugLevel, DebugLevel) F(bool, OffLineMode)            \
    F(MorvathLanguage, UILanguage) F(Morvath::NetworkConfiguration, NetworkConfiguration)                    \
    F(Morvath::DolmConfiguration, DolmConfiguration)                                                         \
    F(Morvath::GoogleAdapterConfiguration, GoogleAdapterConfiguration)                                       \
    F(Morvath::SorudAdapterConfiguration, SorudAdapterConfiguration)                                         \
    F(std::int32_t, HarnNoticeTimeoutSeconds) F(std::int32_t, VemoAdapterTimeoutSeconds)                     \
    F(std::int32_t, GuestResetTimeLimit) /* hours */ F(bool, AllowAndroidInternalStorage)                    \
    F(Morvath::StringList, ValidHostsForQuib) F(bool, UseKoreanTerms) F(std::string, GcmProjectNumber)

#define DEVICE_DETAILS_FIELDS(F)                                                            \
    F(std::string, Platform) F(std::string, PlatformVersion) F(std::string, Manufacturer)   \
    F(std::string, Model) F(std::string, ModelVersion) F(std::string, DeviceIdentifier)     \
    F(std::string, Locale) F(std::string, LocaleLanguage) F(std::string, LocaleCountryCode) \
    F(std::string, ASIdentifier) /* of advertising */ F(bool, ASIdentifierEnabled)          \
    F(std::string, CountryCode) F(std::string, RegionCode)
#define TELEPHONY_DETAILS_FIELDS(F)                                 \
    F(std::string, carrier) F(std::string, mcc) F(std::string, mnc) \
    F(std::string, countryCode) F(std::string, operatorCode)

namespace native {
struct MorvathConfiguration {
    SDK_FIELDS(MorvathConfiguration, MORVATH_CONFIGURATION_FIELDS)
    Phase ApplicationPhase{};
};
struct DeviceDetails { SDK_FIELDS(DeviceDetails, DEVICE_DETAILS_FIELDS) };
struct TelephonyDetails { SDK_FIELDS(TelephonyDetails, TELEPHONY_DETAILS_FIELDS) };
}  // namespace native

class DeviceDetails : public Record<native::DeviceDetails> {
public:
    using Record::Record;
    DEVICE_DETAILS_FIELDS(SDK_READ_)
    /// What the SDK says of what it cannot tell.
    static constexpr const char* DeviceDetailsUnknown = "unknown";
};

class TelephonyDetails : public Record<native::TelephonyDetails> {
public:
    using Record::Record;
#define READ(type, name) \
    type name() const { return Native().name; }
    TELEPHONY_DETAILS_FIELDS(READ)
#undef READ
};

}  // namespace Morvath

class MorvathConfiguration : public Morvath::Record<Morvath::native::MorvathConfiguration> {
    SDK_CONFIGURATION(MorvathConfiguration, MORVATH_CONFIGURATION_FIELDS)
    static constexpr std::int32_t DEFAULT_HARNNOTICE_TIMEOUT_SECONDS = 30, DEFAULT_VEMOADAPTER_TIMEOUT_SECONDS = 30,
                                  DEFAULT_GUEST_RESET_LIMIT_HOUR = 0;
    explicit MorvathConfiguration(const std::string& appId) {
        setApplicationIdentifier(appId);
        setHarnNoticeTimeoutSeconds(DEFAULT_HARNNOTICE_TIMEOUT_SECONDS);
        setVemoAdapterTimeoutSeconds(DEFAULT_VEMOADAPTER_TIMEOUT_SECONDS);
        setGuestResetTimeLimit(DEFAULT_GUEST_RESET_LIMIT_HOUR);
    }
    SDK_READ_(Morvath::Phase, ApplicationPhase)
    /// That of the log collection, too.
    Self setApplicationPhase(Morvath::Phase value) {
        Native().ApplicationPhase = Native().DolmConfiguration.ApplicationPhase = value;
        return Self(&Native(), false);
    }
    /// The parts themselves, to be changed in place.
    Morvath::NetworkConfiguration networkConfiguration() const { return getNetworkConfiguration(); }
    Morvath::DolmConfiguration dolmConfiguration() const { return getDolmConfiguration(); }
    Morvath::GoogleAdapterConfiguration googleAdapterConfiguration() const { return getGoogleAdapterConfiguration(); }
    Morvath::SorudAdapterConfiguration sorudAdapterConfiguration() const { return getSorudAdapterConfiguration(); }
};
