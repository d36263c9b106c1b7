#include "tests/wander/Evening.h"

#include <algorithm>
#include <array>
#include <filesystem>
#include <fstream>
#include <limits>

#include "engine/Strings.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "localworld/game/GameServer.h"
#include "localworld/game/Members.h"
#include "localworld/game/SheetNumbers.h"
#include "localworld/relay/RelayServer.h"
#include "tests/support/Chance.h"
#include "webapi/WebApiError.h"

using localworld::GameServer;
using Ostravins::WebApi::WebApiError;
namespace Container = Ostravins::WebApi::Container;

Evening::Path Evening::Read(const std::string& file) {
    Path path;
    std::ifstream lines(file);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream parts(line);
        int who = 0, wait = 0;
        std::string words;
        if (std::getline(parts >> who >> wait >> std::ws, words)) path.push_back({who, wait, Move(words)});
    }
    return path;
}

std::string Evening::Spend(std::uint32_t seed, int steps) {
    std::mt19937 dice(seed);
    Arrive(seed);
    for (int i = 0; i < steps && broken.empty(); ++i) Take(Choose(dice, i));
    GoHome();
    return broken;
}

std::string Evening::Repeat(const Path& path, std::uint32_t seed) {
    Arrive(seed);
    for (const Step& step : path)
        if (broken.empty()) Take(step);
    GoHome();
    return broken;
}

std::string Evening::Tally() {
    std::string all;
    for (int who = 0; who < players; ++who) all += Tell(who, "tally");
    return all;
}

// --- steps

std::span<const Evening::Event> Evening::Events() {
    static constexpr Event all[] = {
        {"badDay", 4, false, &Evening::BadDay},   {"refusals", 3, false, &Evening::Refusals},
        {"notice", 1, false, &Evening::Notice},   {"cutLine", 6, false, &Evening::CutLine},
        {"loseRelay", 2, false, &Evening::LoseRelay}, {"delay", 3, false, &Evening::Delay},
        {"restart", 1, false, &Evening::Restart}, {"idle", 2, false, &Evening::Idle}, {"home", 1, false, nullptr}, {"goOn", 6, false, &Evening::GoOn},
        {"settle", 8, true, &Evening::Settle}, {"meet", 0, true, &Evening::Meet}};
    return all;
}

Evening::Step Evening::Choose(std::mt19937& dice, int index) {
    constexpr std::array plans{"lead follow", "follow lead", "call help", "help call",         "roam roam",
                               "hunt follow", "follow hunt", "roam roam", "lead follow lobby", "follow lead lobby"};
    constexpr std::array fights{"lead", "hunt", "call", "roam", "explore"};
    constexpr std::array errands{
        "",     "powerUp", "awaken", "compose", "draw",   "buy",   "exchange", "pay",      "learn", "change",
        "sell", "mix",     "dress",  "receive", "unpack", "found", "join",     "befriend", "agree"};
    const auto any = [&](const auto& all) { return std::string(all[dice() % all.size()]); };
    constexpr int outing = 25;  // steps
    const int wait = 20 + static_cast<int>(dice() % (players == 2 ? 700 : 1300)),
              number = static_cast<int>(dice() % 1000);
    const int who = static_cast<int>(dice() % static_cast<unsigned>(players));
    if (index % outing == 0) {
        if (players == 2 && dice() % 4 != 0) return {both, 100, {"meet", 0, any(plans)}};
        if (dice() % 3 == 0) return {both, 100, {"road", 0, any(fights)}};
        return {both, 100, {"road", 0, any(errands) + " " + any(errands)}};
    }
    // Errands in town are short.
    if (index % 8 == 0 && dice() % 2 == 0 && players == 1) return {both, 100, {"road", 0, any(errands)}};
    if (int at = static_cast<int>(dice() % 120); at < 36)
        for (const Event& event : Events())
            if ((at -= event.often) < 0 && (players == 2 || !event.needsTwo))
                return {who, wait, {event.name, number, ""}};
    return {who, wait, Move(Tell(who, "choose " + std::to_string(dice() % 1'000'000)))};
}

void Evening::Take(const Step& step) {
    if (onStep) onStep(step);
    const auto event = std::ranges::find(Events(), step.move.kind, &Event::name);
    Move move = step.move;
    if (move.kind == "home") GoHome();
    else if (move.kind == "road") SetOut(move);
    else if (event == Events().end()) Tell(step.who, move.Words());
    else if (step.who != both) (this->*event->run)({move.kind, move.number, std::to_string(step.who)});
    else (this->*event->run)(move);
    Until(Latest() + step.wait);
    Check();
}

std::string Evening::Tell(int who, const std::string& command) {
    if (who == 0) return Do(command);
    Await();
    isAwaited = true;
    const std::string answer = second->Ask(command);
    isAwaited = false;
    return answer;
}

/// However the first one's time passes, the second one's passes beside it: else he would hear what is yet to be said.
void Evening::Accompany() {
    constexpr int span = 100;
    if (!second || isAwaited || Now() < accompaniedUntil + span) return;
    Await();
    accompaniedUntil = Now();
    second->Tell("until " + std::to_string(accompaniedUntil));
    isOnHisWay = true;
}

void Evening::Await() {
    if (!std::exchange(isOnHisWay, false)) return;
    isAwaited = true;
    second->Answer();
    isAwaited = false;
}

/// Whoever does something takes his time for it. The others' passes, too, or a short break would be a long one for him.
int Evening::Latest() { return std::max({time, Now(), second ? std::stoi(Tell(1, "now")) : 0}); }

void Evening::Until(int moment) {
    // A bad day ends when it is over, however long nobody looks.
    if (badUntil != 0 && badUntil <= moment) Until(std::exchange(badUntil, 0)), EndBadDay();
    time = moment;
    const std::string command = "until " + std::to_string(time);
    Do(command);
    if (second) Tell(1, command);
}

bool Evening::Wait(const std::function<bool()>& holds, int milliseconds, int span) {
    for (const int end = time + milliseconds; time < end && broken.empty(); Until(Latest() + span))
        if (holds()) return true;
    return false;
}

void Evening::Break(const std::string& rule, int who) {
    if (!broken.empty()) return;
    broken = rule;
    for (int i = 0; i < players; ++i) {
        const int one = (who + i) % players;
        broken += "\n--- player " + std::to_string(one) + "\n" + Tell(one, "describe");
    }
}

// --- from home and back

/// With what opens doors. `isOld`: he has played for long.
static void Equip(localworld::Account& player, const localworld::Accounts& all, bool isOld, bool hasCompany) {
    constexpr std::uint32_t horn = 30010004, item = 10, muchExperience = 20'000, isFriend = 3;
    player.Give(item, horn, 99);
    player.golds.goldF = 3'000'000, player.gems.gemF = 5000, player.user.sOrb = 500;
    for (Container::Item& one : player.items) one.num += 90;
    for (Container::Job& job : player.jobs) job.sPoint += 50;
    for (const auto& other : all.All())
        if (isOld && !other->IsResident() && &*other != &player)  // others may make friends
            localworld::Append(player.bonds, {.uID = other->Id(), .fState = isFriend, .tRcv = 1'600'000'000});
    if (isOld) player.Learn(muchExperience);
    // Who leads takes the newest quest, and must not leave the other one behind.
    if (!isOld && !hasCompany) return;
    for (const std::int64_t quest : localworld::SheetKeys("QuestBattleList"))
        player.Did(localworld::Deed::QuestWon, static_cast<std::uint32_t>(quest));
}

void Evening::Arrive(std::uint32_t seed) {
    players = seed % 2 ? 1 : 2;
    time = 0;
    SetChance(seed);
    if (players == 2) {
        second.emplace("DISABLED_MateTest.SpendsIt", local.Folder(), folder + "/second");
        Tell(1, "begin 0");
    }
    Begin(0);
    accompaniedUntil = 0;
    // What they own they are told on the way from the title into the town.
    const auto areKnown = [this] {
        int known = 0;
        for (int who = 0; who < players; ++who) Tell(who, "on");
        local.Game().Change([&](localworld::Accounts& accounts, auto&) {
            for (const auto& player : accounts.All()) known += !player->IsResident();
        });
        return known == players;
    };
    if (!Wait(areKnown, 60'000, 50)) return Break("everybody arrives", 0);
    const bool isOld = seed / 2 % 2 != 0;
    local.Game().Change([isOld, hasCompany = players == 2](localworld::Accounts& accounts, auto&) {
        for (const auto& player : accounts.All())
            if (!player->IsResident()) Equip(*player, accounts, isOld, hasCompany);
    });
    GoHome();
}

void Evening::GoHome() {
    EndBadDay();
    CheckSame();
    for (int who = 0; who < players && broken.empty(); ++who)
        if (!Wait([&] { return Tell(who, "home?") == "yes" || (Tell(who, "on"), false); }, 240'000, 500))
            Break("there is a way home", who);
    if (!broken.empty()) return;
    Until(time + 2000);
    for (int who = 0; who < players; ++who) CheckOwned(who), CheckGrowth(who), CheckRooms(who);
    CheckBonds();
}

/// Each on a road of his own.
void Evening::SetOut(const Move& move) {
    const std::vector<std::string> plan = engine::Split(move.what, ' ');
    for (int who = 0; who < players; ++who) Tell(who, "road " + plan[static_cast<std::size_t>(who) % plan.size()]);
}

/// All in the town, then on a road each into the same fight, or only into its lobby.
void Evening::Meet(const Move& move) {
    GoHome();
    const std::vector<std::string> plan = engine::Split(move.what, ' ');
    for (const int who : {0, 1}) Tell(who, "road " + plan[who]);
    // Who leads goes first, and waits in the lobby.
    const int first = plan[0] == "follow" || plan[0] == "help" ? 1 : 0, other = 1 - first;
    const auto fights = [&](int who) { return Tell(who, "fights?") == "yes"; };
    const auto shows = [&](const char* what) { return Tell(first, std::string("shows? ") + what) == "yes"; };
    const auto waits = [&] { return shows("toQuestButton"); };
    if (!Wait([&] { return fights(first) || waits() || (Tell(first, "on " + plan[first]), false); }, 120'000))
        return Break("there is a way to " + plan[first], first);
    const bool isLobby = plan.size() > 2;
    const auto follows = [&] {
        if (fights(other) || (isLobby && shows("2/4"))) return true;
        Tell(other, "on " + plan[other]);
        if (!isLobby && waits() && !shows("Preparing") && shows("2/4")) Tell(first, "press 0 toQuestButton");
        return false;
    };
    if (!Wait(follows, 120'000, 700)) return Break("there is a way to " + plan[other], other);
    if (!isLobby && !Wait([&] { return fights(first); }, 20'000)) Break("who leads the way fights, too", first);
}

void Evening::Settle(const Move&) {
    EndBadDay();
    CheckSame();
    CheckCompany();
}

/// All do for a while what they are up to: most things only come of that.
void Evening::GoOn(const Move& move) {
    for (const int end = Latest() + 5000 + move.number * 25; time < end && broken.empty(); Check()) {
        for (int who = 0; who < players; ++who) Tell(who, "goOn");
        Until(Latest() + 300);
    }
}

/// Nobody does anything for a while: what should have ended by then has.
void Evening::Idle(const Move&) {
    constexpr int seconds = 25;
    for (int i = 0; i < seconds && broken.empty(); i += 5) Until(Latest() + 5000), Check();
}

// --- rules

void Evening::Check() {
    for (int who = 0; who < players && broken.empty(); ++who) {
        if (const std::string rule = Tell(who, "ask"); !rule.empty()) Break(rule, who);
        int looks = 0;
        const auto isFree = [&] {
            return Tell(who, "free?") == "yes" || (++looks % 8 == 0 && (Tell(who, "on"), false));
        };
        if (broken.empty() && !Wait(isFree, 40'000)) Break("nobody is locked out", who);
    }
}

/// Numbers with a point may differ a little: places and times.
static bool AreAlike(const std::string& name, const std::string& one, const std::string& other) {
    const bool isBoss = name.starts_with("enemy");  // it catches up only as its next action begins
    const double tolerance = name == "clock" ? 0.5 : isBoss ? 10 : 3;
    if (one == other || one.find('.') == one.npos) return one == other;
    return std::abs(std::stod(one) - std::stod(other)) <= tolerance;
}

/// Two in an open world, as each sees himself.
static bool AreNear(const Facts& one, const Facts& other) {
    constexpr double reach = 10;
    const auto way = [&](const char* axis) {
        const auto place = [axis](const Facts& facts) {
            const auto found = facts.find("player " + facts.at("me") + axis);
            return found == facts.end() ? std::numeric_limits<double>::infinity() : std::stod(found->second);
        };
        return std::abs(place(one) - place(other));
    };
    return way(" x") < reach && way(" z") < reach;
}

/// Whoever fights side by side sees the same, once what was said has arrived.
void Evening::CheckSame() {
    if (players < 2 || !broken.empty()) return;
    std::string difference;
    const auto isSame = [&] {
        // Until he does, he isn't told who has come.
        for (int who = 0; who < players; ++who) Tell(who, "retry");
        const Facts mine(Tell(0, "seen")), theirs(Tell(1, "seen"));
        difference.clear();
        if (mine.empty() || theirs.empty() || mine.at("room") != theirs.at("room")) return true;
        for (const auto& [name, value] : mine)
            if (const auto other = theirs.find(name);
                other != theirs.end() && name != "me" && !AreAlike(name, value, other->second))
                difference += name + " is " + value + " here and " + other->second + " there, ";
        // Of an open world, each sees what is near.
        const auto miss = [&](const Facts& these, const Facts& those, const char* where) {
            for (const auto& [name, value] : these)
                if ((name.ends_with(" HP") || value == "stands") && !those.contains(name))
                    difference += name + " is " + value + " only " + where + ", ";
        };
        if (mine.contains("leader")) miss(mine, theirs, "here"), miss(theirs, mine, "there");
        else if (AreNear(mine, theirs) &&
                 !(mine.contains("player " + theirs.at("me")) && theirs.contains("player " + mine.at("me"))))
            difference += "one is near and doesn't see the other, ";
        return difference.empty();
    };
    if (!Wait(isSame, 15'000)) Break("two devices tell the same: " + difference, 0);
}

/// Whoever has left a lobby, or was lost, has also left it at the game server. From a battle he may come back.
void Evening::CheckCompany() {
    std::string difference;
    const auto isSame = [&] {
        difference.clear();
        for (int who = 0; who < players; ++who) {
            const Facts relay(Tell(who, "company"));
            if (relay.empty()) continue;
            Facts server;
            server["room"] = relay.at("room");
            local.Game().Change([&](auto&, localworld::Town& town) {
                const auto room = town.rooms.find(static_cast<std::uint32_t>(std::stoul(relay.at("room"))));
                if (room == town.rooms.end()) return;
                for (const auto& member : room->second.members)
                    server["member " + std::to_string(member.uID)] = "is in";
            });
            if (server != relay) difference = relay.Written() + "but by the server\n" + server.Written();
        }
        return difference.empty();
    };
    constexpr int patience = (OstravinsSharedUtil::WorldKickTime + 20) * 1000;  // the room's, and some more
    if (broken.empty() && !Wait(isSame, patience))
        Break("both servers know who is in a lobby: " + engine::ReplaceAll(difference, "\n", ", "), 0);
}

void Evening::CheckOwned(int who) {
    if (!broken.empty()) return;
    Facts server;
    const std::int64_t id = std::stoll(Tell(who, "who"));
    local.Game().Change([&](localworld::Accounts& accounts, auto&) { server = Facts::Owned(*accounts.ById(id)); });
    Facts client(Tell(who, "owned"));
    // The next day's missions he is told when he comes back into the town.
    if (client.contains("day's end") && client["day's end"] != server["day's end"])
        for (Facts* facts : {&client, &server})
            std::erase_if(*facts, [](const auto& fact) { return fact.first.starts_with("day's "); });
    std::string difference;
    for (const auto& [name, value] : server)
        if (const auto own = client.find(name); own == client.end() || own->second != value)
            difference +=
                name + " is " + (own == client.end() ? "none" : own->second) + " and by the server " + value + ", ";
    for (const auto& [name, value] : client)
        if (!server.contains(name)) difference += name + " is " + value + " and by the server none, ";
    if (!difference.empty()) Break("both sides count the same: " + difference, who);
}

/// A friend is one's friend, and whoever was asked knows of it.
void Evening::CheckBonds() {
    if (!broken.empty()) return;
    std::string difference;
    local.Game().Change([&](localworld::Accounts& accounts, auto&) {
        using namespace localworld;
        const auto mirrored = [](FriendState state) {
            return state == Asked ? Asking : state == Asking ? Asked : state;
        };
        const auto isBlocked = [](const Account& one, const Account& other) {  // he hears of nothing
            return std::ranges::count(one.blocked, other.Id()) > 0 || std::ranges::count(other.blocked, one.Id()) > 0;
        };
        for (const auto& one : accounts.All())
            for (const auto& other : accounts.All())
                if (!one->IsResident() && !other->IsResident() && !isBlocked(*one, *other) &&
                    StateOf(one.get(), other->Id()) != mirrored(StateOf(other.get(), one->Id())))
                    difference = std::to_string(one->Id()) + " and " + std::to_string(other->Id());
    });
    if (!difference.empty()) Break("both know what they are to each other: " + difference, 0);
}

/// The town stands as it did, however often one comes back.
void Evening::CheckGrowth(int who) {
    constexpr int mostRises = 5;
    if (!broken.empty()) return;
    for (const auto& [name, value] : Facts(Tell(who, "objects"))) {
        Crowd& crowd = crowds[who][name];
        const int count = std::stoi(value);
        if (count <= crowd.most) continue;
        crowd.most = count;
        if (++crowd.rises > mostRises) return Break("nothing grows from visit to visit: below " + name, who);
    }
}

/// Whose program ended in a room is missed there after a while.
void Evening::CheckRooms(int who) {
    if (!broken.empty()) return;
    const auto id = static_cast<std::uint32_t>(std::stoll(Tell(who, "who")));
    const auto isOut = [&] {
        bool isIn = false;
        local.Game().Change([&](auto&, localworld::Town& town) {
            for (const auto& [number, room] : town.rooms)
                isIn |= std::ranges::any_of(room.members, [&](const auto& member) { return member.uID == id; });
        });
        return !isIn;
    };
    if (!Wait(isOut, 240'000, 1000)) Break("who is at home sits in no room", who);
}

// --- bad days

void Evening::EndIn(int milliseconds, bool isExcuse) {
    badUntil = Latest() + milliseconds;
    if (!isExcuse) return;
    excusedUntil = badUntil + 30'000;
    for (int who = 0; who < players; ++who) Tell(who, "excuse " + std::to_string(excusedUntil));
}

void Evening::EndBadDay() {
    badUntil = 0;
    local.Game().Recover();
    local.Relay().Recover();
}

void Evening::BadDay(const Move& move) {
    constexpr GameServer::Day days[] = {GameServer::Day::Slow, GameServer::Day::Silent, GameServer::Day::Busy};
    local.Game().SetDay(days[move.number % 3]);
    EndIn(1000 + move.number * 7);
}

/// Each third call is refused once, for any reason that screens are to deal with by themselves.
void Evening::Refusals(const Move& move) {
    std::mt19937 dice(static_cast<unsigned>(move.number));
    const localworld::Routes routes;
    for (const auto& [name, route] : routes.All()) {
        const auto reason = static_cast<WebApiError::Supported>(dice() % 19);
        const bool isOfTheStart = name.starts_with("player/") || name.starts_with("version/") ||
                                  name.starts_with("morvath/") || name.starts_with("purchase/");
        const bool isOfTheTown = name == "home/checkmission" || name == "friend/list" || name == "world/check";
        const bool isLast = name.ends_with("/end") || name.ends_with("/leave");  // nobody would say it again
        if (dice() % 3 == 0 && !isOfTheStart && !isOfTheTown && !isLast)
            local.Game().RefuseOnce(name, static_cast<std::int32_t>(WebApiError::GetSupportedErrorCode(reason)));
    }
    EndIn(20'000);
}

/// The next call leads to the title.
void Evening::Notice(const Move& move) {
    const std::uint32_t now = localworld::Now();
    if (move.number % 2) local.Game().RequireVersion(2);
    else
        local.Game().SetMaintenance(Container::Maintenance{
            .tStart = now - 60,
            .tEnd = now + 600,
            .interval = 60,
            .msgP = {"Soon", "Maintenance", "Later", "Unknown"}});
    EndIn(5000);
}

void Evening::CutLine(const Move& move) {
    local.Relay().CutLine(std::stoll(Tell(std::stoi(move.what), "who")));
    EndIn(1000, false);  // nobody should notice
}

/// All lines break, and no new one is taken for a while.
void Evening::LoseRelay(const Move& move) {
    constexpr int placeIsKept = 9'000;
    // It may have been back too briefly: whoever still tries to return has been away all along.
    bool isMissed = false;
    for (int who = 0; who < players; ++who) isMissed |= Tell(who, "returns?") == "yes";
    if (!isMissed) awaySince = Latest();
    local.Relay().SetAway(true);
    const int span = 200 + move.number * 8;
    EndIn(span, Latest() + span - awaySince > placeIsKept);
    for (int who = 0; who < players; ++who) Tell(who, "noEntry " + std::to_string(badUntil + 5000));
}

void Evening::Delay(const Move& move) {
    const auto dice = std::make_shared<std::mt19937>(static_cast<unsigned>(move.number));
    const auto delay = [dice, most = static_cast<unsigned>(move.number) * 2 + 100] {
        return engine::Time::Seconds((*dice)() % most / 1000.0);
    };
    local.Game().SetDelay(delay);
    local.Relay().SetDelay(delay);
    EndIn(10'000);
}

/// His program ends without a goodbye and begins anew.
void Evening::Restart(const Move& move) {
    if (move.what == "0") return Begin(Latest());
    Await();
    second.reset();
    second.emplace("DISABLED_MateTest.SpendsIt", local.Folder(), folder + "/second");
    Tell(1, "begin " + std::to_string(time));
    Tell(1, "excuse " + std::to_string(excusedUntil));  // the new program knows of none
}
