// The rooms in which players gather for a quest.

#include "localworld/game/Members.h"
#include "webapi/Quest.h"

namespace localworld {

using namespace Ostravins::WebApi::Quest;
using Ostravins::WebApi::WebApiError;

namespace {

constexpr std::uint32_t partySize = 4;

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

}  // namespace

void Routes::AddRooms() {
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
}

}  // namespace localworld
