#pragma once

#include "engine/Device.h"
#include "engine/Ref.h"

namespace Ostravins {

/// What the device can bear.
class HWProperty {
public:
    HWProperty() {
        const auto& device = engine::Device::Get();
        androidAPI = device.apiLevel;
        SetIsSupportAstcOrEtc2(device.supportsEtc2 && device.supportsEtc2Alpha);
    }
    bool IsLowMemory() const { return engine::Device::Get().memoryMegabytes < 1025; }
    bool IsNotSupportedDevice() const { return IsLowMemory(); }
    bool IsDefault30fps() const { return !IsLowMemory() && androidAPI > 18 && !engine::Device::Get().hasGraphicsCard; }
    PROPERTY(bool, IsSupportAstcOrEtc2, false)

private:
    int androidAPI = 0;
};

}  // namespace Ostravins
