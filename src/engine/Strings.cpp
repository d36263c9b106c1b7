#include "engine/Strings.h"

#include <fmt/format.h>
#include <openssl/evp.h>

#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine {

char32_t NextCodePoint(std::string_view& text) {
    const auto byte = [&](std::size_t i) { return static_cast<unsigned char>(text[i]); };
    const unsigned char first = byte(0);
    const std::size_t length =
        first < 0x80                    ? 1
        : first >= 0xC2 && first < 0xE0 ? 2
        : first >= 0xE0 && first < 0xF0 ? 3
        : first >= 0xF0 && first < 0xF5 ? 4
                                        : 0;
    char32_t point = length == 1 ? first : first & (0x7F >> length);
    bool good = length != 0 && length <= text.size();
    for (std::size_t i = 1; good && i < length; ++i) {
        good = (byte(i) & 0xC0) == 0x80;
        point = point << 6 | (byte(i) & 0x3F);
    }
    constexpr char32_t least[] = {0, 0, 0x80, 0x800, 0x10000};
    if (good && (point < least[length] || point > 0x10FFFF || (point >= 0xD800 && point < 0xE000))) good = false;
    text.remove_prefix(good ? length : 1);
    return good ? point : 0xFFFD;
}

void AppendUtf8(std::string& text, char32_t point) {
    const auto add = [&](char32_t byte) { text.push_back(static_cast<char>(byte)); };
    if (point < 0x80) {
        add(point);
    } else if (point < 0x800) {
        add(0xC0 | point >> 6), add(0x80 | (point & 0x3F));
    } else if (point < 0x10000) {
        add(0xE0 | point >> 12), add(0x80 | (point >> 6 & 0x3F)), add(0x80 | (point & 0x3F));
    } else {
        add(0xF0 | point >> 18), add(0x80 | (point >> 12 & 0x3F)), add(0x80 | (point >> 6 & 0x3F)),
            add(0x80 | (point & 0x3F));
    }
}

void DropLastCharacter(std::string& text) {
    while (!text.empty() && (static_cast<unsigned char>(text.back()) & 0xC0) == 0x80) text.pop_back();
    if (!text.empty()) text.pop_back();
}

std::string EscapeUrl(std::string_view text) {
    std::string escaped;
    for (const char c : text) {
        const bool isPlain = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') ||
                             std::string_view("-_.~").find(c) != std::string_view::npos;
        if (isPlain) escaped += c;
        else escaped += fmt::format("%{:02X}", static_cast<unsigned char>(c));
    }
    return escaped;
}

std::string UnescapeUrl(std::string_view text) {
    std::string plain;
    for (std::size_t i = 0; i < text.size(); ++i) {
        std::vector<std::uint8_t> byte;
        if (text[i] == '%' && FromHex(text.substr(i + 1, 2), byte) && byte.size() == 1) {
            plain.push_back(static_cast<char>(byte[0]));
            i += 2;
        } else {
            plain.push_back(text[i] == '+' ? ' ' : text[i]);
        }
    }
    return plain;
}

std::size_t Utf16Length(std::string_view text) {
    std::size_t length = 0;
    EachUtf16Unit(text, [&](char16_t) { ++length; });
    return length;
}

std::string Utf16Part(std::string_view text, std::size_t start, std::size_t count) {
    const std::size_t end = count > SIZE_MAX - start ? SIZE_MAX : start + count;
    std::string part;
    for (std::size_t at = 0; !text.empty() && at < end;) {
        const char32_t point = NextCodePoint(text);
        if (at >= start) AppendUtf8(part, point);
        at += point < 0x10000 ? 1 : 2;
    }
    return part;
}

std::u16string ToUtf16(std::string_view text) {
    std::u16string units;
    EachUtf16Unit(text, [&](char16_t unit) { units.push_back(unit); });
    return units;
}

std::string ToUtf8(std::u16string_view text) {
    std::string utf8;
    for (std::size_t i = 0; i < text.size(); ++i) {
        char32_t point = text[i];
        if (point >= 0xD800 && point < 0xE000) {
            const bool pair = point < 0xDC00 && i + 1 < text.size() && (text[i + 1] & 0xFC00) == 0xDC00;
            point = pair ? 0x10000 + ((point & 0x3FF) << 10) + (text[++i] & 0x3FF) : 0xFFFD;
        }
        AppendUtf8(utf8, point);
    }
    return utf8;
}

std::string ToLower(std::string_view text) {
    std::string lower(text);
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z') c = static_cast<char>(c + 32);
    return lower;
}

std::string ToUpper(std::string_view text) {
    std::string upper(text);
    for (char& c : upper)
        if (c >= 'a' && c <= 'z') c = static_cast<char>(c - 32);
    return upper;
}

bool EqualsIgnoreCase(std::string_view a, std::string_view b) {
    const auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? c + 32 : c; };
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), [&](char x, char y) { return lower(x) == lower(y); });
}

std::string_view Trim(std::string_view text) {
    constexpr std::string_view blanks = " \t\r\n\v\f";
    const auto first = text.find_first_not_of(blanks);
    return first == text.npos ? std::string_view{} : text.substr(first, text.find_last_not_of(blanks) - first + 1);
}

std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> parts;
    for (;;) {
        const auto end = text.find(separator);
        parts.emplace_back(text.substr(0, end));
        if (end == text.npos) return parts;
        text.remove_prefix(end + 1);
    }
}

std::string Join(std::span<const std::string> texts, std::string_view separator) {
    std::string joined;
    for (std::size_t i = 0; i < texts.size(); ++i) {
        if (i) joined += separator;
        joined += texts[i];
    }
    return joined;
}

std::string ReplaceAll(std::string_view text, std::string_view old, std::string_view with) {
    if (old.empty()) return std::string(text);
    std::string result;
    for (;;) {
        const auto at = text.find(old);
        result += text.substr(0, at);
        if (at == text.npos) return result;
        result += with;
        text.remove_prefix(at + old.size());
    }
}

template <class T>
bool ParseNumber(std::string_view text, T& value) {
    if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
    T parsed{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), parsed);
    if (error != std::errc() || end != text.data() + text.size()) return false;
    value = parsed;
    return true;
}
template bool ParseNumber(std::string_view, std::int8_t&);
template bool ParseNumber(std::string_view, std::uint8_t&);
template bool ParseNumber(std::string_view, std::int16_t&);
template bool ParseNumber(std::string_view, std::uint16_t&);
template bool ParseNumber(std::string_view, std::int32_t&);
template bool ParseNumber(std::string_view, std::uint32_t&);
template bool ParseNumber(std::string_view, std::int64_t&);
template bool ParseNumber(std::string_view, std::uint64_t&);
template bool ParseNumber(std::string_view, float&);
template bool ParseNumber(std::string_view, double&);

std::string ToHex(std::span<const std::uint8_t> bytes) {
    std::string text;
    text.reserve(bytes.size() * 2);
    for (const std::uint8_t byte : bytes) text += {"0123456789abcdef"[byte >> 4], "0123456789abcdef"[byte & 15]};
    return text;
}

bool FromHex(std::string_view text, std::vector<std::uint8_t>& bytes) {
    if (text.size() % 2) return false;
    std::vector<std::uint8_t> read(text.size() / 2);
    for (std::size_t i = 0; i < read.size(); ++i) {
        const auto [end, error] = std::from_chars(text.data() + i * 2, text.data() + i * 2 + 2, read[i], 16);
        if (error != std::errc() || end != text.data() + i * 2 + 2) return false;
    }
    bytes = std::move(read);
    return true;
}

std::string ToBase64(std::span<const std::uint8_t> bytes) {
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // with the end that it writes
    text.resize(static_cast<std::size_t>(
        EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), bytes.data(), static_cast<int>(bytes.size()))));
    return text;
}

bool FromBase64(std::string_view text, std::vector<std::uint8_t>& bytes) {
    std::string digits;
    std::ranges::copy_if(
        text, std::back_inserter(digits), [](char c) { return c != ' ' && c != '\t' && c != '\r' && c != '\n'; });
    const std::size_t end = digits.find('='), padding = end == digits.npos ? 0 : digits.size() - end;
    if (digits.size() % 4 != 0 || padding > 2 || (padding == 2 && digits.back() != '=')) return false;
    std::vector<std::uint8_t> read(digits.size() / 4 * 3);
    if (EVP_DecodeBlock(read.data(), reinterpret_cast<const unsigned char*>(digits.data()),
                        static_cast<int>(digits.size())) != static_cast<int>(read.size()))
        return false;
    read.resize(read.size() - padding);  // which it counts as bytes
    bytes = std::move(read);
    return true;
}

FormatValue ToFormatValue(std::string_view text) { return std::string(text); }

namespace {

std::string Group(std::string digits) {
    for (auto at = static_cast<std::ptrdiff_t>(digits.size()) - 3; at > 0; at -= 3)
        digits.insert(static_cast<std::size_t>(at), 1, ',');
    return digits;
}

/// `decimals` below zero: the shortest form.
std::string Decimal(const FormatValue& value, int decimals, bool grouped) {
    std::string text = std::visit(
        [&](const auto& v) -> std::string {
            using T = std::decay_t<decltype(v)>;
            if constexpr (std::is_same_v<T, std::string>) return v;
            else if constexpr (std::is_same_v<T, double>) {
                if (decimals < 0) return fmt::format("{:.7g}", v);
                const double scale = std::pow(10.0, decimals);  // halves go away from zero, as the game's texts round
                const double rounded = std::round(v * scale) / scale;
                return fmt::format("{:.{}f}", std::isfinite(rounded) ? rounded : v, decimals);
            } else return fmt::format("{}{}{:0>{}}", v, decimals > 0 ? "." : "", "", std::max(decimals, 0));
        },
        value);
    if (!grouped) return text;
    const std::string sign = text.starts_with('-') ? "-" : "";
    const auto point = std::min(text.find('.'), text.size());
    return sign + Group(text.substr(sign.size(), point - sign.size())) + text.substr(point);
}

bool AsInteger(const FormatValue& value, std::uint64_t& magnitude, bool& negative) {
    if (const auto* u = std::get_if<std::uint64_t>(&value)) return magnitude = *u, negative = false, true;
    if (const auto* i = std::get_if<std::int64_t>(&value)) {
        negative = *i < 0;
        magnitude = negative ? ~static_cast<std::uint64_t>(*i) + 1 : static_cast<std::uint64_t>(*i);
        return true;
    }
    return false;
}

/// Patterns of 0 and #, such as "#,0", "0.0", "00".
bool Pattern(const FormatValue& value, std::string_view pattern, std::string& out) {
    if (pattern.empty() || pattern.find_first_not_of("0#,.") != pattern.npos ||
        pattern.find_first_of("0#") == pattern.npos)
        return false;
    const auto point = std::min(pattern.find('.'), pattern.size());
    const auto zeros = [](std::string_view part) {
        return static_cast<std::size_t>(std::count(part.begin(), part.end(), '0'));
    };
    const std::string_view whole = pattern.substr(0, point),
                           parts = pattern.substr(std::min(point + 1, pattern.size()));
    std::string text = Decimal(value, static_cast<int>(parts.size()), false);
    const std::string sign = text.starts_with('-') ? "-" : "";
    auto end = std::min(text.find('.'), text.size());
    std::string digits = text.substr(sign.size(), end - sign.size());
    std::string decimals = text.substr(std::min(end + 1, text.size()));
    if (digits == "0" && zeros(whole) == 0) digits.clear();
    if (digits.size() < zeros(whole)) digits.insert(0, zeros(whole) - digits.size(), '0');
    while (decimals.size() > zeros(parts) && decimals.ends_with('0')) decimals.pop_back();
    out = sign + (whole.find(',') != whole.npos ? Group(digits) : digits) + (decimals.empty() ? "" : "." + decimals);
    return true;
}

/// One value under a format such as "D2"; false when the format is none that we know.
bool FormatOne(const FormatValue& value, std::string_view format, std::string& out) {
    if (format.empty() || std::holds_alternative<std::string>(value)) return out = Decimal(value, -1, false), true;
    std::uint64_t magnitude = 0;
    bool negative = false;
    int digits = -1;
    const bool hasDigits = format.size() == 1 || (ParseNumber(format.substr(1), digits) && digits >= 0 && digits < 100);
    if (hasDigits) {
        switch (format[0]) {
            case 'D':
            case 'd':
                if (!AsInteger(value, magnitude, negative)) return false;
                return out = fmt::format("{}{:0{}}", negative ? "-" : "", magnitude, std::max(digits, 1)), true;
            case 'X':
            case 'x': {
                if (!AsInteger(value, magnitude, negative)) return false;
                // A negative number shows its 32-bit pattern if it fits there.
                if (negative)
                    magnitude = magnitude <= 0x80000000
                                    ? static_cast<std::uint32_t>(-static_cast<std::int64_t>(magnitude))
                                    : ~magnitude + 1;
                const std::string text = fmt::format("{:0{}x}", magnitude, std::max(digits, 1));
                return out = format[0] == 'X' ? ToUpper(text) : text, true;
            }
            case 'F':
            case 'f': return out = Decimal(value, digits < 0 ? 2 : digits, false), true;
            case 'N':
            case 'n': return out = Decimal(value, digits < 0 ? 2 : digits, true), true;
            case 'G':
            case 'g': return out = Decimal(value, -1, false), true;
            default: break;
        }
    }
    return Pattern(value, format, out);
}

/// "4" puts it at the right of so many places, "-4" at the left; false when the width is none.
bool Align(std::string_view width, std::string& text) {
    constexpr int most = 200;  // formats are data
    int places = 0;
    if (!ParseNumber(Trim(width), places) || places < -most || places > most) return false;
    const auto wanted = static_cast<std::size_t>(std::abs(places)), has = Utf16Length(text);
    if (has < wanted) text.insert(places > 0 ? 0 : text.size(), wanted - has, ' ');
    return true;
}

}  // namespace

std::string FormatWith(std::string_view format, std::span<const FormatValue> values) {
    std::string text, one;
    while (!format.empty()) {
        const char c = format.front();
        if ((c == '{' || c == '}') && format.size() > 1 && format[1] == c) {
            text += c;
            format.remove_prefix(2);
            continue;
        }
        const auto end = c == '{' ? format.find('}') : format.npos;
        if (end != format.npos) {
            const std::string_view inside = format.substr(1, end - 1);
            const auto colon = std::min(inside.find(':'), inside.size()), comma = std::min(inside.find(','), colon);
            std::size_t index = 0;
            if (ParseNumber(inside.substr(0, comma), index) && index < values.size() &&
                FormatOne(values[index], inside.substr(std::min(colon + 1, inside.size())), one) &&
                (comma == colon || Align(inside.substr(comma + 1, colon - comma - 1), one))) {
                text += one;
                format.remove_prefix(end + 1);
                continue;
            }
        }
        text += c;
        format.remove_prefix(1);
    }
    return text;
}

}  // namespace engine
