#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/myroom/shared/HomeShopBoxExtension.h"
#include "home/shop/HomeShopItem.h"
#include "home/shop/HomeShopTop.h"
#include "home/town/SceneHome.h"

void SceneHome::ToShop() {
    constexpr auto shop = OstravinsSystemUtil_FacilityAdvType::Shop;
    if (Ostravins::OstravinsSystemUtil::IsFacilityFirstADV(*TableContainer(), shop))
        return ToAdventureAndRemoveUI(static_cast<std::uint32_t>(shop), shop);
    EntryTop<HomeShopTopCtrl>();
}
void SceneHome::ToShop(const Banner& banner) {
    EntryTop<HomeShopTopCtrl>(true, [&](HomeShopTopCtrl& screen) { screen.SetBData(banner); });
}
void SceneHome::ToShopItem(Ostravins::ShopType type) {
    EntryUI<HomeShopItemCtrl>(
        UIControllType::InvisibleSuspend, [type](HomeShopItemCtrl& screen) { screen.SetType(type); });
}
void SceneHome::ToShopBox() { EntryUI<HomeShopBoxExtensionCtrl>(UIControllType::InvisibleSuspend); }
