/*
 * Turns the player's runes into the list that the rune screen shows. SetSkillRune takes the runes,
 * CreateRuneData joins them with master rows and statuses when a list is next wanted, FilteredList
 * keeps what the toggles accept, and GetSortList values and orders the rest. SetSceneHome has to
 * come before the first list, because tables and job parameters are read through the scene. Sorts
 * and toggles travel as plain numbers, so the caption tables, the enums and paramTypes have to
 * keep the same order.
 */
#include "home/skillrune/HomeSkillRuneSortFilter.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "battle/actors/ActorParamContainer.h"
#include "gameplay_common/MessageText.h"
#include "home/town/SceneHome.h"
#include "masterdata/Accessor.h"
#include "masterdata/TableContainer.h"
#include "ui/BaseToggle.h"

REGISTER_TEMPLATE("UI/Home/HomeSkillRuneSortFilter", HomeSkillRuneSortFilter)

using RuneData = HomeSkillRuneSortFilter::RuneData;

void HomeSkillRuneSortFilter::SetSceneHome(SceneHome* homeScene) { home = homeScene; }

void HomeSkillRuneSortFilter::SetSkillRune(std::vector<SkillRune> runes) {
    skillRune = std::move(runes);
    maxNum = static_cast<int>(skillRune.size());
    // Makes CreateRuneData read again at the next list; without it the old runes would stay.
    isRead = false;
}

void HomeSkillRuneSortFilter::SetSortFilterPrefs(SortFilterType type) {
    using Index = Ostravins::Config::SortFilterNameIndex;
    // Points into the config itself, so the correction below changes the kept settings and not a
    // copy.
    curSortPrefs = &AppDelegator::Instance()->ConfigInstance()->GetSortFilterPrefs(
        type == SortFilterType::Equip ? Index::EquipRune : Index::StorageRune);
    // It comes from a file, and the list is ordered before the panel sets its toggles.
    if (curSortPrefs->SortType < 0 || std::cmp_greater_equal(curSortPrefs->SortType, SortCaptions().size()))
        curSortPrefs->SortType = 0;
    TakeSort(curSortPrefs->SortType);
}

// --- the list

void HomeSkillRuneSortFilter::CreateRuneData() {
    // Opening the list, filtering and counting all pass here, but the tables are read just once
    // for each SetSkillRune.
    if (std::exchange(isRead, true)) return;
    datas.clear();
    const TableContainer& tables = *home->TableContainer();
    for (const SkillRune& rune : skillRune) {
        auto data = std::make_shared<RuneData>();
        data->rune = rune;
        // A rune without a master row, or for which ReadStatus finds nothing to tell, is left out,
        // so the list can be shorter than what the player owns.
        if (tables.GetSkillRune(rune.iID, data->runeList) &&
            ReadStatus(tables, data->runeList.UniqueSkill, data->runeList.SkillLevel, data->status))
            datas.push_back(std::move(data));
    }
}

// Tells whether one rune fits one toggle. The toggle is a position in its row: for Param and
// BadStatus it picks a status type from a table, while RuneType and Parts compare it directly with
// the master data.
bool HomeSkillRuneSortFilter::Passes(FilterType row, std::size_t toggle, const RuneData& data) const {
    const auto has = [&](std::uint16_t type) { return std::ranges::count(data.status, type, &StatusData::Type) > 0; };
    switch (row) {
        case FilterType::RuneType: {
            const auto types = data.runeList.RuneTypeValue(home->TableContainer()->RuneAccessor());
            return std::ranges::count(types, toggle) > 0;
        }
        case FilterType::Param: return has(paramTypes.at(toggle));
        case FilterType::BadStatus: return has(badTypes.at(toggle));
        case FilterType::Parts: return data.runeList.SetCondition == toggle;
        case FilterType::Max: break;
    }
    return true;
}

HomeSkillRuneSortFilter::RuneDatas HomeSkillRuneSortFilter::FilteredList() {
    CreateRuneData();
    // Copies the pointers only. The caller may reorder its list freely, but the RuneData behind it
    // are shared with the cache.
    if (!IsFilterActive()) return datas;
    RuneDatas passed;
    std::ranges::copy_if(datas, std::back_inserter(passed), [&](const auto& data) {
        return Accepts([&](std::size_t row, std::size_t toggle) {
            return Passes(static_cast<FilterType>(row), toggle, *data);
        });
    });
    return passed;
}

/// A part of a hundred counts as what it adds to the present job.
int HomeSkillRuneSortFilter::ValueOf(std::uint16_t type, const RuneData& data) const {
    constexpr int flat = 1, percent = 2;
    // The first status of the type decides. A rune without one counts as 0 and so stays in the
    // list.
    const auto status = std::ranges::find(data.status, type, &StatusData::Type);
    if (status == data.status.end()) return 0;
    if (status->ValueType == flat) return status->Value;
    if (status->ValueType != percent || !home->ParamContainer()) return 0;
    const Ostravins::BaseParameter& job = home->ParamContainer()->JobParameter().BaseParameter;
    // Has to follow the order of paramTypes, since the position found there is the index here:
    // position 2 reads Def. The 64 bits leave room for the product below.
    const std::int64_t bases[] = {job.Hp, job.Str, job.Def, job.Int, job.Mnd, job.Tec, job.Cri, job.Grd};
    const auto place = std::ranges::find(paramTypes, type) - paramTypes.begin();
    const std::int64_t base = bases[place];
    // With a base of 255 and a value of 10, 255 * 110 / 100 gives 280, less 255 makes 25; the
    // fraction is dropped before the base is taken off.
    return static_cast<int>(base * (100 + status->Value) / 100 - base);
}

HomeSkillRuneSortFilter::RuneDatas HomeSkillRuneSortFilter::GetSortList() {
    RuneDatas rows = FilteredList();
    const SortType sort = CurSortType();
    // Category stands before HP in SortType, hence the 1: STR is 2 and reads paramTypes[1]. For
    // New and Category the value is set to 0, which clears that of an earlier sort.
    for (const auto& data : rows)
        data->value = IsParameterSort() ? ValueOf(paramTypes[static_cast<std::size_t>(sort) - 1], *data) : 0;
    // The highest first.
    std::ranges::stable_sort(rows, [sort](const auto& a, const auto& b) {
        const auto keys = [sort](const RuneData& data) {
            // The later keys settle ties. Two runes that both add 25 are ordered by SortID, and
            // those of one SortID by srAid.
            const std::int64_t own = data.rune.srAid, place = data.runeList.SortID, id = data.rune.iID;
            return sort == SortType::New        ? std::tuple(own, place, id)
                   : sort == SortType::Category ? std::tuple(place, own, id)
                                                : std::tuple(std::int64_t{data.value}, place, own);
        };
        // The swapped sides make the order fall, for the tie keys as well.
        return keys(*b) < keys(*a);
    });
    return rows;
}

std::string HomeSkillRuneSortFilter::SortText() const {
    static constexpr const char* texts[] = {
        "Msg_Public_10014700", "Msg_Public_10015000", "Msg_Public_10015100", "Msg_Public_10015200",
        "Msg_Public_10015300", "Msg_Public_10015400", "Msg_Public_10015500", "Msg_Public_10015600",
        "Msg_Public_10015700", "Msg_Public_10016000"};
    // One text for each SortType, in the order of the enum; a sort past the table gives an empty
    // text.
    const auto sort = static_cast<std::size_t>(CurSortType());
    return sort < std::size(texts) ? MessageText(texts[sort]) : "";
}

// --- the toggles

std::vector<StoredSortFilter::Filter> HomeSkillRuneSortFilter::Filters() {
    using Prefs = SortFilterPrefs;
    // The rows stand in the order of FilterType, because Passes casts the row number back to it.
    // Within a row the captions follow the toggle numbers that Passes compares.
    return {{&runeTglList,
             {"Msg_Public_10019000", "Msg_Public_10019100", "Msg_Public_10019200", "Msg_Public_10019300",
              "Msg_Public_10019400", "Msg_Public_10019500", "Msg_Public_10019700"},
             &Prefs::TypeFill,
             "Msg_Public_10018900"},
            {&paramTglList, {paramCaptions.begin(), paramCaptions.end()}, &Prefs::ParamFill, "Msg_Public_10019800"},
            {&badTglList, {badCaptions.begin(), badCaptions.end()}, &Prefs::BadFill, "Msg_Public_10020700"},
            {&partsTglList,
             {"Msg_Public_10022600", "Msg_Public_10022700", "Msg_Public_10022800", "Msg_Public_10022900",
              "Msg_Public_10023000", "Msg_Public_10023100", "Msg_Public_10023200", "Msg_Public_10023300",
              "Msg_Public_10023400", "Msg_Public_10023500", "Msg_Public_10023600", "Msg_Public_10023700"},
             &Prefs::PartsFill,
             "Msg_Public_10022500"}};
}

// In the order of SortType. The length is also the limit for a saved sort: with ten captions 9 is
// kept, while 10 or -1 falls back to Category.
std::span<const char* const> HomeSkillRuneSortFilter::SortCaptions() const {
    static constexpr const char* captions[] = {
        "Msg_Public_10016700", "Msg_Public_10017000", "Msg_Public_10017100", "Msg_Public_10017200",
        "Msg_Public_10017300", "Msg_Public_10017400", "Msg_Public_10017500", "Msg_Public_10017600",
        "Msg_Public_10017700", "Msg_Public_10018000"};
    return captions;
}
