#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class BattleInstanceMessageController;
class BattleResultPage;
class BattleResultReward;
class FlipButton;
class SceneBattleResult;
class SpriteScriptableObject;
class TableContainer;
namespace Ostravins {
enum class IconCategory : int;
enum class RewardCategory : int;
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
    enum class ResultPageType : int { Start, Reward, Treasure, Matching, Contribution, Finish };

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
    void Click();
    void ToEquipDetail(const Ostravins::WebApi::Container::Equipment& equipment);
    void ToItemDetail(const Ostravins::WebApi::Container::Item& item, Ostravins::RewardCategory category);
    void ToRuneDetail(const Ostravins::WebApi::Container::SkillRune& rune);
    /// Shown one by one after the rewards of a first clear.
    void SystemMsgEnqueue(std::string msg);

    SpriteTable GetSpriteScriptableObject(Ostravins::IconCategory category) const;
    SpriteTable GetJobIcon() const;
    PROPERTY(engine::Ref<::TableContainer>, TableContainer)
    PROPERTY(engine::Ref<SceneBattleResult>, sbr)
};
