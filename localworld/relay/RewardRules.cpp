#include "localworld/relay/RewardRules.h"

#include <nlohmann/json.hpp>

using namespace Ostravins;

namespace localworld {

RewardRules::RewardRules(BattleRoom& battle) : RoomRules(battle) {
    room.On<ActorPickingSocketType>([this](std::int32_t member, const auto&) { Give(member, "gathering"); });
    room.On<ActorTreasureBoxSocketType>([this](std::int32_t member, const auto&) { Give(member, "treasure"); });
}

void RewardRules::Give(std::int32_t member, const char* kind, std::uint32_t enemyMaster, std::uint32_t enemy) {
    const nlohmann::json& row = room.Script()["rewards"][kind];
    const nlohmann::json& items = row["items"];
    ActorGetRewardSocketType reward;
    reward.ActorNr = member;
    reward.EnemyMasterId = enemyMaster;
    reward.EnemyActorId = enemy;
    reward.Exp = row["exp"];
    reward.Gold = row["gold"];
    reward.FinalAttackerId = BattleRoom::IdOf(member);
    reward.ItemNum = static_cast<std::uint8_t>(items.size());
    reward.ItemCategories = engine::List<std::uint8_t>(items.size());
    reward.ItemIds = engine::List<std::uint32_t>(items.size());
    reward.ItemNums = engine::List<std::uint8_t>(items.size());
    for (std::size_t i = 0; i < items.size(); ++i) {
        reward.ItemCategories[i] = items[i][0];
        reward.ItemIds[i] = items[i][1];
        reward.ItemNums[i] = items[i][2];
    }
    room.Tell(reward, member);
}

}  // namespace localworld
