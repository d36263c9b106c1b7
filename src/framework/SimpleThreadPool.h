#pragma once

#include <atomic>
#include <condition_variable>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <thread>

#include "engine/Clock.h"
#include "engine/World.h"

namespace Tavro::Vintage {

/// One worker that runs tasks one at a time, in the order in which they came, so that they do not stall the frame. A
/// task touches only what its owner hands over for it.
class SimpleThreadPool {
public:
    class Task {
    public:
        /// From the next frame on: what follows must not hang on how quick a processor is.
        bool IsDone() const { return state != State::Waiting && engine::Clock::Get().FrameCount() != addedIn; }
        /// It threw, or the pool went before its turn came.
        bool IsFailed() const { return state == State::Failed; }

    private:
        friend class SimpleThreadPool;
        enum class State { Waiting, Succeeded, Failed };
        std::function<void()> callback;
        std::atomic<State> state = State::Waiting;
        std::uint64_t addedIn = engine::Clock::Get().FrameCount();
        std::optional<engine::RealWork> work{std::in_place};  // until it is done, however long its owner keeps it
    };

    SimpleThreadPool();
    ~SimpleThreadPool() { Destroy(); }
    SimpleThreadPool(const SimpleThreadPool&) = delete;
    SimpleThreadPool& operator=(const SimpleThreadPool&) = delete;

    std::shared_ptr<const Task> AddTask(std::function<void()> callback);
    /// Wakes the worker; adding a task does so by itself.
    void AutoRequestEventSet() { autoRequestEvent.notify_one(); }
    /// Waits for the task that is running; those still queued are dropped.
    void Destroy();

private:
    void Run();
    static void Finish(Task& task, bool succeeded);

    std::mutex lock;
    std::condition_variable autoRequestEvent;
    std::deque<std::shared_ptr<Task>> taskQueue;
    bool isRunning = true;
    std::thread thread;
};

}  // namespace Tavro::Vintage
