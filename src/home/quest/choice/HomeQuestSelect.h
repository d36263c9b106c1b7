#pragma once

#include <vector>

#include "gameplay_common/QuestData.h"
#include "home/quest/UnfoldingListUI.h"
#include "home/town/HomeShare.h"
#include "ui/LimitedScrollItem.h"

class ChangeSpriteImage;
class HomeGachaWebView;
class ResultAnim;
struct QuestChapter;
namespace engine {
class Template;
}

/// A quest in its chapter's list.
class HomeQuestSelectListItem : public LimitedScrollItem {
public:
    void Show(const QuestData::Ptr& quest, const SceneHome* home);
    void SetCallback(engine::Callback<void(const QuestData::Ptr&)> onTap);

private:
    void ActiveAnimStart();
    void ShowProgress(const TableContainer& tables);

    PART(FlipButton, bgButton, ".");
    PART(ChangeSpriteImage, bg);
    PART(ChangeSpriteImage, icon);
    PART(ChangeSpriteImage, mapImage);
    PART(ResultAnim, newAnim);
    PART(engine::Image, clearImage);
    PART(engine::Image, clearStamp);
    PART(ChangeSpriteImage, clearRank);
    PART(engine::Text, questName);
    PART(engine::Text, diffText);
    PARTS(engine::Image, difficulty);
    PART(engine::Text, levelText);
    PART(engine::Text, level);
    PART(engine::Text, areaText);
    PART(engine::Text, area);
    PART(engine::Text, targetNameText);
    PART(engine::Text, targetName);
    PART(engine::Text, timeText);
    PART(engine::Text, time);
    PART(engine::SceneObject, bestTimePanel);
    PART(engine::Text, bestTimeText, "bestTimePanel/");
    PART(engine::Text, bestTime, "bestTimePanel/");
    PART(engine::SceneObject, limitPanel);
    PART(engine::Text, limited, "limitPanel/");
    PART(engine::Text, limitedText, "limitPanel/");
    PART(engine::Text, limitTime, "limitPanel/");

    QuestData::Ptr questData;
};

/// The quests of one chapter, inside the row of that chapter: first those that were never won.
class HomeQuestSelectUI : public UnfoldingListUI {
public:
    using OnQuest = engine::Callback<void(const QuestData::Ptr&)>;

    void Init(SceneHome* homeScene) override { home = homeScene; }
    void ListSetup(const engine::Template& questRow, const QuestChapter& chapter, OnQuest onQuest);

    // --- where it stands by itself
    void Open();
    void Close(engine::Action callback);
    void OnBackKey();

private:
    void ShowRow(HomeQuestSelectListItem& row, int index);
    void OpenEventPage(const std::string& url);

    PART(FlipButton, eventDetailButton);
    engine::Ref<HomeGachaWebView> eventPage;
    std::vector<QuestData::Ptr> questData;
    OnQuest toQuest;
    engine::Ref<SceneHome> home;
};
