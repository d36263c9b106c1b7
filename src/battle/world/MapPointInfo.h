#pragma once

#include <vector>

#include "framework/CustomBehaviour.h"

namespace Ostravins {

/// The way points of an area, by which enemies find around what stands in their way.
class MapPointInfo : public Tavro::CustomBehaviour {
public:
    /// Of the two points nearest to the place, the one nearer to the target.
    bool TryGetNearyNodePosition(engine::Vec3 currentPosition, engine::Vec3 targetPosition,
                                 engine::Vec3& nodePosition) const;

    FIELD(std::vector<engine::Vec3>, Nodes);  // from its own place on the ground
};

}  // namespace Ostravins
