#include "engine/Unbuilt.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/myroom/shared/HomeShopBoxExtension.h"
#include "home/shop/HomeShopTop.h"
#include "home/town/SceneHome.h"

void SceneHome::ToShop() {
    constexpr auto shop = OstravinsSystemUtil_FacilityAdvType::Shop;
    if (Ostravins::OstravinsSystemUtil::IsFacilityFirstADV(*TableContainer(), shop))
        return ToAdventureAndRemoveUI(static_cast<std::uint32_t>(shop), shop);
    EntryTop<HomeShopTopCtrl>();
}
void SceneHome::ToShop(const Banner&) { EntryTop<HomeShopTopCtrl>(); }
void SceneHome::ToShopItem(Ostravins::ShopType) { engine::Unbuilt(); }
void SceneHome::ToShopBox() { EntryUI<HomeShopBoxExtensionCtrl>(UIControllType::InvisibleSuspend); }
