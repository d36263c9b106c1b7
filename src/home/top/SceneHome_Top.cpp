/*
 * Leads into the town's top screen: two methods open HomeGuildTopCtrl after resetting camera
 * flags, and the third opens the tutorial's screen instead.
 */
#include "home/top/HomeGuildTopCtrl.h"
#include "home/town/SceneHome.h"

void SceneHome::ToHomeMain(bool reloadGroup) {
    // While that screen stays, nothing is reset or reloaded, even with reloadGroup set.
    if (uiManager->IsStaying<HomeGuildTopCtrl>()) return;
    SetIsWorldModeCamera(false);
    SetIsEquipChanged(false);
    SetIsQuestMasterZoom(false);
    EntryTop<HomeGuildTopCtrl>(reloadGroup);
}

void SceneHome::ToHomeMainFromBanner(const Banner& banner, bool reloadGroup) {
    SetIsWorldModeCamera(false);
    SetIsQuestMasterZoom(false);
    EntryTop<HomeGuildTopCtrl>(reloadGroup, [&](HomeGuildTopCtrl& screen) { screen.SetBannerData(banner); });
}

void SceneHome::ToTutorialHomeMain() { EntryUI<HomeTutorialGuildTopCtrl>(UIControllType::Close); }
