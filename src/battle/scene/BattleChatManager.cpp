#include "battle/scene/BattleChatManager.h"

#include "engine/Unbuilt.h"

std::int32_t BattleChatManager::RegisterMessage(const std::string&) {
    engine::Unbuilt();
    return 0;
}
std::string BattleChatManager::GetMessage(std::int32_t) const {
    engine::Unbuilt();
    return {};
}
void BattleChatManager::ReceiveBattleChat(BattleSceneManager&, std::uint32_t, const command::BattleChatCommand&) {
    engine::Unbuilt();
}
void BattleChatManager::ReceiveEventMessage(BattleSceneManager&, const std::string&, const std::string&) {
    engine::Unbuilt();
}
