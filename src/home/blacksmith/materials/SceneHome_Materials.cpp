#include "home/blacksmith/materials/HomeBlacksmithEquipAwake.h"
#include "home/blacksmith/materials/HomeBlacksmithEquipComposite.h"
#include "home/blacksmith/materials/HomeBlacksmithEquipCompositeMaterial.h"
#include "home/blacksmith/materials/HomeBlacksmithMaterialSelect.h"
#include "home/town/SceneHome.h"

void SceneHome::ToBlacksmithEquipAwake(const Equipment& equip, Equipments costEquipments, AwakeStones costAwakeStone,
                                       bool isCostOverAnswered) {
    if (!costEquipments) costEquipments = std::make_shared<std::vector<Equipment>>();
    if (!costAwakeStone) costAwakeStone = std::make_shared<std::vector<std::uint32_t>>();
    EntryUI<HomeBlacksmithEquipAwakeCtrl>(UIControllType::InvisibleSuspend, [&](auto& screen) {
        screen.SetEquipment(equip);
        screen.SetMaterials(
            {costEquipments, costAwakeStone, isCostOverAnswered ? costEquipments->size() + costAwakeStone->size() : 0});
    });
}
void SceneHome::ToBlacksmithMaterialSelect(const Equipment& equip, Equipments costEquipList,
                                           AwakeStones costAwakeStone) {
    EntryUI<HomeBlacksmithMaterialSelectCtrl>(UIControllType::InvisibleSuspend, [&](auto& screen) {
        screen.SetEquipment(equip);
        screen.SetCost(costEquipList, costAwakeStone);
    });
}
void SceneHome::ToBlacksmithEquipComposite(const std::shared_ptr<Ostravins::EquipCompositeData>& equipCompositeData) {
    EntryUI<HomeBlacksmithEquipCompositeCtrl>(
        UIControllType::InvisibleSuspend, [&](auto& screen) { screen.SetEquipCompositeData(equipCompositeData); });
}
void SceneHome::ToBlacksmithEquipCompositeMaterialSelect(
    const std::shared_ptr<Ostravins::EquipCompositeData>& equipCompositeData) {
    EntryUI<HomeBlacksmithEquipCompositeMaterialCtrl>(
        UIControllType::InvisibleSuspend, [&](auto& screen) { screen.SetEquipCompositeData(equipCompositeData); });
}
