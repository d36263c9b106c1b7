#pragma once

#include <unordered_map>
#include <vector>

#include "masterdata/EnemyRows.h"

/// What the enemies of one time line can do, in the order of the sheet.
class EnemyActionDataByTimeLine {
public:
    using Row = Ostravins::Master::EnemyActionList;

    void Add(const Row& row) { tableDatas.push_back(row); }
    bool GetData(std::uint32_t actionId, Row& row) const;
    void Clear() { tableDatas.clear(); }
    const std::vector<Row>& GetList() const { return tableDatas; }

private:
    std::vector<Row> tableDatas;
};

/// Enemies ask for their actions all the time, so these stand ready by time line. A group never goes: its list is
/// emptied and filled again, and who holds it sees the new one.
class EnemyActionListTable {
public:
    using Row = EnemyActionDataByTimeLine::Row;

    void Clear();
    void Add(const Row& row) { map[row.TimeLineGroupId].Add(row); }
    bool GetActionData(std::uint32_t timeLineGroupId, std::uint32_t actionId, Row& row) const;
    const std::vector<Row>* GetList(std::uint32_t timeLineGroupId) const;

private:
    std::unordered_map<std::uint32_t, EnemyActionDataByTimeLine> map;
};
