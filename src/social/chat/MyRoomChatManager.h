#pragma once

#include "framework/CustomBehaviour.h"
#include "social/ChatManager.h"

class LobbyRoom;
class SceneHome;

/// Keeps the chat of a lobby going while the player dresses in his room.
class MyRoomChatManager : public Tavro::CustomBehaviour {
public:
    void Setup(SceneHome* home);
    void UpdateLogic();
    void Finish();

private:
    /// Who is there by now.
    void SetRoomData();

    PART(ChatManager, chatManager);
    engine::Ref<LobbyRoom> room;
};
