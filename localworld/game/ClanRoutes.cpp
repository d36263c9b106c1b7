// Clans. A clan lies with its leader; members carry its number.

#include "localworld/game/Members.h"
#include "webapi/Clan.h"

namespace localworld {

using namespace Ostravins::WebApi::Clan;
using Ostravins::WebApi::WebApiError;

namespace {

Account* LeaderOf(const Visit& visit, std::uint32_t clAid) {
    return clAid == 0 ? nullptr : visit.accounts.Find([&](const Account& one) { return one.clan.clAid == clAid; });
}

std::vector<const Account*> MembersOf(const Visit& visit, std::uint32_t clAid) {
    std::vector<const Account*> members;
    for (const auto& account : visit.accounts.All())
        if (clAid != 0 && account->user.clAid == clAid) members.push_back(account.get());
    return members;
}

Container::ClanDetail Detail(const Visit& visit, std::uint32_t clAid) {
    const Account* leader = LeaderOf(visit, clAid);
    if (!leader) return {};
    Container::ClanDetail clan = leader->clan;
    clan.members = static_cast<std::uint32_t>(MembersOf(visit, clAid).size());
    return clan;
}

// Screens offer much to everybody, and the clan may have changed since they were filled: what can't be done, or is done
// already, is answered with the clan as it is. An error would lead the player to the title.

/// Only whoever leads a clan decides who is in it. None when he has withdrawn, or was answered.
Account* Applicant(const Visit& visit, std::uint32_t clAid, std::uint32_t uID) {
    Account* applicant = visit.accounts.ById(uID);
    const bool isHis = clAid != 0 && visit.player->clan.clAid == clAid && applicant && applicant->clanAsked == clAid;
    return isHis ? applicant : nullptr;
}

void Enter(const Visit& visit, Account& member, std::uint32_t clAid) {
    member.user.clAid = clAid;
    member.clanAsked = 0;
    if (&member != visit.player) visit.accounts.Save(member);
}

void Leave(const Visit& visit, Account& member) {
    const std::uint32_t clAid = std::exchange(member.user.clAid, 0);
    if (member.clan.clAid == clAid) {
        // Whoever comes next leads it on; without anybody it is gone.
        const Container::ClanDetail clan = std::exchange(member.clan, {});
        if (const auto others = MembersOf(visit, clAid); !others.empty()) {
            Account& next = *visit.accounts.ById(others.front()->viewerID);
            next.clan = clan;
            visit.accounts.Save(next);
        }
        // The next clan may get its number, and knows nobody who asked this one.
        else
            for (const auto& account : visit.accounts.All())
                if (account->clanAsked == clAid) account->clanAsked = 0, visit.accounts.Save(*account);
    }
    if (&member != visit.player) visit.accounts.Save(member);
}

void Found(Visit& visit) {
    Account& player = *visit.player;
    std::uint32_t last = 0;
    for (const auto& account : visit.accounts.All()) last = std::max(last, account->clan.clAid);
    player.clan = {.clAid = last + 1, .clLv = 1};
    Enter(visit, player, last + 1);
    // Somebody of the guild has waited for that.
    if (Account* resident = visit.accounts.Find([](const Account& one) {
            return one.IsResident() && one.user.clAid == 0 && one.clanAsked == 0;
        })) {
        resident->clanAsked = last + 1;
        visit.accounts.Save(*resident);
    }
}

}  // namespace

Container::ClanDetail ClanOf(const Visit& visit, const Account& account) { return Detail(visit, account.user.clAid); }

void Routes::AddClans() {
    Add<ClanSetRequest, ClanSetResponse>("clan/set", [](Visit& visit, const auto& request, auto& answer) {
        if (request.clName.empty()) throw Refusal(WebApiError::Supported::InputNone);
        CheckWords(request.clName.Get());
        CheckWords(request.greeting.Get());
        const bool isNew = request.clAid == 0 && visit.player->user.clAid == 0;
        if (isNew) Found(visit);
        Container::ClanDetail& clan = visit.player->clan;
        if (isNew || (request.clAid != 0 && clan.clAid == request.clAid)) {
            clan.clName = request.clName, clan.greeting = request.greeting;
            clan.emblem = request.emblem, clan.clType = request.clType;
        }
        answer.clandetail = ClanOf(visit, *visit.player);
    });
    // What isn't named doesn't matter.
    Add<ClanSearchRequest, ClanSearchResponse>("clan/search", [](Visit& visit, const auto& request, auto& answer) {
        std::vector<Container::ClanList> found;
        for (const auto& account : visit.accounts.All()) {
            const Container::ClanDetail clan = Detail(visit, account->clan.clAid);
            if (clan.clAid != 0 && (request.clAid == 0 || clan.clAid == request.clAid) &&
                clan.clName.Get().find(request.clName.Get()) != std::string::npos &&
                (request.clType == 0 || clan.clType == request.clType))
                found.push_back({.clAid = clan.clAid,
                                 .clName = clan.clName,
                                 .emblem = clan.emblem,
                                 .clType = clan.clType,
                                 .greeting = clan.greeting,
                                 .members = clan.members});
        }
        answer.clanlist = found;
    });
    Add<ClanJoinRequest, ClanJoinResponse>("clan/join", [](Visit& visit, const auto& request, auto& answer) {
        const Account* leader = LeaderOf(visit, request.clAid);
        if (leader && visit.player->user.clAid == 0) {
            visit.player->clanAsked = request.clAid;
            if (leader->IsResident()) Enter(visit, *visit.player, request.clAid);  // they are glad of everybody
        }
        answer.clandetail = ClanOf(visit, *visit.player);
    });
    Add<ClanLeaveRequest, ClanLeaveResponse>("clan/leave", [](Visit& visit, const auto& request, auto& answer) {
        if (request.clAid != 0 && visit.player->user.clAid == request.clAid) Leave(visit, *visit.player);
        answer.clandetail = ClanOf(visit, *visit.player);
    });
    Add<ClanMemberRequest, ClanMemberResponse>("clan/member", [](Visit& visit, const auto& request, auto& answer) {
        answer.clanmembers = Show(visit, MembersOf(visit, request.clAid), answer);
    });
    Add<ClanPendingListRequest, ClanPendingListResponse>(
        "clan/pendingList", [](Visit& visit, const auto& request, auto& answer) {
            std::vector<const Account*> applicants;
            for (const auto& account : visit.accounts.All())
                if (request.clAid != 0 && visit.player->clan.clAid == request.clAid &&
                    account->clanAsked == request.clAid)
                    applicants.push_back(account.get());
            answer.clanmembers = Show(visit, applicants, answer);
        });
    Add<ClanApprovalRequest, ClanApprovalResponse>(
        "clan/approval", [](Visit& visit, const auto& request, auto& answer) {
            if (Account* applicant = Applicant(visit, request.clAid, request.uID))
                Enter(visit, *applicant, request.clAid);
            answer.clandetail = ClanOf(visit, *visit.player);
        });
    Add<ClanDenialRequest, ClanDenialResponse>("clan/denial", [](Visit& visit, const auto& request, auto& answer) {
        if (Account* applicant = Applicant(visit, request.clAid, request.uID)) {
            applicant->clanAsked = 0;
            visit.accounts.Save(*applicant);
        }
        answer.clandetail = ClanOf(visit, *visit.player);
    });
    Add<ClanExpulsionRequest, ClanExpulsionResponse>(
        "clan/expulsion", [](Visit& visit, const auto& request, auto& answer) {
            Account* member = visit.accounts.ById(request.uID);
            if (request.clAid != 0 && visit.player->clan.clAid == request.clAid && member && member != visit.player &&
                member->user.clAid == request.clAid)
                Leave(visit, *member);
            answer.clandetail = ClanOf(visit, *visit.player);
        });
    // No screen invites anybody or teaches a clan: these have no rules yet.
    const auto refuse = [](Visit&, const auto&, auto&) { throw Refusal(notPossible); };
    Add<ClanScoutRequest, ClanScoutResponse>("clan/scout", refuse);
    Add<ClanApprovalScoutRequest, ClanApprovalScoutResponse>("clan/approvalScout", refuse);
    Add<ClanDenialScoutRequest, ClanDenialScoutResponse>("clan/denialScout", refuse);
    Add<ClanSkillListRequest, ClanSkillListResponse>("clan/skillList", refuse);
    Add<ClanUpgradeClanSkillRequest, ClanUpgradeClanSkillResponse>("clan/upgradeClanSkill", refuse);
}

}  // namespace localworld
