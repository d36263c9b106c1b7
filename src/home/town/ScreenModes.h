#pragma once
// How a screen of the town is to open, where one screen serves several ends.

namespace Ostravins {

/// What a piece is picked for in the list of equipment.
enum class EquipFuncType : int {
    Composite,
    Powerup,
    Awake,
    Sell,
    Detail,
    SubEquipSelect,
    SubEquipSelectAll,
    ChangeEquip
};

enum class StorageMenuType : int { Detail, Sell, InPouch, InPouchSelect };

enum class CollectionType : int { Weapon = 1, Armor, Accessary, MaterialItem, ConsumptionItem, Enemy = 20 };

/// By what is paid with.
enum class ShopType : int { Zell = 1, Orb, Gem };

}  // namespace Ostravins

enum class HomePaletteEditCtrl_ViewType : int { MyRoom, Lobby };

enum class LevelHomeRaidSelect_Scene : int { CreateList, Config, Detail, Entry };
