#include "home/quest/recruit/HomeQuestPartyRecruitCtrl.h"

HomeQuestPartyRecruitCtrl::HomeQuestPartyRecruitCtrl()
    : HomeScreenCtrl(
          {.Place = GroupType::Guild, .MainUI = "HomeQuestPartyRecruit", .BgState = 1, .Title = "Msg_Guild_10000800"}) {
}

void HomeQuestPartyRecruitCtrl::HandOver(HomeQuestPartyRecruit& ui) {
    ui.SetQuest(quest);
    ui.SetIsCreateRoom(IsCreateRoom());
    ui.SetPlayers(Players());
}

void HomeQuestPartyRecruitCtrl::OnBackKey() { MainUI()->OnBackKey(); }
