// What the members say while they wait.

#include <algorithm>

#include "home/lobby/HomeQuestLobbyUI.h"
#include "home/town/SceneHome.h"
#include "social/ChatManager.h"
#include "social/chat/RoomChat.h"

void HomeQuestLobbyUI::BeginChat() {
    if (!roomChat) roomChat = engine::MakeOwn<RoomChat>();
    roomChat->Begin(chatManager, sceneHome, {roomNumber, sceneHome->ChatNumber(), sceneHome->MsgLogs()}, true,
                    engine::Bind(this, [this](std::uint32_t uID) -> RoomChat::Speaker {
                        const auto user = std::ranges::find(userDatas, uID, &UserData::uID);
                        if (user == userDatas.end()) return {};
                        return {static_cast<std::uint32_t>(GetViewerIdToActorId(uID)), &*user};
                    }));
}

void HomeQuestLobbyUI::UpdateChat() {
    if (roomChat) roomChat->UpdateLogic();
}

/// For the player's room, where he goes on talking.
void HomeQuestLobbyUI::KeepChat() const {
    if (roomChat) roomChat->Keep(sceneHome);
}
