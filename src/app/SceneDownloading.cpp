#include "app/SceneDownloading.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "app/AssetBundleManager.h"
#include "app/AssetBundleSmartDownloadOperation.h"
#include "app/AssetBundleVirtualStorage.h"
#include "app/BuiltinText.h"
#include "app/Config.h"
#include "app/DownLoadProgressUI.h"
#include "app/GameRecoveryManager.h"
#include "app/UserDataContainer.h"
#include "app/VersionController.h"
#include "engine/Assets.h"
#include "engine/Input.h"
#include "engine/Media.h"
#include "engine/Strings.h"
#include "framework/ConstConfig.h"
#include "framework/FadeController.h"
#include "framework/LevelManager.h"
#include "framework/StorageInfo.h"
#include "gameplay_common/BattleType.h"
#include "gameplay_common/GameSound.h"
#include "story/tutorial/TutorialManager.h"
#include "ui/CommonUI.h"
#include "ui/CustomVideoPlayer.h"
#include "ui/HomeUIDialog.h"
#include "ui/InputMask.h"
#include "ui/OpenWindow.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Player.h"
#include "webapi/WebApiError.h"

REGISTER_SCENE("Downloading", SceneDownloading)

using AssetBundles::AssetBundleManager;
using AssetBundles::AssetBundleVirtualStorage;

namespace {
constexpr float fadeTime = 1.5f;
constexpr const char* videoFileName = "Movie/ostravins_download";
constexpr int maxVideoPlayWaitTimeoutCount = 240;
}  // namespace

void SceneDownloading::OnMade() { AppDelegator::Create(false); }
void SceneDownloading::OnStart() { StartRoutine(StartUp()); }

engine::Routine SceneDownloading::StartUp() {
    AppDelegator* app = AppDelegator::Instance();
    co_await app->WaitUntilReady("Dev01");
    co_await CheckAccount();
    if (isRefused) {
        // Some refusals are left to the screens, and here is none that would tell him.
        if (!AppDelegator::IsNoticeOpen()) {
            CommonUI::Instance()->SetSystemDialogRoot();
            CommonUI::Instance()->SystemDialog()->OpenMessageSingleDialogAfterCloseMessage(
                "", BuiltinText("Msg_Buildin_10009800"), BuiltinText("Msg_Buildin_10006700"), nullptr);
        }
        while (AppDelegator::IsNoticeOpen()) co_await engine::NextFrame();
        Ostravins::WebApi::WebApiError::JumpToTitle();
        co_return;
    }

    const auto storage = [] { return AssetBundleManager::VirtualStorage(); };
    if (storage()) {
        storage()->ForgetGoneFiles();
        storage()->DeleteUnnessaryFiles();  // their room may be needed
    }
    const bool isComplete = !storage() || storage()->IsAllAssetBundleStoreToLocalStorage();
    if (isComplete && !UserDataContainer::Instance()->IsTutorialPlaying() &&
        app->ConfigInstance()->UnfinishedBattle() == Ostravins::BattleType::None) {
        CommonUI::Instance()->StartLogic();
        Jump("Home");
        co_return;
    }
    std::int64_t free = 0, total = 0, required = 0;
    if (storage() && !HasEnoughSpace(storage(), SectorSize, free, total, required)) {
        NotEnoughSpaceDialog(required, engine::Bind(this, [this] { Jump("Title"); }));
        co_return;
    }
    const auto animation = engine::Resources::LoadAsync("UI/Common_DownLoading"),
               movie = engine::Resources::LoadAsync(videoFileName);
    while (!animation->IsDone() || !movie->IsDone()) co_await engine::NextFrame();
    dlUI->Init(animation->As<engine::Template>().get());
    if (isComplete) dlUI->ShowNothingToLoad();
    videoPlayer->SetVideoClip(movie->As<engine::VideoClip>());
    videoPlayer->Prepare();
    for (int frames = 0;
         videoPlayer->StateValue() == CustomVideoPlayer::State::Prepareing && frames < maxVideoPlayWaitTimeoutCount;
         ++frames)
        co_await engine::NextFrame();
    videoPlayer->Play();
    state.Transition({this, &SceneDownloading::StateNormal});
    CommonUI::Instance()->FadeCtrl()->FadeIn(fadeTime, engine::Bind(this, [this] { isFadeIn = true; }));
}

/// What the title left out when it had to load the master data again.
engine::Routine SceneDownloading::CheckAccount() {
    using namespace Ostravins::WebApi;
    auto isDone = std::make_shared<bool>(false);
    const auto goOn = [isDone] { *isDone = true; };
    const auto isAnswered = [this, isDone] { return isRefused || std::exchange(*isDone, false); };
    const auto refuse = [this] { isRefused = true; };
    GameRecoveryManager::CheckUnfinishedQuestBattle(
        engine::Bind(this,
                     [goOn](bool isFound, const GameRecoveryManager::QuestBody& quest) {
                         GameRecoveryManager::Remember(isFound, quest);
                         goOn();
                     }),
        engine::Bind(this, refuse));
    co_await isAnswered;
    if (isRefused) co_return;
    const auto unfinished = std::make_shared<GameRecoveryManager::WorldBody>();
    GameRecoveryManager::CheckUnfinishedWorldBattle(
        engine::Bind(this,
                     [goOn, unfinished](bool isFound, const GameRecoveryManager::WorldBody& world) {
                         if (isFound) *unfinished = world;
                         goOn();
                     }),
        engine::Bind(this, refuse));
    co_await isAnswered;
    if (isRefused) co_return;
    TutorialManager::CheckStories(engine::Bind(this, goOn), engine::Bind(this, refuse));
    co_await isAnswered;
    GameRecoveryManager::Remember(unfinished->wID != 0, *unfinished);
}

void SceneDownloading::OnFrame() {
    if (isFadeIn) state.UpdateLogic();
    // There is nothing to go back to, but what asks can be answered.
    const CommonUI* overlay = CommonUI::Existing();
    if (engine::Input::KeyPressed(engine::Key::Back) && overlay && !overlay->InputMask()->IsMaskActive())
        OpenWindow::CloseUppermost();
}

void SceneDownloading::OnDestroy() {
    state.Transition(nullptr);
    dlUI->SeqenceFinish();
}

void SceneDownloading::Jump(const char* scene) {
    if (auto* music = Ostravins::GameSound::FindSoundPlayer(Ostravins::GameSound::PlayerType::BuildinBgm))
        music->FadeOut(fadeTime);
    Quon::Sys::LevelManager::JumpScene(scene, false, true, true);
}

void SceneDownloading::StateNormal(Signal signal) {
    if (signal == Signal::Enter) return StartDownload();
    if (signal == Signal::Execute) return Download();
    downloadOperation = nullptr;
    if (auto* storage = AssetBundleManager::VirtualStorage()) storage->DeleteUnnessaryFiles();
}

void SceneDownloading::StartDownload() {
    downloadOperation = nullptr;
    if (auto* storage = AssetBundleManager::VirtualStorage()) {
        storage->AllAssetBundleStoreToStorage(true);
        downloadOperation =
            storage->SyncDownload(AppDelegator::Instance()->ConstConfigInstance()->Current().DownloadTimeout);
    }
    startProgress = maxTextProgress;
}

void SceneDownloading::Download() {
    auto* storage = AssetBundleManager::VirtualStorage();
    const bool isOver = !downloadOperation || downloadOperation->IsDone();
    // Without the last file the town would wait for ever.
    const bool hasFailed =
        isOver ? storage && !storage->IsAllAssetBundleStoreToLocalStorage() : !downloadOperation->Error().empty();
    if (hasFailed) Ostravins::VersionController::RetryDownload(engine::Bind(this, &SceneDownloading::StartDownload));
    const bool isAsked = hasFailed && AppDelegator::IsNoticeOpen();
    if (isAsked != std::exchange(isPaused, isAsked)) {
        isAsked ? videoPlayer->Pause() : videoPlayer->Play();
        isAsked ? dlUI->Pause() : dlUI->Resume();
    }
    if (hasFailed) return;
    // A file that begins anew does not move the bar back, and the last bytes come before the last file is in its place.
    maxTextProgress =
        isOver ? 1
               : std::max(maxTextProgress,
                          std::min(startProgress + (1 - startProgress) * downloadOperation->Progress(), 0.999f));
    dlUI->SetTextProgress(maxTextProgress);
    dlUI->SetSliderProgress(maxTextProgress);
    if (!isOver) return;
    CommonUI::Instance()->StartLogic();
    CommonUI::Instance()->FadeCtrl()->FadeOut(fadeTime, engine::Bind(this, [this] {
                                                  videoPlayer->Stop();
                                                  Jump("Home");
                                              }));
    state.Transition(nullptr);
}

bool SceneDownloading::HasEnoughSpace(const AssetBundleVirtualStorage* virtualStorage, std::uint32_t sectorSize,
                                      std::int64_t& myFreeSpace, std::int64_t& totalRequireSize,
                                      std::int64_t& requireSize) {
    myFreeSpace = Tavro::StorageInfo::GetFreeSpace(virtualStorage->RootDir());
    totalRequireSize = requireSize = 0;
    std::int64_t largestCompressed = 0;  // it must also be decoded
    const auto names = virtualStorage->GetAllAssetBundleNames(true);
    for (const std::string& name : names) {
        const auto* detail = virtualStorage->GetFileDetail(name);
        if (!detail || !detail->FileInfo) continue;  // the server doesn't list it, so it can't be fetched either
        const std::int64_t size = (std::int64_t{detail->FileInfo->Size} + sectorSize - 1) / sectorSize * sectorSize;
        totalRequireSize += size;
        if (detail->IsExists()) continue;
        requireSize += size;
        if (detail->FileInfo->Compression != 0) largestCompressed = std::max(largestCompressed, size);
    }
    requireSize += largestCompressed;
    return !names.empty() && (requireSize == 0 || myFreeSpace < 0 || requireSize < myFreeSpace);
}

std::string SceneDownloading::SpaceText(std::int64_t bytes) {
    constexpr std::int64_t megabyte = 1 << 20;
    return engine::FormatText(BuiltinText("Msg_Buildin_10006600"), (bytes + megabyte - 1) / megabyte);
}

void SceneDownloading::NotEnoughSpaceDialog(std::int64_t totalRequireSize, engine::Action btnCallback) {
    CommonUI::Instance()->SetSystemDialogRoot();
    CommonUI::Instance()->SystemDialog()->OpenMessageSingleDialogAfterCloseMessage(
        BuiltinText("Msg_Buildin_10006500"), SpaceText(totalRequireSize), BuiltinText("Msg_Buildin_10006700"),
        std::move(btnCallback));
}
