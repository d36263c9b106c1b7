#pragma once
// Records of the wire are plain structs made from one field list; a constant table beside each serves
// decoding, encoding, merging and debug texts.
//
//   #define EQUIPMENT_FIELDS(F) F(int64_t, eAid, Key) F(uint32_t, iID) F(MaybeText, name) F(List<uint32_t>, skills)
//   struct Equipment { RECORD(Equipment, EQUIPMENT_FIELDS) };                                  // header
//   RECORD_TABLE(Equipment, EQUIPMENT_FIELDS, "eAid:{}/ iID:{}/ name:{}/ skills:{} \n")        // source
//
// A field is zero, "" or absent until it is set. The debug format takes the fields in order with {}, or by name
// with {iID} and {flags:x}.

#include <cstddef>
#include <cstdint>
#include <iterator>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/List.h"

namespace engine {

enum class FieldKind : std::uint8_t {
    Bool, Int8, UInt8, Int16, UInt16, Int32, UInt32, Int64, UInt64, Float, Double, Text, MaybeText, Record
};

struct RecordTable;

enum class FieldOption : std::uint8_t {
    NoOption,
    Key, Key2, Key3, Key4, Key5,  // in the order in which records are merged
    Required,                     // an entry without which an answer is refused
    Whole,                        // a list of all there is: there is none if it isn't sent
    Changes,                      // a list of what has changed only
    ElseWhole, ElseChanges        // a list's mark, 0 for whole and 1 for changes: what any other stands for
};

/// The type of a field: of its elements, if it is a list.
struct FieldType {
    FieldKind kind;
    bool isList;
    const ElementType* element;
    const RecordTable& (*record)();  // for FieldKind::Record
};

struct FieldInfo {
    const char* name;
    std::uint32_t offset;
    FieldType type;
    std::uint8_t key;  // 0: none; otherwise the place among the merge keys, from 1
    FieldOption option;

    template <class T = void>
    T* In(void* record) const {
        return reinterpret_cast<T*>(static_cast<std::byte*>(record) + offset);
    }
    template <class T = void>
    const T* In(const void* record) const {
        return reinterpret_cast<const T*>(static_cast<const std::byte*>(record) + offset);
    }
};

struct RecordTable {
    const char* name;
    std::span<const FieldInfo> fields;
    const ElementType* element;
    const char* debugFormat;  // none: the record has no debug text

    const FieldInfo* Find(std::string_view fieldName) const {
        for (const FieldInfo& field : fields)
            if (fieldName == field.name) return &field;
        return nullptr;
    }
};

template <class T>
constexpr FieldType MakeFieldType() {
    if constexpr (requires { T::Table(); }) return {FieldKind::Record, false, &elementType<T>, &T::Table};
    else if constexpr (std::is_same_v<T, bool>) return {FieldKind::Bool, false, &elementType<T>, nullptr};
    else if constexpr (std::is_enum_v<T>) return MakeFieldType<std::underlying_type_t<T>>();
    else if constexpr (std::is_same_v<T, float>) return {FieldKind::Float, false, &elementType<T>, nullptr};
    else if constexpr (std::is_same_v<T, double>) return {FieldKind::Double, false, &elementType<T>, nullptr};
    else if constexpr (std::is_same_v<T, std::string>) return {FieldKind::Text, false, &elementType<T>, nullptr};
    else if constexpr (std::is_same_v<T, MaybeText>) return {FieldKind::MaybeText, false, &elementType<T>, nullptr};
    else if constexpr (std::is_integral_v<T>) {
        constexpr int step = sizeof(T) == 1 ? 0 : sizeof(T) == 2 ? 1 : sizeof(T) == 4 ? 2 : 3;
        return {
            static_cast<FieldKind>(1 + step * 2 + (std::is_unsigned_v<T> ? 1 : 0)), false, &elementType<T>, nullptr};
    } else {
        FieldType type = MakeFieldType<std::remove_pointer_t<decltype(std::declval<T>().begin())>>();
        type.isList = true;
        return type;
    }
}

template <class T>
constexpr FieldInfo MakeField(const char* name, std::size_t offset, FieldOption option = FieldOption::NoOption) {
    const bool isKey = option <= FieldOption::Key5;
    return {name, static_cast<std::uint32_t>(offset), MakeFieldType<T>(),
            static_cast<std::uint8_t>(isKey ? option : FieldOption::NoOption), option};
}

}  // namespace engine

#define RECORD_FIELD_(type, name, ...) type name{};
#define RECORD_INFO_(type, name, ...)                \
    ::engine::MakeField<decltype(Self::name)>(#name, \
                                              offsetof(Self, name) __VA_OPT__(, ::engine::FieldOption::__VA_ARGS__)),

#define RECORD(Name, FIELDS)                    \
    FIELDS(RECORD_FIELD_)                       \
    using Self = Name;                          \
    static const ::engine::RecordTable& Table();

/// For a record without debug text, give nullptr.
#define RECORD_TABLE(Name, FIELDS, debug)                                                              \
    const ::engine::RecordTable& Name::Table() {                                                       \
        static constexpr ::engine::FieldInfo fields[] = {FIELDS(RECORD_INFO_){}};                      \
        static constexpr ::engine::RecordTable table{                                                   \
            #Name, {fields, std::size(fields) - 1}, &::engine::elementType<Self>, debug};                  \
        return table;                                                                                  \
    }
