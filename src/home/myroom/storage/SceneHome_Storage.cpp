#include "engine/Unbuilt.h"
#include "home/town/SceneHome.h"

void SceneHome::ToMyRoomStorageTop() { engine::Unbuilt(); }
void SceneHome::ToItemStorage(Ostravins::ItemCategory, Ostravins::StorageMenuType) { engine::Unbuilt(); }
void SceneHome::ToItemStorage(Ostravins::ItemCategory, Ostravins::StorageMenuType, std::uint32_t,
                              const List<Ostravins::WebApi::Container::PortableItem>&) {
    engine::Unbuilt();
}
void SceneHome::ToMyRoomMixing() { engine::Unbuilt(); }
