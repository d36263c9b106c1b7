/*
 * Takes the home scene into the palette editor, on to the choice for one slot, and back to the
 * editor.
 */
#include "home/myroom/palette/HomePaletteSelectList.h"
#include "home/town/HomeUIMyRoomGroup.h"
#include "home/town/SceneHome.h"
#include "home/town/ScreenModes.h"

void SceneHome::ToPalette(HomePaletteEditCtrl_ViewType viewType, engine::Action backCallback) {
    const bool isLobby = viewType == HomePaletteEditCtrl_ViewType::Lobby;
    // The lobby view gets a layer of its own, which has to be there before EntryUI puts the screen
    // up.
    if (isLobby) uiManager->AddLayer();
    const auto state = isLobby ? HomeUIMyRoomGroup::BgState::Idle : HomeUIMyRoomGroup::BgState::ZoomAvatar;
    // The lambda borrows viewType and backCallback by reference and moves the latter out, so it
    // must run during this call and just once.
    EntryUI<HomePaletteEditCtrl>(
        UIControllType::InvisibleSuspend, static_cast<std::uint32_t>(state), [&](HomePaletteEditCtrl& screen) {
            screen.SetViewType(viewType);
            screen.SetOnBackCallback(std::move(backCallback));
        });
}

void SceneHome::ToPaletteSelect(std::uint32_t bgState, const std::function<void(HomePaletteSelectListCtrl&)>& prepare) {
    EntryUI<HomePaletteSelectListCtrl>(UIControllType::InvisibleSuspend, bgState, prepare);
}

std::shared_ptr<HomePaletteEditCtrl> SceneHome::ResumePalette() {
    ReturnUI<HomePaletteEditCtrl>();
    return uiManager->GetManagedController<HomePaletteEditCtrl>();
}
