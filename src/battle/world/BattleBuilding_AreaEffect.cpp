#include "battle/world/BattleBuilding.h"

#include "engine/Unbuilt.h"

void BattleBuilding::OnSetAreaEffect(Ostravins::GameEffectPlayer*, const timeline::BuildingAreaEffectEvent&) {
    engine::Unbuilt();
}

void BattleBuilding::StartAreaEffect(BuildingAreaEffect, ActorBase&) { engine::Unbuilt(); }
void BattleBuilding::EndAreaEffect(BuildingAreaEffect, ActorBase&) { engine::Unbuilt(); }

bool BattleBuilding::IsPlayerEffectBuilding() const {
    engine::Unbuilt();
    return false;
}
