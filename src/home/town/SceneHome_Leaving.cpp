// The ways out of the town: into a battle, or into a story.

#include "app/GameRecoveryManager.h"
#include "app/UserDataContainer.h"
#include "battle/scene/BattleDataContainer.h"
#include "engine/Unbuilt.h"
#include "framework/FadeController.h"
#include "framework/LevelManager.h"
#include "gameplay_common/GameSound.h"
#include "home/town/HomeCommonUI.h"
#include "home/town/SceneHome.h"
#include "realtime/OstravinsSocket.h"
#include "ui/CommonUI.h"

using Quon::Sys::LevelManager;

namespace {
constexpr float fadeTime = 0.5f;
}

void SceneHome::HideFrame() {
    homeUI->SetHeaderActive(false);
    homeUI->SetFooterActive(false);
    CommonUI::Instance()->SetLimitedEffectStatusActive(false);
}

void SceneHome::FadeOutBgm() {
    if (sndBgmPlayer) sndBgmPlayer->FadeOut(fadeTime);
}

void SceneHome::OnPusehdToQuestButton() {
    auto* client = dynamic_cast<Ostravins::Relay::OstravinsSocket*>(Quon::Sys::RelayManager::Client());
    if (client && client->IsJoined()) client->StartBattle(true);
}

void SceneHome::ToQuest(const Quest&) { engine::Unbuilt(); }

void SceneHome::ToWorldBattle() {
    BattleDataContainer::IsWorldRecovery = false;
    CommonUI::Instance()->FadeCtrl()->FadeOut(fadeTime, engine::Bind(this, [this] {
        HideFrame();
        FadeOutBgm();
        JumpBattleScene();
    }), Ostravins::FadePatternType::Tips);
}

void SceneHome::JumpBattleScene() {
    SetMyData();
    CommonUI::Instance()->ResetCommonUI();
    LevelManager::JumpScene("GameBattle", false, true, true);
}

void SceneHome::ToAdventure(std::uint32_t advId, Ostravins::AdventureEndActionType endActionType,
                            OstravinsSystemUtil_FacilityAdvType returnType) {
    HideFrame();
    FadeOutBgm();
    UserDataContainer* next = UserDataContainer::Instance();
    next->SetAdvId(advId);
    next->SetAdvEndActionType(endActionType);
    next->SetHomeReturnType(returnType);
    LevelManager::JumpScene("Adventure", false, true, false);
}

void SceneHome::ToAdventureAndRemoveUI(std::uint32_t advId, OstravinsSystemUtil_FacilityAdvType returnType) {
    uiManager->RemoveUI();
    FadeOutBgm();
    StartRoutine(LeaveForStory(advId, returnType));
}

engine::Routine SceneHome::LeaveForStory(std::uint32_t advId, OstravinsSystemUtil_FacilityAdvType returnType) {
    while (uiManager->IsRunning()) co_await engine::NextFrame();
    ToAdventure(advId, Ostravins::AdventureEndActionType::ToHome, returnType);
}

void SceneHome::CheckUnfinishedQuestBattle(engine::Callback<void(bool, const QuestBody&)> callback) {
    GameRecoveryManager::CheckUnfinishedQuestBattle(std::move(callback), nullptr);
}
