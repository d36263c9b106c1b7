#pragma once

#include <memory>

#include "battle/menus/BattleWindowBase.h"

class SpriteScriptableObject;
namespace Ostravins::Master {
struct QuestBattleList;
struct RaidBattleList;
}

/// The menu of a quest or raid: what it is about, the options, and the way out.
class BattleMenuQuest : public BattleWindowBase {
public:
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;

    using BattleWindowBase::Init;
    void Init(BattleSceneManager& bsm, std::uint32_t stageId, const SpriteTable& monsterIconScriptable);

private:
    void ShowQuest(const Ostravins::Master::QuestBattleList& quest, const SpriteTable& monsterIcons);
    void ShowRaid(const Ostravins::Master::RaidBattleList& raid, const SpriteTable& monsterIcons);
    void ShowPicture(const std::string& name, const SpriteTable& monsterIcons);
    std::string TargetName(const Ostravins::Master::QuestBattleList& quest) const;

    PART(engine::Text, stageName, "bgRect/");
    PART(engine::Text, infoHeaderText, "bgRect/");
    PART(engine::Image, icon, "bgRect/");
    PART(engine::Text, target, "bgRect/");
    PART(engine::Text, targetBody, "bgRect/");
    PART(engine::Text, limitTimeTitle, "bgRect/");
    PART(engine::Text, limitTime, "bgRect/");
    PART(engine::Text, bestTimeTitle, "bgRect/");
    PART(engine::Text, bestTime, "bgRect/");
    PART(engine::Text, suggestedLevel, "bgRect/");
    PART(engine::Text, suggestedLevelBody, "bgRect/");
    PART(engine::Text, diffText, "bgRect/");
    PARTS(engine::Image, difficulty, "bgRect/");
    PART(FlipButton, questOptionBtn, "bgRect/");
    PART(FlipButton, retireBtn, "bgRect/");
};
