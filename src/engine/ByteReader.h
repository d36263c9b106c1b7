#pragma once
// Bytes from a file or the network are read through here: nothing is read beyond their end.

#include <bit>
#include <cstdint>
#include <cstring>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace engine {

static_assert(std::endian::native == std::endian::little, "files and messages are little-endian and read in place");

/// Reads little-endian values in order. A read beyond the end gives zero and sets Failed for good; a caller may
/// read a whole record and ask once.
class ByteReader {
public:
    explicit ByteReader(std::span<const std::uint8_t> bytes) : bytes(bytes) {}

    template <class T>
    requires std::is_arithmetic_v<T> T Read() {
        T value{};
        if (!Need(sizeof(T))) return value;
        if constexpr (std::is_same_v<T, bool>) value = bytes[at] != 0;
        else std::memcpy(&value, bytes.data() + at, sizeof(T));
        at += sizeof(T);
        return value;
    }
    /// A view into the bytes themselves.
    std::span<const std::uint8_t> ReadBytes(std::size_t count) {
        if (!Need(count)) return {};
        at += count;
        return bytes.subspan(at - count, count);
    }
    /// UTF-8 behind its length, which is written seven bits a byte.
    std::string_view ReadText();

    bool Failed() const { return failed; }
    void Fail() { failed = true; }
    std::size_t Position() const { return at; }
    std::size_t Left() const { return failed ? 0 : bytes.size() - at; }
    /// True when `count` elements of `size` bytes can still follow; asked before anything is allocated for them.
    bool Holds(std::uint64_t count, std::size_t size) {
        if (!failed && size != 0 && count <= Left() / size) return true;
        return failed = true, false;
    }
    bool Skip(std::size_t count) { return Need(count) ? (at += count, true) : false; }

private:
    bool Need(std::size_t count) {
        if (!failed && count <= bytes.size() - at) return true;
        failed = true;
        return false;
    }
    std::span<const std::uint8_t> bytes;
    std::size_t at = 0;
    bool failed = false;
};

class ByteWriter {
public:
    template <class T>
    requires std::is_arithmetic_v<T>
    void Write(T value) {
        bytes.resize(bytes.size() + sizeof(T));
        std::memcpy(bytes.data() + bytes.size() - sizeof(T), &value, sizeof(T));
    }
    void WriteBytes(std::span<const std::uint8_t> more) { bytes.insert(bytes.end(), more.begin(), more.end()); }
    void WriteText(std::string_view text);

    std::vector<std::uint8_t> bytes;
};

}  // namespace engine
