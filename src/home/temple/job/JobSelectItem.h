#pragma once

#include <memory>

#include "engine/Canvas.h"
#include "ui/LimitedScrollItem.h"
#include "webapi/PlayerRecords.h"

class BattleAnim;
class ChangeSpriteImage;
class FlipButton;
class ParameterUIController;
class SceneHome;
namespace engine {
class Template;
}
namespace Ostravins::Master {
struct JobList;
}

/// A job in the temple's list: how far the player has brought it, or what he needs to take it.
class JobSelectItem : public LimitedScrollItem {
public:
    using Job = Ostravins::WebApi::Container::Job;

    void Setup(SceneHome* homeScene, const engine::Template& newIconAnimObj, engine::Callback<void(const Job&)> select);
    /// One without a level isn't the player's yet.
    void SetJob(const Job& value, const Ostravins::WebApi::Container::UserMain& user, bool isNew,
                float newIconAnimTime);

private:
    using JobRow = Ostravins::Master::JobList;
    void ShowStatus(const JobRow& row);
    void ShowExperience(const JobRow& row);
    void ShowCondition(const JobRow& row);

    PART(ChangeSpriteImage, bgImage);
    PART(FlipButton, button);
    PART(engine::Image, jobImage);
    PART(engine::Text, nowJobMark, "nowJobRoot/");
    PART(engine::SceneObject, newIconRoot);
    PART(engine::SceneObject, jobStatusRoot);
    PART(engine::Text, jobName, "jobStatusRoot/");
    PART(engine::Text, levelText, "jobStatusRoot/");
    PART(engine::Slider, expSlider, "jobStatusRoot/");
    PART(engine::Text, nextLevelExp, "jobStatusRoot/");
    PART(engine::Text, spText, "jobStatusRoot/");
    PART(engine::Text, spValue, "jobStatusRoot/");
    PART(engine::Text, subEquip, "jobStatusRoot/");
    PART(engine::Text, subEquipCount, "jobStatusRoot/");
    PART(ParameterUIController, jobParamUiCtrl, "jobStatusRoot/");
    PART(engine::SceneObject, jobChangeConditionRoot);
    PART(engine::Text, warningText, "jobChangeConditionRoot/");
    PART(engine::Text, conditionTitle, "jobChangeConditionRoot/");
    PART(engine::Text, conditionDetail, "jobChangeConditionRoot/");

    engine::Ref<SceneHome> home;
    engine::Ref<BattleAnim> newIconAnim;
    Job job;
};
