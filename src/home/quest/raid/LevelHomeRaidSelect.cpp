#include "home/quest/raid/LevelHomeRaidSelect.h"

#include "home/quest/raid/HomeRaidSelect.h"

LevelHomeRaidSelect::LevelHomeRaidSelect() : HomeUILevel("HomeRaidSelect") {}

void LevelHomeRaidSelect::OnLoadStart() {
    HomeUILevel::OnLoadStart();
    for (const char* name : HomeRaidSelectUI::PanelNames) SetResourceRequest(name, false);
}

void LevelHomeRaidSelect::InitStageSelect(SceneHome* home, Scene scene, int index) {
    static_cast<HomeRaidSelectUI*>(MainUI())->InitStageSelect(
        home, scene, index, engine::Bind(this, [this](const char* name) { return GetResource(name); }));
}
