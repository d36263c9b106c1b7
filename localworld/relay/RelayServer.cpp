#include "localworld/relay/RelayServer.h"

#include <poll.h>

#include <algorithm>

#include "engine/Clock.h"
#include "engine/Crypto.h"
#include "engine/Log.h"
#include "engine/ServerClock.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "localworld/game/GameServer.h"
#include "localworld/relay/LobbyRules.h"
#include "realtime/OstravinsSocket.h"

namespace localworld {

using Relay::Delivery;
using Relay::Find;
using Relay::Operation;
using Relay::Parameters;
using Relay::Properties;
using Relay::Wire;

namespace {
constexpr std::chrono::seconds Patience{10};
constexpr int PollMilliseconds = 10;
constexpr std::size_t MostClients = 200;
}  // namespace

RelayServer::RelayServer(GameServer* server, int port, std::string id)
    : game(server), appId(std::move(id)), listener(port) {
    BattleRoom::LoadScript();  // a mistake in it is told now, not when somebody waits for his room
    if (!listener.IsNear()) thread = std::thread([this] { Run(); });
}

RelayServer::~RelayServer() {
    isStopping = true;
    if (thread.joinable()) thread.join();
}

std::string RelayServer::Address() const {
    return (listener.IsNear() ? std::string(engine::NearHost) : "127.0.0.1") + ":" + std::to_string(listener.Port());
}

/// Near clients are served in the frame, all others by the thread.
void RelayServer::Step() {
    if (listener.IsNear() && !isSilent) StepRooms();
}

std::uint32_t RelayServer::PartyOf(const Room& room) const {
    std::string server, number;
    auto type = Ostravins::BattleType::World;
    if (game) OstravinsSharedUtil::GetRoomMode(room.name, server, type, number);
    return type == Ostravins::BattleType::Quest ? OstravinsSharedUtil::GetRoomIdFromRoomName(room.name) : 0;
}

void RelayServer::Run() {
    while (!isStopping) {
        if (isSilent) {
            poll(nullptr, 0, PollMilliseconds);
            continue;
        }
        std::vector<pollfd> waits{{listener.Descriptor(), POLLIN, 0}};
        for (const auto& client : clients)
            if (client->socket) waits.push_back({client->socket->Descriptor(), POLLIN, 0});
        poll(waits.data(), waits.size(), PollMilliseconds);
        StepRooms();
    }
}

void RelayServer::StepRooms() {
    const std::lock_guard lock(mutex);
    while (auto socket = listener.Accept()) {
        if (clients.size() >= MostClients || isAway) continue;
        socket->SetDelay(delay);
        auto client = std::make_unique<Client>();
        client->socket = std::move(socket);
        client->lastSeen = Now();
        clients.push_back(std::move(client));
    }
    for (const auto& client : clients)
        if (client->socket) Receive(*client);
    for (auto& [name, room] : rooms)
        if (room.battle) room.battle->Step();
    for (const auto& client : clients)
        if (client->socket) client->socket->Poll();
    for (const auto& client : clients) Part(*client);
    std::erase_if(clients, [](const auto& client) { return client->IsOver(); });
    ForgetLost();
    std::erase_if(rooms, [this](const auto& entry) {
        const Room& room = entry.second;
        return room.members.empty() && Now() - room.emptySince > room.emptyTtl && !IsRaidListed(room);
    });
}

/// Whoever joins a raid from the list finds the boss and the time of which he has read there.
bool RelayServer::IsRaidListed(const Room& room) const {
    using Ostravins::BattleType;
    return game && room.battle->Type() == BattleType::Raid && !room.battle->IsOver() &&
           game->FindBattle(BattleType::Raid, OstravinsSharedUtil::GetRoomIdFromRoomName(room.name), 0) != 0;
}

void RelayServer::Receive(Client& client) {
    client.socket->Poll();
    while (const auto message = client.socket->Receive()) {
        client.lastSeen = Now();
        if (message->empty()) {
            client.socket->Send({});
            continue;
        }
        engine::ByteReader reader(*message);
        const auto operation = static_cast<Operation>(reader.Read<std::uint8_t>());
        Parameters request = Relay::ReadParameters(reader);
        if (reader.Failed() || (operation != Operation::SignIn && !client.isSignedIn)) {
            client.isGone = true;
            return;
        }
        // Who wants to enter waits for an answer.
        if (!engine::Guard("relay request", [&] { Handle(client, operation, request); }) && !client.room) {
            std::erase_if(rooms, [](const auto& room) { return !room.second.battle; });
            Answer(client, operation, Wire::BadRequest);
        }
        client.lastSeen = Now();  // it was this side that took its time
    }
    if (Now() - client.lastSeen > Patience) client.isGone = true;
}

void RelayServer::Handle(Client& client, Operation operation, Parameters& request) {
    if (operation == Operation::SetProperties || operation == Operation::RaiseEvent) ++client.heard;
    switch (operation) {
        case Operation::SignIn: return SignIn(client, request);
        case Operation::JoinLobby: return Answer(client, operation, Wire::Ok);
        case Operation::LobbyStatistics:
            Answer(client, operation, Wire::Ok);
            return Send(client, Delivery::Event, Wire::EvRoomList, Wire::Ok, {{Wire::Rooms, ListRooms()}});
        case Operation::JoinOrCreateRoom:
        case Operation::JoinRoom: return Enter(client, operation, request);
        case Operation::SetProperties: return SetProperties(client, request);
        case Operation::ChangeGroups:
            if (const auto* entered = Find<std::vector<std::uint8_t>>(request, Wire::Entered)) client.groups = *entered;
            return Answer(client, operation, Wire::Ok);
        case Operation::RaiseEvent: return Raise(client, request);
        case Operation::Goodbye: client.isGone = client.hasSaidGoodbye = true; return;
    }
    Answer(client, operation, Wire::BadRequest);
}

void RelayServer::SignIn(Client& client, const Parameters& request) {
    const auto* known = Find<std::string>(request, Wire::AppId);
    if (!appId.empty() && (!known || *known != appId)) {
        client.isGone = true;
        return;
    }
    if (const auto* name = Find<std::string>(request, Wire::NickName)) client.nickName = *name;
    if (const auto* token = Find<std::string>(request, Wire::Token)) client.formerToken = *token;
    client.token = std::to_string(engine::RandomNumber()) + std::to_string(engine::RandomNumber());
    client.isSignedIn = true;
    Answer(client, Operation::SignIn, Wire::Ok, {{Wire::Token, client.token}});
}

Properties RelayServer::ListRooms() const {
    Properties list;
    for (const auto& [name, room] : rooms) {
        Properties shown;
        for (const std::string& key : room.shownInLobby)
            if (const auto value = room.properties.find(key); value != room.properties.end()) shown.insert(*value);
        list[name] = Properties{{"properties", shown},
                                {"players", static_cast<std::int32_t>(room.members.size())},
                                {"maxPlayers", room.maxPlayers}};
    }
    return list;
}

/// Without what only the room itself tells.
static Properties AllowedForRoom(Properties asked) {
    using Keys = Ostravins::SocketConstants;
    for (const char* own : {Keys::RoomPropertyPartyLife, Keys::RoomPropertyQuestStartMember}) asked.erase(own);
    return asked;
}

void RelayServer::Enter(Client& client, Operation operation, const Parameters& request) {
    const auto* name = Find<std::string>(request, Wire::RoomName);
    if (!name || name->empty() || client.room) return Answer(client, operation, Wire::BadRequest);
    auto at = rooms.find(*name);
    if (at == rooms.end() && operation == Operation::JoinRoom) return Answer(client, operation, Wire::NoSuchRoom);
    if (at == rooms.end()) {
        at = rooms.try_emplace(*name).first;
        Room& made = at->second;
        made.name = *name;
        if (const auto* properties = Find<Properties>(request, Wire::RoomProperties))
            made.properties = AllowedForRoom(*properties);
        if (const auto* options = Find<Properties>(request, Wire::Options)) {
            if (const auto* most = Find<std::int32_t>(*options, "maxPlayers")) made.maxPlayers = *most;
            if (const auto* ttl = Find<std::int32_t>(*options, "emptyRoomTtl"))
                made.emptyTtl = std::chrono::milliseconds(*ttl);
            if (const auto* keys = Find<Properties>(*options, "lobby"))
                for (const auto& [key, none] : *keys) made.shownInLobby.push_back(key);
        }
        made.battle = MakeBattle(made);
    }
    Room& room = at->second;
    const auto* heard = Find<std::int32_t>(request, Wire::Heard);
    if (TakeBackPlace(client, room, heard ? *heard : 0)) return;
    // As a new member he would fight on alone: the battle knows him under his old number.
    if (!client.formerToken.empty()) return Answer(client, operation, Wire::NoSuchRoom);
    const auto* wanted = Find<Properties>(request, Wire::RoomProperties);
    DropWhoHasLeft(room, wanted ? Relay::FindNumber<std::int64_t>(*wanted, "viewerID") : 0);
    if (room.maxPlayers > 0 && static_cast<std::int32_t>(room.members.size()) >= room.maxPlayers)
        return Answer(client, operation, Wire::RoomFull);

    client.actorNr = ++room.lastActorNr;
    client.room = &room;
    if (const auto* properties = Find<Properties>(request, Wire::PlayerProperties)) client.properties = *properties;
    room.members.push_back(&client);
    room.battle->OnJoin(client.actorNr);
    Answer(client, operation, Wire::Ok, Describe(client));
    client.said.clear(), client.saidCount = 0, client.saidBytes = 0;  // he counts from here
    SendToRoom(room, Wire::EvJoin,
               {{Wire::ActorNr, client.actorNr},
                {Wire::NickName, client.nickName},
                {Wire::PlayerProperties, client.properties}},
               &client);
}

/// Whose line was broken as he left a party has told only the game server, which gives his place away.
void RelayServer::DropWhoHasLeft(Room& room, std::int64_t comer) {
    const std::uint32_t party = PartyOf(room);
    if (party == 0 || room.battle->HasBegun() || room.battle->lobby->HasStarted()) return;
    for (Client* member : std::vector(room.members)) {
        const std::int64_t viewerID = member->ViewerID();
        if (!member->isAway ||
            (viewerID != comer && game->FindBattle(Ostravins::BattleType::Quest, party, viewerID) != 0))
            continue;
        // His own former line: the game server has just let him in again.
        if (viewerID == comer) member->properties.erase(Ostravins::Relay::OstravinsSocket::ActorViewerIdKey);
        member->isAway = false, member->isGone = member->hasSaidGoodbye = true;
        Leave(*member);
    }
}

/// Who he is, and the room as it stands.
Parameters RelayServer::Describe(const Client& client) {
    Properties players;
    for (const Client* member : client.room->members)
        players[std::to_string(member->actorNr)] =
            Properties{{"nr", member->actorNr}, {"name", member->nickName}, {"properties", member->properties}};
    return {{Wire::ActorNr, client.actorNr}, {Wire::RoomProperties, client.room->properties}, {Wire::Players, players}};
}

/// Whose connection is back finds his place, and hears what was said meanwhile.
bool RelayServer::TakeBackPlace(Client& client, Room& room, std::int32_t heard) {
    // He can be back before it was noticed that he was away, and may not have heard of his last return.
    const auto place = std::ranges::find_if(room.members, [&](const Client* member) {
        return !client.formerToken.empty() &&
               (member->token == client.formerToken || member->formerToken == client.formerToken);
    });
    if (place == room.members.end()) return false;
    Client& former = **place;
    const std::int64_t unheard = std::int64_t{former.saidCount} - heard;
    // With a hole in what he has heard he would fight another battle than the others.
    if (unheard > std::ssize(former.said)) return false;
    client.actorNr = former.actorNr;
    client.properties = former.properties;
    client.groups = former.groups;
    client.room = &room;
    *place = &client;
    former.room = nullptr;
    former.isAway = false, former.isGone = true;
    client.heard = former.heard;
    Parameters known = Describe(client);
    known[Wire::Heard] = client.heard;
    Answer(client, Operation::JoinRoom, Wire::Ok, known);
    client.said = std::move(former.said), client.saidCount = former.saidCount, client.saidBytes = former.saidBytes;
    auto left = std::ssize(client.said);
    for (const auto& message : client.said)
        if (left-- <= unheard) client.socket->Send(message);
    return true;
}

void RelayServer::SetProperties(Client& client, const Parameters& request) {
    const auto* target = Find<std::int32_t>(request, Wire::TargetActor);
    const auto* changes = Find<Properties>(request, Wire::ChangedProperties);
    // A member writes its own properties and the room's, nobody else's.
    if (!client.room || !target || !changes || (*target != 0 && *target != client.actorNr))
        return Answer(client, Operation::SetProperties, Wire::BadRequest);
    Properties& properties = *target == 0 ? client.room->properties : client.properties;
    Properties allowed = *target == 0 ? AllowedForRoom(*changes) : *changes;
    // A host may say that he leads a party, but not who else does.
    const BattleRoom& battle = *client.room->battle;
    const char* const leads = Relay::OstravinsSocket::SetRoomOwener;
    if (*target == 0 && battle.link.party != 0 &&
        (client.actorNr != battle.Host() || Relay::FindNumber<std::int32_t>(allowed, leads) != client.actorNr))
        allowed.erase(leads);
    for (const auto& [key, value] : allowed) properties.insert_or_assign(key, value);
    const Parameters change{
        {Wire::TargetActor, *target}, {Wire::ChangedProperties, allowed}, {Wire::ActorNr, client.actorNr}};
    Answer(client, Operation::SetProperties, Wire::Ok, change);
    SendToRoom(*client.room, Wire::EvPropertiesChanged, change, &client);
    // Now that he has told who he is: a guest may have been quicker than the party's ruler.
    if (*target != 0 && battle.Ruler() == client.actorNr &&
        Relay::FindNumber<std::int32_t>(client.room->properties, leads) != client.actorNr)
        Publish(*client.room, {{leads, client.actorNr}});
}

void RelayServer::Raise(Client& client, const Parameters& request) {
    const auto* code = Find<std::uint8_t>(request, Wire::EventCode);
    const auto* bytes = Find<std::vector<std::uint8_t>>(request, Wire::EventData);
    if (!client.room || !code || !bytes) return;
    engine::ByteReader reader(*bytes);
    const Parameters data = Relay::ReadParameters(reader);
    if (reader.Failed()) return;
    if (ear) ear(client.actorNr, true, *code, data);
    client.room->battle->OnEvent(client.actorNr, *code, data);
}

void RelayServer::Part(Client& client) {
    // A party does not wait as long for somebody as a battle does.
    const BattleRoom* battle = client.room ? client.room->battle.get() : nullptr;
    const bool isFighting = battle && (battle->HasBegun() || battle->lobby->HasStarted());
    const std::int64_t patience = (isFighting ? 10 : 5) * engine::TicksPerSecond;
    if (client.isAway) {
        // Whoever starts the game anew comes as another member.
        const bool isBackAnew = client.ViewerID() != 0 && std::ranges::any_of(clients, [&](const auto& other) {
                                    return &*other != &client && other->room && other->ViewerID() == client.ViewerID();
                                });
        if (!isBackAnew && engine::ServerTicks() - client.awaySince < patience) return;
        client.isAway = false, client.isGone = true;
    } else if (client.IsOver() && client.room && !client.hasSaidGoodbye) {
        // Also once the battle is over: he may not have heard how it ended.
        client.isAway = true;
        client.awaySince = engine::ServerTicks();
        client.socket = nullptr;  // who was only silent notices it, and comes back
        client.room->battle->OnAway(client.actorNr);
    }
    if (client.IsOver()) Leave(client);
}

void RelayServer::Leave(Client& client) {
    Room* room = std::exchange(client.room, nullptr);
    if (!room) return;
    std::erase(room->members, &client);
    if (room->members.empty()) room->emptySince = Now();
    SendToRoom(*room, Wire::EvLeave, {{Wire::ActorNr, client.actorNr}});
    const std::int64_t viewerID = client.ViewerID();
    BattleRoom& battle = *room->battle;
    const bool isBrokenOff = !battle.IsOver() && !battle.HasFinished(client.actorNr);
    battle.OnLeave(client.actorNr);
    // Only this line of his has gone if he stands there with another one.
    if (viewerID != 0 && std::ranges::any_of(room->members, [&](auto* one) { return one->ViewerID() == viewerID; }))
        return;
    // Others go on with a raid without him, and he comes back to it as anybody comes.
    if (isBrokenOff && battle.Type() == Ostravins::BattleType::Raid && !room->members.empty())
        return game->LeaveRoom(OstravinsSharedUtil::GetRoomIdFromRoomName(room->name), viewerID);
    // On the way into the battle he may come back, unless he has left it of his own accord.
    if (battle.link.party != 0 && !battle.HasBegun() && (client.hasSaidGoodbye || !battle.lobby->HasStarted()))
        game->LeaveRoom(battle.link.party, viewerID);
    const bool isMissed = !client.hasSaidGoodbye;
    // Also once the battle is over: who closes his program then never tells the game server that he has left.
    if (viewerID == 0 || !(isMissed || battle.HasBegun())) return;
    if (isMissed) battle.lobby->TellLost(viewerID);
    lost[viewerID] = {engine::ServerTicks(), room->name, isMissed};
}

std::int64_t RelayServer::Client::ViewerID() const {
    return Ostravins::Relay::FindNumber<std::int64_t>(properties, Ostravins::Relay::OstravinsSocket::ActorViewerIdKey);
}

/// Who doesn't come back in time has left.
void RelayServer::ForgetLost() {
    constexpr std::int64_t patience = OstravinsSharedUtil::WorldKickTime * engine::TicksPerSecond;
    std::erase_if(lost, [this](const auto& entry) {
        const auto& [viewerID, last] = entry;
        if (engine::ServerTicks() - last.since < patience) return false;
        const bool isBack = std::ranges::any_of(
            clients, [&](const auto& client) { return client->room && client->ViewerID() == viewerID; });
        if (isBack) return true;
        // He may sit in another one since.
        if (game) game->LeaveRoom(OstravinsSharedUtil::GetRoomIdFromRoomName(last.room), viewerID);
        if (const auto room = rooms.find(last.room); last.isMissed && room != rooms.end())
            room->second.battle->OnLost(viewerID);
        return true;
    });
}

std::unique_ptr<BattleRoom> RelayServer::MakeBattle(Room& room) {
    const auto send = [this, &room](std::int32_t receiver, std::uint8_t code, const Parameters& data) {
        for (Client* member : room.members)
            if (receiver == 0 || receiver == member->actorNr) Send(*member, Delivery::Event, code, Wire::Ok, data);
    };
    return std::make_unique<BattleRoom>(RoomLink{
        .send = send,
        .publish = [this, &room](const Properties& changes) { Publish(room, changes); },
        .name = room.name,
        .game = game,
        .party = PartyOf(room),
        .properties = &room.properties,
        .viewerOf =
            [&room](std::int32_t member) {
                const auto client = std::ranges::find(room.members, member, &Client::actorNr);
                return client == room.members.end() ? 0 : (*client)->ViewerID();
            },
    });
}

void RelayServer::Publish(Room& room, const Properties& changes) {
    for (const auto& [key, value] : changes) room.properties.insert_or_assign(key, value);
    SendToRoom(room, Wire::EvPropertiesChanged, {{Wire::TargetActor, 0}, {Wire::ChangedProperties, changes}});
}

void RelayServer::Send(Client& client, Delivery delivery, std::uint8_t code, std::int16_t returnCode,
                       const Parameters& parameters) {
    if (ear && delivery == Delivery::Event) ear(client.actorNr, false, code, parameters);
    engine::ByteWriter writer;
    writer.Write(static_cast<std::uint8_t>(delivery));
    writer.Write(code);
    writer.Write(returnCode);
    Relay::Write(writer, parameters);
    if (client.socket) client.socket->Send(writer.bytes);
    if (delivery == Delivery::Goodbye) return;
    constexpr std::size_t most = 2000, mostBytes = 2u << 20;  // more than fit into the time that a place is kept
    client.saidBytes += writer.bytes.size();
    client.said.push_back(std::move(writer.bytes));
    ++client.saidCount;
    while (client.said.size() > most || (client.saidBytes > mostBytes && client.said.size() > 1)) {
        client.saidBytes -= client.said.front().size();
        client.said.pop_front();
    }
}

void RelayServer::Answer(Client& client, Operation operation, std::int16_t returnCode, const Parameters& parameters) {
    Send(client, Delivery::Answer, static_cast<std::uint8_t>(operation), returnCode, parameters);
}

void RelayServer::SendToRoom(Room& room, std::uint8_t code, const Parameters& parameters, const Client* except) {
    for (Client* member : room.members)
        if (member != except) Send(*member, Delivery::Event, code, Wire::Ok, parameters);
}

void RelayServer::DropMembers() {
    const std::lock_guard lock(mutex);
    for (const auto& client : clients) {
        if (!client->room) continue;
        Send(*client, Delivery::Goodbye, 0, Wire::Ok, {});
        client->isGone = true;
    }
}

void RelayServer::CutLine(std::int64_t viewerID) {
    const std::lock_guard lock(mutex);
    for (const auto& client : clients)
        if (client->socket && client->ViewerID() == viewerID) client->socket->Break();
}

void RelayServer::SetAway(bool value) {
    const std::lock_guard lock(mutex);
    isAway = value;
    for (const auto& client : clients)
        if (value && client->socket) client->socket->Break();
}

void RelayServer::SetDelay(engine::NearLine::Delay value) {
    const std::lock_guard lock(mutex);
    delay = std::move(value);
    for (const auto& client : clients)
        if (client->socket) client->socket->SetDelay(delay);
}

void RelayServer::SetEar(Ear value) {
    const std::lock_guard lock(mutex);
    ear = std::move(value);
}

bool RelayServer::IsQuiet() {
    const std::lock_guard lock(mutex);
    return std::ranges::all_of(rooms, [](const auto& room) { return room.second.members.empty(); }) &&
           std::ranges::none_of(lost, [](const auto& one) { return one.second.isMissed; });
}

void RelayServer::Recover() {
    isSilent = false;
    SetAway(false);
    SetDelay(nullptr);
}

void RelayServer::RaiseToAll(std::uint8_t code, Parameters data) {
    const std::lock_guard lock(mutex);
    for (auto& [name, room] : rooms) SendToRoom(room, code, data);
}

}  // namespace localworld
