#pragma once

#include "engine/Canvas.h"
#include "home/town/TownTopUI.h"

class FlipButton;
class HomeUITempleGroup;

/// The temple: another job, or new skills.
class HomeTempleUI : public TownTopUI {
public:
    void Init(SceneHome* homeScene) override;

private:
    HomeUITempleGroup* Temple() const;
    void ShowBadges();
    /// Those that the player sees for the first time.
    void CelebrateJobs();

    PART(FlipButton, jobChangeButton);
    PART(engine::Text, jobChangeBatch, "jobChangeButton/jobBadge/");
    PART(FlipButton, skillLearningButton);
    PART(engine::Text, skillLearningBatch, "skillLearningButton/skillBadge/");
};

class HomeTempleTopCtrl : public TownTopCtrl<HomeTempleUI> {
public:
    HomeTempleTopCtrl()
        : TownTopCtrl({.Place = GroupType::Temple,
                       .MainUI = "HomeTemple",
                       .Title = "Msg_Temple_10001500",
                       .HasReturn = false}) {}
    void OnEnterAnimateFinish() override;
    void OnInfo() override;
};
