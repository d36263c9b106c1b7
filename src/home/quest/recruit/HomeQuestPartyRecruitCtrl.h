#pragma once

#include "home/town/HomeScreenCtrl.h"
#include "social/party/HomeQuestPartyRecruit.h"

class HomeQuestPartyRecruitCtrl : public HomeScreenCtrl<HomeQuestPartyRecruit> {
public:
    HomeQuestPartyRecruitCtrl();
    void HandOver(HomeQuestPartyRecruit& ui) override;
    void OnBackKey() override;
    void SetQuest(HomeQuestPartyRecruit::Quest value) { quest = std::move(value); }
    PROPERTY(bool, IsCreateRoom, false)
    PROPERTY(HomeQuestPartyRecruit::UserList, Players, HomeQuestPartyRecruit::UserList::Empty())

private:
    HomeQuestPartyRecruit::Quest quest;
};
