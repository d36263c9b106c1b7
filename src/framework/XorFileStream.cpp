#include "framework/XorFileStream.h"

#include <algorithm>

namespace Tavro::Experimental {

XorFileStream::XorFileStream(std::span<const std::uint8_t> key, const std::string& path, std::size_t bufferSize)
    : std::istream(nullptr), buffer(bufferSize) {
    rdbuf(&buffer);
    SetXorCode(key);
    if (key.empty() || !buffer.Open(path)) setstate(std::ios::failbit);
}

void XorFileStream::SetXorCode(std::span<const std::uint8_t> key) { buffer.SetKey(key); }

int XorFileStream::Read(std::span<std::uint8_t> into) {
    return static_cast<int>(
        buffer.sgetn(reinterpret_cast<char*>(into.data()), static_cast<std::streamsize>(into.size())));
}

int XorFileStream::ReadByte() { return buffer.sbumpc(); }

void XorFileStream::Buffer::SetKey(std::span<const std::uint8_t> key) {
    const off_type position = Position();
    xorCode.assign(key.begin(), key.end());
    alignMinusOne = key.empty() ? 0 : key.size() - 1;
    if (gptr()) seekpos(position, std::ios::in);  // what is read ahead was deciphered with the old key
}

XorFileStream::Buffer::int_type XorFileStream::Buffer::underflow() {
    if (xorCode.empty() || !file.is_open()) return traits_type::eof();
    const std::streamsize count = file.sgetn(block.data(), static_cast<std::streamsize>(block.size()));
    if (count <= 0) {
        setg(nullptr, nullptr, nullptr);
        return traits_type::eof();
    }
    // A mask, not a remainder: keys of other lengths than powers of two are written by the same rule.
    const auto start = static_cast<std::size_t>(blockEnd);
    for (std::size_t i = 0; i < static_cast<std::size_t>(count); ++i)
        block[i] = static_cast<char>(block[i] ^ xorCode[(start + i) & alignMinusOne]);
    blockEnd += count;
    setg(block.data(), block.data(), block.data() + count);
    return traits_type::to_int_type(block[0]);
}

XorFileStream::Buffer::pos_type XorFileStream::Buffer::seekoff(off_type offset, std::ios_base::seekdir from,
                                                               std::ios_base::openmode which) {
    if (from == std::ios::cur && offset == 0) return pos_type(Position());
    if (from == std::ios::end) {
        const off_type end = file.pubseekoff(offset, std::ios::end, std::ios::in);
        return end < 0 ? pos_type(off_type(-1)) : seekpos(pos_type(end), which);
    }
    return seekpos(pos_type(from == std::ios::cur ? Position() + offset : offset), which);
}

XorFileStream::Buffer::pos_type XorFileStream::Buffer::seekpos(pos_type position, std::ios_base::openmode which) {
    if (!(which & std::ios::in) || off_type(position) < 0) return pos_type(off_type(-1));
    const off_type reached = file.pubseekpos(position, std::ios::in);
    if (reached < 0) return pos_type(off_type(-1));
    blockEnd = reached;
    setg(nullptr, nullptr, nullptr);
    return pos_type(reached);
}

}  // namespace Tavro::Experimental
