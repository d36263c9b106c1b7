#pragma once

#include "home/town/HomeUILevel.h"
#include "home/town/ScreenModes.h"

/// The raids inside another level.
class LevelHomeRaidSelect : public HomeUILevel {
public:
    using Scene = LevelHomeRaidSelect_Scene;
    LevelHomeRaidSelect();
    void InitStageSelect(SceneHome* home, Scene scene, int index);

protected:
    void OnLoadStart() override;
};
