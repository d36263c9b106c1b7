#include "battle/scene/WorldPartyManager.h"

#include <algorithm>

#include "battle/actors/ActorParamContainer.h"
#include "battle/hud/BattleUI.h"
#include "battle/hud/messages/InstanceWindowData.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "gameplay_common/Friendship.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "realtime/ActionHistoryManager.h"

using Ostravins::ActorType;
using Ostravins::PartyOrderType;
using Ostravins::PartyUpdateFactor;
using Util = OstravinsBattleUtil;

namespace {

constexpr const char *inviteText = "Msg_Battle_10015400", *lookText = "Msg_Battle_10020500",
                     *refuseText = "Msg_Battle_10020400", *askText = "Msg_Battle_10013500",
                     *joinText = "Msg_Battle_10013600", *inviterGoneText = "Msg_Battle_10004500",
                     *okText = "Msg_Public_10000100", *title = "Msg_Battle_10004701",
                     *isFullText = "Msg_Battle_10004600", *refusedText = "Msg_Battle_10015500";
constexpr const char *selfJoinedText = "Msg_Battle_10023900", *joinedText = "Msg_Battle_10015300",
                     *leftText = "Msg_Battle_10015200", *selfLeftText = "Msg_Battle_10023800";

std::string NameOf(const PlayerManager_UserInfo& info) {
    return GameMessageUtil::GetReplaceRichTextString(std::string(info.UserData().uName), "");
}

bool Contains(std::span<const std::uint32_t> ids, std::uint32_t id) { return std::ranges::find(ids, id) != ids.end(); }

}  // namespace

PlayerManager& WorldPartyManager::Players() const { return *bsm->PlayerManager(); }
BattleUI& WorldPartyManager::UI() const { return *bsm->BattleUI(); }

// --- invitations

void WorldPartyManager::ReceivePartyOrder(const ActionCommandData& action) {
    const command::WorldPartyOrderCommand& command = action.WorldPartyOrderCommand;
    const auto order = static_cast<PartyOrderType>(command.OrderType);
    if (order == PartyOrderType::Refuse) return ReceivePartyRefuse(command.OwnerActorId);
    if (order == PartyOrderType::Invite) ReceivePartyInvite({command.OwnerActorId, command.PartyId});
}

void WorldPartyManager::ReceivePartyInvite(const PartyInviteData& invite) {
    partyInviteDatas.push_back(invite);
    if (!isPartyInviteResponseFlow) CheckInviteQueue();
}

void WorldPartyManager::CheckInviteQueue() {
    isPartyInviteResponseFlow = false;
    while (!isPartyInviteResponseFlow && !partyInviteDatas.empty()) {
        const PartyInviteData invite = partyInviteDatas.front();
        partyInviteDatas.pop_front();
        const UserInfo* sender = Players().GetUserInfo(invite.actorId);
        if (!sender || IsCompanion(invite.actorId)) continue;  // nobody waits for an answer
        if (IsBlockedPlayer(sender->ViewerId)) return RefusePartyInvite(invite);
        OpenPartyInviteMessage(invite);
    }
}

bool WorldPartyManager::IsCompanion(std::uint32_t actorId) const {
    const UserInfo* info = Players().GetUserInfo(actorId);
    return info && info->PartyId != 0 && info->PartyId == Players().MyUserInfo()->PartyId;
}

void WorldPartyManager::OpenPartyInviteMessage(const PartyInviteData& invite) {
    isPartyInviteResponseFlow = true;
    inviterName = NameOf(*Players().GetUserInfo(invite.actorId));
    InstanceWindowData window;
    window.SetNormalTwoBtn(MessageText(inviteText, inviterName), MessageText(lookText),
                           engine::Bind(this, [this, invite] { OpenPartyInstaceWindow(invite); }),
                           MessageText(refuseText), engine::Bind(this, [this, invite] { RefusePartyInvite(invite); }));
    window.IsSettled = engine::Bind(this, [this, invite] { return IsCompanion(invite.actorId); });
    UI().RegisterInstanceWindow(window);
}

void WorldPartyManager::OpenPartyInstaceWindow(const PartyInviteData& invite) {
    if (!Players().GetUserInfo(invite.actorId)) return OpenInvitePlayerNotExistMessage();
    InstanceWindowData window;
    window.SetParty(invite.actorId, MessageText(askText), MessageText(joinText),
                    engine::Bind(this, [this, invite] { JoinParty(invite); }), MessageText(refuseText),
                    engine::Bind(this, [this, invite] { RefusePartyInvite(invite); }));
    window.IsSettled = engine::Bind(this, [this, invite] { return IsCompanion(invite.actorId); });
    UI().RegisterInstanceWindow(window);
}

void WorldPartyManager::JoinParty(const PartyInviteData& invite) {
    const UserInfo* inviter = Players().GetUserInfo(invite.actorId);
    if (!inviter) return OpenInvitePlayerNotExistMessage();
    if (HasNoPlace(inviter->PartySize())) return Tell(MessageText(isFullText));
    bsm->JoinToParty(invite.actorId, invite.partyId);
    acceptedActorId = invite.actorId;
    isPartyInviteResponseFlow = false;
    RefuseAllPartyInviteDatas();
}

bool WorldPartyManager::HasNoPlace(std::int32_t partySize) const {
    const UserInfo& me = *Players().MyUserInfo();
    return (me.IsLeader ? me.PartySize() : 1) + partySize > bsm->BattleDefine().WorldPartyMemberMax;
}

void WorldPartyManager::OpenInvitePlayerNotExistMessage() { Tell(MessageText(inviterGoneText, inviterName)); }

void WorldPartyManager::Tell(const std::string& text) {
    UI().OpenOneButtonWindow(text, MessageText(okText), engine::Bind(this, &WorldPartyManager::CheckInviteQueue),
                             MessageText(title), true);
}

void WorldPartyManager::RefusePartyInvite(const PartyInviteData& invite) {
    bsm->ActionHistoryManager()->RegistWorldPartyOrderCommand(
        bsm->GameFrame(), static_cast<std::uint8_t>(PartyOrderType::Refuse), invite.actorId, invite.partyId);
    CheckInviteQueue();
}

void WorldPartyManager::RefuseAllPartyInviteDatas() {
    for (const PartyInviteData& invite : std::exchange(partyInviteDatas, {}))
        if (!IsCompanion(invite.actorId)) RefusePartyInvite(invite);
}

void WorldPartyManager::Report(const std::string& text) {
    InstanceWindowData window;
    window.SetNormalOneBtn(text, MessageText(okText), nullptr);
    UI().RegisterInstanceWindow(window);
}

void WorldPartyManager::ReceivePartyRefuse(std::uint32_t actorId) {
    if (const UserInfo* info = Players().GetUserInfo(actorId)) Report(MessageText(refusedText, NameOf(*info)));
    std::erase(SendPartyInviteList, actorId);
}

void WorldPartyManager::InvitePlayerToParty(const UserInfo& userInfo, std::uint16_t partyId) {
    if (!CheckPartyInvitable(userInfo.ActorId)) return;
    SendPartyInviteList.push_back(userInfo.ActorId);
    bsm->ActionHistoryManager()->RegistWorldPartyOrderCommand(
        bsm->GameFrame(), static_cast<std::uint8_t>(PartyOrderType::Invite), userInfo.ActorId, partyId);
}

bool WorldPartyManager::CheckPartyInvitable(std::uint32_t actorId) const {
    return !Contains(SendPartyInviteList, actorId);
}

/// His record goes before the room tells of his party.
void WorldPartyManager::OnLeavePlayer(std::uint32_t actorId) {
    std::erase(SendPartyInviteList, actorId);
    if (acceptedActorId == actorId) acceptedActorId = 0;
    if (UserInfo* info = Players().GetUserInfo(actorId); info && info->PartyId != 0)
        Leave(*info, info->PartyId == Players().MyUserInfo()->PartyId);
}

// --- what the room tells of parties

void WorldPartyManager::ShowPlate(const UserInfo& info) {
    const UserInfo& me = *Players().MyUserInfo();
    const bool isMe = &info == &me;
    const std::uint16_t relation =
        isMe ? Util::GetRelationFlag(false, false, me.PartyId != 0, false) : Util::GetRelationFlag(me, info);
    UI().SetFloatingObjRelationFlag(info.ActorId, relation);
    UI().SetFloatingObjPlayStyle(info.ActorId, info.PlayStyle, info.PartyId != 0);
}

void WorldPartyManager::Announce(const char* text, const std::string& name) {
    UI().RegisterInstanceMessage(MessageText(text, name), nullptr);
}

void WorldPartyManager::UpdatePartySetting(const ActionCommandData& action) {
    const command::UpdatePartySettingCommand& command = action.UpdatePartySettingCommand;
    UserInfo& info = Players().GetOrCreateUserInfo(command.ActorId);
    info.PlayStyle = command.PlayStyle;
    if (&info == Players().MyUserInfo()) UI().SwitchLayoutPartyMenu(info);
    UI().SetFloatingObjPlayStyle(info.ActorId, info.PlayStyle, info.PartyId != 0);
}

void WorldPartyManager::UpdatePartyCondition(const ActionCommandData& action) {
    const command::UpdatePartyConditionCommand& command = action.UpdatePartyConditionCommand;
    std::vector<std::uint32_t> members{command.MemberActorId1, command.MemberActorId2, command.MemberActorId3,
                                       command.MemberActorId4};
    std::erase(members, 0u);
    const UserInfo& me = *Players().MyUserInfo();
    const PartyUpdateFactor factor = command.UpdateFactor;
    const bool isCombined = factor == PartyUpdateFactor::Combine || factor == PartyUpdateFactor::AutoCombine;
    const bool isMine = !isCombined && me.PartyId != 0 ? me.PartyId == command.PartyId : Contains(members, me.ActorId);
    if (factor == PartyUpdateFactor::Disband) Dissolve(command.PartyId, isMine);
    else if (factor == PartyUpdateFactor::Leave) Thin(command, members, isMine);
    else Gather(command, members, isMine);
    if (isMine) UI().UpdateMenuNewMark(*bsm);
    UI().UpdateSearchPlayerView();
    UI().UpdateUserProfile();
}

void WorldPartyManager::Gather(const command::UpdatePartyConditionCommand& command,
                               std::span<const std::uint32_t> members, bool isMine) {
    UserInfo& me = *Players().MyUserInfo();
    ::Player* own = Players().GetControlPlayer();
    const bool isCombined =
        command.UpdateFactor == PartyUpdateFactor::Combine || command.UpdateFactor == PartyUpdateFactor::AutoCombine;
    if (isMine) {
        acceptedActorId = 0;
    } else if (Contains(members, acceptedActorId) && HasNoPlace(static_cast<std::int32_t>(members.size()))) {
        acceptedActorId = 0;  // others were faster
        Report(MessageText(isFullText));
    }
    const bool hasJoined = isMine && !isCombined && me.PartyId == 0 && command.LeaderActorId != me.ActorId;
    if (hasJoined) UI().RegisterInstanceMessage(MessageText(selfJoinedText), nullptr);
    const std::vector<std::uint32_t> before = own ? own->PartyMember() : std::vector<std::uint32_t>();
    for (std::size_t i = 0; i < members.size(); ++i)
        Players()
            .GetOrCreateUserInfo(members[i])
            .JoinParty(command.PartyId, static_cast<std::uint8_t>(members.size()), members[i] == command.LeaderActorId,
                       static_cast<std::int32_t>(i) + 1);
    for (const std::uint32_t id : members) {
        UserInfo& info = Players().GetOrCreateUserInfo(id);
        if (::Player* player = isMine && &info != &me && !Contains(before, id) ? Players().GetActor(id) : nullptr) {
            Players().SetWorldPlayerFloating(*player);
            if (!hasJoined) Announce(joinedText, NameOf(info));
        }
        if (&info != &me) ShowPlate(info);
    }
    if (!isMine) return;
    isPartyInviteResponseFlow = false;
    RefuseAllPartyInviteDatas();
    SendPartyInviteList.clear();
    ShowPlate(me);
    UI().SwitchLayoutPartyMenu(me);
}

void WorldPartyManager::Leave(UserInfo& info, bool isMine) {
    info.LeaveParty();
    if (isMine) {
        UI().RemovePartyPlayerObject(info.ActorId);
        UI().RemoveMinimapActor(ActorType::Player, info.ActorId);
        Announce(leftText, NameOf(info));
    }
    ShowPlate(info);
}

void WorldPartyManager::Dissolve(std::uint16_t partyId, bool isMine) {
    for (const auto& info : Players().UserInfos())
        if (info->PartyId == partyId) Leave(*info, isMine);
    if (isMine) LeaveParty(false);
}

void WorldPartyManager::Thin(const command::UpdatePartyConditionCommand& command,
                             std::span<const std::uint32_t> members, bool isMine) {
    const auto update = [&](UserInfo& info) {
        info.PartyMemberNum = static_cast<std::uint8_t>(members.size());
        info.IsLeader = info.ActorId == command.LeaderActorId;
    };
    if (isMine && !Contains(members, Players().MyUserInfo()->ActorId)) {  // he goes to another one
        LeaveParty(false);
        isMine = false;
    }
    for (const auto& info : Players().UserInfos()) {
        if (info->PartyId != command.PartyId) continue;
        if (!Contains(members, info->ActorId)) {
            Leave(*info, isMine);
            continue;
        }
        update(*info);
        ShowPlate(*info);
    }
    if (!isMine) return;
    update(*Players().MyUserInfo());
    UI().SwitchLayoutPartyMenu(*Players().MyUserInfo());
}

void WorldPartyManager::LeaveParty(bool isByMyself) {
    UserInfo& me = *Players().MyUserInfo();
    if (me.PartyId == 0) return;
    if (::Player* own = Players().GetControlPlayer()) own->LeaveFromParty();
    me.LeaveParty();
    ShowPlate(me);
    UI().SwitchLayoutPartyMenu(me);
    if (isByMyself) UI().RegisterInstanceMessage(MessageText(selfLeftText), nullptr);
}

std::vector<const WorldPartyManager::UserInfo*> WorldPartyManager::GetPartyMemberInfo(const UserInfo& userInfo) const {
    const auto places = static_cast<std::size_t>(bsm->BattleDefine().WorldPartyMemberMax);
    std::vector<const UserInfo*> members;
    if (userInfo.PartyId == 0) {
        members.push_back(&userInfo);
    } else {
        for (const auto& info : Players().UserInfos())
            if (info->PartyId == userInfo.PartyId) members.push_back(info.get());
        std::ranges::sort(members, {}, &UserInfo::PartyPlayerIndex);
        const UserInfo* me = Players().MyUserInfo();
        if (me->PartyId == userInfo.PartyId) members.insert(members.begin(), me);
    }
    members.resize(places);
    return members;
}
