#include "battle/hud/messages/BattleUIActionMsgManager.h"

#include "engine/Unbuilt.h"

void BattleUIActionMsgManager::Init(engine::SceneObject*) {}
void BattleUIActionMsgManager::RegisterMessage(const std::vector<std::string>&, bool) { engine::Unbuilt(); }
void BattleUIActionMsgManager::UpdateLogic() {}
void BattleUIActionMsgManager::MoveUpActiveObjects(float) {}
void BattleUIActionMsgManager::Hide() {}
void BattleUIActionMsgManager::Clear() {}
