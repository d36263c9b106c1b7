#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/Assets.h"

class SpriteScriptableObject;
class TableContainer;

/// A meal of the guild's kitchen. What it does lasts for one battle.
struct FoodItemData {
    struct StatusEffectData {
        std::string Name;
        engine::SpritePtr IconSprite;
        engine::MaterialPtr IconMaterial;
    };

    std::uint16_t FoodId = 0;
    std::string Name;
    std::uint32_t Price = 0, SortId = 0;
    bool EnoughGold = false;
    engine::SpritePtr IconSprite;  // grey when the player can't pay
    engine::MaterialPtr IconMaterial;
    std::vector<StatusEffectData> StatusEffectDatas;
};

struct OrderDataFactory {
    /// What the kitchen has for a player of that rank.
    static std::vector<FoodItemData> MakeFoodDatas(const TableContainer& tables,
                                                   const SpriteScriptableObject& foodIcons,
                                                   const SpriteScriptableObject& statusIcons);
};
