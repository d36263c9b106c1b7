#include "battle/result/pages/BattleResultTreasurePage.h"

#include <algorithm>

#include "battle/result/BattleResultReward.h"
#include "battle/result/BattleResultRewardPanel.h"
#include "battle/result/BattleResultRewardScrollList.h"
#include "engine/Assets.h"
#include "engine/Strings.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/TableContainer.h"
#include "ui/FlipButton.h"

REGISTER_COMPONENT(BattleResultTreasurePage)

void BattleResultTreasurePage::Setup() {
    BattleResultPage::Setup();
    title->SetText(MessageText("Msg_Battle_10011000"));
    goldTitle->SetText(MessageText("Msg_Battle_10011100"));
    nextBtn->SetButtonText(MessageText("Msg_Public_10000100"));
    nextBtn->Setup(engine::Bind(this, [this] { NextCallback(); }));
    skipPanel->Setup(engine::Bind(this, &BattleResultTreasurePage::SkipEventTrigger));
}

void BattleResultTreasurePage::SetReward(const BattleResultReward& reward, const engine::Template* rewardItem,
                                         const engine::Template* itemIcon, BattleResultRewardPanel& panel,
                                         const BattleResultRewardItem::Details& details) {
    using Ostravins::IconCategory;
    // Grouped, nothing is an empty text.
    const std::string gold = reward.DropGold == 0 ? "0" : engine::FormatText("{0:#,#}", reward.DropGold);
    goldText->SetText(MessageText("Msg_Public_10002400", gold));
    engine::SpritePtr sprite;
    Ostravins::OstravinsSystemUtil::GetIcon(panel, IconCategory::Gold, 0, sprite, goldIcon->material);
    goldIcon->SetSprite(std::move(sprite));
    goldIcon->SetNativeSize();

    rewardData = CreateRewardDatas(reward, panel);
    emptyText->SetText(rewardData.empty() ? MessageText("Msg_Battle_10022500") : "");
    skipPanel->Object()->SetActive(!rewardData.empty());
    SetBackgrounds(static_cast<int>(rewardData.size()));
    if (rewardData.empty() || !rewardItem) return;
    SetScrollListSize(*scrollContent->Object(), *listBottom);
    scrollContent->SetIsScrollPos(false);
    scrollContent->Init();
    scrollContent->Setup(rewardItem->Root()->Get<BattleResultRewardItem>(), static_cast<int>(rewardData.size()));
    for (int i = 0; BattleResultRewardItem * cell : Cells()) {
        cell->Init(itemIcon);
        cell->SetButtonCallback(details);
        cell->SetCallback(
            engine::Bind(this, [this](int index) { return rewardData[static_cast<std::size_t>(index)]; }), panel);
        cell->UpdateItem(i++);
    }
}

/// Whole rows, and never less than the screen has room for.
void BattleResultTreasurePage::SetBackgrounds(int rewards) {
    const int rows = (std::max(rewards, defualtNum) + horizonNum - 1) / horizonNum;
    engine::SceneObject* root = itemBg->Object();
    while (static_cast<int>(root->ChildCount()) < rows * horizonNum) engine::Instantiate(rewardBg->Object(), root);
}

std::vector<BattleResultRewardItem*> BattleResultTreasurePage::Cells() const {
    std::vector<BattleResultRewardItem*> cells;
    for (const auto& cell : scrollContent->ScrollItems())
        cells.push_back(static_cast<BattleResultRewardItem*>(cell.Get()));
    return cells;
}

void BattleResultTreasurePage::PageAction() {
    const auto cells = Cells();
    SetIsAction(!cells.empty());
    for (std::size_t i = 0; i < cells.size(); ++i)
        if (cells[i]->Object()->IsActive())
            cells[i]->Open(static_cast<int>(i), engine::Bind(this, [this] {
                               SetIsAction(IsAction());
                               skipPanel->Object()->SetActive(IsPageAction());
                           }));
}

/// Entries that no cell shows yet count as still to come.
bool BattleResultTreasurePage::IsAction() const {
    const auto cells = Cells();
    return std::ranges::count_if(cells, [](const BattleResultRewardItem* cell) {
               return cell->Object()->IsActive() && cell->IsSkip();
           }) < std::ssize(rewardData);
}

void BattleResultTreasurePage::SkipPageAction() {
    SetIsAction(false);
    for (BattleResultRewardItem* cell : Cells())
        if (cell->Object()->IsActive()) cell->SkipOpenAction();
}
void BattleResultTreasurePage::SkipEventTrigger() {
    SkipPageAction();
    SetIsAction(false);
    skipPanel->Object()->SetActive(false);
}

void BattleResultTreasurePage::UpdateLogic() { scrollContent->UpdateLogic(); }
