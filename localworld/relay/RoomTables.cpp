#include "localworld/relay/RoomTables.h"

#include "engine/ServerClock.h"
#include "framework/TimeBase.h"
#include "localworld/data/SheetWriter.h"
#include "masterdata/BattleRows.h"
#include "masterdata/MasterSet.h"
#include "masterdata/QuestRows.h"

namespace localworld {

const Quon::BinarySheet::AccessorManager& RoomSheets() {
    static const auto sheets = [] {
        auto all = std::make_unique<Quon::BinarySheet::AccessorManager>();
        auto made = MakeMasterSheets();
        std::size_t next = 0;
        for (const auto& info : Ostravins::TableDefines::allMasterInfos) {
            const auto bytes = std::make_shared<const std::vector<std::uint8_t>>(std::move(made[next++].bytes));
            all->RegisterAccessor(
                info.ID, Quon::BinarySheet::AccessorManager::CreateAccessorInstance(bytes, *info.Type));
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

std::vector<Ostravins::Master::CampaignMasterData> RoomCampaigns() {
    auto campaigns = RoomTables().All<Ostravins::Master::CampaignMasterData>();
    std::erase_if(campaigns, [now = engine::ServerTicks()](const auto& one) {
        return one.IsActive != 1 || Quon::TimeBase::GetDateTimeFromUnixTime(one.StartTime) > now ||
               Quon::TimeBase::GetDateTimeFromUnixTime(one.EndTime) < now;
    });
    return campaigns;
}

}  // namespace localworld
