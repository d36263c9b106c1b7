#include "home/lobby/HomeQuestLobbyCtrl.h"
#include "home/town/SceneHome.h"

void SceneHome::ToQuestLobby(const Quest& questData, const std::string& roomName, std::uint32_t roomNumber, bool isHost,
                             const RecruitInfo& info, bool isChange) {
    if (!questData) return;
    EntryUI<HomeQuestLobbyCtrl>(UIControllType::InvisibleSuspend, [&](HomeQuestLobbyCtrl& screen) {
        screen.SetQuest(questData, roomName, roomNumber, isHost);
        screen.SetRecruit(info, isChange);
    });
}
