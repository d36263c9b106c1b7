#pragma once

#include "realtime/OstravinsSocket.h"

/// How a screen of the town uses the realtime session: it connects to a room, tells its own status there and hears of
/// the others, until a battle starts. The screen steps it once a frame. All links share the one client, so the last one
/// to be set up hears everything.
class HomeQuestRelay : public engine::Referable {
public:
    using Socket = Ostravins::Relay::OstravinsSocket;

    PROPERTY(std::string, RoomName)
    PROPERTY(std::string, NickName)
    PROPERTY(std::int32_t, JobId, 0)
    engine::Event<> ErrorAction;
    engine::Action ToGameAction, SetHostAction;
    engine::Callback<void(std::uint8_t action, std::uint32_t owner, const engine::List<std::int32_t>& parameters)>
        OnReceiveLobbyAction;
    engine::Callback<void(const Ostravins::Relay::RoomList&)> RoomListAction;
    engine::Callback<void(bool)> RoomUpdateAction;
    /// Hears whether the room's owner left.
    engine::Callback<void(bool)> LeavePlayerAction;

    /// By what the relay service knows the game, which is the deployment's to give.
    static void SetAppId(std::string value);
    /// Before the first use, and before each one after a battle or a room.
    void Setup();
    /// Without a name it only reads the list of rooms. False when there is nothing to connect with or to.
    bool Connect(const std::string& roomName, std::uint8_t roomMemberMaxNum, bool isLobby);
    void UpdateLogic();
    void LeaveRobby();
    void StartBattle();
    void ToGameScene();
    void OnLobbyAction(std::uint8_t type, std::uint32_t actorId, const engine::List<std::int32_t>& param);
    /// Tells the player that the connection failed.
    static void OnConnectError(engine::Action closeCallback);

private:
    static Socket* Client();
    void Install(Socket& client);
    void OnAnswer(const Ostravins::Relay::OperationAnswer& answer);
    void OnEvent(const Ostravins::Relay::EventData& event);

    bool isInitRelay = false, isJoinedGame = false, isFinishSetMyStatus = false;
};
