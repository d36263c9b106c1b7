#include "battle/result/BattleResultReward.h"

#include <algorithm>

#include "gameplay_common/IconCategory.h"

void BattleResultReward::Init() {
    for (DropList* drops : {&Weapons, &Armors, &Accessorys, &Items, &Runes, &Recipe}) drops->clear();
}

void BattleResultReward::AddReward(std::uint32_t cID, std::uint32_t iID, std::uint32_t num, std::int64_t aID) {
    using Category = Ostravins::RewardCategory;
    const Drops drop{iID, num, aID};
    switch (static_cast<Category>(cID)) {
        case Category::Weapon: return Weapons.push_back(drop);
        case Category::Armor: return Armors.push_back(drop);
        case Category::Accessory: return Accessorys.push_back(drop);
        case Category::SkillRune: return Runes.push_back(drop);
        case Category::Recipe: return Recipe.push_back(drop);
        case Category::Material:
        case Category::ConsumableItem:
        case Category::Special: {
            const auto same = std::ranges::find(Items, iID, &Drops::id);
            if (same == Items.end()) Items.push_back(drop);
            else same->num += num;
            return;
        }
        case Category::Gold: DropGold += static_cast<std::int32_t>(num); return;
        case Category::FreeCrystal: Gem += static_cast<std::int32_t>(num); return;
        case Category::Exp: JobExp += num; return;
        case Category::SkillPoint: SkillPoint += num; return;
        default: return;
    }
}
