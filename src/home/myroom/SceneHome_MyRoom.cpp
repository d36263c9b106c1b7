#include "engine/Unbuilt.h"
#include "home/myroom/HomeMyRoomTop.h"
#include "home/town/SceneHome.h"

void SceneHome::ToMyRoom() { EntryTop<HomeMyRoomTopCtrl>(); }
void SceneHome::ToMyRoomEquip(bool, bool, Ostravins::QuestPlayMode, const std::string&, std::uint32_t, std::uint32_t,
                              const ChatLog&) {
    engine::Unbuilt();
}
void SceneHome::ToMyRoomSubEquip() { engine::Unbuilt(); }
void SceneHome::ToEquipDetail(const Equipment&, bool, bool) { engine::Unbuilt(); }
