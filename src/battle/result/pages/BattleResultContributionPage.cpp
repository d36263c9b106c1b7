#include "battle/result/pages/BattleResultContributionPage.h"

#include <algorithm>

#include "battle/result/SceneBattleResult.h"
#include "gameplay_common/MessageText.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIProfile.h"
#include "ui/FlipButton.h"
#include "ui/LimitedScrollList.h"

REGISTER_COMPONENT(BattleResultContributionPage)

void BattleResultContributionPage::Setup() {
    BattleResultPage::Setup();
    title->SetText(MessageText("Msg_Battle_10011200"));
    toNextButton->SetButtonText(MessageText("Msg_Public_10000100"));
    toNextButton->Setup(engine::Bind(this, [this] { NextCallback(); }));
    listItem->Object()->SetActive(false);
}

void BattleResultContributionPage::SetUsers(SceneBattleResult& sbr, const BattleResultPlayerInfo::SpriteTable& jobIcon,
                                            std::vector<BattleDataContainer::PartyMemberData> users) {
    usersData = std::move(users);
    noneText->Object()->SetActive(usersData.empty());
    if (usersData.empty()) return;
    std::ranges::stable_sort(usersData, std::greater<>(), &BattleDataContainer::PartyMemberData::StartTime);
    SetScrollListSize(*scrollList->Object(), *listBottom);
    scrollList->Init();
    scrollList->Setup(listItem->Object(), static_cast<int>(usersData.size()), 0);
    for (int i = 0; const auto& item : scrollList->ScrollItems()) {
        auto* cell = static_cast<BattleResultPlayerInfo*>(item.Get());
        cell->SetFriendMark();
        cell->SetCallback(
            engine::Bind(this, [this](int index) { return usersData[static_cast<std::size_t>(index)]; }), jobIcon,
            *sbr.TableContainer(),
            engine::Bind(this,
                         [this, &sbr](const UserData& user) {
                             CommonUI::Instance()->CommonProfileUI()->OpenBattleResultProfile(
                                 &sbr, user, engine::Bind(this, &BattleResultContributionPage::SetUser));
                         }),
            engine::Bind(this, &BattleResultContributionPage::SetUser));
        cell->UpdateItem(i++);
    }
}

/// A friend request was sent.
void BattleResultContributionPage::SetUser(const UserData&) { scrollList->RefreshItems(); }

void BattleResultContributionPage::UpdateLogic() {
    if (!usersData.empty()) scrollList->UpdateLogic();
}
