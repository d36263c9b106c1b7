#include "engine/KeptFile.h"

#include <algorithm>
#include <filesystem>

#include "engine/Crypto.h"
#include "engine/Log.h"
#include "engine/Storage.h"
#include "engine/Strings.h"

namespace fs = std::filesystem;

namespace engine {

namespace {

constexpr std::string_view checksumMark = "\n// checksum ";

struct Kept {
    std::string_view text;
    std::uint64_t number = 0;  // it rises with each write; 0 in files that were made before there were any
};

std::string Checksum(Kept kept) {
    const std::string number = kept.number != 0 ? ' ' + std::to_string(kept.number) : "";
    return std::string(checksumMark) + ToHex(Sha256(AsBytes(std::string(kept.text) + number))) + number + "\n";
}

/// None if the checksum doesn't fit.
std::optional<Kept> Check(std::string_view whole) {
    const std::size_t end = whole.rfind(checksumMark);
    if (end == whole.npos) return Kept{whole};  // written by hand, or before there were any
    Kept kept{whole.substr(0, end)};
    if (const std::size_t space = whole.rfind(' '); space >= end + checksumMark.size())
        ParseNumber(whole.substr(space + 1, whole.size() - space - 2), kept.number);
    return whole.substr(end) == Checksum(kept) ? std::optional(kept) : std::nullopt;
}

/// None for a damaged one, and for one that was written by hand, which counts as it stands.
std::optional<std::uint64_t> NumberOf(const std::string& file) {
    const auto bytes = ReadFile(file);
    if (!bytes || AsText(*bytes).rfind(checksumMark) == std::string_view::npos) return {};
    const auto kept = Check(AsText(*bytes));
    return kept ? std::optional(kept->number) : std::nullopt;
}

void PutAside(const std::string& file) {
    LogWarning(file + " is damaged; it is put aside");
    std::error_code ignored;
    fs::rename(file, file + ".damaged", ignored);
}

}  // namespace

KeptFile::KeptFile(const std::string& path)
    : files{path, fs::path(path).replace_extension(".copy" + fs::path(path).extension().string())} {}

bool KeptFile::Read(const std::function<bool(std::span<const std::uint8_t>)>& accept) const {
    std::optional<std::vector<std::uint8_t>> good;
    std::vector<std::string> damaged;
    // The first may be an older one of itself: out of a backup, or since the disk has lost a write.
    const auto numbers = std::pair(NumberOf(files[0]), NumberOf(files[1]));
    const bool isOld = numbers.first && numbers.second && *numbers.first < *numbers.second;
    for (const std::string& file : {files[isOld], files[!isOld]}) {
        auto bytes = ReadFile(file);
        if (good && bytes == good) continue;
        const auto kept = bytes ? Check(AsText(*bytes)) : std::nullopt;
        if (!good && kept && accept(AsBytes(kept->text))) {
            good = std::move(bytes);
            continue;
        }
        if (good || !bytes) continue;
        PutAside(file);
        const std::string_view whole = AsText(*bytes);
        damaged.emplace_back(whole.substr(0, whole.rfind(checksumMark)));
    }
    if (good) {
        // Else the next damage would meet the only one.
        for (const std::string& file : files)
            if (ReadFile(file) != good) WriteFileWhole(file, *good, true);
        return true;
    }
    for (const std::string& text : damaged)
        if (accept(AsBytes(text))) return Write(text), true;
    return false;
}

bool KeptFile::Write(std::string_view text) const {
    std::uint64_t last = 0;
    for (const std::string& file : files) {
        last = std::max(last, NumberOf(file).value_or(0));
        // One that can't be read today may be whole.
        if (std::error_code error; fs::is_regular_file(file, error) && !ReadFile(file)) PutAside(file);
    }
    const std::string whole = std::string(text) + Checksum({text, last + 1});
    return WriteFileWhole(files[0], whole, true) && WriteFileWhole(files[1], whole, true);
}

void KeptFile::Remove() const {
    std::error_code ignored;
    for (const std::string& file : files) fs::remove(file, ignored);
}

}  // namespace engine
