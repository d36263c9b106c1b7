// The ways into the room and out of it: to the town, or into the battle.

#include "battle/scene/BattleDataContainer.h"
#include "gameplay_common/MessageText.h"
#include "home/lobby/HomeQuestLobbyUI.h"
#include "home/town/HomeUIHeader.h"
#include "home/town/SceneHome.h"
#include "realtime/HomeQuestRelay.h"
#include "social/ChatManager.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"

using Ostravins::BattleType;

// --- in

void HomeQuestLobbyUI::EnterRoom() {
    needSendFoodMenu = true;
    sendedFoodMenu = isChangeHost = isRosterStale = false;
    ForgetPlayers();
    lobbyActionData.clear();
    realtime = engine::MakeOwn<HomeQuestRelay>();
    realtime->Setup();
    realtime->RoomUpdateAction = engine::Bind(this, [this] { UpdatePlayers(false); });
    realtime->LeavePlayerAction = realtime->RoomUpdateAction;
    realtime->SetHostAction = engine::Bind(this, &HomeQuestLobbyUI::PublishStatus);
    realtime->ToGameAction = engine::Bind(this, &HomeQuestLobbyUI::ToGame);
    realtime->OnReceiveLobbyAction = engine::Bind(this, &HomeQuestLobbyUI::OnReceiveLobbyAction);
    BattleDataContainer::UnfinishBattleType = BattleType::Quest;
    StartRoutine(Connect(true));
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
        // Who was quick is ready already.
        SendStatus(toPrepared->Object()->IsActiveSelf() ? ReadyType::Done : ReadyType::Reserve);
    }
    SendFoodMenu();
}

void HomeQuestLobbyUI::SendFoodMenu() {
    Socket* socket = Joined();
    if (!socket || !needSendFoodMenu) return;
    socket->SendMyFoodMenu(socket->MyActorNr(), MyViewerId(), static_cast<std::uint16_t>(activeFoodId), alreadyAte);
    needSendFoodMenu = false;
    sendedFoodMenu = activeFoodId != 0;
}

void HomeQuestLobbyUI::ComeBack() {
    away = Away::No;
    if (!Joined()) return KickReceive();
    needSendFoodMenu = !sendedFoodMenu && activeFoodId != 0;
    SendFoodMenu();
    SendStatus(IsRoomOwener() || isHost ? ReadyType::Done : ReadyType::Reserve);
    if (Socket* socket = isCreateAvator ? Joined() : nullptr)
        socket->SendCreateNewAvator(socket->MyActorNr(), MyViewerId(), true);
    UpdatePlayers(true);
}

// --- into the battle

void HomeQuestLobbyUI::ToGame() {
    QuestLobbyBase::ToGame();
    chatManager->Finish();
}

// --- out

void HomeQuestLobbyUI::ReleaseRoom() {
    SetMaskActive(true);
    const engine::Action unmask = engine::Bind(this, [this] { SetMaskActive(false); });
    sceneHome->Dialog()->OpenMessageDoubleDialogAfterCloseMessage(
        MessageText("Msg_Guild_10032700"), MessageText("Msg_Public_10028900"), MessageText("Msg_Public_10000200"),
        engine::Bind(this,
                     [this, unmask] {
                         unmask();
                         OnLobbyAction(LobbyAction::PreLeave, engine::Absent);
                     }),
        MessageText("Msg_Public_10000300"), unmask);
}

void HomeQuestLobbyUI::ReturnUI(bool disconnect) {
    if (isDisconnected) return;
    // Of who is lost among others the host tells the server.
    if (players.size() <= 1 || !disconnect) return LeaveRoom(engine::Bind(this, &HomeQuestLobbyUI::ReturnOutObj));
    isDisconnected = true;
    ReturnOutObj();
}

void HomeQuestLobbyUI::ReturnOutObj() {
    chatManager->Finish();
    OutObjects(engine::Bind(this, [this] {
        LeaveRelay();
        away = Away::No;
        sceneHome->SetMsgLogs({});
        CommonUI::Instance()->Header()->SetToShopButton(true);
        if (isHost && !isChangeHost) ReturnToQuests();
        else sceneHome->ReturnUILevel();
    }));
}
