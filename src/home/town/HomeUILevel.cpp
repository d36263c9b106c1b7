#include "home/town/HomeUILevel.h"

#include "engine/Assets.h"
#include "home/town/SceneHome.h"
#include "ui/HomeBaseUI.h"

void HomeUILevel::OnLoadStart() {
    if (!mainUI && !uiResourceFileName.empty()) SetResourceRequest(uiResourceFileName, false);
}

void HomeUILevel::OnLoading() {
    if (resources.IsFinish()) SetLoadComplete();
}

void HomeUILevel::OnFinalize() { mainUI = nullptr; }

void HomeUILevel::CreateMainUi() {
    if (mainUI) return;
    if (const auto uiResource = GetResource(uiResourceFileName)) mainUI = uiResource->Make<HomeBaseUI>();
}

void HomeUILevel::InitObjects(SceneHome* home) {
    if (!mainUI) return;
    mainUI->SetParent(home->MainUiRoot());
    mainUI->Init(home);
    home->RequestPlayBgm(BgmId());
}

void HomeUILevel::FinishObjects(SceneHome* home, bool) {
    if (mainUI) mainUI->Finish(home);
}

void HomeUILevel::ToChangeUILevel(SceneHome*, engine::Action callback) {
    mainUI->OutObjects(engine::Bind(this, [this, callback = std::move(callback)] {
        mainUI->Object()->SetActive(false);
        callback();
    }));
}

void HomeUILevel::ComebackUILevel(SceneHome*, engine::Action callback) {
    mainUI->Object()->SetActive(true);
    mainUI->InObjects(std::move(callback));
}
