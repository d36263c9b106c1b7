#pragma once

#include <memory>

#include "gameplay_common/ServerCall.h"
#include "home/temple/HomeSpResetPopup.h"
#include "home/temple/JobSkillList.h"
#include "home/town/ListScreenCtrl.h"

class BattleAnim;
class TempleSkillSelectListItem;

/// The skills of a job, to be learned or only to be looked at.
class HomeTempleSkillSelect : public HomeBaseUI {
public:
    void SetJob(std::uint32_t jID, bool isLearning, std::shared_ptr<engine::Template> icon,
                std::shared_ptr<engine::Template> newIcon);
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override { skillList->UpdateLogic(); }
    void Finish(SceneHome* homeScene) override;
    LimitedScrollList* ScrollList() const { return skillList; }

private:
    void SetJobSkill();
    void SetSpPoint(std::uint32_t sp, bool isTweenAnim);
    void GetSkillFromScrollIndex(TempleSkillSelectListItem& row, int index);
    void SelectSkill(std::size_t index);
    void OpenReset();
    void SpResetApi();

    PART(engine::Text, jobName);
    PART(engine::Text, spText);
    PART(engine::Text, spValue);
    PART(FlipButton, resetButton);
    PART(LimitedScrollList, skillList);
    PART(HomeSpResetPopup, spResetPopup);
    PART(engine::SceneObject, newIconRoot);
    std::shared_ptr<engine::Template> skillIconPrefab, newIconPrefab;
    engine::Ref<BattleAnim> newIconAnim;  // all new marks blink with it
    engine::Ref<SceneHome> home;
    std::uint32_t selectJID = 0, sPoint = 0;
    bool isLearningBtn = false;
    std::vector<JobSkillData> jobSkillList;
    ServerCall reset;
};

class HomeTempleSkillSelectCtrl : public ListScreenCtrl<HomeTempleSkillSelect> {
public:
    HomeTempleSkillSelectCtrl();
    void OnInitializeObject() override;
    void OnEnterAnimateStart() override;
    void OnExitAnimateFinish() override;
    void OnBackKey() override;
    PROPERTY(std::uint32_t, selectJID, 0)
    PROPERTY(bool, IsLearningBtn, false)

protected:
    void HandOver(HomeTempleSkillSelect& ui) override;
};
