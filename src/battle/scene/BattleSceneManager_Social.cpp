#include "battle/scene/BattleSceneManager.h"

#include "engine/Unbuilt.h"

void BattleSceneManager::RecoverPlayer(const Ostravins::RecoverPlayerSocketType&) { engine::Unbuilt(); }
void BattleSceneManager::OnKickPlayer(const Ostravins::KickPlayerSocketType&) { engine::Unbuilt(); }
void BattleSceneManager::JoinToParty(std::uint32_t, std::uint16_t) { engine::Unbuilt(); }
void BattleSceneManager::SetQuestRecruited() { engine::Unbuilt(); }

bool BattleSceneManager::CheckQuestRecruitable() {
    engine::Unbuilt();
    return false;
}

void BattleSceneManager::WorldPlayerSearch(Ostravins::PlayerSearchCommandType, std::uint32_t, bool) {
    engine::Unbuilt();
}

void BattleSceneManager::UpdateFriendList(engine::Action onFinish) {
    engine::Unbuilt();
    onFinish();
}
void BattleSceneManager::OnFriendRequestAccepted(std::uint32_t, std::uint32_t) { engine::Unbuilt(); }
void BattleSceneManager::OnFriendAction(Ostravins::BattleFriendActionType, std::uint32_t) { engine::Unbuilt(); }
void BattleSceneManager::UpdateFriendState(std::uint32_t, std::uint32_t) { engine::Unbuilt(); }

void BattleSceneManager::SendBattleChat(const std::string&, std::int32_t, std::uint32_t, Ostravins::ChatTargetType,
                                        std::uint32_t) {
    engine::Unbuilt();
}
void BattleSceneManager::CallbackLockonTargetOff() { engine::Unbuilt(); }
void BattleSceneManager::CallbackChangeLockonTarget() { engine::Unbuilt(); }

Ostravins::Relay::OstravinsSocket* BattleSceneManager::Socket() {
    engine::Unbuilt();
    return nullptr;
}
void BattleSceneManager::UpdateDelayMethods() { engine::Unbuilt(); }
void BattleSceneManager::CheckWorldSync() { engine::Unbuilt(); }
