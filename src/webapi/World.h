#pragma once

#include "webapi/PlayerRecords.h"
#include "webapi/ProgressRecords.h"
#include "webapi/ResultRecords.h"
#include "webapi/SocialRecords.h"
#include "webapi/WebApiClient.h"

/// World battles for up to a hundred players, and the daily missions won in them.
namespace Ostravins::WebApi::World {

struct WorldCheckRequest {
    RECORD(WorldCheckRequest, REQUEST_COMMON_FIELDS)
};

#define WORLD_CHECK_RESPONSE_FIELDS(F) \
    F(List<Container::WorldBody>, worlds, Required) F(List<Container::Campaign>, campaigns, Whole)
struct WorldCheckResponse {
    ANSWER(WorldCheckResponse, WORLD_CHECK_RESPONSE_FIELDS)
};

struct WorldCheckDailyMissionRequest {
    RECORD(WorldCheckDailyMissionRequest, REQUEST_COMMON_FIELDS)
};

#define WORLD_CHECK_DAILY_MISSION_RESPONSE_FIELDS(F) F(List<Container::DailyMission>, dmissions)
struct WorldCheckDailyMissionResponse {
    ANSWER(WorldCheckDailyMissionResponse, WORLD_CHECK_DAILY_MISSION_RESPONSE_FIELDS)
};

struct WorldCheckFriendRequest {
    RECORD(WorldCheckFriendRequest, REQUEST_COMMON_FIELDS)
};

#define WORLD_CHECK_FRIEND_RESPONSE_FIELDS(F) \
    F(List<Container::UserData>, users) F(List<Container::UserJob>, uJobs) F(List<Container::UserMedal>, uMedals) \
    F(List<Container::WorldExtra>, extraW)
struct WorldCheckFriendResponse {
    ANSWER(WorldCheckFriendResponse, WORLD_CHECK_FRIEND_RESPONSE_FIELDS)
};

#define WORLD_JOIN_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, wID) F(uint32_t, rNum)
struct WorldJoinRequest {
    RECORD(WorldJoinRequest, WORLD_JOIN_REQUEST_FIELDS)
};

#define WORLD_JOIN_RESPONSE_FIELDS(F) F(uint32_t, rNum, Required) F(uint32_t, members, Required)
struct WorldJoinResponse {
    ANSWER(WorldJoinResponse, WORLD_JOIN_RESPONSE_FIELDS)
};

#define WORLD_KICK_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, rNum) F(uint32_t, uID)
struct WorldKickRequest {
    RECORD(WorldKickRequest, WORLD_KICK_REQUEST_FIELDS)
};

/// Says nothing.
struct WorldKickResponse {
    static bool Deserialize(WorldKickResponse& outData, const Reply&) {
        outData = {};
        return true;
    }
};

#define WORLD_ROOM_MEMBER_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, rNum)
struct WorldRoomMemberRequest {
    RECORD(WorldRoomMemberRequest, WORLD_ROOM_MEMBER_REQUEST_FIELDS)
};

#define WORLD_ROOM_MEMBER_RESPONSE_FIELDS(F) \
    F(List<Container::UserData>, users) F(List<Container::UserJob>, uJobs) F(List<Container::UserMedal>, uMedals) \
    F(List<Container::UserSubDeck>, uSubdecks)
struct WorldRoomMemberResponse {
    ANSWER(WorldRoomMemberResponse, WORLD_ROOM_MEMBER_RESPONSE_FIELDS)
};

#define WORLD_FIND_MEMBER_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, rNum) F(List<uint32_t>, uID)
struct WorldFindMemberRequest {
    RECORD(WorldFindMemberRequest, WORLD_FIND_MEMBER_REQUEST_FIELDS)
};

#define WORLD_FIND_MEMBER_RESPONSE_FIELDS(F) \
    F(List<Container::UserData>, users) F(List<Container::UserJob>, uJobs) F(List<Container::UserMedal>, uMedals) \
    F(List<Container::UserSubDeck>, uSubdecks) F(uint32_t, updatedusers) F(uint32_t, updateduJobs) \
    F(uint32_t, updateduMedals) F(uint32_t, updateduSubdecks)
struct WorldFindMemberResponse {
    ANSWER(WorldFindMemberResponse, WORLD_FIND_MEMBER_RESPONSE_FIELDS)
};

#define WORLD_START_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, wID) F(uint32_t, rNum)
struct WorldStartRequest {
    RECORD(WorldStartRequest, WORLD_START_REQUEST_FIELDS)
};

#define WORLD_START_RESPONSE_FIELDS(F) \
    F(List<Container::WorldBody>, worlds) F(uint32_t, rNum, Required) F(uint32_t, members, Required) \
    F(uint32_t, updatedworlds)
struct WorldStartResponse {
    ANSWER(WorldStartResponse, WORLD_START_RESPONSE_FIELDS)
};

#define WORLD_REVIVE_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, wID)
struct WorldReviveRequest {
    RECORD(WorldReviveRequest, WORLD_REVIVE_REQUEST_FIELDS)
};

#define WORLD_REVIVE_RESPONSE_FIELDS(F) \
    F(Container::UserMain, user) F(Container::Gem, gems) F(uint32_t, responseduser) F(uint32_t, responsedgems)
struct WorldReviveResponse {
    ANSWER(WorldReviveResponse, WORLD_REVIVE_RESPONSE_FIELDS)
};

#define WORLD_END_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, wID)
struct WorldEndRequest {
    RECORD(WorldEndRequest, WORLD_END_REQUEST_FIELDS)
};

#define WORLD_END_RESPONSE_FIELDS(F) \
    F(Container::UserMain, user) F(Container::Gold, golds) F(Container::Gem, gems) F(List<Container::Job>, jobs) \
    F(List<Container::Skill>, skills) F(List<Container::Skill>, askills) F(List<Container::Skill>, pskills) \
    F(List<Container::Equipment>, equipments) F(List<Container::SkillRune>, srunes) F(List<Container::Item>, items) \
    F(List<Container::PortableItem>, portables) F(List<Container::CompoundRecipe>, recipes) \
    F(List<Container::Launcher>, launchers) F(List<Container::WorldBody>, worlds) \
    F(Container::ResultRewardParameter, resultP, Required) F(List<Container::ResultRewardItem>, resultHM) \
    F(List<Container::ResultRewardItem>, resultT) F(uint32_t, responseduser) F(uint32_t, responsedgolds) \
    F(uint32_t, responsedgems) F(uint32_t, updatedjobs) F(uint32_t, updatedskills, ElseWhole) \
    F(uint32_t, updatedequipments) F(uint32_t, updatedsrunes) F(uint32_t, updatedportables, ElseWhole) \
    F(uint32_t, updateditems) F(uint32_t, updatedrecipes, ElseWhole) F(uint32_t, updatedlaunchers, ElseWhole) \
    F(uint32_t, updatedworlds)
struct WorldEndResponse {
    ANSWER(WorldEndResponse, WORLD_END_RESPONSE_FIELDS)
};

#define WORLD_UPDATE_DAILY_MISSION_REQUEST_FIELDS(F) \
    REQUEST_COMMON_FIELDS(F) F(List<Container::DailyMissionInput>, dmissions)
struct WorldUpdateDailyMissionRequest {
    RECORD(WorldUpdateDailyMissionRequest, WORLD_UPDATE_DAILY_MISSION_REQUEST_FIELDS)
};

#define WORLD_UPDATE_DAILY_MISSION_RESPONSE_FIELDS(F) \
    F(Container::UserMain, user) F(Container::Gem, gems) F(List<Container::Job>, jobs) \
    F(List<Container::Skill>, skills) F(List<Container::Skill>, askills) F(List<Container::Skill>, pskills) \
    F(List<Container::DailyMission>, dmissions) F(uint32_t, responseduser) F(uint32_t, responsedgems) \
    F(uint32_t, updatedskills) F(uint32_t, updateddmissions)
struct WorldUpdateDailyMissionResponse {
    ANSWER(WorldUpdateDailyMissionResponse, WORLD_UPDATE_DAILY_MISSION_RESPONSE_FIELDS)
};

#define WORLD_CHECKROOM_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, wID) F(uint32_t, rNum)
struct WorldCheckroomRequest {
    RECORD(WorldCheckroomRequest, WORLD_CHECKROOM_REQUEST_FIELDS)
};

#define WORLD_CHECKROOM_RESPONSE_FIELDS(F) F(uint32_t, rNum, Required)
struct WorldCheckroomResponse {
    ANSWER(WorldCheckroomResponse, WORLD_CHECKROOM_RESPONSE_FIELDS)
};

void Check(ReceivedAction receivedAction, ErrorAction errorAction);
void CheckDailyMission(ReceivedAction receivedAction, ErrorAction errorAction);
void CheckFriend(ReceivedAction receivedAction, ErrorAction errorAction);
void Join(uint32_t wID, ReceivedAction receivedAction, ErrorAction errorAction);
void Join(uint32_t wID, uint32_t rNum, ReceivedAction receivedAction, ErrorAction errorAction);
void Kick(uint32_t rNum, uint32_t uID, ReceivedAction receivedAction, ErrorAction errorAction);
void RoomMember(uint32_t rNum, ReceivedAction receivedAction, ErrorAction errorAction);
void FindMember(uint32_t rNum, const engine::List<uint32_t>& uID, ReceivedAction receivedAction,
                ErrorAction errorAction);
void Start(uint32_t wID, ReceivedAction receivedAction, ErrorAction errorAction);
void Start(uint32_t wID, uint32_t rNum, ReceivedAction receivedAction, ErrorAction errorAction);
void Revive(uint32_t wID, ReceivedAction receivedAction, ErrorAction errorAction);
void End(uint32_t wID, ReceivedAction receivedAction, ErrorAction errorAction);
void End(uint32_t wID, const engine::List<int64_t>&, ReceivedAction receivedAction, ErrorAction errorAction);
void UpdateDailyMission(const engine::List<Container::DailyMissionInput>& dmissions, ReceivedAction receivedAction,
                        ErrorAction errorAction);
void WorldCheckroom(uint32_t wID, uint32_t rNum, ReceivedAction receivedAction, ErrorAction errorAction);

}  // namespace Ostravins::WebApi::World
