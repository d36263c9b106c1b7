/*
 * Computes 64-bit CRCs of bytes or text with one of two tables built at compile time. The Compute
 * functions choose a table and pass the input to the inputData overload of its type, which runs
 * tableValue over each byte. Results from different tables can't be compared.
 */
#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string_view>

#include "engine/Strings.h"

namespace Tavro {

/// Not the published kinds: their reflected polynomials are used most significant bit first, and results depend on it.
class CRC64 {
public:
    using Table = std::array<std::uint64_t, 256>;
    static constexpr std::uint64_t ECMA = 0xC96C5795D7870F42;
    static constexpr std::uint64_t ISO = 0xD800000000000000;
    static constexpr std::uint64_t Crc64Mask = 0xFFFFFFFFFFFFFFFF;

    // The shift binds tighter than the xor: the register's top byte and b together pick the entry,
    // which stays below 256.
    static constexpr std::uint64_t tableValue(const Table& table, std::uint8_t b, std::uint64_t crc) {
        return table[b ^ crc >> 56] ^ crc << 8;
    }
    static std::uint64_t inputData(const Table& table, std::span<const std::uint8_t> input, std::uint64_t initial,
                                   std::uint64_t final) {
        std::uint64_t crc = initial;
        for (const std::uint8_t b : input) crc = tableValue(table, b, crc);
        return crc ^ final;
    }
    /// Of each UTF-16 unit only the low byte takes part.
    static std::uint64_t inputData(const Table& table, std::string_view input, std::uint64_t initial,
                                   std::uint64_t final) {
        std::uint64_t crc = initial;
        // Text and its UTF-8 bytes agree only for ASCII: U+00E9 goes in as the one byte E9 here,
        // but as C3 A9 through the span overload.
        engine::EachUtf16Unit(
            input, [&](char16_t unit) { crc = tableValue(table, static_cast<std::uint8_t>(unit), crc); });
        return crc ^ final;
    }
    static std::uint64_t inputData(const Table& table, std::u16string_view input, std::uint64_t initial,
                                   std::uint64_t final) {
        std::uint64_t crc = initial;
        for (const char16_t unit : input) crc = tableValue(table, static_cast<std::uint8_t>(unit), crc);
        return crc ^ final;
    }
    template <class Input>
    static std::uint64_t ComputeEcma(const Input& input) {
        // Starting and ending with the same mask makes the result of empty input 0.
        return inputData(ecmaTable, input, Crc64Mask, Crc64Mask);
    }
    template <class Input>
    static std::uint64_t ComputeIso(const Input& input) {
        return inputData(isoTable, input, Crc64Mask, Crc64Mask);
    }
    template <class Input>
    static std::uint64_t Compute(const Input& input) {
        return ComputeEcma(input);
    }

private:
    static constexpr Table MakeTable(std::uint64_t polynomial) {
        Table table{};
        for (std::uint64_t i = 0; i < table.size(); ++i) {
            std::uint64_t value = i << 56;
            // The top bit is tested before the shift drops it. For i = 1 it is reached after seven
            // shifts, so table[1] is the polynomial itself.
            for (int bit = 0; bit < 8; ++bit) value = value << 1 ^ (value >> 63 ? polynomial : 0);
            table[i] = value;
        }
        return table;
    }
    static const Table ecmaTable, isoTable;
};

// Defined outside the class because MakeTable can't be evaluated at compile time until the class
// is complete.
inline constexpr CRC64::Table CRC64::ecmaTable = CRC64::MakeTable(CRC64::ECMA);
inline constexpr CRC64::Table CRC64::isoTable = CRC64::MakeTable(CRC64::ISO);

}  // namespace Tavro
