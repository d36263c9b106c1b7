#pragma once

#include <map>
#include <memory>
#include <vector>

#include "home/myroom/storage/HomeMyRoomStoragePouchSelect.h"
#include "home/town/HomeScreenCtrl.h"

class BaseToggle;
class BoxExtension;
class FlipButton;
class HelpButton;
class HomeItemDetailPopup;
class HomeMyRoomStorageSingleSell;
class HomeStorageItemListItem;
class LimitedScrollListGrid;
namespace Ostravins {
enum class ItemCategory : int;
enum class StorageMenuType : int;
}  // namespace Ostravins

/// The player's items: to look at, to sell, or to pack the pouch with.
class HomeMyRoomItemStorage : public HomeBaseUI {
public:
    using Item = Ostravins::WebApi::Container::Item;
    using PortableItem = Ostravins::WebApi::Container::PortableItem;
    using ItemCategory = Ostravins::ItemCategory;
    using StorageMenuType = Ostravins::StorageMenuType;
    using TitleAction = engine::Callback<void(ItemCategory, StorageMenuType)>;

    /// One cell.
    struct SortItem {
        std::uint32_t sortId = 0, id = 0, num = 0;
        Item item;
    };
    /// In frames of at most so many, in the order of the storage.
    static std::vector<SortItem> Frames(std::vector<SortItem> items, bool isSplit);

    // --- by the controller, before Init
    void SetStorageType(ItemCategory type, StorageMenuType menu) { storageType = type, menuType = menu; }
    void TouchPouchItem(std::uint32_t pouchSlot, const engine::List<PortableItem>& items);
    void SetTitleSettingAction(TitleAction action) { titleAction = std::move(action); }
    PROPERTY(std::shared_ptr<engine::Template>, ItemDetailResource)
    PROPERTY(std::shared_ptr<engine::Template>, IconPrefab)

public:
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override;
    void Finish(SceneHome* homeScene) override;
    void Reset();
    void OnBackKey();

private:
    bool IsPouchMode() const;
    void SetupTabs();
    void ResetTabs();
    void SetList();
    std::vector<SortItem> ReadItems() const;
    void SetCapacity();
    void ChangeButton();
    void FillCell(const Item& item, HomeStorageItemListItem* cell);
    void OnTap(const Item& item, HomeStorageItemListItem* cell);
    void OpenDetail(const Item& item);
    void SetPouchItem(const Item& item);
    void SelectPouchInItem(const Item& item, int entry);
    void UpdateSelectPouchInItem();
    void SelectReset();

    PARTS(BaseToggle, tabs);
    PART(engine::ToggleGroup, tabGroup, ".");
    PART(LimitedScrollListGrid, list);
    PART(engine::Text, noneText);
    PART(HelpButton, helpButton, "noneText/");
    PART(engine::SceneObject, footer);
    PART(engine::Text, storageName, "footer/");
    PART(engine::Text, capacityText, "footer/");
    PART(FlipButton, chargeButton, "footer/");
    PART(FlipButton, sellButton, "footer/");
    PART(HomeMyRoomStoragePouchSelect, pouchSelect);
    PART(HomeMyRoomStorageSingleSell, singleSell);

    engine::Ref<SceneHome> home;
    engine::Ref<BoxExtension> boxExtension;
    engine::Ref<HomeItemDetailPopup> detail;
    engine::Ref<HomeStorageItemListItem> cellBase;
    ItemCategory storageType{};
    StorageMenuType menuType{};
    std::uint32_t slot = 0;
    engine::List<PortableItem> pouchItems;
    std::vector<SortItem> sortItems;
    std::vector<::SelectPouchInItem> selectPouchInItem;
    std::map<int, float> scrollPositions;  // by the tab's category
    TitleAction titleAction;
};

class HomeMyRoomItemStorageCtrl : public HomeScreenCtrl<HomeMyRoomItemStorage> {
public:
    using ItemCategory = Ostravins::ItemCategory;
    using StorageMenuType = Ostravins::StorageMenuType;
    using PouchItems = engine::List<Ostravins::WebApi::Container::PortableItem>;

    HomeMyRoomItemStorageCtrl();
    PROPERTY(ItemCategory, StorageType, ItemCategory{})
    PROPERTY(StorageMenuType, MenuType, StorageMenuType{})

public:
    void SetPouchItem(std::uint32_t value, const PouchItems& items) { slot = value, pouchItems = items; }
    void SetTitle(ItemCategory storageType, StorageMenuType menuType);
    void OnInitializeHeaderSetting() override;
    void HandOver(HomeMyRoomItemStorage& ui) override;
    void OnBackKey() override { MainUI()->OnBackKey(); }

private:
    std::uint32_t slot = 0;
    PouchItems pouchItems;
};
