#include "realtime/OstravinsSocket.h"

#include <fmt/format.h>

#include "engine/Log.h"
#include "realtime/SocketConstants.h"

namespace Ostravins::Relay {

namespace {
constexpr float HeartBeatInterval = 3;
constexpr std::int32_t MostReconnections = 30;
}  // namespace

OstravinsSocket::OstravinsSocket(const std::string& masterServerAddress, const std::string& appId,
                                 const std::string& gameVersion, const std::string& nickName) {
    SetAppVersion(gameVersion);
    SetAppId(appId);
    SetMasterServerAddress(masterServerAddress);
    SetMe(CreatePlayer(nickName, 0, true, {}));
    SetAutoJoinLobby(false);
}

bool OstravinsSocket::CallConnect(const std::string& masterServerAddress, const std::string& roomName,
                                  const std::string& appId, const std::string& appVersion, const std::string& nickName,
                                  std::int64_t viewerId) {
    SetMasterServerAddress(masterServerAddress);
    SetRoomName(roomName);
    SetviewerId(viewerId);
    SetAppId(appId);
    SetAppVersion(appVersion);
    if (!ConnectToMaster(nickName)) {
        engine::LogError("Can't connect to: " + masterServerAddress);
        return false;
    }
    ResetError();
    return true;
}

bool OstravinsSocket::CallReconnectToGameServer() {
    SetAuthToken(latestAuthToken());
    ResetError();
    ClearCause();
    return ReconnectAndRejoin();
}

void OstravinsSocket::CallDisconnect() {
    SetIsLobby(false);
    Disconnect();
}

void OstravinsSocket::UpdateLoop() {
    if (DispatchInterval.ShouldExecute()) {
        while (DispatchIncomingCommands()) {}
        DispatchInterval.Reset();
    }
    if (IsJoined()) {
        if (MoveInterval.ShouldExecute()) {
            LocalPlayer()->MoveRandom();
            MoveInterval.Reset();
            UpdateOthersInterval.SetShouldExecute(true);
        }
        if (UpdateOthersInterval.ShouldExecute()) {
            UpdateInterestGroups();
            UpdateOthersInterval.Reset();
        }
        if (IsLobby()) {
            if (heartBeatTime() >= HeartBeatInterval) {
                OnLobbyAction(static_cast<std::uint8_t>(SocketConstants::LobbyAction::HeartBeat), 0, engine::Absent);
                SetheartBeatTime(0);
            }
            SetheartBeatTime(heartBeatTime() + engine::Clock::Get().DeltaSeconds());
        }
    }
    if (SendInterval.ShouldExecute()) {
        SendOutgoingCommands();
        SendInterval.Reset();
    }
}

std::string OstravinsSocket::GetStateStr() const {
    return std::string("(1):") + ToText(State()) + ", (2):" + TrafficText();
}

void OstravinsSocket::OnStateChanged(ClientState state) {
    if (state == ClientState::ConnectedToMasterServer)
        CreateOstravinsRoom(RoomName(), MapType::Forest, SocketRoom::GridSizeDefault);
}

void OstravinsSocket::OnStatusChanged(StatusCode status, bool wasInRoom) {
    if (status == StatusCode::Disconnect) {
        if (DisconnectedCause() == DisconnectCause::None) return;
        engine::LogError(fmt::format("{} caused a disconnect. State: {} statusCode: {}.", ToText(DisconnectedCause()),
                                     ToText(State()), static_cast<int>(status)));
        // Only a refused entry starts the count anew; a room that keeps dropping its members is given up in the end.
        if (wasInRoom && reconnectCount() < MostReconnections) {
            SetreconnectCount(reconnectCount() + 1);
            if (CallReconnectToGameServer()) return;
        }
    }
    const auto callback = OnError;
    engine::RunGuarded("relay error", callback, status);
}

}  // namespace Ostravins::Relay
