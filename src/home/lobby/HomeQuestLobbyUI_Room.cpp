// The ways into the room and out of it: to the town, or into the battle.

#include <algorithm>

#include "battle/scene/BattleDataContainer.h"
#include "gameplay_common/MessageText.h"
#include "home/lobby/HomeQuestLobbyUI.h"
#include "home/town/HomeUIHeader.h"
#include "home/town/HomeUIMyRoomGroup.h"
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
    sendedFoodMenu = false;
    lobbyActionData.clear();
    room->Chat.ShowOn(chatManager, sceneHome, true);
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

/// With each entry into the room, the first and those after a break.
void HomeQuestLobbyUI::PublishStatus() {
    Socket* socket = Joined();
    if (!socket || !room) return;
    // The relay tells the others what a player says of himself, and him that it was heard.
    socket->OnResponsePropertiesChanged = engine::Bind(this, [this] { UpdatePlayers(false); });
    if (IsHost() && socket->HostActorNr() == 0) socket->SendSetRoomOwener(socket->MyActorNr());
    SendStatus(MyStatus());
    if (room->isRoomCreate && !socket->LocalRoom()->CustomProperties.contains(Socket::RecruitConditionKey))
        socket->SendRecruit(recruitInfo);
    if (isCreateAvator) socket->SendCreateNewAvator(socket->MyActorNr(), MyViewerId(), true);
    SendFoodMenu();
}

HomeQuestLobbyUI::ReadyType HomeQuestLobbyUI::MyStatus() const {
    if (away == Away::Dressing) return ReadyType::ChangeEquip;
    const bool isReady = IsHost() || (toPrepared->Object()->IsActiveSelf() && questions == 0);
    return isReady ? ReadyType::Done : ReadyType::Reserve;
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
    if (IsLost()) return KickReceive();
    room->Chat.ShowOn(chatManager, sceneHome, true);
    needSendFoodMenu = !sendedFoodMenu && activeFoodId != 0;
    TellOfMyself();
}

void HomeQuestLobbyUI::TellOfMyself() {
    isCreateAvator |= IsKnownOtherwise();  // as after a change of clothes
    PublishStatus();
    UpdatePlayers(true);
}

// --- into the battle

bool HomeQuestLobbyUI::IsLate() const {
    const Socket* socket = Joined();
    const auto* party =
        socket ? Ostravins::Relay::Find<std::vector<std::int32_t>>(
                     socket->LocalRoom()->CustomProperties, Ostravins::SocketConstants::RoomPropertyQuestStartMember)
               : nullptr;
    return party && std::ranges::find(*party, socket->MyActorNr()) == party->end();
}

void HomeQuestLobbyUI::ToGame() {
    if (isDisconnected) return;
    QuestLobbyBase::ToGame();
    BattleDataContainer::IsIntermediatePlayer = IsLate();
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
                         Leave();
                     }),
        MessageText("Msg_Public_10000300"), unmask);
}

void HomeQuestLobbyUI::ReturnUI(bool disconnect) { LeaveLobby(disconnect ? Exit::Lost : Exit::Left); }

/// The one way out, whatever the reason.
void HomeQuestLobbyUI::LeaveLobby(Exit why) {
    if (isDisconnected || hasBegun) return;  // whoever leaves as it begins would fight without a room
    // Of who is lost among others the host tells the server.
    if (why != Exit::Lost || room->GetPlayers().size() <= 1)
        return LeaveRoom(engine::Bind(this, [this, why] { EndRoom(why); }));
    isDisconnected = true;
    EndRoom(why);
}

void HomeQuestLobbyUI::EndRoom(Exit why) {
    const bool isToQuests = IsHost() && room->isRoomCreate;
    lobbyActionData.clear();
    ForgetPlayers(room->GetPlayers());
    chatManager->Finish();
    if (auto* dressingRoom = sceneHome->GetUIManager()->GetCurGroup<HomeUIMyRoomGroup>()) dressingRoom->DestroyChatUI();
    LeaveRelay();
    sceneHome->SetRoom(nullptr);
    away = Away::No;
    if (!Object()->IsActive()) return;  // he hears of it when he comes back
    CloseAbove(engine::Bind(this, [=, this] {
        if (why == Exit::Kicked) TellKick();
        else ReturnOutObj(isToQuests);
    }));
}

void HomeQuestLobbyUI::ReturnOutObj(bool isToQuests) {
    OutObjects(engine::Bind(this, [this, isToQuests] {
        CommonUI::Instance()->Header()->SetToShopButton(true);
        if (isToQuests) ReturnToQuests();
        else sceneHome->ReturnUILevel();
    }));
}
