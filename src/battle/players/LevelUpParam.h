#pragma once

#include <array>
#include <cstdint>
#include <vector>

/// What a level-up has brought the player, for the battle's display to tell.
struct BattleLevelUp_LevelUpParam {
    std::array<std::int32_t, 8> MainParams{};  // gains: HP, Str, Def, Int, Mnd, Tec, and two that are always 0
    std::vector<std::uint8_t> LearningSkillTypes;
    std::vector<std::uint32_t> LearningSkillIDs;
    std::vector<std::uint32_t> OpendJobIds;
    std::vector<std::uint8_t> OpenedAccSlotIds;
    bool IsOpenSubEquipment = false;
    std::int32_t SkillPoint = 0;
    std::int32_t LastLv = 0, CurLv = 0;
    std::uint32_t LastBp = 0, CurBp = 0;
    std::int32_t GenderId = 0;
};
