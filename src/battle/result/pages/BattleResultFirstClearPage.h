#pragma once

#include "battle/result/ResultPieces.h"

class BattleResultRewardPanel;
class ResultAnim;
class SpriteScriptableObject;

/// After the first clear of a quest: its card gets a stamp, then come the rewards for that.
class BattleResultFirstClearPage : public BattleResultPage {
public:
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;

    void Setup() override;
    void SetDetail(engine::SceneObject* detail, engine::SceneObject* stamp, std::uint32_t questId,
                   const SpriteTable& sprites, const std::string& questName, const SpriteTable& map);
    void SetReward(const BattleResultReward& reward, const engine::Template* rewardItem,
                   const engine::Template* itemIcon, BattleResultRewardPanel& panel);
    void PageDetailAction();
    void PageAction() override;
    void SkipPageAction() override;

private:
    bool IsAction() const;
    void OpenItems();

    PART(engine::Text, title);
    PART(engine::SceneObject, rewardUI);
    PART(ResultDispObj, rewardUIObj, "rewardUI");
    PART(ResultAnim, shineAnim, "rewardUI/");
    PART(engine::LayoutGroup, layout, "rewardUI/");
    PART(engine::Image, crystalIcon, "rewardUI/");
    PART(engine::Text, crystalNum, "rewardUI/");
    std::vector<engine::Ref<BattleResultRewardItem>> itemList;
    engine::Ref<engine::SceneObject> detailUI;
    engine::Ref<ResultAnim> stampAnim;
    engine::TweenHandle pause;  // before the rewards come
};
