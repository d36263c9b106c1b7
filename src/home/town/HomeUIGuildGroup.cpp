#include "home/town/HomeUIGuildGroup.h"

#include "framework/CRC32.h"
#include "home/hall/HomeExtraManager.h"
#include "home/hall/HomeTopBackground.h"
#include "home/town/HomeUIManager.h"
#include "home/town/SceneHome.h"

namespace {
constexpr float zoomTime = 0.5f;
constexpr std::uint32_t SoundEnvironmentalReqNo = 1100960;
}

HomeUIGuildGroup::HomeUIGuildGroup()
    : TownPlace({"5010100", Tavro::NameId("Msg_System_10010900"), SoundEnvironmentalReqNo}) {}
HomeUIGuildGroup::~HomeUIGuildGroup() = default;

void HomeUIGuildGroup::OnInitialize() {
    extraManager = engine::MakeOwn<HomeExtraManager>();
    isExtraUpdate = false;
}

void HomeUIGuildGroup::SuspendExtra() {
    extraManager->SuspendExtra();
    isExtraUpdate = false;
}
void HomeUIGuildGroup::ResumeExtra() {
    extraManager->UpdateExtraList();
    extraManager->ResumeExtra();
    isExtraUpdate = true;
}

void HomeUIGuildGroup::OnLoadStart() {
    TownPlace::OnLoadStart();
    if (auto* background = uiManager->GetBackground<HomeTopBackground>()) background->LoadObject();
    if (!uiManager->GetSceneHome()->IsEquipChanged()) extraManager->Create();
}

bool HomeUIGuildGroup::OnLoading() {
    const auto* background = uiManager->GetBackground<HomeTopBackground>();
    return !extraManager->CheckFinishCreating() || (background && !background->IsLoadComplete());
}

void HomeUIGuildGroup::OnLoadFinish() {
    extraManager->Setup(uiManager->GetSceneHome(), uiManager->GetBackground<HomeTopBackground>());
    isExtraUpdate = true;
}

void HomeUIGuildGroup::OnMain() {
    if (isExtraUpdate) extraManager->UpdateLogic();
}

void HomeUIGuildGroup::OnFinalize() {
    extraManager->ExecuteDestroy();
    if (auto* background = uiManager->GetBackground<HomeTopBackground>()) background->KillCameraAnim();
    TownPlace::OnFinalize();
}

void HomeUIGuildGroup::OnStartBgState(std::uint32_t state) {
    auto* background = uiManager->GetBackground<HomeTopBackground>();
    if (!background) return;
    SceneHome* home = uiManager->GetSceneHome();
    switch (static_cast<BgState>(state)) {
        case BgState::Idle: return background->ZoomOutInitPosition(home, zoomTime, nullptr, nullptr);
        case BgState::ZoomGuildMaster: return background->ZoomQuestMaster(home, zoomTime, {0, 0, 0}, nullptr, nullptr);
        case BgState::ZoomChef: return background->ZoomChef(home, zoomTime, {0, 0, 0}, nullptr, nullptr);
        case BgState::ZoomLobby: return background->ZoomPlayers(home, zoomTime, {0, 0, 0}, nullptr, nullptr);
        case BgState::Pause: return;
    }
}

void HomeUIGuildGroup::OnFinishBgState(std::uint32_t state) {
    if (static_cast<BgState>(state) != BgState::Idle) return;
    if (auto* background = uiManager->GetBackground<HomeTopBackground>()) {
        background->KillCameraAnim();
        background->UpdateStartCameraPosition();
    }
    SuspendExtra();
}
