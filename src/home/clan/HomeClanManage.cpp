#include "home/clan/HomeClanManage.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "engine/Assets.h"
#include "engine/Translated.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/clan/ClanRequests.h"
#include "home/town/HomeShare.h"
#include "ui/BaseToggle.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "webapi/Clan.h"

REGISTER_TEMPLATE("UI/Home/HomeClanManage", HomeClanManage)
REGISTER_TEMPLATE("UI/Home/HomeClanMemberItem", HomeClanMemberItem)

using namespace Ostravins::WebApi::Clan;

namespace {
constexpr const char* rowName = "UI/Home/HomeClanMemberItem";
}

void HomeClanMemberItem::SetData(const Ostravins::WebApi::Container::UserData& member, const Choice& top,
                                 const Choice& bottom) {
    playerName->SetText(PlainText(member.uName));
    for (const auto& [button, choice] : {std::pair(topBtn.Get(), &top), std::pair(bottomBtn.Get(), &bottom)}) {
        button->Object()->SetActive(choice->caption != nullptr);
        if (choice->caption) button->SetButtonText(engine::Translated(choice->caption));
        button->Setup(engine::Bind(this, [action = choice->action] { action(); }));
        Ostravins::OstravinsSystemUtil::SetButtonEnabled(*button, static_cast<bool>(choice->action));
    }
}

void HomeClanManage::Init(SceneHome* homeScene) {
    static constexpr const char* captions[] = {"メンバー", "加入申請", "勧誘中"};
    ClanScreen::Init(homeScene);
    for (std::size_t i = 0; i < tgls.size(); ++i) {
        tgls[i]->SetIsEnableColor(true);
        tgls[i]->SetText(engine::Translated(captions[i]));
        tgls[i]->SetGroup(tabs);
        const bool isShown = tgls[i]->Type() == static_cast<int>(listType);
        tgls[i]->SetIsOn(isShown);
        tgls[i]->SetToggleEnable(isShown);  // also those that were never on
        tgls[i]->SetCallback(engine::Bind(this, [this](int type, bool isOn) {
            if (!isOn) return;
            listType = static_cast<ClanMemberListType>(type);
            OnTglSearch();
        }));
    }
    noneText->SetText(engine::Translated("メンバーが見つかりません。"));
    ShowMembers();
    scroll->SetListOutPos();
}

/// The next visit begins with the members.
void HomeClanManage::Finish(SceneHome* homeScene) {
    ClanScreen::Finish(homeScene);
    listType = receivedType = ClanMemberListType::MemberList;
    for (const auto& tab : tgls) tab->SetCallback(nullptr);
    for (const auto& tab : tgls) tab->SetIsOn(tab->Type() == static_cast<int>(listType));
}

void HomeClanManage::OnTglSearch() { Read(listType); }

void HomeClanManage::Read(ClanMemberListType type, std::uint32_t dismissed) {
    const engine::Action then = engine::Bind(this, [this, type, dismissed] {
        receivedType = type;
        InOutList();
        // Everybody is offered what only the leader can do.
        if (std::ranges::count(received, dismissed, &UserData::uID) > 0)
            HomeShare::Dialog(*home)->OpenMessageSingleDialog(
                engine::Translated("クラン管理"), MessageText("Msg_Battle_10017900"), "OK", 0, DialogKey::None);
    });
    if (type == ClanMemberListType::MemberList) GetMemberList()(then);
    if (type == ClanMemberListType::Request) GetPendingList()(then);
}

void HomeClanManage::InOutList() {
    scroll->OutList(engine::Bind(this, [this] {
        scroll->SetScrollPos(1);
        ShowMembers();
        scroll->InList(nullptr);
    }));
}

void HomeClanManage::ShowMembers() {
    // Not before: the rows that still slide out belong to the former ones.
    members = received;
    shownType = receivedType;
    scroll->Fill<HomeClanMemberItem>(*engine::Resources::Load<engine::Template>(rowName),
                                     static_cast<int>(members.size()), engine::Bind(this, &HomeClanManage::ShowRow));
    NoneActive();
}

void HomeClanManage::NoneActive() { nonePanel->Object()->SetActive(members.empty()); }

void HomeClanManage::ShowRow(HomeClanMemberItem& row, int index) {
    const UserData& member = members[static_cast<std::size_t>(index)];
    const auto choice = [this, member](const char* caption, auto open) {
        return HomeClanMemberItem::Choice{caption, engine::Bind(this, [this, member, open] { (this->*open)(member); })};
    };
    switch (shownType) {
        case ClanMemberListType::MemberList: {
            const bool isOwn = member.uID == AppDelegator::Instance()->ConfigInstance()->ViewerID();  // he can leave
            const auto expel = choice("除名", &HomeClanManage::OpenExpulsion);
            return row.SetData(
                member, isOwn ? HomeClanMemberItem::Choice{expel.caption, nullptr} : expel, {"役職変更", nullptr});
        }
        case ClanMemberListType::Request:
            return row.SetData(
                member, choice("承認", &HomeClanManage::OpenApproval), choice("却下", &HomeClanManage::OpenDenial));
        case ClanMemberListType::Invitation: return row.SetData(member, {"取消", nullptr}, {});
    }
}

// --- what becomes of them

void HomeClanManage::OpenApproval(const UserData& user) {
    Ask("承認確認", "承認しますか？", engine::Bind(this, [this, uID = user.uID] { OnApproval(uID); }), user.uName);
}
void HomeClanManage::OpenDenial(const UserData& user) {
    Ask("却下確認", "却下しますか？", engine::Bind(this, [this, uID = user.uID] { OnDenial(uID); }), user.uName);
}
void HomeClanManage::OpenExpulsion(const UserData& user) {
    Ask("除名確認", "除名しますか？", engine::Bind(this, [this, uID = user.uID] { OnExpulsion(uID); }), user.uName);
}

template <class Answer, class Send>
void HomeClanManage::Change(Send send, std::uint32_t uID) {
    call.SendAndStore<Answer>(
        this, [send, uID](auto received, auto failed) { send(MyClanId(), uID, received, failed); },
        [this, uID](const Answer* answer) {
            if (answer) Read(shownType, uID);  // the list that he looks at, whatever tab is on
        });
}

void HomeClanManage::OnApproval(std::uint32_t uID) { Change<ClanApprovalResponse>(ClanApproval, uID); }
void HomeClanManage::OnDenial(std::uint32_t uID) { Change<ClanDenialResponse>(ClanDenial, uID); }
void HomeClanManage::OnExpulsion(std::uint32_t uID) { Change<ClanExpulsionResponse>(ClanExpulsion, uID); }

// --- the controller

HomeClanManageCtrl::HomeClanManageCtrl()
    : ClanScreenCtrl(
          {.Place = GroupType::Clan, .MainUI = "HomeClanManage", .Mask = MaskType::Alpha60, .Templates = {rowName}},
          "クラン管理") {}

void HomeClanManageCtrl::OnLoadStart() {
    ClanScreenCtrl::OnLoadStart();
    GetMemberList(nullptr);
}

void HomeClanManageCtrl::HandOver(HomeClanManage& ui) {
    ui.SetMember(members);
    ui.SetGetMemberList(engine::Bind(this, &HomeClanManageCtrl::GetMemberList));
    ui.SetGetPendingList(engine::Bind(this, &HomeClanManageCtrl::GetPendingList));
}

/// The clan may have changed meanwhile.
void HomeClanManageCtrl::OnResumeStart() {
    MainUI()->SetMember(members);
    ClanScreenCtrl::OnResumeStart();
    GetMemberList(engine::Bind(MainUI(), &HomeClanManage::ShowMembers));
}

void HomeClanManageCtrl::GetMemberList(engine::Action callback) {
    Fetch<ClanMemberResponse>(ClanMember, engine::Bind(this, [this, callback = std::move(callback)] {
                                  members = received;
                                  callback();
                              }));
}

void HomeClanManageCtrl::GetPendingList(engine::Action callback) {
    Fetch<ClanPendingListResponse>(
        ClanPendingList, engine::Bind(this, [this, callback = std::move(callback)] {
            ClanRequests::Instance()->SetWaiting(static_cast<std::uint32_t>(received.size()));
            callback();
        }));
}

template <class Answer, class Send>
void HomeClanManageCtrl::Fetch(Send send, engine::Action callback) {
    call.Send<Answer>(
        this, [send](auto received, auto failed) { send(MyClanId(), received, failed); },
        [this, callback = std::move(callback)](const Answer* answer) {
            if (!answer) return;
            received = answer->clanmembers;
            if (mainUI) MainUI()->SetMember(received);
            callback();
        });
}
