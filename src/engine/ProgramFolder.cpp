#include <cstdlib>
#include <filesystem>

#include "engine/Assets.h"

namespace engine {

const std::string& ProgramFolder() {
    static const std::string folder = [] {
        namespace fs = std::filesystem;
        if (const char* set = std::getenv("GAME_FOLDER")) return std::string(set);
        std::error_code failed;
        const fs::path program = fs::read_symlink("/proc/self/exe", failed);
        for (fs::path at = program.parent_path(); at.has_relative_path(); at = at.parent_path())
            if (fs::is_directory(at / "src/engine", failed)) return at.string();
        return fs::current_path(failed).string();
    }();
    return folder;
}

}  // namespace engine
