#pragma once

#include <functional>
#include <map>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <set>
#include <vector>

#include "engine/Ref.h"
#include "gameplay_common/BattleTime.h"
#include "gameplay_common/BattleType.h"
#include "gameplay_common/OstravinsXorShift.h"
#include "realtime/RelayValue.h"
#include "realtime/SocketConstants.h"

namespace Ostravins {
class ElementSocketType;
struct ActorHitAttackElementSocketType;
struct OstravinsDamageParameter_DamageResult;
}  // namespace Ostravins

namespace localworld {

namespace Relay = Ostravins::Relay;

class BuildingRules;
class EnemyRules;
class GameServer;
class GimmickRules;
class LobbyRules;
class PlayerRules;
class RewardRules;
class RoomRules;
class StatusRules;
class WorldRules;
struct Fighter;

/// A room's ways to its members and to the game server.
struct RoomLink {
    /// To one member, or to all for 0.
    std::function<void(std::int32_t receiver, std::uint8_t code, const Relay::Parameters& data)> send;
    /// Properties of the room, for all to read.
    std::function<void(const Relay::Properties& changes)> publish = [](const Relay::Properties&) {};
    std::string name = {};
    GameServer* game = nullptr;                     // none: newcomers fight the quest of the script
    std::uint32_t party = 0;                        // the number of a quest's room there
    const Relay::Properties* properties = nullptr;  // of the room, as its members know them
    /// Who that member is, as far as he has told.
    std::function<std::int64_t(std::int32_t member)> viewerOf = [](std::int32_t) { return 0; };
};

/// The room's own part in a battle. Here is what all of it shares: members, time, messages and hits. What the room does
/// with them stands in its rules, a source for each theme.
class BattleRoom {
public:
    explicit BattleRoom(RoomLink link);
    ~BattleRoom();

    void OnJoin(std::int32_t member);
    void OnEvent(std::int32_t sender, std::uint8_t code, const Relay::Parameters& data);
    void OnAway(std::int32_t member);
    void OnLeave(std::int32_t member);
    void OnLost(std::int64_t viewerID);
    /// Time goes on, and what has gathered since the last step is sent.
    void Step();

    // --- for the rules
    /// Whoever takes a message decides what becomes of it. What nobody takes is handed on to all.
    template <class Message, class Handle>
    void On(Handle handle) {
        handlers[Message().Kind] = [handle](std::int32_t member, Ostravins::ElementSocketType& message) {
            handle(member, static_cast<Message&>(message));
        };
    }
    /// With the next step, to one member or to all. Whose battle hasn't begun yet hears it then.
    void Tell(const Ostravins::ElementSocketType& message, std::int32_t receiver = 0);
    const RoomLink link;

    /// A member's actor, by id with type.
    static std::uint32_t IdOf(std::int32_t member);
    Fighter* Find(std::uint32_t id);
    const std::set<std::int32_t>& Members() const { return members; }
    /// Whom the game server lets rule the party; 0 while he isn't here.
    std::int32_t Ruler() const;
    /// Leads them: that one, else whom the room's properties name, else who came first.
    std::int32_t Host() const;
    /// A member fights no more, but reads how it ended before he leaves. For the rules he has left.
    void OnFinish(std::int32_t member);
    bool HasFinished(std::int32_t member) const { return finished.contains(member); }
    /// Since the start.
    RoomFrame Now() const;
    bool HasBegun() const { return startTime != 0; }
    bool IsOver() const { return result != Ostravins::BattleResultType::None; }
    /// Who comes afterwards has no part in a victory.
    Ostravins::BattleResultType ResultOf(std::int32_t member) const;
    /// The first end counts.
    void End(Ostravins::BattleResultType result, std::uint32_t lastTarget = 0, std::uint32_t lastAttacker = 0);
    Ostravins::BattleType Type() const { return type; }
    std::uint32_t BattleID() const { return battleID; }  // the quest's or the world's
    /// Finds out what is fought here, as far as it is known.
    void FindBattle(std::int64_t viewerID);
    std::uint32_t Seed() const { return seed; }
    /// The room's own chances, which no client follows.
    Ostravins::OstravinsXorShift random;
    /// What localworld/data/relay/battle.json says.
    const nlohmann::json& Script() const { return *script; }
    static std::shared_ptr<const nlohmann::json> LoadScript();

    engine::Own<LobbyRules> lobby;
    engine::Own<PlayerRules> players;
    engine::Own<EnemyRules> enemies;
    engine::Own<GimmickRules> gimmicks;
    engine::Own<BuildingRules> buildings;
    engine::Own<StatusRules> status;
    engine::Own<RewardRules> rewards;
    engine::Own<WorldRules> world;

private:
    using Kind = Ostravins::SocketConstants::Kind;

    /// Whom the properties name; 0 for nobody.
    std::int32_t Told() const;
    /// He fights no more. If he led, it is to be who still decides for the others.
    void Dismiss(std::int32_t member);
    void Ready(std::int32_t member, const Relay::Parameters& data);
    void Sync(std::int32_t member, const Relay::Parameters& data);
    void DecideHit(std::int32_t member, const Ostravins::ActorHitAttackElementSocketType& hit);
    Ostravins::OstravinsDamageParameter_DamageResult Reckon(const Ostravins::ActorHitAttackElementSocketType& hit,
                                                            Fighter& reporter, Fighter& offense, Fighter& defense);

    const std::shared_ptr<const nlohmann::json> script;
    const std::uint32_t seed;
    Ostravins::BattleType type{};
    std::uint32_t battleID = 0;
    std::int64_t startTime = 0;  // 0: nobody is ready yet
    std::set<std::int32_t> members, finished;
    std::map<std::int32_t, Relay::CustomValue> actors;
    std::map<std::int32_t, std::vector<std::uint8_t>> blobs, unheard;  // by who aren't ready yet
    std::map<Kind, std::function<void(std::int32_t, Ostravins::ElementSocketType&)>> handlers;
    std::vector<RoomRules*> rules;
    Ostravins::BattleResultType result{};
    std::set<std::int32_t> witnesses;  // of the end
};

}  // namespace localworld
