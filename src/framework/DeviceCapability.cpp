#include "framework/DeviceCapability.h"

#include "engine/Device.h"
#include "engine/Input.h"

namespace Quon::Device {

void DeviceCapability::Init() {
    const auto& device = engine::Device::Get();
    display = {};
    SetIsUsableTouchpane(true);
    SetIsUsableSystemEscape(true);
    SetIsUsableAccelerometer(device.hasAccelerometer);
    SetIsUsableGyro(device.hasGyroscope);
    SetIsUsableGPS(device.hasLocation);
    SetIsUsableVibration(device.hasVibration);
    RefreshDisplayStatus();
}

void DeviceCapability::RefreshDisplayStatus() {
    const int width = engine::Screen::Width(), height = engine::Screen::Height();
    display[0] = {0, width, height, static_cast<float>(width) / static_cast<float>(height)};
}

std::string DeviceCapability::UniqueIdentifier() { return engine::Device::Get().uniqueId; }
int DeviceCapability::LogicalProcessorCount() { return engine::Device::Get().processors; }
int DeviceCapability::SystemMemorySize() { return engine::Device::Get().memoryMegabytes; }
int DeviceCapability::GraphicsMemorySize() { return engine::Device::Get().graphicsMegabytes; }

}  // namespace Quon::Device
