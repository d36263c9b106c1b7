#include "localworld/relay/BuildingRules.h"

#include "gameplay_common/OstravinsSharedUtil.h"
#include "localworld/relay/RoomTables.h"
#include "masterdata/EnemyRows.h"

using namespace Ostravins;

namespace localworld {

namespace {

constexpr std::int32_t longestLife = 18000;  // room frames; nothing stays for good, or the clients run out of objects

ActorType TypeOf(std::uint32_t id) { return OstravinsSharedUtil::GetTypeFromActorId(id); }

/// How long a thing is there.
std::int32_t LifeOf(const SpawnActorElementSocketType& spawn) {
    Master::BulletMasterData bullet;
    if (TypeOf(spawn.SpawnActorId) != ActorType::Bullet || !RoomTables().GetBullet(spawn.SpawnActorMasterId, bullet))
        return longestLife;
    constexpr std::int32_t lastHits = 60;  // on their way from the clients
    return static_cast<std::int32_t>(bullet.LifeTime + bullet.MoveDelay) + lastHits;
}

}  // namespace

BuildingRules::BuildingRules(BattleRoom& battle) : RoomRules(battle) {
    room.On<SpawnActorElementSocketType>([this](std::int32_t, const auto& spawn) {
        Put(spawn);
        room.Tell(spawn);
    });
    // It names a building without its type.
    room.On<EnemyDestroyBuildingSocketType>([this](std::int32_t, const auto& request) {
        Remove(OstravinsSharedUtil::ConvertActorIdToWithType(
            OstravinsSharedUtil::ConvertActorIdToWithoutType(request.ActorId), ActorType::Building));
    });
}

void BuildingRules::Put(const SpawnActorElementSocketType& spawn) {
    Fighter* owner = room.Find(spawn.SpawnOwenerId);
    if (spawn.SpawnActorId == 0 || things.contains(spawn.SpawnActorId)) return;  // several clients tell of one shot
    Thing& thing = things[spawn.SpawnActorId];
    thing.id = spawn.SpawnActorId;
    thing.master = spawn.SpawnActorMasterId;
    thing.level = spawn.SpawnActorLevel;
    thing.area = spawn.AreaId;
    thing.position = spawn.Position;
    thing.owner = spawn.SpawnOwenerId;
    thing.end = room.Now() + LifeOf(spawn);
    const ActorType type = TypeOf(thing.id);
    thing.numbers = engine::MakeOwn<ActorParamContainer>(false, 100, 100, 0);
    thing.numbers->SetBaseParameter(type, thing.master, thing.level, RoomTables());
    thing.numbers->SetDamageCalcLevel(owner ? owner->numbers->DamageCalcLevel() : thing.level);
    if (type == ActorType::Bullet && owner) {
        thing.numbers->SetBullet(*owner->numbers, room.Now());
        thing.Total().Hp = 1;
    } else {
        thing.numbers->Calculation(false);
        if (spawn.SpawnHp > 0) thing.Total().Hp = spawn.SpawnHp;
    }
}

Fighter* BuildingRules::Find(std::uint32_t id) {
    const auto thing = things.find(id);
    return thing == things.end() ? nullptr : &thing->second;
}

Fighter* BuildingRules::OwnerOf(std::uint32_t id) {
    const auto thing = things.find(id);
    return thing == things.end() || TypeOf(id) != ActorType::Bullet ? nullptr : room.Find(thing->second.owner);
}

void BuildingRules::Remove(std::uint32_t id) {
    if (things.erase(id) == 0) return;
    DestroyActorElementSocketType gone;
    gone.DestroyActorID = id;
    room.Tell(gone);
}

void BuildingRules::OnFall(Fighter& fighter, std::int32_t) { Remove(std::uint32_t{fighter.id}); }

void BuildingRules::OnStep() {
    std::vector<std::uint32_t> over;
    for (const auto& [id, thing] : things)
        if (room.Now() >= thing.end) over.push_back(id);
    for (const std::uint32_t id : over) Remove(id);
}

}  // namespace localworld
