#pragma once
// A tree of plain values such as a reader of JSON hands over, and the errors of who works on it.

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace Quon {

struct FormatError : std::runtime_error { using std::runtime_error::runtime_error; };
struct OverflowError : std::runtime_error { using std::runtime_error::runtime_error; };
struct CastError : std::runtime_error { using std::runtime_error::runtime_error; };
struct LookUpError : std::runtime_error { using std::runtime_error::runtime_error; };
struct ArgumentError : std::runtime_error { using std::runtime_error::runtime_error; };

struct RawValue;
using RawList = std::vector<RawValue>;
/// Keeps the order in which its entries came.
struct RawMap : std::vector<std::pair<std::string, RawValue>> {
    using vector::vector;
    const RawValue* Find(std::string_view key) const;
};

/// `std::monostate` is null.
struct RawValue
    : std::variant<std::monostate, bool, std::int8_t, std::int16_t, std::int32_t, std::int64_t, std::uint8_t,
                   std::uint16_t, std::uint32_t, std::uint64_t, float, double, std::string, RawList, RawMap> {
    using variant::variant;
    template <class T>
    const T* As() const {
        return std::get_if<T>(this);
    }
    bool IsNull() const { return index() == 0; }
    std::string_view KindName() const;
    /// For messages.
    std::string Text() const;
};

}  // namespace Quon
