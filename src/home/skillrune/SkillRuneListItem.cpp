/*
 * Draws one cell, which shows either a rune with its marks or the state of a slot, and routes its
 * presses. UpdateItem asks the fill function for an entry; that function dresses the cell and
 * returns the rune, which is stored and later given to the press actions. SetUseFunc therefore has
 * to come before the first update or press. The two views exclude each other: SetRune turns
 * normalRoot on and the slot background off, ShowSlot does the reverse. Small flags remember
 * whether the rune is locked, does not fit, or is a release button.
 */
#include "home/skillrune/SkillRuneListItem.h"

#include "engine/Strings.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "ui/ChangeImageData.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/LongPressButton.h"

REGISTER_TEMPLATE("UI/Home/HomeSkillRuneListItemObj", SkillRuneListItem)

using Ostravins::EquipParts;

// A cell that is set up again must not inherit anything, so the press rules, the equipped state,
// all three flags and the mask go back to their start.
void SkillRuneListItem::Init(int maxItemCount) {
    LimitedScrollItem::Init(maxItemCount);
    SetPressRules();
    SetIsEquip(false);
    isLock = isEnableMask = isReleaseBtn = false;
    SetMask(false);
}

void SkillRuneListItem::UpdateItem(int index) {
    LimitedScrollItem::UpdateItem(index);
    // The base call may leave the cell inactive. The fill function is then not asked, and the old
    // index and rune stay.
    if (!Object()->IsActiveSelf()) return;
    SetIndex(index);
    // This is the property's setter, which stores the returned rune, not the overload that draws
    // the picture. The index is stored first, so the fill function can already read it.
    SetRune(setSkillRuneFunc(index, this));
}

void SkillRuneListItem::SetUseFunc(FillFunc setSkillRune, RuneAction press, RuneAction longPress) {
    setSkillRuneFunc = std::move(setSkillRune);
    buttonAction = std::move(press);
    buttonLongAction = std::move(longPress);
}

void SkillRuneListItem::SetPressRules() {
    button->SetPushAction(engine::Bind(this, [this] {
        if (button->IsLongPressed()) return;  // the release after a long press clicks as well
        // A rune that does not fit cannot be chosen by a press, which runs the long-press action
        // instead.
        const RuneAction action = isEnableMask ? buttonLongAction : buttonAction;
        action(Rune(), this);
    }));
    button->SetLongPressAction(engine::Bind(this, [this] {
        // A release button has no rune to tell about, so a long press on it does nothing.
        if (!isReleaseBtn) buttonLongAction(Rune(), this);
    }));
}

// Replaces the short press set by SetPressRules, with its check for long presses. The long press
// keeps its rule, and another Init brings both back.
void SkillRuneListItem::SetPushButton(engine::Action callback) {
    button->SetPushAction(engine::Bind(this, [callback = std::move(callback)] { callback(); }));
}
void SkillRuneListItem::SetClickSE(std::uint32_t id, std::uint32_t longId) { button->SetClickSE(id, longId); }

void SkillRuneListItem::SetRune(engine::SpritePtr sprite, engine::MaterialPtr mat, const std::string& iconName,
                                bool isSortDisp, const std::string& value) {
    normalRoot->SetActive(true);
    extraBg->Object()->SetActive(false);
    button->SetEnabled(true);
    itemImage->SetSprite(std::move(sprite));
    itemImage->material = std::move(mat);
    itemName->SetText(iconName);
    sortValue->SetText(value);
    sortValue->Object()->SetActive(isSortDisp);
    // Ends the release state, so a long press works again on a cell that was a release button
    // before.
    isReleaseBtn = false;
}

// Also colours the equipment label, so turning the mask off whitens a label that SetEquipType had
// greyed. SetEquipType must come later if the grey is to stay.
void SkillRuneListItem::SetMask(bool isActive) {
    mask->Object()->SetActive(isActive);
    const engine::Color color = isActive ? engine::Grey : engine::White;
    equipTypeImage->SetColor(color);
    equipText->SetColor(color);
}

void SkillRuneListItem::SetLock(bool locked) {
    isLock = locked;
    lockImage->Object()->SetActive(locked);
}

// A part other than the four below gets no mark, yet IsEquip still follows `isUse`, so the rune
// counts as equipped and cannot be sold.
void SkillRuneListItem::SetEquipPartsUseMark(bool isUse, EquipParts parts) {
    isReleaseBtn = false;
    SetIsEquip(isUse);
    const char* text = nullptr;
    if (parts == EquipParts::RightHand) text = "Msg_MyRoom_10001100";
    if (parts == EquipParts::LeftHand) text = "Msg_MyRoom_10001101";
    if (parts == EquipParts::Head) text = "Msg_MyRoom_10001102";
    if (parts == EquipParts::Body) text = "Msg_MyRoom_10001103";
    useMark->Object()->SetActive(isUse && text);
    if (!isUse || !text) return;
    useMark->SetImageSprite(0);
    useMarkText->SetText(MessageText(text));
}

void SkillRuneListItem::SetEquipUseMark(bool isUse, bool isMain) {
    useMark->Object()->SetActive(isUse);
    useMark->SetImageSprite(static_cast<int>(isMain ? UseEquipMarkIndex::Main : UseEquipMarkIndex::Other));
    useMarkText->SetText(MessageText(isMain ? "Msg_Public_10032100" : "Msg_Public_10032200"));
    // Only a main use counts as equipped. With isUse true and isMain false the mark shows, but
    // IsEquip is false and SetNotSellIcon does not bar the rune.
    SetIsEquip(isUse && isMain);
}

void SkillRuneListItem::SetEquipType(const std::string& equip, bool isEnable) {
    // Set before the early return, so the press rule is right even when there is no label to show.
    isEnableMask = isEnable;
    equipTypeImage->Object()->SetActive(!equip.empty());
    if (equip.empty()) return;
    equipText->SetText(equip);
    const engine::Color color = isEnable ? engine::Grey : engine::White;
    equipTypeImage->SetColor(color);
    equipText->SetColor(color);
}

void SkillRuneListItem::ShowInSlot() {
    constexpr float iconSize = 60, nameHeight = 40;
    useMark->Object()->SetActive(false);
    equipTypeImage->Object()->SetActive(false);
    engine::SceneObject* icon = itemImage->Object();
    icon->Place().anchorMin = icon->Place().anchorMax = icon->Place().pivot = {0.5f, 1};
    icon->SetSizeDelta(engine::Vec2(iconSize));
    icon->SetAnchoredPosition({0, -4});
    itemName->Object()->SetOffsetMin({2, 4});
    // The offset is taken from the cell's height: at 100 it is 40 + 4 - 100 = -56. For a name
    // anchored to the whole cell, that leaves a strip 40 high, 4 above the bottom.
    itemName->Object()->SetOffsetMax({-2, nameHeight + 4 - Object()->SizeDelta().y});
    itemName->align = engine::TextAlign::MiddleCenter;
    itemName->fontSize = 18;
}

void SkillRuneListItem::SetNotSellIcon(bool isActive) {
    // Reads the equipped and lock states, so SetLock and the use marks must be set before this is
    // called.
    if (isActive && (IsEquip() || isLock)) return SetNotSell();
    SetMask(false);
    notSellText->Object()->SetActive(false);
}
void SkillRuneListItem::SetNotSell() {
    SetMask(true);
    notSellText->Object()->SetActive(true);
    notSellText->SetText(MessageText("Msg_Public_10013100"));
}

void SkillRuneListItem::SetSellItem(int value) {
    SetIsSelect(true);
    SetMask(true);
    sellValue->SetActive(true);
    sellValueText->SetText(std::to_string(value));
}
void SkillRuneListItem::SetCanselSell() {
    // Without this check, a locked or equipped cell that was never selected would lose its mask
    // here.
    if (!IsSelect()) return;
    SetIsSelect(false);
    SetMask(false);
    sellValue->SetActive(false);
}

void SkillRuneListItem::ShowSlot(SlotImage image, const std::string& text, bool isUsable) {
    normalRoot->SetActive(false);
    extraBg->Object()->SetActive(true);
    extraBg->ChangeSprite(static_cast<int>(image));
    extraLockIcon->Object()->SetActive(!isUsable);
    extraText->SetText(text);
    // A slot that cannot be used shows the lock icon and takes no press either.
    button->SetEnabled(isUsable);
}

void SkillRuneListItem::LevelCap(std::uint32_t lvCap) {
    constexpr int levelSize = 25;
    ShowSlot(SlotImage::LevelCap, engine::FormatText(MessageText("Msg_MyRoom_10015800"), levelSize, lvCap), false);
    extraText->align = engine::TextAlign::LowerCenter;
    extraText->fontSize = 20;
}

void SkillRuneListItem::EmptyIcon() {
    normalRoot->SetActive(false);
    extraBg->Object()->SetActive(false);
    extraLockIcon->Object()->SetActive(false);
    extraText->SetText("");
    button->SetEnabled(false);
}

void SkillRuneListItem::NotEquipped() {
    ShowSlot(SlotImage::NotEquipped, MessageText("Msg_Public_10003200"), true);
    extraText->align = engine::TextAlign::MiddleCenter;
    extraText->fontSize = 30;
}

void SkillRuneListItem::SetReleaseButton() {
    ShowSlot(SlotImage::Release, MessageText("Msg_MyRoom_10016201"), true);
    extraText->align = engine::TextAlign::MiddleCenter;
    extraText->fontSize = 30;
    // Both flags matter to the press rules: the short press must run the normal action, and the
    // long press must stay silent until a rune or a use mark is set again.
    isEnableMask = false;
    isReleaseBtn = true;
}
