#include "home/info/HomeSystemLoginBonus.h"

#include "engine/Assets.h"
#include "gameplay_common/MessageText.h"
#include "home/notices/HomeLoginBonus.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("UI/Home/HomeSystemLoginBonus", HomeSystemLoginBonus)

namespace {
constexpr const char *windowName = "HomeLoginBonus", *weekName = "HomeLoginBonusWeek",
                     *iconName = "UI/Item/ItemSetIcon", *shineName = "UI/CommonShineLoopRainbowAnim",
                     *glitterName = "UI/CommonGlitterAnim_3";
}

HomeSystemLoginBonusCtrl::HomeSystemLoginBonusCtrl()
    : HomeScreenCtrl({.Place = GroupType::Common,
                      .MainUI = "HomeSystemLoginBonus",
                      .Title = "Msg_System_10010000",
                      .Templates = {windowName, weekName, iconName, shineName, glitterName}}) {}

void HomeSystemLoginBonusCtrl::HandOver(HomeSystemLoginBonus& ui) {
    ui.SetTemplates(
        {Template(windowName), Template(weekName), Template(iconName), Template(shineName), Template(glitterName)});
}

void HomeSystemLoginBonus::Init(SceneHome* homeScene) {
    if (!loginBonus) {
        loginBonus = templates.window->Make<HomeLoginBonus>(root);
        loginBonus->CreateWeeks(*templates.week);
    }
    loginBonus->Init(homeScene, templates.icon, *templates.shine, *templates.glitter);
    loginBonus->SetButtonActive(false);
    const auto* account = Ostravins::Database::ClientDatabase::MyAccount();
    HomeLoginBonus::LoginBonus bonus;
    HomeLoginBonus::LoginData data;
    HomeLoginBonus::Weeks weeks{};
    account->GetLoginBonus(bonus);
    account->GetLoginData(data);
    account->GetWeeklyLoginBonus(weeks);
    loginBonus->SetupSystemMenu(bonus, data, weeks);
    noneText->SetText(MessageText("Msg_System_10010010"));
    noneText->Object()->SetActive(!loginBonus->Object()->IsActiveSelf());
    SetSideInStartPosition();
}

void HomeSystemLoginBonus::Finish(SceneHome*) { SetOriginalPosition(); }
