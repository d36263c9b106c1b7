#pragma once

#include "engine/Canvas.h"
#include "gameplay_common/RewardUtil.h"
#include "ui/LimitedScrollItem.h"

class BattleSceneManager;
class LongPressButton;
class itemSetIcon;

/// A reward in the bag.
class BattleTreasureListItem : public LimitedScrollItem {
public:
    using Callback = engine::Callback<void(BattleTreasureListItem&)>;

    void Init(int maxItemCount) override;
    void UpdateItem(int index) override;
    /// A press selects, a long one shows details.
    void SetFunc(BattleSceneManager& bsm, Callback detail, Callback select);
    void SetSelect(bool isSelected) { selectFrameRect->Object()->SetActive(isSelected); }
    const std::shared_ptr<RewardUtil::RewardData>& GetRewardData() const { return reward; }

private:
    PART(LongPressButton, button, ".");
    PART(engine::SceneObject, iconRoot);
    PART(engine::Text, amountText);
    PART(engine::Image, selectFrameRect);
    engine::Ref<itemSetIcon> icon;
    engine::Ref<BattleSceneManager> bsm;
    std::shared_ptr<RewardUtil::RewardData> reward;
};
