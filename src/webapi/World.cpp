#include "webapi/World.h"

namespace Ostravins::WebApi::World {

RECORD_TABLE(WorldCheckRequest, REQUEST_COMMON_FIELDS, nullptr)
RECORD_TABLE(WorldCheckResponse, WORLD_CHECK_RESPONSE_FIELDS, "")
RECORD_TABLE(WorldCheckDailyMissionRequest, REQUEST_COMMON_FIELDS, nullptr)
RECORD_TABLE(WorldCheckDailyMissionResponse, WORLD_CHECK_DAILY_MISSION_RESPONSE_FIELDS, "")
RECORD_TABLE(WorldCheckFriendRequest, REQUEST_COMMON_FIELDS, nullptr)
RECORD_TABLE(WorldCheckFriendResponse, WORLD_CHECK_FRIEND_RESPONSE_FIELDS, "")
RECORD_TABLE(WorldJoinRequest, WORLD_JOIN_REQUEST_FIELDS, nullptr)
RECORD_TABLE(WorldJoinResponse, WORLD_JOIN_RESPONSE_FIELDS, "")
RECORD_TABLE(WorldKickRequest, WORLD_KICK_REQUEST_FIELDS, nullptr)
RECORD_TABLE(WorldRoomMemberRequest, WORLD_ROOM_MEMBER_REQUEST_FIELDS, nullptr)
RECORD_TABLE(WorldRoomMemberResponse, WORLD_ROOM_MEMBER_RESPONSE_FIELDS, "")
RECORD_TABLE(WorldFindMemberRequest, WORLD_FIND_MEMBER_REQUEST_FIELDS, nullptr)
RECORD_TABLE(WorldFindMemberResponse, WORLD_FIND_MEMBER_RESPONSE_FIELDS, "")
RECORD_TABLE(WorldStartRequest, WORLD_START_REQUEST_FIELDS, nullptr)
RECORD_TABLE(WorldStartResponse, WORLD_START_RESPONSE_FIELDS, "")
RECORD_TABLE(WorldReviveRequest, WORLD_REVIVE_REQUEST_FIELDS, nullptr)
RECORD_TABLE(WorldReviveResponse, WORLD_REVIVE_RESPONSE_FIELDS, "")
RECORD_TABLE(WorldEndRequest, WORLD_END_REQUEST_FIELDS, nullptr)
RECORD_TABLE(WorldEndResponse, WORLD_END_RESPONSE_FIELDS, "")
RECORD_TABLE(WorldUpdateDailyMissionRequest, WORLD_UPDATE_DAILY_MISSION_REQUEST_FIELDS, nullptr)
RECORD_TABLE(WorldUpdateDailyMissionResponse, WORLD_UPDATE_DAILY_MISSION_RESPONSE_FIELDS, "")
RECORD_TABLE(WorldCheckroomRequest, WORLD_CHECKROOM_REQUEST_FIELDS, nullptr)
RECORD_TABLE(WorldCheckroomResponse, WORLD_CHECKROOM_RESPONSE_FIELDS, "")

void Check(ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest("world/check", WorldCheckRequest{}, std::move(receivedAction), std::move(errorAction));
}

void CheckDailyMission(ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "world/checkdailymission", WorldCheckDailyMissionRequest{}, std::move(receivedAction), std::move(errorAction));
}

void CheckFriend(ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "world/checkfriend", WorldCheckFriendRequest{}, std::move(receivedAction), std::move(errorAction));
}

void Join(uint32_t wID, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "world/join", WorldJoinRequest{.wID = wID}, std::move(receivedAction), std::move(errorAction));
}

void Join(uint32_t wID, uint32_t rNum, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "world/join", WorldJoinRequest{.wID = wID, .rNum = rNum}, std::move(receivedAction), std::move(errorAction));
}

void Kick(uint32_t rNum, uint32_t uID, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "world/kick", WorldKickRequest{.rNum = rNum, .uID = uID}, std::move(receivedAction), std::move(errorAction));
}

void RoomMember(uint32_t rNum, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "world/roommember", WorldRoomMemberRequest{.rNum = rNum}, std::move(receivedAction), std::move(errorAction));
}

void FindMember(uint32_t rNum, const engine::List<uint32_t>& uID, ReceivedAction receivedAction,
                ErrorAction errorAction) {
    WebApiClient::SendRequest("world/findmember", WorldFindMemberRequest{.rNum = rNum, .uID = uID},
                              std::move(receivedAction), std::move(errorAction));
}

void Start(uint32_t wID, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "world/start", WorldStartRequest{.wID = wID}, std::move(receivedAction), std::move(errorAction));
}

void Start(uint32_t wID, uint32_t rNum, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "world/start", WorldStartRequest{.wID = wID, .rNum = rNum}, std::move(receivedAction), std::move(errorAction));
}

void Revive(uint32_t wID, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "world/revive", WorldReviveRequest{.wID = wID}, std::move(receivedAction), std::move(errorAction));
}

void End(uint32_t wID, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "world/end", WorldEndRequest{.wID = wID}, std::move(receivedAction), std::move(errorAction));
}

void End(uint32_t wID, const engine::List<int64_t>&, ReceivedAction receivedAction, ErrorAction errorAction) {
    End(wID, std::move(receivedAction), std::move(errorAction));
}

void UpdateDailyMission(const engine::List<Container::DailyMissionInput>& dmissions, ReceivedAction receivedAction,
                        ErrorAction errorAction) {
    WebApiClient::SendRequest("world/updatedailymission", WorldUpdateDailyMissionRequest{.dmissions = dmissions},
                              std::move(receivedAction), std::move(errorAction));
}

void WorldCheckroom(uint32_t wID, uint32_t rNum, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest("world/checkroom", WorldCheckroomRequest{.wID = wID, .rNum = rNum},
                              std::move(receivedAction), std::move(errorAction));
}

}  // namespace Ostravins::WebApi::World
