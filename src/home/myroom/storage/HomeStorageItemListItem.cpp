/*
 * Shows one stored item in a reusable list cell and reports presses on it. The owner first calls
 * SetUp for the item source, icon and fill callback, and SetButtonFunc for the press actions.
 * After that, UpdateItem fetches the item for an index, looks up its master row, draws icon, name
 * and amount, and finally lets the fill callback add marks. Selection state lives in the cell, not
 * in the item, so the owner has to put it right when a cell takes on another item.
 */
#include "home/myroom/storage/HomeStorageItemListItem.h"

#include "engine/Assets.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/ItemSetIcon.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/HomeShare.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/LongPressButton.h"

REGISTER_TEMPLATE("UI/Home/HomeStorageItemListItem", HomeStorageItemListItem)

using Ostravins::OstravinsSystemUtil, Ostravins::RewardCategory;

void HomeStorageItemListItem::Init(int maxItemCount) {
    LimitedScrollItem::Init(maxItemCount);
    // Both actions read `item`, `tap` and `longPress` at the moment of the press, so they follow
    // the cell when it is reused and may be registered before SetButtonFunc is called.
    button->SetPushAction(engine::Bind(this, [this] {
        if (!button->IsLongPressed()) tap(item, this);  // the release after a long press clicks as well
    }));
    button->SetLongPressAction(engine::Bind(this, [this] { longPress(item, this); }));
    // Starts the cell unselected, unmasked and with its button enabled.
    SetEqualCanselItem();
    SetIsEquip(false);
}

void HomeStorageItemListItem::SetUp(engine::Callback<Item(int)> itemOfIndex, SceneHome* homeScene,
                                    const std::shared_ptr<engine::Template>& iconPrefab, CellAction fill) {
    getItem = std::move(itemOfIndex);
    home = homeScene;
    filled = std::move(fill);
    SellItemInit(iconPrefab);
}

void HomeStorageItemListItem::SetButtonFunc(CellAction buttonAction, CellAction buttonLongAction) {
    tap = std::move(buttonAction);
    longPress = std::move(buttonLongAction);
}

void HomeStorageItemListItem::SellItemInit(const std::shared_ptr<engine::Template>& iconPrefab) {
    // The icon is made once and kept, so calling this or SetUp again does not stack a second one.
    if (!icon) icon = iconPrefab->Make<itemSetIcon>(iconRoot);
}

void HomeStorageItemListItem::UpdateItem(int index) {
    LimitedScrollItem::UpdateItem(index);
    // A cell that is inactive after the base update shows nothing, so its index is not passed to
    // getItem.
    if (!Object()->IsActiveSelf()) return;
    item = getItem(index);
    Ostravins::Master::ItemList row;
    const TableContainer& tables = *HomeShare::Tables();
    if (!tables.GetItemList(item.iID, row)) return;
    const auto category = static_cast<ItemCategory>(row.Category);
    SetIconItem(home, item.iID, category,
                OstravinsSystemUtil::GetDataName(
                    tables, Ostravins::DataCategory::Item, row.NameMsgId, Ostravins::MsgAttribute::None));
    // Has to follow SetIconItem, which empties the amount text.
    SetAmount(category);
    filled(item, this);
}

void HomeStorageItemListItem::SetIconItem(SceneHome* homeScene, std::uint32_t id, ItemCategory category,
                                          const std::string& name) {
    // A category other than these three is passed to the icon as None.
    RewardCategory reward = RewardCategory::None;
    if (category == ItemCategory::Material) reward = RewardCategory::Material;
    if (category == ItemCategory::Battle) reward = RewardCategory::ConsumableItem;
    if (category == ItemCategory::Special) reward = RewardCategory::Special;
    icon->SetItemIcon(homeScene, id, reward);
    SetItemName(name);
    nameText->SetText(name);
    amountText->SetText("");
}

// A category other than these three keeps the sprite the frame already had. UpdateItem does not
// call this; it is for callers that want the frame.
void HomeStorageItemListItem::SetBgFrame(ItemCategory category) {
    bgFrame->Object()->SetActive(true);
    if (category == ItemCategory::Battle) bgFrame->SetImageSprite(0);
    if (category == ItemCategory::Material) bgFrame->SetImageSprite(1);
    if (category == ItemCategory::Special) bgFrame->SetImageSprite(2);
}

void HomeStorageItemListItem::SetAmount(ItemCategory category) {
    constexpr std::uint32_t frame = OstravinsSharedUtil::ItemOneFrameMaxNum, most = OstravinsSystemUtil::SpecialItemMax;
    // The printed number stops at `most`, but the colour tests below use the real amount. One unit
    // over the cap therefore prints the same number as the cap itself.
    const std::string text = "x" + std::to_string(std::min(item.num, most));
    // Special items turn green only above the cap; exactly at it the text stays plain.
    if (category == ItemCategory::Special)
        return amountText->SetText(item.num > most ? GameMessageUtil::GetGreenAccsentText(text) : text);
    // For the other categories the accent marks a frame that is exactly full.
    amountText->SetText(item.num == frame ? GameMessageUtil::GetAccsentMessage(text) : text);
}

void HomeStorageItemListItem::SetSelectItem(int value) {
    SetIsSelect(true);
    mask->Object()->SetActive(true);
    selectBadge->Object()->SetActive(true);
    selectNum->SetText(std::to_string(value));
}
void HomeStorageItemListItem::SetCanselSell() {
    SetIsSelect(false);
    mask->Object()->SetActive(false);
    selectBadge->Object()->SetActive(false);
}
// Masks the cell without a number badge and blocks its button. Undo it with SetEqualCanselItem,
// since SetCanselSell does not enable the button again.
void HomeStorageItemListItem::SetEqualSelectItem() {
    SetIsSelect(true);
    mask->Object()->SetActive(true);
    button->SetEnabled(false);
}
void HomeStorageItemListItem::SetEqualCanselItem() {
    SetCanselSell();
    button->SetEnabled(true);
}
void HomeStorageItemListItem::SetIsEquip(bool value) {
    isEquip = value;
    equipMark->Object()->SetActive(value);
}
