#include "localworld/relay/EnemyRules.h"

#include <nlohmann/json.hpp>

#include "gameplay_common/OstravinsSharedUtil.h"
#include "localworld/relay/RewardRules.h"

using namespace Ostravins;

namespace localworld {

void EnemyRules::OnBegin() {
    std::uint32_t number = 0;
    for (const nlohmann::json& row : room.Script()["enemies"]) {
        Enemy enemy;
        SpawnEnemyElementSocketType& spawn = enemy.spawn;
        spawn.SpawnActorId = OstravinsSharedUtil::ConvertActorIdToWithType(++number, ActorType::Enemy);
        spawn.SpawnActorMasterId = row["master"];
        spawn.SpawnActorLevel = row["level"];
        spawn.SpawnHp = row["hp"];
        spawn.AreaId = row["area"];
        spawn.PointId = row["point"];
        spawn.IsBoss = row.value("boss", false);
        spawn.SpawnFrame = room.Now();
        spawn.SpawnPosition = {row["position"][0], row["position"][1]};
        enemy.id = spawn.SpawnActorId;
        enemy.master = spawn.SpawnActorMasterId;
        enemy.hp = enemy.mostHp = spawn.SpawnHp;
        enemies.emplace(enemy.id, enemy);
    }
}

void EnemyRules::OnReady(std::int32_t member) {
    for (auto& [id, enemy] : enemies) {
        enemy.spawn.SpawnHp = enemy.hp;
        room.Tell(enemy.spawn, member);
    }
}

Fighter* EnemyRules::Find(std::uint32_t id) {
    const auto enemy = enemies.find(id);
    return enemy == enemies.end() ? nullptr : &enemy->second;
}

void EnemyRules::OnFall(Fighter& fighter, std::int32_t member) {
    DestroyActorElementSocketType gone;
    gone.DestroyActorID = fighter.id;
    room.Tell(gone);
    room.rewards->Give(member, "enemy", fighter.master, fighter.id);
    enemies.erase(fighter.id);
    if (enemies.empty()) room.End(BattleResultType::Win, gone.DestroyActorID, BattleRoom::IdOf(member));
}

}  // namespace localworld
