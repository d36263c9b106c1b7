/*
 * Sorts story rows by what triggers them and hands each one out at most once per Make. The TryGet
 * methods differ only in the trigger and condition they pass to Take, which removes the row it
 * returns.
 */
#include "story/AdvDataContainer.h"

#include <algorithm>

#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/Accessor.h"
#include "masterdata/Keywords.h"

namespace Trigger = Ostravins::Master::AdvTriggerEnumerate;

namespace {

// A first argument of 0 fits any id.
bool IsMeant(const AdvDataContainer::AdvData& row, std::uint32_t id) {
    return row.TriggerArg1 == 0 || row.TriggerArg1 == id;
}

}  // namespace

void AdvDataContainer::Make(const Stories& stories, const Quon::BinarySheet::Accessor<AdvData>& sheet) {
    advDataDict.clear();
    AdvData row;
    // Runs until GetRow fails. Rows whose event story the check reports as on a step are left out.
    for (int i = 0; sheet.GetRow(i, row); ++i)
        if (!Ostravins::OstravinsSystemUtil::IsOnEventStoryStep(row.EventStoryID, stories))
            advDataDict[row.TriggerType].push_back(row);
}

// Null if the type had no rows at Make; once all are taken the list is empty instead.
const std::vector<AdvDataContainer::AdvData>* AdvDataContainer::GetAdvDataList(std::uint32_t triggerType) const {
    const auto found = advDataDict.find(triggerType);
    return found == advDataDict.end() ? nullptr : &found->second;
}

bool AdvDataContainer::TryGetUnreadQuest(std::uint32_t questId, AdvData& resData) {
    return Take(
        Trigger::Quest, [=](const AdvData& row) { return IsMeant(row, questId); }, resData);
}

bool AdvDataContainer::TryGetUnreadWorld(std::uint32_t worldId, AdvData& resData) {
    return Take(
        Trigger::World, [=](const AdvData& row) { return IsMeant(row, worldId); }, resData);
}

bool AdvDataContainer::TryGetUnreadJobLv(std::uint32_t jobId, std::uint32_t level, AdvData& resData) {
    // The level is a minimum: a row with 20 is due at 25, not at 19.
    const auto isDue = [=](const AdvData& row) { return IsMeant(row, jobId) && row.TriggerArg2 <= level; };
    return Take(Trigger::JobLv, isDue, resData);
}

bool AdvDataContainer::Take(std::uint32_t triggerType, const std::function<bool(const AdvData&)>& isDue,
                            AdvData& resData) {
    resData = {};
    const auto list = advDataDict.find(triggerType);
    if (list == advDataDict.end()) return false;
    // The earliest in sheet order wins if several are due.
    const auto row = std::ranges::find_if(list->second, isDue);
    if (row == list->second.end()) return false;
    // Copied before the erase, which invalidates the iterator.
    resData = *row;
    list->second.erase(row);
    return true;
}
