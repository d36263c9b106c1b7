#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <tuple>
#include <vector>

#include "webapi/PlayerRecords.h"

namespace Ostravins {

/// What becomes of the decks when pieces are used up or sold. Nobody can lay down his weapon, hat or clothes: the best
/// piece alike takes their place, and a job's last one can't go. The player's lists and the game server both ask here.
class PieceRemoval {
public:
    using Deck = WebApi::Container::Deck;
    using Equipment = WebApi::Container::Equipment;
    struct Kind {
        std::uint32_t Group = 0, Category = 0, Type = 0, Rarity = 0;
    };
    using KindOf = std::function<Kind(std::uint32_t iID)>;
    static constexpr std::array AlwaysWorn{&Deck::slot1, &Deck::slot3, &Deck::slot4};

    PieceRemoval(std::vector<std::int64_t> ids, engine::List<Equipment> owned, KindOf kindOf)
        : ids(std::move(ids)), owned(std::move(owned)), kindOf(std::move(kindOf)) {}
    bool Takes(std::int64_t eAid) const;
    bool IsPossible(const engine::List<Deck>& decks) const;
    /// 0 if nothing alike is left.
    std::int64_t InsteadOf(std::int64_t eAid, const Deck& deck) const;

private:
    std::vector<std::int64_t> ids;
    engine::List<Equipment> owned;
    KindOf kindOf;
};

}  // namespace Ostravins
