#include "social/chat/MyRoomChatManager.h"

#include "home/town/SceneHome.h"
#include "social/party/LobbyRoom.h"

REGISTER_TEMPLATE("UI/Home/MyRoomChatUI", MyRoomChatManager)

void MyRoomChatManager::Setup(SceneHome* home) {
    room = home->Room();
    room->Chat.ShowOn(chatManager, home, false);
}

void MyRoomChatManager::UpdateLogic() {
    if (!room) return;
    room->Chat.UpdateLogic();
    if (room->Chat.HasNewcomers() && !room->IsAskingMembers()) SetRoomData();
}

void MyRoomChatManager::Finish() { chatManager->Finish(); }
void MyRoomChatManager::SetRoomData() { room->AskMembers(nullptr); }
