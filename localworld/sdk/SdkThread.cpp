#include "localworld/sdk/SdkThread.h"

namespace localworld {

using Morvath::native::Error;

SdkThread::SdkThread(bool isNear) : isNear(isNear) {
    if (!isNear) thread = std::thread([this] { Work(); });
}

void SdkThread::Stop() {
    {
        const std::lock_guard lock(mutex);
        isStopping = true;
    }
    change.notify_all();
    if (thread.joinable()) thread.join();
}

void SdkThread::Step() {
    std::unique_lock lock(mutex);
    for (std::size_t left = isNear && !isStopping ? tasks.size() : 0; left > 0 && CanGoOn(); --left) DoNext(lock);
}

void SdkThread::Work() {
    constexpr std::chrono::milliseconds nextLook{2};
    std::unique_lock lock(mutex);
    while (!isStopping) {
        if (CanGoOn()) DoNext(lock);
        else change.wait_for(lock, nextLook);
    }
}

void SdkThread::DoNext(std::unique_lock<std::mutex>& lock) {
    std::optional next = std::move(tasks.front());
    tasks.pop_front();
    lock.unlock();
    engine::Guard("publisher's side", next->action);
    next.reset();  // what it holds may ask for something
    lock.lock();
}

void SdkThread::FailOnce(const std::string& what, std::int32_t code) {
    const std::lock_guard lock(mutex);
    failures[what] = code;
}

std::vector<std::string> SdkThread::TakeCalls() {
    const std::lock_guard lock(mutex);
    return std::exchange(calls, {});
}

void SdkThread::Note(const std::string& what) {
    if (level <= Morvath::DebugLevel::DebugLevelDebug) engine::LogInfo("publisher: " + what);
    const std::lock_guard lock(mutex);
    calls.push_back(what);
}

void SdkThread::Run(std::function<void()> action) {
    {
        const std::lock_guard lock(mutex);
        tasks.push_back({std::move(action), {}, {}});
        if (!isNear) tasks.back().work.emplace();
    }
    change.notify_all();
}

void SdkThread::Await(std::function<bool()> holds) {
    const std::lock_guard lock(mutex);
    tasks.push_back({[] {}, std::move(holds), {}});
}

void SdkThread::Later(const std::string& what, std::function<void(const Error*)> then) {
    Note(what);
    Run([this, what, then = std::move(then)] {
        std::optional<Error> error;
        {
            const std::lock_guard lock(mutex);
            if (const auto failure = failures.extract(what)) error = {failure.mapped(), "asked to fail: " + what};
        }
        then(error ? &*error : nullptr);
    });
}

void SdkThread::Answer(const std::string& what, Morvath::native::Done answer) {
    Later(what, [answer](const Error* failure) { answer(!failure, failure); });
}

}  // namespace localworld
