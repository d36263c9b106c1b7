#pragma once

#include <chrono>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <vector>

#include "gameplay_common/BattleTime.h"
#include "realtime/RelayValue.h"

namespace Ostravins {
class ActorSocketType;
class ElementSocketType;
struct ActorHitAttackElementSocketType;
}  // namespace Ostravins

namespace localworld {

namespace Relay = Ostravins::Relay;

/// The room's own part in a battle: it starts it, decides hits, buffs and areas, and ends it. Its enemies, damage and
/// treasure come from localworld/data/relay/battle.json.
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

private:
    using RealClock = std::chrono::steady_clock;
    struct Script;
    struct Fighter {
        std::int32_t hp = 0, mostHp = 0;
        std::uint32_t master = 0;  // an enemy's
    };

    void Ready(std::int32_t member, const Relay::Parameters& data);
    void Sync(std::int32_t member, const Relay::Parameters& data);
    void SpawnEnemies();
    void DecideHit(std::int32_t member, const Ostravins::ActorHitAttackElementSocketType& hit);
    void ChangeArea(std::int32_t member, std::uint8_t area);
    void GiveReward(std::int32_t member, const char* kind, std::uint32_t enemyMaster, std::uint32_t enemy);
    void Tell(const Ostravins::ElementSocketType& element, std::int32_t receiver = 0);
    void Restore(std::int32_t member);
    RoomFrame Now() const;

    const Sender send;
    const std::shared_ptr<const Script> script;
    const RealClock::time_point created = RealClock::now();
    const std::int32_t seed;
    std::int64_t startTime = 0;  // 0: nobody is ready yet
    std::set<std::int32_t> members;  // the oldest one is the host
    std::map<std::int32_t, Relay::CustomValue> actors;
    std::map<std::uint32_t, Fighter> enemies, players;  // by id with type
    std::map<std::uint8_t, std::int32_t> areaOwners;
    std::map<std::int32_t, std::uint8_t> areas;      // where each member is
    std::map<std::int32_t, std::vector<std::uint8_t>> blobs;
    bool isOver = false;
};

}  // namespace localworld
