#include "webapi/Quest.h"

namespace Ostravins::WebApi::Quest {

RECORD_TABLE(QuestCheckRequest, REQUEST_COMMON_FIELDS, nullptr)
RECORD_TABLE(QuestCheckResponse, QUEST_CHECK_RESPONSE_FIELDS, "")
RECORD_TABLE(QuestStartRequest, QUEST_START_REQUEST_FIELDS, nullptr)
RECORD_TABLE(QuestStartResponse, QUEST_START_RESPONSE_FIELDS, "")
RECORD_TABLE(QuestEndRequest, QUEST_END_REQUEST_FIELDS, nullptr)
RECORD_TABLE(QuestEndResponse, QUEST_END_RESPONSE_FIELDS, "")
RECORD_TABLE(QuestReviveRequest, REQUEST_COMMON_FIELDS, nullptr)
RECORD_TABLE(QuestReviveResponse, QUEST_REVIVE_RESPONSE_FIELDS, "")
RECORD_TABLE(QuestRestandRequest, REQUEST_COMMON_FIELDS, nullptr)
RECORD_TABLE(QuestRestandResponse, QUEST_RESTAND_RESPONSE_FIELDS, "")
RECORD_TABLE(QuestRecruitRequest, QUEST_RECRUIT_REQUEST_FIELDS, nullptr)
RECORD_TABLE(QuestRecruitResponse, QUEST_RECRUIT_RESPONSE_FIELDS, "")
RECORD_TABLE(QuestSetRecruitRequest, QUEST_SET_RECRUIT_REQUEST_FIELDS, nullptr)
RECORD_TABLE(QuestSetRecruitResponse, QUEST_SET_RECRUIT_RESPONSE_FIELDS, "")
RECORD_TABLE(QuestRoomlistRequest, QUEST_ROOMLIST_REQUEST_FIELDS, nullptr)
RECORD_TABLE(QuestRoomlistResponse, QUEST_ROOMLIST_RESPONSE_FIELDS, "")
RECORD_TABLE(QuestFindroomRequest, QUEST_FINDROOM_REQUEST_FIELDS, nullptr)
RECORD_TABLE(QuestFindroomResponse, QUEST_FINDROOM_RESPONSE_FIELDS, "")
RECORD_TABLE(QuestCheckFriendRequest, REQUEST_COMMON_FIELDS, nullptr)
RECORD_TABLE(QuestCheckFriendResponse, QUEST_CHECK_FRIEND_RESPONSE_FIELDS, "")
RECORD_TABLE(QuestCheckroomRequest, QUEST_CHECKROOM_REQUEST_FIELDS, nullptr)
RECORD_TABLE(QuestCheckroomResponse, QUEST_CHECKROOM_RESPONSE_FIELDS, "")
RECORD_TABLE(QuestJoinRequest, QUEST_JOIN_REQUEST_FIELDS, nullptr)
RECORD_TABLE(QuestJoinResponse, QUEST_JOIN_RESPONSE_FIELDS, "")
RECORD_TABLE(QuestLeaveRequest, QUEST_LEAVE_REQUEST_FIELDS, nullptr)
RECORD_TABLE(QuestKickRequest, QUEST_KICK_REQUEST_FIELDS, nullptr)
RECORD_TABLE(QuestKickResponse, QUEST_KICK_RESPONSE_FIELDS, "")
RECORD_TABLE(QuestRoomMemberRequest, QUEST_ROOM_MEMBER_REQUEST_FIELDS, nullptr)
RECORD_TABLE(QuestRoomMemberResponse, QUEST_ROOM_MEMBER_RESPONSE_FIELDS, "")
RECORD_TABLE(QuestFindMemberRequest, QUEST_FIND_MEMBER_REQUEST_FIELDS, nullptr)
RECORD_TABLE(QuestFindMemberResponse, QUEST_FIND_MEMBER_RESPONSE_FIELDS, "")
RECORD_TABLE(QuestUpdateJobRequest, QUEST_UPDATE_JOB_REQUEST_FIELDS, nullptr)
RECORD_TABLE(QuestSendMessageRequest, QUEST_SEND_MESSAGE_REQUEST_FIELDS, nullptr)
RECORD_TABLE(QuestSendMessageResponse, QUEST_SEND_MESSAGE_RESPONSE_FIELDS, "")
RECORD_TABLE(QuestGetMessageRequest, QUEST_GET_MESSAGE_REQUEST_FIELDS, nullptr)
RECORD_TABLE(QuestGetMessageResponse, QUEST_GET_MESSAGE_RESPONSE_FIELDS, "")

void Check(ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest("quest/check", QuestCheckRequest{}, std::move(receivedAction), std::move(errorAction));
}

void Start(uint32_t qID, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "quest/start", QuestStartRequest{.qID = qID}, std::move(receivedAction), std::move(errorAction));
}

void End(uint32_t qID, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "quest/end", QuestEndRequest{.qID = qID}, std::move(receivedAction), std::move(errorAction));
}

void Revive(ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest("quest/revive", QuestReviveRequest{}, std::move(receivedAction), std::move(errorAction));
}

void Restand(ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "quest/restand", QuestRestandRequest{}, std::move(receivedAction), std::move(errorAction));
}

void Recruit(uint32_t qID, uint32_t rState, const engine::List<uint32_t>& rFlags, uint32_t rFP,
             const engine::MaybeText& pass, const engine::MaybeText& greeting, ReceivedAction receivedAction,
             ErrorAction errorAction) {
    const QuestRecruitRequest request{
        .qID = qID, .rState = rState, .rFlags = rFlags, .rFP = rFP, .pass = pass, .greeting = greeting};
    WebApiClient::SendRequest("quest/recruit", request, std::move(receivedAction), std::move(errorAction));
}

void SetRecruit(uint32_t rNum, uint32_t rState, const engine::List<uint32_t>& rFlags, uint32_t rFP,
                const engine::MaybeText& pass, const engine::MaybeText& greeting, uint32_t endTime,
                ReceivedAction receivedAction, ErrorAction errorAction) {
    const QuestSetRecruitRequest request{
        .rNum = rNum,
        .rState = rState,
        .rFlags = rFlags,
        .rFP = rFP,
        .pass = pass,
        .greeting = greeting,
        .tEnd = endTime};
    WebApiClient::SendRequest("quest/setrecruit", request, std::move(receivedAction), std::move(errorAction));
}

void Roomlist(const engine::List<uint32_t>& byGR, const engine::List<uint32_t>& byFP,
              const engine::List<uint32_t>& byPass, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest("quest/roomlist", QuestRoomlistRequest{.byGR = byGR, .byFP = byFP, .byPass = byPass},
                              std::move(receivedAction), std::move(errorAction));
}

void Roomlist(const engine::List<uint32_t>& qID, const engine::List<uint32_t>& byGR, const engine::List<uint32_t>& byFP,
              const engine::List<uint32_t>& byPass, ReceivedAction receivedAction, ErrorAction errorAction) {
    const QuestRoomlistRequest request{.qID = qID, .byGR = byGR, .byFP = byFP, .byPass = byPass};
    WebApiClient::SendRequest("quest/roomlist", request, std::move(receivedAction), std::move(errorAction));
}

void Findroom(const engine::MaybeText& pass, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "quest/findroom", QuestFindroomRequest{.pass = pass}, std::move(receivedAction), std::move(errorAction));
}

void CheckFriend(ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "quest/checkfriend", QuestCheckFriendRequest{}, std::move(receivedAction), std::move(errorAction));
}

void QuestCheckroom(uint32_t rNum, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "quest/checkroom", QuestCheckroomRequest{.rNum = rNum}, std::move(receivedAction), std::move(errorAction));
}

void Join(uint32_t rNum, const engine::MaybeText& pass, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "quest/join", QuestJoinRequest{.rNum = rNum, .pass = pass}, std::move(receivedAction), std::move(errorAction));
}

void Leave(uint32_t rNum, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "quest/leave", QuestLeaveRequest{.rNum = rNum}, std::move(receivedAction), std::move(errorAction));
}

void Kick(uint32_t rNum, uint32_t uID, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "quest/kick", QuestKickRequest{.rNum = rNum, .uID = uID}, std::move(receivedAction), std::move(errorAction));
}

void RoomMember(uint32_t rNum, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "quest/roommember", QuestRoomMemberRequest{.rNum = rNum}, std::move(receivedAction), std::move(errorAction));
}

void FindMember(uint32_t rNum, const engine::List<uint32_t>& uID, ReceivedAction receivedAction,
                ErrorAction errorAction) {
    WebApiClient::SendRequest("quest/findmember", QuestFindMemberRequest{.rNum = rNum, .uID = uID},
                              std::move(receivedAction), std::move(errorAction));
}

void UpdateJob(uint32_t rNum, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "quest/updatejob", QuestUpdateJobRequest{.rNum = rNum}, std::move(receivedAction), std::move(errorAction));
}

void SendMessage(uint32_t rNum, uint32_t csID, const engine::MaybeText& message, ReceivedAction receivedAction,
                 ErrorAction errorAction) {
    const QuestSendMessageRequest request{.rNum = rNum, .csID = csID, .message = message};
    WebApiClient::SendRequest("quest/sendmessage", request, std::move(receivedAction), std::move(errorAction));
}

void SendMessage(uint32_t rNum, uint32_t csID, const engine::MaybeText& message, uint32_t target,
                 ReceivedAction receivedAction, ErrorAction errorAction) {
    const QuestSendMessageRequest request{.rNum = rNum, .csID = csID, .message = message, .target = target};
    WebApiClient::SendRequest("quest/sendmessage", request, std::move(receivedAction), std::move(errorAction));
}

void GetMessage(uint32_t rNum, uint32_t cNum, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest("quest/getmessage", QuestGetMessageRequest{.rNum = rNum, .cNum = cNum},
                              std::move(receivedAction), std::move(errorAction));
}

}  // namespace Ostravins::WebApi::Quest
