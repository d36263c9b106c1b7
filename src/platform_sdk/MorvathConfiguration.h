#pragma once

#include "platform_sdk/SdkRecords.h"

// Setters return the record, so that they can be chained.
#define CHAINED(Class, type, name, read, write) \
public:                                         \
    const type& read() const { return name; }   \
    Class& write(const type& value) {           \
        name = value;                           \
        return *this;                           \
    }                                           \
                                                \
private:                                        \
    type name{};

namespace Morvath {

class NetworkConfiguration {
    CHAINED(NetworkConfiguration, std::uint16_t, maximumOperationNumber, getMaximumOperationNumber,
            setMaximumOperationNumber)
    CHAINED(NetworkConfiguration, std::int64_t, maximumCacheSize, getMaximumCacheSize, setMaximumCacheSize)  // bytes
    CHAINED(NetworkConfiguration, std::int32_t, timeOut, getTimeOut, setTimeout)                             // seconds
};

/// Of the log collection.
class DolmConfiguration {
    CHAINED(DolmConfiguration, std::string, projectName, getProjectName, setProjectName)
    CHAINED(DolmConfiguration, std::string, serverDomain, getServerDomain, setServerDomain)
    CHAINED(DolmConfiguration, std::int32_t, serverPort, getServerPort, setServerPort)
    CHAINED(DolmConfiguration, std::string, stabilityKey, getStabilityKey, setStabilityKey)
};

/// The settings of this build. What is secret or belongs to a deployment comes from the environment.
struct GameInfo {
    static constexpr const char *ApplicationId = "WXPELDO", *DolmProjectName = "WXPELDO-Client-real";
    static constexpr Phase AppPhase = Phase::ReleasePhase;
    static constexpr DebugLevel AppDebugLevel = DebugLevel::DebugLevelOff;
    static constexpr MorvathLanguage Language = MorvathLanguage::MorvathJapanese;
    static constexpr bool OfflineMode = false, AllowInternalStorage = true;
    static constexpr std::int32_t NoticeTimeoutSeconds = 30, VemoAdapterTimeoutSeconds = 30, NetworkTimeoutSeconds = 30,
                                  NetworkMaxOperationNumber = 4, NetworkMaxCacheSizeInBytes = 5 << 20,
                                  DolmServerPort = 443, GuestResetTimeLimitInHours = 0;
    static std::string DolmServerDomain();
    static std::string DolmStabilityKey();
    static std::string GcmProjectNumber();
    static StringList ValidHostsForQuib();
};

}  // namespace Morvath

/// With what the SDK is started.
class MorvathConfiguration {
public:
    explicit MorvathConfiguration(std::string appId) : applicationIdentifier(std::move(appId)) {}
    const std::string& getApplicationIdentifier() const { return applicationIdentifier; }
    Morvath::NetworkConfiguration& networkConfiguration() { return network; }
    Morvath::DolmConfiguration& dolmConfiguration() { return dolm; }

    CHAINED(MorvathConfiguration, Morvath::Phase, applicationPhase, getApplicationPhase, setApplicationPhase)
    CHAINED(MorvathConfiguration, Morvath::DebugLevel, debugLevel, getDebugLevel, setDebugLevel)
    CHAINED(MorvathConfiguration, bool, offLineMode, getOffLineMode, setOffLineMode)
    CHAINED(MorvathConfiguration, MorvathLanguage, language, getUILanguage, setUILanguage)
    CHAINED(MorvathConfiguration, std::int32_t, noticeTimeout, getHarnNoticeTimeoutSeconds, setHarnNoticeTimeoutSeconds)
    CHAINED(MorvathConfiguration, std::int32_t, vemoTimeout, getVemoAdapterTimeoutSeconds, setVemoAdapterTimeoutSeconds)
    CHAINED(MorvathConfiguration, std::int32_t, guestResetLimit, getGuestResetTimeLimit,
            setGuestResetTimeLimit)  // hours
    CHAINED(MorvathConfiguration, bool, allowsInternalStorage, getAllowAndroidInternalStorage,
            setAllowAndroidInternalStorage)
    CHAINED(MorvathConfiguration, Morvath::StringList, validHosts, getValidHostsForQuib, setValidHostsForQuib)
    CHAINED(MorvathConfiguration, std::string, gcmProjectNumber, getGcmProjectNumber, setGcmProjectNumber)

private:
    std::string applicationIdentifier;
    Morvath::NetworkConfiguration network;
    Morvath::DolmConfiguration dolm;
};
