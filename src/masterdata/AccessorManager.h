#pragma once

#include <memory>
#include <unordered_map>

#include "masterdata/Accessor.h"
#include "masterdata/GroupAccessor.h"

namespace Quon::BinarySheet {

template <class T>
std::shared_ptr<IAccessHelper> MakeAccessor(SheetFile binary) {
    return std::shared_ptr<IAccessHelper>(new Accessor<T>(std::move(binary)));
}
/// A row's kind, for sheets that stand alone and for those of a group.
template <class T>
inline constexpr RowType rowType{
    &T::Table, &MakeAccessor<T>,
    [](std::uint32_t groupID, std::size_t capacity) -> std::unique_ptr<IGroupAccessorHelper> {
        return std::make_unique<GroupAccessor<T>>(groupID, capacity);
    }};

/// Sheets by their id. Whoever takes an accessor keeps it, also when the registry is gone.
class AccessorManager {
public:
    explicit AccessorManager(std::size_t capacity = 0) { accessors.reserve(capacity); }

    static std::shared_ptr<IAccessHelper> CreateAccessorInstance(SheetFile binary, const RowType& type) {
        return type.makeAccessor(std::move(binary));
    }
    /// False when the id is taken: the first sheet stays.
    bool RegisterAccessor(std::uint32_t id, std::shared_ptr<IAccessHelper> accessor) {
        return accessors.emplace(id, std::move(accessor)).second;
    }
    bool UnregisterAccessor(std::uint32_t id) { return accessors.erase(id) != 0; }
    std::shared_ptr<IAccessHelper> GetAccessor(std::uint32_t id) const {
        const auto it = accessors.find(id);
        return it == accessors.end() ? nullptr : it->second;
    }
    /// None when the sheet has rows of another kind.
    template <class T>
    std::shared_ptr<Accessor<T>> GetAccessor(std::uint32_t id) const {
        return std::dynamic_pointer_cast<Accessor<T>>(GetAccessor(id));
    }
    void Dispose() { accessors.clear(); }

private:
    std::unordered_map<std::uint32_t, std::shared_ptr<IAccessHelper>> accessors;
};

}  // namespace Quon::BinarySheet
