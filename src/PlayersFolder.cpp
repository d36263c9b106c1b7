#include "PlayersFolder.h"

#include <pwd.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <filesystem>
#include <stdexcept>

#include "engine/Assets.h"
#include "engine/Storage.h"
#include "engine/Strings.h"

namespace fs = std::filesystem;

namespace {

/// As a shell reads it.
std::string Quote(const std::string& path) { return "'" + engine::ReplaceAll(path, "'", R"('\'')") + "'"; }

bool Lacks(const std::string& path, int rights) {
    return access(path.c_str(), rights) != 0 && (errno == EACCES || errno == EROFS);
}

/// What makes all below that folder his: it is root's after a start by sudo, and can only be read out of some backups.
std::string Opening(const std::string& folder, const std::string& shut) {
    struct stat about{};
    if (stat(shut.c_str(), &about) == 0 && about.st_uid == geteuid()) return "chmod -R u+rwX " + Quote(folder);
    const passwd* user = getpwuid(geteuid());
    return "sudo chown -R " + (user ? user->pw_name : std::to_string(geteuid())) + " " + Quote(folder);
}

/// The first that keeps its player out; empty if nothing does. The game replaces its files and never writes into them,
/// and what was fetched or made can be so again, so that only folders must be open, and records readable.
std::string FindShut(const std::string& folder) {
    constexpr int all = R_OK | W_OK | X_OK;
    if (Lacks(folder, all)) return folder;
    std::error_code error;
    for (fs::recursive_directory_iterator at(folder, error), end; !error && at != end; at.increment(error)) {
        const fs::path& path = at->path();
        std::error_code ignored;
        if (path.filename().string().starts_with("builtin")) at.disable_recursion_pending();
        else if (at->is_directory(ignored)
                     ? Lacks(path, all)
                     : (path.extension() == ".json" || path.extension() == ".key") && Lacks(path, R_OK))
            return path;
    }
    return "";
}

bool HasPlayers(const std::string& folder) {
    std::error_code error;
    for (const auto& file : fs::directory_iterator(folder, error))
        if (file.is_directory(error)) return true;
    return static_cast<bool>(error);
}

}  // namespace

std::string FindPlayersFolder() {
    const std::string own = engine::ProgramFolder() + "/run", home = engine::Folders::Root();
    std::error_code ignored;
    fs::create_directories(own, ignored);
    if (access(own.c_str(), W_OK) == 0) return own;
    const bool isDisk = errno == EROFS;
    const bool isAway = fs::is_symlink(own, ignored) && !fs::exists(own, ignored);
    if (!isAway && (!fs::exists(own, ignored) || !HasPlayers(own))) return home;
    // Once he has begun there, he is at home there.
    if (fs::exists(home + "/world", ignored)) {
        std::fprintf(stderr, "%s can't be written: this plays with the players in %s\n", own.c_str(), home.c_str());
        return home;
    }
    const std::string way = isAway ? ", a link to " + Quote(fs::read_symlink(own, ignored)) + ", which isn't there now"
                            : isDisk ? ", on a disk that can only be read: to play with them, make it writable"
                                     : ", which is shut to you: to play with them, " + Opening(own, own);
    throw std::runtime_error(
        "your players are in " + Quote(own) + way + "; to begin anew in your home, mkdir -p " + Quote(home + "/world"));
}

void CheckFiles(const std::string& playersFolder, const std::string& profile) {
    // A file in the place of a folder is put aside, and what the world makes anew, too.
    const std::string builtin = playersFolder + "/world/builtin";
    for (const std::string& folder : {playersFolder + "/" + profile, playersFolder + "/world", builtin}) {
        std::error_code error;
        if (fs::is_regular_file(folder, error) || (folder == builtin && Lacks(folder, R_OK | X_OK)))
            fs::rename(folder, folder + ".old", error);
    }
    for (const std::string& folder : {playersFolder + "/" + profile, playersFolder + "/world"})
        if (const std::string shut = FindShut(folder); !shut.empty())
            throw std::runtime_error(
                Quote(shut) + " is shut to you: to open all that your players have, " + Opening(playersFolder, shut));
}
