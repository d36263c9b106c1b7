#include "webapi/Clan.h"

namespace Ostravins::WebApi::Clan {

RECORD_TABLE(ClanSetRequest, CLAN_SET_REQUEST_FIELDS, nullptr)
RECORD_TABLE(ClanSetResponse, CLAN_SET_RESPONSE_FIELDS, "")
RECORD_TABLE(ClanSearchRequest, CLAN_SEARCH_REQUEST_FIELDS, nullptr)
RECORD_TABLE(ClanSearchResponse, CLAN_SEARCH_RESPONSE_FIELDS, "")
RECORD_TABLE(ClanJoinRequest, CLAN_JOIN_REQUEST_FIELDS, nullptr)
RECORD_TABLE(ClanJoinResponse, CLAN_JOIN_RESPONSE_FIELDS, "")
RECORD_TABLE(ClanMemberRequest, CLAN_MEMBER_REQUEST_FIELDS, nullptr)
RECORD_TABLE(ClanMemberResponse, CLAN_MEMBER_RESPONSE_FIELDS, "")
RECORD_TABLE(ClanLeaveRequest, CLAN_LEAVE_REQUEST_FIELDS, nullptr)
RECORD_TABLE(ClanLeaveResponse, CLAN_LEAVE_RESPONSE_FIELDS, "")
RECORD_TABLE(ClanPendingListRequest, CLAN_PENDING_LIST_REQUEST_FIELDS, nullptr)
RECORD_TABLE(ClanPendingListResponse, CLAN_PENDING_LIST_RESPONSE_FIELDS, "")
RECORD_TABLE(ClanApprovalRequest, CLAN_APPROVAL_REQUEST_FIELDS, nullptr)
RECORD_TABLE(ClanApprovalResponse, CLAN_APPROVAL_RESPONSE_FIELDS, "")
RECORD_TABLE(ClanDenialRequest, CLAN_DENIAL_REQUEST_FIELDS, nullptr)
RECORD_TABLE(ClanDenialResponse, CLAN_DENIAL_RESPONSE_FIELDS, "")
RECORD_TABLE(ClanExpulsionRequest, CLAN_EXPULSION_REQUEST_FIELDS, nullptr)
RECORD_TABLE(ClanExpulsionResponse, CLAN_EXPULSION_RESPONSE_FIELDS, "")
RECORD_TABLE(ClanScoutRequest, CLAN_SCOUT_REQUEST_FIELDS, nullptr)
RECORD_TABLE(ClanScoutResponse, CLAN_SCOUT_RESPONSE_FIELDS, "")
RECORD_TABLE(ClanApprovalScoutRequest, CLAN_APPROVAL_SCOUT_REQUEST_FIELDS, nullptr)
RECORD_TABLE(ClanApprovalScoutResponse, CLAN_APPROVAL_SCOUT_RESPONSE_FIELDS, "")
RECORD_TABLE(ClanDenialScoutRequest, CLAN_DENIAL_SCOUT_REQUEST_FIELDS, nullptr)
RECORD_TABLE(ClanDenialScoutResponse, CLAN_DENIAL_SCOUT_RESPONSE_FIELDS, "")
RECORD_TABLE(ClanSkillListRequest, CLAN_SKILL_LIST_REQUEST_FIELDS, nullptr)
RECORD_TABLE(ClanSkillListResponse, CLAN_SKILL_LIST_RESPONSE_FIELDS, "")
RECORD_TABLE(ClanUpgradeClanSkillRequest, CLAN_UPGRADE_CLAN_SKILL_REQUEST_FIELDS, nullptr)
RECORD_TABLE(ClanUpgradeClanSkillResponse, CLAN_UPGRADE_CLAN_SKILL_RESPONSE_FIELDS, "")

void ClanSet(uint32_t clAid, const engine::MaybeText& clName, const engine::MaybeText& greeting, uint32_t emblem,
             uint32_t clType, ReceivedAction receivedAction, ErrorAction errorAction) {
    const ClanSetRequest request{
        .clAid = clAid, .clName = clName, .greeting = greeting, .emblem = emblem, .clType = clType};
    WebApiClient::SendRequest("clan/set", request, std::move(receivedAction), std::move(errorAction));
}

void ClanSearch(uint32_t clAid, const engine::MaybeText& clName, const engine::MaybeText& greeting, uint32_t emblem,
                uint32_t clType, ReceivedAction receivedAction, ErrorAction errorAction) {
    const ClanSearchRequest request{
        .clAid = clAid, .clName = clName, .greeting = greeting, .emblem = emblem, .clType = clType};
    WebApiClient::SendRequest("clan/search", request, std::move(receivedAction), std::move(errorAction));
}

void ClanJoin(uint32_t clAid, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "clan/join", ClanJoinRequest{.clAid = clAid}, std::move(receivedAction), std::move(errorAction));
}

void ClanMember(uint32_t clAid, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "clan/member", ClanMemberRequest{.clAid = clAid}, std::move(receivedAction), std::move(errorAction));
}

void ClanLeave(uint32_t clAid, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "clan/leave", ClanLeaveRequest{.clAid = clAid}, std::move(receivedAction), std::move(errorAction));
}

void ClanPendingList(uint32_t clAid, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "clan/pendingList", ClanPendingListRequest{.clAid = clAid}, std::move(receivedAction), std::move(errorAction));
}

void ClanApproval(uint32_t clAid, uint32_t uID, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest("clan/approval", ClanApprovalRequest{.clAid = clAid, .uID = uID},
                              std::move(receivedAction), std::move(errorAction));
}

void ClanDenial(uint32_t clAid, uint32_t uID, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest("clan/denial", ClanDenialRequest{.clAid = clAid, .uID = uID}, std::move(receivedAction),
                              std::move(errorAction));
}

void ClanExpulsion(uint32_t clAid, uint32_t uID, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest("clan/expulsion", ClanExpulsionRequest{.clAid = clAid, .uID = uID},
                              std::move(receivedAction), std::move(errorAction));
}

void ClanScout(uint32_t clAid, uint32_t uID, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "clan/scout", ClanScoutRequest{.clAid = clAid, .uID = uID}, std::move(receivedAction), std::move(errorAction));
}

void ClanApprovalScout(uint32_t clAid, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest("clan/approvalScout", ClanApprovalScoutRequest{.clAid = clAid}, std::move(receivedAction),
                              std::move(errorAction));
}

void ClanDenialScout(uint32_t clAid, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "clan/denialScout", ClanDenialScoutRequest{.clAid = clAid}, std::move(receivedAction), std::move(errorAction));
}

void ClanSkillList(uint32_t clAid, uint32_t uID, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest("clan/skillList", ClanSkillListRequest{.clAid = clAid, .uID = uID},
                              std::move(receivedAction), std::move(errorAction));
}

void ClanUpgradeClanSkill(uint32_t clAid, uint32_t uID, uint32_t csID, uint32_t csLv, ReceivedAction receivedAction,
                          ErrorAction errorAction) {
    const ClanUpgradeClanSkillRequest request{.clAid = clAid, .uID = uID, .csID = csID, .csLv = csLv};
    WebApiClient::SendRequest("clan/upgradeClanSkill", request, std::move(receivedAction), std::move(errorAction));
}

}  // namespace Ostravins::WebApi::Clan
