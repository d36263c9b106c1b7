// The rooms in which players gather for a quest.

#include "localworld/game/Members.h"
#include "localworld/game/SheetNumbers.h"
#include "webapi/Quest.h"

namespace localworld {

using namespace Ostravins::WebApi::Quest;
using Ostravins::WebApi::WebApiError;

namespace {

constexpr std::uint32_t partySize = 4;
constexpr std::uint32_t eventQuest = 12;  // a QuestType

QuestRoom& RoomOf(Town& town, std::uint32_t rNum) {
    const auto room = town.rooms.find(rNum);
    if (room == town.rooms.end()) throw Refusal(WebApiError::Supported::RoomNone);
    return room->second;
}

/// Only its leader rules a room. Another one may have taken his place a moment ago: then it stays as it is.
bool Rules(const Visit& visit, const Room& room) { return room.Leader() == visit.player->Id(); }

/// Rooms for friends are their leader's friends' to see.
bool IsOpenTo(const Visit& visit, const QuestRoom& room) {
    return !room.isForFriends || room.Has(visit.player->Id()) || StateOf(visit.player, room.Leader()) == Friend;
}

/// Whether its leader looks for somebody of the visitor's strength and kind of job. Who has a link or the password
/// comes in all the same.
bool Wants(const Visit& visit, const QuestRoom& room) {
    if (room.called.contains(visit.player->Id())) return true;
    const std::uint32_t power = visit.player->user.score, wanted = room.shown.rFP;
    if (wanted != 0 && (power * 3 < wanted * 2 || power * 2 > wanted * 3)) return false;
    const List<std::uint32_t>& jobs = room.shown.rFlags;
    if (jobs.empty() || room.Count() >= partySize) return true;
    const std::uint32_t own = Number("JobList", {visit.player->user.jID}, "Flags");
    for (std::uint32_t seat = 0; seat < jobs.size(); ++seat) {
        const bool isTaken = std::ranges::find(room.members, seat, &Room::Member::slot) != room.members.end();
        if (!isTaken && (jobs[seat] & own) != 0) return true;
    }
    return false;
}

template <class Request>
void Describe(QuestRoom& room, const Request& request) {
    const bool isEvent = Number("QuestBattleList", {room.shown.qID}, "QuestType") == eventQuest;
    room.pass = request.pass.Get();
    room.isForFriends = (request.rState & forFriends) != 0;  // an event's state doesn't tell it
    room.shown.rState = (isEvent ? std::uint32_t{forEvent} : request.rState & std::uint32_t{forAll | forFriends}) |
                        (request.rState & fromBattle) | (room.pass.empty() ? 0u : std::uint32_t{withPass});
    room.shown.rFlags = request.rFlags, room.shown.rFP = request.rFP;
    room.shown.greeting = request.greeting;
    room.isListed = true;  // also a second time, when help is called from the battle
}

/// As the visitor sees it; its leader is whoever is there longest.
Container::QuestRoom Shown(const Visit& visit, const QuestRoom& room) {
    Container::QuestRoom shown = room.shown;
    const auto* quest = Find(visit.player->quests, [&](const auto& body) { return body.qID == shown.qID; });
    shown.qState = quest ? quest->qState : 0;
    shown.rMem = room.Count();
    if (const Account* leader = visit.accounts.ById(room.Leader())) {
        const Container::UserData look = Portrait(*leader, visit.player);
        shown.uID = look.uID, shown.uName = look.uName, shown.geID = look.geID, shown.jID = look.jID;
        shown.jLV = look.jLV, shown.fState = look.fState, shown.fPoint = look.fPoint, shown.userKey = look.userKey;
    }
    return shown;
}

using Rooms = std::vector<const QuestRoom*>;

template <class Is>
List<Container::QuestRoom> ShownIf(const Visit& visit, const Rooms& rooms, Is is) {
    std::vector<Container::QuestRoom> shown;
    for (const QuestRoom* room : rooms)
        if (const auto one = Shown(visit, *room); is(one)) shown.push_back(one);
    return shown;
}

List<Container::QuestRoomUser> UsersOf(const Visit& visit, const Rooms& rooms) {
    std::vector<Container::QuestRoomUser> users;
    for (const QuestRoom* room : rooms)
        for (const Room::Member& member : room->members)
            if (const Account* account = visit.accounts.ById(member.uID)) {
                const Container::UserData look = Portrait(*account, visit.player);
                users.push_back(
                    {.rNum = room->shown.rNum,
                     .uID = look.uID,
                     .uName = look.uName,
                     .geID = look.geID,
                     .jID = look.jID,
                     .jLV = look.jLV,
                     .fState = look.fState,
                     .fPoint = look.fPoint,
                     .score = look.score,
                     .slot = member.slot,
                     .tStart = member.since,
                     .userKey = look.userKey});
            }
    return users;
}

/// Rooms of that quest, of leaders of these ranks, with a power in this range: what isn't named doesn't matter.
Rooms Search(const Visit& visit, const QuestRoomlistRequest& request) {
    const auto has = [](const List<std::uint32_t>& list, std::uint32_t value) {
        return std::ranges::find(list, value) != list.end();
    };
    Rooms found;
    for (const auto& [rNum, room] : visit.town.rooms) {
        const Account* leader = visit.accounts.ById(room.Leader());
        const std::uint32_t rank = leader ? std::max(leader->user.gRank, 1u) - 1 : 0;
        const bool isRank = !has(request.byGR, 1) || (rank < request.byGR.size() && request.byGR[rank] != 0);
        const bool isPower = request.byFP.size() < 2 || request.byFP[1] == 0 ||
                             (room.shown.rFP >= request.byFP[0] && room.shown.rFP <= request.byFP[1]);
        // Of one in which he sits himself he knows nothing: his program ended there, and nobody has missed him yet.
        if (room.isListed && !room.Has(visit.player->Id()) && IsOpenTo(visit, room) && Wants(visit, room) &&
            (request.qID.empty() || has(request.qID, room.shown.qID)) && isRank && isPower)
            found.push_back(&room);
    }
    return found;
}

/// `wanted`: none names all.
template <class Answer>
void ShowMembers(const Visit& visit, const QuestRoom& room, const List<std::uint32_t>* wanted, Answer& answer) {
    std::vector<const Account*> accounts;
    std::vector<const Room::Member*> members;
    for (const Room::Member& member : room.members)
        if (const Account* account = visit.accounts.ById(member.uID);
            account && (!wanted || std::ranges::find(*wanted, member.uID) != wanted->end())) {
            accounts.push_back(account);
            members.push_back(&member);
        }
    auto users = Show(visit, accounts, answer);
    for (std::size_t i = 0; i < users.size(); ++i)
        users[i].slot = members[i]->slot, users[i].tStart = members[i]->since;
    ShowRises(visit, room, users);
    answer.roommembers = users;
}

}  // namespace

void Routes::AddRooms() {
    Add<QuestRecruitRequest, QuestRecruitResponse>(
        "quest/recruit", [](Visit& visit, const auto& request, auto& answer) {
            QuestOf(visit, request.qID);
            CheckWords(request.greeting.Get());
            const std::uint32_t rNum = ++visit.town.lastRoom;
            QuestRoom& room = visit.town.rooms[rNum];
            room.shown = {.rNum = rNum, .qID = request.qID, .tSatrt = visit.now};
            EnterRoom(visit, room, partySize, WebApiError::Supported::RoomLimit);
            Describe(room, request);
            answer.room = {.rNum = rNum};
        });
    Add<QuestSetRecruitRequest, QuestSetRecruitResponse>(
        "quest/setrecruit", [](Visit& visit, const auto& request, auto& answer) {
            QuestRoom& room = RoomOf(visit.town, request.rNum);
            CheckWords(request.greeting.Get());
            answer.room = {.rNum = request.rNum};
            if (!Rules(visit, room)) return;
            Describe(room, request);
            room.shown.tEnd = request.tEnd;
        });
    Add<QuestRoomlistRequest, QuestRoomlistResponse>(
        "quest/roomlist", [](Visit& visit, const auto& request, auto& answer) {
            const Rooms rooms = Search(visit, request);
            const auto is = [](RoomState state) {
                return [=](const auto& room) { return (room.rState & state) != 0; };
            };
            answer.partyN = ShownIf(visit, rooms, [](const auto&) { return true; });
            answer.partyF = ShownIf(visit, rooms, [](const auto& room) { return room.fState == Friend; });
            answer.partyW = ShownIf(visit, rooms, is(fromBattle));
            answer.partyE = ShownIf(visit, rooms, is(forEvent));
            answer.rUsers = UsersOf(visit, rooms);
        });
    Add<QuestFindroomRequest, QuestFindroomResponse>(
        "quest/findroom", [](Visit& visit, const auto& request, auto& answer) {
            Rooms rooms;
            for (const auto& [rNum, room] : visit.town.rooms)
                if (room.isListed && IsOpenTo(visit, room) && !room.pass.empty() && room.pass == request.pass.Get())
                    rooms.push_back(&room);
            answer.partyP = ShownIf(visit, rooms, [](const auto&) { return true; });
            answer.rUsers = UsersOf(visit, rooms);
        });
    Add<QuestCheckFriendRequest, QuestCheckFriendResponse>(
        "quest/checkfriend", [](Visit& visit, const auto&, auto& answer) {
            std::vector<Container::QuestExtra> extras;
            for (const auto& [rNum, room] : visit.town.rooms)
                for (const Room::Member& member : room.members)
                    if (room.isListed && StateOf(visit.player, member.uID) == Friend)
                        extras.push_back(
                            {.uID = member.uID, .rNum = rNum, .rState = room.shown.rState, .qID = room.shown.qID});
            answer.extraQ = extras;
        });
    Add<QuestCheckroomRequest, QuestCheckroomResponse>(
        "quest/checkroom", [](Visit& visit, const auto& request, auto& answer) {
            QuestRoom& room = RoomOf(visit.town, request.rNum);
            room.called.insert(visit.player->Id());
            answer.partyC = {Shown(visit, room)};
            answer.rUsers = UsersOf(visit, {&room});
        });
    Add<QuestJoinRequest, QuestJoinResponse>("quest/join", [](Visit& visit, const auto& request, auto& answer) {
        const std::uint32_t uID = visit.player->Id();
        const auto found = visit.town.rooms.find(request.rNum);
        // Lists are a little old: a battle that has begun, or is over, is told as such.
        if (found == visit.town.rooms.end() || (!found->second.isListed && !found->second.Has(uID)))
            throw Refusal(WebApiError::Supported::RoomAlready);
        QuestRoom& room = found->second;
        QuestOf(visit, room.shown.qID);
        // Somebody may have taken the place that he saw in his list.
        const bool isWanted = !room.pass.empty() || room.Has(uID) || Wants(visit, room);
        if (!IsOpenTo(visit, room) || !isWanted) throw Refusal(WebApiError::Supported::RoomNone);
        if (!room.Has(uID) && room.pass != request.pass.Get()) throw Refusal(WebApiError::Supported::RoomPassNot);
        EnterRoom(visit, room, partySize, WebApiError::Supported::RoomLimit);
        const Room::Member& member = *room.Find(uID);
        answer.room = Shown(visit, room);
        answer.room.slot = member.slot, answer.room.tSatrt = member.since;
    });
    Add<QuestLeaveRequest, QuestLeaveResponse>("quest/leave", [](Visit& visit, const auto& request, auto&) {
        if (const auto room = visit.town.rooms.find(request.rNum);
            room != visit.town.rooms.end() && room->second.Has(visit.player->Id()))
            LeaveRooms(visit.town, visit.player->Id());
    });
    Add<QuestKickRequest, QuestKickResponse>("quest/kick", [](Visit& visit, const auto& request, auto& answer) {
        // A battle asks any of them about somebody who is lost; only its leader can throw out who is there.
        const auto room = visit.town.rooms.find(request.rNum);
        if (room == visit.town.rooms.end()) return;
        if (room->second.Has(request.uID) && Rules(visit, room->second) && request.uID != visit.player->Id())
            LeaveRooms(visit.town, request.uID);
        ShowMembers(visit, room->second, nullptr, answer);
    });
    Add<QuestRoomMemberRequest, QuestRoomMemberResponse>(
        "quest/roommember", [](Visit& visit, const auto& request, auto& answer) {
            const auto room = visit.town.rooms.find(request.rNum);
            QuestRoom alone;  // who goes by himself has no room
            alone.members = {{visit.player->Id(), 0, visit.now}};
            ShowMembers(visit, room == visit.town.rooms.end() ? alone : room->second, nullptr, answer);
        });
    Add<QuestFindMemberRequest, QuestFindMemberResponse>(
        "quest/findmember", [](Visit& visit, const auto& request, auto& answer) {
            ShowMembers(visit, RoomOf(visit.town, request.rNum), &request.uID, answer);
        });
    // A member in another job now: who looks at him next sees it.
    Add<QuestUpdateJobRequest, QuestUpdateJobResponse>("quest/updatejob");
    // Whoever was removed a moment ago hears and says nothing more.
    const auto chatOf = [](Visit& visit, std::uint32_t rNum) -> std::vector<Container::ChatMessage>* {
        const auto room = visit.town.rooms.find(rNum);
        return room != visit.town.rooms.end() && room->second.Has(visit.player->Id()) ? &room->second.chat : nullptr;
    };
    Add<QuestSendMessageRequest, QuestSendMessageResponse>(
        "quest/sendmessage", [chatOf](Visit& visit, const auto& request, auto& answer) {
            auto* chat = chatOf(visit, request.rNum);
            if (!chat) return;
            answer.cNum = static_cast<std::uint32_t>(chat->size()) + 1;
            chat->push_back({.cNum = answer.cNum,
                             .uID = visit.player->Id(),
                             .csID = request.csID,
                             .tCH = visit.now,
                             .message = request.message,
                             .target = request.target});
        });
    Add<QuestGetMessageRequest, QuestGetMessageResponse>(
        "quest/getmessage", [chatOf](Visit& visit, const auto& request, auto& answer) {
            const auto* chat = chatOf(visit, request.rNum);
            if (!chat) return;
            answer.cNum = static_cast<std::uint32_t>(chat->size());
            answer.messages = List<Container::ChatMessage>(
                chat->begin() + std::min<std::ptrdiff_t>(request.cNum, std::ssize(*chat)), chat->end());
            answer.updatedmessages = 1;
        });
}

}  // namespace localworld
