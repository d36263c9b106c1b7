#pragma once
// What the game server does with each call: a rule reads the request, changes the player, and fills what only this
// answer holds. Entries that show the player's own records are filled in after it.

#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>

#include "engine/Crypto.h"
#include "localworld/game/Account.h"
#include "localworld/game/BattleReport.h"
#include "webapi/VersionRecords.h"
#include "webapi/WebApiError.h"

namespace localworld {

/// Thrown by a rule: the answer is this code alone, and nothing has happened.
struct Refusal {
    std::int32_t code;
    explicit Refusal(std::int32_t code) : code(code) {}
    explicit Refusal(Ostravins::WebApi::WebApiError::Supported reason)
        : code(static_cast<std::int32_t>(Ostravins::WebApi::WebApiError::GetSupportedErrorCode(reason))) {}
};
/// For what a well-behaved client does not ask: something that is not owned, or cannot be paid.
inline constexpr std::int32_t notPossible = 10001;
/// The player's file can't be written.
inline constexpr std::int32_t notKept = 10002;

/// Refuses what would pass for a word of the people who run the game.
void CheckWords(std::string text);

/// Players together: they gather for a quest, are in a world, or fight a raid. Nobody is in two rooms.
struct Room {
    struct Member {
        std::uint32_t uID, slot, since;
        std::uint32_t level = 0, power = 0;  // what he has become in its battle; 0: as he came
    };
    std::vector<Member> members;  // as they came; the first leads

    const Member* Find(std::uint32_t uID) const;
    bool Has(std::uint32_t uID) const { return Find(uID) != nullptr; }
    std::uint32_t Leader() const { return members.empty() ? 0 : members.front().uID; }
    std::uint32_t Count() const { return static_cast<std::uint32_t>(members.size()); }
};

/// What a room's state says: who may come, and how. Leaders send one of the first two, and `fromBattle`.
enum RoomState : std::uint32_t { forAll = 1, forFriends = 2, withPass = 8, fromBattle = 16, forEvent = 32 };

struct QuestRoom : Room {
    Container::QuestRoom shown;  // as its leader describes it
    std::string pass;
    bool isForFriends = false;  // of its leader
    bool isListed = true;       // not while its leader is on the way into the battle, nor once that is over
    std::vector<Container::ChatMessage> chat;
    std::set<std::uint32_t> called = {};  // whom a link has led here
};

struct WorldRoom : Room {
    std::uint32_t wID = 0;
    bool isLesson = false;  // of somebody who has never been to the town: nobody else comes in
};

struct RaidRoom : Room {
    static constexpr std::int32_t fullHp = 10000;
    std::uint32_t raidID = 0, level = 1, start = 0;
    MaybeText greeting;
    std::int32_t hp = fullHp;  // of its boss
};

/// A code with which an account moves to another device. Until that one has signed in it can be used again: the answer
/// may have been lost.
struct TransferCode {
    std::string passHash;
    std::uint32_t end = 0;
    std::int64_t viewerID = 0;
    bool isUsed = false;
    bool operator==(const TransferCode&) const = default;
};

/// What players do with each other. A refused call leaves it as it was.
struct Gatherings {
    std::map<std::uint32_t, QuestRoom> rooms;
    std::map<std::uint32_t, WorldRoom> worldRooms;
    std::map<std::uint32_t, RaidRoom> raids;
    std::uint32_t lastRoom = 0;
    std::map<std::string, TransferCode> transfers;
    std::map<std::int64_t, BattleReport> reports;  // of battles that are over, by player, until they are paid
    std::set<std::int64_t> paidLives;  // who has paid for himself or his party to go on, until the room hears
};

struct Visit;
/// A raid is paid as soon as its room has told of it: whose game ends before its result is never asked about it again.
/// None for any other battle; else what the victory itself has brought.
std::optional<std::vector<BattleReport::Thing>> PayRaid(Visit& visit, const BattleReport& report);
/// One of the day that is done.
void PayMission(Account& player, Container::DailyMission& mission);

/// What all players share; it lasts as long as the server runs.
struct Town : Gatherings {
    std::vector<Container::VersionID> versions;
    std::vector<Container::Announce> announces;
    /// Whether the publisher knows that account under that access token.
    std::function<bool(const std::string& userKey, const std::string& accessToken)> isSignedIn;
    /// Whether the publisher's store has written that receipt.
    std::function<bool(const std::string& receipt, const std::string& proof)> isReceipt;
    /// New players begin with the tutorial, not in the town.
    bool hasTutorial = false;
    /// Decides what is drawn; tests fix it.
    std::function<std::uint32_t()> random = engine::RandomNumber;
};

/// In seconds, as the game that is served counts time, which may run faster than this machine's clock.
std::uint32_t Now();

struct Visit {
    Account* player;  // none before the sign-in
    Accounts& accounts;
    Town& town;
    std::uint32_t now;
    bool isSigningIn = false;  // set by a rule that found out who this is
};

struct Route {
    const engine::RecordTable* request;
    const engine::RecordTable* answer;  // none: an answer without entries
    bool needsPlayer;
    std::function<void(Visit&, const void* request, void* answer)> rule;
};

class Routes {
public:
    Routes();
    const Route* Named(const std::string& name) const;
    const std::map<std::string, Route>& All() const { return all; }

    template <class Request, class Answer, class Rule>
    void Add(const std::string& name, Rule rule) {
        Route& route = all[name];
        route.request = &Request::Table();
        if constexpr (requires { Answer::Table(); }) route.answer = &Answer::Table();
        route.needsPlayer = Request::Table().Find("viewerID") != nullptr;
        route.rule = [rule](Visit& visit, const void* request, void* answer) {
            rule(visit, *static_cast<const Request*>(request), *static_cast<Answer*>(answer));
        };
    }
    /// A call that only shows what the player has.
    template <class Request, class Answer>
    void Add(const std::string& name) {
        Add<Request, Answer>(name, [](Visit&, const Request&, Answer&) {});
    }

private:
    // Each in its own source.
    void AddAccount();
    void AddHome();
    void AddStories();
    void AddMissions();
    void AddCollection();
    void AddPresents();
    void AddShop();
    void AddGacha();
    void AddPurchase();
    void AddQuests();
    void AddRooms();
    void AddResults();
    void AddWorlds();
    void AddRaids();
    void AddEquipment();
    void AddDecks();
    void AddSkills();
    void AddItems();
    void AddPlayers();
    void AddClans();
    std::map<std::string, Route> all;
};

/// What the row asks. A thing without a price is not for nothing: it is refused.
std::uint32_t Price(const std::string& sheet, const std::vector<std::int64_t>& row, const char* column);
/// Gold and items together.
void Pay(Account& player, std::uint32_t gold, const std::vector<std::int64_t>& items,
         const std::vector<std::int64_t>& counts);
void PayGems(Account& player, std::uint32_t price);
/// Fills the bag's first slots, as far as the box and the item's limit allow; those that aren't named stay.
void Pack(Account& player, const List<std::uint32_t>& ids, const std::function<std::uint32_t(std::size_t)>& wanted);
/// Refused for a job that the player has not learned, and for a quest that is not open.
Container::Job& JobOf(Account& player, std::uint32_t jID);
Container::QuestBody& QuestOf(Visit& visit, std::uint32_t qID);
bool IsOnSale(const std::string& sheet, std::int64_t id, std::uint32_t now);
/// What a shop shows of a row: how often it was bought, and whether it is sold out.
Container::ShopMenu OfferOf(const Account& player, const std::string& sheet, std::int64_t id);
void CountPurchase(Account& player, std::uint32_t shID, std::uint32_t now);
/// All that is sold for money.
List<Container::ShopMenu> PacksOf(const Account& player);
/// One that the store has been paid for, and that isn't delivered yet.
const Order* PaidOrder(const Account& player);
Container::ClanDetail ClanOf(const Visit& visit, const Account& account);
/// How much is new to the player, by what it belongs to.
std::vector<Container::News> CountNews(const Account& player, const Town& town);
/// Into that room, on the first seat that nobody has, and out of all others. Refused when so many are there already.
void EnterRoom(Visit& visit, Room& room, std::size_t limit, Ostravins::WebApi::WebApiError::Supported whenFull);
/// Out of all rooms in which he waited or fought, but that one. The last who goes closes the room.
void LeaveRooms(Town& town, std::uint32_t uID, const Room* stays = nullptr);
/// Whoever signs in waits for no party: his program may have ended before the relay saw him, so that nobody misses him.
void LeaveLobby(Visit& visit);

std::string HashPass(std::string_view pass);

/// The guide's step with the first draw.
inline constexpr std::uint32_t firstDraw = 100 << 16 | 6;
/// And the last one that is a battle.
inline constexpr std::uint32_t lastLesson = 100 << 16 | 5;
/// Whether the player is through with that step of his stories.
bool HasRead(const Account& player, std::uint32_t step);
std::string RandomText(int length);

}  // namespace localworld
