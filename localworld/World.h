#pragma once
// The outside parties, played on this machine: game server, content server, relay and the publisher's side of the SDK,
// over one shared state. It takes free ports and keeps everything in a folder of its own, so that many run side by
// side.

#include <optional>
#include <string>

#include "engine/Ref.h"

namespace localworld {

class ContentServer;
class GameServer;
class RelayServer;

/// What a client must know to play here. It is the deployment's set-up, in the form of a file that only the owner
/// reads.
struct Connection {
    std::string bootUrl;    // base address of the boot file
    std::string bootKey;    // 32 letters and digits
    std::string webApiKey;  // 32 digits
    std::string sdkKey;     // by which the game server knows the publisher's accounts
    std::string gameUrl;    // of the game server, as the publisher tells it
    std::string relayUrl;

    /// Tells the client's settings of the build, and signs it in to the publisher as the player of that folder.
    void Apply(const std::string& playerFolder) const;
    bool Save(const std::string& path) const;
    static std::optional<Connection> Load(const std::string& path);
};

class World {
public:
    /// Everything it remembers lies in the folder: keys made at the first start, players, bundles. It listens where it
    /// did before, if it can: clients go on after a break.
    /// `isNear`: it has no threads, but steps with the game of this program, and only that can reach it.
    explicit World(std::string folder, bool isNear = false);
    ~World();
    World(const World&) = delete;

    const std::string& Folder() const { return folder; }
    const Connection& GetConnection() const { return connection; }

    ContentServer& Content() { return *content; }
    GameServer& Game() { return *game; }
    RelayServer& Relay() { return *relay; }

    /// The connection of a world that runs in that folder, for a second player; none if none answers.
    static std::optional<Connection> Join(const std::string& folder);

private:
    const std::string folder;
    Connection connection;
    engine::Own<ContentServer> content;
    engine::Own<GameServer> game;
    engine::Own<RelayServer> relay;
};

}  // namespace localworld
