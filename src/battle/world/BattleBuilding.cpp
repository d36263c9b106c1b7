#include "battle/world/BattleBuilding.h"

#include "engine/Unbuilt.h"

REGISTER_TEMPLATE("Assets/AssetBundle/Character/BattleBuildingRootPrefab.prefab", BattleBuilding)

BattleBuilding::BattleBuilding() = default;
BattleBuilding::~BattleBuilding() = default;

void BattleBuilding::Init(::Ostravins::ActorType actorType, BattleSceneManager& hub) {
    engine::Unbuilt();
    ActorBase::Init(actorType, hub);
}

void BattleBuilding::SetupModel(engine::SceneObject* model) {
    engine::Unbuilt();
    ActorBase::SetupModel(model);
}

void BattleBuilding::Clear() {
    engine::Unbuilt();
    ActorBase::Clear();
}

void BattleBuilding::UpdateLogic(RoomFrame battleFrame) {
    engine::Unbuilt();
    ActorBase::UpdateLogic(battleFrame);
}

void BattleBuilding::ReceivedDamage(DamageCommand cmd) {
    engine::Unbuilt();
    ActorBase::ReceivedDamage(cmd);
}

void BattleBuilding::ReceiveDestroyCommand(std::uint8_t) { engine::Unbuilt(); }
void BattleBuilding::Setup(BattleSceneManager&, const Ostravins::Master::BuildingMasterData&,
                           const Ostravins::Master::BuildingTuningData&, std::uint32_t, bool) {
    engine::Unbuilt();
}

void BattleBuilding::SetupBaseStageModel(engine::SceneObject*) { engine::Unbuilt(); }
void BattleBuilding::SetBaseStageTransform() { engine::Unbuilt(); }

void BattleBuilding::ReadyBuilding(::Ostravins::ActorType, std::uint32_t, engine::SceneObject*, BattleSceneManager&) {
    engine::Unbuilt();
}

void BattleBuilding::StartReadyBuildingAnim(engine::SceneObject*) { engine::Unbuilt(); }
void BattleBuilding::StopReadyBuildingAnim() { engine::Unbuilt(); }
void BattleBuilding::Building(std::uint32_t, Vec3, RoomFrame, std::uint8_t) { engine::Unbuilt(); }
void BattleBuilding::StartBuildingAnim() { engine::Unbuilt(); }
void BattleBuilding::CancelReadyBuilding() { engine::Unbuilt(); }
void BattleBuilding::OnAction(bool) { engine::Unbuilt(); }
void BattleBuilding::OnActionFromRelayCommand(const command::BuildingActionCommand&, ActorBase*) { engine::Unbuilt(); }
void BattleBuilding::ToIdle() { engine::Unbuilt(); }
void BattleBuilding::OnFire(const timeline::BulletFireEvent&) { engine::Unbuilt(); }
void BattleBuilding::OnStartCoolTime() { engine::Unbuilt(); }
void BattleBuilding::OnSummon() { engine::Unbuilt(); }
void BattleBuilding::PlayMotion(std::uint32_t, float) { engine::Unbuilt(); }
void BattleBuilding::AddOnFinishedEffectHandle(std::uint32_t) { engine::Unbuilt(); }
void BattleBuilding::DeadSummonMonaster() { engine::Unbuilt(); }
void BattleBuilding::DestroyFromBuildingDestroyer() { engine::Unbuilt(); }
void BattleBuilding::ExecuteDestroy() { engine::Unbuilt(); }
void BattleBuilding::SetupPreview(BattleSceneManager&, engine::SceneObject*) { engine::Unbuilt(); }
void BattleBuilding::UpdatePreview(RoomFrame) { engine::Unbuilt(); }
