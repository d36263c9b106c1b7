// World battles and raids.

#include "gameplay_common/IconCategory.h"
#include "localworld/game/Members.h"
#include "localworld/game/Progress.h"
#include "localworld/game/SheetNumbers.h"
#include "webapi/Raid.h"
#include "webapi/World.h"

namespace localworld {

using namespace Ostravins::WebApi::World;
using Ostravins::WebApi::WebApiError;

namespace {

constexpr std::size_t worldSize = 100, raidSize = 20;

Container::WorldBody& WorldOf(Account& player, std::uint32_t wID) {
    auto* world = Find(player.worlds, [&](const auto& one) { return one.wID == wID; });
    if (!world) throw Refusal(WebApiError::Supported::NotQuestRelease);
    return *world;
}

/// The room with that number; residents are in theirs before anybody looked.
WorldRoom* RoomOf(const Visit& visit, std::uint32_t wID, std::uint32_t rNum) {
    const auto room = visit.town.worldRooms.find(rNum);
    if (room != visit.town.worldRooms.end()) return room->second.wID == wID ? &room->second : nullptr;
    WorldRoom found;
    found.wID = wID;
    for (const Account* other : Others(visit, [](const Account& one) { return one.IsResident(); }))
        for (const auto& world : other->worlds)
            if (world.wID == wID && world.wState == Started && world.rNum == rNum)
                found.members.push_back({other->Id(), found.Count(), visit.now});
    return found.members.empty() ? nullptr : &(visit.town.worldRooms[rNum] = found);
}

WorldRoom& FriendsRoom(const Visit& visit, std::uint32_t wID, std::uint32_t rNum) {
    WorldRoom* room = RoomOf(visit, wID, rNum);
    if (!room || room->isLesson) throw Refusal(WebApiError::Supported::WorldFriendRoomNone);
    if (room->members.size() >= worldSize && !room->Has(visit.player->Id()))
        throw Refusal(WebApiError::Supported::WorldFriendRoomLimit);
    return *room;
}

/// A player may still be expected in a room of before, and nobody else should come in its place.
std::uint32_t NewRoomNumber(Visit& visit) {
    const auto isTaken = [&](std::uint32_t rNum) {
        return visit.accounts.Find([&](const Account& one) {
            return Find(one.worlds, [&](const auto& world) { return world.rNum == rNum; }) != nullptr;
        }) != nullptr;
    };
    while (isTaken(++visit.town.lastRoom)) {}
    return visit.town.lastRoom;
}

/// A room that goes on with a free place, or a new one.
std::uint32_t FindRoom(Visit& visit, std::uint32_t wID) {
    const bool isLesson = visit.player->login.logins == 0;
    if (!isLesson)
        for (const auto& [rNum, room] : visit.town.worldRooms)
            if (room.wID == wID && !room.isLesson && room.members.size() < worldSize) return rNum;
    const std::uint32_t rNum = NewRoomNumber(visit);
    WorldRoom& room = visit.town.worldRooms[rNum];
    room.wID = wID, room.isLesson = isLesson;
    return rNum;
}

template <class Request, class Answer>
void Enter(Visit& visit, const Request& request, Answer& answer) {
    Container::WorldBody& world = WorldOf(*visit.player, request.wID);
    const std::uint32_t rNum = request.rNum != 0 ? request.rNum : FindRoom(visit, request.wID);
    WorldRoom& room = request.rNum != 0 ? FriendsRoom(visit, request.wID, rNum) : visit.town.worldRooms[rNum];
    EnterRoom(visit, room, worldSize, WebApiError::Supported::WorldFriendRoomLimit);
    world.wState = Started, world.rNum = rNum;
    answer.members = room.Count();
    answer.rNum = rNum;
}

/// Everybody in the visitor's world; `wanted`: none names all.
template <class Answer>
void ShowMembers(const Visit& visit, std::uint32_t rNum, const List<std::uint32_t>* wanted, Answer& answer) {
    const auto room = visit.town.worldRooms.find(rNum);
    std::vector<const Account*> members;
    if (room != visit.town.worldRooms.end())
        for (const Room::Member& member : room->second.members)
            if (const Account* account = visit.accounts.ById(member.uID);
                account && (!wanted || std::ranges::find(*wanted, member.uID) != wanted->end()))
                members.push_back(account);
    auto users = Show(visit, members, answer);
    if (room != visit.town.worldRooms.end()) ShowRises(visit, room->second, users);
    answer.users = users;
}

}  // namespace

void Routes::AddWorlds() {
    Add<WorldCheckRequest, WorldCheckResponse>("world/check", [](Visit& visit, const auto&, auto& answer) {
        std::vector<Container::Campaign> campaigns;
        for (const std::int64_t row : SheetKeys("CampaignMasterData"))
            if (Number("CampaignMasterData", {row}, "IsActive") && IsRunning("CampaignMasterData", row, visit.now))
                campaigns.push_back({.caID = static_cast<std::uint32_t>(row),
                                     .tStart = Number("CampaignMasterData", {row}, "StartTime"),
                                     .tEnd = Number("CampaignMasterData", {row}, "EndTime")});
        answer.campaigns = campaigns;
    });
    Add<WorldCheckDailyMissionRequest, WorldCheckDailyMissionResponse>("world/checkdailymission");
    Add<WorldCheckFriendRequest, WorldCheckFriendResponse>(
        "world/checkfriend", [](Visit& visit, const auto&, auto& answer) {
            const auto friends =
                Others(visit, [&](const Account& one) { return StateOf(visit.player, one.Id()) == Friend; });
            answer.users = Show(visit, friends, answer);
            std::vector<Container::WorldExtra> extras;  // one for each, in their order
            for (const Account* other : friends) {
                const auto* world = Find(other->worlds, [](const auto& one) { return one.wState == Started; });
                const WorldRoom* room = world ? RoomOf(visit, world->wID, world->rNum) : nullptr;
                const bool isThere = room && room->Has(other->Id());
                extras.push_back({.uID = other->Id(),
                                  .rNum = isThere ? world->rNum : 0,
                                  .wID = isThere ? world->wID : 0,
                                  .join = isThere && Find(visit.player->worlds, [&](const auto& one) {
                                                         return one.wID == world->wID;
                                                     }) != nullptr});
            }
            answer.extraW = extras;
        });
    Add<WorldCheckroomRequest, WorldCheckroomResponse>(
        "world/checkroom", [](Visit& visit, const auto& request, auto& answer) {
            WorldOf(*visit.player, request.wID);
            FriendsRoom(visit, request.wID, request.rNum);
            answer.rNum = request.rNum;
        });
    Add<WorldJoinRequest, WorldJoinResponse>(
        "world/join", [](Visit& visit, const auto& request, auto& answer) { Enter(visit, request, answer); });
    Add<WorldStartRequest, WorldStartResponse>("world/start", [](Visit& visit, const auto& request, auto& answer) {
        WorldOf(*visit.player, request.wID);
        LeaveRooms(visit.town, visit.player->Id());
        for (auto& world : visit.player->worlds) world.wState = Open, world.rNum = 0;  // nobody is in two
        Enter(visit, request, answer);
        Container::WorldBody& world = WorldOf(*visit.player, request.wID);
        ++world.starts;
        visit.town.reports.erase(visit.player->viewerID);
        visit.town.paidLives.erase(visit.player->viewerID);
        answer.worlds = {world};
        answer.updatedworlds = 1;
    });
    Add<WorldKickRequest, WorldKickResponse>("world/kick", [](Visit& visit, const auto& request, auto&) {
        // Among a hundred strangers nobody throws out another: clients only ask whether somebody is gone.
        const auto room = visit.town.worldRooms.find(request.rNum);
        // He may have come back, which is no fault that the one who asks should read of.
        if (room == visit.town.worldRooms.end() || room->second.Has(request.uID))
            throw Refusal(WebApiError::Supported::RoomNone);
    });
    Add<WorldRoomMemberRequest, WorldRoomMemberResponse>(
        "world/roommember",
        [](Visit& visit, const auto& request, auto& answer) { ShowMembers(visit, request.rNum, nullptr, answer); });
    Add<WorldFindMemberRequest, WorldFindMemberResponse>(
        "world/findmember", [](Visit& visit, const auto& request, auto& answer) {
            ShowMembers(visit, request.rNum, &request.uID, answer);
        });
    Add<WorldReviveRequest, WorldReviveResponse>("world/revive", [](Visit& visit, const auto& request, auto&) {
        PayGems(*visit.player, Price("WorldBattleList", {request.wID}, "GemToRevive"));
        visit.town.paidLives.insert(visit.player->viewerID);
    });
    Add<WorldUpdateDailyMissionRequest, WorldUpdateDailyMissionResponse>(
        "world/updatedailymission", [](Visit& visit, const auto& request, auto& answer) {
            Account& player = *visit.player;
            std::vector<Container::DailyMission> changed;
            for (const auto& done : request.dmissions) {
                auto* mission = Find(player.dmissions, [&](const auto& one) { return one.dmID == done.dmID; });
                if (!mission || mission->tEnd <= visit.now)
                    throw Refusal(WebApiError::Supported::WorldMissionTimeLimit);
                // Only the room can say that it is done, and it is paid once.
                if (mission->dmState != Done) throw Refusal(notPossible);
                PayMission(player, *mission);
                changed.push_back(*mission);
            }
            answer.dmissions = changed;
            answer.updateddmissions = 1;
        });

    AddRaids();
}

void PayMission(Account& player, Container::DailyMission& mission) {
    mission.dmState = Taken, mission.nu = 0;
    const auto reward = [&](const char* column) { return Price("DailyMissionList", {mission.dmID}, column); };
    // Experience is paid with the battle: a program that begins anew in it would count the level twice.
    if (reward("RewardType") != static_cast<std::uint32_t>(Ostravins::RewardCategory::Exp))
        player.Give(reward("RewardType"), 0, reward("RewardValue"));
}

/// Though some may not have left yet.
static bool IsOver(const RaidRoom& raid, std::uint32_t now) {
    return raid.hp <= 0 || now >= raid.start + Number("RaidBattleList", {raid.raidID}, "LimitTime");
}

void Routes::AddRaids() {
    using namespace Ostravins::WebApi;
    Add<Raid::List::Request, Raid::List::Response>("raid/list", [](Visit& visit, const auto&, auto& answer) {
        std::vector<Raid::List::Response::Participate> raids;
        for (const auto& [rNum, raid] : visit.town.raids) {
            if (IsOver(raid, visit.now)) continue;
            const Account* leader = visit.accounts.ById(raid.Leader());
            raids.push_back(
                {.uName = leader ? leader->user.uName : MaybeText(),
                 .uID = raid.Leader(),
                 .rNum = rNum,
                 .rb_id = raid.raidID,
                 .rb_lv = raid.level,
                 .hp = raid.hp,
                 .time = static_cast<std::int32_t>(Number("RaidBattleList", {raid.raidID}, "LimitTime")),
                 .greeting = raid.greeting,
                 .start_at = raid.start,
                 .isEntry = raid.Has(visit.player->Id()),
                 .members = raid.Count()});
        }
        answer.participate = raids;
    });
    Add<Raid::Start::Request, Raid::Start::Response>("raid/start", [](Visit& visit, const auto& request, auto& answer) {
        const std::uint32_t rNum = request.rNum != 0 ? request.rNum : NewRoomNumber(visit);
        if (request.rNum == 0) {
            CheckWords(request.greeting.Get());
            Pay(*visit.player, 0, {request.iID}, {1});
            RaidRoom& made = visit.town.raids[rNum];
            made.raidID = Price("RaidItemToID", {request.iID}, "RaidId");
            made.level = std::max(request.rLV, 1u);
            made.start = visit.now;
            made.greeting = request.greeting;
        }
        const auto raid = visit.town.raids.find(rNum);
        // Lists are a little old.
        if (raid == visit.town.raids.end() ||
            (IsOver(raid->second, visit.now) && !raid->second.Has(visit.player->Id())))
            throw Refusal(WebApiError::Supported::RoomNone);
        EnterRoom(visit, raid->second, raidSize, WebApiError::Supported::RoomLimit);
        visit.town.reports.erase(visit.player->viewerID);
        answer.rNum = rNum;
        answer.members = raid->second.Count();
        answer.raidID = raid->second.raidID;
    });
}

}  // namespace localworld
