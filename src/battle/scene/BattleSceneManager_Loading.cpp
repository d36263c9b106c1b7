#include "battle/scene/BattleSceneManager.h"

#include "battle/actors/ActorParamContainer.h"
#include "engine/Unbuilt.h"

void BattleSceneManager::MapLoad(Signal) { engine::Unbuilt(); }
void BattleSceneManager::MyPlayerLoad(Signal) { engine::Unbuilt(); }
void BattleSceneManager::OtherPlayerLoad(Signal) { engine::Unbuilt(); }
void BattleSceneManager::SetTreasureBox() { engine::Unbuilt(); }
void BattleSceneManager::CreateGateOstravin() { engine::Unbuilt(); }

::Player* BattleSceneManager::CreateFirstPlayer(std::uint32_t) {
    engine::Unbuilt();
    return nullptr;
}

std::unique_ptr<Ostravins::ActorParamContainer> BattleSceneManager::GetParamContainerAndBaseAvatarData(
    std::uint32_t, PlayerAvatarData&) {
    engine::Unbuilt();
    return {};
}
void BattleSceneManager::SetControlPlayerAI(::Player&) { engine::Unbuilt(); }
