#pragma once

#include <atomic>
#include <chrono>
#include <deque>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "engine/MessageSocket.h"
#include "localworld/relay/BattleRoom.h"
#include "realtime/RoomClient.h"

namespace localworld {

/// The relay where clients meet: it keeps rooms with their members and properties, and hands events on. What a battle's
/// room itself does with them is BattleRoom's.
class RelayServer : private engine::Neighbour {
public:
    /// With a game server, rooms know its quests and players. With an `appId`, only who knows it comes in.
    explicit RelayServer(GameServer* game = nullptr, int port = 0, std::string appId = {});
    ~RelayServer() override;
    /// Host and port.
    std::string Address() const;

    /// Sends everyone away who is in a room, as a relay does that restarts.
    void DropMembers();
    /// Hears and says nothing, though its connections stay open.
    void SetSilent(bool value) { isSilent = value; }
    /// The line of that player breaks.
    void CutLine(std::int64_t viewerID);
    /// All lines break, and until it is back nobody reaches it.
    void SetAway(bool value);
    /// How long near clients wait for each of its messages.
    void SetDelay(engine::NearLine::Delay value);
    /// No bad day lasts longer.
    void Recover();
    /// Hears each event that a member of a room raises (`isHis`) or gets.
    using Ear = std::function<void(std::int32_t member, bool isHis, std::uint8_t code, const Relay::Parameters& data)>;
    void SetEar(Ear value);
    /// Nobody is in a room, or may come back to one.
    bool IsQuiet();
    /// An event of the room itself, to the members of all rooms.
    void RaiseToAll(std::uint8_t code, Relay::Parameters data);

private:
    using Moment = std::chrono::nanoseconds;  // on the clock of the lines
    struct Room;
    struct Client {
        std::unique_ptr<engine::MessageSocket> socket;
        std::string nickName, token;
        std::int32_t actorNr = 0;
        Relay::Properties properties;
        std::vector<std::uint8_t> groups;
        Room* room = nullptr;
        Moment lastSeen{};
        bool isSignedIn = false, isGone = false, hasSaidGoodbye = false;
        std::int64_t ViewerID() const;  // 0: he has not told
        // In the middle of a battle a broken connection may come back: until then its place and its messages are kept.
        bool isAway = false;
        std::int64_t awaySince = 0;
        std::string formerToken;
        std::deque<std::vector<std::uint8_t>> said;  // to him, lately
        std::size_t saidBytes = 0;                   // of these
        std::int32_t saidCount = 0;                  // with those that are forgotten
        std::int32_t heard = 0;  // events and properties; he sends again what was lost with the line
        bool IsOver() const { return !isAway && (isGone || socket->IsBroken()); }
    };
    struct Room {
        std::string name;
        Relay::Properties properties;
        std::vector<std::string> shownInLobby;
        std::int32_t maxPlayers = 0, lastActorNr = 0;
        std::chrono::milliseconds emptyTtl{0};
        std::vector<Client*> members;
        Moment emptySince{};
        std::unique_ptr<BattleRoom> battle;
    };

    void Run();
    void Step() override;
    void StepRooms();
    Moment Now() const { return engine::MessageSocket::Now(listener.IsNear()); }
    void Receive(Client& client);
    void Handle(Client& client, Relay::Operation operation, Relay::Parameters& request);
    void SignIn(Client& client, const Relay::Parameters& request);
    void Enter(Client& client, Relay::Operation operation, const Relay::Parameters& request);
    void SetProperties(Client& client, const Relay::Parameters& request);
    void Raise(Client& client, const Relay::Parameters& request);
    void Leave(Client& client);
    void DropWhoHasLeft(Room& room, std::int64_t comer);
    void Part(Client& client);
    /// The number of a quest's room at the game server; 0 for others.
    std::uint32_t PartyOf(const Room& room) const;
    bool TakeBackPlace(Client& client, Room& room, std::int32_t heard);
    static Relay::Parameters Describe(const Client& client);
    void ForgetLost();
    bool IsRaidListed(const Room& room) const;
    std::unique_ptr<BattleRoom> MakeBattle(Room& room);
    void Publish(Room& room, const Relay::Properties& changes);
    Relay::Properties ListRooms() const;

    void Send(Client& client, Relay::Delivery delivery, std::uint8_t code, std::int16_t returnCode,
              const Relay::Parameters& parameters);
    void Answer(Client& client, Relay::Operation operation, std::int16_t returnCode,
                const Relay::Parameters& parameters = {});
    void SendToRoom(Room& room, std::uint8_t code, const Relay::Parameters& parameters, const Client* except = nullptr);

    GameServer* const game;
    const std::string appId;
    engine::MessageListener listener;
    std::mutex mutex;
    std::vector<std::unique_ptr<Client>> clients;
    std::map<std::string, Room> rooms;
    /// Who may come back: his connection broke, or he has closed his program in a battle.
    struct Lost {
        std::int64_t since;
        std::string room;
        bool isMissed;  // by the others there, who would see him go twice after a goodbye
    };
    std::map<std::int64_t, Lost> lost;  // by viewer
    std::atomic<bool> isStopping = false, isSilent = false, isAway = false;
    engine::NearLine::Delay delay;
    Ear ear;
    std::thread thread;
};

}  // namespace localworld
