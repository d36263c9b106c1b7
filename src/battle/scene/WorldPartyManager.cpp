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
    return info && info->IsWith(*Players().MyUserInfo());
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
    return (me.IsLeader() ? me.PartySize() : 1) + partySize > bsm->BattleDefine().WorldPartyMemberMax;
}

void WorldPartyManager::OpenInvitePlayerNotExistMessage() { Tell(MessageText(inviterGoneText, inviterName)); }

void WorldPartyManager::Tell(const std::string& text) {
    UI().OpenOneButtonWindow(
        text, MessageText(okText), engine::Bind(this, &WorldPartyManager::CheckInviteQueue), MessageText(title), true);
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
    const UserInfo* info = Players().GetUserInfo(actorId);
    const bool isMine = IsCompanion(actorId);
    BattleDataContainer::SetParty(0, {actorId});
    if (info) Leave(*info, isMine);
}

// --- what the room tells of parties

void WorldPartyManager::ShowPlate(const UserInfo& info) {
    const UserInfo& me = *Players().MyUserInfo();
    const bool isMe = &info == &me;
    const std::uint16_t relation =
        isMe ? Util::GetRelationFlag(false, false, me.PartyId() != 0, false) : Util::GetRelationFlag(me, info);
    UI().SetFloatingObjRelationFlag(info.ActorId, relation);
    UI().SetFloatingObjPlayStyle(info.ActorId, info.PlayStyle, info.PartyId() != 0);
}

void WorldPartyManager::Announce(const char* text, const std::string& name) {
    UI().RegisterInstanceMessage(MessageText(text, name), nullptr);
}

void WorldPartyManager::UpdatePartySetting(const ActionCommandData& action) {
    const command::UpdatePartySettingCommand& command = action.UpdatePartySettingCommand;
    UserInfo& info = Players().GetOrCreateUserInfo(command.ActorId);
    info.PlayStyle = command.PlayStyle;
    if (&info == Players().MyUserInfo()) UI().SwitchLayoutPartyMenu(info);
    UI().SetFloatingObjPlayStyle(info.ActorId, info.PlayStyle, info.PartyId() != 0);
}

void WorldPartyManager::UpdatePartyCondition(const ActionCommandData& action) {
    const command::UpdatePartyConditionCommand& command = action.UpdatePartyConditionCommand;
    std::vector<std::uint32_t> members{
        command.MemberActorId1, command.MemberActorId2, command.MemberActorId3, command.MemberActorId4};
    std::erase(members, 0u);
    if (command.UpdateFactor == PartyUpdateFactor::Disband) members.clear();
    const UserInfo& me = *Players().MyUserInfo();
    const std::vector<std::uint32_t> companions = me.Party().Members;
    const bool wasMine = me.PartyId() == command.PartyId, isMine = Contains(members, me.ActorId),
               hasJoined = isMine && companions.empty() && members.front() != me.ActorId;
    if (wasMine && !isMine) LeaveParty(false);
    for (const std::uint32_t id : BattleDataContainer::SetParty(command.PartyId, members))
        if (const UserInfo* info = Contains(members, id) ? nullptr : Players().GetUserInfo(id))
            Leave(*info, wasMine && (isMine || members.empty()));
    if (hasJoined) UI().RegisterInstanceMessage(MessageText(selfJoinedText), nullptr);
    for (const std::uint32_t id : members) {
        const UserInfo* info = Players().GetUserInfo(id);
        if (!info) continue;  // still to come, or gone home when another left the party
        if (::Player* player = isMine && info != &me && !Contains(companions, id) ? Players().GetActor(id) : nullptr) {
            Players().SetWorldPlayerFloating(*player);
            if (!hasJoined) Announce(joinedText, NameOf(*info));
        }
        ShowPlate(*info);
    }
    if (isMine) OnOwnParty(command.UpdateFactor);
    else if (Contains(members, acceptedActorId) && HasNoPlace(static_cast<std::int32_t>(members.size()))) {
        acceptedActorId = 0;  // others were faster
        Report(MessageText(isFullText));
    }
    if (isMine || wasMine) UI().UpdateMenuNewMark(*bsm);
    UI().UpdateSearchPlayerView();
    UI().UpdateUserProfile();
}

void WorldPartyManager::OnOwnParty(PartyUpdateFactor factor) {
    if (factor != PartyUpdateFactor::Leave) {
        acceptedActorId = 0;
        isPartyInviteResponseFlow = false;
        RefuseAllPartyInviteDatas();
        SendPartyInviteList.clear();
    }
    UI().SwitchLayoutPartyMenu(*Players().MyUserInfo());
}

void WorldPartyManager::Leave(const UserInfo& info, bool isMine) {
    if (isMine) {
        UI().RemovePartyPlayerObject(info.ActorId);
        UI().RemoveMinimapActor(ActorType::Player, info.ActorId);
        Announce(leftText, NameOf(info));
    }
    ShowPlate(info);
}

void WorldPartyManager::LeaveParty(bool isByMyself) {
    const UserInfo& me = *Players().MyUserInfo();
    ::Player* own = Players().GetControlPlayer();
    if (!own || me.PartyId() == 0) return;
    own->LeaveFromParty();
    ShowPlate(me);
    UI().SwitchLayoutPartyMenu(me);
    if (isByMyself) UI().RegisterInstanceMessage(MessageText(selfLeftText), nullptr);
}

std::vector<const WorldPartyManager::UserInfo*> WorldPartyManager::GetPartyMemberInfo(const UserInfo& userInfo) const {
    std::vector<const UserInfo*> members;
    for (const std::uint32_t id : userInfo.Party().Members)
        if (const UserInfo* info = Players().GetUserInfo(id)) members.push_back(info);
    if (members.empty()) members.push_back(&userInfo);
    std::ranges::stable_partition(members, [me = Players().MyUserInfo()](const UserInfo* one) { return one == me; });
    members.resize(static_cast<std::size_t>(bsm->BattleDefine().WorldPartyMemberMax));
    return members;
}
