#pragma once

#include "battle/players/LevelUpParam.h"
#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class BattleAnim;
class BattleUI;
class LevelUpSlideObjController;

/// Tells of a new level: a banner, the battle power, the gains, and then what was learnt and opened. A party panel has
/// a small one with the banner only.
class BattleLevelUp : public Tavro::CustomBehaviour {
public:
    using LevelUpParam = BattleLevelUp_LevelUpParam;
    enum class MainAnimStep : int { BattlePowerAnimStart, ParamViewStart };
    enum class BattlePowerAnimStep : int { TextViewStart, TextViewEnd };

    BattleLevelUp();
    ~BattleLevelUp() override;
    void Init();
    void StartSequence(const LevelUpParam& param, BattleUI* battleUI, engine::Action onFinished);
    void StartMiniSequence();
    void Hide();
    /// Its gains are still on their way.
    bool IsTelling() const { return isToTell; }
    void OnFrame();

private:
    void MainAnimStepCallback(int step);
    void BattlePowerAnimStepCallback(int step);
    void ShowParams();
    void ParamViewEndCallback();
    void Tell();
    void TellSkills() const;
    void TellJobs() const;

    PART(engine::Canvas, canvas, ".");
    PART(engine::SceneObject, levelUpAnimRoot);
    PART(engine::SceneObject, battlePowerAnimRoot);
    PART(engine::Text, battlePower);
    PART(engine::SceneObject, paramRoot);

    engine::Own<LevelUpSlideObjController> paramObjController;
    LevelUpParam curParam;
    engine::Action onFinished;
    engine::Ref<BattleAnim> levelUpAnim, battlePowerAnim;
    engine::Ref<BattleUI> battleUI;
    bool isToTell = false;
};
