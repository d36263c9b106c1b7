#pragma once
// The typed view of one sheet: finds rows by their key and copies them out.

#include "engine/List.h"
#include "masterdata/IAccessHelper.h"

namespace Quon::BinarySheet {

template <class T>
class Accessor : public IAccessHelper {
    static_assert(std::is_trivially_copyable_v<T>);

public:
    explicit Accessor(SheetFile file) : IAccessHelper(std::move(file)) {}
    explicit Accessor(std::vector<std::uint8_t> file)
        : Accessor(std::make_shared<const std::vector<std::uint8_t>>(std::move(file))) {}

    T Zero() const { return {}; }

    /// Each is true with a copy of the row, or false with a row of zeros.
    bool FindString(std::string_view key, T& row) const { return Copy(FindStringKey(key), row); }
    bool FindInt8(std::int8_t key, T& row) const { return Copy(FindKey(key), row); }
    bool FindUInt8(std::uint8_t key, T& row) const { return Copy(FindKey(key), row); }
    bool FindInt16(std::int16_t key, T& row) const { return Copy(FindKey(key), row); }
    bool FindUInt16(std::uint16_t key, T& row) const { return Copy(FindKey(key), row); }
    bool FindInt24(std::int32_t key, T& row) const { return Copy(FindInt24Key(key), row); }
    bool FindUInt24(std::uint32_t key, T& row) const { return Copy(FindUInt24Key(key), row); }
    bool FindInt32(std::int32_t key, T& row) const { return Copy(FindKey(key), row); }
    bool FindUInt32(std::uint32_t key, T& row) const { return Copy(FindKey(key), row); }
    bool FindInt64(std::int64_t key, T& row) const { return Copy(FindKey(key), row); }
    bool FindUInt64(std::uint64_t key, T& row) const { return Copy(FindKey(key), row); }
    /// The index of the row, or -1.
    int FindUInt64RetIndex(std::uint64_t key, T& row) const {
        const std::uint8_t* found = FindKey(key);
        Copy(found, row);
        return IndexOf(found);
    }
    bool FindCompositeKey(std::uint32_t key, std::uint32_t secondary, T& row) const {
        return FindUInt64(CompositeKey(key, secondary), row);
    }
    int FindCompositeKeyRetIndex(std::uint32_t key, std::uint32_t secondary, T& row) const {
        return FindUInt64RetIndex(CompositeKey(key, secondary), row);
    }

    bool GetRow(int index, T& row) const { return Copy(RowAt(index), row); }
    /// All keys in the order of the rows; absent when keys are not of that type.
    template <class I>
    engine::List<I> GetAllIDs(DataType dataType) const {
        if (!KeyIs(dataType)) return engine::Absent;
        engine::List<I> ids(static_cast<std::size_t>(NumOfRows()));
        const std::size_t bytes = std::min(sizeof(I), RowDataBytes());
        for (int i = 0; i < NumOfRows(); ++i) std::memcpy(&ids[static_cast<std::size_t>(i)], RowAt(i), bytes);
        return ids;
    }

private:
    bool Copy(const std::uint8_t* from, T& row) const {
        if (from && sizeof(T) <= RowDataBytes()) {
            std::memcpy(static_cast<void*>(&row), from, sizeof(T));
            return true;
        }
        row = {};
        if (from) std::memcpy(static_cast<void*>(&row), from, std::min(sizeof(T), RowDataBytes()));
        return from != nullptr;
    }
};

}  // namespace Quon::BinarySheet
