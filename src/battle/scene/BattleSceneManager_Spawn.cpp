#include "battle/scene/BattleSceneManager.h"

#include "battle/actors/ActorParamContainer.h"
#include "engine/Unbuilt.h"

void BattleSceneManager::SpawnActor(const ActionCommandData&) { engine::Unbuilt(); }

void BattleSceneManager::SpawnEnemy(const command::SpawnActorCommand&, std::uint32_t, std::uint32_t, bool) {
    engine::Unbuilt();
}
void BattleSceneManager::SpawnEnemy(Enemy&, std::uint32_t, std::uint32_t) { engine::Unbuilt(); }
void BattleSceneManager::SpawnGimmick(const command::SpawnActorCommand&, std::uint32_t) { engine::Unbuilt(); }

void BattleSceneManager::OnResponseSpawnActor(RoomFrame, const Ostravins::SpawnActorElementSocketType&) {
    engine::Unbuilt();
}

void BattleSceneManager::OnResponseSpawnEnemy(RoomFrame, const Ostravins::SpawnEnemyElementSocketType&) {
    engine::Unbuilt();
}

void BattleSceneManager::OnReponseSpawnTutorialEnemy(const Ostravins::ResSpawnTutorialEnemySocketType&) {
    engine::Unbuilt();
}

std::unique_ptr<Ostravins::ActorParamContainer> BattleSceneManager::CreateParamContainerFromRelayCommand(
    const Ostravins::WorldSyncPlayerSocketType&) {
    engine::Unbuilt();
    return {};
}
