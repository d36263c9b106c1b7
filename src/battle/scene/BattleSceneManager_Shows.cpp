#include <fmt/format.h>

#include "app/AppDelegator.h"
#include "app/AssetBundleManager.h"
#include "app/UserDataContainer.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/hud/BattleUI.h"
#include "battle/hud/messages/BattleScreenTapAction.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleBgmManager.h"
#include "battle/scene/BattleCameraManager.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleExit.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/BattleTreasureManager.h"
#include "battle/scene/VictoryShow.h"
#include "battle/scene/WorldPartyManager.h"
#include "battle/world/MapManager.h"
#include "engine/Clock.h"
#include "framework/FadeController.h"
#include "framework/LevelManager.h"
#include "framework/StatusBarController.h"
#include "gameplay_common/DemoCamera.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/QuestRows.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"
#include "platform_sdk/AttributionManager.h"
#include "realtime/ActionHistoryManager.h"
#include "realtime/OstravinsSocket.h"
#include "story/tutorial/TutorialManager.h"
#include "ui/CommonUI.h"
#include "ui/CustomVideoPlayer.h"
#include "ui/InputMask.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Player.h"
#include "webapi/WebApiError.h"

using Ostravins::BattleType;
using Ostravins::GameSound;
using Util = OstravinsBattleUtil;

namespace {

constexpr float winMusicFadeTime = 1.5f;

/// The player has seen a story; the answer brings nothing new.
void SetRead(std::uint32_t storyId) { Ostravins::WebApi::Player::SetRead(storyId, nullptr, nullptr); }

void StopSounds(const engine::Ref<Ostravins::GameSoundPlayer>& player) {
    if (player) player->Stop();
}

Tavro::StatusBarController& StatusBar() { return *AppDelegator::Instance()->StatusBarController(); }

}  // namespace

// --- the movie of a map that the player has not seen yet

bool BattleSceneManager::CheckWorldMoviePlay(std::uint32_t& eventStoryId, std::string& movieName) const {
    Ostravins::Master::WorldBattleList battle;
    Sheet<Ostravins::Master::WorldBattleList> sheet;
    if (!TryGetWorldBattleList(stageId, battle, sheet)) return false;
    if (InputMask* mask = InputMask::Existing(); mask && UserDataContainer::Instance()->IsTutorialBattle())
        mask->ChangeLock(InputMask::LockType::NoneImage);  // the tutorial's own, until the battle begins
    eventStoryId = battle.MovieEventStoryId;
    movieName = battle.MovieNameValue(*sheet);
    if (eventStoryId == 0 || movieName.empty()) return false;
    engine::List<Ostravins::WebApi::Container::Story> stories = engine::Absent;
    Ostravins::Database::ClientDatabase::MyAccount()->GetStories(stories);
    return stories.IsAbsent() || !Ostravins::OstravinsSystemUtil::IsOnEventStoryStep(eventStoryId, stories);
}

void BattleSceneManager::NewMapMovie(Signal signal) {
    if (signal == Signal::Enter) {
        curState = State::NewMapMovie;
        SetRead(worldMovieEvStId);
        if (MoviePath().empty()) return ChangeState();  // opened for nothing, the screen would show an unfinished map
        StatusBar().Hide();
        BattleUI()->HideSafeAreaOutside();
        BattleUI()->CreateVideoPlayer();
        WhenClear(0, InThisState(&BattleSceneManager::PlayNewMapMovie));
    } else if (signal == Signal::Execute) {
        CustomVideoPlayer* video = BattleUI()->VideoPlayer();
        if (!video || video->LoopFlag() || video->StateValue() != CustomVideoPlayer::State::Finished) return;
        video->Stop();
        ChangeState();
    } else if (BattleUI()->VideoPlayer()) {
        WhenCovered(0.1f, engine::Bind(this, [this] {
                        StatusBar().DispTranslucent();
                        BattleUI()->DestroyVideoPlayer();
                        BattleUI()->ShowSafeAreaOutside();
                    }));
    }
}

std::string BattleSceneManager::MoviePath() const {
    const std::string name = worldMoviePath.substr(worldMoviePath.rfind('/') + 1);
    return AssetBundles::AssetBundleManager::GetNakeidFileFullPath(name, worldMoviePath);
}

void BattleSceneManager::PlayNewMapMovie() {
    CustomVideoPlayer* video = BattleUI()->VideoPlayer();
    if (!video) return ChangeState();
    video->SetLoopFlag(false);
    video->SetUrl(MoviePath());
    video->Play();
    BattleBgmManager()->PlayAreaBGM();
}

// --- a boss makes its entrance

void BattleSceneManager::BossStaging(Signal signal) {
    if (signal == Signal::Enter) return StartBossStaging();
    if (signal == Signal::Execute) {
        if (isStagingFinish || EnemyManager()->UpdateStagingEnemy()) return;
        isStagingFinish = true;
        return WhenCovered(0.25f, InThisState(&BattleSceneManager::ChangeState));
    }
    StatusBar().DispTranslucent();
    BattleUI()->ShowSafeAreaOutside();
    EnemyManager()->DeleteStagingModel();
    BattleCameraManager()->SwitchActiveCamera(Util::CameraType::Game);
    BattleCameraManager()->DestroyDemoCamera();
    BattleUI()->SetActiveScreenBtn(false);
    BattleUI()->ChangeUIType(BattleUI::UIType::Battle);
}

void BattleSceneManager::StartBossStaging() {
    StatusBar().Hide();
    BattleUI()->HideSafeAreaOutside();
    WhenClear(0, nullptr);
    MapManager()->SetActiveStagingArea();
    curState = State::BossStaging;
    BattleCameraManager()->SwitchActiveCamera(Util::CameraType::Demo);
    MapRoot* map = MapManager()->GetMapRoot();
    engine::SceneObject* stage = map ? map->GetStagingMapRoot() : nullptr;
    if (DemoCamera* camera = BattleCameraManager()->GetDemoCamera(); camera && stage) {
        camera->Object()->SetParent(stage);
        camera->Object()->SetLocalPosition({0, 0, 0});
        camera->ResetTransform();  // it looks back at the boss
    }
    BattleUI()->ChangeUIType(BattleUI::UIType::Staging);
    BattleUI()->SetActiveScreenBtn(false);
    const std::uint32_t enemyId = stagingEnemyIds.front();
    Ostravins::Master::EnemyList enemy;
    if (!TableContainer()->GetEnemyListData(enemyId, enemy)) return ChangeState();
    Ostravins::Master::EnemyStagingData staging;
    Sheet<Ostravins::Master::EnemyStagingData> sheet;
    if (!OstravinsAccessorUtil::TryGetAnyMasterData(
            enemy.StagingDataId, Ostravins::TableDefines::EnemyStagingDataNameCrc32, TableAccessorManager(), staging,
            sheet))
        return;
    SetRead(staging.StagingEventStoryId);
    const auto enter = [=, this] { EnemyManager()->SetupStagingEnemy(enemyId, stage); };
    const bool mayOthersFight =
        BattleDataContainer::IsIntermediatePlayer || BattleDataContainer::battleType == BattleType::Raid;
    if (mayOthersFight) enter();
    else WhenClear(0, engine::Bind(this, enter));  // not behind a tip
}

// --- how it ends

void BattleSceneManager::SetBattleResult(BattleResultType result, std::uint32_t finalTargetId) {
    // A retreat on its way must not take a victory back.
    if (battleResult != BattleResultType::None && result != BattleResultType::Error) return;
    battleResult = result;
    if (result == BattleResultType::BackHome) {
        BattleDataContainer::IsBackHome = true;
        return ChangeState();
    }
    PlayerManager()->OnResult(result);
    if (result == BattleResultType::Win) {
        const std::uint32_t targetId = OstravinsSharedUtil::ConvertActorIdToWithoutType(finalTargetId);
        if (Enemy* enemy = EnemyManager()->OnResult(targetId)) VictoryShow()->SetLastEnemy(*enemy);
    }
    ChangeState();
}

void BattleSceneManager::StepShow(bool isWithEnemies) {
    RaiseCommands();
    if (isWithEnemies) {
        engine::Guard("the battle's camera", [this] { BattleCameraManager()->UpdateLogic(); });
        engine::Guard("the battle's enemies", [this] { EnemyManager()->UpdateLogic(ClientRoomFrame()); });
    }
    engine::Guard("the battle's interface", [this] { BattleUI()->UpdateLogic(*this); });
}

void BattleSceneManager::ResultLogic(Signal signal) {
    if (signal == Signal::Enter) return StartResult();
    if (signal != Signal::Execute) return;
    StepShow(true);
    if (VictoryShow()->IsFallOver()) ChangeState();
}

void BattleSceneManager::StartResult() {
    curState = State::Result;
    // Whoever gave up in the moment in which his party won is asked to tap, too.
    if (!IsWorldMode()) BattleExit()->Unlock();
    BattleUI()->CloseCommonWindow();
    RemoveAllActorUI();
    SetWinResultMode();
    StopSounds(SoundPlayerVoice());
    StopSounds(SoundPlayerBattle());
    BattleUI()->OnBattleFinish();
    const auto playMusic = [this](std::uint32_t number) {
        if (SoundPlayerBgm()) SoundPlayerBgm()->Request(number);
    };
    if (battleResult == BattleResultType::BackHome) {
        playMusic(Util::QuestRetireBgmId);
        return ChangeState();
    }
    playMusic(resultBgmId);
    if (battleResult < BattleResultType::Win || battleResult > BattleResultType::Retire)  // it has no banner
        return BattleUI()->RegisterInstanceMessage(
            MessageText("Msg_Battle_10028400"), InThisState(&BattleSceneManager::ChangeState));
    if (!VictoryShow()->HasLastEnemy()) {
        if (battleResult == BattleResultType::Failed || battleResult == BattleResultType::TimeUp) {
            ChangePlayerMotionBattleFailed();
            StopSounds(SoundPlayerBgm());
            playMusic(Util::QuestRetireBgmId);
        }
        return ShowResult(battleResult, InThisState(&BattleSceneManager::ChangeState));
    }
    if (SoundPlayerBgm()) SoundPlayerBgm()->FadeOut(winMusicFadeTime);
    VictoryShow()->StartFall(isChangingArea);
}

void BattleSceneManager::ClearEffectLogic(Signal signal) {
    if (signal == Signal::Enter) {
        StatusBar().Hide();
        StopSounds(SoundPlayerBgm());
        if (SoundPlayerBgm()) SoundPlayerBgm()->Request(Util::QuestClearBgmId);
        MapManager()->SetActiveStagingArea();
        curState = State::ClearEffect;
        VictoryShow()->StartJoy();
    }
    if (signal != Signal::Execute) return;
    StepShow(false);
    if (VictoryShow()->IsJoyOver()) ShowResult(battleResult, InThisState(&BattleSceneManager::ChangeState));
}

void BattleSceneManager::ClearWaitKeyLogic(Signal signal) {
    if (signal == Signal::Enter) curState = State::ClearWait;
    if (signal != Signal::Execute) return;
    StepShow(false);
    if (BattleUI()->TapAction()->IsPressed()) ChangeState();
}

// --- the way out

void BattleSceneManager::BackToHome(bool isTutorial) {
    if (isTutorial) {
        battleResult = BattleResultType::BackHome;
        AttributionManager::MeasureEvent(AttributionManager::EventType::WorldTutorialFinish);
    }
    stateMachine.Transition({this, &BattleSceneManager::BackToHomeLogic});
}

void BattleSceneManager::BackToHomeLogic(Signal signal) {
    auto* socket = Socket();
    using Ostravins::Relay::ClientState;
    const bool isConnected = socket && socket->State() != ClientState::Disconnected;
    if (signal == Signal::Enter) {
        curState = State::BackToHome;
        BattleUI()->LeaveWindows();
        if (isConnected) socket->CallDisconnect();
        if (MapArea* home = MapManager()->GetHomeArea()) home->StopBasePointEffect();
        if (isChangingArea) WhenClear(0.2f, nullptr);  // or the words for which he waits would never show
        Ostravins::WebApi::WebApiError::SetGoTitleAction(nullptr);
    } else if (signal == Signal::Execute) {
        engine::Guard("the battle's interface", [this] { BattleUI()->UpdateLogic(*this); });
        if (!BattleExit()->IsActiveBackHomeInstanceMsg() && !isConnected) LeaveScene();
    } else {
        BattleExit()->Unlock();
    }
}

void BattleSceneManager::GoTitleByAPIError() {
    battleResult = BattleResultType::Error;
    BackToHome(false);
}

void BattleSceneManager::LeaveScene() {
    const UserDataContainer& user = *UserDataContainer::Instance();
    EfxPlayerBattle()->Stop();
    if (user.IsTutorialBattle()) StopSounds(SoundPlayerBgm());
    StopSounds(SoundPlayerVoice());
    StopSounds(SoundPlayerBattle());
    if (BattleDataContainer::battleType == BattleType::Raid && BattleTreasureManager()) {
        BattleDataContainer::RaidRewards.clear();
        for (const auto& reward : BattleTreasureManager()->RewardList())
            BattleDataContainer::RaidRewards.push_back(
                {.cID = static_cast<std::uint32_t>(reward->Category), .iID = reward->ItemId, .num = reward->Amount});
        BattleDataContainer::RaidGold = BattleTreasureManager()->ZellAmount();
    }
    ChangeState();
    if (user.IsTutorialPlaying()) TutorialManager::Instance()->OnEndBattleScene();
    const bool isToTitle = battleResult == BattleResultType::Error || (hasError && user.IsTutorialBattle());
    using Ostravins::FadePatternType;
    CommonUI::Instance()->FadeCtrl()->FadeOut(
        Util::BattleCommonFadeTime,
        engine::Bind(this,
                     [isToTitle] {
                         Quon::Sys::LevelManager::JumpScene(isToTitle ? "Title" : "BattleResult", false, true, true);
                     }),
        // A lesson has no result: it is dark until the next one is ready.
        user.IsTutorialBattle() ? FadePatternType::Loading : FadePatternType::Normal);
}

void BattleSceneManager::Destroy() {
    // Some ways out of the scene don't lead through its last state. The others must not keep a member who does nothing.
    if (auto* socket = Socket(); socket && isOnline && socket->State() != Ostravins::Relay::ClientState::Disconnected)
        socket->CallDisconnect();
    if (BattleExit()) BattleExit()->Unlock();
    if (auto* effects = EfxPlayerBattle().Get()) effects->Stop();
    // Nobody else would bring them back after a battle that was left in the middle of its end.
    engine::Clock::Get().SetScale(1);
    if (BattleBgmManager()) BattleBgmManager()->Leave();
    if (EnemyManager()) EnemyManager()->Destroy();
    if (PlayerManager()) PlayerManager()->Destroy();
    if (MapManager()) MapManager()->Destroy();
    PostInit();  // it may have been left while it loaded
    GameSound::RemoveSoundPlayer(GameSound::PlayerType::Voice);
    GameSound::RemoveSoundPlayer(GameSound::PlayerType::Battle);
    Ostravins::WebApi::WebApiError::SetGoTitleAction(nullptr);
}
