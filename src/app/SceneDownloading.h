#pragma once

#include <cstdint>
#include <memory>

#include "engine/Routine.h"
#include "framework/CustomBehaviour.h"
#include "framework/StateMachine.h"

class CustomVideoPlayer;
class DownLoadProgressUI;

namespace AssetBundles {
class AssetBundleSmartDownloadOperation;
class AssetBundleVirtualStorage;
}  // namespace AssetBundles

/// Fetches every file that is missing, behind a movie and a bar, and goes on to the town.
class SceneDownloading : public Tavro::CustomBehaviour {
public:
    static constexpr std::uint32_t SectorSize = 0x4000;

    /// Whether the device has room for what is missing. A free space below 0 is unknown, and counts as enough.
    static bool HasEnoughSpace(const AssetBundles::AssetBundleVirtualStorage* virtualStorage, std::uint32_t sectorSize,
                               std::int64_t& myFreeSpace, std::int64_t& totalRequireSize, std::int64_t& requireSize);
    static std::string SpaceText(std::int64_t bytes);
    static void NotEnoughSpaceDialog(std::int64_t totalRequireSize, engine::Action btnCallback);

    void OnMade();
    void OnStart();
    void OnFrame();
    void OnDestroy();

private:
    using Signal = Quon::FiniteStateMachine::Signal;

    engine::Routine StartUp();
    engine::Routine CheckAccount();
    void StateNormal(Signal signal);
    void StartDownload();
    void Download();
    void Jump(const char* scene);

    PART(CustomVideoPlayer, videoPlayer);
    PART(DownLoadProgressUI, dlUI);
    Quon::FiniteStateMachine state;
    std::shared_ptr<AssetBundles::AssetBundleSmartDownloadOperation> downloadOperation;
    float maxTextProgress = 0, startProgress = 0;
    bool isFadeIn = false, isPaused = false, isRefused = false;
};
