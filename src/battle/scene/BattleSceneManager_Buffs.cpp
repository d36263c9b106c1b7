#include "battle/scene/BattleSceneManager.h"

#include "engine/Unbuilt.h"

void BattleSceneManager::RiseBuff(const ActionCommandData&) { engine::Unbuilt(); }
void BattleSceneManager::OnUpdateStAilment(const ActionCommandData&, RoomFrame) { engine::Unbuilt(); }
void BattleSceneManager::RequestStAilment(const ActorBase&, const ActorBase&, std::uint32_t) { engine::Unbuilt(); }
void BattleSceneManager::GoSpecialState(const ActionCommandData&) { engine::Unbuilt(); }
void BattleSceneManager::ReceivePlayerAutoHealCommand(const SpecialStateCommand&) { engine::Unbuilt(); }
