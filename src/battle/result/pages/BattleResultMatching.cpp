#include "battle/result/pages/BattleResultMatching.h"

#include <algorithm>

#include "battle/result/BattleResultReward.h"
#include "battle/result/BattleResultRewardPanel.h"
#include "battle/result/pages/BattleResultPlayerInfo.h"
#include "engine/Assets.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/ItemSetIcon.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"
#include "social/MatchingBonus.h"
#include "ui/FlipButton.h"

REGISTER_COMPONENT(BattleResultMatching)

namespace {

constexpr double WindowTime = 0.2;
constexpr float rowHeight = 164;
constexpr std::size_t mostRows = 3;  // stand above the button

}  // namespace

BattleResultMatching::BattleResultMatching() = default;
BattleResultMatching::~BattleResultMatching() = default;

void BattleResultMatching::SetUp(const BattleResultReward& reward, const Users& users, const engine::Template* itemIcon,
                                 BattleResultRewardPanel& panel) {
    source = engine::MakeOwn<MatchingSource>(MatchingSource{
        panel.TableContainer(), itemIcon, engine::Bind(&panel, [&panel](Ostravins::IconCategory category) {
            return panel.GetSpriteScriptableObject(category);
        })});
    title->SetText(MessageText("Msg_Battle_10026100"));
    nextBtn->SetButtonText(MessageText("Msg_Public_10000100"));
    nextBtn->Setup(engine::Bind(this, [this] { NextCallback(); }));
    Ostravins::OstravinsSystemUtil::SetButtonEnabled(*nextBtn, false);
    window->SetActive(false);
    windowTitle->SetText(MessageText("Msg_Battle_10027700"));
    windowWarning->SetText(MessageText("Msg_Battle_10028200"));
    windowBtn->SetButtonText(MessageText("Msg_Public_10000100"));
    if (!icon) icon = source->MakeIcon(iconRoot);

    const auto make = []<class T>(engine::Ref<T>& piece, const char* name, engine::SceneObject* parent) {
        if (!piece) piece = engine::Resources::Load<engine::Template>(name)->Make<T>(parent);
    };
    make(detailWindow, "UI/MatchingDetail", detailRoot);
    detailRoot->SetActive(false);
    detailWindow->OnInit(*source);
    make(matchingBonus, "UI/MatchingBonus", bonusRoot);
    matchingBonus->OpenDetailCallback = engine::Bind(detailWindow.Get(), &MatchingDetailWindow::Open);
    matchingBonus->SetUp(reward.beforeMPoint, reward.matchingPoint, *source);
    isGetPoint = reward.matchingPoint.mPointD != reward.beforeMPoint.mPointD;

    // With those who have left, and those who came for them.
    const float scale = static_cast<float>(mostRows) / static_cast<float>(std::max(users.size(), mostRows));
    content->Object()->SetLocalScale({scale, scale, 1});
    for (const auto& user : users) {
        const auto won =
            std::ranges::find(reward.matchings, user.ViewerId, &Ostravins::WebApi::Container::Matching::uID);
        auto* row = engine::Build<BattleResultPlayerInfo>(content->Object(), engine::Form::Full);
        row->Object()->SetSize({row->Object()->Size().x, rowHeight});
        row->SetFriendMark();
        row->SetMatchingData(
            won == reward.matchings.end() ? 0 : won->mPoint, user, *panel.TableContainer(), panel.GetJobIcon());
    }
    SetGetItemData(reward);
}

void BattleResultMatching::SetGetItemData(const BattleResultReward& reward) {
    itemsData.clear();
    const auto& points = reward.matchingPoint;
    const auto add = [&](const auto& itemSets, std::uint32_t ladderId, bool isDayily) {
        const MatchingLadder ladder(*source->container, isDayily, ladderId);
        int quantity = 0;
        Ostravins::Master::ItemSetData row{};
        for (const std::uint32_t id : itemSets) {
            if (ladder.Max() == 0 || !source->Show(id, nullptr, row, quantity)) continue;
            const auto at = std::ranges::find(ladder.ItemSetDataId, id) - ladder.ItemSetDataId.begin();
            itemsData.push_back(
                {id, isDayily, at < std::ssize(ladder.MPoint) ? ladder.MPoint[static_cast<std::size_t>(at)] : 0u});
        }
    };
    add(points.mIsIDD, points.mBonusIDD, true);
    add(points.mIsIDW, points.mBonusIDW, false);
}

void BattleResultMatching::PageAction() {
    if (!isGetPoint) return Finish();
    SetIsAction(true);
    engine::After(1,
                  engine::Bind(this,
                               [this] {
                                   matchingBonus->PageAction(engine::Bind(this, [this] {
                                       if (itemsData.empty()) Finish();
                                       else ShowNextItem();
                                   }));
                               }),
                  true);
}

void BattleResultMatching::Finish() {
    SetIsAction(false);
    Ostravins::OstravinsSystemUtil::SetButtonEnabled(*nextBtn, true);
}

// --- the window that tells of a reward

void BattleResultMatching::ShowNextItem() {
    const MatchingBonusData data = itemsData.front();
    itemsData.pop_front();
    int quantity = 0;
    Ostravins::Master::ItemSetData row{};
    source->Show(data.itemSetId, icon, row, quantity);
    windowTag->SetText(MessageText(data.isDayily ? "Msg_Battle_10027900" : "Msg_Battle_10027800"));
    windowWord->SetText(MessageText("Msg_Battle_10028000", data.point));
    windowItemName->SetText(MessageText(
        "Msg_Battle_10027500",
        Ostravins::OstravinsSystemUtil::GetItemSetName(*source->container, row, Ostravins::MsgAttribute::Indent),
        quantity));
    windowBtn->Setup(engine::Bind(this, &BattleResultMatching::OnWindowButton));
    open = OpenWindow(window, engine::Bind(this, &BattleResultMatching::OnWindowButton));
    windowBg->SetLocalScale({0, 0, 1});
    window->SetActive(true);
    engine::Play(engine::Scale(windowBg, {1, 1, 1}, WindowTime));
}

void BattleResultMatching::OnWindowButton() {
    if (itemsData.empty()) CloseWindow(engine::Bind(this, &BattleResultMatching::Finish));
    else ShowNextItem();
}

void BattleResultMatching::CloseWindow(engine::Action callback) {
    open.Leave(engine::Play(engine::Scale(windowBg, {0, 0, 1}, WindowTime)
                                .OnComplete(engine::Bind(this, [this, callback = std::move(callback)] {
                                    window->SetActive(false);
                                    callback();
                                }))));
}

void BattleResultMatching::UpdateLogic() {
    if (detailWindow && detailWindow->Object()->IsActive()) detailWindow->UpdateLogic();
}
