/*
 * Holds the scene's ways into the storage and mixing screens, each entering a screen through its
 * controller type. The item storage also receives its settings through a callback.
 */
#include "home/myroom/storage/HomeMyRoomItemStorage.h"
#include "home/myroom/storage/HomeMyRoomMixing.h"
#include "home/myroom/storage/HomeMyRoomStorageTop.h"
#include "home/town/SceneHome.h"

using Ostravins::ItemCategory, Ostravins::StorageMenuType;

void SceneHome::ToMyRoomStorageTop() { EntryUI<HomeMyRoomStorageTopCtrl>(UIControllType::InvisibleSuspend); }

void SceneHome::ToItemStorage(ItemCategory storageType, StorageMenuType menuType) {
    // Without a pouch, slot 0 and an absent list are passed on.
    ToItemStorage(storageType, menuType, 0, engine::Absent);
}
void SceneHome::ToItemStorage(ItemCategory storageType, StorageMenuType menuType, std::uint32_t slot,
                              const List<Ostravins::WebApi::Container::PortableItem>& pouchItems) {
    // The callback captures the arguments by reference, so it must not be kept beyond this call.
    EntryUI<HomeMyRoomItemStorageCtrl>(UIControllType::InvisibleSuspend, [&](HomeMyRoomItemStorageCtrl& screen) {
        screen.SetStorageType(storageType);
        screen.SetMenuType(menuType);
        screen.SetPouchItem(slot, pouchItems);
    });
}

void SceneHome::ToMyRoomMixing() { EntryUI<HomeMyRoomMixingCtrl>(UIControllType::InvisibleSuspend); }
