#include "realtime/RelayValue.h"

#include <fmt/format.h>

namespace Ostravins::Relay {

namespace {

constexpr int DeepestTable = 8;

template <class T>
constexpr bool IsPlain = std::is_arithmetic_v<T>;

void Put(engine::ByteWriter& writer, const Value& value);

void Put(engine::ByteWriter& writer, const CustomValue& value) {
    writer.Write(value.Type);
    writer.Write(static_cast<std::uint32_t>(value.Bytes.size()));
    writer.WriteBytes(value.Bytes);
}

void Put(engine::ByteWriter& writer, const Value& value) {
    writer.Write(static_cast<std::uint8_t>(value.data.index()));
    std::visit(
        [&]<class T>(const T& held) {
            if constexpr (IsPlain<T>) writer.Write(held);
            else if constexpr (std::same_as<T, std::string>) writer.WriteText(held);
            else if constexpr (std::same_as<T, CustomValue>) Put(writer, held);
            else if constexpr (std::same_as<T, Properties>) {
                writer.Write(static_cast<std::uint32_t>(held.size()));
                for (const auto& [key, inner] : held) writer.WriteText(key), Put(writer, inner);
            } else if constexpr (!std::same_as<T, std::monostate>) {
                writer.Write(static_cast<std::uint32_t>(held.size()));
                for (const auto& element : held)
                    if constexpr (IsPlain<typename T::value_type>) writer.Write(element);
                    else Put(writer, element);
            }
        },
        value.data);
}

class Reader {
public:
    explicit Reader(engine::ByteReader& bytes) : bytes(bytes) {}

    Value TakeValue(int depth) {
        Value value;
        const std::size_t kind = bytes.Read<std::uint8_t>();
        if (kind >= std::variant_size_v<Value::Data>) bytes.Fail();
        else Take(value, kind, depth, std::make_index_sequence<std::variant_size_v<Value::Data>>());
        return value;
    }

private:
    template <std::size_t... I>
    void Take(Value& value, std::size_t kind, int depth, std::index_sequence<I...>) {
        (void)((kind == I && (Fill(value.data.emplace<I>(), depth), true)) || ...);
    }
    void Fill(std::monostate&, int) {}
    template <class T>
    requires IsPlain<T>
    void Fill(T& value, int) { value = bytes.Read<T>(); }
    void Fill(std::string& text, int) { text = bytes.ReadText(); }
    void Fill(CustomValue& value, int) {
        value.Type = bytes.Read<std::uint8_t>();
        const auto record = bytes.ReadBytes(bytes.Read<std::uint32_t>());
        value.Bytes.assign(record.begin(), record.end());
    }
    void Fill(Properties& table, int depth) {
        if (depth >= DeepestTable) return bytes.Fail();
        for (auto count = bytes.Read<std::uint32_t>(); count > 0 && !bytes.Failed(); --count) {
            std::string key(bytes.ReadText());
            table.insert_or_assign(std::move(key), TakeValue(depth + 1));
        }
    }
    template <class T>
    void Fill(std::vector<T>& list, int depth) {
        constexpr std::size_t least = IsPlain<T> ? sizeof(T) : 5;
        const auto count = bytes.Read<std::uint32_t>();
        if (!bytes.Holds(count, least)) return;
        list.resize(count);
        for (T& element : list) Fill(element, depth);
    }

    engine::ByteReader& bytes;
};

}  // namespace

std::string Value::ToText() const {
    return std::visit(
        []<class T>(const T& held) -> std::string {
            if constexpr (IsPlain<T>) return fmt::format("{}", held);
            else if constexpr (std::same_as<T, std::string>) return held;
            else return "";
        },
        data);
}

void Write(engine::ByteWriter& writer, const Parameters& table) {
    writer.Write(static_cast<std::uint8_t>(table.size()));
    for (const auto& [key, value] : table) writer.Write(key), Put(writer, value);
}

Parameters ReadParameters(engine::ByteReader& reader) {
    Parameters table;
    Reader values(reader);
    for (auto count = reader.Read<std::uint8_t>(); count > 0 && !reader.Failed(); --count) {
        const auto key = reader.Read<std::uint8_t>();
        table.insert_or_assign(key, values.TakeValue(0));
    }
    return table;
}

}  // namespace Ostravins::Relay
