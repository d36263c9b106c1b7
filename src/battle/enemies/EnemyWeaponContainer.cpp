#include "battle/enemies/EnemyWeaponContainer.h"

REGISTER_COMPONENT(EnemyWeaponContainer)

void EnemyWeaponContainer::ChangeEnable(bool isEnable, std::int32_t index) {
    for (std::int32_t i = 0; i < static_cast<std::int32_t>(weapons.size()); ++i)
        if ((index == -1 || index == i) && weapons[static_cast<std::size_t>(i)])
            weapons[static_cast<std::size_t>(i)]->SetActive(isEnable);
}
