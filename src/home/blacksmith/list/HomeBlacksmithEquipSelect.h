#pragma once

#include <algorithm>
#include <array>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/ServerCall.h"
#include "home/blacksmith/parts/HomeEquipSortFilter.h"
#include "home/myroom/EquipmentCell.h"
#include "home/myroom/shared/HomeMyRoomStorageSellMenu.h"
#include "ui/HomeBaseUI.h"

class BoxExtension;
class EquipSkillDetailDialog;
class EquipmentListItem;
class HelpButton;
class HomeBlacksmithEquipGroupToggle;
class HomeBlacksmithEquipTypeToggle;
class HomeChangeEquipmentPopup;
class LimitedScrollListGrid;
class SubEquipSelectMenu;
class UIMoveController;
class UIScrollRectEx;
class UIScrollRectSizeController;
namespace Ostravins {
class SubEquipManager;
enum class EquipFuncType : int;
}  // namespace Ostravins

/// The list of the player's equipment. What it is opened for decides what it lists, how it marks each piece, and what a
/// tap does.
class HomeBlacksmithEquipSelect : public HomeBaseUI {
public:
    using Equipment = Ostravins::WebApi::Container::Equipment;
    using EquipFuncType = Ostravins::EquipFuncType;
    using EquipGroup = Ostravins::EquipGroup;
    using EquipParts = Ostravins::EquipParts;
    using EquipmentType = Ostravins::EquipmentType;
    struct Templates {
        std::shared_ptr<engine::Template> cell, skill, skillDialog, runeSlot;
    };

    // --- by the controller, before Init
    PROPERTY(EquipFuncType, BsType, EquipFuncType{})
    PROPERTY(EquipGroup, EqType, EquipGroup::None)
    PROPERTY(engine::Callback<void(EquipParts)>, ChangeEquipAction)
    PROPERTY(bool, IsTutorial, false)

public:
    void SetTemplates(Templates value) { templates = std::move(value); }
    void SetChangeEquipData(EquipParts parts, const Equipment& equipment) {
        targetPartsData = parts;
        targetEquipData = equipment;
    }
    void InitScrollReset() { scrollReset = true; }
    /// A new visit: what another road left of a detail view does not come back.
    void ForgetDetail() { equipmentDetailId = 0; }

    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override;
    void Finish(SceneHome* homeScene) override;
    void Reset();
    void OnBackKey();
    void OnSort();
    void ToggleReset();

    EquipmentListItem* GetTutorialFocusEquipListItem();
    EquipmentListItem* GetTutorialFocusCompositeListItem();

private:
    using EquipData = HomeEquipSortFilter::EquipData;
    using Ids = std::vector<std::int64_t>;
    using ScrollPositions = std::map<int, float>;
    enum class Warning : int { Rarity, Upgrade, Equipped };
    static constexpr std::uint32_t multiSE = 0, singleSE = 1100120, sellSE = 1600070;
    static constexpr float sellScrollRectOffset = 200;
    static constexpr int subSelectMoveIndex = 2;

    // --- the list
    bool IsSmith() const;
    bool IsChangeEquip() const;
    void PlaceFooter();
    void ReadUseEquipParts();
    void MakeParts();
    void SetupSellMenu();
    void SetupSubEquip();
    void SetupPanel();
    void ReadUse();
    void BuildChangeList();
    bool CheckEquipType(const Equipment& equipment) const;
    void SetupEquipTypeToggle();
    void SetEquipTypeToggleScrollList();
    void EquipGroupToggleCallback(int group, bool isOn);
    void SetCategoryToggle(EquipGroup group);
    void SetupTypeToggles(const std::vector<engine::Ref<HomeBlacksmithEquipTypeToggle>>& toggles,
                          ScrollPositions& positions);
    void ShowToggleRoots(bool isGroup, bool isWeapon, bool isArmor);
    bool IsOfGroup(const Equipment& piece) const;
    void ListGroup();
    void ScrollInit(EquipmentType type);
    void SetList(EquipmentType type);
    void SetSortList();
    void ReadSortList(EquipmentType type);
    void BuildCells();
    void SetListItemData(const Equipment& equipment, EquipmentListItem* cell);
    void SellListItemData(const Equipment& equipment, EquipmentListItem* cell);
    const EquipmentLook& LookOf(const Equipment& equipment);
    void MarkUse(std::int64_t eAid, EquipmentListItem& cell) const;
    void MarkMode(const Equipment& equipment, const EquipmentLook& look, EquipmentListItem* cell);
    Equipment GetEquipSortDataToEquipment(int index) const;
    std::shared_ptr<const EquipData> SortDataOf(int index) const;
    void SetTitle();
    void SetStorageAmount();
    void NoneTextActive(int count);
    void SetSortText();
    void ScrollPosFormat();
    static void SetButtonActive(FlipButton* button, bool isActive);
    std::string GroupName() const;
    void SetToggleScrollPos(int key, ScrollPositions& positions);
    void SaveToggleScrollPos(int key, ScrollPositions& positions);
    void SaveEquipGroupToggleScrollPos();
    void SaveEquipTypeToggleScrollPos();
    void RestoreToggleScrollPos();
    void Return();

    // --- what a tap does
    void SelectEquip(const Equipment& equipment, EquipmentListItem* cell);
    void ToSmith(const Equipment& equipment);
    void ToEquipDetail(const Equipment& equipment);
    void CheckMaterialShortage(const Equipment& equipment, EquipmentListItem* cell);
    bool IsShort(const Equipment& equipment, const Ostravins::Master::EquipList& row) const;
    bool IsAwakeShort(const Equipment& equipment, std::uint8_t rarity) const;
    bool IsPowerupShort(const Equipment& equipment) const;
    bool IsCompositeShort(const Equipment& equipment, std::uint8_t group) const;
    void EnterSell();
    void LeaveSell();
    void SelectSellEquip(const Equipment& equipment, EquipmentListItem* cell);
    void SetSellSelectEquip(const Equipment& equipment, EquipmentListItem* cell);
    bool CanSell(const Equipment& equipment) const;
    void ShowSellTotal();
    void SellReset();
    void CloseSellPopup();
    std::uint32_t PriceOf(const Equipment& equipment) const;
    void PopupDecisionAction();
    void SellExcutePopup(std::vector<Warning> warnings);
    void Sell();
    void SetReturnEnable(bool isEnable);
    void SelectSubEquip(EquipmentListItem* cell);
    void UpdateSubEquipSelect();
    void ShowSubEquipCount();
    void ReplaceSubEquip(const Equipment& equipment);
    void ChangeEquip(const Equipment& equipment);
    void OnPushEquipChangeButton(const Equipment& equipment);
    void ToMyRoomEquip();
    void SetEquipIconSE(EquipmentListItem* cell, bool isPlay);
    void ReadMaterials();
    void EachCell(const std::function<void(EquipmentListItem&)>& action);
    bool IsFitted(std::int64_t eAid) const { return std::ranges::count(mainJobEquippedIds, eAid) > 0; }

    PART(engine::SceneObject, equipGroupToggleRoot);
    PART(engine::ToggleGroup, equipGroupToggleGroup, "equipGroupToggleRoot");
    PARTS(HomeBlacksmithEquipGroupToggle, equipGroupToggles, "equipGroupToggleRoot/");
    PART(engine::SceneObject, weaponToggleRoot);
    PART(engine::ToggleGroup, weaponToggleGroup, "weaponToggleRoot");
    PARTS(HomeBlacksmithEquipTypeToggle, weaponTypeToggles, "weaponToggleRoot/");
    PART(engine::SceneObject, armorToggleRoot);
    PART(engine::ToggleGroup, armorToggleGroup, "armorToggleRoot");
    PARTS(HomeBlacksmithEquipTypeToggle, armorTypeToggles, "armorToggleRoot/");
    PART(UIScrollRectSizeController, scrollRectSizeCtrl);
    PART(UIScrollRectEx, scrollRect, "scrollRectSizeCtrl/maskRect/scrollRect");
    PART(LimitedScrollListGrid, scrollContent, "scrollRect/Viewport/Content");
    PART(engine::SceneObject, refineListPos);
    PART(engine::SceneObject, notRefineListPos);
    PART(engine::SceneObject, listViewBottom);
    PART(UIMoveController, listViewBottomMoveCtrl, "listViewBottom");
    PART(engine::SceneObject, noneRoot);
    PART(engine::Text, noneText, "noneRoot/");
    PART(HelpButton, helpButton, "noneRoot/");
    PART(engine::Image, awakeningColorDisp, engine::Optional);
    PART(UIMoveController, footerMoveCtrl, "footer");
    PART(engine::Text, storageName, "footer/");
    PART(engine::Text, storageValue, "footer/");
    PART(FlipButton, chargeButton, "footer/");
    PART(FlipButton, changeButton, "footer/");
    PART(FlipButton, sellButton, "footer/");
    PART(::SubEquipSelectMenu, subEquipSelectMenu);
    PART(HomeChangeEquipmentPopup, changePopup);

    Templates templates;
    engine::Ref<SceneHome> home;
    engine::Ref<Ostravins::SubEquipManager> subEquip;
    engine::Ref<HomeMyRoomStorageSellMenu> sellMenu;
    engine::Ref<BoxExtension> boxExtension;
    engine::Ref<EquipmentListItem> cellBase;
    engine::Ref<EquipSkillDetailDialog> skillDialog;
    engine::Ref<HomeEquipSortFilter> sortFilter;

    EquipGroup equipGroup = EquipGroup::Weapon;
    EquipmentType equipType = EquipmentType::None;
    EquipParts targetPartsData{};
    Equipment targetEquipData, targetEquipment;
    std::vector<Equipment> baseEquipList, equipmentList;
    HomeEquipSortFilter::EquipDatas equipSortData;
    Ids mainJobEquippedIds, mainJobSubEquippedIds, otherJobEquippedIds, otherJobSubEquippedIds, selectEquipIds;
    std::array<std::uint32_t, 4> useEquipParts{};  // what the job may hold and wear, a bit for each type
    std::vector<SellEquipment> sellEquips;
    /// What could be used up, counted once a visit.
    struct Materials {
        bool isRead = false;
        std::unordered_map<std::uint32_t, std::uint32_t> freePieces;  // not worn, by item
        std::array<std::set<std::uint32_t>, 4> fusible;               // the items of them that can be fused, by group
        engine::List<Ostravins::WebApi::Container::Item> materialItems, specialItemList;
    } materials;
    std::unordered_map<std::int64_t, bool> shortageDataList;  // by piece
    EquipmentLooks looks;
    ScrollPositions groupTglScrollPos, weaponTglScrollPos, armorTglScrollPos;
    std::int64_t equipmentDetailId = 0;  // whose detail view was opened from here
    bool scrollReset = true, isPopup = false;
    ServerCall sale;
};
