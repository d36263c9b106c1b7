#include "localworld/relay/RoomTables.h"

#include "localworld/data/SheetWriter.h"
#include "masterdata/BattleRows.h"
#include "masterdata/MasterSet.h"

namespace localworld {

const Quon::BinarySheet::AccessorManager& RoomSheets() {
    static const auto sheets = [] {
        auto all = std::make_unique<Quon::BinarySheet::AccessorManager>();
        auto made = MakeMasterSheets();
        std::size_t next = 0;
        for (const auto& info : Ostravins::TableDefines::allMasterInfos) {
            const auto bytes = std::make_shared<const std::vector<std::uint8_t>>(std::move(made[next++].bytes));
            all->RegisterAccessor(info.ID,
                                  Quon::BinarySheet::AccessorManager::CreateAccessorInstance(bytes, *info.Type));
        }
        return all;
    }();
    return *sheets;
}

const TableContainer& RoomTables() {
    static const auto tables = [] {
        auto container = std::make_unique<TableContainer>();
        container->Reload(RoomSheets());
        return container;
    }();
    return *tables;
}

const Ostravins::OstravinsBattleDefine& RoomConstants() {
    static const auto constants = [] {
        Ostravins::OstravinsBattleDefine define;
        if (const auto& sheet = RoomTables().BattleDefinesAccessor()) define.LoadFromMaster(*sheet);
        return define;
    }();
    return constants;
}

}  // namespace localworld
