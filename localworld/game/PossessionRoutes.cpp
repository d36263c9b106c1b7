// Equipment, decks, jobs, skills and items.

#include "localworld/game/Routes.h"
#include "localworld/game/SheetNumbers.h"
#include "webapi/Deck.h"
#include "webapi/Equipment.h"
#include "webapi/Item.h"
#include "webapi/Job.h"
#include "webapi/Skill.h"
#include "webapi/Srune.h"

namespace localworld {

using namespace Ostravins::WebApi::Equipment;
using namespace Ostravins::WebApi::Deck;
using namespace Ostravins::WebApi::Job;
using namespace Ostravins::WebApi::Skill;
using namespace Ostravins::WebApi::Srune;
using namespace Ostravins::WebApi::Item;

namespace {

constexpr std::uint32_t runeSkill = 20;  // a palette slot's skill that comes from a rune, not from equipment

std::uint32_t Number(const std::string& sheet, std::vector<std::int64_t> key, const char* column) {
    return static_cast<std::uint32_t>(SheetNumber(sheet, std::move(key), column));
}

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

/// Gold and items together, or nothing of it.
void Pay(Account& player, std::uint32_t gold, const std::vector<std::int64_t>& items,
         const std::vector<std::int64_t>& counts) {
    for (std::size_t i = 0; i < std::min(items.size(), counts.size()); ++i)
        if (player.Count(static_cast<std::uint32_t>(items[i])) < counts[i]) throw Refusal(notPossible);
    if (!player.PayGold(gold)) throw Refusal(notPossible);
    for (std::size_t i = 0; i < std::min(items.size(), counts.size()); ++i)
        player.TakeItem(static_cast<std::uint32_t>(items[i]), static_cast<std::uint32_t>(counts[i]));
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

std::uint32_t SkillPrice(bool isPassive, std::uint32_t sID, std::uint32_t level) {
    return Number(isPassive ? "PassiveUpgradeData" : "SkillUpgradeData", {sID, level}, "RequireSkillPoints");
}

Container::Job& JobOf(Account& player, std::uint32_t jID) {
    auto* job = Find(player.jobs, [&](const auto& one) { return one.jID == jID; });
    if (!job) throw Refusal(notPossible);
    return *job;
}

void SetRunes(Account& player, std::uint32_t jID, std::uint32_t dID,
              std::initializer_list<const List<std::int64_t>*> positions) {
    std::uint32_t position = 0;
    for (const auto* runes : positions) {
        ++position;
        auto& entry = Get(player.decksrunes,
                          [&](const auto& one) { return one.jID == jID && one.dID == dID && one.slot == position; },
                          {.jID = jID, .dID = dID, .slot = position});
        const auto rune = [&](std::size_t i) { return i < runes->size() ? (*runes)[i] : 0; };
        entry.sr1 = rune(0), entry.sr2 = rune(1), entry.sr3 = rune(2);
    }
}

void SetSubDeckSlots(Account& player, std::uint32_t jID, std::uint32_t dID, const List<std::int64_t>& pieces) {
    Remove(player.subdecks, [&](const auto& one) { return one.jID == jID && one.dID == dID; });
    for (std::uint32_t slot = 0; slot < pieces.size(); ++slot)
        Append(player.subdecks, {.jID = jID, .dID = dID, .slot = slot, .eAid = pieces[slot]});
}

template <class From>
void SetDeckSlots(Account& player, const From& from) {
    auto& deck = Get(player.decks, [&](const auto& one) { return one.jID == from.jID && one.dID == from.dID; },
                     {.jID = from.jID, .dID = from.dID});
    deck.dName = from.dName;
    deck.slot1 = from.slot1, deck.slot2 = from.slot2, deck.slot3 = from.slot3, deck.slot4 = from.slot4;
    deck.ac1 = from.ac1, deck.ac2 = from.ac2, deck.ac3 = from.ac3;
    if constexpr (requires { from.hidehelm; }) deck.SetHacsEnable(from.hidehelm == 0);
}

/// What is sold is paid by its sheet.
template <class Counts>
void SellItems(Account& player, const List<std::uint32_t>& ids, const Counts& counts) {
    for (std::size_t i = 0; i < std::min(ids.size(), counts.size()); ++i) {
        if (!player.TakeItem(ids[i], counts[i])) throw Refusal(notPossible);
        player.golds.goldF += Number("ItemList", {ids[i]}, "SellPrice") * counts[i];
    }
}

/// The bag holds what its owner packed, as far as the box and the item's limit allow.
void Pack(Account& player, const List<std::uint32_t>& ids, const std::function<std::uint32_t(std::size_t)>& wanted) {
    for (const auto& packed : player.portables)
        if (packed.iID != 0) player.Give(5, packed.iID, packed.num);
    std::vector<Container::PortableItem> bag;
    for (std::uint32_t i = 0; i < ids.size(); ++i) {
        const std::uint32_t limit = Number("ItemList", {ids[i]}, "BringLimit"),
                            count = std::min({wanted(i), limit, player.Count(ids[i])});
        player.TakeItem(ids[i], count);
        bag.push_back({.slot = i, .iID = count > 0 ? ids[i] : 0, .num = count});
    }
    player.portables = bag;
}

}  // namespace

void Routes::AddPossessions() {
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

    Add<DeckSetDecksRequest, DeckSetDecksResponse>("deck/setdecks", [](Visit& visit, const auto& request, auto&) {
        for (const Container::DeckInput& deck : request.decks) {
            SetDeckSlots(*visit.player, deck);
            SetRunes(*visit.player, deck.jID, deck.dID, {&deck.srunes1, &deck.srunes2, &deck.srunes3, &deck.srunes4});
        }
        for (const Container::SubDeckInput& deck : request.subdecks)
            SetSubDeckSlots(*visit.player, deck.jID, deck.dID, deck.eAid);
        if (request.dID != 0) JobOf(*visit.player, request.jID).dID = request.dID;
    });
    Add<DeckRemoveSruneRequest, DeckRemoveSruneResponse>("deck/removesrune", [](Visit& visit, const auto&, auto&) {
        for (auto& entry : visit.player->decksrunes) entry.sr1 = entry.sr2 = entry.sr3 = 0;
    });
    Add<DeckSetRequest, DeckSetResponse>(
        "deck/set", [](Visit& visit, const auto& request, auto&) { SetDeckSlots(*visit.player, request); });
    Add<DeckSetSruneRequest, DeckSetSruneResponse>("deck/setsrune", [](Visit& visit, const auto& request, auto&) {
        SetRunes(*visit.player, request.jID, request.dID,
                 {&request.srunes1, &request.srunes2, &request.srunes3, &request.srunes4});
    });
    Add<DeckSetSubDeckRequest, DeckSetSubDeckResponse>("deck/setsubdeck", [](Visit& visit, const auto& request, auto&) {
        SetSubDeckSlots(*visit.player, request.jID, request.dID, request.slot);
    });
    Add<JobSetDeckRequest, JobSetDeckResponse>("job/setdeck", [](Visit& visit, const auto& request, auto&) {
        JobOf(*visit.player, request.jID).dID = request.dID;
    });
    Add<JobSetLauncherRequest, JobSetLauncherResponse>("job/setlauncher", [](Visit& visit, const auto& request, auto&) {
        const std::uint32_t jID = visit.player->user.jID;
        Get(visit.player->launchers, [&](const auto& one) { return one.jID == jID; }, {.jID = jID}) = {
            .jID = jID,
            .type = request.type,
            .sID = request.sID,
            .iID = request.iID,
            .eAid = request.eAid,
            .srAid = request.srAid};
    });
    Add<JobSetLauncherBagRequest, JobSetLauncherBagResponse>("job/setlauncherbag", [](Visit& visit, const auto& request,
                                                                                      auto&) {
        const std::uint32_t jID = visit.player->user.jID;
        auto& launcher = Get(visit.player->launchers, [&](const auto& one) { return one.jID == jID; }, {.jID = jID});
        launcher.type = request.type, launcher.sID = request.sID, launcher.iID = request.iID;
        launcher.eAid = List<std::int64_t>(request.type.size());
        launcher.srAid = List<std::int64_t>(request.type.size());
        for (std::size_t i = 0; i < std::min(request.type.size(), request.tAid.size()); ++i)
            (request.type[i] == runeSkill ? launcher.srAid : launcher.eAid)[i] = request.tAid[i];
        Pack(*visit.player, request.iID, [](std::size_t) { return ~0u; });
    });

    Add<SkillUpgradeRequest, SkillUpgradeResponse>(
        "skill/upgrade", [](Visit& visit, const auto& request, auto& answer) {
            const bool isPassive = request.tID == 2;
            Container::Job& job = JobOf(*visit.player, request.jID);
            Container::Skill& skill =
                Get(isPassive ? visit.player->pskills : visit.player->askills,
                    [&](const auto& one) { return one.jID == request.jID && one.sID == request.sID; },
                    {.jID = request.jID, .sID = request.sID});
            const std::uint32_t price = SkillPrice(isPassive, skill.sID, ++skill.sLV);
            if (price == 0 || job.sPoint < price) throw Refusal(notPossible);
            job.sPoint -= price;
            answer.skills = {skill};  // alone, as with equipment
            answer.updatedskills = 1;
        });
    Add<SkillResetRequest, SkillResetResponse>("skill/reset", [](Visit& visit, const auto& request, auto&) {
        Account& player = *visit.player;
        Container::Job& job = JobOf(player, request.jID);
        auto& resets = Get(player.histories, [](const auto& one) { return one.hiID == 1; }, {.hiID = 1});
        if (resets.num++ > 0 && !player.PayGems(Number("SystemDefinesMaster", {1}, "SkillResetGemCost")))
            throw Refusal(notPossible);
        // Active skills keep their first level, and so do the passive ones that a job begins with.
        const auto first = SheetNumbers("JobInitialDefineList", {request.jID}, "InitPassiveSkills");
        for (const bool isPassive : {false, true})
            for (Container::Skill& skill : isPassive ? player.pskills : player.askills) {
                if (skill.jID != request.jID) continue;
                const bool isKept = !isPassive || std::ranges::find(first, skill.sID) != first.end();
                for (; skill.sLV > (isKept ? 1u : 0u); --skill.sLV)
                    job.sPoint += SkillPrice(isPassive, skill.sID, skill.sLV);
            }
        Remove(player.pskills, [](const auto& skill) { return skill.sLV == 0; });
    });
    Add<SruneSellRequest, SruneSellResponse>("srune/sell", [](Visit& visit, const auto& request, auto& answer) {
        const auto isSold = [&](std::int64_t id) {
            return std::ranges::find(request.srAid, id) != request.srAid.end();
        };
        for (const auto& rune : visit.player->srunes)
            if (isSold(rune.srAid)) {
                if (rune.IsLock()) throw Refusal(notPossible);
                visit.player->golds.goldF += Number("SkillRuneList", {rune.iID}, "SellBasePrice");
            }
        Remove(visit.player->srunes, [&](const auto& rune) { return isSold(rune.srAid); });
        for (auto& entry : visit.player->decksrunes)
            for (std::int64_t* rune : {&entry.sr1, &entry.sr2, &entry.sr3})
                if (isSold(*rune)) *rune = 0;
        answer.deletedsrunes = request.srAid;
    });
    Add<SruneLockRequest, SruneLockResponse>("srune/lock", [](Visit& visit, const auto& request, auto& answer) {
        auto* rune = Find(visit.player->srunes, [&](const auto& one) { return one.srAid == request.srAid; });
        if (!rune) throw Refusal(notPossible);
        rune->flags = request.flag ? rune->flags | 1u : rune->flags & ~1u;
        answer.srunes = {*rune};
        answer.updatedsrunes = 1;
    });

    Add<ItemSetBagRequest, ItemSetBagResponse>("item/setbag", [](Visit& visit, const auto& request, auto&) {
        Pack(*visit.player, request.iID, [&](std::size_t i) { return i < request.num.size() ? request.num[i] : 0; });
    });
    Add<ItemFullBagRequest, ItemFullBagResponse>("item/fullbag", [](Visit& visit, const auto& request, auto&) {
        Pack(*visit.player, request.iID, [](std::size_t) { return ~0u; });
    });
    Add<ItemSellRequest, ItemSellResponse>("item/sell", [](Visit& visit, const auto& request, auto&) {
        SellItems(*visit.player, request.iID, request.num);
    });
    Add<ItemUseRequest, ItemUseResponse>("item/use", [](Visit& visit, const auto& request, auto&) {
        if (!visit.player->TakeItem(request.iID, request.num)) throw Refusal(notPossible);
    });
    Add<ItemMixRequest, ItemMixResponse>("item/mix", [](Visit& visit, const auto& request, auto&) {
        const auto cell = [&](const char* column) { return SheetNumber("MixedItemRecipe", {request.miID}, column); };
        if (cell("ResultItemId") == 0) throw Refusal(notPossible);
        Pay(*visit.player, static_cast<std::uint32_t>(cell("MixedCost")) * request.num,
            {cell("Item1Id"), cell("Item2Id")}, {cell("Item1Num") * request.num, cell("Item2Num") * request.num});
        visit.player->Give(static_cast<std::uint32_t>(cell("ResultItemType")),
                           static_cast<std::uint32_t>(cell("ResultItemId")),
                           static_cast<std::uint32_t>(cell("ResultItemNum")) * request.num);
    });
}

}  // namespace localworld
