#pragma once
// The schemes by which rewards, master data and icons sort the same things.

enum class BoxCategory : int { Weapon = 1, Armor, Accessary, Item, SkillRune = 6 };

namespace Ostravins {

enum class RewardCategory : int {
    None,
    Weapon,
    Armor,
    Accessory,
    Material,
    ConsumableItem,
    SkillRune,
    Recipe,
    Special = 10,
    Gold = 51,
    FreeCrystal,
    Orb,
    Exp = 61,
    SkillPoint
};

enum class DataCategory : int {
    Weapon, Armor, Accessory, Skill, Passive, SkillRune, Item, Recipe, Enemy, Job, Gold, Crystal, Orb, ClanSkill
};

enum class IconCategory : int {
    Gold, Gem, Orb, SkillPoint, Recipe, ActiveSkill, PassiveSkill, SkillRune, Weapon, Armor, Accessory, MaterialItem,
    ConsumptionItem, SpecialItem, EquipTypeIcon
};

/// How a text of the master data is broken into lines.
enum class MsgAttribute : int { None = 1, Indent = 2, NewLine = 4 };

}  // namespace Ostravins
