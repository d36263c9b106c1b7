#pragma once

#include "gameplay_common/HomeQuestDetailUI.h"
#include "home/quest/QuestScreenCtrl.h"

/// The quest's own screen, from which the player goes to gather a party.
class HomeQuestDetailCtrl : public QuestScreenCtrl<HomeQuestDetailUI> {
public:
    static constexpr const char *ListItemResourceName = "HomeQuestRewardItem", *ItemSetName = "UI/Item/ItemSetIcon";

    HomeQuestDetailCtrl();
    void SetQuest(const std::shared_ptr<QuestData>& value, bool checkOnly) {
        quest = value;
        isCheckOnly = checkOnly;
    }

    void OnInitializeObject() override;
    void OnResumeStart() override;

private:
    void ShowQuest();
    std::shared_ptr<QuestData> quest;
    bool isCheckOnly = false;
};
