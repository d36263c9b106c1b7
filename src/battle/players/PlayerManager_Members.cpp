#include "battle/players/PlayerManager.h"

#include "engine/Unbuilt.h"

void PlayerManager::SetStartRoomMembersData(const engine::List<UserData>&, const UserInfo::Jobs&,
                                            const engine::List<Ostravins::WebApi::Container::UserMedal>&) {
    engine::Unbuilt();
}
void PlayerManager::CreateUserInfo(const Ostravins::WorldGetAllPlayerIdsSocketType&) { engine::Unbuilt(); }
PlayerManager::UserInfo& PlayerManager::GetOrCreateUserInfo(std::uint32_t actorId) {
    if (UserInfo* known = GetUserInfo(actorId)) return *known;
    userInfoList.push_back(std::make_shared<UserInfo>());
    userInfoList.back()->ActorId = actorId;
    return *userInfoList.back();
}
PlayerManager::UserInfo* PlayerManager::GetUserInfo(std::uint32_t) const {
    engine::Unbuilt();
    return nullptr;
}
void PlayerManager::RemoveUserInfo(std::uint32_t) { engine::Unbuilt(); }
std::int32_t PlayerManager::IndexOfUserInfoFromViewerId(std::uint32_t) const {
    engine::Unbuilt();
    return 0;
}
void PlayerManager::JoinUser(std::uint32_t, const UserData&, const UserInfo::Jobs&, const UserInfo::MedalList&) {
    engine::Unbuilt();
}
void PlayerManager::WorldFindRoomMember(std::uint32_t, std::uint32_t, engine::Action callback) {
    engine::Unbuilt();
    callback();
}
void PlayerManager::UpdateQuestUserDataByAPI(std::uint32_t, std::uint32_t, engine::Action callback) {
    engine::Unbuilt();
    callback();
}
void PlayerManager::AddQuestUserData(std::uint32_t, std::int32_t) { engine::Unbuilt(); }
void PlayerManager::SetQuestUserData(std::uint32_t, std::int32_t) { engine::Unbuilt(); }
void PlayerManager::RemoveQuestUserData(std::uint32_t) { engine::Unbuilt(); }
PlayerManager::QuestUserData* PlayerManager::GetQuestUserDataByActorId(std::uint32_t) {
    engine::Unbuilt();
    return nullptr;
}
PlayerManager::QuestUserData* PlayerManager::GetQuestUserDataByViewerId(std::uint32_t) {
    engine::Unbuilt();
    return nullptr;
}
std::vector<PlayerManager::QuestUserData*> PlayerManager::GetActiveQuestMemberList() {
    engine::Unbuilt();
    return {};
}
void PlayerManager::UpdateQuestMemberParam(std::uint32_t, std::uint32_t, std::uint32_t) { engine::Unbuilt(); }
bool PlayerManager::AddPlayerInfo(std::uint32_t, std::uint32_t) {
    engine::Unbuilt();
    return false;
}
std::int32_t PlayerManager::IndexOfPlayerInfo(std::uint32_t) const {
    engine::Unbuilt();
    return 0;
}
void PlayerManager::RemovePlayerInfo(std::uint32_t) { engine::Unbuilt(); }
