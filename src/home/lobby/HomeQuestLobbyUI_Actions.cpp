// What the room's players do to each other, and what the room tells them.

#include "gameplay_common/MessageText.h"
#include "gameplay_common/ServerCall.h"
#include "home/lobby/HomeQuestLobbyUI.h"
#include "home/town/HomeUIHeader.h"
#include "home/town/SceneHome.h"
#include "social/PartyPlayerInfo.h"
#include "ui/CommonUI.h"
#include "ui/HomeUIDialog.h"
#include "webapi/Quest.h"

void HomeQuestLobbyUI::OnLobbyAction(LobbyAction type, const Parameters& param) {
    if (Socket* socket = Joined())
        socket->OnLobbyAction(static_cast<std::uint8_t>(type), static_cast<std::uint32_t>(MyActorId()), param);
}

/// Without waiting for the room's echo: his line may be away.
void HomeQuestLobbyUI::Leave() {
    OnLobbyAction(LobbyAction::PreLeave, engine::Absent);
    ReturnUI(false);
}

void HomeQuestLobbyUI::OnReceiveLobbyAction(std::uint8_t type, std::uint32_t actorId, const Parameters& param) {
    if (isDisconnected || !room) return;
    // Members can raise any action; what only the room or the host may say counts from nobody else.
    const bool isFromRoom = actorId == 0;
    const bool isForMe = !param.empty() && param[0] > 0 && param[0] == MyActorId();
    const bool isShown = Object()->IsActive();
    switch (static_cast<LobbyAction>(type)) {
        case LobbyAction::None:  // somebody has spoken
            if (static_cast<int>(actorId) != MyActorId()) room->Chat.RefreshSoon();
            return;
        case LobbyAction::PreLeave: return RoomLeave(actorId);
        case LobbyAction::Kick:
            if (isForMe && static_cast<int>(actorId) == GetRoomOwener()) KickReceive();
            return;
        case LobbyAction::FriendRequest:
        case LobbyAction::FriendApproval:
            if (!isForMe || !IsActor(static_cast<int>(actorId))) return;
            if (!isShown) return AddActionData(type, actorId, param);
            return static_cast<LobbyAction>(type) == LobbyAction::FriendRequest
                       ? OnFriendRequest(actorId)
                       : OnFriendApproval(actorId);
        case LobbyAction::Disconnect:
            if (isFromRoom && param.size() > 1 && IsRoomOwener()) RemoveLost(static_cast<std::uint32_t>(param[1]));
            return;
        case LobbyAction::Kicked: return UpdatePlayers(true);
        default: return;
    }
}

void HomeQuestLobbyUI::RoomLeave(std::uint32_t actorId) { room->RoomLeave(static_cast<int>(actorId)); }

void HomeQuestLobbyUI::AddActionData(std::uint8_t type, std::uint32_t actorId, const Parameters& param) {
    lobbyActionData.push_back({type, actorId, param});
}

void HomeQuestLobbyUI::OnEnabled() { OnEnableLobbyAction(); }

void HomeQuestLobbyUI::OnEnableLobbyAction() {
    for (const LobbyActionData& held : std::exchange(lobbyActionData, {}))
        OnReceiveLobbyAction(held.type, held.actorId, held.param);
}

/// Who leads is the room's to say, however it has come to that.
void HomeQuestLobbyUI::FollowHost() {
    if (GetRoomOwener() == 0 || std::exchange(hasLead, IsHost()) == IsHost()) return;
    if (!IsHost()) {
        SetButton(false);
        if (recruitPage->IsActiveSelf()) CloseRecruit();  // it is for the new host now
        return SendStatus(MyStatus());
    }
    isCreateAvator = true;
    OnHostChange();
}

void HomeQuestLobbyUI::OnHostChange() {
    OnInstanceMessage(MessageText("Msg_Guild_10032600"), engine::Bind(this, [this] {
                          if (isDisconnected) return;
                          const Away where = std::exchange(away, Away::Elsewhere);
                          Init(sceneHome);
                          away = where;  // with a profile open, he is still on his way
                      }));
}

// --- somebody is to go

void HomeQuestLobbyUI::ToKick(std::uint32_t actorId) {
    const int actor = static_cast<int>(actorId);
    if (!IsActor(actor)) return TellAbsence();
    UserData user;
    GetUserData(GetActorIdToViewerId(actor), user);
    sceneHome->Dialog()->OpenMessageDoubleDialogAfterCloseMessage(
        MessageText("Msg_Guild_10032800"), MessageText("Msg_Public_10027000", user.uName.Get()),
        MessageText("Msg_Public_10000200"),
        engine::Bind(this,
                     [this, actor] {
                         if (!IsActor(actor)) return TellAbsence();
                         OnKickPlayerAction(actor);
                         partyPlayerInfo->OnKickActiveButton(static_cast<std::uint32_t>(actor));  // until he has gone
                     }),
        MessageText("Msg_Public_10000300"), nullptr, 0, false, true);
}

void HomeQuestLobbyUI::OnKickPlayerAction(int actorId) { OnLobbyAction(LobbyAction::Kick, {actorId}); }

void HomeQuestLobbyUI::TellAbsence() {
    sceneHome->Dialog()->OpenMessageSingleDialogAfterCloseMessage(
        MessageText("Msg_Guild_10032800"), MessageText("Msg_Guild_10032900"), MessageText("Msg_Public_10000100"),
        engine::Bind(this, [this] { UpdatePlayers(false); }));
}

void HomeQuestLobbyUI::RemoveLost(std::uint32_t viewerId) {
    namespace Quest = Ostravins::WebApi::Quest;
    ServerCall::Ask<Quest::QuestKickResponse>(
        this, [&](auto received, auto failed) { Quest::Kick(room->Number, viewerId, received, failed); },
        [this](const auto* answer) {
            if (answer) OnLobbyAction(LobbyAction::Kicked, engine::Absent);
        });
}

void HomeQuestLobbyUI::TellKick() {
    isDisconnected = true;
    SetMaskActive(true);
    sceneHome->Dialog()->OpenMessageSingleDialogAfterCloseMessage(
        MessageText("Msg_Guild_10032800"), MessageText("Msg_Public_10027600"), MessageText("Msg_Public_10000100"),
        engine::Bind(this, [this] {
            CommonUI::Instance()->Header()->SetToShopButton(true);
            SetMaskActive(false);
            sceneHome->ReturnUILevel();
        }));
}
