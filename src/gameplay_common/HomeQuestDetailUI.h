#pragma once

#include <vector>

#include "engine/Canvas.h"
#include "gameplay_common/QuestData.h"
#include "ui/HomeBaseUI.h"

class ChangeSpriteImage;
class HomeQuestRewardListItem;
class SpriteScriptableObject;

/// All that there is to know of a quest before the player commits to it. It stands as a screen of its own, as a window
/// of the lobby, and without the player's record on the page that tells of a first clear.
class HomeQuestDetailUI : public HomeBaseUI {
public:
    using Quest = std::shared_ptr<QuestData>;
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;

    /// A window of another screen, which leaves that screen's header and place alone. Set before Init.
    PROPERTY(bool, IsCheck, false)
    /// For the window's button to close it.
    PROPERTY(engine::Action, CloseCallback)

public:
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override {}
    void Finish(SceneHome*) override { Reset(); }
    /// `isCheckOnly`: to be closed again, not to be gone to.
    void SetQuest(const Quest& quest, bool isCheckOnly);
    /// What the first clear gives, after SetQuest.
    void ListSetUp(const engine::Template& listItemPrefab, std::shared_ptr<engine::Template> iconPrefab,
                   SceneHome* homeScene);
    void Reset();
    void OnBackKey();

    /// The form of the battle's result, where there is no town.
    void ResultDetail(std::uint32_t questId, const TableContainer& tables, const SpriteTable& sprites,
                      const std::string& questName, const SpriteTable& mapSprite);

private:
    HomeQuestRewardListItem* GetRewardItemObj(const engine::Template& listItemPrefab, std::size_t dispIndex);
    void SetTitles();
    /// What the master data say of the quest, whoever looks.
    void ShowQuest(QuestData& quest, const TableContainer& tables, const SpriteTable& monsters,
                   const SpriteTable& maps);
    void SetLayout(engine::Vec2 size, const engine::SceneObject* infoPlace);

    PART(engine::SceneObject, bg);
    PART(ChangeSpriteImage, bgImage, "bg/");
    PART(ChangeSpriteImage, mapImage, "bg/");
    PART(ChangeSpriteImage, icon, "bg/");
    PART(engine::Image, clearIcon, "bg/");
    PART(ChangeSpriteImage, clearRank, "bg/");
    PART(ChangeSpriteImage, stamp, "bg/");
    PART(engine::Text, questName, "bg/");
    PART(engine::Text, diffText, "bg/");
    PARTS(engine::Image, difficulty, "bg/");
    PART(engine::Text, averageText, "bg/");
    PART(engine::Text, average, "bg/");
    PART(engine::Text, areaText, "bg/");
    PART(engine::Text, area, "bg/");
    PART(engine::Text, targetNameText, "bg/");
    PART(engine::Text, targetName, "bg/");
    PART(engine::Text, timeText, "bg/");
    PART(engine::Text, time, "bg/");
    PART(engine::SceneObject, bestTimeRow, "bg/");
    PART(engine::Text, besttimeText, "bg/bestTimeRow/");
    PART(engine::Text, bestTime, "bg/bestTimeRow/");
    PART(engine::SceneObject, limitTimeRow, "bg/");
    PART(engine::Text, limitTimeText, "bg/limitTimeRow/");
    PART(engine::Text, limitTime, "bg/limitTimeRow/");
    // --- what the first clear gives; the block below it moves up once it is given
    PART(engine::SceneObject, firstClearRow, "bg/");
    PART(engine::Text, firstText, "bg/firstClearRow/");
    PART(engine::LayoutGroup, reward, "bg/firstClearRow/");
    PART(engine::SceneObject, bottomTrans, "bg/");
    PART(engine::SceneObject, bottomClearTrans, "bg/");
    PART(engine::SceneObject, bottomResultTrans, "bg/");
    PART(engine::SceneObject, bottomInfoTrans, "bg/");
    PART(engine::Text, contentText, "bg/bottomInfoTrans/");
    PART(engine::Text, content, "bg/bottomInfoTrans/");
    PART(engine::SceneObject, rewardInfo, "bg/bottomInfoTrans/");
    PART(engine::Text, rewardPlate, "bg/bottomInfoTrans/rewardInfo/");
    PART(engine::Image, goldIcon, "bg/bottomInfoTrans/rewardInfo/");
    PART(engine::Text, goldText, "bg/bottomInfoTrans/rewardInfo/");
    PART(engine::Image, crystalIcon, "bg/bottomInfoTrans/rewardInfo/");
    PART(engine::Text, crystalText, "bg/bottomInfoTrans/rewardInfo/");
    PART(FlipButton, returnButtonBottom);
    PART(FlipButton, goQuestButton);
    PART(FlipButton, closeButton);
    FIELD(engine::Vec2, bgRectNotClear, 660, 677.47f);
    FIELD(engine::Vec2, bgRectClear, 660, 536.1f);
    FIELD(engine::Vec2, bgResult, 660, 446.5f);

    std::vector<engine::Ref<HomeQuestRewardListItem>> itemList;  // used again
    Quest questData;
    engine::Ref<SceneHome> home;
};
