#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Routine.h"
#include "framework/CustomBehaviour.h"

class GameInvitation;
class ScreenDpiController;
class TableContainer;
class UISafeAreaManager;

namespace Quon {
class ConstConfig;
class ISystem;
class Signal;
class WebApiManager;
struct ForceUpdateInfo;
namespace BinarySheet {
template <class T>
class Accessor;
}
namespace FX {
class IEffectPlayer;
}
}  // namespace Quon

namespace Tavro {
class StatusBarController;
}

namespace Ostravins {
class Config;
class HWProperty;
class VersionController;
namespace Master {
struct BuiltinDefinesMaster;
struct BuiltinWebApiErrorMessage;
struct Message;
struct SoundRequest;
}  // namespace Master
}  // namespace Ostravins

/// The one component that lives for the whole run: owns the system modules, the settings, the boot configuration, the
/// web API and the master data, and steps them. Every scene root waits until it is Ready.
class AppDelegator : public Tavro::CustomBehaviour {
public:
    enum class InitState : int {
        InitNoDialog,        // the built-in sheets are not there yet, so no dialog can be shown
        InitWithDialog,      // the boot configuration is being fetched
        SelectServer,        // a server entry must be applied
        InitializeOrRefreshVersionController,
        VersionController,   // master data and manifest are being refreshed
        Ready
    };
    enum class SystemModuleNo : int { AppManager, Setting, LevelManager, InputManager, SoundManager, Tool };

    template <class Row>
    using Accessor = std::shared_ptr<Quon::BinarySheet::Accessor<Row>>;

    AppDelegator();
    ~AppDelegator() override;

    /// Makes it if there is none; the splash scene alone passes true.
    static AppDelegator* Create(bool isSplashBoot);
    static AppDelegator* Instance() { return instance; }

    // --- start-up
    InitState InitStateValue() const { return initState; }
    bool IsReady() const { return initState == InitState::Ready; }
    bool IsSplashBoot() const { return isSplashBoot; }
    void SplashBootWithDialogPhase() { splashBootWithDialogPhase = true; }
    void ApplyServer(const std::string& serverName, const std::string& overrideIpAddress = "");
    void SetServer();
    /// For scenes that may be the first one: applies a server if none was. One that the boot configuration does not
    /// know, or none, means its usual one.
    engine::Routine WaitUntilReady(std::string serverName = "");
    void SetPreviewMode();
    void ReloadMaster(engine::Action inReloadMasterVersionCallback);
    /// Whoever asked for a reload that is under way has gone. The next one begins anew.
    void EndReload();
    bool IsReadyToReloadMaster() const { return IsReady(); }

    // --- what it owns
    const std::string& AppVersion() const { return appVersion; }
    Ostravins::HWProperty* HWPropertyInstance() const { return hwProperty.Get(); }
    Ostravins::Config* ConfigInstance() const { return config.Get(); }
    /// None until the boot configuration has come.
    Quon::ConstConfig* ConstConfigInstance() const { return constConfig.Get(); }
    Quon::WebApiManager* WebApiManagerInstance() const { return webApiManager; }
    Ostravins::VersionController* VersionControllerValue() const { return versionController.Get(); }
    ::TableContainer* TableContainer() const { return tableContainer.Get(); }
    const Accessor<Ostravins::Master::SoundRequest>& BuiltinSoundRequestAccessor() const { return builtinSoundRequest; }
    const Accessor<Ostravins::Master::Message>& BuiltintMsgAccessor() const { return builtinMessage; }
    /// A text that is there before the master data; "" while the sheet is not.
    std::string BuiltinMessage(std::uint32_t id) const;
    const Accessor<Ostravins::Master::BuiltinWebApiErrorMessage>& BuiltinWebApiErrorMsgAccessor() const {
        return builtinWebApiError;
    }
    const Accessor<Ostravins::Master::BuiltinDefinesMaster>& BuiltinDefineMasterAccessor() const {
        return builtinDefines;
    }
    Tavro::StatusBarController* StatusBarController() const { return statusBarController.Get(); }
    engine::Vec2 ScreenDefaultSize() const { return screenDefaultSize; }
    float UserSettingScale() const { return userSettingScale; }
    UISafeAreaManager* SafeAreaManager() const { return safeAreaManager.Get(); }
    GameInvitation* Invitation() const { return invitation.Get(); }
    PROPERTY(bool, IsCheckFirstAnnounce, false)

public:
    // --- services used across the game
    /// The server's present time, in ticks of 100 ns since the year 1.
    std::int64_t ServerTime() const;
    /// An answer tells whole seconds, and when it was sent: `way` seconds ago at most. The running clock goes on as
    /// long as it agrees, since battles count by it.
    void UpdateAPITime(std::uint32_t unixTime, double way = 0);
    /// By how many ticks answers have set the clock. A battle that is under way doesn't go along.
    PROPERTY(std::int64_t, TimeSet, 0)
    /// The clock is behind by that many ticks.
    void CatchUp(std::int64_t ticks);
    /// When the server's day begins, as the town's top screen was told.
    PROPERTY(std::uint32_t, ServerTimeBase, 0)

public:
    void BroadcastSignal(const Quon::Signal& signal);
    bool CheckAndForceUpdate();
    void ForceUpdate(const Quon::ForceUpdateInfo& forceUpdateInfo);
    static bool IsNeedVersionUp(std::string_view curVersion, std::string_view needVersion);
    void Maintenance();
    /// Whether the player still has a notice of the system before him.
    static bool IsNoticeOpen();
    void SpecErrorDialog();
    void DownloadRetryDialog(engine::Action btnCallback);
    /// Runs it once the settings are on disk. Until then the player reads why they aren't.
    void WhenSaved(bool isSaved, engine::Action then);
    void ApplicationQuitDialog();
    bool CheckAndAndroidStoragePermission(const Accessor<Ostravins::Master::Message>& msgAccessor);
    static bool IsNotSupportedDevice();
    void SetResolution(int resolutionId);
    void SetFrameRateSetting(int frameRateId);
    static int GetMajorVersionFromText(std::string_view text) { return GetVersionFromText(text, 0); }
    static int GetMinorVersionFromText(std::string_view text) { return GetVersionFromText(text, 1); }
    static int GetBugFixVersionFromText(std::string_view text) { return GetVersionFromText(text, 2); }
    static int GetVersionFromText(std::string_view text, int index);
    static std::string GetAuthenticate(std::string_view username, std::string_view password);
    void GameRestart();

    void OnMade();
    void OnStart();
    void OnFrame();
    void OnLateFrame();
    void OnPause(bool paused);
    void OnQuit();
    void OnDestroy();

private:
    static inline engine::Ref<AppDelegator> instance;
    engine::Routine StartUp();
    engine::Routine LoadConstConfig();

    InitState initState = InitState::InitNoDialog;
    bool isSplashBoot = false, splashBootWithDialogPhase = false, isPaused = false, isStarted = false;
    std::array<Quon::ISystem*, 5> systemModules{};
    Quon::FX::IEffectPlayer* effectPlayer = nullptr;
    std::string appVersion;
    engine::Own<Ostravins::HWProperty> hwProperty;
    engine::Own<Ostravins::Config> config;
    engine::Own<Quon::ConstConfig> constConfig;
    engine::Ref<Quon::WebApiManager> webApiManager;
    engine::Own<Ostravins::VersionController> versionController;
    engine::Own<::TableContainer> tableContainer;
    Accessor<Ostravins::Master::SoundRequest> builtinSoundRequest;
    Accessor<Ostravins::Master::Message> builtinMessage;
    Accessor<Ostravins::Master::BuiltinWebApiErrorMessage> builtinWebApiError;
    Accessor<Ostravins::Master::BuiltinDefinesMaster> builtinDefines;
    engine::Own<Tavro::StatusBarController> statusBarController;
    engine::Vec2 screenDefaultSize{0, 0};
    float userSettingScale = 1;
    engine::Own<UISafeAreaManager> safeAreaManager;
    engine::Own<ScreenDpiController> dpiController;
    engine::Own<GameInvitation> invitation;
    engine::Action reloadMasterVersionCallback;
    std::uint32_t lastAPIResponseTime = 0;
    double lastAPIRealTime = 0;
    std::vector<std::string> serverNames;
};
