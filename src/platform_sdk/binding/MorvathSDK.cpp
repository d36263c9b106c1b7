#include "platform_sdk/binding/MorvathSDK.h"

using Morvath::Checked;
using Morvath::SdkLibrary;

std::optional<MorvathSDK> MorvathSDK::getInstance() {
    const auto& library = SdkLibrary::Get();
    return Morvath::ProxyOf<MorvathSDK>(library ? library->Sdk() : nullptr);
}

std::string MorvathSDK::SdkVersion() {
    const auto sdk = getInstance();
    return sdk ? sdk->Native().sdkVersion() : "";
}

void MorvathSDK::initialize(const MorvathConfiguration& config, InitializationCallbackDelegate callback,
                            Morvath::Delivery delivery) {
    Native().initialize(config.Native(), Morvath::AwaitAnswer<MorvathSDK>(std::move(callback), delivery));
    Morvath::ThrowPending();
}

void MorvathSDK::setOnlineMode(SetOnlineModeCallbackDelegate callback, Morvath::Delivery delivery) {
    Native().setOnlineMode(Morvath::AwaitAnswer<MorvathSDK>(std::move(callback), delivery));
}

std::int64_t MorvathSDK::fromISO8601(const std::string& descriptor) const {
    return Checked(Native().fromISO8601(descriptor));
}
std::string MorvathSDK::getFormatString(const std::string& format) const {
    return Checked(Native().getFormatString(format));
}
std::string MorvathSDK::addRegionCodeToUrl(const std::string& gameServerUrl) const {
    return Checked(Native().addRegionCodeToUrl(gameServerUrl));
}

std::optional<Morvath::DeviceDetails> MorvathSDK::getDeviceDetails() const {
    return Morvath::ProxyOf<Morvath::DeviceDetails>(Native().getDeviceDetails());
}
std::optional<Morvath::TelephonyDetails> MorvathSDK::getTelephonyDetails() const {
    return Morvath::ProxyOf<Morvath::TelephonyDetails>(Native().getTelephonyDetails());
}
