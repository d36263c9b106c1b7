#include "battle/world/MapPointInfo.h"

#include "engine/Unbuilt.h"

REGISTER_COMPONENT(Ostravins::MapPointInfo)

bool Ostravins::MapPointInfo::TryGetNearyNodePosition(engine::Vec3, engine::Vec3, engine::Vec3&) const {
    engine::Unbuilt();
    return false;
}
