/*
 * Fills one panel for a part of the body: the button with what is worn there and, beside it, a
 * strip of rune slots. HomeMyRoomEquipPartsChangeUI::Init reads the part's equipment from the
 * deck, passes it to the button and, if something usable is worn, works out the release levels of
 * its slots for the strip. The strip makes its cells in Init and fills them in SetupSkillRuneIcon,
 * so that order has to be kept. UpdateSkillRuneIcon reads the deck again and refills the cells
 * without making them anew. Presses leave through the actions passed in, or through SceneHome for
 * a rune slot.
 */
#include "home/myroom/HomeMyRoomEquipParts.h"

#include "engine/Assets.h"
#include "gameplay_common/DeckManager.h"
#include "gameplay_common/EquipmentListItem.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/myroom/EquipmentCell.h"
#include "home/skillrune/SkillRuneListItem.h"
#include "home/town/SceneHome.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/FlipButton.h"

REGISTER_COMPONENT(HomeMyRoomEquipPartsButton)
REGISTER_COMPONENT(HomeMyRoomSkillRuneResetButton)
REGISTER_COMPONENT(HomeMyRoomEquipPartsSkillRunes)
REGISTER_COMPONENT(HomeMyRoomEquipPartsChangeUI)

using Ostravins::DeckManager, Ostravins::EquipParts, Ostravins::OstravinsSystemUtil;
namespace Master = Ostravins::Master;

namespace {
constexpr engine::Color Grey{0.5f, 0.5f, 0.5f, 1}, White{1, 1, 1, 1};
}

// --- what is worn

void HomeMyRoomEquipPartsButton::Init(SceneHome* home, EquipParts equipParts, const Equipment& equipment,
                                      bool isNotUsable, const engine::Template& equipListItemObj,
                                      HomeMyRoomEquipPartsActions::PartsAction callback, std::uint32_t jobLv,
                                      std::uint32_t levelCap) {
    // Back to the unlocked look first: Init may run again on the same panel, and the branches
    // below set just what differs from it.
    SetLockUI("", false);
    HacsChangeBtnSetActive(false);
    partsName->SetText(OstravinsSystemUtil::GetEquipPartsName(equipParts, true));
    // Made once and kept; a later Init finds it here and clears it with ResetUI.
    if (!equipListItem) equipListItem = equipListItemObj.Make<EquipmentListItem>(equipIconRoot);
    equipListItem->ResetUI();
    equipListItem->SetButtonEnable(false);  // the whole part is the button

    // With both arguments left at 0 the test is 0 >= 0 and the part is open; job level 12 against
    // a cap of 20 closes it.
    isButtonEnable = jobLv >= levelCap;
    SetButtonEnable(true);
    // Set directly, because SetButtonEnable does nothing while isButtonEnable is false and would
    // leave a button enabled by an earlier Init as it was.
    button->SetEnabled(isButtonEnable);
    // Below the cap the work ends here: the item shows the level needed, and neither a press
    // handler nor the equipment is set.
    if (!isButtonEnable)
        return equipListItem->SetAccessoryLevelCapLockMask(MessageText("Msg_MyRoom_10016900", FontSize, levelCap));
    button->Setup(engine::Bind(this, [equipParts, callback = std::move(callback)] { callback(equipParts); }));
    // The lock wins over what the deck holds. After it, an eAid of 0 or less means that nothing is
    // worn.
    if (isNotUsable) SetLockUI(MessageText("Msg_MyRoom_10014700"), true);
    else if (equipment.eAid <= 0) equipListItem->SetUnusedEquip();
    else FillEquipmentCell(*equipListItem, *home, equipment);
}

// The list item hangs under equipIconRoot and vanishes with it when locked. The level cap in Init
// needs the item's own mask to be seen, so it leaves this at unlocked.
void HomeMyRoomEquipPartsButton::SetLockUI(const std::string& text, bool isLocked) {
    lockImage->Object()->SetActive(isLocked);
    equipIconRoot->SetActive(!isLocked);
    background->SetColor(isLocked ? Grey : White);
    lockingText->SetText(text);
}

void HomeMyRoomEquipPartsButton::SetButtonEnable(bool isEnable) {
    if (isButtonEnable) button->SetEnabled(isEnable);
}

void HomeMyRoomEquipPartsButton::SetHacsChangeBtnCallback(engine::Action action) {
    hacsChangeBtn->Setup(engine::Bind(this, [action = std::move(action)] { action(); }));
}
void HomeMyRoomEquipPartsButton::HacsChangeBtnSetActive(bool isActive) { hacsChangeBtn->Object()->SetActive(isActive); }
void HomeMyRoomEquipPartsButton::SetHacsChangeImage(bool isHacesEnabled) {
    hacsChangeImage->SetImageSprite(isHacesEnabled ? 0 : 1);
}

// --- its runes

void HomeMyRoomSkillRuneResetButton::Init(EquipParts part, bool isEquipSrune,
                                          HomeMyRoomEquipPartsActions::PartsAction callback) {
    SetParts(part);
    resetButton->SetButtonText(MessageText("Msg_MyRoom_10019300"));
    // The part is read at the press and not captured, so the callback gets whatever Parts() holds
    // by then.
    resetButton->Setup(engine::Bind(this, [this, callback = std::move(callback)] { callback(Parts()); }));
    SetRuneResetButton(isEquipSrune);
}

void HomeMyRoomSkillRuneResetButton::SetRuneResetButton(bool isEquipSrune) {
    resetButton->SetTint(isEquipSrune ? White : Grey);
    resetButton->SetEnabled(isEquipSrune);
}

// Lays out one cell for each release level but leaves the contents to SetupSkillRuneIcon. With no
// levels, the warning and the red text stand in place of the icon row.
void HomeMyRoomEquipPartsSkillRunes::Init(
    SceneHome* home, EquipParts equipParts, std::vector<std::int8_t> releaseLevels,
    const engine::Template& skillRuneListItemObj, HomeMyRoomEquipPartsActions::PartsAction reset) {
    parts = equipParts;
    releaseRuneLevels = std::move(releaseLevels);
    const bool hasSlots = !releaseRuneLevels.empty();
    warningImg->Object()->SetActive(!hasSlots);
    extraText->Object()->SetActive(!hasSlots);
    extraText->SetText(GameMessageUtil::FormatColorMessage(MsgColorCode::Red, MessageText("Msg_MyRoom_10001200")));
    iconRoot->SetActive(hasSlots);
    // Cells outlive a call: they are hidden here and the first ones shown again below, so going
    // from 5 slots to 3 leaves two hidden.
    for (const auto& cell : sruneListItems) cell->Object()->SetActive(false);
    for (std::size_t i = 0; i < releaseRuneLevels.size(); ++i) {
        // The list never falls more than one behind i, so equality is enough to tell that a cell
        // is missing, and the new one lands at index i.
        if (i == sruneListItems.size()) {
            sruneListItems.push_back(skillRuneListItemObj.Make<SkillRuneListItem>(iconRoot));
            sruneListItems[i]->Init(0);
        }
        engine::SceneObject* cell = sruneListItems[i]->Object();
        cell->SetActive(true);
        // Anchor and pivot share the left middle, so the position below is the cell's left edge.
        // With the default width of 150 and interval of 6, the cells start at 0, 156 and 312.
        cell->Place().anchorMin = cell->Place().anchorMax = cell->Place().pivot = {0, 0.5f};
        cell->SetSizeDelta(iconSize);
        cell->SetAnchoredPosition({static_cast<float>(i) * (iconSize.x + iconInterval), 0});
    }
    // The reset button gets its state here; SetupSkillRuneIcon refills the cells without touching
    // it.
    resetBtn->Init(parts, home->DeckManager()->IsDeckUseSruneCheck(static_cast<int>(parts)), std::move(reset));
}

// Needs an Init before it, since releaseRuneLevels and sruneListItems are walked with the same
// index.
void HomeMyRoomEquipPartsSkillRunes::SetupSkillRuneIcon(SceneHome* home, std::uint32_t synthesisLv) {
    const TableContainer& tables = *home->TableContainer();
    DeckManager& decks = *home->DeckManager();
    const auto runes = decks.GetDeckEquipPartsSrune(static_cast<int>(parts));
    for (std::size_t i = 0; i < releaseRuneLevels.size(); ++i) {
        SkillRuneListItem& cell = *sruneListItems[i];
        // A release level of 3 with synthesisLv 1 leaves 2 missing, the number shown on the cell;
        // at 0 or below the slot is open.
        const int slot = static_cast<int>(i), missing = releaseRuneLevels[i] - static_cast<int>(synthesisLv);
        cell.SetPushButton(
            engine::Bind(this, [this, home = engine::Ref(home), slot] { home->ToMyRoomRuneSelect(parts, slot); }));
        // This test has to come first: a release level of 0 would give no missing levels and pass
        // for an open slot.
        if (releaseRuneLevels[i] < 1) cell.EmptyIcon();
        else if (missing > 0) cell.LevelCap(static_cast<std::uint32_t>(missing));
        else if (i >= runes.size() || runes[i].srAid <= 0) cell.NotEquipped();
        else {
            Master::SkillRuneList row{};
            tables.GetSkillRune(runes[i].iID, row);
            engine::SpritePtr sprite;
            engine::MaterialPtr material;
            OstravinsSystemUtil::GetIcon(home, Ostravins::IconCategory::SkillRune, runes[i].iID, sprite, material);
            cell.SetRune(std::move(sprite), std::move(material),
                         OstravinsSystemUtil::GetDataName(
                             tables, Ostravins::DataCategory::SkillRune, row.NameMsgID, Ostravins::MsgAttribute::None),
                         false, "");
            cell.SetLock(runes[i].IsLock());
            // From 0 up the result is the number of a part; below 0 it turns the mark off.
            const int user = decks.UseCheck(runes[i].srAid, false);
            cell.SetEquipPartsUseMark(user >= 0, static_cast<EquipParts>(user));
            cell.SetEquipType(OstravinsSystemUtil::GetSkillRuneUseEquipName(row), false);
            cell.ShowInSlot();
        }
    }
}

// --- both

void HomeMyRoomEquipPartsChangeUI::Init(
    SceneHome* home, EquipParts equipParts, bool isNotUsable, const engine::Template& equipListItemObj,
    const engine::Template& skillRuneListItemObj, const HomeMyRoomEquipPartsActions& actions, bool isHacesEnabled) {
    const TableContainer& tables = *home->TableContainer();
    parts = equipParts;
    const auto equipment = home->DeckManager()->GetDeckEquipParts(static_cast<int>(equipParts));
    // Job level and cap stay at their default of 0, so the level lock does not apply to these
    // panels.
    equipPartsButton->Init(home, equipParts, equipment, isNotUsable, equipListItemObj, actions.toEquipSelect);
    // The head alone gets an action and an image for the second button. It stays hidden, as the
    // Init above left it, until HacsChangeBtnSetActive shows it.
    if (equipParts == EquipParts::Head) {
        equipPartsButton->SetHacsChangeBtnCallback(actions.hacsChange);
        equipPartsButton->SetHacsChangeImage(isHacesEnabled);
    }
    // Kept for OpenAddInfo, which must not open a strip that was not set up for the present
    // equipment.
    hasRunes = !isNotUsable && equipment.eAid > 0;
    if (!hasRunes) return;
    std::vector<std::int8_t> levels;
    // If the item has no row, levels stays empty and the strip shows its warning instead of slots.
    if (Master::EquipList row{}; tables.GetEquipment(equipment.iID, row))
        levels = OstravinsSystemUtil::GetEquipSruneReleaseLevels(tables, equipment.iID, row.EquipGroup, row.Rarity);
    if (levels.size() > DeckManager::runeSlots) levels.resize(DeckManager::runeSlots);  // decks have no more
    skillRuneUI->Init(home, equipParts, std::move(levels), skillRuneListItemObj, actions.runeReset);
    UpdateSkillRuneIcon(home);
}

void HomeMyRoomEquipPartsChangeUI::UpdateSkillRuneIcon(SceneHome* home) {
    skillRuneUI->SetupSkillRuneIcon(home, home->DeckManager()->GetDeckEquipParts(static_cast<int>(parts)).syLV);
}

void HomeMyRoomEquipPartsChangeUI::OpenAddInfo(float duration) {
    if (!hasRunes) return;
    // Shown before the width grows, so that the strip is there while the mask opens; CloseAddInfo
    // hides it just at the end for the same reason.
    skillRuneUI->Object()->SetActive(true);
    SetWidth(openWidth, duration, nullptr);
}

void HomeMyRoomEquipPartsChangeUI::CloseAddInfo(float duration) {
    SetWidth(closeWidth, duration, engine::Bind(this, [this] { skillRuneUI->Object()->SetActive(false); }));
}

void HomeMyRoomEquipPartsChangeUI::SetWidth(float width, float duration, engine::Action done) {
    // A closing tween must not run on into an opening: its completion would hide the strip that
    // was just shown.
    engine::Stop(widening);
    engine::SceneObject* area = addInfoMask->Object();
    widening = engine::Play(engine::Resize(area, {width, area->SizeDelta().y}, duration).OnComplete(std::move(done)));
}
