#include "webapi/Message.h"

#include <limits>
#include <msgpack.hpp>
#include <nlohmann/json.hpp>

#include "engine/Strings.h"

namespace Quon::Serialization {

namespace {
constexpr std::size_t depthLimit = 64;
// More than any account has; a byte of a message can make 24 in memory.
constexpr std::size_t elementLimit = 4u << 20;
// A row of two bytes can make a record of hundreds.
constexpr std::size_t decodedLimit = 64u << 20;
using Object = msgpack::object;
const Object& Of(const void* object) { return *static_cast<const Object*>(object); }

/// Every element takes a byte at least. The reader makes room for a list when it sees its head, so lists in lists
/// could each promise the whole message; here all of them share it.
class Promises : public msgpack::null_visitor {
public:
    explicit Promises(std::size_t bytes) : left(bytes) {}
    bool start_array(std::uint32_t count) { return Open(count); }
    bool start_map(std::uint32_t count) { return Open(std::size_t{2} * count); }
    bool end_array() { return --depth, true; }
    bool end_map() { return --depth, true; }

private:
    bool Open(std::size_t count) {
        if (count > left || ++depth > depthLimit) return false;
        left -= count;
        return true;
    }
    std::size_t left, depth = 0;
};
}  // namespace

struct Message::Tree {
    msgpack::zone zone;
    Object root;
    Bytes kept;
};

Message::Message(std::unique_ptr<Tree> tree) : tree(std::move(tree)) {}
Message::Message(Message&&) noexcept = default;
Message& Message::operator=(Message&&) noexcept = default;
Message::~Message() = default;

std::optional<Message> Message::Parse(std::span<const std::uint8_t> bytes) {
    const char* data = reinterpret_cast<const char*>(bytes.data());
    Promises promises(std::min(bytes.size(), elementLimit));
    std::size_t end = 0;
    if (!msgpack::parse(data, bytes.size(), end, promises) || end != bytes.size()) return std::nullopt;
    auto tree = std::make_unique<Tree>();
    try {
        tree->root = msgpack::unpack(
            tree->zone, data, bytes.size(), [](msgpack::type::object_type, std::size_t, void*) { return true; });
    } catch (const std::exception&) {
        return std::nullopt;
    }
    return Message(std::move(tree));
}

std::optional<Message> Message::Keep(Bytes bytes) {
    auto message = Parse(bytes);
    if (message) message->tree->kept = std::move(bytes);
    return message;
}

MessageValue Message::Root() const { return MessageValue(&tree->root); }

bool MessageValue::IsMap() const { return object && Of(object).type == msgpack::type::MAP; }
bool MessageValue::IsArray() const { return object && Of(object).type == msgpack::type::ARRAY; }
bool MessageValue::IsNil() const { return object && Of(object).type == msgpack::type::NIL; }

MessageValue MessageValue::Find(std::string_view key) const {
    if (!IsMap()) return {};
    const auto& map = Of(object).via.map;
    for (std::uint32_t i = 0; i < map.size; ++i) {
        const Object& name = map.ptr[i].key;
        if (name.type == msgpack::type::STR && key == std::string_view(name.via.str.ptr, name.via.str.size))
            return MessageValue(&map.ptr[i].val);
    }
    return {};
}

std::size_t MessageValue::Count() const {
    return IsArray() ? Of(object).via.array.size : IsMap() ? Of(object).via.map.size : 0;
}

MessageValue MessageValue::At(std::size_t index) const {
    return IsArray() && index < Of(object).via.array.size
               ? MessageValue(&Of(object).via.array.ptr[index])
               : MessageValue();
}

namespace {
template <class T>
bool GetInteger(const void* object, T& value) {
    if (!object) return false;
    const Object& o = Of(object);
    if (o.type == msgpack::type::POSITIVE_INTEGER && std::in_range<T>(o.via.u64))
        return value = static_cast<T>(o.via.u64), true;
    if (o.type == msgpack::type::NEGATIVE_INTEGER && std::in_range<T>(o.via.i64))
        return value = static_cast<T>(o.via.i64), true;
    return false;
}
}  // namespace

bool MessageValue::Get(std::int64_t& value) const { return GetInteger(object, value); }
bool MessageValue::Get(std::int32_t& value) const { return GetInteger(object, value); }
bool MessageValue::Get(std::uint32_t& value) const { return GetInteger(object, value); }

bool MessageValue::Get(std::string_view& value) const {
    if (!object || Of(object).type != msgpack::type::STR) return false;
    return value = {Of(object).via.str.ptr, Of(object).via.str.size}, true;
}

bool MessageValue::Get(std::span<const std::uint8_t>& value) const {
    if (!object || Of(object).type != msgpack::type::BIN) return false;
    return value = {reinterpret_cast<const std::uint8_t*>(Of(object).via.bin.ptr), Of(object).via.bin.size}, true;
}

std::string MessageValue::Text() const {
    if (!object) return "";
    const Object& o = Of(object);
    switch (o.type) {
        case msgpack::type::POSITIVE_INTEGER: return std::to_string(o.via.u64);
        case msgpack::type::NEGATIVE_INTEGER: return std::to_string(o.via.i64);
        case msgpack::type::BOOLEAN: return o.via.boolean ? "true" : "false";
        case msgpack::type::STR: return std::string(o.via.str.ptr, o.via.str.size);
        case msgpack::type::FLOAT32:
        case msgpack::type::FLOAT64: return engine::FormatText("{0}", o.via.f64);
        default: return "";
    }
}

namespace {

using engine::FieldInfo;
using engine::FieldKind;
using engine::ListBase;
using engine::MaybeText;

/// Calls `use` with a null pointer of the field's integer type; false for other kinds.
template <class F>
bool WithInteger(FieldKind kind, F use) {
    switch (kind) {
        case FieldKind::Int8: return use(static_cast<std::int8_t*>(nullptr));
        case FieldKind::UInt8: return use(static_cast<std::uint8_t*>(nullptr));
        case FieldKind::Int16: return use(static_cast<std::int16_t*>(nullptr));
        case FieldKind::UInt16: return use(static_cast<std::uint16_t*>(nullptr));
        case FieldKind::Int32: return use(static_cast<std::int32_t*>(nullptr));
        case FieldKind::UInt32: return use(static_cast<std::uint32_t*>(nullptr));
        case FieldKind::Int64: return use(static_cast<std::int64_t*>(nullptr));
        case FieldKind::UInt64: return use(static_cast<std::uint64_t*>(nullptr));
        default: return false;
    }
}

bool Fits(std::size_t count, const engine::ElementType& element) { return count <= decodedLimit / element.size; }

bool ReadRecord(const Object& o, const engine::RecordTable& table, void* to);

bool ReadStrict(const Object& o, FieldKind kind, const engine::RecordTable& (*record)(), void* to) {
    switch (kind) {
        case FieldKind::Bool:
            if (o.type != msgpack::type::BOOLEAN) return false;
            return *static_cast<bool*>(to) = o.via.boolean, true;
        case FieldKind::Text:
        case FieldKind::MaybeText: {
            if (o.type == msgpack::type::NIL && kind == FieldKind::MaybeText)
                return *static_cast<MaybeText*>(to) = engine::Absent, true;
            if (o.type != msgpack::type::STR) return false;
            std::string text(o.via.str.ptr, o.via.str.size);
            if (kind == FieldKind::Text) *static_cast<std::string*>(to) = std::move(text);
            else *static_cast<MaybeText*>(to) = std::move(text);
            return true;
        }
        case FieldKind::Float:
        case FieldKind::Double: {
            double value = 0;
            if (o.type == msgpack::type::FLOAT32 || o.type == msgpack::type::FLOAT64) value = o.via.f64;
            else if (o.type == msgpack::type::POSITIVE_INTEGER) value = static_cast<double>(o.via.u64);
            else if (o.type == msgpack::type::NEGATIVE_INTEGER) value = static_cast<double>(o.via.i64);
            else return false;
            if (kind == FieldKind::Float) *static_cast<float*>(to) = static_cast<float>(value);
            else *static_cast<double*>(to) = value;
            return true;
        }
        case FieldKind::Record: return ReadRecord(o, record(), to);
        default: return WithInteger(kind, [&]<class T>(T*) { return GetInteger(&o, *static_cast<T*>(to)); });
    }
}

bool ReadRecord(const Object& o, const engine::RecordTable& table, void* to) {
    if (o.type != msgpack::type::MAP) return false;
    for (std::uint32_t i = 0; i < o.via.map.size; ++i) {
        const auto& [key, value] = o.via.map.ptr[i];
        if (key.type != msgpack::type::STR) return false;
        const FieldInfo* field = table.Find({key.via.str.ptr, key.via.str.size});
        if (!field) continue;
        if (!field->type.isList) {
            if (!ReadStrict(value, field->type.kind, field->type.record, field->In<>(to))) return false;
            continue;
        }
        ListBase& list = *field->In<ListBase>(to);
        const engine::ElementType& element = *field->type.element;
        if (value.type == msgpack::type::NIL) {
            list = ListBase();
        } else if (value.type == msgpack::type::BIN && field->type.kind == FieldKind::UInt8) {
            list = ListBase(element, value.via.bin.size);
            if (value.via.bin.size) std::memcpy(list.Data(), value.via.bin.ptr, value.via.bin.size);
        } else {
            if (value.type != msgpack::type::ARRAY || !Fits(value.via.array.size, element)) return false;
            list = ListBase(element, value.via.array.size);
            for (std::uint32_t j = 0; j < value.via.array.size; ++j)
                if (!ReadStrict(value.via.array.ptr[j], field->type.kind, field->type.record,
                                static_cast<std::byte*>(list.Data()) + std::size_t{j} * element.size))
                    return false;
        }
    }
    return true;
}

/// What does not parse, or lies out of range, is 0; only a kind that no table can hold fails.
bool ReadCell(const Object& o, FieldKind kind, void* to) {
    const auto text = [&]() -> std::string {
        switch (o.type) {
            case msgpack::type::POSITIVE_INTEGER: return std::to_string(o.via.u64);
            case msgpack::type::NEGATIVE_INTEGER: return std::to_string(o.via.i64);
            case msgpack::type::BOOLEAN: return o.via.boolean ? "true" : "false";
            case msgpack::type::STR: return std::string(o.via.str.ptr, o.via.str.size);
            default: return "";
        }
    };
    if (kind == FieldKind::Text) return *static_cast<std::string*>(to) = text(), true;
    if (kind == FieldKind::MaybeText) return *static_cast<MaybeText*>(to) = text(), true;
    // Booleans go through their text: the number 1 is none of the two.
    if (kind == FieldKind::Bool) return *static_cast<bool*>(to) = engine::EqualsIgnoreCase(text(), "true"), true;
    return WithInteger(kind, [&]<class T>(T*) {
        T parsed{};
        if (!GetInteger(&o, parsed) && o.type == msgpack::type::STR)
            engine::ParseNumber(engine::Trim({o.via.str.ptr, o.via.str.size}), parsed);
        return *static_cast<T*>(to) = parsed, true;
    });
}

bool ReadCells(const Object& o, const FieldInfo& field, void* record) {
    if (!field.type.isList) return ReadCell(o, field.type.kind, field.In<>(record));
    if (o.type != msgpack::type::ARRAY) return false;
    const std::uint32_t count = o.via.array.size;
    if (count == 0) return true;  // an empty one leaves the field as it is
    if (!Fits(count, *field.type.element)) return false;
    ListBase list(*field.type.element, count);
    for (std::uint32_t i = 0; i < count; ++i)
        if (!ReadCell(o.via.array.ptr[i], field.type.kind,
                      static_cast<std::byte*>(list.Data()) + std::size_t{i} * field.type.element->size))
            return false;
    *field.In<ListBase>(record) = std::move(list);
    return true;
}

}  // namespace

struct MessageAccess {
    static const Object* Get(const MessageValue& value) { return static_cast<const Object*>(value.object); }
};

bool ReadMap(const MessageValue& value, const engine::RecordTable& table, void* record) {
    return value && ReadRecord(*MessageAccess::Get(value), table, record);
}

bool ReadTable(const MessageValue& value, const engine::RecordTable& table, ListBase& list) {
    const MessageValue columns = value.Find("cols"), rows = value.Find("rows");
    if (!columns.IsArray() || !rows.IsArray() || !Fits(rows.Count(), *table.element)) return false;
    std::vector<const FieldInfo*> fields(columns.Count());
    for (std::size_t i = 0; i < fields.size(); ++i) fields[i] = table.Find(columns.At(i).Text());
    ListBase made(*table.element, rows.Count());
    const auto& rowArray = MessageAccess::Get(rows)->via.array;
    for (std::uint32_t r = 0; r < rowArray.size; ++r) {
        const Object& row = rowArray.ptr[r];
        if (row.type != msgpack::type::ARRAY || row.via.array.size < fields.size()) return false;
        void* record = static_cast<std::byte*>(made.Data()) + std::size_t{r} * table.element->size;
        for (std::size_t c = 0; c < fields.size(); ++c)
            if (fields[c] && !ReadCells(row.via.array.ptr[c], *fields[c], record)) return false;
    }
    list = std::move(made);
    return true;
}

bool ReadLenient(const MessageValue& value, const FieldInfo& field, void* record) {
    return value && ReadCells(*MessageAccess::Get(value), field, record);
}

bool ReadMapLenient(const MessageValue& value, const engine::RecordTable& table, void* record) {
    return value.IsMap() && std::ranges::all_of(table.fields, [&](const FieldInfo& field) {
               const MessageValue found = value.Find(field.name);
               return !found || found.IsNil() || ReadLenient(found, field, record);
           });
}

namespace {

using Packer = msgpack::packer<msgpack::sbuffer>;

void Pack(Packer& packer, std::string_view text) {
    packer.pack_str(static_cast<std::uint32_t>(text.size()));
    packer.pack_str_body(text.data(), static_cast<std::uint32_t>(text.size()));
}

void Write(Packer& packer, const engine::RecordTable& table, const void* record);

void WriteValue(Packer& packer, const engine::FieldType& type, const void* from) {
    switch (type.kind) {
        case FieldKind::Bool: packer.pack(*static_cast<const bool*>(from)); return;
        case FieldKind::Float: packer.pack(*static_cast<const float*>(from)); return;
        case FieldKind::Double: packer.pack(*static_cast<const double*>(from)); return;
        case FieldKind::Text: Pack(packer, *static_cast<const std::string*>(from)); return;
        case FieldKind::MaybeText: {
            const auto& text = *static_cast<const MaybeText*>(from);
            if (text.IsAbsent()) packer.pack_nil();
            else Pack(packer, text.Get());
            return;
        }
        case FieldKind::Record: Write(packer, type.record(), from); return;
        default:
            WithInteger(type.kind, [&]<class T>(T*) {
                const T value = *static_cast<const T*>(from);
                if constexpr (std::is_signed_v<T>) packer.pack_int64(value);
                else packer.pack_uint64(value);
                return true;
            });
    }
}

void Write(Packer& packer, const engine::RecordTable& table, const void* record) {
    packer.pack_map(static_cast<std::uint32_t>(table.fields.size()));
    for (const FieldInfo& field : table.fields) {
        Pack(packer, field.name);
        if (!field.type.isList) {
            WriteValue(packer, field.type, field.In<>(record));
            continue;
        }
        const ListBase& list = *field.In<ListBase>(record);
        const auto count = static_cast<std::uint32_t>(list.size());
        if (list.IsAbsent()) {
            packer.pack_nil();
        } else if (field.type.kind == FieldKind::UInt8) {
            packer.pack_bin(count);
            packer.pack_bin_body(static_cast<const char*>(list.Data()), count);
        } else {
            packer.pack_array(count);
            for (std::uint32_t i = 0; i < count; ++i)
                WriteValue(packer, field.type,
                           static_cast<const std::byte*>(list.Data()) + std::size_t{i} * field.type.element->size);
        }
    }
}

Bytes Taken(const msgpack::sbuffer& buffer) { return Bytes(buffer.data(), buffer.data() + buffer.size()); }

}  // namespace

Bytes WriteMap(const engine::RecordTable& table, const void* record) {
    msgpack::sbuffer buffer;
    Packer packer(buffer);
    Write(packer, table, record);
    return Taken(buffer);
}

std::optional<Bytes> Restamp(std::span<const std::uint8_t> bytes, std::span<const Stamp> stamps) {
    const auto message = Message::Parse(bytes);
    if (!message || !message->Root().IsMap()) return std::nullopt;
    const auto& map = MessageAccess::Get(message->Root())->via.map;
    msgpack::sbuffer buffer;
    Packer packer(buffer);
    packer.pack_map(map.size);
    for (std::uint32_t i = 0; i < map.size; ++i) {
        const Object& key = map.ptr[i].key;
        packer.pack(key);
        const auto stamp = std::ranges::find_if(stamps, [&](const Stamp& s) {
            return key.type == msgpack::type::STR && s.key == std::string_view(key.via.str.ptr, key.via.str.size);
        });
        if (stamp == stamps.end()) packer.pack(map.ptr[i].val);
        else if (stamp->number) packer.pack_int64(*stamp->number);
        else Pack(packer, stamp->text);
    }
    return Taken(buffer);
}

namespace {
/// JSON has no bytes of its own, only lists of numbers.
void ListBytes(nlohmann::json& value) {
    if (value.is_binary()) value = static_cast<const Bytes&>(value.get_binary());
    else if (value.is_structured()) std::ranges::for_each(value, ListBytes);
}
}  // namespace

std::optional<std::string> ToJson(std::span<const std::uint8_t> bytes) {
    if (!Message::Parse(bytes)) return std::nullopt;  // within bounds first
    auto json = nlohmann::json::from_msgpack(bytes.begin(), bytes.end(), true, false);
    if (json.is_discarded()) return std::nullopt;
    ListBytes(json);
    return json.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
}

std::optional<Bytes> FromJson(std::string_view text) {
    int depth = 0;
    const auto json = nlohmann::json::parse(
        text,
        [&](int at, nlohmann::json::parse_event_t, nlohmann::json&) {
            depth = std::max(depth, at);
            return at <= static_cast<int>(depthLimit);
        },
        false);
    if (json.is_discarded() || depth > static_cast<int>(depthLimit)) return std::nullopt;
    return nlohmann::json::to_msgpack(json);
}

namespace {

std::string ValueText(const engine::FieldType& type, const void* from, std::string_view format) {
    switch (type.kind) {
        case FieldKind::Bool: return *static_cast<const bool*>(from) ? "True" : "False";
        case FieldKind::Text: return *static_cast<const std::string*>(from);
        case FieldKind::MaybeText: return *static_cast<const MaybeText*>(from);
        case FieldKind::Float: return engine::FormatText("{0}", *static_cast<const float*>(from));
        case FieldKind::Double: return engine::FormatText("{0}", *static_cast<const double*>(from));
        case FieldKind::Record: return DebugString(type.record(), from);
        default: {
            std::string text;
            WithInteger(type.kind, [&]<class T>(T*) {
                text = engine::FormatText(
                    format.empty() ? "{0}" : "{0:" + std::string(format) + "}", *static_cast<const T*>(from));
                return true;
            });
            return text;
        }
    }
}

}  // namespace

std::string DebugText(const FieldInfo& field, const void* record, std::string_view format) {
    if (std::string_view(field.name) == "pass" || std::string_view(field.name) == "sk") return "***";
    if (!field.type.isList) return ValueText(field.type, field.In<>(record), format);
    return ListText(field.type, *field.In<ListBase>(record));
}

std::string ListText(const engine::FieldType& type, const ListBase& list) {
    if (list.IsAbsent()) return "(null)";
    std::string text = "[";
    for (std::size_t i = 0; i < list.size(); ++i) {
        if (i) text += ',';
        text += ValueText(type, static_cast<const std::byte*>(list.Data()) + i * type.element->size, {});
    }
    return text + "]";
}

std::string DebugString(const engine::RecordTable& table, const void* record) {
    if (!table.debugFormat) return "";
    std::string text;
    std::size_t next = 0;
    for (std::string_view rest = table.debugFormat; !rest.empty();) {
        const auto end = rest.front() == '{' ? rest.find('}') : rest.npos;
        if (end == rest.npos) {
            text += rest.front();
            rest.remove_prefix(1);
            continue;
        }
        const std::string_view inside = rest.substr(1, end - 1);
        const auto colon = std::min(inside.find(':'), inside.size());
        const FieldInfo* field = nullptr;
        if (colon) field = table.Find(inside.substr(0, colon));
        else if (next < table.fields.size()) field = &table.fields[next++];
        if (field) text += DebugText(*field, record, inside.substr(std::min(colon + 1, inside.size())));
        rest.remove_prefix(end + 1);
    }
    return text;
}

}  // namespace Quon::Serialization
