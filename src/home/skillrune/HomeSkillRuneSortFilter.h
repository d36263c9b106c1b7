#pragma once

#include <memory>
#include <vector>

#include "home/town/StoredSortFilter.h"
#include "masterdata/JobRows.h"
#include "webapi/PlayerRecords.h"

class SceneHome;

/// Sorts and filters the player's skill runes, apart for the storage and for the choice of one to wear.
class HomeSkillRuneSortFilter : public StoredSortFilter {
public:
    using SkillRune = Ostravins::WebApi::Container::SkillRune;
    enum class SortType : int { Category, HP, STR, DEF, INT, MND, TEC, CRI, GRD, New };
    enum class FilterType : int { RuneType, Param, BadStatus, Parts, Max };
    enum class SortFilterType : int { Storage, Equip };

    struct RuneData {
        SkillRune rune;  // without `srAid`: takes out what is there
        Ostravins::Master::SkillRuneList runeList{};
        std::vector<StatusData> status;
        int value = 0;  // of the parameter that sorts
    };
    using RuneDatas = std::vector<std::shared_ptr<RuneData>>;

    void SetSceneHome(SceneHome* homeScene);
    void SetSkillRune(std::vector<SkillRune> runes);
    void SetSortFilterPrefs(SortFilterType type);
    void SetSortRune(engine::Action refresh) { setSortList = std::move(refresh); }
    RuneDatas GetSortList();
    /// As the header names it.
    std::string SortText() const;
    bool IsParameterSort() const { return CurSortType() >= SortType::HP && CurSortType() <= SortType::GRD; }
    PROPERTY(SortType, CurSortType, SortType::Category)

private:
    std::vector<Filter> Filters() override;
    std::span<const char* const> SortCaptions() const override;
    bool IsSortUpdateKept() const override { return true; }
    std::size_t CountShown() override { return FilteredList().size(); }
    void TakeSort(int sort) override { SetCurSortType(static_cast<SortType>(sort)); }

    RuneDatas FilteredList();
    void CreateRuneData();
    bool Passes(FilterType row, std::size_t toggle, const RuneData& data) const;
    int ValueOf(std::uint16_t type, const RuneData& data) const;

    PARTS(BaseToggle, runeTglList, "listRows/filerListItems0/");
    PARTS(BaseToggle, paramTglList, "listRows/filerListItems1/");
    PARTS(BaseToggle, badTglList, "listRows/filerListItems2/");
    PARTS(BaseToggle, partsTglList, "listRows/filerListItems3/");

    engine::Ref<SceneHome> home;
    std::vector<SkillRune> skillRune;
    RuneDatas datas;  // of those that do something all the time
    bool isRead = false;
};
