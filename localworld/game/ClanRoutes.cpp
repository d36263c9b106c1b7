// Clans.

#include "localworld/game/Routes.h"
#include "webapi/Clan.h"

namespace localworld {

using namespace Ostravins::WebApi::Clan;

void Routes::AddClans() {
    // There are no clans in the local world yet: searches find none, and the rest cannot be done.
    const auto refuse = [](Visit&, const auto&, auto&) { throw Refusal(notPossible); };
    Add<ClanSearchRequest, ClanSearchResponse>("clan/search");
    Add<ClanMemberRequest, ClanMemberResponse>("clan/member");
    Add<ClanPendingListRequest, ClanPendingListResponse>("clan/pendingList");
    Add<ClanSkillListRequest, ClanSkillListResponse>("clan/skillList");
    Add<ClanSetRequest, ClanSetResponse>("clan/set", refuse);
    Add<ClanJoinRequest, ClanJoinResponse>("clan/join", refuse);
    Add<ClanLeaveRequest, ClanLeaveResponse>("clan/leave", refuse);
    Add<ClanApprovalRequest, ClanApprovalResponse>("clan/approval", refuse);
    Add<ClanDenialRequest, ClanDenialResponse>("clan/denial", refuse);
    Add<ClanExpulsionRequest, ClanExpulsionResponse>("clan/expulsion", refuse);
    Add<ClanScoutRequest, ClanScoutResponse>("clan/scout", refuse);
    Add<ClanApprovalScoutRequest, ClanApprovalScoutResponse>("clan/approvalScout", refuse);
    Add<ClanDenialScoutRequest, ClanDenialScoutResponse>("clan/denialScout", refuse);
    Add<ClanUpgradeClanSkillRequest, ClanUpgradeClanSkillResponse>("clan/upgradeClanSkill", refuse);
}

}  // namespace localworld
