#pragma once

#include "gameplay_common/OstravinsSharedUtil.h"
#include "localworld/relay/BattleRoom.h"
#include "localworld/relay/Fighter.h"
#include "realtime/ActorSocketType.h"
#include "realtime/SyncBlob.h"

namespace localworld {

/// One theme of a battle's rules, with its own state. In its constructor it says which messages it takes
/// (`room.On<Message>(…)`); the rest of the battle reaches it through the hooks.
class RoomRules {
public:
    explicit RoomRules(BattleRoom& room) : room(room) {}
    virtual ~RoomRules() = default;
    RoomRules(const RoomRules&) = delete;

    /// The first member is ready.
    virtual void OnBegin() {}
    /// A member's scene is ready. What the member alone is told here reaches it together with the ready answer, so this
    /// is the place for all that stands already.
    virtual void OnReady(std::int32_t member, const Ostravins::ActorSocketType& actor) { (void)member, (void)actor; }
    /// A member's line broke. His place is kept for some seconds.
    virtual void OnAway(std::int32_t member) { (void)member; }
    /// A member goes; it still counts as one.
    virtual void OnLeave(std::int32_t member) { (void)member; }
    /// His connection broke, and he did not come back in time.
    virtual void OnLost(std::int64_t viewerID) { (void)viewerID; }
    /// Some hundred times a second.
    virtual void OnStep() {}
    /// Whoever of this theme can be hit, by id with type.
    virtual Fighter* Find(std::uint32_t id) { return (void)id, nullptr; }
    /// A hit took that much of its HP.
    virtual void OnHurt(Fighter& fighter, std::int32_t member, std::int32_t damage) {
        (void)fighter, (void)member, (void)damage;
    }
    /// Its HP reached 0 by a hit that the member reported.
    virtual void OnFall(Fighter& fighter, std::int32_t member) { (void)fighter, (void)member; }
    /// The battle is over; its result has not been told yet.
    virtual void OnEnd(Ostravins::BattleResultType result) { (void)result; }

protected:
    /// Whether a member may tell what becomes of that actor: his device drives others, too, but no other player.
    static bool SpeaksFor(std::int32_t member, std::uint32_t id) {
        return id == BattleRoom::IdOf(member) ||
               OstravinsSharedUtil::GetTypeFromActorId(id) != Ostravins::ActorType::Player;
    }
    BattleRoom& room;
};

}  // namespace localworld
