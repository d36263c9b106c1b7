/*
 * Registers the party player panel under its template path and defines its members, which leave
 * their arguments unread and keep no state of their own.
 */
#include "home/social/PartyPlayerInfo.h"

#include "engine/Unbuilt.h"
#include "webapi/PlayerRecords.h"
#include "webapi/SocialRecords.h"

using engine::Unbuilt;

REGISTER_TEMPLATE("UI/PartyPlayerInfo", PartyPlayerInfo)

void PartyPlayerInfo::Init(const std::shared_ptr<SpriteScriptableObject>&, bool, TableContainer*) { Unbuilt(); }
void PartyPlayerInfo::InitFriendEffect() {}
void PartyPlayerInfo::SetRecruit(engine::Action) { Unbuilt(); }
void PartyPlayerInfo::SetBattleProfileCallback(engine::Callback<void(std::uint32_t)>) { Unbuilt(); }
void PartyPlayerInfo::SetToProfile(ProfileAction) { Unbuilt(); }
void PartyPlayerInfo::SetToKick(bool, engine::Callback<void(std::uint32_t)>) { Unbuilt(); }
void PartyPlayerInfo::SetHost(bool) {}
// The span only points at the caller's records and does not own them. Anything needed after the
// call must be copied.
void PartyPlayerInfo::SetQuestUser(std::span<const PlayerManager_QuestUserData>) { Unbuilt(); }
void PartyPlayerInfo::SetQuestUser(const List<Ostravins::WebApi::Container::QuestRoomUser>&) { Unbuilt(); }
// Here the span holds pointers, so both the array and the records behind it belong to someone else
// and must outlive the call.
void PartyPlayerInfo::SetWorldUser(std::span<const PlayerManager_UserInfo* const>) { Unbuilt(); }
void PartyPlayerInfo::SetUser(const List<UserData>&, const std::vector<UserJobs>&, const std::vector<Medals>&,
                              const std::vector<std::uint32_t>&, bool) {
    Unbuilt();
}
void PartyPlayerInfo::SetUser(std::span<const PlayerDatas>, bool, bool) { Unbuilt(); }
void PartyPlayerInfo::OnKickActiveButton(std::uint32_t) {}
void PartyPlayerInfo::SetEmptyObj(int, bool) {}
