/*
 * Runs the screen that lists the player's skill runes, either as the storage, to look at or to
 * sell, or as the choice of a rune for one equipment slot. HandOver gives templates and mode, and
 * Init then builds the parts and the first list. ReadRows feeds the sort filter, SetUpList takes
 * its result as runeDataList, and the cells draw themselves from that by index through
 * SetSkillRuneFunc. Press sends a touched rune to the detail popup, the sale or the change popup.
 * Reset takes the screen down and clears home, which the other methods read as closed.
 */
#include "home/skillrune/HomeSkillRuneStorage.h"

#include <algorithm>

#include "engine/Assets.h"
#include "gameplay_common/DeckManager.h"
#include "gameplay_common/HomeItemDetailPopup.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/myroom/shared/BoxExtension.h"
#include "home/skillrune/HomeSkillRuneChangePopup.h"
#include "home/skillrune/SkillRuneListItem.h"
#include "home/town/HomeUIFooter.h"
#include "home/town/HomeUIMyRoomGroup.h"
#include "home/town/SceneHome.h"
#include "home/town/ScreenModes.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeUIController.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIHeader.h"
#include "ui/FlipButton.h"
#include "ui/HelpButton.h"
#include "ui/LimitedScrollListGrid.h"
#include "ui/UIScrollRectEx.h"
#include "ui/UIScrollRectSizeController.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("UI/Home/HomeSkillRuneStorage", HomeSkillRuneStorage)

using Ostravins::OstravinsSystemUtil, Ostravins::StorageMenuType, Ostravins::Database::ClientDatabase;
using RuneData = HomeSkillRuneSortFilter::RuneData;
namespace Container = Ostravins::WebApi::Container;
namespace Master = Ostravins::Master;

// HandOver asks for the templates by these names, so each has to be in the constructor's Templates
// too.
static constexpr const char *ItemDetailResourceName = "HomeItemDetailPopup",
                            *SkillRuneListItemName = "HomeSkillRuneListItemObj",
                            *SkillRuneSmallDetailResourceName = "HomeSkillRuneSmallDetail";

HomeSkillRuneStorageCtrl::HomeSkillRuneStorageCtrl()
    : HomeScreenCtrl({.Place = GroupType::MyRoom,
                      .MainUI = "HomeSkillRuneStorage",
                      .BgState = BgStateOfEntry,
                      .Templates = {ItemDetailResourceName, SkillRuneListItemName, SkillRuneSmallDetailResourceName}}) {
}

void HomeSkillRuneStorageCtrl::OnInitializeHeaderSetting() {
    HomeScreenCtrl::OnInitializeHeaderSetting();
    headerSetting->TitleActive = headerSetting->SortActive = true;
    headerSetting->AttachmentData = std::make_shared<HeaderSortData>();
}

void HomeSkillRuneStorageCtrl::HandOver(HomeSkillRuneStorage& ui) {
    ui.SetItemDetailResource(Template(ItemDetailResourceName));
    ui.SetSkillRuneListItemObj(Template(SkillRuneListItemName));
    ui.SetSkillRuneSmallDetailObj(Template(SkillRuneSmallDetailResourceName));
    // The mode has to be set before Init, which picks title, buttons, scroll area and saved filter
    // by it.
    if (IsStorage()) ui.SetMenyuType(MenuType());
    else ui.SetChangeSkillRune(Parts(), SlotNum());
}

// --- opening

bool HomeSkillRuneStorage::IsSell() const { return !isChangeSkillRune && menuType == StorageMenuType::Sell; }

void HomeSkillRuneStorage::SetMenyuType(StorageMenuType type) {
    isChangeSkillRune = false;
    menuType = type;
    ReadOtherJobs();
}

void HomeSkillRuneStorage::SetChangeSkillRune(EquipParts part, int slot) {
    // menuType keeps its value from an earlier storage visit, which is why IsSell tests this flag
    // first.
    isChangeSkillRune = true;
    parts = part;
    slotNum = slot;
}

/// At each entry: the player may have changed the job.
void HomeSkillRuneStorage::ReadOtherJobs() {
    Container::UserMain user;
    engine::List<Container::DeckSrune> decks;
    ClientDatabase::MyAccount()->GetUserMain(user);
    ClientDatabase::MyAccount()->GetDeckSrunes(decks);
    // Holds runes in the decks of other jobs. The present job is left out because CheckEquipped
    // asks the DeckManager about it, and ids of 0 or less are empty slots: a deck of another job
    // with 812, 0, 0 adds just 812.
    otherJobRuneIDs.clear();
    for (const Container::DeckSrune& deck : decks)
        for (const std::int64_t id : {deck.sr1, deck.sr2, deck.sr3})
            if (deck.jID != user.jID && id > 0) otherJobRuneIDs.insert(id);
}

// Also runs when the change popup is cancelled, to put back the title that the popup had replaced.
void HomeSkillRuneStorage::SetTitle() {
    using LabelType = CommonHeaderTitle::TitleLabelType;
    SetHeaderTitleMsg(isChangeSkillRune                     ? MessageText("Msg_MyRoom_10001000")
                      : menuType == StorageMenuType::Sell   ? MessageText("Msg_MyRoom_10006400")
                      : menuType == StorageMenuType::Detail ? MessageText("Msg_MyRoom_10005700")
                                                            : "");
    SetHeaderTitleLabelType(IsSell() ? LabelType::Sell : LabelType::Default);
}

void HomeSkillRuneStorage::MakeParts() {
    // Init comes here at each entry, but these parts are made once and kept hidden. This cell is
    // the pattern from which the scroll list is set up.
    if (!cellBase) {
        cellBase = SkillRuneListItemObj()->Make<SkillRuneListItem>(Object());
        cellBase->Object()->SetActive(false);
    }
    if (!itemDetailPopup) {
        itemDetailPopup = ItemDetailResource()->Make<HomeItemDetailPopup>(Object());
        itemDetailPopup->Object()->SetActive(false);
    }
    if (!sortFilter) {
        sortFilter = engine::Resources::Load<engine::Template>("UI/Home/HomeSkillRuneSortFilter")
                         ->Make<HomeSkillRuneSortFilter>(Object());
        sortFilter->Object()->SetActive(false);
    }
    skillRuneChangePopup->Init(*SkillRuneSmallDetailObj(), cellBase);
    // The sell menu is shared through CommonUI and Reset lets go of it, so it is fetched and bound
    // to this screen again at each entry.
    sellMenu = CommonUI::Instance()->SellMenu();
    sellMenu->SetRuneListItem(cellBase);
    sellMenu->Init(home, Ostravins::SellCategory::SkillRune);
    sellMenu->SetSellRuneListData(engine::Bind(this, &HomeSkillRuneStorage::SetSellDisplayData));
    sellMenu->SetFooterResetButton(engine::Bind(this, [this] {
        SellReset();
        UpdateNotSellItem(false, true);
    }));
    sellMenu->SetPopupDecisionAction(engine::Bind(this, &HomeSkillRuneStorage::PopupDecisionAction));
    // OnBackKey reads this to close the popup first and leave the selling only after that.
    sellMenu->SetFooterDecisionCallback(engine::Bind(this, [this](bool isOpen) { isPopup = isOpen; }));
}

void HomeSkillRuneStorage::Init(SceneHome* homeScene) {
    SetHeaderProfileActive();
    home = homeScene;
    Object()->SetActive(true);
    MakeParts();
    SetTitle();
    boxExtension = CommonUI::Instance()->BoxExtension();
    boxExtension->Init(home);
    chargeButton->SetButtonText(MessageText("Msg_Shop_10007600"));
    chargeButton->Setup(engine::Bind(this, [this] {
        // More room changes the figure and not the runes, so the amount is written again without
        // rebuilding the list.
        boxExtension->Open(BoxCategory::SkillRune, false, engine::Bind(this, &HomeSkillRuneStorage::SetStorageAmount));
    }));
    SetHeaderReturnActive(true);
    if (auto* room = home->GetUIManager()->GetCurGroup<HomeUIMyRoomGroup>()) room->SetSimpleStatusUI(false);
    helpButton->SetButtonText(MessageText("Msg_Shop_10002000"));
    helpButton->Setup(engine::Bind(this, [this] { home->ToShopItem(Ostravins::ShopType::Orb); }));
    storageName->SetText(MessageText("Msg_Public_10008400"));
    sellButton->SetButtonText(MessageText("Msg_MyRoom_10006900"));
    sellButton->Setup(engine::Bind(this, &HomeSkillRuneStorage::EnterSell));
    sellButton->Object()->SetActive(!isChangeSkillRune && !IsSell());
    // Has to come before SetUpList, whose cells look here to see which runes are chosen and
    // whether the limit is reached.
    sellRunes.clear();
    SetScrollContent();
    if (IsSell()) sellMenu->OpenFooter();

    using SortFilterType = HomeSkillRuneSortFilter::SortFilterType;
    // The refresh stays off while the filter gets its scene, runes and settings, so that none of
    // these steps can rebuild a half-ready list. It is set again after Init, and SetUpList then
    // runs once by hand.
    sortFilter->SetSortRune(nullptr);
    sortFilter->SetSceneHome(home);
    // Needs sortFilter, which MakeParts has made, and has to come before the first GetSortList.
    ReadRows();
    sortFilter->SetOnUpdateCollback(engine::Bind(this, [this] { scrollList->SetScrollPos(1); }));
    sortFilter->SetSortFilterPrefs(isChangeSkillRune ? SortFilterType::Equip : SortFilterType::Storage);
    sortFilter->Init();
    sortFilter->SetSortRune(engine::Bind(this, &HomeSkillRuneStorage::SetUpList));
    SetUpList();
    SetSideInStartPosition();
}

void HomeSkillRuneStorage::SetScrollContent() {
    const auto* room = home->GetUIManager()->GetCurGroup<HomeUIMyRoomGroup>();
    // The second position is for a room group that shows the chat; in another group, where the
    // pointer is null, the first one is used.
    const int place = room && room->IsChatUI() ? 1 : 0;
    footerMoveCtrl->MovePosition(place, 0, engine::Ease::Linear);
    listViewBottomMoveCtrl->MovePosition(place, 0, engine::Ease::Linear);
    scrollRectSizeCtrl->SetScrollListSize(nullptr, scrollViewBottom);
    scrollRectSizeCtrl->SetScrollRectOffset(0, IsSell() ? sellScrollRectOffset : 0);
}

// --- the list

void HomeSkillRuneStorage::ReadRows() {
    engine::List<SkillRune> runes;
    ClientDatabase::MyAccount()->GetSkillRunes(runes);
    // Counts before any filter. SetUpList needs this to tell an empty box from a filter that lets
    // nothing through.
    owned = runes.size();
    sortFilter->SetSkillRune(runes.Copy());
}

void HomeSkillRuneStorage::SetUpList() {
    runeDataList = sortFilter->GetSortList();
    SetSortText();
    // Forgets the rune of an earlier slot. It stays empty unless the worn one is found in the new
    // list.
    nowSrune = SkillRune();
    if (isChangeSkillRune) {
        const std::int64_t worn = home->DeckManager()->GetDeckSruneAid(static_cast<int>(parts), slotNum);
        const auto found = std::ranges::find(runeDataList, worn, [](const auto& data) { return data->rune.srAid; });
        if (worn > 0 && found != runeDataList.end()) {
            // Copied before the insert, which may move the vector's storage and leaves found
            // invalid.
            nowSrune = (*found)->rune;
            // With 12 runes listed, the worn one among them, this makes 13 rows: row 0 empties the
            // slot and the runes follow from 1. An empty slot gets no such row.
            runeDataList.insert(runeDataList.begin(), std::make_shared<RuneData>());  // takes it out
        }
    }
    const auto count = static_cast<int>(runeDataList.size());
    // The count includes the row for taking out, so it has to be read after the insert.
    scrollList->Setup(cellBase.Get(), count);
    int index = 0;
    for (const auto& item : scrollList->ScrollItems()) {
        auto* cell = static_cast<SkillRuneListItem*>(item.Get());
        cell->SetClickSE(selectId, selectId);
        // The cell gets its functions before UpdateItem gives it a row, as the row is drawn
        // through the first of them.
        cell->SetUseFunc(
            engine::Bind(this, &HomeSkillRuneStorage::SetSkillRuneFunc),
            engine::Bind(this, &HomeSkillRuneStorage::Press), engine::Bind(this, &HomeSkillRuneStorage::OpenDetail));
        cell->UpdateItem(index++);
    }
    noneRoot->SetActive(count == 0);
    // Whoever dresses in a lobby would be led away from it.
    helpButton->Object()->SetActive(owned == 0 && CommonUI::Instance()->Footer()->Object()->IsActiveSelf());
    // One text says that nothing is owned, the other that the filter hides what there is.
    if (count == 0)
        noneText->SetText(MessageText(
            owned == 0 ? "Msg_Public_10028300" : "Msg_Public_10028400", MessageText("Msg_Public_10000800")));
    // Goes by what is owned and not by what is listed: with a filter that hides everything, the
    // player still has to reach the panel to loosen it.
    SetHeaderSortEnable(owned != 0);
    SetStorageAmount();
}

void HomeSkillRuneStorage::SetSortText() {
    SetHeaderSortMsg(sortFilter->SortText());
    SetHeaderRefineOn(sortFilter->IsFilterActive());
}

/// Of all that is in the box, whatever of it the list shows.
void HomeSkillRuneStorage::SetStorageAmount() {
    constexpr int countSize = 25, roomSize = 20;
    const std::uint32_t room = OstravinsSystemUtil::GetNowBoxStorage(BoxCategory::SkillRune);
    const std::string text =
        GameMessageUtil::GetFractionMessage(std::to_string(owned), countSize, std::to_string(room), roomSize);
    // The other text is for a box over its limit: 105 of 100 gets it, 100 of 100 does not.
    storageValue->SetText(owned > room ? MessageText("Msg_Public_10011200", text) : text);
}

// Draws one row into a cell. The index counts rows of runeDataList, the one for taking out
// included, and at() throws if the two ever get out of step.
HomeSkillRuneStorage::SkillRune HomeSkillRuneStorage::SetSkillRuneFunc(int index, SkillRuneListItem* item) {
    const RuneData& data = *runeDataList.at(static_cast<std::size_t>(index));
    const SkillRune& rune = data.rune;
    // Cells serve one row after another, so marks that the last row left are cleared before the
    // new ones are set.
    item->SetCanselSell();
    item->SetNotSellIcon(false);
    item->SetLock(rune.srAid != 0 && rune.IsLock());
    // The test for 0 keeps a row without a rune from matching an empty nowSrune.
    item->SetTarget(isChangeSkillRune && rune.srAid != 0 && rune.srAid == nowSrune.srAid);
    // The row that empties the slot has no master data to look up, so it gets its button and
    // returns before the steps below.
    if (rune.srAid == 0) {
        item->SetEquipUseMark(false, false);
        item->SetReleaseButton();
        return rune;
    }
    std::string equip = OstravinsSystemUtil::GetSkillRuneUseEquipName(data.runeList);
    // Fit matters only when choosing for a slot. The rune is then compared with the type of the
    // equipment worn at that part, and the call may replace the equipment text as well; the
    // storage treats each rune as fitting.
    bool isUnfit = false;
    if (isChangeSkillRune) {
        const TableContainer& tables = *home->TableContainer();
        Master::EquipList worn;
        tables.GetEquipment(home->DeckManager()->GetDeckEquipParts(static_cast<int>(parts)).iID, worn);
        OstravinsSystemUtil::GetSkillRuneUseEquip(data.runeList, worn.EquipType, equip, isUnfit);
    }
    ShowRune(rune, item, equip, isUnfit, sortFilter->IsParameterSort(), data.value);
    item->SetMask(isUnfit);
    item->SetEquipType(equip, isUnfit);
    CheckEquipped(rune, item);
    if (!IsSell()) return rune;
    item->SetNotSellIcon(true);
    SetSellSelectRune(rune, item);
    // At the limit, cells not yet chosen go silent and masked, but a chosen one stays open to a
    // press, or the player could not take it back.
    SetSE(item, false, sellRunes.size() < OstravinsSystemUtil::SellEquipmentMaxNum || item->IsSelect());
    return rune;
}

void HomeSkillRuneStorage::ShowRune(const SkillRune& rune, SkillRuneListItem* item, const std::string& equip,
                                    bool isUnfit, bool hasValue, int value) const {
    const TableContainer& tables = *home->TableContainer();
    Master::SkillRuneList row;
    tables.GetSkillRune(rune.iID, row);
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    OstravinsSystemUtil::GetIcon(home, Ostravins::IconCategory::SkillRune, rune.iID, sprite, material);
    item->SetRune(std::move(sprite), std::move(material),
                  OstravinsSystemUtil::GetDataName(
                      tables, Ostravins::DataCategory::SkillRune, row.NameMsgID, Ostravins::MsgAttribute::None),
                  hasValue, std::to_string(value));
    item->SetEquipType(equip, isUnfit);
}

void HomeSkillRuneStorage::CheckEquipped(const SkillRune& rune, SkillRuneListItem* item) {
    // A negative part means that the present job does not wear the rune.
    const int part = home->DeckManager()->UseCheck(rune.srAid, false);
    const bool isWorn = part >= 0;
    if (isChangeSkillRune) item->SetEquipPartsUseMark(isWorn, static_cast<EquipParts>(part));
    else item->SetEquipUseMark(isWorn || otherJobRuneIDs.contains(rune.srAid), isWorn);
}

void HomeSkillRuneStorage::SetSE(SkillRuneListItem* item, bool isNot, bool isPlay) {
    // Sound 0 goes with the mask below, for a cell that cannot be chosen.
    item->SetClickSE(!isPlay ? 0 : isNot ? selectId : sellId, selectId);
    if (!isPlay) item->SetMask(true);
}

void HomeSkillRuneStorage::EachCell(const std::function<void(SkillRuneListItem&)>& action) {
    for (const auto& item : scrollList->ScrollItems())
        if (item && item->Object()->IsActiveSelf()) action(static_cast<SkillRuneListItem&>(*item));
}

// --- presses

void HomeSkillRuneStorage::Press(const SkillRune& rune, SkillRuneListItem* item) {
    if (isChangeSkillRune) {
        // Changing the worn rune for itself would do nothing, so it shows its detail. The row for
        // taking out has srAid 0 and is listed only beside a worn rune, so it goes on to
        // ChooseRune.
        if (rune.srAid == nowSrune.srAid) OpenDetail(rune, item);
        else ChooseRune(rune);
    } else if (menuType == StorageMenuType::Detail) {
        OpenDetail(rune, item);
    } else if (IsSell() && !item->IsEquip() && !rune.IsLock()) {
        // Equipped and locked runes do not get here, so a press on them has no effect while
        // selling.
        SelectSellRune(rune);
    }
}

void HomeSkillRuneStorage::OpenDetail(const SkillRune& rune, SkillRuneListItem* item) {
    // The row for taking out has no rune to describe.
    if (rune.srAid == 0) return;
    itemDetailPopup->SetSkillRune(rune, *home->TableContainer(), home->SkillIconScriptable(),
                                  engine::Bind(this, [this, item = engine::Ref(item)](const SkillRune& left) {
                                      // The popup calls back later, when the cell may be gone or
                                      // Reset may have cleared home. Hence the Ref to the cell and
                                      // the test of both.
                                      if (!item || !home) return;
                                      // Who locks a chosen rune wants to keep it.
                                      if (IsSell() && left.IsLock() && item->IsSelect()) SelectSellRune(left);
                                      // Comes after the choice is changed, so that the cell is
                                      // drawn again with the new state.
                                      UpdateSkillRune(item);
                                  }));
}

void HomeSkillRuneStorage::UpdateSkillRune(SkillRuneListItem* item) {
    // The list holds copies of the runes, so a lock changed in the popup shows only after they are
    // read again.
    ReadRows();
    runeDataList = sortFilter->GetSortList();
    // Puts back the row for taking out as SetUpList does. Without it each row would move up by one
    // against the cells.
    if (isChangeSkillRune && nowSrune.srAid > 0)
        runeDataList.insert(runeDataList.begin(), std::make_shared<RuneData>());
    // The fresh list may be shorter, and a cell past its end has no row to draw: with 9 rows,
    // index 9 is left alone.
    if (item->Index() < static_cast<int>(runeDataList.size())) item->Refresh();
}

void HomeSkillRuneStorage::ChooseRune(const SkillRune& rune) {
    skillRuneChangePopup->Setup(
        home, nowSrune, rune,
        engine::Bind(this,
                     [this, rune] {
                         // The rune is captured by value, as the list it came from may be replaced
                         // before the player answers. One without srAid empties the slot, and
                         // nowSrune tells what was there.
                         home->DeckManager()->ChangeSrune(static_cast<int>(parts), slotNum, nowSrune, rune);
                         home->ToMyRoomEquip(false);
                     }),
        engine::Bind(this, &HomeSkillRuneStorage::SetTitle));
    // The popup's title is set by this callback. Cancelling restores the old one through SetTitle,
    // while agreeing leaves for the equipment screen.
    skillRuneChangePopup->Open(engine::Bind(this, [this] { SetHeaderTitleMsg(MessageText("Msg_MyRoom_10016300")); }));
}

// --- each frame, and leaving

void HomeSkillRuneStorage::UpdateLogic() {
    // Before Init and after Reset there is no home, and after Reset no sellMenu either, so nothing
    // here may run.
    if (!home) return;
    scrollList->UpdateLogic();
    sellMenu->UpdateLogic();
}

void HomeSkillRuneStorage::OnSort() {
    // The same header button opens and closes the panel, and closing it this way counts as a
    // cancel.
    if (sortFilter->IsOpen()) sortFilter->Cancel();
    else sortFilter->Open();
}

void HomeSkillRuneStorage::OnBackKey() {
    // Back goes one step at a time: outside the sale it leaves the screen, within it an open popup
    // closes first, and the next press ends the selling.
    if (!IsSell()) return home->ReturnUILevel();
    if (isPopup) return CloseSellPopup();
    LeaveSell();
}

void HomeSkillRuneStorage::Reset() {
    // A second call would go through sellMenu, which the first has set to null.
    if (!home) return;  // it may end more than once
    SellReset();
    UpdateNotSellItem(true, true);
    SetOriginalPosition();
    sellMenu->CloseFooter();
    CloseSellPopup();
    sortFilter->Finish();
    // Cleared after the steps above, which still need the sell menu. The parts from MakeParts stay
    // for the next entry, while UpdateLogic and the detail popup's callback stop at the empty
    // home.
    home = nullptr;
    sellMenu = nullptr;
    boxExtension = nullptr;
    Object()->SetActive(false);
}
