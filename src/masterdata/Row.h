#pragma once
// Rows of the master data are plain structs made from one column list, laid out like the sheet's rows. The checksum at
// the end of a sheet's row stays in the sheet.
//
//   #define ITEM_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) KEY(uint32_t, Id) COLUMN(uint8_t, Category) TEXT(Thumbnail)
//   struct ItemList { ROW(ItemList, ITEM_LIST_COLUMNS) };  // header
//   ROW_TABLE(ItemList, ITEM_LIST_COLUMNS, 16, 0, 4, 8)    // source: bytes of a sheet's row, offset of each column
//
// A column that stands further on than its type asks for is given as `COLUMN(alignas(4) uint8_t, Category)`.
// Text and array columns hold references; `row.ThumbnailValue(sheet)` reads them through the row's own sheet.

#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <vector>

#include "masterdata/IAccessHelper.h"

namespace Quon::BinarySheet {

struct RowColumn {
    const char* name;
    std::uint32_t offset;
    DataType type;
    DataType element;  // of an array
};

struct RowTable {
    const char* name;
    std::uint32_t bytes;                 // the checksum included
    std::span<const RowColumn> columns;  // the first one is the key
};

class IGroupAccessorHelper;

/// The kind of rows a sheet has, where it is chosen at run time: `rowType<Master::ItemList>` of AccessorManager.h.
struct RowType {
    const RowTable& (*table)();
    std::shared_ptr<IAccessHelper> (*makeAccessor)(SheetFile binary);
    std::unique_ptr<IGroupAccessorHelper> (*makeGroup)(std::uint32_t groupID, std::size_t capacity);
};

template <class T>
constexpr DataType DataTypeOf() {
    if constexpr (std::is_same_v<T, std::string>) return DataType::String;
    else {
        constexpr int step = sizeof(T) == 1 ? 0 : sizeof(T) == 2 ? 1 : sizeof(T) == 4 ? 3 : 4;
        return static_cast<DataType>(static_cast<int>(std::is_signed_v<T> ? DataType::Int8 : DataType::UInt8) + step);
    }
}

constexpr std::uint32_t CellBytes(DataType type) {
    switch (type) {
        case DataType::Boolean:
        case DataType::Int8:
        case DataType::UInt8: return 1;
        case DataType::Int16:
        case DataType::UInt16: return 2;
        case DataType::Int24:
        case DataType::UInt24: return 3;
        case DataType::Int64:
        case DataType::UInt64: return 8;
        default: return 4;
    }
}

/// The struct's columns stand where the sheet has them, and the checksum has its place behind them.
constexpr bool IsLaidOutLike(std::span<const RowColumn> columns, std::uint32_t bytes,
                             std::initializer_list<std::uint32_t> offsets) {
    if (columns.size() != offsets.size()) return false;
    for (std::size_t i = 0; i < columns.size(); ++i)
        if (columns[i].offset != offsets.begin()[i]) return false;
    return columns.back().offset + CellBytes(columns.back().type) + 4 <= bytes;
}

}  // namespace Quon::BinarySheet

#define ROW_COLUMN_(type, name) type name{};
#define ROW_TEXT_(name)   \
    std::uint32_t name{}; \
    std::string name##Value(::Quon::BinarySheet::SheetRef sheet) const { return sheet.Text(name); }
#define ROW_ARRAY_(type, name)                                                                  \
    std::uint32_t name{};                                                                       \
    int name##Value(::Quon::BinarySheet::SheetRef sheet, std::span<type> result) const {        \
        return sheet.Array(name, result);                                                       \
    }                                                                                           \
    std::vector<type> name##Value(::Quon::BinarySheet::SheetRef sheet) const { return sheet.Array<type>(name); }

#define ROW(Name, COLUMNS)                                   \
    COLUMNS(ROW_COLUMN_, ROW_COLUMN_, ROW_TEXT_, ROW_ARRAY_) \
    using Self = Name;                                       \
    static const ::Quon::BinarySheet::RowTable& Table();

#define ROW_COLUMN_INFO_(type, name) \
    {#name, offsetof(Self, name), ::Quon::BinarySheet::DataTypeOf<decltype(Self::name)>(), {}},
#define ROW_TEXT_INFO_(name) {#name, offsetof(Self, name), ::Quon::BinarySheet::DataType::String, {}},
#define ROW_ARRAY_INFO_(type, name) \
    {#name, offsetof(Self, name), ::Quon::BinarySheet::DataType::Array, ::Quon::BinarySheet::DataTypeOf<type>()},

#define ROW_TABLE(Name, COLUMNS, bytes, ...)                                                           \
    const ::Quon::BinarySheet::RowTable& Name::Table() {                                               \
        static constexpr ::Quon::BinarySheet::RowColumn columns[] = {                                  \
            COLUMNS(ROW_COLUMN_INFO_, ROW_COLUMN_INFO_, ROW_TEXT_INFO_, ROW_ARRAY_INFO_)};             \
        static_assert(::Quon::BinarySheet::IsLaidOutLike(columns, bytes, {__VA_ARGS__}),               \
                      #Name " is not laid out like its sheet");                                        \
        static constexpr ::Quon::BinarySheet::RowTable table{#Name, bytes, columns};                   \
        return table;                                                                                  \
    }
