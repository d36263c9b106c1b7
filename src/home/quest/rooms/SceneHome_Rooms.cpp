#include "home/quest/raid/HomeRaidSelect.h"
#include "home/quest/rooms/HomeQuestMultiRoomSelectCtrl.h"
#include "home/quest/rooms/HomeQuestSoloLobby.h"
#include "home/town/SceneHome.h"

void SceneHome::ToQuestMultiRoomList() { EntryUI<HomeQuestMultiRoomSelectCtrl>(UIControllType::InvisibleSuspend); }
void SceneHome::ReturnMultiQuestSelect(const Quest& data) {
    EntryUI<HomeQuestMultiRoomSelectCtrl>(
        UIControllType::InvisibleSuspend, [&](HomeQuestMultiRoomSelectCtrl& screen) { screen.SetQuestFilter(data); });
}
void SceneHome::ToQuestSoloLobby(const Quest& questData, const std::string& roomName, std::uint32_t roomNumber) {
    if (!questData) return;
    EntryUI<HomeQuestSoloLobbyCtrl>(UIControllType::Close, [&](HomeQuestSoloLobbyCtrl& screen) {
        screen.SetQuest(questData, roomName, roomNumber);
    });
}
void SceneHome::ChangeCurrentUILevel(LevelHomeRaidSelect_Scene scene, int index) {
    if (const auto raids = uiManager->GetCurController<HomeRaidSelectCtrl>()) raids->InitStageSelect(scene, index);
}
