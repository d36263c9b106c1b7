#pragma once

#include <atomic>
#include <cstdint>
#include <string>

namespace localworld {

/// Who is there, told by locks on a file: the system takes them back from a program however it ends. The file also
/// holds the clock that the programs of a world share.
class Attendance {
public:
    enum Place : int {
        Server,   // by the one program that plays the world
        Open,     // by the same, once it can be played with
        Players,  // by each player
        Watched   // by each whom a person plays, in his time
    };

    explicit Attendance(const std::string& path);
    ~Attendance();
    Attendance(const Attendance&) = delete;

    /// For this program alone; false when somebody is there.
    bool Take(Place place) const;
    /// Together with others. Waits for whoever has taken it alone.
    void Join(Place place) const;
    /// By other programs.
    bool IsTaken(Place place) const;
    /// Game time that has passed in the world, in ticks.
    std::atomic<std::int64_t>& Passed() const { return *passed; }

private:
    int file = -1;
    std::atomic<std::int64_t>* passed = nullptr;
};

}  // namespace localworld
