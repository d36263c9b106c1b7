#include "engine/KeptFile.h"

#include <filesystem>

#include "engine/Crypto.h"
#include "engine/Log.h"
#include "engine/Storage.h"
#include "engine/Strings.h"

namespace fs = std::filesystem;

namespace engine {

namespace {

constexpr std::string_view checksumMark = "\n// checksum ";

std::string Checksum(std::string_view text) { return std::string(checksumMark) + ToHex(Sha256(AsBytes(text))) + "\n"; }

/// The text without its checksum; none if they don't fit.
std::optional<std::string_view> Check(std::string_view whole) {
    const std::size_t end = whole.rfind(checksumMark);
    if (end == whole.npos) return whole;  // written by hand, or before there were any
    const std::string_view text = whole.substr(0, end);
    return whole.substr(end) == Checksum(text) ? std::optional(text) : std::nullopt;
}

}  // namespace

KeptFile::KeptFile(const std::string& path)
    : files{path, fs::path(path).replace_extension(".copy" + fs::path(path).extension().string())} {}

bool KeptFile::Read(const std::function<bool(std::span<const std::uint8_t>)>& accept) const {
    std::optional<std::vector<std::uint8_t>> good;
    for (const std::string& file : files) {
        auto bytes = ReadFile(file);
        if (good && bytes == good) continue;
        const auto text = bytes ? Check(AsText(*bytes)) : std::nullopt;
        if (!good && text && accept(AsBytes(*text))) {
            good = std::move(bytes);
            continue;
        }
        if (!good && bytes) {
            LogWarning(file + " is damaged; it is put aside");
            std::error_code ignored;
            fs::rename(file, file + ".damaged", ignored);
        }
    }
    // Else the next damage would meet the only one.
    if (good)
        for (const std::string& file : files)
            if (ReadFile(file) != good) WriteFileWhole(file, *good, true);
    return good.has_value();
}

bool KeptFile::Write(std::string_view text) const {
    const std::string whole = std::string(text) + Checksum(text);
    return WriteFileWhole(files[0], whole, true) && WriteFileWhole(files[1], whole, true);
}

void KeptFile::Remove() const {
    std::error_code ignored;
    for (const std::string& file : files) fs::remove(file, ignored);
}

}  // namespace engine
