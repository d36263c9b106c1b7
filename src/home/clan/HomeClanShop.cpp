/*
 * Sets up the two clan shop screens and their controllers. The top screen has two buttons, and
 * both lead to the same goods list through SceneHome::ToClanShopSelect. The list screen is filled
 * from a row template that its controller also names.
 */
#include "home/clan/HomeClanShop.h"

#include "engine/Assets.h"
#include "home/town/HomeUIClanGroup.h"
#include "home/town/SceneHome.h"
#include "ui/CommonUIHeader.h"
#include "ui/FlipButton.h"

REGISTER_TEMPLATE("UI/Home/HomeClanShopTop", HomeClanShopTop)
REGISTER_TEMPLATE("UI/Home/HomeClanShop", HomeClanShop)
REGISTER_TEMPLATE("UI/Home/HomeClanShopItem", HomeClanShopItem)

namespace {
constexpr const char *shopTitle = "クランショップ", *rowName = "UI/Home/HomeClanShopItem";
}

void HomeClanShopTop::Init(SceneHome* homeScene) {
    ClanScreen::Init(homeScene);
    SetHeaderTitleActive(true, CommonHeaderTitle_TitleType::ClanRoom);
    SetUp(nomalBtn, "クラン商品", engine::Bind(home, &SceneHome::ToClanShopSelect));
    SetUp(limitedBtn, "限定商品", engine::Bind(home, &SceneHome::ToClanShopSelect));
}

HomeClanShopTopCtrl::HomeClanShopTopCtrl()
    : ClanScreenCtrl({.Place = GroupType::Clan,
                      .MainUI = "HomeClanShopTop",
                      .BgState = static_cast<std::uint32_t>(HomeUIClanGroup::BgState::ZoomSister)},
                     shopTitle) {}

void HomeClanShop::Init(SceneHome* homeScene) {
    ClanScreen::Init(homeScene);
    // The count is 0, so there is no row to set up and nullptr can stand where the row filler
    // would go.
    scroll->Fill<HomeClanShopItem>(*engine::Resources::Load<engine::Template>(rowName), 0, nullptr);
    scroll->SetListOutPos();
}

// Templates names the same row that Init loads, so the two must change together.
HomeClanShopCtrl::HomeClanShopCtrl()
    : ClanScreenCtrl({.Place = GroupType::Clan, .MainUI = "HomeClanShop", .Templates = {rowName}}, shopTitle) {}
