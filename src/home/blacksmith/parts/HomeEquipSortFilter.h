#pragma once

#include <array>
#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "gameplay_common/BaseParameter.h"
#include "gameplay_common/EquipmentType.h"
#include "home/town/StoredSortFilter.h"
#include "masterdata/ItemRows.h"
#include "webapi/PlayerRecords.h"

class SceneHome;

/// A piece with what the master data say of it.
struct HomeEquipSortFilter_EquipData {
    Ostravins::WebApi::Container::Equipment equip;
    Ostravins::Master::EquipList equipList{};
    Ostravins::Master::EquipUpgradeMaterial upgrade{};
    Ostravins::Master::EquipSynthesisMaterial mixed{};
    Ostravins::BaseParameter param;
    std::vector<HomeSortFilter::StatusData> status;  // of its passive skills
    int value = 0;                                   // what it is sorted by, if that is a parameter
};

/// Sorts and filters every list of equipment. The choices are kept for each kind of list and each group.
class HomeEquipSortFilter : public StoredSortFilter {
public:
    using Equipment = Ostravins::WebApi::Container::Equipment;
    using EquipGroup = Ostravins::EquipGroup;
    enum class SortType : int { Category, Rare, HP, STR, DEF, INT, MND, TEC, CRI, GRD, Mix, Enchant, Awake, New };
    /// The kind of list.
    enum class SortFilterType : int {
        Storage, EquipRight, EquipLeft, EquipHead, EquipBody, EquipAccessory, SubEquip, BlacksmithBase,
        BlacksmithComposite
    };
    /// The rows of filters.
    enum class FillterType : int { RareType, Param, MatAtk, MatDef, BadStatus, Armor, Slot };

    using EquipData = HomeEquipSortFilter_EquipData;
    using EquipDatas = std::vector<std::shared_ptr<EquipData>>;

    // --- by the owner of the list, in this order, before Init
    void SetSortFilterPrefs(SortFilterType type);
    void SetSceneHome(SceneHome* homeScene);
    void SetGroup(EquipGroup value);
    /// Those lead the list: the deck in its order, then the sub-equipment.
    void SetEquippedData(const std::vector<std::int64_t>& mainEquipped, const std::vector<std::int64_t>& subEquipped);
    void SetEquip(std::vector<Equipment> list);
    void SetSortEquip(engine::Action refresh) { setSortList = std::move(refresh); }
    void Init() override;
    void Finish() override;

    EquipDatas GetSortList();
    SortType CurrentSort() const;
    /// As the header names it.
    std::string SortText() const;
    void SetGroupMode();
    /// The order that the tutorial counts on.
    void SetTutorialSortAndFilter();
    void SelectEquipGroupSortFilter(EquipGroup value);
    PROPERTY(SortType, CurWeaponSort, SortType::Category)
    PROPERTY(SortType, CurArmorSort, SortType::Category)
    PROPERTY(SortType, CurAccessorySort, SortType::Category)

private:
    std::vector<Filter> Filters() override;
    std::span<const char* const> SortCaptions() const override;
    bool HasFilter(std::size_t row) const override;
    bool HasToggle(std::size_t row, std::size_t toggle) const override;
    bool HasSort(int sort) const override;
    std::size_t CountShown() override { return FilteredList().size(); }
    void TakeSort(int sort) override;

    static bool Passes(FillterType row, std::size_t toggle, const EquipData& data);
    void ReadEquipment();
    std::shared_ptr<EquipData> CreateEquipData(const Equipment& piece);
    EquipDatas FilteredList();

    PARTS(BaseToggle, rareTglList, "listRows/filerListItems0/");
    PARTS(BaseToggle, paramTglList, "listRows/filerListItems1/");
    PARTS(BaseToggle, matAtkTglList, "listRows/filerListItems2/");
    PARTS(BaseToggle, matDefTglList, "listRows/filerListItems3/");
    PARTS(BaseToggle, badTglList, "listRows/filerListItems4/");
    PARTS(BaseToggle, armorTglList, "listRows/filerListItems5/");
    PARTS(BaseToggle, slotTglList, "listRows/filerListItems6/");

    engine::Ref<SceneHome> home;
    std::array<SortFilterPrefs*, 4> groupPrefs{};  // the stored records themselves, by group
    EquipGroup group = EquipGroup::None;
    std::vector<Equipment> equipment;
    EquipDatas datas;  // of `equipment`, once asked for
    bool isRead = false;
    std::map<std::array<std::uint32_t, 4>, std::shared_ptr<const EquipData>> kinds;
    std::unordered_map<std::int64_t, int> ranks;  // of what is equipped
    int lastRank = 0;
};
