#include "engine/Unbuilt.h"
#include "home/town/SceneHome.h"

void SceneHome::ToBlacksmithEquipSelect(Ostravins::EquipFuncType, Ostravins::EquipGroup, std::uint32_t) {
    engine::Unbuilt();
}
void SceneHome::ToMyRoomEquipSelect(Ostravins::EquipFuncType, Ostravins::EquipParts, Ostravins::EquipGroup,
                                    const Equipment&, engine::Callback<void(Ostravins::EquipParts)>) {
    engine::Unbuilt();
}
void SceneHome::ToMyRoomStorageEquip(Ostravins::EquipFuncType, Ostravins::EquipGroup) { engine::Unbuilt(); }
