#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string_view>

#include "engine/Strings.h"

namespace Tavro {

inline constexpr auto crcTable = [] {
    std::array<std::uint32_t, 256> table{};
    for (std::uint32_t i = 0; i < 256; ++i) {
        std::uint32_t value = i;
        for (int bit = 0; bit < 8; ++bit) value = (value >> 1) ^ (value & 1 ? 0xEDB88320 : 0);
        table[i] = value;
    }
    return table;
}();

/// Turns names into the 32-bit ids that the game's data uses, and checks bytes.
class CRC32 {
public:
    static constexpr std::uint32_t Crc32Mask = 0xFFFFFFFF;

    /// The id of a name: of each UTF-16 unit only the low byte takes part.
    static std::uint32_t Compute(std::string_view str, std::uint32_t defaultCrc) {
        std::uint32_t crc = defaultCrc;
        engine::EachUtf16Unit(str, [&](char16_t unit) { crc = Step(crc, static_cast<std::uint8_t>(unit)); });
        return ~crc;
    }
    static std::uint32_t Compute(std::span<const std::uint8_t> bytes) { return CRC32().InputData(bytes).End().Value(); }
    static std::uint32_t Compute(std::u16string_view units) { return CRC32().InputData(units).End().Value(); }

    CRC32& Begin() { return crc = Crc32Mask, *this; }
    CRC32& InputData(std::uint8_t value) { return crc = Step(crc, value), *this; }
    CRC32& InputData(std::span<const std::uint8_t> bytes);
    /// Of each unit the low byte.
    CRC32& InputData(std::u16string_view units) {
        for (const char16_t unit : units) InputData(static_cast<std::uint8_t>(unit));
        return *this;
    }
    CRC32& End() { return crc = ~crc, *this; }
    std::uint32_t Value() const { return crc; }

    static constexpr std::uint32_t Step(std::uint32_t crc, std::uint8_t value) {
        return crcTable[(crc ^ value) & 0xFF] ^ (crc >> 8);
    }

private:
    std::uint32_t crc = Crc32Mask;
};

/// The id of any name; of an ASCII one at compile time: `NameId("Msg_Public_10011200")`.
constexpr std::uint32_t NameId(std::string_view name) {
    std::uint32_t crc = CRC32::Crc32Mask;
    for (const char c : name) {
        if (static_cast<unsigned char>(c) >= 0x80) return CRC32::Compute(name, CRC32::Crc32Mask);
        crc = CRC32::Step(crc, static_cast<std::uint8_t>(c));
    }
    return ~crc;
}

}  // namespace Tavro
