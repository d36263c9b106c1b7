#pragma once

#include <vector>

#include "engine/Canvas.h"
#include "home/clan/ClanScreen.h"
#include "home/town/ListScreenCtrl.h"
#include "masterdata/JobRows.h"
#include "ui/LimitedScrollItem.h"

class TableContainer;

namespace Ostravins {
enum class ClanLearningSkillCategory : int { ActiveSkill = 1, PassiveSkill, ClanSkill };
}

/// Something that a clan can learn.
class ClanSkillListItem : public LimitedScrollItem {
public:
    /// What has no rows leaves the texts as they were.
    void SetData(const TableContainer& tables, std::uint32_t id, std::uint32_t level,
                 Ostravins::ClanLearningSkillCategory category);

private:
    PART(engine::Image, background);
    PART(engine::Text, levelText);
    PART(engine::Text, skillName);
    PART(engine::Text, skillDesc);
    PART(engine::Text, requestText);
    PART(engine::Text, requestCount);
    PART(engine::Text, needCsp);
};

/// What the clan can learn. It is only looked at: clans have no skill points yet.
class HomeClanSkillSelect : public ClanScreen {
public:
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override { skillList->UpdateLogic(); }
    LimitedScrollList* ScrollList() const { return skillList; }

private:
    void SetLearningSkillList(const TableContainer& container);
    void SettingLearningSkill(ClanSkillListItem& listItem, int index);

    PART(LimitedScrollList, skillList);
    PART(engine::Text, cspText);
    PART(engine::Text, cspValue);
    PART(FlipButton, resetButton);
    std::vector<Ostravins::Master::ClanLearningSkillList> learningSkillList;
};

class HomeClanSkillSelectCtrl : public ListScreenCtrl<HomeClanSkillSelect> {
public:
    HomeClanSkillSelectCtrl();
};
