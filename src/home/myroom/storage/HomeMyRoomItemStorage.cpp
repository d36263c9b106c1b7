#include "home/myroom/storage/HomeMyRoomItemStorage.h"

#include <algorithm>

#include "engine/Assets.h"
#include "gameplay_common/HomeItemDetailPopup.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/ItemCategory.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/myroom/shared/BoxExtension.h"
#include "home/myroom/shared/Numbered.h"
#include "home/myroom/storage/HomeMyRoomStorageSingleSell.h"
#include "home/myroom/storage/HomeStorageItemListItem.h"
#include "home/town/HomeUIMyRoomGroup.h"
#include "home/town/LockedFeature.h"
#include "home/town/SceneHome.h"
#include "home/town/ScreenModes.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"
#include "ui/BaseToggle.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIHeader.h"
#include "ui/HelpButton.h"
#include "ui/LimitedScrollListGrid.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("UI/Home/HomeMyRoomItemStorage", HomeMyRoomItemStorage)

using Ostravins::ItemCategory, Ostravins::StorageMenuType, Ostravins::Database::ClientDatabase;

static constexpr const char *popupName = "HomeItemDetailPopup", *iconName = "UI/Item/ItemSetIcon";

HomeMyRoomItemStorageCtrl::HomeMyRoomItemStorageCtrl()
    : HomeScreenCtrl({.Place = GroupType::MyRoom,
                      .MainUI = "HomeMyRoomItemStorage",
                      .BgState = 1,
                      .Templates = {popupName, iconName}}) {}

void HomeMyRoomItemStorageCtrl::OnInitializeHeaderSetting() {
    HomeScreenCtrl::OnInitializeHeaderSetting();
    headerSetting->TitleActive = true;
}

void HomeMyRoomItemStorageCtrl::HandOver(HomeMyRoomItemStorage& ui) {
    ui.SetIconPrefab(Template(iconName));
    ui.SetItemDetailResource(Template(popupName));
    ui.SetStorageType(StorageType(), MenuType());
    ui.TouchPouchItem(slot, pouchItems);
    ui.SetTitleSettingAction(engine::Bind(this, &HomeMyRoomItemStorageCtrl::SetTitle));
}

void HomeMyRoomItemStorageCtrl::SetTitle(ItemCategory storageType, StorageMenuType menuType) {
    using LabelType = CommonHeaderTitle::TitleLabelType;
    const bool isSpecial = storageType == ItemCategory::Special,
               isSell = !isSpecial && menuType == StorageMenuType::Sell;
    SetHeaderTitleMsg(MessageText(isSpecial                             ? "Msg_MyRoom_10005900"
                                  : isSell                              ? "Msg_MyRoom_10006401"
                                  : menuType == StorageMenuType::Detail ? "Msg_MyRoom_10005800"
                                                                        : "Msg_MyRoom_10004400"));
    SetHeaderTitleLabelType(isSell ? LabelType::Sell : LabelType::Default);
}

// --- opening and leaving

bool HomeMyRoomItemStorage::IsPouchMode() const {
    return menuType == StorageMenuType::InPouch || menuType == StorageMenuType::InPouchSelect;
}

void HomeMyRoomItemStorage::TouchPouchItem(std::uint32_t pouchSlot, const engine::List<PortableItem>& items) {
    slot = pouchSlot;
    pouchItems =
        items.IsAbsent() ? engine::List<PortableItem>(std::size_t{HomeMyRoomStoragePouchSelect::MaxSlot}) : items;
}

void HomeMyRoomItemStorage::Init(SceneHome* homeScene) {
    SetHeaderProfileActive();
    Object()->SetActive(true);
    home = homeScene;
    if (auto* room = home->GetUIManager()->GetCurGroup<HomeUIMyRoomGroup>()) room->SetSimpleStatusUI(false);
    if (!detail) {
        detail = ItemDetailResource()->Make<HomeItemDetailPopup>(Object());
        detail->Object()->SetActive(false);
    }
    if (!cellBase) {
        cellBase = engine::Resources::Load<engine::Template>("UI/Home/HomeStorageItemListItem")
                       ->Make<HomeStorageItemListItem>(Object());
        cellBase->Object()->SetActive(false);
    }
    noneText->SetText(MessageText(
        "Msg_Public_10028300",
        MessageText(storageType == ItemCategory::Special ? "Msg_Public_10001201" : "Msg_Public_10001200")));
    helpButton->SetButtonText(MessageText("Msg_Shop_10001401"));
    helpButton->Setup(engine::Bind(this, [this] {
        if (LockedFeature::LetsIn(*home->FunctionRestrictionManager(), LockedFeature::FuncType::Shop)) home->ToShop();
    }));
    boxExtension = CommonUI::Instance()->BoxExtension();
    boxExtension->Init(home);
    chargeButton->SetButtonText(MessageText("Msg_Shop_10007600"));
    chargeButton->Setup(engine::Bind(this, [this] {
        boxExtension->Open(BoxCategory::Item, false, engine::Bind(this, &HomeMyRoomItemStorage::SetCapacity));
    }));
    sellButton->SetButtonText(MessageText("Msg_MyRoom_10006000"));
    sellButton->Setup(engine::Bind(this, [this] {
        menuType = StorageMenuType::Sell;
        titleAction(storageType, menuType);
        ChangeButton();
    }));
    singleSell->Init(home,
                     engine::Bind(this,
                                  [this] {
                                      Init(home);
                                      InObjects(nullptr);
                                  }),
                     IconPrefab());
    selectPouchInItem.clear();
    pouchSelect->Init(home);
    pouchSelect->SetResetButton(engine::Bind(this, &HomeMyRoomItemStorage::SelectReset));
    pouchSelect->Object()->SetActive(menuType == StorageMenuType::InPouchSelect);
    SetupTabs();
    SetList();
    ChangeButton();
    SetSideInStartPosition();
}

void HomeMyRoomItemStorage::UpdateLogic() {
    if (home) list->UpdateLogic();
}

void HomeMyRoomItemStorage::Finish(SceneHome*) { Reset(); }

void HomeMyRoomItemStorage::Reset() {
    if (!home) return;  // it may end more than once
    SetOriginalPosition();
    singleSell->Close(nullptr);
    ResetTabs();
    detail->Close();
    SelectReset();
    boxExtension = nullptr;
    home = nullptr;
    Object()->SetActive(false);
}

void HomeMyRoomItemStorage::OnBackKey() {
    if (menuType != StorageMenuType::Sell) return home->ReturnUILevel();
    menuType = StorageMenuType::Detail;
    titleAction(storageType, menuType);
    ChangeButton();
    singleSell->Close(nullptr);
}

// --- tabs

void HomeMyRoomItemStorage::SetupTabs() {
    static constexpr const char* texts[] = {
        nullptr, "Msg_Public_10010400", "Msg_Public_10031000", "Msg_Public_10031100", "Msg_Public_10031200"};
    for (std::size_t i = 0; i < std::min(tabs.size(), std::size(texts)); ++i) {
        BaseToggle& tab = *tabs[i];
        if (texts[i]) tab.SetText(MessageText(texts[i]));
        tab.SetGroup(tabGroup);
        tab.SetCallback(engine::Bind(this, [this](int category, bool isOn) {
            if (!home) return;
            if (!isOn) {
                scrollPositions[category] = list->ScrollPos();
                return;
            }
            storageType = static_cast<ItemCategory>(category);
            SetList();
            list->SetScrollPos(scrollPositions.try_emplace(category, 1.0f).first->second);
        }));
    }
}

void HomeMyRoomItemStorage::ResetTabs() {
    for (const auto& tab : tabs) tab->SetCallback(nullptr);
    // The way back here doesn't say again what to show.
    if (!tabs.front()->IsOn()) {
        storageType = static_cast<ItemCategory>(tabs.front()->Type());
        list->SetScrollPos(1);
    }
    for (const auto& tab : tabs) tab->SetIsOn(tab == tabs.front());
    scrollPositions.clear();
}

// --- the list

std::vector<HomeMyRoomItemStorage::SortItem> HomeMyRoomItemStorage::ReadItems() const {
    const auto* account = ClientDatabase::MyAccount();
    engine::List<Item> items;
    switch (storageType) {
        case ItemCategory::Compound: account->GetCompoundItems(items); break;
        case ItemCategory::Strength: account->GetStrengthItems(items); break;
        case ItemCategory::Sale: account->GetSaleItems(items); break;
        case ItemCategory::Material: account->GetMaterialItems(items); break;
        case ItemCategory::Battle: account->GetConsumptionItems(items); break;
        case ItemCategory::Special: account->GetSpecialItems(items); break;
        case ItemCategory::All: account->GetNotSpecialItems(items); break;
        case ItemCategory::None: break;
    }
    std::vector<Item> counted = items.Copy();
    if (IsPouchMode())
        for (const PortableItem& packed : pouchItems) {
            if (packed.iID == 0) continue;
            const auto stored = std::ranges::find(counted, packed.iID, &Item::iID);
            if (stored != counted.end()) stored->num += packed.num;
            else counted.push_back({.iID = packed.iID, .num = packed.num});
        }
    std::vector<SortItem> entries;
    for (const Item& item : counted)
        if (Ostravins::Master::ItemList row; item.num > 0 && home->TableContainer()->GetItemList(item.iID, row))
            entries.push_back({row.SortId, item.iID, item.num, item});
    return entries;
}

std::vector<HomeMyRoomItemStorage::SortItem> HomeMyRoomItemStorage::Frames(std::vector<SortItem> items, bool isSplit) {
    constexpr std::uint32_t frame = OstravinsSharedUtil::ItemOneFrameMaxNum;
    constexpr std::size_t mostCells = 10000;  // a damaged count would fill the memory
    for (std::size_t i = 0; isSplit && i < items.size() && items.size() < mostCells; ++i) {
        if (items[i].num <= frame) continue;
        SortItem rest = items[i];
        rest.num -= frame;
        items[i].num = frame;
        items.push_back(rest);
    }
    for (SortItem& entry : items) entry.item.num = entry.num;
    std::ranges::sort(items, [](const SortItem& a, const SortItem& b) {
        return std::tie(b.sortId, a.id, b.num) < std::tie(a.sortId, b.id, a.num);
    });
    return items;
}

void HomeMyRoomItemStorage::SetList() {
    const bool isSpecial = storageType == ItemCategory::Special;
    sortItems = Frames(ReadItems(), !isSpecial);
    titleAction(storageType, menuType);
    storageName->SetText(MessageText(isSpecial ? "Msg_Public_10008600" : "Msg_Public_10008500"));
    capacityText->Object()->SetActive(!isSpecial);  // these have room without end
    chargeButton->Object()->SetActive(!isSpecial);
    SetCapacity();
    list->Setup(cellBase.Get(), static_cast<int>(sortItems.size()));
    int index = 0;
    for (const auto& item : list->ScrollItems()) {
        auto* cell = static_cast<HomeStorageItemListItem*>(item.Get());
        cell->SetUp(engine::Bind(this, [this](int i) { return sortItems.at(static_cast<std::size_t>(i)).item; }), home,
                    IconPrefab(), engine::Bind(this, &HomeMyRoomItemStorage::FillCell));
        cell->SetButtonFunc(engine::Bind(this, &HomeMyRoomItemStorage::OnTap),
                            engine::Bind(this, [this](const Item& held, HomeStorageItemListItem*) {
                                if (!IsPouchMode()) OpenDetail(held);
                            }));
        cell->UpdateItem(index++);
    }
    noneText->Object()->SetActive(sortItems.empty());
}

/// Of all that is in the box, whatever of it the tab shows.
void HomeMyRoomItemStorage::SetCapacity() {
    constexpr int countSize = 25, roomSize = 20;
    const std::uint32_t room = Ostravins::OstravinsSystemUtil::GetNowBoxStorage(BoxCategory::Item);
    std::uint32_t held = 0;
    ClientDatabase::MyAccount()->GetItemFrameCount(held);
    const std::string text =
        GameMessageUtil::GetFractionMessage(std::to_string(held), countSize, std::to_string(room), roomSize);
    capacityText->SetText(held > room ? MessageText("Msg_Public_10011200", text) : text);
}

void HomeMyRoomItemStorage::ChangeButton() {
    const bool isSpecial = storageType == ItemCategory::Special;
    for (const auto& tab : tabs) tab->Object()->SetActive(!IsPouchMode() && !isSpecial);
    sellButton->Object()->SetActive(menuType == StorageMenuType::Detail && !isSpecial);
}

void HomeMyRoomItemStorage::FillCell(const Item& item, HomeStorageItemListItem* cell) {
    cell->SetEqualCanselItem();
    cell->SetIsEquip(IsPouchMode() && std::ranges::count(pouchItems, item.iID, &PortableItem::iID) > 0);
    for (const ::SelectPouchInItem& chosen : selectPouchInItem) {
        if (chosen.item.iID != item.iID) continue;
        if (chosen.entry == cell->ItemIndex()) cell->SetSelectItem(chosen.index);
        else cell->SetEqualSelectItem();
    }
}

void HomeMyRoomItemStorage::OnTap(const Item& item, HomeStorageItemListItem* cell) {
    Ostravins::Master::ItemList row;
    if (!home->TableContainer()->GetItemList(item.iID, row)) return;
    switch (menuType) {
        case StorageMenuType::Detail: return OpenDetail(item);
        case StorageMenuType::Sell:
            if (singleSell->SetItemData(item.iID))
                singleSell->Open(engine::Bind(this, &HomeMyRoomItemStorage::OnBackKey));  // which ends the selling
            return;
        case StorageMenuType::InPouch: return SetPouchItem(item);
        case StorageMenuType::InPouchSelect: return SelectPouchInItem(item, cell->ItemIndex());
    }
}

void HomeMyRoomItemStorage::OpenDetail(const Item& item) {
    Ostravins::Master::ItemList row;
    if (!home->TableContainer()->GetItemList(item.iID, row)) return;
    const auto category = static_cast<ItemCategory>(row.Category);
    const bool isMaterial = category >= ItemCategory::Compound && category <= ItemCategory::Material;
    detail->SetItemDetail(
        item.iID, *home->TableContainer(),
        isMaterial ? home->MaterialIconScriptable() : home->ConsumptionIconScriptable(), category, true, 0);
}

// --- the pouch

void HomeMyRoomItemStorage::SetPouchItem(const Item& item) {
    engine::List<PortableItem> packed;
    ClientDatabase::MyAccount()->GetPortableItems(packed);
    std::vector<Item> slots(HomeMyRoomStoragePouchSelect::MaxSlot);
    for (const PortableItem& one : packed)
        if (one.slot < slots.size()) slots[one.slot] = {.iID = one.iID, .num = one.num};
    if (slot < slots.size()) slots[slot] = {.iID = item.iID, .num = item.num};
    pouchSelect->SetPouchItem(slots);
}

void HomeMyRoomItemStorage::SelectPouchInItem(const Item& item, int entry) {
    const auto isSame = [&](const ::SelectPouchInItem& chosen) { return chosen.item.iID == item.iID; };
    if (!RemoveNumbered(selectPouchInItem, isSame)) {
        if (selectPouchInItem.size() >= HomeMyRoomStoragePouchSelect::MaxSlot) return;
        selectPouchInItem.push_back({item, static_cast<int>(selectPouchInItem.size()) + 1, entry});
    }
    UpdateSelectPouchInItem();
}

void HomeMyRoomItemStorage::UpdateSelectPouchInItem() {
    for (const auto& cell : list->ScrollItems())
        if (cell->Object()->IsActiveSelf()) cell->Refresh();
    const auto count = static_cast<int>(selectPouchInItem.size());
    pouchSelect->SetSelectNum(count);
    pouchSelect->SetActiveResetbutton(count);
    pouchSelect->SetPouchInItems(selectPouchInItem);
}

void HomeMyRoomItemStorage::SelectReset() {
    selectPouchInItem.clear();
    UpdateSelectPouchInItem();
}
