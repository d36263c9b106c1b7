#pragma once

#include "battle/result/pages/BattleResultPlayerInfo.h"
#include "battle/result/BattleResultPage.h"

class LimitedScrollList;

/// Everybody who was in the party, who came first on top.
class BattleResultContributionPage : public BattleResultPage {
public:
    void Setup() override;
    void SetUsers(SceneBattleResult& sbr, const BattleResultPlayerInfo::SpriteTable& jobIcon,
                  std::vector<BattleDataContainer::PartyMemberData> users);
    void UpdateLogic() override;
    engine::Action NextCallback;

private:
    using UserData = BattleResultPlayerInfo::UserData;
    void SetUser(const UserData& user);

    PART(engine::Text, title);
    PART(engine::Text, noneText);
    PART(LimitedScrollList, scrollList);
    PART(engine::SceneObject, listBottom);
    PART(BattleResultPlayerInfo, listItem);
    PART(FlipButton, toNextButton);
    std::vector<BattleDataContainer::PartyMemberData> usersData;
};
