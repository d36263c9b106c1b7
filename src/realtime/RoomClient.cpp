#include "realtime/RoomClient.h"

#include <fmt/format.h>

#include "engine/MovedServers.h"
#include "engine/Strings.h"
#include "engine/World.h"

namespace Ostravins::Relay {

namespace {

constexpr std::chrono::seconds KeepAlive{1}, UntilHeard{30};
constexpr engine::Time PlaceIsKept = engine::Time::Seconds(10), RejoinPause = engine::Time::Seconds(0.5);

std::vector<std::uint8_t> Pack(Operation operation, const Parameters& parameters) {
    engine::ByteWriter writer;
    writer.Write(static_cast<std::uint8_t>(operation));
    Write(writer, parameters);
    return std::move(writer.bytes);
}

void Merge(Properties& properties, const Properties& changes) {
    for (const auto& [key, value] : changes) properties.insert_or_assign(key, value);
}

Value TextList(const std::vector<std::string>& texts) {
    Properties list;
    for (const std::string& text : texts) list[text];
    return list;
}

}  // namespace

const char* ToText(ClientState state) {
    static constexpr const char* names[] = {
        "Disconnected",
        "ConnectingToMasterServer",
        "ConnectedToMasterServer",
        "JoinedLobby",
        "Joining",
        "Joined",
        "Leaving",
        "Disconnecting"};
    return names[static_cast<int>(state)];
}

const char* ToText(DisconnectCause cause) {
    switch (cause) {
        case DisconnectCause::DisconnectByServer: return "DisconnectByServer";
        case DisconnectCause::TimeOut: return "TimeOut";
        case DisconnectCause::Exception: return "Exception";
        default: return "None";
    }
}

RoomClient::~RoomClient() = default;

void RoomClient::SetState(ClientState next) {
    if (state == next) return;
    state = next;
    OnStateChanged(next);
}

bool RoomClient::Open() {
    const std::string address = engine::WhereNow(MasterServerAddress());
    const std::size_t colon = address.rfind(':');
    std::int32_t port = 0;
    if (colon == address.npos || colon == 0 ||
        !engine::ParseNumber(std::string_view(address).substr(colon + 1), port) || port < 1 || port > 65535)
        return false;
    outbox.clear();
    socket = std::make_unique<engine::MessageSocket>(address.substr(0, colon), port);
    if (socket->IsBroken()) return socket = nullptr, false;
    cause = DisconnectCause::None;
    lastReceived = lastSent = socket->Now();
    return true;
}

bool RoomClient::ConnectToMaster(const std::string& nickName) {
    entryCode = Wire::Ok;
    if (state == ClientState::Disconnecting) SetState(ClientState::Disconnected);
    if (state != ClientState::Disconnected || !Open()) return false;
    if (!me) me = CreatePlayer(nickName, 0, true, {});
    me->NickName = nickName;
    isRejoining = false;
    awaitedEvent = 0;
    SendOperation(
        Operation::SignIn, {{Wire::AppId, AppId()}, {Wire::AppVersion, AppVersion()}, {Wire::NickName, nickName}});
    SetState(ClientState::ConnectingToMasterServer);
    return true;
}

bool RoomClient::ReconnectAndRejoin() {
    if (state != ClientState::Disconnected || lastRoom.empty() || !me) return false;
    isRejoining = true;
    SetState(ClientState::Joining);
    if (!Rejoin()) Lose(DisconnectCause::Exception, StatusCode::ExceptionOnConnect);
    return state == ClientState::Joining;
}

bool RoomClient::Rejoin() {
    if (!Open()) return false;
    SendOperation(Operation::SignIn, {{Wire::AppId, AppId()},
                                      {Wire::AppVersion, AppVersion()},
                                      {Wire::NickName, me->NickName},
                                      {Wire::Token, AuthToken()}});
    SendOperation(
        Operation::JoinRoom,
        {{Wire::RoomName, lastRoom}, {Wire::PlayerProperties, me->CustomProperties}, {Wire::Heard, heardCount}});
    return true;
}

void RoomClient::Disconnect() {
    if (!socket && state != ClientState::Joining) return;
    SendOperation(Operation::Goodbye, {});
    SendOutgoingCommands();
    socket = nullptr;
    ForgetRoom();
    SetState(ClientState::Disconnecting);  // over at the next dispatch
}

void RoomClient::Lose(DisconnectCause why, StatusCode status) {
    const bool wasInRoom = state == ClientState::Joined;
    const engine::Time now = engine::Clock::Get().RealNow();
    socket = nullptr;
    if (wasInRoom) rejoinUntil = now + PlaceIsKept;
    else if (IsReturning() && now < rejoinUntil) {
        nextRejoin = now + RejoinPause;
        return;
    }
    cause = why;
    SetState(ClientState::Disconnected);
    OnStatusChanged(status, wasInRoom);  // which may begin the way back
    if (state == ClientState::Disconnected) ForgetRoom();
}

void RoomClient::ForgetRoom() {
    room = nullptr;
    if (me) me->CustomProperties.clear();
    told.clear();
    toldCount = heardCount = 0;
}

bool RoomClient::SendOperation(Operation operation, const Parameters& parameters) {
    if (!socket) return false;
    outbox.push_back(Pack(operation, parameters));
    ++sentCount;
    return true;
}

bool RoomClient::JoinOrCreateRoom(const std::string& name, const RoomOptions& options) {
    if (state != ClientState::ConnectedToMasterServer && state != ClientState::JoinedLobby) return false;
    lastRoom = name;
    room = CreateRoom(name, options);
    Properties wire{{"lobby", TextList(options.CustomRoomPropertiesForLobby)},
                    {"plugins", TextList(options.Plugins)},
                    {"maxPlayers", static_cast<std::int32_t>(options.MaxPlayers)},
                    {"playerTtl", options.PlayerTtl},
                    {"emptyRoomTtl", options.EmptyRoomTtl}};
    SendOperation(Operation::JoinOrCreateRoom,
                  {{Wire::RoomName, name},
                   {Wire::RoomProperties, options.CustomRoomProperties},
                   {Wire::Options, std::move(wire)},
                   {Wire::PlayerProperties, me->CustomProperties}});
    SetState(ClientState::Joining);
    return true;
}

bool RoomClient::SetRoomProperties(const Properties& changes) { return SetProperties(0, changes); }

bool RoomClient::SetPlayerProperties(const Properties& changes) {
    return HasPlace() && SetProperties(me->ActorNumber, changes);
}

bool RoomClient::SetProperties(std::int32_t target, const Properties& changes) {
    const Parameters change{{Wire::TargetActor, target}, {Wire::ChangedProperties, changes}};
    if (IsReturning()) ApplyProperties(change);  // the answer comes once he is back
    return Tell(Operation::SetProperties, change);
}

bool RoomClient::ChangeGroups(const std::vector<std::uint8_t>& removed, const std::vector<std::uint8_t>& added) {
    return IsJoined() && SendOperation(Operation::ChangeGroups, {{Wire::Left, removed}, {Wire::Entered, added}});
}

bool RoomClient::RaiseEvent(std::uint8_t code, Parameters data) {
    engine::ByteWriter writer;
    Write(writer, data);
    return Tell(Operation::RaiseEvent, {{Wire::EventCode, code}, {Wire::EventData, std::move(writer.bytes)}});
}

bool RoomClient::Tell(Operation operation, Parameters parameters) {
    if (!HasPlace()) return false;
    const auto now = socket ? socket->Now() : lastReceived;
    while (!told.empty() && now - told.front().at > UntilHeard) told.pop_front();
    told.push_back({now, operation, std::move(parameters)});
    ++toldCount;
    return IsReturning() || SendOperation(operation, told.back().parameters);
}

void RoomClient::SendOutgoingCommands() {
    if (!socket) return;
    const auto now = socket->Now();
    if (outbox.empty() && now - lastSent > KeepAlive) outbox.emplace_back();
    if (!outbox.empty()) lastSent = now;
    for (const auto& message : outbox) socket->Send(message);
    outbox.clear();
    socket->Poll();
}

void RoomClient::WaitForAnswer() {
    constexpr std::chrono::milliseconds frame{16};
    const bool isDue =
        state == ClientState::ConnectingToMasterServer || state == ClientState::Joining || awaitedEvent != 0;
    if (isDue && outbox.empty() && engine::World::Get().IsHeadless()) socket->Wait(frame);
}

bool RoomClient::DispatchIncomingCommands() {
    if (state == ClientState::Disconnecting) {
        SetState(ClientState::Disconnected);
        OnStatusChanged(StatusCode::Disconnect, false);
        return false;
    }
    if (!socket) {
        const bool isDue = state == ClientState::Joining && engine::Clock::Get().RealNow() >= nextRejoin;
        if (isDue && !Rejoin()) Lose(DisconnectCause::Exception, StatusCode::ExceptionOnConnect);
        return false;
    }
    auto message = socket->Receive();
    if (!message) {
        WaitForAnswer();
        socket->Poll();
        message = socket->Receive();
    }
    if (!message) {
        if (socket->IsBroken()) {
            const bool wasConnected = socket->IsConnected();
            Lose(DisconnectCause::Exception, wasConnected ? StatusCode::Disconnect : StatusCode::ExceptionOnConnect);
        } else if (socket->Now() - lastReceived > Patience()) {
            Lose(DisconnectCause::TimeOut, StatusCode::Disconnect);
        }
        return false;
    }
    lastReceived = socket->Now();
    if (message->empty()) return true;
    ++receivedCount;
    engine::ByteReader reader(*message);
    engine::Guard("relay message", [&] { Handle(reader); });
    return socket != nullptr;
}

void RoomClient::Handle(engine::ByteReader& reader) {
    const auto delivery = static_cast<Delivery>(reader.Read<std::uint8_t>());
    if (IsJoined() && delivery != Delivery::Goodbye) ++heardCount;
    const auto code = reader.Read<std::uint8_t>();
    const auto returnCode = reader.Read<std::int16_t>();
    Parameters parameters = ReadParameters(reader);
    if (reader.Failed()) return engine::LogWarning("a relay message can't be read");
    if (delivery == Delivery::Event) {
        if (code == awaitedEvent) awaitedEvent = 0;
        return OnEvent({code, std::move(parameters)});
    }
    if (delivery == Delivery::Goodbye) return Lose(DisconnectCause::DisconnectByServer, StatusCode::Disconnect);
    const OperationAnswer answer{static_cast<Operation>(code), returnCode, std::move(parameters)};
    const bool isEntry = answer.Operation == Operation::JoinOrCreateRoom || answer.Operation == Operation::JoinRoom;
    if (isEntry) entryCode = returnCode;
    ProcessAnswer(answer);
    OnOperationResponse(answer);
    // A refused entry ends the connection: back at the master server it would be asked for again without end.
    if (isEntry && returnCode != Wire::Ok) Disconnect();
}

void RoomClient::ProcessAnswer(const OperationAnswer& answer) {
    if (answer.ReturnCode != Wire::Ok) return;
    switch (answer.Operation) {
        case Operation::SignIn:
            if (const auto* token = Find<std::string>(answer.Parameters, Wire::Token)) SetAuthToken(*token);
            if (isRejoining) return;
            if (AutoJoinLobby()) SendOperation(Operation::JoinLobby, {});
            else SetState(ClientState::ConnectedToMasterServer);
            return;
        case Operation::JoinLobby: return SetState(ClientState::JoinedLobby);
        case Operation::JoinOrCreateRoom:
        case Operation::JoinRoom: return EnterRoom(answer);
        case Operation::SetProperties: return ApplyProperties(answer.Parameters);
        default: return;
    }
}

void RoomClient::EnterRoom(const OperationAnswer& answer) {
    if (!room) room = CreateRoom(lastRoom, {});
    if (const auto* properties = Find<Properties>(answer.Parameters, Wire::RoomProperties)) {
        if (!isRejoining) room->CustomProperties.clear();  // else the room has said more than it lists
        Merge(room->CustomProperties, *properties);
    }
    if (const auto* number = Find<std::int32_t>(answer.Parameters, Wire::ActorNr)) me->ActorNumber = *number;
    const auto companions = std::exchange(room->Players, {});  // when the line broke
    me->Room = room.get();
    room->Players[me->ActorNumber] = me;
    if (const auto* players = Find<Properties>(answer.Parameters, Wire::Players))
        for (const auto& [key, entry] : *players) {
            const auto* player = entry.As<Properties>();
            const auto* number = player ? Find<std::int32_t>(*player, "nr") : nullptr;
            const auto* name = player ? Find<std::string>(*player, "name") : nullptr;
            const auto* properties = player ? Find<Properties>(*player, "properties") : nullptr;
            if (!number || !name || !properties || *number == me->ActorNumber) continue;
            auto made = CreatePlayer(*name, *number, false, *properties);
            made->Room = room.get();
            room->Players[*number] = std::move(made);
        }
    if (const auto* heard = Find<std::int32_t>(answer.Parameters, Wire::Heard)) {
        auto number = toldCount - static_cast<std::int32_t>(told.size());
        for (const Told& each : told) {
            if (number++ < *heard) continue;
            SendOperation(each.operation, each.parameters);
            if (each.operation == Operation::SetProperties) ApplyProperties(each.parameters);
        }
    }
    isRejoining = false;
    SetState(ClientState::Joined);
    // Who left meanwhile isn't in the room's list, and nobody could tell any more who it was.
    for (const auto& [number, player] : companions) {
        if (!room || room->Players.contains(number)) continue;
        player->Room = room.get();
        room->Players[number] = player;
        OnEvent({Wire::EvLeave, {{Wire::ActorNr, number}}});
    }
}

void RoomClient::ApplyProperties(const Parameters& change) {
    const auto* target = Find<std::int32_t>(change, Wire::TargetActor);
    const auto* changes = Find<Properties>(change, Wire::ChangedProperties);
    if (!room || !target || !changes) return;
    if (*target == 0) return Merge(room->CustomProperties, *changes);
    if (const auto player = room->Players.find(*target); player != room->Players.end())
        Merge(player->second->CustomProperties, *changes);
}

void RoomClient::ReadRoomList(const Parameters& parameters) {
    roomList.clear();
    const auto* rooms = Find<Properties>(parameters, Wire::Rooms);
    if (!rooms) return;
    for (const auto& [name, entry] : *rooms) {
        const auto* values = entry.As<Properties>();
        const auto* properties = values ? Find<Properties>(*values, "properties") : nullptr;
        const auto* count = values ? Find<std::int32_t>(*values, "players") : nullptr;
        const auto* most = values ? Find<std::int32_t>(*values, "maxPlayers") : nullptr;
        if (properties && count && most) roomList[name] = {*properties, *count, *most};
    }
}

void RoomClient::ProcessEvent(const EventData& event) {
    const auto* sender = Find<std::int32_t>(event.Parameters, Wire::ActorNr);
    switch (event.Code) {
        case Wire::EvRoomList:
        case Wire::EvRoomListUpdate: ReadRoomList(event.Parameters); break;
        case Wire::EvPropertiesChanged: ApplyProperties(event.Parameters); break;
        case Wire::EvLeave:
            if (room && sender) room->Players.erase(*sender);
            break;
        case Wire::EvJoin: {
            const auto* name = Find<std::string>(event.Parameters, Wire::NickName);
            const auto* properties = Find<Properties>(event.Parameters, Wire::PlayerProperties);
            if (!room || !sender || !name || !properties || room->Players.contains(*sender)) break;
            auto made = CreatePlayer(*name, *sender, false, *properties);
            made->Room = room.get();
            room->Players[*sender] = std::move(made);
            break;
        }
        default: break;
    }
    const auto hook = OnEventAction;
    engine::RunGuarded("relay event hook", hook, event);
}

std::string RoomClient::TrafficText() const { return fmt::format("received {}, sent {}", receivedCount, sentCount); }

}  // namespace Ostravins::Relay
