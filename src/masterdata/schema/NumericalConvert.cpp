/*
 * Converts a dynamically typed value into one fixed numeric type, by different rules for numbers
 * and for texts. The public functions differ just in the target type they hand to Convert, which
 * refuses null and picks the path by what the value holds. Numbers go through FromNumber, which
 * wraps or saturates, while texts go through Parse and Read, which throw when the text is
 * malformed or out of range.
 */
#include "masterdata/schema/NumericalConvert.h"

#include <charconv>
#include <cmath>
#include <limits>

#include "engine/Strings.h"

namespace Quon::Math {

namespace {

/// Cut towards zero, the nearest limit beyond the range, 0 for what is no number.
template <class T>
T Saturate(double value) {
    using Limits = std::numeric_limits<T>;
    // Comparisons with NaN are false, so it would slip past both limits to the cast, which is
    // undefined for it.
    if (std::isnan(value)) return 0;
    if (value <= static_cast<double>(Limits::min())) return Limits::min();
    // As a double the int64 maximum rounds up to 2^63, hence `>=`: 2^63 itself must not reach the
    // cast.
    if (value >= static_cast<double>(Limits::max())) return Limits::max();
    return static_cast<T>(value);
}

template <class N>
N Read(std::string_view text) {
    N number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // Leftover characters are tested before the range, so "12x", or "1.5" for an integer, is a
    // FormatError. For a number that is too large from_chars still moves `end` past it, which
    // leaves that case to the next check.
    if (error == std::errc::invalid_argument || end != text.data() + text.size())
        throw FormatError("\"" + std::string(text) + "\" is no number");
    if (error != std::errc()) throw OverflowError(std::string(text) + " is out of range");
    return number;
}

template <class T>
T Parse(std::string_view text) {
    text = engine::Trim(text);
    // from_chars takes no plus sign, so one is dropped. It stays before a minus, so that "+-5" is
    // refused and not read as -5.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    if constexpr (std::is_floating_point_v<T>) {
        return Read<T>(text);
    } else {
        const auto inRange = [&](auto number) {
            if (!std::in_range<T>(number)) throw OverflowError(std::string(text) + " is out of range");
            return static_cast<T>(number);
        };
        // Only uint64 holds texts up to 18446744073709551615, only int64 the negative ones. "-1"
        // for a uint8 is thus read as -1 and then fails in_range.
        return text.starts_with('-') ? inRange(Read<std::int64_t>(text)) : inRange(Read<std::uint64_t>(text));
    }
}

template <class T, class S>
T FromNumber(S value) {
    if constexpr (std::is_floating_point_v<T>) {
        // Unsigned ones of 32 and 64 bits are rounded twice on their way to single precision.
        if constexpr (std::is_same_v<T, float> && std::is_unsigned_v<S> && sizeof(S) >= 4)
            return static_cast<float>(static_cast<double>(value));
        else return static_cast<T>(value);
    } else if constexpr (std::is_integral_v<S>) {
        return static_cast<T>(value);
    } else if constexpr (sizeof(T) == 8) {
        return Saturate<T>(value);
    } else {
        // Narrow targets saturate at 32 bits and then keep the low bits: 300.7 becomes 300 and, as
        // a uint8, 44.
        return static_cast<T>(Saturate<std::conditional_t<std::is_signed_v<T>, std::int32_t, std::uint32_t>>(value));
    }
}

template <class T>
T Convert(const RawValue& value) {
    if (value.IsNull()) throw ArgumentError("there is no value");
    return std::visit(
        [&](const auto& source) -> T {
            using S = std::decay_t<decltype(source)>;
            // bool is arithmetic in C++, so it is excluded by hand and ends in the CastError, like
            // lists and maps.
            if constexpr (std::is_arithmetic_v<S> && !std::is_same_v<S, bool>) return FromNumber<T>(source);
            else if constexpr (std::is_same_v<S, std::string> && !std::is_same_v<T, std::int64_t>)
                return Parse<T>(source);
            else throw CastError("type is " + std::string(value.KindName()));
        },
        static_cast<const RawValue::variant&>(value));
}

}  // namespace

std::int8_t NumericalConvert::ToSByte(const RawValue& value) { return Convert<std::int8_t>(value); }
std::int16_t NumericalConvert::ToInt16(const RawValue& value) { return Convert<std::int16_t>(value); }
std::int32_t NumericalConvert::ToInt32(const RawValue& value) { return Convert<std::int32_t>(value); }
std::int64_t NumericalConvert::ToInt64(const RawValue& value) { return Convert<std::int64_t>(value); }
std::uint8_t NumericalConvert::ToByte(const RawValue& value) { return Convert<std::uint8_t>(value); }
std::uint16_t NumericalConvert::ToUInt16(const RawValue& value) { return Convert<std::uint16_t>(value); }
std::uint32_t NumericalConvert::ToUInt32(const RawValue& value) { return Convert<std::uint32_t>(value); }
std::uint64_t NumericalConvert::ToUInt64(const RawValue& value) { return Convert<std::uint64_t>(value); }
float NumericalConvert::ToSingle(const RawValue& value) { return Convert<float>(value); }
double NumericalConvert::ToDouble(const RawValue& value) { return Convert<double>(value); }

}  // namespace Quon::Math
