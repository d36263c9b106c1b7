#include "framework/SimpleThreadPool.h"

#include "engine/Log.h"

namespace Tavro::Vintage {

SimpleThreadPool::SimpleThreadPool() : thread([this] { Run(); }) {}

std::shared_ptr<const SimpleThreadPool::Task> SimpleThreadPool::AddTask(std::function<void()> callback) {
    auto task = std::make_shared<Task>();
    task->callback = std::move(callback);
    {
        const std::lock_guard guard(lock);
        if (isRunning) {
            taskQueue.push_back(task);
            autoRequestEvent.notify_one();
            return task;
        }
    }
    Finish(*task, false);
    return task;
}

void SimpleThreadPool::Destroy() {
    std::deque<std::shared_ptr<Task>> dropped;
    {
        const std::lock_guard guard(lock);
        isRunning = false;
        dropped.swap(taskQueue);
    }
    autoRequestEvent.notify_one();
    if (thread.joinable()) thread.join();
    for (const auto& task : dropped) Finish(*task, false);
}

void SimpleThreadPool::Run() {
    for (;;) {
        std::shared_ptr<Task> task;
        {
            std::unique_lock guard(lock);
            autoRequestEvent.wait(guard, [this] { return !isRunning || !taskQueue.empty(); });
            if (!isRunning) return;
            task = std::move(taskQueue.front());
            taskQueue.pop_front();
        }
        // One that fails must not take the worker, and with it the game, down.
        Finish(*task, engine::Guard("worker task", task->callback));
    }
}

void SimpleThreadPool::Finish(Task& task, bool succeeded) {
    task.callback = nullptr;  // what it captured is gone before its owner learns of the end
    task.state = succeeded ? Task::State::Succeeded : Task::State::Failed;
    task.work.reset();
}

}  // namespace Tavro::Vintage
