#include "home/clan/HomeClanSearch.h"

#include "engine/Assets.h"
#include "engine/Strings.h"
#include "engine/Translated.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/clan/ClanRequests.h"
#include "home/town/HomeShare.h"
#include "home/town/SceneHome.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "webapi/Clan.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Player.h"

REGISTER_TEMPLATE("UI/Home/HomeClanSearch", HomeClanSearch)
REGISTER_TEMPLATE("UI/Home/HomeClanSearchListItem", HomeClanSearchListItem)

using namespace Ostravins::WebApi::Clan;
namespace Player = Ostravins::WebApi::Player;

namespace {
constexpr const char* rowName = "UI/Home/HomeClanSearchListItem";
}

void HomeClanSearchListItem::ClanDataSet(const Ostravins::WebApi::Container::ClanList& clan, engine::Action onJoin) {
    joinBtn->SetButtonText(engine::Translated(ClanRequests::Instance()->AskedClan() == clan.clAid ? "申請中" : "申請"));
    joinBtn->Setup(engine::Bind(this, [onJoin = std::move(onJoin)] { onJoin(); }));
    Ostravins::OstravinsSystemUtil::SetButtonEnabled(*joinBtn, MyClanId() == 0);  // one clan at a time
    clanName->SetText(PlainText(clan.clName));
    greeting->SetText(PlainText(clan.greeting));
    menberNum->SetText(engine::FormatText(engine::Translated("人数 {0}/{1}"), clan.members, 0));
}

void HomeClanSearch::Init(SceneHome* homeScene) {
    ClanScreen::Init(homeScene);
    noneText->SetText(engine::Translated("クランが見つかりません。"));
    researchBtn->SetButtonText(MessageText("Msg_Guild_10000701"));
    researchBtn->Setup(engine::Bind(this, &HomeClanSearch::SearchAgain));
    ShowClans();
    scroll->SetListOutPos();
}

void HomeClanSearch::ShowClans() {
    scroll->SetScrollPos(1);
    scroll->Fill<HomeClanSearchListItem>(
        *engine::Resources::Load<engine::Template>(rowName), static_cast<int>(clanList.size()),
        engine::Bind(this, [this](HomeClanSearchListItem& row, int index) {
            const auto& clan = clanList[static_cast<std::size_t>(index)];
            row.ClanDataSet(clan, engine::Bind(this, [this, id = clan.clAid] { OnJoin(id); }));
        }));
    NoneActive();
}

void HomeClanSearch::NoneActive() { nonePanel->Object()->SetActive(clanList.empty()); }

/// Only his own record tells whether a clan has taken him meanwhile.
void HomeClanSearch::SearchAgain() {
    constexpr std::uint32_t userRequestId = 1;
    if (MyClanId() != 0) return SearchAction()();
    join.SendAndStore<Player::PlayerCheckResponse>(
        this, [](auto received, auto failed) { Player::Check({userRequestId}, received, failed); },
        [this](const Player::PlayerCheckResponse* answer) {
            if (answer) answer->user.clAid == 0 ? SearchAction()() : OnJoin(answer->user.clAid);
        });
}

/// Some take everybody at once, and others may have taken him since he came to the hall.
void HomeClanSearch::OnJoin(std::uint32_t clAid) {
    join.SendAndStore<ClanJoinResponse>(
        this, [clAid](auto received, auto failed) { ClanJoin(clAid, received, failed); },
        [this, clAid](const ClanJoinResponse* answer) {
            if (!answer) return;
            if (MyClanId() != 0) return home->ToClan();
            ClanRequests::Instance()->SetAskedClan(clAid);
            scroll->RefreshItems();
            OnJoinCallback();
        });
}

void HomeClanSearch::OnJoinCallback() {
    HomeShare::Dialog(*home)->OpenMessageSingleDialog(
        engine::Translated("クエスト申請"), engine::Translated("加入申請を送りました。"), "OK", 0, DialogKey::None);
}

HomeClanSearchCtrl::HomeClanSearchCtrl()
    : ClanScreenCtrl({.MainUI = "HomeClanSearch", .Mask = MaskType::Alpha60, .Templates = {rowName}}, "クラン検索") {}

void HomeClanSearchCtrl::OnLoadStart() {
    ClanScreenCtrl::OnLoadStart();
    ClanSearch();
}

void HomeClanSearchCtrl::HandOver(HomeClanSearch& ui) {
    ui.SetClanList(clanList);
    ui.SetSearchAction(engine::Bind(this, &HomeClanSearchCtrl::ClanSearch));
}

void HomeClanSearchCtrl::ClanSearch() {
    search.Send<ClanSearchResponse>(
        this,
        [](auto received, auto failed) {
            Ostravins::WebApi::Clan::ClanSearch(0, engine::Absent, engine::Absent, 0, 0, received, failed);
        },
        [this](const ClanSearchResponse* answer) {
            if (!answer) return;
            Ostravins::Database::ClientDatabase::MyClan()->SetClanLists(answer->clanlist);
            clanList = answer->clanlist;
            if (!mainUI) return;
            MainUI()->SetClanList(clanList);
            MainUI()->ShowClans();
        });
}
