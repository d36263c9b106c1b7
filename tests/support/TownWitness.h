#pragma once

#include <string>

#include "engine/Ref.h"

class SceneHome;
namespace engine {
class SceneObject;
}
namespace localworld {
class GameServer;
}

/// Watches the town, frame by frame, for as long as the player is there.
class TownWitness {
public:
    TownWitness(SceneHome& home, localworld::GameServer& server);
    ~TownWitness();
    TownWitness(const TownWitness&) = delete;
    /// What has happened since the last question: what shows now and what doesn't any more, what has slid, grown or
    /// faded to where it is, what was heard, and what the server was asked:
    /// "shows HomeMissionList; hides HomeMainUI; slides rightSideObj0; sounds 1100120; asks home/checkmission".
    std::string Tell();

private:
    engine::Ref<engine::SceneObject> eyes;
};
