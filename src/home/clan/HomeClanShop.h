/*
 * Declares a clan shop top with two buttons, a goods list, and a controller for each. The list
 * screen exposes its scroll list and drives it from UpdateLogic, while the top screen has nothing
 * of the kind and uses the plain HomeScreenCtrl base.
 */
#pragma once

#include "home/clan/ClanScreen.h"
#include "home/town/ListScreenCtrl.h"
#include "ui/LimitedScrollItem.h"

/// The kinds of goods that a clan offers.
class HomeClanShopTop : public ClanScreen {
public:
    void Init(SceneHome* homeScene) override;

private:
    PART(FlipButton, nomalBtn);
    PART(FlipButton, limitedBtn);
};

class HomeClanShopTopCtrl : public ClanScreenCtrl<HomeScreenCtrl<HomeClanShopTop>> {
public:
    HomeClanShopTopCtrl();
};

class HomeClanShopItem : public LimitedScrollItem {};

/// The goods; there are none yet.
class HomeClanShop : public ClanScreen {
public:
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override { scroll->UpdateLogic(); }
    LimitedScrollList* ScrollList() const { return scroll; }

private:
    PART(LimitedScrollList, scroll);
};

class HomeClanShopCtrl : public ClanScreenCtrl<ListScreenCtrl<HomeClanShop>> {
public:
    HomeClanShopCtrl();
};
