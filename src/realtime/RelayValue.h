#pragma once
// What travels between a client and the relay: tables of values that keep their exact types. A room's and a player's
// properties are tables by name; they may hold a pass, so none is ever logged whole.

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/ByteReader.h"
#include "engine/Strings.h"

namespace Ostravins::Relay {

/// A record that only its owner can read; the relay hands its bytes on.
struct CustomValue {
    std::uint8_t Type = 0;
    std::vector<std::uint8_t> Bytes;
    bool operator==(const CustomValue&) const = default;
};

struct Value;
using Properties = std::map<std::string, Value, std::less<>>;
using Parameters = std::map<std::uint8_t, Value>;

struct Value {
    using Data = std::variant<std::monostate, bool, std::uint8_t, std::int16_t, std::int32_t, std::int64_t, float,
                              std::string, std::vector<std::uint8_t>, std::vector<std::int32_t>, CustomValue,
                              std::vector<CustomValue>, Properties>;
    Value() = default;
    template <class T>
    requires(!std::same_as<std::remove_cvref_t<T>, Value> && std::constructible_from<Data, T&&>) Value(T&& value)
        : data(std::forward<T>(value)) {}

    /// None when it is of another type.
    template <class T>
    const T* As() const {
        return std::get_if<T>(&data);
    }
    bool IsNull() const { return data.index() == 0; }
    /// Its number as people write it, or its text.
    std::string ToText() const;

    Data data;
};

/// Looks a value up: none when the key is absent or null. False when it has another type.
template <class T, class Table, class Key>
bool Read(const Table& table, const Key& key, const T*& value) {
    const auto at = table.find(key);
    value = at == table.end() ? nullptr : at->second.template As<T>();
    return value || at == table.end() || at->second.IsNull();
}
/// The same for whoever takes another type for absent.
template <class T, class Table, class Key>
const T* Find(const Table& table, const Key& key) {
    const T* value = nullptr;
    Read(table, key, value);
    return value;
}
/// For properties that clients write in different types: any number, or one in a text; 0 otherwise.
template <class T>
T FindNumber(const Properties& table, std::string_view key) {
    const auto at = table.find(key);
    T number = 0;
    return at != table.end() && engine::ParseNumber(at->second.ToText(), number) ? number : 0;
}

void Write(engine::ByteWriter& writer, const Parameters& table);
/// Ask the reader whether it failed.
Parameters ReadParameters(engine::ByteReader& reader);

}  // namespace Ostravins::Relay
