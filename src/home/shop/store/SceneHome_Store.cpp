#include "home/shop/store/HomeShopCrystal.h"
#include "home/town/SceneHome.h"

using Ostravins::ShopCategory;

void SceneHome::ToShopCrystalTop() { EntryUI<HomeShopCrystalTopCtrl>(UIControllType::InvisibleSuspend); }

void SceneHome::ToShopCrystal() {
    EntryUI<HomeCrystalShopCtrl>(UIControllType::InvisibleSuspend, [](HomeCrystalShopCtrl& screen) {
        screen.SetCategory(ShopCategory::Crystal);
    });
}

void SceneHome::ToShopGold() {
    EntryUI<HomeCrystalShopCtrl>(
        UIControllType::InvisibleSuspend, [](HomeCrystalShopCtrl& screen) { screen.SetCategory(ShopCategory::Gold); });
}
