#include "battle/menus/BattleTreasureWindow.h"

#include <algorithm>

#include "battle/hud/BattleUI.h"
#include "battle/menus/BattleTreasureListItem.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/BattleTreasureManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "gameplay_common/HomeItemDetailPopup.h"
#include "gameplay_common/MessageText.h"
#include "ui/FlipButton.h"
#include "ui/LimitedScrollListGrid.h"

REGISTER_TEMPLATE("UI/Battle/BattleTreasureWindow", BattleTreasureWindow)
REGISTER_TEMPLATE("UI/Battle/BattleTreasureOrganizeWindow", BattleTreasureOrganizeWindow)

// --- what they share

void BattleTreasureWindowBase::Init(BattleSceneManager& hub) {
    BattleWindowBase::Init(hub);
    amountTitleText->SetText(MessageText("Msg_Battle_10012600"));
    listItem->Object()->SetActive(false);
}

const std::vector<BattleTreasureWindowBase::Reward>& BattleTreasureWindowBase::Rewards() const {
    return bsm->BattleTreasureManager()->RewardList();
}
std::size_t BattleTreasureWindowBase::Limit() const { return bsm->BattleDefine().TreasureLimit1; }

void BattleTreasureWindowBase::MakePopup(engine::Action onDiscard, bool isViewOnly) {
    popupWindow =
        OstravinsBattleUtil::InstantiateUIObj<HomeItemDetailPopup>("UI/Home/HomeItemDetailPopup", windowRoot, false);
    popupWindow->Object()->SetActive(false);
    popupWindow->InitBattle(std::move(onDiscard), isViewOnly);
}

void BattleTreasureWindowBase::ShowDetail(const Reward& reward) {
    selected = reward;
    if (!reward) return;
    Describe(*reward);
    popupWindow->Open();
}

void BattleTreasureWindowBase::Describe(const RewardUtil::RewardData& reward) {
    popupWindow->SetBattleReward(
        *bsm->TableContainer(), OstravinsBattleUtil::GetRewardIconScriptable(*bsm->BattleUI(), reward.Category),
        bsm->BattleUI()->GetIconScriptable(BattleUI::AssetType::EquipTypeIcon), reward);
}

void BattleTreasureWindowBase::Close(bool doImmediate) {
    popupWindow->Close();
    BattleWindowBase::Close(doImmediate);
}

void BattleTreasureWindowBase::SetupList() {
    shownChanges = bsm->BattleTreasureManager()->Changes();
    amountMaxText->SetText(MessageText("Msg_Public_10011700") + std::to_string(Limit()));
    amountText->SetText(std::to_string(Rewards().size()));
    scrollList->Object()->SetActive(!Rewards().empty());
    if (Rewards().empty()) return;
    scrollList->Init();
    scrollList->Setup(listItem, static_cast<int>(Rewards().size()));
    for (int i = 0; const auto& item : scrollList->ScrollItems()) {
        auto* cell = static_cast<BattleTreasureListItem*>(item.Get());
        cell->SetFunc(*bsm, engine::Bind(this, &BattleTreasureWindowBase::DetailCallback),
                      engine::Bind(this, &BattleTreasureWindowBase::SelectCallback));
        cell->UpdateItem(i++);
    }
}

void BattleTreasureWindowBase::UpdateLogic() {
    if (IsOpen() && shownChanges != bsm->BattleTreasureManager()->Changes()) {
        SetupList();
        if (selected && popupWindow->IsOpen()) Describe(*selected);
    }
    if (scrollList->Object()->IsActive()) scrollList->UpdateLogic();
}

// --- the bag

void BattleTreasureWindow::Init(BattleSceneManager& hub) {
    BattleTreasureWindowBase::Init(hub);
    closeBtn->Setup(engine::Bind(this, [this] { Close(false); }));
    title->SetText(MessageText("Msg_Battle_10011000"));
    zelTitleText->SetText(MessageText("Msg_Battle_10011100"));
    emptyText->SetText(MessageText("Msg_Battle_10028300"));
    MakePopup(engine::Bind(this, &BattleTreasureWindow::DiscardCallback), false);
}

void BattleTreasureWindow::Open(bool doImmediate, engine::Action backCallback) {
    BattleTreasureWindowBase::Open(doImmediate, std::move(backCallback));
    SetupList();
}
void BattleTreasureWindow::SetupList() {
    BattleTreasureWindowBase::SetupList();
    zelText->SetText(MessageText("Msg_Public_10002400", bsm->BattleTreasureManager()->ZellAmount()));
    emptyText->Object()->SetActive(Rewards().empty());
}

void BattleTreasureWindow::SelectCallback(BattleTreasureListItem& cell) { ShowDetail(cell.GetRewardData()); }
void BattleTreasureWindow::DiscardCallback() {
    if (const Reward reward = std::exchange(selected, nullptr))
        bsm->BattleTreasureManager()->DiscardTreasure(reward, reward->Amount);
}

// --- putting it in order

void BattleTreasureOrganizeWindow::Init(BattleSceneManager& hub) {
    BattleTreasureWindowBase::Init(hub);
    title->SetText(MessageText("Msg_Battle_10025500"));
    discardBtn->SetButtonText(MessageText("Msg_Battle_10012800"));
    discardBtn->Setup(engine::Bind(this, &BattleTreasureOrganizeWindow::DiscardBtnCallback));
    MakePopup(nullptr, true);
}

void BattleTreasureOrganizeWindow::Open(bool doImmediate, engine::Action backCallback) {
    BattleTreasureWindowBase::Open(doImmediate, std::move(backCallback));
    for (const Reward& reward : selectRewardList) reward->IsSelected = false;
    selectRewardList.clear();
    SetupList();
}

void BattleTreasureOrganizeWindow::SetupList() {
    // A stack that has gone into another one is no longer there to be left behind.
    std::erase_if(selectRewardList, [&](const Reward& reward) { return std::ranges::count(Rewards(), reward) == 0; });
    OstravinsBattleUtil::SetButtonActive(*discardBtn, !selectRewardList.empty());
    BattleTreasureWindowBase::SetupList();
    amountText->SetColor(Rewards().size() > Limit() ? engine::Color(1, 0, 0, 1) : engine::White);
}

void BattleTreasureOrganizeWindow::SelectCallback(BattleTreasureListItem& cell) {
    constexpr std::size_t SelectLimit = 15;
    const Reward& reward = cell.GetRewardData();
    if (!reward || (!reward->IsSelected && selectRewardList.size() >= SelectLimit)) return;
    reward->IsSelected = !reward->IsSelected;
    cell.SetSelect(reward->IsSelected);
    if (reward->IsSelected) selectRewardList.push_back(reward);
    else std::erase(selectRewardList, reward);
    OstravinsBattleUtil::SetButtonActive(*discardBtn, !selectRewardList.empty());
}
void BattleTreasureOrganizeWindow::DetailCallback(BattleTreasureListItem& cell) { ShowDetail(cell.GetRewardData()); }

void BattleTreasureOrganizeWindow::DiscardBtnCallback() {
    // More may come in while he answers.
    std::vector<std::pair<Reward, std::uint32_t>> chosen;
    for (const Reward& reward : selectRewardList) chosen.emplace_back(reward, reward->Amount);
    bsm->BattleUI()->OpenTwoButtonWindow(
        MessageText("Msg_Battle_10025600"), MessageText("Msg_Public_10000200"), MessageText("Msg_Public_10000300"),
        engine::Bind(this, [this, chosen] { ExecuteDiscard(chosen); }), nullptr, MessageText("Msg_Battle_10012800"),
        false);
}
void BattleTreasureOrganizeWindow::ExecuteDiscard(const std::vector<std::pair<Reward, std::uint32_t>>& chosen) {
    selectRewardList.clear();
    for (const auto& [reward, amount] : chosen) {
        reward->IsSelected = false;
        bsm->BattleTreasureManager()->DiscardTreasure(reward, amount);
    }
    if (Rewards().size() <= Limit()) Close(false);
}
