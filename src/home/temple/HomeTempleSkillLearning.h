#pragma once

#include <memory>

#include "engine/Canvas.h"
#include "gameplay_common/ServerCall.h"
#include "home/town/HomeScreenCtrl.h"
#include "webapi/PlayerRecords.h"

class ChangeSpriteImage;
class FlipButton;
class SkillListItem;
class TempleSkillLearningEffect;
namespace Ostravins {
enum class SkillKind : int;
}

/// A skill at one level, alone or beside the level above.
class TempleSkillObj : public Tavro::CustomBehaviour {
public:
    void SetData(const SceneHome& home, const engine::Template& skillIconPrefab, std::uint32_t id, std::uint32_t lv,
                 Ostravins::SkillKind skillKind, bool isAfter);

private:
    PART(ChangeSpriteImage, frame, ".");
    PART(engine::SceneObject, skillIconRoot);
    PART(engine::Text, skillName);
    PART(engine::Text, skillLevel);
    PART(engine::Text, skillDesc);
    PART(engine::Text, coolTimeValue);
    engine::Ref<SkillListItem> skillListItem;
};

/// Asks whether skill points are to be spent on a skill, and spends them.
class HomeTempleSkillLearning : public HomeBaseUI {
public:
    using Skill = Ostravins::WebApi::Container::Skill;
    /// Of the cover on the way back from a learned skill.
    static constexpr float CoverTime = 0.2f;

    void SetData(const Skill& chosen, Ostravins::SkillKind kind, bool isNew,
                 std::shared_ptr<engine::Template> skillIcon, std::shared_ptr<engine::Template> learningEffect);
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override {}
    void Finish(SceneHome* homeScene) override;

private:
    void SkillUpgradeApi();
    void OpenEffect();
    void ReturnSkillSelect();

    PART(engine::Text, jobName);
    PART(engine::Text, spText);
    PART(engine::Text, spValue);
    PART(TempleSkillObj, learningSkillObj);
    PART(TempleSkillObj, beforeTempleSkillObj);
    PART(TempleSkillObj, afterTempleSkillObj);
    PART(engine::Text, message);
    PART(FlipButton, okButton);
    PART(FlipButton, cancelButton);
    std::shared_ptr<engine::Template> skillIconPrefab, effectPrefab;
    engine::Ref<TempleSkillLearningEffect> effect;
    engine::Ref<SceneHome> home;
    Skill skill;
    Ostravins::SkillKind type{};
    bool isLearning = false;
    ServerCall upgrade;
};

class HomeTempleSkillLearningCtrl : public HomeScreenCtrl<HomeTempleSkillLearning> {
public:
    HomeTempleSkillLearningCtrl();
    void SetData(const HomeTempleSkillLearning::Skill& chosen, Ostravins::SkillKind kind, bool isNew);
    void OnInitializeObject() override;

protected:
    void HandOver(HomeTempleSkillLearning& ui) override;

private:
    HomeTempleSkillLearning::Skill skill;
    Ostravins::SkillKind type{};
    bool isLearning = false;
};
