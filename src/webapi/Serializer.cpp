/*
 * Turns a record into bytes and back, with MessagePack as the common form: the JSON side converts
 * to or from it and shares WriteMap and ReadMap, so a change to field handling there affects both
 * encodings.
 */
#include "webapi/Serializer.h"

#include "engine/Crypto.h"

namespace Quon::Serialization {

void MsgPackSerializer::Serialize(Bytes& output, const void* obj, const engine::RecordTable& type) const {
    output = WriteMap(type, obj);
}

std::shared_ptr<void> MsgPackSerializer::Deserialize(std::span<const std::uint8_t> input,
                                                     const engine::RecordTable& type) const {
    // A list of one is the simplest owner of a record whose type is only known now.
    const auto list = std::make_shared<engine::ListBase>(*type.element, 1);
    // The aliasing constructor points at the record but shares ownership of the list, so the
    // record lives as long as the last pointer; after a failed read the list is freed and the
    // caller gets null.
    return Read(input, type, list->Data()) ? std::shared_ptr<void>(list, list->Data()) : nullptr;
}

bool MsgPackSerializer::Read(std::span<const std::uint8_t> input, const engine::RecordTable& type, void* obj) const {
    const auto message = Message::Parse(input);
    return message && ReadMap(message->Root(), type, obj);
}

void JsonSerializer::Serialize(Bytes& output, const void* obj, const engine::RecordTable& type) const {
    // A failed conversion yields an empty output rather than its old bytes, and the caller is not
    // told.
    const std::string json = ToJson(WriteMap(type, obj)).value_or("");
    output.assign(json.begin(), json.end());
}

std::shared_ptr<void> JsonSerializer::Deserialize(std::span<const std::uint8_t>, const engine::RecordTable&) const {
    return nullptr;
}

bool JsonSerializer::Read(std::span<const std::uint8_t> input, const engine::RecordTable& type, void* obj) const {
    const auto packed = FromJson(engine::AsText(input));
    // Parsing is skipped when the JSON conversion gave nothing, so *packed is never read from an
    // empty result.
    const auto message = packed ? Message::Parse(*packed) : std::nullopt;
    return message && ReadMap(message->Root(), type, obj);
}

}  // namespace Quon::Serialization
