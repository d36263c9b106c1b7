/*
 * Holds one search's friends together with the toggles that filter and order them. The screen sets
 * the friends and an action, the player changes toggles, and OnExecute confirms the order and runs
 * the action. GetSortList can then be asked for the result, while the stored friends stay
 * complete.
 */
#pragma once

#include <vector>

#include "masterdata/QuestRows.h"
#include "ui/HomeSortFilter.h"
#include "webapi/SocialRecords.h"

/// A friend who is in an open world now.
struct HomeWorldSearchPlayerUICtrl_FriendInfo {
    Ostravins::WebApi::Container::UserData Friend;
    // Its rNum settles the order between friends who are otherwise equal.
    Ostravins::WebApi::Container::WorldExtra extra;
    // The level and map filters read this row, and so does the order by level.
    Ostravins::Master::WorldBattleList battleList;
};

/// Which friends' worlds the search shows, and in which order. Its settings last as long as the search.
class PlayerSearchSortFilter : public HomeSortFilter {
public:
    using FriendInfo = HomeWorldSearchPlayerUICtrl_FriendInfo;
    using Friends = std::vector<FriendInfo>;
    // The values are the positions of the order toggles.
    enum class FriendSortType : int { Level, TotalPower };
    // The values pick the toggle list in TogglesOf; Max only ends the range and has no toggles.
    enum class FilterType : int { Category, Map, Level, Max };

    void Init() override;
    void SetFriendInfo(Friends friends);
    void Forget();
    /// Runs when the player has chosen.
    void SetSortList(engine::Action action) { setSortList = std::move(action); }
    Friends GetSortList() const;
    bool IsFilterActive() const;
    FriendSortType CurSortType() const { return curSortType; }
    void UpdateFilter();
    void OnExecute() override;
    void OnReset() override;

private:
    using Toggles = std::vector<engine::Ref<BaseToggle>>;
    const Toggles& TogglesOf(FilterType type) const;
    static bool Passes(FilterType type, int toggle, const FriendInfo& info);

    PARTS(BaseToggle, categoryTglList, "listRows/filerListItems0/");
    PARTS(BaseToggle, mapTglList, "listRows/filerListItems1/");
    PARTS(BaseToggle, levelTglList, "listRows/filerListItems2/");
    PARTS(BaseToggle, orderTgl, "listRows/sortListItems0/");
    PART(engine::Text, orderTitle, "listRows/sortListItems0/title");
    PART(engine::ToggleGroup, orderGroup, "listRows/sortListItems0");

    Friends friendsInfo;
    // curSortType is the order in force, tmpSortType the one picked but not yet confirmed.
    FriendSortType curSortType = FriendSortType::Level, tmpSortType = FriendSortType::Level;
    engine::Action setSortList;
};
