#include "app/VersionController.h"

#include <algorithm>
#include <set>

#include "app/AppDelegator.h"
#include "app/AssetBundleManager.h"
#include "app/AssetBundleSmartDownloadOperation.h"
#include "app/AssetBundleVirtualStorage.h"
#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/Strings.h"
#include "gameplay_common/ServerCall.h"
#include "masterdata/MasterSet.h"
#include "masterdata/TableDefines.h"
#include "webapi/Version.h"

namespace Ostravins {

using AssetBundles::AssetBundleManager;

namespace {
constexpr std::string_view masterBundle = "master";

struct Group {
    const char* name;
    int Config::Version::*number;
    std::vector<Config::AssetBundleDetail> Config::Version::*files;
};
constexpr Group groups[] = {
    {VersionController::GroupMaster, &Config::Version::Master, &Config::Version::MasterAbds},
    {VersionController::GroupStandard, &Config::Version::Standard, &Config::Version::StandardAbds},
    {VersionController::GroupExtra, &Config::Version::Extra, &Config::Version::ExtraAbds}};
const Group* FindGroup(std::string_view name) {
    const auto found = std::ranges::find(groups, name, &Group::name);
    return found == std::end(groups) ? nullptr : found;
}
}  // namespace

AssetBundles::AssetBundleFileInfo Config::AssetBundleDetail::CreateAssetBundleManagerFileInfo(
    AssetBundles::AssetBundleFileInfo_State state, const std::string& directory, int directoryVersion) const {
    return {state, directory, directoryVersion, Hash, Size, Detail, CipherMode, CipherSalt, CipherIV, Compression};
}

VersionController::VersionController(int inDownloadTimeout, int unifiedVersion)
    : downloadTimeout(inDownloadTimeout), unifiedVersion(unifiedVersion) {}
VersionController::~VersionController() = default;

void VersionController::Refresh(LoadedCallback inLoadedCallback) {
    loadedCallback = std::move(inLoadedCallback);
    failures = 0;
    waitLeft = 0;
    state = State::InitializeGetCurrentAll;
}

void VersionController::UpdateLogic() {
    switch (state) {
        case State::InitializeGetCurrentAll:
            waitLeft -= engine::Clock::Get().RealDelta().InSeconds();
            // Another refusal would open its notice anew under the player's finger.
            if (waitLeft <= 0 && !AppDelegator::IsNoticeOpen()) RequestCurrentAll();
            return;
        case State::InitializeAssetBundleManager: StartManifest(); [[fallthrough]];
        case State::AssetBundleManager:
            if (!IsDownloaded(manifestOperation, State::AssetBundleManagerDownloadErrorDiaglog)) return;
            StartMaster();
            if (state != State::InitMaster) return;
            [[fallthrough]];
        case State::InitMaster:
            if (!IsDownloaded(masterDownloadOperation, State::MasterDownloadErrorDiaglog)) return;
            InitMaster();
            [[fallthrough]];
        case State::Master:
            if (auto* storage = AssetBundleManager::VirtualStorage(); storage && storage->IsLost(masterBundle))
                return StartOver(masterBundle);
            downloadingMasterSet->Update();
            if (!downloadingMasterSet->IsDone()) return;
            state = State::PreReady;
            [[fallthrough]];
        case State::PreReady: {
            const auto callback = std::exchange(loadedCallback, nullptr);
            const auto set = std::exchange(downloadingMasterSet, nullptr);
            const auto version = std::exchange(downloadingVersion, {});
            state = State::Ready;
            if (callback) callback(set, version);
            return;
        }
        default: return;
    }
}

void VersionController::TryAgainLater() {
    // A server that refuses must not be asked again each frame.
    waitLeft = std::min(1 << std::min(failures++, 5), 30);
    state = State::InitializeGetCurrentAll;
}

void VersionController::RequestCurrentAll() {
    state = State::GetCurrentAll;
    ServerCall::Ask<WebApi::Version::VersionGetCurrentAllResponse>(
        this,
        [](auto received, auto failed) {
            WebApi::Version::GetCurrentAll(AssetBundles::Utility::GetPlatformWithDetailName(), received, failed);
        },
        [this](const auto* answer) { answer ? OnCurrentAll(*answer) : TryAgainLater(); });
}

void VersionController::OnCurrentAll(const WebApi::Version::VersionGetCurrentAllResponse& answer) {
    const auto* storage = AssetBundleManager::VirtualStorage();
    const bool hasVersion = storage && storage->HasVersion();
    Config::Version version;
    std::set<std::string> names;  // in lower case; thousands of files would make a search of each slow
    for (const auto& file : answer.Versions) {
        const Group* group = file.group.IsAbsent() ? nullptr : FindGroup(file.group.Get());
        if (!group) continue;
        version.*group->number = hasVersion ? file.num : 0;
        if (!names.insert(engine::ToLower(file.name.Get())).second) {
            engine::LogWarning("the server lists the bundle " + file.name.Get() + " twice");
            continue;
        }
        (version.*group->files)
            .push_back({file.name, file.hash, file.size, file.detail, file.cipherMode, file.cipherSalt, file.cipherIV,
                        file.compression});
    }
    // Whatever a list lacks is deleted from the device. One without these two is no list.
    for (const std::string& needed : {std::string(AssetBundleManager::ManifestName()), std::string(masterBundle)})
        if (storage && !names.contains(engine::ToLower(needed))) return TryAgainLater();
    downloadingVersion = std::move(version);
    unifiedVersion = answer.UnifiedVersion;
    state = State::InitializeAssetBundleManager;
}

AssetBundles::AssetBundleFileInfos VersionController::MakeWholeAssetBundleFileInfos(const Config::Version& version) {
    AssetBundles::AssetBundleFileInfos infos;
    for (const Group& group : groups)
        for (const auto& file : version.*group.files)
            infos.emplace_back(
                file.Name, file.CreateAssetBundleManagerFileInfo(AssetBundles::AssetBundleFileInfo::State::RegisterOnly,
                                                                 group.name, version.*group.number));
    return infos;
}

void VersionController::StartManifest() {
    state = State::AssetBundleManager;
    manifestOperation = nullptr;
    auto* storage = AssetBundleManager::VirtualStorage();
    if (!storage) return;
    auto infos = MakeWholeAssetBundleFileInfos(downloadingVersion);
    const std::string manifest = AssetBundleManager::ManifestName();
    for (auto& [name, info] : infos)
        if (name == manifest) info.StateStoreLocalStorage();
    int unneeded = 0;
    storage->RefreshFromAssetBundleFileInfos(infos, unneeded);
    storage->DiscardIfDamaged(manifest);
    // Only this one: after a cache clear everything is selected, and the whole game would come without a progress bar.
    manifestOperation = storage->SyncDownload(downloadTimeout, std::span(&manifest, 1));
}

void VersionController::StartMaster() {
    manifestOperation = nullptr;
    masterDownloadOperation = nullptr;
    if (auto* storage = AssetBundleManager::VirtualStorage()) {
        if (!AssetBundleManager::LoadManifest()) return StartOver(AssetBundleManager::ManifestName());
        const std::string name(masterBundle);
        storage->SelectedAssetBundleStoreToStorage(std::span(&name, 1));
        storage->DiscardIfDamaged(name);
        masterDownloadOperation = storage->SyncDownload(downloadTimeout, std::span(&name, 1));
    }
    state = State::InitMaster;
}

void VersionController::StartOver(std::string_view badFile) {
    engine::LogError("the stored " + std::string(badFile) + " can't be used and is fetched again");
    if (auto* storage = AssetBundleManager::VirtualStorage()) storage->DiscardFile(badFile);
    downloadingMasterSet = nullptr;
    AskToStartOver(State::MasterDownloadErrorDiaglog);
}

void VersionController::AskToStartOver(State errorState) {
    state = errorState;
    AppDelegator::Instance()->DownloadRetryDialog(
        engine::Bind(this, [this] { state = State::InitializeGetCurrentAll; }));
}

void VersionController::RetryDownload(engine::Action again) {
    AppDelegator* app = AppDelegator::Instance();
    if (app && app->IsReady() && !AppDelegator::IsNoticeOpen())
        app->DownloadRetryDialog(engine::Bind(app, [app, again] {
            if (auto* storage = AssetBundleManager::VirtualStorage()) storage->EndFailedDownloads();
            app->ReloadMaster(again);
        }));
}

bool VersionController::IsDownloaded(const Download& download, State errorState) {
    if (!download || download->IsDone()) return true;
    if (!download->Error().empty()) AskToStartOver(errorState);
    return false;
}

void VersionController::InitMaster() {
    masterDownloadOperation = nullptr;
    downloadingMasterSet = std::make_shared<Quon::MasterSet>(
        TableDefines::allMasterInfos, TableDefines::AllMasterGroupInfos,
        [](const std::string& sheet) { engine::LogWarning("the sheet " + sheet + " is damaged"); });
    state = State::Master;
}

void VersionController::GetServerCurrent(VersionCallback versionCallback) {
    ServerCall::Ask<WebApi::Version::VersionGetCurrentResponse>(
        this, WebApi::Version::GetCurrent, [this, versionCallback](const auto* answer) {
            if (!answer || answer->Versions.empty()) return versionCallback(-1, -1, -1);
            Config::Version version;
            for (const auto& entry : answer->Versions)
                if (const Group* group = entry.group.IsAbsent() ? nullptr : FindGroup(entry.group.Get()))
                    version.*group->number = entry.num;
            versionCallback(version.Master, version.Standard, version.Extra);
            unifiedVersion = answer->UnifiedVersion;
        });
}

}  // namespace Ostravins
