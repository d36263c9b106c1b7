#pragma once

#include <map>
#include <vector>

#include "framework/CustomBehaviour.h"
#include "gameplay_common/ServerCall.h"
#include "social/chat/RoomChat.h"
#include "webapi/SocialRecords.h"

/// Keeps the chat of a lobby going while the player dresses in his room.
class MyRoomChatManager : public Tavro::CustomBehaviour {
public:
    void Setup(SceneHome* home, const RoomChat::Place& place);
    void UpdateLogic();
    void Finish(SceneHome* home);

private:
    using UserData = Ostravins::WebApi::Container::UserData;
    /// Asks who is there when somebody came or went.
    void SetRoomData();
    RoomChat::Speaker FindSpeaker(std::uint32_t uID);

    PART(ChatManager, chatManager);
    RoomChat chat;
    std::uint32_t roomNumber = 0;
    std::map<std::uint32_t, std::uint32_t> actorIds;  // by viewer id
    bool isRosterStale = false;
    std::vector<UserData> userDatas;
    ServerCall members;
};
