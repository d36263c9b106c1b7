/*
 * Runs the screen of the sub equipment: a scrolling grid with the open slots first, followed by
 * those that the job opens at higher levels. Init reads the release levels before it calls
 * ShowSlots, because the length of the grid is the sum of both lists. The cells call back into
 * this class for their data, their drawing and their input. A reset or a recommended set changes
 * the slots in the SubEquipManager and then goes through ShowChanged, which sets up the grid again
 * and updates the status beside it.
 */
#include "home/myroom/HomeMyRoomSubEquip.h"

#include "engine/Assets.h"
#include "gameplay_common/DeckManager.h"
#include "gameplay_common/EquipmentListItem.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/myroom/EquipmentCell.h"
#include "home/myroom/HomeRecommendedPopup.h"
#include "home/myroom/SubEquipManager.h"
#include "home/town/HomeUIMyRoomGroup.h"
#include "home/town/SceneHome.h"
#include "home/town/ScreenModes.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "ui/LimitedScrollListGrid.h"
#include "ui/UILayer.h"

REGISTER_TEMPLATE("UI/Home/HomeMyRoomSubEquip", HomeMyRoomSubEquip)

using Ostravins::EquipFuncType, Ostravins::EquipGroup, Ostravins::OstravinsSystemUtil, Ostravins::SubEquipManager;

namespace {
constexpr auto zoomAvatar = static_cast<std::uint32_t>(HomeUIMyRoomGroup::BgState::ZoomAvatar);
}

HomeMyRoomSubEquipCtrl::HomeMyRoomSubEquipCtrl()
    : HomeScreenCtrl({.Place = GroupType::MyRoom,
                      .MainUI = "HomeMyRoomSubEquip",
                      .BgState = zoomAvatar,
                      .Title = "Msg_MyRoom_10000501",
                      .Mask = MaskType::Alpha60,
                      .Templates = {"HomeEquipListItemObj"}}) {}

void HomeMyRoomSubEquipCtrl::OnEnterAnimateFinish() {
    // The animated update waits until the screen has come in, so that the two do not overlap.
    if (auto* place = UIManager->GetCurGroup<HomeUIMyRoomGroup>()) place->UpdateSimpleStatusParam(true);
}

void HomeMyRoomSubEquipCtrl::OnBackKey() { MainUI()->OnBackKey(); }

void HomeMyRoomSubEquip::Init(SceneHome* homeScene) {
    home = homeScene;
    // Can be null, so its uses below are tested first.
    myroomGroup = home->GetUIManager()->GetCurGroup<HomeUIMyRoomGroup>();
    SetHeaderProfileActive();
    ReadReleaseLevels();
    amountTitle->SetText(MessageText("Msg_MyRoom_10000400"));
    resetButton->SetButtonText(MessageText("Msg_MyRoom_10000200"));
    resetButton->Setup(engine::Bind(this, &HomeMyRoomSubEquip::AskReset));
    recommendButton->SetButtonText(MessageText("Msg_MyRoom_10000300"));
    recommendButton->Setup(engine::Bind(this, &HomeMyRoomSubEquip::OpenRecommended));
    allSetButton->SetButtonText(MessageText("Msg_MyRoom_10016800"));
    allSetButton->Setup(engine::Bind(this, [this] {
        home->ToBlacksmithEquipSelect(EquipFuncType::SubEquipSelectAll, EquipGroup::Weapon, zoomAvatar);
    }));
    ShowSlots();
    if (myroomGroup) myroomGroup->SetSimpleStatusUI(true);
    // Set before the object becomes active, or the screen could be seen for a moment in its final
    // place.
    SetSideInStartPosition();
    Object()->SetActive(true);
    OstravinsSystemUtil::TutorialTips(Ostravins::TipsGuideCategory::SubEquip, *home->TableContainer());
}

// Lists the job level that opens each slot still closed, in rising order. It starts from the
// number of open slots, walks up from the present level and adds a level once for each slot it
// brings beyond the count so far. With 2 slots open, a SubDeckSlotNum of 3 at level 15 and of 5 at
// level 20 gives 15, 20, 20.
void HomeMyRoomSubEquip::ReadReleaseLevels() {
    const TableContainer& tables = *home->TableContainer();
    const auto& job = home->DeckManager()->Job();
    Ostravins::Master::JobList jobRow{};
    tables.GetJobList(job.jID, jobRow);
    subEquipReleaseLevels.clear();
    int count = home->DeckManager()->GetCurrentSubEquipManager()->GetSubEquipAmount();
    for (std::uint32_t level = job.jLV; level <= jobRow.MaxLevel; ++level) {
        Ostravins::Master::JobLevelTable row{};
        if (!tables.GetJobLevelData(job.jID, level, row)) continue;
        // The count carries over from level to level, so a level that brings no new slot adds
        // nothing.
        for (; count < row.SubDeckSlotNum; ++count) subEquipReleaseLevels.push_back(static_cast<std::uint8_t>(level));
    }
}

void HomeMyRoomSubEquip::ShowSlots() {
    home->DeckManager()->CalculationSubEquip(-1);
    const SubEquipManager& slots = *home->DeckManager()->GetCurrentSubEquipManager();
    const auto now = slots.GetSubEquipList();
    // The screen keeps its own list, since the cells' callbacks read it by index long after this
    // method has returned.
    subEquipments.assign(now.begin(), now.end());
    const int filled = slots.GetSubEquipped();
    amountText->SetText(GameMessageUtil::GetFractionMessage(
        std::to_string(filled), molecule, std::to_string(slots.GetSubEquipAmount()), denominator));
    // A reset needs a filled slot, while the other two buttons need just an open one.
    ButtonActive(resetButton, filled > 0);
    for (FlipButton* button : {recommendButton.Get(), allSetButton.Get()})
        ButtonActive(button, slots.GetSubEquipAmount() > 0);

    // With 5 open and 3 closed slots there are 8 cells: 0 to 4 belong to subEquipments, 5 to 7 to
    // the release levels.
    const auto count = static_cast<int>(subEquipments.size() + subEquipReleaseLevels.size());
    scrollContent->Setup(equipListItemObj->Root()->Get<EquipmentListItem>(), count);
    int index = 0;
    for (const auto& item : scrollContent->ScrollItems()) {
        auto* cell = static_cast<EquipmentListItem*>(item.Get());
        cell->SetFunc(engine::Bind(this, &HomeMyRoomSubEquip::SelectSubEquip),
                      engine::Bind(this,
                                   [this](int i) {
                                       // A closed slot has no record, so an index past the list
                                       // gets a blank one; SetSubEquipData tells closed from empty
                                       // by the index.
                                       const auto slot = static_cast<std::size_t>(i);
                                       return slot < subEquipments.size() ? subEquipments[slot] : Equipment{};
                                   }),
                      engine::Bind(this, &HomeMyRoomSubEquip::SetSubEquipData),
                      engine::Bind(this, &HomeMyRoomSubEquip::ToSubEquipDetail));
        cell->UpdateItem(index++);
    }
}

// For changes made on this screen itself, which alter the player's values as well as the grid.
void HomeMyRoomSubEquip::ShowChanged() {
    ShowSlots();
    if (!myroomGroup) return;
    myroomGroup->SetSimpleStatusUI(true);
    myroomGroup->UpdateSimpleStatusParam(true);
}

void HomeMyRoomSubEquip::SetSubEquipData(const Equipment& equipment, EquipmentListItem* cell) {
    // The cell may still carry what it showed before, and the branches below set just their own
    // part.
    cell->ResetUI();
    const std::size_t slot = static_cast<std::size_t>(cell->Index()), open = subEquipments.size();
    cell->SetIsPushAct(slot < open);  // there is nothing yet to choose for the others
    // The closed slots follow the open ones, so with 5 open the cell at index 6 takes the release
    // level at index 1.
    if (slot >= open) return cell->SetSubEquipNextAmount(subEquipReleaseLevels[slot - open]);
    if (equipment.eAid <= 0) return cell->SetUnusedEquip();
    FillEquipmentCell(*cell, *home, equipment);
    cell->SetLock(equipment.IsLock());
}

void HomeMyRoomSubEquip::SelectSubEquip(const Equipment& equipment, EquipmentListItem* cell) {
    // The slot is not among the arguments of the screen opened below, so the manager has to be
    // told before the switch.
    home->DeckManager()->GetCurrentSubEquipManager()->SetChangeTargetIndex(cell->Index());
    Ostravins::Master::EquipList row{};
    // An empty slot or an item without a row opens the choice at weapons; otherwise it opens at
    // the group of what the slot holds.
    const bool isFilled = equipment.iID != 0 && home->TableContainer()->GetEquipment(equipment.iID, row);
    home->ToBlacksmithEquipSelect(EquipFuncType::SubEquipSelect,
                                  isFilled ? static_cast<EquipGroup>(row.EquipGroup) : EquipGroup::Weapon, zoomAvatar);
}

void HomeMyRoomSubEquip::ToSubEquipDetail(const Equipment& equipment) {
    // An empty slot has an iID of 0 and no details to show.
    if (equipment.iID != 0) home->ToEquipDetail(equipment, true, true);
}

void HomeMyRoomSubEquip::AskReset() {
    // The reset hangs on the confirming button; the other one has no action, so the slots stay as
    // they are.
    home->Dialog()->OpenMessageDoubleDialogAfterCloseMessage(
        MessageText("Msg_MyRoom_10000200"), MessageText("Msg_MyRoom_10000201"), MessageText("Msg_Public_10000200"),
        engine::Bind(this,
                     [this] {
                         home->DeckManager()->GetCurrentSubEquipManager()->Reset();
                         ShowChanged();
                     }),
        MessageText("Msg_Public_10000300"), nullptr);
}

void HomeMyRoomSubEquip::OpenRecommended() {
    recommendedPopup->Setup(
        engine::Bind(this,
                     [this](std::uint32_t type) {
                         // The popup gives its choice as a plain number, which must match the
                         // values of SubEquipParamType because it is cast directly.
                         auto& decks = *home->DeckManager();
                         decks.GetCurrentSubEquipManager()->GetRecommendSubEquipData(
                             static_cast<SubEquipManager::SubEquipParamType>(type), decks.GetDeckEquipIds());
                         ShowChanged();
                     }),
        nullptr);
    recommendedPopup->Open(nullptr);
}

void HomeMyRoomSubEquip::UpdateLogic() { scrollContent->UpdateLogic(); }

void HomeMyRoomSubEquip::Finish(SceneHome*) {
    // Counterpart to the start position set in Init, so that the next entry begins from the same
    // place.
    SetOriginalPosition();
    Object()->SetActive(false);
}

void HomeMyRoomSubEquip::OnBackKey() { home->ToMyRoomEquip(); }
