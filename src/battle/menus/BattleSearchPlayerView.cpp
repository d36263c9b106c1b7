#include "battle/menus/BattleSearchPlayerView.h"

#include "battle/hud/BattleUI.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "battle/scene/WorldPartyManager.h"
#include "engine/Assets.h"
#include "engine/Input.h"
#include "gameplay_common/Friendship.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/GenderType.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "social/FriendMark.h"
#include "social/PartyPlayerInfo.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/FlipButton.h"
#include "ui/HomeHeaderTitleAttachment.h"
#include "ui/LimitedScrollList.h"
#include "ui/LongPressButton.h"

REGISTER_TEMPLATE("UI/Battle/BattleSearchPlayerListItem", BattleSearchPlayerListItem)
REGISTER_TEMPLATE("UI/Battle/BattleSearchPlayerView", BattleSearchPlayerView)

using namespace Ostravins;

// --- a player

/// How open he is for a party: the picture and the words.
static std::pair<int, const char*> StyleOf(const PlayerManager_UserInfo& info) {
    const bool inParty = info.PartyId() != 0;
    switch (info.PlayStyle) {
        case PartyPlayStyle::Closed:
            return inParty ? std::pair(5, "Msg_Battle_10017200") : std::pair(1, "Msg_Battle_10019800");
        case PartyPlayStyle::PartyWisher: return {2, "Msg_Battle_10019600"};
        case PartyPlayStyle::AutoPartyWisher: return {3, "Msg_Battle_10019700"};
        case PartyPlayStyle::Default: break;
    }
    return inParty ? std::pair(4, "Msg_Battle_10019500") : std::pair(0, "Msg_Battle_10019400");
}

void BattleSearchPlayerListItem::Setup(const BattleSceneManager& bsm, const PlayerManager_UserInfo& userInfo) {
    constexpr int countSize = 18;
    const auto& user = userInfo.UserData();
    const TableContainer& tables = *bsm.TableContainer();
    Master::JobList job{};
    tables.GetJobList(user.jID, job);
    OstravinsSystemUtil::SetJobIcon(*jobImage, bsm.BattleUI()->GetIconScriptable(BattleUI::AssetType::JobIcon), tables,
                                    user.jID, static_cast<GenderType>(user.geID));
    userName->SetText(GameMessageUtil::GetReplaceRichTextString(user.uName.Get(), ""));
    level->SetText(MessageText("Msg_Public_10001909", user.jLV));
    jobName->SetText(OstravinsSystemUtil::GetDataName(tables, DataCategory::Job, job.NameMsgID, MsgAttribute::None));
    battlePower->SetText(MessageText("Msg_Public_10001500") + " " + std::to_string(user.score));
    const auto [picture, words] = StyleOf(userInfo);
    playStyleImage->SetImageSprite(picture);
    playStyleText->SetText(MessageText(words));
    partyButton->Object()->SetActive(userInfo.PartyId() != 0);
    partyButtonText->SetText(MessageText("Msg_Guild_10010900"));
    partyMemberNum->SetText(MessageText(
        "Msg_Public_10027200", userInfo.PartyMemberNum(), bsm.BattleDefine().WorldPartyMemberMax, countSize));
    if (!friendMark) friendMark = OstravinsBattleUtil::CreateFriendMark(friendMarkRoot);
    friendMark->Object()->SetActive(IsFriend(user.uID));
    friendMark->SetRank(OstravinsSharedUtil::GetFriendRank(tables, user.fPoint), std::string(user.userKey));
}

void BattleSearchPlayerListItem::SetPressAction(engine::Action action) {
    bgButton->Setup(engine::Bind(this, [action] { action(); }));
}

void BattleSearchPlayerListItem::SetPartyAction(engine::Action action) {
    partyButton->SetLongPressAction(engine::Bind(this, [action] { action(); }));
}

// --- all of them

void BattleSearchPlayerView::Init(BattleSceneManager& hub) {
    BattleWindowBase::Init(hub);
    closeBtn->SetButtonText(MessageText("Msg_Public_10001700"));
    reloadBtn->SetButtonText(MessageText("Msg_Battle_10003401"));
    reloadBtn->Setup(engine::Bind(this, &BattleSearchPlayerView::SetupList));
    sortBtn->SetButtonText(MessageText("Msg_Guild_10019600"));
    sortBtn->Setup(engine::Bind(this, [this] { sortFilterPanel->Open(); }));
    sortInfo->Init();
    sortInfo->SetAlignType(HomeHeaderSortInfo::AlignType::Sort);
    listEmptyMsg->SetText(MessageText("Msg_Battle_10009700"));
    sortFilterPanel->SetTables(hub.TableContainer());
    sortFilterPanel->SetExecuteCallback(engine::Bind(this, &BattleSearchPlayerView::ShowList));
    sortFilterPanel->Init();
    partyPlayerInfo =
        OstravinsBattleUtil::InstantiateObj<PartyPlayerInfo>("UI/PartyPlayerInfo", partyInfoPanel->Object(), true);
    partyPlayerInfo->Init(hub.BattleUI()->GetIconScriptable(BattleUI::AssetType::JobIcon), false, hub.TableContainer());
}

void BattleSearchPlayerView::Open(ListType listType, engine::Action backCallback) {
    curListType = listType;
    title->SetText(MessageText(listType == ListType{} ? "Msg_Battle_10018100" : "Msg_Battle_10019300"));
    BattleWindowBase::Open(false, std::move(backCallback));
    SetupList();
    scrollList->SetScrollPos(1);
}

void BattleSearchPlayerView::SetupList() {
    sortFilterPanel->SetUserInfos(BattleSearchPlayerSortFilter::GetDefaultUserInfos(
        *bsm->PlayerManager(), curListType != ListType{}, bsm->BattleDefine().WorldPartyMemberMax));
    ShowList();
}

void BattleSearchPlayerView::ShowList() {
    userInfos = sortFilterPanel->GetUserInfos();
    listEmptyMsg->Object()->SetActive(userInfos.empty());
    const bool isFiltered = sortFilterPanel->IsFilterActive(),
               isByLevel = sortFilterPanel->CurSortType() == BattleSearchPlayerSortFilter::SortType::Level;
    sortInfo->SetSortText(MessageText(isByLevel ? "Msg_Battle_10008300" : "Msg_Battle_10008200"));
    sortInfo->SetRefineActive(isFiltered);
    OstravinsBattleUtil::SetButtonActive(*sortBtn, isFiltered || !userInfos.empty());  // else there is nothing to sort
    scrollList->Fill<BattleSearchPlayerListItem>(
        *engine::Resources::Load<engine::Template>("UI/Battle/BattleSearchPlayerListItem"),
        static_cast<int>(userInfos.size()), engine::Bind(this, [this](BattleSearchPlayerListItem& row, int index) {
            const auto at = static_cast<std::size_t>(index);
            row.Setup(*bsm, userInfos[at]);
            row.SetPressAction(engine::Bind(this, [this, at] { OnPushListItem(userInfos[at]); }));
            row.SetPartyAction(
                engine::Bind(this, [this, at, &row] { OnPushPartyButton(userInfos[at], row.Object()->Position()); }));
        }));
}

void BattleSearchPlayerView::OnPushListItem(const PlayerManager_UserInfo& userInfo) {
    // He may have been asked to be a friend since the list was made.
    const auto* member = bsm->PlayerManager()->GetUserInfo(userInfo.ActorId);
    bsm->BattleUI()->OpenUserProfileWindow(
        member ? *member : userInfo, engine::Bind(this, &BattleSearchPlayerView::CloseProfileCallback));
}
void BattleSearchPlayerView::CloseProfileCallback(bool isPartyInvited) {
    if (isPartyInvited) SetupList();
}

void BattleSearchPlayerView::OnPushListItemButton(int, const PlayerManager_UserInfo& userInfo) {
    const std::string name(userInfo.UserData().uName);
    const auto rebuild = engine::Bind(this, &BattleSearchPlayerView::SetupList);
    const auto* member = bsm->PlayerManager()->GetUserInfo(userInfo.ActorId);
    if (!member) return bsm->BattleUI()->OpenPartyInviteTargetNotExistWindow(name, rebuild);
    const auto* me = bsm->PlayerManager()->MyUserInfo();
    bsm->WorldPartyManager()->InvitePlayerToParty(*member, me ? me->PartyId() : 0);
    bsm->BattleUI()->OpenPartyInviteWindow(name, rebuild);
}

void BattleSearchPlayerView::Close(bool doImmediate) {
    if (sortFilterPanel->IsOpen()) sortFilterPanel->Close(nullptr);
    Back(doImmediate);
}
void BattleSearchPlayerView::OnBackKeyForBattle() {
    if (sortFilterPanel->IsOpen()) sortFilterPanel->Close(nullptr);
    else Close(false);
}

/// Beside the player, where there is room.
void BattleSearchPlayerView::OnPushPartyButton(const PlayerManager_UserInfo& userInfo, engine::Vec3 position) {
    constexpr float PartyPanelTopOffset = 310, PartyPanelBottomOffset = 180;
    engine::SceneObject* panel = partyInfoPanel->Object();
    if (panel->IsActiveSelf() || userInfo.PartyId() == 0) return;
    const float y = panel->Parent()->PointToLocal(position).y;
    partyInfoArrowTop->Object()->SetActive(y > 0);
    partyInfoArrowBottom->Object()->SetActive(y <= 0);
    panel->SetLocalPosition({0, y + (y > 0 ? -PartyPanelTopOffset : PartyPanelBottomOffset), 0});
    panel->SetActive(true);
    partyInfoPlace = scrollList->AnchoredPosition();
    partyPlayerInfo->SetWorldUser(bsm->WorldPartyManager()->GetPartyMemberInfo(userInfo));
}

void BattleSearchPlayerView::OnFrame() {
    scrollList->UpdateLogic();
    if (engine::Input::MouseReleased(0) || scrollList->AnchoredPosition() != partyInfoPlace) ClosePartyInfo();
}
void BattleSearchPlayerView::ClosePartyInfo() { partyInfoPanel->Object()->SetActive(false); }
