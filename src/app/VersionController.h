#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "app/AssetBundleFileInfo.h"
#include "app/Config.h"
#include "engine/Callback.h"

namespace AssetBundles {
class AssetBundleSmartDownloadOperation;
}
namespace Quon {
class MasterSet;
}
namespace Ostravins::WebApi::Version {
struct VersionGetCurrentAllResponse;
}

namespace Ostravins {

/// Keeps master data and the bundle store in step with the game server: fetches the list of all files, then the
/// manifest and the master bundle, and makes a new master set out of them.
class VersionController : public engine::Referable {
public:
    enum class State : int {
        None,
        InitializeGetCurrentAll,
        GetCurrentAll,
        InitializeAssetBundleManager,
        AssetBundleManagerDownloadErrorDiaglog,
        AssetBundleManager,
        InitMaster,
        MasterDownloadErrorDiaglog,
        Master,
        PreReady,
        Ready
    };
    using LoadedCallback = std::function<void(std::shared_ptr<Quon::MasterSet>, const Config::Version&)>;
    using VersionCallback = engine::Callback<void(int master, int standard, int extra)>;
    static constexpr const char* GroupMaster = "Master";
    static constexpr const char* GroupStandard = "Standard";
    static constexpr const char* GroupExtra = "Extra";

    /// `unifiedVersion`: as the server told it last, since each call names it.
    explicit VersionController(int inDownloadTimeout, int unifiedVersion = 0);
    ~VersionController() override;

    /// The callback belongs to whoever owns this controller.
    void Refresh(LoadedCallback inLoadedCallback);
    void UpdateLogic();
    bool IsPossibleToRefresh() const { return state == State::None || state == State::Ready; }
    State StateValue() const { return state; }
    int UnifiedVersion() const { return unifiedVersion; }
    /// The one way on after a download that failed: the player presses "Retry", the server's list is read anew, since
    /// what an old one names may be gone, and `again` plans by it. Whoever waits asks in each frame; he is put off
    /// while something else is told or the list is being read.
    static void RetryDownload(engine::Action again);
    /// The three groups' present versions; -1 each when the server refuses.
    void GetServerCurrent(VersionCallback versionCallback);

    static AssetBundles::AssetBundleFileInfos MakeWholeAssetBundleFileInfos(const Config::Version& version);

private:
    using Download = std::shared_ptr<AssetBundles::AssetBundleSmartDownloadOperation>;

    void RequestCurrentAll();
    void OnCurrentAll(const WebApi::Version::VersionGetCurrentAllResponse& answer);
    void TryAgainLater();
    void StartManifest();
    void StartMaster();
    /// Whether the download has ended well.
    bool IsDownloaded(const Download& download, State errorState);
    void AskToStartOver(State errorState);
    void InitMaster();
    /// The store's copy can't be used: it is thrown away and everything begins anew.
    void StartOver(std::string_view badFile);

    State state = State::None;
    int downloadTimeout;
    Download manifestOperation, masterDownloadOperation;
    std::shared_ptr<Quon::MasterSet> downloadingMasterSet;
    Config::Version downloadingVersion;
    LoadedCallback loadedCallback;
    int unifiedVersion;
    int failures = 0;
    double waitLeft = 0;
};

}  // namespace Ostravins
