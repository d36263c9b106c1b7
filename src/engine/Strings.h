#pragma once
// Texts are UTF-8. What the game counts, cuts or hashes in UTF-16 units goes through the helpers here.

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace engine {

/// Calls `take(char16_t)` for each UTF-16 unit of the text. A byte that is no UTF-8 counts as one U+FFFD.
template <class Take>
void EachUtf16Unit(std::string_view text, Take&& take);

std::size_t Utf16Length(std::string_view text);
/// `count` units from `start`. A surrogate pair is never cut in half: it goes with its first unit.
std::string Utf16Part(std::string_view text, std::size_t start, std::size_t count = SIZE_MAX);
std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view text);
/// The next code point, U+FFFD for a broken byte; `text` moves on behind it.
char32_t NextCodePoint(std::string_view& text);
void AppendUtf8(std::string& text, char32_t codePoint);
/// As the backspace key does.
void DropLastCharacter(std::string& text);
/// For a part of an address: all but ASCII letters, digits and -_.~ become %XX.
std::string EscapeUrl(std::string_view text);
/// What any address holds there, which may also write + for a space.
std::string UnescapeUrl(std::string_view text);

/// ASCII only, whatever the locale.
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);
bool EqualsIgnoreCase(std::string_view a, std::string_view b);
std::string_view Trim(std::string_view text);
std::vector<std::string> Split(std::string_view text, char separator);
std::string Join(std::span<const std::string> texts, std::string_view separator);
std::string ReplaceAll(std::string_view text, std::string_view old, std::string_view with);

/// The whole text as a number, with an optional sign where T has one; false (and `value` untouched) otherwise.
template <class T>
bool ParseNumber(std::string_view text, T& value);

std::string ToHex(std::span<const std::uint8_t> bytes);
bool FromHex(std::string_view text, std::vector<std::uint8_t>& bytes);
std::string ToBase64(std::span<const std::uint8_t> bytes);
bool FromBase64(std::string_view text, std::vector<std::uint8_t>& bytes);

using FormatValue = std::variant<std::int64_t, std::uint64_t, double, std::string>;
FormatValue ToFormatValue(std::string_view text);
inline FormatValue ToFormatValue(const char* text) { return ToFormatValue(std::string_view(text)); }
inline FormatValue ToFormatValue(const std::string& text) { return ToFormatValue(std::string_view(text)); }
template <class T>
requires std::is_arithmetic_v<T> FormatValue ToFormatValue(T value) {
    if constexpr (std::is_same_v<T, bool>) return std::string(value ? "True" : "False");
    else if constexpr (std::is_floating_point_v<T>) return static_cast<double>(value);
    else if constexpr (std::is_signed_v<T>) return static_cast<std::int64_t>(value);
    else return static_cast<std::uint64_t>(value);
}

/// Fills {0}, {1:D2}, {0:F1}, {0:N0}, {0:#,0}, {2:x}. Formats are data from the game's sheets: a placeholder that is
/// unknown or broken stays in the text as it is, and nothing throws. {{ and }} are single braces.
std::string FormatWith(std::string_view format, std::span<const FormatValue> values);
template <class... T>
std::string FormatText(std::string_view format, const T&... values) {
    const FormatValue list[] = {ToFormatValue(values)..., FormatValue{}};
    return FormatWith(format, std::span(list, sizeof...(values)));
}

template <class Take>
void EachUtf16Unit(std::string_view text, Take&& take) {
    while (!text.empty()) {
        if (static_cast<unsigned char>(text.front()) < 0x80) {
            take(static_cast<char16_t>(text.front()));
            text.remove_prefix(1);
            continue;
        }
        const char32_t point = NextCodePoint(text);
        if (point < 0x10000) {
            take(static_cast<char16_t>(point));
        } else {
            take(static_cast<char16_t>(0xD800 + ((point - 0x10000) >> 10)));
            take(static_cast<char16_t>(0xDC00 + ((point - 0x10000) & 0x3FF)));
        }
    }
}

}  // namespace engine
