#pragma once

#include <string>
#include <vector>

#include "ui/HomeSortFilter.h"
#include "webapi/SocialRecords.h"

namespace Ostravins {
enum class FriendSortType : int { LastLogin, TotalPower, JobLevel };
}

/// Sorts the friends, and shows only those who are friends in the messenger as well, or only the others.
class HomeFriendSortFilter : public HomeSortFilter {
public:
    using Users = std::vector<Ostravins::WebApi::Container::UserData>;

    void Init() override;
    void SetFriends(Users value);
    /// Told the chosen ones when the player says OK.
    void SetSortFriends(engine::Callback<void(const Users&)> callback) { friendsList = std::move(callback); }
    Users SortFriends() const;
    bool GetIsOnFilter() const;
    Ostravins::FriendSortType SortType() const { return sortType; }
    /// As the header names it.
    std::string SortText() const;
    void OnExecute() override;
    void OnReset() override;

private:
    void RefineFriends();

    PARTS(BaseToggle, sort, "listRows/sortListItems0/");
    PARTS(BaseToggle, refine, "listRows/filerListItems0/");
    PART(engine::Text, sortTypeText, "listRows/sortListItems0/title");
    PART(engine::ToggleGroup, sortGroup, "listRows/sortListItems0");
    Ostravins::FriendSortType sortType = Ostravins::FriendSortType::LastLogin;
    Users friends, shown;
    engine::Callback<void(const Users&)> friendsList;
};
