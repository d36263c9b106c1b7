// The smithy: equipment is powered up, awakened, fused, sold.

#include <array>

#include "gameplay_common/PieceRemoval.h"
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

template <class Answer>
void ShowChanged(Answer& answer, const Container::Equipment& piece) {
    answer.equipments = {piece};
    answer.updatedequipments = 1;
}

template <class T>
std::vector<std::int64_t> Numbers(const List<T>& list) {
    return {list.begin(), list.end()};
}

std::array<std::int64_t*, 7> SlotsOf(Container::Deck& deck) {
    return {&deck.slot1, &deck.slot2, &deck.slot3, &deck.slot4, &deck.ac1, &deck.ac2, &deck.ac3};
}

/// By the present job.
bool IsWorn(const Account& player, std::int64_t eAid) {
    for (Container::Deck& deck : player.decks)
        for (const std::int64_t* slot : SlotsOf(deck))
            if (deck.jID == player.user.jID && *slot == eAid) return true;
    return false;
}

Ostravins::PieceRemoval::Kind KindOf(std::uint32_t iID) {
    const auto value = [iID](const char* column) { return Number("EquipList", {iID}, column); };
    return {value("EquipGroup"), value("EquipCategory"), value("EquipType"), value("Rarity")};
}

/// What is used up or sold: nothing that is locked, worn or somebody's last, and nothing twice. Other jobs and the
/// sub-equipment lose it, and its runes are free.
void RemovePieces(Account& player, const List<std::int64_t>& ids) {
    for (const std::int64_t id : ids)
        if (PieceOf(player, id).IsLock() || IsWorn(player, id) || std::ranges::count(ids, id) > 1)
            throw Refusal(notPossible);
    const Ostravins::PieceRemoval removal(Numbers(ids), player.equipments, KindOf);
    if (!removal.IsPossible(player.decks)) throw Refusal(notPossible);
    for (Container::Deck& deck : player.decks) {
        for (auto& runes : player.decksrunes)
            if (runes.jID == deck.jID && runes.dID == deck.dID && runes.slot > 0 &&
                runes.slot <= SlotsOf(deck).size() && removal.Takes(*SlotsOf(deck)[runes.slot - 1]))
                runes.sr1 = runes.sr2 = runes.sr3 = 0;
        for (const auto slot : removal.AlwaysWorn) {
            if (!removal.Takes(deck.*slot)) continue;
            deck.*slot = removal.InsteadOf(deck.*slot, deck);
            Remove(player.subdecks, [&](const auto& entry) {
                return entry.jID == deck.jID && entry.dID == deck.dID && entry.eAid == deck.*slot;
            });
        }
        for (std::int64_t* slot : SlotsOf(deck))
            if (removal.Takes(*slot)) *slot = 0;
    }
    Remove(player.equipments, [&](const auto& piece) { return removal.Takes(piece.eAid); });
    Remove(player.subdecks, [&](const auto& entry) { return removal.Takes(entry.eAid); });
}

/// How far a piece can be brought, by its rarity and how far it is awakened.
std::uint32_t Limit(const Container::Equipment& piece, const char* column) {
    const auto limits = SheetNumbers("EquipRarityDefine", {Number("EquipList", {piece.iID}, "Rarity")}, column);
    if (limits.empty()) return 0;
    return static_cast<std::uint32_t>(limits[std::min<std::size_t>(std::max(piece.syLV, 1u), limits.size()) - 1]);
}

struct Fusion {
    std::uint64_t experience = 0, gold = 0;
};

/// `type`: of the piece that gets it.
void AddPiece(Fusion& sum, const Container::Equipment& piece, std::uint32_t type) {
    const std::uint32_t rarity = Number("EquipList", {piece.iID}, "Rarity");
    const auto rule = [&](const char* column) { return Number("EquipRarityDefine", {rarity}, column); };
    const std::uint32_t experienceBase = rule("CompositeGainExpBase"), goldBase = rule("CompositeRequireGoldBase");
    std::uint64_t experience = experienceBase * (piece.syNum + 1) + rule("CompositeGainExpAdjust") * piece.coExp / 100;
    if (Number("EquipList", {piece.iID}, "EquipType") == type)
        experience = experience * Number("EquipCompositeDefine", {100}, "GainExpBonusByType") / 100;
    sum.experience += experience;
    sum.gold += goldBase * (piece.syNum + 1) +
                rule("CompositeRequireGoldAdjust") * piece.coExp / 100 * (goldBase / std::max(experienceBase, 1u));
}

void AddAbrasives(Fusion& sum, const EquipmentCompositeRequest& request) {
    for (std::size_t i = 0; i < std::min(request.abrasives.size(), request.num.size()); ++i) {
        const std::int64_t id = request.abrasives[i];
        sum.experience += std::uint64_t{Price("EquipCompositeAbrasives", {id}, "GainExpBase")} * request.num[i];
        sum.gold += std::uint64_t{Price("EquipCompositeAbrasives", {id}, "RequireGoldBase")} * request.num[i];
    }
}

/// Now and then a fusion goes better than planned: 0 as planned, 1 well, 2 very well.
std::uint32_t DrawSuccess(const Town& town) {
    std::uint32_t draw = town.random() % 100, success = 0;
    for (const std::int64_t ratio : SheetNumbers("EquipCompositeDefine", {100}, "GainExpSuccessfulRatio")) {
        if (draw < ratio) return success;
        draw -= static_cast<std::uint32_t>(ratio);
        ++success;
    }
    return 0;
}

}  // namespace

void Routes::AddEquipment() {
    Add<EquipmentUpgradeRequest, EquipmentUpgradeResponse>(
        "equipment/upgrade", [](Visit& visit, const auto& request, auto& answer) {
            Container::Equipment& piece = PieceOf(*visit.player, request.eAid);
            const std::vector<std::int64_t> step{piece.iID, piece.eLV + 1};
            if (piece.eLV >= Limit(piece, "UpgradeLvMax")) throw Refusal(notPossible);
            Pay(*visit.player, Price("EquipUpgradeMaterial", step, "UpgradePrice"),
                SheetNumbers("EquipUpgradeMaterial", step, "UpgradeMaterialItemId"),
                SheetNumbers("EquipUpgradeMaterial", step, "UpgradeMaterialItemNumber"));
            answer.upgradeResult = {.iID = piece.iID, .eLV = ++piece.eLV};
            ShowChanged(answer, piece);
            visit.player->Did(Deed::Upgraded);
        });
    Add<EquipmentSynthesisRequest, EquipmentSynthesisResponse>(
        "equipment/synthesis", [](Visit& visit, const auto& request, auto& answer) {
            Container::Equipment piece = PieceOf(*visit.player, request.eAid);
            const std::uint32_t rarity = Number("EquipList", {piece.iID}, "Rarity");
            const std::vector<std::int64_t> step{piece.iID, std::max(piece.syLV, 1u) + 1};
            std::uint32_t count = 0;
            for (const std::int64_t id : request.material) {
                if (id == request.eAid || PieceOf(*visit.player, id).iID != piece.iID) throw Refusal(notPossible);
                ++count;
            }
            for (std::size_t i = 0; i < std::min(request.sID.size(), request.sNum.size()); ++i) {
                if (!(Number("EquipCompositeAwakenStone", {request.sID[i]}, "AwakenTargetFlag") >> (rarity - 1) & 1))
                    throw Refusal(notPossible);
                count += request.sNum[i];
            }
            if (piece.syLV >= Number("EquipRarityDefine", {rarity}, "SynthesisLvMax") ||
                count < Price("EquipSynthesisMaterial", step, "RequireQuantity"))
                throw Refusal(notPossible);
            Pay(*visit.player, Price("EquipSynthesisMaterial", step, "RequireGold"), Numbers(request.sID),
                Numbers(request.sNum));
            RemovePieces(*visit.player, request.material);
            Container::Equipment& awakened = PieceOf(*visit.player, request.eAid);
            awakened.syNum += count;
            awakened.syLV = static_cast<std::uint32_t>(step[1]);
            answer.synthesisResult = {.iID = awakened.iID, .syNum = awakened.syNum, .syLV = awakened.syLV};
            ShowChanged(answer, awakened);
            answer.deletedequipments = request.material;
        });
    Add<EquipmentCompositeRequest, EquipmentCompositeResponse>(
        "equipment/composite", [](Visit& visit, const auto& request, auto& answer) {
            Account& player = *visit.player;
            const Container::Equipment base = PieceOf(player, request.eAid);
            Fusion value;
            AddAbrasives(value, request);
            const std::uint32_t limit = Limit(base, "CompositeLvMax");
            if (base.coLV >= limit || (value.experience == 0 && request.material.size() == 0) ||
                std::ranges::find(request.material, request.eAid) != request.material.end())
                throw Refusal(notPossible);
            const std::uint32_t type = Number("EquipList", {base.iID}, "EquipType");
            for (const std::int64_t id : request.material) AddPiece(value, PieceOf(player, id), type);
            RemovePieces(player, request.material);
            const bool isLesson = request.tutorial == 1;  // the smith shows how it is done, at his own cost
            Pay(player, isLesson ? 0 : static_cast<std::uint32_t>(std::min<std::uint64_t>(value.gold, UINT32_MAX)),
                Numbers(request.abrasives), Numbers(request.num));

            const std::uint32_t success = DrawSuccess(visit.town);
            const auto bonuses = SheetNumbers("EquipCompositeDefine", {100}, "GainExpSuccessfulBonus");
            if (success > 0 && success <= bonuses.size())
                value.experience = value.experience * static_cast<std::uint64_t>(bonuses[success - 1]) / 100;
            Container::Equipment& piece = PieceOf(player, request.eAid);
            const std::uint32_t course = Number("EquipList", {piece.iID}, "RequireCompositeExpType");
            const auto needed = [&](std::uint32_t level) {
                return Number("EquipCompositeRequireExpData", {course, level}, "RequireExp");
            };
            std::uint64_t experience = piece.coExp + value.experience;
            piece.coLV = std::max(piece.coLV, 1u);
            while (piece.coLV < limit && experience >= needed(piece.coLV)) ++piece.coLV;
            // What the last level can't take is lost.
            if (piece.coLV >= limit) experience = std::min<std::uint64_t>(experience, needed(limit - 1));
            piece.coExp = std::max(piece.coExp, static_cast<std::uint32_t>(experience));
            answer.compositeResult = {.iID = piece.iID, .coExp = piece.coExp, .coLV = piece.coLV, .success = success};
            ShowChanged(answer, piece);
            answer.deletedequipments = request.material;
        });
    Add<EquipmentSellRequest, EquipmentSellResponse>(
        "equipment/sell", [](Visit& visit, const auto& request, auto& answer) {
            Account& player = *visit.player;
            std::uint32_t price = 0;
            for (const std::int64_t id : request.eAid) {
                const Container::Equipment& piece = PieceOf(player, id);
                price += (piece.syNum + 1) * Price("EquipList", {piece.iID}, "SellPriceBase");
            }
            RemovePieces(player, request.eAid);
            player.golds.goldF += price;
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
