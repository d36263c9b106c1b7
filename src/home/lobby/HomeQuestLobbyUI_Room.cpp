// The ways into the room and out of it: to the town, or into the battle.

#include "battle/scene/BattleDataContainer.h"
#include "gameplay_common/MessageText.h"
#include "home/lobby/HomeQuestLobbyUI.h"
#include "home/quest/choice/HomeQuestChapter.h"
#include "home/social/ChatManager.h"
#include "home/town/HomeUIDialog.h"
#include "home/town/HomeUIHeader.h"
#include "home/town/SceneHome.h"
#include "realtime/HomeQuestRelay.h"
#include "ui/CommonUI.h"
#include "webapi/Quest.h"

using Ostravins::BattleType;
using Ostravins::Relay::ClientState;

// --- in

void HomeQuestLobbyUI::EnterRoom() {
    needSendFoodMenu = true;
    sendedFoodMenu = isChangeHost = isRosterStale = false;
    actorNum = 0;
    lobbyActionData.clear();
    realtime = engine::MakeOwn<HomeQuestRelay>();
    realtime->Setup();
    realtime->RoomUpdateAction = engine::Bind(this, [this] { UpdatePlayers(false); });
    realtime->LeavePlayerAction = realtime->RoomUpdateAction;
    realtime->SetHostAction = engine::Bind(this, &HomeQuestLobbyUI::PublishStatus);
    realtime->ToGameAction = engine::Bind(this, &HomeQuestLobbyUI::ToGame);
    realtime->OnReceiveLobbyAction = engine::Bind(this, &HomeQuestLobbyUI::OnReceiveLobbyAction);
    BattleDataContainer::UnfinishBattleType = BattleType::Quest;
    isConnecting = true;
    StartRoutine(Connect());
}

engine::Routine HomeQuestLobbyUI::Connect() {
    auto* client = Quon::Sys::RelayManager::Client();
    // That of the last battle may still stand.
    if (client && client->State() != ClientState::Disconnected) client->Disconnect();
    while (client && client->State() != ClientState::Disconnected) co_await engine::NextFrame();
    isConnecting = false;
    if (!realtime || realtime->Connect(roomName, PartyMax, true)) co_return;
    isConnecting = true;
    HomeQuestRelay::OnConnectError(engine::Bind(this, [this] { ReturnUI(true); }));
}

void HomeQuestLobbyUI::PublishStatus() {
    constexpr int creator = 1;  // the first to enter
    Socket* socket = Joined();
    if (!socket) return;
    // The relay tells the others what a player says of himself, and him that it was heard.
    socket->OnResponsePropertiesChanged = engine::Bind(this, [this] { UpdatePlayers(false); });
    if (std::exchange(isRoomCreate, false)) {
        socket->SendSetRoomOwener(creator);
        SendStatus(ReadyType::Done);
        socket->SendRecruit(recruitInfo);
    } else {
        SendStatus(ReadyType::Reserve);
    }
    SendFoodMenu();
}

void HomeQuestLobbyUI::SendStatus(ReadyType status) {
    if (Socket* socket = Joined())
        socket->SendMyStatusAtRoom(socket->MyActorNr(), MyViewerId(), static_cast<std::int32_t>(status));
}

void HomeQuestLobbyUI::SendFoodMenu() {
    Socket* socket = Joined();
    if (!socket || !needSendFoodMenu) return;
    socket->SendMyFoodMenu(socket->MyActorNr(), MyViewerId(), static_cast<std::uint16_t>(activeFoodId), alreadyAte);
    needSendFoodMenu = false;
    sendedFoodMenu = activeFoodId != 0;
}

void HomeQuestLobbyUI::ComeBack() {
    dontLeaveRoom = false;
    needSendFoodMenu = !sendedFoodMenu && activeFoodId != 0;
    SendFoodMenu();
    SendStatus(IsRoomOwener() || isHost ? ReadyType::Done : ReadyType::Reserve);
    if (Socket* socket = isCreateAvator ? Joined() : nullptr)
        socket->SendCreateNewAvator(socket->MyActorNr(), MyViewerId(), true);
    UpdatePlayers(true);
}

// --- into the battle

void HomeQuestLobbyUI::ToGame() {
    BattleDataContainer::battleType = BattleType::Quest;
    BattleDataContainer::QuestRoomNumber = roomNumber;
    BattleDataContainer::IsIntermediatePlayer = false;
    sceneHome->ToQuest(quest, engine::Bind(this, [this] { ReturnUI(false); }));
    chatManager->Finish();
}

// --- out

void HomeQuestLobbyUI::ReleaseRoom() {
    SetMaskActive(true);
    const engine::Action unmask = engine::Bind(this, [this] { SetMaskActive(false); });
    sceneHome->Dialog()->OpenMessageDoubleDialogAfterCloseMessage(
        MessageText("Msg_Guild_10032700"), MessageText("Msg_Public_10028900"), MessageText("Msg_Public_10000200"),
        engine::Bind(this, [this, unmask] {
            unmask();
            OnLobbyAction(LobbyAction::PreLeave, engine::Absent);
        }),
        MessageText("Msg_Public_10000300"), unmask);
}

void HomeQuestLobbyUI::ReturnUI(bool disconnect) {
    if (isDisconnected) return;
    // Of who is lost among others the host tells the server.
    if (actorNum <= 1 || !disconnect) return LeaveRoom(engine::Bind(this, &HomeQuestLobbyUI::ReturnOutObj));
    isDisconnected = true;
    lobbyActionData.clear();
    ReturnOutObj();
}

/// Whatever the server answers: who wants to go, goes.
void HomeQuestLobbyUI::LeaveRoom(engine::Action left) {
    using Ostravins::WebApi::Quest::QuestLeaveResponse;
    if (std::exchange(isDisconnected, true)) return;
    lobbyActionData.clear();
    leaveCall.Send<QuestLeaveResponse>(
        this,
        [room = roomNumber](auto received, auto failed) {
            Ostravins::WebApi::Quest::Leave(room, received, failed);
        },
        [left](const QuestLeaveResponse*) { left(); });
}

void HomeQuestLobbyUI::ReturnOutObj() {
    chatManager->Finish();
    OutObjects(engine::Bind(this, [this] {
        LeaveRelay();
        dontLeaveRoom = false;
        sceneHome->SetMsgLogs({});
        CommonUI::Instance()->Header()->SetToShopButton(true);
        // Whoever opened the room chooses another quest.
        const auto chapters = sceneHome->GetUIManager()->GetManagedController<HomeQuestChapterCtrl>();
        const bool isThere = chapters && chapters->Status() == UIControllerBase::UIStatus::InvisibleSuspend;
        if (isThere && isHost && !isChangeHost) sceneHome->ReturnUI<HomeQuestChapterCtrl>();
        else sceneHome->ReturnUILevel();
    }));
}

void HomeQuestLobbyUI::LeaveRelay() {
    if (realtime) realtime->LeaveRobby();
    realtime = nullptr;
}
