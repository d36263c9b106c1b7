/*
 * Opens the screens of a draw on the home scene: the result's, which gets its data through the
 * callback and is skipped when iID is empty, and the tutorial's.
 */
#include "home/shop/draw/HomeGachaEffect.h"
#include "home/shop/gacha/HomeGachaTop.h"
#include "home/town/SceneHome.h"

void SceneHome::ToGachaEffect(const Ostravins::WebApi::Container::GachaResult& gachaResult) {
    if (gachaResult.iID.empty()) return;  // nothing to show
    EntryUI<HomeGachaEffectCtrl>(
        UIControllType::InvisibleSuspend, [&](HomeGachaEffectCtrl& screen) { screen.SetGachaResult(gachaResult); });
}

void SceneHome::ToTutorialGacha() { EntryUI<HomeTutorialGachaLoad>(UIControllType::Close); }
