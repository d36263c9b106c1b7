#include "home/lobby/QuestLobbyBase.h"

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/scene/BattleDataContainer.h"
#include "engine/Assets.h"
#include "gameplay_common/HomeQuestDetailUI.h"
#include "home/quest/choice/HomeQuestChapter.h"
#include "home/town/SceneHome.h"
#include "realtime/HomeQuestRelay.h"
#include "social/party/LobbyRoom.h"
#include "ui/FlipButton.h"
#include "webapi/Quest.h"

using Ostravins::Relay::ClientState;

void QuestLobbyBase::SetQuest(const Quest& questData, LobbyRoom* entered) {
    quest = questData;
    room = entered;
}

void QuestLobbyBase::UpdateLogic() {
    HomeLobbyBase::UpdateLogic();
    if (isDisconnected || !IsLost()) return;
    if (Quon::Sys::RelayManager::Client()->EntryCode() == Ostravins::Relay::Wire::RoomFull) TurnAway();
    else ReturnUI(true);
}

/// He stays until he has read why he doesn't get in.
void QuestLobbyBase::TurnAway() {
    isConnecting = true;
    HomeQuestRelay::OnConnectError(engine::Bind(this, [this] { ReturnUI(true); }));
}

bool QuestLobbyBase::IsLost() const {
    const auto* client = Quon::Sys::RelayManager::Client();
    return client && client->State() == ClientState::Disconnected && !isConnecting;
}

// --- the quest in detail

void QuestLobbyBase::CreateDetail(const engine::Template& detail, TemplatePtr rewardItem) {
    if (!DetailUI) {
        DetailUI = detail.Make<HomeQuestDetailUI>(detailPage);
        DetailUI->SetParent(detailPage);
    }
    RewardObj = std::move(rewardItem);
}

void QuestLobbyBase::SetUpDetail() {
    DetailUI->SetIsCheck(true);
    DetailUI->SetCloseCallback(engine::Bind(this, &QuestLobbyBase::CloseDetail));
    DetailUI->Init(sceneHome);
    DetailUI->SetQuest(quest, true);
    detailPage->SetActive(false);
    SetUpButton(detailButton, "Msg_Guild_10014300", engine::Bind(this, [this] {
                    DetailUI->ListSetUp(*RewardObj, IconPrefab(), sceneHome);
                    SetMaskActive(true);
                    OpenFooter(DetailUI->Object(), engine::Bind(this, &QuestLobbyBase::CloseDetail));
                }));
}

void QuestLobbyBase::CloseDetail() {
    CloseFooter(engine::Bind(this, [this] {
        DetailUI->Reset();
        SetMaskActive(false);
    }));
}

// --- the room

QuestLobbyBase::Socket* QuestLobbyBase::Joined() {
    auto* socket = dynamic_cast<Socket*>(Quon::Sys::RelayManager::Client());
    return socket && socket->HasPlace() ? socket : nullptr;
}

std::int64_t QuestLobbyBase::MyViewerId() { return AppDelegator::Instance()->ConfigInstance()->ViewerID(); }

void QuestLobbyBase::SendStatus(ReadyType status) {
    if (Socket* socket = Joined())
        socket->SendMyStatusAtRoom(socket->MyActorNr(), MyViewerId(), static_cast<std::int32_t>(status));
}

engine::Routine QuestLobbyBase::Connect(bool isLobby) {
    isConnecting = true;
    auto* client = Quon::Sys::RelayManager::Client();
    // That of the last battle may still stand.
    if (client && client->State() != ClientState::Disconnected) client->Disconnect();
    while (client && client->State() != ClientState::Disconnected) co_await engine::NextFrame();
    isConnecting = false;
    if (realtime && !realtime->Connect(room->Name, PartyMax, isLobby)) TurnAway();
}

void QuestLobbyBase::ToGame() {
    if (isDisconnected) return;
    hasBegun = true;
    BattleDataContainer::battleType = Ostravins::BattleType::Quest;
    BattleDataContainer::QuestRoomNumber = room->Number;
    BattleDataContainer::IsIntermediatePlayer = false;
    sceneHome->ToQuest(quest, engine::Bind(this, [this] {
                           hasBegun = false;
                           ReturnUI(false);
                       }));
}

void QuestLobbyBase::LeaveRoom(engine::Action left) {
    using Ostravins::WebApi::Quest::QuestLeaveResponse;
    if (hasBegun || std::exchange(isDisconnected, true)) return;
    leaveCall.Send<QuestLeaveResponse>(
        this,
        [number = room->Number](auto received, auto failed) {
            Ostravins::WebApi::Quest::Leave(number, received, failed);
        },
        [left](const QuestLeaveResponse*) { left(); });
}

void QuestLobbyBase::LeaveRelay() {
    if (realtime) realtime->LeaveRobby();
    realtime = nullptr;
}

void QuestLobbyBase::ReturnToQuests() {
    HomeUIManager& screens = *sceneHome->GetUIManager();
    const auto chapters = screens.GetManagedController<HomeQuestChapterCtrl>();
    if (chapters && chapters->Status() == UIControllerBase::UIStatus::InvisibleSuspend)
        sceneHome->ReturnUI<HomeQuestChapterCtrl>();
    else if (screens.GetPrevCtrlType() != screens.GetCurCtrlType()) sceneHome->ReturnUILevel();
    else sceneHome->ToHomeMain(false);
}
