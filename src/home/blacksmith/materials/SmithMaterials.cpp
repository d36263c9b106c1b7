#include "home/blacksmith/materials/SmithMaterials.h"

#include <algorithm>

#include "gameplay_common/EquipmentListItem.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/PieceRemoval.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"
#include "ui/CommonUI.h"
#include "ui/HomeUIDialog.h"
#include "webapi/ClientDatabase.h"

using namespace Ostravins;

void EquipUse::Read(const TableContainer& tables) {
    *this = {};
    OstravinsSystemUtil::GetUseEquipment(
        tables, mainJobEquippedIds, mainJobSubEquippedIds, otherJobEquippedIds, otherJobSubEquippedIds);
}

bool EquipUse::Has(const Ids& ids, std::int64_t eAid) { return std::ranges::find(ids, eAid) != ids.end(); }

bool EquipUse::IsUsed(std::int64_t eAid) const {
    return Has(mainJobSubEquippedIds, eAid) || Has(otherJobEquippedIds, eAid) || Has(otherJobSubEquippedIds, eAid);
}

void EquipUse::Mark(EquipmentListItem& cell, std::int64_t eAid) const {
    if (IsWorn(eAid)) cell.SetEquipUseMark(true, true);
    else if (Has(mainJobSubEquippedIds, eAid)) cell.SetSubEquipUseMark(true, false);
    else if (Has(otherJobEquippedIds, eAid)) cell.SetOtherEquipUseMark(true, false);
    else if (Has(otherJobSubEquippedIds, eAid)) cell.SetOtherSubEquipUseMark(true, false);
}

bool CanSpare(const TableContainer& tables, std::vector<std::int64_t> equipmentIds) {
    const auto* account = Database::ClientDatabase::MyAccount();
    engine::List<WebApi::Container::Deck> decks{};
    engine::List<WebApi::Container::Equipment> owned{};
    account->GetDecks(decks);
    account->GetEquipments(owned);
    return PieceRemoval(std::move(equipmentIds), owned,
                        [&tables](std::uint32_t iID) -> PieceRemoval::Kind {
                            Master::EquipList row;
                            tables.GetEquipment(iID, row);
                            return {row.EquipGroup, row.EquipCategory, row.EquipType, row.Rarity};
                        })
        .IsPossible(decks);
}

std::vector<WebApi::Container::Item> AwakenStones(const TableContainer& tables, std::uint8_t rarity) {
    engine::List<WebApi::Container::Item> items{};
    Database::ClientDatabase::MyAccount()->GetSpecialItems(items);
    std::vector<WebApi::Container::Item> stones;
    std::ranges::copy_if(items, std::back_inserter(stones), [&](const WebApi::Container::Item& item) {
        Master::EquipCompositeAwakenStone row;
        return tables.GetEquipCompositeAwakenStone(item.iID, row) &&
               (row.AwakenTargetFlag >> ((rarity - 1u) % 32) & 1) != 0;
    });
    return stones;
}

void AskToGoOn(std::string_view title, std::string_view word, engine::Action goOn) {
    CommonUI::Instance()->Dialog()->OpenMessageDoubleDialogAfterCloseMessage(
        MessageText(title), MessageText(word), MessageText("Msg_Public_10000200"), std::move(goOn),
        MessageText("Msg_Public_10000300"), nullptr);
}
