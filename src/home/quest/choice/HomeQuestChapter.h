#pragma once

#include "engine/Assets.h"
#include "engine/Canvas.h"
#include "gameplay_common/ServerCall.h"
#include "home/quest/QuestScreenCtrl.h"
#include "home/quest/choice/QuestChapter.h"

class BaseToggle;
class HomeQuestChapterListItem;
class LimitedScrollList;
namespace Ostravins::WebApi::Quest {
struct QuestCheckResponse;
}

/// What the player chooses a quest for.
struct QuestChoice {
    Ostravins::QuestType Type{};      // Main or Event: the tab that shows
    bool IsFilterMode = false;        // for the room list, which then shows the rooms of that quest
    bool IsBannerMode = false;        // a banner led here, whose chapter is open at once
    std::uint32_t BannerQuestID = 0;  // that chapter
};

/// The chapters. The one that is tapped goes to the top and its quests unfold below it.
class HomeQuestChapterUI : public HomeBaseUI {
public:
    using Templates = std::pair<std::shared_ptr<engine::Template>, std::shared_ptr<engine::Template>>;
    using Chapters = std::shared_ptr<const std::vector<QuestChapter>>;

    /// `templates`: of a chapter's row and a quest's. The choice is the controller's: it keeps the tab.
    void SetData(Templates templates, Chapters chapters, std::shared_ptr<QuestChoice> choice);
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override;
    void Finish(SceneHome* homeScene) override;
    /// A chapter is open. It stays so while the player looks at a quest.
    bool IsStageOpen() const { return choiceScroolItem != nullptr; }
    /// The player comes back from a quest's screen to that chapter.
    void StageSelectActive(SceneHome* homeScene);
    void OpenChapter(std::uint32_t id);
    /// Where there is nothing to choose from it is open at once.
    void OpenOnlyChapter();
    /// With a chapter open.
    void StageBack();
    void OnBackKey();

private:
    void ListSetup();
    void ShowRow(HomeQuestChapterListItem& row, int index);
    void SetTab(Ostravins::QuestType type);
    void SelectChapter(HomeQuestChapterListItem& row);
    void ChapterListChangeAnchor(HomeQuestChapterListItem& row);
    void ChapterListChangeInit(engine::Action callback);
    void Unfold(HomeQuestChapterListItem* row);
    void ChooseQuest(const QuestData::Ptr& quest);
    /// All rows to where they belong while that one is open, or none.
    void MoveRows(const HomeQuestChapterListItem* open, engine::Action callback);
    void EnableBackground() const;
    bool HasOnlyOne() const;
    const QuestChapter& ChapterOf(const HomeQuestChapterListItem& row) const;

    PART(engine::ToggleGroup, tabGroup, "tabs");
    PART(BaseToggle, grToggle, "tabs/");
    PART(BaseToggle, eventToggle, "tabs/");
    PART(LimitedScrollList, scrollList);
    PART(engine::Text, noneText);
    FIELD(float, bottomValue, 5);  // how far the rows below the open one go down
    FIELD(float, tweenDuration, 0.3f);

    engine::Ref<SceneHome> home;
    std::shared_ptr<engine::Template> chapterRow, questRow;
    Chapters allChapters;
    std::shared_ptr<QuestChoice> choice;
    std::vector<const QuestChapter*> chapters;  // of the tab
    engine::Ref<HomeQuestChapterListItem> choiceScroolItem;
    Objects rows;
};

class HomeQuestChapterCtrl : public QuestScreenCtrl<HomeQuestChapterUI> {
public:
    HomeQuestChapterCtrl();
    void SetChoice(const QuestChoice& value) { *choice = value; }

    void OnLoadStart() override;
    void OnEnterAnimateFinish() override;
    void OnResumeStart() override;
    void OnBackKey() override;

protected:
    void HandOver(HomeQuestChapterUI& ui) override;
    bool IsWaiting() override { return check.IsWaiting(); }

private:
    /// For who has no account.
    void ShowAllQuests();
    void OnChecked(const Ostravins::WebApi::Quest::QuestCheckResponse* answer);

    const std::shared_ptr<QuestChoice> choice = std::make_shared<QuestChoice>();
    ServerCall check;
    HomeQuestChapterUI::Chapters chapters = std::make_shared<std::vector<QuestChapter>>();
};
