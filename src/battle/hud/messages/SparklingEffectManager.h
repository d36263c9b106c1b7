#pragma once

#include <vector>

#include "engine/Callback.h"
#include "engine/Math.h"
#include "engine/Ref.h"

class BattleSceneManager;
class SparklingEffectObject;
namespace engine {
class Camera;
class SceneObject;
}  // namespace engine

/// Lets a sparkle fly from what the player has picked up to the bag button.
class SparklingEffectManager : public engine::Referable {
public:
    static constexpr std::uint32_t PoolNum = 10, EndEffectId = 10005;

    explicit SparklingEffectManager(BattleSceneManager& bsm);
    /// Dropped, callbacks included, while all sparkles are flying.
    void StartEffect(BattleSceneManager& bsm, engine::SceneObject* target, bool isInView, engine::Action startCallback,
                     engine::Action endCallback, bool delayFlag);
    /// A point of the battle among the flat things, in front of that rectangle.
    static engine::Vec3 WorldToCanvasPoint(const engine::Camera& uiCamera, const engine::Camera& battleCamera,
                                           engine::Vec3 position, const engine::SceneObject& rect);

private:
    std::vector<engine::Ref<SparklingEffectObject>> objectPool;
};
