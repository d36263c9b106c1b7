#pragma once

#include <chrono>
#include <functional>
#include <map>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <set>
#include <vector>

#include "engine/Ref.h"
#include "gameplay_common/BattleTime.h"
#include "gameplay_common/BattleType.h"
#include "realtime/RelayValue.h"
#include "realtime/SocketConstants.h"

namespace Ostravins {
class ElementSocketType;
struct ActorHitAttackElementSocketType;
}  // namespace Ostravins

namespace localworld {

namespace Relay = Ostravins::Relay;

class BuildingRules;
class EnemyRules;
class LobbyRules;
class PlayerRules;
class RewardRules;
class RoomRules;
class WorldRules;

/// Whoever can be hit.
struct Fighter {
    std::uint32_t id = 0;      // with type
    std::uint32_t master = 0;  // its row; none for players
    std::int32_t hp = 0, mostHp = 0;
};

/// The room's own part in a battle. Here is what all of it shares: members, time, messages and hits. What the room does
/// with them stands in its rules, a source for each theme.
class BattleRoom {
public:
    /// To one member, or to all for 0.
    using Sender = std::function<void(std::int32_t receiver, std::uint8_t code, const Relay::Parameters& data)>;
    explicit BattleRoom(Sender send);
    ~BattleRoom();

    void OnJoin(std::int32_t member) { members.insert(member); }
    void OnEvent(std::int32_t sender, std::uint8_t code, const Relay::Parameters& data);
    void OnLeave(std::int32_t member);
    /// Sends what has gathered since the last time.
    void Step();

    // --- for the rules
    /// Whoever takes a message decides what becomes of it. What nobody takes is handed on to all.
    template <class Message, class Handle>
    void On(Handle handle) {
        handlers[Message().Kind] = [handle](std::int32_t member, Ostravins::ElementSocketType& message) {
            handle(member, static_cast<Message&>(message));
        };
    }
    /// With the next step, to one member or to all.
    void Tell(const Ostravins::ElementSocketType& message, std::int32_t receiver = 0);
    const Sender send;

    /// A member's actor, by id with type.
    static std::uint32_t IdOf(std::int32_t member);
    Fighter* Find(std::uint32_t id);
    const std::set<std::int32_t>& Members() const { return members; }
    std::int32_t Host() const { return members.empty() ? 0 : *members.begin(); }
    RoomFrame Now() const;
    bool HasBegun() const { return startTime != 0; }
    bool IsOver() const { return isOver; }
    void End(Ostravins::BattleResultType result, std::uint32_t lastTarget = 0, std::uint32_t lastAttacker = 0);
    /// What localworld/data/relay/battle.json says.
    const nlohmann::json& Script() const { return *script; }

    engine::Own<LobbyRules> lobby;
    engine::Own<PlayerRules> players;
    engine::Own<EnemyRules> enemies;
    engine::Own<BuildingRules> buildings;
    engine::Own<RewardRules> rewards;
    engine::Own<WorldRules> world;

private:
    using RealClock = std::chrono::steady_clock;
    using Kind = Ostravins::SocketConstants::Kind;

    void Ready(std::int32_t member, const Relay::Parameters& data);
    void Sync(std::int32_t member, const Relay::Parameters& data);
    void DecideHit(std::int32_t member, const Ostravins::ActorHitAttackElementSocketType& hit);

    const std::shared_ptr<const nlohmann::json> script;
    const RealClock::time_point created = RealClock::now();
    const std::int32_t seed;
    std::int64_t startTime = 0;      // 0: nobody is ready yet
    std::set<std::int32_t> members;  // the oldest one is the host
    std::map<std::int32_t, Relay::CustomValue> actors;
    std::map<std::int32_t, std::vector<std::uint8_t>> blobs;
    std::map<Kind, std::function<void(std::int32_t, Ostravins::ElementSocketType&)>> handlers;
    std::vector<RoomRules*> rules;
    bool isOver = false;
};

}  // namespace localworld
