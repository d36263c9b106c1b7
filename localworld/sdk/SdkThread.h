#pragma once

#include <condition_variable>
#include <deque>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <thread>
#include <vector>

#include "engine/NearLine.h"
#include "engine/World.h"
#include "platform_sdk/SdkLibrary.h"

namespace localworld {

/// On which the publisher's side answers, one question after the other. Near a game that is tested it is no thread: it
/// answers at the start of a frame.
class SdkThread : private engine::Neighbour {
public:
    explicit SdkThread(bool isNear);
    ~SdkThread() override { Stop(); }
    /// What still waits is never answered. Called before what its tasks use goes.
    void Stop();

    /// The next call of that name goes wrong.
    void FailOnce(const std::string& what, std::int32_t code);
    /// What was asked since the last call, by name.
    std::vector<std::string> TakeCalls();

    /// The names of the calls also go to the game's log, never what they carry.
    void SetDebugLevel(Morvath::DebugLevel value) { level = value; }
    void Note(const std::string& what);
    void Run(std::function<void()> action);
    /// What is asked from now on waits until it holds.
    void Await(std::function<bool()> holds);
    /// Notes the call, then runs `then` on the thread with the failure that was asked for, or none.
    void Later(const std::string& what, std::function<void(const Morvath::native::Error* failure)> then);
    void Answer(const std::string& what, Morvath::native::Done answer);
    /// Answers with what `find` gives.
    template <class T, class Find>
    void Answer(const std::string& what, Morvath::native::Result<T> answer, Find find) {
        Later(what, [answer, find](const Morvath::native::Error* failure) {
            if (failure) return answer(false, nullptr, failure);
            const T result = find();
            answer(true, &result, nullptr);
        });
    }

private:
    struct Task {
        std::function<void()> action;
        std::function<bool()> mayBegin;
        std::optional<engine::RealWork> work;
    };
    void Step() override;
    void Work();
    bool CanGoOn() const { return !tasks.empty() && (!tasks.front().mayBegin || tasks.front().mayBegin()); }
    void DoNext(std::unique_lock<std::mutex>& lock);

    const bool isNear;

    std::mutex mutex;
    std::condition_variable change;
    std::deque<Task> tasks;
    std::map<std::string, std::int32_t> failures;
    std::vector<std::string> calls;
    std::atomic<Morvath::DebugLevel> level{Morvath::DebugLevel::DebugLevelOff};
    bool isStopping = false;
    std::thread thread;
};

}  // namespace localworld
