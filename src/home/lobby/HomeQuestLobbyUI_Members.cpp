// Who is in the room: players by the relay's actor numbers, their records by the game server's viewer ids, and both by
// seats, in the order in which they came.

#include <algorithm>
#include <tuple>

#include "battle/players/AvatarFactory.h"
#include "battle/players/PlayerAvatarData.h"
#include "engine/Strings.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/lobby/HomeQuestLobbyUI.h"
#include "home/town/HomeShare.h"
#include "social/ChatBalloon.h"
#include "social/ChatManager.h"
#include "social/party/HomeQuestPartyRecruit.h"
#include "webapi/Quest.h"

using Ostravins::OstravinsSystemUtil;
using Ostravins::Relay::FindNumber, Ostravins::Relay::Properties;

namespace {

const Properties* PropertiesOf(const HomeQuestLobbyUI::Socket& socket, int actorId) {
    const auto& players = socket.LocalRoom()->Players;
    const auto player = players.find(actorId);
    return player == players.end() ? nullptr : &player->second->CustomProperties;
}

}  // namespace

// --- look-ups

int HomeQuestLobbyUI::GetViewerIdToActorIndex(std::uint32_t viewerId) const {
    const auto plate = std::ranges::find(playerFloatings, viewerId, [](const auto& each) { return each->ViewerId(); });
    return viewerId == 0 || plate == playerFloatings.end() ? -1 : static_cast<int>(plate - playerFloatings.begin());
}

std::uint32_t HomeQuestLobbyUI::GetActorIdToViewerId(int actorId) const {
    const Player* player = room ? room->FindActor(actorId) : nullptr;
    return player && player->viewerId != 0 ? player->viewerId : unknown;
}

int HomeQuestLobbyUI::GetViewerIdToActorId(std::uint32_t uID) const {
    const Player* player = room ? room->FindViewer(uID) : nullptr;
    return player ? player->actorId : static_cast<int>(unknown);
}

bool HomeQuestLobbyUI::IsInRoom(std::uint32_t viewerId) const { return room && room->FindViewer(viewerId); }

int HomeQuestLobbyUI::MyActorId() {
    const Socket* socket = Joined();
    return socket ? socket->MyActorNr() : 0;
}

bool HomeQuestLobbyUI::GetUserData(std::uint32_t uID, UserData& data) const {
    const UserData* user = room ? room->FindUser(uID) : nullptr;
    data = user ? *user : UserData{};
    return user != nullptr;
}

int HomeQuestLobbyUI::GetRoomOwener() const {
    const Socket* socket = Joined();
    return socket ? socket->HostActorNr() : 0;
}

bool HomeQuestLobbyUI::IsRoomOwener() const { return MyActorId() > 0 && GetRoomOwener() == MyActorId(); }

bool HomeQuestLobbyUI::IsHost() const { return GetRoomOwener() != 0 ? IsRoomOwener() : room && room->isRoomCreate; }

/// Only who is there counts: a seat may be kept for somebody who has joined and never arrives.
bool HomeQuestLobbyUI::CheckReady() const {
    const Socket* socket = Joined();
    return socket && std::ranges::all_of(socket->LocalRoom()->Players, [](const auto& entry) {
               return FindNumber<int>(entry.second->CustomProperties, Socket::RoomReadyStatusKey) ==
                      static_cast<int>(ReadyType::Done);
           });
}

// --- the roster

void HomeQuestLobbyUI::UpdatePlayers(bool isForceUpdate) {
    constexpr int countSize = 24, maxSize = 18;
    Socket* socket = Joined();
    if (!socket || !room || away == Away::Dressing || isDisconnected || !Object()->IsActive()) return;
    const Players before = room->GetPlayers();
    const bool isChanged = room->ReadPlayers(*socket);
    Players gone = before;
    std::erase_if(gone, [this](const Player& player) { return room->FindActor(player.actorId); });
    ForgetPlayers(gone);
    playerCount->SetText(GameMessageUtil::GetFractionMessage(
        std::to_string(room->GetPlayers().size()), countSize, std::to_string(PartyMax), maxSize));
    SetRecruitInfo(*socket, false);
    FollowHost();
    if (isChanged || isForceUpdate) room->AskMembers(engine::Bind(this, &HomeQuestLobbyUI::OnMembers));
    else
        for (const auto& plate : playerFloatings) ShowStatus(*plate);
    isEntered = true;
}

void HomeQuestLobbyUI::SetRecruitInfo(const Socket& socket, bool isChange) {
    RecruitInfo told = recruitInfo;
    socket.GetRecruit(told);
    SetRecruit(told, isChange);
}

void HomeQuestLobbyUI::ForgetPlayers(const Players& gone) {
    for (const Player& player : gone) chatManager->RemoveStampRoot(static_cast<std::uint32_t>(player.actorId));
}

void HomeQuestLobbyUI::ShowStatus(HomeQuestLobbyPlayerFloating& plate) {
    const Socket* socket = Joined();
    const Properties* properties = socket ? PropertiesOf(*socket, plate.ActorId()) : nullptr;
    if (!properties) return;
    plate.SetReady(FindNumber<int>(*properties, Socket::RoomReadyStatusKey));
    plate.SetLeaderIocn(plate.ActorId() == GetRoomOwener(), GetRoomOwener());
    const auto food = FindNumber<std::uint32_t>(*properties, Socket::FoodEffectStatusKey);
    SetFoodIcon(plate, food);
    const auto* hasEaten = Ostravins::Relay::Find<bool>(*properties, Socket::AlreadyAteKey);
    if (food != 0 && hasEaten && !*hasEaten) CheckRegistFoodActAppointment(plate.ViewerId());
}

// --- their records

void HomeQuestLobbyUI::OnMembers(const Members* answer, const Players& before) {
    if (isDisconnected) return;
    if (answer) ShowMembers(*answer, before);
    // Said once; else each later change would send everybody to the server again.
    if (Socket* socket = isCreateAvator ? Joined() : nullptr)
        socket->SendCreateNewAvator(socket->MyActorNr(), MyViewerId(), false);
    isCreateAvator = false;
    isStart = true;
    SetButtonsUsable(true);
    // Who was let in just as it began has missed the word to go.
    if (IsLate() && !hasBegun) Joined()->StartBattle(false);
}

void HomeQuestLobbyUI::ShowMembers(const Members& answer, const Players& before) {
    const auto& userDatas = room->UserDatas();
    std::vector<PlayerAvatarData> looks;
    for (const UserData& user : userDatas) {
        looks.push_back(AvatarFactory::CreateAvatarData(user, *HomeShare::Tables()));
        looks.back().ClearWeaponData();
    }
    avatarDatas.resize(PartyMax);
    for (std::size_t seat = 0; seat < playerFloatings.size(); ++seat) {
        if (seat < userDatas.size()) {
            SeatMember(seat, answer, looks);
        } else {
            FreeSeat(seat);
        }
    }
    PlayerInfoUpdate();
    if (PartyRecruit->Object()->IsActive()) PartyRecruit->OnPlayersChanged(userDatas);
    if (const UserData* newest = room->NewFriend(before)) TellFriends(before, newest->uName.Get());
}

void HomeQuestLobbyUI::FreeSeat(std::size_t seat) {
    DeletePlayer(seat);
    playerFloatings[seat]->SetOffer();
}

void HomeQuestLobbyUI::SeatMember(std::size_t seat, const Members& answer, const std::vector<PlayerAvatarData>& looks) {
    const UserData& user = room->UserDatas()[seat];
    if (!IsInRoom(user.uID)) {  // not yet, or not any more
        const std::uint32_t shown = playerFloatings[seat]->ViewerId();
        if (shown != 0 && shown != user.uID) FreeSeat(seat);
        return;
    }
    const int actorId = GetViewerIdToActorId(user.uID);
    if (isCreateAvator || IsCheckCreateAvatar(looks, seat)) {
        CreatePlayer(seat, looks[seat], user.uID == MyViewerId());
        avatarDatas[seat] = looks[seat];
    }
    HomeQuestLobbyPlayerFloating& plate = *playerFloatings[seat];
    plate.SetActorId(actorId);
    chatManager->AddStampRoot(
        static_cast<std::uint32_t>(actorId), plate.ChatStampRoot(), ChatBalloon_ArrowPos::LeftCenter, false);
    plate.SetPlayer(user, OstravinsSystemUtil::FindUserIdJobDatas(user.uID, answer.uJobs),
                    OstravinsSystemUtil::FindUserIdMedalDatas(user.uID, answer.uMedals));
    ShowStatus(plate);
}

bool HomeQuestLobbyUI::IsCheckCreateAvatar(const std::vector<PlayerAvatarData>& looks, std::size_t seat) const {
    if (!IsSeated(seat)) return true;
    const auto visible = [](const PlayerAvatarData& data) {
        return std::tie(data.BodyId, data.HacsId, data.UserName, data.IsHideHacs);
    };
    return visible(avatarDatas[seat]) != visible(looks[seat]);
}
