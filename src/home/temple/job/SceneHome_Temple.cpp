#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/temple/job/HomeTempleJobChange.h"
#include "home/temple/job/HomeTempleJobChangeEffect.h"
#include "home/temple/job/HomeTempleJobSelect.h"
#include "home/temple/job/HomeTempleUI.h"
#include "home/town/SceneHome.h"

void SceneHome::ToTemple() {
    constexpr auto temple = OstravinsSystemUtil_FacilityAdvType::Temple;
    if (Ostravins::OstravinsSystemUtil::IsFacilityFirstADV(*TableContainer(), temple))
        return ToAdventureAndRemoveUI(static_cast<std::uint32_t>(temple), temple);
    EntryTop<HomeTempleTopCtrl>();
}
void SceneHome::ToTempleReturn() {
    if (uiManager->IsStaying<HomeTempleTopCtrl>()) return;
    uiManager->ClearStack();
    EntryUI<HomeTempleTopCtrl>(UIControllType::Close);
}
void SceneHome::ToTempleJobSelect() { EntryUI<HomeTempleJobSelectCtrl>(UIControllType::InvisibleSuspend); }
void SceneHome::ToTempleJobChange(const Job& job) {
    EntryUI<HomeTempleJobChangeCtrl>(UIControllType::InvisibleSuspend, [&](auto& screen) { screen.SetChangeJob(job); });
}
void SceneHome::ToTempleJobChangeEffect(const Job& job, const Job& nowJob) {
    EntryUI<HomeTempleJobChangeEffectCtrl>(UIControllType::Close, [&](auto& screen) {
        screen.SetChangeJob(job);
        screen.SetNowJob(nowJob);
    });
}
