#include "home/clan/ClanFooterUI.h"

#include "engine/Assets.h"
#include "home/clan/ClanRequests.h"
#include "home/town/SceneHome.h"
#include "ui/FlipButton.h"

REGISTER_TEMPLATE("UI/Home/ClanFooterUI", ClanFooterUI)

void ClanFooterUI::Init(SceneHome* home) {
    toGuild->Setup(engine::Bind(home, [home] { home->ToHomeMain(true); }));
    toClanRoom->Setup(engine::Bind(home, &SceneHome::ToClanRoom));
    toClanInfo->Setup(engine::Bind(home, &SceneHome::ToClanInfo));
    toClanSkill->Setup(engine::Bind(home, &SceneHome::ToClanSkill));
    toClanShop->Setup(engine::Bind(home, &SceneHome::ToClanShop));
    toClanSearch->Setup(engine::Bind(home, &SceneHome::ToClanSearch));
}
