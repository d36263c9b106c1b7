#include "engine/Unbuilt.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/temple/job/HomeTempleUI.h"
#include "home/town/SceneHome.h"

void SceneHome::ToTemple() {
    constexpr auto temple = OstravinsSystemUtil_FacilityAdvType::Temple;
    if (Ostravins::OstravinsSystemUtil::IsFacilityFirstADV(*TableContainer(), temple))
        return ToAdventureAndRemoveUI(static_cast<std::uint32_t>(temple), temple);
    EntryTop<HomeTempleTopCtrl>();
}
void SceneHome::ToTempleReturn() {
    if (uiManager->IsCurCtrlType<HomeTempleTopCtrl>()) return;
    uiManager->ClearStack();
    EntryUI<HomeTempleTopCtrl>(UIControllType::Close);
}
void SceneHome::ToTempleJobSelect() { engine::Unbuilt(); }
void SceneHome::ToTempleJobChange(const Job&) { engine::Unbuilt(); }
void SceneHome::ToTempleJobChangeEffect(const Job&, const Job&) { engine::Unbuilt(); }
