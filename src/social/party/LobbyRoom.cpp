#include "social/party/LobbyRoom.h"

#include <algorithm>
#include <tuple>

#include "battle/scene/BattleDataContainer.h"
#include "engine/Tween.h"
#include "gameplay_common/Friendship.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/HomeShare.h"
#include "masterdata/ShopRows.h"
#include "realtime/OstravinsSocket.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Quest.h"

using Ostravins::OstravinsSystemUtil;
using Ostravins::Database::ClientDatabase;
using Ostravins::Relay::OstravinsSocket;

namespace {

template <class List, class Value, class Member>
auto* FindBy(const List& list, const Value& value, Member member) {
    const auto found = std::ranges::find(list, value, member);
    return found == list.end() ? nullptr : &*found;
}

const OstravinsSocket* Joined() {
    const auto* relay = dynamic_cast<const OstravinsSocket*>(Quon::Sys::RelayManager::Client());
    return relay && relay->HasPlace() ? relay : nullptr;
}

/// By the relay itself, since nobody reads the room's list anew while the player dresses. 0: he isn't there.
std::uint32_t ActorOf(std::uint32_t viewerId) {
    if (const OstravinsSocket* relay = Joined(); relay && viewerId != 0)
        for (const auto& [actorId, player] : relay->LocalRoom()->Players)
            if (static_cast<std::uint32_t>(Ostravins::Relay::ViewerIdOf(*player)) == viewerId)
                return static_cast<std::uint32_t>(actorId);
    return 0;
}

}  // namespace

LobbyRoom::LobbyRoom(std::string name, std::uint32_t number)
    : Name(std::move(name)), Number(number), Chat(engine::Bind(this, [this](std::uint32_t uID) -> RoomChat::Speaker {
          const UserData* member = FindUser(uID);
          return {ActorOf(uID), member ? member : FindBy(former, uID, &UserData::uID)};
      })) {}

bool LobbyRoom::ReadPlayers(const OstravinsSocket& socket) {
    const Players previous = std::exchange(players, {});
    bool isChanged = false;
    for (const auto& [actorId, player] : socket.LocalRoom()->Players) {
        if (players.size() == MaxRoomMember) break;
        const Player* known = FindBy(previous, actorId, &Player::actorId);
        players.push_back(
            {actorId, static_cast<std::uint32_t>(Ostravins::Relay::ViewerIdOf(*player)), known && known->isLeaving});
        const auto* isNew =
            Ostravins::Relay::Find<bool>(player->CustomProperties, OstravinsSocket::RoomCreateAvatorKey);
        isChanged |= isNew && *isNew;
    }
    return isChanged || players != previous;
}

void LobbyRoom::AskMembers(MembersAction action) {
    constexpr double pause = 5;
    told = std::move(action);
    if (memberCall.IsWaiting()) {
        isStale = true;
        return;
    }
    engine::Stop(retry);
    memberCall.Send<Members>(
        this, [this](auto received, auto failed) { Ostravins::WebApi::Quest::RoomMember(Number, received, failed); },
        [this](const Members* answer) {
            if (answer) {
                SetUserDatas(answer->roommembers);
                KeepForBattle(*answer);
            }
            if (std::exchange(isStale, false)) AskMembers(told);
            else if (!answer) retry = engine::After(pause, engine::Bind(this, [this] { AskMembers(told); }));
            const Players before = answer ? std::exchange(answered, players) : answered;
            const MembersAction action = told;
            action(answer, before);
        },
        ServerCall::Silence, InputMask::LockType::NoneImage);
}

void LobbyRoom::SetUserDatas(const engine::List<UserData>& members) {
    for (const UserData& user : std::exchange(userDatas, {members.begin(), members.end()})) {
        std::erase_if(former, [&](const UserData& one) { return one.uID == user.uID; });
        if (!FindUser(user.uID)) former.push_back(user);
    }
    // Players write their names: tags in them would change the questions and news that tell of them.
    for (UserData& user : userDatas) user.uName = GameMessageUtil::GetReplaceRichTextString(user.uName.Get(), "");
    std::ranges::stable_sort(userDatas, {}, [](const UserData& user) { return std::tuple(user.tStart, user.slot); });
    if (userDatas.size() > MaxRoomMember) userDatas.resize(MaxRoomMember);
    Chat.HearNewcomers();
}

void LobbyRoom::KeepForBattle(const Members& answer) {
    ClientDatabase::PartyPlayerGroup()->RemoveMembersAll();
    for (const UserData& user : answer.roommembers) {
        if (user.uID == OstravinsSystemUtil::GetUserId()) {  // SceneHome::SetMyData tells the rest
            BattleDataContainer::MyStartTime = user.tStart;
            BattleDataContainer::MySlotId = user.slot;
        } else if (const std::uint32_t actorId = ActorOf(user.uID)) {
            const auto member = std::make_shared<Ostravins::Database::DBPartyPlayer>(actorId);
            member->SetUsersData(user, OstravinsSystemUtil::FindUserIdSubEquipDatas(user.uID, answer.uSubdecks),
                                 OstravinsSystemUtil::FindUserIdMedalDatas(user.uID, answer.uMedals));
            ClientDatabase::PartyPlayerGroup()->SetMember(member);
        }
    }
}

const LobbyRoom::Player* LobbyRoom::FindActor(int actorId) const { return FindBy(players, actorId, &Player::actorId); }
const LobbyRoom::Player* LobbyRoom::FindViewer(std::uint32_t viewerId) const {
    return viewerId == 0 ? nullptr : FindBy(players, viewerId, &Player::viewerId);
}
const LobbyRoom::UserData* LobbyRoom::FindUser(std::uint32_t uID) const {
    return FindBy(userDatas, uID, &UserData::uID);
}

std::map<std::uint32_t, std::uint32_t> LobbyRoom::friendIds() const {
    std::map<std::uint32_t, std::uint32_t> friends;
    for (const UserData& user : userDatas)
        if (const Player* player = FindViewer(user.uID); player && !player->isLeaving && IsFriend(user.uID))
            friends[user.uID] = OstravinsSharedUtil::GetFriendRankData(*HomeShare::Tables(), user.fPoint).ExpBonus;
    return friends;
}

std::set<std::uint32_t> LobbyRoom::friendSendIds() const {
    std::set<std::uint32_t> asked;
    for (const Player& player : players)
        if (FriendStateOf(player.viewerId) == Ostravins::FriendDispType::Send) asked.insert(player.viewerId);
    return asked;
}

void LobbyRoom::RoomLeave(int actorId) {
    for (Player& player : players) player.isLeaving |= player.actorId == actorId;
}

const LobbyRoom::UserData* LobbyRoom::NewFriend(const Players& before) const {
    const auto friends = friendIds();
    const UserData* newest = nullptr;
    for (const UserData& user : userDatas)
        if (friends.contains(user.uID) && !FindBy(before, user.uID, &Player::viewerId)) newest = &user;
    return newest;
}

std::uint32_t LobbyRoom::FriendPoints() const {
    std::uint32_t sum = 0;
    for (const auto& [uID, bonus] : friendIds()) sum += bonus;
    return sum;
}

std::uint32_t LobbyRoom::Leader() {
    const OstravinsSocket* relay = Joined();
    if (!relay) return 0;
    const auto& players = relay->LocalRoom()->Players;
    const auto leader = players.find(relay->HostActorNr());
    return leader == players.end() ? 0 : static_cast<std::uint32_t>(Ostravins::Relay::ViewerIdOf(*leader->second));
}
