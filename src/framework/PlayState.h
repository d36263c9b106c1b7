#pragma once

#include <algorithm>
#include <cstdint>

namespace Quon {

/// What one sound or effect has in common with all others: whose it is, how long it waits, and whether it plays. What
/// is asked of it takes effect in its next step. A stop can't be taken back, and pauses are counted by their bits, so
/// that nothing of what came in one frame is lost.
class PlayState {
public:
    static constexpr std::uint32_t WildCard = 0xFFFFFFFF;
    enum class Status : int { Stop, Play, Pause };
    enum class Command : int { Init, Play, Stop, Pause, Resume, KickTrigger };

    int Index = 0;
    std::uint32_t HandleId = 0, ReqNo = 0, ThisId = 0;
    float DelayTimer = 0;

    Status GetStatus() const { return status; }
    void SetCommand(Command value) {
        if (value == Command::Stop || (value == Command::Play && command != Command::Stop)) command = value;
    }
    /// How near it is to giving its player back; 0: nobody knows when it will.
    int Leaving() const { return status == Status::Stop && statusTrg ? 3 : command == Command::Stop ? 2 : 0; }
    bool IsPause() const { return pauseFlag != 0; }
    void SetPauseFlag(std::uint32_t flag) { pauseFlag |= flag; }
    void ClrPauseFlag(std::uint32_t flag) { pauseFlag &= ~flag; }
    bool IsActivating() const {
        return command != Command::Stop && (status != Status::Stop || command == Command::Play || DelayTimer > 0);
    }
    bool IsRequestKeyMatching(std::uint32_t reqNo, std::uint32_t thisId) const {
        return Matches(reqNo, ReqNo) && Matches(thisId, ThisId);
    }

protected:
    static bool Matches(std::uint32_t asked, std::uint32_t own) { return asked == WildCard || asked == own; }

    void ClearState() {
        status = Status::Stop;
        command = Command::Init;
        statusTrg = false;
        pauseFlag = 0;
    }
    /// False once it may start, or was stopped before that.
    bool IsWaiting(float deltaTime) {
        if (command == Command::Stop) DelayTimer = 0;
        if (DelayTimer <= 0) return false;
        if (!IsPause()) DelayTimer = std::max(DelayTimer - deltaTime, 0.0f);
        return true;
    }
    void ObeyCommand() {
        if (command == Command::Stop) Toggle(Status::Stop);
        else if (command == Command::Play && IsPause()) return;  // it waits for its resume
        else if (command == Command::Play && status != Status::Play) Toggle(Status::Play);
        else if (status == Status::Play && IsPause()) Toggle(Status::Pause);
        else if (status == Status::Pause && !IsPause()) Toggle(Status::Play);
        command = Command::Init;
    }
    void Toggle(Status next) {
        status = next;
        statusTrg = true;
    }

    Status status = Status::Stop;
    Command command = Command::Init;
    bool statusTrg = false;  // the status has changed, and what is heard or seen has not followed yet
    std::uint32_t pauseFlag = 0;
};

}  // namespace Quon
