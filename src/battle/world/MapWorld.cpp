#include "battle/world/MapWorld.h"

#include "battle/scene/BattleSceneManager.h"
#include "battle/world/GateOstravinBase.h"
#include "battle/world/GatewayLinePoint.h"
#include "engine/Unbuilt.h"

REGISTER_COMPONENT(MapWorld)

void MapWorld::Setup(std::int32_t, std::int32_t, std::int32_t, std::int32_t, std::uint32_t, const std::string&) {
    engine::Unbuilt();
}

void MapWorld::InitLoading(Vec3) { engine::Unbuilt(); }

bool MapWorld::IsInitLoading() {
    engine::Unbuilt();
    return false;
}

void MapWorld::LoadTargetArea() { engine::Unbuilt(); }
void MapWorld::UpdateLogic(const Player*) { engine::Unbuilt(); }

engine::Vec3 MapWorld::GetPlayerSpawnPosition() const {
    engine::Unbuilt();
    return {};
}

engine::Vec3 MapWorld::GetBasePointPosition() const {
    engine::Unbuilt();
    return {};
}

MapEnemyPointParent* MapWorld::GetEnemyPointParent(std::uint8_t) const {
    engine::Unbuilt();
    return nullptr;
}

void MapWorld::SetRoadClosedObject(const MapRoot::Templates&) { engine::Unbuilt(); }
void MapWorld::Destroy() { engine::Unbuilt(); }
