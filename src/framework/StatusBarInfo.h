#pragma once

namespace Tavro {

/// Battery and connection, as the phone reports them.
class StatusBarInfo {
public:
    static constexpr int BatteryMax = 100;
    enum class BatteryStatus : int { Unknown, Charging, NotCharging, Full };
    enum class ConnectStatus : int { Offline, Online, OnlineWifi };
    enum class PluginBatteryStatus : int { Normal, Unknown, Charging, Discharging, NotCharging, Full };

    static int GetBatteryRemain();
    static BatteryStatus GetBatteryState();
    static ConnectStatus GetConnectionStatus();
};

}  // namespace Tavro
