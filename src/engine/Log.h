#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace engine {

enum class LogLevel { Info, Warning, Error };

/// One line for people. Never give it a password, key, token or the body of a request.
void Log(LogLevel level, std::string_view line);
inline void LogInfo(std::string_view line) { Log(LogLevel::Info, line); }
inline void LogWarning(std::string_view line) { Log(LogLevel::Warning, line); }
inline void LogError(std::string_view line) { Log(LogLevel::Error, line); }

/// Lines also go here; tests look at them. Returns the former receiver.
using LogReceiver = std::function<void(LogLevel, std::string_view)>;
LogReceiver SetLogReceiver(LogReceiver receiver);

/// For a catch block: logs and counts what was thrown. `what` names who threw it.
void ReportCaught(const char* what);
/// Runs something that must not take its caller down with it: what it throws is logged, counted and forgotten.
/// `what` names it in the log. True when it went well.
template <class F>
bool Guard(const char* what, F&& run) {
    try {
        run();
        return true;
    } catch (...) {
        ReportCaught(what);
        return false;
    }
}
/// How many failures Guard has caught; every test fixture ends by asking that there are none.
int CaughtErrors();
void ForgetCaughtErrors();

}  // namespace engine
