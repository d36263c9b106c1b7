#include "engine/Unbuilt.h"
#include "home/town/SceneHome.h"

void SceneHome::ToPalette(HomePaletteEditCtrl_ViewType, engine::Action) { engine::Unbuilt(); }
void SceneHome::ToPaletteSelect(std::uint32_t, const std::function<void(HomePaletteSelectListCtrl&)>&) {
    engine::Unbuilt();
}
std::shared_ptr<HomePaletteEditCtrl> SceneHome::ResumePalette() {
    engine::Unbuilt();
    return nullptr;
}
