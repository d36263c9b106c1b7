#pragma once
// A table that is split over several sheets: a look-up tries them in the order they were loaded.

#include <map>
#include <memory>
#include <typeindex>
#include <vector>

#include "masterdata/Accessor.h"
#include "masterdata/Row.h"

namespace Quon::BinarySheet {

class IGroupAccessorHelper {
public:
    virtual ~IGroupAccessorHelper() = default;
    virtual int GetNumRows() const = 0;
    virtual int GetNumColumns() const = 0;
    /// Ignored when the id is another group's; a file that is no sheet is dropped.
    virtual void LoadBinarySheet(std::uint32_t groupID, SheetFile binary, const RowType& type) = 0;
};

/// The finds return the sheet that holds the row, through which its texts are read, or none.
template <class T>
class GroupAccessor : public IGroupAccessorHelper {
public:
    GroupAccessor(std::uint32_t groupID, std::size_t capacity) : groupID(groupID) { accessors.reserve(capacity); }

    int GetNumRows() const override {
        int rows = 0;
        for (const auto& accessor : accessors) rows += accessor->NumOfRows();
        return rows;
    }
    int GetNumColumns() const override { return accessors.empty() ? 0 : accessors.front()->NumOfColumns(); }
    void LoadBinarySheet(std::uint32_t id, SheetFile binary) {
        if (id == groupID) Add(std::make_shared<Accessor<T>>(std::move(binary)));
    }
    void LoadBinarySheet(std::uint32_t id, SheetFile binary, const RowType& type) override {
        if (id == groupID) Add(std::dynamic_pointer_cast<Accessor<T>>(type.makeAccessor(std::move(binary))));
    }

#define FIND(Name, Key) \
    const IAccessHelper* Name(Key key, T& row) const { return Find(&Accessor<T>::Name, key, row); }
#define FINDERS(F) \
    F(FindString, std::string_view) \
    F(FindInt8, std::int8_t) F(FindUInt8, std::uint8_t) \
    F(FindInt16, std::int16_t) F(FindUInt16, std::uint16_t) \
    F(FindInt24, std::int32_t) F(FindUInt24, std::uint32_t) \
    F(FindInt32, std::int32_t) F(FindUInt32, std::uint32_t) \
    F(FindInt64, std::int64_t) F(FindUInt64, std::uint64_t)
    FINDERS(FIND)
#undef FINDERS
#undef FIND
    const IAccessHelper* FindCompositeKey(std::uint32_t key, std::uint32_t secondary, T& row) const {
        return FindUInt64(IAccessHelper::CompositeKey(key, secondary), row);
    }

private:
    void Add(std::shared_ptr<Accessor<T>> accessor) {
        if (accessor && accessor->IsValid()) accessors.push_back(std::move(accessor));
    }
    template <class Key>
    const IAccessHelper* Find(bool (Accessor<T>::*find)(Key, T&) const, Key key, T& row) const {
        for (const auto& accessor : accessors)
            if (((*accessor).*find)(key, row)) return accessor.get();
        row = {};
        return nullptr;
    }

    std::uint32_t groupID;
    std::vector<std::shared_ptr<Accessor<T>>> accessors;
};

class GroupAccessorManager {
public:
    /// The value types of columns and back. Numbers of 24 bits have none of their own.
    static const std::map<DataType, std::type_index> DataTypeToSystemType;
    static const std::map<std::type_index, DataType> SystemTypeToDataType;

    /// The first sheet of a group makes the group.
    void LoadBinarySheet(std::uint32_t groupID, SheetFile binary, const RowType& type, std::size_t accessorCapacity);
    template <class T>
    const GroupAccessor<T>* GetGroupAccessor(std::uint32_t groupID) const {
        const auto it = groupAccessors.find(groupID);
        return it == groupAccessors.end() ? nullptr : dynamic_cast<const GroupAccessor<T>*>(it->second.get());
    }
    void Dispose() { groupAccessors.clear(); }

private:
    std::map<std::uint32_t, std::unique_ptr<IGroupAccessorHelper>> groupAccessors;
};

}  // namespace Quon::BinarySheet
