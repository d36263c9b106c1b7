#pragma once

#include <array>
#include <map>
#include <memory>

#include "battle/hud/palette/BattleActionButtonData.h"

namespace Ostravins {
enum class EquipGroup : int;
}  // namespace Ostravins

/// All actions that a player has in a battle, and the four skills that he has put at hand.
struct BattleActionDatas {
    using SkillTimeLines = std::map<std::uint32_t, std::shared_ptr<const TimeLineFlowData>>;  // by skill id
    using Master = Quon::BinarySheet::AccessorManager;
    static constexpr std::size_t ShortCutNum = 4;

    BattleActionButtonDatas skillList, portableList;
    std::array<BattleActionShortCutData, ShortCutNum> shortCuts;

    /// From what the game server has told of the player.
    static BattleActionDatas CreateButtonActionDatasFromAPIResponse(const Master& master,
                                                                    const SkillTimeLines& skillTLDict);
    /// Adds a skill of the player's job at its first level, if his weapon serves for it, and puts it into the first
    /// free shortcut. None when it isn't there, or is there already.
    const BattleActionButtonData* Learn(const Master& master, const SkillTimeLines& skillTLDict, std::uint32_t skillId);
    /// The levels at which his job teaches what he doesn't know yet, rising.
    std::vector<std::uint32_t> LevelsOfNextSkills(const Master& master) const;

private:
    BattleActionButtonData& AddSkill(const Master& master, const SkillTimeLines& skillTLDict,
                                     const BattleActionButtonData& candidate);
    BattleActionShortCutData* FindShortCut(const BattleActionButtonData& data);
};
