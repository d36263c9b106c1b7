#include "battle/result/pages/BattleResultFirstClearPage.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "battle/result/BattleResultReward.h"
#include "battle/result/BattleResultRewardItem.h"
#include "battle/result/BattleResultRewardPanel.h"
#include "engine/Assets.h"
#include "engine/Strings.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/HomeQuestDetailUI.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/ShakeAnchored.h"
#include "masterdata/TableContainer.h"
#include "ui/ResultAnim.h"

REGISTER_COMPONENT(BattleResultFirstClearPage)

void BattleResultFirstClearPage::Setup() {
    BattleResultPage::Setup();
    title->SetText(MessageText("Msg_Battle_10011500"));
    rewardUI->SetActive(false);
    shineAnim->SetFinishCallback(engine::Bind(this, [this] { shineAnim->StartAnimNomarizedTime(0, false); }));
}

void BattleResultFirstClearPage::SetDetail(engine::SceneObject* detail, engine::SceneObject* stamp,
                                           std::uint32_t questId, const SpriteTable& sprites,
                                           const std::string& questName, const SpriteTable& map) {
    constexpr std::uint32_t stampSE = 1100880;
    detailUI = detail;
    if (auto* card = detail ? detail->Get<HomeQuestDetailUI>() : nullptr)
        card->ResultDetail(questId, *AppDelegator::Instance()->TableContainer(), sprites, questName, map);
    stampAnim = stamp ? stamp->Get<ResultAnim>() : nullptr;
    if (!stampAnim) return;
    stampAnim->SetNextCallback(engine::Bind(this, [this] {
        if (sndCmnPlayer) sndCmnPlayer->Request(stampSE, 0);
        if (detailUI) engine::Play(ShakeAnchored(detailUI, detailUI->AnchoredPosition(), 10, 0.2, 100, 10));
    }));
}

void BattleResultFirstClearPage::SetReward(const BattleResultReward& reward, const engine::Template* rewardItem,
                                           const engine::Template* itemIcon, BattleResultRewardPanel& panel) {
    using Ostravins::IconCategory;
    engine::SpritePtr gem;
    Ostravins::OstravinsSystemUtil::GetIcon(panel, IconCategory::Gem, 0, gem, crystalIcon->material);
    crystalIcon->SetSprite(std::move(gem));
    crystalIcon->SetNativeSize();
    crystalNum->SetText(engine::FormatText("<size=25>×</size>{0}", reward.Gem));
    for (const auto& item : itemList) engine::Destroy(item->Object());
    itemList.clear();
    for (const RewardData& data : CreateRewardDatas(reward, panel)) {
        auto* item = rewardItem ? rewardItem->Make<BattleResultRewardItem>(layout->Object()) : nullptr;
        if (!item) return;
        item->Init(itemIcon);
        item->SetItem(panel, static_cast<int>(data.Amount), data.ID, data.Category, data.Name, data.IsOnece, false);
        itemList.push_back(item);
    }
}

void BattleResultFirstClearPage::PageDetailAction() {
    constexpr double delay = 0.2;
    rewardUI->SetActive(false);
    engine::After(delay,
                  engine::Bind(this,
                               [this] {
                                   detailUI->SetActive(true);
                                   engine::After(delay,
                                                 engine::Bind(this,
                                                              [this] {
                                                                  if (stampAnim && detailUI->IsActive())
                                                                      stampAnim->StartAnim(false);
                                                              }),
                                                 true);
                               }),
                  true);
}

void BattleResultFirstClearPage::PageAction() {
    constexpr std::uint32_t shineSE = 1100890;
    SetIsAction(true);
    if (detailUI) detailUI->SetActive(false);
    if (stampAnim) stampAnim->Object()->SetActive(false);
    rewardUIObj->Open(0.1, engine::Bind(this, [this] {
                          shineAnim->StartAnim(false);
                          if (sndCmnPlayer) sndCmnPlayer->Request(shineSE, 0);
                          pause = engine::After(0.2, engine::Bind(this, &BattleResultFirstClearPage::OpenItems), true);
                      }));
}

void BattleResultFirstClearPage::OpenItems() {
    for (std::size_t i = 0; i < itemList.size(); ++i)
        itemList[i]->Open(static_cast<int>(i), engine::Bind(this, [this] { SetIsAction(IsAction()); }));
    SetIsAction(IsAction());  // there may be crystals only
}

bool BattleResultFirstClearPage::IsAction() const {
    return !std::ranges::all_of(itemList, [](const auto& item) { return item->IsSkip(); });
}

void BattleResultFirstClearPage::SkipPageAction() {
    rewardUIObj->SkipAction();
    engine::Complete(pause);
    for (const auto& item : itemList) item->SkipOpenAction();
    SetIsAction(false);
}
