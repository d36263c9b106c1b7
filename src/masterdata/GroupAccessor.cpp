#include "masterdata/GroupAccessor.h"

namespace Quon::BinarySheet {

void GroupAccessorManager::LoadBinarySheet(std::uint32_t groupID, SheetFile binary, const RowType& type,
                                           std::size_t accessorCapacity) {
    auto& group = groupAccessors[groupID];
    if (!group) group = type.makeGroup(groupID, accessorCapacity);
    if (group) group->LoadBinarySheet(groupID, std::move(binary), type);
}

}  // namespace Quon::BinarySheet
