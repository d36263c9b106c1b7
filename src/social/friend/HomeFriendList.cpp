#include "social/friend/HomeFriendList.h"

#include <algorithm>

#include "app/GameRecoveryManager.h"
#include "battle/hud/BattleUI.h"
#include "battle/scene/BattleCompany.h"
#include "battle/scene/BattleSceneManager.h"
#include "engine/Assets.h"
#include "gameplay_common/Friendship.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/hall/HomeExtraManager.h"
#include "home/town/HomeUIGuildGroup.h"
#include "home/town/SceneHome.h"
#include "masterdata/BattleRows.h"
#include "masterdata/TableContainer.h"
#include "realtime/SocialMessages.h"
#include "social/friend/HomeFriendListItem.h"
#include "social/profile/ProfileUI.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIHeader.h"
#include "ui/CommonUIProfile.h"
#include "ui/HelpButton.h"
#include "ui/HomeHeaderTitleAttachment.h"
#include "webapi/Friend.h"
#include "webapi/User.h"

REGISTER_TEMPLATE("UI/Home/HomeFriendList", HomeFriendList)

using namespace Ostravins;
using Database::ClientDatabase;

namespace {

constexpr const char* rowName = "UI/Home/HomeFriendListItem";

struct Texts {
    const char *title, *none;
};
Texts TextsOf(FriendDispType type) {
    switch (type) {
        case FriendDispType::Request: return {"Msg_Friend_10003062", "Msg_Friend_10004201"};
        case FriendDispType::NG: return {"Msg_Friend_10003063", "Msg_Friend_10007300"};
        default: return {"Msg_Friend_10003061", "Msg_Friend_10004202"};
    }
}

}  // namespace

void HomeFriendList::Init(SceneHome* homeScene) {
    home = homeScene;
    tables = home->TableContainer();
    jobSprites = home->GetSpriteScriptable(SceneHome::IconType::JobIcon);
    battleObjRoot->Object()->SetActive(false);
    Object()->SetActive(true);
    SetHeaderProfileActive();
    SetHeaderTitleMsg(MessageText(TextsOf(Type()).title));
    SetHeaderSortActive(Type() == FriendDispType::List);
    SetHeaderAttachmentActive(Type() == FriendDispType::List);
    home->SetCommonBackground(SceneHome::CommonBgType::HideBlack, true);
    helpButton->SetButtonText(MessageText("Msg_Friend_10001300"));
    helpButton->Setup(engine::Bind(this, [this] { home->ToFriendSearch(); }));
    InitBody();
    SetSideInStartPosition();
}

void HomeFriendList::Finish(SceneHome*) {
    home->SetCommonBackground(SceneHome::CommonBgType::HideBlack, false);
    sortFilter->Finish();
    SetOriginalPosition();
}

HomeFriendSortFilter::Users HomeFriendList::StoredUsers() const {
    engine::List<User> stored{};
    if (Type() == FriendDispType::NG) ClientDatabase::MyNgUserList()->GetUserDatas(stored);
    else ClientDatabase::MyFriend()->GetFittingUserDatas(Type(), stored);
    return {stored.begin(), stored.end()};
}

void HomeFriendList::InitBody() {
    HomeFriendSortFilter::Users users = StoredUsers();
    sortFilter->SetSortFriends(engine::Bind(this, [this](const HomeFriendSortFilter::Users& sorted) {
        friendList->SetScrollPos(1);
        isResorted = true;
        FriendsListUpdate(sorted);
    }));
    sortFilter->Init();
    sortFilter->SetFriends(users);
    if (IsSorted()) SetHeaderSortEnable(!users.empty());
    const bool isChosen = battle && (isResorted || sortFilter->GetIsOnFilter());
    if (Type() == FriendDispType::Request && !isChosen)  // the latest first, until he sorts them
        std::ranges::sort(
            users, [](const User& a, const User& b) { return a.tRcv != b.tRcv ? a.tRcv > b.tRcv : a.uID < b.uID; });
    else if (IsSorted()) users = sortFilter->SortFriends();
    FriendsListUpdate(users);
    friendList->SetListOutPos();
}

void HomeFriendList::FriendsListUpdate(const HomeFriendSortFilter::Users& users) {
    constexpr std::uint32_t countSize = 25, limitSize = 20;
    friends = users;
    if (IsSorted()) {
        SetHeaderSortMsg(sortFilter->SortText());
        SetHeaderRefineOn(sortFilter->GetIsOnFilter());
    }
    friendList->Fill<HomeFriendListItem>(
        *engine::Resources::Load<engine::Template>(rowName), static_cast<int>(friends.size()),
        engine::Bind(this, &HomeFriendList::GetFriendData));
    Master::SystemDefinesMaster defines;
    tables->GetSystemDefines(defines);
    friendValue->Object()->Parent()->SetActive(Type() != FriendDispType::Request);
    friendValue->SetText(GameMessageUtil::GetFractionMessage(
        std::to_string(friends.size()), countSize, std::to_string(defines.FriendCount), limitSize));
    noneText->SetText(MessageText(TextsOf(Type()).none));
    noneText->Object()->SetActive(friends.empty());
    helpButton->Object()->SetActive(!battle && Type() != FriendDispType::NG);
}

void HomeFriendList::GetFriendData(HomeFriendListItem& row, int index) {
    const auto at = static_cast<std::size_t>(index);
    row.FriendDataUpdate(friends[at], Type(), *tables, jobSprites);
    row.SetButtonAction(engine::Bind(this, [this, at](std::uint32_t request) { ToProfile(at, request); }));
}

void HomeFriendList::OnSort() {
    if (sortFilter->IsOpen()) sortFilter->Cancel();
    else sortFilter->Open();
}

// --- the profile, where everything is done

void HomeFriendList::ToProfile(std::size_t index, std::uint32_t request) {
    User& user = friends[index];
    if (request == static_cast<std::uint32_t>(FriendDispType::Request)) return Accept(user);
    if (battle) return ToBattleProfile(user, request);
    engine::List<WebApi::Container::UserJob> jobs{};
    engine::List<WebApi::Container::UserMedal> medals{};
    engine::List<WebApi::Container::UserSkill> skills{};
    const auto read = [&](const auto* cell) {
        cell->GetUserJobs(jobs);
        cell->GetUserMedals(medals);
    };
    if (Type() == FriendDispType::NG) {
        read(ClientDatabase::MyNgUserList());
    } else {
        read(ClientDatabase::MyFriend());
        ClientDatabase::MyFriend()->GetUserSkills(skills);
    }
    CommonUIProfile* profile = CommonUI::Instance()->CommonProfileUI();
    profile->OpenHomeProfile(
        home, user, OstravinsSystemUtil::FindUserIdJobDatas(user.uID, jobs),
        OstravinsSystemUtil::FindUserIdMedalDatas(user.uID, medals),
        OstravinsSystemUtil::FindUserIdSkillDatas(user.uID, skills), false, nullptr, nullptr, nullptr, request, true);
    // Opening forgets the one before.
    profile->ProfileUI()->SetFriendListUpdateCallback(engine::Bind(this, [this, profile](const User& changed) {
        UpdateBody(changed);
        profile->ProfileUI()->CloseCallBack()();
    }));
    if (Type() != FriendDispType::NG) NewClear(user);
}

void HomeFriendList::Accept(const User& user) {
    if (battle) return battle->BattleCompany()->AcceptFriend(user.uID, engine::Bind(this, &HomeFriendList::ShowRest));
    friendAnswer.Accept(user.uID, engine::Bind(this, [this, changed = user]() mutable {
                            changed.fState = static_cast<std::uint32_t>(FriendStateOf(changed.uID));
                            UpdateBody(changed);
                        }));
}

// --- in a battle

void HomeFriendList::OpenInBattle(BattleSceneManager& bsm, engine::Action closeCallback) {
    battle = &bsm;
    tables = bsm.TableContainer();
    jobSprites = bsm.BattleUI()->GetIconScriptable(BattleUI::AssetType::JobIcon);
    closeCallbackForBattle = std::move(closeCallback);
    battleCloseBtn->SetButtonText(MessageText("Msg_Public_10001700"));
    battleCloseBtn->Setup(engine::Bind(this, &HomeFriendList::OnBackKeyForBattle));
    Object()->SetActive(true);
    CommonUIHeader* header = CommonUI::Instance()->CommonHeader();
    header->SetPositionY(CommonUIHeader::PositionType::Top);
    header->SetTitleActive(true, CommonHeaderTitle_TitleType::Normal);
    header->Title()->SetText(MessageText(TextsOf(Type()).title));
    header->Title()->ActivateAttachment<HomeHeaderSortInfo>()->SetAlignType(HomeHeaderSortInfo_AlignType::Sort);
    header->SetSortButtonAction(engine::Bind(this, &HomeFriendList::OnSort));
    header->SetSortBtnMsg(CommonUIHeader::SortBtnMsgType::Sort);
    header->SetSortButtonActive(true);
    header->SetOriginalPosition();
    friendList->SetScrollPos(1);
    isResorted = false;
    overBattle = ::OpenWindow(Object(), engine::Bind(this, &HomeFriendList::OnBackKeyForBattle),
                              engine::Bind(this, &HomeFriendList::LeaveBattle), ::OpenWindow::Layer::BelowHeader);
    InitBody();
    friendList->InList(nullptr);
}

/// In the town its screen steps it.
void HomeFriendList::OnFrame() {
    if (battle) UpdateLogic();
}

void HomeFriendList::LeaveBattle() {
    overBattle.Leave();
    Object()->SetActive(false);
    CommonUIHeader* header = CommonUI::Instance()->CommonHeader();
    header->Clear();
    header->SetPositionY(CommonUIHeader::PositionType::Default);
}

void HomeFriendList::OnBackKeyForBattle() {
    LeaveBattle();
    closeCallbackForBattle();
}

void HomeFriendList::ToBattleProfile(const User& user, std::uint32_t request) {
    engine::List<WebApi::Container::UserMedal> medals{};
    ClientDatabase::MyFriend()->GetUserMedals(medals);
    const BattleFriendActionType type =
        request == static_cast<std::uint32_t>(FriendDispType::RequestNG)
            ? BattleFriendActionType::Refuse
            : BattleFriendActionType::None;
    // Whoever was answered is gone from the list, which lies open below.
    battle->BattleUI()->OpenProfileFriendAction(user, OstravinsSystemUtil::FindUserIdMedalDatas(user.uID, medals), type,
                                                engine::Bind(this, &HomeFriendList::ShowRest), nullptr);
}

void HomeFriendList::ShowRest() {
    InitBody();
    friendList->InList(nullptr);
}

/// The mark on the screen stays until the list is built anew.
void HomeFriendList::NewClear(User& user) {
    if (std::exchange(user.nu, 0u) != 0) ClientDatabase::MyFriend()->OverwriteUserDatas({user});
}

void HomeFriendList::UpdateBody(const User& changed) {
    if (auto* hall = home->GetUIManager()->GetCurGroup<HomeUIGuildGroup>())
        hall->GetExtraManager()->UpdateExtraUserFState(changed);
    auto lock = std::make_shared<InputMask::Lock>(InputMask::LockType::NoneImage);
    friendList->OutList(engine::Bind(this, [this, lock] {
        InitBody();
        friendList->InList(engine::Bind(this, [lock] { lock->Release(); }));
    }));
}
