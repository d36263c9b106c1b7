#include "battle/scene/BattleSceneManager.h"

#include "engine/Unbuilt.h"

void BattleSceneManager::OnResponseStartCampaign(std::span<const std::int32_t>) { engine::Unbuilt(); }
void BattleSceneManager::OnStartWorldCampaign(const Ostravins::Master::CampaignMasterData&) { engine::Unbuilt(); }
void BattleSceneManager::OnResponseIntermediate(std::uint8_t) { engine::Unbuilt(); }
void BattleSceneManager::ReceiveCampaignCommand(const ActionCommandData&) { engine::Unbuilt(); }
void BattleSceneManager::DailyMissionClear(const ActionCommandData&) { engine::Unbuilt(); }
void BattleSceneManager::FriendRankUp(const ActionCommandData&) { engine::Unbuilt(); }
void BattleSceneManager::ReceiveBattleChat(const ActionCommandData&) { engine::Unbuilt(); }
void BattleSceneManager::OnReceiveFriendAction(const ActionCommandData&) { engine::Unbuilt(); }
void BattleSceneManager::OnUpdatePartyCondition(const ActionCommandData&) { engine::Unbuilt(); }
void BattleSceneManager::WorldPartyOrder(const ActionCommandData&) { engine::Unbuilt(); }

void BattleSceneManager::OnRiseEnemySkill(const Enemy&, std::uint32_t, std::uint32_t, std::uint8_t, std::uint8_t) {
    engine::Unbuilt();
}
