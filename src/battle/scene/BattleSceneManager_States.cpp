#include "app/AppDelegator.h"
#include "app/Config.h"
#include "app/UserDataContainer.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleContinue.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "battle/world/MapManager.h"
#include "framework/FadeController.h"
#include "framework/StatusBarController.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "realtime/OstravinsSocket.h"
#include "realtime/RelayManager.h"
#include "story/tutorial/TutorialManager.h"
#include "ui/CommonUI.h"
#include "webapi/WebApiError.h"

using Ostravins::BattleType;

Ostravins::Relay::OstravinsSocket* BattleSceneManager::Socket() {
    return dynamic_cast<Ostravins::Relay::OstravinsSocket*>(Quon::Sys::RelayManager::Client());
}

/// What follows depends on where the battle is now and on a few facts only.
void BattleSceneManager::ChangeState() {
    const auto go = [this](void (BattleSceneManager::*state)(Signal)) { stateMachine.Transition({this, state}); };
    auto* statusBar = AppDelegator::Instance()->StatusBarController();
    switch (curState) {
        case State::Init:
            statusBar->DispTranslucent();
            return go(IsWorldMode() && CheckWorldMoviePlay(worldMovieEvStId, worldMoviePath)
                          ? &BattleSceneManager::NewMapMovie
                          : &BattleSceneManager::MapLoad);
        case State::NewMapMovie: return go(&BattleSceneManager::MapLoad);
        case State::MapLoading: return go(&BattleSceneManager::MyPlayerLoad);
        case State::MyPlayerLoading:
            return go(IsWorldMode() || BattleDataContainer::IsIntermediatePlayer
                          ? &BattleSceneManager::OtherPlayerLoad
                          : &BattleSceneManager::WaitReadyBattle);
        case State::OtherPlayerLoading: return go(&BattleSceneManager::WaitReadyBattle);
        case State::ReadyBattleWaiting:
            isShowStartPanel = IsWorldMode() || stagingEnemyIds.empty();
            return go(isShowStartPanel ? &BattleSceneManager::BattleMainLogic : &BattleSceneManager::BossStaging);
        case State::BossStaging: return go(&BattleSceneManager::BattleMainLogic);
        case State::BattleUpdate:
            if (battleResult == BattleResultType::BackHome) return go(&BattleSceneManager::BackToHomeLogic);
            return go(CanExitBattle() ? &BattleSceneManager::ResultLogic : &BattleSceneManager::WaitResultLogic);
        case State::WaitResult: return go(&BattleSceneManager::ResultLogic);
        case State::Result:
            return go(battleResult == BattleResultType::Win ? &BattleSceneManager::ClearEffectLogic
                                                            : &BattleSceneManager::BackToHomeLogic);
        case State::ClearEffect: return go(&BattleSceneManager::ClearWaitKeyLogic);
        case State::ClearWait: return go(&BattleSceneManager::BackToHomeLogic);
        case State::BackToHome: statusBar->Disp(); return stateMachine.Transition(nullptr);
    }
}

engine::Action BattleSceneManager::InThisState(void (BattleSceneManager::*what)()) {
    return engine::Bind(this, [this, what, visit = stateMachine.Visit()] {
        if (stateMachine.Visit() == visit) (this->*what)();
    });
}

void BattleSceneManager::BattleMainLogic(Signal signal) {
    if (signal == Signal::Execute) return BattleUpdate();
    if (signal != Signal::Enter) return;
    // Bound to the screen: a battle may be left for the title as it begins.
    WhenClear(OstravinsBattleUtil::BattleCommonFadeTime, engine::Bind(BattleUI(), [this] {
                  if (curState != State::BattleUpdate) return;
                  CommonUI::Instance()->UnloadTipsResources();
                  ShowStartBattle(isShowStartPanel, engine::Bind(this, &BattleSceneManager::OnStarted));
              }));
    if (!IsWorldMode()) {
        MapManager()->SetActiveHomeArea();
        MapManager()->SetupTreasureBoxObject();
    }
    curState = State::BattleUpdate;
    const ::Player* player = PlayerManager()->GetControlPlayer();
    if (!BattleDataContainer::IsWorldRecovery || !player || !player->IsDead()) BattleContinue()->ToMainBody();
    if (!UserDataContainer::Instance()->IsTutorialBattle())
        AppDelegator::Instance()->ConfigInstance()->SaveUnfinishBattle(BattleDataContainer::battleType);
    Ostravins::WebApi::WebApiError::SetGoTitleAction(engine::Bind(this, &BattleSceneManager::GoTitleByAPIError));
}

void BattleSceneManager::OnStarted() {
    if (curState != State::BattleUpdate) return;
    const UserDataContainer& user = *UserDataContainer::Instance();
    if (user.IsTutorialPlaying()) TutorialManager::Instance()->SetBattleSceneManager(this);
    if (IsWorldMode() && !user.IsTutorialBattle())
        Ostravins::OstravinsSystemUtil::TutorialTips(Ostravins::TipsGuideCategory::World, *TableContainer());
    isCanExitBattleState = true;
}

void BattleSceneManager::WaitResultLogic(Signal signal) {
    if (signal != Signal::Execute) return;
    BattleUpdate();
    if (CanExitBattle()) ChangeState();
}

// --- fades

void BattleSceneManager::WhenCovered(float fadeTime, engine::Action action) {
    CommonUI::Instance()->FadeCtrl()->FadeOut(fadeTime, std::move(action));
}

void BattleSceneManager::WhenClear(float fadeTime, engine::Action action) {
    CommonUI::Instance()->FadeCtrl()->FadeIn(fadeTime, std::move(action));
}
