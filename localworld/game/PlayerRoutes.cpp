// Other players: friends and blocked ones.

#include <algorithm>

#include "engine/Log.h"
#include "engine/Strings.h"
#include "localworld/game/Members.h"
#include "localworld/game/SheetNumbers.h"
#include "webapi/Friend.h"
#include "webapi/User.h"

namespace localworld {

using namespace Ostravins::WebApi::Friend;
using namespace Ostravins::WebApi::User;
using Ostravins::WebApi::WebApiError;

namespace {

enum Action : std::uint32_t { Request = 1, Cancel = 2, Agree = 11, Reject = 12, Release = 22 };
constexpr std::size_t blockLimit = 50;

void Relate(Visit& visit, Account& one, Account& other, FriendState state) {
    if (state == Stranger) {
        Remove(one.bonds, [&](const auto& bond) { return bond.uID == other.Id(); });
    } else {
        Bond& bond = Get(one.bonds, [&](const auto& bond) { return bond.uID == other.Id(); }, {.uID = other.Id()});
        bond.fState = state;
        bond.tRcv = visit.now;
        bond.nu = &one != visit.player || state == Friend;
    }
    if (&one != visit.player) visit.accounts.Save(one);
}

std::uint32_t FriendsOf(const Account& account) {
    return static_cast<std::uint32_t>(std::ranges::count(account.bonds, std::uint32_t{Friend}, &Bond::fState));
}
bool HasRoom(const Account& account) {
    return FriendsOf(account) < SheetNumber("SystemDefinesMaster", {1}, "FriendCount");
}

void BecomeFriends(Visit& visit, Account& other) {
    if (!HasRoom(*visit.player)) throw Refusal(WebApiError::Supported::FriendMyLimit);
    if (!HasRoom(other)) throw Refusal(WebApiError::Supported::FriendYourLimit);
    // How many he has had at a time: the same one, removed and won again, is no further one.
    for (Account* one : {visit.player, &other}) one->Did(Deed::FriendWon, 0, FriendsOf(*one) + 1);
    Relate(visit, *visit.player, other, Friend);
    Relate(visit, other, *visit.player, Friend);
}

void Act(Visit& visit, Account& other, std::uint32_t action) {
    Account& player = *visit.player;
    const FriendState state = StateOf(&player, other.Id());
    if ((action == Request || action == Agree) && (state == Asking || state == Friend)) {
        if (state == Asking) BecomeFriends(visit, other);  // else both have asked, and one has had his answer
    } else if (action == Request) {
        if (!HasRoom(player)) throw Refusal(WebApiError::Supported::FriendMyLimit);
        if (!HasRoom(other)) throw Refusal(WebApiError::Supported::FriendYourLimit);
        if (state != Stranger) return;
        Relate(visit, player, other, Asked);
        Relate(visit, other, player, Asking);
    } else if ((action == Cancel && state == Asked) || (action == Reject && state == Asking) ||
               (action == Release && state == Friend)) {
        Relate(visit, player, other, Stranger);
        Relate(visit, other, player, Stranger);
    } else {
        throw Refusal(WebApiError::Supported::FriendSendNone);
    }
}

/// Residents say yes to everybody who asks, once they had time to read it.
void AnswerForResidents(Visit& visit) {
    for (const Bond& bond : visit.player->bonds.Copy())
        if (Account* other = visit.accounts.ById(bond.uID);
            other && other->IsResident() && bond.fState == Asked && HasRoom(*visit.player) && HasRoom(*other))
            BecomeFriends(visit, *other);
}

template <class Answer>
void ShowFriends(const Visit& visit, Answer& answer) {
    answer.friends = Show(
        visit, Others(visit, [&](const Account& one) { return StateOf(visit.player, one.Id()) != Stranger; }), answer);
}

}  // namespace

void Routes::AddPlayers() {
    Add<FriendListRequest, FriendListResponse>("friend/list", [](Visit& visit, const auto&, auto& answer) {
        AnswerForResidents(visit);
        ShowFriends(visit, answer);
    });
    Add<FriendSendRequest, FriendSendResponse>("friend/send", [](Visit& visit, const auto& request, auto& answer) {
        Account* other = visit.accounts.ById(request.uID);
        if (!other || other == visit.player) throw Refusal(WebApiError::Supported::FriendSendNone);
        Act(visit, *other, request.action);
        if (StateOf(visit.player, request.uID) == Stranger)
            answer.deletedrelations = answer.deletedfriends = {std::int64_t{request.uID}};
        ShowFriends(visit, answer);
        std::vector<Container::Relation> relations;
        for (const Bond& bond : visit.player->bonds) relations.push_back({.uID = bond.uID, .fState = bond.fState});
        answer.relations = relations;
    });
    Add<UserUserDataRequest, UserUserDataResponse>("user/userdata", [](Visit& visit, const auto&, auto& answer) {
        answer.userdata = Show(visit, {visit.player}, answer).front();
    });
    Add<UserSearchRequest, UserSearchResponse>("user/search", [](Visit& visit, const auto& request, auto& answer) {
        std::uint32_t code = 0;
        engine::ParseNumber(request.uCode.Get(), code);
        const auto isMeant = [&](const Account& one) { return one.Id() == code; };
        answer.users = Show(visit, Others(visit, isMeant), answer);
    });
    Add<UserFindRequest, UserFindResponse>("user/find", [](Visit& visit, const auto& request, auto& answer) {
        const auto isMeant = [&](const Account& one) {
            return std::ranges::find(request.uID, one.viewerID) != request.uID.end();
        };
        answer.users = Show(visit, Others(visit, isMeant), answer);
    });
    const auto isBlocked = [](const Visit& visit, std::uint32_t id) {
        return std::ranges::find(visit.player->blocked, id) != visit.player->blocked.end();
    };
    Add<UserActivesRequest, UserActivesResponse>("user/actives", [isBlocked](Visit& visit, const auto&, auto& answer) {
        // The hall has few places: they are for who came last, a friend if there is one, and for the town's own people,
        // before all who ever played.
        std::vector<const Account*> others = Others(visit, [](const Account&) { return true; });
        std::ranges::stable_partition(others, &Account::IsResident);
        const auto latest = std::ranges::max_element(others, {}, [&](const Account* one) {
            const bool isFriend =
                !one->IsResident() && StateOf(visit.player, one->Id()) == Friend && !isBlocked(visit, one->Id());
            return std::pair(isFriend, one->login.lastlogin);
        });
        if (latest != others.end()) std::rotate(others.begin(), latest, latest + 1);
        answer.users = Show(visit, others, answer);
    });
    Add<UserNglistRequest, UserNglistResponse>("user/nglist", [isBlocked](Visit& visit, const auto&, auto& answer) {
        answer.nglist =
            Show(visit, Others(visit, [&](const Account& one) { return isBlocked(visit, one.Id()); }), answer);
    });
    Add<UserSetNgRequest, UserSetNgResponse>(
        "user/setng", [isBlocked](Visit& visit, const auto& request, auto& answer) {
            const Account* other = visit.accounts.ById(request.uID);
            if (!other || other == visit.player) throw Refusal(notPossible);
            if (request.type != 0) Remove(visit.player->blocked, [&](std::uint32_t id) { return id == request.uID; });
            else if (visit.player->blocked.size() >= blockLimit) throw Refusal(WebApiError::Supported::NgLimit);
            else if (!isBlocked(visit, request.uID)) Append(visit.player->blocked, request.uID);
            answer.nglist = Show(visit, {other}, answer);
            answer.updatednglist = answer.updateduJobs = answer.updateduMedals = 1;
        });
    Add<UserReportRequest, UserReportResponse>("user/report", [](Visit&, const auto& request, auto& answer) {
        engine::LogInfo("player " + std::to_string(request.uID) + " is reported");
        answer.report = {.uID = request.uID, .rType = 1};
    });
}

}  // namespace localworld
