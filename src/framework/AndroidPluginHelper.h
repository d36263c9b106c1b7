#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>

/// The activity that the game runs in.
class AndroidPluginHelper {
public:
    /// The action runs after this frame, as the phone's own thread would run it.
    static void RunUIThread(std::function<void()> action);
    /// Replaces all window flags, later; of two quick calls the last one holds.
    static void SetFlag(int newFlag);
    /// The parameter "qid" of the address that started the game, without a value if the address has none; empty when
    /// no address started it.
    static std::map<std::string, std::optional<std::string>> GetUrlSchemeParameters();

private:
    static void SetFlagInThread();
    static inline int setFlag = 0;
};

class AndroidPermissionManager {
public:
    static bool IsPermitted(const std::string& permission);
    static bool IsPermittedStorage();
};

class ClipBoard {
public:
    static void ExportString(std::string exportData);
};
