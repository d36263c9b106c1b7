#include "battle/world/HitEventManager.h"

#include "battle/scene/BattleSceneManager.h"
#include "engine/Unbuilt.h"

HitEventManager::HitEventManager(BattleSceneManager& hub) : bsm(&hub) {}
void HitEventManager::Init() { engine::Unbuilt(); }
void HitEventManager::OnRiseHitEvent(const AttackHitTrigger&, ActorBase&, Vec3) { engine::Unbuilt(); }
void HitEventManager::OnRiseHitEventWithoutCollision(std::uint32_t, std::uint32_t, bool, ActorBase&, ActorBase&, Vec3,
                                                     Vec3, Ostravins::UseDamageEquipParamType, std::int32_t) {
    engine::Unbuilt();
}

std::int32_t HitEventManager::OnRiseHitStartEvent() {
    engine::Unbuilt();
    return {};
}

void HitEventManager::OnRiseHitFinishEvent(std::int32_t) { engine::Unbuilt(); }
void HitEventManager::PreUpdateLogic() { engine::Unbuilt(); }
void HitEventManager::UpdateLogic() { engine::Unbuilt(); }
void HitEventManager::LateUpdateLogic() { engine::Unbuilt(); }
