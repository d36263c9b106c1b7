#include "masterdata/TableContainer.h"

#include <algorithm>
#include <utility>

#include "masterdata/AccessorManager.h"
#include "masterdata/AvatarRows.h"
#include "masterdata/BattleRows.h"
#include "masterdata/EnemyActionListTable.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/MasterSet.h"
#include "masterdata/MessageRows.h"
#include "masterdata/QuestRows.h"
#include "masterdata/ShopRows.h"
#include "masterdata/SoundRows.h"
#include "masterdata/StoryRows.h"
#include "masterdata/TableDefines.h"

using namespace Ostravins::Master;
using Ostravins::TableDefines;

namespace {
constexpr bool KnowsManySheets() {
#define SHEET(Name, IdName, sheet, Row, ...) {#Row, TableContainer::HasManySheets<Row>},
    constexpr std::pair<std::string_view, bool> kinds[] = {MASTER_SHEETS(SHEET)};
#undef SHEET
    return std::ranges::all_of(kinds, [&](const auto& kind) {
        return kind.second == (std::ranges::count(kinds, kind.first, &std::pair<std::string_view, bool>::first) > 1);
    });
}
static_assert(KnowsManySheets(), "HasManySheets must name the kinds of rows that several sheets have, and no others");
}  // namespace

struct TableContainer::Accessors {
#define ACCESSOR(Name, Row, id) std::shared_ptr<Quon::BinarySheet::Accessor<Row>> Name;
    TABLE_ACCESSORS(ACCESSOR)
#undef ACCESSOR
};
#define ACCESSOR(Name, Row, id) \
    const std::shared_ptr<Quon::BinarySheet::Accessor<Row>>& TableContainer::Name() const { return accessors->Name; }
TABLE_ACCESSORS(ACCESSOR)
#undef ACCESSOR

TableContainer::TableContainer()
    : accessors(engine::MakeOwn<Accessors>()), enemyActionListTable(engine::MakeOwn<EnemyActionListTable>()) {}
TableContainer::~TableContainer() = default;

void TableContainer::Reload(const Quon::BinarySheet::AccessorManager& accessorManager,
                            const Quon::BinarySheet::GroupAccessorManager*) {
#define ACCESSOR(Name, Row, id) accessors->Name = accessorManager.GetAccessor<Row>(TableDefines::id);
    TABLE_ACCESSORS(ACCESSOR)
#undef ACCESSOR
    sheets.clear();
    for (const auto& info : TableDefines::allMasterInfos)
        if (auto sheet = accessorManager.GetAccessor(info.ID))
            sheets.try_emplace(info.Type->table().name, std::move(sheet));

    enemyActionListTable->Clear();
    EnemyActionList row;
    for (int i = 0; accessors->EnemyActionListAccessor && accessors->EnemyActionListAccessor->GetRow(i, row); ++i)
        enemyActionListTable->Add(row);
}

const Quon::BinarySheet::IAccessHelper* TableContainer::SheetOf(std::string_view rowName) const {
    const auto found = sheets.find(rowName);
    return found == sheets.end() ? nullptr : found->second.get();
}

namespace {

/// Master data may lack a sheet; nothing is found in it then.
template <class T, class Row, class Find, class... Key>
bool FindIn(const std::shared_ptr<T>& accessor, Find find, Row& row, Key... key) {
    if (accessor) return ((*accessor).*find)(key..., row);
    return row = {}, false;
}

}  // namespace

#define LOOK_UP(bits, Name, accessor, Row)                                          \
    bool TableContainer::Name(std::uint##bits##_t id, Row& row) const {             \
        return FindIn(accessors->accessor, &Quon::BinarySheet::Accessor<Row>::FindUInt##bits, row, id); \
    }
TABLE_LOOK_UPS(LOOK_UP)
#undef LOOK_UP

#define LOOK_UP(Name, accessor, Row)                                                                     \
    bool TableContainer::Name(std::uint32_t id, std::uint32_t level, Row& row) const {                   \
        return FindIn(accessors->accessor, &Quon::BinarySheet::Accessor<Row>::FindCompositeKey, row, id, level); \
    }
TABLE_PAIR_LOOK_UPS(LOOK_UP)
#undef LOOK_UP

bool TableContainer::GetSystemDefines(SystemDefinesMaster& row) const {
    return FindIn(
        accessors->SystemDefinesAccessor, &Quon::BinarySheet::Accessor<SystemDefinesMaster>::FindUInt32, row, 1u);
}

bool TableContainer::GetWorldCampaignData(std::uint32_t groupId, std::uint32_t worldId, WorldCampaignData& row) const {
    for (int i = 0; accessors->WorldCampaignAccessor && accessors->WorldCampaignAccessor->GetRow(i, row); ++i)
        if (row.GroupID == groupId && row.WorldId == worldId) return true;
    return row = {}, false;
}

bool TableContainer::GetRewardBoxData(std::uint32_t boxId, std::vector<RewardData>& rows) const {
    rows.clear();
    RewardData row;
    int index =
        accessors->RewardDataAccessor ? accessors->RewardDataAccessor->FindCompositeKeyRetIndex(boxId, 1, row) : -1;
    if (index < 0) return false;
    do rows.push_back(row);
    while (accessors->RewardDataAccessor->GetRow(++index, row) && row.RewardboxID == boxId);
    return true;
}

bool TableContainer::GetEnemyActionData(std::uint32_t timeLineGroupId, std::uint32_t actionId,
                                        EnemyActionList& row) const {
    return enemyActionListTable->GetActionData(timeLineGroupId, actionId, row);
}

const std::vector<EnemyActionList>* TableContainer::GetEnemyActionList(std::uint32_t timeLineGroupId) const {
    return enemyActionListTable->GetList(timeLineGroupId);
}
