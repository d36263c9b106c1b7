#include "home/shop/gacha/HomeGachaDetail.h"
#include "home/shop/gacha/HomeGachaTop.h"
#include "home/town/SceneHome.h"

void SceneHome::ToGacha() { EntryTop<HomeGachaTopCtrl>(); }

void SceneHome::ToGachaDetail(std::uint32_t gachaGroupId, bool isTutorial) {
    EntryUI<HomeGachaDetailCtrl>(UIControllType::InvisibleSuspend, [=](HomeGachaDetailCtrl& screen) {
        screen.SetData(gachaGroupId, isTutorial);
    });
}
