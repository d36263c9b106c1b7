#pragma once

#include "home/lobby/HomeQuestLobbyUI.h"
#include "home/lobby/LobbyLoads.h"
#include "home/town/HomeScreenCtrl.h"

class HomeQuestLobbyCtrl : public HomeScreenCtrl<HomeQuestLobbyUI> {
public:
    HomeQuestLobbyCtrl();
    void SetQuest(const HomeQuestLobbyUI::Quest& questData, const std::string& name, std::uint32_t number,
                  bool isRoomHost);
    void SetRecruit(const RecruitInfo& recruit, bool isChanged);

    void OnLoadStart() override;
    void OnDelete() override;
    void OnBackKey() override { MainUI()->OnBackKey(); }

protected:
    bool IsWaiting() override { return loads.IsWaiting(); }
    void HandOver(HomeQuestLobbyUI& ui) override;

private:
    HomeQuestLobbyUI::Quest quest;
    engine::Own<LobbyRoom> room;  // until the screen has loaded
    bool isChange = false;
    RecruitInfo info;
    LobbyLoads loads;
};
