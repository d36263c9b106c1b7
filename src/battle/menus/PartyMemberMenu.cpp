#include "battle/menus/PartyMemberMenu.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/PlayerManager.h"
#include "battle/players/RoomMembers.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "battle/scene/WorldPartyManager.h"
#include "gameplay_common/Friendship.h"
#include "gameplay_common/MessageText.h"
#include "masterdata/BattleRows.h"
#include "realtime/SocialMessages.h"
#include "social/party/PartyPlayerInfoObj.h"
#include "ui/FlipButton.h"

REGISTER_TEMPLATE("UI/Battle/QuestPartyPlayerInfo", QuestPartyPlayerInfo)
REGISTER_TEMPLATE("UI/Battle/PartyMemberMenuQuest", PartyMemberMenuQuest)
REGISTER_TEMPLATE("UI/Battle/PartyMemberMenuWorld", PartyMemberMenuWorld)

namespace {

constexpr std::uint32_t RecruitBtnSEID = 1100120;
constexpr BattleSearchPlayerView_ListType partyWishers{1};

/// Into a raid anybody comes by himself.
bool IsRecruited() { return BattleDataContainer::battleType == Ostravins::BattleType::Quest; }

/// The player himself, then the others.
bool IsOwn(const BattleSceneManager& bsm, std::uint32_t actorId) {
    return static_cast<std::int32_t>(actorId) == bsm.MyActorNr();
}

}  // namespace

void QuestPartyPlayerInfo::SetEmptyObj(PartyPlayerInfoObj& panel, bool, bool) {
    if (!IsRecruited()) return panel.SetNoMember();
    panel.SetNoMemberQuest(bsm->IsHostPlayer(), bsm->IsQuestRecruited(), isNoTime);
}

// --- quests

void PartyMemberMenuQuest::Init(BattleSceneManager& hub) {
    BattleWindowBase::Init(hub);
    title->SetText(MessageText("Msg_Battle_10018000"));
    partyPlayerInfo =
        OstravinsBattleUtil::InstantiateObj<QuestPartyPlayerInfo>(PartyPlayerInfoResourceName, partyInfoRoot, true);
    partyPlayerInfo->Init(hub.BattleUI()->GetIconScriptable(BattleUI::AssetType::JobIcon), true, hub.TableContainer());
    partyPlayerInfo->SetBattleScene(&hub);
    partyPlayerInfo->InitFriendEffect();
    partyPlayerInfo->SetBattleProfileCallback(engine::Bind(this, &PartyMemberMenuQuest::ProfileCallback));
    recruitBtn->SetClickSE(RecruitBtnSEID);
    recruitBtn->Setup(engine::Bind(this, &PartyMemberMenuQuest::OnRecruit));
}

void PartyMemberMenuQuest::OnRecruit() {
    if (bsm->CheckQuestRecruitable()) bsm->BattleUI()->OpenQuestRecruit(*bsm);
}

void PartyMemberMenuQuest::Open(bool doImmediate, engine::Action backCallback) {
    BattleWindowBase::Open(doImmediate, std::move(backCallback));
    UpdateMemberList();
}

void PartyMemberMenuQuest::UpdateMemberList() {
    std::vector<PlayerManager_QuestUserData> members;
    for (const auto* member : bsm->PlayerManager()->GetActiveQuestMemberList()) members.push_back(*member);
    std::ranges::stable_sort(members, {}, [this](const PlayerManager_QuestUserData& member) {
        return IsOwn(*bsm, member.ActorId) ? -1 : member.Index;
    });
    const bool isTooLate = bsm->QuestRemainTime() < static_cast<float>(bsm->SystemDefine().QuestRecruitableRemainTime);
    if (isTooLate) partyPlayerInfo->SetNoTime();
    partyPlayerInfo->SetQuestUser(members, bsm->HostActorId());
    recruitBtn->SetButtonText(MessageText("Msg_Battle_10011800"));
    recruitBtn->Object()->SetActive(IsRecruited());
    OstravinsBattleUtil::SetButtonActive(
        *recruitBtn, bsm->IsHostPlayer() && !isTooLate && members.size() < PlayerManager::QuestPlayerMaxNum);
}

void PartyMemberMenuQuest::RecruitedCallback() {
    bsm->SetQuestRecruited();
    UpdateMemberList();
}

void PartyMemberMenuQuest::ProfileCallback(std::uint32_t viewerId) {
    BattleUI* ui = bsm->BattleUI();
    if (viewerId == AppDelegator::Instance()->ConfigInstance()->ViewerID()) return ui->OpenUserProfileWindow(viewerId);
    const auto* member = bsm->PlayerManager()->GetQuestUserDataByViewerId(viewerId);
    if (!member) return;
    if (IsFriend(viewerId)) ui->OpenUserProfileWindow(member->UserData(), member->Medals, nullptr, nullptr);
    else
        ui->OpenProfileFriendAction(
            member->UserData(), member->Medals, Ostravins::BattleFriendActionType::Request, nullptr, nullptr);
}

// --- the open world

void PartyMemberMenuWorld::Init(BattleSceneManager& hub) {
    BattleWindowBase::Init(hub);
    title->SetText(MessageText("Msg_Battle_10018000"));
    partyPlayerInfo =
        OstravinsBattleUtil::InstantiateObj<PartyPlayerInfo>(PartyPlayerInfoResourceName, partyInfoRoot, true);
    partyPlayerInfo->Init(hub.BattleUI()->GetIconScriptable(BattleUI::AssetType::JobIcon), true, hub.TableContainer());
    partyPlayerInfo->SetRecruit(engine::Bind(this, &PartyMemberMenuWorld::RecruitBtnCallback));
    partyPlayerInfo->InitFriendEffect();
    partyPlayerInfo->SetBattleProfileCallback(
        engine::Bind(this, [this](std::uint32_t viewerId) { bsm->BattleUI()->OpenUserProfileWindow(viewerId); }));
}

void PartyMemberMenuWorld::Open(bool doImmediate, engine::Action backCallback) {
    BattleWindowBase::Open(doImmediate, std::move(backCallback));
    UpdateMemberList();
}

void PartyMemberMenuWorld::UpdateMemberList() {
    if (const auto* me = bsm->PlayerManager()->MyUserInfo())
        partyPlayerInfo->SetWorldUser(bsm->WorldPartyManager()->GetPartyMemberInfo(*me));
}

void PartyMemberMenuWorld::RecruitBtnCallback() {
    Close(true);
    bsm->BattleUI()->OpenSearchPlayerView(partyWishers, engine::Bind(this, [this] { Open(true, nullptr); }));
}
