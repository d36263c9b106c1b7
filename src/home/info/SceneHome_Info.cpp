#include "home/info/HomeGameCreditsInfo.h"
#include "home/info/HomeSystemCommonInfo.h"
#include "home/info/HomeSystemCredit.h"
#include "home/info/HomeSystemLoginBonus.h"
#include "home/info/HomeSystemMatchingBonus.h"
#include "home/town/SceneHome.h"

void SceneHome::ToSystemCommonInfo(bool isCommonInfo) {
    EntryUI<SystemHomeCommonInfoCtrl>(UIControllType::InvisibleSuspend, [=](SystemHomeCommonInfoCtrl& screen) {
        screen.SetIsCommonInfo(isCommonInfo);
    });
}
void SceneHome::ToSystemCredit() {
    EntryUI<HomeSystemCreditCtrl>(
        UIControllType::InvisibleSuspend, [](HomeSystemCreditCtrl& screen) { screen.SetIsCredit(true); });
}
void SceneHome::ToSystemCopywriter() {
    EntryUI<HomeSystemCreditCtrl>(
        UIControllType::InvisibleSuspend, [](HomeSystemCreditCtrl& screen) { screen.SetIsCredit(false); });
}
void SceneHome::ToCrystalInfo() { EntryUI<HomeGameCreditsInfoCtrl>(UIControllType::InvisibleSuspend); }
void SceneHome::ToLoginBonus() { EntryUI<HomeSystemLoginBonusCtrl>(UIControllType::InvisibleSuspend); }
void SceneHome::ToMatching() { EntryUI<HomeSystemMatchingBonusCtrl>(UIControllType::InvisibleSuspend); }
