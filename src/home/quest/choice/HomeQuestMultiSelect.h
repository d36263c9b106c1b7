#pragma once

#include "home/town/HomeScreenCtrl.h"

class FlipButton;
class NpcTalk;

/// The quest counter: its master greets the player and asks what he looks for.
class HomeQuestMultiSelectUI : public HomeBaseUI {
public:
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override {}
    void Finish(SceneHome* homeScene) override;
    void TalkOut();

private:
    PART(NpcTalk, talkRoot);
    PART(FlipButton, questButton);
    PART(FlipButton, evQuestButton);
    PART(FlipButton, multiButton);
    PART(FlipButton, raidButton);
};

class HomeQuestMultiSelectCtrl : public HomeScreenCtrl<HomeQuestMultiSelectUI> {
public:
    HomeQuestMultiSelectCtrl();
    void OnBackKey() override;
};
