#include "battle/enemies/EnemyAIData.h"

#include "battle/enemies/Enemy.h"
#include "engine/Unbuilt.h"

void Ostravins::AIShared::EnemyAIData::Setup(::Enemy*, ::BattleSceneManager*) { engine::Unbuilt(); }
void Ostravins::AIShared::EnemyAIData::Clear() { engine::Unbuilt(); }
void Ostravins::AIShared::EnemyAIData::SetTargetActor(::ActorBase*) { engine::Unbuilt(); }
void Ostravins::AIShared::EnemyAIData::SetAction(BehaviorActionType, std::int32_t) { engine::Unbuilt(); }
void Ostravins::AIShared::BreakOperationClass::StoreDamage(std::uint32_t, std::int32_t) { engine::Unbuilt(); }
void Ostravins::AIShared::BossSolaris::Add(::Enemy&) { engine::Unbuilt(); }
void Ostravins::AIShared::BossSolaris::Del(::Enemy&) { engine::Unbuilt(); }
void Ostravins::AIShared::BossSolaris::Update() { engine::Unbuilt(); }
