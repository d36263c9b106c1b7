#include "battle/enemies/EnemyCoprocessor.h"

#include "engine/Unbuilt.h"

void EnemyCoprocessor::OnSupportersTargetLockToPlayer(std::uint32_t, std::uint32_t) { engine::Unbuilt(); }
void EnemyCoprocessor::OnEventToHoldPlayer(const timeline::EnemyActionToHoldPlayer&) { engine::Unbuilt(); }
void EnemyCoprocessor::HoldPlayer() { engine::Unbuilt(); }
void EnemyCoprocessor::RaiseDamageToHoldPlayer(std::uint32_t) { engine::Unbuilt(); }
void EnemyCoprocessor::ThrowPlayer(std::uint32_t, float, float) { engine::Unbuilt(); }
void EnemyCoprocessor::CreateLookAtCamera() { engine::Unbuilt(); }
void EnemyCoprocessor::DestroyLookAtCamera() { engine::Unbuilt(); }
void EnemyCoprocessor::OnLockonEvent(const timeline::EnemyBossLockTargetToPlayer&) { engine::Unbuilt(); }
void EnemyCoprocessor::OnAreaChangeExitEvent() { engine::Unbuilt(); }
void EnemyCoprocessor::OnAreaChangeEnterEvent() { engine::Unbuilt(); }
void EnemyCoprocessor::OnFootStepEvent() { engine::Unbuilt(); }
