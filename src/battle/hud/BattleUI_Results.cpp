// How a battle begins and ends on the screen.

#include "battle/hud/BattleAnim.h"
#include "battle/hud/BattleUI.h"
#include "battle/hud/messages/BattleInstanceWindowController.h"
#include "battle/hud/messages/BattleLevelUp.h"
#include "battle/hud/messages/BattleQuestions.h"
#include "battle/hud/messages/BattleTimerUI.h"
#include "battle/hud/messages/BattleUIActionMsgManager.h"
#include "battle/hud/messages/BattleUIResultPanel.h"
#include "battle/hud/plates/BattleActorNavigator.h"
#include "battle/hud/plates/BattleUIPlayer.h"
#include "battle/scene/BattleDataContainer.h"
#include "social/ChatManager.h"
#include "ui/FlipButton.h"
#include "ui/LimitedEffectsView.h"
#include "ui/OpenWindow.h"

using ResultType = BattleUIResultPanel::ResultType;

namespace {

constexpr double SlideTime = 0.2;

}  // namespace

void BattleUI::ShowStartBattle(bool isShowStartPanel, engine::Action onFinished) {
    onUISlideInFinished = std::move(onFinished);
    if (!isShowStartPanel || !battleStartAnim) return StartUISlideIn();
    battleStartAnim->SetFinishCallback(engine::Bind(this, [this] {
        engine::Destroy(battleStartAnim->Object());
        battleStartAnim = nullptr;
        StartUISlideIn();
    }));
    battleStartAnim->StartAnim(false, true);
}

/// Along its edge's way in and out only.
void BattleUI::Slide(engine::SceneObject* root, engine::Vec2 to, bool isUpright, engine::Action onComplete) {
    const engine::Vec2 at = root->AnchoredPosition();
    engine::Play(engine::MoveAnchored(root, isUpright ? engine::Vec2(at.x, to.y) : engine::Vec2(to.x, at.y), SlideTime)
                     .OnComplete(std::move(onComplete)));
}

void BattleUI::StartUISlideIn() {
    Slide(leftSideRoot, leftSidePosition, false);
    Slide(rightSideRoot, rightSidePosition, false);
    Slide(bottomSideRoot, bottomSidePosition, true,
          engine::Bind(this, [this] { std::exchange(onUISlideInFinished, nullptr)(); }));
}

void BattleUI::StartUISlideOut(bool isWin) {
    if (!isWin) Slide(leftSideRoot, leftSideOutPosition->AnchoredPosition(), false);
    Slide(rightSideRoot, rightSideOutPosition->AnchoredPosition(), false);
    Slide(bottomSideRoot, bottomSideOutPosition->AnchoredPosition(), true);
}

// --- the outcome

void BattleUI::SetClearResult(engine::Action callback) {
    resultPanel->StartAnim(
        ResultType::Clear, BattleDataContainer::battleType, engine::Bind(this, [this, callback = std::move(callback)] {
            ToReward(static_cast<int>(ResultType::Clear), callback);
        }));
    SetActiveTapToNext(true);
}
void BattleUI::SetGameOverResult(engine::Action callback) {
    SetResult(static_cast<int>(ResultType::GameOver), std::move(callback));
}
void BattleUI::SetRetireResult(engine::Action callback) {
    SetResult(static_cast<int>(ResultType::Retire), std::move(callback));
}
void BattleUI::SetTimeUpResult(engine::Action callback) {
    SetResult(static_cast<int>(ResultType::TimeUp), std::move(callback));
}

/// The player has to tap before the battle goes on.
void BattleUI::SetResult(int resultType, engine::Action callback) {
    StopInstanceMessage();  // who has fallen would stand on the words of the end
    resultPanel->StartAnim(static_cast<ResultType>(resultType), BattleDataContainer::battleType,
                           engine::Bind(this, [this, resultType, callback = std::move(callback)] {
                               SetScreenBtnCallback(engine::Bind(this, [this, resultType, callback] {
                                   ToReward(resultType, callback);
                                   SetActiveScreenBtn(false);
                               }));
                               SetActiveScreenBtn(true);
                               SetActiveTapToNext(true);
                           }));
}

void BattleUI::SetMissionClearResult(engine::Action callback) {
    resultPanel->StartAnim(ResultType::MissionClear, BattleDataContainer::battleType, std::move(callback));
}

void BattleUI::ToReward(int resultType, const engine::Action& callback) {
    const auto type = static_cast<ResultType>(resultType);
    BattleDataContainer::IsClear = type == ResultType::Clear;
    BattleDataContainer::IsRetire = type == ResultType::Retire;
    if (type != ResultType::Clear) BattleDataContainer::ClearTime = 0;
    callback();
}

void BattleUI::OnShowResult(bool isChatUIActive) {
    if (limitedEffectView) limitedEffectView->SetLimitedEffectStatusActive(false);
    if (!isChatUIActive && chatManager) chatManager->SetUIRootActive(false);
}

void BattleUI::SetActiveTapToNext(bool isActive) {
    engine::Stop(promptBlink);
    if (isActive) {
        tapToNextText->SetColor({1, 1, 1, 0});
        promptBlink = engine::Play(engine::Fade(tapToNextText, 1, 0.5).OnComplete(engine::Bind(this, [this] {
            promptBlink = engine::Play(engine::Fade(tapToNextText, 0, 1).Repeat(-1, engine::Loop::Yoyo));
        })));
    }
    tapToNextText->Object()->SetActive(isActive);
}

void BattleUI::SetActiveScreenBtn(bool isActive) {
    screenBtn->Object()->SetActive(isActive);
    if (!isActive) screenBtnCallback = nullptr;
}

/// The players can chat over the ended battle.
void BattleUI::SetWinResultMode() {
    OutUI(true);
    DisableTargetMarker();
    for (const auto& [id, panel] : playerObjectIndex) panel->SetResultChatMode();
    if (chatManager) chatManager->ViewInputArea(true);
    Slide(bottomSideRoot, bottomSidePosition, true);
}

void BattleUI::OutUI(bool isWin) {
    CloseAllWindow();
    CloseLargeMap();
    if (timer) timer->Hide();
    actionMsgManager->Hide();
    HideLevelUp();
    StartUISlideOut(isWin);
}

void BattleUI::CloseAllWindow() {
    windowRoot->SetActive(false);
    CloseCommonWindow();
    OpenWindow::TakeAwayAll();
    CloseSingleTarget();
    ClosePortableItem();
    if (chatManager) chatManager->CloseSomething();
}

void BattleUI::LeaveWindows() {
    questions->Drop();
    CloseAllWindow();
}

void BattleUI::OnBattleFinish() {
    StopInstanceWindow();
    if (targetEnemyNavigator) targetEnemyNavigator->SetActive(false);
}
