#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "gameplay_common/QuestType.h"

class TableContainer;
namespace Ostravins {
enum class RewardCategory : int;
namespace Master {
struct QuestBattleList;
}
namespace WebApi::Container {
struct QuestBody;
}
}  // namespace Ostravins

/// A quest as the town's screens show it: what the master data say of it, and how far the player has come.
class QuestData {
public:
    using Ptr = std::shared_ptr<QuestData>;
    using QuestType = Ostravins::QuestType;

    /// From the player's own record. None for a quest that the master data don't have.
    static Ptr CreateQuestData(const Ostravins::WebApi::Container::QuestBody& body, const TableContainer& tables);
    /// For a quest met in a room or an invitation, where the player's record isn't at hand.
    static Ptr CreateQuestData(std::uint32_t questId, const TableContainer& tables, std::uint32_t finishDate = 0);

    /// Whom to defeat; the screens ask for it when they show it.
    void SetDetailText(const TableContainer& tables);
    /// 2 for the best of the three ranks that the best time can earn.
    int GetClearRank(const TableContainer& tables) const;
    /// "2 days", "5 h" or "40 min"; without days, "51 h".
    static std::string GetRestTime(std::uint32_t endTime, bool inDays);
    /// An end in years is no news.
    static bool EndsSoon(std::uint32_t endTime);

    std::uint32_t ID = 0, Chapter = 0;
    QuestType Type{};
    std::string Name, Content;
    std::string Place, MapImageName, ThumbnailName;
    bool IsNew = false;
    std::uint32_t ClearCount = 0, QuestState = 1;
    int Difficulty = 0;
    std::uint32_t AverageLevel = 0, SortId = 0;
    int Time = 0;                  // to clear it, in seconds
    std::uint32_t BestTime = 0;    // the player's, in seconds
    std::uint32_t EndTime = 0;     // Unix time until which the player can take it; 0: always
    std::uint32_t FinishDate = 0;  // Unix time at which its recruitment ends
    std::uint32_t Gold = 0, Crystal = 0;
    // --- what else the first clear gives: three lists of the same length
    std::vector<Ostravins::RewardCategory> FirstRewardCategory;
    std::vector<std::uint32_t> FirstRewardParam, FirstRewardParamValue;

    std::string Destination;
    bool IsBossNone = false;
    int TargetDefeateNum = 0;
    std::uint16_t BossLevel = 0;

private:
    static Ptr Create(std::uint32_t id, const TableContainer& tables, std::uint32_t clears = 0);
    void SetQuestDetailText(const Ostravins::Master::QuestBattleList& quest);
    void SetQuestData(const Ostravins::Master::QuestBattleList& quest, const TableContainer& tables);
};
