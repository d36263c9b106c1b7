#pragma once

#include "platform_sdk/SdkLibrary.h"

/// The entry to the publisher's SDK.
class MorvathSDK : public Morvath::SdkOwned<Morvath::native::MorvathSDK> {
    using Phase = Morvath::Phase;

public:
    enum class InitializationError : int {
        AlreadyInitializingError = -160,
        ContextInitializationError = -161,
        VipSelectorRequestFailedError = -163,
        HarnNoticeAppInfoRequestFailedError = -164,
        VemoAdapterInvalidPhaseError = -165,
        InvalidPluginError = -166,
        DuplicatedPluginError = -167,
        OptionalServiceInitializationFailedError = -168,
        HarnNoticeServiceInitializationFailedError = -171,
        BillingServiceInitializationFailedError = -172,
        NetworkbackendInitializationError = -173
    };
    enum class OnlineModeError : int {
        IsNotInitializedError = -176,
        AlreadyExecutingError = -177,
        InvalidStateError = -178,
        VipSelectorUpdateFailedError = -180,
        HarnNoticeAppInfoUpdateFailedError = -181,
        VemoAdapterInvalidPhaseUpdateFailError = -182
    };
    using InitializationCallbackDelegate = Morvath::ResultDelegate<Morvath::NotificationPayload>;
    using SetOnlineModeCallbackDelegate = Morvath::ResultDelegate<Morvath::NotificationPayload>;

    using SdkOwned::SdkOwned;
    static std::optional<MorvathSDK> getInstance();

    void initialize(const MorvathConfiguration& config, InitializationCallbackDelegate callback,
                    Morvath::Delivery delivery);
    void setOnlineMode(SetOnlineModeCallbackDelegate callback, Morvath::Delivery delivery);

    /// "" without the SDK.
    static std::string SdkVersion();
    /// Names of the SDK's HTTP headers.
    static constexpr const char *HttpHeaderDeviceId = "X-Device-Id", *HttpHeaderAppId = "X-App-Id";

    SDK_READERS(SDK_FORWARD_)
    std::string toISO8601(std::int64_t timestamp, bool include_timezone) const {
        return Native().toISO8601(timestamp, include_timezone);
    }
    std::int64_t fromISO8601(const std::string& descriptor) const;
    /// The present time, as strftime writes it.
    std::string getFormatString(const std::string& format) const;
    std::string addRegionCodeToUrl(const std::string& gameServerUrl) const;
    void setUILanguage(MorvathLanguage lang) { Native().setUILanguage(lang); }
    void clearNetworkCache() { Native().clearNetworkCache(); }
    std::optional<Morvath::DeviceDetails> getDeviceDetails() const;
    std::optional<Morvath::TelephonyDetails> getTelephonyDetails() const;
};
