// World battles and raids.

#include "localworld/game/Members.h"
#include "webapi/Raid.h"
#include "webapi/World.h"

namespace localworld {

using namespace Ostravins::WebApi::World;
using Ostravins::WebApi::WebApiError;

namespace {

constexpr std::uint32_t worldSize = 100;

template <class Answer>
void EnterWorld(Visit& visit, std::uint32_t wID, std::uint32_t rNum, Answer& answer) {
    std::uint32_t& members = visit.town.worldMembers[wID];
    if (members >= worldSize) throw Refusal(WebApiError::Supported::WorldFriendRoomLimit);
    answer.members = ++members;
    answer.rNum = rNum != 0 ? rNum : wID;
}

}  // namespace

void Routes::AddWorlds() {
    Add<WorldCheckRequest, WorldCheckResponse>("world/check");
    Add<WorldCheckDailyMissionRequest, WorldCheckDailyMissionResponse>("world/checkdailymission");
    Add<WorldCheckFriendRequest, WorldCheckFriendResponse>("world/checkfriend");
    Add<WorldCheckroomRequest, WorldCheckroomResponse>(
        "world/checkroom", [](Visit& visit, const auto& request, auto& answer) {
            if (!visit.town.worldMembers.contains(request.wID))
                throw Refusal(WebApiError::Supported::WorldFriendRoomNone);
            answer.rNum = request.rNum;
        });
    Add<WorldJoinRequest, WorldJoinResponse>("world/join", [](Visit& visit, const auto& request, auto& answer) {
        EnterWorld(visit, request.wID, request.rNum, answer);
    });
    Add<WorldStartRequest, WorldStartResponse>("world/start", [](Visit& visit, const auto& request, auto& answer) {
        EnterWorld(visit, request.wID, request.rNum, answer);
    });
    Add<WorldKickRequest, WorldKickResponse>("world/kick");
    const auto showAll = [](Visit& visit, const auto& request, auto& answer) {
        std::vector<std::uint32_t> ids;
        for (const auto& account : visit.accounts.All()) ids.push_back(account->Id());
        if constexpr (requires { request.uID; }) ids = Only(ids, request.uID);
        ShowMembers(visit, ids, answer);
    };
    Add<WorldRoomMemberRequest, WorldRoomMemberResponse>("world/roommember", showAll);
    Add<WorldFindMemberRequest, WorldFindMemberResponse>("world/findmember", showAll);
    Add<WorldReviveRequest, WorldReviveResponse>("world/revive", [](Visit& visit, const auto& request, auto&) {
        PayGems(*visit.player, "WorldBattleList", request.wID, "GemToRevive");
    });
    Add<WorldUpdateDailyMissionRequest, WorldUpdateDailyMissionResponse>(
        "world/updatedailymission", [](Visit& visit, const auto& request, auto&) {
            for (const auto& done : request.dmissions)
                if (auto* mission = Find(visit.player->dmissions,
                                         [&](const auto& one) { return one.jID == done.jID && one.dmID == done.dmID; }))
                    mission->dmState = 1;
        });

    using namespace Ostravins::WebApi;
    Add<Raid::List::Request, Raid::List::Response>("raid/list");
    Add<Raid::Start::Request, Raid::Start::Response>("raid/start", [](Visit& visit, const auto& request, auto& answer) {
        answer.rNum = request.rNum != 0 ? request.rNum : ++visit.town.lastRoom;
        answer.members = 1;
        answer.raidID = request.iID;
    });
    Add<Raid::End::Request, Raid::End::Response>("raid/end",
                                                 [](Visit&, const auto&, auto& answer) { answer.members = 1; });
}

}  // namespace localworld
