#include "battle/world/MapRoot.h"

#include "battle/scene/BattleSceneManager.h"
#include "battle/world/MapWorld.h"
#include "engine/Unbuilt.h"

REGISTER_COMPONENT(MapRoot)

void MapRoot::Init(const Templates&) { engine::Unbuilt(); }
void MapRoot::SetAreas(std::span<const std::string>, std::map<std::uint8_t, std::uint32_t>&) { engine::Unbuilt(); }
void MapRoot::Init(std::uint8_t, BattleSceneManager&, const DrawAreas&) { engine::Unbuilt(); }

MapArea* MapRoot::GetArea(std::uint8_t) const {
    engine::Unbuilt();
    return nullptr;
}

AreaChangePoint* MapRoot::GetAreaChangePoint(std::uint8_t, std::uint8_t) const {
    engine::Unbuilt();
    return nullptr;
}

void MapRoot::SetActiveDrawArea(std::int32_t) { engine::Unbuilt(); }
void MapRoot::ChangeArea(std::uint8_t) { engine::Unbuilt(); }
void MapRoot::UpdateLogic(BattleSceneManager&) { engine::Unbuilt(); }
