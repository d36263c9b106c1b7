#pragma once

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "gameplay_common/BattleType.h"
#include "localworld/HttpDoor.h"
#include "localworld/game/Combatant.h"
#include "localworld/game/Routes.h"

namespace localworld {

class ContentServer;

/// The game server: opens the envelope of each request, does what its route says, and remembers the players.
class GameServer {
public:
    /// `key`: the 32 digits that its clients share. Players lie in the folder.
    GameServer(const std::string& folder, std::string key, const ContentServer& content, int port = 0);
    ~GameServer();
    const std::string& Url() const { return door.Url(); }

    // --- its bad days, for all calls until it is told otherwise
    enum class Day {
        Good,
        Slow,  // does what it is asked, but its answers come by the byte, as they are let through
        Silent,
        Busy,
        Rubbish
    };
    void SetDay(Day value);
    void LetThrough(int bytes);
    void SetMaintenance(std::optional<Container::Maintenance> value);
    /// The next call of that route is refused with the code.
    void RefuseOnce(const std::string& route, std::int32_t code);
    void RequireVersion(std::uint32_t verup);
    /// How long near clients wait for each answer.
    void SetDelay(engine::NearLine::Delay value) { door.SetDelay(std::move(value)); }
    /// No bad day lasts longer.
    void Recover();

    /// The calls it has answered since it was last asked, and how often a request came again.
    std::vector<std::string> TakeCalls();
    /// Who wants to know what becomes of the players hears each call with its request and answer, opened, and by name
    /// alone what else has touched them; without a name what Change did.
    using Watcher = std::function<void(const std::string&, const Bytes&, const Bytes&, const Accounts&)>;
    void Watch(Watcher value);
    int Repeats();
    /// The last request, opened.
    std::vector<std::uint8_t> LastRequest();
    /// What "quest/end" or "world/end" will pay one of a battle's players. Until his battle `isOver` the next word
    /// takes the place of the last. A raid is paid now; returns what its victory has brought.
    std::vector<BattleReport::Thing> Report(BattleReport report, bool isOver = true);
    // --- for the rooms of battles
    /// The quest or world that is fought in that room; 0 when nobody began one there.
    std::uint32_t FindBattle(Ostravins::BattleType type, std::uint32_t room, std::int64_t viewerID);
    std::optional<Combatant> FindCombatant(std::int64_t viewerID);
    /// Who rules that quest's room; 0 for none.
    std::int64_t LeaderOf(std::uint32_t room);
    void Lead(std::uint32_t room, std::int64_t viewerID);
    void LeaveRoom(std::uint32_t room, std::int64_t viewerID);
    /// He has gained a level there. Others are to read it before his battle is paid.
    void Rise(std::uint32_t room, std::int64_t viewerID, std::uint32_t level, std::uint32_t power);
    /// Whether he has paid for himself or his party to go on. Asked once for each time.
    bool TakePaidLife(std::int64_t viewerID);

    /// The room has seen him do all that this daily mission asks. False if that no longer counts.
    bool ReportMission(std::int64_t viewerID, std::uint32_t dmID);
    /// What a raid's boss has left.
    void ReportBoss(std::uint32_t room, std::int64_t hp, std::int64_t maxHp);
    /// A party's battle has begun: others can still come, also who has lost his way there. False if they must be
    /// friends, since its leader came alone.
    bool ReopenRoom(std::uint32_t room);
    /// A battle is over: nobody joins it any more, though some still read how it ended.
    void CloseRoom(std::uint32_t room);
    /// Runs where nothing else touches the players.
    void Change(const std::function<void(Accounts&, Town&)>& change);

private:
    struct Answered {
        Bytes request, answer;
    };
    std::optional<HttpAnswer> Hear(const engine::NearRequest& request);
    Bytes Answer(const std::string& route, const Bytes& body);
    Bytes Result(const std::string& route, const Bytes& body);
    /// What the store says of an order; false when it isn't the store, or there is no such order.
    bool Receive(const std::string& receipt, const std::string& proof);
    std::vector<Container::Announce> MakeAnnounces() const;
    void SaveReports();
    void Tell(const std::string& what, const Bytes& request = {}, const Bytes& answer = {}) const {
        if (watcher) watcher(what, request, answer, accounts);
    }

    const std::string key;
    const ContentServer& content;
    const Routes routes;
    std::mutex mutex;
    Accounts accounts;
    const engine::KeptFile reports;  // those of the town: programs end before their battles are paid
    bool areReportsKept = true;
    Town town;
    std::map<std::int64_t, std::string> sessions;         // the key of each signed-in player
    std::map<std::int64_t, std::deque<Answered>> recent;  // the newest last, by player
    std::vector<std::string> calls;
    Bytes lastRequest;
    Watcher watcher;
    std::map<std::string, std::int32_t> refusals;
    std::optional<Container::Maintenance> maintenance;
    std::uint32_t verup = 0;
    int repeats = 0, letThrough = 0;
    Day day = Day::Good;
    HttpDoor door;  // last: it answers from the others
};

}  // namespace localworld
