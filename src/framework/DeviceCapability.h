#pragma once

#include <array>
#include <string>

#include "engine/Ref.h"

namespace Quon::Device {

/// What the framework may use of the device, and the size of its screen.
class DeviceCapability {
public:
    struct Display {
        int No = 0, Width = 0, Height = 0;
        float Aspect = 0;
    };
    static constexpr int MaxDisplayNum = 1;

    void Init();
    void RefreshDisplayStatus();
    Display GetDisplay(int no) const { return display.at(static_cast<std::size_t>(no)); }

    static std::string UniqueIdentifier();
    static int LogicalProcessorCount();
    static int SystemMemorySize();  // megabytes, as the next one
    static int GraphicsMemorySize();

    PROPERTY(bool, IsUsableMouse, false)
    PROPERTY(bool, IsUsableKeyboard, false)
    PROPERTY(bool, IsUsableTouchpane, false)
    PROPERTY(bool, IsUsablePad, false)
    PROPERTY(bool, IsUsableJoystick, false)
    PROPERTY(bool, IsUsableAccelerometer, false)
    PROPERTY(bool, IsUsableGyro, false)
    PROPERTY(bool, IsUsableGPS, false)
    PROPERTY(bool, IsUsableVibration, false)
    PROPERTY(bool, IsUsableSystemEscape, false)

private:
    std::array<Display, MaxDisplayNum> display;
};

}  // namespace Quon::Device
