/*
 * Files each accepted record in two lists, one of all records and one of its level, and drops the
 * oldest when the store is full. Print keeps both lists in the same order.
 */
#include "framework/DebugLogger.h"

#include <algorithm>

#include "engine/Clock.h"

namespace Quon {

DebugLogger::DebugLogger() {
    for (int id = -1; id < MaxLogLevel; ++id) {
        const auto level = static_cast<LogLv>(id);
        logCategorys.push_back({id, level, CategoryName(level)});
    }
}

std::string_view DebugLogger::CategoryName(LogLv level) {
    static constexpr std::string_view names[] = {
        "  ALL   ", "Info    ", "Warning ", "Error   ", "Access  ", "Security", "Critical"};
    // Shifted by one so that ALL takes index 0. Values below ALL turn huge, so one comparison
    // covers both ends.
    const auto index = static_cast<std::size_t>(static_cast<int>(level) + 1);
    return index < std::size(names) ? names[index] : "";
}

void DebugLogger::Print(std::string text, LogLv level) {
    DebugLogger& self = *Instance();
    ++self.requestCount;
    if (level < self.SnifferLv()) {
        ++self.rejectCount;
        return;
    }
    // Fetched before anything is changed: for ALL or an unknown level it throws, and the lists
    // still match.
    auto& category = self.ListOf(level);
    if (self.logsBuffer.size() >= MaxRecordLogCount) {
        // The oldest of all is the oldest of its level.
        self.ListOf(self.logsBuffer.back()->level).pop_back();
        self.logsBuffer.pop_back();
    }
    const auto record = std::make_shared<const Log>(Log{engine::Clock::Get().LocalTicks(), level, std::move(text)});
    self.logsBuffer.push_front(record);
    category.push_front(record);
}

void DebugLogger::Clear() {
    DebugLogger& self = *Instance();
    self.logsBuffer.clear();
    for (auto& logs : self.categorizedLogs) logs.clear();
}

}  // namespace Quon
