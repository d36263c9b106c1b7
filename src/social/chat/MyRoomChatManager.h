#pragma once

#include "framework/CustomBehaviour.h"
#include "gameplay_common/ServerCall.h"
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
    ServerCall members;
    bool isRefused = false;  // a moment ago: the server isn't asked with each frame
};
