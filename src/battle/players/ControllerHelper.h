#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/Math.h"
#include "engine/Ref.h"

namespace engine {
class SceneObject;
}

/// Turns a node about one of its own axes, so that it looks at others.
class ControllerHelper {
public:
    enum class Axis : int { x, y, z, none };
    enum class SolutionStrategy : int { min, max, average };  // how several angles become one

    struct TargetData {
        engine::Ref<engine::SceneObject> target;
        engine::Vec3 lookPoition{0, 0, 0};  // beside it, as its parent sees it
        float offset = 0;                   // degrees; all there is without a target
        float influence = 1;
        std::string targetName;  // by which it is found again on another model

        float GetTagetAngle(Axis axis, const engine::SceneObject& transform, float center) const;
        void InitTargetData(const engine::SceneObject& transform, Axis axis);
        void InitTarget(engine::SceneObject* root, const engine::SceneObject& transform, Axis axis);

    private:
        engine::Ref<engine::SceneObject> parent;
        engine::Vec3 initOffsetWithMask{0, 0, 0};
    };
    /// Shared by a controller and its copies.
    using Targets = std::vector<std::shared_ptr<TargetData>>;

    struct LookData {
        SolutionStrategy solutionStrategy = SolutionStrategy::max;
        Targets targets;
        Axis axis = Axis::none;
        float min = -45, max = 45;

        void Awake(const engine::SceneObject& transform) const;
        void InitLook(engine::SceneObject* root, const engine::SceneObject& transform) const;
        engine::Quat UpdateLook(const engine::SceneObject& transform) const;
    };
};
