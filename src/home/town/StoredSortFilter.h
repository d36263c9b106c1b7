#pragma once

#include <span>
#include <string>
#include <utility>
#include <vector>

#include "app/Config.h"
#include "ui/HomeSortFilter.h"

class TableContainer;

/// Base of the panels whose choices last: rows of filters, and the orders that a list can have. Of one row any choice
/// will do, but each row must be met.
class StoredSortFilter : public HomeSortFilter {
public:
    using SortFilterPrefs = Ostravins::Config::SortFilterPrefs;

    /// Runs after OK, when something was changed.
    void SetOnUpdateCollback(engine::Action callback) { onUpdateCallback = std::move(callback); }
    void Init() override;
    void Finish() override;
    void SetMode(Mode mode, bool isFilterOn) override;
    void Open() override;
    void OnExecute() override;
    void OnReset() override;
    void UpdateFilter();
    void Rewind();
    /// Closes, and forgets what was changed since it opened.
    void RewindAndClose();
    void Cancel() override { RewindAndClose(); }
    bool IsFilterActive() const { return !chosen.empty(); }

protected:
    using Toggles = std::vector<engine::Ref<BaseToggle>>;
    struct Filter {
        Toggles* toggles;
        std::vector<const char*> captions;
        int SortFilterPrefs::*fill;  // where the chosen toggles are stored, a bit each
        const char* title;
    };

    static constexpr std::array paramCaptions{
        "Msg_Public_10017000", "Msg_Public_10017100", "Msg_Public_10017200", "Msg_Public_10017300",
        "Msg_Public_10017400", "Msg_Public_10017500", "Msg_Public_10017600", "Msg_Public_10017700"};
    static constexpr std::array badCaptions{
        "Msg_Public_10020800", "Msg_Public_10020900", "Msg_Public_10021000", "Msg_Public_10021100",
        "Msg_Public_10021200", "Msg_Public_10021300", "Msg_Public_10021400"};

    /// All rows of the panel, from the top.
    virtual std::vector<Filter> Filters() = 0;
    virtual std::span<const char* const> SortCaptions() const = 0;
    virtual bool HasFilter(std::size_t) const { return true; }
    virtual bool HasToggle(std::size_t, std::size_t) const { return true; }
    virtual bool HasSort(int) const { return true; }
    /// Whether another order still takes the list to its top once the panel was left without OK.
    virtual bool IsSortUpdateKept() const { return false; }
    virtual std::size_t CountShown() = 0;
    /// That order holds from now on.
    virtual void TakeSort(int sort) = 0;

    /// Whether one passes all that is chosen; `matches` judges one toggle.
    template <class Matches>
    bool Accepts(Matches matches) const {
        for (const auto& [filter, toggles] : chosen) {
            bool isMet = false;
            for (const std::size_t toggle : toggles) isMet = isMet || matches(filter, toggle);
            if (!isMet) return false;
        }
        return true;
    }
    void SetupToggleObj(bool isFirst = false);
    /// What the passive skill does; false for one that nobody knows.
    static bool ReadStatus(const TableContainer& tables, std::uint32_t skill, std::uint32_t level,
                           std::vector<StatusData>& status);
    bool HasOwner() const { return static_cast<bool>(setSortList); }

    PARTS(BaseToggle, orderTgl, "listRows/sortListItems0/");
    PART(engine::Text, orderTitle, "listRows/sortListItems0/title");
    PART(engine::ToggleGroup, orderGroup, "listRows/sortListItems0");

    SortFilterPrefs* curSortPrefs = nullptr;                               // the stored record itself
    std::vector<std::pair<std::size_t, std::vector<std::size_t>>> chosen;  // the toggles of each filter that is active
    int maxNum = 0, itemNum = 0;
    engine::Action setSortList;

private:
    const std::vector<Filter>& Rows();

    std::vector<Filter> rows;
    SortFilterPrefs cacheCurSortPrefs;
    bool isUpdate = false;
    std::string numFormat;
    engine::Action onUpdateCallback;
};
