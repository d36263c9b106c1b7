#pragma once

#include <cstdint>
#include <string>

class TableContainer;
namespace Ostravins {
enum class SkillKind : int;
}

/// A skill at one level, in the words of the game.
struct SkillLevel {
    enum LookType : int { Attack, Magic, Built, Passive };  // counted as frames of skills are

    /// `isUp`: what is better than at the level below stands in green.
    SkillLevel(const TableContainer& tables, Ostravins::SkillKind kind, std::uint32_t id, std::uint32_t lv,
               bool isUp = false);

    std::string Name, Desc, CoolTimeText;
    std::uint32_t CoolTime = 0;  // in seconds
    std::uint32_t Cost = 0;      // to learn it up to here, from the level below
    std::uint32_t MaxLevel = 0;
    LookType Look = Attack;
};
