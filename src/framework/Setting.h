#pragma once

#include <array>
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/Math.h"
#include "framework/ISystem.h"
#include "framework/Singleton.h"

namespace Quon::Sys {

/// Screen sizes against the size the game was designed for, the language, and a table of servers.
class Setting : public Tavro::Singleton<Setting>, public ISystem {
public:
    enum class Language : int { Unknown = -1, jp, en };
    enum class TypicalServer : int { Web, Game, Resource };
    struct ServerInfo {
        enum class Location : int { Local, Remote, Develop };
        Location Locate = Location::Local;
        std::string Name, Address;
    };
    static constexpr int TypicalServerNum = 3;
    static constexpr const char* AppVersionFormat = "ver{0}";

    static Language LanguageType() { return Instance()->language; }
    static std::string_view LanguageTypeName();

    static int TargetScreenWidth() { return Instance()->targetScreenWidth; }
    static int TargetScreenHeight() { return Instance()->targetScreenHeight; }
    static float TargetScreenAspect();
    static engine::Vec2 TargetScreenSize() { return {TargetScreenWidth(), TargetScreenHeight()}; }
    static void SetTargetScreenSize(int width, int height);
    static int ActualScreenWidth();
    static int ActualScreenHeight();
    static float ActualScreenAspect();
    static engine::Vec2 ActualScreenSize() { return {ActualScreenWidth(), ActualScreenHeight()}; }
    static float GuiScalerWidth();
    static float GuiScalerHeight();
    static engine::Mat4 GetAdjustGUIMatrix();
    /// Ratios of the diagonals, widths and heights when the screen last changed.
    static float ActualScreenSizeScaler() { return Instance()->actualScreenSizeScaler; }
    static float ActualScreenSizeScalerWidth() { return Instance()->actualScreenSizeScalerW; }
    static float ActualScreenSizeScalerHeight() { return Instance()->actualScreenSizeScalerH; }
    static bool IsFullScreen() { return Instance()->bFullScreen; }

    static const std::string& GetTypicalServerName(TypicalServer type);
    static const std::string& GetTypicalServerAddress(TypicalServer type);
    /// By name, whatever its letter case; none when it is unknown.
    static const ServerInfo* GetServerInfo(std::string_view name);
    static const ServerInfo* GetTypicalServerInfo(TypicalServer type) {
        return GetServerInfo(GetTypicalServerName(type));
    }
    void AddServerInfo(ServerInfo info);

    void OnSignal(const Signal&) override {}
    void OnInit(AppDelegator* app) override;
    void OnStart() override {}
    void OnDestroy() override {}
    void OnUpdate() override;

private:
    void ComputeScalers();

    Language language = Language::jp;
    std::unordered_map<std::string, ServerInfo> servers;
    int targetScreenWidth = 640, targetScreenHeight = 1136;
    float actualScreenSizeScaler = 1, actualScreenSizeScalerW = 1, actualScreenSizeScalerH = 1;
    bool bFullScreen = false;
};

}  // namespace Quon::Sys
