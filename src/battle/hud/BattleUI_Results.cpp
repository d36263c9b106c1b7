#include "battle/hud/BattleUI.h"
#include "engine/List.h"
#include "engine/Unbuilt.h"
#include "webapi/PlayerRecords.h"
#include "webapi/SocialRecords.h"

using engine::Unbuilt;

void BattleUI::ShowStartBattle(bool, engine::Action onFinished) {
    Unbuilt();
    onFinished();
}
void BattleUI::StartUISlideIn() { Unbuilt(); }
void BattleUI::SetClearResult(engine::Action callback) {
    Unbuilt();
    callback();
}
void BattleUI::SetGameOverResult(engine::Action callback) {
    Unbuilt();
    callback();
}
void BattleUI::SetRetireResult(engine::Action callback) {
    Unbuilt();
    callback();
}
void BattleUI::SetTimeUpResult(engine::Action callback) {
    Unbuilt();
    callback();
}
void BattleUI::SetMissionClearResult(engine::Action callback) {
    Unbuilt();
    callback();
}
void BattleUI::OnShowResult(bool) { Unbuilt(); }
void BattleUI::SetActiveTapToNext(bool) { Unbuilt(); }
void BattleUI::SetActiveScreenBtn(bool) { Unbuilt(); }
void BattleUI::SetWinResultMode() { Unbuilt(); }
void BattleUI::OutUI(bool) { Unbuilt(); }
void BattleUI::StartUISlideOut(bool) { Unbuilt(); }
void BattleUI::CloseAllWindow() { Unbuilt(); }
void BattleUI::OnBattleFinish() { Unbuilt(); }
