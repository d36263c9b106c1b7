// The smithy: equipment is upgraded, fused, enhanced, sold.

#include "localworld/game/Routes.h"
#include "localworld/game/SheetNumbers.h"
#include "webapi/Equipment.h"

namespace localworld {

using namespace Ostravins::WebApi::Equipment;

namespace {

Container::Equipment& PieceOf(Account& player, std::int64_t eAid) {
    auto* piece = Find(player.equipments, [&](const auto& one) { return one.eAid == eAid; });
    if (!piece) throw Refusal(notPossible);
    return *piece;
}

/// Screens take the first piece of an answer for the one they asked about, so it comes alone.
template <class Answer>
void ShowChanged(Answer& answer, const Container::Equipment& piece) {
    answer.equipments = {piece};
    answer.updatedequipments = 1;
}

template <class T>
std::vector<std::int64_t> Numbers(const List<T>& list) { return {list.begin(), list.end()}; }

/// Pieces that are used up or sold leave the decks, too. A locked one stays.
void RemovePieces(Account& player, const List<std::int64_t>& ids) {
    for (const std::int64_t id : ids)
        if (PieceOf(player, id).IsLock()) throw Refusal(notPossible);
    const auto isGone = [&](std::int64_t id) { return std::ranges::find(ids, id) != ids.end(); };
    Remove(player.equipments, [&](const auto& piece) { return isGone(piece.eAid); });
    Remove(player.subdecks, [&](const auto& entry) { return isGone(entry.eAid); });
    for (Container::Deck& deck : player.decks)
        for (std::int64_t* slot : {&deck.slot1, &deck.slot2, &deck.slot3, &deck.slot4, &deck.ac1, &deck.ac2, &deck.ac3})
            if (isGone(*slot)) *slot = 0;
}

}  // namespace

void Routes::AddEquipment() {
    Add<EquipmentUpgradeRequest, EquipmentUpgradeResponse>(
        "equipment/upgrade", [](Visit& visit, const auto& request, auto& answer) {
            Container::Equipment& piece = PieceOf(*visit.player, request.eAid);
            const std::vector<std::int64_t> key{piece.iID, piece.eLV};
            const std::uint32_t price = Number("EquipUpgradeMaterial", key, "UpgradePrice");
            if (price == 0) throw Refusal(notPossible);  // no level above this one
            Pay(*visit.player, price, SheetNumbers("EquipUpgradeMaterial", key, "UpgradeMaterialItemId"),
                SheetNumbers("EquipUpgradeMaterial", key, "UpgradeMaterialItemNumber"));
            answer.upgradeResult = {.iID = piece.iID, .eLV = ++piece.eLV};
            ShowChanged(answer, piece);
        });
    Add<EquipmentSynthesisRequest, EquipmentSynthesisResponse>(
        "equipment/synthesis", [](Visit& visit, const auto& request, auto& answer) {
            PieceOf(*visit.player, request.eAid);
            Pay(*visit.player, 0, Numbers(request.sID), Numbers(request.sNum));
            RemovePieces(*visit.player, request.material);
            Container::Equipment& piece = PieceOf(*visit.player, request.eAid);
            piece.syNum += static_cast<std::uint32_t>(request.material.size() + request.sID.size());
            ++piece.syLV;
            answer.synthesisResult = {.iID = piece.iID, .syNum = piece.syNum, .syLV = piece.syLV};
            ShowChanged(answer, piece);
            answer.deletedequipments = request.material;
        });
    Add<EquipmentCompositeRequest, EquipmentCompositeResponse>(
        "equipment/composite", [](Visit& visit, const auto& request, auto& answer) {
            PieceOf(*visit.player, request.eAid);
            std::uint32_t experience = 0;
            for (const std::int64_t material : request.material)
                experience += 10 * std::max(Number("EquipList", {PieceOf(*visit.player, material).iID}, "Rarity"), 1u);
            Pay(*visit.player, 0, Numbers(request.abrasives), Numbers(request.num));
            RemovePieces(*visit.player, request.material);
            Container::Equipment& piece = PieceOf(*visit.player, request.eAid);
            piece.coExp += experience;
            piece.coLV = 1 + piece.coExp / 100;
            answer.compositeResult = {.iID = piece.iID, .coExp = piece.coExp, .coLV = piece.coLV, .success = 1};
            ShowChanged(answer, piece);
            answer.deletedequipments = request.material;
        });
    Add<EquipmentSellRequest, EquipmentSellResponse>(
        "equipment/sell", [](Visit& visit, const auto& request, auto& answer) {
            std::uint32_t gold = 0;
            for (const std::int64_t id : request.eAid)
                gold += Number("EquipList", {PieceOf(*visit.player, id).iID}, "SellPriceBase");
            RemovePieces(*visit.player, request.eAid);
            visit.player->golds.goldF += gold;
            answer.deletedequipments = request.eAid;
        });
    Add<EquipmentLockRequest, EquipmentLockResponse>(
        "equipment/lock", [](Visit& visit, const auto& request, auto& answer) {
            Container::Equipment& piece = PieceOf(*visit.player, request.eAid);
            piece.flags = request.flag ? piece.flags | 1u : piece.flags & ~1u;
            ShowChanged(answer, piece);
        });
}

}  // namespace localworld
