#pragma once

#include <cstdint>
#include <string>
#include <vector>

class SceneHome;
class TableContainer;
class itemSetIcon;
namespace Ostravins::Master {
struct DailyMissionList;
struct MissionList;
}  // namespace Ostravins::Master
namespace Ostravins::WebApi::Container {
struct DailyMission;
struct Mission;
}  // namespace Ostravins::WebApi::Container

/// A mission as the player's list and its window show it.
struct MissionData {
    enum class State : std::uint32_t { Open = 0, Achieved = 1, Received = 3 };

    std::uint32_t Id = 0;
    bool IsDaily = false;
    State Status{};
    std::uint32_t Num = 0, NumMax = 1;
    bool IsNew = false;
    int SortNo = 0;
    std::string Type, Name, Condition, Reward, Hint;
    std::uint32_t ItemSetId = 0;  // what it gives, but for daily ones
    bool GivesCrystals = false;   // else a daily one gives experience
    std::uint32_t RewardValue = 0;
    std::uint32_t JoinPageId = 0;  // where it can be done
    std::string LockMessage;       // what the player must reach first

    bool IsLocked() const { return !LockMessage.empty(); }
    /// Daily ones are paid as they are reached.
    bool HasRewardWaiting() const { return Status == State::Achieved && !IsDaily; }
    /// Shows what it gives, if that has an icon, and tells how much of it there is.
    std::uint32_t ShowReward(itemSetIcon& icon, const SceneHome& home) const;

    /// What can be received comes first, then what is new.
    static std::vector<MissionData> Missions(const TableContainer& tables);
    /// Those of today that nobody has rewarded yet.
    static std::vector<MissionData> DailyMissions(const TableContainer& tables);

private:
    static void SortMissionData(std::vector<MissionData>& list);
    static void SortDailyData(std::vector<MissionData>& list);
    static MissionData Make(const Ostravins::WebApi::Container::Mission& mission,
                            const Ostravins::Master::MissionList& row, const TableContainer& tables);
    static MissionData Make(const Ostravins::WebApi::Container::DailyMission& mission,
                            const Ostravins::Master::DailyMissionList& row, const TableContainer& tables);
};
