#include "app/AppDelegator.h"

#include "app/AssetBundleManager.h"
#include "app/Config.h"
#include "app/HWProperty.h"
#include "app/VersionController.h"
#include "engine/Assets.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Input.h"
#include "engine/Media.h"
#include "engine/Strings.h"
#include "engine/World.h"
#include "framework/AppManager.h"
#include "framework/ConstConfig.h"
#include "framework/InputManager.h"
#include "framework/LevelManager.h"
#include "framework/Setting.h"
#include "framework/SoundManager.h"
#include "framework/StatusBarController.h"
#include "framework/TimeBase.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "gameplay_common/GameSound.h"
#include "masterdata/Accessor.h"
#include "masterdata/BattleRows.h"
#include "masterdata/MasterManager.h"
#include "masterdata/MessageRows.h"
#include "masterdata/SoundRows.h"
#include "masterdata/TableContainer.h"
#include "platform_sdk/AttributionManager.h"
#include "platform_sdk/MorvathUtil.h"
#include "realtime/RelayManager.h"
#include "social/GameInvitation.h"
#include "ui/UISafeAreaManager.h"
#include "webapi/WebApiManager.h"

REGISTER_COMPONENT(AppDelegator)

using Ostravins::GameEffectPlayer;
using Quon::Sys::AppManager;

AppDelegator::AppDelegator() = default;
AppDelegator::~AppDelegator() = default;

AppDelegator* AppDelegator::Create(bool isSplashBoot) {
    if (instance) return instance;
    engine::SceneObject* object = engine::SceneObject::Make("AppDelegator");
    object->KeepAcrossScenes();
    AppDelegator* made = object->Add<AppDelegator>();
    made->isSplashBoot = isSplashBoot;
    return made;
}

void AppDelegator::OnMade() {
    instance = this;
    hwProperty = engine::MakeOwn<Ostravins::HWProperty>();
    config = engine::MakeOwn<Ostravins::Config>(*hwProperty);
    engine::World::Get().SetTargetFrameRate(config->IsMaxFps() ? 60 : 30);
    AssetBundles::AssetBundleManager::SetHiDetailAssetBundle(
        !hwProperty->IsLowMemory() && hwProperty->IsSupportAstcOrEtc2());
    Ostravins::GameSound::RemoveSoundPlayers();  // they play by the sound manager that goes
    systemModules = {AppManager::New(), Quon::Sys::Setting::New(), Quon::Sys::LevelManager::New(),
                     Quon::Sys::InputManager::New(), Quon::Sys::SoundManager::New()};
    AppManager::InvokeInit(systemModules, this);
    safeAreaManager = engine::MakeOwn<UISafeAreaManager>();
    invitation = engine::MakeOwn<GameInvitation>();
    dpiController = engine::MakeOwn<ScreenDpiController>();
    AttributionManager::Init();
    tableContainer = engine::MakeOwn<::TableContainer>();
    // A battle colours it; no scene begins in another one's light.
    engine::World::Get().SceneChanged.Add(engine::Bind(this, [] { engine::AmbientLight::Get() = {}; }));
}

void AppDelegator::OnStart() { StartRoutine(StartUp()); }

engine::Routine AppDelegator::StartUp() {
    appVersion = engine::Device::Get().applicationVersion;
    screenDefaultSize = {static_cast<float>(engine::Screen::Width()), static_cast<float>(engine::Screen::Height())};
    invitation->Init(false, 0, "");
    dpiController->Init();
    SetResolution(config->OptionGraphicQuality());
    AppManager::InvokeStart(systemModules);

    engine::SceneObject* object = engine::SceneObject::Make("WebApiManager", Object());
    webApiManager = object->Add<Quon::WebApiManager>();
    Quon::WebApiManager::SetInstance(webApiManager);
    GameEffectPlayer::Instance()->Init(hwProperty->IsLowMemory() || !hwProperty->IsSupportAstcOrEtc2());
    effectPlayer = GameEffectPlayer::Instance();
    Quon::Sys::RelayManager::Init();

    const char* const sheets[] = {"Master/BuildinSoundRequest.bin", "Master/BuildinMessage.bin",
                                  "Master/BuiltinWebApiErrorMessage.bin", "Master/BuiltinDefinesMaster.bin"};
    std::vector<engine::AssetRequestPtr> loads;
    for (const char* sheet : sheets) loads.push_back(engine::Resources::LoadAsync(sheet));
    for (const auto& load : loads) co_await engine::Until(load);
    const auto bytes = [&](std::size_t index) {
        const auto asset = loads[index]->As<engine::BytesAsset>();
        return asset ? asset->bytes : std::vector<std::uint8_t>();
    };
    using namespace Quon::BinarySheet;
    builtinSoundRequest = std::make_shared<Quon::BinarySheet::Accessor<Ostravins::Master::SoundRequest>>(bytes(0));
    builtinMessage = std::make_shared<Quon::BinarySheet::Accessor<Ostravins::Master::Message>>(bytes(1));
    builtinWebApiError =
        std::make_shared<Quon::BinarySheet::Accessor<Ostravins::Master::BuiltinWebApiErrorMessage>>(bytes(2));
    builtinDefines = std::make_shared<Quon::BinarySheet::Accessor<Ostravins::Master::BuiltinDefinesMaster>>(bytes(3));
    statusBarController = engine::MakeOwn<Tavro::StatusBarController>();
    initState = InitState::InitWithDialog;

    if (isSplashBoot) {
        while (!splashBootWithDialogPhase) co_await engine::NextFrame();
        if (hwProperty->IsNotSupportedDevice()) {
            SpecErrorDialog();
            for (;;) co_await engine::NextFrame();  // the game goes no further here
        }
    }
    co_await LoadConstConfig();
    initState = InitState::SelectServer;
    isStarted = true;
}

void AppDelegator::OnFrame() {
    if (!isStarted) return;
    AppManager::InvokeUpdate(systemModules);
    if (effectPlayer) effectPlayer->UpdateLogic();
    Quon::MasterManager::Instance()->Update();
    Quon::Sys::RelayManager::Update();
}

void AppDelegator::OnLateFrame() {
    if (!isStarted) return;
    if (initState == InitState::InitializeOrRefreshVersionController) {
        if (!versionController)
            versionController = engine::MakeOwn<Ostravins::VersionController>(constConfig->Current().DownloadTimeout);
        versionController->Refresh(
            [this](std::shared_ptr<Quon::MasterSet> set, const Ostravins::Config::Version& version) {
                if (set) {
                    auto* masters = Quon::MasterManager::Instance();
                    masters->Attach(std::move(set));
                    config->UpdateVersion(version);
                    tableContainer->Reload(*masters->Current(), masters->CurrentGroup());
                }
                engine::RunGuarded("master reload", reloadMasterVersionCallback);
                initState = InitState::Ready;
            });
        initState = InitState::VersionController;
    }
    if (versionController) versionController->UpdateLogic();
}

void AppDelegator::OnPause(bool paused) {
    if (paused) {
        if (IsReady()) config->Save();  // phones seldom say that they quit
    } else {
        AttributionManager::MeasureSession();
        // A notice leads to the title, which asks by itself: nothing must lead there before the logo does.
        if (isPaused && IsReady()) MorvathUtil::Instance()->CheckAndShowDialogByVEMOEvent();
    }
    isPaused = paused;
}

void AppDelegator::OnQuit() {
    if (IsReady()) config->Save();
}

void AppDelegator::OnDestroy() {
    if (effectPlayer) effectPlayer->Destroy();
    effectPlayer = nullptr;
    AppManager::InvokeDestroy(systemModules);
    systemModules = {};
}

void AppDelegator::ReloadMaster(engine::Action inReloadMasterVersionCallback) {
    reloadMasterVersionCallback = std::move(inReloadMasterVersionCallback);
    initState = InitState::InitializeOrRefreshVersionController;
}

void AppDelegator::EndReload() {
    if (!versionController || initState < InitState::InitializeOrRefreshVersionController || IsReady()) return;
    reloadMasterVersionCallback = nullptr;
    versionController = engine::MakeOwn<Ostravins::VersionController>(
        constConfig->Current().DownloadTimeout, versionController->UnifiedVersion());
    initState = InitState::Ready;
}

std::int64_t AppDelegator::ServerTime() const {
    const double passed = engine::Clock::Get().RealNow().InSeconds() - lastAPIRealTime;
    return Quon::TimeBase::GetDateTimeFromUnixTime(lastAPIResponseTime) +
           static_cast<std::int64_t>(passed * engine::TicksPerSecond + 0.5);
}

void AppDelegator::UpdateAPITime(std::uint32_t unixTime, double way) {
    // A clock that is behind it is wrong, one that is a little ahead is not.
    const auto longestWay = static_cast<std::int64_t>(std::max(way + 1, 5.0) * engine::TicksPerSecond);
    const std::int64_t ahead = ServerTime() - Quon::TimeBase::GetDateTimeFromUnixTime(unixTime);
    if (lastAPIResponseTime != 0 && ahead >= 0 && ahead < longestWay) return;
    SetTimeSet(TimeSet() - ahead);
    lastAPIResponseTime = unixTime;
    lastAPIRealTime = engine::Clock::Get().RealNow().InSeconds();
}

void AppDelegator::CatchUp(std::int64_t ticks) {
    lastAPIRealTime -= static_cast<double>(ticks) / engine::TicksPerSecond;
}

void AppDelegator::BroadcastSignal(const Quon::Signal& signal) { AppManager::Broadcast(signal); }

bool AppDelegator::IsNotSupportedDevice() { return Ostravins::HWProperty().IsNotSupportedDevice(); }

void AppDelegator::SetResolution(int resolutionId) {
    dpiController->SetResolution(resolutionId);
    userSettingScale = dpiController->UserSettingScale();
}

void AppDelegator::SetFrameRateSetting(int frameRateId) {
    config->SetIsMaxFps(frameRateId == 0);
    config->Save();
    engine::World::Get().SetTargetFrameRate(config->IsMaxFps() ? 60 : 30);
}

int AppDelegator::GetVersionFromText(std::string_view text, int index) {
    const auto fields = engine::Split(text, '.');
    int number = 0;
    if (index >= 0 && index < static_cast<int>(fields.size()))
        engine::ParseNumber(fields[static_cast<std::size_t>(index)], number);
    return number;
}

std::string AppDelegator::GetAuthenticate(std::string_view username, std::string_view password) {
    const std::string pair = std::string(username) + ":" + std::string(password);
    return "Basic " + engine::ToBase64({reinterpret_cast<const std::uint8_t*>(pair.data()), pair.size()});
}

void AppDelegator::GameRestart() { engine::World::Get().LoadScene("Splash"); }
