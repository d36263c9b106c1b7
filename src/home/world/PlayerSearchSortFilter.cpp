/*
 * Narrows and orders the friends found by a search. Toggles are read live: each change recounts
 * the matches through UpdateFilter, while GetSortList does the actual filtering and sorting on a
 * copy. The chosen order waits in tmpSortType until OnExecute takes it over and runs the action
 * set by the screen. Forget clears friends, toggles and order for a new search.
 */
#include "home/world/PlayerSearchSortFilter.h"

#include <algorithm>
#include <tuple>

#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "ui/BaseToggle.h"

REGISTER_COMPONENT(PlayerSearchSortFilter)

namespace {
constexpr int levelsInBand = 10;
}

const PlayerSearchSortFilter::Toggles& PlayerSearchSortFilter::TogglesOf(FilterType type) const {
    // Indexed by the value of FilterType, so the order must match the enum. Max has no entry and
    // must not be passed.
    const Toggles* const all[] = {&categoryTglList, &mapTglList, &levelTglList};
    return *all[static_cast<int>(type)];
}

void PlayerSearchSortFilter::Init() {
    HomeSortFilter::Init();
    SetUpModes([this] { return IsFilterActive(); });
    const char* titles[] = {"Msg_Guild_10019800", "Msg_Guild_10020100", "Msg_Guild_10020500"};
    // The shorter of the two counts is used, so a layout with fewer or more titles does not lead
    // past either end.
    for (std::size_t i = 0; i < std::min(titleTexts.size(), std::size(titles)); ++i)
        titleTexts[i]->SetText(MessageText(titles[i]));
    orderTitle->SetText(MessageText("Msg_Public_10016600"));
    // Texts go to as many toggles as there are texts, but the callback goes to every toggle.
    const auto setup = [this](const Toggles& toggles, std::initializer_list<std::string> texts) {
        for (std::size_t i = 0; i < std::min(toggles.size(), texts.size()); ++i) toggles[i]->SetText(texts.begin()[i]);
        for (const auto& toggle : toggles)
            toggle->SetCallback(engine::Bind(this, &PlayerSearchSortFilter::UpdateFilter));
    };
    setup(categoryTglList, {MessageText("Msg_Guild_10019900"), MessageText("Msg_Guild_10020000")});
    setup(mapTglList,
          {MessageText("Msg_Guild_10020200"), MessageText("Msg_Guild_10020300"), MessageText("Msg_Guild_10020400")});
    // No texts here, as the labels are worked out from the bands below; this call only sets the
    // callbacks.
    setup(levelTglList, {});
    for (std::size_t i = 0; i < levelTglList.size(); ++i) {
        // The first toggle reads 1 to 10, the third 21 to 30.
        const int below = static_cast<int>(i) * levelsInBand;
        levelTglList[i]->SetText(MessageText("Msg_Guild_10020600", below + 1, below + levelsInBand));
    }
    const char* orders[] = {"Msg_Guild_10018800", "Msg_Guild_10018900"};
    for (std::size_t i = 0; i < std::min(orderTgl.size(), std::size(orders)); ++i) {
        const auto type = static_cast<FriendSortType>(i);
        // Cleared first, so that setting the state below cannot call an earlier callback and
        // change tmpSortType.
        orderTgl[i]->SetCallback(nullptr);
        orderTgl[i]->SetText(MessageText(orders[i]));
        orderTgl[i]->SetGroup(orderGroup);
        orderTgl[i]->SetIsOn(type == curSortType);
        orderTgl[i]->SetCallback(engine::Bind(this, [this, type](int, bool isOn) {
            // In a group, choosing one order turns the other off; only the one turned on counts.
            // The list keeps its order until OnExecute.
            if (isOn) tmpSortType = type;
        }));
    }
    UpdateFilter();
}

// --- the list

void PlayerSearchSortFilter::SetFriendInfo(Friends friends) {
    friendsInfo = std::move(friends);
    UpdateFilter();  // a new search also changes how many there are
}

bool PlayerSearchSortFilter::Passes(FilterType type, int toggle, const FriendInfo& info) {
    // The same bands as on the labels: toggle 1 covers 11 to 20.
    const int low = toggle * levelsInBand + 1, high = low + levelsInBand - 1;
    const int from = static_cast<int>(info.battleList.SuggestedMinLevel),
              to = static_cast<int>(info.battleList.SuggestedMaxLevel);
    const auto isWithin = [&](int level) { return from <= level && level <= to; };
    // Indexed by toggle, so the map group may have no more toggles than there are entries here.
    constexpr std::uint32_t maps[] = {1, 3, 5};  // one for each toggle
    switch (type) {
        case FilterType::Category:
            // Toggle 0 lets everybody through, so with both on the second has no effect.
            return toggle == 0 || Ostravins::OstravinsSystemUtil::IsVemoFriend(info.Friend.userKey.Get());
        case FilterType::Map: return info.battleList.BaseMapId == maps[toggle];
        case FilterType::Level: return isWithin(low) || isWithin(high);
        case FilterType::Max: break;
    }
    return true;
}

PlayerSearchSortFilter::Friends PlayerSearchSortFilter::GetSortList() const {
    // A copy, because friends filtered out now must come back when a toggle is turned off.
    Friends list = friendsInfo;
    for (const FilterType type : {FilterType::Category, FilterType::Map, FilterType::Level}) {
        std::vector<int> wanted;  // any of them will do
        const Toggles& toggles = TogglesOf(type);
        for (std::size_t i = 0; i < toggles.size(); ++i)
            if (toggles[i]->IsOn()) wanted.push_back(static_cast<int>(i));
        // A group with nothing chosen filters nothing. Within a group one match is enough, but
        // every group with a choice must match: map toggles 0 and 2 with level toggle 1 keep maps
        // 1 or 5, and of these only the ones that pass level 1.
        if (wanted.empty()) continue;
        std::erase_if(list, [&](const FriendInfo& info) {
            return std::ranges::none_of(wanted, [&](int toggle) { return Passes(type, toggle, info); });
        });
    }
    // Highest first, by the world's suggested maximum level or the friend's score. Equal ones go
    // by the larger rNum, and after that keep the order in which they were set.
    std::ranges::stable_sort(list, std::greater<>(), [this](const FriendInfo& info) {
        return std::tuple(curSortType == FriendSortType::Level ? info.battleList.SuggestedMaxLevel : info.Friend.score,
                          info.extra.rNum);
    });
    return list;
}

bool PlayerSearchSortFilter::IsFilterActive() const {
    return std::ranges::any_of(
        std::initializer_list<FilterType>{FilterType::Category, FilterType::Map, FilterType::Level},
        [this](FilterType type) {
            // Counts the toggles, not their effect: category toggle 0 makes the filter active
            // though it removes nobody.
            return std::ranges::any_of(TogglesOf(type), [](const auto& toggle) { return toggle->IsOn(); });
        });
}

void PlayerSearchSortFilter::UpdateFilter() {
    constexpr int countSize = 25, allSize = 20;
    // Shows how many pass out of how many were found, for example 3 of 12. GetSortList is run here
    // just for its size.
    num->SetText(MessageText(
        "Msg_Friend_10006300", GameMessageUtil::GetFractionMessage(std::to_string(GetSortList().size()), countSize,
                                                                   std::to_string(friendsInfo.size()), allSize)));
    UpdateResetButton(IsFilterActive());
}

void PlayerSearchSortFilter::Forget() {
    // Emptied before OnReset, which writes the count, so the count starts again from 0 of 0.
    friendsInfo.clear();
    curMode = Mode::Sort;
    curSortType = tmpSortType = FriendSortType::Level;
    OnReset();
}

void PlayerSearchSortFilter::OnExecute() {
    // Taken over before the action runs, since GetSortList sorts by curSortType.
    curSortType = tmpSortType;
    setSortList();
    HomeSortFilter::OnExecute();
}

// Clears the filters only; the order is left alone and is reset by Forget.
void PlayerSearchSortFilter::OnReset() {
    for (const FilterType type : {FilterType::Category, FilterType::Map, FilterType::Level})
        for (const auto& toggle : TogglesOf(type)) toggle->SetIsOn(false);
    // Brings the count and the reset button up to date even when no toggle was on.
    UpdateFilter();
}
