#include "battle/world/MapPointInfo.h"

#include <limits>

REGISTER_COMPONENT(Ostravins::MapPointInfo)

bool Ostravins::MapPointInfo::TryGetNearyNodePosition(engine::Vec3 currentPosition, engine::Vec3 targetPosition,
                                                      engine::Vec3& nodePosition) const {
    struct Near {
        engine::Vec3 position{0, 0, 0};
        float distance = std::numeric_limits<float>::max();
    } first, second;
    const engine::Vec3 own = Object()->Position(), anchor{own.x, 0, own.z};
    for (const engine::Vec3& node : Nodes) {
        const Near next{anchor + node, engine::Distance(currentPosition, anchor + node)};
        if (next.distance < first.distance) second = first, first = next;
        else if (next.distance < second.distance) second = next;
    }
    const bool isSecondOnTheWay =
        Nodes.size() > 1 &&
        engine::Distance(second.position, targetPosition) < engine::Distance(first.position, targetPosition);
    nodePosition = isSecondOnTheWay ? second.position : first.position;
    return !Nodes.empty();
}
