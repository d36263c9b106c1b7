#include "battle/players/PlayerManager.h"

#include "engine/Unbuilt.h"

void PlayerManager::RegistMoveCommand(const ::Player&) { engine::Unbuilt(); }
void PlayerManager::RegistAtkCommand(const ::Player&, engine::Vec3) { engine::Unbuilt(); }
void PlayerManager::RegistAvoidCommand(const ::Player&) { engine::Unbuilt(); }
void PlayerManager::RegistReadyBuildingCommand(std::uint32_t, std::uint32_t, std::uint32_t) { engine::Unbuilt(); }
void PlayerManager::RegistBuildingCommand(std::uint32_t, std::uint32_t, std::uint32_t, engine::Vec3, const ::Player&) {
    engine::Unbuilt();
}
void PlayerManager::UseSkill(const Ostravins::Master::SkillMasterData&, const Ostravins::Master::SkillUpgradeData&,
                             std::uint32_t) {
    engine::Unbuilt();
}
void PlayerManager::UseItem(const Ostravins::Master::BattleItemMasterData&) { engine::Unbuilt(); }
bool PlayerManager::OnRiseAction(const ActionCommandData&) {
    engine::Unbuilt();
    return false;
}
void PlayerManager::OnResponseBattleSync(RoomFrame, ActionType, const Ostravins::ElementSocketType&) {
    engine::Unbuilt();
}
void PlayerManager::SyncActor(const Ostravins::WorldSyncPlayerSocketType&) { engine::Unbuilt(); }
void PlayerManager::CreateSyncActorPlayer(const Ostravins::WorldSyncPlayerSocketType&) { engine::Unbuilt(); }
void PlayerManager::CreateQuestIntermediatePlayer(const Ostravins::WorldSyncPlayerSocketType&) { engine::Unbuilt(); }
void PlayerManager::DesyncActor(std::uint32_t) { engine::Unbuilt(); }
void PlayerManager::SetWorldPlayerFloating(::Player&) { engine::Unbuilt(); }
void PlayerManager::LevelUp(std::uint32_t, std::uint32_t, std::uint32_t, bool) { engine::Unbuilt(); }
void PlayerManager::CreateOpenableJobDatas() { engine::Unbuilt(); }
