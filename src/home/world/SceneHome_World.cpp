/*
 * Enters the world choice, the friend search and the lobby, all with InvisibleSuspend; the lobby
 * is also given its world and room number.
 */
#include "home/town/SceneHome.h"
#include "home/world/HomeWorldLobbyUI.h"
#include "home/world/HomeWorldSearchPlayerUI.h"
#include "home/world/HomeWorldSelectUI.h"

void SceneHome::ToWorldMap() { EntryUI<HomeWorldSelectUICtrl>(UIControllType::InvisibleSuspend); }

void SceneHome::ToWorldSearchPlayer() { EntryUI<HomeWorldSearchPlayerUICtrl>(UIControllType::InvisibleSuspend); }

void SceneHome::ToWorldLobby(std::uint32_t worldBattleId, std::uint32_t rNum) {
    // The lambda captures the arguments by reference, so EntryUI has to run it before this
    // function returns.
    EntryUI<HomeWorldLobbyCtrl>(UIControllType::InvisibleSuspend, [&](HomeWorldLobbyCtrl& screen) {
        screen.SetWorldBattleId(worldBattleId);
        screen.SetrNum(rNum);
    });
}
