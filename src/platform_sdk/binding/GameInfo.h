#pragma once

#include "platform_sdk/binding/Configuration.h"

namespace Morvath {

/// The settings of this build. What is secret or belongs to a deployment comes from the environment.
struct GameInfo {
    static constexpr const char* ApplicationId = "WXPELDO";
    static constexpr Phase AppPhase = Phase::ReleasePhase;
    static constexpr bool OfflineMode = false;
    static constexpr DebugLevel AppDebugLevel = DebugLevel::DebugLevelOff;
    static constexpr std::int32_t NoticeTimeoutSeconds = 30, VemoAdapterTimeoutSeconds = 30, NetworkTimeoutSeconds = 30,
                                  NetworkMaxOperationNumber = 4, NetworkMaxCacheSizeInBytes = 5 << 20;
    static constexpr bool UseGraph = true, UseVintrek = true, UseRanking = false, UsePush = true,
                          UseInGameNotice = true, UseKoreanTerms = false;
    static constexpr const char* DolmProjectName = "WXPELDO-Client-real";
    static constexpr std::int32_t DolmServerPort = 443;
    static constexpr const char* AndroidPushTitle = "";
    static constexpr bool AndroidUsePushSample = true;
    static constexpr MorvathLanguage Language = MorvathLanguage::MorvathJapanese;
    static constexpr bool UseFacebook = false, UseFacebookGraph = false, UseSorud = false, UseGPG = false;
    static constexpr const char *FacebookAppId = "", *FacebookDisplayName = "", *SorudConsumerKey = "",
                                *SorudConsumerSecret = "", *GPGApplicationId = "", *GPGClientId = "";
    static constexpr std::int32_t GuestResetTimeLimitInHours = 0;
    static constexpr bool AllowInternalStorage = true;

    static std::string ChannelId();  // at the messenger
    static std::string DolmServerDomain();
    static std::string DolmStabilityKey();
    static std::string AndroidPackageName();
    static std::string GcmProjectNumber();
    static std::vector<std::string> ValidHostsForQuib();
};

}  // namespace Morvath
