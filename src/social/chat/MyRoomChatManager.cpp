#include "social/chat/MyRoomChatManager.h"

#include <algorithm>

#include "realtime/OstravinsSocket.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Quest.h"

REGISTER_TEMPLATE("UI/Home/MyRoomChatUI", MyRoomChatManager)

using Ostravins::Database::ClientDatabase;
using Ostravins::Relay::OstravinsSocket;
using Ostravins::WebApi::Quest::QuestRoomMemberResponse;

namespace {
constexpr std::size_t MaxRoomMember = 4;
}

void MyRoomChatManager::Setup(SceneHome* home, const RoomChat::Place& place) {
    roomNumber = place.roomNumber;
    actorIds.clear();
    chat.Begin(chatManager, home, place, false, engine::Bind(this, &MyRoomChatManager::FindSpeaker));
    SetRoomData();
}

void MyRoomChatManager::UpdateLogic() { chat.UpdateLogic(); }

void MyRoomChatManager::Finish(SceneHome* home) {
    chatManager->Finish();
    chat.Keep(home);
}

void MyRoomChatManager::SetRoomData() {
    const auto* client = dynamic_cast<OstravinsSocket*>(Quon::Sys::RelayManager::Client());
    if (!client || !client->IsJoined()) return;
    std::map<std::uint32_t, std::uint32_t> present;
    std::size_t count = 0;
    for (const auto& [actorId, player] : client->LocalRoom()->Players) {
        if (++count > MaxRoomMember) break;
        present.try_emplace(static_cast<std::uint32_t>(Ostravins::Relay::ViewerIdOf(*player)),
                            static_cast<std::uint32_t>(actorId));
    }
    if (std::exchange(actorIds, present) != present) isRosterStale = true;
    if (!isRosterStale || members.IsWaiting()) return;
    members.Send<QuestRoomMemberResponse>(
        this,
        [this](auto received, auto failed) { Ostravins::WebApi::Quest::RoomMember(roomNumber, received, failed); },
        [this](const QuestRoomMemberResponse* answer) {
            if (!answer) return;  // asked again with the next message
            isRosterStale = false;
            ClientDatabase::PartyPlayerGroup()->RemoveMembersAll();  // the lobby fills it anew
            userDatas.assign(answer->roommembers.begin(), answer->roommembers.end());
        },
        InputMask::LockType::NoneImage);
}

RoomChat::Speaker MyRoomChatManager::FindSpeaker(std::uint32_t uID) {
    SetRoomData();
    const auto actor = actorIds.find(uID);
    const auto user = std::ranges::find(userDatas, uID, &UserData::uID);
    if (actor == actorIds.end() || user == userDatas.end()) return {};
    return {actor->second, &*user};
}
