#include "tools/timeline_preview/TimeLinePreviewManager.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "battle/actors/TimeLinePlayerBase.h"
#include "battle/enemies/Enemy.h"
#include "battle/players/AvatarFactory.h"
#include "battle/players/PlayerManager.h"
#include "battle/world/AttackHitTrigger.h"
#include "battle/world/BattleBuilding.h"
#include "battle/world/SummonMonster.h"
#include "engine/Clock.h"
#include "engine/Media.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "masterdata/TableContainer.h"
#include "tools/timeline_preview/PreviewBulletManager.h"
#include "tools/timeline_preview/TimeLinePreviewCamera.h"

using Ostravins::GameEffectPlayer;
using Ostravins::GameSound;

namespace {

constexpr std::int64_t nanosPerSecond = 1'000'000'000;
constexpr std::int64_t RoomFramesIn(engine::Time time) {
    return time.nanos / nanosPerSecond * OstravinsSharedUtil::FramePerSecond +
           time.nanos % nanosPerSecond * OstravinsSharedUtil::FramePerSecond / nanosPerSecond;
}

}  // namespace

TimeLinePreviewManager::TimeLinePreviewManager() = default;
TimeLinePreviewManager::~TimeLinePreviewManager() = default;

// --- set-up

void TimeLinePreviewManager::PreInit() { PreLoadAssetBundles(); }

void TimeLinePreviewManager::Init() {
    TakeRootActors();
    auto bullets = engine::MakeOwn<::PreviewBulletManager>(*this);
    bullets->Init(loadAssetBundles, "BulletManager");
    previewBulletManager = bullets.Get();
    SetBulletManager(std::move(bullets));
    auto players = engine::MakeOwn<::PlayerManager>(*this);
    players->TimeLineAddActor(playerRoot);
    players->SetControlPlayer(playerRoot);  // sounds and effects are for whoever stands near him
    SetPlayerManager(std::move(players));
    SetTableContainer(AppDelegator::Instance()->TableContainer());

    Ostravins::OstravinsBattleDefine defines;
    if (const auto& sheet = TableContainer()->BattleDefinesAccessor()) defines.LoadFromMaster(*sheet);
    SetBattleDefine(defines);
    SetupPlayerList();
    SetupEnemyList();
    SetupSummonMonsterList();
    SetupBuildingList();
    SetupAvatarList();
    SetRandSeed(0);
    TransitionSystemState(SystemState::MainMenu);
    SetupEfxPlayer();
    SetupSoundPlayer();
    ResetPlayMenu();
    menuFSM.Transition({this, &TimeLinePreviewManager::DrawMainMenu});
    InitOptionMenu();
    SetAvatarFactory(AvatarFactory::CreateInstance(nullptr));
}

void TimeLinePreviewManager::PostInit() { UnloadAssetBundles(); }

void TimeLinePreviewManager::SetPreviewCamera(TimeLinePreviewCamera* camera) { previewCamera = camera; }
void TimeLinePreviewManager::SetScaleBox(engine::SceneObject* box) { scaleBox = box; }
void TimeLinePreviewManager::SetStagePlane(engine::SceneObject* plane) {
    stagePlane = plane;
    stagePlaneRenderer = plane->Get<engine::Renderer>();
}

void TimeLinePreviewManager::SetupEfxPlayer() {
    SetEfxPlayerBattle(GameEffectPlayer::Instance());
    GameEffectPlayer::Instance()->LoadFxAsync("Battle");
}

void TimeLinePreviewManager::SetupSoundPlayer() {
    SetSoundPlayerBgm(GameSound::CreateSoundPlayer(PlayerType::Bgm));
    SetSoundPlayerSystem(GameSound::CreateSoundPlayer(PlayerType::Common));
    SetSoundPlayerVoice(GameSound::CreateSoundPlayer(PlayerType::Voice));
    SetSoundPlayerBattle(GameSound::CreateSoundPlayer(PlayerType::Battle));
}

// --- steps

RoomFrame TimeLinePreviewManager::CalclientRoomFrame() const {
    return RoomFrame{static_cast<std::int32_t>(RoomFramesIn(engine::Clock::Get().Now()))};
}

void TimeLinePreviewManager::PreUpdateLogic() { BulletManager()->PreUpdateLogic(); }

void TimeLinePreviewManager::UpdateLogic() {
    const engine::Clock& clock = engine::Clock::Get();
    SetGameRealTime(static_cast<float>(clock.RealNow().InSeconds()));
    SetGameTime(LocalTime{RoomFramesIn(clock.RealNow())});
    SetGameDeltaTime(clock.DeltaSeconds());  // bullets fly by it
    SetClientRoomFrame(CalclientRoomFrame());
    updateLogicFSM.UpdateLogic();
    subUpdateLogicFSM.UpdateLogic();
    if (previewCamera) previewCamera->UpdateLogic();
    BulletManager()->UpdateLogic(ClientRoomFrame());
}

void TimeLinePreviewManager::FixedUpdateLogic() { fixedUpdateLogicFSM.UpdateLogic(); }

void TimeLinePreviewManager::LateUpdateLogic() {
    lateUpdateLogicFSM.UpdateLogic();
    BulletManager()->LateUpdateLogic();
}

// --- playing

void TimeLinePreviewManager::Play() {
    engine::Clock::Get().SetScale(1);
    StopAllSound();
    StopAllEfx();
    curPlayState = PlayState::Play;
}

void TimeLinePreviewManager::Pause() {
    engine::Clock::Get().SetScale(0);
    PauseAllSound();
    curPlayState = PlayState::Pause;
}

void TimeLinePreviewManager::Resume() {
    engine::Clock::Get().SetScale(1);
    ResumeAllSound();
    curPlayState = PlayState::Play;
}

void TimeLinePreviewManager::ResetPlayMenu() {
    Play();
    isFrameAdvance = false;
}

/// The clock runs for one frame and stands again in the next step.
void TimeLinePreviewManager::StepFrameAdvance() {
    if (!isFrameAdvance) return;
    if (curPlayState == PlayState::Pause) return Resume();
    Pause();
    isFrameAdvance = false;
}

void TimeLinePreviewManager::StartTimeLine(std::size_t index) {
    beforeClientRoomFrame = ClientRoomFrame();
    StopAllSound();
    StopAllEfx();
    PreviewBulletManager()->DestroyAll();
    startedTimeLine = curTimeLine->TimeLines.at(index);
    previewPlayer->Start(startedTimeLine);
}

float TimeLinePreviewManager::PlayedFrames() const {
    if (beforeClientRoomFrame < RoomFrame{}) return 0;
    const auto frames = static_cast<float>(ClientRoomFrame() - beforeClientRoomFrame);
    return std::min(frames / OstravinsSharedUtil::TimeLineFpsPerOstravinsFsp, timeLineMaxFrame);
}

template <class F>
void TimeLinePreviewManager::ForSounds(F&& tell) {
    for (const auto& player : {SoundPlayerBgm(), SoundPlayerSystem(), SoundPlayerVoice(), SoundPlayerBattle()})
        if (player) tell(*player);
    if (enemyRoot && enemyRoot->Object()->IsActive() && enemyRoot->GetSoundPlayer()) tell(*enemyRoot->GetSoundPlayer());
}

void TimeLinePreviewManager::StopAllSound() {
    ForSounds([](Ostravins::GameSoundPlayer& player) { player.Stop(); });
}
void TimeLinePreviewManager::PauseAllSound() {
    ForSounds([](Ostravins::GameSoundPlayer& player) { player.Pause(); });
}
void TimeLinePreviewManager::ResumeAllSound() {
    ForSounds([](Ostravins::GameSoundPlayer& player) { player.Resume(); });
}
void TimeLinePreviewManager::StopAllEfx() {
    if (auto* effects = EfxPlayerBattle().Get()) effects->Stop();
}

float TimeLinePreviewManager::GetToIdleFrame(const TimeLineFlowData* flow) {
    if (!flow || flow->Length == 0) return -1;
    const auto& events = flow->TimeLineDatas;
    const auto idle = std::ranges::find(events, TimeLineEventType::ToIdle, &TimeLineData::EventType);
    return idle == events.end() ? -1 : static_cast<float>(idle->RaiseFrame);
}

// --- what the actors on show ask for

engine::SceneObject* TimeLinePreviewManager::GetModel(const std::string& modelName) const {
    const auto model = loadModelDict.find(modelName);
    return model == loadModelDict.end() ? nullptr : model->second->Root();
}

Ostravins::GameSoundPlayer* TimeLinePreviewManager::GetSoundPlayer(PlayerType type) const {
    switch (type) {
        case PlayerType::Bgm: return SoundPlayerBgm();
        case PlayerType::Common: return SoundPlayerSystem();
        case PlayerType::Voice: return SoundPlayerVoice();
        case PlayerType::Battle:
        case PlayerType::Enemy: return SoundPlayerBattle();
        default: return nullptr;
    }
}

void TimeLinePreviewManager::ChangeEnemyDirFromPlayerRoot(Enemy& enemy, float yAngle) {
    if (playerRoot && playerRoot->IsActive()) {
        const Vec3 toPlayer = engine::Normalize(playerRoot->Position() - enemy.Position());
        yAngle += engine::ToEuler(engine::TurnBetween(enemy.Forward(), toPlayer)).y;
    }
    enemy.ChangeDir(yAngle);
}

void TimeLinePreviewManager::OnRiseHitEvent(const AttackHitTrigger& hitInfo, ActorBase&, Vec3) {
    AddLog("Hit!! " + hitInfo.Object()->Parent()->Name());
}

::PreviewBulletManager* TimeLinePreviewManager::PreviewBulletManager() const { return previewBulletManager; }
