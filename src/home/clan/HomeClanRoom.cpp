#include "home/clan/HomeClanRoom.h"

#include "engine/Assets.h"
#include "engine/Translated.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/clan/ClanRequests.h"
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
    ClanRequests::Instance()->Read();  // he may have founded it just now
}

HomeClanRoomCtrl::HomeClanRoomCtrl()
    : ClanScreenCtrl({.Place = GroupType::Clan, .MainUI = "HomeClanRoom", .HasReturn = false}, "クランルーム") {}

void HomeClanRoomCtrl::OnBackKey() { Home()->ToHomeMain(true); }

void HomeClanInfo::Init(SceneHome* homeScene) {
    ClanScreen::Init(homeScene);
    clanStatus->Init();
    guildLeaderText->SetText(engine::Translated("ギルドリーダー"));
    recruitText->SetText(engine::Translated("募集設定"));
    SetUp(mngBtn, "管理", engine::Bind(home, &SceneHome::ToClanManage));
    SetUp(leaveBtn, "脱退", engine::Bind(this, [this] {
              Ask("脱退確認", "脱退してもよろしいですか?", engine::Bind(this, &HomeClanInfo::OnLeave));
          }));
    ShowClan();
}

/// Who has left his clan stays here, and can do nothing more in it.
void HomeClanInfo::ShowClan() {
    Ostravins::WebApi::Container::ClanDetail clan;
    Ostravins::Database::ClientDatabase::MyClan()->GetClanDetail(clan);
    clanStatus->SetStatus();
    greeting->SetText(clan.clAid != 0 ? PlainText(clan.greeting) : MessageText("MsgClanLeft"));
    for (FlipButton* button : {mngBtn.Get(), leaveBtn.Get()})
        Ostravins::OstravinsSystemUtil::SetButtonEnabled(*button, clan.clAid != 0);
    Ostravins::OstravinsSystemUtil::SetButtonEnabled(*recruitBtn, false);  // there is nothing to set yet
}

void HomeClanInfo::OnLeave() {
    using namespace Ostravins::WebApi::Clan;
    leave.SendAndStore<ClanLeaveResponse>(
        this, [](auto received, auto failed) { ClanLeave(MyClanId(), received, failed); },
        [this](const ClanLeaveResponse* answer) {
            if (!answer) return;
            Ostravins::Database::ClientDatabase::MyClan()->SetClanDetail(answer->clandetail);  // none
            ClanRequests::Instance()->Read();
            ShowClan();
        });
}

HomeClanInfoCtrl::HomeClanInfoCtrl()
    : ClanScreenCtrl({.Place = GroupType::Clan, .MainUI = "HomeClanInfo", .Mask = MaskType::Alpha60}, "クラン情報") {}
