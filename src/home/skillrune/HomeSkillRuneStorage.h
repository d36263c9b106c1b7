/*
 * Declares the screen that lists the player's skill runes, and the controller that opens it. The
 * caller fills the controller's properties, which say whether to browse and sell or to choose a
 * rune for one slot, and HandOver receives the screen to set up. From then on the controller
 * passes the back key and the sort button on to the screen. While selling, the chosen runes gather
 * in one list, from which the cell numbers, the total and the sale request are all taken.
 */
#pragma once

#include <functional>
#include <memory>
#include <set>
#include <vector>

#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/ServerCall.h"
#include "home/myroom/shared/HomeMyRoomStorageSellMenu.h"
#include "home/skillrune/HomeSkillRuneSortFilter.h"
#include "home/town/HomeScreenCtrl.h"

class BoxExtension;
class FlipButton;
class HelpButton;
class HomeItemDetailPopup;
class HomeSkillRuneChangePopup;
class LimitedScrollListGrid;
class SkillRuneListItem;
class UIMoveController;
class UIScrollRectEx;
class UIScrollRectSizeController;
namespace Ostravins {
// Naming the underlying type makes the enum complete here, so menuType can be held by value
// without including its full definition.
enum class StorageMenuType : int;
}

/// The player's skill runes: to look at and sell, or to choose one for a slot of what is worn.
class HomeSkillRuneStorage : public HomeBaseUI {
public:
    using SkillRune = Ostravins::WebApi::Container::SkillRune;
    using StorageMenuType = Ostravins::StorageMenuType;
    using EquipParts = Ostravins::EquipParts;

    // --- by the controller, before Init
    PROPERTY(std::shared_ptr<engine::Template>, SkillRuneListItemObj)
    PROPERTY(std::shared_ptr<engine::Template>, SkillRuneSmallDetailObj)
    PROPERTY(std::shared_ptr<engine::Template>, ItemDetailResource)

public:
    void SetMenyuType(StorageMenuType type);
    void SetChangeSkillRune(EquipParts part, int slot);

    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override;
    // Leaving the screen does exactly what Reset does, so whatever must be undone on leaving
    // belongs in Reset.
    void Finish(SceneHome*) override { Reset(); }
    void Reset();
    void OnBackKey();
    void OnSort();

private:
    static constexpr std::uint32_t selectId = 1100120, sellId = 1100120, sellSE = 1600070;
    static constexpr float sellScrollRectOffset = 200;

    bool IsSell() const;
    void ReadOtherJobs();
    void SetTitle();
    void SetScrollContent();
    void MakeParts();
    void ReadRows();
    void SetUpList();
    void SetSortText();
    void SetStorageAmount();
    // Has the shape of SkillRuneListItem::FillFunc: the cell stores the returned rune and hands it
    // to the press actions later.
    SkillRune SetSkillRuneFunc(int index, SkillRuneListItem* item);
    /// Picture, name and where it fits.
    void ShowRune(const SkillRune& rune, SkillRuneListItem* item, const std::string& equip, bool isUnfit, bool hasValue,
                  int value) const;
    void CheckEquipped(const SkillRune& rune, SkillRuneListItem* item);
    void UpdateSkillRune(SkillRuneListItem* item);
    void SetSE(SkillRuneListItem* item, bool isNot, bool isPlay);
    void EachCell(const std::function<void(SkillRuneListItem&)>& action);
    void Press(const SkillRune& rune, SkillRuneListItem* item);
    void OpenDetail(const SkillRune& rune, SkillRuneListItem* item);
    void ChooseRune(const SkillRune& rune);

    // --- selling
    void EnterSell();
    void LeaveSell();
    // `isNot` means that selling is off: EnterSell passes false to bring up the not-for-sale
    // marks, LeaveSell passes true to take them away.
    void UpdateNotSellItem(bool isNot, bool isPlay);
    void SelectSellRune(const SkillRune& selectRune);
    void SetSellSelectRune(const SkillRune& rune, SkillRuneListItem* listItem);
    // The index counts through the runes of the sell menu, not through runeDataList.
    SkillRune SetSellDisplayData(int index, SkillRuneListItem* item);
    void ShowSellTotal();
    void SellReset();
    void CloseSellPopup();
    void PopupDecisionAction();
    void SellApi();

    PART(UIScrollRectSizeController, scrollRectSizeCtrl);
    PART(UIScrollRectEx, scrollRect, "scrollRectSizeCtrl/maskRect/scrollRect");
    PART(LimitedScrollListGrid, scrollList, "scrollRect/Viewport/Content");
    PART(engine::SceneObject, scrollViewBottom);
    PART(UIMoveController, listViewBottomMoveCtrl, "scrollViewBottom");
    PART(engine::SceneObject, noneRoot);
    PART(engine::Text, noneText, "noneRoot/");
    PART(HelpButton, helpButton, "noneRoot/");
    PART(UIMoveController, footerMoveCtrl, "footer");
    PART(engine::Text, storageName, "footer/");
    PART(engine::Text, storageValue, "footer/");
    PART(FlipButton, chargeButton, "footer/");
    PART(FlipButton, sellButton, "footer/");
    PART(HomeSkillRuneChangePopup, skillRuneChangePopup);

    // SellApi hands this to Init again after a sale, so it must still be set when the answer
    // arrives.
    engine::Ref<SceneHome> home;
    engine::Ref<HomeItemDetailPopup> itemDetailPopup;
    engine::Ref<HomeMyRoomStorageSellMenu> sellMenu;
    engine::Ref<BoxExtension> boxExtension;
    engine::Ref<HomeSkillRuneSortFilter> sortFilter;
    engine::Ref<SkillRuneListItem> cellBase;
    StorageMenuType menuType{};
    // CloseSellPopup does nothing unless isPopup is true, and the callback it gives to the menu
    // sets it back to false.
    bool isChangeSkillRune = false, isPopup = false;
    std::size_t owned = 0;
    EquipParts parts{};
    int slotNum = 0;
    SkillRune nowSrune;  // what the slot holds
    HomeSkillRuneSortFilter::RuneDatas runeDataList;
    // Holds srAid values. One chosen rune found in here is enough for PopupDecisionAction to ask
    // again before selling.
    std::set<std::int64_t> otherJobRuneIDs;
    // Each entry joins a rune with the number shown on its cell. It must be emptied once a sale
    // succeeds, or sold ids would go out with the next request.
    std::vector<SellRune> sellRunes;
    ServerCall sale;
};

class HomeSkillRuneStorageCtrl : public HomeScreenCtrl<HomeSkillRuneStorage> {
public:
    HomeSkillRuneStorageCtrl();
    // True for browsing and selling, where MenuType counts. False for choosing a rune, where Parts
    // and SlotNum name the slot to fill.
    PROPERTY(bool, IsStorage, true)
    PROPERTY(Ostravins::StorageMenuType, MenuType, Ostravins::StorageMenuType{})
    PROPERTY(Ostravins::EquipParts, Parts, Ostravins::EquipParts{})
    PROPERTY(int, SlotNum, 0)

public:
    void OnInitializeHeaderSetting() override;
    void HandOver(HomeSkillRuneStorage& ui) override;
    void OnBackKey() override { MainUI()->OnBackKey(); }
    void OnSort() override { MainUI()->OnSort(); }
};
