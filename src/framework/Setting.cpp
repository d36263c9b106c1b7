#include "framework/Setting.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/Input.h"
#include "engine/Strings.h"
#include "framework/AppManager.h"
#include "framework/Signal.h"

namespace Quon::Sys {

namespace {
using Names = std::array<std::string, Setting::TypicalServerNum>;
constexpr std::array<std::string_view, 2> LanguageNames{"jp", "en"};
const Names TypicalServerNames{"Web", "Game", "Resource"};
const Names TypicalServerAddress{"http://localhost:80", "http://localhost:7681", "localhost"};

Device::DeviceCapability::Display MainDisplay() { return AppManager::GetDeviceCapability().GetDisplay(0); }
}  // namespace

std::string_view Setting::LanguageTypeName() {
    const auto language = static_cast<std::size_t>(LanguageType());
    return language < LanguageNames.size() ? LanguageNames[language] : "";
}

float Setting::TargetScreenAspect() {
    return static_cast<float>(TargetScreenWidth()) / static_cast<float>(TargetScreenHeight());
}

void Setting::SetTargetScreenSize(int width, int height) {
    Instance()->targetScreenWidth = width;
    Instance()->targetScreenHeight = height;
}

int Setting::ActualScreenWidth() { return MainDisplay().Width; }
int Setting::ActualScreenHeight() { return MainDisplay().Height; }
float Setting::ActualScreenAspect() { return MainDisplay().Aspect; }
float Setting::GuiScalerWidth() {
    return static_cast<float>(ActualScreenWidth()) / static_cast<float>(TargetScreenWidth());
}
float Setting::GuiScalerHeight() {
    return static_cast<float>(ActualScreenHeight()) / static_cast<float>(TargetScreenHeight());
}

engine::Mat4 Setting::GetAdjustGUIMatrix() {
    return glm::scale(engine::Mat4(1), engine::Vec3(GuiScalerWidth(), GuiScalerHeight(), 1));
}

const std::string& Setting::GetTypicalServerName(TypicalServer type) {
    return TypicalServerNames.at(static_cast<std::size_t>(type));
}
const std::string& Setting::GetTypicalServerAddress(TypicalServer type) {
    return TypicalServerAddress.at(static_cast<std::size_t>(type));
}

const Setting::ServerInfo* Setting::GetServerInfo(std::string_view name) {
    const auto& servers = Instance()->servers;
    const auto found = servers.find(engine::ToLower(name));
    return found == servers.end() ? nullptr : &found->second;
}

void Setting::AddServerInfo(ServerInfo info) {
    std::string key = engine::ToLower(info.Name);
    servers.insert_or_assign(std::move(key), std::move(info));
}

void Setting::OnInit(AppDelegator*) {
    bFullScreen = engine::Screen::IsFullScreen();
    servers.clear();
    for (std::size_t i = 0; i < TypicalServerNum; ++i)
        AddServerInfo({ServerInfo::Location::Local, TypicalServerNames[i], TypicalServerAddress[i]});
    ComputeScalers();
}

void Setting::OnUpdate() {
    if (engine::Screen::IsFullScreen() != bFullScreen) {
        bFullScreen = !bFullScreen;
        AppManager::Broadcast(SigChangeFullScreen(bFullScreen));
    }
    const auto display = MainDisplay();
    if (display.Width == engine::Screen::Width() && display.Height == engine::Screen::Height()) return;
    AppManager::GetDeviceCapability().RefreshDisplayStatus();
    ComputeScalers();
    AppManager::Broadcast(SigChangeResolution(ActualScreenWidth(), ActualScreenHeight()));
}

void Setting::ComputeScalers() {
    actualScreenSizeScaler = engine::Length(ActualScreenSize()) / engine::Length(TargetScreenSize());
    actualScreenSizeScalerW = GuiScalerWidth();
    actualScreenSizeScalerH = GuiScalerHeight();
}

}  // namespace Quon::Sys
