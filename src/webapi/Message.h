#pragma once
// MessagePack messages of any origin: read within bounds, and turned into records by their tables.

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Record.h"

namespace Quon::Serialization {

using Bytes = std::vector<std::uint8_t>;

/// A value inside a message, or none; it lives as long as the message.
class MessageValue {
public:
    MessageValue() = default;
    explicit operator bool() const { return object != nullptr; }
    bool IsMap() const;
    bool IsArray() const;
    bool IsNil() const;

    /// The value under a text key of a map; none otherwise.
    MessageValue Find(std::string_view key) const;
    std::size_t Count() const;
    MessageValue At(std::size_t index) const;

    /// These are true only for a value of that kind and range.
    bool Get(std::int64_t& value) const;
    bool Get(std::int32_t& value) const;
    bool Get(std::uint32_t& value) const;
    bool Get(std::string_view& value) const;
    bool Get(std::span<const std::uint8_t>& value) const;
    /// Integers in decimal, texts unchanged, true and false, "" for nil.
    std::string Text() const;

private:
    friend class Message;
    friend struct MessageAccess;
    explicit MessageValue(const void* object) : object(object) {}
    const void* object = nullptr;  // the reader's own
};

/// A parsed message. It keeps a view of the bytes, which must stay.
class Message {
public:
    /// None for bytes that are no whole message, nest deeper than 64, or promise more than they hold.
    static std::optional<Message> Parse(std::span<const std::uint8_t> bytes);
    /// One that keeps its bytes itself.
    static std::optional<Message> Keep(Bytes bytes);
    Message(Message&&) noexcept;
    Message& operator=(Message&&) noexcept;
    ~Message();
    MessageValue Root() const;

private:
    struct Tree;
    explicit Message(std::unique_ptr<Tree> tree);
    std::unique_ptr<Tree> tree;
};

// --- maps are read strictly: a value of the wrong kind or range fails the record; unknown keys are passed over,
// --- missing ones leave their field as it is
bool ReadMap(const MessageValue& value, const engine::RecordTable& table, void* record);

// --- tables {"cols": [...], "rows": [[...]]} are read leniently: what does not parse is 0 or false
bool ReadTable(const MessageValue& value, const engine::RecordTable& table, engine::ListBase& list);
bool ReadLenient(const MessageValue& value, const engine::FieldInfo& field, void* record);
/// A map whose values are read like those of a table.
bool ReadMapLenient(const MessageValue& value, const engine::RecordTable& table, void* record);

Bytes WriteMap(const engine::RecordTable& table, const void* record);
/// The message once more, with new values where these keys stand in its map.
struct Stamp {
    std::string_view key;
    std::string_view text;
    std::optional<std::int64_t> number;  // in the place of the text
};
std::optional<Bytes> Restamp(std::span<const std::uint8_t> bytes, std::span<const Stamp> stamps);

/// The same message as JSON text, and back.
std::optional<std::string> ToJson(std::span<const std::uint8_t> bytes);
std::optional<Bytes> FromJson(std::string_view json);

/// The text that developers see of a record. Secrets have no place in it.
std::string DebugString(const engine::RecordTable& table, const void* record);
std::string DebugText(const engine::FieldInfo& field, const void* record, std::string_view format = {});
/// "(null)" for an absent list, otherwise like [3,7].
std::string ListText(const engine::FieldType& type, const engine::ListBase& list);
template <class T>
std::string DebugString(const T& record) {
    return DebugString(T::Table(), &record);
}

}  // namespace Quon::Serialization
