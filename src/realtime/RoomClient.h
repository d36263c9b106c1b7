#pragma once

#include <chrono>
#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/Callback.h"
#include "engine/Clock.h"
#include "engine/MessageSocket.h"
#include "realtime/RelayValue.h"

namespace Ostravins::Relay {

enum class ClientState : int {
    Disconnected,
    ConnectingToMasterServer,
    ConnectedToMasterServer,
    JoinedLobby,
    Joining,
    Joined,
    Leaving,
    Disconnecting
};
const char* ToText(ClientState state);

enum class DisconnectCause : int { None = 0, DisconnectByServer = 3, TimeOut = 4, Exception = 5 };
const char* ToText(DisconnectCause cause);

enum class StatusCode : int {
    SecurityExceptionOnConnect = 1022,
    ExceptionOnConnect = 1023,
    Disconnect = 1025,
    Exception = 1026,
    SendError = 1030,
    ExceptionOnReceive = 1039
};

/// What a client asks of the relay.
enum class Operation : std::uint8_t {
    SignIn = 1,
    JoinLobby,
    JoinOrCreateRoom,
    JoinRoom,
    SetProperties,
    ChangeGroups,
    RaiseEvent,
    Goodbye,
    LobbyStatistics = 221
};
/// What kind of message the relay sends.
enum class Delivery : std::uint8_t { Answer, Event, Goodbye };

/// Keys and codes that the relay itself uses.
struct Wire {
    static constexpr std::uint8_t AppId = 1, AppVersion = 2, NickName = 3, Token = 4;
    static constexpr std::uint8_t RoomName = 5, RoomProperties = 6, PlayerProperties = 7, Options = 8, Players = 9;
    static constexpr std::uint8_t TargetActor = 10, ChangedProperties = 11, Left = 12, Entered = 13;
    static constexpr std::uint8_t EventCode = 14, EventData = 15, Cause = 16, Rooms = 17, Heard = 18;
    static constexpr std::uint8_t ActorNr = 254;
    static constexpr std::uint8_t EvRoomList = 229, EvRoomListUpdate = 230;
    static constexpr std::uint8_t EvPropertiesChanged = 253, EvLeave = 254, EvJoin = 255;
    static constexpr std::int16_t Ok = 0, RoomFull = 1, NoSuchRoom = 2, BadRequest = 3;
};

struct OperationAnswer {
    Relay::Operation Operation{};
    std::int16_t ReturnCode = 0;
    Relay::Parameters Parameters;
};
struct EventData {
    std::uint8_t Code = 0;
    Relay::Parameters Parameters;
};

class Room;

class Player : public engine::Referable {
public:
    Player(std::string nickName, std::int32_t actorNumber, bool isLocal, Properties properties)
        : NickName(std::move(nickName)),
          ActorNumber(actorNumber),
          IsLocal(isLocal),
          CustomProperties(std::move(properties)) {}
    std::string NickName;
    std::int32_t ActorNumber;
    bool IsLocal;
    Properties CustomProperties;
    engine::Ref<Relay::Room> Room;
};

struct RoomOptions {
    Properties CustomRoomProperties;
    std::vector<std::string> CustomRoomPropertiesForLobby, Plugins;
    std::uint8_t MaxPlayers = 0;
    std::int32_t PlayerTtl = 0, EmptyRoomTtl = 0;  // milliseconds
};

class Room : public engine::Referable {
public:
    Room(std::string name, Properties properties) : Name(std::move(name)), CustomProperties(std::move(properties)) {}
    std::string Name;
    Properties CustomProperties;
    std::map<std::int32_t, std::shared_ptr<Player>> Players;
};

/// A room as the lobby shows it.
struct RoomInfo {
    Properties CustomProperties;
    std::int32_t PlayerCount = 0, MaxPlayers = 0;
};
using RoomList = std::map<std::string, RoomInfo>;

/// A connection to the relay with its rooms and players. Nothing comes or goes but in DispatchIncomingCommands and
/// SendOutgoingCommands, so no answer arrives inside the call that asked.
class RoomClient : public engine::Referable {
public:
    ~RoomClient() override;

    ClientState State() const { return state; }
    /// In a room, also while a line that broke is on its way back there: what is said and set meanwhile is heard then.
    bool HasPlace() const { return IsJoined() || IsReturning(); }
    /// His line stands. Only who needs an answer at once asks this.
    bool IsJoined() const { return state == ClientState::Joined; }
    bool IsReturning() const { return state == ClientState::Joining && isRejoining; }
    DisconnectCause DisconnectedCause() const { return cause; }
    /// What the relay said to the last wish to enter a room.
    std::int16_t EntryCode() const { return entryCode; }
    const Relay::RoomList& RoomList() const { return roomList; }
    PROPERTY(std::string, MasterServerAddress)
    PROPERTY(std::string, AppId)
    PROPERTY(std::string, AppVersion)
    PROPERTY(bool, AutoJoinLobby, true)
    PROPERTY(std::string, AuthToken)
    /// How long the relay may be silent.
    PROPERTY(std::chrono::milliseconds, Patience, 10'000)

    /// The general hooks see everything, whoever else takes it.
    engine::Callback<void(const OperationAnswer&)> OnOpResponseAction;
    engine::Callback<void(const EventData&)> OnEventAction;

    /// False when it is connected already, or the address is none.
    bool ConnectToMaster(const std::string& nickName);
    void Disconnect();
    /// Back into the room that was lost, by the token of the last connection. It tries as long as the room keeps his
    /// place, and is Joining meanwhile.
    bool ReconnectAndRejoin();

    bool JoinOrCreateRoom(const std::string& name, const RoomOptions& options);
    bool SetRoomProperties(const Properties& changes);
    bool SetPlayerProperties(const Properties& changes);
    /// An empty list of removals leaves all groups.
    bool ChangeGroups(const std::vector<std::uint8_t>& removed, const std::vector<std::uint8_t>& added);
    bool RaiseEvent(std::uint8_t code, Parameters data);
    bool SendOperation(Operation operation, const Parameters& parameters);

    /// Handles one received message; false when none is left.
    bool DispatchIncomingCommands();
    void SendOutgoingCommands();
    std::string TrafficText() const;

protected:
    /// None outside of a room. While the line is away, as it was when it broke.
    Room* CurrentRoom() const { return HasPlace() ? room.get() : nullptr; }
    Player* Me() const { return me.get(); }
    void SetMe(std::shared_ptr<Player> player) { me = std::move(player); }
    void ClearCause() { cause = DisconnectCause::None; }
    /// The relay answers what was just raised with that event.
    void Await(std::uint8_t eventCode) { awaitedEvent = eventCode; }

    virtual void OnStateChanged(ClientState) {}
    virtual void OnStatusChanged(StatusCode, bool wasInRoom) { (void)wasInRoom; }
    virtual void OnOperationResponse(const OperationAnswer& answer) = 0;
    virtual void OnEvent(const EventData& event) = 0;
    virtual std::shared_ptr<Player> CreatePlayer(const std::string& actorName, std::int32_t actorNumber, bool isLocal,
                                                 const Properties& actorProperties) = 0;
    virtual std::shared_ptr<Room> CreateRoom(const std::string& roomName, const RoomOptions& opt) = 0;
    /// The relay's own part of an event: who is here, and the properties.
    void ProcessEvent(const EventData& event);

private:
    /// Who plays faster than the clock on the wall would have lost patience before the relay had a chance.
    void WaitForAnswer();
    bool Open();
    bool Rejoin();
    void SetState(ClientState next);
    void Lose(DisconnectCause why, StatusCode status);
    void Handle(engine::ByteReader& reader);
    void ProcessAnswer(const OperationAnswer& answer);
    /// Said again after a break, unless the room has heard it.
    bool Tell(Operation operation, Parameters parameters);
    bool SetProperties(std::int32_t target, const Properties& changes);
    void EnterRoom(const OperationAnswer& answer);
    /// Whichever way leads out of it: what a member says of himself ends with it.
    void ForgetRoom();
    void ApplyProperties(const Parameters& change);
    void ReadRoomList(const Parameters& parameters);

    std::unique_ptr<engine::MessageSocket> socket;
    std::vector<std::vector<std::uint8_t>> outbox;  // until the next send
    ClientState state = ClientState::Disconnected;
    DisconnectCause cause = DisconnectCause::None;
    std::shared_ptr<Room> room;
    std::shared_ptr<Player> me;
    Relay::RoomList roomList;
    std::string lastRoom;
    std::int16_t entryCode = 0;
    bool isRejoining = false;
    std::uint8_t awaitedEvent = 0;
    engine::Time rejoinUntil, nextRejoin;
    /// What the relay may not have heard when the line breaks.
    struct Told {
        std::chrono::nanoseconds at;
        Relay::Operation operation;
        Relay::Parameters parameters;
    };
    std::deque<Told> told;
    std::int32_t toldCount = 0;                           // in this room, with those that are forgotten
    std::int32_t heardCount = 0;                          // messages of the relay in this room
    std::chrono::nanoseconds lastReceived{}, lastSent{};  // on the clock of the line
    std::uint64_t receivedCount = 0, sentCount = 0;
};

}  // namespace Ostravins::Relay
