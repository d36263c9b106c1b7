#pragma once

#include <map>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "battle/world/MapArea.h"

class BattleSceneManager;
class MapWorld;
namespace engine {
class Renderer;
class Template;
}  // namespace engine

/// The top of a loaded map: its areas, what of it is drawn, and the lines across its exits.
class MapRoot : public Tavro::CustomBehaviour {
public:
    using Vec3 = engine::Vec3;
    using Templates = std::vector<std::shared_ptr<engine::Template>>;
    using DrawAreas = std::vector<engine::Ref<engine::SceneObject>>;

    void Init(const Templates& gatewayLines);
    /// Gives the areas, by id, their scenes, and nobody as their owners.
    void SetAreas(std::span<const std::string> sceneNames, std::map<std::uint8_t, std::uint32_t>& owenerIds);
    void Init(std::uint8_t startAreaId, BattleSceneManager& hub, const DrawAreas& drawAreas);
    MapArea* GetArea(std::uint8_t areaId) const;
    const std::vector<engine::Ref<MapArea>>& GetMapArea() const { return areas; }
    AreaChangePoint* GetAreaChangePoint(std::uint8_t areaId, std::uint8_t pointId) const;
    engine::SceneObject* GetStagingMapRoot() const { return stagingMapRoot; }
    /// Of a world map; none for others.
    MapWorld* GetWorld() const { return world; }
    /// -1: the staging area.
    void SetActiveDrawArea(std::int32_t index);
    void ChangeArea(std::uint8_t nextAreaId);
    void UpdateLogic(BattleSceneManager& hub);
    PROPERTY(std::uint8_t, CurrentAreaId, 0)
    /// A map is flat ground with walls on it.
    void OnEnabled() { engine::Physics::SetGround(0, engine::LayerByName("Default")); }
    void OnDisabled() { engine::Physics::RemoveGround(); }

private:
    static constexpr std::int32_t none = -1;
    static constexpr std::string_view TintColorProperty = "_TintColor";
    struct GatewayLineObject {
        std::int32_t LineType = 0;
        engine::Ref<engine::SceneObject> LineObject;
        std::vector<engine::Ref<engine::Renderer>> renderers;
        bool isUsed = false;
    };
    bool Enter(std::uint8_t areaId);
    void SetupGatewayLine();
    void PutGatewayLine(std::int32_t lineType, engine::SceneObject* place);

    Templates gatewayLineModels;                        // by line type
    std::vector<GatewayLineObject> gateWayLineObjects;  // made once, and used again in other areas
    DrawAreas rootObjects;                              // in the order of the areas, then that for staged scenes
    std::int32_t currentDrawAreaIndex = none;
    Vec3 lastPlayerPosition{0, 0, 0};
    FIELD(float, GatewayDistanceOffset, -5);
    FIELD(float, GatewayDistanceLimit, 30);
    PARTS(MapArea, areas);
    PART(MapWorld, world, engine::Optional);
    PART(engine::SceneObject, stagingMapRoot, engine::Optional);
};
