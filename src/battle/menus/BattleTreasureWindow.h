#pragma once

#include <memory>
#include <vector>

#include "battle/menus/BattleWindowBase.h"
#include "gameplay_common/RewardUtil.h"

class BattleTreasureListItem;
class HomeItemDetailPopup;
class LimitedScrollListGrid;

/// What the bag and the window that puts it in order share: all that was won, against what there is room for.
class BattleTreasureWindowBase : public BattleWindowBase {
public:
    using Reward = std::shared_ptr<RewardUtil::RewardData>;

    void Init(BattleSceneManager& hub) override;
    void Close(bool doImmediate) override;
    void UpdateLogic();

protected:
    virtual void SelectCallback(BattleTreasureListItem& cell) = 0;
    virtual void DetailCallback(BattleTreasureListItem&) {}
    void MakePopup(engine::Action onDiscard, bool isViewOnly);
    void ShowDetail(const Reward& reward);
    virtual void SetupList();
    const std::vector<Reward>& Rewards() const;
    std::size_t Limit() const;

    PART(engine::Text, amountTitleText, "bgRect/");
    PART(engine::Text, amountText, "bgRect/");
    PART(engine::Text, amountMaxText, "bgRect/");
    PART(LimitedScrollListGrid, scrollList, "bgRect/");
    PART(BattleTreasureListItem, listItem, "bgRect/");
    PART(engine::SceneObject, windowRoot);
    engine::Ref<HomeItemDetailPopup> popupWindow;
    Reward selected;  // what the pop-up tells of

private:
    void Describe(const RewardUtil::RewardData& reward);
    std::uint32_t shownChanges = 0;  // the fight goes on meanwhile
};

/// The bag: one reward at a time can be looked at, and left behind.
class BattleTreasureWindow : public BattleTreasureWindowBase {
public:
    void Init(BattleSceneManager& hub) override;
    void Open(bool doImmediate, engine::Action backCallback) override;
    void OnOverLimit() { Close(false); }
    void OnBackKey() override { Close(false); }

private:
    void SelectCallback(BattleTreasureListItem& cell) override;
    void SetupList() override;
    void DiscardCallback();

    PART(engine::Text, zelTitleText, "bgRect/");
    PART(engine::Text, zelText, "bgRect/");
    PART(engine::Text, emptyText, "bgRect/");
};

/// There is more in the bag than it holds: the player marks what to leave behind.
class BattleTreasureOrganizeWindow : public BattleTreasureWindowBase {
public:
    void Init(BattleSceneManager& hub) override;
    void Open(bool doImmediate, engine::Action backCallback) override;

private:
    void SelectCallback(BattleTreasureListItem& cell) override;
    void DetailCallback(BattleTreasureListItem& cell) override;
    void SetupList() override;
    void DiscardBtnCallback();
    void ExecuteDiscard(const std::vector<std::pair<Reward, std::uint32_t>>& chosen);

    PART(FlipButton, discardBtn, "bgRect/");
    std::vector<Reward> selectRewardList;
};
