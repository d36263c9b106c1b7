#include "masterdata/EnemyActionListTable.h"

bool EnemyActionDataByTimeLine::GetData(std::uint32_t actionId, Row& row) const {
    for (const Row& data : tableDatas)
        if (data.ActionId == actionId) return row = data, true;
    return row = {}, false;
}

void EnemyActionListTable::Clear() {
    for (auto& [group, actions] : map) actions.Clear();
}

bool EnemyActionListTable::GetActionData(std::uint32_t timeLineGroupId, std::uint32_t actionId, Row& row) const {
    const auto it = map.find(timeLineGroupId);
    if (it != map.end()) return it->second.GetData(actionId, row);
    return row = {}, false;
}

const std::vector<EnemyActionListTable::Row>* EnemyActionListTable::GetList(std::uint32_t timeLineGroupId) const {
    const auto it = map.find(timeLineGroupId);
    return it == map.end() ? nullptr : &it->second.GetList();
}
