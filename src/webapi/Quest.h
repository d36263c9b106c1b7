#pragma once

#include "webapi/PlayerRecords.h"
#include "webapi/ResultRecords.h"
#include "webapi/SocialRecords.h"
#include "webapi/WebApiClient.h"

/// Quests: progress, battles, and the rooms in which players gather for one.
namespace Ostravins::WebApi::Quest {

struct QuestCheckRequest {
    RECORD(QuestCheckRequest, REQUEST_COMMON_FIELDS)
};

#define QUEST_CHECK_RESPONSE_FIELDS(F) F(List<Container::QuestBody>, quests, Required)
struct QuestCheckResponse {
    ANSWER(QuestCheckResponse, QUEST_CHECK_RESPONSE_FIELDS)
};

#define QUEST_START_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, qID)
struct QuestStartRequest {
    RECORD(QuestStartRequest, QUEST_START_REQUEST_FIELDS)
};

#define QUEST_START_RESPONSE_FIELDS(F) \
    F(Container::UserMain, user) F(List<Container::QuestBody>, quests) F(Container::QuestRecruitRoom, room) \
    F(uint32_t, responseduser) F(uint32_t, updatedquests) F(uint32_t, responsedroom)
struct QuestStartResponse {
    ANSWER(QuestStartResponse, QUEST_START_RESPONSE_FIELDS)
};

#define QUEST_END_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, qID)
struct QuestEndRequest {
    RECORD(QuestEndRequest, QUEST_END_REQUEST_FIELDS)
};

#define QUEST_END_RESPONSE_FIELDS(F) \
    F(Container::UserMain, user) F(Container::Gold, golds) F(Container::Gem, gems) F(List<Container::Job>, jobs) \
    F(List<Container::Skill>, skills) F(List<Container::Skill>, askills) F(List<Container::Skill>, pskills) \
    F(List<Container::Equipment>, equipments) F(List<Container::SkillRune>, srunes) F(List<Container::Item>, items) \
    F(List<Container::PortableItem>, portables) F(List<Container::CompoundRecipe>, recipes) \
    F(List<Container::Launcher>, launchers) F(List<Container::QuestBody>, quests, Required) \
    F(Container::ResultRewardParameter, resultP, Required) F(List<Container::ResultRewardItem>, resultHM) \
    F(List<Container::ResultRewardItem>, resultB) F(List<Container::ResultRewardItem>, resultF) \
    F(List<Container::ResultRewardBonusNum>, resultBN) F(Container::ResultRewardQuestClear, resultQC, Required) \
    F(List<Container::Matching>, matchings) F(Container::MatchingPoint, resultMP) F(Container::QuestRecruitRoom, room) \
    F(uint32_t, responseduser) F(uint32_t, responsedgolds) F(uint32_t, responsedgems) \
    F(uint32_t, updatedquests, ElseWhole) F(uint32_t, updatedjobs) F(uint32_t, updatedskills, ElseWhole) \
    F(uint32_t, updatedequipments) F(uint32_t, updatedsrunes) F(uint32_t, updatedportables, ElseWhole) \
    F(uint32_t, updateditems) F(uint32_t, updatedrecipes, ElseWhole) F(uint32_t, updatedlaunchers, ElseWhole) \
    F(uint32_t, updatedmatchings) F(uint32_t, responsedresultMP) F(uint32_t, responsedroom)
struct QuestEndResponse {
    ANSWER(QuestEndResponse, QUEST_END_RESPONSE_FIELDS)
};

struct QuestReviveRequest {
    RECORD(QuestReviveRequest, REQUEST_COMMON_FIELDS)
};

#define QUEST_REVIVE_RESPONSE_FIELDS(F) \
    F(Container::UserMain, user) F(Container::Gem, gems) F(uint32_t, responseduser) F(uint32_t, responsedgems)
struct QuestReviveResponse {
    ANSWER(QuestReviveResponse, QUEST_REVIVE_RESPONSE_FIELDS)
};

struct QuestRestandRequest {
    RECORD(QuestRestandRequest, REQUEST_COMMON_FIELDS)
};

#define QUEST_RESTAND_RESPONSE_FIELDS(F) \
    F(Container::UserMain, user) F(Container::Gem, gems) F(uint32_t, responseduser) F(uint32_t, responsedgems)
struct QuestRestandResponse {
    ANSWER(QuestRestandResponse, QUEST_RESTAND_RESPONSE_FIELDS)
};

#define QUEST_RECRUIT_REQUEST_FIELDS(F) \
    REQUEST_COMMON_FIELDS(F) F(uint32_t, qID) F(uint32_t, rState) F(List<uint32_t>, rFlags) F(uint32_t, rFP) \
    F(MaybeText, pass) F(MaybeText, greeting)
struct QuestRecruitRequest {
    RECORD(QuestRecruitRequest, QUEST_RECRUIT_REQUEST_FIELDS)
};

#define QUEST_RECRUIT_RESPONSE_FIELDS(F) F(Container::QuestRecruitRoom, room, Required)
struct QuestRecruitResponse {
    ANSWER(QuestRecruitResponse, QUEST_RECRUIT_RESPONSE_FIELDS)
};

#define QUEST_SET_RECRUIT_REQUEST_FIELDS(F) \
    REQUEST_COMMON_FIELDS(F) F(uint32_t, rNum) F(uint32_t, rState) F(List<uint32_t>, rFlags) F(uint32_t, rFP) \
    F(MaybeText, pass) F(MaybeText, greeting) F(uint32_t, tEnd)
struct QuestSetRecruitRequest {
    RECORD(QuestSetRecruitRequest, QUEST_SET_RECRUIT_REQUEST_FIELDS)
};

#define QUEST_SET_RECRUIT_RESPONSE_FIELDS(F) F(Container::QuestRecruitRoom, room, Required)
struct QuestSetRecruitResponse {
    ANSWER(QuestSetRecruitResponse, QUEST_SET_RECRUIT_RESPONSE_FIELDS)
};

#define QUEST_ROOMLIST_REQUEST_FIELDS(F) \
    REQUEST_COMMON_FIELDS(F) F(List<uint32_t>, qID) F(List<uint32_t>, byGR) F(List<uint32_t>, byFP) \
    F(List<uint32_t>, byPass)
struct QuestRoomlistRequest {
    RECORD(QuestRoomlistRequest, QUEST_ROOMLIST_REQUEST_FIELDS)
};

#define QUEST_ROOMLIST_RESPONSE_FIELDS(F) \
    F(List<Container::QuestRoom>, partyN) F(List<Container::QuestRoom>, partyF) F(List<Container::QuestRoom>, partyW) \
    F(List<Container::QuestRoom>, partyE) F(List<Container::QuestRoomUser>, rUsers)
struct QuestRoomlistResponse {
    ANSWER(QuestRoomlistResponse, QUEST_ROOMLIST_RESPONSE_FIELDS)
};

#define QUEST_FINDROOM_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(MaybeText, pass)
struct QuestFindroomRequest {
    RECORD(QuestFindroomRequest, QUEST_FINDROOM_REQUEST_FIELDS)
};

#define QUEST_FINDROOM_RESPONSE_FIELDS(F) \
    F(List<Container::QuestRoom>, partyP) F(List<Container::QuestRoomUser>, rUsers)
struct QuestFindroomResponse {
    ANSWER(QuestFindroomResponse, QUEST_FINDROOM_RESPONSE_FIELDS)
};

struct QuestCheckFriendRequest {
    RECORD(QuestCheckFriendRequest, REQUEST_COMMON_FIELDS)
};

#define QUEST_CHECK_FRIEND_RESPONSE_FIELDS(F) F(List<Container::QuestExtra>, extraQ)
struct QuestCheckFriendResponse {
    ANSWER(QuestCheckFriendResponse, QUEST_CHECK_FRIEND_RESPONSE_FIELDS)
};

#define QUEST_CHECKROOM_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, rNum)
struct QuestCheckroomRequest {
    RECORD(QuestCheckroomRequest, QUEST_CHECKROOM_REQUEST_FIELDS)
};

#define QUEST_CHECKROOM_RESPONSE_FIELDS(F) \
    F(List<Container::QuestRoom>, partyC) F(List<Container::QuestRoomUser>, rUsers)
struct QuestCheckroomResponse {
    ANSWER(QuestCheckroomResponse, QUEST_CHECKROOM_RESPONSE_FIELDS)
};

#define QUEST_JOIN_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, rNum) F(MaybeText, pass)
struct QuestJoinRequest {
    RECORD(QuestJoinRequest, QUEST_JOIN_REQUEST_FIELDS)
};

#define QUEST_JOIN_RESPONSE_FIELDS(F) F(Container::QuestRoom, room, Required)
struct QuestJoinResponse {
    ANSWER(QuestJoinResponse, QUEST_JOIN_RESPONSE_FIELDS)
};

#define QUEST_LEAVE_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, rNum)
struct QuestLeaveRequest {
    RECORD(QuestLeaveRequest, QUEST_LEAVE_REQUEST_FIELDS)
};

/// Says nothing; who was refused leaves all the same.
struct QuestLeaveResponse {
    static bool Deserialize(QuestLeaveResponse& outData, const Reply&) {
        outData = {};
        return true;
    }
};

#define QUEST_KICK_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, rNum) F(uint32_t, uID)
struct QuestKickRequest {
    RECORD(QuestKickRequest, QUEST_KICK_REQUEST_FIELDS)
};

#define QUEST_KICK_RESPONSE_FIELDS(F) F(List<Container::UserData>, roommembers)
struct QuestKickResponse {
    ANSWER(QuestKickResponse, QUEST_KICK_RESPONSE_FIELDS)
};

#define QUEST_ROOM_MEMBER_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, rNum)
struct QuestRoomMemberRequest {
    RECORD(QuestRoomMemberRequest, QUEST_ROOM_MEMBER_REQUEST_FIELDS)
};

#define QUEST_ROOM_MEMBER_RESPONSE_FIELDS(F) \
    F(List<Container::UserData>, roommembers) F(List<Container::UserJob>, uJobs) \
    F(List<Container::UserMedal>, uMedals) F(List<Container::UserSubDeck>, uSubdecks)
struct QuestRoomMemberResponse {
    ANSWER(QuestRoomMemberResponse, QUEST_ROOM_MEMBER_RESPONSE_FIELDS)
};

#define QUEST_FIND_MEMBER_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, rNum) F(List<uint32_t>, uID)
struct QuestFindMemberRequest {
    RECORD(QuestFindMemberRequest, QUEST_FIND_MEMBER_REQUEST_FIELDS)
};

#define QUEST_FIND_MEMBER_RESPONSE_FIELDS(F) \
    F(List<Container::UserData>, roommembers) F(List<Container::UserJob>, uJobs) \
    F(List<Container::UserMedal>, uMedals) F(List<Container::UserSubDeck>, uSubdecks) F(uint32_t, updatedroommembers) \
    F(uint32_t, updateduJobs) F(uint32_t, updateduMedals) F(uint32_t, updateduSubdecks)
struct QuestFindMemberResponse {
    ANSWER(QuestFindMemberResponse, QUEST_FIND_MEMBER_RESPONSE_FIELDS)
};

#define QUEST_UPDATE_JOB_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, rNum)
struct QuestUpdateJobRequest {
    RECORD(QuestUpdateJobRequest, QUEST_UPDATE_JOB_REQUEST_FIELDS)
};

/// Says nothing that anybody needs.
struct QuestUpdateJobResponse {
    static bool Deserialize(QuestUpdateJobResponse& outData, const Reply&) {
        outData = {};
        return true;
    }
};

#define QUEST_SEND_MESSAGE_REQUEST_FIELDS(F) \
    REQUEST_COMMON_FIELDS(F) F(uint32_t, rNum) F(uint32_t, csID) F(MaybeText, message) F(uint32_t, target)
struct QuestSendMessageRequest {
    RECORD(QuestSendMessageRequest, QUEST_SEND_MESSAGE_REQUEST_FIELDS)
};

#define QUEST_SEND_MESSAGE_RESPONSE_FIELDS(F) F(uint32_t, cNum, Required)
struct QuestSendMessageResponse {
    ANSWER(QuestSendMessageResponse, QUEST_SEND_MESSAGE_RESPONSE_FIELDS)
};

#define QUEST_GET_MESSAGE_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, rNum) F(uint32_t, cNum)
struct QuestGetMessageRequest {
    RECORD(QuestGetMessageRequest, QUEST_GET_MESSAGE_REQUEST_FIELDS)
};

#define QUEST_GET_MESSAGE_RESPONSE_FIELDS(F) \
    F(uint32_t, cNum, Required) F(List<Container::ChatMessage>, messages, Required) F(uint32_t, updatedmessages)
struct QuestGetMessageResponse {
    ANSWER(QuestGetMessageResponse, QUEST_GET_MESSAGE_RESPONSE_FIELDS)
};

void Check(ReceivedAction receivedAction, ErrorAction errorAction);
void Start(uint32_t qID, ReceivedAction receivedAction, ErrorAction errorAction);
void End(uint32_t qID, ReceivedAction receivedAction, ErrorAction errorAction);
void Revive(ReceivedAction receivedAction, ErrorAction errorAction);
void Restand(ReceivedAction receivedAction, ErrorAction errorAction);
void Recruit(uint32_t qID, uint32_t rState, const engine::List<uint32_t>& rFlags, uint32_t rFP,
             const engine::MaybeText& pass, const engine::MaybeText& greeting, ReceivedAction receivedAction,
             ErrorAction errorAction);
void SetRecruit(uint32_t rNum, uint32_t rState, const engine::List<uint32_t>& rFlags, uint32_t rFP,
                const engine::MaybeText& pass, const engine::MaybeText& greeting, uint32_t endTime,
                ReceivedAction receivedAction, ErrorAction errorAction);
void Roomlist(const engine::List<uint32_t>& byGR, const engine::List<uint32_t>& byFP,
              const engine::List<uint32_t>& byPass, ReceivedAction receivedAction, ErrorAction errorAction);
void Roomlist(const engine::List<uint32_t>& qID, const engine::List<uint32_t>& byGR, const engine::List<uint32_t>& byFP,
              const engine::List<uint32_t>& byPass, ReceivedAction receivedAction, ErrorAction errorAction);
void Findroom(const engine::MaybeText& pass, ReceivedAction receivedAction, ErrorAction errorAction);
void CheckFriend(ReceivedAction receivedAction, ErrorAction errorAction);
void QuestCheckroom(uint32_t rNum, ReceivedAction receivedAction, ErrorAction errorAction);
void Join(uint32_t rNum, const engine::MaybeText& pass, ReceivedAction receivedAction, ErrorAction errorAction);
void Leave(uint32_t rNum, ReceivedAction receivedAction, ErrorAction errorAction);
void Kick(uint32_t rNum, uint32_t uID, ReceivedAction receivedAction, ErrorAction errorAction);
void RoomMember(uint32_t rNum, ReceivedAction receivedAction, ErrorAction errorAction);
void FindMember(uint32_t rNum, const engine::List<uint32_t>& uID, ReceivedAction receivedAction,
                ErrorAction errorAction);
void UpdateJob(uint32_t rNum, ReceivedAction receivedAction, ErrorAction errorAction);
void SendMessage(uint32_t rNum, uint32_t csID, const engine::MaybeText& message, ReceivedAction receivedAction,
                 ErrorAction errorAction);
void SendMessage(uint32_t rNum, uint32_t csID, const engine::MaybeText& message, uint32_t target,
                 ReceivedAction receivedAction, ErrorAction errorAction);
void GetMessage(uint32_t rNum, uint32_t cNum, ReceivedAction receivedAction, ErrorAction errorAction);

}  // namespace Ostravins::WebApi::Quest
