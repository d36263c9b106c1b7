/*
 * Opens the skill rune screen from the home scene, either to choose a rune for an equipment slot
 * or to browse and sell, and tells the two apart by IsStorage.
 */
#include "home/skillrune/HomeSkillRuneStorage.h"
#include "home/town/SceneHome.h"

void SceneHome::ToMyRoomRuneSelect(Ostravins::EquipParts parts, int slotNum) {
    constexpr std::uint32_t bgState = 2;
    EntryUI<HomeSkillRuneStorageCtrl>(UIControllType::InvisibleSuspend, bgState, [&](HomeSkillRuneStorageCtrl& screen) {
        // MenuType keeps its default here.
        screen.SetIsStorage(false);
        screen.SetParts(parts);
        screen.SetSlotNum(slotNum);
    });
}

void SceneHome::ToSkillRuneStorage(Ostravins::StorageMenuType menuType) {
    constexpr std::uint32_t bgState = 1;
    EntryUI<HomeSkillRuneStorageCtrl>(UIControllType::InvisibleSuspend, bgState, [&](HomeSkillRuneStorageCtrl& screen) {
        screen.SetIsStorage(true);
        screen.SetMenuType(menuType);
    });
}
