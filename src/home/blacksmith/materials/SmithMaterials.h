#pragma once
// What the smith's screens ask about the pieces and items that he can use up.

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/Callback.h"
#include "webapi/PlayerRecords.h"

class EquipmentListItem;
class TableContainer;

/// The pieces that the player's decks use.
class EquipUse {
public:
    void Read(const TableContainer& tables);
    /// In the present job's own deck: it can't be used up.
    bool IsWorn(std::int64_t eAid) const { return Has(mainJobEquippedIds, eAid); }
    /// In another way, so that the player is asked first.
    bool IsUsed(std::int64_t eAid) const;
    void Mark(EquipmentListItem& cell, std::int64_t eAid) const;

private:
    using Ids = std::vector<std::int64_t>;
    static bool Has(const Ids& ids, std::int64_t eAid);
    Ids mainJobEquippedIds, mainJobSubEquippedIds, otherJobEquippedIds, otherJobSubEquippedIds;
};

/// Whether these may go together: no job is left without a weapon, hat or clothes.
bool CanSpare(const TableContainer& tables, std::vector<std::int64_t> equipmentIds);

/// The player's stones that awaken pieces of that rarity.
std::vector<Ostravins::WebApi::Container::Item> AwakenStones(const TableContainer& tables, std::uint8_t rarity);

/// Asks whether to go on, by the names of title and text.
void AskToGoOn(std::string_view title, std::string_view word, engine::Action goOn);
