#include "masterdata/GroupAccessor.h"

#include <any>
#include <chrono>

namespace Quon::BinarySheet {

const std::map<DataType, std::type_index> GroupAccessorManager::DataTypeToSystemType{
    {DataType::Boolean, typeid(bool)},
    {DataType::Int8, typeid(std::int8_t)},
    {DataType::Int16, typeid(std::int16_t)},
    {DataType::Int32, typeid(std::int32_t)},
    {DataType::Int64, typeid(std::int64_t)},
    {DataType::UInt8, typeid(std::uint8_t)},
    {DataType::UInt16, typeid(std::uint16_t)},
    {DataType::UInt32, typeid(std::uint32_t)},
    {DataType::UInt64, typeid(std::uint64_t)},
    {DataType::String, typeid(std::string)},
    {DataType::DateTime, typeid(std::chrono::sys_seconds)},
    {DataType::Array, typeid(std::vector<std::any>)},
};
const std::map<std::type_index, DataType> GroupAccessorManager::SystemTypeToDataType = [] {
    std::map<std::type_index, DataType> turned;
    for (const auto& [dataType, systemType] : DataTypeToSystemType) turned.emplace(systemType, dataType);
    return turned;
}();

void GroupAccessorManager::LoadBinarySheet(std::uint32_t groupID, SheetFile binary, const RowType& type,
                                           std::size_t accessorCapacity) {
    auto& group = groupAccessors[groupID];
    if (!group) group = type.makeGroup(groupID, accessorCapacity);
    if (group) group->LoadBinarySheet(groupID, std::move(binary), type);
}

}  // namespace Quon::BinarySheet
