/*
 * Computes a 16-bit CRC of a text byte by byte, through a table made at compile time.
 */
#pragma once

#include <array>
#include <cstdint>
#include <string_view>

namespace Tavro {

/// Most significant bit first, over a text's UTF-8 bytes.
class CRC16 {
public:
    static constexpr std::uint16_t CRC16_MASK = 0xFFFF;

    // The result is not inverted, so it can be passed back as defaultCrc to continue a text.
    static constexpr std::uint16_t compute(std::string_view str, std::uint16_t defaultCrc) {
        std::uint16_t crc = defaultCrc;
        for (const char c : str)
            crc = static_cast<std::uint16_t>(table[(static_cast<std::uint8_t>(c) ^ crc >> 8) & 0xFF] ^ crc << 8);
        return crc;
    }

private:
    static constexpr auto table = [] {
        std::array<std::uint16_t, 256> table{};
        for (std::size_t i = 0; i < table.size(); ++i) {
            std::uint32_t value = static_cast<std::uint32_t>(i) << 8;
            // Bits above the sixteenth pile up harmlessly until the cast drops them; i = 1 ends as
            // 0x1021.
            for (int bit = 0; bit < 8; ++bit) value = value << 1 ^ (value & 0x8000 ? 0x1021 : 0);
            table[i] = static_cast<std::uint16_t>(value);
        }
        return table;
    }();
};

}  // namespace Tavro
