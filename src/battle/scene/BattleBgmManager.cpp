#include "battle/scene/BattleBgmManager.h"

#include "battle/scene/BattleSceneManager.h"
#include "engine/Unbuilt.h"

BattleBgmManager::BattleBgmManager(BattleSceneManager& bsm) : bsm(&bsm) {}
void BattleBgmManager::SetUp(std::uint32_t) { engine::Unbuilt(); }
void BattleBgmManager::UpdateLogic(::Player*) { engine::Unbuilt(); }
bool BattleBgmManager::TryPlayEnemyBgm(std::uint32_t) {
    engine::Unbuilt();
    return false;
}
void BattleBgmManager::PlayAreaBGM(std::uint32_t) { engine::Unbuilt(); }
bool BattleBgmManager::TryPlayBgm(const Track&) {
    engine::Unbuilt();
    return false;
}
void BattleBgmManager::SetVolume(float) { engine::Unbuilt(); }
void BattleBgmManager::PauseBgm() { engine::Unbuilt(); }
void BattleBgmManager::StopBgm() { engine::Unbuilt(); }
void BattleBgmManager::Exit() { engine::Unbuilt(); }
