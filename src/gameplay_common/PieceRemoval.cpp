#include "gameplay_common/PieceRemoval.h"

#include <algorithm>

namespace Ostravins {

bool PieceRemoval::Takes(std::int64_t eAid) const { return std::ranges::find(ids, eAid) != ids.end(); }

bool PieceRemoval::IsPossible(const engine::List<Deck>& decks) const {
    return std::ranges::all_of(decks, [this](const Deck& deck) {
        return std::ranges::all_of(
            AlwaysWorn, [&](auto slot) { return !Takes(deck.*slot) || InsteadOf(deck.*slot, deck) != 0; });
    });
}

std::int64_t PieceRemoval::InsteadOf(std::int64_t eAid, const Deck& deck) const {
    const auto* gone = std::ranges::find(owned, eAid, &Equipment::eAid);
    if (gone == owned.end()) return 0;
    const auto alike = [](const Kind& kind) { return std::tuple(kind.Group, kind.Category, kind.Type); };
    const auto wanted = alike(kindOf(gone->iID));
    const std::int64_t worn[] = {deck.slot1, deck.slot2, deck.slot3, deck.slot4, deck.ac1, deck.ac2, deck.ac3};
    std::tuple<std::uint32_t, std::uint32_t, std::uint32_t> most;
    std::int64_t best = 0;
    for (const Equipment& piece : owned) {
        if (Takes(piece.eAid) || std::ranges::count(worn, piece.eAid) > 0) continue;
        const Kind kind = kindOf(piece.iID);
        const std::tuple worth(kind.Rarity, piece.eLV, piece.coLV);
        if (alike(kind) != wanted || (best != 0 && worth <= most)) continue;
        best = piece.eAid;
        most = worth;
    }
    return best;
}

}  // namespace Ostravins
