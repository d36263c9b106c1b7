/*
 * Takes bytes into the CRC register eight at a time and the remainder singly, with the same result
 * as one Step for each byte.
 */
#include "framework/CRC32.h"

#include <cstring>

namespace Tavro {

namespace {
// Eight tables let eight bytes go in at once: about two hundred sheets are checked in one frame.
constexpr auto MakeSlices() {
    std::array<std::array<std::uint32_t, 256>, 8> slices{};
    for (std::uint32_t i = 0; i < 256; ++i) slices[0][i] = CRC32::Step(i, 0);
    // slices[s][i] is the effect of byte i followed by s zero bytes.
    for (std::size_t s = 1; s < 8; ++s)
        for (std::size_t i = 0; i < 256; ++i) slices[s][i] = CRC32::Step(slices[s - 1][i], 0);
    return slices;
}
constexpr auto slices = MakeSlices();
}  // namespace

CRC32& CRC32::InputData(std::span<const std::uint8_t> bytes) {
    while (bytes.size() >= 8) {
        std::uint32_t low, high;
        std::memcpy(&low, bytes.data(), 4);
        std::memcpy(&high, bytes.data() + 4, 4);
        // The register meets only the first four bytes. The first byte uses slices[7], as seven
        // follow it; this order assumes a little-endian machine.
        low ^= crc;
        crc = slices[7][low & 0xFF] ^ slices[6][low >> 8 & 0xFF] ^ slices[5][low >> 16 & 0xFF] ^ slices[4][low >> 24] ^
              slices[3][high & 0xFF] ^ slices[2][high >> 8 & 0xFF] ^ slices[1][high >> 16 & 0xFF] ^
              slices[0][high >> 24];
        bytes = bytes.subspan(8);
    }
    for (const std::uint8_t value : bytes) crc = Step(crc, value);
    return *this;
}

}  // namespace Tavro
