#include "engine/KeptFile.h"

#include <filesystem>

#include "engine/Log.h"
#include "engine/Storage.h"

namespace fs = std::filesystem;

namespace engine {

KeptFile::KeptFile(const std::string& path)
    : files{path, fs::path(path).replace_extension(".copy" + fs::path(path).extension().string())} {}

bool KeptFile::Read(const std::function<bool(std::span<const std::uint8_t>)>& accept) const {
    for (const std::string& file : files) {
        const auto bytes = ReadFile(file);
        if (!bytes) continue;
        if (accept(*bytes)) return true;
        LogWarning(file + " is damaged; it is put aside");
        std::error_code ignored;
        fs::rename(file, file + ".damaged", ignored);
    }
    return false;
}

bool KeptFile::Write(std::string_view text) const {
    return WriteFileWhole(files[0], text, true) && WriteFileWhole(files[1], text, true);
}

void KeptFile::Remove() const {
    std::error_code ignored;
    for (const std::string& file : files) fs::remove(file, ignored);
}

}  // namespace engine
