#include "battle/scene/GameMain.h"

#include "app/AppDelegator.h"
#include "app/HWProperty.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/AvatarUtil.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "masterdata/BattleRows.h"
#include "masterdata/TableContainer.h"
#include "webapi/Home.h"

REGISTER_SCENE("GameBattle", GameMain)

namespace {

/// What a frame catches up on at most. A device that can't keep up plays slower, but it goes on playing.
constexpr engine::Time mostOwed{15 * engine::FrameAt60.nanos};

}  // namespace

GameMain::GameMain() = default;
GameMain::~GameMain() = default;

void GameMain::OnMade() { AppDelegator::Create(false); }
void GameMain::OnStart() { StartRoutine(StartUp()); }

engine::Routine GameMain::StartUp() {
    BattleDataContainer::IsCheckUnfinishBattle = false;
    AppDelegator* app = AppDelegator::Instance();
    co_await app->WaitUntilReady();
    if (app->HWPropertyInstance()->IsLowMemory()) AvatarUtil::ForceUnloadAvatarAssetBundles();
    battleSceneManager = engine::MakeOwn<::BattleSceneManager>();
    battleSceneManager->SetBattleUI(battleUI);
    battleSceneManager->SetTableContainer(app->TableContainer());
    battleSceneManager->PreInit();
    while (!battleSceneManager->IsDone()) co_await engine::NextFrame();
    battleSceneManager->Init();
    battleSceneManager->SetUp();
    battleSceneManager->PostInit();
    routineInterval = battleSceneManager->SystemDefine().BattleRoutineInterval;
    isSetUp = true;
}

void GameMain::OnFrame() {
    if (!isSetUp) return;
    const engine::Time passed = engine::Clock::Get().RealDelta();
    for (owedTime = std::min(owedTime + passed, mostOwed); owedTime >= engine::FrameAt60; owedTime -= engine::FrameAt60)
        StepBattle();
    diffTime += passed.InSeconds();
    RoutineConnection();
}

void GameMain::StepBattle() {
    ::BattleSceneManager& hub = *battleSceneManager;
    // One part that fails must not take the others' step.
    engine::Guard("the battle's first pass", [&] { hub.PreUpdateLogic(); });
    engine::Guard("the battle's step", [&] { hub.UpdateLogic(); });
    engine::Guard("the battle's traffic", [&] { hub.NetworkUpdateLogic(); });
    engine::Guard("the battle's late pass", [&] { hub.LateUpdateLogic(); });
}

void GameMain::OnStep() {
    if (isSetUp) battleSceneManager->FixedUpdateLogic();
}

void GameMain::OnDestroy() {
    if (battleSceneManager) battleSceneManager->Destroy();
    battleSceneManager = nullptr;  // what still waits for a fade or an answer would find no screen
}

void GameMain::RoutineConnection() {
    if (diffTime <= routineInterval || !isRoutineApiComplate) return;
    diffTime = 0;
    isRoutineApiComplate = false;
    // However it ends, the next one comes: one bad answer must not silence the player for the rest of the battle.
    const auto end = [this] { isRoutineApiComplate = true; };
    Ostravins::WebApi::Home::routine(engine::Bind(this, end), engine::Bind(this, end));
}
