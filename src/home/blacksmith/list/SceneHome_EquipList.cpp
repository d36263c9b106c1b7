#include "home/blacksmith/list/HomeBlacksmithEquipSelectCtrl.h"
#include "home/town/SceneHome.h"

using Ostravins::EquipFuncType, Ostravins::EquipGroup, Ostravins::EquipParts;

void SceneHome::ToBlacksmithEquipSelect(EquipFuncType blacksmithType, EquipGroup equipType, std::uint32_t bgState) {
    EntryUI<HomeBlacksmithEquipSelectCtrl>(
        UIControllType::InvisibleSuspend, bgState, [&](HomeBlacksmithEquipSelectCtrl& screen) {
            screen.SetBsType(blacksmithType);
            screen.SetEqType(equipType);
            screen.SetIsScrollReset(true);
        });
}

void SceneHome::ToMyRoomEquipSelect(EquipFuncType blacksmithType, EquipParts parts, EquipGroup equipGroup,
                                    const Equipment& equipment,
                                    engine::Callback<void(EquipParts)> onChangeEquipAction) {
    constexpr std::uint32_t bgState = 2;
    EntryUI<HomeBlacksmithEquipSelectCtrl>(
        UIControllType::InvisibleSuspend, bgState, [&](HomeBlacksmithEquipSelectCtrl& screen) {
            screen.SetBsType(blacksmithType);
            screen.SetEqType(equipGroup);
            screen.SetChangeEquipData(parts, equipment, onChangeEquipAction);
        });
}

void SceneHome::ToMyRoomStorageEquip(EquipFuncType blacksmithType, EquipGroup equipType) {
    constexpr std::uint32_t bgState = 1;
    EntryUI<HomeBlacksmithEquipSelectCtrl>(
        UIControllType::InvisibleSuspend, bgState, [&](HomeBlacksmithEquipSelectCtrl& screen) {
            screen.SetBsType(blacksmithType);
            screen.SetEqType(equipType);
        });
}
