#pragma once

#include "battle/menus/BattleWindowBase.h"

class OptionBody;

/// The options, while a battle runs.
class BattleOptionWindow : public BattleWindowBase {
public:
    void Init(BattleSceneManager& bsm) override;
    void Open(bool doImmediate, engine::Action backCallback) override;
    /// Whichever way it is left, the choices are kept.
    void Close(bool doImmediate) override;
    void Back(bool doImmediate) override;

private:
    PART(engine::SceneObject, optionRoot, "bgRect/");
    engine::Ref<OptionBody> optionObject;
};
