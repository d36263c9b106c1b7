#pragma once

#include <deque>

#include "battle/result/BattleResultPage.h"
#include "battle/scene/BattleDataContainer.h"
#include "ui/OpenWindow.h"

class FlipButton;
class MatchingDetailWindow;
class ResultMatchingBonus;
class itemSetIcon;
struct MatchingSource;
namespace engine {
class Template;
}

/// What playing together has brought, for today and for this week. It leads on by itself only when all is told.
class BattleResultMatching : public BattleResultPage {
public:
    using Users = std::vector<BattleDataContainer::PartyMemberData>;

    BattleResultMatching();
    ~BattleResultMatching() override;
    void SetUp(const BattleResultReward& reward, const Users& users, const engine::Template* itemIcon,
               BattleResultRewardPanel& panel);
    void PageAction() override;
    void SkipPageAction() override {}
    void UpdateLogic() override;
    engine::Action NextCallback;

private:
    struct MatchingBonusData {
        std::uint32_t itemSetId;
        bool isDayily;
        std::uint32_t point;
    };
    void SetGetItemData(const BattleResultReward& reward);
    void ShowNextItem();
    void OnWindowButton();
    void CloseWindow(engine::Action callback);
    void Finish();

    PART(engine::Text, title);
    PART(engine::SceneObject, bonusRoot);
    PART(engine::LayoutGroup, content);
    PART(FlipButton, nextBtn);
    PART(engine::SceneObject, window);
    PART(engine::SceneObject, windowBg, "window/");
    PART(engine::Text, windowTitle, "windowBg/");
    PART(engine::Text, windowTag, "windowBg/");
    PART(engine::Text, windowWord, "windowBg/");
    PART(engine::SceneObject, iconRoot, "windowBg/");
    PART(engine::Text, windowItemName, "windowBg/");
    PART(engine::Text, windowWarning, "windowBg/");
    PART(FlipButton, windowBtn, "windowBg/");
    PART(engine::SceneObject, detailRoot);
    engine::Own<MatchingSource> source;
    engine::Ref<ResultMatchingBonus> matchingBonus;
    engine::Ref<MatchingDetailWindow> detailWindow;
    engine::Ref<itemSetIcon> icon;
    std::deque<MatchingBonusData> itemsData;
    OpenWindow open;
    bool isGetPoint = false;
};
