/*
 * Looks up entries of a map by key and puts a value's kind or content into words.
 */
#include "masterdata/schema/RawValue.h"

#include <fmt/format.h>

#include <algorithm>

namespace Quon {

const RawValue* RawMap::Find(std::string_view key) const {
    // A linear search; of duplicate keys the first wins.
    const auto found = std::ranges::find(*this, key, &value_type::first);
    return found == end() ? nullptr : &found->second;
}

std::string_view RawValue::KindName() const {
    // In the order of the variant's alternatives, as index() picks the name; the assertion below
    // checks only their number.
    static constexpr std::string_view names[] = {
        "null",   "bool",   "int8",   "int16",  "int32",  "int64", "uint8", "uint16",
        "uint32", "uint64", "single", "double", "string", "list",  "map"};
    static_assert(std::size(names) == std::variant_size_v<variant>);
    return names[index()];
}

std::string RawValue::Text() const {
    return std::visit(
        [this](const auto& value) -> std::string {
            using T = std::decay_t<decltype(value)>;
            // fmt prints int8 and uint8 as numbers, not as characters.
            if constexpr (std::is_arithmetic_v<T>) return fmt::format("{}", value);
            else if constexpr (std::is_same_v<T, std::string>) return value;
            else return std::string(KindName());
        },
        static_cast<const variant&>(*this));
}

}  // namespace Quon
