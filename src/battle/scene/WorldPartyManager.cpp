#include "battle/scene/WorldPartyManager.h"

#include <algorithm>

#include "battle/actors/ActorParamContainer.h"
#include "battle/hud/BattleUI.h"
#include "battle/hud/messages/InstanceWindowData.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "engine/Strings.h"
#include "gameplay_common/GameMessageUtil.h"
#include "realtime/ActionHistoryManager.h"

using Ostravins::ActorType;
using Ostravins::PartyOrderType;
using Ostravins::PartyUpdateFactor;
using Util = OstravinsBattleUtil;

namespace {

constexpr std::uint32_t inviteText = 477304485, lookText = 1842345584, refuseText = 1812831303, askText = 953819982,
                        joinText = 983342359, inviterGoneText = 2557293127, okText = 3779309157, title = 3975075519,
                        isFullText = 2586545182, refusedText = 498171026;
constexpr std::uint32_t selfJoinedText = 1986044154, joinedText = 423362592, leftText = 419326487,
                        selfLeftText = 2007157453;

std::string Text(std::uint32_t id) { return GameMessageUtil::GetMessage(id); }
std::string Text(std::uint32_t id, const std::string& name) { return engine::FormatText(Text(id), name); }
std::string NameOf(const PlayerManager_UserInfo& info) {
    return GameMessageUtil::GetReplaceRichTextString(std::string(info.UserData.uName), "");
}

bool Contains(std::span<const std::uint32_t> ids, std::uint32_t id) { return std::ranges::find(ids, id) != ids.end(); }

}  // namespace

PlayerManager& WorldPartyManager::Players() const { return *bsm->PlayerManager(); }
BattleUI& WorldPartyManager::UI() const { return *bsm->BattleUI(); }

// --- invitations

void WorldPartyManager::ReceivePartyOrder(const ActionCommandData& action) {
    const command::WorldPartyOrderCommand& command = action.WorldPartyOrderCommand;
    const auto order = static_cast<PartyOrderType>(command.OrderType);
    if (order == PartyOrderType::Refuse) return OnRefused(command.OwnerActorId);
    if (order != PartyOrderType::Invite) return;
    invites.push_back({command.OwnerActorId, command.PartyId});
    if (!isAnswering) AnswerNext();
}

void WorldPartyManager::AnswerNext() {
    isAnswering = false;
    while (!isAnswering && !invites.empty()) {
        const Invite invite = invites.front();
        invites.pop_front();
        if (Players().GetUserInfo(invite.actorId)) Answer(invite);  // else its sender has gone
    }
}

void WorldPartyManager::Answer(const Invite& invite) {
    isAnswering = true;
    inviterName = NameOf(*Players().GetUserInfo(invite.actorId));
    InstanceWindowData window;
    window.SetNormalTwoBtn(Text(inviteText, inviterName), Text(lookText),
                           engine::Bind(this, [this, invite] { ShowParty(invite); }), Text(refuseText),
                           engine::Bind(this, [this, invite] { Refuse(invite); }));
    UI().RegisterInstanceWindow(window);
}

void WorldPartyManager::ShowParty(const Invite& invite) {
    if (!Players().GetUserInfo(invite.actorId)) return Tell(Text(inviterGoneText, inviterName));
    InstanceWindowData window;
    window.SetParty(invite.actorId, Text(askText), Text(joinText),
                    engine::Bind(this, [this, invite] { Accept(invite); }), Text(refuseText),
                    engine::Bind(this, [this, invite] { Refuse(invite); }));
    UI().RegisterInstanceWindow(window);
}

void WorldPartyManager::Accept(const Invite& invite) {
    const UserInfo* inviter = Players().GetUserInfo(invite.actorId);
    if (!inviter) return Tell(Text(inviterGoneText, inviterName));
    if (inviter->PartyMemberNum >= bsm->BattleDefine().WorldPartyMemberMax) return Tell(Text(isFullText));
    bsm->JoinToParty(invite.actorId, invite.partyId);
    isAnswering = false;
    RefuseQueue();
}

void WorldPartyManager::Tell(const std::string& text) {
    UI().OpenOneButtonWindow(text, Text(okText), engine::Bind(this, &WorldPartyManager::AnswerNext), Text(title), true);
}

void WorldPartyManager::Refuse(const Invite& invite) {
    bsm->ActionHistoryManager()->RegistWorldPartyOrderCommand(
        bsm->GameFrame(), static_cast<std::uint8_t>(PartyOrderType::Refuse), invite.actorId, invite.partyId);
    AnswerNext();
}

void WorldPartyManager::RefuseQueue() {
    for (const Invite& invite : std::exchange(invites, {})) Refuse(invite);
}

void WorldPartyManager::OnRefused(std::uint32_t actorId) {
    if (const UserInfo* info = Players().GetUserInfo(actorId)) {
        InstanceWindowData window;
        window.SetNormalOneBtn(Text(refusedText, NameOf(*info)), Text(okText), nullptr);
        UI().RegisterInstanceWindow(window);
    }
    std::erase(invited, actorId);
}

void WorldPartyManager::InvitePlayerToParty(const UserInfo& userInfo, std::uint16_t partyId) {
    if (!CheckPartyInvitable(userInfo.ActorId)) return;
    invited.push_back(userInfo.ActorId);
    bsm->ActionHistoryManager()->RegistWorldPartyOrderCommand(
        bsm->GameFrame(), static_cast<std::uint8_t>(PartyOrderType::Invite), userInfo.ActorId, partyId);
}

bool WorldPartyManager::CheckPartyInvitable(std::uint32_t actorId) const { return !Contains(invited, actorId); }
void WorldPartyManager::OnLeavePlayer(std::uint32_t actorId) { std::erase(invited, actorId); }

// --- what the room tells of parties

void WorldPartyManager::ShowPlate(const UserInfo& info) {
    const UserInfo& me = *Players().MyUserInfo();
    const bool isMe = &info == &me;
    const std::uint16_t relation =
        isMe ? Util::GetRelationFlag(false, false, me.PartyId != 0, false) : Util::GetRelationFlag(me, info);
    UI().SetFloatingObjRelationFlag(info.ActorId, relation);
    UI().SetFloatingObjPlayStyle(info.ActorId, info.PlayStyle, info.PartyId != 0);
}

void WorldPartyManager::Announce(std::uint32_t text, const std::string& name) {
    UI().RegisterInstanceMessage(Text(text, name), nullptr);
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
}

void WorldPartyManager::Gather(const command::UpdatePartyConditionCommand& command,
                               std::span<const std::uint32_t> members, bool isMine) {
    UserInfo& me = *Players().MyUserInfo();
    ::Player* own = Players().GetControlPlayer();
    const bool isCombined =
        command.UpdateFactor == PartyUpdateFactor::Combine || command.UpdateFactor == PartyUpdateFactor::AutoCombine;
    const bool hasJoined = isMine && !isCombined && me.PartyId == 0 && command.LeaderActorId != me.ActorId;
    if (hasJoined) UI().RegisterInstanceMessage(Text(selfJoinedText), nullptr);
    for (std::size_t i = 0; i < members.size(); ++i)
        Players()
            .GetOrCreateUserInfo(members[i])
            .JoinParty(command.PartyId, static_cast<std::uint8_t>(members.size()), members[i] == command.LeaderActorId,
                       static_cast<std::int32_t>(i) + 1);
    for (const std::uint32_t id : members) {
        UserInfo& info = Players().GetOrCreateUserInfo(id);
        if (isMine && &info != &me && own && !Contains(own->PartyMember(), id)) {
            own->PartyMember().push_back(id);
            if (::Player* player = Players().GetActor(id)) {
                Players().SetWorldPlayerFloating(*player);
                if (!hasJoined) Announce(joinedText, NameOf(info));
            }
        }
        if (&info != &me) ShowPlate(info);
    }
    if (!isMine) return;
    UI().SetPlayerIndexToPlayerUI(me.ActorId, me.PartyPlayerIndex);
    UI().SetMyPlayerIndexMiniMap(me.ActorId, me.PartyPlayerIndex);
    UI().SetMyPlayerIndexPlayerTarget(me.ActorId, me.PartyPlayerIndex);
    isAnswering = false;
    RefuseQueue();
    invited.clear();
    ShowPlate(me);
    UI().SwitchLayoutPartyMenu(me);
}

void WorldPartyManager::Leave(UserInfo& info, bool isMine) {
    info.LeaveParty();
    if (isMine) {
        UI().RemovePartyPlayerObject(info.ActorId);
        UI().RemoveMinimapActor(ActorType::Player, info.ActorId);
        if (::Player* own = Players().GetControlPlayer()) std::erase(own->PartyMember(), info.ActorId);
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
    for (const auto& info : Players().UserInfos()) {
        if (info->PartyId != command.PartyId) continue;
        if (Contains(members, info->ActorId)) update(*info);
        else Leave(*info, isMine);
    }
    if (isMine) update(*Players().MyUserInfo());
}

void WorldPartyManager::LeaveParty(bool isByMyself) {
    UserInfo& me = *Players().MyUserInfo();
    if (me.PartyId == 0) return;
    if (::Player* own = Players().GetControlPlayer()) own->LeaveFromParty();
    me.LeaveParty();
    ShowPlate(me);
    if (isByMyself) UI().RegisterInstanceMessage(Text(selfLeftText), nullptr);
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
