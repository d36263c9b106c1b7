#pragma once

#include "battle/result/BattleResultRewardItem.h"

class BattleResultRewardScrollList;

/// The gold and all things that a battle has brought, in a grid.
class BattleResultTreasurePage : public BattleResultPage {
public:
    void Setup() override;
    void SetReward(const BattleResultReward& reward, const engine::Template* rewardItem,
                   const engine::Template* itemIcon, BattleResultRewardPanel& panel,
                   const BattleResultRewardItem::Details& details);
    void PageAction() override;
    void SkipPageAction() override;
    void UpdateLogic() override;
    engine::Action NextCallback;

private:
    bool IsAction() const;
    void SkipEventTrigger();
    std::vector<BattleResultRewardItem*> Cells() const;
    void SetBackgrounds(int rewards);

    PART(engine::Text, title);
    PART(engine::Image, goldIcon);
    PART(engine::Text, goldTitle);
    PART(engine::Text, goldText);
    PART(BattleResultRewardScrollList, scrollContent);
    PART(engine::SceneObject, listBottom);
    PART(engine::LayoutGroup, itemBg, "scrollContent/");
    PART(engine::Image, rewardBg, "itemBg/");  // of one place, empty or not
    FIELD(int, defualtNum, 35);
    FIELD(int, horizonNum, 5);
    PART(engine::Text, emptyText);  // over the empty places
    PART(FlipButton, skipPanel);
    PART(FlipButton, nextBtn);
    std::vector<RewardData> rewardData;
};
