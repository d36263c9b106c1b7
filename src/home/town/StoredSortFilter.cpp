#include "home/town/StoredSortFilter.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/MessageText.h"
#include "masterdata/Accessor.h"
#include "masterdata/BattleRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "ui/BaseToggle.h"

REGISTER_COMPONENT(StoredSortFilter)

namespace {

/// Those that show take the first places of all.
void CloseUp(const std::vector<engine::Ref<BaseToggle>>& toggles) {
    std::vector<engine::Vec2> places;
    for (const auto& toggle : toggles) places.push_back(toggle->Object()->AnchoredPosition());
    std::ranges::sort(places, {}, [](engine::Vec2 place) { return std::pair(-place.y, place.x); });
    auto next = places.begin();
    for (const bool isShown : {true, false})
        for (const auto& toggle : toggles)
            if (toggle->Object()->IsActiveSelf() == isShown) toggle->Object()->SetAnchoredPosition(*next++);
}

}  // namespace

const std::vector<StoredSortFilter::Filter>& StoredSortFilter::Rows() {
    if (rows.empty()) rows = Filters();
    return rows;
}

void StoredSortFilter::Init() {
    HomeSortFilter::Init();
    numFormat = MessageText("Msg_Public_10018100");
    SetUpModes([this] { return IsFilterActive(); });
    for (std::size_t row = 0; row < Rows().size(); ++row) {
        const Filter& filter = Rows()[row];
        if (row < titleTexts.size()) titleTexts[row]->SetText(MessageText(filter.title));
        for (std::size_t i = 0; i < std::min(filter.toggles->size(), filter.captions.size()); ++i) {
            (*filter.toggles)[i]->SetText(MessageText(filter.captions[i]));
            (*filter.toggles)[i]->SetBit(1u << i);
        }
    }
    orderTitle->SetText(MessageText("Msg_Public_10016600"));
    for (std::size_t i = 0; i < std::min(orderTgl.size(), SortCaptions().size()); ++i) {
        orderTgl[i]->SetText(MessageText(SortCaptions()[i]));
        orderTgl[i]->SetGroup(orderGroup);
    }
    SetupToggleObj(true);
    UpdateFilter();
    if (setSortList) OnExecute();
}

void StoredSortFilter::SetupToggleObj(bool isFirst) {
    if (!curSortPrefs) return;
    // It comes from a file, and tables are read by it.
    if (curSortPrefs->SortType < 0 || std::cmp_greater_equal(curSortPrefs->SortType, SortCaptions().size()))
        curSortPrefs->SortType = 0;
    for (std::size_t row = 0; row < Rows().size(); ++row)
        for (std::size_t i = 0; i < Rows()[row].toggles->size(); ++i) {
            BaseToggle& toggle = *(*Rows()[row].toggles)[i];
            const bool isThere = HasToggle(row, i);
            toggle.SetCallback(nullptr);
            toggle.Object()->SetActive(isThere);
            toggle.SetIsOn(isThere && curSortPrefs->*Rows()[row].fill & static_cast<int>(toggle.Bit()));
        }
    for (const Filter& filter : Rows()) {
        CloseUp(*filter.toggles);
        for (const auto& toggle : *filter.toggles)
            toggle->SetCallback(engine::Bind(this, &StoredSortFilter::UpdateFilter));
    }
    for (const auto& toggle : orderTgl) toggle->SetCallback(nullptr);
    for (std::size_t i = 0; i < orderTgl.size(); ++i) {
        const int sort = static_cast<int>(i);
        orderTgl[i]->Object()->SetActive(HasSort(sort));
        if (curSortPrefs->SortType == sort) orderTgl[i]->SetIsOn(true);
        const bool marksUpdate = isFirst || IsSortUpdateKept();
        orderTgl[i]->SetCallback(engine::Bind(this, [this, sort, marksUpdate](int, bool isOn) {
            if (!isOn) return;
            curSortPrefs->SortType = sort;
            if (marksUpdate && IsOpen()) isUpdate = true;
        }));
    }
    CloseUp(orderTgl);
}

void StoredSortFilter::SetMode(Mode mode, bool isFilterOn) {
    HomeSortFilter::SetMode(mode, isFilterOn);
    for (std::size_t i = 0; i < filerListItems.size(); ++i)
        if (!HasFilter(i)) filerListItems[i]->SetActive(false);
    FitHeight();
}

void StoredSortFilter::UpdateFilter() {
    constexpr int countSize = 25, allSize = 20;
    chosen.clear();
    for (std::size_t row = 0; row < Rows().size(); ++row) {
        if (!HasFilter(row)) continue;
        std::vector<std::size_t> on;
        const Toggles& toggles = *Rows()[row].toggles;
        for (std::size_t i = 0; i < toggles.size(); ++i)
            if (toggles[i]->IsOn()) on.push_back(i);
        if (!on.empty()) chosen.emplace_back(row, std::move(on));
    }
    itemNum = static_cast<int>(CountShown());
    num->SetText(engine::FormatText(
        numFormat,
        GameMessageUtil::GetFractionMessage(std::to_string(itemNum), countSize, std::to_string(maxNum), allSize)));
    UpdateResetButton(IsFilterActive());
    if (IsOpen()) isUpdate = true;
}

void StoredSortFilter::Open() {
    UpdateFilter();  // the list may be another one by now
    isUpdate = false;
    if (curSortPrefs) cacheCurSortPrefs = *curSortPrefs;
    HomeSortFilter::Open();
}

void StoredSortFilter::OnExecute() {
    if (curSortPrefs) {
        for (const Filter& filter : Rows())
            for (const auto& toggle : *filter.toggles) {
                int& fill = curSortPrefs->*filter.fill;
                const int bit = static_cast<int>(toggle->Bit());
                fill = toggle->IsOn() ? fill | bit : fill & ~bit;
            }
        TakeSort(curSortPrefs->SortType);
        const bool isChanged = curSortPrefs->GetData() != cacheCurSortPrefs.GetData();
        cacheCurSortPrefs = *curSortPrefs;  // the back key may still come while the panel closes
        // Each list runs this as it opens; writing all settings then would only take time.
        if (IsOpen() && isChanged) AppDelegator::Instance()->ConfigInstance()->Save();
    }
    setSortList();
    if (std::exchange(isUpdate, false)) onUpdateCallback();
    HomeSortFilter::OnExecute();
}

void StoredSortFilter::OnReset() {
    for (const Filter& filter : Rows())
        for (const auto& toggle : *filter.toggles) toggle->SetCallback(nullptr);  // the list is counted once
    for (std::size_t row = 0; row < Rows().size(); ++row)
        if (HasFilter(row))
            for (const auto& toggle : *Rows()[row].toggles) toggle->SetIsOn(false);
    for (const Filter& filter : Rows())
        for (const auto& toggle : *filter.toggles)
            toggle->SetCallback(engine::Bind(this, &StoredSortFilter::UpdateFilter));
    UpdateFilter();
}

void StoredSortFilter::Rewind() {
    if (curSortPrefs) *curSortPrefs = cacheCurSortPrefs;
    SetupToggleObj();
    UpdateFilter();
}

void StoredSortFilter::RewindAndClose() { Close(engine::Bind(this, &StoredSortFilter::Rewind)); }

void StoredSortFilter::Finish() {
    HomeSortFilter::Finish();
    setSortList = nullptr;
    onUpdateCallback = nullptr;
    curSortPrefs = nullptr;
    for (const Filter& filter : Rows()) SetNullCallback(*filter.toggles);
    SetNullCallback(orderTgl);
}

bool StoredSortFilter::ReadStatus(const TableContainer& tables, std::uint32_t skill, std::uint32_t level,
                                  std::vector<StatusData>& status) {
    Ostravins::Master::PassiveUpgradeData passive;
    if (!tables.GetPassiveUpgradeData(skill, level, passive)) return false;
    const auto ids = passive.StatusEffectIdsValue(tables.PassiveUpgradeAccessor());
    for (const std::uint32_t id : ids) {
        Ostravins::Master::StatusEffectMaster effect;
        if (!tables.GetStatusEffect(id, effect)) continue;
        const auto& sheet = tables.StatusEffectAccessor();
        const auto types = effect.TypesValue(sheet);
        const auto valueTypes = effect.ValueTypesValue(sheet);
        const auto values = effect.ValuesValue(sheet);
        for (std::size_t i = 0; i < std::min({types.size(), valueTypes.size(), values.size()}); ++i)
            status.push_back({types[i], static_cast<std::int8_t>(valueTypes[i]), values[i]});
    }
    return !ids.empty();
}
