#pragma once
// What a party that recruits asks for.

#include <cstdint>
#include <string>
#include <vector>

namespace Ostravins {

enum class RecruitSettingType : int { Condition, Composition, Level, Password };

/// Who may come. A room's state is a sum of them.
enum class RecruitCondition : std::uint32_t {
    None = 0,
    All = 1,
    Friend = 2,
    Vemo = 4,
    Password = 8,
    Dispatch = 16,  // recruited from the battle
    Event = 32
};

enum class RecruitJobType : std::uint32_t {
    Tank = 1,
    Attacker = 2,
    TankAttecker = Tank | Attacker,
    Healer = 4,
    TankHealer = Tank | Healer,
    AttackHealer = Attacker | Healer,
    All = Tank | Attacker | Healer
};

enum class RecruitLevelType : std::uint32_t { All, Near };

}  // namespace Ostravins

/// Whom a party looks for.
struct RecruitInfo {
    std::uint32_t condition = 0;      // a RecruitCondition
    std::vector<std::uint32_t> jobs;  // a RecruitJobType for each place; none: nothing is said yet
    std::uint32_t level = 0;          // a RecruitLevelType
    bool isLock = false;
    std::string pass, comment;
};
