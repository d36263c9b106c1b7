#include "home/quest/HomeQuestDetailCtrl.h"

#include "engine/Assets.h"

HomeQuestDetailCtrl::HomeQuestDetailCtrl()
    : QuestScreenCtrl({.Place = GroupType::Guild,
                       .MainUI = "HomeQuestDetail",
                       .BgState = 1,
                       .Title = "Msg_Guild_10030300",
                       .Templates = {ListItemResourceName, ItemSetName}}) {}

void HomeQuestDetailCtrl::OnInitializeObject() {
    QuestScreenCtrl::OnInitializeObject();
    ShowQuest();
}

void HomeQuestDetailCtrl::OnResumeStart() {
    QuestScreenCtrl::OnResumeStart();
    ShowQuest();
}

void HomeQuestDetailCtrl::ShowQuest() {
    HomeQuestDetailUI* ui = MainUI();
    if (!ui || !quest) return;
    ui->SetQuest(quest, isCheckOnly);
    ui->ListSetUp(*Template(ListItemResourceName), Template(ItemSetName), Home());
}
