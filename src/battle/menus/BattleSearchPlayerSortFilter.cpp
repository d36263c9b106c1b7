#include "battle/menus/BattleSearchPlayerSortFilter.h"

#include <algorithm>

#include "battle/players/PlayerManager.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "masterdata/TableContainer.h"
#include "ui/BaseToggle.h"

REGISTER_COMPONENT(BattleSearchPlayerSortFilter)

using Ostravins::PartyPlayStyle;

namespace {
constexpr std::uint32_t levelsInBand = 10;
constexpr auto allFilters = {
    BattleSearchPlayerSortFilter::FilterType::LevelRange, BattleSearchPlayerSortFilter::FilterType::JobRole,
    BattleSearchPlayerSortFilter::FilterType::PartyCondition};
}  // namespace

BattleSearchPlayerSortFilter::UserInfos BattleSearchPlayerSortFilter::GetDefaultUserInfos(
    const PlayerManager& players, bool isPartyWisher, int partyLimit) {
    const UserInfo* me = players.MyUserInfo();
    const int own = me ? me->PartySize() : 1;
    UserInfos found;
    for (const auto& info : players.UserInfos()) {
        const bool canJoin = info->PlayStyle != PartyPlayStyle::Closed &&
                             (info->PartyId() == 0 || (info->IsLeader() && info->PartyMemberNum() + own <= partyLimit));
        if (info->ViewerId != 0 && info.get() != me && (!isPartyWisher || canJoin)) found.push_back(*info);
    }
    if (me && !isPartyWisher) found.push_back(*me);
    return found;
}

const BattleSearchPlayerSortFilter::Toggles& BattleSearchPlayerSortFilter::TogglesOf(FilterType type) const {
    const Toggles* const all[] = {&levelTglList, &roleTglList, &partyTglList};
    return *all[static_cast<int>(type)];
}

void BattleSearchPlayerSortFilter::Init() {
    HomeSortFilter::Init();
    numText->SetText(MessageText("Msg_Battle_10009500"));
    SetUpModes([this] { return IsFilterActive(); });
    const char* titles[] = {"Msg_Battle_10009100", "Msg_Battle_10009300", "Msg_Battle_10009400"};
    for (std::size_t i = 0; i < std::min(titleTexts.size(), std::size(titles)); ++i)
        titleTexts[i]->SetText(MessageText(titles[i]));
    orderTitle->SetText(MessageText("Msg_Public_10016600"));
    for (std::size_t i = 0; i < levelTglList.size(); ++i) {
        const auto below = static_cast<std::uint32_t>(i) * levelsInBand;
        levelTglList[i]->SetText(MessageText("Msg_Battle_10009200", below + 1, below + levelsInBand));
    }
    const auto name = [](const Toggles& toggles, std::initializer_list<const char*> texts) {
        for (std::size_t i = 0; i < std::min(toggles.size(), texts.size()); ++i)
            toggles[i]->SetText(MessageText(texts.begin()[i]));
    };
    name(roleTglList, {"Msg_Guild_10000823", "Msg_Guild_10000824", "Msg_Guild_10000825"});
    name(partyTglList, {"Msg_Battle_10020000", "Msg_Battle_10002100", "Msg_Battle_10019900"});
    name(orderTgl, {"Msg_Battle_10008300", "Msg_Battle_10008200"});
    for (const FilterType type : allFilters)
        for (const auto& toggle : TogglesOf(type))
            toggle->SetCallback(engine::Bind(this, &BattleSearchPlayerSortFilter::UpdateFilter));
    for (std::size_t i = 0; i < orderTgl.size(); ++i) {
        const auto type = static_cast<SortType>(i);
        orderTgl[i]->SetGroup(orderGroup);
        orderTgl[i]->SetIsOn(type == curSortType);
        orderTgl[i]->SetCallback(engine::Bind(this, [this, type](int, bool isOn) {
            if (isOn) tmpSortType = type;
        }));
    }
}

void BattleSearchPlayerSortFilter::SetUserInfos(UserInfos value) {
    userInfos = std::move(value);
    UpdateFilter();
}

bool BattleSearchPlayerSortFilter::Passes(FilterType type, std::size_t toggle, const UserInfo& info) const {
    constexpr PartyPlayStyle styles[] = {
        PartyPlayStyle::Default, PartyPlayStyle::PartyWisher, PartyPlayStyle::AutoPartyWisher};
    const std::uint32_t level = info.UserData().jLV, below = static_cast<std::uint32_t>(toggle) * levelsInBand;
    switch (type) {
        case FilterType::LevelRange: return below < level && level <= below + levelsInBand;
        case FilterType::JobRole:
            return OstravinsSharedUtil::CheckJobRole(
                *tables->JobAccessor(), info.UserData().jID, static_cast<Ostravins::JobRoleType>(toggle));
        case FilterType::PartyCondition: return toggle < std::size(styles) && info.PlayStyle == styles[toggle];
        case FilterType::Max: break;
    }
    return true;
}

BattleSearchPlayerSortFilter::UserInfos BattleSearchPlayerSortFilter::GetUserInfos() const {
    UserInfos shown = userInfos;
    for (const FilterType type : allFilters) {
        const Toggles& toggles = TogglesOf(type);
        if (std::ranges::none_of(toggles, [](const auto& toggle) { return toggle->IsOn(); })) continue;
        std::erase_if(shown, [&](const UserInfo& info) {
            for (std::size_t i = 0; i < toggles.size(); ++i)
                if (toggles[i]->IsOn() && Passes(type, i, info)) return false;
            return true;
        });
    }
    std::ranges::stable_sort(shown, std::greater(), [this](const UserInfo& info) {
        return curSortType == SortType::Level ? info.UserData().jLV : info.UserData().score;
    });
    return shown;
}

bool BattleSearchPlayerSortFilter::IsFilterActive() const {
    return std::ranges::any_of(allFilters, [this](FilterType type) {
        return std::ranges::any_of(TogglesOf(type), [](const auto& toggle) { return toggle->IsOn(); });
    });
}

void BattleSearchPlayerSortFilter::UpdateFilter() {
    num->SetText(MessageText("Msg_Battle_10009600", GetUserInfos().size(), userInfos.size()));
    UpdateResetButton(IsFilterActive());
}

void BattleSearchPlayerSortFilter::OnExecute() {
    curSortType = tmpSortType;
    conditions.clear();
    for (const FilterType type : allFilters)
        for (const auto& toggle : TogglesOf(type)) conditions.push_back(toggle->IsOn());
    executeCallback();
    HomeSortFilter::OnExecute();
}

void BattleSearchPlayerSortFilter::Cancel() {
    Close(nullptr);
    RevertCondition();
    executeCallback();  // the list may have been made anew meanwhile
}
void BattleSearchPlayerSortFilter::RevertCondition() {
    std::size_t i = 0;
    for (const FilterType type : allFilters)
        for (const auto& toggle : TogglesOf(type)) toggle->SetIsOn(i < conditions.size() && conditions[i]), ++i;
    if (const auto order = static_cast<std::size_t>(curSortType); order < orderTgl.size())
        orderTgl[order]->SetIsOn(true);
}

void BattleSearchPlayerSortFilter::OnReset() {
    for (const FilterType type : allFilters)
        for (const auto& toggle : TogglesOf(type)) toggle->SetIsOn(false);
}
