#pragma once
// The bytes of one sheet, without knowing its rows. A sheet is read in place: rows of fixed size, sorted by their key,
// whose text and array cells point into the same bytes. Whatever the bytes say, nothing is read outside them.

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace Quon::BinarySheet {

enum class DataType : std::uint8_t {
    Boolean, Int8, Int16, Int24, Int32, Int64, UInt8, UInt16, UInt24, UInt32, UInt64,
    String = 16, DateTime = 17, Array = 128
};

struct Header {
    static constexpr std::uint32_t Magic = 0x786E6962;  // "binx"
    std::uint32_t magic, version;
    std::uint32_t size;  // where the body begins; every other offset counts from there
    std::uint32_t pad;
};

struct Body {
    std::uint32_t sheetOffset, columnBytes;
    std::int32_t numRows, numColumns;
    std::uint32_t columnInfoOffset, sheetNameOffset;
    std::int32_t primaryKeyIndex;
    std::uint32_t pad;
};

struct ColumnInfo {
    DataType dataType;
    std::uint8_t pad;
    std::uint16_t columnOffset;
    std::uint32_t nameOffset;
};

using SheetFile = std::shared_ptr<const std::vector<std::uint8_t>>;

class IAccessHelper {
public:
    virtual ~IAccessHelper() = default;
    IAccessHelper(const IAccessHelper&) = delete;
    IAccessHelper& operator=(const IAccessHelper&) = delete;

    bool IsValid() const { return valid; }
    std::string SheetName() const { return GetString(info.sheetNameOffset); }
    int NumOfRows() const { return info.numRows; }
    int NumOfColumns() const { return info.numColumns; }
    bool IsSameVersion(std::uint32_t version) const { return version == headerVersion; }
    static constexpr int GetArrayLength(std::uint32_t cell) { return static_cast<int>(cell >> 24); }
    /// A second part of 65536 or more reaches into the first.
    static constexpr std::uint64_t CompositeKey(std::uint32_t key, std::uint32_t secondary) {
        return std::uint64_t{key} << 16 | secondary;
    }

    /// The text of a cell inside the sheet's own bytes, good as long as the sheet. No text and an empty text differ in
    /// data(), which is null for none.
    std::string_view GetText(std::uint32_t cell) const { return TextAt(cell & OffsetMask); }
    std::string GetString(std::uint32_t cell) const { return std::string(GetText(cell)); }
    /// These fill the caller's list as far as it reaches and return the number of elements. A missing text leaves its
    /// element as it was.
    int GetStringArray(std::uint32_t cell, std::span<std::string> result) const;
    template <class T>
    requires std::is_arithmetic_v<T>
    int GetIntegerArray(std::uint32_t cell, std::span<T> result) const {
        const auto elements = ArrayAt(cell, sizeof(T), result.size());
        if (!elements.empty()) std::memcpy(result.data(), elements.data(), elements.size());
        return static_cast<int>(elements.size() / sizeof(T));
    }
    int GetInt24Array(std::uint32_t cell, std::span<std::int32_t> result) const;
    int GetUInt24Array(std::uint32_t cell, std::span<std::uint32_t> result) const;

    /// The row with that number as its key, however wide the sheet's keys are; -1 for none.
    int FindIndex(std::uint64_t key) const;
    /// The first bytes of a row; false for one that the sheet does not have.
    bool CopyRow(int index, void* row, std::size_t bytes) const;

    /// True when every row carries the right checksum of `preCrc` and its bytes.
    bool DeepValidation(std::span<const std::uint8_t> preCrc) const;
    /// Lets the bytes go: afterwards nothing is found.
    void Dispose();

protected:
    static constexpr std::uint32_t OffsetMask = 0xFFFFFF;
    static constexpr std::uint32_t CrcBytes = 4;

    explicit IAccessHelper(SheetFile file);

    template <class T>
    static T Load(const std::uint8_t* bytes) {
        T value;
        std::memcpy(&value, bytes, sizeof(T));
        return value;
    }
    std::size_t RowDataBytes() const { return info.columnBytes < CrcBytes ? 0 : info.columnBytes - CrcBytes; }
    /// None for a row that the sheet does not have.
    const std::uint8_t* RowAt(int index) const {
        if (index < 0 || index >= info.numRows) return nullptr;
        return rows + static_cast<std::size_t>(index) * info.columnBytes;
    }
    int IndexOf(const std::uint8_t* row) const { return row ? static_cast<int>((row - rows) / info.columnBytes) : -1; }

    /// The row whose key cell, as `read` takes it from `width` bytes, is `key`; or none.
    template <class Key, class Read>
    const std::uint8_t* FindKey(Key key, std::size_t width, Read read) const {
        if (info.numRows == 0 || width > info.columnBytes - keyOffset) return nullptr;
        const std::uint8_t* row = rows;
        // No branch hangs on what is read: a wrong guess costs more than the step. Clang would make one of a choice,
        // but not of an index.
        for (std::size_t count = static_cast<std::size_t>(info.numRows); count > 1;) {
            const std::size_t half = count / 2;
            const std::uint8_t* const next[] = {row, row + half * info.columnBytes};
            row = next[read(next[1] + keyOffset) <= key];
            count -= half;
        }
        return read(row + keyOffset) == key ? row : nullptr;
    }
    template <class Key>
    const std::uint8_t* FindKey(Key key) const {
        return FindKey(key, sizeof(Key), Load<Key>);
    }
    const std::uint8_t* FindInt24Key(std::int32_t key) const;
    const std::uint8_t* FindUInt24Key(std::uint32_t key) const;
    const std::uint8_t* FindStringKey(std::string_view key) const;
    bool KeyIs(DataType type) const { return keyType == type; }

private:
    std::string_view TextAt(std::uint32_t offset) const;
    /// The bytes of the elements that lie in the sheet, at most `limit` elements.
    std::span<const std::uint8_t> ArrayAt(std::uint32_t cell, std::size_t elementSize, std::size_t limit) const;
    bool ReadHeaders();

    SheetFile file;
    std::span<const std::uint8_t> body;
    const std::uint8_t* rows = nullptr;
    Body info{};
    std::uint32_t headerVersion = 0;
    std::uint32_t keyOffset = 0;
    DataType keyType{};
    bool valid = false;
};

/// Any way to name a sheet: the accessor, its address or whoever shares it. None reads as no text.
class SheetRef {
public:
    SheetRef(const IAccessHelper& helper) : helper(&helper) {}
    SheetRef(const IAccessHelper* helper) : helper(helper) {}
    template <class T>
    SheetRef(const std::shared_ptr<T>& helper) : helper(helper.get()) {}

    std::string Text(std::uint32_t cell) const { return helper ? helper->GetString(cell) : std::string(); }
    /// For integers and std::string; their own source holds them, since every row asks for some.
    template <class T>
    int Array(std::uint32_t cell, std::span<T> result) const;
    template <class T>
    std::vector<T> Array(std::uint32_t cell) const;

private:
    const IAccessHelper* helper;
};

}  // namespace Quon::BinarySheet
