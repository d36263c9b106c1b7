#include "framework/StatusBarInfo.h"

#include <cmath>

#include "engine/Device.h"

namespace Tavro {

int StatusBarInfo::GetBatteryRemain() {
    return static_cast<int>(std::lround(engine::Device::Get().batteryLevel * BatteryMax));
}

StatusBarInfo::BatteryStatus StatusBarInfo::GetBatteryState() {
    switch (static_cast<PluginBatteryStatus>(engine::Device::Get().batteryState)) {
        case PluginBatteryStatus::Normal:
        case PluginBatteryStatus::Discharging:
        case PluginBatteryStatus::NotCharging: return BatteryStatus::NotCharging;
        case PluginBatteryStatus::Charging: return BatteryStatus::Charging;
        case PluginBatteryStatus::Full: return BatteryStatus::Full;
        default: return BatteryStatus::Unknown;
    }
}

StatusBarInfo::ConnectStatus StatusBarInfo::GetConnectionStatus() {
    return static_cast<ConnectStatus>(engine::Device::Get().connection);
}

}  // namespace Tavro
