#pragma once

namespace Ostravins {

enum class EquipGroup : int { None, Weapon, Armor, Accessory };

enum class EquipmentType : int {
    None, Sword, Blade, Lance, Axe, Bow, Rod, Shield, Robe, Hat, Cloth, HeavyArmor, HeavyHelm, Circlet, LightArmor,
    LightHelm, Accessory, Proof, Decoration, Crystal, Tool, Other
};

/// What a hand holds; the numbers are those of EquipmentType.
enum class WeaponType : int { None, Sword, Blade, Lance, Axe, Bow, Rod, Shield };

/// Where a piece of equipment is worn.
enum class EquipParts : int { RightHand, LeftHand, Head, Body, Acc1, Acc2, Acc3, Max };

}  // namespace Ostravins
