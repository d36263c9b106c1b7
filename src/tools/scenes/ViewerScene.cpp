/*
 * Runs a small battle without opponents around one character, so that its looks and actions can be
 * tried from a menu. ViewerScene loads the asset bundles, then builds a ViewerSceneManager and
 * passes the engine's callbacks on to it. The manager alternates between two states: ModelLoad
 * creates the player, and ViewerUpdate steps the battle until another look is chosen. Buttons only
 * register commands, which StepBattle() later plays back to the players. Init() must come before
 * SetUp(), which starts the state machine.
 */
#include "tools/scenes/ViewerScene.h"

#include "app/AppDelegator.h"
#include "app/AssetBundleLoadOperation.h"
#include "app/AssetBundleManager.h"
#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/ActorUtility.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/players/AvatarFactory.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleCameraManager.h"
#include "battle/scene/BattlePicture.h"
#include "battle/scene/BattleSceneManager.h"
#include "engine/Assets.h"
#include "engine/Clock.h"
#include "engine/Gui.h"
#include "framework/AssetFileInfo.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "masterdata/TableContainer.h"
#include "realtime/ActionHistoryManager.h"
#include "tools/PreparePreview.h"
#include "tools/scenes/ViewerPlayerManager.h"
#include "tools/timeline_preview/PreviewBulletManager.h"
#include "webapi/SocialRecords.h"

REGISTER_SCENE("ModelViewer", ViewerScene)

using engine::Gui;

namespace {
// ModelIndex picks from these names, which serve both as file names and as the label in the menu.
constexpr const char* fileNames[] = {"soldierDefault", "magicianDefault", "rangerDefault"};
// Nobody's own: that one would follow the stick, others follow their commands.
constexpr std::uint32_t viewedPlayer = 1, viewedJob = 110100;
// The hub is told that each step lasts 1/60 s, however long the frame really took.
constexpr float stepTime = 1.0f / 60;
}  // namespace

// Constructor and destructor are defined here because the header only forward-declares the classes
// that the manager owns.
ViewerSceneManager::ViewerSceneManager() = default;
ViewerSceneManager::~ViewerSceneManager() = default;

void ViewerSceneManager::Init(const LoadedAssetBundles& loadedAssetBundles) {
    hub = engine::MakeOwn<BattleSceneManager>();
    hub->SetTableContainer(AppDelegator::Instance()->TableContainer());
    hub->SetGameDeltaTime(stepTime);
    hub->SetActionHistoryManager(engine::MakeOwn<ActionHistoryManager>());
    hub->ActionHistoryManager()->Init();
    hub->ActionHistoryManager()->SetMyActorNr(viewedPlayer);
    hub->SetPlayerManager(engine::MakeOwn<PlayerManager>(*hub));
    hub->PlayerManager()->Init(loadedAssetBundles, "ViewPlayerManager");
    // The commands keep a reference to the hub, so the hub must exist first and outlive them. The
    // order of the members sees to that, since they are destroyed in reverse.
    commands = engine::MakeOwn<ViewerPlayerManager>(*hub);
    // Nobody is there to fight, but players and cameras look for enemies.
    hub->SetEnemyManager(engine::MakeOwn<EnemyManager>(*hub));
    hub->EnemyManager()->Init(loadedAssetBundles, "EnemyManager");
    // Some attacks shoot.
    auto bullets = engine::MakeOwn<PreviewBulletManager>(*hub);
    bullets->Init(loadedAssetBundles, "BulletManager");
    hub->SetBulletManager(std::move(bullets));
    hub->SetBattleCameraManager(engine::MakeOwn<BattleCameraManager>(*hub));
    hub->SetAvatarFactory(AvatarFactory::CreateInstance(nullptr));
}

void ViewerSceneManager::SetUp(const LoadedAssetBundles& loadedAssetBundles) {
    hub->PlayerManager()->SetUp();
    hub->BattleCameraManager()->Setup(loadedAssetBundles);
    ChangeState();
}

// Moves on from the state last entered: ModelLoad leads to ViewerUpdate, while Init and
// ViewerUpdate both lead to ModelLoad. This relies on each state setting curState when it is
// entered.
void ViewerSceneManager::ChangeState() {
    stateMachine.Transition(curState == State::ModelLoad
                                ? Quon::FiniteStateMachine::State{this, &ViewerSceneManager::ViewerUpdate}
                                : Quon::FiniteStateMachine::State{this, &ViewerSceneManager::ModelLoad});
}

void ViewerSceneManager::ModelLoad(Signal signal) {
    if (signal == Signal::Enter) {
        curState = State::ModelLoad;
        CreatePlayer();
    } else if (signal == Signal::Execute) {
        hub->PlayerManager()->PreUpdateLogic();  // only now it is among them
        // The camera needs the player's object, so it is aimed only after the step above. If no
        // player is found, the target stays as it was and the viewer goes on.
        if (const Player* player = Viewed()) hub->BattleCameraManager()->SetTarget(player->Object());
        ChangeState();
    }
}

Player* ViewerSceneManager::Viewed() const { return hub->PlayerManager()->GetActor(viewedPlayer); }

void ViewerSceneManager::FixedUpdateLogic() { hub->PlayerManager()->FixedUpdateLogic(); }

void ViewerSceneManager::CreatePlayer() {
    // Index 1, for example, loads "Proto/AvatarDatas/magicianDefault.json".
    const auto text = engine::Resources::Load<engine::BytesAsset>(
        std::string("Proto/AvatarDatas/") + fileNames[ModelIndex] + ".json");
    const TableContainer& tables = *hub->TableContainer();
    PlayerAvatarData looks;
    // Without the file the looks keep their defaults, and Recreate() still runs on them.
    if (text) looks.CreateFromJson(std::string(text->Text()));
    looks.Recreate(tables);
    // A made-up user record of level 1 stands in for a server's answer, so the parameters are
    // built by the function that handles such answers.
    Ostravins::WebApi::Container::UserData user;
    user.jID = viewedJob, user.jLV = 1;
    auto parameters = ActorUtility::CreateActorParameterFromAPIResponse(user, engine::Absent, tables);
    parameters->Calculation(false);
    hub->PlayerManager()->CreatePlayer(viewedPlayer, std::move(parameters), looks, *hub->AvatarFactory(), 1, {0, 0, 0});
}

void ViewerSceneManager::ViewerUpdate(Signal signal) {
    if (signal == Signal::Enter) curState = State::ViewerUpdate;
    else if (signal == Signal::Execute) StepBattle();
}

void ViewerSceneManager::StepBattle() {
    // Two counters run side by side: the room frame follows the clock and may skip or repeat a
    // number, while the game frame below grows by exactly one per step.
    hub->SetClientRoomFrame(
        RoomFrame{engine::ToInt(engine::Clock::Get().Now().InSeconds() * OstravinsSharedUtil::FramePerSecond)});
    // Playback comes before the players' step, so they act on commands already recorded. Moves
    // that ViewerUpdateLogic() registers afterwards are picked up in the next step at the
    // earliest.
    hub->ActionHistoryManager()->UpdateLogic(hub->GameFrame(), [this](const ActionCommandData& action) {
        hub->PlayerManager()->OnRiseAction(action);
        return false;
    });
    hub->ActionHistoryManager()->ClearRelaySendData();  // nobody else is here
    BulletManager& bullets = *hub->BulletManager();
    bullets.PreUpdateLogic();
    commands->ViewerUpdateLogic();
    bullets.UpdateLogic(hub->ClientRoomFrame());
    bullets.LateUpdateLogic();
    hub->BattleCameraManager()->UpdateLogic();
    // Raised last, so that everything within one step is recorded and played back under the same
    // game frame.
    hub->SetGameFrame(hub->GameFrame() + 1);
}

void ViewerSceneManager::ViewerGUI() {
    const Gui::Area area({Gui::Size().x - 200, 0, 200, 200});
    if (curState == State::ViewerUpdate) DrawButtons();
    else if (curState == State::ModelLoad) Gui::Label("読み込み中...");
}

void ViewerSceneManager::DrawButtons() {
    Gui::Label(fileNames[ModelIndex]);
    if (Gui::Button("アバターチェンジ")) {
        // Wraps around: with three names, index 2 is followed by 0.
        ModelIndex = (ModelIndex + 1) % std::size(fileNames);
        // The old player must go before ModelLoad creates the next one under the same number.
        commands->Forget(viewedPlayer);
        // Returning here keeps the buttons below from acting on the player just removed.
        return ChangeState();
    }
    {
        const Gui::Row row(2);
        if (Gui::RepeatButton("左回転")) commands->RotateLeft();
        if (Gui::RepeatButton("右回転")) commands->RotateRight();
    }
    Player* player = Viewed();
    if (!player) return;
    // One place in the menu holds either the stop or the start button. A stop that
    // StopMoveCommand() ignores leaves the stop button on show.
    if (commands->IsMoveControlPlayer()) {
        if (Gui::Button("移動停止")) commands->StopMoveCommand(*player);
    } else if (Gui::Button("移動")) {
        commands->StartMoveCommand(*player);
    }
    if (Gui::Button("攻撃")) commands->RegistAtkCommand(*player);
    if (Gui::Button("回避")) commands->RegistAvoidCommand(*player);
}

void ViewerScene::OnMade() { AppDelegator::Create(false); }
void ViewerScene::OnStart() { StartRoutine(StartUp()); }

engine::Routine ViewerScene::StartUp() {
    co_await PreparePreview("");
    LoadedAssetBundles loaded;
    // The handles are kept by asset name, so if two lists name the same asset, the later one
    // replaces the earlier.
    for (const auto& files : {PlayerManager::AssetFileInfos(), PlayerManager::GetTimeLineBundleInfos(),
                              BattleCameraManager::AssetFileInfos(), BulletManager::AssetFileInfos()})
        for (const Quon::AssetFileInfo& file : files)
            loaded[file.AssetName] =
                AssetBundles::AssetBundleManager::LoadAssetAsync(file.AssetBundleName, file.AssetName);
    // All loads run at the same time, and the check is repeated each frame until the last one is
    // done.
    while (!std::ranges::all_of(loaded, [](const auto& entry) { return entry.second->IsDone(); }))
        co_await engine::NextFrame();
    auto manager = engine::MakeOwn<ViewerSceneManager>();
    manager->Init(loaded);
    manager->SetUp(loaded);
    // Handed over only when fully set up: the callbacks test this pointer and so find either
    // nothing or a manager that is ready.
    viewerManager = std::move(manager);
}

void ViewerScene::OnFrame() {
    if (viewerManager) viewerManager->UpdateLogic();
}

void ViewerScene::OnStep() {
    if (viewerManager) viewerManager->FixedUpdateLogic();
}

void ViewerScene::OnGui() {
    if (viewerManager) return viewerManager->ViewerGUI();
    const Gui::Area area({8, 8, 300, 100});
    Gui::Label("読み込み中...");
}

void ViewerScene::OnGround(engine::PictureArea& area) { BattlePicture::DrawGround(area); }
