#include "localworld/relay/BuildingRules.h"

#include "gameplay_common/OstravinsSharedUtil.h"
#include "localworld/relay/RoomTables.h"
#include "masterdata/BattleRows.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/Keywords.h"
#include "realtime/ActionMessages.h"

using namespace Ostravins;

namespace localworld {

namespace {

/// A building shows beside its owner only, and a newcomer has to ask the game server for him first.
constexpr std::int32_t asking = 600;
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
        const ActorType type = TypeOf(spawn.SpawnActorId);
        if (type != ActorType::Bullet && type != ActorType::SummonMonster) return;  // its end would be another's
        Put(spawn);
        room.Tell(spawn);
    });
    room.On<ActorUseSkillElementSocketType>([this](std::int32_t member, const auto& use) {
        Build(member, use);
        room.Tell(use);
    });
    // It names a building without its type.
    room.On<EnemyDestroyBuildingSocketType>([this](std::int32_t, const auto& request) {
        Remove(OstravinsSharedUtil::ConvertActorIdToWithType(
            OstravinsSharedUtil::ConvertActorIdToWithoutType(request.ActorId), ActorType::Building));
    });
}

BuildingRules::Thing& BuildingRules::Add(std::uint32_t id, std::uint32_t master, std::uint32_t level,
                                         const Fighter* owner) {
    Thing& thing = things[id];
    thing.id = id;
    thing.master = master;
    thing.level = static_cast<std::uint16_t>(level);
    thing.numbers = engine::MakeOwn<ActorParamContainer>(false, 100, 100, 0);
    thing.numbers->SetBaseParameter(TypeOf(id), master, level, RoomTables());
    thing.numbers->SetDamageCalcLevel(owner ? owner->numbers->DamageCalcLevel() : thing.level);
    return thing;
}

void BuildingRules::Put(const SpawnActorElementSocketType& spawn) {
    const Fighter* owner = room.Find(spawn.SpawnOwenerId);
    if (spawn.SpawnActorId == 0 || things.contains(spawn.SpawnActorId)) return;  // several clients tell of one shot
    const bool isMonster = TypeOf(spawn.SpawnActorId) == ActorType::SummonMonster;
    Thing& thing = Add(spawn.SpawnActorId, spawn.SpawnActorMasterId, isMonster ? 1 : spawn.SpawnActorLevel, owner);
    thing.area = spawn.AreaId;
    thing.position = spawn.Position;
    thing.owner = spawn.SpawnOwenerId;
    thing.end = room.Now() + LifeOf(spawn);
    if (TypeOf(thing.id) == ActorType::Bullet && owner) {
        thing.numbers->SetBullet(*owner->numbers, room.Now());
        thing.Total().Hp = 1;
        thing.Total().SlipDamage = 0;  // a building's shot doesn't crumble as the building does
    } else {
        thing.numbers->Calculation(false);
        if (isMonster) thing.monster = spawn;
        if (const auto kennel = things.find(spawn.SpawnOwenerId); isMonster && kennel != things.end())
            if (const Fighter* player = room.Find(kennel->second.owner))
                thing.numbers->ApplyOwnerPassive(*player->numbers, thing.master);
        if (spawn.SpawnHp > 0) thing.Total().Hp = spawn.SpawnHp;
        thing.Total().SlipDamagePrevCalcTime = room.Now();
    }
}

/// Nothing but the skill tells of a player's building.
void BuildingRules::Build(std::int32_t member, const ActorUseSkillElementSocketType& use) {
    constexpr std::uint8_t copiesAnother = 5;
    const TableContainer& tables = RoomTables();
    const Fighter* owner = room.Find(BattleRoom::IdOf(member));
    Master::SkillMasterData skill;
    Master::SkillUpgradeData upgrade;
    Master::BuildingMasterData building;
    const std::uint32_t id = OstravinsSharedUtil::ConvertActorIdToWithType(use.SpawnStartId, ActorType::Building);
    if (!owner || things.contains(id) || !tables.GetSkill(use.SkillId, skill) ||
        skill.SkillType != Master::SkillTypeEnumerate::Building ||
        !tables.GetSkillUpgradeData(use.SkillId, use.SkillLevel, upgrade) ||
        !tables.GetBuildingData(upgrade.GroupId, building))
        return;
    const std::uint32_t master = building.Type == copiesAnother ? use.OptionId : building.BuildingId;
    Thing& thing = Add(id, master, use.SkillLevel, owner);
    thing.area = owner->area;
    thing.position = use.TargetPosition;
    thing.owner = owner->id;
    thing.end = room.Now() + longestLife;
    thing.numbers->Calculation(false);
    thing.numbers->ApplyOwnerPassive(*owner->numbers, master);
    thing.Total().BuildingDamage = owner->Total().BuildingDamage;
    thing.Total().SlipDamagePrevCalcTime = use.ActionRiseFrame;
    thing.building.OwnerActorId = static_cast<std::uint32_t>(member);
    thing.building.SpawnFrame = use.ActionRiseFrame;
    thing.building.SkillId = use.SkillId;
    thing.building.SkillLevel = use.SkillLevel;
    thing.building.OptionId = use.OptionId;
    thing.building.SpawnStartId = use.SpawnStartId;
    thing.building.TargetPosition = use.TargetPosition;
}

void BuildingRules::OnReady(std::int32_t member, const ActorSocketType&) { newcomers[member] = room.Now(); }

Fighter* BuildingRules::Find(std::uint32_t id) {
    for (auto* all : {&things, &spent})
        if (const auto thing = all->find(id); thing != all->end()) return &thing->second;
    return nullptr;
}

Fighter* BuildingRules::OwnerOf(std::uint32_t id) {
    const auto* thing = TypeOf(id) == ActorType::Bullet ? static_cast<Thing*>(Find(id)) : nullptr;
    return thing ? room.Find(thing->owner) : nullptr;
}

void BuildingRules::Remove(std::uint32_t id) {
    constexpr std::int32_t longestWay = 3000;  // of a hit, over a line that broke
    auto thing = things.extract(id);
    if (!thing) return;
    if (TypeOf(id) == ActorType::Bullet) {
        thing.mapped().end = room.Now() + longestWay;
        spent.insert_or_assign(id, std::move(thing.mapped()));
    }
    DestroyActorElementSocketType gone;
    gone.DestroyActorID = id;
    room.Tell(gone);
}

void BuildingRules::OnFall(Fighter& fighter, std::int32_t) { Remove(std::uint32_t{fighter.id}); }

void BuildingRules::OnStep() {
    std::vector<std::uint32_t> over;
    for (auto& [id, thing] : things) {
        // Most crumble, as on the clients.
        thing.Total().CalcSlipDamage(room.Now());
        if (thing.Total().SlipDamage > 0 ? thing.IsDead() : room.Now() >= thing.end) over.push_back(id);
    }
    for (const std::uint32_t id : over) Remove(id);
    std::erase_if(spent, [this](const auto& shot) { return room.Now() >= shot.second.end; });
    std::erase_if(newcomers, [this](const auto& newcomer) {
        if (room.Now() < newcomer.second + asking) return false;
        const auto show = [&](const ElementSocketType& message, const Thing& thing) {
            ActorGiveDamageElementSocketType left;
            left.DefenseActorID = thing.id;
            left.RemainHp = thing.Hp();
            room.Tell(message, newcomer.first);
            room.Tell(left, newcomer.first);
        };
        for (const auto& [id, thing] : things) {
            if (thing.building.SkillId == 0 || thing.building.SpawnFrame >= newcomer.second) continue;
            auto building = thing.building;
            building.SpawnFrame = room.Now();  // from now on it wears out there, from what it has left
            show(building, thing);
        }
        for (const auto& [id, thing] : things)  // after the buildings that called them
            if (thing.monster.SpawnActorId != 0 && thing.monster.SpawnFrame < newcomer.second)
                show(thing.monster, thing);
        return true;
    });
}

}  // namespace localworld
