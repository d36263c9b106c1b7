// Quests, the rooms in which players gather for one, world battles and raids.

#include "localworld/game/Routes.h"
#include "localworld/game/SheetNumbers.h"
#include "webapi/Quest.h"
#include "webapi/Raid.h"
#include "webapi/World.h"

namespace localworld {

using namespace Ostravins::WebApi::Quest;
using namespace Ostravins::WebApi::World;
using Ostravins::WebApi::WebApiError;

namespace {

enum QuestState : std::uint32_t { Open = 1, Started = 2 };
constexpr std::uint32_t partySize = 4, worldSize = 100;

Container::QuestBody& QuestOf(Visit& visit, std::uint32_t qID) {
    auto* quest = Find(visit.player->quests, [&](const auto& body) { return body.qID == qID; });
    if (!quest || quest->qState == 0) throw Refusal(WebApiError::Supported::NotQuestRelease);
    return *quest;
}

/// Experience, and the levels and skill points that come of it.
Container::ResultRewardParameter Learn(Account& player, std::uint32_t experience, std::uint32_t gold) {
    auto* job = Find(player.jobs, [&](const auto& one) { return one.jID == player.user.jID; });
    player.golds.goldF += gold;
    if (!job) return {.gold = gold};
    const std::uint32_t before = job->sPoint;
    const auto level = [&](const char* column) { return SheetNumber("JobLevelTable", {job->jID, job->jLV}, column); };
    job->jExp += experience;
    for (std::int64_t needed = level("RequestExp"); needed > 0 && job->jExp >= needed; needed = level("RequestExp")) {
        ++job->jLV;
        job->sPoint += static_cast<std::uint32_t>(level("SPointAtLvup"));
    }
    return {.jExp = experience, .jLV = job->jLV, .sPoint = job->sPoint - before, .gold = gold};
}

List<Container::ResultRewardItem> GiveRewards(Account& player, std::int64_t box) {
    std::vector<Container::ResultRewardItem> given;
    for (std::int64_t number = 1; box != 0; ++number) {
        const auto cell = [&](const char* column) {
            return static_cast<std::uint32_t>(SheetNumber("RewardData", {box, number}, column));
        };
        const std::uint32_t category = cell("CategoryID");
        if (category == 0) break;
        player.Give(category, cell("ValueID"), cell("Quantity"));
        given.push_back({.cID = category, .iID = cell("ValueID"), .num = cell("Quantity")});
    }
    return given;
}

QuestRoom& RoomOf(Town& town, std::uint32_t rNum) {
    const auto room = town.rooms.find(rNum);
    if (room == town.rooms.end()) throw Refusal(WebApiError::Supported::RoomNone);
    return room->second;
}

QuestRoom& OwnRoom(Visit& visit, std::uint32_t rNum) {
    QuestRoom& room = RoomOf(visit.town, rNum);
    if (room.shown.uID != visit.player->Id()) throw Refusal(notPossible);  // only its leader rules a room
    return room;
}

void Leave(Visit& visit, std::uint32_t uID, std::uint32_t rNum) {
    const auto room = visit.town.rooms.find(rNum);
    if (room == visit.town.rooms.end()) return;
    std::erase(room->second.members, uID);
    room->second.shown.rMem = static_cast<std::uint32_t>(room->second.members.size());
    if (room->second.members.empty() || room->second.shown.uID == uID) visit.town.rooms.erase(room);
}

template <class Request>
void Describe(QuestRoom& room, const Request& request) {
    room.shown.rState = request.rState, room.shown.rFlags = request.rFlags, room.shown.rFP = request.rFP;
    room.shown.greeting = request.greeting;
    room.pass = request.pass.Get();
}

Container::QuestRoom Shown(const QuestRoom& room, const Account& viewer) {
    Container::QuestRoom shown = room.shown;
    const auto* quest = Find(viewer.quests, [&](const auto& body) { return body.qID == shown.qID; });
    shown.qState = quest ? quest->qState : 0;
    shown.fState = FriendState(&viewer, shown.uID);
    return shown;
}

template <class Answer>
void ShowMembers(Visit& visit, const std::vector<std::uint32_t>& ids, Answer& answer) {
    std::vector<Container::UserData> members;
    std::vector<Container::UserJob> jobs;
    for (const std::uint32_t id : ids)
        if (const Account* account = visit.accounts.ById(id)) {
            members.push_back(Portrait(*account, visit.player));
            for (const auto& job : account->jobs) jobs.push_back({.uID = id, .jID = job.jID, .jLV = job.jLV});
        }
    if constexpr (requires { answer.roommembers; }) answer.roommembers = members;
    else answer.users = members;
    if constexpr (requires { answer.uJobs; }) answer.uJobs = jobs;
}

std::vector<std::uint32_t> Only(const std::vector<std::uint32_t>& members, const List<std::uint32_t>& wanted) {
    std::vector<std::uint32_t> found;
    for (const std::uint32_t id : members)
        if (std::ranges::find(wanted, id) != wanted.end()) found.push_back(id);
    return found;
}

template <class Answer>
void EnterWorld(Visit& visit, std::uint32_t wID, std::uint32_t rNum, Answer& answer) {
    std::uint32_t& members = visit.town.worldMembers[wID];
    if (members >= worldSize) throw Refusal(WebApiError::Supported::WorldFriendRoomLimit);
    answer.members = ++members;
    answer.rNum = rNum != 0 ? rNum : wID;
}

}  // namespace

void Routes::AddBattles() {
    Add<QuestCheckRequest, QuestCheckResponse>("quest/check");
    Add<QuestStartRequest, QuestStartResponse>("quest/start", [](Visit& visit, const auto& request, auto&) {
        Container::QuestBody& quest = QuestOf(visit, request.qID);
        quest.qState = Started;
        ++quest.starts;
    });
    Add<QuestEndRequest, QuestEndResponse>("quest/end", [](Visit& visit, const auto& request, auto& answer) {
        Container::QuestBody& quest = QuestOf(visit, request.qID);
        if (quest.qState != Started) throw Refusal(notPossible);  // a battle is paid once
        const bool isFirst = quest.clears++ == 0;
        quest.qState = Open;
        const auto cell = [&](const char* column) {
            return static_cast<std::uint32_t>(SheetNumber("QuestBattleList", {request.qID}, column));
        };
        const auto first = SheetNumbers("QuestBattleList", {request.qID}, "FirstClearReward"),
                   boxes = SheetNumbers("QuestBattleList", {request.qID}, "RewardboxG");
        const auto points = SheetNumbers("QuestBattleList", {request.qID}, "GrPoint");
        const std::uint32_t gPoint = points.empty() ? 0 : static_cast<std::uint32_t>(points[0]);
        visit.player->user.gPoint += gPoint;
        answer.resultP = Learn(*visit.player, 50 * std::max(cell("Difficulty"), 1u), 0);
        answer.resultQC = {.gold = cell("ClearReward"), .gPoint = gPoint, .endState = 1, .nu = isFirst};
        visit.player->golds.goldF += answer.resultQC.gold;
        answer.resultHM = GiveRewards(*visit.player, boxes.empty() ? 0 : boxes[0]);
        if (isFirst) answer.resultF = GiveRewards(*visit.player, first.empty() ? 0 : first[0]);
        for (auto& mission : visit.player->missions)
            if (mission.msState == 0 && SheetNumber("MissionList", {mission.msID}, "CheckX") == request.qID &&
                ++mission.num >= mission.nummax)
                mission.msState = 1;
    });
    const auto pay = [](Visit& visit, const char* sheet, std::uint32_t id, const char* column) {
        if (!visit.player->PayGems(static_cast<std::uint32_t>(SheetNumber(sheet, {id}, column))))
            throw Refusal(notPossible);
    };
    Add<QuestReviveRequest, QuestReviveResponse>("quest/revive", [pay](Visit& visit, const auto&, auto&) {
        pay(visit, "SystemDefinesMaster", 1, "QuestReviveCost");
    });
    Add<QuestRestandRequest, QuestRestandResponse>("quest/restand", [pay](Visit& visit, const auto&, auto&) {
        pay(visit, "SystemDefinesMaster", 1, "QuestContinueCost");
    });

    Add<QuestRecruitRequest, QuestRecruitResponse>(
        "quest/recruit", [](Visit& visit, const auto& request, auto& answer) {
            QuestOf(visit, request.qID);
            const std::uint32_t rNum = ++visit.town.lastRoom;
            QuestRoom& room = visit.town.rooms[rNum];
            const Container::UserMain& user = visit.player->user;
            const auto* job = Find(visit.player->jobs, [&](const auto& one) { return one.jID == user.jID; });
            room.shown = {.rNum = rNum,
                          .uID = visit.player->Id(),
                          .qID = request.qID,
                          .uName = user.uName,
                          .geID = user.geID,
                          .jID = user.jID,
                          .jLV = job ? job->jLV : 1,
                          .rMem = 1,
                          .tSatrt = visit.now};
            room.members = {visit.player->Id()};
            Describe(room, request);
            answer.room = {.rNum = rNum};
        });
    Add<QuestSetRecruitRequest, QuestSetRecruitResponse>(
        "quest/setrecruit", [](Visit& visit, const auto& request, auto& answer) {
            QuestRoom& room = OwnRoom(visit, request.rNum);
            Describe(room, request);
            room.shown.tEnd = request.tEnd;
            answer.room = {.rNum = request.rNum};
        });
    Add<QuestRoomlistRequest, QuestRoomlistResponse>(
        "quest/roomlist", [](Visit& visit, const auto& request, auto& answer) {
            std::vector<Container::QuestRoom> rooms;
            for (const auto& [rNum, room] : visit.town.rooms)
                if (request.qID.empty() || std::ranges::find(request.qID, room.shown.qID) != request.qID.end())
                    rooms.push_back(Shown(room, *visit.player));
            answer.partyN = rooms;
        });
    Add<QuestFindroomRequest, QuestFindroomResponse>(
        "quest/findroom", [](Visit& visit, const auto& request, auto& answer) {
            std::vector<Container::QuestRoom> rooms;
            for (const auto& [rNum, room] : visit.town.rooms)
                if (!room.pass.empty() && room.pass == request.pass.Get())
                    rooms.push_back(Shown(room, *visit.player));
            answer.partyP = rooms;
        });
    Add<QuestCheckFriendRequest, QuestCheckFriendResponse>(
        "quest/checkfriend", [](Visit& visit, const auto&, auto& answer) {
            std::vector<Container::QuestExtra> extras;
            for (const auto& [rNum, room] : visit.town.rooms)
                if (FriendState(visit.player, room.shown.uID) == 3)
                    extras.push_back(
                        {.uID = room.shown.uID, .rNum = rNum, .rState = room.shown.rState, .qID = room.shown.qID});
            answer.extraQ = extras;
        });
    Add<QuestCheckroomRequest, QuestCheckroomResponse>(
        "quest/checkroom", [](Visit& visit, const auto& request, auto& answer) {
            answer.partyC = {Shown(RoomOf(visit.town, request.rNum), *visit.player)};
        });
    Add<QuestJoinRequest, QuestJoinResponse>("quest/join", [](Visit& visit, const auto& request, auto& answer) {
        QuestRoom& room = RoomOf(visit.town, request.rNum);
        if (room.pass != request.pass.Get()) throw Refusal(WebApiError::Supported::RoomPassNot);
        if (std::ranges::find(room.members, visit.player->Id()) == room.members.end()) {
            if (room.members.size() >= partySize) throw Refusal(WebApiError::Supported::RoomLimit);
            room.members.push_back(visit.player->Id());
            room.shown.rMem = static_cast<std::uint32_t>(room.members.size());
        }
        answer.room = Shown(room, *visit.player);
    });
    Add<QuestLeaveRequest, QuestLeaveResponse>("quest/leave", [](Visit& visit, const auto& request, auto&) {
        Leave(visit, visit.player->Id(), request.rNum);
    });
    Add<QuestKickRequest, QuestKickResponse>("quest/kick", [](Visit& visit, const auto& request, auto& answer) {
        QuestRoom& room = OwnRoom(visit, request.rNum);
        if (request.uID != visit.player->Id()) std::erase(room.members, request.uID);
        ShowMembers(visit, room.members, answer);
    });
    Add<QuestRoomMemberRequest, QuestRoomMemberResponse>(
        "quest/roommember", [](Visit& visit, const auto& request, auto& answer) {
            const auto room = visit.town.rooms.find(request.rNum);
            ShowMembers(visit, room == visit.town.rooms.end() ? std::vector{visit.player->Id()} : room->second.members,
                        answer);
        });
    Add<QuestFindMemberRequest, QuestFindMemberResponse>(
        "quest/findmember", [](Visit& visit, const auto& request, auto& answer) {
            ShowMembers(visit, Only(RoomOf(visit.town, request.rNum).members, request.uID), answer);
        });
    Add<QuestUpdateJobRequest, QuestUpdateJobResponse>("quest/updatejob");
    Add<QuestSendMessageRequest, QuestSendMessageResponse>(
        "quest/sendmessage", [](Visit& visit, const auto& request, auto& answer) {
            auto& chat = RoomOf(visit.town, request.rNum).chat;
            answer.cNum = static_cast<std::uint32_t>(chat.size()) + 1;
            chat.push_back({.cNum = answer.cNum,
                            .uID = visit.player->Id(),
                            .csID = request.csID,
                            .tCH = visit.now,
                            .message = request.message,
                            .target = request.target});
        });
    Add<QuestGetMessageRequest, QuestGetMessageResponse>(
        "quest/getmessage", [](Visit& visit, const auto& request, auto& answer) {
            const auto& chat = RoomOf(visit.town, request.rNum).chat;
            answer.cNum = static_cast<std::uint32_t>(chat.size());
            answer.messages = List<Container::ChatMessage>(
                chat.begin() + std::min<std::ptrdiff_t>(request.cNum, std::ssize(chat)), chat.end());
            answer.updatedmessages = 1;
        });

    Add<WorldCheckRequest, WorldCheckResponse>("world/check");
    Add<WorldCheckDailyMissionRequest, WorldCheckDailyMissionResponse>("world/checkdailymission");
    Add<WorldCheckFriendRequest, WorldCheckFriendResponse>("world/checkfriend");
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
    Add<WorldReviveRequest, WorldReviveResponse>("world/revive", [pay](Visit& visit, const auto& request, auto&) {
        pay(visit, "WorldBattleList", request.wID, "GemToRevive");
    });
    Add<WorldEndRequest, WorldEndResponse>("world/end", [](Visit& visit, const auto& request, auto& answer) {
        std::uint32_t& members = visit.town.worldMembers[request.wID];
        if (members == 0) throw Refusal(notPossible);
        --members;
        answer.resultP = Learn(*visit.player, 50, 100);
    });
    Add<WorldUpdateDailyMissionRequest, WorldUpdateDailyMissionResponse>(
        "world/updatedailymission", [](Visit& visit, const auto& request, auto&) {
            for (const auto& done : request.dmissions)
                if (auto* mission = Find(visit.player->dmissions,
                                         [&](const auto& one) { return one.jID == done.jID && one.dmID == done.dmID; }))
                    mission->dmState = 1;
        });
    Add<WorldCheckroomRequest, WorldCheckroomResponse>(
        "world/checkroom", [](Visit& visit, const auto& request, auto& answer) {
            if (!visit.town.worldMembers.contains(request.wID))
                throw Refusal(WebApiError::Supported::WorldFriendRoomNone);
            answer.rNum = request.rNum;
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
