#pragma once

#include "battle/players/LevelUpParam.h"
#include "framework/CustomBehaviour.h"

class BattleUI;

/// Tells of a new level: a banner, the battle power, the gains, and then what was learnt and opened. A party panel has
/// a small one with the banner only.
class BattleLevelUp : public Tavro::CustomBehaviour {
public:
    using LevelUpParam = BattleLevelUp_LevelUpParam;
    enum class MainAnimStep : int { BattlePowerAnimStart, ParamViewStart };
    enum class BattlePowerAnimStep : int { TextViewStart, TextViewEnd };

    void Init();
    void StartSequence(const LevelUpParam& param, BattleUI* battleUI, engine::Action onFinished);
    void StartMiniSequence();
    void Hide();
};
