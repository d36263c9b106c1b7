#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <string>

#include "engine/Assets.h"
#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "ui/OpenWindow.h"

class AvatarWinner;
class BattleInstanceMessageController;
class BattleResultContributionPage;
class BattleResultFirstClearPage;
class BattleResultMatching;
class BattleResultPage;
class BattleResultResultPage;
class BattleResultReward;
class BattleResultTreasurePage;
class EquipmentDetail;
class FlipButton;
class HomeItemDetailPopup;
class SceneBattleResult;
class SpriteScriptableObject;
class TableContainer;
namespace Ostravins {
enum class IconCategory : int;
enum class RewardCategory : int;
namespace Master {
struct SystemDefinesMaster;
}
namespace WebApi::Container {
struct Equipment;
struct Item;
struct SkillRune;
}  // namespace WebApi::Container
}  // namespace Ostravins

/// Leafs through the pages after a battle, and calls the scene back when the last one is done.
class BattleResultRewardPanel : public Tavro::CustomBehaviour {
public:
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;
    using TemplatePtr = std::shared_ptr<engine::Template>;
    enum class ResultPageType : int { Start, Reward, Treasure, Matching, Contribution, Finish };

    BattleResultRewardPanel();
    ~BattleResultRewardPanel() override;

    /// Before the outcome is known.
    void Init();
    void SetQuestDetail(engine::SceneObject* detail, engine::SceneObject* stamp);
    void SetSpriteScriptable(SpriteTable materialIcon, SpriteTable consumIcon, SpriteTable equipIcon,
                             SpriteTable equipTypeIcon, SpriteTable skillIcon, SpriteTable jobIcon,
                             SpriteTable commonIcon);
    void SetQuestTitle(std::uint32_t questId, bool isWorldMode);
    /// Shows the first page.
    void Setup(SceneBattleResult& sbr, bool isClear, std::uint32_t questId, bool isNewRecord, std::int64_t questTime,
               std::uint32_t gPoint, std::uint32_t gTotalPoint, BattleResultReward& reward,
               const SpriteTable& questIcon, engine::Action endCallback, const SpriteTable& mapSprites);
    void UpdateLogic();

    void OnBackKey();
    void OnToNextButton();
    /// Beside all buttons: shows at once what the page still brings in.
    void Click();
    void ToEquipDetail(const Ostravins::WebApi::Container::Equipment& equipment);
    void ToItemDetail(const Ostravins::WebApi::Container::Item& item, Ostravins::RewardCategory category);
    void ToRuneDetail(const Ostravins::WebApi::Container::SkillRune& rune);
    /// Shown one by one after the rewards of a first clear.
    void SystemMsgEnqueue(std::string msg) { systemMsg.push_back(std::move(msg)); }

    SpriteTable GetSpriteScriptableObject(Ostravins::IconCategory category) const;
    SpriteTable GetJobIcon() const { return jobIcon; }
    PROPERTY(engine::Ref<::TableContainer>, TableContainer)
    PROPERTY(engine::Ref<SceneBattleResult>, sbr)

private:
    /// What follows the rewards on their page: the quest's card gets its stamp, then comes what that brings.
    enum class RewardStep : int { Stamp, FirstClear, Messages, End };

    void ToNextPage();
    /// False: nothing more.
    bool ToNextStep();
    void ShowWinners();
    bool ShowSystemMessage();
    ResultPageType DecideNextPage() const;
    BattleResultPage* PageOf(ResultPageType type) const;
    void EnterPage(ResultPageType type);
    void OutPage(engine::Action completeAction);
    void InPage(BattleResultPage* page);
    bool SkipPageAction();
    void EndResult();
    void ReturnFromEquipDetail();
    static void SwitchView(engine::Action action);

    PART(engine::SceneObject, feast);              // behind all pages of who has won
    PART(engine::SceneObject, fellows, "feast/");  // of the guild, who cheer with somebody who fought alone
    PARTS(AvatarWinner, companions, "feast/");
    PART(AvatarWinner, hero, "feast/");
    PART(engine::Button, tapArea);
    PART(BattleResultResultPage, resultPage);
    PART(BattleResultFirstClearPage, firstClearPage);
    PART(BattleResultTreasurePage, treasurePage);
    PART(BattleResultMatching, matchingPage);
    PART(BattleResultContributionPage, contributionPage);
    PART(FlipButton, toNextPanelButton);
    PART(engine::Text, title);
    PART(BattleInstanceMessageController, instanceMsgCtl);
    PART(engine::SceneObject, equipRoot);
    TemplatePtr rewardItem, itemSetPrefab, shinePrefab;
    engine::Ref<EquipmentDetail> equipmentDetail;
    OpenWindow openEquipment;
    engine::Ref<HomeItemDetailPopup> itemDetail;
    engine::Ref<engine::SceneObject> questDetail, stamp;
    SpriteTable materialIcon, consumIcon, equipIcon, equipTypeIcon, skillIcon, jobIcon, commonIcon;
    engine::Own<Ostravins::Master::SystemDefinesMaster> sysDef;
    engine::Action endCallback;
    std::deque<std::string> systemMsg;
    bool isClear = false, hasGathered = false, hasMatched = false;
    bool isTurning = false;  // between two pages
    ResultPageType nowPageType = ResultPageType::Start;
    RewardStep nextStep = RewardStep::End;
    engine::Ref<BattleResultPage> nowPage;
};
