#pragma once

#include <string>

#include "home/lobby/LobbyLoads.h"
#include "home/lobby/QuestLobbyBase.h"
#include "home/town/HomeScreenCtrl.h"

namespace Ostravins::WebApi::Quest {
struct QuestRoomMemberResponse;
}

/// Where a player waits who goes alone: he has a room like a party's, and its table for himself.
class HomeQuestSoloLobby : public QuestLobbyBase {
public:
    void Init(SceneHome* homeScene) override;
    void Finish(SceneHome* homeScene) override;
    void OnBackKey();
    void UpdateLogic() override;
    void ReturnUI(bool disconnect) override;
    int GetViewerIdToActorIndex(std::uint32_t) const override { return 0; }

private:
    using Members = Ostravins::WebApi::Quest::QuestRoomMemberResponse;

    void OnMyselfChanged() override;
    void EnterRoom();
    void UpdatePlayers();
    void CreateAvator();
    void ShowMembers(const Members& answer);
    /// At once in the room, else as soon as the player is there.
    void StartQuestBattle();
    void WaitRelayForToQuest();

    PART(FlipButton, goButton);
    PART(FlipButton, releaseButton);
    std::uint32_t seated = 0;  // the viewer id at the table; 0: nobody yet
    InputMask::Lock toQuestScene;
};

class HomeQuestSoloLobbyCtrl : public HomeScreenCtrl<HomeQuestSoloLobby> {
public:
    HomeQuestSoloLobbyCtrl();
    void SetQuest(const QuestLobbyBase::Quest& questData, const std::string& name, std::uint32_t number);
    void OnLoadStart() override;
    void OnDelete() override;
    void OnBackKey() override { MainUI()->OnBackKey(); }

protected:
    bool IsWaiting() override { return loads.IsWaiting(); }
    void HandOver(HomeQuestSoloLobby& ui) override;

private:
    QuestLobbyBase::Quest quest;
    engine::Own<LobbyRoom> room;  // until the screen has loaded
    LobbyLoads loads;
};
