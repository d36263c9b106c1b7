#pragma once

#include "webapi/PlayerRecords.h"
#include "webapi/SocialRecords.h"
#include "webapi/WebApiClient.h"

/// Clans: making, finding, joining and leading one.
namespace Ostravins::WebApi::Clan {

#define CLAN_SET_REQUEST_FIELDS(F) \
    REQUEST_COMMON_FIELDS(F) F(uint32_t, clAid) F(MaybeText, clName) F(MaybeText, greeting) F(uint32_t, emblem) \
    F(uint32_t, clType)
struct ClanSetRequest {
    RECORD(ClanSetRequest, CLAN_SET_REQUEST_FIELDS)
};

#define CLAN_SET_RESPONSE_FIELDS(F) \
    F(Container::ClanDetail, clandetail) F(Container::UserMain, user) F(uint32_t, responsedclandetail) \
    F(uint32_t, responseduser)
struct ClanSetResponse {
    ANSWER(ClanSetResponse, CLAN_SET_RESPONSE_FIELDS)
};

#define CLAN_SEARCH_REQUEST_FIELDS(F) \
    REQUEST_COMMON_FIELDS(F) F(uint32_t, clAid) F(MaybeText, clName) F(MaybeText, greeting) F(uint32_t, emblem) \
    F(uint32_t, clType)
struct ClanSearchRequest {
    RECORD(ClanSearchRequest, CLAN_SEARCH_REQUEST_FIELDS)
};

#define CLAN_SEARCH_RESPONSE_FIELDS(F) F(List<Container::ClanList>, clanlist)
struct ClanSearchResponse {
    ANSWER(ClanSearchResponse, CLAN_SEARCH_RESPONSE_FIELDS)
};

#define CLAN_JOIN_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, clAid)
struct ClanJoinRequest {
    RECORD(ClanJoinRequest, CLAN_JOIN_REQUEST_FIELDS)
};

#define CLAN_JOIN_RESPONSE_FIELDS(F) \
    F(Container::ClanDetail, clandetail) F(Container::UserMain, user) F(uint32_t, responsedclandetail) \
    F(uint32_t, responseduser)
struct ClanJoinResponse {
    ANSWER(ClanJoinResponse, CLAN_JOIN_RESPONSE_FIELDS)
};

#define CLAN_MEMBER_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, clAid)
struct ClanMemberRequest {
    RECORD(ClanMemberRequest, CLAN_MEMBER_REQUEST_FIELDS)
};

#define CLAN_MEMBER_RESPONSE_FIELDS(F) F(List<Container::UserData>, clanmembers)
struct ClanMemberResponse {
    ANSWER(ClanMemberResponse, CLAN_MEMBER_RESPONSE_FIELDS)
};

#define CLAN_LEAVE_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, clAid)
struct ClanLeaveRequest {
    RECORD(ClanLeaveRequest, CLAN_LEAVE_REQUEST_FIELDS)
};

#define CLAN_LEAVE_RESPONSE_FIELDS(F) \
    F(Container::ClanDetail, clandetail) F(Container::UserMain, user) F(uint32_t, responsedclandetail) \
    F(uint32_t, responseduser)
struct ClanLeaveResponse {
    ANSWER(ClanLeaveResponse, CLAN_LEAVE_RESPONSE_FIELDS)
};

#define CLAN_PENDING_LIST_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, clAid)
struct ClanPendingListRequest {
    RECORD(ClanPendingListRequest, CLAN_PENDING_LIST_REQUEST_FIELDS)
};

#define CLAN_PENDING_LIST_RESPONSE_FIELDS(F) F(List<Container::UserData>, clanmembers)
struct ClanPendingListResponse {
    ANSWER(ClanPendingListResponse, CLAN_PENDING_LIST_RESPONSE_FIELDS)
};

#define CLAN_APPROVAL_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, clAid) F(uint32_t, uID)
struct ClanApprovalRequest {
    RECORD(ClanApprovalRequest, CLAN_APPROVAL_REQUEST_FIELDS)
};

#define CLAN_APPROVAL_RESPONSE_FIELDS(F) \
    F(Container::ClanDetail, clandetail) F(uint32_t, responsedclandetail)
struct ClanApprovalResponse {
    ANSWER(ClanApprovalResponse, CLAN_APPROVAL_RESPONSE_FIELDS)
};

#define CLAN_DENIAL_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, clAid) F(uint32_t, uID)
struct ClanDenialRequest {
    RECORD(ClanDenialRequest, CLAN_DENIAL_REQUEST_FIELDS)
};

#define CLAN_DENIAL_RESPONSE_FIELDS(F) \
    F(Container::ClanDetail, clandetail) F(uint32_t, responsedclandetail)
struct ClanDenialResponse {
    ANSWER(ClanDenialResponse, CLAN_DENIAL_RESPONSE_FIELDS)
};

#define CLAN_EXPULSION_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, clAid) F(uint32_t, uID)
struct ClanExpulsionRequest {
    RECORD(ClanExpulsionRequest, CLAN_EXPULSION_REQUEST_FIELDS)
};

#define CLAN_EXPULSION_RESPONSE_FIELDS(F) \
    F(Container::ClanDetail, clandetail) F(uint32_t, responsedclandetail)
struct ClanExpulsionResponse {
    ANSWER(ClanExpulsionResponse, CLAN_EXPULSION_RESPONSE_FIELDS)
};

#define CLAN_SCOUT_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, clAid) F(uint32_t, uID)
struct ClanScoutRequest {
    RECORD(ClanScoutRequest, CLAN_SCOUT_REQUEST_FIELDS)
};

#define CLAN_SCOUT_RESPONSE_FIELDS(F) F(Container::ClanDetail, clandetail)
struct ClanScoutResponse {
    ANSWER(ClanScoutResponse, CLAN_SCOUT_RESPONSE_FIELDS)
};

#define CLAN_APPROVAL_SCOUT_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, clAid)
struct ClanApprovalScoutRequest {
    RECORD(ClanApprovalScoutRequest, CLAN_APPROVAL_SCOUT_REQUEST_FIELDS)
};

#define CLAN_APPROVAL_SCOUT_RESPONSE_FIELDS(F) \
    F(Container::ClanDetail, clandetail) F(Container::UserMain, user) F(uint32_t, responsedclandetail) \
    F(uint32_t, responseduser)
struct ClanApprovalScoutResponse {
    ANSWER(ClanApprovalScoutResponse, CLAN_APPROVAL_SCOUT_RESPONSE_FIELDS)
};

#define CLAN_DENIAL_SCOUT_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, clAid)
struct ClanDenialScoutRequest {
    RECORD(ClanDenialScoutRequest, CLAN_DENIAL_SCOUT_REQUEST_FIELDS)
};

#define CLAN_DENIAL_SCOUT_RESPONSE_FIELDS(F) F(Container::ClanDetail, clandetail)
struct ClanDenialScoutResponse {
    ANSWER(ClanDenialScoutResponse, CLAN_DENIAL_SCOUT_RESPONSE_FIELDS)
};

#define CLAN_SKILL_LIST_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, clAid) F(uint32_t, uID)
struct ClanSkillListRequest {
    RECORD(ClanSkillListRequest, CLAN_SKILL_LIST_REQUEST_FIELDS)
};

#define CLAN_SKILL_LIST_RESPONSE_FIELDS(F) F(List<Container::ClanSkill>, clanskill)
struct ClanSkillListResponse {
    ANSWER(ClanSkillListResponse, CLAN_SKILL_LIST_RESPONSE_FIELDS)
};

#define CLAN_UPGRADE_CLAN_SKILL_REQUEST_FIELDS(F) \
    REQUEST_COMMON_FIELDS(F) F(uint32_t, clAid) F(uint32_t, uID) F(uint32_t, csID) F(uint32_t, csLv)
struct ClanUpgradeClanSkillRequest {
    RECORD(ClanUpgradeClanSkillRequest, CLAN_UPGRADE_CLAN_SKILL_REQUEST_FIELDS)
};

#define CLAN_UPGRADE_CLAN_SKILL_RESPONSE_FIELDS(F) \
    F(List<Container::ClanSkill>, clanskill) F(Container::ClanDetail, clandetail)
struct ClanUpgradeClanSkillResponse {
    ANSWER(ClanUpgradeClanSkillResponse, CLAN_UPGRADE_CLAN_SKILL_RESPONSE_FIELDS)
};

void ClanSet(uint32_t clAid, const engine::MaybeText& clName, const engine::MaybeText& greeting, uint32_t emblem,
             uint32_t clType, ReceivedAction receivedAction, ErrorAction errorAction);
void ClanSearch(uint32_t clAid, const engine::MaybeText& clName, const engine::MaybeText& greeting, uint32_t emblem,
                uint32_t clType, ReceivedAction receivedAction, ErrorAction errorAction);
void ClanJoin(uint32_t clAid, ReceivedAction receivedAction, ErrorAction errorAction);
void ClanMember(uint32_t clAid, ReceivedAction receivedAction, ErrorAction errorAction);
void ClanLeave(uint32_t clAid, ReceivedAction receivedAction, ErrorAction errorAction);
void ClanPendingList(uint32_t clAid, ReceivedAction receivedAction, ErrorAction errorAction);
void ClanApproval(uint32_t clAid, uint32_t uID, ReceivedAction receivedAction, ErrorAction errorAction);
void ClanDenial(uint32_t clAid, uint32_t uID, ReceivedAction receivedAction, ErrorAction errorAction);
void ClanExpulsion(uint32_t clAid, uint32_t uID, ReceivedAction receivedAction, ErrorAction errorAction);
void ClanScout(uint32_t clAid, uint32_t uID, ReceivedAction receivedAction, ErrorAction errorAction);
void ClanApprovalScout(uint32_t clAid, ReceivedAction receivedAction, ErrorAction errorAction);
void ClanDenialScout(uint32_t clAid, ReceivedAction receivedAction, ErrorAction errorAction);
void ClanSkillList(uint32_t clAid, uint32_t uID, ReceivedAction receivedAction, ErrorAction errorAction);
void ClanUpgradeClanSkill(uint32_t clAid, uint32_t uID, uint32_t csID, uint32_t csLv, ReceivedAction receivedAction,
                          ErrorAction errorAction);

}  // namespace Ostravins::WebApi::Clan
