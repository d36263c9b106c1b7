#pragma once

#include "home/quest/choice/HomeQuestSelect.h"
#include "ui/ScalingWindow.h"

/// A chapter in the list of chapters. Its quests unfold below it.
class HomeQuestChapterListItem : public LimitedScrollItem {
public:
    using OnQuest = HomeQuestSelectUI::OnQuest;

    void Init(int maxItemCount) override;
    void Show(const QuestChapter& chapter, const SceneHome* home);
    /// For any of its three looks.
    void SetOnSelect(engine::Action onSelect);

    /// `above`: how far below the top it stands.
    void OpenFrame(SceneHome* home, const engine::Template& questRow, const QuestChapter& chapter, float above,
                   OnQuest onQuest);
    void CloseFrame();
    void SelectUpdate();
    /// Another chapter is open.
    void SetAside(bool isAside);

private:
    void SetEventBanner(const QuestChapter& chapter, const SceneHome* home);

    PART(engine::CanvasGroup, group, ".");
    PART(FlipButton, bgButton);
    PART(FlipButton, emergencyButton);
    PART(FlipButton, eventButton);
    PART(engine::Text, title, "bgButton/");
    PART(engine::Text, rank, "bgButton/");
    PART(engine::Image, clear);
    PART(engine::Image, newMark);
    PART(ChangeSpriteImage, emergencyBanner, "emergencyButton/");
    PART(ChangeSpriteImage, eventBanner, "eventButton/");
    PART(ChangeSpriteImage, eventPanelBg, "eventButton/");
    PART(engine::Text, limitText, "eventButton/");
    PART(engine::Text, limitTime, "eventButton/");
    PART(engine::SceneObject, frame);
    PART(engine::Image, grFrameBg, "frame/");
    PART(engine::Image, eventFrameBg, "frame/");
    PART(HomeQuestSelectUI, selectUI, "frame/");
    ScalingWindow unfolding;
    float frameHeight = 0;  // of a chapter at the top
};
