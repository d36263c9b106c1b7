#pragma once

#include "gameplay_common/ServerCall.h"
#include "home/lobby/HomeLobbyBase.h"
#include "realtime/OstravinsSocket.h"

class HomeQuestDetailUI;
class LobbyRoom;
class QuestData;

/// A lobby that has a room for one quest: it shows the quest in detail, and leads into its battle.
class QuestLobbyBase : public HomeLobbyBase {
public:
    using Quest = std::shared_ptr<QuestData>;
    using Socket = Ostravins::Relay::OstravinsSocket;

    void SetQuest(const Quest& questData, LobbyRoom* entered);
    /// The window over the lobby, once.
    void CreateDetail(const engine::Template& detail, TemplatePtr rewardItem);
    void UpdateLogic() override;
    /// `disconnect`: the connection is lost already.
    virtual void ReturnUI(bool disconnect) = 0;

protected:
    /// None outside of a room.
    static Socket* Joined();
    static std::int64_t MyViewerId();
    /// The connection broke and does not come back.
    bool IsLost() const;
    void SendStatus(ReadyType status);
    void SetUpDetail();
    void CloseDetail();
    /// Joins the room over `realtime`.
    engine::Routine Connect(bool isLobby);
    void ToGame();
    /// Only once. Whatever the server answers: who wants to go, goes.
    void LeaveRoom(engine::Action left);
    void LeaveRelay();
    /// Who opened the room himself chooses another quest.
    void ReturnToQuests();

    PART(engine::SceneObject, detailPage);
    Quest quest;
    engine::Ref<LobbyRoom> room;  // none once the player has left it, or was removed
    bool isConnecting = false;
    bool isDisconnected = false;  // the player is on his way out
    bool hasBegun = false;        // he is on his way into the battle

private:
    void TurnAway();

    engine::Ref<HomeQuestDetailUI> DetailUI;
    TemplatePtr RewardObj;
    ServerCall leaveCall;
};
