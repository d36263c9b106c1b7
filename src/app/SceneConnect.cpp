#include "app/SceneConnect.h"

#include "app/GameRecoveryManager.h"
#include "battle/scene/BattleDataContainer.h"
#include "framework/LevelManager.h"

using Quon::Sys::LevelManager;

REGISTER_SCENE("Connect", SceneConnect)

SceneConnect::SceneConnect() = default;
SceneConnect::~SceneConnect() = default;

void SceneConnect::OnStart() {
    const std::string& last = LevelManager::Instance()->LastSceneName();
    if (BattleDataContainer::UnfinishBattleType == Ostravins::BattleType::None ||
        !BattleDataContainer::IsCheckUnfinishBattle || (last != "Downloading" && last != "GameBattle"))
        return LevelManager::JumpNextScene();
    BattleDataContainer::IsCheckUnfinishBattle = false;
    recoverManager = engine::MakeOwn<GameRecoveryManager>();
    recoverManager->Init();
}

void SceneConnect::OnFrame() {
    if (recoverManager) recoverManager->Update();
}
