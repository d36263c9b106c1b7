#include "social/chat/MyRoomChatManager.h"

#include "engine/Tween.h"
#include "home/town/SceneHome.h"
#include "social/party/LobbyRoom.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Quest.h"

REGISTER_TEMPLATE("UI/Home/MyRoomChatUI", MyRoomChatManager)

using Ostravins::WebApi::Quest::QuestRoomMemberResponse;

void MyRoomChatManager::Setup(SceneHome* home) {
    room = home->Room();
    room->Chat.ShowOn(chatManager, home, false);
}

void MyRoomChatManager::UpdateLogic() {
    if (!room) return;
    room->Chat.UpdateLogic();
    if (room->Chat.HasNewcomers() && !members.IsWaiting() && !isRefused) SetRoomData();
}

void MyRoomChatManager::Finish() { chatManager->Finish(); }

void MyRoomChatManager::SetRoomData() {
    constexpr double pause = 5;
    members.Send<QuestRoomMemberResponse>(
        this,
        [this](auto received, auto failed) { Ostravins::WebApi::Quest::RoomMember(room->Number, received, failed); },
        [this](const QuestRoomMemberResponse* answer) {
            isRefused = !answer;
            if (isRefused) engine::After(pause, engine::Bind(this, [this] { isRefused = false; }));
            if (!answer || !room) return;
            Ostravins::Database::ClientDatabase::PartyPlayerGroup()->RemoveMembersAll();  // the lobby fills it anew
            room->SetUserDatas(answer->roommembers);
        },
        ServerCall::Silence, InputMask::LockType::NoneImage);
}
