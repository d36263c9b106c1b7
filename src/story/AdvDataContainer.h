#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <vector>

#include "engine/List.h"
#include "masterdata/StoryRows.h"
#include "webapi/PlayerRecords.h"

namespace Quon::BinarySheet {
template <class T>
class Accessor;
}

/// The stories that a cleared quest, an entered world or a reached level brings, and that the player has not read yet.
/// Each is handed out once.
class AdvDataContainer {
public:
    using AdvData = Ostravins::Master::AdvData;
    using Stories = engine::List<Ostravins::WebApi::Container::Story>;

    void Make(const Stories& stories, const Quon::BinarySheet::Accessor<AdvData>& sheet);
    /// Of one trigger; none where nothing is due.
    const std::vector<AdvData>* GetAdvDataList(std::uint32_t triggerType) const;

    // --- the first one that is due; a row that names no quest, world or job is for all of them
    bool TryGetUnreadQuest(std::uint32_t questId, AdvData& resData);
    bool TryGetUnreadWorld(std::uint32_t worldId, AdvData& resData);
    bool TryGetUnreadJobLv(std::uint32_t jobId, std::uint32_t level, AdvData& resData);

private:
    bool Take(std::uint32_t triggerType, const std::function<bool(const AdvData&)>& isDue, AdvData& resData);
    std::map<std::uint32_t, std::vector<AdvData>> advDataDict;  // by trigger, in the order of the sheet
};
