#pragma once
// What a battle's room tells the game server of one of its players when it is over for him. Only what stands here is
// paid; clients are believed nothing.

#include <cstdint>
#include <map>
#include <vector>

namespace localworld {

/// What a quest fought to its end is worth with each partner.
inline constexpr std::uint32_t matchingPoints = 10;

struct BattleReport {
    struct Thing {
        std::uint32_t category, id, count;  // a reward category, as in RewardData
    };

    std::int64_t viewerID = 0;
    bool isWorld = false;
    std::uint32_t battleID = 0;  // the quest's or the world's
    bool isWon = false;
    std::uint32_t seconds = 0;
    std::uint32_t experience = 0, gold = 0;
    std::vector<Thing> gathered = {};         // what enemies dropped, and what was picked up
    std::vector<Thing> used = {};             // out of his bag, and keys
    std::vector<std::int64_t> partners = {};  // who fought beside him to the end
    std::uint32_t continues = 0;
    std::vector<std::uint32_t> boxes = {};   // of a world's `TreasureList`; what is in them is drawn when they are paid
    std::vector<std::int64_t> maps = {};     // explored cells of a world, 256 bits
    std::vector<std::uint32_t> beaten = {};  // kinds of enemies
    std::map<std::uint32_t, std::uint32_t> missions = {};  // how far he came with those of the day
    std::uint32_t missionsEnd = 0;                         // when that day ended
};

}  // namespace localworld
