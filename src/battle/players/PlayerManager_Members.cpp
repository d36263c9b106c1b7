#include <algorithm>

#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/ServerCall.h"
#include "realtime/ActionHistoryManager.h"
#include "realtime/OstravinsSocket.h"
#include "realtime/WorldSyncMessages.h"
#include "webapi/Quest.h"
#include "webapi/User.h"
#include "webapi/World.h"

using Ostravins::OstravinsSystemUtil;
using namespace Ostravins::WebApi;

namespace {

/// The server's answers can come after the one they tell of has gone.
bool IsInRoom(std::uint32_t actorId) {
    const auto* client = dynamic_cast<Ostravins::Relay::OstravinsSocket*>(Quon::Sys::RelayManager::Client());
    const auto* room = client ? client->LocalRoom() : nullptr;
    return !room || room->Players.contains(static_cast<std::int32_t>(actorId));
}

std::int32_t JoinTime(const BattleSceneManager& bsm) { return static_cast<std::int32_t>(bsm.QuestRemainTime()); }

}  // namespace

bool PlayerManager::IsComing(std::uint32_t actorId) const { return !GetActor(actorId) && IsInRoom(actorId); }

// --- the open world

void PlayerManager::SetStartRoomMembersData(const engine::List<UserData>& roomMembers, const UserInfo::Jobs& uJobs,
                                            const engine::List<Container::UserMedal>& uMedals) {
    startRoomMembers = roomMembers, startUserJobs = uJobs, startUserMedals = uMedals;
}

void PlayerManager::CreateUserInfo(const Ostravins::WorldGetAllPlayerIdsSocketType& command) {
    for (std::size_t i = 0; i < command.PlayerIds.size(); ++i) {
        const std::uint32_t actorId = command.PlayerIds[i];
        const auto user = std::ranges::find(startRoomMembers, command.ViewerIds[i], &UserData::uID);
        if (actorId == ControlPlayerActorNr() || user == startRoomMembers.end()) continue;
        UserInfo& info = GetOrCreateUserInfo(actorId);
        info.Set(*user, OstravinsSystemUtil::FindUserIdJobDatas(user->uID, startUserJobs),
                 OstravinsSystemUtil::FindUserIdMedalDatas(user->uID, startUserMedals), actorId);
        info.PlayStyle = static_cast<Ostravins::PartyPlayStyle>(command.PlayStlyles[i]);
        BattleDataContainer::UserOf(user->uID).jLV = command.Levels[i];
    }
}

PlayerManager::UserInfo& PlayerManager::GetOrCreateUserInfo(std::uint32_t actorId) {
    if (UserInfo* known = GetUserInfo(actorId)) return *known;
    userInfoList.push_back(std::make_shared<UserInfo>());
    userInfoList.back()->ActorId = actorId;
    return *userInfoList.back();
}

PlayerManager::UserInfo* PlayerManager::GetUserInfo(std::uint32_t actorId) const {
    if (myUserInfo && myUserInfo->ActorId == actorId) return myUserInfo.get();
    const auto info = std::ranges::find(userInfoList, actorId, &UserInfo::ActorId);
    return info == userInfoList.end() ? nullptr : info->get();
}

PlayerManager::UserInfo* PlayerManager::GetUserInfoByViewerId(std::uint32_t viewerId) const {
    const auto info = std::ranges::find(userInfoList, viewerId, [](const auto& one) { return one->ViewerId; });
    return info == userInfoList.end() ? nullptr : info->get();
}

void PlayerManager::RemoveUserInfo(std::uint32_t actorId) {
    std::erase_if(userInfoList, [&](const auto& info) { return info->ActorId == actorId; });
}

void PlayerManager::JoinUser(std::uint32_t actorId, const UserData& userData, const UserInfo::Jobs& userJobs,
                             const UserInfo::MedalList& medals) {
    if (myUserInfo && actorId == myUserInfo->ActorId) return;
    GetOrCreateUserInfo(actorId).Set(userData, userJobs, medals, actorId);
    // Who comes back has a new actor.
    std::erase_if(
        userInfoList, [&](const auto& info) { return info->ActorId != actorId && info->ViewerId == userData.uID; });
}

/// The server may know him a little later. He fights beside this player, seen or not.
void PlayerManager::AskAgain(std::uint32_t actorId) {
    constexpr float pause = 5;  // seconds
    bsm->AddDelayMethod(pause, engine::Bind(this, [this, actorId] {
                            if (IsInRoom(actorId) && !GetActor(actorId))
                                bsm->ActionHistoryManager()->RegistWorldRequestSyncActor(
                                    bsm->GameFrame(), bsm->GameTime(), actorId, ::Ostravins::ActorType::Player);
                        }));
}

void PlayerManager::WorldFindRoomMember(std::uint32_t actorId, std::uint32_t viewerId, engine::Action callback) {
    // Unknown, he can't be created: his place is for others.
    const engine::Action giveUp = engine::Bind(this, [this, actorId] {
        if (GetActor(actorId)) return;
        neighbours.erase(actorId);
        AskAgain(actorId);
    });
    ServerCall::Ask<World::WorldFindMemberResponse>(
        this,
        [&](auto received, auto failed) {
            World::FindMember(BattleDataContainer::WorldRoomNumber, {viewerId}, received, failed);
        },
        [this, actorId, callback, giveUp](const auto* answer) {
            if (!answer || answer->users.empty() || !IsInRoom(actorId)) return giveUp();
            const UserData& user = answer->users[0];
            JoinUser(actorId, user, OstravinsSystemUtil::FindUserIdJobDatas(user.uID, answer->uJobs),
                     OstravinsSystemUtil::FindUserIdMedalDatas(user.uID, answer->uMedals));
            BattleDataContainer::SetPartyMember(JoinTime(*bsm), user);
            callback();
        });
}

// --- a quest's party

void PlayerManager::AddQuestUserData(std::uint32_t actorId, std::int32_t index) {
    QuestUserData* free = GetQuestUserDataByActorId(0);
    if (!free || GetQuestUserDataByActorId(actorId)) return;
    free->ActorId = actorId;
    if (index != -1) free->Index = index;
}

void PlayerManager::SetQuestUserData(std::uint32_t actorId, std::int32_t index) {
    const auto slot = std::ranges::find(questPartyMemberDatas, index, &QuestUserData::Index);
    if (slot != questPartyMemberDatas.end()) slot->ActorId = actorId;
}

void PlayerManager::RemoveQuestUserData(std::uint32_t actorId) {
    if (QuestUserData* slot = GetQuestUserDataByActorId(actorId)) slot->ActorId = 0;
}

PlayerManager::QuestUserData* PlayerManager::GetQuestUserDataByActorId(std::uint32_t actorId) {
    const auto slot = std::ranges::find(questPartyMemberDatas, actorId, &QuestUserData::ActorId);
    return slot == questPartyMemberDatas.end() ? nullptr : &*slot;
}

PlayerManager::QuestUserData* PlayerManager::GetQuestUserDataByViewerId(std::uint32_t viewerId) {
    const auto slot = std::ranges::find(questPartyMemberDatas, viewerId, &QuestUserData::ViewerId);
    return slot == questPartyMemberDatas.end() ? nullptr : &*slot;
}

std::int32_t PlayerManager::PartyNumber(std::uint32_t actorId) {
    if (BattleSceneManager::IsWorldMode()) {
        const UserInfo* user = GetUserInfo(actorId);
        return user ? user->PartyPlayerIndex() : 0;
    }
    const QuestUserData* member = GetQuestUserDataByActorId(actorId);
    return member ? member->Index + 1 : 0;
}

std::vector<PlayerManager::QuestUserData*> PlayerManager::GetActiveQuestMemberList() {
    std::vector<QuestUserData*> members;
    for (QuestUserData& slot : questPartyMemberDatas)
        if (slot.ActorId != 0) members.push_back(&slot);
    return members;
}

void PlayerManager::UpdateQuestUserDataByAPI(std::uint32_t actorId, std::uint32_t viewerId, engine::Action callback) {
    const engine::Action giveUp = engine::Bind(this, [this, actorId] {
        if (GetActor(actorId)) return;
        RemoveQuestUserData(actorId);
        AskAgain(actorId);
    });
    const auto ask = [&]<class Answer>(auto Answer::*users, const ServerCall::Request& send) {
        ServerCall::Ask<Answer>(this, send, [this, actorId, callback, giveUp, users](const Answer* answer) {
            if (!answer || !IsInRoom(actorId)) return giveUp();
            QuestUserData* slot = GetQuestUserDataByActorId(actorId);
            if (slot && !(answer->*users).empty()) {
                const UserData& user = (answer->*users)[0];
                BattleDataContainer::SetPartyMember(JoinTime(*bsm), user);
                slot->ViewerId = user.uID;
                slot->Medals = OstravinsSystemUtil::FindUserIdMedalDatas(user.uID, answer->uMedals);
            }
            callback();
        });
    };
    if (BattleDataContainer::battleType == Ostravins::BattleType::Raid)  // its room has no members at the server
        ask(&User::UserFindResponse::users,
            [&](auto received, auto failed) { User::Find(std::int64_t{viewerId}, received, failed); });
    else
        ask(&Quest::QuestFindMemberResponse::roommembers, [&](auto received, auto failed) {
            Quest::FindMember(BattleDataContainer::QuestRoomNumber, {viewerId, 0, 0, 0}, received, failed);
        });
}

PlayerManager::Member* PlayerManager::GetMember(std::uint32_t actorId) {
    if (BattleSceneManager::IsWorldMode()) return GetUserInfo(actorId);
    return GetQuestUserDataByActorId(actorId);
}

std::uint32_t PlayerManager::ViewerIdOf(std::uint32_t actorId) {
    const Member* member = GetMember(actorId);
    return member ? member->ViewerId : 0;
}
