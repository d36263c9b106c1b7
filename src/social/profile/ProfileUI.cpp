#include "social/profile/ProfileUI.h"

#include <algorithm>

#include "ui/WidgetSound.h"
#include "battle/hud/BattleUI.h"
#include "battle/menus/SkillListItem.h"
#include "battle/players/AvatarPicture.h"
#include "battle/result/SceneBattleResult.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "engine/Assets.h"
#include "gameplay_common/Friendship.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/GenderType.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/friend/HomeFriendListCtrl.h"
#include "home/friend/HomeFriendSearch.h"
#include "home/town/HomeUIManager.h"
#include "home/town/SceneHome.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "realtime/SocialMessages.h"
#include "social/FriendMark.h"
#include "social/ReleaseEffect.h"
#include "social/profile/ProfileJobStatus.h"
#include "social/profile/ProfileMedalsList.h"
#include "social/profile/ProfilePlayerStatus.h"
#include "social/profile/ProfileSkillList.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIProfile.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "ui/LimitedScrollListGrid.h"
#include "ui/PageIndexer.h"
#include "ui/PagedScrollRect.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("UI/ProfileUI", ProfileUI)

using namespace Ostravins;
using Database::ClientDatabase;

namespace {

constexpr const char *requestText = "Msg_Friend_10003060", *acceptText = "Msg_Friend_10003030",
                     *refuseText = "Msg_Friend_10003040", *closeText = "Msg_Public_10001700";

}  // namespace

void ProfileUI::SetUIObject(const engine::Template& SkillIconResource, const engine::Template& SkillDataListResource) {
    if (skillIcon) return;
    skillIcon = SkillIconResource.Make<SkillListItem>(Object());
    SkillDataListPrefab = SkillDataListResource.Make(Object());
    skillIcon->Object()->SetActive(false);
    SkillDataListPrefab->SetActive(false);
}

// --- set-ups

void ProfileUI::Init(SceneHome* home) {
    Begin(home->TableContainer(), {home->GetSpriteScriptable(SceneHome::IconType::JobIcon), home->SkillIconScriptable(),
                                   home->EquipTypeIconScriptable(), home->MedalIconScriptable()});
    if (!IsOwnProfile()) return InitOther(*home->GetUIManager());
    if (EquipCallback()) {
        CommonInit(PageDataType::PageMax);
        SetCloseOnLeft();
        SetButton(rightButton, "Msg_Guild_10030200", engine::Bind(home, [this, home] { ToEquipment(home); }));
        return Show({.row = true});
    }
    CommonInit(PageDataType::PageMax, home);
    renameButton->Object()->SetActive(true);
    profPlayerStatus->SetGreetingChange(engine::Bind(this, &ProfileUI::OpenGreetingChangeInputWindow));
    Show({.close = true});
    if (!CelebrateMedals()) return;
    constexpr int medals = static_cast<int>(PageDataType::Medals);
    pagedScrollRect->ToStartIndex(medals, 0);
    UpdateSlideIndex(medals);
}

void ProfileUI::InitOther(HomeUIManager& screens) {
    TakeNewerData();
    const bool isFriend = IsFriend(UserData().uID), isBlocked = IsBlocked();
    const bool isFriendScreen = IsFriendList(screens) || IsFriendSearch(screens);
    const bool canBreak = isFriend && isFriendScreen;
    CommonInit(canBreak ? PageDataType::PageMax : PageDataType::JobStatus);
    friendBreakButton->Object()->SetActive(canBreak);
    SetCloseOnLeft();
    if (isFriend || isBlocked || UserData().uID == OstravinsSystemUtil::GetUserId())
        return Show({.close = true, .against = isBlocked});
    const bool isAsking = isFriendScreen && FriendStateOf(UserData().uID) == FriendDispType::Request;
    constexpr auto toRefuse = static_cast<std::uint32_t>(FriendDispType::RequestNG);
    if (isAsking && Request() == toRefuse)
        SetButton(rightButton, refuseText, engine::Bind(this, [this] { FriendBlock(nullptr); }), ButtonType::Negative);
    else if (isAsking) SetButton(rightButton, acceptText, engine::Bind(this, [this] { FriendAgreement(nullptr); }));
    else SetButton(rightButton, requestText, engine::Bind(this, [this] { FriendRequest(CloseCallBack()); }));
    OstravinsSystemUtil::SetButtonEnabled(*rightButton, !IsAsked());
    Show({.row = true, .against = !isAsking && !IsAsked()});
}

bool ProfileUI::IsFriendList(HomeUIManager& screens) { return screens.IsCurCtrlType<HomeFriendListCtrl>(); }
bool ProfileUI::IsFriendSearch(HomeUIManager& screens) { return screens.IsCurCtrlType<HomeFriendSearchCtrl>(); }

void ProfileUI::Begin(BattleSceneManager* bsm) {
    using Type = BattleUI::AssetType;
    const BattleUI* hud = bsm->BattleUI();
    Begin(bsm->TableContainer(),
          {hud->GetIconScriptable(Type::JobIcon), hud->GetIconScriptable(Type::SkillIcon),
           hud->GetIconScriptable(Type::EquipTypeIcon), hud->GetIconScriptable(Type::MedalIcon)});
    CommonInit(PageDataType::JobStatus);
}

void ProfileUI::Init(BattleSceneManager* bsm) {
    Begin(bsm);
    SetIsList(false);
    SetCloseOnLeft();
    SetButton(rightButton, "Msg_Battle_10007700", engine::Bind(this, [this] { PartyInviteCallback()(); }));
    const bool isFriend = IsFriend(UserData().uID);
    if (IsOwnProfile() || (isFriend && BattleDataContainer::battleType == BattleType::Quest))
        return Show({.close = true});
    if (isFriend) return Show({.row = true});
    if (IsBlocked()) return Show({.row = true, .against = true});
    SetButton(leftButton, requestText, engine::Bind(this, [this, bsm] { FriendRequest(AfterBattleRequest(bsm)); }));
    OstravinsSystemUtil::SetButtonEnabled(*leftButton, !IsAsked());
    Show({.row = true, .close = true, .against = !IsAsked()});
}

engine::Action ProfileUI::AfterBattleRequest(BattleSceneManager* bsm) {
    return engine::Bind(bsm, [this, bsm] {
        const std::uint32_t id = UserData().uID;
        // Who had asked him already is his friend now.
        CloseCallBack()();
        bsm->OnFriendAction(IsFriend(id) ? BattleFriendActionType::Accept : BattleFriendActionType::Request, id);
    });
}

void ProfileUI::InitBattleFriendAction(BattleSceneManager* bsm, BattleFriendActionType type) {
    Begin(bsm);
    SetIsList(false);
    SetCloseOnLeft();
    if (IsBlocked()) return Show({.close = true, .against = true});
    const bool isRefusal = type == BattleFriendActionType::Refuse;
    if (isRefusal) {
        // Told as well, or whoever asked would wait on.
        const engine::Action refused =
            engine::Bind(bsm, [bsm, id = UserData().uID] { bsm->OnFriendAction(BattleFriendActionType::Refuse, id); });
        SetButton(rightButton, refuseText, engine::Bind(this, [this, refused] { FriendBlock(refused); }),
                  ButtonType::Negative);
    } else {
        SetButton(
            rightButton, requestText, engine::Bind(this, [this, bsm] { FriendRequest(AfterBattleRequest(bsm)); }));
        OstravinsSystemUtil::SetButtonEnabled(*rightButton, !IsAsked());
    }
    Show({.row = true, .against = !isRefusal && !IsAsked()});
}

void ProfileUI::Init(SceneBattleResult* sbr) {
    Begin(sbr->TableContainer(), {sbr->JobIconScriptable(), sbr->SkillIconScriptable(), sbr->EquipTypeIconScriptable(),
                                  sbr->MedalIocnScriptable()});
    CommonInit(PageDataType::Medals);  // nobody has told of their medals
    SetCloseOnLeft();
    const bool isBlocked = IsBlocked();
    if (IsOwnProfile() || isBlocked || IsFriend(UserData().uID)) return Show({.close = true, .against = isBlocked});
    SetButton(rightButton, requestText, engine::Bind(this, [this] {
                  FriendRequest(engine::Bind(this, [this] {
                      CloseCallBack()();
                      ResultCloseCallBack()(UserData());
                  }));
              }));
    OstravinsSystemUtil::SetButtonEnabled(*rightButton, !IsAsked());
    Show({.row = true, .against = !IsAsked()});
}

// --- what they share

void ProfileUI::Begin(TableContainer* tables, Icons iconSets) {
    container = tables;
    icons = std::move(iconSets);
    dialog = CommonUI::Instance()->Dialog();
    renameButton->SetButtonText(MessageText("Msg_Guild_10024600"));
    renameButton->Setup(engine::Bind(this, &ProfileUI::OpenNameChangeInputWindow));
    renameButton->Object()->SetActive(false);
    friendBreakButton->SetButtonText(MessageText("Msg_Friend_10003010"));
    friendBreakButton->Setup(engine::Bind(this, &ProfileUI::OpenFriendReleaseWindow));
    friendBreakButton->Object()->SetActive(false);
    reportButton->SetButtonText(MessageText("Msg_System_10001600"));
    reportButton->Setup(engine::Bind(this, &ProfileUI::OpenReportWindow));
    SetNgButton(IsBlocked());
    SetButton(closeButton, closeText, engine::Bind(this, [this] { CloseCallBack()(); }), ButtonType::Negative);
    profPlayerStatus->SetGreetingChange(nullptr);
}

void ProfileUI::SetNgButton(bool isBlocked) {
    ngButton->SetButtonText(MessageText(isBlocked ? "Msg_Friend_10005600" : "Msg_Friend_10003050"));
    ngButton->Setup(engine::Bind(this, [this, isBlocked] { NgApi(isBlocked); }));
}

void ProfileUI::Show(Shown shown) {
    leftRightButtonRoot->SetActive(shown.row);
    closeButton->Object()->SetActive(shown.close);
    ngButton->Object()->SetActive(shown.against);
    reportButton->Object()->SetActive(shown.against);
}

void ProfileUI::SetCloseOnLeft() {
    SetButton(leftButton, closeText, engine::Bind(this, [this] { CloseCallBack()(); }), ButtonType::Negative);
}

void ProfileUI::SetButton(FlipButton* button, const char* text, engine::Action action, ButtonType look) {
    button->Object()->SetActive(true);
    button->SetButtonText(MessageText(text));
    button->SetClickSE(look == ButtonType::Positive ? Quon::UI::TapSound : Quon::UI::BackSound);
    button->Setup(engine::Bind(this, [action] { action(); }));
    OstravinsSystemUtil::SetButtonEnabled(*button, true);
}

void ProfileUI::SetBattleButtonsConditions(bool isEnableInviteParty, bool isInvited, bool isActive) {
    rightButton->Object()->SetActive(isActive);
    OstravinsSystemUtil::SetButtonEnabled(*rightButton, isEnableInviteParty);
    rightButton->SetButtonText(
        MessageText(isInvited && !isEnableInviteParty ? "Msg_Battle_10013900" : "Msg_Battle_10007700"));
}

bool ProfileUI::IsBlocked() const { return FriendStateOf(UserData().uID) == FriendDispType::NG; }

bool ProfileUI::IsAsked() const {
    const FriendDispType state = FriendStateOf(UserData().uID);
    return state == FriendDispType::Send || state == FriendDispType::RequestNG;
}

/// Friends may have told more lately than the list in which the player was found.
void ProfileUI::TakeNewerData() {
    List<Data> friends{};
    ClientDatabase::MyFriend()->GetUserDatas(friends);
    const auto known = std::ranges::find(friends, UserData().uID, &Data::uID);
    if (known != friends.end() && known->tOL > UserData().tOL) SetUserData(Data(*known));
}

void ProfileUI::CommonInit(PageDataType end, SceneHome* home) {
    constexpr float horizontalJudgment = 30;
    pageViewCount = static_cast<int>(end);
    SetPlayerUI();
    if (!friendMark) friendMark = OstravinsBattleUtil::CreateFriendMark(friendMarkRoot);
    friendMark->Object()->SetActive(!IsOwnProfile() && IsFriend(UserData().uID));
    friendMark->SetRank(
        OstravinsSharedUtil::GetFriendRank(*container, UserData().fPoint), std::string(UserData().userKey));

    profPlayerStatus->Init(*container, UserData(), icons.equipType);
    profMedalsList->Init(*container, UserMedals(), icons.medal, home);
    std::vector<UIScrollRectEx*> scrolls{profMedalsList->ScrollList()->ScrollRect()};
    profMedalsList->Object()->SetActive(end > PageDataType::Medals);
    const bool isAll = end == PageDataType::PageMax;
    for (const engine::Component* page :
         std::initializer_list<const engine::Component*>{profJobStatus, profActiveSkillList, profPassiveSkillList})
        page->Object()->SetActive(isAll);
    if (isAll) {
        profJobStatus->Init(*container, UserData().geID, UserJobs(), icons.job);
        scrolls.push_back(profJobStatus->ScrollList()->ScrollRect());
        for (const auto& [list, kind] : {std::pair(profActiveSkillList.Get(), SkillKind::Active),
                                         std::pair(profPassiveSkillList.Get(), SkillKind::Passive)}) {
            list->Init(kind, *container, icons.skill, UserData(), UserSkills(), skillIcon, SkillDataListPrefab, dialog);
            scrolls.push_back(list->ScrollRect());
        }
    }
    for (UIScrollRectEx* scroll : scrolls) scroll->SetParentScrollRect(pagedScrollRect, horizontalJudgment, 0);

    const float width = pagedScrollRect->Object()->Size().x * static_cast<float>(pageViewCount);
    scrollContent->Place() = {{0, 0}, {0, 1}, {0, 0.5f}, {0, 0}, {width, 0}};
    indexer->Init();
    indexer->Setup(pageViewCount);
    pagedScrollRect->SetPageNum(pageViewCount, 1);
    pagedScrollRect->SetSoundPlayer(GameSound::FindSoundPlayer(GameSound::PlayerType::Common));
    pagedScrollRect->SetChangeHorizonIndexCallback(engine::Bind(this, &ProfileUI::UpdateSlideIndex));
    pagedScrollRect->ToStartIndex(0, 0);
    UpdateSlideIndex(0);
    const auto turn = [this](int by) {
        return engine::Bind(this, [this, by] {
            pagedScrollRect->ToIndex(pagedScrollRect->HIndex() + by, 0, true);
            UpdateSlideIndex(pagedScrollRect->HIndex());
        });
    };
    leftSlideButton->Setup(turn(-1));
    rightSlideButton->Setup(turn(1));
}

void ProfileUI::UpdateSlideIndex(int index) { indexer->ActivateIndex(index); }

// --- who it is

void ProfileUI::SetPlayerUI() {
    constexpr int levelSize = 18;
    const Data& user = UserData();
    userName->SetText(GameMessageUtil::GetReplaceRichTextString(user.uName.Get(), ""));
    Master::JobList job{};
    container->GetJobList(user.jID, job);
    OstravinsSystemUtil::SetJobIcon(*jobIcon, icons.job, *container, user.jID, static_cast<GenderType>(user.geID));
    face->Show(user, *container);
    jobName->SetText(MessageText(
        "Msg_Guild_10029800",
        OstravinsSystemUtil::GetDataName(*container, DataCategory::Job, job.NameMsgID, MsgAttribute::None), levelSize,
        user.jLV));
    grText->SetText(MessageText("Msg_Guild_10011800", user.gRank));
    gpText->SetText(MessageText("Msg_Guild_10023000"));
    gpValue->SetText(MessageText("Msg_Public_10014300", user.gPoint));
    subEquipText->Object()->SetActive(IsOwnProfile());
    subEquipValue->Object()->SetActive(IsOwnProfile());
    if (IsOwnProfile()) return SetOwnValues();
    spText->SetText(MessageText("Msg_Guild_10030100"));
    spValue->SetText(MessageText("Msg_Public_10014300", user.fPoint));
}

void ProfileUI::SetOwnValues() {
    constexpr std::uint32_t numberSize = 20;
    const auto* account = ClientDatabase::MyAccount();
    WebApi::Container::Job job{};
    account->GetFittingJob(UserData().jID, job);
    spText->SetText(MessageText("Msg_Guild_10030000"));
    spValue->SetText(MessageText("Msg_Public_10014300", job.sPoint));
    const std::uint32_t slots = OstravinsSystemUtil::GetSubDeckCount(*container, job.jID, job.jLV);
    List<std::int64_t> fitted{};
    account->GetSubDeckIds(job.jID, job.dID, slots, fitted);
    const auto filled = std::ranges::count_if(fitted, [](std::int64_t id) { return id > 0; });
    subEquipText->SetText(MessageText("Msg_MyRoom_10011900"));
    subEquipValue->SetText(
        GameMessageUtil::GetFractionMessage(std::to_string(filled), numberSize, std::to_string(slots), numberSize));
}

bool ProfileUI::CelebrateMedals() {
    constexpr std::uint32_t isNew = 2;
    ReleaseEffect* effect = CommonUI::Instance()->ReleaseEffect();
    bool isAny = false;
    for (const auto& medal : UserMedals()) {
        if ((medal.nu & isNew) == 0) continue;
        effect->SetFirstMedalData(*container, medal.mdID, icons.medal);
        isAny = true;
    }
    if (!isAny) return false;
    effect->SetPreantRoot(CommonUI::Instance()->GetUiRoot(CommonUI::UIRoot::ProfileFront));
    effect->SetFirstViewType(FirstViewType::Medal);
    effect->SetCloseCallback(nullptr);
    return true;
}

void ProfileUI::ToEquipment(SceneHome* home) {
    home->SetDeckManager();
    EquipCallback()();
    CommonUI::Instance()->CommonProfileUI()->Close(engine::Bind(home, &SceneHome::ToMyRoomEquipFromLobby));
}

// --- while it is open

void ProfileUI::UpdateLogic() {
    SetSlideButtonActive(!IsOpenMedalDialog());
    pagedScrollRect->UpdateLogic();
    profMedalsList->ScrollList()->UpdateLogic();
    if (profJobStatus->Object()->IsActive()) profJobStatus->ScrollList()->UpdateLogic();
}

void ProfileUI::FixScrollContentPosition(engine::Vec3) {
    pagedScrollRect->SetNormalized(engine::Vec2(pagedScrollRect->GetTargetPosition()));
    profActiveSkillList->FixScrollPosition();
    profPassiveSkillList->FixScrollPosition();
}

void ProfileUI::Finish() {
    container = nullptr;
    profPlayerStatus->Finish();
    SetFriendListUpdateCallback(nullptr);
    SetResultCloseCallBack(nullptr);
    SetOnLobbyAction(nullptr);
}

void ProfileUI::SetModelVisible(bool isVisible) { profPlayerStatus->SetModelVisible(isVisible); }
void ProfileUI::SetSlideButtonActive(bool isActive) {
    leftSlideButton->Object()->SetActive(isActive && pagedScrollRect->HIndex() >= 1);
    rightSlideButton->Object()->SetActive(isActive && pagedScrollRect->HIndex() + 1 < pageViewCount);
}
bool ProfileUI::IsOpenMedalDialog() const { return profMedalsList->IsOpenDialog(); }
void ProfileUI::CloseMedalDialog() { profMedalsList->CloseDialog(); }
