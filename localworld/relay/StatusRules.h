#pragma once

#include "localworld/relay/RoomRules.h"

namespace localworld {

/// Buffs and ailments: clients ask for them, the room says who gets them and when they end.
class StatusRules : public RoomRules {
public:
    explicit StatusRules(BattleRoom& room);
    void OnStep() override;
    /// What a hit does besides its damage. Clients leave that to the room.
    void OnHit(const Ostravins::ActorHitAttackElementSocketType& hit,
               const Ostravins::OstravinsDamageParameter_DamageResult& result, Fighter& offense, Fighter& defense);
    /// How an actor is, for a client that comes to see it.
    static void Show(const Fighter& fighter, Ostravins::WorldSyncActorSocketTypeBase& state);

private:
    struct Buff {
        std::uint32_t actor;  // by id with type
        StatusEffectContainer_ApplyType way;
        std::uint32_t type;
        RoomFrame end;
    };
    struct EnemyBuff {
        std::uint32_t enemy, target, buff;
        std::uint8_t action;
        std::int32_t member;  // who reported it first
        RoomFrame end;
    };
    bool IsReportedAlready(std::int32_t member, const Ostravins::ActorBuffRequestElementSocketType& request);
    void Raise(const Ostravins::ActorBuffRequestElementSocketType& request);
    void Raise(const Ostravins::ActorStAilmentRequestElementSocketType& request, bool isMissTold = true);
    void EndBuffs();
    void EndAilments(Fighter& fighter);

    std::vector<Buff> buffs;
    std::vector<EnemyBuff> enemyBuffs;
    std::set<std::uint32_t> touched;  // who has, or had, any
};

}  // namespace localworld
