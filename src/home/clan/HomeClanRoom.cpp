#include "home/clan/HomeClanRoom.h"

#include "engine/Assets.h"
#include "home/clan/ClanStatusUI.h"
#include "home/town/SceneHome.h"
#include "ui/CommonUIHeader.h"
#include "ui/FlipButton.h"
#include "webapi/Clan.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("UI/Home/HomeClanRoom", HomeClanRoom)
REGISTER_TEMPLATE("UI/Home/HomeClanInfo", HomeClanInfo)

void HomeClanRoom::Init(SceneHome* homeScene) {
    ClanScreen::Init(homeScene);
    SetHeaderTitleActive(true, CommonHeaderTitle_TitleType::ClanRoom);
    statusUI->Init();
}

HomeClanRoomCtrl::HomeClanRoomCtrl()
    : ClanScreenCtrl({.Place = GroupType::Clan, .MainUI = "HomeClanRoom", .HasReturn = false}, "クランルーム") {}

void HomeClanRoomCtrl::OnBackKey() { Home()->ToHomeMain(true); }

void HomeClanInfo::Init(SceneHome* homeScene) {
    ClanScreen::Init(homeScene);
    Ostravins::WebApi::Container::ClanDetail clan;
    Ostravins::Database::ClientDatabase::MyClan()->GetClanDetail(clan);
    clanStatus->Init();
    greeting->SetText(PlainText(clan.greeting));
    SetUp(mngBtn, "管理", engine::Bind(home, &SceneHome::ToClanManage));
    SetUp(leaveBtn, "脱退", engine::Bind(this, [this] {
              Ask("脱退確認", "脱退してもよろしいですか?", engine::Bind(this, &HomeClanInfo::OnLeave));
          }));
}

void HomeClanInfo::OnLeave() {
    using namespace Ostravins::WebApi::Clan;
    leave.SendAndStore<ClanLeaveResponse>(
        this, [](auto received, auto failed) { ClanLeave(MyClanId(), received, failed); },
        [this](const ClanLeaveResponse* answer) {
            if (!answer) return;
            Ostravins::Database::ClientDatabase::MyClan()->SetClanDetail(answer->clandetail);  // none
            clanStatus->SetStatus();
        });
}

HomeClanInfoCtrl::HomeClanInfoCtrl()
    : ClanScreenCtrl({.Place = GroupType::Clan, .MainUI = "HomeClanInfo", .Mask = MaskType::Alpha60}, "クラン情報") {}
