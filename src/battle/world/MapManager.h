#pragma once

#include <map>

#include "battle/scene/BattlePicture.h"
#include "framework/CustomBehaviour.h"

/// One area of a battle's map.
class MapArea : public Tavro::CustomBehaviour {
public:
    FIELD(engine::Vec3, GlobalPosition, 0, 0, 0);  // in the map as a whole
    void OnPicture(engine::PictureArea& area) { BattlePicture::DrawGround(area); }
};

class MapManager : public engine::Referable {
public:
    void AddMapArea(std::uint8_t areaId, MapArea* area) { areas[areaId] = area; }
    /// None when the map lacks it.
    MapArea* GetMapArea(std::uint8_t areaId) const {
        const auto area = areas.find(areaId);
        return area == areas.end() ? nullptr : area->second.Get();
    }

private:
    std::map<std::uint8_t, engine::Ref<MapArea>> areas;
};
