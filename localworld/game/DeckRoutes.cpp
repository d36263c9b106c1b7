// Decks, and what lies on the buttons of a battle.

#include <array>

#include "localworld/game/Routes.h"
#include "webapi/Deck.h"
#include "webapi/Job.h"

namespace localworld {

using namespace Ostravins::WebApi::Deck;
using namespace Ostravins::WebApi::Job;

namespace {

constexpr std::uint32_t runeSkill = 20;  // a palette slot's skill that comes from a rune, not from equipment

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
    const auto worn = [&] {
        return std::array{deck.slot1, deck.slot2, deck.slot3, deck.slot4, deck.ac1, deck.ac2, deck.ac3};
    };
    const auto before = worn();
    deck.dName = from.dName;
    deck.slot1 = from.slot1, deck.slot2 = from.slot2, deck.slot3 = from.slot3, deck.slot4 = from.slot4;
    deck.ac1 = from.ac1, deck.ac2 = from.ac2, deck.ac3 = from.ac3;
    if constexpr (requires { from.hidehelm; }) deck.SetHacsEnable(from.hidehelm == 0);
    if (worn() != before) player.Did(Deed::Worn);
}

/// The lists of a palette are read side by side, a button each.
template <class... Lists>
void CheckButtons(const List<std::uint32_t>& types, const Lists&... others) {
    if (((others.size() != types.size()) || ...)) throw Refusal(notPossible);
}

}  // namespace

void Routes::AddDecks() {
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
        CheckButtons(request.type, request.sID, request.iID, request.eAid, request.srAid);
        const std::uint32_t jID = visit.player->user.jID;
        Get(visit.player->launchers, [&](const auto& one) { return one.jID == jID; }, {.jID = jID}) = {
            .jID = jID,
            .type = request.type,
            .sID = request.sID,
            .iID = request.iID,
            .eAid = request.eAid,
            .srAid = request.srAid};
    });
    Add<JobSetLauncherBagRequest, JobSetLauncherBagResponse>(
        "job/setlauncherbag", [](Visit& visit, const auto& request, auto&) {
            CheckButtons(request.type, request.sID, request.iID, request.tAid);
            const std::uint32_t jID = visit.player->user.jID;
            auto& launcher =
                Get(visit.player->launchers, [&](const auto& one) { return one.jID == jID; }, {.jID = jID});
            const Container::Launcher before = launcher;
            launcher.type = request.type.Copy(), launcher.sID = request.sID.Copy(), launcher.iID = request.iID;
            launcher.eAid = List<std::int64_t>(request.type.size());
            launcher.srAid = List<std::int64_t>(request.type.size());
            for (std::size_t i = 0; i < request.type.size(); ++i) {
                (request.type[i] == runeSkill ? launcher.srAid : launcher.eAid)[i] = request.tAid[i];
                // Nobody can empty a button: what lies there needs something that he doesn't wear now.
                if (request.sID[i] != 0 || i >= before.sID.size() || std::ranges::count(request.sID, before.sID[i]) > 0)
                    continue;
                launcher.type[i] = before.type[i], launcher.sID[i] = before.sID[i];
                launcher.eAid[i] = before.eAid[i], launcher.srAid[i] = before.srAid[i];
            }
            Pack(*visit.player, request.iID, [](std::size_t) { return ~0u; });
        });
}

}  // namespace localworld
