#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

class TableContainer;
namespace Ostravins {
enum class CollectionType : int;
}

/// A page of the collection book, as the master data have it.
struct CollectionPage {
    std::uint16_t id = 0, number = 0;
    std::uint32_t target = 0;  // the equipment, item or enemy that it is about
    std::string desc;
    std::string sources;  // where to find it, a line each

    // --- of enemies
    std::string iconName;
    std::uint32_t tribe = 0, habitat = 0;
    std::uint16_t size = 0;

    /// All of a kind, by their numbers.
    static std::vector<CollectionPage> ReadAll(const TableContainer& tables, Ostravins::CollectionType type);
};

/// What the player has met of a page's kind.
struct CollectionEntry {
    std::uint32_t page = 0, item = 0, synthesisLv = 0;
    static std::vector<CollectionEntry> ReadAll(Ostravins::CollectionType type);
};
