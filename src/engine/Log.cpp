#include "engine/Log.h"

#include <atomic>
#include <cstdio>
#include <exception>
#include <memory>
#include <mutex>

namespace engine {

namespace {
std::mutex mutex;
std::shared_ptr<LogReceiver> receiver;
std::atomic<int> caughtErrors = 0;
}  // namespace

void Log(LogLevel level, std::string_view line) {
    static constexpr const char* marks[] = {"", "warning: ", "error: "};
    std::shared_ptr<LogReceiver> current;
    {
        std::lock_guard lock(mutex);
        current = receiver;
        if (!current || level != LogLevel::Info)  // what is no trouble would fill the terminal
            std::fprintf(
                stderr, "%s%.*s\n", marks[static_cast<int>(level)], static_cast<int>(line.size()), line.data());
    }
    if (current) (*current)(level, line);  // unlocked, since it may log
}

LogReceiver SetLogReceiver(LogReceiver next) {
    auto held = next ? std::make_shared<LogReceiver>(std::move(next)) : nullptr;
    std::lock_guard lock(mutex);
    receiver.swap(held);
    return held ? *held : LogReceiver();
}

void ReportCaught(const char* what) {
    ++caughtErrors;
    std::string line = std::string(what) + ": ";
    try {
        throw;
    } catch (const std::exception& error) {
        line += error.what();
    } catch (...) {
        line += "an unknown exception";
    }
    LogError(line);
}

int CaughtErrors() { return caughtErrors; }
void ForgetCaughtErrors() { caughtErrors = 0; }

}  // namespace engine
