#include "battle/scene/BattleSceneManager.h"

#include "engine/Unbuilt.h"

void BattleSceneManager::UpdateUI() { engine::Unbuilt(); }
void BattleSceneManager::SetupUI(Ostravins::BattleType) { engine::Unbuilt(); }
void BattleSceneManager::SetMyPlayerUI(::Player&, const SkillTimeLines&, std::int32_t) { engine::Unbuilt(); }
void BattleSceneManager::AddBossMiniMap(Enemy&) { engine::Unbuilt(); }
void BattleSceneManager::SetActorUI(ActorBase&) { engine::Unbuilt(); }
void BattleSceneManager::ActiveActorUI(ActorType, std::uint32_t) { engine::Unbuilt(); }
void BattleSceneManager::DeactiveActorUI(ActorType, std::uint32_t) { engine::Unbuilt(); }
void BattleSceneManager::RemoveActorUI(ActorType, std::uint32_t) { engine::Unbuilt(); }
void BattleSceneManager::RemoveAllActorUI() { engine::Unbuilt(); }
void BattleSceneManager::UpdatePlayerHp(std::uint32_t, std::int64_t, std::int64_t) { engine::Unbuilt(); }
void BattleSceneManager::UpdateActorHp(ActorType, std::uint32_t, std::int64_t, std::int64_t) { engine::Unbuilt(); }

void BattleSceneManager::LevelUpOwn(std::uint32_t, std::int64_t, std::int64_t, const LevelUpParam&,
                                    engine::Action onFinish, bool) {
    engine::Unbuilt();
    onFinish();
}

void BattleSceneManager::LevelUpOther(std::uint32_t, std::int64_t, std::int64_t, std::uint32_t) { engine::Unbuilt(); }
void BattleSceneManager::UpdateTargetMarker(BattleTargetMarker_Type, std::uint32_t, ActorType) { engine::Unbuilt(); }
void BattleSceneManager::ReadySkillUI(const BattleActionButtonData&) { engine::Unbuilt(); }
void BattleSceneManager::CancelSkillUI() { engine::Unbuilt(); }
void BattleSceneManager::ExecuteSkillUI() { engine::Unbuilt(); }
void BattleSceneManager::CancelBuilding() { engine::Unbuilt(); }
void BattleSceneManager::StartCutIn(std::uint32_t, CutinType, std::uint32_t, std::uint8_t) { engine::Unbuilt(); }
void BattleSceneManager::UpdateBuildMarker(Vec3, bool) { engine::Unbuilt(); }

void BattleSceneManager::ShowStartBattle(bool, engine::Action onFinish) {
    engine::Unbuilt();
    onFinish();
}

void BattleSceneManager::ShowResult(BattleResultType, engine::Action onFinish) {
    engine::Unbuilt();
    onFinish();
}

void BattleSceneManager::OpenOfflineWindow(engine::Action onClose, bool, std::int32_t) {
    engine::Unbuilt();
    onClose();
}
void BattleSceneManager::RegistCommonMessages(std::span<const std::string>, bool) { engine::Unbuilt(); }
void BattleSceneManager::SetWinResultMode() { engine::Unbuilt(); }
void BattleSceneManager::OutUI() { engine::Unbuilt(); }

void BattleSceneManager::ShowEnemySkillMessage(const std::string&, std::uint32_t, std::uint8_t, std::uint8_t) {
    engine::Unbuilt();
}
void BattleSceneManager::ReadyPaletteSlot(std::int32_t) { engine::Unbuilt(); }
void BattleSceneManager::ReadyPaletteItem() { engine::Unbuilt(); }
void BattleSceneManager::ReadyBuildingPaletteSlot(std::int32_t) { engine::Unbuilt(); }
void BattleSceneManager::CancelBuildingUI() { engine::Unbuilt(); }
void BattleSceneManager::ChangePlayerMotionBattleFailed() { engine::Unbuilt(); }
