/*
 * Walks a bundle file from its signature through its entries, jumping over names and contents, to
 * tell whether the lengths fit the file. CheckBundleFile drives one FileGlance, whose position
 * only moves forward, and SkipEntry takes it past one entry. A false result alone means too short
 * or malformed; the failed flag means the file couldn't be read.
 */
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <array>
#include <cstring>

#include "engine/Assets.h"

namespace engine {
namespace {

/// Reads a file here and there; a read beyond its end fails.
class FileGlance {
public:
    explicit FileGlance(const std::string& path) : file(open(path.c_str(), O_RDONLY | O_CLOEXEC)) {
        struct stat about;
        if (file >= 0 && fstat(file, &about) == 0 && S_ISREG(about.st_mode))
            size = static_cast<std::uint64_t>(about.st_size);
        else failed = true;
    }
    ~FileGlance() {
        if (file >= 0) close(file);
    }
    FileGlance(const FileGlance&) = delete;

    bool IsReadable() const { return !failed; }
    bool Skip(std::uint64_t count) {
        // Subtracting avoids the overflow that at + count could have with a huge count; at never
        // exceeds size.
        if (count > size - at) return false;
        at += count;
        return true;
    }
    template <class T>
    bool Read(T& value) {
        if (sizeof(T) > size - at) return false;
        // The refill starts at the current position, so a value that straddles the old block's end
        // is still read whole.
        if (at < blockStart || at + sizeof(T) > blockStart + blockLength) {
            const ssize_t count = pread(file, block.data(), block.size(), static_cast<off_t>(at));
            // The size check promised these bytes, so a short read counts as unreadable, not as
            // damage.
            if (count < static_cast<ssize_t>(sizeof(T))) return failed = true, false;
            blockStart = at;
            blockLength = static_cast<std::uint64_t>(count);
        }
        std::memcpy(&value, block.data() + (at - blockStart), sizeof(T));
        at += sizeof(T);
        return true;
    }

private:
    int file;
    std::uint64_t size = 0, at = 0, blockStart = 0, blockLength = 0;
    std::array<char, 4096> block;
    bool failed = false;
};

bool SkipEntry(FileGlance& file) {
    std::uint64_t nameLength = 0;
    std::uint8_t part = 0x80;
    for (int shift = 0; part & 0x80; shift += 7) {
        // Allows at most five length bytes, lowest bits first: 0xAC 0x02 gives 44 + (2 << 7) =
        // 300.
        if (shift > 28 || !file.Read(part)) return false;
        nameLength |= static_cast<std::uint64_t>(part & 0x7F) << shift;
    }
    std::uint8_t kind;
    std::uint32_t length;
    return file.Skip(nameLength) && file.Read(kind) && kind <= static_cast<std::uint8_t>(AssetKind::Data) &&
           file.Read(length) && file.Skip(length);
}

}  // namespace

BundleFile CheckBundleFile(const std::string& path) {
    FileGlance file(path);
    std::array<char, Bundle::Signature.size()> signature;
    const bool hasSignature = file.IsReadable() && file.Read(signature) &&
                              std::string_view(signature.data(), signature.size()) == Bundle::Signature;
    // Asked after the signature was read, because that read can itself fail and must not pass for
    // Other.
    if (!file.IsReadable()) return BundleFile::Unreadable;
    if (!hasSignature) return BundleFile::Other;
    std::uint32_t count;
    bool isWhole = file.Read(count);
    for (std::uint32_t i = 0; i < count && isWhole; ++i) isWhole = SkipEntry(file);
    if (!file.IsReadable()) return BundleFile::Unreadable;
    return isWhole ? BundleFile::Whole : BundleFile::Damaged;
}

}  // namespace engine
