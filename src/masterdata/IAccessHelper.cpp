#include "masterdata/IAccessHelper.h"

#include <utility>

#include "framework/CRC32.h"

namespace Quon::BinarySheet {

namespace {

std::uint32_t LoadUInt24(const std::uint8_t* bytes) {
    return static_cast<std::uint32_t>(bytes[0] | bytes[1] << 8 | bytes[2] << 16);
}
std::int32_t LoadInt24(const std::uint8_t* bytes) { return static_cast<std::int32_t>(LoadUInt24(bytes) << 8) >> 8; }

}  // namespace

IAccessHelper::IAccessHelper(SheetFile file) : file(std::move(file)) {
    valid = ReadHeaders();
    if (!valid) Dispose();
}

/// Everything that later reads rely on is checked here, once: sheets come from a download.
bool IAccessHelper::ReadHeaders() {
    if (!file || file->size() < sizeof(Header)) return false;
    const auto header = Load<Header>(file->data());
    if (header.magic != Header::Magic || header.size > file->size()) return false;
    body = std::span(*file).subspan(header.size);
    if (body.size() < sizeof(Body)) return false;
    info = Load<Body>(body.data());
    headerVersion = header.version;

    const auto inBody = [this](std::uint64_t offset, std::uint64_t bytes) { return offset + bytes <= body.size(); };
    if (info.numRows < 0 || info.numColumns < 0) return false;
    if (info.primaryKeyIndex >= 0 && info.primaryKeyIndex < info.numColumns) {
        const std::uint64_t at = info.columnInfoOffset + std::uint64_t{sizeof(ColumnInfo)} * info.primaryKeyIndex;
        if (!inBody(at, sizeof(ColumnInfo))) return false;
        const auto column = Load<ColumnInfo>(body.data() + at);
        keyType = column.dataType;
        keyOffset = column.columnOffset;
    } else if (info.numRows > 0) {
        return false;
    }
    if (info.numRows == 0) return true;
    if (keyOffset >= info.columnBytes) return false;
    if (!inBody(info.sheetOffset, std::uint64_t{info.columnBytes} * info.numRows)) return false;
    rows = body.data() + info.sheetOffset;
    return true;
}

void IAccessHelper::Dispose() {
    valid = false;
    file.reset();
    body = {};
    rows = nullptr;
    info = {};
    headerVersion = 0;
}

std::string_view IAccessHelper::TextAt(std::uint32_t offset) const {
    if (offset == 0 || offset >= body.size()) return {};
    const auto text = body.subspan(offset);
    const void* end = std::memchr(text.data(), 0, text.size());
    const std::size_t length = end ? static_cast<const std::uint8_t*>(end) - text.data() : text.size();
    return {reinterpret_cast<const char*>(text.data()), length};
}

std::span<const std::uint8_t> IAccessHelper::ArrayAt(std::uint32_t cell, std::size_t elementSize,
                                                     std::size_t limit) const {
    const std::size_t offset = cell & OffsetMask;
    if (offset >= body.size()) return {};
    const auto elements = body.subspan(offset);
    const std::size_t count = std::min({std::size_t{cell >> 24}, limit, elements.size() / elementSize});
    return elements.first(count * elementSize);
}

int IAccessHelper::GetStringArray(std::uint32_t cell, std::span<std::string> result) const {
    const auto elements = ArrayAt(cell, 4, result.size());
    const std::size_t count = elements.size() / 4;
    for (std::size_t i = 0; i < count; ++i)
        if (const auto text = Load<std::uint32_t>(elements.data() + 4 * i)) result[i] = GetText(text);
    return static_cast<int>(count);
}

int IAccessHelper::GetInt24Array(std::uint32_t cell, std::span<std::int32_t> result) const {
    const auto elements = ArrayAt(cell, 3, result.size());
    for (std::size_t i = 0; i < elements.size() / 3; ++i) result[i] = LoadInt24(elements.data() + 3 * i);
    return static_cast<int>(elements.size() / 3);
}

int IAccessHelper::GetUInt24Array(std::uint32_t cell, std::span<std::uint32_t> result) const {
    const auto elements = ArrayAt(cell, 3, result.size());
    for (std::size_t i = 0; i < elements.size() / 3; ++i) result[i] = LoadUInt24(elements.data() + 3 * i);
    return static_cast<int>(elements.size() / 3);
}

const std::uint8_t* IAccessHelper::FindInt24Key(std::int32_t key) const { return FindKey(key, 3, LoadInt24); }
const std::uint8_t* IAccessHelper::FindUInt24Key(std::uint32_t key) const { return FindKey(key, 3, LoadUInt24); }

const std::uint8_t* IAccessHelper::FindStringKey(std::string_view key) const {
    // The whole cell is the text's place here. Texts order by their bytes, a beginning before the whole.
    const auto text = [this](const std::uint8_t* cell) { return TextAt(Load<std::uint32_t>(cell)); };
    return FindKey(key.substr(0, key.find('\0')), 4, text);
}

int IAccessHelper::FindIndex(std::uint64_t key) const {
    const auto find = [&]<class Key>(Key) {
        return std::in_range<Key>(key) ? IndexOf(FindKey(static_cast<Key>(key))) : -1;
    };
    switch (keyType) {
        case DataType::Int8: return find(std::int8_t{});
        case DataType::Int16: return find(std::int16_t{});
        case DataType::Int24: return key < 1 << 23 ? IndexOf(FindInt24Key(static_cast<std::int32_t>(key))) : -1;
        case DataType::Int32: return find(std::int32_t{});
        case DataType::Int64: return find(std::int64_t{});
        case DataType::UInt8: return find(std::uint8_t{});
        case DataType::UInt16: return find(std::uint16_t{});
        case DataType::UInt24: return key < 1 << 24 ? IndexOf(FindUInt24Key(static_cast<std::uint32_t>(key))) : -1;
        case DataType::UInt32: return find(std::uint32_t{});
        case DataType::UInt64: return find(std::uint64_t{});
        default: return -1;
    }
}

bool IAccessHelper::CopyRow(int index, void* row, std::size_t bytes) const {
    const std::uint8_t* from = RowAt(index);
    if (from) std::memcpy(row, from, std::min(bytes, RowDataBytes()));
    return from != nullptr;
}

bool IAccessHelper::DeepValidation(std::span<const std::uint8_t> preCrc) const {
    if (!valid) return false;
    if (info.numRows > 0 && info.columnBytes < CrcBytes) return false;
    Tavro::CRC32 start;
    start.InputData(preCrc);
    for (int i = 0; i < info.numRows; ++i) {
        const std::uint8_t* row = RowAt(i);
        Tavro::CRC32 crc = start;
        crc.InputData({row, RowDataBytes()}).End();
        if (crc.Value() != Load<std::uint32_t>(row + RowDataBytes())) return false;
    }
    return true;
}

template <class T>
int SheetRef::Array(std::uint32_t cell, std::span<T> result) const {
    if (!helper) return 0;
    if constexpr (std::is_same_v<T, std::string>) return helper->GetStringArray(cell, result);
    else return helper->GetIntegerArray<T>(cell, result);
}
template <class T>
std::vector<T> SheetRef::Array(std::uint32_t cell) const {
    std::vector<T> result(static_cast<std::size_t>(IAccessHelper::GetArrayLength(cell)));
    result.resize(static_cast<std::size_t>(Array<T>(cell, std::span<T>(result))));
    return result;
}
#define ARRAY_OF(T)                                                      \
    template int SheetRef::Array(std::uint32_t, std::span<T>) const;     \
    template std::vector<T> SheetRef::Array<T>(std::uint32_t) const;
ARRAY_OF(std::int8_t)
ARRAY_OF(std::int16_t)
ARRAY_OF(std::int32_t)
ARRAY_OF(std::uint8_t)
ARRAY_OF(std::uint16_t)
ARRAY_OF(std::uint32_t)
ARRAY_OF(std::string)
#undef ARRAY_OF

}  // namespace Quon::BinarySheet
