/*
 * Declares an in-memory log and a set of debugging calls that, apart from assertions, do nothing.
 * The log is a singleton whose static calls reach the one instance; records below SnifferLv are
 * counted but not kept. The two classes don't use each other.
 */
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <list>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "framework/Singleton.h"

namespace Quon {

/// Keeps the latest records in memory, for a debug view to read. It writes nothing anywhere.
class DebugLogger : public Tavro::Singleton<DebugLogger> {
public:
    // ALL is a threshold for SnifferLv, not a level to print with: it has no list.
    enum class LogLv : int { ALL = -1, Info, Warning, Error, Access, Security, Critical };
    // The number of levels that have a list, Info to Critical, so one more than the highest value.
    static constexpr int MaxLogLevel = 6;
    // Shared by all levels together: a flood of Info records pushes out old errors too.
    static constexpr int MaxRecordLogCount = 4096;

    struct Log {
        std::int64_t dtime;  // local
        LogLv level;
        std::string log;
    };
    using LogPtr = std::shared_ptr<const Log>;
    struct LogCategory {
        int id;
        LogLv level;
        std::string_view name;
    };

    DebugLogger();
    static void Print(std::string text, LogLv level);
    static void PrintInfo(std::string text) { Print(std::move(text), LogLv::Info); }
    static void PrintWarning(std::string text) { Print(std::move(text), LogLv::Warning); }
    static void PrintError(std::string text) { Print(std::move(text), LogLv::Error); }
    static void PrintAccess(std::string text) { Print(std::move(text), LogLv::Access); }
    static void PrintSecurity(std::string text) { Print(std::move(text), LogLv::Security); }
    static void PrintCritical(std::string text) { Print(std::move(text), LogLv::Critical); }

    /// Newest first, both.
    static const std::list<LogPtr>& GetLogs() { return Instance()->logsBuffer; }
    // This is the live list, not a copy: the next Print or Clear can change it under a reader. ALL
    // throws std::out_of_range; GetLogs has the records of all levels.
    static const std::list<LogPtr>& GetCategorizedLogs(LogLv level) { return Instance()->ListOf(level); }
    static std::string_view CategoryName(LogLv level);
    /// The counters go on.
    static void Clear();

    const std::vector<LogCategory>& LogCategorys() const { return logCategorys; }
    // Rejected records count here as well.
    std::uint32_t RequestCount() const { return requestCount; }
    std::uint32_t RejectCount() const { return rejectCount; }
    /// Records below it are rejected.
    PROPERTY(LogLv, SnifferLv, LogLv::ALL)

private:
    // A level of -1 becomes a huge index, which at() refuses with an exception.
    std::list<LogPtr>& ListOf(LogLv level) { return categorizedLogs.at(static_cast<std::size_t>(level)); }

    // Each record is in this list and in that of its level, through shared pointers, so one that a
    // reader still holds outlives its removal.
    std::list<LogPtr> logsBuffer;
    std::array<std::list<LogPtr>, MaxLogLevel> categorizedLogs;
    std::vector<LogCategory> logCategorys;
    std::uint32_t requestCount = 0, rejectCount = 0;
};

}  // namespace Quon

/// What the game's code says while it is developed: nothing is written or drawn, but a failed assertion throws.
class Debug {
public:
    // The arguments are still evaluated by the caller, so costly ones cost time even though
    // nothing is logged.
    template <class... A>
    static void Log(const A&...) {}
    template <class... A>
    static void LogWarning(const A&...) {}
    template <class... A>
    static void LogError(const A&...) {}
    template <class... A>
    static void LogAssertion(const A&...) {}
    template <class... A>
    static void LogException(const A&...) {}
    template <class... A>
    static void LogFormat(const A&...) {}
    template <class... A>
    static void LogWarningFormat(const A&...) {}
    template <class... A>
    static void LogErrorFormat(const A&...) {}
    template <class... A>
    static void LogAssertionFormat(const A&...) {}
    template <class... A>
    static void DrawLine(const A&...) {}
    template <class... A>
    static void DrawRay(const A&...) {}
    static void Break() {}

    // The message is built on each call, even when the condition holds; the overload below avoids
    // that.
    static void Assert(bool condition, const std::string& message = "") {
        if (!condition) throw std::runtime_error(message);
    }
    /// The text is made only when it is needed.
    static void Assert(bool condition, const std::function<std::string()>& message) {
        // An empty function throws std::bad_function_call here instead.
        if (!condition) throw std::runtime_error(message());
    }
};
