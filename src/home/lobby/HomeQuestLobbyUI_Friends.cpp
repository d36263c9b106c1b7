// Friendship among the room's players.

#include <algorithm>

#include "battle/hud/messages/BattleInstanceWindowController.h"
#include "gameplay_common/Friendship.h"
#include "gameplay_common/FriendSendType.h"
#include "gameplay_common/MessageText.h"
#include "home/lobby/HomeQuestLobbyUI.h"
#include "home/town/HomeShare.h"
#include "masterdata/BattleRows.h"
#include "masterdata/ShopRows.h"
#include "masterdata/TableContainer.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Friend.h"

using Ostravins::FriendDispType;
using Ostravins::Database::ClientDatabase;

void HomeQuestLobbyUI::TellFriends(const Players& before, const std::string& newest) {
    const bool wasHere = std::ranges::find(before, MyActorId(), &Player::actorId) != before.end();
    OnInstanceMessage(wasHere || IsRoomOwener() ? MessageText("Msg_Public_10028600", newest, room->FriendPoints())
                                                : MessageText("Msg_Public_10028500", room->FriendPoints()),
                      nullptr);
}

void HomeQuestLobbyUI::ShowFriends() {
    for (const auto& plate : playerFloatings) plate->SetFrineIcon(IsFriend(plate->ViewerId()));
    PlayerInfoUpdate();
}

void HomeQuestLobbyUI::OnProfileClosed(const UserData&) { ShowFriends(); }

void HomeQuestLobbyUI::OnDressing() { SendStatus(ReadyType::ChangeEquip); }

// --- asking

void HomeQuestLobbyUI::FrinedRequestAction(std::uint32_t uID) {
    if (!room) return;
    if (room->friendSendIds().contains(uID)) OnFriendRequestAction(GetViewerIdToActorId(uID));
    // Who had asked him already is his friend now, and needn't be asked.
    else if (room->friendIds().contains(uID)) OnFriendFriendApproval(uID);
}

void HomeQuestLobbyUI::OnFriendRequestAction(int actorId) { OnLobbyAction(LobbyAction::FriendRequest, {actorId}); }

void HomeQuestLobbyUI::OnFriendFriendApproval(std::uint32_t uID) {
    OnLobbyAction(LobbyAction::FriendApproval, {GetViewerIdToActorId(uID)});
}

void HomeQuestLobbyUI::OnFriendApproval(std::uint32_t actorId) {
    const std::uint32_t viewerId = GetActorIdToViewerId(static_cast<int>(actorId));
    UserData user;
    if (!GetUserData(viewerId, user)) return;
    UpdatePlayers(true);  // only the server says whether it is so
    Ostravins::Master::FriendRank first;
    HomeShare::Tables()->GetFriendRankData(1, first);
    OnInstanceMessage(MessageText("Msg_Public_10028700", user.uName.Get(), first.ExpBonus), nullptr);
}

// --- being asked

void HomeQuestLobbyUI::OnFriendRequest(std::uint32_t actorId) {
    const std::uint32_t requester = GetActorIdToViewerId(static_cast<int>(actorId));
    UserData user;
    if (!GetUserData(requester, user) || IsBlockedPlayer(requester)) return;
    ++questions;
    SendStatus(MyStatus());
    const auto answer = [=, this](bool isAccepted) {
        return engine::Bind(this, [=, this] {
            --questions;
            SendStatus(MyStatus());
            if (!isAccepted) return FriendSend(requester, FriendSendType::Rejection);
            if (!IsLimitFriendCount()) return FriendSend(requester, FriendSendType::Agreement);
            OpenWindow(MessageText("Msg_Friend_10003110"), nullptr);
        });
    };
    InstanceWindowData window;
    window.SetNormalTwoBtn(MessageText("Msg_Guild_10029400", user.uName.Get()), MessageText("Msg_Guild_10029500"),
                           answer(true), MessageText("Msg_Guild_10029600"), answer(false));
    instanceWindowCtrl->RegisterWindow(window);
}

void HomeQuestLobbyUI::OpenWindow(const std::string& text, engine::Action closed) {
    InstanceWindowData window;
    window.SetNormalOneBtn(text, MessageText("Msg_Public_10000100"), std::move(closed));
    instanceWindowCtrl->RegisterWindow(window);
}

bool HomeQuestLobbyUI::IsLimitFriendCount() const {
    Ostravins::Master::SystemDefinesMaster defines;
    HomeShare::Tables()->GetSystemDefines(defines);
    return ClientDatabase::MyFriend()->GetFittingUserDataCount(FriendDispType::List) >= defines.FriendCount;
}

void HomeQuestLobbyUI::FriendSend(std::uint32_t viewerId, FriendSendType type) {
    using Ostravins::WebApi::Friend::FriendSendResponse;
    const bool isAgreed = type == FriendSendType::Agreement;
    friendCall.SendAndStore<FriendSendResponse>(
        this,
        [=](auto received, auto failed) {
            Ostravins::WebApi::Friend::Send(viewerId, static_cast<std::uint32_t>(type), received, failed);
        },
        [=, this](const FriendSendResponse* answer) {
            if (!answer) return;
            OpenWindow(
                MessageText(isAgreed ? "Msg_Friend_10003101" : "Msg_Friend_10003107"), engine::Bind(this, [=, this] {
                    if (!isAgreed || !IsInRoom(viewerId)) return;
                    OnFriendFriendApproval(viewerId);
                    ShowFriends();
                }));
        },
        [=, this] {
            const char* text = FriendRefusalText(type);
            if (text)
                HomeShare::Dialog(*sceneHome)
                    ->OpenMessageSingleDialogAfterCloseMessage(MessageText("Msg_Friend_10003100"), MessageText(text),
                                                               MessageText("Msg_Public_10002500"), nullptr);
            return text != nullptr;
        });
}
