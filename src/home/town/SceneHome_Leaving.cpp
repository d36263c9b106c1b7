// The ways out of the town: into a battle, into a story, or out of the game.

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "app/GameRecoveryManager.h"
#include "app/UserDataContainer.h"
#include "battle/scene/BattleDataContainer.h"
#include "framework/FadeController.h"
#include "framework/LevelManager.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/QuestData.h"
#include "gameplay_common/ServerCall.h"
#include "home/town/HomeCommonUI.h"
#include "home/town/HomeUIFooter.h"
#include "home/town/HomeUIManager.h"
#include "home/town/SceneHome.h"
#include "realtime/OstravinsSocket.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIHeader.h"
#include "ui/HomeUIDialog.h"
#include "webapi/Quest.h"
#include "webapi/WebApiError.h"

using Ostravins::WebApi::Quest::QuestStartResponse;
using Quon::Sys::LevelManager;

namespace {
constexpr float fadeTime = 0.5f;

/// A party may wait in its lobby until then.
bool TellEventOver() {
    using Ostravins::WebApi::WebApiError;
    if (!WebApiError::WasRefusedFor(WebApiError::Supported::NotQuestRelease)) return false;
    CommonUI::Instance()->SystemDialog()->OpenMessageSingleDialogAfterCloseMessage(
        MessageText("Msg_Guild_10000703"), MessageText("Msg_Guild_10033000"), MessageText("Msg_Public_10000100"),
        nullptr);
    return true;
}
}  // namespace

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
    if (client) client->StartBattle(true);
}

void SceneHome::ToQuest(const Quest& questData, engine::Action refused) {
    if (auto* client = dynamic_cast<Ostravins::Relay::OstravinsSocket*>(Quon::Sys::RelayManager::Client());
        client && client->HasPlace()) {
        // The battle hears the room from now on.
        client->OnError = nullptr;
        client->OnOpResponseAction = nullptr;
        client->OnEventLeave = nullptr;
        client->OnEventAction = nullptr;
    }
    const auto start = [this, id = questData->ID, refused] {
        const bool hadFooter = CommonUI::Instance()->Footer()->Object()->IsActiveSelf();
        HideFrame();
        if (AppDelegator::Instance()->ConfigInstance()->ViewerID() <= 0) {  // nobody whom the server could know
            FadeOutBgm();
            return JumpBattleScene();
        }
        const auto call = std::make_shared<ServerCall>();
        call->Send<QuestStartResponse>(
            this, [id](auto received, auto failed) { Ostravins::WebApi::Quest::Start(id, received, failed); },
            [this, id, refused, hadFooter, call](const QuestStartResponse* answer) {
                if (!answer) {
                    homeUI->SetHeaderActive(true);
                    homeUI->SetFooterActive(hadFooter);
                    CommonUI::Instance()->FadeCtrl()->FadeIn(fadeTime);
                    return refused();
                }
                BattleDataContainer::QuestId = id;
                FadeOutBgm();
                JumpBattleScene();
            },
            TellEventOver, InputMask::LockType::NoLock);
    };
    CommonUI::Instance()->FadeCtrl()->FadeOut(fadeTime, engine::Bind(this, start), Ostravins::FadePatternType::Tips);
}

void SceneHome::ToWorldBattle() {
    BattleDataContainer::IsWorldRecovery = false;
    CommonUI::Instance()->FadeCtrl()->FadeOut(
        fadeTime,
        engine::Bind(this,
                     [this] {
                         HideFrame();
                         FadeOutBgm();
                         JumpBattleScene();
                     }),
        Ostravins::FadePatternType::Tips);
}

void SceneHome::JumpBattleScene() {
    SetMyData();
    CommonUI::Instance()->ResetCommonUI();
    LevelManager::JumpScene("GameBattle", false, true, true);
}

void SceneHome::ToAdventure(std::uint32_t advId, Ostravins::AdventureEndActionType endActionType,
                            OstravinsSystemUtil_FacilityAdvType returnType) {
    HideFrame();
    CommonUI::Instance()->CommonHeader()->Clear();  // the title of the screen that it comes from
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

bool SceneHome::LeaveRoom() {
    // Who is led by the hand begins his lesson anew.
    if (!isStarted || !uiManager->IsCurGroupType(HomeUIManager::GroupType::MyRoom) ||
        UserDataContainer::Instance()->IsTutorialSequencing())
        return false;
    uiManager->RemoveUI();
    return true;
}

void SceneHome::CheckUnfinishedQuestBattle(engine::Callback<void(bool, const QuestBody&)> callback) {
    GameRecoveryManager::CheckUnfinishedQuestBattle(std::move(callback), nullptr);
}
