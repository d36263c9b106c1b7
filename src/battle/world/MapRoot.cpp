#include "battle/world/MapRoot.h"

#include <algorithm>

#include "battle/actors/ActorBase.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/GatewayLinePoint.h"
#include "battle/world/MapWorld.h"
#include "engine/Media.h"

namespace {

/// Two fields, from the first to the other's boss.
class QuestMap : public MapRoot {};
/// Its road begins in the east and goes on in the north.
class TurnedQuestMap : public QuestMap {};

}  // namespace

REGISTER_SCENE("QuestMap", QuestMap)
REGISTER_SCENE("TurnedQuestMap", TurnedQuestMap)
REGISTER_SCENE("WorldMap", MapRoot)

void MapRoot::Init(const Templates& gatewayLines) { gatewayLineModels = gatewayLines; }

void MapRoot::SetAreas(std::span<const std::string> sceneNames, std::map<std::uint8_t, std::uint32_t>& owenerIds) {
    gateWayLineObjects.clear();
    std::ranges::sort(areas, {}, [](const engine::Ref<MapArea>& area) { return area->AreaId(); });
    for (std::size_t i = 0; i < std::min(sceneNames.size(), areas.size()); ++i) {
        areas[i]->SetSceneName(sceneNames[i]);
        areas[i]->SetAreaChangePoint();
        owenerIds.try_emplace(areas[i]->AreaId(), 0);
    }
    currentDrawAreaIndex = none;
}

void MapRoot::Init(std::uint8_t startAreaId, BattleSceneManager& hub, const DrawAreas& drawAreas) {
    rootObjects = drawAreas;
    SetCurrentAreaId(startAreaId);
    for (const auto& area : areas)
        if (area->AreaId() != startAreaId) area->Disable();
    if (!Enter(startAreaId)) return;
    const auto& defines = hub.BattleDefine();
    GetArea(startAreaId)->SetBaseRecovery(defines.BaseRecoveryRadius, defines.BaseRecoveryWait);
}

MapArea* MapRoot::GetArea(std::uint8_t areaId) const {
    const auto area = std::ranges::find(areas, areaId, [](const engine::Ref<MapArea>& one) { return one->AreaId(); });
    return area == areas.end() ? nullptr : area->Get();
}

AreaChangePoint* MapRoot::GetAreaChangePoint(std::uint8_t areaId, std::uint8_t pointId) const {
    const MapArea* area = GetArea(areaId);
    return area ? area->GetAreaChangePoint(pointId) : nullptr;
}

bool MapRoot::Enter(std::uint8_t areaId) {
    MapArea* area = GetArea(areaId);
    if (!area) return false;
    SetCurrentAreaId(areaId);
    area->Enable();
    SetupGatewayLine();
    auto& light = engine::AmbientLight::Get();
    light.color = light.ground = engine::White;
    return true;
}

void MapRoot::ChangeArea(std::uint8_t nextAreaId) {
    if (MapArea* left = GetArea(CurrentAreaId())) left->Disable();
    if (!Enter(nextAreaId)) return;
    const auto isNext = [&](const engine::Ref<MapArea>& area) { return area->AreaId() == nextAreaId; };
    SetActiveDrawArea(static_cast<std::int32_t>(std::ranges::find_if(areas, isNext) - areas.begin()));
}

void MapRoot::SetActiveDrawArea(std::int32_t index) {
    const auto show = [this](std::int32_t which, bool isShown) {
        const auto at = static_cast<std::size_t>(which);
        if (at < rootObjects.size() && rootObjects[at]) rootObjects[at]->SetActive(isShown);
    };
    if (currentDrawAreaIndex != none) show(currentDrawAreaIndex, false);
    currentDrawAreaIndex = index == none ? static_cast<std::int32_t>(rootObjects.size()) - 1 : index;
    show(currentDrawAreaIndex, true);
}

// --- the lines across the exits

void MapRoot::SetupGatewayLine() {
    for (auto& line : gateWayLineObjects) line.isUsed = false;
    if (const MapArea* area = GetArea(CurrentAreaId()))
        for (const auto& exit : area->GetAreaChangePoints())
            if (auto* place = exit ? exit->GatewayLinePoint() : nullptr)
                PutGatewayLine(place->LineType(), place->Object());
    for (auto& line : gateWayLineObjects) line.LineObject->SetActive(line.isUsed);
}

void MapRoot::PutGatewayLine(std::int32_t lineType, engine::SceneObject* place) {
    const auto isFree = [&](const GatewayLineObject& line) { return !line.isUsed && line.LineType == lineType; };
    auto line = std::ranges::find_if(gateWayLineObjects, isFree);
    if (line == gateWayLineObjects.end()) {
        const auto type = static_cast<std::size_t>(lineType);
        engine::SceneObject* made =
            type < gatewayLineModels.size() && gatewayLineModels[type]
                ? engine::Instantiate(gatewayLineModels[type]->Root())
                : nullptr;
        if (!made) return;
        line = gateWayLineObjects.insert(line, {lineType, made});
        for (engine::Renderer* renderer : made->AllInChildren<engine::Renderer>(true)) {
            line->renderers.push_back(renderer);
            for (auto& material : renderer->materials)
                if (material) material = material->Copy();  // each fades by itself
        }
    }
    line->isUsed = true;
    line->LineObject->SetParent(place);
    line->LineObject->SetLocalPosition({0, 0, 0});
    line->LineObject->SetLocalRotation(engine::NoRotation);
    line->LineObject->SetLocalScale({1, 1, 1});
}

void MapRoot::UpdateLogic(BattleSceneManager& hub) {
    const ActorBase* player = hub.ControlPlayer();
    if (hub.IsWorldMode() || !player || player->Position() == lastPlayerPosition) return;
    lastPlayerPosition = player->Position();
    for (const auto& line : gateWayLineObjects) {
        if (!line.isUsed) continue;
        const float distance = engine::Distance(line.LineObject->Position(), lastPlayerPosition);
        const auto tint =
            engine::Lerp(engine::White, engine::Clear, (distance + GatewayDistanceOffset) / GatewayDistanceLimit);
        for (const auto& renderer : line.renderers)
            for (const auto& material : renderer->materials)
                if (material) material->SetColor(TintColorProperty, tint);
    }
}
