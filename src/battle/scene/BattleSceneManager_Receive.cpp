#include "battle/scene/BattleSceneManager.h"

#include "engine/Unbuilt.h"

void BattleSceneManager::OnResponseBattleSync(std::int32_t, std::span<const std::uint8_t>, RoomFrame, std::int32_t) {
    engine::Unbuilt();
}

void BattleSceneManager::OnResponsePlayerJoin(const Ostravins::PlayerJoinBattleElementSocketType&) {
    engine::Unbuilt();
}

void BattleSceneManager::OnResponseActorMove(RoomFrame, const Ostravins::ActorCoordinateForMySelfElementSocketType&) {
    engine::Unbuilt();
}

void BattleSceneManager::OnResponseActorAttack(RoomFrame, const Ostravins::ActorStartAttackElementSocketType&) {
    engine::Unbuilt();
}

void BattleSceneManager::OnResponseActorAvoid(RoomFrame, const Ostravins::ActorStartAvoidElementSocketType&) {
    engine::Unbuilt();
}

void BattleSceneManager::OnResponseGiveDamage(const Ostravins::ActorGiveDamageElementSocketType&) {
    engine::Unbuilt();
}
void BattleSceneManager::OnResponseGameResult(const Ostravins::GameResultElementSocketType&) { engine::Unbuilt(); }

void BattleSceneManager::OnResponseReadySkill(const Ostravins::ActorReadySkillElementSocketType&) {
    engine::Unbuilt();
}
void BattleSceneManager::OnResponseUseSkill(const Ostravins::ActorUseSkillElementSocketType&) { engine::Unbuilt(); }

void BattleSceneManager::OnResponseSyncBuilding(const Ostravins::SyncBuildingElementSocketType&) { engine::Unbuilt(); }

void BattleSceneManager::OnResponseBossAIDecide(const Ostravins::BossActionDecideElementSocketType&) {
    engine::Unbuilt();
}

void BattleSceneManager::OnResponseSummonMonsterAIDecide(RoomFrame,
                                                         const Ostravins::SummonMonsterActionDecideElementSocketType&) {
    engine::Unbuilt();
}

void BattleSceneManager::OnResponseBuffUpdate(RoomFrame, const Ostravins::ActorBuffUpdateElementSocketType&) {
    engine::Unbuilt();
}

void BattleSceneManager::OnResponseUseItem(RoomFrame, const Ostravins::ActorUseItemElementSocketType&) {
    engine::Unbuilt();
}

void BattleSceneManager::OnResponseStAilmentUpdate(RoomFrame, const Ostravins::ActorStAilmentUpdateElementSocketType&) {
    engine::Unbuilt();
}

void BattleSceneManager::OnResponseAreaChange(const Ostravins::ActorAreaChangeElementSocketType&) {
    engine::Unbuilt();
}

void BattleSceneManager::OnResponseAreaOwenerChange(const Ostravins::AreaOwenerChangeElementSocketType&) {
    engine::Unbuilt();
}

void BattleSceneManager::OnResponseHealAtHome(const Ostravins::ActorHealAtHomeElementSocketType&) {
    engine::Unbuilt();
}
void BattleSceneManager::OnResponseLevelUp(const Ostravins::ActorLevelUpSocketType&) { engine::Unbuilt(); }
void BattleSceneManager::OnResponseBattleFinish(const Ostravins::ActorBattleFinishSocketType&) { engine::Unbuilt(); }

void BattleSceneManager::OnResponseGoSpecialState(const Ostravins::ActorGoSpecialStateSocketType&) {
    engine::Unbuilt();
}
void BattleSceneManager::OnResponseRevive(const Ostravins::ActorReviveSocketType&) { engine::Unbuilt(); }
void BattleSceneManager::OnResponseContinue(const Ostravins::ActorContinueSocketType&) { engine::Unbuilt(); }

void BattleSceneManager::OnResponseActivatePickingPoint(const Ostravins::MapActivatePickingPointSocketType&) {
    engine::Unbuilt();
}

void BattleSceneManager::OnResponseActivateQuestTreasureBox(const Ostravins::MapActivateQuestTreasureBoxSocketType&) {
    engine::Unbuilt();
}
void BattleSceneManager::OnResponseGetReward(const Ostravins::ActorGetRewardSocketType&) { engine::Unbuilt(); }
void BattleSceneManager::OnResponseBattleChat(const Ostravins::BattleChatSocketType&) { engine::Unbuilt(); }
void BattleSceneManager::OnResponseBattleCampaign(const Ostravins::BattleCampaignSocketType&) { engine::Unbuilt(); }

void BattleSceneManager::OnResponseWorldSyncPlayer(const Ostravins::WorldSyncPlayerSocketType&) { engine::Unbuilt(); }
void BattleSceneManager::OnResponseWorldSyncEnemy(const Ostravins::WorldSyncEnemySocketType&) { engine::Unbuilt(); }

void BattleSceneManager::OnResponseWorldDesyncActor(const Ostravins::WorldDesyncActorSocketType&) {
    engine::Unbuilt();
}

void BattleSceneManager::OnResponseWorldGetAllEnemiesInArea(const Ostravins::WorldGetAllEnemiesInAreaSocketType&) {
    engine::Unbuilt();
}

void BattleSceneManager::OnResponseWorldGetAllPlayerIds(const Ostravins::WorldGetAllPlayerIdsSocketType&) {
    engine::Unbuilt();
}

void BattleSceneManager::OnResponseUpdatePartySetting(const Ostravins::UpdatePartySettingSocketType&) {
    engine::Unbuilt();
}

void BattleSceneManager::OnResponseUpdatePartyCondition(const Ostravins::UpdatePartyConditionSocketType&) {
    engine::Unbuilt();
}

void BattleSceneManager::OnResponseWorldPartyOrder(const Ostravins::WorldPartyOrderSocketType&) { engine::Unbuilt(); }

void BattleSceneManager::OnResponseWorldGetAllPartyInfos(const Ostravins::WorldGetAllPartyInfosSocketType&) {
    engine::Unbuilt();
}

void BattleSceneManager::OnResponseEnemySpecialAction(const Ostravins::EnemySpecialActionSocketType&) {
    engine::Unbuilt();
}
void BattleSceneManager::OnResponseZakoTargetLock(const Ostravins::ZakoTargetLockSocketType&) { engine::Unbuilt(); }
void BattleSceneManager::OnResponseFriendRankUp(const Ostravins::FriendRankUpSocketType&) { engine::Unbuilt(); }

void BattleSceneManager::OnResponseDailyMissionClear(const Ostravins::DailyMissionClearSocketType&) {
    engine::Unbuilt();
}
void BattleSceneManager::OnResponseFriendAction(const Ostravins::FriendActionSocketType&) { engine::Unbuilt(); }

void BattleSceneManager::OnResponseBuildingAction(const Ostravins::BuildingActionElementSocketType&) {
    engine::Unbuilt();
}
void BattleSceneManager::OnResponseRecoverPlayer(const Ostravins::RecoverPlayerSocketType&) { engine::Unbuilt(); }

void BattleSceneManager::OnResponseRiseHate(RoomFrame, const Ostravins::ActorRiseHateElementSocketType&) {
    engine::Unbuilt();
}
