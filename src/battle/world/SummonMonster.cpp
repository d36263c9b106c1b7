#include "battle/world/SummonMonster.h"

#include "engine/Unbuilt.h"

REGISTER_TEMPLATE("Assets/AssetBundle/Character/SummonMonsterRootPrefab.prefab", SummonMonster)

SummonMonster::SummonMonster() = default;
SummonMonster::~SummonMonster() = default;

void SummonMonster::Init(::Ostravins::ActorType actorType, BattleSceneManager& hub) {
    engine::Unbuilt();
    ActorBase::Init(actorType, hub);
}

void SummonMonster::SetupModel(engine::SceneObject* model) {
    engine::Unbuilt();
    ActorBase::SetupModel(model);
}

void SummonMonster::UpdateLogic(RoomFrame battleFrame) {
    engine::Unbuilt();
    ActorBase::UpdateLogic(battleFrame);
}

void SummonMonster::ReceivedDamage(DamageCommand cmd) {
    engine::Unbuilt();
    ActorBase::ReceivedDamage(cmd);
}

void SummonMonster::ReceiveDestroyCommand(std::uint8_t) { engine::Unbuilt(); }
void SummonMonster::Setup(BattleSceneManager&, const command::SpawnActorCommand&, Vec3, bool, bool,
                          const Ostravins::Master::SummonMonsterMasterData&,
                          const Ostravins::Master::SummonMonsterTuningData&, ::Ostravins::ActorType, std::uint32_t,
                          std::uint8_t) {
    engine::Unbuilt();
}

void SummonMonster::SetupCollision(bool) { engine::Unbuilt(); }
void SummonMonster::SetUseAIMode(bool) { engine::Unbuilt(); }

void SummonMonster::SetAI(::Ostravins::ActorType, std::uint32_t, BehaviorActionType, std::int32_t) {
    engine::Unbuilt();
}

void SummonMonster::ToIdle() { engine::Unbuilt(); }
void SummonMonster::PlayMotion(std::uint32_t, float) { engine::Unbuilt(); }
void SummonMonster::ExecuteDestroy() { engine::Unbuilt(); }
void SummonMonster::SetupPreview(BattleSceneManager&, engine::SceneObject*) { engine::Unbuilt(); }
void SummonMonster::UpdatePreview(RoomFrame) { engine::Unbuilt(); }
