// Other players: friends and blocked ones.

#include "engine/Strings.h"
#include "localworld/game/Members.h"
#include "webapi/Friend.h"
#include "webapi/User.h"

namespace localworld {

using namespace Ostravins::WebApi::Friend;
using namespace Ostravins::WebApi::User;
using Ostravins::WebApi::WebApiError;

namespace {

enum State : std::uint32_t { Sent = 1, Received = 2, Friends = 3 };
enum Action : std::uint32_t { Request = 1, Cancel = 2, Agree = 11, Reject = 12, Release = 22 };
constexpr std::size_t friendLimit = 50;

template <class Answer, class Is>
List<Container::UserData> Show(Visit& visit, Answer& answer, Is is) {
    std::vector<Container::UserData> users;
    std::vector<Container::UserJob> jobs;
    for (const auto& account : visit.accounts.All()) {
        if (account.get() == visit.player || !is(*account)) continue;
        users.push_back(Portrait(*account, visit.player));
        for (const auto& job : account->jobs) jobs.push_back({.uID = account->Id(), .jID = job.jID, .jLV = job.jLV});
    }
    answer.uJobs = jobs;
    return users;
}

void Relate(Visit& visit, Account& one, Account& other, std::uint32_t state) {
    if (state == 0) Remove(one.relations, [&](const auto& relation) { return relation.uID == other.Id(); });
    else
        Get(one.relations, [&](const auto& relation) { return relation.uID == other.Id(); }, {.uID = other.Id()})
            .fState = state;
    if (&one != visit.player) visit.accounts.Save(one);
}

void Act(Visit& visit, Account& other, std::uint32_t action) {
    Account& player = *visit.player;
    const std::uint32_t state = FriendState(&player, other.Id());
    const auto relate = [&](std::uint32_t mine, std::uint32_t theirs) {
        Relate(visit, player, other, mine), Relate(visit, other, player, theirs);
    };
    if (action == Request) {
        if (player.relations.size() >= friendLimit) throw Refusal(WebApiError::Supported::FriendMyLimit);
        if (other.relations.size() >= friendLimit) throw Refusal(WebApiError::Supported::FriendYourLimit);
        if (state == Received) relate(Friends, Friends);
        else if (state == 0) relate(Sent, Received);
    } else if (action == Agree) {
        if (state != Received) throw Refusal(WebApiError::Supported::FriendSendNone);
        relate(Friends, Friends);
    } else if ((action == Cancel && state == Sent) || (action == Reject && state == Received) ||
               (action == Release && state == Friends)) {
        relate(0, 0);
    } else {
        throw Refusal(WebApiError::Supported::FriendSendNone);
    }
}

}  // namespace

void Routes::AddPlayers() {
    Add<FriendListRequest, FriendListResponse>("friend/list", [](Visit& visit, const auto&, auto& answer) {
        answer.friends =
            Show(visit, answer, [&](const Account& account) { return FriendState(visit.player, account.Id()) != 0; });
    });
    Add<FriendSendRequest, FriendSendResponse>("friend/send", [](Visit& visit, const auto& request, auto& answer) {
        Account* other = visit.accounts.ById(request.uID);
        if (!other || other == visit.player) throw Refusal(WebApiError::Supported::FriendSendNone);
        Act(visit, *other, request.action);
        if (FriendState(visit.player, request.uID) == 0)
            answer.deletedrelations = answer.deletedfriends = {std::int64_t{request.uID}};
        answer.friends =
            Show(visit, answer, [&](const Account& account) { return FriendState(visit.player, account.Id()) != 0; });
    });
    Add<UserUserDataRequest, UserUserDataResponse>("user/userdata", [](Visit& visit, const auto&, auto& answer) {
        answer.userdata = Portrait(*visit.player, visit.player);
    });
    Add<UserSearchRequest, UserSearchResponse>("user/search", [](Visit& visit, const auto& request, auto& answer) {
        std::uint32_t code = 0;
        engine::ParseNumber(request.uCode.Get(), code);
        answer.users = Show(visit, answer, [&](const Account& account) { return account.Id() == code; });
    });
    Add<UserFindRequest, UserFindResponse>("user/find", [](Visit& visit, const auto& request, auto& answer) {
        answer.users = Show(visit, answer, [&](const Account& account) {
            return std::ranges::find(request.uID, account.viewerID) != request.uID.end();
        });
    });
    Add<UserActivesRequest, UserActivesResponse>("user/actives", [](Visit& visit, const auto&, auto& answer) {
        answer.users = Show(visit, answer, [](const Account&) { return true; });
    });
    const auto isBlocked = [](const Visit& visit, std::uint32_t id) {
        return std::ranges::find(visit.player->blocked, id) != visit.player->blocked.end();
    };
    Add<UserNglistRequest, UserNglistResponse>("user/nglist", [isBlocked](Visit& visit, const auto&, auto& answer) {
        answer.nglist = Show(visit, answer, [&](const Account& account) { return isBlocked(visit, account.Id()); });
    });
    Add<UserSetNgRequest, UserSetNgResponse>(
        "user/setng", [isBlocked](Visit& visit, const auto& request, auto& answer) {
            if (!visit.accounts.ById(request.uID) || request.uID == visit.player->Id()) throw Refusal(notPossible);
            if (request.type != 0) Remove(visit.player->blocked, [&](std::uint32_t id) { return id == request.uID; });
            else if (visit.player->blocked.size() >= friendLimit) throw Refusal(WebApiError::Supported::NgLimit);
            else if (!isBlocked(visit, request.uID)) Append(visit.player->blocked, request.uID);
            answer.nglist = Show(visit, answer, [&](const Account& account) { return account.Id() == request.uID; });
            answer.updatednglist = answer.updateduJobs = answer.updateduMedals = 1;
        });
    Add<UserReportRequest, UserReportResponse>("user/report", [](Visit&, const auto& request, auto& answer) {
        answer.report = {.uID = request.uID, .rType = 1};
    });
}

}  // namespace localworld
