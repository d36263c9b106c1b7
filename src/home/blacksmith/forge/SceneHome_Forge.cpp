#include "home/blacksmith/forge/HomeBlacksmithEquipAwakeEffect.h"
#include "home/blacksmith/forge/HomeBlacksmithEquipCompositeEffect.h"
#include "home/blacksmith/forge/HomeBlacksmithEquipPowerup.h"
#include "home/blacksmith/forge/HomeBlacksmithEquipPowerupEffect.h"
#include "home/blacksmith/forge/HomeBlacksmithUI.h"
#include "home/town/SceneHome.h"

void SceneHome::ToBlacksmith() { EntryTop<HomeBlackSmithTopCtrl>(); }
void SceneHome::ToBlacksmithEquipPowerup(const Equipment& equipment, Ostravins::EquipGroup equipType) {
    EntryUI<HomeBlacksmithEquipPowerupCtrl>(UIControllType::InvisibleSuspend, [&](auto& screen) {
        screen.SetPowerupEquipment(equipment);
        screen.SetEquipType(equipType);
    });
}
void SceneHome::ToBlacksmithEquipPowerupEffect(const Equipment& equipment) {
    EntryUI<HomeBlacksmithEquipPowerupEffectCtrl>(
        UIControllType::InvisibleSuspend, [&](auto& screen) { screen.SetPowerupEquipment(equipment); });
}
void SceneHome::ToBlacksmithEquipAwakeEffect(const Equipment& equipment) {
    EntryUI<HomeBlacksmithEquipAwakeEffectCtrl>(
        UIControllType::InvisibleSuspend, [&](auto& screen) { screen.SetAwakeEquipment(equipment); });
}
void SceneHome::ToBlacksmithEquipCompositeEffect(const Ostravins::EquipCompositeData& equipCompositeData,
                                                 std::uint32_t success) {
    EntryUI<HomeBlacksmithEquipCompositeEffectCtrl>(UIControllType::InvisibleSuspend, [&](auto& screen) {
        screen.SetEquipCompositeData(equipCompositeData);
        screen.SetSuccess(success);
    });
}
