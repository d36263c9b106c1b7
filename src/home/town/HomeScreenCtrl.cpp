#include "home/town/HomeScreenCtrl.h"

#include "app/AssetLoadManager.h"
#include "engine/Assets.h"
#include "framework/CRC32.h"
#include "gameplay_common/MessageText.h"

namespace {
bool IsFullPath(const std::string& name) { return name.find('/') != std::string::npos; }
}  // namespace

void HomeScreenCtrlBase::OnInitializeHeaderSetting() {
    UIControllerBase::OnInitializeHeaderSetting();
    headerSetting->ReturnActive = setup.HasReturn;
    headerSetting->TitleActive = !setup.Title.empty();
    if (headerSetting->TitleActive) headerSetting->TitleMsg = MessageText(setup.Title);
}

void HomeScreenCtrlBase::OnLoadStart() {
    assetLoadManager->LoadAsyncFromResources(setup.MainUI);
    for (const std::string& name : setup.Templates) assetLoadManager->LoadAsyncFromResources(name, IsFullPath(name));
}

bool HomeScreenCtrlBase::OnLoading() { return IsWaiting() || !assetLoadManager->IsFinish(); }

void HomeScreenCtrlBase::OnInitializeObject() {
    CreateMainUI();
    if (!mainUI) return;
    HandOverArguments();
    mainUI->Init(Home());
}

void HomeScreenCtrlBase::OnDelete() {
    assetLoadManager->UnloadResources(setup.MainUI);
    for (const std::string& name : setup.Templates) assetLoadManager->UnloadResources(name, IsFullPath(name));
    UIControllerBase::OnDelete();
}

std::shared_ptr<engine::Template> HomeScreenCtrlBase::Template(const std::string& name) const {
    return assetLoadManager->GetResource(name);
}
