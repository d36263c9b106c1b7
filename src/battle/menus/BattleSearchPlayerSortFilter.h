#pragma once

#include <vector>

#include "battle/players/RoomMembers.h"
#include "ui/HomeSortFilter.h"

class PlayerManager;
class TableContainer;

/// Which players of an open world the search shows, and in which order.
class BattleSearchPlayerSortFilter : public HomeSortFilter {
public:
    using UserInfo = PlayerManager_UserInfo;
    using UserInfos = std::vector<UserInfo>;
    enum class SortType : int { Level, Score };
    enum class FilterType : int { LevelRange, JobRole, PartyCondition, Max };

    /// Everybody who is there, the own player last; or those with whom a party could be formed.
    static UserInfos GetDefaultUserInfos(const PlayerManager& players, bool isPartyWisher, int partyLimit);

    void Init() override;
    void SetTables(const TableContainer* value) { tables = value; }
    void SetUserInfos(UserInfos value);
    void SetExecuteCallback(engine::Action callback) { executeCallback = std::move(callback); }
    UserInfos GetUserInfos() const;
    bool IsFilterActive() const;
    SortType CurSortType() const { return curSortType; }
    void OnExecute() override;
    void OnReset() override;
    /// Closes it with what was chosen the last time.
    void Cancel() override;
    void RevertCondition();

private:
    using Toggles = std::vector<engine::Ref<BaseToggle>>;
    const Toggles& TogglesOf(FilterType type) const;
    bool Passes(FilterType type, std::size_t toggle, const UserInfo& info) const;
    void UpdateFilter();

    PARTS(BaseToggle, levelTglList, "listRows/filerListItems0/");
    PARTS(BaseToggle, roleTglList, "listRows/filerListItems1/");
    PARTS(BaseToggle, partyTglList, "listRows/filerListItems2/");
    PARTS(BaseToggle, orderTgl, "listRows/sortListItems0/");
    PART(engine::Text, orderTitle, "listRows/sortListItems0/title");
    PART(engine::ToggleGroup, orderGroup, "listRows/sortListItems0");
    const TableContainer* tables = nullptr;
    SortType curSortType = SortType::Level, tmpSortType = SortType::Level;
    std::vector<bool> conditions;  // of all filters' toggles, as they were executed
    UserInfos userInfos;
    engine::Action executeCallback;
};
