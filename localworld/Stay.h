#pragma once

#include <sys/types.h>

#include <chrono>
#include <string>
#include <vector>

#include "localworld/Attendance.h"
#include "localworld/World.h"

namespace localworld {

/// Plays the world of that folder until no player is left; nothing to do when another program does it already.
void HostWorld(const std::string& folder);

/// A player's stay in a world that is a program of its own. Whoever comes first starts it, and it outlives him as long
/// as others are there.
class Stay {
public:
    /// `program`: the command line that hosts the world. `isWatched`: a person plays; otherwise the world's time passes
    /// as fast as this player's, unless a person is there.
    Stay(std::string folder, std::vector<std::string> program, bool isWatched);
    /// As it is by now.
    const Connection& GetConnection() const { return connection; }
    /// The file that tells who is in the world of that folder.
    static std::string Gate(const std::string& folder) { return folder + "/attendance"; }
    /// After each frame: keeps the clocks together, and starts a world again that was killed.
    void KeepUp();

private:
    using RealClock = std::chrono::steady_clock;
    /// False when the world's program has failed.
    bool Start();
    /// A world that was killed comes back elsewhere if another program has taken its ports.
    void Follow();

    const std::string folder;
    std::vector<std::string> program;
    const bool isWatched;
    const Attendance attendance;
    Connection connection;
    pid_t started = -1;
    RealClock::time_point nextLook, lastFrame;
    bool isOpen = false;
    int lostStarts = 0;
    std::int64_t ahead = 0;  // the world's clock, before this player's
};

}  // namespace localworld
