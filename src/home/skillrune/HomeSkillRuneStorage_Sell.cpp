// The storage of skill runes while it sells.

#include <algorithm>

#include "gameplay_common/DeckManager.h"
#include "engine/Translated.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/myroom/shared/Numbered.h"
#include "home/skillrune/HomeSkillRuneStorage.h"
#include "home/skillrune/SkillRuneListItem.h"
#include "home/town/HomeShare.h"
#include "home/town/ScreenModes.h"
#include "masterdata/TableContainer.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "webapi/Srune.h"

using Ostravins::OstravinsSystemUtil, Ostravins::StorageMenuType;
namespace Master = Ostravins::Master;

// The mode changes first, so that the title, the scroll area and the marks are all updated with
// the screen already in sell mode.
void HomeSkillRuneStorage::EnterSell() {
    menuType = StorageMenuType::Sell;
    SetTitle();
    SetScrollContent();
    sellMenu->OpenFooter();
    UpdateNotSellItem(false, true);
    sellButton->Object()->SetActive(false);
}

void HomeSkillRuneStorage::LeaveSell() {
    menuType = StorageMenuType::Detail;
    SetTitle();
    SetScrollContent();
    sellMenu->CloseFooter();
    sellButton->Object()->SetActive(true);
    // SellReset leaves the mask on locked and equipped cells. The UpdateNotSellItem call after it
    // removes that mask too, together with the not-for-sale text.
    SellReset();
    UpdateNotSellItem(true, true);
}

void HomeSkillRuneStorage::UpdateNotSellItem(bool isNot, bool isPlay) {
    EachCell([&](SkillRuneListItem& cell) {
        SetSE(&cell, isNot, isPlay);
        cell.SetNotSellIcon(!isNot);
    });
}

// Runes are compared by srAid, the same key that goes to the server, and not by iID, which only
// leads to the master row. When ToggleNumbered returns false, neither the cells nor the total are
// touched.
void HomeSkillRuneStorage::SelectSellRune(const SkillRune& selectRune) {
    const auto isSame = [&](const SellRune& one) { return one.rune.srAid == selectRune.srAid; };
    if (!ToggleNumbered(sellRunes, {selectRune}, isSame, OstravinsSystemUtil::SellEquipmentMaxNum)) return;
    // The refresh goes through EachCell and not just to the pressed cell, so the numbers on other
    // chosen cells follow the list as well.
    EachCell([](SkillRuneListItem& cell) { cell.Refresh(); });
    ShowSellTotal();
}

// Adds up the master price of every chosen rune: prices of 100 and 250 give 350. An empty list
// gives 0, which SellReset uses to clear the menu.
void HomeSkillRuneStorage::ShowSellTotal() {
    std::uint32_t total = 0;
    for (const SellRune& one : sellRunes) {
        Master::SkillRuneList row;
        HomeShare::Tables()->GetSkillRune(one.rune.iID, row);
        total += row.SellBasePrice;
    }
    sellMenu->ShowChoice(sellRunes, total);
}

// A rune that is not chosen leaves its cell untouched, so a number from earlier has to be removed
// with SetCanselSell.
void HomeSkillRuneStorage::SetSellSelectRune(const SkillRune& rune, SkillRuneListItem* listItem) {
    for (const SellRune& one : sellRunes)
        if (one.rune.srAid == rune.srAid) listItem->SetSellItem(one.index);
}

HomeSkillRuneStorage::SkillRune HomeSkillRuneStorage::SetSellDisplayData(int index, SkillRuneListItem* item) {
    // at() throws for an index outside the list. A negative index becomes a huge unsigned value
    // and throws too.
    const SkillRune rune = sellMenu->SellRunes().at(static_cast<std::size_t>(index)).rune;
    Master::SkillRuneList row;
    HomeShare::Tables()->GetSkillRune(rune.iID, row);
    // Selection, lock, equip and not-for-sale marks are all switched off, since the cell may still
    // carry them from what it showed before.
    item->SetCanselSell();
    item->SetLock(false);
    item->SetEquipUseMark(false, false);
    item->SetNotSellIcon(false);
    ShowRune(rune, item, OstravinsSystemUtil::GetSkillRuneUseEquipName(row), false, false, 0);
    return rune;
}

void HomeSkillRuneStorage::SellReset() {
    EachCell([](SkillRuneListItem& cell) {
        cell.SetCanselSell();
        // SetCanselSell only lifts the mask of a selected cell. This lifts it from the other free
        // cells, while locked and equipped ones stay masked.
        if (!cell.IsLock() && !cell.IsEquip()) cell.SetMask(false);
    });
    // The list must be empty before the total is shown, or the menu would keep the old choice and
    // sum.
    sellRunes.clear();
    ShowSellTotal();
}

void HomeSkillRuneStorage::CloseSellPopup() {
    // isPopup stays true until the menu runs the callback, not merely until closing has been asked
    // for.
    if (isPopup) sellMenu->ClosePopup(engine::Bind(this, [this] { isPopup = false; }));
}

void HomeSkillRuneStorage::PopupDecisionAction() {
    // Runes that no other job uses are sold without a further question. A single one in
    // otherJobRuneIDs brings up the dialog, and SellApi then runs only from its button.
    if (std::ranges::none_of(
            sellRunes, [this](const SellRune& one) { return otherJobRuneIDs.contains(one.rune.srAid); }))
        return SellApi();
    CommonUI::Instance()->SetFixedDialogRoot();
    CommonUI::Instance()->Dialog()->OpenMessageDoubleDialogAfterCloseMessage(
        MessageText("Msg_MyRoom_10020400"), MessageText("Msg_MyRoom_10020600"), MessageText("Msg_Public_10000200"),
        engine::Bind(this, &HomeSkillRuneStorage::SellApi), MessageText("Msg_Public_10000300"), nullptr);
}

void HomeSkillRuneStorage::SellApi() {
    using Answer = Ostravins::WebApi::Srune::SruneSellResponse;
    // A second press while the first request is still out is ignored, so the same ids are not sent
    // twice.
    if (sale.IsWaiting()) return;
    std::vector<std::int64_t> ids;
    for (const SellRune& one : sellRunes) ids.push_back(one.rune.srAid);
    sale.SendAndStore<Answer>(
        this, [&ids](auto received, auto failed) { Ostravins::WebApi::Srune::Sell(ids, received, failed); },
        [this](const Answer* answer) {
            if (!answer || !Object()->IsActiveSelf()) return;  // the player was called away
            using Ostravins::GameSound;
            if (auto* sounds = GameSound::FindSoundPlayer(GameSound::PlayerType::Battle)) sounds->Request(sellSE);
            // The choice is emptied before Init runs again, so the rebuilt list does not start
            // with sold runes still marked.
            CloseSellPopup();
            SellReset();
            Init(home);
            InObjects(nullptr);
        },
        [] {
            // A failed sale leaves sellRunes as it is, so the player's choice survives the error
            // message.
            CommonUI::Instance()->SetFixedDialogRoot();
            CommonUI::Instance()->Dialog()->OpenMessageSingleDialogAfterCloseMessage(
                engine::Translated("error"), engine::Translated("error srune/sell"), "OK", nullptr);
            return true;
        });
}
