/*
 * Reads and writes texts behind a length whose bytes come lowest first, the high bit set while
 * more follow.
 */
#include "engine/ByteReader.h"

namespace engine {

std::string_view ByteReader::ReadText() {
    std::uint32_t length = 0;
    for (int shift = 0;; shift += 7) {
        const auto part = Read<std::uint8_t>();
        if (failed) return {};
        // At the fifth byte this caps the length at 2^31 - 1 and refuses another continuation bit,
        // so the loop ends.
        if (shift == 28 && part > 0x07) return Fail(), std::string_view{};  // longer than any text can be
        length |= static_cast<std::uint32_t>(part & 0x7F) << shift;
        if (!(part & 0x80)) break;
    }
    const auto text = ReadBytes(length);
    return {reinterpret_cast<const char*>(text.data()), text.size()};
}

void ByteWriter::WriteText(std::string_view text) {
    auto length = static_cast<std::uint32_t>(text.size());
    // A length of 300 gives 0xAC here and 0x02 below.
    for (; length >= 0x80; length >>= 7) bytes.push_back(static_cast<std::uint8_t>(length | 0x80));
    bytes.push_back(static_cast<std::uint8_t>(length));
    bytes.insert(bytes.end(), text.begin(), text.end());
}

}  // namespace engine
