#include "battle/world/PickingPoint.h"

#include "battle/scene/BattleSceneManager.h"
#include "engine/Unbuilt.h"

REGISTER_COMPONENT(PickingPoint)

void PickingPoint::Init(BattleSceneManager&, std::uint8_t, std::uint8_t) { engine::Unbuilt(); }
void PickingPoint::Activate(std::vector<PickingItem>, bool) { engine::Unbuilt(); }
void PickingPoint::PlayEffect() { engine::Unbuilt(); }
void PickingPoint::StopEffect(bool) { engine::Unbuilt(); }
void PickingPoint::PickItem() { engine::Unbuilt(); }
