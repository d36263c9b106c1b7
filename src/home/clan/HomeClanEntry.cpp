#include "home/clan/HomeClanEntry.h"

#include "engine/Assets.h"
#include "home/town/SceneHome.h"
#include "ui/FlipButton.h"

REGISTER_TEMPLATE("UI/Home/HomeClanEntry", HomeClanEntry)

void HomeClanEntry::Init(SceneHome* homeScene) {
    ClanScreen::Init(homeScene);
    SetUp(makingBtn, "クラン\n作成", engine::Bind(home, &SceneHome::ToClanMaking));
    SetUp(searchBtn, "クラン\n検索", engine::Bind(home, &SceneHome::ToClanSearch));
}

HomeClanEntryCtrl::HomeClanEntryCtrl()
    : ClanScreenCtrl({.Place = GroupType::Guild, .MainUI = "HomeClanEntry", .Mask = MaskType::Alpha60}, "クラン") {}
