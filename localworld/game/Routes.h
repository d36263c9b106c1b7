#pragma once
// What the game server does with each call: a rule reads the request, changes the player, and fills what only this
// answer holds. Entries that show the player's own records are filled in after it.

#include <functional>
#include <map>
#include <string>

#include "localworld/game/Account.h"
#include "localworld/game/BattleReport.h"
#include "webapi/VersionRecords.h"
#include "webapi/WebApiError.h"

namespace localworld {

/// Thrown by a rule: the answer is this code alone, and the player is left as before.
struct Refusal {
    std::int32_t code;
    explicit Refusal(std::int32_t code) : code(code) {}
    explicit Refusal(Ostravins::WebApi::WebApiError::Supported reason)
        : code(static_cast<std::int32_t>(Ostravins::WebApi::WebApiError::GetSupportedErrorCode(reason))) {}
};
/// For what a well-behaved client does not ask: something that is not owned, or cannot be paid.
inline constexpr std::int32_t notPossible = 10001;

/// A room in which players gather for a quest.
struct QuestRoom {
    Container::QuestRoom shown;
    std::string pass;
    std::vector<std::uint32_t> members;
    std::vector<Container::ChatMessage> chat;
};

/// A code with which an account moves to another device.
struct TransferCode {
    std::string passHash;
    std::uint32_t end = 0;
    std::int64_t viewerID = 0;
};

/// What all players share; it lasts as long as the server runs.
struct Town {
    std::map<std::uint32_t, QuestRoom> rooms;
    std::map<std::uint32_t, std::uint32_t> worldMembers;  // by world
    std::map<std::string, TransferCode> transfers;
    std::map<std::int64_t, std::uint32_t> orders;  // the payment item that a player is buying
    std::uint32_t lastRoom = 0;
    std::map<std::int64_t, BattleReport> reports;  // of battles that are over, by player, until they are paid
    std::vector<Container::VersionID> versions;
    std::vector<Container::Announce> announces = {
        {.anAid = 1, .anType = 1, .title = "Welcome to the town", .url = "news/welcome.html", .tStart = 1600000000}};
    /// Whether the publisher knows that account under that access token.
    std::function<bool(const std::string& userKey, const std::string& accessToken)> isSignedIn;
};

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
    void AddEquipment();
    void AddDecks();
    void AddSkills();
    void AddItems();
    void AddPlayers();
    void AddClans();
    std::map<std::string, Route> all;
};

/// Gold and items together; refused without taking anything if there is not enough.
void Pay(Account& player, std::uint32_t gold, const std::vector<std::int64_t>& items,
         const std::vector<std::int64_t>& counts);
/// The price in gems that the sheet tells.
void PayGems(Account& player, const std::string& sheet, std::int64_t id, const char* column);
/// The bag holds what its owner packed, as far as the box and the item's limit allow.
void Pack(Account& player, const List<std::uint32_t>& ids, const std::function<std::uint32_t(std::size_t)>& wanted);
/// Refused for a job that the player has not learned, and for a quest that is not open.
Container::Job& JobOf(Account& player, std::uint32_t jID);
Container::QuestBody& QuestOf(Visit& visit, std::uint32_t qID);

std::string HashPass(std::string_view pass);
std::string RandomText(int length);

}  // namespace localworld
