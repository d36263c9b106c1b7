/*
 * Fills and marks the cells that show equipment in scrolling lists and pickers. A list cell gets
 * its callbacks through SetFunc; UpdateItem then fetches the piece for an index and hands the cell
 * to its owner, who paints it with the setters. Presses pass through SetActions, so one gesture
 * does not count as both a tap and a long press. Reasons for dimming share one mask and one
 * message in SetUseData, where the latest call wins, while SetExtraIcon replaces the whole
 * picture. Texts come from a cache shared by the cells. The smaller classes at the end follow the
 * same pattern with less to show.
 */
#include "gameplay_common/EquipmentListItem.h"

#include <unordered_map>

#include "engine/Strings.h"
#include "framework/CRC32.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/MasterManager.h"
#include "masterdata/TableDefines.h"
#include "ui/ChangeImageData.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/FlipButton.h"
#include "ui/LongPressButton.h"

REGISTER_TEMPLATE("UI/Home/HomeEquipListItemObj", EquipmentListItem)
REGISTER_COMPONENT(EquipAwakeningIcon)
REGISTER_TEMPLATE("UI/Home/EquipListIcon", EquipListIcon)

using Ostravins::OstravinsSystemUtil;
using Tavro::NameId;

namespace {

// LvFontSize sizes the number in LevelText and is also an argument of the text in
// SetSubEquipNextAmount, so a change reaches both.
constexpr std::uint32_t NotSellClickSENormal = 0, NotSellClickSELong = 1100120, LvFontSize = 20;

/// Texts of cells, each made once while the sheet of texts stays: a list fills its cells anew as it scrolls.
std::unordered_map<std::uint64_t, std::string>& KeptTexts() {
    // No mutex guards this map, so keep and read texts from one thread.
    static std::unordered_map<std::uint64_t, std::string> texts;
    static std::weak_ptr<Quon::BinarySheet::IAccessHelper> source;
    const auto* sheets = Quon::MasterManager::Instance()->Current();
    const auto sheet = sheets ? sheets->GetAccessor(Ostravins::TableDefines::GameMessageCrc32) : nullptr;
    // The weak_ptr does not keep the sheet loaded. Once the old sheet is gone lock() gives null,
    // so a new sheet that lands on the same address still counts as different and the texts are
    // dropped.
    if (source.lock() != sheet) {
        texts.clear();
        source = sheet;
    }
    return texts;
}

// Calls make only when the key is missing, so formatting runs once for a key. LevelText relies on
// nesting: its make calls Message, which comes back in here.
template <class Make>
const std::string& Kept(std::uint64_t key, Make make) {
    auto& texts = KeptTexts();
    if (const auto found = texts.find(key); found != texts.end()) return found->second;
    std::string text = make();  // it may keep other texts meanwhile
    // An unordered_map does not move its elements when it grows, so the returned reference
    // survives later insertions. The clear in KeptTexts ends it: use the text at once and do not
    // store the reference.
    return texts.emplace(key, std::move(text)).first->second;
}

const std::string& Message(std::uint32_t id) {
    return Kept(id, [id] { return GameMessageUtil::GetMessage(id); });
}
const std::string& Message(std::string_view name) { return Message(NameId(name)); }

const std::string& LevelText(std::uint32_t level, bool isCapped) {
    constexpr std::uint64_t levels = std::uint64_t{1} << 32;  // above all messages
    // Message ids fill the keys below 4294967296, plain levels the next block and capped levels
    // the one after. Level 5 is kept under 4294967301, and under 8589934597 when capped, so its
    // white and yellow texts never mix.
    return Kept((isCapped ? 2 : 1) * levels + level, [=] {
        const std::string text = engine::FormatText(
            Message("Msg_Public_10001909"), GameMessageUtil::GetSizeAdjustMessage(std::to_string(level), LvFontSize));
        return isCapped ? GameMessageUtil::FormatColorMessage(MsgColorCode::Yellow, text) : text;
    });
}

template <class Part>
void Show(const engine::Ref<Part>& part, bool isActive) {
    // Parts declared Optional may be absent from a layout; skipping them here spares callers such
    // as SetSelect and SetLevelActive a check.
    if (part) part->Object()->SetActive(isActive);
}

void SetPicture(engine::Image& image, engine::SpritePtr sprite, engine::MaterialPtr material) {
    image.SetSprite(std::move(sprite));
    image.material = std::move(material);
    // Comes after SetSprite because the native size is taken from the sprite the image holds at
    // that moment.
    image.SetNativeSize();
}

}  // namespace

void EquipmentListItem::Init(int maxItemCount) {
    LimitedScrollItem::Init(maxItemCount);
    // The lambdas read the callback members when pressed, so SetFunc may follow Init. IsPushAct
    // can hold back the tap but not the long press.
    SetActions(engine::Bind(this,
                            [this] {
                                if (IsPushAct()) selectCallback(equipment, this);
                            }),
               engine::Bind(this, [this] { toDetailCallbcak(equipment); }));
    ResetUI();
}

void EquipmentListItem::UpdateItem(int index) {
    LimitedScrollItem::UpdateItem(index);
    // A cell left inactive by the base call has nothing to show, so its owner is not asked for
    // data.
    if (!Object()->IsActiveSelf()) return;
    SetIndex(index);
    if (getEquipIdFunc) equipment = getEquipIdFunc(index);  // or its owner gave it one
    equipData = getEquipData(index);
    // Runs last, so that the owner can already read Index, GetEquipment and EquipData from the
    // cell it is handed.
    setDataCallback(equipment, this);
}

// Leaves the button alone: the actions bound in Init pick up these members.
void EquipmentListItem::SetFunc(CellAction select, engine::Callback<Equipment(int)> equipmentOfIndex,
                                CellAction setData, EquipmentAction toDetail) {
    selectCallback = std::move(select);
    getEquipIdFunc = std::move(equipmentOfIndex);
    setDataCallback = std::move(setData);
    toDetailCallbcak = std::move(toDetail);
    Object()->SetActive(true);
}

void EquipmentListItem::SetFunc(const Equipment& shown, CellAction select, EquipmentAction toDetail) {
    equipment = shown;
    selectCallback = std::move(select);
    toDetailCallbcak = std::move(toDetail);
    // Replaces the tap bound in Init with one that does not ask IsPushAct, so that property has no
    // effect on cells filled this way.
    SetActions(engine::Bind(this, [this] { selectCallback(equipment, this); }),
               engine::Bind(this, [this] { toDetailCallbcak(equipment); }));
    Object()->SetActive(true);
}

// The two callbacks live in the button's actions, not in the members, so selectCallback and
// toDetailCallbcak keep their values. The piece is read at the press, so a later change of
// equipment is what gets passed.
void EquipmentListItem::SetCallback(const Equipment& shown, EquipmentAction tap, EquipmentAction longPress) {
    equipment = shown;
    SetActions(engine::Bind(this, [this, tap] { tap(equipment); }),
               engine::Bind(this, [this, longPress] { longPress(equipment); }));
}

void EquipmentListItem::SetActions(engine::Action tap, engine::Action longPress) {
    button->SetPushAction(engine::Bind(this, [this, tap = std::move(tap)] {
        if (!button->IsLongPressed()) tap();  // the release after a long press clicks as well
    }));
    button->SetLongPressAction(engine::Bind(this, [longPress = std::move(longPress)] { longPress(); }));
}

void EquipmentListItem::SetClickSE(std::uint32_t id, std::uint32_t longId) { button->SetClickSE(id, longId); }
void EquipmentListItem::SetButtonEnable(bool isEnable) { button->SetEnabled(isEnable); }

// An accessory takes the simple path, which ends in ResetUI and wipes the marks; other groups
// leave them as they were. Set the marks after this call to get the same result for both.
void EquipmentListItem::SetEquip(engine::SpritePtr sprite, engine::MaterialPtr material, std::uint8_t equipGroup,
                                 int rare, std::uint32_t eLv, std::uint32_t coLv, std::uint32_t curMaxCoLv,
                                 std::uint32_t maxCoLv) {
    if (equipGroup == static_cast<int>(Ostravins::EquipGroup::Accessory))
        return SetSimpleEquipIcon(std::move(sprite), std::move(material), rare);
    SetIcon(std::move(sprite), std::move(material));
    SetRare(rare);
    if (enhanceLvLabel) {
        // With curMaxCoLv 10 and maxCoLv 20, level 9 shows a plain label, level 10 a yellow one,
        // and level 20 the maxEnchantImage in place of the label. Level 0 shows neither.
        const bool isFull = coLv > 0 && coLv >= maxCoLv;
        Show(maxEnchantImage, isFull);
        Show(enhanceLvLabel, coLv > 0 && !isFull);
        if (coLv > 0 && !isFull) enhanceLvLabel->SetText(LevelText(coLv, coLv >= curMaxCoLv));
    }
    // upgradeRankValue sits below upgradeRankBg, so without the background there is no number to
    // write either. Ranks 0 and 1 show nothing; the badge starts at 2.
    if (!upgradeRankBg) return;
    Show(upgradeRankBg, eLv >= 2);
    if (eLv >= 2) upgradeRankValue->SetText(std::to_string(eLv));
}

void EquipmentListItem::SetSimpleEquipIcon(engine::SpritePtr sprite, engine::MaterialPtr material, int rare) {
    SetIcon(std::move(sprite), std::move(material));
    SetRare(rare);
    SetLevelActive(false);
    Show(maxEnchantImage, false);
    SetUpgradeRank(false);
    // Also hides the extra icon. SetExtraIcon returns early when switched off, so the picture and
    // frame shown above stay visible.
    ResetUI();
}

void EquipmentListItem::SetIcon(engine::SpritePtr sprite, engine::MaterialPtr material) {
    // SetExtraIcon may have hidden the image while this cell stood for something else.
    Show(itemImage, true);
    SetPicture(*itemImage, std::move(sprite), std::move(material));
}

void EquipmentListItem::SetRare(int rare) {
    for (const auto& image : {iconBg, iconFrame}) {
        if (!image) continue;
        Show(image, true);
        // Rarity counts from 1 and the sprites from 0: rarity 3 shows sprite 2.
        image->SetImageSprite(rare - 1);
    }
}

void EquipmentListItem::SetTypeIcon(std::uint32_t id, std::uint32_t syLv, Ostravins::EquipmentType equipType,
                                    const SpriteTable& equipTypeIcon) {
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    OstravinsSystemUtil::GetEquipTypeIcon(id, syLv, equipTypeIcon, sprite, material);
    SetTypeIcon(std::move(sprite), std::move(material), equipType);
}
void EquipmentListItem::SetTypeIcon(engine::SpritePtr sprite, engine::MaterialPtr material,
                                    Ostravins::EquipmentType equipType) {
    Show(typeIcon, true);
    SetPicture(*typeIcon, std::move(sprite), std::move(material));
    // The offset depends on the equipment type, so it must be set again whenever a reused cell
    // changes type.
    typeIcon->Object()->SetLocalPosition(OstravinsSystemUtil::RepositionEquipTypeIcon(equipType));
}

void EquipmentListItem::SetLevelActive(bool isActive) { Show(enhanceLvLabel, isActive); }
void EquipmentListItem::SetUpgradeRank(bool isActive) { Show(upgradeRankBg, isActive); }

// The sort value takes the place of the levels, so call this after SetEquip, which would show them
// again. Switching it off hides the value but does not bring the levels back.
void EquipmentListItem::SetSortValue(bool isDisp, int value) {
    sortValue->SetText(std::to_string(value));
    Show(sortValue, isDisp);
    if (!isDisp) return;
    SetLevelActive(false);
    Show(maxEnchantImage, false);
    SetUpgradeRank(false);
}

void EquipmentListItem::SetSelect(bool isActive) { Show(selectFrame, isActive); }

void EquipmentListItem::SetLock(bool isLocked) {
    Show(lockImage, isLocked);
    // Remembered for SetNotSellIcon, which must therefore come after SetLock.
    isLock = isLocked;
}

// Passing false clears the dimming and its text whoever set them, since there is just one of each.
// In a layout without a mask nothing is touched, neither the message nor the colour of the lock.
void EquipmentListItem::SetUseData(bool isActive, const std::string& text) {
    if (!mask) return;
    Show(mask, isActive);
    useMarkMask->SetActive(isActive);
    if (lockImage) lockImage->color = isActive ? engine::Grey : engine::White;
    message->SetText(isActive ? text : "");
}

void EquipmentListItem::SetUseMark(bool isUse, bool isMask, int spriteNum, std::uint32_t msgId) {
    if (!useMark || !useMarkText) return;
    useMark->SetImageSprite(spriteNum);
    Show(useMark, isUse);
    useMarkText->SetText(Message(msgId));
    // Empties the message even when it dims the cell, so a reason such as the one from SetLastOne
    // has to be set after the use mark.
    SetUseData(isMask, "");
}

void EquipmentListItem::SetUseMark(UseMarkType type, bool isUse, bool isMask) {
    // Listed in the order of UseMarkType, whose value also picks the sprite: OtherMain is 2, so it
    // takes sprite 2 and the third text. A new type needs an entry here and a sprite at the same
    // position.
    static constexpr std::uint32_t texts[] = {NameId("Msg_Public_10002200"), NameId("Msg_Public_10032300"),
                                              NameId("Msg_Public_10032000"), NameId("Msg_Public_10032400")};
    SetUseMark(isUse, isMask, static_cast<int>(type), texts[static_cast<int>(type)]);
}

void EquipmentListItem::SetEquipUseMark(bool isUse, bool isMask) {
    SetUseMark(UseMarkType::Main, isUse, isMask);
    // IsEquip is set for the main mark alone; the other three marks leave it as it was.
    // SetNotSellIcon reads it to keep worn equipment from being offered.
    SetIsEquip(isUse);
}
void EquipmentListItem::SetSubEquipUseMark(bool isUse, bool isMask) { SetUseMark(UseMarkType::Sub, isUse, isMask); }
void EquipmentListItem::SetOtherEquipUseMark(bool isUse, bool isMask) {
    SetUseMark(UseMarkType::OtherMain, isUse, isMask);
}
void EquipmentListItem::SetOtherSubEquipUseMark(bool isUse, bool isMask) {
    SetUseMark(UseMarkType::OtherSub, isUse, isMask);
}

void EquipmentListItem::ResetUseMark() {
    if (!useMark || !useMarkText) return;
    useMark->SetImageSprite(0);
    Show(useMark, false);
    useMarkText->SetText("");
}

void EquipmentListItem::SetNumbered(MultiSelectIconType type, int value) {
    multiSelectIcon->SetImageSprite(static_cast<int>(type));
    SetMultipleSelect(value);
}

void EquipmentListItem::SetMultipleSelect(int value) {
    SetIsSelect(true);
    // Dims the cell without a reason, which drops any message it had.
    SetUseData(true, "");
    Show(multiSelectIcon, true);
    multiSelectNum->SetText(std::to_string(value));
}

void EquipmentListItem::SetCanselMultiSelect() {
    SetIsSelect(false);
    // With no number showing, the mask may be there for another reason, so it is left in place.
    if (!multiSelectIcon->Object()->IsActiveSelf()) return;
    SetUseData(false, "");
    Show(multiSelectIcon, false);
}

void EquipmentListItem::SetExtraIcon(bool isActive, ExtraIconBgType type, engine::Color color, const std::string& msg) {
    extraIconBg->ChangeSprite(static_cast<int>(type));
    extraIconBg->Image()->color = color;
    Show(extraIconBg, isActive);
    extraText->SetText(msg);
    // Switching off stops here: the pictures hidden below do not come back by themselves, and
    // SetIcon, SetRare and SetTypeIcon have to show them again.
    if (!isActive) return;
    Show(iconBg, false);
    Show(iconFrame, false);
    Show(itemImage, false);
    Show(typeIcon, false);
    SetSortValue(false, 0);
    SetLevelActive(false);
    Show(maxEnchantImage, false);
    SetUpgradeRank(false);
}

void EquipmentListItem::SetLockKey(bool isActive, engine::Color color, const std::string& msg) {
    Show(lockKeyImage, isActive);
    lockKeyImage->color = color;
    lockKeyText->SetText(msg);
}

void EquipmentListItem::SetTakeOff() {
    SetExtraIcon(true, ExtraIconBgType::ButtonIcon, engine::White, Message("Msg_MyRoom_10000700"));
}
void EquipmentListItem::SetUnusedEquip() {
    SetExtraIcon(true, ExtraIconBgType::UnusedIcon, engine::White, Message("Msg_MyRoom_10014801"));
}

void EquipmentListItem::SetAccessoryLevelCapLockMask(const std::string& text) {
    SetExtraIcon(true, ExtraIconBgType::UnusedIcon, engine::Grey, "");
    // The extra icon hides the equipment's own picture first, then the key and its text stand in
    // the empty place.
    SetLockKey(true, engine::Grey, text);
}

void EquipmentListItem::SetSubEquipNextAmount(std::uint8_t level) {
    SetExtraIcon(true, ExtraIconBgType::NotUseIcon, engine::White, "");
    // The cast makes the formatter see a number; std::uint8_t is usually a character type, and 65
    // could come out as a letter.
    SetLockKey(
        true, engine::White, engine::FormatText(Message("Msg_MyRoom_10016900"), LvFontSize, static_cast<int>(level)));
}

void EquipmentListItem::SetNotSellIcon(std::uint16_t flag, std::uint32_t) {
    if (!mask) return;
    // Any one of the three is enough: a piece with flag 0 that is not locked is still dimmed while
    // it is in the current deck. SetLock and SetEquipUseMark must have run for this piece before.
    const bool isActive = flag == 1 || IsEquip() || isLock;
    SetIsNotSellRarity(isActive);
    SetUseData(isActive, isActive ? Message("Msg_Public_10013100") : std::string());
    button->SetClickSE(NotSellClickSENormal, NotSellClickSELong);
}

void EquipmentListItem::SetNotSellIcon(bool isActive) {
    SetIsNotSellRarity(isActive);
    SetUseData(isActive, "");
}

bool EquipmentListItem::IsMask() const { return mask && mask->Object()->IsActiveSelf(); }
void EquipmentListItem::SetNotSelectIcon(bool isActive) { SetUseData(isActive, Message("Msg_Blacksmith_10012000")); }
void EquipmentListItem::SetLastOne() {
    // Goes first because it blanks the message; the reason written next would otherwise be lost.
    SetNotSellIcon(true);
    SetUseData(true, Message("MsgLastOfJob"));
}
void EquipmentListItem::SetEnoughChosen() { SetUseData(true, Message("MsgEnoughChosen")); }
void EquipmentListItem::SetAwakeTarget(bool isActive) { SetUseData(isActive, Message("Msg_Blacksmith_10018300")); }
void EquipmentListItem::SetNotAwakeIcon(bool isActive) { SetUseData(isActive, Message("Msg_Blacksmith_10015700")); }
void EquipmentListItem::SetAwakeLevelCap(bool isActive) { SetUseData(isActive, Message("Msg_Blacksmith_10005000")); }

void EquipmentListItem::SetMaterialShortage(bool isActive, bool isTouch) {
    if (!isTouch) return SetUseData(isActive, Message("Msg_Blacksmith_10019200"));
    // Uses its own banner rather than the mask, so IsMask does not change. The other branch dims
    // the cell and leaves this banner alone.
    materialShortageBg->SetActive(isActive);  // the cell can still be pressed
    materialShortageText->SetText(Message("Msg_Blacksmith_10003700"));
}

void EquipmentListItem::SetCompositeLevelCap(bool isActive, std::uint32_t coLv, bool isAllMax) {
    // The level counts only when isAllMax is true: level 1 then has a text of its own.
    // SetUpgradeLevelCap chooses the same way with eLv.
    SetUseData(isActive, Message(!isAllMax   ? "Msg_Blacksmith_10010700"
                                 : coLv == 1 ? "Msg_Blacksmith_10010200"
                                             : "Msg_Blacksmith_10010800"));
}

void EquipmentListItem::SetUpgradeLevelCap(bool isActive, std::uint32_t eLv, bool isAllMax) {
    SetUseData(isActive, Message(!isAllMax  ? "Msg_Blacksmith_10002900"
                                 : eLv == 1 ? "Msg_Blacksmith_10010100"
                                            : "Msg_Blacksmith_10003000"));
}

// Clears marks, not content: pictures, levels and the sort value stay until their own setters
// change them. Marks for a new piece belong after this call.
void EquipmentListItem::ResetUI() {
    SetIsEquip(false);
    SetIsPushAct(true);
    ResetUseMark();
    SetSelect(false);
    SetLock(false);
    SetCanselMultiSelect();
    // Needed even after SetCanselMultiSelect, which leaves the mask alone when no number was
    // showing. It also turns the lock back to white.
    SetUseData(false, "");
    SetButtonEnable(true);
    SetExtraIcon(false, ExtraIconBgType::ButtonIcon, engine::White, "");
    SetLockKey(false, engine::White, "");
    materialShortageBg->SetActive(false);
    materialShortageText->SetText("");
}

void EquipAwakeningIcon::SetTypeIcon(std::uint32_t id, std::uint32_t syLv, Ostravins::EquipmentType equipType,
                                     const EquipmentListItem::SpriteTable& equipTypeIcon) {
    engine::SpritePtr sprite, bgSprite;
    engine::MaterialPtr material, bgMaterial;
    // One call yields both pictures, so the type icon and its background belong to the same id and
    // syLv.
    OstravinsSystemUtil::GetEquipTypeIconAndBackground(id, syLv, equipTypeIcon, sprite, material, bgSprite, bgMaterial);
    SetPicture(*typeIcon, std::move(sprite), std::move(material));
    typeIcon->Object()->SetLocalPosition(OstravinsSystemUtil::RepositionEquipTypeIcon(equipType));
    SetPicture(*icon, std::move(bgSprite), std::move(bgMaterial));
}

void EquipListIcon::Setup(engine::Callback<void(EquipListIcon*)> fill, engine::Callback<void(int)> tap) {
    setData = std::move(fill);
    // Asks for Index at the press, not now: a cell set up once and later scrolled from index 3 to
    // 12 reports 12.
    button->Setup(engine::Bind(this, [this, tap] { tap(Index()); }));
}

void EquipListIcon::UpdateItem(int index) {
    LimitedScrollItem::UpdateItem(index);
    if (!Object()->IsActiveSelf()) return;
    // Set before setData, whose owner finds out through Index which entry to paint.
    SetIndex(index);
    setData(this);
}

void EquipListIcon::SetUI(std::uint8_t rarity, engine::SpritePtr sprite, engine::MaterialPtr material) {
    // Unlike SetPicture, this does not resize the image, so icons of different sizes keep the room
    // the layout gives them.
    icon->SetSprite(std::move(sprite));
    icon->material = std::move(material);
    iconBg->SetImageSprite(rarity - 1);
}

// Lets go of the sprite and material so that the cell does not keep them loaded. SetUI has to run
// again before the cell can show a picture.
void EquipListIcon::CutResourceReference() {
    icon->SetSprite(nullptr);
    icon->material = nullptr;
}
