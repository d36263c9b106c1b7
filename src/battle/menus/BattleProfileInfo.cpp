#include "battle/menus/BattleProfileInfo.h"

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/WorldPartyManager.h"
#include "gameplay_common/OstravinsBattleDefine.h"
#include "social/profile/ProfileUI.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIProfile.h"

REGISTER_COMPONENT(BattleProfileInfo)

using namespace Ostravins;

// --- what it shows

void BattleProfileInfo::Open(std::uint32_t viewerId) {
    const ::PlayerManager& players = *bsm->PlayerManager();
    if (BattleDataContainer::IsWorldMode()) {
        const bool isOwn = viewerId == AppDelegator::Instance()->ConfigInstance()->ViewerID();
        if (const UserInfo* member = isOwn ? players.MyUserInfo() : players.GetUserInfoByViewerId(viewerId))
            SetUserInfo(*member, nullptr);
    } else if (const auto* slot = bsm->PlayerManager()->GetQuestUserDataByViewerId(viewerId)) {
        SetUserData(slot->UserData(), slot->Medals, nullptr, nullptr);
    }
}

void BattleProfileInfo::SetUserInfo(const UserInfo& userInfo, CloseAction callback) {
    ProfileUI& profile = Fill(userInfo.UserData(), userInfo.Medals, std::move(callback), nullptr);
    shownActor = userInfo.ActorId;
    profile.Init(bsm.Get());
    UpdateUserInfo();
}

void BattleProfileInfo::UpdateUserInfo() {
    const UserInfo* member = shownActor != 0 ? bsm->PlayerManager()->GetUserInfo(shownActor) : nullptr;
    if (!member) return;
    ProfileUI& profile = *CommonUI::Instance()->CommonProfileUI()->ProfileUI();
    const bool isInvited = !profile.IsOwnProfile() && !bsm->WorldPartyManager()->CheckPartyInvitable(shownActor);
    profile.SetBattleButtonsConditions(!profile.IsOwnProfile() && !isInvited && CanInvite(*member), isInvited, true);
}

void BattleProfileInfo::SetUserData(const User& user, const Medals& medals, CloseAction callback,
                                    UserAction resultCallback) {
    ProfileUI& profile = Fill(user, medals, std::move(callback), std::move(resultCallback));
    profile.Init(bsm.Get());
    profile.SetBattleButtonsConditions(false, true, false);
}

void BattleProfileInfo::SetBattleFriendAction(const User& user, const Medals& medals, BattleFriendActionType type,
                                              CloseAction callback, UserAction resultCallback) {
    Fill(user, medals, std::move(callback), std::move(resultCallback)).InitBattleFriendAction(bsm, type);
}

ProfileUI& BattleProfileInfo::Fill(const User& user, const Medals& medals, CloseAction callback,
                                   UserAction resultCallback) {
    CommonUIProfile* popUp = CommonUI::Instance()->CommonProfileUI();
    ProfileUI& profile = popUp->Begin();
    closeCallback = std::move(callback);
    result = std::move(resultCallback);
    shownActor = 0;
    isPartyInvited = false;
    profile.SetUserData(user);
    profile.SetUserMedals(medals);
    profile.SetIsOwnProfile(user.uID == AppDelegator::Instance()->ConfigInstance()->ViewerID());
    profile.SetResultCloseCallBack(result);
    profile.SetCloseCallBack(engine::Bind(popUp, [popUp] { popUp->Close(nullptr); }));
    profile.SetPartyInviteCallback(engine::Bind(this, &BattleProfileInfo::PartyInviteCallback));
    popUp->Open(nullptr, engine::Bind(this, &BattleProfileInfo::OnClosed));
    return profile;
}

void BattleProfileInfo::CloseBtnCallback(bool isInvited) {
    isPartyInvited = isInvited;
    CommonUI::Instance()->CommonProfileUI()->Close(nullptr);
}

/// What the friend has become meanwhile is told at every end.
void BattleProfileInfo::OnClosed() {
    result(CommonUI::Instance()->CommonProfileUI()->ProfileUI()->UserData());
    shownActor = 0;
    closeCallback(isPartyInvited);
}

// --- into the party

/// Only leaders of parties speak for them, and together they must find room in one.
bool BattleProfileInfo::CanInvite(const UserInfo& member) const {
    const UserInfo* me = bsm->PlayerManager()->MyUserInfo();
    if (!me || member.PlayStyle == PartyPlayStyle::Closed) return false;
    const auto speaks = [](const UserInfo& one) { return one.PartyId() == 0 || one.IsLeader(); };
    return !member.IsWith(*me) && speaks(*me) && speaks(member) &&
           me->PartySize() + member.PartySize() <= bsm->BattleDefine().WorldPartyMemberMax;
}

void BattleProfileInfo::PartyInviteCallback() {
    if (shownActor == 0) return;
    ProfileUI* profile = CommonUI::Instance()->CommonProfileUI()->ProfileUI();
    const std::string name(profile->UserData().uName);
    const UserInfo* member = bsm->PlayerManager()->GetUserInfo(shownActor);
    const engine::Action end = engine::Bind(this, [this, profile, isInvited = member != nullptr] {
        profile->SetModelVisible(true);
        CloseBtnCallback(isInvited);
        if (!isInvited) bsm->BattleUI()->UpdateSearchPlayerView();
    });
    profile->SetModelVisible(false);
    if (!member) return bsm->BattleUI()->OpenPartyInviteTargetNotExistWindow(name, end);
    const UserInfo* me = bsm->PlayerManager()->MyUserInfo();
    bsm->WorldPartyManager()->InvitePlayerToParty(*member, me ? me->PartyId() : 0);
    bsm->BattleUI()->OpenPartyInviteWindow(name, end);
}
