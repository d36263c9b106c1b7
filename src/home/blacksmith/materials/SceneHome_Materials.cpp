#include "engine/Unbuilt.h"
#include "home/town/SceneHome.h"

void SceneHome::ToBlacksmithEquipAwake(const Equipment&, Equipments, AwakeStones) { engine::Unbuilt(); }
void SceneHome::ToBlacksmithMaterialSelect(const Equipment&, Equipments, AwakeStones) { engine::Unbuilt(); }
void SceneHome::ToBlacksmithEquipComposite(const std::shared_ptr<Ostravins::EquipCompositeData>&) { engine::Unbuilt(); }
void SceneHome::ToBlacksmithEquipCompositeMaterialSelect(const std::shared_ptr<Ostravins::EquipCompositeData>&) {
    engine::Unbuilt();
}
