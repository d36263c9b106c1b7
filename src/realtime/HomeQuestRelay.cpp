#include "realtime/HomeQuestRelay.h"

#include <fmt/format.h>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "engine/Crypto.h"
#include "engine/Strings.h"
#include "engine/Translated.h"
#include "framework/CRC32.h"
#include "framework/ConstConfig.h"
#include "gameplay_common/MessageText.h"
#include "ui/CommonUI.h"
#include "ui/HomeUIDialog.h"
#include "ui/InputMask.h"

using namespace Ostravins::Relay;

namespace {

std::string appId = "<OstravinsAppID>";
constexpr const char* AppVersion = "1.2";

std::int64_t MyViewerId() { return AppDelegator::Instance()->ConfigInstance()->ViewerID(); }

}  // namespace

void HomeQuestRelay::SetAppId(std::string value) { appId = std::move(value); }

HomeQuestRelay::Socket* HomeQuestRelay::Client() { return dynamic_cast<Socket*>(Quon::Sys::RelayManager::Client()); }

void HomeQuestRelay::Setup() {
    SetNickName(fmt::format("GreatMustache{}", engine::RandomNumber() % 99));
    isFinishSetMyStatus = isInitRelay = false;
}

bool HomeQuestRelay::Connect(const std::string& roomName, std::uint8_t roomMemberMaxNum, bool isLobby) {
    Socket* client = Client();
    if (!client) return false;
    // At once: the relay can answer before the screen that joins has slid in.
    if (!std::exchange(isInitRelay, true)) Install(*client);
    SetRoomName(roomName);
    client->SetAutoJoinLobby(roomName.empty());
    const auto& boot = AppDelegator::Instance()->ConstConfigInstance()->Current();
    client->SetRoomMemberMaxNum(roomMemberMaxNum);
    client->SetIsLobby(isLobby);
    return client->CallConnect(fmt::format("{}:{}", boot.RelayMasterURI, boot.RelayMasterPort), roomName, appId,
                               AppVersion, NickName(), MyViewerId());
}

void HomeQuestRelay::UpdateLogic() {
    Socket* client = Client();
    if (!client) return;
    if (isFinishSetMyStatus) {
        isFinishSetMyStatus = false;
        client->OnResponsePropertiesChanged = nullptr;
        const auto setHost = SetHostAction;
        setHost();
        const auto update = RoomUpdateAction;
        update(false);
    }
    if (!isInitRelay) {
        isInitRelay = true;
        Install(*client);
    }
}

void HomeQuestRelay::Install(Socket& client) {
    client.OnEventStartBattle = engine::Bind(this, &HomeQuestRelay::ToGameScene);
    client.OnEventLobbyAction = engine::Bind(this, &HomeQuestRelay::OnLobbyAction);
    client.OnError = engine::Bind(this, [this] { ErrorAction.Raise(); });
    client.OnOpResponseAction = engine::Bind(this, &HomeQuestRelay::OnAnswer);
    client.OnEventAction = engine::Bind(this, &HomeQuestRelay::OnEvent);
    client.OnEventLeave = engine::Bind(this, [this](SocketPlayer& player) {
        const auto callback = LeavePlayerAction;
        callback(Client()->HostActorNr() == player.ActorNumber);
    });
}

void HomeQuestRelay::OnAnswer(const OperationAnswer& answer) {
    Socket* client = Client();
    if (answer.Operation == Operation::JoinLobby) client->SendOperation(Operation::LobbyStatistics, {});
    const bool isEntry = answer.Operation == Operation::JoinOrCreateRoom || answer.Operation == Operation::JoinRoom;
    if (!isEntry || RoomName().empty() || !client->IsJoined() || std::exchange(isJoinedGame, true)) return;
    isFinishSetMyStatus = false;
    client->OnResponsePropertiesChanged = engine::Bind(this, [this] { isFinishSetMyStatus = true; });
    const bool isOwner = client->HostActorNr() == client->MyActorNr();
    client->SendMyStatusAtRoom(client->MyActorNr(), MyViewerId(), isOwner ? 1 : 0);
}

void HomeQuestRelay::OnEvent(const EventData& event) {
    if (event.Code == Wire::EvRoomList || event.Code == Wire::EvRoomListUpdate) {
        const RoomList rooms = Client()->RoomList();
        const auto callback = RoomListAction;
        callback(rooms);
        Client()->Disconnect();
    } else if (event.Code == Wire::EvPropertiesChanged) {
        const auto callback = RoomUpdateAction;
        callback(false);
    }
}

void HomeQuestRelay::LeaveRobby() {
    if (Socket* client = Client()) client->CallDisconnect();
    isJoinedGame = false;
}

void HomeQuestRelay::StartBattle() {
    if (Socket* client = Client()) client->StartBattle(true);
}

void HomeQuestRelay::ToGameScene() {
    // No screen of the town hears of the battle.
    if (Socket* client = Client(); client && client->HasPlace()) {
        client->OnError = nullptr;
        client->OnOpResponseAction = nullptr;
        client->OnEventLeave = nullptr;
        client->OnEventAction = nullptr;
        client->OnEventStartBattle = nullptr;
    }
    const auto callback = ToGameAction;
    callback();
}

void HomeQuestRelay::OnLobbyAction(std::uint8_t type, std::uint32_t actorId, const engine::List<std::int32_t>& param) {
    const auto callback = OnReceiveLobbyAction;
    callback(type, actorId, param);
}

void HomeQuestRelay::OnConnectError(engine::Action closeCallback) {
    CommonUI* common = CommonUI::Instance();
    common->InputMask()->UnlockInput();
    HomeUIDialog* dialog = common->SystemDialog();
    const Socket* client = Client();
    const bool isFull = client && client->EntryCode() == Wire::RoomFull;
    dialog->OpenMessageSingleDialog(
        isFull ? MessageText("Msg_Guild_10011000") : engine::Translated("通信エラー"),
        isFull ? MessageText("Msg_Guild_10011100")
               : MessageText("Msg_Public_10031600", static_cast<int>(RelayErrorCode::ConnectionError)),
        MessageText("Msg_Public_10000100"), engine::Bind(dialog, [dialog, closeCallback] {
            dialog->CloseMessageDialog();
            closeCallback();
        }));
}
