#include "social/PartyPlayerInfo.h"

#include "battle/players/RoomMembers.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "gameplay_common/Friendship.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "masterdata/ShopRows.h"
#include "masterdata/TableContainer.h"
#include "social/party/LobbyRoom.h"
#include "social/party/PartyPlayerInfoObj.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("UI/PartyPlayerInfo", PartyPlayerInfo)

using RecruitState = PartyPlayerInfoObj::RecruitState;

namespace {

/// From any of the records in which a player is told.
template <class Record>
PartyPlayerInfo::PlayerDatas Describe(const Record& user) {
    return {.uID = user.uID,
            .jID = user.jID,
            .jLV = user.jLV,
            .geType = static_cast<Ostravins::GenderType>(user.geID),
            .name = user.uName.Get(),
            .score = user.score,
            .isActive = true,
            .fState = static_cast<std::uint32_t>(FriendStateOf(user.uID)),
            .fPoint = user.fPoint,
            .userKey = user.userKey.Get()};
}

}  // namespace

bool PartyPlayerInfo::PlayerDatas::IsFriend() const {
    return fState == static_cast<std::uint32_t>(Ostravins::FriendDispType::List);
}

void PartyPlayerInfo::Init(const std::shared_ptr<SpriteScriptableObject>& jobSprite, bool isFriendMarkActive,
                           TableContainer* container) {
    isRecruitActive = isFriendEffectActive = useBattleProfile = false;
    tableContainer = container;
    while (objList.size() < OstravinsSharedUtil::PlayerPartyMax) {
        auto* panel =
            OstravinsBattleUtil::InstantiateObj<PartyPlayerInfoObj>("UI/PartyPlayerInfoObj", panelRoot->Object(), true);
        if (!panel) return;
        panel->Init(jobSprite, isFriendMarkActive);
        objList.push_back(panel);
    }
}

void PartyPlayerInfo::InitFriendEffect() {
    isFriendEffectActive = true;
    for (const auto& panel : objList) panel->InitFriendEffect();
}

void PartyPlayerInfo::SetRecruit(engine::Action callback) {
    isRecruitActive = true;
    for (const auto& panel : objList) panel->SetRecruitCallback(callback);
}

void PartyPlayerInfo::SetBattleProfileCallback(engine::Callback<void(std::uint32_t)> callback) {
    useBattleProfile = true;
    for (const auto& panel : objList) panel->SetBattleProfileCallback(callback);
}

void PartyPlayerInfo::SetToProfile(ProfileAction toProfile) {
    for (const auto& panel : objList) panel->SetToProfile(toProfile);
}

void PartyPlayerInfo::SetToKick(engine::Callback<void(std::uint32_t)> toKick) {
    for (const auto& panel : objList) panel->SetToKick(toKick);
}

void PartyPlayerInfo::OnKickActiveButton(std::uint32_t id) {
    for (const auto& panel : objList)
        if (panel->ID() == id) return panel->SetActiveKickButton(false);
}

// --- what tells of the members

void PartyPlayerInfo::SetQuestUser(std::span<const PlayerManager_QuestUserData> users, std::uint32_t leaderId) {
    std::vector<PlayerDatas> members;
    for (const PlayerManager_QuestUserData& user : users) {
        members.push_back(Describe(user.UserData()));
        members.back().isLeader = user.ActorId == leaderId;
    }
    SetUser(members, false, true);
}

void PartyPlayerInfo::SetQuestUser(const List<Ostravins::WebApi::Container::QuestRoomUser>& users) {
    std::vector<PlayerDatas> members;
    for (const auto& user : users) {
        members.push_back(Describe(user));
        members.back().isLeader = members.size() == 1;
    }
    SetUser(members, false, false);
}

void PartyPlayerInfo::SetWorldUser(std::span<const PlayerManager_UserInfo* const> userInfos) {
    std::vector<PlayerDatas> members;
    for (const PlayerManager_UserInfo* user : userInfos) {
        members.push_back(user ? Describe(user->UserData()) : PlayerDatas());
        members.back().isLeader = user && user->IsLeader();
    }
    SetUser(members, false, true);
}

void PartyPlayerInfo::SetUser(const List<UserData>& users, const std::vector<UserJobs>& jobs,
                              const std::vector<Medals>& medals, const std::vector<std::uint32_t>& Ids, bool isKick) {
    std::vector<PlayerDatas> members;
    const std::uint32_t leader = LobbyRoom::Leader();
    for (const UserData& user : users) {
        const std::size_t index = members.size();
        members.push_back(Describe(user));
        members.back().isLeader = leader != 0 ? user.uID == leader : index == 0;
        members.back().ID = index < Ids.size() ? Ids[index] : 0;
    }
    SetUser(members, isKick, true);
    for (std::size_t i = 0; i < std::min(members.size(), objList.size()); ++i) {
        objList[i]->SetUpButton(users[i], jobs[i], medals[i]);
        if (tableContainer) objList[i]->ShowFace(*tableContainer, users[i]);
    }
}

void PartyPlayerInfo::SetUser(std::span<const PlayerDatas> users, bool isKick, bool isMyEffect) {
    UserData me;
    Ostravins::Database::ClientDatabase::MyAccount()->GetMyUserData(me);
    const bool isLed =
        std::ranges::any_of(users, [&](const PlayerDatas& user) { return user.isLeader && user.uID != me.uID; });
    PartyPlayerInfoObj* own = nullptr;
    std::uint32_t bonusSum = 0;
    for (std::size_t i = 0; i < objList.size(); ++i) {
        PartyPlayerInfoObj& panel = *objList[i];
        if (i >= users.size() || !users[i].isActive) {
            SetEmptyObj(panel, isKick, isLed);
            continue;
        }
        const PlayerDatas& user = users[i];
        const bool isMe = user.uID == me.uID;
        if (isMe) own = &panel;
        panel.SetUser(tableContainer, user);
        panel.SetActiveKickButton(isKick && !isMe);
        if (useBattleProfile) panel.SetBattleButton(user.uID);
        panel.SetLeaderTag(user.isLeader);
        if (isMe || !isFriendEffectActive) continue;
        const bool isFriend = user.IsFriend() && tableContainer;
        const std::uint32_t bonus =
            isFriend ? OstravinsSharedUtil::GetFriendRankData(*tableContainer, user.fPoint).ExpBonus : 0;
        panel.SetFriendEffect(false, isFriend, bonus);
        bonusSum += bonus;
    }
    if (own && isFriendEffectActive && isMyEffect) own->SetFriendEffect(true, false, bonusSum);
}

void PartyPlayerInfo::SetEmptyObj(PartyPlayerInfoObj& panel, bool isKick, bool isLed) {
    if (!isRecruitActive) return panel.SetNoMember();
    if (isKick) panel.SetRecruitText(MessageText("Msg_Guild_10029300"));
    panel.SetRecruit(isKick                       ? RecruitState::Recruiting
                     : useBattleProfile && !isLed ? RecruitState::Recruitable
                                                  : RecruitState::Member);
}
