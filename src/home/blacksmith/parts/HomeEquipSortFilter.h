#pragma once

#include <array>
#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "app/Config.h"
#include "gameplay_common/BaseParameter.h"
#include "gameplay_common/EquipmentType.h"
#include "masterdata/ItemRows.h"
#include "ui/HomeSortFilter.h"
#include "webapi/PlayerRecords.h"

class SceneHome;

/// Sorts and filters every list of equipment. The choices are kept for each kind of list and each group.
class HomeEquipSortFilter : public HomeSortFilter {
public:
    using Equipment = Ostravins::WebApi::Container::Equipment;
    using EquipGroup = Ostravins::EquipGroup;
    using SortFilterPrefs = Ostravins::Config::SortFilterPrefs;
    enum class SortType : int { Category, Rare, HP, STR, DEF, INT, MND, TEC, CRI, GRD, Mix, Enchant, Awake, New };
    /// The kind of list.
    enum class SortFilterType : int {
        Storage, EquipRight, EquipLeft, EquipHead, EquipBody, EquipAccessory, SubEquip, BlacksmithBase,
        BlacksmithComposite
    };
    /// The rows of filters.
    enum class FillterType : int { RareType, Param, MatAtk, MatDef, BadStatus, Armor, Slot };

    /// A piece with what the master data say of it.
    struct EquipData {
        Equipment equip;
        Ostravins::Master::EquipList equipList{};
        Ostravins::Master::EquipUpgradeMaterial upgrade{};
        Ostravins::Master::EquipSynthesisMaterial mixed{};
        Ostravins::BaseParameter param;
        std::vector<StatusData> status;  // of its passive skills
        int value = 0;                   // what it is sorted by, if that is a parameter
    };
    using EquipDatas = std::vector<std::shared_ptr<EquipData>>;

    // --- by the owner of the list, in this order, before Init
    void SetSortFilterPrefs(SortFilterType type);
    void SetSceneHome(SceneHome* homeScene);
    void SetGroup(EquipGroup value);
    /// Those lead the list: the deck in its order, then the sub-equipment.
    void SetEquippedData(const std::vector<std::int64_t>& mainEquipped, const std::vector<std::int64_t>& subEquipped);
    void SetEquip(std::vector<Equipment> list);
    void SetSortEquip(engine::Action refresh) { setSortList = std::move(refresh); }
    /// Runs after OK, when something was changed.
    void SetOnUpdateCollback(engine::Action callback) { onUpdateCallback = std::move(callback); }
    void Init() override;
    void Finish() override;

    EquipDatas GetSortList();
    SortType CurrentSort() const;
    /// As the header names it.
    std::string SortText() const;
    bool IsFilterActive() const { return IsOnFilter(isFilterActive); }
    static bool IsOnFilter(const std::vector<bool>& conditions);
    void SetMode(Mode mode, bool isFilterOn) override;
    void SetGroupMode();
    void UpdateFilter();
    void OnExecute() override;
    void OnReset() override;
    void Open() override;
    void Rewind();
    /// Closes, and forgets what was changed since it opened.
    void RewindAndClose();
    /// The order that the tutorial counts on.
    void SetTutorialSortAndFilter();
    void SelectEquipGroupSortFilter(EquipGroup value);
    PROPERTY(SortType, CurWeaponSort, SortType::Category)
    PROPERTY(SortType, CurArmorSort, SortType::Category)
    PROPERTY(SortType, CurAccessorySort, SortType::Category)

private:
    using Toggles = std::vector<engine::Ref<BaseToggle>>;

    Toggles& TogglesOf(FillterType row);
    void SetupToggleObj(bool isFirst = false);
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
    PARTS(BaseToggle, orderTgl, "listRows/sortListItems0/");
    PART(engine::Text, orderTitle, "listRows/sortListItems0/title");
    PART(engine::ToggleGroup, orderGroup, "listRows/sortListItems0");
    PART(engine::ToggleGroup, modeGroup, "bg");

    engine::Ref<SceneHome> home;
    std::array<SortFilterPrefs*, 4> groupPrefs{};  // the stored records themselves, by group
    SortFilterPrefs* curSortPrefs = nullptr;
    SortFilterPrefs cacheCurSortPrefs;
    EquipGroup group = EquipGroup::None;
    std::vector<bool> isFilterActive;  // of each filter of the group
    std::vector<Equipment> equipment;
    EquipDatas datas;  // of `equipment`, once asked for
    bool isRead = false;
    std::map<std::array<std::uint32_t, 4>, std::shared_ptr<const EquipData>> kinds;
    std::unordered_map<std::int64_t, int> ranks;  // of what is equipped
    int lastRank = 0, maxNum = 0, itemNum = 0;
    bool isUpdate = false;
    std::string numFormat;
    engine::Action setSortList, onUpdateCallback;
};
