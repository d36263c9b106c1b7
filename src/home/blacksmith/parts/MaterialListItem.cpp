/*
 * Fills the rows and cells that show materials and hands their button presses to the owner.
 * UpdateItem of a row calls fill; the owner's callback stored there passes the amounts back
 * through SetData or SetAbrasiveUI, and both end in MaterialRow::Show. Set must therefore come
 * before the first UpdateItem. The rows keep no amounts themselves, so after a press the owner has
 * to set counts and buttons anew. The cells of a composition do without fill and are set directly.
 */
#include "home/blacksmith/parts/MaterialListItem.h"

#include "app/UserDataContainer.h"
#include "engine/Assets.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/ItemSetIcon.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/HomeShare.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"
#include "ui/FlipButton.h"
#include "ui/LongPressButton.h"

REGISTER_COMPONENT(MaterialRow)
REGISTER_TEMPLATE("UI/Home/MaterialListItem", MaterialListItem)
REGISTER_TEMPLATE("UI/Home/AbrasiveMaterialListItem", AbrasiveMaterialListItem)
REGISTER_TEMPLATE("UI/Home/CompositeMaterialItem", CompositeMaterialItem)

using Ostravins::OstravinsSystemUtil, Ostravins::RewardCategory;

// --- rows

void MaterialRow::Init(int maxItemCount) {
    LimitedScrollItem::Init(maxItemCount);
    useName->SetText(MessageText("Msg_Blacksmith_10012500"));
    stprageName->SetText(MessageText("Msg_Blacksmith_10012600"));
}

void MaterialRow::UpdateItem(int index) {
    LimitedScrollItem::UpdateItem(index);
    // The base class may leave the row switched off for this index; then the owner is not asked
    // for any data.
    if (!Object()->IsActiveSelf()) return;
    // The index is set before fill, so that the owner's callback can read from the row which entry
    // it is to show.
    SetIndex(index);
    fill();
}

// Makes the icon once and keeps it, so setting a row up again does not stack a second one. Without
// a template the row stays without a picture, and Show allows for that.
void MaterialRow::MakeIcon(const ItemIconTemplate& itemSetIconObj) {
    if (!itemSetIcon && itemSetIconObj) itemSetIcon = itemSetIconObj->Make<::itemSetIcon>(iconRoot);
}

void MaterialRow::SetStorageCount(std::uint32_t count) {
    const std::string text = std::to_string(count);
    storageCountText->SetText(count == 0 ? GameMessageUtil::FormatColorMessage(MsgColorCode::Red, text) : text);
}

void MaterialRow::Show(SceneHome* home, std::uint32_t id, RewardCategory category, std::uint32_t useCount,
                       std::uint32_t storageCount, bool isUseMax, bool isSelectedMax) {
    SetID(id);
    if (itemSetIcon) itemSetIcon->SetItemIcon(home, id, category);
    const TableContainer& tables = *HomeShare::Tables();
    Ostravins::Master::ItemList row;
    tables.GetItemList(id, row);
    itemName->SetText(OstravinsSystemUtil::GetDataName(
        tables, Ostravins::DataCategory::Item, row.NameMsgId, Ostravins::MsgAttribute::Indent));
    SetUseCount(useCount);
    SetStorageCount(storageCount);
    SetMinusButton(useCount > 0 && !UserDataContainer::Instance()->IsTutorialSequencing());
    // More can be added while some are left over and still of use; once no further kind fits, only
    // a kind already in use can grow. With 5 owned and 2 used, plus stays on even at
    // isSelectedMax; with 0 used it goes off there, and with 5 used it is off in any case.
    SetPlusButton(storageCount > useCount && !isUseMax && (useCount > 0 || !isSelectedMax));
}

void MaterialListItem::Init(int maxItemCount) {
    MaterialRow::Init(maxItemCount);
    for (LongPressButton* button : {minusBtn.Get(), plusBtn.Get()}) {
        button->SetLongPressThreshold(0);  // the owner is told of the press at once
        button->SetLongPressActionAnimeEnable(false);
    }
    minusBtnText->SetText(MessageText("Msg_Blacksmith_10012800"));
    plusBtnText->SetText(MessageText("Msg_Blacksmith_10012700"));
}

void MaterialListItem::Set(RowAction toMinusBtnCallback, RowAction toPlusBtnCallback,
                           engine::Action toPressExitCallBack, RowAction setDataCallback,
                           const ItemIconTemplate& itemSetIconObj) {
    fill = engine::Bind(this, [this, setDataCallback = std::move(setDataCallback)] { setDataCallback(this); });
    SetHeldAction(minusBtn, isMinusButtonLongPress, std::move(toMinusBtnCallback), toPressExitCallBack);
    SetHeldAction(plusBtn, isPlusButtonLongPress, std::move(toPlusBtnCallback), toPressExitCallBack);
    MakeIcon(itemSetIconObj);
}

// isHeld is captured by reference and used long after this call, so it must be a field of the row,
// never a local.
void MaterialListItem::SetHeldAction(LongPressButton* button, bool& isHeld, RowAction press, engine::Action release) {
    button->SetClickSE(0, 0);  // each step is heard by itself
    button->SetLongPressAction(engine::Bind(this, [this, &isHeld, press = std::move(press)] {
        // Set before the owner hears of it: the press may lead straight to SetMinusButton or
        // SetPlusButton, which must already leave this button alone.
        isHeld = true;
        press(this);
    }));
    const auto end = engine::Bind(this, [&isHeld, release = std::move(release)] {
        // Both ways of letting go can come for one press. The first clears the flag and tells the
        // owner, the second finds it cleared and does nothing. As it is cleared before release
        // runs, the owner can grey the button from there.
        if (std::exchange(isHeld, false)) release();
    });
    button->SetPressExitAction(end);
    button->SetPointerExitAction(end);  // a finger that slides off holds nothing any more
}

void MaterialListItem::SetPushAction(RowAction toMinusBtnCallback, RowAction toPlusBtnCallback,
                                     const ItemIconTemplate& itemSetIconObj) {
    // These rows track no hold, and a flag left set would make SetMinusButton and SetPlusButton
    // ignore their calls.
    isMinusButtonLongPress = isPlusButtonLongPress = false;
    const auto push = [this](LongPressButton* button, RowAction action) {
        button->SetPushAction(engine::Bind(this, [this, action = std::move(action)] { action(this); }));
    };
    push(minusBtn, std::move(toMinusBtnCallback));
    push(plusBtn, std::move(toPlusBtnCallback));
    MakeIcon(itemSetIconObj);
}

// A call during a hold is dropped and not made up for later, so the owner has to set the state
// again after the release.
void MaterialListItem::SetMinusButton(bool isEnable) {
    if (!isMinusButtonLongPress) SetButtonState(minusBtn, isEnable);
}
void MaterialListItem::SetPlusButton(bool isEnable) {
    if (!isPlusButtonLongPress) SetButtonState(plusBtn, isEnable);
}
void MaterialListItem::SetButtonState(LongPressButton* btn, bool isEnable) {
    if (isEnable) btn->OnUIEvent(Quon::UI::UIEventOnline());
    else btn->OnUIEvent(Quon::UI::UIEventOffline());
}

void AbrasiveMaterialListItem::Init(int maxItemCount) {
    MaterialRow::Init(maxItemCount);
    minusBtn->SetButtonText(MessageText("Msg_Blacksmith_10012800"));
    plusBtnText->SetText(MessageText("Msg_Blacksmith_10012700"));
}

void AbrasiveMaterialListItem::Setup(RowAction toMinusButtonCallback, RowAction toPlusButtonPressCallback,
                                     const ItemIconTemplate& itemSetIconObj) {
    minusBtn->Setup(engine::Bind(this, [this, action = std::move(toMinusButtonCallback)] { action(this); }));
    plusBtn->SetPushAction(engine::Bind(this, [this, action = std::move(toPlusButtonPressCallback)] { action(this); }));
    MakeIcon(itemSetIconObj);
}

void AbrasiveMaterialListItem::Set(RowAction toMinusButtonCallback, RowAction toPlusButtonPressCallback,
                                   RowAction toPlusButtonLongPressCallback, engine::Action toPressExitCallBack,
                                   RowAction setDataCallback, const ItemIconTemplate& itemSetIconObj) {
    fill = engine::Bind(this, [this, setDataCallback = std::move(setDataCallback)] { setDataCallback(this); });
    Setup(std::move(toMinusButtonCallback), std::move(toPlusButtonPressCallback), itemSetIconObj);
    plusBtn->SetLongPressAction(
        engine::Bind(this, [this, action = std::move(toPlusButtonLongPressCallback)] { action(this); }));
    // No flag stands between as in MaterialListItem: the owner hears of the end of a press even if
    // no long press went before.
    plusBtn->SetPressExitAction(engine::Bind(this, [action = std::move(toPressExitCallBack)] { action(); }));
}

void AbrasiveMaterialListItem::SetMinusButton(bool isEnable) {
    if (isEnable) minusBtn->OnUIEvent(Quon::UI::UIEventOnline());
    else minusBtn->OnUIEvent(Quon::UI::UIEventOffline());
}
void AbrasiveMaterialListItem::SetPlusButton(bool isEnable) {
    const engine::Color color = isEnable ? engine::White : engine::Grey;
    plusBtn->Object()->Get<engine::Image>()->SetColor(color);
    plusBtnText->SetColor(color);
}

// --- cells of the chosen materials

void CompositeMaterialItem::Init(SceneHome* homeScene, const std::shared_ptr<engine::Template>& baseItemSetIconObj,
                                 engine::Action buttonEvent, engine::Action longPressAction) {
    home = homeScene;
    if (!itemSetIcon && baseItemSetIconObj) itemSetIcon = baseItemSetIconObj->Make<::itemSetIcon>(iconRoot);
    countText->SetText("");
    button->SetControllable(true);
    button->SetPushAction(engine::Bind(this, [this, buttonEvent = std::move(buttonEvent)] {
        if (!button->IsLongPressed()) buttonEvent();  // the release after a long press clicks as well
    }));
    button->SetLongPressAction(
        engine::Bind(this, [longPressAction = std::move(longPressAction)] { longPressAction(); }));
}

// Undoes SetEmpty as well, so a cell can go from empty to filled and back. A count of 0 leaves the
// text blank, which is how a piece of equipment is shown.
void CompositeMaterialItem::Show(std::uint32_t count) {
    iconRoot->SetActive(true);
    button->SetControllable(true);
    countText->SetText(count == 0 ? "" : std::to_string(count));
}

// Like SetupItem it needs the icon, so Init must have been given a template before.
void CompositeMaterialItem::SetupEquip(std::uint32_t id, std::uint32_t syLV, RewardCategory category) {
    Show(0);
    itemSetIcon->SetEquipIcon(home, id, syLV, category);
}
void CompositeMaterialItem::SetupItem(std::uint32_t id, std::uint32_t count, RewardCategory category) {
    Show(count);
    itemSetIcon->SetItemIcon(home, id, category);
}
void CompositeMaterialItem::SetEmpty() {
    iconRoot->SetActive(false);
    countText->SetText("");
}
