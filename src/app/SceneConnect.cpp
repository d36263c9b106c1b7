#include "app/SceneConnect.h"

#include "app/GameRecoveryManager.h"
#include "app/UserDataContainer.h"
#include "battle/scene/BattleDataContainer.h"
#include "framework/LevelManager.h"
#include "story/tutorial/TutorialManager.h"

using Quon::Sys::LevelManager;

REGISTER_SCENE("Connect", SceneConnect)

SceneConnect::SceneConnect() = default;
SceneConnect::~SceneConnect() = default;

void SceneConnect::OnStart() {
    const std::string& last = LevelManager::Instance()->LastSceneName();
    if (BattleDataContainer::UnfinishBattleType == Ostravins::BattleType::None ||
        !BattleDataContainer::IsCheckUnfinishBattle || (last != "Downloading" && last != "GameBattle")) {
        if (!IsTutorialLeading()) LevelManager::JumpNextScene();
        return;
    }
    BattleDataContainer::IsCheckUnfinishBattle = false;
    recoverManager = engine::MakeOwn<GameRecoveryManager>();
    recoverManager->Init();
}

/// On the way to the town the tutorial comes first.
bool SceneConnect::IsTutorialLeading() {
    UserDataContainer& run = *UserDataContainer::Instance();
    if (!run.IsTutorialPlaying() || LevelManager::Instance()->NextSceneName() != "Home") return false;
    TutorialManager* tutorial = TutorialManager::Instance();
    if (run.IsTutorialStarted()) return tutorial->OnJumpConnect();
    run.SetIsTutorialStarted(true);
    tutorial->Init();
    tutorial->StartSequence();
    return true;
}

void SceneConnect::OnFrame() {
    if (recoverManager) recoverManager->Update();
}
