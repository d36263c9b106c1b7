#pragma once

#include <vector>

#include "engine/List.h"
#include "gameplay_common/QuestData.h"

/// The player's quests of one chapter, in the order in which the server tells them.
struct QuestChapter {
    static constexpr std::uint32_t Emergency = 99, FirstEvent = 101;

    std::uint32_t Id = 0;
    std::vector<QuestData::Ptr> Quests;
    bool IsCleared = false;

    bool IsEvent() const { return Id >= FirstEvent; }
    /// The latest chapter first. The first emergency that the player hasn't answered yet stands before all, by itself.
    static std::vector<QuestChapter> Sort(const engine::List<Ostravins::WebApi::Container::QuestBody>& bodies,
                                          const TableContainer& tables);
};
