/*
 * Times two small pieces of work that a battle repeats often: computing the damage of one normal
 * attack, and decoding one packet of mixed messages. Actors, buff and packet are prepared before
 * the loops, so only the calculation and the reading count.
 */
#include <benchmark/benchmark.h>

#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/OstravinsDamageParameter.h"
#include "battle/world/StatusEffectContainer.h"
#include "gameplay_common/OstravinsBattleDefine.h"
#include "realtime/SyncBlob.h"

using namespace Ostravins;

/// One hit between two actors without equipment, one of them buffed.
static void Hit(benchmark::State& state) {
    ActorParamContainer offense(false, 150, 50, 1), defense(false, 150, 50, 1);
    offense.GetTotalParameter().Str = 200;
    defense.GetTotalParameter().MaxHp = defense.GetTotalParameter().Hp = 100000;
    BuffController::BuffData buff;
    buff.TargetType = 6;
    buff.Percent = 20;
    defense.StatusEffectContainer().GetBuffController(StatusEffectContainer::BuffCategory::Skill).Apply(buff);
    const OstravinsBattleDefine define;
    // A fixed seed gives each run the same sequence of rolls.
    OstravinsXorShift random(1);
    AttackParameter attack;
    attack.Reset();
    std::int64_t now = 0;
    for (auto _ : state) {
        OstravinsDamageParameter::DamageResult result;
        // The time moves on by one with each hit, so no two hits share a moment. The result is
        // built anew each pass and is part of what is timed.
        result.CalcNormalAttack(LocalTime{++now}, random, offense, defense, attack, false, define, RoomFrame{},
                                UseDamageEquipParamType::Total);
        benchmark::DoNotOptimize(result.Damage);
    }
}
BENCHMARK(Hit);

/// A packet of 64 messages, as a busy member sends it every tenth step.
static void Packet(benchmark::State& state) {
    engine::ByteWriter packet;
    // 21 rounds of three messages make 63; the one after the loop brings them to 64.
    for (int i = 0; i < 21; ++i) {
        SyncBlob::Add(packet, ActorCoordinateForMySelfElementSocketType());
        SyncBlob::Add(packet, ActorStartAttackElementSocketType());
        SyncBlob::Add(packet, ActorGiveDamageElementSocketType());
    }
    SyncBlob::Add(packet, ActorCoordinateForMySelfElementSocketType());
    std::int64_t members = 0;
    for (auto _ : state) {
        // The lambda is generic because the packet mixes three message types. Adding 1 makes the
        // sum grow even where ActorNr is 0.
        SyncBlob::ReadAsClient(packet.bytes, [&](const auto& element) { members += element.ActorNr + 1; });
        benchmark::DoNotOptimize(members);
    }
}
BENCHMARK(Packet);
